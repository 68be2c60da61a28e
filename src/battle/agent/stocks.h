// What attacks of some agents use up. A stock that doesn't cover the cost is emptied, and their skills are weaker.
#pragma once

#include <array>

#include "battle/records/player_param.h"

namespace zel {

int GetCostColorLiquid(const PlayerParam& pl);
int GetCostMagazine(const PlayerParam& pl);
int GetCostBabelMagazine(const PlayerParam& pl);

inline bool CheckColorLiquid(const PlayerParam& pl) { return pl._is_color_liquid >= GetCostColorLiquid(pl); }
inline bool CheckMagazine(const PlayerParam& pl) { return pl._is_magazine >= GetCostMagazine(pl); }
inline bool CheckBabelMagazine(const PlayerParam& pl) { return pl._is_babel_magazine >= GetCostBabelMagazine(pl); }

void UseCostColorLiquid(PlayerParam& pl);
void UseCostMagazine(PlayerParam& pl);
void UseCostBabelMagazine(PlayerParam& pl);
void RechargeStocks(PlayerParam& pl);  // for a turn; those that have run out are full again after a few

// For skills whose three parts have a level each: what part 0 to 2 costs at a level, and what pays for it.
struct LevelStock {
    const char* name;
    int now, most, series;
    std::array<const char*, 3> parts;  // what each of them makes stronger
};
LevelStock LevelStockOf(const PlayerParam& pl);
int GetLevelCost(const PlayerParam& pl, int part, int level);

void DivineReset(PlayerParam& pl);  // after a revival

}  // namespace zel
