/*
 * Reckons what traced panels and a single attack are worth before the enemy cuts the damage.
 * GetTraceAttackRates folds the traced icons and the agent's states into one multiplier for its
 * own attack and one for its guns; GetFinalAttack then brings these together with the attack
 * value, the source's options and the enemy. GetPanelBonus, GetPanelWorth, Guarded and AddMarkHits
 * answer smaller questions on their own. The first three of these six read the hub's battle, so
 * its setting and enemy manager must stand before they are called. The enemy is not changed here:
 * results leave as return values, flags in result and entries in hits.
 */
#include "battle/compute/damage.h"

#include "app/util/rules.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/original_panels.h"
#include "battle/model/rules.h"
#include "battle/records/battle_rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"

namespace zel {

namespace {

// Both kinds lose half, in GunWorth as in GetPanelWorth, so a new halving panel needs adding only
// here.
bool Half(const BattleIcon& icon) { return icon.IsHalfPanel() || icon.IsAtpoisonPanel(); }

// The kind of panel is not enough: its effect must also belong to this agent. Gun claws and spears
// are in this test and in IsOwnGun, which lets one panel raise both the base and the arms rate.
bool IsOwnSword(const BattleIcon& icon, const PlayerParam& pl) {
    return (icon.IsSwordPanel() || icon.IsThrustPanel() || icon.IsHammerPanel() || icon.IsGunClawPanel() ||
            icon.IsSpearPanel()) &&
           AgentDef::IsSwordTypeAgent(icon.m_Effect, pl._agent_id);
}
bool IsOwnGun(const BattleIcon& icon, const PlayerParam& pl) {
    return (icon.IsAttackOriginalPanel() || icon.IsGunClawPanel() || icon.IsSpearPanel()) &&
           AgentDef::IsGunTypeMatchAgent(icon.m_Effect, pl._agent_id);
}

// A level outside 1 to 3 gives a row that is on with a rate of 0. In GunStates such a row still
// wins over those below it and adds nothing.
Rate ByStep(bool on, int level, float step1, float step2, float step3) {
    return {on, level == 1 ? step1 : level == 2 ? step2 : level == 3 ? step3 : 0};
}

// What the states of an agent add to each traced gun.
float GunStates(const PlayerParam& pl, int guns) {
    const BattleCmnParam& battle = *Params::Battle();
    const int level = pl.PowerUpStatusUpLevel();
    // The order of the rows is their rank. An agent in both limit break and trance gets the limit
    // break rate alone, so moving a row changes damage.
    const Rate rivals[] = {
        // the first one counts
        {pl._is_attachment, battle.AttachmentAtkMulRate},
        {pl._is_limit_break, battle.LimitBreakAtkMulRate},
        {pl._is_brave > 0 && guns >= battle.BraveGunPanelStartComboNum, battle.BraveAtkMulRate},
        {pl._is_power_heart, pl._power_heart_mul_rate},
        {pl._is_force_limit, battle.ForceLimitAtkMulRate},
        {pl._is_trance, battle.TranceAtkMulRate},
        ByStep(pl.IsPowerUpStatusUp(), level, battle.StepTranceAtkMulRate_Step1, battle.StepTranceAtkMulRate_Step2,
               battle.StepTranceAtkMulRate_Step3),
        ByStep(pl.IsPowerUpStatusUp2(), level, battle.StepTrance2AtkMulRate_Step1, battle.StepTrance2AtkMulRate_Step2,
               battle.StepTrance2AtkMulRate_Step3),
        {pl._is_victim, battle.VictimAtkMulRate},
        {pl._is_assault, battle.BurnupArmsAtkMulRate, pl._assault_level},
        {pl._is_santa_lv, battle.BurnupArmsAtkMulRate, pl._santa_level},
        {pl._is_sengan_level, battle.BurnupArmsAtkMulRate},
        {pl._is_sniper_level, battle.BurnupArmsAtkMulRate},
    };
    const Rate* const first =
        std::find_if(std::begin(rivals), std::end(rivals), [](const Rate& row) { return row.on; });
    // These come on top of whichever rival won, or of 0 if none did. The enemy count boost grows
    // with the field: 0.05 for each of four enemies makes 0.2.
    return Sum(first == std::end(rivals) ? 0 : first->rate,
               {{pl._is_altgear, battle.AltgearAtkMulRate},
                {pl._is_encourage, battle.EncourageAtkMulRate},
                {pl._is_cheer_up, battle.CheerUpAtkMulRate},
                {pl.IsEnemyCountAtkBoost(),
                 pl._enemy_count_atk_boost * static_cast<float>(Sys::Battle()->m_EnemyManager->m_EmList.Count())}});
}

float GunWorth(const BattleIcon& icon, const PlayerParam& pl) {
    // A plain gun is worth 1, and the traits below add up instead of excluding each other as they
    // do in GetPanelWorth. A panel both gold and half comes to 1 + 2 - 0.5 = 2.5.
    float worth = 1;
    if (icon.m_IsDoping) worth += BattleDef::ApplyDoping(1, icon.m_DopingType, icon.m_Kind);
    if (icon.IsGoldPanel()) worth += 2;
    if (icon.IsHighPanel()) worth += Params::Battle()->HighPanelEffectMulRate;
    if (Half(icon)) worth -= 0.5f;
    if (icon.IsPeatPanel()) worth -= 0.7f;
    // Throws away what was gathered above, so it has to stand after the additions. An own gun's
    // bonus is still added to the -1.
    if (icon.IsReversePanel()) worth = -1;
    return IsOwnGun(icon, pl) ? worth + BattleDef::GetOriginalGunBonus(icon, &pl) : worth;
}

}  // namespace

TraceAttackRates GetTraceAttackRates(const PlayerParam& pl, const IconList& traced) {
    TraceAttackRates rates;
    // Counted before the loop, as GunStates needs the length of the whole trace for its brave row.
    // Swords, blue and useless panels count too, though they may add nothing to the arms rate.
    const int guns = static_cast<int>(std::ranges::count_if(
        traced, [](const Ref<BattleIcon>& icon) { return icon->IsAttack() && !icon->IsDurabilityPanel(); }));
    const float states = GunStates(pl, guns);
    for (const Ref<BattleIcon>& icon : traced) {
        // Bombs are looked for before the attack test below, so that one of another kind is seen
        // as well. With several the last in the trace decides.
        if (icon->m_Effect == BTL_ICON_EFFECT::SPECIAL_BOMB) rates.bomb = &BattleIconComputeResult::_IsExplosive;
        if (icon->m_Effect == BTL_ICON_EFFECT::CHEERLYBELL_BOMB)
            rates.bomb = &BattleIconComputeResult::_IsCheerlyExplosive;
        if (!icon->IsAttack() || icon->IsDurabilityPanel()) continue;
        const bool sword = IsOwnSword(*icon, pl);
        if (sword) rates.base += BattleDef::GetOriginalSwordBonus(*icon, pl);
        // A pure sword ends here and feeds the base rate only. Gun claws and spears go on and are
        // reckoned as guns too.
        if (sword && !icon->IsGunClawPanel() && !icon->IsSpearPanel()) continue;
        if (icon->IsBluePanel() || icon->IsUselessPanel()) continue;
        // The states are added for each gun. Three plain guns with states of 0.5 make 3 * 1.5 =
        // 4.5.
        rates.arms += GunWorth(*icon, pl) + states;
        // The panel must come from this very agent's place in the set; the same panel of another
        // member does not count.
        if (icon->m_Effect == BTL_ICON_EFFECT::ORIGINAL_HEATHER && icon->m_AgentSetId == pl._set_id)
            rates.fixed_arms_weak = true;
    }
    if (!Sys::Battle()->Setting().IsBattleModeTag()) rates.arms *= GetPanelBonus(BTL_ICON_KIND::ATTACK);
    // Arms of 3 from three guns at a rate of 20 become 3 * 3 * 20 / 100 = 1.8, so a longer trace
    // suffers less. The floor of 0 matters when reversed panels have made the sum negative.
    if (pl.IsDull() && guns > 0)
        rates.arms = std::max(
            rates.arms * static_cast<float>(guns) * static_cast<float>(Params::Battle()->DullAtkDownRate) / 100, 0.0f);
    return rates;
}

// Works in three layers. First atk is multiplied by the traced rate, then skills, kinds and
// colours are summed into one factor, and at last a few rates follow one by one. The flag in
// result is set only on the way through, so the early returns leave it as it was.
int GetFinalAttack(const PlayerParam& pl, int atk, const TraceAttackRates& rates, const BattleAttackOption& option,
                   const Enemy& em, BattleIconComputeResult* result) {
    if ((option._is_arms && option._apply_only_base) || (!option._is_arms && option._apply_only_arms)) return 0;
    const int times = Up((option._is_arms ? rates.arms : rates.base) * static_cast<float>(atk));
    if (option._apply_fixed_dmg) return times;

    const BattleCmnParam& battle = *Params::Battle();
    const EnemyParam& param = em.Param();
    const BattleSetting& setting = Sys::Battle()->Setting();
    const bool tag = setting.IsBattleModeTag(), boss = em.IsBoss();
    const List<BIG_BOSS_TYPE>& kinds = param.BigBossTypeMulti();
    const auto type = static_cast<std::size_t>(param._type);

    // Here base is the option's attack and serves the bonus damage only; the main damage grows
    // from dealt. The two downs below therefore reach the bonus alone.
    float base = static_cast<float>(option._attack), dealt = static_cast<float>(times), mul = pl._atk_mul_rate;
    for (const Rate& down : {Rate(pl._is_attack_down, pl._attack_down_mul_rate),
                             Rate(pl._is_shock_resistance, battle.ShockResistancePlAtkDownRate)})
        if (down.on) base = static_cast<float>(Up(base * down.rate));

    // The source.
    const int ryukiju = !tag && pl._is_ryukiju > 0 ? pl._is_ryukiju_level : 0;
    if (option._is_arms) {
        mul = Sum(mul, {{pl.IsShellArmor(), pl._shell_armor_rate},
                        {em.IsTargetting(true), battle.TargettingArmsAddAtkRate},
                        {ryukiju > 0,
                         Pick(ryukiju - 1, battle.RyukijuAddArmsAtkRate_Lv1, battle.RyukijuAddArmsAtkRate_Lv2,
                              battle.RyukijuAddArmsAtkRate_Lv3),
                         ryukiju}});
        // These rates are centred on 1, so 1.2 adds 0.2 to the sum.
        if (option._apply_enemy_type_target_skill)
            mul += (boss ? pl._arms_boss_type_atk_mul_rate : pl._arms_nml_type_atk_mul_rate)[type] - 1;
        // Multiplies what stands in mul so far. The share of kinds and colours is added later and
        // escapes it.
        if (em.IsTypeProtecter() && !option._is_special_strong) mul *= battle.Protecter_ArmsAtkCalcMulRate;
    } else if (option._is_trace_attack) {
        // A traced blow of the agent itself is reckoned anew from atk, since its states add to the
        // rate and not to the product. With a base of 1.5, states of 0.5 and an atk of 100, dealt
        // is 200.
        const float own = Sum(rates.base, {{pl._is_syunko, battle.ShunkoAddBaseAtkRate, pl._use_ryukiju},
                                           {ryukiju > 0,
                                            Pick(ryukiju - 1, battle.RyukijuAddBaseAtkRate_Lv1,
                                                 battle.RyukijuAddBaseAtkRate_Lv2, battle.RyukijuAddBaseAtkRate_Lv3),
                                            ryukiju}});
        dealt = static_cast<float>(Up(own * static_cast<float>(atk)));
    }

    // What kind of creature it is.
    float kind_rate = 1;
    bool has_better = false;
    const Ptr<Enemy>& big_boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
    if (option._apply_enemy_type_target_skill && !option._fixed_big_boss_type_none &&
        !(tag && big_boss && big_boss->IsRaptureSp(4))) {
        const float most = NimbrelUtil::GetMaxRate(pl._big_type_atk_mul_rate, &kinds);
        // The agent's list may be shorter than the enemy's kinds, hence the test of the index
        // before it is read.
        const bool born_to = std::ranges::any_of(kinds, [&](BIG_BOSS_TYPE kind) {
            return static_cast<int>(kind) < pl._big_boss_adv_type.Count() &&
                   pl._big_boss_adv_type[static_cast<std::size_t>(kind)];
        });
        // Kept beyond this block, because the extra rates further down ask for it again. Without
        // it kind_rate stays 1 whatever the lists hold.
        has_better = born_to || IsAdvBigBoss(pl, kinds);
        if (has_better) kind_rate = born_to ? most : battle.PersonalSkillBigBossWeakAddAtkMulRate + most;
    }

    // What weakens it.
    if (pl._is_passive_bravery_light && pl.IsBootSearch()) kind_rate += pl._passive_bravery_light_param;
    // Scales only what lies above 1: at a factor of 0.5 a rate of 1.5 becomes 1.25. The marks
    // below are added afterwards and are not scaled.
    if (tag) kind_rate = (kind_rate - 1) * battle.BigBossTypeEnemyAdvAtkMulRate + 1;
    // A mark on the enemy helps just the agent whose id goes with it.
    const auto marked = [&](bool mark, int agent) { return mark && pl._agent_id == AGENT_ID{agent}; };
    kind_rate =
        Sum(kind_rate,
            {{marked(em.IsKanzashi(), 104), battle.KanzashiBaseAtkRate_Series, pl._passive_kanzashi_level_series},
             {marked(em.IsArk() && !tag, 122), battle.ArkBaseAtkRate, pl._is_aurora_level},
             {marked(em.IsMeirai(), 133), battle.MeiraiBaseAtkRate, pl._is_tenhon_meirai}});
    // The states that lower its defence are summed before they multiply: 0.2 and 0.1 make 1.3, not
    // 1.2 * 1.1.
    if (em.IsConditionDefBreak())
        kind_rate *= Sum(1.0f, {{em.IsDefBreak(), param._def_break_mul_rate},
                                {em.IsFrostbite(), battle.EnemyFrostbiteDefDownRate},
                                {em.IsEngoku(), battle.EnemyEngokuDefDownRate},
                                {em.IsSenritsu(), battle.SenritsuDefDownRate},
                                {em.IsFear() || em.IsMeihyo(), battle.EnemyFearEmAtkDownRate - 1}});
    if (pl._is_helper && !pl._is_friend && !pl._is_team) kind_rate *= 0.5f;

    // Types.
    float weak = 1;
    if (option._apply_weak) {
        const AGENT_TYPE as =
            rates.fixed_arms_weak && option._fixed_weak_type ? BattleDef::GetDisadvantageType(pl._type) : param._type;
        weak = IsAllAdvantage(pl) ? battle.AllAdvantageDmgMulRate : BattleDef::GetWeakDmgRate(pl._type, as, result);
        // Takes away the gain of a better colour but leaves the loss of a worse one. As weak
        // cannot pass 1 then, the bonuses that ask for it below fall away too.
        if (option._apply_weak_cut_only) weak = std::min(weak, 1.0f);
    }
    // Both rates centre on 1, so 1 is taken off before they join the sum. A mul of 1.2 with a kind
    // rate of 1.5 and a weak of 1.1 gives 1.2 + 1.65 - 1 = 1.85.
    mul += kind_rate * weak - 1;
    if (weak > 1) mul += pl._weakness_exploit_add_rate;
    if (result) result->_IsEmDmgWeakness |= weak > 1;
    float extra = 0;
    if (option._apply_high_type_skill && !option._fixed_big_boss_type_none) {
        extra = GetAdvBigBossAtkRate(pl, kinds, &option);
        if (has_better || weak > 1) extra += pl._full_weakness_exploit_add_rate;
        if (weak > 1) extra += pl._type_weakness_exploit_add_rate[type];
    }
    // Only a gain is raised by the break, and only a gain goes through the field's rates after it;
    // an extra of 0 or less is left alone.
    if (extra > 0 && em.IsBigBossTypeDefBreak()) extra *= param._big_boss_type_def_break_mul_rate + 1;
    if (extra > 0)
        extra *= em.GetAttrDefMulRate(CheckAntiBigBossTypeField(pl, &em), GetAntifieldAttackRate(pl, false),
                                      !option._is_trace_attack);

    int dmg = Up((mul + extra) * dealt);
    // Puts dmg back into an int at every step, so the order of the calls can change the result.
    const auto times_rate = [&](float rate) { dmg = Up(rate * static_cast<float>(dmg)); };
    times_rate(boss ? pl._sp_em_dmg_mul_rate : pl._em_dmg_mul_rate);
    if (option._is_bonus_damage) {
        float bonus = std::pow(base, battle.BonusDmgPow) / battle.BonusDmgCalc1 * battle.BonusDmgCalc2;
        bonus *= 1 + static_cast<float>(pl._bonus_dmg_rate) / 100;
        // Up to this limit the bonus counts in full, and what lies above is divided. A bonus of 30
        // with a limit of 20 and a divisor of 5 becomes 22.
        const float most = base * GetArmsBaseRate(pl);
        if (bonus > most) bonus = most + (bonus - most) / battle.BonusDmgCalcOverCorrect;
        // Added after the agent's enemy rates, which therefore spare it, but before rain and
        // immunity, which do not.
        dmg += Up(bonus * rates.arms);
    }
    if (option._apply_terrain && Sys::Battle()->m_Computer->m_StageTerrain == STAGE_TERRAIN::RAIN && !DefiesWeather(pl))
        times_rate(battle.TerrainAtkDmgMulRate_Rain);
    if (em.IsTypeImmunity()) {
        times_rate(battle.Immunity_DmgMulRate);
        if (option._is_special_rapid) times_rate(battle.Rapid_DmgMulRate + 1);
    }
    return dmg;
}

float GetPanelBonus(BTL_ICON_KIND kind) {
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Repair and herb share one list, and whatever is neither of these nor energy takes that of
    // the guns.
    const List<float>& rates = kind == BTL_ICON_KIND::ENERGY ? skill2.KajinAddEnergyPanelEffect
                               : kind == BTL_ICON_KIND::REPAIR || kind == BTL_ICON_KIND::HERB
                                   ? skill2.KajinAddRepairHeartPanelEffect
                                   : skill2.KajinAddGunPanelEffect;
    // Members add to each other rather than multiply: two living ones at 0.1 and 0.2 give 1.3.
    float bonus = 1;
    for (const Ptr<PlayerParam>& pl : Sys::Battle()->Setting().m_MemberPlParams)
        if (!pl->IsDie())
            bonus += Rate(pl->_is_kajin_level, rates)
                         .Times({pl->_is_hanatsuduri_b, skill2.HanatsuduriBKajinPanelEffectRate, pl->_hanatsuduri_b_lv})
                         .rate;
    return bonus;
}

// Starts from the plain value, adds doping and then one trait of the panel. With a base of 100 and
// nothing else a gold one gives 300, a half one 50 and a peat one 30.
float GetPanelWorth(const BattleIcon& icon, float base, bool is_dooping, std::optional<float> gathered) {
    if (icon.IsBluePanel() || icon.IsUselessPanel()) return 0;
    // The loss is the full base, whatever the doping or the share in gathered.
    if (icon.IsReversePanel()) return -base;
    float worth = base * gathered.value_or(1);
    // The agent's own state comes before the doping of the panel, and the two do not add up.
    if (is_dooping)
        worth += 2 * base;
    else if (icon.m_IsDoping)
        worth += BattleDef::ApplyDoping(base, icon.m_DopingType, icon.m_Kind);

    const bool choco =
        (icon.IsHerb() && icon.IsChocoOriginalPanel()) || (icon.IsRepair() && icon.IsKoranRepairOriginalPanel());
    const bool type_b = icon.m_SubEffect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_B;
    // Chocolate hearts add to all that a skill takes.
    const float own = icon.IsHerb() && gathered ? worth : base;
    // The first match alone counts, so a gold panel that is also half stays whole. The gains are
    // multiples of base: with a base of 100 and gathered at 0.5 gold gives 50 + 200. The halves
    // and peat instead shrink the worth with its doping.
    if (icon.IsGoldPanel())
        worth += 2 * base;
    else if (choco && type_b)
        worth += 2 * own;
    else if (icon.IsHighPanel())
        worth += Params::Battle()->HighPanelEffectMulRate * base;
    else if (choco && icon.m_SubEffect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_A)
        worth += 0.5f * own;
    else if (icon.IsDimitriEnergyOriginalPanel() && type_b)
        worth += 4 * base;
    else if (Half(icon))
        worth *= 0.5f;
    else if (icon.IsPeatPanel())
        worth *= 0.3f;
    return worth;
}

int Guarded(const PlayerParam& pl, int dmg, int attackers) {
    if (!pl._is_passive_eariy_dawn || attackers <= 0) return dmg;
    // The number of attackers is the index, and more of them than the list knows take its last
    // entry: six attackers and four entries read entry 3. The list must not be empty.
    const List<float>& cuts = Params::Skill()->EariyDawnHitDmgCutRate;
    return Up((1 - cuts[std::min(attackers, cuts.Count() - 1)]) * static_cast<float>(dmg));
}

// Appends to hits and leaves earlier entries, so a caller can go on with a list already begun. The
// order is that of the blows: kaiji, shoki, kenbaku, gekikara.
void AddMarkHits(const Enemy& em, List<int>& hits) {
    const BattleCmnParam& battle = *Params::Battle();
    const EnemyParam& param = em.Param();
    if (em.IsKaiji()) {
        const auto at = [&](const List<int>& list) { return ByLevel(list, param._kaiji_set_num); };
        const bool big = em.IsBoss() || em.IsBigBoss();
        const int dmg =
            param.CalcHPRate(static_cast<float>(at(big ? battle.KaijiShotBigBossHpRate : battle.KaijiShotEnemyHpRate)));
        // Kaiji takes a share of the enemy's HP, which would be huge on bosses, so they have a
        // cap. A share of 90000 under a cap of 50000 hits for 50000.
        hits.push_back(big ? std::min(dmg, at(battle.KaijiShotBigBossMaxDmg)) : dmg);
    }
    // A count of 3 and a dmg of 120 push 120 three times. The count must not be negative, as the
    // cast would make an enormous number of it.
    const auto marks = [&](bool on, int dmg, int count) {
        if (on) hits.insert(hits.end(), static_cast<std::size_t>(count), dmg);
    };
    marks(em.IsShoki(), param._shoki_dmg, param._shoki_count);
    marks(em.IsKenbaku(), param._kenbaku_dmg, param._kenbaku_count);
    marks(em.IsGekikara(), param._gekikara_dmg, param._gekikara_count);
}

}  // namespace zel
