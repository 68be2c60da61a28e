// The attack of agents and guns.
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/attack_param.h"
#include "battle/records/battle_setting.h"
#include "battle/records/turn_states.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_info.h"
#include "data/player/quest_data.h"
#include "data/player/remote.h"
#include "engine/base/text.h"

namespace zel {

namespace {

// On stages that suit one type, those who don't beat it are weaker. `rate` is a member of the stage's record.
float StageRate(const PlayerParam& pl, float QuestDifficultySet::*rate) {
    BattleSetting& setting = Sys::Battle()->Setting();
    // Where the flag is off the factor is 1, which leaves the caller's product as it is, and the
    // stage's record is not read.
    if (!setting.m_IsIncompatibleStage) return 1;
    const QuestDifficultySet& stage = setting.GetStageData().QuestDiff();
    // A stage without a type suits everybody. This test stands first, so CheckAdvantageType is not
    // asked about NONE.
    const bool suits = stage.Em_Type == AGENT_TYPE::NONE ||
                       BattleDef::CheckAdvantageType(AgentDef::GetType(pl._agent_id), stage.Em_Type);
    // `rate` is a pointer to a member, so one test serves two factors: GetBaseAtk picks
    // IncompatibleBaseAtkCalcMulRate and GetArmsBaseRate picks IncompatibleArmsAtkCalcMulRate. If
    // the record holds 0.5, an agent that doesn't suit the stage starts from half the factor.
    return suits ? 1 : stage.*rate;
}

// The result is a summand, not a factor: both callers add it to a rate that is already multiplied
// out, so "no bonus" is 0 here and not 1. The callers choose `id`: GetBaseAtk takes it from the
// attack, GetArmsBaseRate from the agent itself.
float EventAtkRate(const PlayerParam& pl, AGENT_ID id, const BattleAttackOption* attack_option) {
    const BattleSetting& setting = Sys::Battle()->Setting();
    // The option may be null, so it is tested before it is read. A null option counts as an
    // ordinary attack and keeps the bonus.
    if (attack_option && attack_option->_is_ex_skill) return 0;
    return EventBonus(pl, id, setting.m_MainBonusAgentAtkRate, setting.m_SubBonusAgentAtkRate, 0);
}

// What the skills of the agent and its party add to the factor of its own attack.
float AddBaseRates(float rate, const PlayerParam& pl, const BattleAttackOption* attack_option) {
    // Takes the caller's factor, adds the rows of the agent itself, then those that the party
    // lends, and hands back the sum unrounded. GetBaseAtk calls it only when states apply and
    // multiplies the attack by the result, so one more row raises the factor and not the attack
    // directly.
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const BattleSetting& setting = Sys::Battle()->Setting();
    // `eclipse` is the agent's own state and picks the moon rate of its own row. The party's rows
    // further down ask the member for its state instead, so the two must not be swapped.
    const bool armour = pl.IsAbleArmorProtect(), eclipse = pl._is_gekkahensei_b > 0;
    // The moon's level belongs to the stage, so one reading serves the agent's own rows and the
    // lent ones. Level 0 has a row of its own: an agent for whom CallsMoon holds gets
    // Lunaflarenopsys0_SubBaseAtkRate there, the one rate in the table that is written with a
    // minus sign.
    const int moon = setting.StageTerrainLunaflarenopsisLevel(), blessing = pl.GetMeiounoShukufukuLevel();
// Three kinds of cartridge, each with its own rate and its own stock `a`, `b` or `c`, are chained
// into one row. `has` is repeated in all three, so without the skill none of them counts, whatever
// the stocks hold. `series` picks the rate for all three alike. The macro leans on the local
// `battle` and is undefined again after the table.
#define CARTRIDGES(has, series, a, b, c)                               \
    Rate(has, SERIES(battle.CartridgeA_BaseAtkRate, series), a)        \
        .Plus({has, SERIES(battle.CartridgeB_BaseAtkRate, series), b}) \
        .Plus({has, SERIES(battle.CartridgeC_BaseAtkRate, series), c})

    // A row is a condition, a rate and, where the strength grows with a stock, a level. Rows add
    // up instead of multiplying: a factor of 1 with rows of 0.25 and 0.5 becomes 1.75, not 1.875.
    // Some rows multiply the rate by the stock themselves, so a step of 0.1 with a stock of 3
    // gives 0.3. The arguments of a row are worked out even if its condition is off, so they must
    // be readable for agents without the skill. The GodBreaker row needs an option that marks a
    // traced attack; with a null option it is off.
    rate = Sum(
        rate,
        {
            {pl._is_acc_atk_up, pl._acc_atk_up_mul_rate},
            {pl.IsHaraheriBaseAtkBoostOK(), pl._add_haraheri_base_atk_mul_rate},
            {pl.IsFullHPBaseAtkBoostOK(), pl._add_fullhp_base_atk_mul_rate},
            {pl.IsArmorBreakBaseAtkBoostOK(), pl._add_armor_break_base_atk_mul_rate},
            ByHealth(pl, pl._is_hp_dmg_atk_boost, battle.PassiveHpDmgAtkBoostRates),
            ByHealth(pl, pl._is_passive_under_world, battle.PassiveUnderWorldHpDmgAtkBoostRates),
            {pl._is_hassou, battle.HassouAtkMulRate},
            {pl._is_skining, battle.SkiningAtkMulRate},
            {pl[_is_mode_switch], battle.ModeSwitchAtkMulRate},
            {pl._is_assault_field, battle.AssaultFieldAtkMulRate},
            {pl[_is_zantetsusettei], battle.ZantetsusetteiAtkMulRate},
            {pl[_is_hakkei], battle.HakkeiAtkMulRate},
            {pl._is_choco_type_d_atk_up, battle.ChocoTypeDAtkMulRate},
            {pl._is_assault, battle.BurnupBaseAtkMulRate, pl._assault_level},
            {pl._is_santa_lv, battle.BurnupBaseAtkMulRate, pl._santa_level},
            {pl._is_sengan_level, battle.BurnupBaseAtkMulRate},
            {pl[_is_ambush], battle.AmbushAtkMulRate},
            {pl[_is_ruler], battle.RulerAtkMulRate},
            {pl._is_altgear, battle.AltgearAtkMulRate},
            {pl._is_kale_heart_type_a_atk_up, battle.KaleHeartTypeABaseAtkAddRate},
            {pl._is_kale_heart_type_a_atk_up_2, battle.KaleHeartTypeABaseAtkAddRate},
            {pl._is_dimitri_energy_type_a_atk_up,
             battle.DimitriEnergyTypeABaseAtkAddRate * pl._is_dimitri_energy_type_a_atk_up},
            {pl._is_photodisintegration_atk_up,
             battle.PhotodisintegrationBaseAtkUpRate * pl._is_photodisintegration_atk_up},
            {pl._is_red_candy, battle.RedCandyAtkMulRate, pl._red_candy_level},
            {pl._is_raiiki, battle.RaiikiAddBaseAtkRate},
            {pl[_is_leadership_beta], battle.LeadershipBetaBaseAtkMulRate},
            {pl._is_third_eye, battle.ThirdEyeBaseAddAtkRate},
            {pl._is_astral_vision > 0 || pl._is_astral_vision_buff > 0, battle.RaiikiAddBaseAtkRate},
            {pl[_is_starlight_sigma], battle.StarlightSigmaAddBaseAtkRate},
            {pl[_is_adel_t60], battle.AdelT60AddBaseAtkRate},
            {pl._is_satellite_level, battle.SatelliteAddArmsAtkRate},
            {pl._is_mission_level, battle.SatelliteAddArmsAtkRate},
            {pl._is_yaruki_level, battle.SatelliteAddArmsAtkRate},
            {pl._is_seiran_level, battle.SatelliteAddArmsAtkRate},
            {pl[_is_from_the_heart_sigma], battle.FromTheHeartSigmaAddBaseAtkRate},
            {pl._is_whiteout_sigma, battle.FromTheHeartSigmaAddBaseAtkRate},
            {pl._is_kokuanten_level,
             setting.IsBattleModeTag() ? battle.KokuantenRuiAddBaseAtkRate : battle.KokuantenGenAddBaseAtkRate},
            {pl._is_kyuji_level, SERIES(battle.KyujiLevelAttackRate, pl._pricilla_level)},
            {pl._is_sniper_level, battle.BurnupBaseAtkMulRate},
            {pl._is_rush_level, battle.SatelliteAddArmsAtkRate},
            CARTRIDGES(pl._is_passive_special_cartridge, pl._is_water_gun, pl._is_cartridge_a_level,
                       pl._is_cartridge_b_level, pl._is_cartridge_c_level),
            CARTRIDGES(pl._is_passive_sosuiken, pl._matsurika_level, pl._is_sosuiken_a_level, pl._is_sosuiken_b_level,
                       pl._is_sosuiken_c_level),
            {pl[_is_terminal_hack], battle.AdelT60AddBaseAtkRate},
            {pl._is_babel_level, SERIES(battle.KyujiLevelAttackRate, pl._kawaii_gun_level)},
            {pl._is_general_level, SERIES(battle.GeneralLevelAttackRate, pl._sengunmanba_level)},
            {pl._is_dame_level, battle.DameLevelBaseAtkRate},
            {pl._is_raise_level, battle.SatelliteAddArmsAtkRate},
            {pl._is_koku_yasha_active, skill.KokuYashaAddBaseAtkRate, pl._is_koku_yasha_level},
            {pl._is_izayoi_level, SERIES(skill.IzayoiAddBaseAtkRate, pl._kochomadaragbasu_level)},
            {pl._is_shukon_level, SERIES(skill.ShukonAddBaseAtkRate, pl._jigen_sousei_level)},
            {pl._is_enrei_level, skill.EnreiAddBaseAtkRate},
            {pl._is_kokureisou_level,
             In(pl, AGENT_CAMP::WELLINGTON)
                 ? SERIES_MATCH_CAMP(skill.KokureisouAddBaseAtkRate, pl._passive_tikaratoha_level)
                 : SERIES(skill.KokureisouAddBaseAtkRate, pl._passive_tikaratoha_level)},
            {pl._is_elemental_master_level, skill.ElementalMasterAddBaseAtkRate},
            {pl._is_arbitrater_atk_up, battle.PhotodisintegrationBaseAtkUpRate * pl._is_arbitrater_atk_up},
            {pl._is_senzinwokiru_hoko, skill.SenzinwokiruakariHokoAddBaseAtkRate},
            {pl._is_handler_level, skill.HandlerAddBaseAtkRate},
            {pl._is_tuyokunaru, pl._is_tuyokunaru > 0 && AgentDef::CheckUdura(pl._agent_id)
                                    ? skill.TuyokunaruAddBaseAtkRateUdura
                                    : skill.TuyokunaruAddBaseAtkRate},
            {pl._is_hydra_level, SERIES(skill.HydraAddBaseAtkRate, pl._geminiweapon_level)},
            {pl._is_absolute_god_level, skill.AbsoluteGodAddBaseAtkRate},
            {pl._is_gent_level, skill.GentAddBaseAtkRate},
            {pl._is_goral_level, SERIES(skill.ShukonAddBaseAtkRate, pl._plutodonna_level)},
            {pl._is_eternal_eclipse_a, In(pl, AGENT_CAMP::DUFFBULK) ? skill.EternalEclipseAAddBaseAtkRate_MatchCamp
                                                                    : skill.EternalEclipseAAddBaseAtkRate},
            {pl._is_kiei_level, SERIES(skill.KieiLevelAttackRate, pl._yueinotamayura_level)},
            {pl._is_passive_miraiwoterasumichi, skill.MiraiwoterasumichiAddBaseAtkRate, pl._miraiwoterasumichi_level},
            {pl._is_toushin_level, skill.ToushinAddBaseAtkRate},
            Rate(pl._is_hivoltage_level, skill.HivoltageAddBaseAtkRate)
                .Times({pl._is_gouken_kobu, skill.GoukenAHivoltageAddRate, pl._gouken_kobu_lv}),
            {pl._is_koeinosniper_level, skill.KoeinosniperAddBaseAtkRate},
            {pl._is_plagarium > 0 && armour, skill.PlagariumAddBaseAtkRate, pl._end_declarer_level},
            {pl._is_bitter_robe_a, skill.BitterRobeAAddBaseAtkRate, pl._chocotto_level},
            {pl._is_sweet_level, skill.SweetLevelAddBaseAtkRate},
            {pl._amaimachihoshi_level, skill.AmaimachihoshiAddBaseAtkRate},
            {pl._is_voltecdile_level, skill.VoltecdileAddBaseAtkRate},
            {pl._is_shien_level, skill.ShienAddBaseAtkRate},
            {attack_option && attack_option->_is_trace_attack && pl._is_god_breaker_mode > 0,
             SERIES(skill.GodBreakerAddBaseAtkRate, pl._toneldile_level), pl._is_god_breaker_step},
            {pl._is_enran_level, SERIES(skill.EnranBaseAtkRate, pl._shuennohi_level)},
            {pl._shinenbu_level, skill.ShinenbuAddBaseAtkRate},
            {pl._is_kocho_level, skill.KochoAddBaseAtkRate},
            {CallsMoon(pl) && moon == 0, -skill.Lunaflarenopsys0_SubBaseAtkRate},
            {CallsMoon(pl), eclipse ? MOON(moon, AddBaseAtkRate_MoonEclipse) : MOON(moon, AddBaseAtkRate),
             pl._getsuei_level},
            {pl._dohokyoritsu_level, skill.DohokyoritsuAddBaseAtkRate},
            {pl._is_boukun_level, skill.BoukunAddBaseAtkRate},
            Rate(pl._is_passive_crocus_a_1, SERIES(skill.ZankyoAddBaseAtkRate, pl._crocus_series_a_level),
                 pl._is_zankyo)
                .Times({pl._is_jagan_a, 2}),
            {pl._is_reiritsu_level, skill.ReiritsuAddBaseAtkRate},
            {pl._is_sousha_level, skill.SoushaAddBaseAtkRate},
            {pl._is_shinrabanshou_a, skill.ShinrabanshouAAddBaseAtkRate, pl._shinrabanshou_a_level},
            {pl._is_shikibanshu_level, skill.ShikibanshuAddBaseAtkRate},
            {pl._is_emplacement_level, skill.EmplacementAddBaseAtkRate},
            {pl._is_passive_mint_acc_a_2, skill.MintAccA2AddBaseAtkRate},
            {pl._is_passive_kokurei_fuu, skill.MintAccA2AddBaseAtkRate},
            {pl._is_kamuitenso_level, SERIES(skill2.KamuitensoAddBaseAtkRate, pl._rhubarb_series_a_level)},
            {pl._is_pricilla_level, skill2.PricillaAddBaseAtkRateStep * pl._is_pricilla_level},
            {pl._kakuseinoin_level, skill.DohokyoritsuAddBaseAtkRate},
            {pl._is_renka_level, skill2.RenkaAddBaseAtkRate},
            Rate(pl.IsTenjikuNi(), skill2.TenjikuNiAddBaseAtkRate, pl._ren_series_a_level)
                .Times({pl._is_tenjiku_yon, 2}),
            {pl._is_battle_level, SERIES(skill.ShukonAddBaseAtkRate, pl._godemilian_series_a_level)},
            {pl._is_kuon_level, skill2.KuonAddBaseAtkRate},
            Rate(pl._is_tenkaku, skill2.TenkakuAddBaseAtkRate, pl._celery_series_a_level)
                .Times(static_cast<float>(pl._is_tenkaku))
                .Times({pl._is_tengan_b, skill2.TenganBBuffMulRate}),
            {pl._is_wakuwaku_level, skill2.WakuwakuAddBaseAtkRate},
            {pl._lily_a_camp_buff_level, skill2.LilyACampBuffAddBaseAtkRate},
            {pl._is_oboroduki_level, skill2.OborodukiAddBaseAtkRate},
            {pl._is_kinkan_level, skill2.KinkanAddBaseAtkRate},
            {pl._harmony_disonance_level, skill.ShinenbuAddBaseAtkRate},
            {pl._moshonokokusa_level, skill.DohokyoritsuAddBaseAtkRate},
            {pl._is_koso_level, skill2.KosoAddBaseAtkRate},
            {pl._is_sayo_level, skill2.SayoAddBaseAtkRate},
            {pl.IsSaebaHaritsu(), skill2.TenritsuHaritsuAddBaseAtkRate, pl._ayame_series_a_level},
            {pl._is_goral_imperium_level, skill2.GoralImperiumAddBaseAtkRate},
            {pl._is_somei_level, skill2.SomeiLevelAddBaseAtkRate},
            Rate(pl._is_maximize_level, SERIES(skill2.MaximizeLevelAddBaseAtkRate, pl._maximize_step))
                .Times({pl._is_guide_medium_e, skill2.GuideMediumEMaximizeAddRate, pl._maximize_step}),
            {pl._ryotsuhou_level, skill.DohokyoritsuAddBaseAtkRate},
            {pl._is_toumon_level, skill2.ToumonLevelAddBaseAtkRate},
            {pl._is_genmeinohukuin, skill2.GenmeinofukuinAddBaseAtkRate},
            {pl.IsMeiounoShukufuku(), skill2.MeimyakuAddBaseAtkRate, blessing},
            {pl._is_meimyaku_a, skill2.MeimyakuAAddBaseAtkRate},
        });
#undef CARTRIDGES

    // `rate` is captured by reference, so what the party lends goes straight into the sum that the
    // table above has left.
    const auto add_up = [&](float add) { rate += add; };
    // The lambda lists what one member lends to `pl`. Most of its rows ask the member whether
    // there is something to lend, and some also ask `pl` whether it may receive it: the hustle row
    // needs the member's level and `pl` in WELLINGTON, the senjutsukan row needs a state of `pl`
    // and a passive of the member. Mixing up `pl` and `member` would still compile, as both are
    // PlayerParam.
    FromParty(add_up, [&](const PlayerParam& member) {
        // Shared by the four leader rows: unless Leads holds for this pair, none of them counts,
        // whatever state the member is in.
        const bool leads = Leads(member, pl);
        const bool lends_moon = LendsMoon(member, pl);
        // The four leader rows read one list of rates, each at its own level. Three of them have a
        // separate field for the level, while `_is_sendo_level` is condition and level in one.
        const List<float>& leader = battle.LeadershipSupportBaseAtkMulRate;
        // The rows for hyouiki, kuroakahata, phalaenopsis and dropmark ask nothing of `pl`,
        // neither camp nor state. The moon row looks at the member's eclipse and the member's
        // level, and its rates are the MatchCamp ones, apart from those the agent's own row uses.
        return Rows({
            Rate(leads && member._is_leader > 0, leader, member._leader_level).Each(),
            Rate(leads && member._is_saihai > 0, leader, member._saihai_level).Each(),
            Rate(leads && member._is_saint_night > 0, leader, member._saint_night_level).Each(),
            Rate(leads && member._is_sendo_level > 0, leader, member._is_sendo_level).Each(),
            {member._is_hyouiki, battle.HyouikiAtkMulRate},
            {member._is_kuroakahata, battle.KuroakahataAtkMulRate},
            {member._is_phalaenopsis, battle.PhalaenopsisLevelBaseAtkRate, member._phalaenopsis_level},
            {member._is_dropmark_level, skill.DropmarkAddBaseAtkRate},
            {member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleAddBaseAtkRate,
             member._is_hustle_level},
            {pl._is_senjutsukan_a > 0 && member._is_passive_miraiwoterasumichi, skill.SenjutsukanAAddBaseAtkRate,
             member._miraiboshi_level},
            {member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT), skill.MichibikinosaishiAddBaseAtkRate,
             member._is_michibikinosaishi_level},
            {lends_moon,
             member._is_gekkahensei_b > 0 ? MOON(moon, AddBaseAtkRate_MoonEclipse_MatchCamp)
                                          : MOON(moon, AddBaseAtkRate_MatchCamp),
             member._getsuei_level},
            {pl._is_jagan_c > 0 && member._is_passive_crocus_a_1,
             SERIES(skill.ZankyoAddBaseAtkRate, member._crocus_series_a_level), member._is_zankyo},
        });
    });
    return rate;
}

int AttackOf(const BattleAttackParam& attack_param) {
    // The attack's own multiplier is applied before anything else and the result is made whole at
    // once, so later factors work on an int: 1000 at 1.5 goes on as 1500. Both the agent's attack
    // and that of the guns start here.
    return Up(static_cast<float>(attack_param._attack) * attack_param._attack_mul_rate);
}

}  // namespace

