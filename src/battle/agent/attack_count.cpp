// How many attacks one is, and what the last of them do.
#include "app/util/random.h"
#include "battle/agent/attack.h"
#include "battle/agent/terms.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// Doesn't ask whether the skill is active; the callers do that first. The camp is a parameter
// because two kinds of skill share these counts: the guide mediums match DEVELO, and
// `_is_legio_rat_a` matches FORCE.
int GuideCount(const PlayerParam& pl, AGENT_CAMP camp) {
    const AgentSkillParams& skill = *Params::Skill();
    return In(pl, camp) ? skill.GuideMediumAAddAttckCount_MatchCamp : skill.GuideMediumAAddAttckCount;
}
int ToritsuCount(const PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    // Tests its own state and answers 0 without it, so callers can put the result into std::max
    // unasked.
    if (pl._is_toritsu_a <= 0) return 0;
    return In(pl, AGENT_CAMP::DUFFBULK) ? skill.ToritsuAAddAttckCount_MatchCamp : skill.ToritsuAAddAttckCount;
}

// Of skills that grant further attacks only the strongest counts. These do so in every case.
int CommonExtra(const PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    const BattleSetting& setting = Sys::Battle()->Setting();
    int most = 0;
    // The first grant may be assigned, as nothing stands before it. The later ones must go through
    // std::max, or an order attack worth 1 would replace the 2 of an agent from DUFFBULK.
    if (pl._is_eternal_eclipse_a > 0) most = In(pl, AGENT_CAMP::DUFFBULK) ? 2 : 1;
    // Three states in one condition: several at the same time still grant one attack.
    if (pl._is_order_attack > 0 || pl._is_totsugeki > 0 || pl._is_gouken_totsugeki > 0) most = std::max(most, 1);
    // What follows is lent by the moon to agents of EBONY alone. For others, and for those with
    // the diformanager passive, the result is settled here.
    if (pl._is_passive_diformanager || !In(pl, AGENT_CAMP::EBONY)) return most;
    const int moon = setting.StageTerrainLunaflarenopsisLevel();
    for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams) {
        // The member's own eclipse chooses the list, so two members can lend different counts
        // under the same moon.
        const List<int>& counts = member->_is_gekkahensei_b > 0 ? LATE_MOON(moon, AddAttackCount_MoonEclipse_MatchCamp)
                                                                : LATE_MOON(moon, AddAttackCount_MatchCamp);
        // The largest count wins and nothing is summed: members lending 1 and 2 give 2, not 3.
        most = std::max(most, Tally(CallsMoon(*member), counts, member->_getsuei_level).rate);
    }
    return most;
}

// Levels up to 3, including 0, give nothing, level 4 gives 1, and 5 or more give 2. As it is 0
// without the skill, its rows in GetAttackCount can have `true` as their condition.
int ByGrade(int level) { return std::clamp(level - 3, 0, 2); }

}  // namespace

// Finds the strongest grant without counting attacks. `is_random_max` leaves out the guide mediums
// and toritsu, so only the grants of CommonExtra remain, and `is_max_one` then turns the result
// into 0 or 1.
int GetMultipleAddAttackCount(const PlayerParam& pl, bool is_max_one, bool is_random_max) {
    int extra = CommonExtra(pl);
    if (!is_random_max) {
        if (pl._is_guide_medium_a > 0 || pl._is_guide_medium_d > 0)
            extra = std::max(extra, GuideCount(pl, AGENT_CAMP::DEVELO));
        extra = std::max(extra, ToritsuCount(pl));
    }
    return is_max_one ? std::min(extra, 1) : extra;
}

