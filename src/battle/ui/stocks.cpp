#include "battle/ui/stocks.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/objects.h"
#include "battle/agent/stocks.h"
#include "battle/records/player_param.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUIStocks, Grid_Stocks, Res_Stock)

namespace {

template <class N>
Stock Some(const char* icon, N now, int most = 0) {
    return {icon, static_cast<int>(now), most, false};
}
template <class N>
Stock Bar(const char* icon, N now, int most) {
    return {icon, static_cast<int>(now), most, true};
}
int At(const List<int>& levels, int level) {
    return levels.empty() ? 0 : levels[static_cast<std::size_t>(std::clamp(level, 0, levels.Count() - 1))];
}

std::vector<Stock> Carried(const PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const BattleCmnParam& battle = *Params::Battle();
    const int icon_turns = std::max(battle.PhalaenopsisLevelIconTurn, 1);
#define STOCK(condition, ...) \
    if (condition) return {__VA_ARGS__};
#include "battle/ui/stocks.inc"
    return {};
}

}  // namespace

// Besides, some show what they have been ordered to do, or what they have grasped.
std::vector<Stock> StocksOf(const PlayerParam& pl) {
    std::vector<Stock> stocks = Carried(pl);
    const auto loaded = [&](bool has, int price, int wait) {
        if (has && !stocks.empty()) stocks[0].price = price, stocks[0].wait = wait;
    };
    loaded(pl._is_passive_jetzmk2, GetCostColorLiquid(pl), pl._is_liquid_charge_time);
    loaded(pl._is_passive_syueidanso, GetCostMagazine(pl), pl._is_magazine_charge_time);
    loaded(pl._is_passive_mint_a_1, GetCostBabelMagazine(pl), pl._is_babel_magazine_charge_time);
    if (pl.IsDecision() && pl._current_order >= 1) {
        static constexpr const char* kOrders[] = {"attack", "defense", "support", "backup"};
        stocks.push_back({fmt::format("order_{}", kOrders[std::min(pl._current_order, 4) - 1])});
    } else if (pl.IsEisyokunohibiki() && pl._current_state_grasp >= 1) {
        stocks.push_back({fmt::format("state_grasp_{}", static_cast<char>('a' + pl._current_state_grasp - 1))});
    }
    return stocks;
}

void BattleUIStocks::Show(const PlayerParam& pl, bool force) {
    const std::vector<Stock> stocks = StocksOf(pl), before = std::exchange(m_Shown, stocks);
    if (stocks == before && !force) return;
    if (stocks.size() != Grid_Stocks->GetChildList().size()) {
        UniUtil::DestroyImmediateChildObject(Grid_Stocks->Host());
        for (std::size_t i = 0; i < stocks.size(); ++i) Instantiate(Res_Stock, &Grid_Stocks->Host())->SetActive(true);
        Grid_Stocks->Reposition();
    }
    const List<Ref<SceneObject>> places = Grid_Stocks->GetChildList();
    for (std::size_t i = 0; i < stocks.size(); ++i) {
        const Stock& stock = stocks[i];
        SceneObject& place = *places[i];
        const bool empty = stock.most > 0 && (stock.now <= 0 || stock.now < stock.price);
        place.Get<Sprite>()->Set("stock_" + stock.icon);
        place.Get<Sprite>()->color = empty ? Color{0.5f, 0.5f, 0.55f, 1} : Color{1, 1, 1, 1};
        Label& number = *place.FindBelow("Number")->Get<Label>();
        number.text = stock.wait > 0                    ? fmt::format("{}ターン", stock.wait)
                      : stock.now > 0 || stock.most > 0 ? std::to_string(stock.now)
                                                        : "";
        number.color = empty ? Color{1, 0.45f, 0.35f, 1} : Color{1, 1, 1, 1};
        place.FindBelow("Back")->SetActive(stock.most > 0);
        place.FindBelow("Fill")->Get<Sprite>()->fill =
            stock.most > 0 ? std::min(static_cast<float>(stock.now) / static_cast<float>(stock.most), 1.0f) : 0;
        // What was used up is seen to go.
        if (i >= before.size() || before[i].icon != stock.icon || stock.now >= before[i].now) continue;
        const Vec3 at = place.WorldPosition();
        Sys::Effect()->CreateEffect(EFFECT_NO{22}, at.x, at.y, 0.6f);
        if (!stock.is_bar) Sys::Sound()->PlaySE(SE_NAME::BATTLE_ITEM_REMOVE);
    }
}

}  // namespace zel
