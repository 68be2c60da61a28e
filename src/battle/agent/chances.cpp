// How likely an agent hits where it hurts, what that does, and how likely it gets out of the way.
#include "app/util/numbers.h"
#include "battle/agent/attack.h"
#include "battle/agent/defence.h"
#include "battle/agent/terms.h"
#include "battle/records/turn_states.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

// Shares as whole percents.
float Percents(std::initializer_list<Rate> rows) {
    // Rounds each row up by itself and adds afterwards. Shares of 0.051 and 0.022 become 6 and 3,
    // together 9, where rounding their sum would give 8. Merging two rows into one can therefore
    // change the result. Only the rate is tested, not the flag, so a row that is off has to carry
    // a rate of 0.
    int sum = 0;
    for (const Rate& row : rows)
        if (row.rate != 0) sum += UniUtil::um_ceil(row.rate * 100);
    return static_cast<float>(sum);
}
// Multiplies by the factors that are on and rounds up after each, so their order matters: 2 raised
// by 1.5 and then 1.2 goes to 3 and 4, the other way round to 3 and 5. Factors that are off are
// skipped, whatever their rate. Keep the order of the rows in the callers.
float Raised(float chance, std::initializer_list<Rate> factors) {
    for (const Rate& factor : factors)
        if (factor.on) chance = std::ceil(chance * factor.rate);
    return chance;
}

// The base counts from 1, hence the subtraction: 1 picks the first list. GetCritical and
// GetCriticalDmg both read the list returned here, so a changed value moves the chance and the
// damage together.
const List<float>& Hitension(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    return Pick(pl._hitension_base - 1, battle.CampCatHitensionCriticalMulRate_1,
                battle.CampCatHitensionCriticalMulRate_2, battle.CampCatHitensionCriticalMulRate_3,
                battle.CampCatHitensionCriticalMulRate_4, battle.CampCatHitensionCriticalMulRate_5);
}

