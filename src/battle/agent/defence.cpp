/*
 * Works out how much of an enemy's damage reaches an agent, as three separate numbers: a factor
 * for plain damage, a factor for what attributes add, and a share that armour takes off.
 * GetDefMulRate and GetAttrDefMulRate start from the arms, run through tables of the agent's own
 * skills, where a row holds a condition, a rate and sometimes a level, and end with what party
 * members lend. In both a smaller result is better for the agent. GetArmorDmgCutRate adds up
 * shares, so there a larger one is better. The small helpers ending in Cut serve both factors,
 * which keeps those skills alike in the two.
 */
#include "battle/agent/defence.h"

#include "app/util/rules.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/turn_states.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_info.h"

namespace zel {

namespace {

// What the arms make of that attacker, before any skill.
float ArmsDefence(const PlayerParam& pl, AGENT_TYPE em_type, const Enemy* em) {
    // The result is a factor on damage, where less is better. What depends on the enemy is added
    // to the base, and the agent's states then scale the whole. With em null only the base and
    // those states count.
    float rate = pl._is_dboot ? 0 : pl._arms_def_mul_rate;
    if (em) {
        const List<BIG_BOSS_TYPE>& types = em->Param().BigBossTypeMulti();
        const auto type = static_cast<std::size_t>(em_type);
        // The rank picks one of three tables, and a big boss also gets a rate by its big types.
        // Its two rates are joined as distances from 1, so 0.9 and 0.95 give 0.9 + 0.95 - 1 =
        // 0.85, not the product 0.855.
        const float by_rank = em->IsBigBoss() ? NimbrelUtil::GetMinRate(pl._big_boss_big_type_def_mul_rate, &types) +
                                                    pl._arms_big_boss_type_def_mul_rate[type] - 1
                              : em->IsBoss() ? pl._arms_boss_type_def_mul_rate[type]
                                             : pl._arms_nml_type_def_mul_rate[type];
        // Factors enter as distances from 1, so a neutral rate of 1 changes nothing. A base of
        // 0.9, a rank rate of 0.85 and a type rate of 1 give 0.9 - 0.15 + 0 = 0.75. The type rate
        // here is for enemies of all ranks, so a big boss gets it on top of its own.
        rate += by_rank - 1 + (NimbrelUtil::GetMinRate(pl._big_type_def_mul_rate, &types) - 1);
    }
    // From here on the finished sum is scaled, so these steps must stay after the additions. With
    // a base of 0.9, an addition of -0.1 and a break rate of 0.5 the result is 0.4; scaling first
    // would give 0.35.
    if (pl.IsArmorBreak() && pl._is_armor_break_def_boost > 0) rate *= pl._armor_break_def_mul_rate;
    // As a divisor, the shell rate isn't the share taken off: 0.25 leaves 1 / 1.25 = 0.8 of the
    // damage, not 0.75.
    if (pl.IsShellArmor()) rate /= 1 + pl._shell_armor_rate;
    const BattleSetting& setting = Sys::Battle()->Setting();
    return rate *
           EventBonus(pl, pl._agent_id, setting.m_MainBonusAgentDmgcutRate, setting.m_SubBonusAgentDmgcutRate, 1);
}

// Skills that take the same share off all damage and off what attributes add.
Rate KajinCut(const PlayerParam& pl) {
    const AgentSkillParams2& skill2 = *Params::Skill2();
    Rate cut = Rate(pl._is_kajin_level, skill2.KajinDmgCutRate)
                   .Times({pl._is_hanatsuduri_b, skill2.HanatsuduriBKajinEffectRate, pl._hanatsuduri_b_lv});
    // Scaling can push the share past the whole: 0.6 times 2 would be 1.2, and the factor 1 - 1.2
    // would turn negative. At the limit of 1 the skill takes everything off and no more.
    cut.rate = std::min(cut.rate, 1.0f);
    return cut;
}
// _is_tenjiku_yon doubles the share before it becomes a factor, so 0.1 turns into 0.2 and leaves
// 0.8, not 0.9 * 0.9 = 0.81.
Rate TenjikuIchiCut(const PlayerParam& pl) {
    return Rate(pl._is_passive_ren_a_1, Params::Skill2()->TenjikuIchiDmgCutRate, pl._ren_series_a_level)
        .Times({pl._is_tenjiku_yon, 2});
}
// Mixes two agents: the state, the camp and _goshin_level come from pl, who is being hit, while
// the series level comes from the member. The result is a share, which the two callers turn into a
// factor in their own ways.
Rate GoshinCut(const PlayerParam& pl, const PlayerParam& member) {
    const AgentSkillParams& skill = *Params::Skill();
    const int series = member._kerbala_series_a_level;
    return {pl._is_goshin,
            In(pl, AGENT_CAMP::DUFFBULK) ? SERIES_MATCH_CAMP(skill.SeraphicCDmgCutRate, series)
                                         : SERIES(skill.SeraphicCDmgCutRate, series),
            pl._goshin_level};
}
// The member supplies the state, the charge time and the levels, and pl only the camp. The charge
// time must be below 1, so the cut is gone while the member is still charging; BabelGuards asks no
// such thing of its protection.
Rate BabelCut(const PlayerParam& pl, const PlayerParam& member) {
    return {
        member._is_babel_adjust_c_level > 0 && member._is_babel_magazine_charge_time < 1 && In(pl, AGENT_CAMP::VISION),
        SERIES(Params::Skill()->BabelCDmgCutRate, member._mint_series_a_level), member._is_babel_adjust_c_level};
}

}  // namespace

// Returns the factor for plain damage, so 0.7 lets 70 percent through. It begins with ArmsDefence,
// passes through blocks of the agent's own states and closes with the party. With em null the
// enemy's rank and types are left out, and em_type goes unread.
float GetDefMulRate(const PlayerParam& pl, AGENT_TYPE em_type, const Enemy* em) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Rows that ask for armour stop counting as soon as it can no longer protect, even though the
    // skill itself is still on.
    const bool armour = pl.IsAbleArmorProtect(), eclipse = pl._is_gekkahensei_b > 0;
    const int step = pl.PowerUpStatusUpLevel(), moon = Sys::Battle()->Setting().StageTerrainLunaflarenopsisLevel(),
              blessing = pl.GetMeiounoShukufukuLevel();

