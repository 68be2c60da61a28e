// Skills: may they be used, what do they do to the board at once, and what follows.
#include "app/util/random.h"
#include "battle/agent/attack.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/battle_def.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_skills.h"
#include "engine/base/log.h"

namespace zel {

using KIND = BTL_ICON_KIND;

// ---- Usability ------------------------------------------------------------------------------------------------------

// Is there anything for it to work on?
bool BattleComputer::isAbleInvokeSkill(SKILL_ID id) const {
    BattleIconManager& board = *m_IconManager;
    switch (id) {
        case SKILL_ID::NIMBREL_BURST:
            return board.GetIconNum(KIND::ENEMY) > 0 || m_EmManager->IsExistBigBoss();
        case SKILL_ID::MISSILE:
        case SKILL_ID::PARALYZE_GUS:
        case SKILL_ID::PROTECTION:
        case SKILL_ID::LIMIT_BREAK:
            return board.GetIconNum(KIND::ENEMY) > 0;
        case SKILL_ID::TOXIC_GAS:
            return !board.GetEnemyIconListTargetDeath().empty();
        case SKILL_ID::GUN_REPLACE:
            return !board.GetReplaceIconList(KIND::ATTACK).empty();
        case SKILL_ID::QUICK_REPAIR:
            return !board.GetQuickIconList(KIND::REPAIR).empty();
        case SKILL_ID::QUICK_ENERGY:
            return !board.GetQuickIconList(KIND::ENERGY).empty();
        case SKILL_ID::QUICK_HEART:
            return !board.GetQuickIconList(KIND::HERB).empty();
        default:
            return !IsExSkill(id) || board.GetIconNum(KIND::ENEMY) > 0;
    }
}

BTL_SKILL_ABLE BattleComputer::IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) {
    const auto slot = static_cast<std::size_t>(skill_idx);
    if (!agent->IsReadyAttack(true) || agent->IsSkillDisable()) return BTL_SKILL_ABLE::NO_ACTION;
    if (agent->_skill_lock_turns[slot] != 0) return BTL_SKILL_ABLE::LOCK_TURN;
    if (agent->_skill_rest_turns[slot] != 0) return BTL_SKILL_ABLE::REST_TURN;
    return isAbleInvokeSkill(SKILL_ID{agent->_skills[slot]}) ? BTL_SKILL_ABLE::INVOKE_OK : BTL_SKILL_ABLE::CONDITION_NG;
}

SKILL_ID BattleComputer::currentExSkill() const {
    return m_BtlSetting->IsBattleModeTag() ? BattleDef::GetTagExSkill() : AgentDef::GetExSkill(m_PlParam->_agent_id);
}

BTL_SKILL_ABLE BattleComputer::IsAbleInvokeExSkill() {
    if (!m_PlParam->_has_ex_skill) return BTL_SKILL_ABLE::GAUGE_SHORTAGE;
    return isAbleInvokeSkill(currentExSkill()) ? BTL_SKILL_ABLE::INVOKE_OK : BTL_SKILL_ABLE::CONDITION_NG;
}

// ---- Invocation -----------------------------------------------------------------------------------------------------

SKILL_ID BattleComputer::InvokePlSkill(int skill_idx, int sub_skill_idx) {
    const auto slot = static_cast<std::size_t>(skill_idx);
    SKILL_ID skill{m_PlParam->_skills[slot]};
    if (SkillDef::IsSelectSubSkill(skill))
        skill = SkillDef::GetSubSkillList(skill)[static_cast<std::size_t>(sub_skill_idx)];
    m_IsPlSkillBlockCheckFailed = false;
    m_PlParam->_skill_rest_turns[slot] = m_PlParam->_skill_require_turns[slot];
    InvokePlSkill(m_PlParam, skill);
    ++m_BtlSetting->m_ActualParam._skill_use_count;
    return skill;
}

SKILL_ID BattleComputer::InvokePlExSkill() {
    const SKILL_ID id = currentExSkill();
    m_PlParam->_has_ex_skill = false;
    addSkillUpLevel();
    m_PlParam->_energy_num = 0;
    m_IsPlSkillBlockCheckFailed = false;
    InvokePlSkill(m_PlParam, id);
    return id;
}

SKILL_ID BattleComputer::InvokePlExSkillSubEffect() {
    const SKILL_ID sub = SkillDef::GetExSkillSubEffect(currentExSkill());
    if (sub == SKILL_ID::NONE) return sub;
    m_IsPlSkillBlockCheckFailed = false;
    InvokePlSkill(m_PlParam, sub);
    return sub;
}

