/*
 * Keeps the three stocks that some agents' attacks draw on: what a blow costs, what is left after
 * it, and when an empty stock is full again. Costs come from shared tables by series and by the
 * levels of three parts. The Use functions take the cost and start a timer at zero, and
 * RechargeStocks counts that timer down turn by turn. LevelStockOf tells which stock belongs to an
 * agent, and both the refill and GetLevelCost rely on its choice.
 */
#include "battle/agent/stocks.h"

#include "battle/records/player_param.h"
#include "data/defs/params/skill.h"

namespace zel {

namespace {

// All stocks are charged by one tariff: by the agent's series, then by its skills for shots, nozzles and output.
int Cost(int series, int part, int level) {
    // The series has to be 0 to 3 and the part 0 to 2, as they index a plain array. The level must
    // lie within the chosen table.
    const AgentSkillParams& skill = *Params::Skill();
    const List<int>* const tariffs[][3] = {
        {&skill.WhisterShotUseLiquidNum_Lv0, &skill.BlasterNozzleUseLiquidNum_Lv0, &skill.OutputAdjustUseLiquidNum_Lv0},
        {&skill.WhisterShotUseLiquidNum_Lv1, &skill.BlasterNozzleUseLiquidNum_Lv1, &skill.OutputAdjustUseLiquidNum_Lv1},
        {&skill.WhisterShotUseLiquidNum_Lv2, &skill.BlasterNozzleUseLiquidNum_Lv2, &skill.OutputAdjustUseLiquidNum_Lv2},
        {&skill.WhisterShotUseLiquidNum_Lv3, &skill.BlasterNozzleUseLiquidNum_Lv3,
         &skill.OutputAdjustUseLiquidNum_Lv3}};
    return (*tariffs[series][part])[level];
}
int Cost(int series, int shot, int nozzle, int output) {
    return Cost(series, 0, shot) + Cost(series, 1, nozzle) + Cost(series, 2, output);
}

// An empty one fills up by itself, but slowly.
void Use(int& stock, int cost, int& charge_time, const List<int>& turns, int series) {
    // A stock never goes below zero: 5 less a cost of 3 leaves 2, and the next blow of 3 leaves 0
    // and starts the timer. So whether the cost is covered must be checked before it is used.
    stock = std::max(stock - cost, 0);
    // A series beyond the table takes its last entry.
    if (stock == 0) charge_time = turns[std::min(series, turns.Count() - 1)];
}

}  // namespace

int GetCostColorLiquid(const PlayerParam& pl) {
    return Cost(pl._fullweapon_level, pl._is_whister_shot_level, pl._is_blaster_nozzle_level,
                pl._is_output_adjust_level);
}
int GetCostMagazine(const PlayerParam& pl) {
    return Cost(pl._kagenuisetsuna_level, pl._is_bellerophon_suppression_level, pl._is_bellerophon_destroy_level,
                pl._is_bellerophon_output_level);
}
int GetCostBabelMagazine(const PlayerParam& pl) {
    return Cost(pl._mint_series_a_level, pl._is_babel_adjust_a_level, pl._is_babel_adjust_b_level,
                pl._is_babel_adjust_c_level);
}

void UseCostColorLiquid(PlayerParam& pl) {
    Use(pl._is_color_liquid, GetCostColorLiquid(pl), pl._is_liquid_charge_time, Params::Skill()->ColorLiquidCoolTime,
        pl._fullweapon_level);
}
void UseCostMagazine(PlayerParam& pl) {
    Use(pl._is_magazine, GetCostMagazine(pl), pl._is_magazine_charge_time, Params::Skill()->ColorLiquidCoolTime,
        pl._kagenuisetsuna_level);
}
void UseCostBabelMagazine(PlayerParam& pl) {
    Use(pl._is_babel_magazine, GetCostBabelMagazine(pl), pl._is_babel_magazine_charge_time,
        Params::Skill()->BabelMagazineCoolTime, pl._mint_series_a_level);
}

void RechargeStocks(PlayerParam& pl) {
    const auto recharge = [&](int& charge_time, int& stock) {
        // A timer at 0 is at rest. One of 2 drops to 1 in the first turn and fills the stock in
        // the second. A stock that is merely low gets nothing.
        if (charge_time > 0 && --charge_time == 0) stock = LevelStockOf(pl).most;
    };
    recharge(pl._is_liquid_charge_time, pl._is_color_liquid);
    recharge(pl._is_magazine_charge_time, pl._is_magazine);
    recharge(pl._is_babel_magazine_charge_time, pl._is_babel_magazine);
}

LevelStock LevelStockOf(const PlayerParam& pl) {
    static constexpr std::array kBlows{"攻撃の回数", "追いうち", "攻撃力"}, kCover{"攻撃の回数", "追いうち", "守り"};
    const AgentSkillParams& skill = *Params::Skill();
    // The first passive that fits decides, and an agent with neither of the two falls through to
    // the last stock. The spare passives raise only the maximum.
    if (pl._is_passive_jetzmk2)
        return {"カラーリキッド", pl._is_color_liquid,
                skill.ColorLiquidMax + (pl._is_passive_liquid_spare ? skill.AddLiquidSpare : 0), pl._fullweapon_level,
                kBlows};
    if (pl._is_passive_syueidanso)
        return {"マガジン", pl._is_magazine, skill.MagazineMax + (pl._is_passive_tenkonosyasen ? skill.AddMagazine : 0),
                pl._kagenuisetsuna_level, kBlows};
    return {"巨砲弾", pl._is_babel_magazine, skill.MagazineMax + (pl._is_passive_mint_acc_a_1 ? skill.AddMagazine : 0),
            pl._mint_series_a_level, kCover};
}
// Takes any level, not just the agent's present one, so costs can be compared before a choice.
int GetLevelCost(const PlayerParam& pl, int part, int level) { return Cost(LevelStockOf(pl).series, part, level); }

// Does nothing for agents without this passive; for the others count and timer restart together.
void DivineReset(PlayerParam& pl) {
    if (!pl._is_passive_crocus_a_1) return;
    pl._is_zankyo = Params::Skill()->ZankyoResetNum;
    pl._is_zankyo_rest_turn = Params::Skill()->ZankyoDecrementTurnNum;
    pl._is_zankyo_empty = 0;
}

}  // namespace zel