// What raises both chances. `base` is the one that the arms gave.
float BothPercents(const PlayerParam& pl, float base) {
    // Called by GetCritical and GetEva with their own `base`, taken before any factor raised it. A
    // row added here counts for both chances; one meant for a single chance belongs in the caller.
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // A share of the base, not of the raised chance. With a base of 21 and a rate of 0.25 it adds
    // 5.25, rounded up to 6, no matter which factors were on.
    const Rate third_eye(pl._is_third_eye, battle.ThirdEyeEvaCriticalAddRate);
    // This rate is already in percent points, so it is cut to a whole number and not multiplied by
    // 100: 3.7 adds 3.
    const Rate yasha(pl._is_koku_yasha_active, skill.KokuYashaEvaCriticalAddRate, pl._is_koku_yasha_level);
    // The kyuji and babel rows begin at level 2 and read the same table, each with its own series
    // level. Most other rows are on as soon as their level isn't 0.
    return std::ceil(base * third_eye.rate) + std::trunc(yasha.rate) +
           Percents({
               {pl._is_kyuji_level >= 2, SERIES(battle.KyujiLevelEvaCriticalAddRate, pl._pricilla_level),
                pl._is_kyuji_level},
               {pl._is_babel_level >= 2, SERIES(battle.KyujiLevelEvaCriticalAddRate, pl._kawaii_gun_level),
                pl._is_babel_level},
               {pl._is_general_level, SERIES(battle.GeneralLevelEvaCriticalAddRate, pl._sengunmanba_level)},
               {pl._is_izayoi_level, SERIES(skill.IzayoiAddEvaCriticalRate, pl._kochomadaragbasu_level)},
               {pl._is_elemental_master_level, skill.ElementalMasterEvaCriticalAddRate},
               {pl._is_handler_level, skill.HandlerEvaCriticalAddRate},
               {pl._is_absolute_god_level, skill.AbsoluteGodEvaCriticalAddRate},
               {pl._is_gent_level, skill.GentEvaCriticalAddRate},
               {pl._is_kiei_level, SERIES(skill.KieiLevelEvaCriticalAddRate, pl._yueinotamayura_level)},
               {pl._is_passive_miraiwoterasumichi, skill.MiraiwoterasumichiEvaCriticalAddRate,
                pl._miraiwoterasumichi_level},
               {pl._is_toushin_level, skill.ToushinEvaCriticalAddRate},
               {pl._is_koeinosniper_level, skill.KoeinosniperEvaCriticalAddRate},
               {pl._is_sweet_level, skill.SweetLevelEvaCriticalAddRate},
               {pl._amaimachihoshi_level, skill.AmaimachihoshiEvaCriticalAddRate},
               {pl._is_voltecdile_level, skill.VoltecdileEvaCriticalAddRate},
               {pl._is_shien_level, skill.ShienEvaCriticalAddRate},
               {pl._is_enran_level, SERIES(skill.EnranEvaCriticalAddRate, pl._shuennohi_level)},
               {pl._shinenbu_level, skill.ShinenbuEvaCriticalAddRate},
               {pl._is_kocho_level, skill.KochoEvaCriticalAddRate},
               {pl._is_boukun_level, skill.BoukunEvaCriticalAddRate},
               {pl._is_reiritsu_level, skill.ReiritsuEvaCriticalAddRate},
               {pl._is_sousha_level, skill.SoushaEvaCriticalAddRate},
               {pl._is_shikibanshu_level, skill.ShikibanshuEvaCriticalAddRate},
               {pl._is_emplacement_level, skill.EmplacementEvaCriticalAddRate},
               {pl._is_renka_level, skill2.RenkaEvaCriticalAddRate},
               {pl._is_kuon_level, skill2.KuonEvaCriticalAddRate},
               {pl._is_wakuwaku_level, skill2.WakuwakuEvaCriticalAddRate},
               {pl._lily_a_camp_buff_level, skill2.LilyACampBuffEvaCriticalAddRate},
               {pl._is_oboroduki_level, skill2.OborodukiEvaCriticalAddRate},
               {pl._is_kinkan_level, skill2.KinkanEvaCriticalAddRate},
               {pl._harmony_disonance_level, skill.ShinenbuEvaCriticalAddRate},
               {pl._is_koso_level, skill2.KosoEvaCriticalAddRate},
               {pl._is_sayo_level, skill2.SayoEvaCriticalAddRate},
               {pl._is_goral_imperium_level, skill2.GoralImperiumEvaCriticalAddRate},
               {pl._is_somei_level, skill2.SomeiLevelEvaCriticalAddRate},
               {pl._is_toumon_level, skill2.ToumonLevelEvaCriticalAddRate},
               {pl._is_genmeinohukuin, skill2.GenmeinofukuinEvaCriticalAddRate},
               {pl.IsMeiounoShukufuku(), skill2.MeimyakuEvaCriticalAddRate, pl.GetMeiounoShukufukuLevel()},
           });
}

// The party's gifts are shares that needn't be whole percents.
void AddFromParty(float& chance, const PlayerParam& pl) {
    // Changes `chance` in place. Both callers use it after their rounding is done, so the
    // fractions added here stay in the result.
    const AgentSkillParams& skill = *Params::Skill();
    // Scaled to percent points but not rounded: 0.025 adds 2.5, where Percents would add 3.
    const auto add_up = [&](float add) { chance += add * 100; };
    FromParty(add_up, [&](const PlayerParam& member) {
        // The level comes from the member who gives, the camp from `pl` who receives. A member
        // with hustle thus helps `pl` only if `pl` belongs to WELLINGTON, whatever the member's
        // own camp is.
        return Rows({
            {member._is_dropmark_level, skill.DropmarkEvaCriticalAddRate},
            {member._is_hustle_level > 0 && In(pl, AGENT_CAMP::WELLINGTON), skill.HustleEvaCriticalAddRate,
             member._is_hustle_level},
            {member._is_michibikinosaishi_level > 0 && In(pl, AGENT_CAMP::AGENT),
             skill.MichibikinosaishiEvacriticalAddRate, member._is_michibikinosaishi_level},
        });
    });
}

}  // namespace