// Whether the attack comes from a gun is read from the attack itself. The two branches use
// separate tables of skills, so a skill that should raise both needs a row in AddBaseRates and one
// in GetArmsBaseRate.
int GetAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
           const BattleAttackOption* attack_option) {
    return attack_param._is_arms ? GetArmsAtk(pl, attack_param, is_apply_state, attack_option)
                                 : GetBaseAtk(pl, attack_param, is_apply_state, attack_option);
}

int GetBaseAtk(const PlayerParam& pl, const BattleAttackOption* attack_option) {
    // Takes the first of the agent's attacks, so `_attack_params` must not be empty. As states are
    // off, the skill rows of AddBaseRates are left out, while the stage, the event and the flat
    // bonus still count.
    return GetBaseAtk(pl, pl._attack_params[0], false, attack_option);
}

int GetBaseAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
               const BattleAttackOption* attack_option) {
    const BattleCmnParam& battle = *Params::Battle();
    // Only the general factor is scaled by the stage. The event's bonus is added afterwards and so
    // escapes it: 1 * 0.5 + 0.25 is 0.75, whereas adding first would give 0.625.
    float rate = Sys::Battle()->m_Computer->BaseAtkCalcMulRate() *
                 StageRate(pl, &QuestDifficultySet::IncompatibleBaseAtkCalcMulRate);
    // The bonus goes by the agent id in the attack, which the caller hands in, and not by
    // `pl._agent_id`.
    rate += EventAtkRate(pl, attack_param._agent_id, attack_option);

    // The flat bonus joins after the attack's own multiplier but before the factors below, so
    // weakening states and skills scale it too. GetArmsAtk has no such summand.
    int atk = AttackOf(attack_param) + pl._arms_atk_bonus;
    // The stateless result ends here, before the weakening states and the skills. Whatever is to
    // count without states must be put in above this line.
    if (!is_apply_state) return Up(rate * static_cast<float>(atk));
    // These multiply one after the other, unlike the skills, which add up: 1000 with two downs of
    // 0.5 is 250. The attack is made whole after each. Hakurou and back shoot share one row, so
    // having both weakens the attack once and not twice.
    for (const Rate& down : {Rate(pl._is_attack_down, pl._attack_down_mul_rate),
                             Rate(pl._is_shock_resistance, battle.ShockResistancePlAtkDownRate),
                             Rate(pl._is_hakurou > 0 || pl._is_back_shoot > 0, battle.HakurouBaseAtkDownRate)})
        if (down.on) atk = Up(static_cast<float>(atk) * down.rate);
    // The skills are added to the factor that already holds stage and event, and the sum is
    // multiplied in once. With a factor of 1.25, skills worth 0.25 and an attack of 1000 the
    // result is 1500.
    return Up(AddBaseRates(rate, pl, attack_option) * static_cast<float>(atk));
}

