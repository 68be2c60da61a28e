/*
 * Decides which marks an attack leaves on an enemy and which extra strikes follow it. Tables of
 * member pointers tie each flag of an agent or a strike to its chance, its effect and the flag
 * that shows it, and every mark passes through the same test. The strikes are only described here,
 * not dealt: a record carries its strength and the chances of its marks, and those chances are
 * rolled when the record itself is later given to LeaveMarks. A chance to kill is carried along
 * but not rolled here.
 */
#include "battle/compute/pursuits.h"

#include "app/util/random.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/compute/treads.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/attack_param.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

using B = BattleCmnParam;
using P = BattlePursueParam;
using R = BattleIconComputeResult;

// A big boss is too large for the rest.
constexpr bool R::*kForBigBosses[] = {
    &R::_IsPlAtkCharm, &R::_IsPlAtkPoison,    &R::_IsPlAtkKokuin, &R::_IsPlAtkTengan, &R::_IsPlAtkKanzashi,
    &R::_IsPlAtkArk,   &R::_IsPlAtkKuroboshi, &R::_IsPlAtkFreeze, &R::_IsPlAtkMeirai, &R::_IsPlAtkKaiji};

// A mark, if the enemy takes it. Most only weaken; a few are meant for nobody who resists poisons.
template <class Apply>
void Leave(Enemy& em, R& result, float chance, bool R::*shown, const Apply& apply) {
    // The result flag serves as the key to what a big boss can take. Sleep shows as
    // _IsPlAtkSleeped, which isn't in the list, so it ends here without a roll; a new mark meant
    // for big bosses needs its flag there too.
    if (em.IsBigBoss() && !std::ranges::count(kForBigBosses, shown)) return;
    if (chance <= 0 || !UniUtil::CheckRate(chance)) return;
    // Checked after the roll, so the result speaks of resistance only when the mark would have
    // landed.
    if (em.IsAntiBio() || em.IsAntiDebuff()) {
        result._IsPlAtkEffectInvalided = true;
        return;
    }
    apply(em, *Params::Battle());
    result.*shown = true;
}

// ---- Shots ----------------------------------------------------------------------------------------------------------

struct Shot {
    // Whether the agent has the shot, and how often it works as a part of one. The set_id handed
    // to apply says which agent left the mark, for the states that remember it.
    bool PlayerParam::*has;
    float PlayerParam::*rate;
    void (*apply)(Enemy& em, const B& battle, int set_id);
    bool R::*shown;
};
// One name yields both the agent's flag and its rate. The rest is pasted as a call on the enemy,
// inside a lambda that captures nothing, since it must turn into a plain function pointer; that is
// why battle and set_id come as arguments.
#define SHOT_AS(name, Shown, ...)                                                                                \
    {                                                                                                            \
        &PlayerParam::_is_shot_##name, &PlayerParam::_shot_##name##_rate,                                        \
            [](Enemy& em, const B& battle, [[maybe_unused]] int set_id) { em.__VA_ARGS__; }, &R::_IsPlAtk##Shown \
    }
