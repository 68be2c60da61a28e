// What an agent adds against big bosses whose type it has the better of.
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/model/hub.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_info.h"

namespace zel {

namespace {

// Adds up what `pl` gets against one type: first its own rows, then those the party lends. It
// doesn't ask whether `pl` has the better of that type at all; the caller has to. Most rows are
// the same for each type, and only those that name a type make one differ from another.
// `attack_option` may be null: the one row that reads it tests it first, and then counts only for
// a trace attack in god breaker mode.
float AgainstType(const PlayerParam& pl, BIG_BOSS_TYPE type, const BattleAttackOption* attack_option) {
    using enum BIG_BOSS_TYPE;
    // Several rows share a value, so a change to one parameter can move skills with other names.
    // SatelliteBigTypeAddAtkRate also serves the mission, yaruki, seiran, rush and raise levels,
    // ShukonAddBigBossAtkRate the goral and battle levels, and DohokyoritsuAddBigBossAtkRate the
    // kakuseinoin, moshonokokusa and ryotsuhou levels.
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Both are the state of `pl` itself. For a moon that a member lends, the eclipse is asked of
    // that member again, so `eclipse` must not be used there.
    const bool armour = pl.IsAbleArmorProtect(), eclipse = pl._is_gekkahensei_b > 0;
    // The moon level belongs to the stage and not to an agent, so the agent's own row and the lent
    // ones below look up their rates with the same number.
    const int moon = Sys::Battle()->Setting().StageTerrainLunaflarenopsisLevel(),
              blessing = pl.GetMeiounoShukufukuLevel();
// One rate out of three parts. A, B and C each have a list of their own, all are looked up with
// the same series level, and each takes its own count from `a`, `b` or `c`. `has` stands in front
// of all three, so without the passive none of them counts. Both users share these lists and
// differ only in the fields they pass. The macro reads the local `battle` and has to stay below
// it.
#define CARTRIDGES(has, series, a, b, c)                                  \
    Rate(has, SERIES(battle.CartridgeA_BigBossAtkRate, series), a)        \
        .Plus({has, SERIES(battle.CartridgeB_BigBossAtkRate, series), b}) \
        .Plus({has, SERIES(battle.CartridgeC_BigBossAtkRate, series), c})

    // The starting value has no condition: the rate is taken level + 1 times, so 0.1 gives 0.1 at
    // level 0 and 0.3 at level 2, and only a rate of 0 takes it out. Each row then brings its
    // condition, its rate and in some cases a third number. Where more than one thing must hold,
    // the condition joins them: the liquid and magazine rows need a charge time below 1 besides
    // their level, and are then scaled by the stock.
    float rate = Sum(
        pl._kokuanten_big_type_atk_mul_rate * static_cast<float>(pl._is_kokuanten_level + 1),
        {
            {pl._is_starlight_beta, battle.StarlightBetaAddBigBossAtkRate},
            {pl._is_from_the_heart_beta, battle.FromTheHeartBetaAddBigBossAtkRate},
            {pl._is_whiteout_beta, battle.FromTheHeartBetaAddBigBossAtkRate},
            {pl._is_adel_t60_a, battle.AdelT60AddBigBossAtkRate},
            {pl._is_satellite_level, battle.SatelliteBigTypeAddAtkRate},
            {pl._is_mission_level, battle.SatelliteBigTypeAddAtkRate},
            {pl._is_yaruki_level, battle.SatelliteBigTypeAddAtkRate},
            {pl._is_seiran_level, battle.SatelliteBigTypeAddAtkRate},
            {pl._is_aurora_level, battle.AuroraBigTypeAddAtkRate},
            {pl._is_kyuji_level, SERIES(battle.KyujiLevelBigBossAtkRate, pl._pricilla_level)},
            {pl._is_rush_level, battle.SatelliteBigTypeAddAtkRate},
            CARTRIDGES(pl._is_passive_special_cartridge, pl._is_water_gun, pl._is_cartridge_a_level,
                       pl._is_cartridge_b_level, pl._is_cartridge_c_level),
            CARTRIDGES(pl._is_passive_sosuiken, pl._matsurika_level, pl._is_sosuiken_a_level, pl._is_sosuiken_b_level,
                       pl._is_sosuiken_c_level),
            {pl._is_terminal_hack_a, battle.AdelT60AddBigBossAtkRate},
            {pl._is_babel_level, SERIES(battle.KyujiLevelBigBossAtkRate, pl._kawaii_gun_level)},
            {pl._is_general_level, SERIES(battle.GeneralLevelBigBossAtkRate, pl._sengunmanba_level)},
            {pl._is_dame_level, battle.DameLevelBigBossAtkRate},
            {pl._is_raise_level, battle.SatelliteBigTypeAddAtkRate},
            {pl._is_koku_yasha_active, skill.KokuYashaAddBigBossAtkRate, pl._is_koku_yasha_level},
            {pl._is_izayoi_level, SERIES(skill.IzayoiAddBigBossAtkRate, pl._kochomadaragbasu_level)},
            {pl._is_shukon_level, SERIES(skill.ShukonAddBigBossAtkRate, pl._jigen_sousei_level)},
            {pl._is_enrei_level, skill.EnreiAddBigBossAtkRate},
            {pl._is_kokureisou_level,
             In(pl, AGENT_CAMP::WELLINGTON)
                 ? SERIES_MATCH_CAMP(skill.KokureisouAddBigBossAtkRate, pl._passive_tikaratoha_level)
                 : SERIES(skill.KokureisouAddBigBossAtkRate, pl._passive_tikaratoha_level)},
            {pl._is_elemental_master_level, skill.ElementalMasterAddBigBossAtkRate},
            {pl._is_handler_level, skill.HandlerAddBigBossAtkRate},
            {pl._is_slug_atk, skill.SlugKelterAddBigBossAtkRate * pl._is_slug_atk},
            {pl._is_tuyokunaru, pl._is_tuyokunaru > 0 && AgentDef::CheckUdura(pl._agent_id)
                                    ? skill.TuyokunaruAddBigBossAtkRateUdura
                                    : skill.TuyokunaruAddBigBossAtkRate},
            Rate(pl._is_output_adjust_level > 0 && pl._is_liquid_charge_time < 1,
                 SERIES(skill.OutputBigBossTypeAtkRate, pl._fullweapon_level), pl._is_output_adjust_level)
                .Times(StockRate(CheckColorLiquid(pl))),
            {pl._is_hydra_level, SERIES(skill.HydraAddBigBossAtkRate, pl._geminiweapon_level)},
            {pl._is_absolute_god_level, skill.AbsoluteGodAddBigBossAtkRate},
            {pl._is_gent_level, skill.GentAddBigBossAtkRate},
            {pl._is_goral_level, SERIES(skill.ShukonAddBigBossAtkRate, pl._plutodonna_level)},
            {pl._is_kiei_level, SERIES(skill.KieiLevelBigBossAtkRate, pl._yueinotamayura_level)},
            {pl._is_eternal_eclipse_a, In(pl, AGENT_CAMP::DUFFBULK) ? skill.EternalEclipseAAddBigBossAtkRate_MatchCamp
                                                                    : skill.EternalEclipseAAddBigBossAtkRate},
            {pl._is_passive_miraiwoterasumichi, skill.MiraiwoterasumichiAddBigBossAtkRate,
             pl._miraiwoterasumichi_level},
            {pl._is_toushin_level, skill.ToushinAddBigBossAtkRate},
            Rate(pl._is_hivoltage_level, skill.HivoltageAddBigBossAtkRate)
                .Times({pl._is_gouken_kobu, skill.GoukenAHivoltageAddRate, pl._gouken_kobu_lv})
                .Plus({pl._is_hivoltage_level > 0 && pl._is_gouken_kobu > 0 && pl._gouken_kobu_max,
                       skill.GoukenAMaxBigBossAtkRate}),
            {pl._is_koeinosniper_level, skill.KoeinosniperAddBigBossAtkRate},
            Rate(pl._is_bellerophon_output_level > 0 && pl._is_magazine_charge_time < 1,
                 SERIES(skill.OutputBigBossTypeAtkRate, pl._kagenuisetsuna_level), pl._is_bellerophon_output_level)
                .Times(StockRate(CheckMagazine(pl))),
            {pl._is_plagarium > 0 && armour, skill.PlagariumAddBigBossAtkRate, pl._end_declarer_level},
            {pl._is_bitter_robe_a, skill.BitterRobeAAddBigBossAtkRate, pl._chocotto_level},
            {pl._is_sweet_level, skill.SweetLevelAddBigBossAtkRate},
            {pl._amaimachihoshi_level, skill.AmaimachihoshiAddBigBossAtkRate},
            {pl._is_voltecdile_level, skill.VoltecdileAddBigBossAtkRate},
            {attack_option && attack_option->_is_trace_attack && pl._is_god_breaker_mode > 0,
             SERIES(skill.GodBreakerAddBigBossAtkRate, pl._toneldile_level), pl._is_god_breaker_step},
            {pl._is_shien_level, skill.ShienAddBigBossAtkRate},
            {pl._is_enran_level, SERIES(skill.EnranBigBossAtkRate, pl._shuennohi_level)},
            {pl._shinenbu_level, skill.ShinenbuAddBigBossAtkRate},
            {pl._is_kocho_level, skill.KochoAddBigBossAtkRate},
            {CallsMoon(pl), eclipse ? MOON(moon, AddBigBossAtkRate_MoonEclipse) : MOON(moon, AddBigBossAtkRate),
             pl._getsuei_level},
            {pl._dohokyoritsu_level, skill.DohokyoritsuAddBigBossAtkRate},
            {pl._is_boukun_level, skill.BoukunAddBigBossAtkRate},
            Rate(pl._is_passive_crocus_a_1, SERIES(skill.ZankyoAddBigBossAtkRate, pl._crocus_series_a_level),
                 pl._is_zankyo)
                .Times({pl._is_jagan_a, 2}),
            {pl._is_reiritsu_level, skill.ReiritsuAddBigBossAtkRate},
            {pl._is_sousha_level, skill.SoushaAddBigBossAtkRate},
            {pl._is_shinrabanshou_a, skill.ShinrabanshouAAddBigBossAtkRate, pl._shinrabanshou_a_level},
            {pl._is_shikibanshu_level, skill.ShikibanshuAddBigBossAtkRate},
            {pl._is_emplacement_level, skill.EmplacementAddBigBossAtkRate},
            {pl._is_pricilla_level, skill2.PricillaAddBigBossAtkRateStep * pl._is_pricilla_level},
            {pl._kakuseinoin_level, skill.DohokyoritsuAddBigBossAtkRate},
            {pl._is_renka_level, skill2.RenkaAddBigBossAtkRate},
            {pl._is_battle_level, SERIES(skill.ShukonAddBigBossAtkRate, pl._godemilian_series_a_level)},
            {pl._is_kuon_level, skill2.KuonAddBigBossAtkRate},
            {pl._is_wakuwaku_level, skill2.WakuwakuAddBigBossAtkRate},
            {pl._lily_a_camp_buff_level, skill2.LilyACampBuffAddBigBossAtkRate},
            {pl._is_oboroduki_level, skill2.OborodukiAddBigBossAtkRate},
            {pl._is_kinkan_level, skill2.KinkanAddBigBossAtkRate},
            {pl._is_tenraikaku_a, skill2.TenraikakuAAddBigBossAtkRate, pl._marumero_series_a_level},
            {pl._harmony_disonance_level, skill.ShinenbuAddBigBossAtkRate},
            {pl._moshonokokusa_level, skill.DohokyoritsuAddBigBossAtkRate},
            {pl._is_koso_level, skill2.KosoAddBigBossAtkRate},
            {pl._is_sayo_level, skill2.SayoAddBigBossAtkRate},
            {pl.IsSaebaHaritsu(), skill2.TenritsuHaritsuAddBigBossAtkRate, pl._ayame_series_a_level},
            {pl._is_goral_imperium_level, skill2.GoralImperiumAddBigBossAtkRate},
            {pl._is_somei_level, skill2.SomeiLevelAddBigBossAtkRate},
            Rate(pl._is_maximize_level, SERIES(skill2.MaximizeLevelAddBigBossAtkRate, pl._maximize_step))
                .Times({pl._is_guide_medium_e, skill2.GuideMediumEMaximizeAddRate, pl._maximize_step}),
            {pl._ryotsuhou_level, skill.DohokyoritsuAddBigBossAtkRate},
            {pl._is_toumon_level, skill2.ToumonLevelAddBigBossAtkRate},
            {pl._is_genmeinohukuin, skill2.GenmeinofukuinAddBigBossAtkRate},
            {pl.IsMeiounoShukufuku(), skill2.MeimyakuAddBigBossAtkRate, blessing},
            {pl._is_meimyaku_a, skill2.MeimyakuAAddBigBossAtkRate},
            // Against some types only.
            {type == HUMAN && pl._is_red_candy > 0, battle.RedCandyAtkMulRate, pl._red_candy_level},
            {type == HUMAN && pl._is_boon > 0, battle.BoonAddAdvBigBossAtkRate},
            ByHealth(pl, type == BIRD && pl._is_passive_under_world, battle.PassiveUnderWorldHpDmgBirdAtkBoostRates),
            {type == MECHA && pl._is_raiiki > 0, battle.RaiikiAddAdvBigBossAtkRate},
            {type == ZOMBIE && (pl._is_astral_vision > 0 || pl._is_astral_vision_buff > 0),
             battle.RaiikiAddAdvBigBossAtkRate},
            {(type == MECHA || type == ZOMBIE) && pl._is_senzinwokiru_tate > 0,
             skill.SenzinwokiruakariTateAddBigBossAtkRate},
        });
#undef CARTRIDGES

    // For rows that hold against several types. With BIRD as the type, {HUMAN, BIRD, ZOMBIE} lets
    // a row count and {MECHA, ZOMBIE, GOD} doesn't, whatever level the member has.
    const auto is = [&](std::initializer_list<BIG_BOSS_TYPE> types) {
        return std::ranges::find(types, type) != types.end();
    };
    // Writes into `rate` itself, so the agent's own sum must be complete before the party's part
    // is added on top.
    const auto add_up = [&](float add) { rate += add; };
    // Makes the rows of one member as they reach `pl`. Mind whose field is read: the level is the
    // member's, but the camp in In(pl, …) is that of the agent who receives. A member with
    // _is_hustle_level helps a `pl` of WELLINGTON, and that row doesn't ask for the member's own
    // camp. The rows with _is_senjutsukan_a and _is_jagan_c need something on both sides: the one
    // skill on `pl`, the other on the member.
    FromParty(add_up, [&](const PlayerParam& member) {
        const bool leads = Leads(member, pl);
        // The giver comes first, the receiver second, as with Leads. A lent moon reads the
        // MatchCamp rates, while the agent's own row above goes by CallsMoon and reads the plain
        // ones.
        const bool lends_moon = LendsMoon(member, pl);
        // Camp and type have to fit together: against MECHA, an agent of DUFFBULK gets the
        // member's douen row, but neither the darkshinelaw row, which wants DEVELO and leaves
        // MECHA out, nor the hyouiki row, which is for BIRD alone.
        return Rows({
            Rate(leads && member._is_saint_night > 0, battle.LeadershipSupportAdvAtkMulRate, member._saint_night_level)
                .Each(),
            {member._is_phalaenopsis, battle.PhalaenopsisLevelBigBossAtkRate, member._phalaenopsis_level},
            {member._is_yasha_sou_level > 0 && In(pl, AGENT_CAMP::BARRACUDA) && is({MECHA, ZOMBIE, GOD}),
             skill.YashaAddBigBossAtkRate, member._is_yasha_sou_level},
            {member._is_dropmark_level, skill.DropmarkAddBigBossAtkRate},
            {member._is_ruler2_level, skill.RulerAddBigBossAtkRate},
            {member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleAddBigBossAtkRate,
             member._is_hustle_level},
            {pl._is_senjutsukan_a > 0 && member._is_passive_miraiwoterasumichi, skill.SenjutsukanAAddBigBossAtkRate,
             member._miraiboshi_level},
            {member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT),
             skill.MichibikinosaishiAddBigBossAtkRate, member._is_michibikinosaishi_level},
            {lends_moon,
             member._is_gekkahensei_b > 0 ? MOON(moon, AddBigBossAtkRate_MoonEclipse_MatchCamp)
                                          : MOON(moon, AddBigBossAtkRate_MatchCamp),
             member._getsuei_level},
            {pl._is_jagan_c > 0 && member._is_passive_crocus_a_1,
             SERIES(skill.ZankyoAddBigBossAtkRate, member._crocus_series_a_level), member._is_zankyo},
            {member._is_hyouiki > 0 && type == BIRD, battle.HyouikiAtkMulRate},
            {member._is_kuroakahata > 0 && type == REPTILES, battle.KuroakahataAtkMulRate},
            {member._is_kokuanten_level > 0 && is({ZOMBIE, GOD}), battle.KokuantenAddBigBossTypeRate,
             member._is_kokuanten_level},
            {member._is_darkshinelaw_level > 0 && In(pl, AGENT_CAMP::DEVELO) && is({HUMAN, ZOMBIE, GOD}),
             skill.DarkshinelawAddBigBossAtkRate, member._is_darkshinelaw_level},
            {member._is_shakuwannohibiki_level > 0 && In(pl, AGENT_CAMP::FORCE) && is({HUMAN, BIRD, ZOMBIE}),
             skill.DarkshinelawAddBigBossAtkRate, member._is_shakuwannohibiki_level},
            {member._is_douen_level > 0 && In(pl, AGENT_CAMP::DUFFBULK) && is({REPTILES, MECHA, ZOMBIE}),
             skill.DouenAddBigBossAtkRate, member._is_douen_level},
        });
    });
    return rate;
}

}  // namespace

// An enemy can have several types, and the best one decides; they don't add up. If the agent has
// the better of two of them, with 0.2 and 0.3, the result is 0.3 and not 0.5. Types it doesn't
// have the better of are passed over before anything is summed, so skills that would count against
// them bring nothing.
float GetAdvBigBossAtkRate(const PlayerParam& pl, const List<BIG_BOSS_TYPE>& big_boss_types,
                           const BattleAttackOption* attack_option) {
    // What remains for an empty list, or when the agent has the better of none of the types. It is
    // also the floor: a sum below 0 can't come out of this.
    float most = 0;
    for (const BIG_BOSS_TYPE type : big_boss_types)
        if (IsAdvBigBoss(pl, type)) most = std::max(most, AgainstType(pl, type, attack_option));
    return most;
}

}  // namespace zel