// ---- Guns -----------------------------------------------------------------------------------------------------------

int GetArmsAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
               const BattleAttackOption* attack_option) {
    // The attack of the gun is first lowered step by step by whatever weakens it, then multiplied
    // once by the factor from GetArmsBaseRate. Within this method `is_apply_state` governs only
    // the two weakening states of the agent; boss and snow count without it too.
    const BattleCmnParam& battle = *Params::Battle();
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    const BattleRules& rules = *Sys::Battle()->m_Computer;
    // IsExistBigBoss is asked first, so `m_BigBoss` is not touched in a battle without one, and
    // the answer is then false for whichever state.
    const auto boss_is = [&](BIG_BOSS_SP_STATE state) {
        return enemies.IsExistBigBoss() && enemies.m_BigBoss->IsBigBossSpState(state);
    };
    // Without an option the terrain counts. An attack that should ignore it has to pass an option
    // with `_apply_terrain` off.
    const bool heeds_terrain = !attack_option || attack_option->_apply_terrain;
    // Three things must come together: the attack heeds terrain, the stage is snow, and the agent
    // is not among those for whom DefiesWeather holds.
    const bool snow = heeds_terrain && rules.m_StageTerrain == STAGE_TERRAIN::SNOW && !DefiesWeather(pl);

    int atk = AttackOf(attack_param);
    // SP_24 and SP_23 share one row, and SP_24 is asked first, so at most one of the two boss
    // rates is applied. Split into two rows they could both weaken the same attack. The snow row
    // takes the step of the terrain as its level.
    const Rate downs[] = {
        {is_apply_state && pl._is_attack_down > 0, pl._attack_down_mul_rate},
        {is_apply_state && pl._is_shock_resistance > 0, battle.ShockResistancePlAtkDownRate},
        boss_is(BIG_BOSS_SP_STATE::SP_24)
            ? Rate(true, battle.RaptureSp24_ArmsAtkRate).Kept()
            : Rate(boss_is(BIG_BOSS_SP_STATE::SP_23), battle.RaptureSp23_ArmsAtkRate).Kept(),
        Rate(snow, battle.TerrainArmsAtkRateMulRate_SnowStep, rules.m_TerrainStep).Kept(),
    };
    // `atk` is an int and is made whole again after each step, so changing the order of the rows
    // can shift the result slightly.
    for (const Rate& down : downs)
        if (down.on) atk = Up(static_cast<float>(atk) * down.rate);
    return Up(GetArmsBaseRate(pl, attack_option) * static_cast<float>(atk));
}