// For states that need a number of turns and nothing more. Setter, turns and shown flag are named
// apart because they can differ: the stun row calls SetStan with StunShotTurnNum and shows as
// _IsPlAtkStun.
#define SHOT(name, Name, Turns, Shown) SHOT_AS(name, Shown, Set##Name(battle.Turns##ShotTurnNum))
// The rolls follow the order of the rows, and each row rolls on its own, so one attack can leave
// several marks.
constexpr Shot kShots[] = {
    SHOT(sleep, Sleep, Sleep, Sleeped),
    SHOT(electric, Paralysis, Electric, Electric),
    SHOT(stan, Stan, Stan, Stan),
    SHOT(blitz, Blitz, Blitz, Blitz),
    SHOT(burn, Burn, Burn, Burn),
    SHOT(charm, Charm, Charm, Charm),
    SHOT(fear, Fear, Fear, Fear),
    SHOT(darkness, Darkness, Darkness, Darkness),
    SHOT(confuse, Confuse, Confuse, Confuse),
    SHOT(frostbite, Frostbite, Frostbite, Frostbite),
    SHOT(tengan, Tengan, Tengan, Tengan),
    SHOT(kanzashi, Kanzashi, Kanzashi, Kanzashi),
    SHOT(ark, Ark, Ark, Ark),
    SHOT(freeze, Freeze, Freeze, Freeze),
    SHOT(hyoga, Hyoga, Hyoga, Hyoga),
    SHOT(stun, Stan, Stun, Stun),
    SHOT_AS(corrosive, DefDown, SetDefBreak(battle.CorrosiveShotTurnNum, battle.DefBreakDmgMulRate)),
    SHOT_AS(kaiji, Kaiji, SetKaiji(battle.KaijiShotTurnNum, 0)),
    SHOT_AS(kokuin, Kokuin, SetKokuin(battle.KokuinShotTurnNum, set_id)),
    SHOT_AS(kuroboshi, Kuroboshi, SetKuroboshi(battle.KuroboshiShotTurnNum, set_id)),
    SHOT_AS(meirai, Meirai, SetMeirai(battle.MeiraiShotTurnNum, set_id)),
    SHOT_AS(poison, Poison,
            SetPoison(battle.PoisonShotTurnNum, battle.PoisonShotBigBossHpRate, battle.PoisonShotBigBossDmgMax)),
};
#undef SHOT
#undef SHOT_AS

// States that turn every shot into something else.
struct Ammunition {
    // Unlike a shot, this is a counter that works while above 0, and it has no rate of its own.
    int PlayerParam::*state;
    void (*apply)(Enemy& em, const B& battle);
    bool R::*shown;
};
constexpr Ammunition kAmmunition[] = {
    {&PlayerParam::_is_blue_shot, [](Enemy& em, const B& battle) { em.SetSleep(battle.SleepShotTurnNum); },
     &R::_IsPlAtkSleeped},
    {&PlayerParam::_is_bolt_stick, [](Enemy& em, const B& battle) { em.SetParalysis(battle.ElectricShotTurnNum); },
     &R::_IsPlAtkElectric},
    {&PlayerParam::_is_retrieval, [](Enemy& em, const B& battle) { em.SetShort(battle.ShortShotTurnNum); },
     &R::_IsPlAtkShort},
    {&PlayerParam::_is_brozmr505, [](Enemy& em, const B& battle) { em.SetBurn(battle.BurnShotTurnNum); },
     &R::_IsPlAtkBurn},
    {&PlayerParam::_is_brozmb506, [](Enemy& em, const B& battle) { em.SetFreeze(battle.FreezeShotTurnNum); },
     &R::_IsPlAtkFreeze},
    {&PlayerParam::_is_sikkounotachi, [](Enemy& em, const B& battle) { em.SetDarkness(battle.DarknessShotTurnNum); },
     &R::_IsPlAtkDarkness},
};

// ---- Pursuits -------------------------------------------------------------------------------------------------------

struct Mark {
    // Like Shot, but read from a strike instead of an agent.
    bool P::*has;
    float P::*rate;
    void (*apply)(Enemy& em, const B& battle);
    bool R::*shown;
};
// The rate is named apart from the mark because some marks share one: the Hyoga row reads
// IsShotHyoga with ShotHyogaEntenRate, calls SetHyoga with HyogaShotTurnNum and shows as
// _IsPlAtkHyoga.
#define MARK(name, rate, Name, Shown)                                                                       \
    {                                                                                                       \
        &P::IsShot##name, &P::Shot##rate##Rate,                                                             \
            [](Enemy& em, const B& battle) { em.Set##Name(battle.name##ShotTurnNum); }, &R::_IsPlAtk##Shown \
    }
constexpr Mark kMarks[] = {
    MARK(Stun, Stun, Stan, Stun),
    MARK(ColorStun, ColorStun, ColorStun, ColorStun),
    MARK(Burn, Burn, Burn, Burn),
    MARK(Freeze, Freeze, Freeze, Freeze),
    MARK(Fear, Fear, Fear, Fear),
    MARK(Hyoga, HyogaEnten, Hyoga, Hyoga),
    MARK(Enten, HyogaEnten, Enten, Enten),
    MARK(Short, Short, Short, Short),
    MARK(Meihyo, MeihyoKyofu, Meihyo, Meihyo),
    MARK(Kyofu, MeihyoKyofu, Kyofu, Kyofu),
    MARK(Inochiduku, Inochiduku, Inochiduku, Inochiduku),
    MARK(Charm, Charm, Charm, Charm),
    MARK(Toubaku, ToubakuGenwaku, Toubaku, Toubaku),
    MARK(Genwaku, ToubakuGenwaku, Genwaku, Genwaku),
};
#undef MARK

// The result has the type of the list's elements, so the same call serves rates, numbers of
// strikes and whole percents. The level may also be a number of guns.
template <class T>
T At(const List<T>& list, int level) {
    return ByLevel(list, level);
}

}  // namespace