int GetAttackCount(const PlayerParam& pl, int add_count) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // One attack is there from the start, so an `add_count` of 0 means a single one.
    int count = add_count + 1;
    if (pl._is_multi_attack > 0) {
        const float twice = pl._multi_attack_rate_double, thrice = pl._multi_attack_rate_triple;
        // Chance decides only while no skill grants further attacks. With a grant of 1 or more the
        // roll is skipped and the branch below takes the best outcome that is possible.
        if (GetMultipleAddAttackCount(pl, false, false) < 1) {
            const auto percent = [](float rate) { return static_cast<int>(std::floor(rate * 100)); };
            // The weights stand for one, two and three attacks. Rates of 0.5 and 0.25 give 25, 50
            // and 25. Each percentage is floored by itself, so the sum can fall short of 100:
            // 0.125 and 0.125 give 75, 12 and 12. The two rates together must not exceed 1, or the
            // first weight becomes negative.
            const int weights[] = {100 - percent(twice + thrice), percent(twice), percent(thrice)};
            // Turns the position among the weights, which starts at 0, into a number of attacks
            // from 1 to 3. It sets `count` instead of adding to it.
            count = UniUtil::DevideRandom(weights) + 1;
        } else if (twice > 0 || thrice > 0) {
            // A chance of three attacks, however small, counts as certain here. If both rates are
            // 0, `count` stays as it was.
            count = thrice > 0 ? 3 : 2;
        }
    }

    // Stocks, each of which is an attack.
    for (const int stock :
         {pl._is_thief_level, pl._is_rendan_level, pl._is_bunkon, pl._is_r_cartridge, pl._is_feg, pl._is_enjin,
          pl._is_toritsu, pl._is_astral_eye, pl._is_mobile_plant, pl._is_baloon, pl._is_fegh_core})
        count += std::max(stock, 0);

    // These rows all add up. Several of them, such as jasmine, kokuenju, ayame, walkrod, elemental
    // balance and kuroba, read the same counts as GetNormalAttackTsuigekiRate, which uses them to
    // find the weaker attacks at the end. Changing a count in one place alone would make pursuits
    // fall on the wrong attacks. The rows with a charge time need it below 1.
    count = Sum(
        count,
        {
            {pl._is_passive_cointoss && pl.IsAbleArmorProtect(), 1},
            {pl._is_koku_yasha_active, skill.KokuYashaAddAttackCount, pl._is_koku_yasha_level},
            {pl._is_enrei_level, skill.EnreiAddAttackCount},
            {pl._is_elemental_master_level, skill.ElementalMasterAddAttackCount},
            {pl._is_passive_kokurei_koku, 1},
            {pl._is_sosuiken_a_level, skill.SosuikenATsuigekiAttackNum},
            {true, ByGrade(pl._is_kyuji_level)},
            {true, ByGrade(pl._is_babel_level)},
            {pl._is_izayoi_level, SERIES(skill.IzayoiAddAttackCount, pl._kochomadaragbasu_level)},
            {pl._is_kyoji_level, skill.KyojiAddAttackCount},
            {pl._is_passive_cover_big_shield && pl._is_passive_thunber_blit, 1},
            {pl._is_whister_shot_level > 0 && pl._is_liquid_charge_time < 1,
             SERIES(skill.WhisterShotAttackCount, pl._fullweapon_level), pl._is_whister_shot_level},
            {pl._is_absolute_god_level, skill.AbsoluteGodAddAttackCount},
            {pl._is_gent_level, skill.GentAddAttackCount},
            {pl._is_passive_miraiwoterasumichi, pl._miraiwoterasumichi_level},
            {pl._is_toushin_level, skill.ToushinAddAttackCount},
            {pl._is_passive_kokuiwomichibikumono, skill.KokuiwomichibikumonoAttackCount},
            {pl._is_koeinosniper_level, skill.KoeinosniperAddAttackCount},
            {pl._is_bellerophon_suppression_level > 0 && pl._is_magazine_charge_time < 1,
             SERIES(skill.WhisterShotAttackCount, pl._kagenuisetsuna_level), pl._is_bellerophon_suppression_level},
            {pl._is_bitter_robe_a, skill.BitterRobeAAddAttackCount, pl._chocotto_level},
            {pl._is_voltecdile_level, skill.VoltecdileAddAttackCount},
            {pl._is_shien_level, skill.ShienAddAttackCount},
            {pl._is_passive_agart_legion && pl._is_legio_rat > 0, pl._is_legio_rat},
            {pl._is_boukun_level, skill.BoukunAddAttackCount},
            {pl.IsMessanorengeki(), skill.MessanorengekiAddAttackCount},
            {pl._is_sousha_level, skill.SoushaAddAttackCount},
            {pl._is_shikibanshu_level, skill.ShikibanshuAddAttackCount},
            {pl._is_emplacement_level, skill.EmplacementAddAttackCount},
            {pl._is_babel_adjust_a_level > 0 && pl._is_babel_magazine_charge_time < 1,
             SERIES(skill.WhisterShotAttackCount, pl._mint_series_a_level), pl._is_babel_adjust_a_level},
            {pl._is_passive_special_cartridge, 3},
            {pl._is_pricilla_level, skill2.PricillaAddAttackCount},
            {pl._is_renka_level, skill2.RenkaAddAttackCount},
            {pl._is_passive_ren_a_1, skill2.KochoShunkouAddAttackCount},
            {pl._is_passive_celery_a_1, skill2.CeleryA1AddAttackCount},
            {pl._is_tenkaku, skill2.TenkakuAddAttackCount},
            {pl._is_wakuwaku_level, skill2.WakuwakuAddAttackCount},
            {pl._is_oboroduki_level, skill2.OborodukiAddAttackCount},
            {pl._is_kinkan_level, skill2.KinkanAddAttackCount},
            {pl._is_passive_marumero_a_1, skill2.MarumeroA1AddAttackCount},
            {pl._is_passive_jasmine_a_1, skill2.JasmineA1AddAttackCount},
            {pl._is_koso_level, skill2.KosoAddAttackCount},
            {pl._is_passive_kokuenju, skill.KokurenEnkaAddAttackCount},
            {pl._is_sayo_level, skill2.SayoAddAttackCount},
            {pl._is_passive_ayame_a_1,
             pl._is_saeba_active ? skill2.TenritsuHaritsuAddAttackCount : skill2.TenritsuSeiritsuAddAttackCount},
            {pl._is_goral_imperium_level, skill2.GoralImperiumAddAttackCount},
            {pl._is_somei_level, skill2.SomeiLevelAddAttackCount},
            {pl._is_passive_walkrod_b_1, skill2.WalkrodBAddAttackCount},
            {pl._is_passive_elemental_balance, skill.SeijinTsurugiNormalTsuigekiAttackNum, pl._hoshiboshinosekai_level},
            {pl._is_passive_kuroba_b_1, skill2.KurobaBAddAttackCount},
            {pl._is_meimyaku_a, skill2.MeimyakuAAddAttackCount},
            {pl._is_toumon_level, 1},
        });

    // From here on the strongest grant counts and not the sum. Grants of 1, 2 and 2 on top of a
    // `count` of 3 give 5 attacks. A new skill of this kind belongs in a std::max and not in the
    // table above.
    int extra = std::max(CommonExtra(pl), ToritsuCount(pl));
    if (pl._is_guide_medium_a > 0) extra = std::max(extra, GuideCount(pl, AGENT_CAMP::DEVELO));
    if (pl._is_guide_medium_d > 0) extra = std::max(extra, skill2.GuideMediumDAddAttackCount);
    if (pl._is_legio_rat_a > 0) extra = std::max(extra, GuideCount(pl, AGENT_CAMP::FORCE));
    return count + extra;
}

