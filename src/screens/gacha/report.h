// Tells the server what was drawn, once the player's record holds it: it counts draws, and gives the points of fairs.
// What it can't hear, because the program ends or the line is cut, it hears when the player comes home again.
#pragma once

#include "data/actions/gacha.h"
#include "data/actions/rewards.h"
#include "engine/object/routine.h"
#include "net/messages/purchases.h"

namespace zel {

using GachaAnswer = std::optional<JsonResChunkGachaPurchaseFin>;  // nothing: it comes later

Reply<GachaAnswer> ReportDraw(Component& owner, GachaDraw draw, GachaDrawn drawn);

// Points for a weapon. The server holds the points: what it took is given, also after a new start.
struct Exchanged : Received {
    List<int> max_packs;  // of agents for whom the shop has one now
};
Reply<std::optional<Exchanged>> ExchangePoints(Component& owner, ExchangeGachaPoints exchange);

}  // namespace zel
