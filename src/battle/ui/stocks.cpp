/*
 * Works out which stocks an agent carries and draws them on its frame. StocksOf takes the list
 * from Carried, enters prices and waits in its first stock, and appends a badge or a picture for
 * slugs, orders and grasped states. Show compares the result with what it showed last, makes new
 * places only when their number differs, and has showOne draw each stock. Effects and the sound
 * come from the same comparison, so m_Shown and m_Owner must be kept up to date on each call.
 */
#include "battle/ui/stocks.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "app/util/objects.h"
#include "battle/agent/stocks.h"
#include "battle/records/player_param.h"
#include "battle/ui/status_parts.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/anim/look.h"
#include "ui/widgets/counters.h"

namespace zel {

FIELDS(BattleUIStocks, Grid_Stocks, Res_Stock)

namespace {

template <class N>
Stock Some(const char* icon, N now, int most = 0) {
    return {icon, static_cast<int>(now), most};
}
template <class N>
Stock Badge(const char* icon, N now, int most) {
    return {icon, static_cast<int>(now), most, Stock::BADGE};
}
template <class N>
Stock Bar(const char* icon, N now, int most) {
    return {icon, static_cast<int>(now), most, Stock::FILLS};
}
Stock Steps(Stock bar, int step, bool is_active) {
    bar.step = step;
    if (is_active) bar.icon += "_active";
    return bar;
}
int At(const List<int>& levels, int level) {
    // A level outside the table takes its nearest end: with 3 entries, level 7 reads the third and
    // -1 the first. An empty table gives 0.
    return levels.empty() ? 0 : levels[std::clamp(level, 0, levels.Count() - 1)];
}

std::vector<Stock> Carried(const PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const BattleCmnParam& battle = *Params::Battle();
    const int icon_turns = std::max(battle.PhalaenopsisLevelIconTurn, 1);
// A STOCK line becomes an if that returns, so where several conditions hold, the first line wins
// and their order matters. The constants above are there for those lines to name.
#define STOCK(condition, ...) \
    if (condition) return {__VA_ARGS__};
#include "battle/ui/stocks.inc"
    return {};
}

}  // namespace

// Besides, some show what they have been ordered to do, or what they have grasped.
std::vector<Stock> StocksOf(const PlayerParam& pl) {
    std::vector<Stock> stocks = Carried(pl);
    // Price and wait go to the first stock alone, and nothing happens if the agent has none. If
    // two of the flags held, the later call would replace both values.
    const auto loaded = [&](bool has, int price, int wait) {
        if (has && !stocks.empty()) stocks[0].price = price, stocks[0].wait = wait;
    };
    loaded(pl._is_passive_jetzmk2, GetCostColorLiquid(pl), pl._is_liquid_charge_time);
    loaded(pl._is_passive_syueidanso, GetCostMagazine(pl), pl._is_magazine_charge_time);
    loaded(pl._is_passive_mint_a_1, GetCostBabelMagazine(pl), pl._is_babel_magazine_charge_time);
    // Slugs attack or protect.
    if (pl._is_passive_clock_genome && pl.IsSlug())
        stocks.push_back(
            Badge("slug_shield", pl._is_slug_def / 2, At(Params::Skill()->SlugMax, pl._annihilation_level) / 2));
    if (pl.IsDecision() && pl._current_order >= 1) {
        static constexpr const char* kOrders[] = {"attack", "defense", "support", "backup"};
        // Orders count from 1, and those above 4 are shown as the fourth, backup. The -1 leaves
        // the picture without a number.
        stocks.push_back({fmt::format("order_{}", kOrders[std::min(pl._current_order, 4) - 1]), -1});
    } else if (pl.IsEisyokunohibiki() && pl._current_state_grasp >= 1) {
        stocks.push_back({fmt::format("state_grasp_{}", static_cast<char>('a' + pl._current_state_grasp - 1)), -1});
    }
    return stocks;
}

void BattleUIStocks::Show(const PlayerParam& pl, bool force) {
    const std::vector<Stock> stocks = StocksOf(pl), before = std::exchange(m_Shown, stocks);
    // Differences between two agents are no gain or loss, so a frame that has passed to another
    // agent is redrawn without effects or sound.
    const bool is_same_agent = std::exchange(m_Owner, pl._set_id) == pl._set_id;
    if (stocks == before && !force) return;
    // Places are used again while their number fits. The old ones have to go at once, because the
    // list of children is read again below and must match the stocks one to one.
    if (stocks.size() != Grid_Stocks->GetChildList().size()) {
        UniUtil::DestroyImmediateChildObject(Grid_Stocks->Host());
        for (std::size_t i = 0; i < stocks.size(); ++i) Instantiate(Res_Stock, &Grid_Stocks->Host())->SetActive(true);
        Grid_Stocks->Reposition();
    }
    const List<Ref<SceneObject>> places = Grid_Stocks->GetChildList();
    bool is_heard = false;
    for (std::size_t i = 0; i < stocks.size(); ++i) {
        const Stock& stock = stocks[i];
        SceneObject& place = *places[i];
        showOne(place, stock);
        // What comes or goes is seen to.
        if (!is_same_agent || i >= before.size() || before[i].icon != stock.icon) continue;
        if (stock.kind != Stock::THINGS || stock.now == before[i].now) continue;
        const bool is_less = stock.now < before[i].now;
        if (!is_less && stocks.size() == 4) continue;  // those of four parts grow unseen
        const Vec3 at = place.WorldPosition();
        Sys::Effect()->CreateEffect(EFFECT_NO{22}, at.x, at.y, 0.6f);
        is_heard |= is_less || stocks.size() == 3;  // those of three parts are heard growing, too
    }
    if (is_heard) Sys::Sound()->PlaySE(SE_NAME::BATTLE_ITEM_REMOVE);
}

void BattleUIStocks::showOne(SceneObject& place, const Stock& stock) {
    const Color plain{1, 1, 1, 1}, warning{1, 0.45f, 0.35f, 1};
    // Empty means too little for the next attack, or nothing at all where there is no price: at a
    // price of 3, a stock of 2 is already grey. One that nobody counts is never empty.
    const bool counts = stock.now >= 0, empty = counts && stock.now < std::max(stock.price, 1);
    const bool is_last = stock.icon == "zankyo" && stock.now == 1;
    place.Get<Sprite>()->Set("stock_" + stock.icon);
    place.Get<Sprite>()->color = empty ? Color{0.5f, 0.5f, 0.55f, 1} : plain;
    Label& number = *place.FindBelow("Number")->Get<Label>();
    number.text = stock.wait > 0   ? fmt::format("{}ターン", stock.wait)
                  : stock.step > 0 ? fmt::format("Lv{}", stock.step)
                  : counts         ? std::to_string(stock.now)
                                   : "";
    const bool drains = stock.kind == Stock::DRAINS;
    const Color good{0.55f, 1, 0.55f, 1};
    number.color = empty || is_last ? warning : drains && stock.now == stock.most ? good : plain;
    Label& price = *place.FindBelow("Price")->Get<Label>();
    price.text = stock.price > 0 ? fmt::format("-{}", stock.price) : "";
    price.color = stock.now < stock.price ? warning : good;

    // More than the most there should be fills the bar just to its end.
    const float rate = std::min(UniUtil::Share(stock.now, stock.most), 1.0f);
    place.FindBelow("Back")->SetActive(stock.most > 0);
    SceneObject& fill = *place.FindBelow("Fill");
    fill.Get<CmnUICounterSprite>()->StartToValue(rate);
    // The limits belong to the lower colour: a rate of exactly 0.25 is already danger, and exactly
    // 0.5 is rice.
    fill.Get<Sprite>()->Set(!drains         ? "fill_yellow"
                            : rate <= 0.25f ? "fill_danger"
                            : rate <= 0.5f  ? "fill_rice"
                                            : "fill_green");
    // A gauge blinks when it is full, or when little is left of what is to last; rage does while it is let out, too.
    const bool blinks =
        drains ? rate <= 0.25f : stock.kind == Stock::FILLS && (rate >= 1 || stock.icon == "rage_active");
    Run(*fill.Get<AnimUIWidgetAlpha>(), blinks);
    // Blinking may stop while the bar is half faded, so its full opacity is put back.
    if (!blinks) fill.Get<Sprite>()->color.a = 1;
}

}  // namespace zel