int GetNormalAttackTsuigekiRate(const PlayerParam& pl, int em_dmg, BattleIconComputeResult& ml_compute_result,
                                int attack_count, int attack_num) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    int number = 0;  // of the pursuit
    // Tells whether this attack is among the last `count` ones and, as a side effect, stores its
    // place among them in `number`. With 5 attacks and a `count` of 2, attack 3 gets 0 and attack
    // 4 gets 1, while attack 2 gets -1 and is no pursuit. It must run before `number` is used.
    const auto pursues = [&](int count) {
        return number = attack_num + count - attack_count, number >= 0 && number < count;
    };
    // Two of the branches below call this. In the others the effect and the sound stay as the
    // caller set them.
    const auto looks = [&](EFFECT_NO effect, SE_NAME sound) {
        ml_compute_result._AttackEffect = effect, ml_compute_result._AttackSE = sound;
    };

    // Starts switched off, and unless a branch replaces it the damage is returned unchanged.
    Rate share(false, 0);
    // The first skill that matches decides. If its pursuits don't reach this attack, the later
    // branches are still not tried, so the order of the branches is a ranking.
    if (pl._is_passive_jasmine_a_1) {
        // One more than the skill grants, so the attack before the granted ones is `number` 0.
        // With 2 granted and 3 attacks in all, every one of them is a pursuit, numbered 0 to 2.
        if (pursues(skill2.JasmineA1AddAttackCount + 1))
            share = Rate(true, SERIES(skill2.JasmineA1TsuigekiAtkRate, pl._jasmine_series_a_level), number)
                        .Plus({pl._is_kokurinju_a, skill2.KokurinjuAAddAtkRate, pl._jasmine_series_a_level});
    } else if (pl._is_passive_kokuenju) {
        if (pursues(skill.KokurenEnkaAddAttackCount + 1))
            share = {true, SERIES(skill.KokurenEnkaTsuigekiAtkRate, pl._yasha_eater_level), number};
    } else if (pl.IsSaebaHaritsu()) {
        if (pursues(skill2.TenritsuHaritsuAddAttackCount + 1))
            share = {true, SERIES(skill2.TenritsuHaritsuTsuigekiAtkRate, pl._ayame_series_a_level), number};
    } else if (pl.IsSaebaSeiritsu()) {
        if (pursues(skill2.TenritsuSeiritsuAddAttackCount + 1))
            share = {true, SERIES(skill2.TenritsuSeiritsuTsuigekiAtkRate, pl._ayame_series_a_level), number};
    } else if (pl._is_fegh_core > 0) {
        // The stock itself is the count, and GetAttackCount adds the same number of attacks for
        // it. The rate goes by the series level and not by `number`, so these pursuits are all
        // equally strong.
        if (pursues(pl._is_fegh_core)) {
            share = {true, skill2.FeghCoreTsuigekiAtkRate, pl._magnolia_series_b_level};
            looks(EFFECT_NO{1384}, SE_NAME::BATTLE_FEGH_CORE_ATTACK);
        }
    } else if (pl._is_passive_walkrod_b_1) {
        if (pursues(skill2.WalkrodBAddAttackCount))
            share = {true, skill2.WalkrodBTsuigekiAtkRate, pl._walkrod_series_b_level};
    } else if (pl._is_passive_elemental_balance) {
        const int level = pl._hoshiboshinosekai_level;
        // The count depends on the level here and comes from the list that GetAttackCount reads at
        // the same level.
        if (pursues(Tally(true, skill.SeijinTsurugiNormalTsuigekiAttackNum, level).rate)) {
            share = Rate(true, skill.SeijinTsurugiNormalTsuigekiAttackDmgRate, level)
                        .Plus({pl._is_five_element_tsurugi_level, skill.SeijinTsurugiNormalTsuigekiRenmaAddRate})
                        .Plus({pl._is_passive_bettsukyo, skill.SeijinTsurugiBettsukyoTsuigekiAddDmgRate});
            looks(EFFECT_NO{916}, SE_NAME::BATTLE_HINATA_TSURUGI);
        }
    } else if (pl._is_passive_kuroba_b_1) {
        const bool toumon = pl._is_toumon_level > 0;
        // `toumon` is a bool and adds 0 or 1, matching the one attack that GetAttackCount adds for
        // that level.
        if (pursues(skill2.KurobaBAddAttackCount + toumon)) {
            // With toumon the very last attack has a rate of its own. If the skill grants 2 and
            // there are 6 attacks, attacks 3 and 4 use the kuroba rates with `number` 0 and 1, and
            // attack 5 takes the toumon one.
            const bool last = toumon && attack_num + 1 == attack_count;
            share = last ? Rate(true, SERIES(skill2.MeimyakuAddTsuigekiDmgRate, pl._kuroba_series_b_level),
                                pl._is_toumon_level)
                         : Rate(true, SERIES(skill2.KurobaBTsuigekiAtkRate, pl._kuroba_series_b_level), number);
            share.Plus({pl._is_whitegrave, skill2.WhitegraveAddTsuigekiDmgRate});
        }
    }
    // Rounded down: a share of 0.5 of 999 damage is 499. Attacks that aren't pursuits skip the
    // multiplication altogether.
    return share.on ? static_cast<int>(std::floor(share.rate * static_cast<float>(em_dmg))) : em_dmg;
}