void LeaveMarks(const PlayerParam& pl, Enemy& em, R& result) {
    for (const Shot& shot : kShots) {
        if (!(pl.*shot.has)) continue;
        // The row is recognised by its member pointer. A strengthened sleep shot gets 100 instead
        // of its rate, but big bosses and resistant enemies still don't take it.
        const bool sure = shot.has == &PlayerParam::_is_shot_sleep && pl.IsShotSleepStrengthen();
        Leave(em, result, sure ? 100 : pl.*shot.rate * 100, shot.shown,
              [&](Enemy& on, const B& battle) { shot.apply(on, battle, pl._set_id); });
    }
    // All of these share BlueShotSleepRate, whatever state they bring. They come on top of the
    // shots above, so an agent with sleep shots and _is_blue_shot rolls for sleep twice.
    for (const Ammunition& each : kAmmunition)
        if (pl.*each.state > 0) Leave(em, result, Params::Battle()->BlueShotSleepRate * 100, each.shown, each.apply);
}

void LeaveMarks(const P& by, Enemy& em, R& result) {
    // The rates were stored as parts of one when the strike was made, so 0.3 becomes 30 here. The
    // two marks after this loop have no rate and get 100.
    for (const Mark& mark : kMarks)
        if (by.*mark.has) Leave(em, result, by.*mark.rate * 100, mark.shown, mark.apply);
    if (by.IsPushucketHeartCharm)
        Leave(em, result, 100, &R::_IsPlAtkCharm,
              [](Enemy& on, const B& b) { on.SetCharm(b.PushucketHeartCharmTurnNum); });
    if (by.IsConstDefDown)
        Leave(em, result, 100, &R::_IsPlAtkDefDown,
              [](Enemy& on, const B& b) { on.SetDefBreak(b.BoroniaEnergyDefDownTurnNum, b.BoroniaDefDownMulRate); });
}

// Each doped panel rolls for itself: three paralyzing shells give three chances. These rates are
// in percent already and aren't multiplied.
void LeaveMarks(const IconList& traced, Enemy& em, R& result) {
    const B& battle = *Params::Battle();
    for (const Ref<BattleIcon>& icon : traced) {
        if (!icon->m_IsDoping || icon->m_Kind != BTL_ICON_KIND::ATTACK) continue;
        if (icon->m_DopingType == BTL_ICON_DOPING::PARALYZE_SHELL)
            Leave(em, result, battle.ParalyzeShellSuccessRate, &R::_IsPlAtkElectric,
                  [](Enemy& on, const B& b) { on.SetParalysis(b.ElectricShotTurnNum); });
        if (icon->m_DopingType == BTL_ICON_DOPING::SLEEP_SHELL)
            Leave(em, result, battle.SleepShellSuccessRate, &R::_IsPlAtkSleeped,
                  [](Enemy& on, const B& b) { on.SetSleep(b.SleepShotTurnNum); });
    }
}

// Effect and kind must both match. Counting and striking read the same rows, so a new row changes
// both. A row without a mark gives a plain strike.
static constexpr struct {
    std::pair<BTL_ICON_EFFECT, BTL_ICON_KIND> panel;
    bool P::*mark = nullptr;
} kPanels[] = {{{BTL_ICON_EFFECT::ORIGINAL_VIOLA, BTL_ICON_KIND::HERB}},
               {{BTL_ICON_EFFECT::STOCK_HEART, BTL_ICON_KIND::HERB}},
               {{BTL_ICON_EFFECT::PUSHUCKET_HEART, BTL_ICON_KIND::HERB}, &P::IsPushucketHeartCharm},
               {{BTL_ICON_EFFECT::ORIGINAL_BORONIA, BTL_ICON_KIND::ENERGY}, &P::IsConstDefDown}};