    // Conditions joined by || make one row, so _is_wall and _is_cover together still count once.
    // Kamaitachi and trance exclude each other: with both on, the first row takes
    // KamaitachiTranceAddMulRate off its factor, say 0.7 - 0.1 = 0.6, and the test _is_kamaitachi
    // <= 0 shuts the trance row. Without that test trance would count twice. _is_thief_level reads
    // the Parabrake value, so retuning that moves both skills.
    float rate =
        Product(ArmsDefence(pl, em_type, em),
                {
                    {pl._is_wall > 0 || pl._is_cover > 0, battle.WallDmgCutMulRate},
                    {pl._is_kamaitachi,
                     battle.KamaitachiDmgCutMulRate - (pl._is_trance > 0 ? battle.KamaitachiTranceAddMulRate : 0)},
                    {pl._is_kamaitachi <= 0 && pl._is_trance > 0, battle.TranceDmgCutMulRate},
                    {pl[_is_ensou] > 0 || pl._is_ice_shield > 0 || pl[_is_fatjoe] > 0, battle.EnsouDmgCutMulRate},
                    {pl._is_assault_field, battle.AssaultFieldDmgCutMulRate},
                    {pl.IsPowerUpStatusUp(),
                     StepOf(step, battle.StepTranceDmgCutMulRate_Step1, battle.StepTranceDmgCutMulRate_Step2,
                            battle.StepTranceDmgCutMulRate_Step3)},
                    {pl._is_enjoy_more_level,
                     StepOf(step, battle.StepTrance2DmgCutMulRate_Step1, battle.StepTrance2DmgCutMulRate_Step2,
                            battle.StepTrance2DmgCutMulRate_Step3)},
                    {pl._is_dual_level, battle.DualDmgCutMulRate},
                    {pl._is_parabrake_level, battle.ParabrakeDmgCutMulRate},
                    {pl._is_thief_level, battle.ParabrakeDmgCutMulRate},
                    {pl._is_koran_repair_type_c_def_up, battle.KoranRepairTypeCDmgCutMulRate},
                    {pl._is_def_down, pl._def_down_mul_rate},
                    {pl._is_altgear, battle.AltgearDefMulRate},
                });
    // This rate is a share taken off, not a factor kept, and so goes through Cut. In a Product
    // block a share of 0.2 would leave only 20 percent of the damage.
    rate = Cut(rate, {
                         {pl._is_guard_form, battle.GuardFormDmgCutRate, pl._phalaenopsis_level},
                     });
    // Factors again. Grouped states count once: _is_redeem, _is_sweet_candy and _is_welcome_joe
    // share a row, so two of them protect no more than one. The barrier, serum and reduction rows
    // read their factor from the agent's record and not from the parameters, so whatever switches
    // such a state on must set its rate too.
    rate = Product(
        rate,
        {
            {pl._is_phalaenopsis, battle.PhalaenopsisDefDownMulRate},
            {pl._is_shock_resistance, battle.ShockResistanceDmgCutMulRate},
            {pl._is_skining, battle.SkiningDefDownMulRate},
            {pl[_is_mode_switch], battle.ModeSwitchDefDownMulRate},
            {pl._is_gokuen, battle.GokuenDmgCutMulRate},
            {pl._is_barrier, pl._barrier_dmg_mul_rate},
            {pl._is_serum, pl._serum_dmg_mul_rate},
            {pl._is_kyokushihaku, battle.KyokushihakuDmgCutMulRate},
            // The field counts squared.
            {pl._is_magnetic_field, battle.MagneticFieldDmgCutMulRate},
            {pl._is_magnetic_field, battle.MagneticFieldDmgCutMulRate},
            {pl._is_reduction, pl._reduction_dmg_mul_rate},
            {pl[_is_phyco_sheild], battle.PhycoShieldDmgCutMulRate},
            {pl._is_redeem > 0 || pl._is_sweet_candy > 0 || pl._is_welcome_joe > 0, battle.RedeemDmgCutMulRate},
            {pl[_is_shadow_area] > 0 || pl[_is_aureole] > 0 || pl[_is_barrage] > 0, battle.ShadowAreaDmgCutMulRate},
            {pl._is_green_candy, battle.GreenCandyDmgCutMulRate, pl._green_candy_level},
            {pl[_is_semester], battle.SemesterDmgCutMulRate},
            {pl[_is_chakra_def_up], battle.ChakraDefUpDmgCutMulRate},
            {pl[_is_sayabarai], battle.SayabaraiDmgCutMulRate},
            {pl._is_astral_vision > 0 || pl._is_astral_vision_buff > 0 || pl._is_emilian_guard > 0 ||
                 pl._is_emilian_guard_buff > 0,
             battle.AstralVisionDefMulRate},
            {pl[_is_rasenheki], battle.RasenhekiDmgCutMulRate},
        });
    // Shares once more. CartridgeB_DmgCutRate serves two skills, looked up by _is_water_gun for
    // one and by _matsurika_level for the other. Both rows go through Percent, unlike the rest of
    // the block, so a new row has to match the unit of its table.
    rate = Cut(
        rate, {
                  {pl._is_s_cartridge_a,
                   In(pl, AGENT_CAMP::WELLINGTON) ? battle.SCartridgeDmgCutRate_MatchCamp : battle.SCartridgeDmgCutRate,
                   pl._s_cartridge_a_level},
                  Rate(pl._is_passive_special_cartridge, SERIES(battle.CartridgeB_DmgCutRate, pl._is_water_gun),
                       pl._is_cartridge_b_level)
                      .Percent(),
                  Rate(pl._is_passive_sosuiken, SERIES(battle.CartridgeB_DmgCutRate, pl._matsurika_level),
                       pl._is_sosuiken_b_level)
                      .Percent(),
                  {pl._is_general_level, SERIES(battle.GeneralLevelDmgCutRate, pl._sengunmanba_level)},
              });
    // The names end in DmgCutRate, yet Product uses the values as factors kept, so 0.8 leaves 80
    // percent of the damage. The block a row stands in, not the name, tells how its value is
    // meant; moving a row to a Cut block would turn that round.
    rate = Product(
        rate, {
                  {pl._is_order_defense, battle.OrderDefenseDmgCutRate},
                  {pl._is_muskrat > 0 && pl._is_bonfire_color == 0, battle.MuskratGreenDmgCutRate, pl._bonfire_level},
                  {pl._is_passive_cointoss && pl.IsArmorBreak(), battle.CointossDmgCutRate},
              });
    // Shares that take damage off. Stacking states multiply their rate, so 3 of _is_slug_def at
    // 0.05 make 0.15. Plus joins add-ons into one share with their base row. CallsMoon at moon
    // level 0 gives a negative share, which raises the damage. The ZOMBIE row tests em before
    // following it, since em may be null. Seven fields (zekkai, kocho, tengan, happou, jiai, teni
    // and hyobaku) read KokuReleaseDmgCutRate together with their own passives, so a change of
    // that value reaches all seven.
    rate = Cut(
        rate,
        {
            {pl._is_quantum_energy, battle.RoboliaBarrierDmbCutRate, pl._robolia_level},
            {pl._is_desire_score_castle,
             In(pl, AGENT_CAMP::BARRACUDA) ? skill.DesireScoreC_DmgCutRate_MatchCamp : skill.DesireScoreC_DmgCutRate,
             pl._desire_score_castle_level},
            {pl._is_bunkon_shorai && armour && pl._is_bunkon > 0, skill.BunkonDmgCutRate, pl._is_bunkon},
            {pl._is_passive_jetzgem && pl._is_r_cartridge > 0 && armour, skill.BunkonDmgCutRate, pl._is_r_cartridge},
            {pl._is_passive_schwalttantz && armour, skill.FegDmgCutRate},
            {pl._is_rendan_level, skill.RendanDmgCutRate},
            {pl._is_maxbomber, skill.MaxbomberDmgCutRate},
            {pl._is_enrei_level, skill.EnreiDmgCutRate},
            {pl._is_passive_god_breaker && armour, skill.GodBreakerDmgCutRate},
            {pl._is_kokureisou_level, In(pl, AGENT_CAMP::WELLINGTON)
                                          ? SERIES_MATCH_CAMP(skill.KokureisouDmgCutRate, pl._passive_tikaratoha_level)
                                          : SERIES(skill.KokureisouDmgCutRate, pl._passive_tikaratoha_level)},
            {pl._is_elemental_master_level, skill.ElementalMasterDmgCutRate},
            Rate(pl._is_passive_elemental_balance, skill.SeijinTateDmgCutRate, pl._is_five_element)
                .Plus({pl._is_passive_elemental_balance && pl._is_five_element_tate > 0,
                       skill.FiveElementTateAddDmgCutRate, pl._is_five_element})
                .Plus({pl._is_passive_elemental_balance && pl._is_passive_bettsukyo,
                       skill.SeijinTateBettsukyoAddDmgCutRate}),
            {pl._is_sosuiken_b, skill.SosuikenBDmgCutMulRate, pl._is_sosuiken_b_level},
            {pl._is_cover_big_shield, skill.CoverBigShieldDmgCutMulRate},
            {pl._is_handler_level, skill.HandlerDmgCutRate},
            {pl._is_slug_def, skill.SlugHelterDmgCutRate * pl._is_slug_def},
            {pl._is_katakunaru, pl._is_katakunaru > 0 && AgentDef::CheckUdura(pl._agent_id)
                                    ? skill.KatakunaruDmgCutRateUdura
                                    : skill.KatakunaruDmgCutRate},
            {pl._is_passive_jetzmk2 && pl._is_liquid_charge_time < 1 && pl._is_passive_abillity_guard,
             skill.AbilityGuardDmgCutRate},
            {pl._is_absolute_god_level, skill.AbsoluteGodDmgCutRate},
            {pl._is_gent_level, skill.GentDmgCutRate},
            {pl._is_passive_dark_petitioner && armour, skill.AnmetsuDmgCutRate},
            {pl._is_eternal_eclipse_b, In(pl, AGENT_CAMP::DUFFBULK) ? skill.EternalEclipseBDmgCutRate_MatchCamp
                                                                    : skill.EternalEclipseBDmgCutRate},
            {pl._is_kiei_level, SERIES(skill.KieiLevelDmgCutRate, pl._yueinotamayura_level)},
            {pl._is_passive_miraiwoterasumichi, skill.MiraiwoterasumichiDmgCutRate, pl._miraiwoterasumichi_level},
            {pl._is_toushin_level, skill.ToushinDmgCutRate},
            {pl._is_zekkai_field > 0 && pl._is_passive_koku_release, skill.KokuReleaseDmgCutRate},
            {pl._is_gouken_retsuzin > 0 && pl._gouken_retsuzin_release, skill.GoukenBDmgCutRate,
             pl._gouken_retsuzin_lv},
            {pl._is_koeinosniper_level, skill.KoeinosniperDmgCutRate},
            {pl._is_plagarium > 0 && armour, skill.PlagariumDmgCutRate, pl._end_declarer_level},
            {pl._is_cat_guard_a, battle.CampCatGuardADmgCutRate},
            {pl._is_cat_guard_b, battle.CampCatGuardBDmgCutRate},
            {pl._is_sweet_level, skill.SweetLevelDmgCutRate},
            {pl._amaimachihoshi_level, skill.AmaimachihoshiDmgCutRate},
            {pl._is_voltecdile_level, skill.VoltecdileDmgCutRate},
            {pl._is_shien_level, skill.ShienDmgCutRate},
            {pl._is_passive_agart_legion && pl._is_legio_rat > 0,
             pl._is_legio_rat_b > 0 ? skill.LegioRatBDmgCutRate : skill.LegioRatDmgCutRate, pl._is_legio_rat},
            {pl._is_enran_level, SERIES(skill.EnranDmgCutRate, pl._shuennohi_level)},
            {pl._is_passive_karuranoken && armour, skill.EnbuDmgCutRate},
            {pl._shinenbu_level, skill.ShinenbuDmgCutRate},
            {pl._is_summon_heimdal > 0 && armour, SERIES(skill.HeimdalDmgCutRate, pl._smily_level),
             pl._is_heimdal_level},
            {pl._is_passive_diformanager, skill.SearcherNovaDmgCutRate, pl._getsuei_level},
            {pl._is_kocho_level, skill.KochoDmgCutRate},
            {CallsMoon(pl) && moon == 0, -skill.Lunaflarenopsys0_SubDmgCutRate},
            {CallsMoon(pl), eclipse ? MOON(moon, DmgCutRate_MoonEclipse) : MOON(moon, DmgCutRate), pl._getsuei_level},
            {pl._is_boukun_level, skill.BoukunDmgCutRate},
            {pl._is_zankyo_field > 0 && pl._is_zankyo > 0 && pl._is_passive_crocus_acc_a_1,
             skill.ZankyoFieldAccDmgCutRate},
            {pl._is_reiritsu_level, skill.ReiritsuDmgCutRate},
            {pl._is_sousha_level, skill.SoushaDmgCutRate},
            Rate(pl._is_passive_eden_a_1, skill.EdennokiDmgCutRate, pl._is_shinrabanshou)
                .Plus({pl._is_passive_eden_a_1 && pl._is_shinrabanshou_b > 0, skill.EdennokiShirabanshouBAddDmgCutRate,
                       pl._is_shinrabanshou}),
            {pl._is_shikibanshu_level, skill.ShikibanshuDmgCutRate},
            {pl._is_toritsu_b, skill.ToritsuBDmgCutRate, pl._toritsu_b_level},
            {pl._is_calculate_field > 0 && pl._is_passive_plum_acc_a_1, skill.CalculateFieldAccDmgCutRate},
            {pl._is_emplacement_level, skill.EmplacementDmgCutRate},
            {pl._is_kamuitenso_level, SERIES(skill2.KamuitensoDmgCutRate, pl._rhubarb_series_a_level)},
            {pl._is_astral_eye, skill2.AstralEyeDmgCutRate},
            {em && pl._is_passive_kale_a_1 && em->Param()._big_boss_type_multi.Contains(BIG_BOSS_TYPE::ZOMBIE),
             skill2.KaleA1AddDmgCutRate},
            {pl._is_pricilla_level, skill2.PricillaAddDmgCutRateStep * pl._is_pricilla_level},
            {pl._is_mobile_plant, skill2.MobilePlantDmgCutRate},
            {pl._is_renka_level, skill2.RenkaDmgCutRate},
            {pl._is_passive_godemilian_a_1 && armour, skill.AnmetsuDmgCutRate},
            KajinCut(pl),
            {pl._is_kocho_field > 0 && pl._is_passive_ren_acc_a_1, skill.KokuReleaseDmgCutRate},
            TenjikuIchiCut(pl),
            {pl._is_tengan_field > 0 && pl._is_passive_celery_acc_a_1, skill.KokuReleaseDmgCutRate},
            {pl._is_kuon_level, skill2.KuonDmgCutRate},
            {pl._is_wakuwaku_level, skill2.WakuwakuDmgCutRate},
            {pl._lily_a_camp_buff_level, skill2.LilyACampBuffDmgCutRate},
            {pl._is_manjuu_c_guard,
             In(pl, AGENT_CAMP::WELLINGTON) ? skill2.ManjuuCDmgCutRate_MatchCamp : skill2.ManjuuCDmgCutRate,
             pl._manjuu_c_guard_level},
            {pl._is_reikoku_field > 0 && pl._is_passive_tsukiyona_acc_a_2, skill2.ReikokuFieldAccDmgCutRate},
            {pl._is_oboroduki_level, skill2.OborodukiDmgCutRate},
            {pl._is_happou_field > 0 && pl._is_passive_marumero_acc_a_2, skill.KokuReleaseDmgCutRate},
            {pl._is_kinkan_level, skill2.KinkanDmgCutRate},
            {pl._is_tenraikaku_b, skill2.TenraikakuBDmgCutRate, pl._tenraikaku_b_level},
            {pl._is_passive_marumero_a_1, skill2.MarumeroA1DmgCutRate, pl._marumero_series_a_level},
            {pl._harmony_disonance_level, skill.ShinenbuDmgCutRate},
            {pl._is_passive_harmonybell_a_1 && armour, skill2.HarmonyBellADmgCutRate},
            {pl._is_passive_jasmine_a_1 && armour, skill2.JasmineADmgCutRate},
            {pl._is_koso_level, skill2.KosoDmgCutRate},
            {pl._is_jiai_field > 0 && pl._is_passive_jiai_field_acc, skill.KokuReleaseDmgCutRate},
            {pl._is_sayo_level, skill2.SayoDmgCutRate},
            {pl.IsSaebaSeiritsu(), skill2.TenritsuSeiritsuDmgCutRate, pl._ayame_series_a_level},
            {pl._is_goral_imperium_level, skill2.GoralImperiumDmgCutRate},
            {pl._is_fegh_core, SERIES(skill2.FeghCoreDmgCutRate, pl._magnolia_series_b_level)},
            {pl._is_somei_level, skill2.SomeiLevelDmgCutRate},
            {pl._is_teni_field > 0 && pl._is_passive_walkrod_acc_b_2, skill.KokuReleaseDmgCutRate},
            {pl._is_hyobaku_field > 0 && pl._is_passive_kuroba_acc_b_2, skill.KokuReleaseDmgCutRate},
            {pl._is_toumon_level, skill2.ToumonLevelDmgCutRate},
            {pl._is_genmeinohukuin, skill2.GenmeinofukuinDmgCutRate},
            {pl.IsMeiounoShukufuku(), skill2.MeimyakuDmgCutRate, blessing},
        });