// Works in percent points and in a fixed order: the base from the arms, then the factors, then the
// flat additions, then the party's gifts. Factors thus never enlarge the additions. The result
// isn't capped here, so it can pass 100 and can have a fraction.
float GetCritical(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // One step serves both step trance rows below, which differ in their rates alone.
    const int step = pl.PowerUpStatusUpLevel();
    // Rounded up before anything else: a critical of 33 at a rate of 0.5 starts from 17. It is
    // kept apart from `chance` because BothPercents needs the value before it is raised.
    const float base = std::ceil(static_cast<float>(pl._critical) * battle.CriticalCheckMulRate);
    // States joined with || share one factor, so having two of them at once multiplies a single
    // time. States in separate rows multiply one after the other.
    float chance = Raised(
        base, {
                  {pl[_is_openeyes] > 0 || pl[_is_maid] > 0 || pl[_is_awake] > 0, battle.OpeneyesEvaCriticalMulRate},
                  {pl[_is_leadership] > 0 || pl[_is_leadership_beta] > 0, battle.LeadershipEvaCriticalMulRate},
                  {pl._is_cheer_up, battle.CheerUpCriticalMulRate},
                  {pl._is_blue_breath, battle.BlueBreathEvaCriticalMulRate},
                  {pl[_is_ambush] > 0 || pl[_is_semester] > 0, battle.AmbushCriticalEvaMulRate},
                  {pl._is_black_shield > 0 || pl._is_refusion > 0, battle.BlackShieldEvaCriticalMulRate},
                  {pl[_is_kuroyasha], battle.KuroyashaCriticalMulRate},
                  {pl._is_rindo_critical_up, battle.RindoOriginalPanelCriticalEvaMulRate},
                  {pl._is_trance, battle.TranceCriticalMulRate},
                  {pl.IsPowerUpStatusUp(),
                   StepOf(step, battle.StepTranceCriticalMulRate_Step1, battle.StepTranceCriticalMulRate_Step2,
                          battle.StepTranceCriticalMulRate_Step3)},
                  {pl._is_enjoy_more_level,
                   StepOf(step, battle.StepTrance2CriticalMulRate_Step1, battle.StepTrance2CriticalMulRate_Step2,
                          battle.StepTrance2CriticalMulRate_Step3)},
                  {pl[_is_mode_switch], battle.ModeSwitchCriticalMulRate},
                  {pl._is_altgear, battle.AltgearCriticalMulRate},
                  {pl._is_chocola_level,
                   StepOf(pl._chocola_level, battle.ChocolaEvaCriticalMulRate_Step1,
                          battle.ChocolaEvaCriticalMulRate_Step2, battle.ChocolaEvaCriticalMulRate_Step3)},
              });

    // Both rates below are in percent points already and lose their fraction, like yasha in
    // BothPercents. They read the same table, but one picks its series by _is_water_gun and the
    // other by _matsurika_level.
    const Rate cartridge(pl._is_passive_special_cartridge, SERIES(battle.CartridgeA_CriticalRate, pl._is_water_gun),
                         pl._is_cartridge_a_level);
    const Rate sosuiken(pl._is_passive_sosuiken, SERIES(battle.CartridgeA_CriticalRate, pl._matsurika_level),
                        pl._is_sosuiken_a_level);
    // Where a row asks for a camp, belonging to it swaps in a different rate instead of adding a
    // second one. The legio rat row uses the same rates as guide medium a, but matches FORCE where
    // the other matches DEVELO. Times works on the share before Percents rounds it: a tenkaku
    // share of 0.021 at a count of 3 is 0.063 and adds 7, not three times 3.
    chance += BothPercents(pl, base) + std::trunc(cartridge.rate) + std::trunc(sosuiken.rate) +
              Percents({
                  {pl._is_enrei_level, skill.EnreiEvaCriticalAddRate},
                  {pl._is_guide_medium_a, In(pl, AGENT_CAMP::DEVELO) ? skill.GuideMediumAAddCriticalRate_MatchCamp
                                                                     : skill.GuideMediumAAddCriticalRate},
                  {pl._is_guide_medium_d, skill2.GuideMediumDAddCriticalRate},
                  {pl._is_hitension_level, Hitension(pl)},
                  {pl.IsKoeinosniper(), skill.KoeinosniperModeAddCriticalRate, pl._kagenuisetsuna_level},
                  {pl._is_legio_rat_a, In(pl, AGENT_CAMP::FORCE) ? skill.GuideMediumAAddCriticalRate_MatchCamp
                                                                 : skill.GuideMediumAAddCriticalRate},
                  Rate(pl._is_passive_crocus_a_1, SERIES(skill.ZankyoAddCriticalRate, pl._crocus_series_a_level),
                       pl._is_zankyo)
                      .Times({pl._is_jagan_a, 2}),
                  {pl._is_toritsu_a, In(pl, AGENT_CAMP::DUFFBULK) ? skill.ToritsuAAddCriticalRate_MatchCamp
                                                                  : skill.ToritsuAAddCriticalRate},
                  Rate(pl.IsTenjikuNi(), skill2.TenjikuNiCriticalAddRate, pl._ren_series_a_level)
                      .Times({pl._is_tenjiku_yon, 2}),
                  Rate(pl._is_tenkaku, skill2.TenkakuAddCriticalRate, pl._celery_series_a_level)
                      .Times(static_cast<float>(pl._is_tenkaku))
                      .Times({pl._is_tengan_b, skill2.TenganBBuffMulRate}),
                  {pl._is_fegh_core, skill2.FeghCoreCriticalAddRate},
              });
    // Added as it stands, with neither a scale of 100 nor rounding, so it is kept out of the
    // Percents list above.
    chance += Rate(pl._is_gouken_totsugeki, skill.GoukenCAddCriticalRate, pl._gouken_totsugeki_lv).rate;

    AddFromParty(chance, pl);
    // The same scaling as in AddFromParty, for gifts that raise the critical chance but not the
    // evasion.
    const auto add_up = [&](float add) { chance += add * 100; };
    FromParty(add_up, [&](const PlayerParam& member) {
        const int series = member._kerbala_series_a_level;
        // The first row takes its series and level from the member, while `pl` just needs to have
        // jagan c. The second takes flag, level and camp from `pl` and just the series from the
        // member. Mixing up the two sides would read the wrong agent's state.
        return Rows({
            {pl._is_jagan_c > 0 && member._is_passive_crocus_a_1,
             SERIES(skill.ZankyoAddCriticalRate, member._crocus_series_a_level), member._is_zankyo},
            {pl._is_tokkan,
             In(pl, AGENT_CAMP::DUFFBULK) ? SERIES_MATCH_CAMP(skill.SeraphicBAddCriticalRate, series)
                                          : SERIES(skill.SeraphicBAddCriticalRate, series),
             pl._tokkan_level},
        });
    });
    return chance;
}