int CountStrikingPanels(const IconList& traced) {
    return static_cast<int>(std::ranges::count_if(traced, [](const Ref<BattleIcon>& icon) {
        const std::pair panel(icon->m_Effect, icon->m_Kind);
        // Durability panels don't count, even if their effect and kind are in the table.
        return !icon->IsDurabilityPanel() &&
               std::ranges::any_of(kPanels, [&](const auto& row) { return row.panel == panel; });
    }));
}
// Uses up the tally in treads: each count is set to 0 as it is read, so a second call finds
// nothing, and strikes left over when no enemy remains are lost. The enemies come as a copy, so
// drawing from it leaves the caller's list alone.
List<P> PursuitsOf(const Ptr<PlayerParam>& agent, Treads& treads, IconList enemies) {
    List<P> pursuits;
    for (const auto& row : kPanels)
        for (int num = std::exchange(treads.panels[row.panel], 0); num > 0 && !enemies.empty(); --num) {
            P& pursuit = pursuits.emplace_back();
            pursuit.TargetIcon = UniUtil::TakeRandom(enemies);
            pursuit.PlParam = agent;
            // As strong as the agent's full base attack. These strikes have their target already,
            // unlike those of the other PursuitsOf.
            pursuit.BaseAtkRate = 1;
            if (row.mark) pursuit.*row.mark = true;
        }
    return pursuits;
}