    // The party's terms arrive as factors and are multiplied in. Rates stored as shares must pass
    // through Kept first, which makes 0.9 of a share of 0.1. The leadership rows go without it
    // because LeadershipSupportDefMulRate already holds factors.
    const auto keep = [&](float kept) { rate *= kept; };
    FromParty(keep, [&](const PlayerParam& member) {
        const bool leads = Leads(member, pl);
        // For a lent moon the eclipse is asked of the member, not of pl; the agent's own moon was
        // settled in the CallsMoon rows above.
        const bool lends_moon = LendsMoon(member, pl);
        const List<float>& leader = battle.LeadershipSupportDefMulRate;
        // The rows differ in whom they ask. Hustle, michibikinosaishi and mint states belong to
        // the member while the camp is pl's; _is_senjutsukan_b and _is_zankyo_field_sub must be on
        // for pl and also need a source in the member. The _is_shinrabanshou_b row leaves out a pl
        // with _is_passive_eden_a_1, who already has the Edennoki cut from its own row, and takes
        // only a member whose _set_id matches the one noted on pl.
        return Rows({
            Rate(leads && member._is_leader > 0, leader, member._leader_level).Each(),
            Rate(leads && member._is_saihai > 0, leader, member._saihai_level).Each(),
            Rate(leads && member._is_sendo_level > 0, leader, member._is_sendo_level).Each(),
            Rate(member._is_dropmark_level, skill.DropmarkDmgCutRate).Kept(),
            Rate(member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleDmgCutRate,
                 member._is_hustle_level)
                .Kept(),
            Rate(pl._is_senjutsukan_b > 0 && member._is_passive_miraiwoterasumichi, skill.SenjutsukanBDmgCutRate,
                 member._miraiboshi_level)
                .Kept(),
            Rate(member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT), skill.MichibikinosaishiDmgCutRate,
                 member._is_michibikinosaishi_level)
                .Kept(),
            Rate(lends_moon,
                 member._is_gekkahensei_b > 0 ? LATE_MOON(moon, DmgCutRate_MoonEclipse_MatchCamp)
                                              : LATE_MOON(moon, DmgCutRate_MatchCamp),
                 member._getsuei_level)
                .Kept(),
            Rate(pl._is_zankyo_field_sub > 0 && member.IsZankyoField() && member._is_passive_crocus_acc_a_1,
                 skill.ZankyoFieldAccDmgCutRate)
                .Kept(),
            GoshinCut(pl, member).Kept(),
            Rate(pl._is_shinrabanshou_b > 0 && !pl._is_passive_eden_a_1 && member._set_id == pl._shinrabanshou_b_set,
                 skill.EdennokiDmgCutRate, member._is_shinrabanshou)
                .Kept(),
            Rate(pl._is_calculate_field_sub > 0 && member._is_calculate_field > 0 && member._is_passive_crocus_acc_a_1,
                 skill.CalculateFieldAccDmgCutRate)
                .Kept(),
            BabelCut(pl, member).Kept(),
            Rate(member._is_passive_mint_a_1 && In(pl, AGENT_CAMP::VISION), skill.MintVisionDmgCutRate,
                 member._mint_series_a_level)
                .Kept(),
        });
    });
    return rate;
}

