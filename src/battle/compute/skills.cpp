// Skills: may they be used, and what using them costs.
#include "app/services/event_counter.h"
#include "battle/compute/computer.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"

namespace zel {

// In tag mode the skill is the same whoever acts; otherwise it depends on the current agent.
SKILL_ID BattleComputer::currentExSkill() const {
    return m_BtlSetting->IsBattleModeTag() ? BattleDef::GetTagExSkill() : AgentDef::GetExSkill(m_PlParam->_agent_id);
}

// The second condition is asked only when the first holds, so CONDITION_NG hides CONDITION_NG_2.
BTL_SKILL_ABLE BattleComputer::ableOf(const PlayerParam& pl, SKILL_ID id) const {
    return !isAbleInvokeSkill(pl, id)    ? BTL_SKILL_ABLE::CONDITION_NG
           : !isAbleInvokeSkill2(pl, id) ? BTL_SKILL_ABLE::CONDITION_NG_2
                                         : BTL_SKILL_ABLE::INVOKE_OK;
}

// Asks by id, without a slot, so lock and rest turns play no part; the overload with an index
// checks those.
BTL_SKILL_ABLE BattleComputer::IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, SKILL_ID skill_id) const {
    if (!agent->IsReadyAttack(true) || agent->IsSkillDisable()) return BTL_SKILL_ABLE::NO_ACTION;
    return ableOf(*agent, skill_id);
}

// The first obstacle found is the one reported: a slot both locked and resting gives LOCK_TURN.
// The index is not checked and must be one of the agent's slots.
BTL_SKILL_ABLE BattleComputer::IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) {
    const auto slot = static_cast<std::size_t>(skill_idx);
    if (!agent->IsReadyAttack(true) || agent->IsSkillDisable()) return BTL_SKILL_ABLE::NO_ACTION;
    if (agent->_skill_lock_turns[slot] != 0) return BTL_SKILL_ABLE::LOCK_TURN;
    if (agent->_skill_rest_turns[slot] != 0) return BTL_SKILL_ABLE::REST_TURN;
    return ableOf(*agent, SKILL_ID{agent->_skills[slot]});
}

// Goes by the ex skill already gained, not by how full the energy gauge is.
BTL_SKILL_ABLE BattleComputer::IsAbleInvokeExSkill() {
    return m_PlParam->_has_ex_skill ? ableOf(*m_PlParam, currentExSkill()) : BTL_SKILL_ABLE::GAUGE_SHORTAGE;
}

// Chooses one set of three levels; where both passives are set, the first test wins.
std::array<int, 3> BattleComputer::LevelsOf(const PlayerParam& pl) {
    if (pl._is_passive_jetzmk2)
        return {pl._is_whister_shot_level, pl._is_blaster_nozzle_level, pl._is_output_adjust_level};
    if (pl._is_passive_syueidanso)
        return {pl._is_bellerophon_suppression_level, pl._is_bellerophon_destroy_level,
                pl._is_bellerophon_output_level};
    return {pl._is_babel_adjust_a_level, pl._is_babel_adjust_b_level, pl._is_babel_adjust_c_level};
}

SKILL_ID BattleComputer::InvokePlSkill(int skill_idx, int sub_skill_idx) {
    const auto slot = static_cast<std::size_t>(skill_idx);
    SKILL_ID skill{m_PlParam->_skills[slot]};
    if (SkillDef::IsSelectSubSkill(skill)) skill = SkillDef::GetSubSkillList(skill)[sub_skill_idx];
    m_IsPlSkillBlockCheckFailed = false;
    // The rest starts before the skill runs, so whatever the skill itself does to rest turns is
    // not overwritten.
    m_PlParam->_skill_rest_turns[slot] = m_PlParam->_skill_require_turns[slot];
    InvokePlSkill(m_PlParam, skill);
    ++m_BtlSetting->m_ActualParam._skill_use_count;
    return skill;
}

SKILL_ID BattleComputer::InvokePlExSkill() {
    const SKILL_ID id = currentExSkill();
    m_PlParam->_has_ex_skill = false;
    addSkillUpLevel();
    // addSkillUpLevel leaves the surplus in the gauge, or all of it when level gains are stopped.
    // Emptying must therefore come after it: 130 of 120 leaves 10 there and 0 here.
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
    // Set last, because InvokePlSkill puts it back to false.
    m_IsFollowUp = true;
    return sub;
}

// What a skill does to the board comes first; the rest works on the panels that it requests.
void BattleComputer::InvokePlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) {
    // Kept for DoComputePlSkill, which carries out the second half without being told the skill
    // again.
    m_InvokedPlSkillID = id;
    m_IsFollowUp = false;
    EventCounter::Get().CrashReportCustomLog(fmt::format("InvokePlSkill,{}", EnumText(id)));
    changeBoard(*agent, id);
}

// `frame` is an index into m_MemberPlParams, so the user is looked up there and not taken from
// m_PlParam.
void BattleComputer::DoComputePlSkill(int frame) {
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    shown._PlSkillUseFrame = frame;
    const Ptr<PlayerParam> user = m_BtlSetting->m_MemberPlParams[frame];
    ExecPlSkill(user, m_InvokedPlSkillID);
    // Only known once ExecPlSkill has run: a skill that strikes ends the user's invisibility, one
    // that doesn't leaves it.
    if (shown._IsAttackToEnemy) user->_is_invisible = 0;
    const bool ex = m_InvokedPlSkillID == currentExSkill();
    ++(ex ? m_BtlSetting->m_ScoreParam._use_ex_skill : m_BtlSetting->m_ScoreParam._use_skill);
    ++(ex ? m_BtlSetting->m_ActualParam._use_ex_skill_count : m_BtlSetting->m_ActualParam._use_skill_count);
}

}  // namespace zel