float GetAntifieldAttackRate(const PlayerParam& pl, bool is_critical) {
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Starts from the agent's own share and adds the skills to it. A critical hit adds a further
    // share and doesn't multiply.
    float rate = Sum(pl._antifield_attack_rate,
                     {
                         {is_critical, pl._critical_antifield_attack_rate},
                         {pl._is_gouken_retsuzin > 0 && pl._gouken_retsuzin_release, skill.GoukenBAntiFieldAttackRate,
                          pl._gouken_retsuzin_lv},
                         {pl._is_passive_sniperjudge && pl.IsKoeinosniper(), skill.SniperJudgeAntiFieldAttackRate},
                         {pl.IsPlagarium(), skill.PlagariumAntiFieldAttackRate, pl._end_declarer_level},
                         {pl._is_enran_level, skill.EnranAntiFieldAttackRate},
                         Rate(pl._is_passive_crocus_a_1,
                              SERIES(skill.ZankyoAddAntiFieldRate, pl._crocus_series_a_level), pl._is_zankyo)
                             .Times({pl._is_jagan_a, 2}),
                         {pl._is_toritsu_b, skill.ToritsuBAddAntiFieldRate, pl._toritsu_b_level},
                         Rate(pl._is_tenkaku, skill2.TenkakuAddAntiFieldRate, pl._celery_series_a_level)
                             .Times(static_cast<float>(pl._is_tenkaku))
                             .Times({pl._is_tengan_b, skill2.TenganBBuffMulRate}),
                         {pl._is_tenraikaku_b, skill2.TenraikakuBAddAntiFieldRate, pl._tenraikaku_b_level},
                     });
    const auto add_up = [&](float add) { rate += add; };
    // Both rows need a state of `pl`, and the member supplies the series level that picks the
    // rate. For goshin, camp and level are those of `pl`; for the crocus row, the level is the
    // member's.
    FromParty(add_up, [&](const PlayerParam& member) {
        const int series = member._kerbala_series_a_level;
        return Rows({
            {pl._is_jagan_c > 0 && member._is_passive_crocus_a_1,
             SERIES(skill.ZankyoAddAntiFieldRate, member._crocus_series_a_level), member._is_zankyo},
            {pl._is_goshin,
             In(pl, AGENT_CAMP::DUFFBULK) ? SERIES_MATCH_CAMP(skill.SeraphicCAddAntiFieldRate, series)
                                          : SERIES(skill.SeraphicCAddAntiFieldRate, series),
             pl._goshin_level},
        });
    });
    // A share can't pass the whole, so 0.75 + 0.5 ends at 1. The cap comes after the party's part,
    // since that could lift the sum over 1 again.
    return std::min(rate, 1.0f);
}

}  // namespace zel