// ---- Attributes -----------------------------------------------------------------------------------------------------

float GetAttrDefMulRate(const PlayerParam& pl, SP_ATTR sp_attr, AGENT_TYPE em_type) {
    // Returns the factor for the damage that attributes add. It is built apart from GetDefMulRate,
    // so a skill that should lower both needs a row in each. The enemy itself isn't at hand here,
    // only its type and the attribute.
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const bool eclipse = pl._is_gekkahensei_b > 0;
    const int moon = Sys::Battle()->Setting().StageTerrainLunaflarenopsisLevel(),
              blessing = pl.GetMeiounoShukufukuLevel();
    // Unlike ArmsDefence, which adds distances from 1, the arms rates multiply here: 0.9 * 0.8 * 1
    // = 0.72. em_type and sp_attr are used as indexes without a check, so both must have an entry.
    const float arms = pl._attr_def_dmg_mul_rate * pl._attr_type_def_dmg_mul_rate[static_cast<std::size_t>(em_type)] *
                       pl._attr_individual_def_dmg_mul_rate[static_cast<std::size_t>(sp_attr)];

    // Some skills have an attribute value of their own, such as GentSpAttrDmgCutRate beside
    // GentDmgCutRate. Others, such as _is_kiei_level, _is_reiritsu_level and _is_sousha_level,
    // read the same value as in GetDefMulRate, so retuning it moves both kinds of damage. The
    // second membrane row is looked up by _is_kyoji_level but needs _is_membrane_design as well.
    // Rows such as _is_passive_schwalttantz and _is_passive_karuranoken, which need armour there,
    // have no counterpart here.
    float rate = Cut(
        arms, {
                  {pl._is_kokureisou_level,
                   In(pl, AGENT_CAMP::WELLINGTON)
                       ? SERIES_MATCH_CAMP(skill.KokureisouSpAttrDmgCutRate, pl._passive_tikaratoha_level)
                       : SERIES(skill.KokureisouSpAttrDmgCutRate, pl._passive_tikaratoha_level)},
                  {pl._is_elemental_master_level, skill.ElementalMasterSpAttrDmgCutRate},
                  {pl[_is_membrane_design], skill.MembraneDesignSpAttrDmgCutMulRate},
                  {pl[_is_membrane_design], skill.KyojiSpAttrDmgCutMulRate, pl._is_kyoji_level},
                  {pl._is_handler_level, skill.HandlerSpAttrDmgCutRate},
                  {pl._is_slug_def, skill.SlugHelterSpAttrDmgCutRate * pl._is_slug_def},
                  {pl._is_katakunaru, pl._is_katakunaru > 0 && AgentDef::CheckUdura(pl._agent_id)
                                          ? skill.KatakunaruSpAttrDmgCutRateUdura
                                          : skill.KatakunaruSpAttrDmgCutRate},
                  {pl._is_absolute_god_level, skill.AbsoluteGodSpAttrDmgCutRate},
                  {pl._is_guide_medium_b, pl._guide_medium_b_dmg_dut_rate},
                  {pl._is_gent_level, skill.GentSpAttrDmgCutRate},
                  {pl._is_kiei_level, SERIES(skill.KieiLevelDmgCutRate, pl._yueinotamayura_level)},
                  {pl._is_eternal_eclipse_b, In(pl, AGENT_CAMP::DUFFBULK) ? skill.EternalEclipseBDmgCutRate_MatchCamp
                                                                          : skill.EternalEclipseBDmgCutRate},
                  {pl._is_passive_miraiwoterasumichi, skill.MiraiwoterasumichiDmgCutRate, pl._miraiwoterasumichi_level},
                  {pl._is_toushin_level, skill.ToushinSpAttrDmgCutRate},
                  {pl._is_koeinosniper_level, skill.KoeinosniperSpAttrDmgCutRate},
                  {pl.IsPlagarium(), skill.PlagariumSpAttrDmgCutRate, pl._end_declarer_level},
                  {pl._is_sweet_level, skill.SweetLevelSpAttrDmgCutRate},
                  {pl._amaimachihoshi_level, skill.AmaimachihoshiSpAttrDmgCutRate},
                  {pl._is_voltecdile_level, skill.VoltecdileSpAttrDmgCutRate},
                  {pl._is_shien_level, skill.ShienSpAttrDmgCutRate},
                  {pl._is_passive_agart_legion && pl._is_legio_rat > 0,
                   pl._is_legio_rat_b > 0 ? skill.LegioRatBSpAttrDmgCutRate : skill.LegioRatSpAttrDmgCutRate,
                   pl._is_legio_rat},
                  {pl._is_enran_level, SERIES(skill.EnranSpAttrDmgCutRate, pl._shuennohi_level)},
                  {pl._shinenbu_level, skill.ShinenbuSpAttrDmgCutRate},
                  {pl._is_kocho_level, skill.KochoSpAttrDmgCutRate},
                  {CallsMoon(pl), eclipse ? MOON(moon, SpAttrDmgCutRate_MoonEclipse) : MOON(moon, SpAttrDmgCutRate),
                   pl._getsuei_level},
                  {pl._is_boukun_level, skill.BoukunSpAttrDmgCutRate},
                  {pl._is_reiritsu_level, skill.ReiritsuDmgCutRate},
                  {pl._is_sousha_level, skill.SoushaDmgCutRate},
                  {pl._is_shikibanshu_level, skill.ShikibanshuDmgCutRate},
                  {pl._is_emplacement_level, skill.EmplacementDmgCutRate},
                  {pl._is_passive_kale_a_1 && sp_attr == SP_ATTR::ATTR_5, skill2.KaleA1AddDmgCutRate},
                  {pl._is_pricilla_level, skill2.PricillaAddDmgCutRateStep * pl._is_pricilla_level},
                  {pl._is_mobile_plant, skill2.MobilePlantDmgCutRate},
                  {pl._is_renka_level, skill2.RenkaDmgCutRate},
                  KajinCut(pl),
                  TenjikuIchiCut(pl),
                  {pl._is_kuon_level, skill2.KuonDmgCutRate},
                  {pl._is_wakuwaku_level, skill2.WakuwakuDmgCutRate},
                  {pl._lily_a_camp_buff_level, skill2.LilyACampBuffDmgCutRate},
                  {pl._is_manjuu_c_guard,
                   In(pl, AGENT_CAMP::WELLINGTON) ? skill2.ManjuuCDmgCutRate_MatchCamp : skill2.ManjuuCDmgCutRate,
                   pl._manjuu_c_guard_level},
                  {pl._is_oboroduki_level, skill2.OborodukiDmgCutRate},
                  {pl._is_kinkan_level, skill2.KinkanDmgCutRate},
                  {pl._is_tenraikaku_b, skill2.TenraikakuBDmgCutRate, pl._tenraikaku_b_level},
                  {pl._is_passive_marumero_a_1, skill2.MarumeroA1DmgCutRate, pl._marumero_series_a_level},
                  {pl._harmony_disonance_level, skill.ShinenbuSpAttrDmgCutRate},
                  {pl._is_koso_level, skill2.KosoDmgCutRate},
                  {pl._is_sayo_level, skill2.SayoDmgCutRate},
                  {pl.IsSaebaSeiritsu(), skill2.TenritsuSeiritsuDmgCutRate, pl._ayame_series_a_level},
                  {pl._is_goral_imperium_level, skill2.GoralImperiumDmgCutRate},
                  {pl._is_fegh_core, SERIES(skill2.FeghCoreDmgCutRate, pl._magnolia_series_b_level)},
                  {pl._is_somei_level, skill2.SomeiLevelDmgCutRate},
                  {pl._is_toumon_level, skill2.ToumonLevelDmgCutRate},
                  {pl._is_genmeinohukuin, skill2.GenmeinofukuinDmgCutRate},
                  {pl.IsMeiounoShukufuku(), skill2.MeimyakuDmgCutRate, blessing},
              });

    // Stands outside the lambda so that it carries over from one member to the next, which makes
    // the result depend on the order of the party.
    bool ruled = false;  // a ruler takes the place of the marks of those after it
    // This function receives shares and subtracts them from 1 here, so the rows below carry no
    // Kept. With it a share of 0.1 would arrive as 0.9 and leave only a tenth of the damage.
    const auto cut = [&](float cut) { rate *= 1 - cut; };
    FromParty(cut, [&](const PlayerParam& member) {
        // Read before ruled is raised, so a ruler's own mark still counts. Of three members with a
        // mark, the second being a ruler, the first and second lend theirs and the third is shut
        // out. Swapping the two lines would cost the ruler its mark.
        const bool marks = member._is_dropmark_level > 0 && !ruled;
        ruled |= member._is_ruler2_level > 0;
        const bool lends_moon = LendsMoon(member, pl);
        // Leadership has no row here: it lowers plain damage only.
        return Rows({
            {marks, skill.DropmarkSpAttrDmgCutRate, member._is_dropmark_level},
            Rate(member._is_ruler2_level, skill.RulerSpAttrDmgCutRate).Each(),
            {member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleSpAttrDmgCutRate,
             member._is_hustle_level},
            {pl._is_senjutsukan_b > 0 && member._is_passive_miraiwoterasumichi, skill.SenjutsukanBDmgCutRate,
             member._miraiboshi_level},
            {member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT), skill.MichibikinosaishiDmgCutRate,
             member._is_michibikinosaishi_level},
            {lends_moon,
             member._is_gekkahensei_b > 0 ? LATE_MOON(moon, SpAttrDmgCutRate_MoonEclipse_MatchCamp)
                                          : LATE_MOON(moon, SpAttrDmgCutRate_MatchCamp),
             member._getsuei_level},
            GoshinCut(pl, member),
            BabelCut(pl, member),
            {member._is_passive_mint_a_1 && In(pl, AGENT_CAMP::VISION), skill.MintVisionDmgCutRate,
             member._mint_series_a_level},
        });
    });
    return rate;
}