// What a skill does to the board comes first; the rest works on the panels that it requests.
void BattleComputer::InvokePlSkill(const Ptr<PlayerParam>& /*agent*/, SKILL_ID id) {
    m_InvokedPlSkillID = id;
    LogInfo("InvokePlSkill,{}", EnumText(id));
    BattleIconManager& board = *m_IconManager;
    const BattleCmnParam& battle = *Params::Battle();
    const auto request = [&](const IconList& list) {
        RequestFlush(list);
        board.SetIconListNeutral(false, list);
    };
    switch (id) {
        case SKILL_ID::SHUFFLE:
            m_IsPlSkillBlockCheckFailed = !board.ShuffleAllWithBlockCheck();
            return board.SetAllIconNeutral(false);
        case SKILL_ID::GUN_REPLACE:
            m_IsPlSkillBlockCheckFailed = !board.ReplaceIconListWithBlockCheck(
                KIND::ATTACK, KIND::HERB, false, battle.GunReplaceApplyNum_Min, battle.GunReplaceApplyNum_Max);
            return board.SetIconListNeutral(false, *board.m_ReplacedIconList);
        case SKILL_ID::HEART_REPLACE:
            m_IsPlSkillBlockCheckFailed = !board.ReplaceIconListWithBlockCheck(
                KIND::HERB, KIND::ATTACK, false, battle.HeartReplaceApplyNum_Min, battle.HeartReplaceApplyNum_Max);
            return board.SetIconListNeutral(false, *board.m_ReplacedIconList);
        case SKILL_ID::QUICK_REPAIR:
            return request(board.GetQuickIconList(KIND::REPAIR));
        case SKILL_ID::QUICK_ENERGY:
            return request(board.GetQuickIconList(KIND::ENERGY));
        case SKILL_ID::QUICK_HEART:
            return request(board.GetQuickIconList(KIND::HERB));
        case SKILL_ID::THUNDER_BOLT:
            return request(board.GetRandomIconListWithoutBoss(battle.ThunderboltFlushPanelNum));
        default:
            return request(board.GetIconList(KIND::ENEMY));
    }
}

// ---- Effects --------------------------------------------------------------------------------------------------------

bool BattleComputer::IsExSkill(SKILL_ID id) { return EnumText(id).starts_with("EX_"); }

// The targets are the enemies of the request.
void BattleComputer::strikeRequested(const Ptr<PlayerParam>& agent, const TraceAttackRates& rates,
                                     const BattleAttackOption& option) {
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (icon->m_Enemy && !icon->m_Enemy->IsDie()) strike(icon, {{agent, rates}}, option, true);
    setComputePlResult();
    PfParam()._IsAttackToEnemy = true;
}

// Panels go, and small enemies with them; only the panels count.
void BattleComputer::clearRequested() {
    const SO_IconGetScoreBaseParam& worth = Params::Battle()->IconGetScoreBaseParam;
    const int scores[] = {worth._score_atk, worth._score_energy, worth._score_repair, worth._score_herb, 0};
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        if (icon->IsEnemy() && icon->m_Enemy && icon->m_Enemy->IsBoss()) continue;
        m_TotalAddScore += scores[static_cast<std::size_t>(icon->m_Kind)];
        m_FlushFinalList->push_back(icon);
        m_PlParam->AddKindGetStock(icon->m_Kind, 1);
    }
    setComputePlResult();
    PfParam()._IsAttackToEnemy = true;
}

void BattleComputer::procComputeParalyzeGas() {
    for (const Ptr<Enemy>& em : m_EmManager->m_EmList)
        if (em->_Icon && !em->_Icon->IsFreeze() && !em->IsAntiBio()) {
            em->SetParalysis(1);
            PfParam()._EmAffectedStatus.push_back({em->_Icon, ENEMY_CONDITION::PARALYSIS});
            PfParam()._EmAffectedStatus.back().is_hit = true;
        }
}

void BattleComputer::procComputeNimbrelBurst() {
    const BattleCmnParam& battle = *Params::Battle();
    List<Blow> blows;
    float more = 1;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        more += member->_ex_nimbrel_burst_add_dmg_rate +
                (member->IsOnceExSkillUp() ? member->_once_ex_skill_up_dmg_mul_rate : 0);
        member->_is_once_ex_skill_up = 0;
        if (!member->IsDie() && !member->IsAdirium() && !member->IsZombie()) blows.push_back({member, {}});
    }
    more *= (m_BtlSetting->m_NimbrelBurstAddDmgRate + 1) * battle.ChainBurst_AddBaseAtk;
    for (Blow& blow : blows) blow.rates = {more, 0};
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (icon->m_Enemy && !icon->m_Enemy->IsDie() && !blows.empty())
            strike(icon, blows, battle.AttackOption_ExSkill, true);
    setComputePlResult();
    PfParam()._IsAttackToEnemy = true;
}

