/*
 * Answers yes or no on what befalls an agent in battle: whether it strikes back, whether harm
 * takes hold, and whether it has the better of an enemy. The answers come from counters on the
 * agent's record, level tables in Params, the state of the stage and sometimes dice.
 * CheckAntiBioInvalid and CheckAntiTrap ask first for protection that holds anywhere, then for
 * what IsExposed can switch off, and they may spend charges, so asking twice can cost twice. The
 * field checks feed the rest, since an agent with a field isn't exposed.
 */
#include "battle/agent/checks.h"

#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

// A state is on only above zero; negative values count as off, and an empty list gives false.
bool Any(std::initializer_list<int> states) {
    return std::ranges::any_of(states, [](int state) { return state > 0; });
}
// Dead members are skipped before the test sees them, so their skills help nobody, and a fallen
// party gives false.
template <class Test>
bool AnyStanding(const Test& test) {
    const auto stands = [&](const Ptr<PlayerParam>& member) { return !member->IsDie() && test(*member); };
    return std::ranges::any_of(Sys::Battle()->Setting().m_MemberPlParams, stands);
}

// Skills that keep off one sort of harm from some level on.
struct Guard {
    const List<bool>& levels;
    int level;
};
bool Any(std::initializer_list<Guard> guards) {
    return std::ranges::any_of(guards, [](const Guard& guard) { return ByLevel(guard.levels, guard.level); });
}
// Pastes the harm into the table names, so Bio reads skill.Blast_AntiBio, skill2.SayoAntiBio and
// so on; a new harm needs a table under each name. The caller must have pl, skill and skill2 in
// scope. GoralAnti stands twice because two levels, _is_goral_level and _is_battle_level, are
// looked up in it.
#define GUARDS_AGAINST(harm)                                     \
    Any({{skill.Anatman_Anti##harm, pl._is_buster_level},        \
         {skill.Blast_Anti##harm, pl._is_blast_level},           \
         {skill.GentAnti##harm, pl._is_gent_level},              \
         {skill.GoralAnti##harm, pl._is_goral_level},            \
         {skill.GoralAnti##harm, pl._is_battle_level},           \
         {skill.EnranAnti##harm, pl._is_enran_level},            \
         {skill2.KamuitensoAnti##harm, pl._is_kamuitenso_level}, \
         {skill2.PricillaAnti##harm, pl._is_pricilla_level},     \
         {skill2.SayoAnti##harm, pl._is_sayo_level},             \
         {skill2.GoralImperiumAnti##harm, pl._is_goral_imperium_level}})

// The camp is asked of pl but the level of a standing member, so one such member covers the agents
// of VISION whatever its own camp.
bool BabelGuards(const PlayerParam& pl, const List<bool>& levels) {
    return In(pl, AGENT_CAMP::VISION) && AnyStanding([&](const PlayerParam& member) {
               const int level = member._is_babel_adjust_c_level;
               return level > 0 && ByLevel(levels, level);
           });
}

bool IsAnmetsuGuard(const PlayerParam& pl) { return pl.IsAnmetsuShield() && pl._is_passive_arcanox; }
bool IsEclipseGuard(const PlayerParam& pl) { return pl._is_eternal_eclipse_b > 0 && In(pl, AGENT_CAMP::DUFFBULK); }
bool IsFullMoon(const PlayerParam& pl) {
    return pl._is_passive_kyokuseinoshouran && Sys::Battle()->Setting().StageTerrainLunaflarenopsisLevel() == 3;
}

// Surroundings in which most protection fails, unless the agent has a field of its own.
bool IsSpEnv1() {
    // IsExistBigBoss has to come first, as m_BigBoss is followed only once it has said there is
    // one.
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    return (enemies.IsExistBigBoss() && enemies.m_BigBoss->IsRaptureSp(1)) ||
           Sys::Battle()->m_Computer->IsStageSpEnv1();
}
bool IsExposed(const PlayerParam& pl) { return IsSpEnv1() && !CheckAntiSpField(pl); }

// In a chain of || this runs only when everything before it has failed, so its place in the chain
// decides when a charge goes. With 2 charges it returns true and leaves 1; with none it returns
// false and changes nothing.
bool UseUp(int& charges) {
    if (charges <= 0) return false;
    --charges;
    return true;
}

// Whether something that hits in so many percent of cases does, with less of it getting through.
bool Hits(float factor, int rate) { return UniUtil::CheckRate(Up(factor * static_cast<float>(rate))); }

}  // namespace

// ---- Attacks --------------------------------------------------------------------------------------------------------

bool CheckCounter(const PlayerParam& pl, bool is_normal_attack) {
    if (pl.IsCounterSlash() || pl.IsCounterGun() ||
        Any({pl._is_all_counter, pl._is_victim, pl._is_tenchigaeshi, pl._is_geizanohane}))
        return true;
    if (!is_normal_attack) return false;
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // _is_tenjiku_yon doubles the chance, so 30 becomes 60. A failed roll isn't final, as
    // IsSaebaSeiritsu gets a roll of its own: with 30 and 20 percent the agent strikes back in 1 -
    // 0.7 * 0.8 = 44 percent of cases.
    if (pl.IsKochoHenei()) {
        const int rate = skill2.KochoHeneiCounterRate[pl._ren_series_a_level];
        if (UniUtil::CheckRate(pl._is_tenjiku_yon > 0 ? rate * 2 : rate)) return true;
    }
    return pl.IsSaebaSeiritsu() && UniUtil::CheckRate(skill2.TenritsuSeiritsuCounterRate[pl._ayame_series_a_level]);
}

bool CheckProtect(PlayerParam& pl, bool is_normal_attack) {
    if (pl._is_protection > 0 || pl._is_god_breaker_mode > 0) return true;
    if (!is_normal_attack || !pl._is_passive_celery_a_1) return false;
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // The chance uses _is_tenkaku as it stood before this attack. It is a fraction, so 0.35 is
    // rolled as 35 percent, while _is_senshounokan makes it a sure 100.
    const Rate rate = Rate(true, SERIES(skill2.TenkakuKogaeshiRate, pl._celery_series_a_level), pl._is_tenkaku)
                          .Plus({pl._is_tengan_a_step, skill2.TenganAStepAddKogaeshiRate * pl._is_tengan_a_step});
    if (!UniUtil::CheckRate(pl._is_senshounokan > 0 ? 100 : rate.rate * 100)) return false;
    // Later successes in the turn still protect, but only the first raises _is_tenkaku, up to
    // TenkakuMax. _is_tenkaku_plus remembers that, so it must be set along with the count.
    if (!pl._is_tenkaku_plus) {  // once a turn
        pl._is_tenkaku = std::min(pl._is_tenkaku + 1, skill2.TenkakuMax);
        pl._is_tenkaku_plus = pl._perform_result.IsKogaeshi = true;
    }
    return true;
}

// The damage must reach the whole of GetSumHP, and _hp before the hit must still be at or above
// the threshold from _last_stand_hp_rate, so an agent already worn below it falls. This only
// reports; the record stays as it is.
bool CheckLastStand(const PlayerParam& pl, int sub_hp) {
    return pl._is_last_stand > 0 && sub_hp >= pl.GetSumHP() && pl._hp >= pl.CalcHPRate(pl._last_stand_hp_rate);
}

// A counter isn't cut short by one of its own type: with 3 turns left, 2 new turns are refused and
// the old rates stay. An equal or longer one replaces it, rates included. Another type replaces it
// whatever the length, so 2 turns of that type overwrite the 3.
bool SetCounter(PlayerParam& pl, int turn, COUNTER_TYPE counter_type, float base_atk_rate, float arms_atk_rate) {
    if (turn < pl._is_counter && counter_type == pl._counter_type) return false;
    pl._is_counter = turn;
    pl._counter_type = counter_type;
    pl._counter_base_atk_rate = base_atk_rate;
    pl._counter_arms_atk_rate = arms_atk_rate;
    return true;
}

// ---- Bad statuses, traps, terrain, death ----------------------------------------------------------------------------

bool IsInvisibleEva(const PlayerParam& pl) {
    return Any({pl._is_invisible, pl._is_hidden_strike, pl._is_konohazan, pl._is_rengi, pl._is_scoping,
                pl._is_lucky_wait, pl._is_watch_alert, pl._is_stop_cony, pl._is_cool_time, pl._is_false_echo,
                pl._is_meisho_setsuna});
}

// Stops at the first protection that holds, which matters because later ones spend charges. True
// means the status doesn't take hold; ask once per status.
bool CheckAntiBioInvalid(PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    if (BabelGuards(pl, skill.BabelCAntiBio) || GUARDS_AGAINST(Bio)) return true;
    if (Any({pl._is_maxbomber, pl._is_five_element_tate, pl._is_sosuiken_b, pl._is_cover_big_shield, pl._is_katakunaru,
             pl._is_senjutsukan_b, pl._is_shinrabanshou_b, pl._is_reikokukekkai, pl._is_reikoku_field}) ||
        IsAnmetsuGuard(pl) || IsEclipseGuard(pl) || pl.IsPlagarium() || pl.IsSummonHeimdal() ||
        (pl.IsBunkonShorai() && pl._is_bunkon > 0) ||
        (pl.IsAbleArmorProtect() && (pl._is_r_cartridge > 0 || pl._is_passive_harmonybell_a_1)))
        return true;
    // These barriers hold only while the agent isn't exposed, unlike the states in the list above.
    const bool barrier = Any({pl._is_wall,           pl._is_barrier,        pl._is_serum,
                              pl._is_blue_breath,    pl._is_reduction,      pl._is_black_shield,
                              pl._is_refusion,       pl._is_happou_barrier, pl._is_big_shield,
                              pl._is_pumpkin_shield, pl._is_astral_vision,  pl._is_astral_vision_buff,
                              pl._is_guard_form,     pl._is_emilian_guard,  pl._is_emilian_guard_buff,
                              pl._is_order_defense,  pl._is_kalmia_barrier, pl._is_desire_score_shield,
                              pl._is_ryurin_kago,    pl._is_hyobakukekkai,  pl._is_cat_barrier,
                              pl._is_ikangan}) ||
                         pl.IsSummonTyphos() || pl.IsKailCall() || (pl._is_muskrat > 0 && pl._is_bonfire_color == 0);
    if (barrier && !IsExposed(pl)) return true;
    // _is_turn_anti_bio holds anywhere and spares the charges behind it. Next goes a charge of
    // _is_once_anti_bio, then the lasting _is_anti_bio is asked, which fails under IsSpEnv1 even
    // for an agent with a field. A charge of _is_shell_protect is the last resort.
    return pl._is_turn_anti_bio > 0 || UseUp(pl._is_once_anti_bio) || (pl._is_anti_bio > 0 && !IsSpEnv1()) ||
           UseUp(pl._is_shell_protect);
}

bool CheckAntiDebuffInvalid(PlayerParam& pl, bool is_terrain) {
    // DefiesWeather comes first and so spares the charges that CheckAntiBioInvalid might spend.
    // For a terrain debuff it is the only protection asked for.
    return DefiesWeather(pl) || (!is_terrain && CheckAntiBioInvalid(pl));
}

bool CheckAntiTrap(PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const auto bell = static_cast<std::size_t>(pl._harmonybell_series_a_level);
    if (GUARDS_AGAINST(Trap) || skill2.HarmonyBellAntiTrap[bell] || pl._is_reikoku_field > 0 ||
        (pl._is_passive_jasmine_a_1 && pl.IsAbleArmorProtect()))
        return true;
    // Leaving here keeps the _is_shell_protect charge: an exposed agent is caught without paying
    // for it.
    if (IsExposed(pl)) return false;
    return Any({pl._is_special_trap, pl._is_anti_trap}) || UseUp(pl._is_shell_protect);
}

bool CheckAntiTerrainInvalid(const PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const auto bell = static_cast<std::size_t>(pl._harmonybell_series_a_level);
    if (BabelGuards(pl, skill.BabelCAntiTerrain) || GUARDS_AGAINST(Terrain) || skill2.HarmonyBellAntiTerrain[bell] ||
        IsAnmetsuGuard(pl) ||
        Any({pl._is_turn_anti_trap_terrain, pl._is_katakunaru, pl._is_senjutsukan_b, pl._is_reikoku_field}))
        return true;
    // Terrain goes by IsStageSpEnv2, not by IsSpEnv1, so the big boss has no say here. Only the
    // two states below depend on it.
    const bool exposed = Sys::Battle()->m_Computer->IsStageSpEnv2() && !CheckAntiSpField(pl);
    return !exposed && Any({pl._is_special_terrain, pl._is_kyohoudan});
}

bool CheckBadStatusRate(const PlayerParam& pl, int rate) {
    const Rate cartridge(pl._is_s_cartridge_a, Params::Battle()->SCartridgeAntiBadStatusRate, pl._s_cartridge_a_level);
    const Rate castle(pl._is_desire_score_castle, Params::Skill()->DesireScoreC_AntiBioRate,
                      pl._desire_score_castle_level);
    const float open = (100 - pl._antibiotic_rate) / 100 - cartridge.rate - castle.rate;
    // For an exposed agent the factor is 1: its own resistance counts for nothing, and the status
    // hits at its full rate.
    return Hits(IsExposed(pl) ? 1 : open, rate);
}

bool CheckDeathRate(const PlayerParam& pl, int rate) {
    const Rate cartridge(pl._is_s_cartridge_a, Params::Battle()->SCartridgeAntiDeathRate, pl._s_cartridge_a_level);
    const Rate castle(pl._is_desire_score_castle, Params::Skill()->DesireScoreC_AntiDeathRate,
                      pl._desire_score_castle_level);
    // The two cuts add up before they are applied: 0.2 and 0.1 leave a factor of 0.7, which brings
    // a rate of 50 down to 35. Exposure plays no part, unlike in CheckBadStatusRate.
    return Hits(1 - cartridge.rate - castle.rate, rate);
}

bool CheckAntiDeath(const PlayerParam& pl) {
    return pl.CheckHp1Save() || IsAnmetsuGuard(pl) || IsEclipseGuard(pl) ||
           Any({pl._is_order_defense, pl._is_hyobakukekkai, pl._is_five_element_tate, pl._is_cover_big_shield,
                pl._is_katakunaru, pl._is_senjutsukan_b, pl._is_shinrabanshou_b, pl._is_tenjiku_yon,
                pl._is_reikokukekkai, pl._is_anti_death});
}

// At 100 the rate turns into the flat protection that CheckAntiBioInvalid asks for, so 60 plus 40
// sets _is_anti_bio. A negative add doesn't clear the flag here.
void AddAntiBioRate(PlayerParam& pl, int add) {
    pl._antibiotic_rate += add;
    if (pl._antibiotic_rate >= 100) pl._is_anti_bio = 1;
}

// ---- Fields ---------------------------------------------------------------------------------------------------------

bool CheckAntiSkillReset(const PlayerParam& pl) {
    return pl.IsZankyoField() ||
           Any({pl._is_zekkai_field, pl._is_zekkai_field_sub, pl._is_zankyo_field_sub, pl._is_calculate_field,
                pl._is_calculate_field_sub, pl._is_kocho_field, pl._is_tengan_field, pl._is_reikoku_field,
                pl._is_happou_field, pl._is_happou_field_sub, pl._is_jiai_field, pl._is_teni_field,
                pl._is_teni_field_sub, pl._is_hyobaku_field});
}
bool CheckAntiSpField(const PlayerParam& pl) {
    return CheckAntiSkillReset(pl) || IsFullMoon(pl) || pl._is_passive_mint_acc_a_2 || pl._is_passive_kokurei_fuu;
}
bool CheckAntiField(const PlayerParam& pl, const Enemy* em) {
    // Stricter than CheckAntiSpField: a field alone isn't enough here and needs its matching
    // passive beside it.
    if (pl._is_passive_dis_assembly || IsFullMoon(pl) || pl._is_passive_mint_acc_a_2 || pl._is_passive_kokurei_fuu ||
        (pl._is_zekkai_field > 0 && pl._is_passive_koku_release) ||
        (pl._is_happou_field > 0 && pl._is_passive_marumero_acc_a_2) ||
        (pl._is_hyobaku_field > 0 && pl._is_passive_kuroba_acc_b_2))
        return true;
    // em may be null, so it is tested first; without an enemy this last case simply fails.
    return em && pl._is_passive_kale_a_1 && em->IsBigBossTypeWeak(BIG_BOSS_TYPE::ZOMBIE);
}

// ---- Advantages -----------------------------------------------------------------------------------------------------

bool IsAllAdvantage(const PlayerParam& pl) {
    const auto zankyo = [](const PlayerParam& each) { return each.IsZankyoField() && each._is_passive_crocus_acc_a_1; };
    const auto calculate = [](const PlayerParam& each) {
        return each._is_calculate_field > 0 && each._is_passive_plum_acc_a_1;
    };
    if (pl._is_passive_kokuiwomichibikumono || pl._is_passive_tenkonosyasen || IsFullMoon(pl) || zankyo(pl) ||
        calculate(pl) || (pl._is_babel_magazine > 0 && pl._is_passive_mint_a_1) ||
        (pl.IsBombardment() && pl._is_passive_plum_a_1) || (pl._is_kocho_field > 0 && pl._is_passive_ren_acc_a_1) ||
        (pl._is_tengan_field > 0 && pl._is_passive_celery_acc_a_1) ||
        (pl._is_reikoku_field > 0 && pl._is_passive_tsukiyona_acc_a_2) ||
        (pl._is_jiai_field > 0 && pl._is_passive_jiai_field_acc))
        return true;
    // A _sub field gives the advantage only while some standing member has both the full field and
    // its passive; two members with one each don't do.
    return (pl._is_zankyo_field_sub > 0 && AnyStanding(zankyo)) ||
           (pl._is_calculate_field_sub > 0 && AnyStanding(calculate));
}

bool IsAdvBigBoss(const PlayerParam& pl, BIG_BOSS_TYPE big_boss_type) {
    using enum BIG_BOSS_TYPE;
    if (pl._big_boss_adv_type[static_cast<std::size_t>(big_boss_type)] || (big_boss_type == HUMAN && pl._is_boon > 0))
        return true;
    const bool burns = big_boss_type == MECHA || big_boss_type == ZOMBIE || big_boss_type == GOD;
    // Against these three types an agent of BARRACUDA borrows the advantage from a standing
    // member, whose own camp isn't asked.
    return burns && In(pl, AGENT_CAMP::BARRACUDA) && AnyStanding([](const PlayerParam& member) {
               return member._is_passive_kokuenju && member._is_yasha_sou_level > 0;
           });
}
bool IsAdvBigBoss(const PlayerParam& pl, const List<BIG_BOSS_TYPE>& big_boss_types) {
    return std::ranges::any_of(big_boss_types, [&](BIG_BOSS_TYPE type) { return IsAdvBigBoss(pl, type); });
}
bool IsAdvSpAttr(const PlayerParam& pl, SP_ATTR sp_attr) {
    using enum BIG_BOSS_TYPE;
    // The attribute's number less one is the index, so the order of this list is a rule: number 2
    // reads index 1, MECHA. The range check must run before the lookup.
    constexpr BIG_BOSS_TYPE kTypes[] = {REPTILES, MECHA, HUMAN, BIRD, GOD, ZOMBIE};
    return sp_attr >= SP_ATTR::ATTR_1 && sp_attr <= SP_ATTR::ATTR_6 &&
           IsAdvBigBoss(pl, kTypes[static_cast<int>(sp_attr) - 1]);
}

namespace {
// The rate is a fraction, so 0.25 is rolled as 25 percent. Without is_check no dice are thrown and
// the answer is can alone.
bool Happens(bool can, float rate, bool is_check) { return can && (!is_check || UniUtil::CheckRate(rate * 100)); }
}  // namespace
bool IsPassiveCounter(const PlayerParam& pl, bool is_check) {
    return Happens(pl._is_passive_counter, pl._passive_counter_rate, is_check);
}
bool IsPassiveDoubleChain(const PlayerParam& pl, bool is_check) {
    return Happens(pl._is_passive_double_chain, pl._passive_double_chain_rate, is_check);
}
bool IsPassiveTripleChain(const PlayerParam& pl, bool is_check) {
    return Happens(pl._is_passive_triple_chain, pl._passive_triple_chain_rate, is_check);
}

}  // namespace zel