// ---- Armour ---------------------------------------------------------------------------------------------------------

float GetArmorDmgCutRate(const PlayerParam& pl, bool is_big_boss, AGENT_TYPE em_type,
                         const List<BIG_BOSS_TYPE>& big_boss_types) {
    // Adds up the share of damage that armour takes off, so unlike the two factors above a higher
    // result is better. With 0.1 from the arms, 0.05 by the enemy's type and 0.2 from a skill it
    // comes to 0.35.
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const bool armour = pl.IsAbleArmorProtect();

    float rate = pl._armor_dmgcut_mul_rate + pl._armor_dmgcut_type_mul_rate[static_cast<std::size_t>(em_type)];
    // A big boss gets two lookups by its types, this one and the general one on the next line,
    // which other enemies get alone. GetMaxRate is used where ArmsDefence has GetMinRate, as the
    // better share is the larger one and the better factor the smaller.
    if (is_big_boss) rate += NimbrelUtil::GetMaxRate(pl._big_boss_big_type_armor_dmgcut_mul_rate, &big_boss_types);
    rate += NimbrelUtil::GetMaxRate(pl._big_type_armor_dmgcut_mul_rate, &big_boss_types);
    // Five states feed one row, so two of them at once still add KremosShieldMulRate a single
    // time.
    const bool shield = pl._is_kremos > 0 || pl._is_zero_revise > 0 || pl[_is_variant_shift] > 0 ||
                        pl[_is_arm_and_load] > 0 || pl[_is_koujunnotikai] > 0;
    // Rows with armour in front count only while it can protect; the others, such as
    // _is_buster_level and _is_kyoji_level, don't ask for it here. Values named MulRate are added
    // just like those named CutRate, so in this table they are shares and not factors.
    // IsSummonTyphos and IsKailCall read the same value in rows of their own, so both together add
    // it twice.
    rate = Sum(
        rate,
        {
            {armour && pl._is_boot_search > 0, battle.SearcherArmorProtectDmgCutMulRate, pl._passive_searcher_level},
            {armour && pl._is_boot_machinery > 0, battle.SearcherArmorProtectDmgCutMulRate,
             pl._passive_machinery_level},
            {armour && shield, battle.KremosShieldMulRate},
            {armour && pl._is_top_gear_sigma > 0, battle.TopGearSigmaShieldMulRate},
            {pl.IsSummonTyphos(), battle.TyphosDmgCutRate},
            {armour && pl._is_passive_sacrifice, battle.PassiveSacrificeDmgCutRate},
            {armour && pl._is_passive_lucky_goodboy, battle.LuckyGoodboyDmgCutRate},
            {armour && pl._is_passive_bulletproof_shield, battle.BulletproofShieldDmgCutRate, pl._is_kyohoudan},
            {pl.IsKailCall(), battle.TyphosDmgCutRate},
            {pl._is_koku_yasha_active, skill.KokuYashaDmgCutRate, pl._is_koku_yasha_level},
            {armour && pl._is_izayoi_level > 0, skill.IzayoiUseShieldDmgCutRate, pl._is_izayoi_level},
            {pl._is_buster_level, skill.Anatman_DmgCutRate},
            {pl._is_blast_level, skill.Blast_DmgCutRate},
            {pl[_is_membrane_design], skill.MembraneDesignShieldnDmgCutMulRate},
            {pl._is_kyoji_level, skill.KyojiShieldDmgCutMulRate},
            {pl._is_guide_medium_b, pl._guide_medium_b_dmg_dut_rate},
        });
    // The party lends shares to be added as they are, with neither Kept nor a subtraction from 1.
    const auto add_up = [&](float add) { rate += add; };
    FromParty(add_up, [&](const PlayerParam& member) {
        return Rows({{member.IsTenyoku(), battle.TenyokuDmgCutRate}});
    });
    return rate;
}

int GetHostilityRate(const PlayerParam& pl) {
    // The passive gives the whole rate, whatever its level; without it the answer is 0.
    return pl._is_passive_sotenwosakukyosei ? Params::Skill()->SotenwosakukyoseiHostilityRate : 0;
}

}  // namespace zel