// Takes the same way as GetCritical, with the party's whiteout between the factors and the
// additions. This result isn't capped either.
float GetEva(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const int step = pl.PowerUpStatusUpLevel();
    // Stays as it is for BothPercents, while `chance` goes on from it.
    const float base = std::ceil(static_cast<float>(pl._eva) * battle.EvaCheckMulRate);
    // Several rows read the same rates as in GetCritical, so changing such a rate shifts both
    // chances. Others, such as trance and mode switch, have a rate for evasion alone.
    float chance = Raised(
        base,
        {
            {pl[_is_openeyes] > 0 || pl[_is_maid] > 0 || pl[_is_awake] > 0, battle.OpeneyesEvaCriticalMulRate},
            {pl[_is_leadership] > 0 || pl[_is_leadership_beta] > 0, battle.LeadershipEvaCriticalMulRate},
            {pl._is_blue_breath, battle.BlueBreathEvaCriticalMulRate},
            {pl[_is_ambush] > 0 || pl[_is_semester] > 0, battle.AmbushCriticalEvaMulRate},
            {pl._is_black_shield > 0 || pl._is_refusion > 0, battle.BlackShieldEvaCriticalMulRate},
            {pl[_is_rindo_eva_up], battle.RindoOriginalPanelCriticalEvaMulRate},
            {pl._is_trance, battle.TranceEvaMulRate},
            {pl.IsPowerUpStatusUp(), StepOf(step, battle.StepTranceEvaMulRate_Step1, battle.StepTranceEvaMulRate_Step2,
                                            battle.StepTranceEvaMulRate_Step3)},
            {pl._is_enjoy_more_level, StepOf(step, battle.StepTrance2EvaMulRate_Step1,
                                             battle.StepTrance2EvaMulRate_Step2, battle.StepTrance2EvaMulRate_Step3)},
            {pl._is_chocola_level,
             StepOf(pl._chocola_level, battle.ChocolaEvaCriticalMulRate_Step1, battle.ChocolaEvaCriticalMulRate_Step2,
                    battle.ChocolaEvaCriticalMulRate_Step3)},
            {pl[_is_mode_switch], battle.ModeSwitchEvaMulRate},
        });
    // Multiplies and rounds up at once, like Raised. It has to run before the additions further
    // down: at a factor of 1.5, a chance of 20 with 10 points to come ends at 40, but would end at
    // 45 if the points were added first.
    const auto raise = [&](float factor) { chance = std::ceil(chance * factor); };
    FromParty(raise, [&](const PlayerParam& member) {
        // The three kinds count as one for a member, so having two of them gives no second factor.
        const bool whiteout = member._is_whiteout > 0 || member._is_whiteout_sigma > 0 || member._is_whiteout_beta > 0;
        return Rows({Rate(whiteout, static_cast<float>(battle.WhiteoutEvaMulRate)).Each()});
    });

    // The C levels and the C table stand here where GetCritical uses those of A. The rates are
    // again points that lose their fraction.
    const Rate cartridge(pl._is_passive_special_cartridge, SERIES(battle.CartridgeC_EvaRate, pl._is_water_gun),
                         pl._is_cartridge_c_level);
    const Rate sosuiken(pl._is_passive_sosuiken, SERIES(battle.CartridgeC_EvaRate, pl._matsurika_level),
                        pl._is_sosuiken_c_level);
    // Both are shares, scaled and rounded up one by one below, just as Percents would do: 0.021
    // adds 3. Enrei gives the same amount to the critical chance.
    const Rate searcher(pl.IsSearcherBit(), battle.SearcherBitAddEvaRate),
        enrei(pl._is_enrei_level, skill.EnreiEvaCriticalAddRate);
    // The sniper judge row needs the passive and the sniper state together. The tenjiku row is
    // doubled before it is rounded, so a share of 0.012 gives 3 and not 4.
    chance +=
        BothPercents(pl, base) + std::trunc(cartridge.rate) + std::trunc(sosuiken.rate) +
        std::ceil(searcher.rate * 100) + std::ceil(enrei.rate * 100) +
        Percents({
            {pl._is_passive_sniperjudge && pl.IsKoeinosniper(), skill.SniperJudgeEvaCriticalAddRate},
            {pl._is_meieinoken, skill.MeieinokenAddEvaRate},
            {pl._is_astral_eye, skill2.AstralEyeEvaAddRate},
            Rate(pl.IsTenjikuSan(), skill2.TenjikuSanEvaAddRate, pl._ren_series_a_level).Times({pl._is_tenjiku_yon, 2}),
            {pl.IsSaebaSeiritsu(), skill2.TenritsuSeiritsuAddEvaRate, pl._ayame_series_a_level},
        });
    // Comes last, as a rounding step after it would swallow the fractions of the party's gifts.
    AddFromParty(chance, pl);
    return chance;
}

