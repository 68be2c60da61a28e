// What the player's record and somebody outside must agree on. It stands here from the save that brings the goods, or
// takes their price, until both sides know how it ended: then nothing is given twice, and nothing is paid for in vain.
// Whoever hands something over uses ui/common/deal.h.
#pragma once

#include "data/player/battle_order.h"

namespace zel {

// A request that the server does once, however often it is sent.
struct OpenDeal {
    RECORD(OpenDeal)
    std::string id;           // its number, the same on every try
    std::string kind, terms;  // who takes the answer, and what it needs for that
    std::string key, url, data, hash;
    bool is_withdrawn = false;  // unless it was done before the server hears of that
};

struct UserDeals {
    RECORD(UserDeals)
    List<OpenDeal> open;         // the oldest first
    List<std::string> sales;     // of the store: had by the player, and perhaps not closed there
    Ptr<BattleOrder> battle;     // paid for, and not over
    List<std::string> points;    // of fairs: changed into gold pieces; the server drops them with this save
    List<std::string> gifts;     // the last ones that were taken, should the server list them again
    List<std::string> missions;  // days and weeks that have had theirs, whatever the clock says next
};

}  // namespace zel
