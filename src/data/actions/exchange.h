// An exchange gives things for others, for the points of an event or for friend coins. The server holds points and
// coins, counts how often something was taken, and knows what there is.
//
//   ExchangeStand stand{.campaign = campaign, .goods = told, .points = coins};
//   for (const Ptr<EntityExchangeGoods>& goods : stand.Listed(player, {.kind = 1})) … stand.StateOf(player, *goods) …
#pragma once

#include <span>

#include "data/actions/rewards.h"
#include "data/defs/enums/campaign.h"
#include "net/records/account.h"

namespace zel {

struct EntityCampaign;

namespace ItemDef {
int GetExchangeItem(std::string_view campaign_code);  // what one pays with there; 0: not with a thing
int GetGuerrillaExchangeItem(int event_id, int no);   // an event's tokens, 1 to 3
int GetCrystalExchangeItem(int no);                   // 1 to 3
}  // namespace ItemDef

constexpr int kNoLimit = 999;  // of what may always be taken; 0: never

struct GoodsFilter {
    const char* name;
    bool (*passes)(const EntityExchangeGoods& goods);
};

struct ExchangeStand {
    enum class State { Open, Dear, Refused, Taken };
    struct Order {
        int kind = 0;  // of the filters
        bool ascends = false;
        int agent = 0;  // only what is this one's, where one chooses an agent first
    };

    Ptr<EntityCampaign> campaign;
    List<Ptr<EntityExchangeGoods>> goods;
    int points = 0;  // or coins, whichever the server holds

    std::span<const GoodsFilter> Filters() const;
    List<int> Currencies() const;  // things; empty where the server's points pay
    int CurrencyOf(const EntityExchangeGoods& goods) const;
    int Held(const UserGameData& player, int currency) const;
    int Held(const UserGameData& player, const EntityExchangeGoods& goods) const {
        return Held(player, CurrencyOf(goods));
    }
    State StateOf(const UserGameData& player, const EntityExchangeGoods& goods) const;
    int Most(const UserGameData& player, const EntityExchangeGoods& goods) const;  // at once
    // What can be had first, what is done last.
    List<Ptr<EntityExchangeGoods>> Listed(const UserGameData& player, const Order& order) const;
};

// Some goods wait until the player has come so far in the event: 1, its area is cleared; 2, with all that is extra.
int GoodsStepOf(UserGameData& player, int event_id, bool is_latter);
int GoodsStepsOf(UserGameData& player, int event_id);  // in the halves that have begun
// What a victory has opened, and that there are new goods: the player had come only `steps` far before. May be empty.
std::string WithNewGoods(std::string opened, UserGameData& player, int event_id, int steps);

QuestIncentiveData GainOf(const EntityExchangeGoods& goods, int times = 1);
std::string NameOf(const EntityExchangeGoods& goods);
// The server posts it, and the player finds it in the mail box.
bool GoesToMail(const EntityExchangeGoods& goods);

// What the player's record learns of an exchange, once the server has agreed.
struct Exchange {
    RECORD(Exchange)
    static constexpr bool kCanBeWithdrawn = true;
    int currency = 0, storage = 0, times = 1;
    EntityExchangeGoods goods;

    bool HasPrice() const { return currency > 0; }
    Received Take(UserGameData& player, const std::string& answer) const;
};

}  // namespace zel