// Adds a strike for each skill, companion or made thing that the agent has, in the order in which
// they appear in the list. The agent is only read: bombs and bread are not used up here, and no
// strike gets a target.
List<P> PursuitsOf(const Ptr<PlayerParam>& agent, const TraceAttackRates& line) {
    const B& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const PlayerParam& pl = *agent;
    List<P> pursuits;
    // The arguments are worked out before `on` is looked at, so the tables are read for agents
    // without the skill as well, at whatever level they have. A mark must come with its rate,
    // since both pointers are followed together.
    const auto add = [&](bool on, float base, float arms, bool P::*mark = nullptr, float P::*rate = nullptr,
                         float chance = 0) {
        // A strike with no strength on either side is dropped, so a count or rate of 0 is enough
        // to switch it off.
        if (!on || (base <= 0 && arms <= 0)) return;
        P& pursuit = pursuits.emplace_back();
        pursuit.PlParam = agent;
        pursuit.BaseAtkRate = base, pursuit.ArmsAtkRate = arms;
        if (mark) pursuit.*mark = true, pursuit.*rate = chance;
    };
    // Changes the last strike in the list, so it must directly follow the add it belongs to, under
    // the same condition and with a rate above 0.
    const auto look = [&](bool on, int effect, SE_NAME se) {
        if (on) pursuits.back().AttackEffect = Effect(effect), pursuits.back().AttackSE = se;
    };
    // The fraction is dropped: arms of 3.7 read the tables below at 3.
    const int guns = static_cast<int>(line.arms);
    // For lists in whole percent; 5 becomes 0.05, as the strikes hold their chances in parts of
    // one.
    const auto kills = [](const List<int>& percent, int by) { return static_cast<float>(At(percent, by)) / 100; };

    // As strong as a part of the line.
    const float share = pl._tsuigeki_atk_dmg_rate + (pl._is_trance > 0 ? battle.YumeichijinTranceAddRate : 0);
    add(pl.IsTsuigeki(), line.base * share, line.arms * share);
    add(pl._is_shinmetsunorensa > 0, line.base * battle.Pursue_DmgMulRate, line.arms * battle.Pursue_DmgMulRate);
    // Arms alone, with both factors multiplied: arms 4, 0.5 and 1.2 give 2.4.
    add(pl.IsSpecialPursue(), 0, line.arms * battle.Pursue_DmgMulRate * pl._pursue_dmg_mul_rate);

    // Or so strong by themselves.
    add(pl._is_passive_run_star, 0, At(skill.RunStar_ArmsRate, guns), &P::IsShotDeath, &P::ShotDeathRate,
        At(skill.RunStar_DeathRate, guns));
    // Strength goes by the number of guns, but the chance of fear is the same for any number.
    add(pl._is_passive_gurenka, At(skill.GurenkaAtkRate, guns), 0, &P::IsShotFear, &P::ShotFearRate,
        skill.GurenkaShotFearRate);
    add(pl._is_passive_line_rudolf, 0, At(skill.LineRudolfArmsAtkRate, guns), &P::IsShotShort, &P::ShotShortRate,
        At(skill.LineRudolfShortAttachRate, guns));
    add(pl._is_passive_bitter_not_sweet, 0, At(skill.BitterNotSweetArmsRate, guns), &P::IsShotCharm, &P::ShotCharmRate,
        At(skill.BitterNotSweetCharmRate, guns));
    add(pl._is_passive_lucky_come, At(battle.LuckyComeAttackBaseAtkRate, pl._lucky_level),
        At(battle.LuckyComeAttackArmsAtkRate, pl._lucky_level));
    add(pl._is_passive_enrei_tsugeki, At(skill.EnreiTsugekiDmgRate, pl._is_enrei_level), 0);
    add(pl._is_passive_ready_perfectry, skill.ReadyPerfectryDmgRate, 0);
    // This and the next read their strength from the same list. They differ in the mark, and the
    // burn has one fixed chance while the stun goes by the number of guns.
    add(pl._is_passive_canister_shot, 0, At(battle.CartridgeArmsAtkMulRate, guns), &P::IsShotBurn, &P::ShotBurnRate,
        battle.CanisterShotBurnRate);
    add(pl._is_passive_jet_buzooka, 0, At(battle.CartridgeArmsAtkMulRate, guns), &P::IsShotStun, &P::ShotStunRate,
        At(battle.CartridgeStunRate, guns));
    // The level gives both how many strikes there are and how strong each is. Without the passive
    // the number is 0 and the loop doesn't run.
    for (int i = pl._is_passive_pricilla_origin ? At(battle.PricillaOriginAtkNum, pl._pricilla_level) : 0; i > 0; --i)
        add(true, At(battle.PricillaOriginAtkRate, pl._pricilla_level), 0);
    add(pl._is_kyuji_level > 0, battle.KyujiPursueAtkRate, 0);

    // Companions, and weapons that strike on their own: so many times, as hard as the agent's series and level have it.
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // The addition goes to each strike, not to their sum: a rate of 0.4 with 0.1 more, three
    // times, makes three strikes of 0.5. They use the base attack and can carry no mark, so
    // whatever needs one calls add itself.
    const auto follow = [&](bool on, const List<float>& rates, int level, int times = 1, float more = 0) {
        for (; on && times > 0; --times) add(true, At(rates, level) + more, 0);
    };
    follow(pl._is_passive_special_cartridge, SERIES(battle.Cartridge_TsuigekiDmgRate, pl._is_water_gun),
           pl._is_cartridge_a_level);
    // Two levels are at work: _hoshiboshinosekai_level picks the list and the number of strikes,
    // _is_elemental_master_level the rate within the list.
    follow(pl._is_five_element_tsurugi > 0, SERIES(skill.SeijinTsurugiTsuigekiDmgRate, pl._hoshiboshinosekai_level),
           pl._is_elemental_master_level, At(skill.SeijinTsurugiTsuigekiAttackNum, pl._hoshiboshinosekai_level));
    follow(pl._is_slug_atk > 0, skill.SlugKelterTsuigekiDmgRate, pl._is_slug_atk);
    // Called through add because of its chance to kill. _is_zankyo decides both the strength and
    // that chance.
    add(pl.IsMessanorengeki(),
        At(SERIES(skill.MessanorengekiDmgRate, pl._crocus_series_a_level), pl._is_zankyo) +
            (pl.IsMeieinoken() ? skill.MeieinokenAddDmgRate : 0),
        0, &P::IsShotDeath, &P::ShotDeathRate, kills(skill.MessanorengekiDeathRate, pl._is_zankyo));
    follow(pl._is_passive_eden_a_1, SERIES(skill.EdennokiTsuigekiDmgRate, pl._eden_series_a_level), pl._is_sousha_level,
           At(skill.EdennokiTsuigekiAttackNum, pl._eden_series_a_level),
           pl._is_shinrabanshou_a > 0 ? At(skill.EdennokiShinrabanshouATsuigekiDmgRate, pl._shinrabanshou_a_level) : 0);
    // HanatsuduriA swaps the list of rates; it doesn't add a second strike.
    follow(pl.IsKochoShunkou(),
           pl.IsHanatsuduriA() ? SERIES(skill2.HanatsuduriAKochoShunkouAtkRate, pl._ren_series_a_level)
                               : SERIES(skill2.KochoShunkouTsuigekiAtkRate, pl._ren_series_a_level),
           pl._is_renka_level);
    // Two additions on top of the rate. At 0.05 a step, 4 steps give 0.2. The tenkaku list is read
    // one level lower, so a _is_tenkaku of 3 reads level 2; 0.1 there, times 1.5 with
    // _is_tengan_b, gives 0.15, and 0.35 is added in all.
    follow(pl._is_passive_celery_a_1, SERIES(skill2.CeleryA1TsuigekiAtkRate, pl._celery_series_a_level),
           pl._is_tengan_a_step, 1,
           skill2.TenganAStepAddAtkRate * static_cast<float>(pl._is_tengan_a_step) +
               (pl._is_tenkaku > 0 ? At(skill2.TenkakuTsuigekiAtkRate, pl._is_tenkaku - 1) *
                                         (pl._is_tengan_b > 0 ? skill2.TenganBTenkakuAtkMulRate : 1)
                                   : 0));
    follow(pl._is_passive_marumero_a_1, SERIES(skill2.MarumeroA1TsuigekiAtkRate, pl._marumero_series_a_level),
           pl._is_kinkan_level, 1,
           pl._is_tenraikaku_a > 0 ? At(skill2.TenraikakuAAddTsuigekiDmgRate, pl._marumero_series_a_level) : 0);
    follow(pl._is_senjutsukan_a > 0, skill.SenjutsukanATsuigekiRate, pl._miraiboshi_level);
    follow(pl._is_passive_dark_petitioner, skill.AnmetsuTsugekiDmgRate, pl._laphroaig_level);
    follow(pl._is_bitter_robe_a > 0, skill.BitterRobeAAttackDmgRate, pl._chocotto_level);
    add(pl._is_legio_rat_b > 0, skill.LegioRatBAttackDmgRate, 0);
    look(pl._is_legio_rat_b > 0, 6, SE_NAME::BATTLE_RAY);
    // One strike that grows with _is_mobile_plant, not one for each; at 0 it has no strength and
    // is dropped.
    add(pl._is_passive_kale_a_1, skill2.MobilePlantTsuigekiAtkRate * static_cast<float>(pl._is_mobile_plant), 0);
    add(pl.IsSearcherBit(), battle.SearcherBitAtkRate, 0);
    // Flying swaps both lists, base and arms; the level stays the same.
    const bool flies = pl._is_passive_robolia_fly;
    add(pl.IsRobolia(),
        At(flies ? battle.RoboliaFlyAttackBaseAtkRate : battle.RoboliaAttackBaseAtkRate, pl._robolia_level),
        At(flies ? battle.RoboliaFlyAttackArmsAtkRate : battle.RoboliaAttackArmsAtkRate, pl._robolia_level));
    // Both values are added to make the level, so a summon of 2 with the passive at 1 reads level
    // 3.
    add(pl.IsSummonTyphos(), 0, At(battle.TyphosFixArmsAtkRateLevel, pl._is_summon_typhos + pl._is_passive_contraktos));
    add(pl.IsSummonHeimdal(), 0, At(SERIES(skill.HeimdalFixArmsAtkRate, pl._smily_level), pl._is_summon_heimdal));
    // Takes its base from the line but leaves out the arms.
    add(pl._is_saitei, line.base * battle.Pursue_DmgMulRate, 0, &P::IsShotDeath, &P::ShotDeathRate,
        static_cast<float>(battle.SaiteiDeathRate) / 100);

    // What agents have made is thrown after the shots.
    add(pl._is_freesia_bomb > 0, battle.FreesiaBombAddBaseAtkRate * static_cast<float>(pl._is_freesia_bomb), 0);
    // The bombs make a single strike: three at 0.5 give 1.5. The flag goes to the last strike in
    // the list, so nothing may be added between the two lines.
    if (pl._is_freesia_bomb > 0) pursuits.back().IsFreesiaBomb = true;
    // All of them at once with _mini_choco_allattack, otherwise one at most: 4 give four strikes
    // or one, and 0 gives none.
    for (int i = pl._mini_choco_allattack > 0 ? pl._is_mini_choco : std::min(pl._is_mini_choco, 1); i > 0; --i)
        add(true, 0, battle.StellaArmsAtkRate + pl._mini_choco_add_arms_atk_rate + pl._wine_grass_arms_atk_rate);
    const int joe = pl._is_strong_joe_level;
    // The same rule as above, but here the level decides: any value but 0 in the list lets all of
    // them strike.
    const bool all_bread = At(skill.KhobzAllAttack, joe);
    for (int i = all_bread ? pl._is_khobz : std::min(pl._is_khobz, 1); i > 0; --i)
        add(true, 0, battle.StellaArmsAtkRate + At(skill.KhobzAddArmsAtkRate, joe));
    add(pl._is_explosive > 0, 0, pl._explosive_pulse_add_arms_rate);
    // An active _is_koku_yasha_active changes the strength alone; the chance to kill comes from
    // the same list either way.
    add(pl._is_passive_kokuenju, 0,
        At(pl._is_koku_yasha_active ? skill.KokuYashaKokuenju_ArmsRate : skill.Kokuenju_ArmsRate, guns),
        &P::IsShotDeath, &P::ShotDeathRate, kills(skill.Kokuenju_DeathRate, guns));
    // The strength is a sum of two lists, one read by the number of guns and the other by the
    // series level, which counts only while _is_kokurinju_a is above 0.
    add(pl._is_passive_jasmine_a_1, 0,
        At(skill2.LineRudorfArmsAtkRate, guns) +
            (pl._is_kokurinju_a > 0 ? At(skill2.KokurinjuALineRudolfAddAtkRate, pl._jasmine_series_a_level) : 0),
        &P::IsShotDeath, &P::ShotDeathRate, kills(skill2.LineRudorfDeathRate, guns));
    add(pl._is_passive_miraiwoterasumichi, 0, At(skill.MiraiwoterasumichiTsuigekiArmsRate, guns));
    add(pl._is_passive_kokuiwomichibikumono, 0, At(skill.KokuiwomichibikumonoTsuigekiArmsRate, guns), &P::IsShotDeath,
        &P::ShotDeathRate, kills(skill.KokuiwomichibikumonoDeathRate, guns));
    add(pl._is_izayoi_level > 0, 0,
        At(SERIES(skill.IzayoiTsuigekiArmsAtkRate, pl._kochomadaragbasu_level), pl._is_izayoi_level));
    // Strength and the chance to freeze both go by _aparazita_level, not by the number of guns.
    add(pl._is_passive_koga, 0, At(skill.KakushakuButoArmsRate, pl._aparazita_level), &P::IsShotFreeze,
        &P::ShotFreezeRate, At(skill.KakushakuButoFreezeRate, pl._aparazita_level));
    // The passive isn't enough: the agent's stock must pass its check too, and it is checked only
    // if the passive is there. This strike and the next two share one set of rates, each entering
    // it with its own series and level.
    add(pl._is_passive_jetzmk2 && CheckColorLiquid(pl), 0,
        At(SERIES(skill.BlasterNozzleArmsAtkRate, pl._fullweapon_level), pl._is_blaster_nozzle_level));
    add(pl._is_passive_syueidanso && CheckMagazine(pl), 0,
        At(SERIES(skill.BlasterNozzleArmsAtkRate, pl._kagenuisetsuna_level), pl._is_bellerophon_destroy_level));
    add(pl._is_passive_mint_a_1 && CheckBabelMagazine(pl), 0,
        At(SERIES(skill.BlasterNozzleArmsAtkRate, pl._mint_series_a_level), pl._is_babel_adjust_b_level));
    return pursuits;
}

}  // namespace zel