// Gives a rate and not percent points: nothing here is multiplied by 100 or rounded. It starts
// from the agent's own rate and adds to it, so 1.5 with shares of 0.2 and 0.1 comes to 1.8.
float GetCriticalDmg(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Apart from tension, these states also raise the chance in GetCritical, under the same
    // conditions and camps but with rates of their own, save for hitension, which shares its list.
    // A changed condition usually has to be changed in both places.
    float rate =
        Sum(pl._critical_dmg_mul_rate,
            {
                {pl._is_tension_level, battle.TensionLevelCriticalDmgMulRate},
                {pl._is_guide_medium_a, In(pl, AGENT_CAMP::DEVELO) ? skill.GuideMediumAAddCriticalDmgRate_MatchCamp
                                                                   : skill.GuideMediumAAddCriticalDmgRate},
                {pl._is_guide_medium_d, skill2.GuideMediumAAddCriticalDmgRate},
                {pl._is_hitension_level, Hitension(pl)},
                {pl._is_gouken_totsugeki, skill.GoukenCAddCriticalDmgRate, pl._gouken_totsugeki_lv},
                {pl.IsKoeinosniper(), skill.KoeinosniperModeAddCriticalDmgRate, pl._kagenuisetsuna_level},
                {pl._is_legio_rat_a, In(pl, AGENT_CAMP::FORCE) ? skill.GuideMediumAAddCriticalDmgRate_MatchCamp
                                                               : skill.GuideMediumAAddCriticalDmgRate},
                Rate(pl._is_passive_crocus_a_1, SERIES(skill.ZankyoAddCriticalDmgRate, pl._crocus_series_a_level),
                     pl._is_zankyo)
                    .Times({pl._is_jagan_a, 2}),
                {pl._is_toritsu_a, In(pl, AGENT_CAMP::DUFFBULK) ? skill.ToritsuAAddCriticalDmgRate_MatchCamp
                                                                : skill.ToritsuAAddCriticalDmgRate},
                Rate(pl.IsTenjikuNi(), skill2.TenjikuNiCriticalDmgRate, pl._ren_series_a_level)
                    .Times({pl._is_tenjiku_yon, 2}),
                Rate(pl._is_tenkaku, skill2.TenkakuAddCriticalDmgRate, pl._celery_series_a_level)
                    .Times(static_cast<float>(pl._is_tenkaku))
                    .Times({pl._is_tengan_b, skill2.TenganBBuffMulRate}),
                {pl._is_fegh_core, skill2.FeghCoreCriticalDmgRate},
            });
    // Adds the plain share, unlike the lambda of the same name in GetCritical, which scales by
    // 100. The two can't be swapped.
    const auto add_up = [&](float add) { rate += add; };
    FromParty(add_up, [&](const PlayerParam& member) {
        const int series = member._kerbala_series_a_level;
        // The same split between giver and receiver as for the chance: zankyo is read from the
        // member, tokkan from `pl` with the member's series.
        return Rows({
            {pl._is_jagan_c > 0 && member._is_passive_crocus_a_1,
             SERIES(skill.ZankyoAddCriticalDmgRate, member._crocus_series_a_level), member._is_zankyo},
            {pl._is_tokkan,
             In(pl, AGENT_CAMP::DUFFBULK) ? SERIES_MATCH_CAMP(skill.SeraphicBAddCriticalDmgRate, series)
                                          : SERIES(skill.SeraphicBAddCriticalDmgRate, series),
             pl._tokkan_level},
        });
    });
    return rate;
}

}  // namespace zel