// The factor is built in a fixed order: general rate times stage, then the acid shell as a
// multiplier, then the agent's skills and the party's as summands, and the event last. Moving a
// step across the border between multiplying and adding changes the result.
float GetArmsBaseRate(const PlayerParam& pl, const BattleAttackOption* attack_option) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const int blessing = pl.GetMeiounoShukufukuLevel();
    float rate = Sys::Battle()->m_Computer->ArmsAtkCalcMulRate() *
                 StageRate(pl, &QuestDifficultySet::IncompatibleArmsAtkCalcMulRate);
    // This multiplies what stands so far and not the skills below. With 1 before it, a shell worth
    // 0.25 and skills worth 0.5 the factor is 1.25 + 0.5 = 1.75; after the skills it would be 1.5
    // * 1.25 = 1.875.
    if (pl._is_create_acid_shell) rate *= 1 + ByLevel(battle.AcidShellAddArmsAtkRate, pl._is_acid_shell);

    // The two output rows need a level above 0 and a charge time below 1, and are scaled by
    // StockRate of the liquid or of the magazine. `Times` belongs to the one row it is chained to:
    // gouken kobu strengthens the hivoltage row and guide medium e the maximize row, not the whole
    // sum.
    rate =
        Sum(rate, {
                      {pl._is_elemental_master_level, skill.ElementalMasterAddArmsAtkRate},
                      {pl._is_handler_level, skill.HandlerAddArmsAtkRate},
                      Rate(pl._is_output_adjust_level > 0 && pl._is_liquid_charge_time < 1,
                           SERIES(skill.OutputArmsAtkRate, pl._fullweapon_level), pl._is_output_adjust_level)
                          .Times(StockRate(CheckColorLiquid(pl))),
                      {pl._is_absolute_god_level, skill.AbsoluteGodAddArmsAtkRate},
                      {pl._is_gent_level, skill.GentAddArmsAtkRate},
                      {pl._is_toushin_level, skill.ToushinAddArmsAtkRate},
                      Rate(pl._is_hivoltage_level, skill.HivoltageAddArmsAtkRate)
                          .Times({pl._is_gouken_kobu, skill.GoukenAHivoltageAddRate, pl._gouken_kobu_lv}),
                      {pl._is_koeinosniper_level, skill.KoeinosniperAddArmsAtkRate},
                      Rate(pl._is_bellerophon_output_level > 0 && pl._is_magazine_charge_time < 1,
                           SERIES(skill.OutputArmsAtkRate, pl._kagenuisetsuna_level), pl._is_bellerophon_output_level)
                          .Times(StockRate(CheckMagazine(pl))),
                      {pl._is_sweet_level, skill.SweetLevelAddArmsAtkRate},
                      {pl._is_voltecdile_level, skill.VoltecdileAddArmsAtkRate},
                      {pl._is_shien_level, skill.ShienAddArmsAtkRate},
                      {pl._is_kocho_level, skill.KochoAddArmsAtkRate},
                      {pl._is_boukun_level, skill.BoukunAddArmsAtkRate},
                      {pl._is_reiritsu_level, skill.ReiritsuAddArmsAtkRate},
                      {pl._is_sousha_level, skill.SoushaAddArmsAtkRate},
                      {pl._is_shikibanshu_level, skill.ShikibanshuAddArmsAtkRate},
                      {pl._is_emplacement_level, skill.EmplacementAddArmsAtkRate},
                      {pl._is_renka_level, skill2.RenkaAddArmsAtkRate},
                      {pl._is_kuon_level, skill2.KuonAddArmsAtkRate},
                      {pl._is_wakuwaku_level, skill2.WakuwakuAddArmsAtkRate},
                      {pl._is_kinkan_level, skill2.KinkanAddArmsAtkRate},
                      {pl._is_koso_level, skill2.KosoAddArmsAtkRate},
                      {pl._is_sayo_level, skill2.SayoAddArmsAtkRate},
                      {pl._is_goral_imperium_level, skill2.GoralImperiumAddArmsAtkRate},
                      {pl._is_somei_level, skill2.SomeiLevelAddArmsAtkRate},
                      Rate(pl._is_maximize_level, SERIES(skill2.MaximizeLevelAddArmsAtkRate, pl._maximize_step))
                          .Times({pl._is_guide_medium_e, skill2.GuideMediumEMaximizeAddRate, pl._maximize_step}),
                      {pl._is_toumon_level, skill2.ToumonLevelAddArmsAtkRate},
                      {pl._is_genmeinohukuin, skill2.GenmeinofukuinAddArmsAtkRate},
                      {pl.IsMeiounoShukufuku(), skill2.MeimyakuAddArmsAtkRate, blessing},
                  });
    const auto add_up = [&](float add) { rate += add; };
    // Three of the rows from AddBaseRates return here with rates for guns, and with the same
    // conditions: dropmark asks only the member, the other two also want `pl` in WELLINGTON or in
    // AGENT. A change to one of these conditions has to be made in both places to keep attack and
    // guns alike.
    FromParty(add_up, [&](const PlayerParam& member) {
        return Rows({
            {member._is_dropmark_level, skill.DropmarkAddArmsAtkRate},
            {member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleAddArmsAtkRate,
             member._is_hustle_level},
            {member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT), skill.MichibikinosaishiAddArmsAtkRate,
             member._is_michibikinosaishi_level},
        });
    });
    // Added last, so neither the stage nor the acid shell scales the event's bonus. There is no
    // attack at hand to take an id from, so the agent's own is used.
    return rate + EventAtkRate(pl, pl._agent_id, attack_option);
}

float GetBigBossAtkRate(const PlayerParam& pl, float gun_type_rate) {
    // The server can bring back the old, straight rise.
    if (IsRemoteOff("ShellAtkRateUpdate"))
        return (gun_type_rate - 1) * Params::Battle()->PlAttackTypeCntBonusAtkMulRate + pl._gun_type_atk_mul_rate;
    // At 1 or below there is no rise, and the agent's own factor is returned as it is. This also
    // keeps zero and negative rates away from the power below.
    if (gun_type_rate <= 1) return pl._gun_type_atk_mul_rate;
    // The rise flattens as the rate grows. A rate of 2 adds about 1.347 - 1.047 = 0.30 to the
    // agent's own factor, 4 adds about 0.77 and 8 about 1.40. The sum is kept in double and cut to
    // float once, at the end.
    return static_cast<float>(std::pow(static_cast<double>(gun_type_rate), 0.43) - 1.047 +
                              static_cast<double>(pl._gun_type_atk_mul_rate));
}

}  // namespace zel