// The agents' great skills. Those whose strength follows a state of their agent strike at the third rate.
void BattleComputer::procComputeExSkillDamage(const Ptr<PlayerParam>& agent, SKILL_ID id) {
    const BattleCmnParam& battle = *Params::Battle();
    PlayerParam& pl = *agent;
    const bool first = (id >= SKILL_ID::EX_1 && id <= SKILL_ID::EX_10) || id == SKILL_ID::EX_15;
    const float rate = static_cast<float>(first                  ? battle.ExSkill1_AddBaseAtk
                                          : id < SKILL_ID::EX_29 ? battle.ExSkill2_AddBaseAtk
                                                                 : battle.ExSkill3_AddBaseAtk);
    float mul = pl._ex_skill_dmg_mul_rate + (pl.IsOnceExSkillUp() ? pl._once_ex_skill_up_dmg_mul_rate : 0);
    if (pl.IsYellowCandy()) mul += battle.YellowCandyExDmgMulRate[static_cast<std::size_t>(pl._yellow_candy_level)];
    strikeRequested(agent, {(rate + pl._ex_skill_add_atk_rate) * mul, 0}, battle.AttackOption_ExSkill);
    pl._is_once_ex_skill_up = 0;

    switch (id) {
        case SKILL_ID::EX_5:
            return procComputeParalyzeGas();
        case SKILL_ID::EX_6:
            return procComputeOneCharge(pl, 2);
        case SKILL_ID::EX_7:
            return pl.SetDoping(true);
        case SKILL_ID::EX_9:
            pl._is_gold_apper_gun = 5;
            return;
        case SKILL_ID::EX_11:
            pl._is_gold_apper_energy = 5;
            return;
        case SKILL_ID::EX_12:
        case SKILL_ID::EX_20:
            pl._is_protection = 1;
            return;
        case SKILL_ID::EX_13:
            pl.AddDUR(pl.CalcDURRate(battle.RestoreRecoverDURRate));
            return pl.RepairBreak();
        case SKILL_ID::EX_14:
            return pl.SetFullStomach();
        case SKILL_ID::EX_18:
            for (const Ptr<Enemy>& em : m_EmManager->m_EmList) ++em->Param()._rest_atk_turn;
            return;
        case SKILL_ID::EX_19:
            return procComputeOneCharge(pl, 3);
        default:
            return;
    }
}

void BattleComputer::ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) {
    const BattleCmnParam& battle = *Params::Battle();
    PlayerParam& pl = *agent;
    switch (id) {
        case SKILL_ID::MISSILE:
            return strikeRequested(agent, {1, 1}, battle.AttackOption_Missile);
        case SKILL_ID::PARALYZE_GUS:
            return procComputeParalyzeGas();
        case SKILL_ID::QUICK_REPAIR:
        case SKILL_ID::QUICK_ENERGY:
        case SKILL_ID::QUICK_HEART:
            return flushRequested(battle.QuickGetRate);
        case SKILL_ID::THUNDER_BOLT:
            return clearRequested();
        case SKILL_ID::DOPING:
            PfParam()._TempSkillApplyList = m_IconManager->GetIconList(KIND::HERB);
            return pl.SetDoping(true);
        case SKILL_ID::PROTECTION:
            pl._is_protection = 1;
            return;
        case SKILL_ID::TOXIC_GAS:
            for (const Ptr<Enemy>& em : m_EmManager->GetEmListWithoutBoss()) {
                EnemyParam& param = em->Param();
                if (EnemyDef::IsPDmgInvalid(param, false)) continue;
                param._hp = std::max(param._hp / 2, 1);
                if (param._atk >= 2) param._atk = (param._atk + 1) / 2;
            }
            return;
        case SKILL_ID::LIMIT_BREAK:
            pl._is_limit_break = 1;
            return;
        case SKILL_ID::GREAT_WALL:
            pl._is_wall = battle.WallAvailableTurnNum;
            return;
        case SKILL_ID::NIMBREL_BURST:
            return procComputeNimbrelBurst();
        default:
            if (IsExSkill(id)) procComputeExSkillDamage(agent, id);
    }
}

void BattleComputer::DoComputePlSkill(int frame) {
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    shown._PlSkillUseFrame = frame;
    ExecPlSkill(m_BtlSetting->m_MemberPlParams[static_cast<std::size_t>(frame)], m_InvokedPlSkillID);
    const bool ex = m_InvokedPlSkillID == currentExSkill();
    ++(ex ? m_BtlSetting->m_ScoreParam._use_ex_skill : m_BtlSetting->m_ScoreParam._use_skill);
    ++(ex ? m_BtlSetting->m_ActualParam._use_ex_skill_count : m_BtlSetting->m_ActualParam._use_skill_count);
}

}  // namespace zel
