/*
 * Drives a battle as a chain of turn states. What comes next is either a single reserved state or
 * the front of a queue, and Execute, called again and again, starts the queue from idle and lets
 * the current state move. OnCreate must have registered the states and SetUp must have fetched the
 * battle's parts before any of this works. The second half takes the player's wishes for skills:
 * each is checked against the moment and the computer's verdict, then left as flags and indices
 * for others to pick up.
 */
#include "battle/model/turn_manager.h"

#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/model/screen.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/turn.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleTurnState)
FIELDS(BattleTurnManager)

namespace {

// The states that have work to do, by name; some numbers lead to none. They stand in a folder above this one.
constexpr std::pair<BTL_TURN_STATE, const char*> kStates[] = {
    {BTL_TURN_STATE::IDLE, "State_BattleTurn_Idle"},
    {BTL_TURN_STATE::BTL_START, "State_BattleTurn_BtlStart"},
    {BTL_TURN_STATE::BTL_START_PLAYER_EFFECT, "State_BattleTurn_BtlStartPlayerEffect"},
    {BTL_TURN_STATE::PLAYER_TURN_CHECK, "State_BattleTurn_PlayerTurnCheck"},
    {BTL_TURN_STATE::PLAYER_TURN, "State_BattleTurn_PlayerTurn"},
    {BTL_TURN_STATE::PLAYER_ACTION_START, "State_BattleTurn_PlayerActionStart"},
    {BTL_TURN_STATE::CHECK_COMPUTE_COMBO_LIST, "State_BattleTurn_CheckComputeComboList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_REFLECT_FLUSH_LIST, "State_BattleTurn_CheckComputeReflectFlushList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_BOSS_EXT2_FLUSH_LIST, "State_BattleTurn_CheckComputeBossExt2FlushList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_PURSUE_LIST, "State_BattleTurn_CheckComputePursueList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_SKILL_PURSUE_LIST, "State_BattleTurn_CheckComputeSkillPursueList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_ROOM_FLUSH_LIST, "State_BattleTurn_CheckComputeRoomFlushList"},
    {BTL_TURN_STATE::CHECK_COMPUTE_BIGBOSS_REFLECTION_FLUSH_LIST,
     "State_BattleTurn_CheckComputeBigBossReflectionFlushList"},
    {BTL_TURN_STATE::PLAYER_ACTION_PERFORM, "State_BattleTurn_PlayerActionPerform"},
    {BTL_TURN_STATE::PLAYER_BIG_BOSS_ATTACK, "State_BattleTurn_PlayerBigBossAttack"},
    {BTL_TURN_STATE::PLAYER_BIG_BOSS_ATTACK_PURSUE, "State_BattleTurn_PlayerBigBossAttackPursue"},
    {BTL_TURN_STATE::PLAYER_BIG_BOSS_ENEMY_REFLECT, "State_BattleTurn_BigBossEnemyReflect"},
    {BTL_TURN_STATE::PLAYER_SKILL_INVOKE_START, "State_BattleTurn_PlayerSkillInvokeStart"},
    {BTL_TURN_STATE::PLAYER_SKILL_SUB_EFFECT_START, "State_BattleTurn_PlayerSkillSubEffectStart"},
    {BTL_TURN_STATE::CHECK_PLAYER_TRAP_TREAD, "State_BattleTurn_CheckPlayerTrapTread"},
    {BTL_TURN_STATE::CHECK_PLAYER_STATUS_UP_EVENT, "State_BattleTurn_CheckPlayerStatusUpEvent"},
    {BTL_TURN_STATE::PLAYER_UPGRADE_SELECT, "State_BattleTurn_PlayerUpgradeSelect"},
    {BTL_TURN_STATE::PLAYER_SKILLUP_SELECT, "State_BattleTurn_PlayerSkillUpSelect"},
    {BTL_TURN_STATE::ENEMY_TURN_CHECK, "State_BattleTurn_EnemyTurnCheck"},
    {BTL_TURN_STATE::ENEMY_ACTION_START, "State_BattleTurn_EnemyActionStart"},
    {BTL_TURN_STATE::BOSS_EXT1_ACTION_START, "State_BattleTurn_BossExt1ActionStart"},
    {BTL_TURN_STATE::BIG_BOSS_ACTION_START, "State_BattleTurn_BigBossActionStart"},
    {BTL_TURN_STATE::BIG_BOSS_SKILL_ACTION_START, "State_BattleTurn_BigBossSkillActionStart"},
    {BTL_TURN_STATE::BIG_BOSS_END_ACTION_START, "State_BattleTurn_BigBossEndActionStart"},
    {BTL_TURN_STATE::SUPPLY_AND_FLUSH_INIT_ALL, "State_BattleTurn_SupplyAndFlushInitAll"},
    {BTL_TURN_STATE::TURN_END_BEFORE, "State_BattleTurn_TurnEndBefore"},
    {BTL_TURN_STATE::TURN_END, "State_BattleTurn_TurnEnd"},
    {BTL_TURN_STATE::BOSS_APPEAR_PERFORM, "State_BattleTurn_BossAppearPerform"},
    {BTL_TURN_STATE::BIG_BOSS_APPEAR_PERFORM, "State_BattleTurn_BigBossAppearPerform"},
    {BTL_TURN_STATE::BIG_BOSS_STATE_CHANGE_PERFORM, "State_BattleTurn_BigBossStateChangePerform"},
    {BTL_TURN_STATE::BIG_BOSS_SP_STATE_CHANGE_PERFORM, "State_BattleTurn_BigBossSpStateChangePerform"},
    {BTL_TURN_STATE::BOSS_WIN_PERFORM, "State_BattleTurn_BossWinPerform"},
    {BTL_TURN_STATE::BATTLE_WIN_PERFORM, "State_BattleTurn_BattleWinPerform"},
    {BTL_TURN_STATE::QUEST_CLEAR_GO_OR_BACK_CONFIRM, "State_BattleTurn_QuestClearGoOrBackConfirm"},
    {BTL_TURN_STATE::FLOOR_CLEAR_GO_NEXT_PERFORM, "State_BattleTurn_FloorClearGoNextPerform"},
    {BTL_TURN_STATE::RESULT_CHECK, "State_BattleTurn_ResultCheck"},
    {BTL_TURN_STATE::CONTINUE, "State_BattleTurn_Continue"},
    {BTL_TURN_STATE::QUEST_RESULT_DISP, "State_BattleTurn_QuestResultDisp"},
    {BTL_TURN_STATE::CHANGE_AGENT, "State_BattleTurn_ChangeAgent"},
    {BTL_TURN_STATE::DISP_TUTORIAL_TERMS_WIN, "State_BattleTurn_DispTutorialTermsWin"},
    {BTL_TURN_STATE::DISP_TUTORIAL_EXTRA_INFO, "State_BattleTurn_DispTutorialExtraInfo"},
    {BTL_TURN_STATE::TUTORIAL_PROGRESS, "State_BattleTurn_TutorialProgress"},
};

}  // namespace

void BattleTurnManager::OnCreate() {
    for (const auto& [state, name] : kStates)
        if (const TypeInfo* type = TypeInfo::ByName(name)) m_Stater.Add(state, *type, this, false);
}

// The hub must already hold its setting, managers and computer, as they are read here. The setting
// is followed at once for the agents, so it can't be null.
void BattleTurnManager::SetUp() {
    const SysBattle& battle = *Sys::Battle();
    m_BtlSetting = battle.m_Setting;
    m_PlParam = m_BtlSetting->m_PlParam;
    m_MemberPlParams = m_BtlSetting->m_MemberPlParams;
    m_IconManager = battle.m_IconManager;
    m_EmManager = battle.m_EnemyManager;
    m_Computer = battle.m_Computer;
    m_Performer = battle.m_Performer;
    m_UI = battle.m_UIController;
    // Without a screen the combo checker keeps what it had.
    if (m_UI) m_ComboChecker = m_UI->m_ComboChecker;
    ClearSkillRequest();
    m_ReqInvokeMemberFrame = m_ReqInvokeSkillIdx = m_ReqInvokeSubSkillIdx = 0;
    // Empties the queue and the reservation, but doesn't leave the current state.
    ResetState();
}

void BattleTurnManager::Execute() {
    // Only the queue wakes an idle manager; a reservation alone is not looked at here.
    if (m_TurnState == BTL_TURN_STATE::IDLE && !m_TurnState_Queue.empty()) NextState();
    if (const auto state = m_Stater.CurrentState()) state->Move();
}

void BattleTurnManager::SetState(BTL_TURN_STATE state, int rno) {
    constexpr BTL_TURN_STATE kBegin = BTL_TURN_STATE::PLAYER_TURN_CHECK;
    // The second condition ends the recursion: if the player's turn isn't registered either,
    // falling back to it would never stop. The fallback also drops rno, which was meant for the
    // other state.
    if (!m_Stater.StateList().Get(state) && m_Stater.StateList().Get(kBegin)) {
        LogError("a turn has no state {}; the player's begins", EnumText(state));
        return SetState(kBegin);
    }
    m_TurnState = state;
    m_Stater.Change(state);
    // With -1 the entered state's number is left alone; any other value, 0 included, is set.
    if (rno == -1) return;
    // Comes after Change, so this number has the last word over one set on entering.
    if (const auto entered = m_Stater.StateList().Get(state)) static_cast<BattleTurnState&>(*entered).SetRno(rno);
}

// A reservation goes before the queue, and an exhausted queue leads to IDLE. With CONTINUE
// reserved and ENEMY_TURN_CHECK and TURN_END queued, four calls give CONTINUE, ENEMY_TURN_CHECK,
// TURN_END and IDLE.
void BattleTurnManager::NextState() {
    if (CheckReserveState()) return ReturnReserveState();
    if (m_TurnState_Queue.empty()) return SetState(BTL_TURN_STATE::IDLE);
    const BTL_TURN_STATE next = m_TurnState_Queue.front();
    // Taken off before the state is entered, so that states which it puts in front of the queue
    // aren't erased in its place.
    m_TurnState_Queue.erase(m_TurnState_Queue.begin());
    SetState(next);
}

// There is one place only, so a second reservation replaces the first.
void BattleTurnManager::SetReserveState(BTL_TURN_STATE state, int rno) {
    m_ReserveTurnState = state;
    m_ReserveTurnStateRno = rno;
}

void BattleTurnManager::ReturnReserveState() {
    const BTL_TURN_STATE state = m_ReserveTurnState;
    const int rno = m_ReserveTurnStateRno;
    // Both values are copied above because this overwrites them. It stands before SetState so that
    // a reservation made on entering the state survives.
    SetReserveState(BTL_TURN_STATE::IDLE, 0);
    SetState(state, rno);
}

void BattleTurnManager::ResetState() {
    m_TurnState_Queue.clear();
    SetReserveState(BTL_TURN_STATE::IDLE, 0);
}

void BattleTurnManager::AddTurnQueue(std::initializer_list<BTL_TURN_STATE> states) {
    m_TurnState_Queue.insert(m_TurnState_Queue.end(), states);
}
// The given states keep their order in front of those waiting: {A, B} before a queue of C gives A,
// B, C. Of two such calls, the later one's states run first.
void BattleTurnManager::AddTurnQueueInterrupt(std::initializer_list<BTL_TURN_STATE> states) {
    m_TurnState_Queue.insert(m_TurnState_Queue.begin(), states);
}

int BattleTurnManager::TurnStateRno() const {
    const auto state = m_Stater.CurrentState();
    // Also 0 when there is no current state, so 0 alone doesn't prove that one is running.
    return state ? static_cast<const BattleTurnState&>(*state).GetRno() : 0;
}

// ---- Skills that the player asks for --------------------------------------------------------------------------------

void BattleTurnManager::ClearSkillRequest() {
    // The indices stay as they are, since they mean something only while a flag is up.
    m_IsReqInvokeSkill = m_IsReqInvokeExSkill = m_IsReqInvokeTagSkill = false;
}

// Every kind of request raises m_IsReqInvokeSkill, so this one flag bars a second request of any
// kind until it is cleared.
bool BattleTurnManager::takesRequests() const { return m_UI->IsTraceFree() && !m_IsReqInvokeSkill; }
// The tutorial's state counts as the player's move too, so single skills and the ex skill can be
// asked for in it.
bool BattleTurnManager::isPlayersMove() const {
    return m_TurnState == BTL_TURN_STATE::PLAYER_TURN || m_TurnState == BTL_TURN_STATE::TUTORIAL_PROGRESS;
}

// Stricter than the checks below: it leaves the tutorial out, and doesn't ask the computer about
// any skill.
bool BattleTurnManager::IsAbleInvokeSkill() const {
    return m_TurnState == BTL_TURN_STATE::PLAYER_TURN && takesRequests();
}
bool BattleTurnManager::isAbleInvokeSkill(int skill_idx) const {
    return isPlayersMove() && takesRequests() &&
           m_Computer->IsAbleInvokeSkill(m_PlParam, skill_idx) == BTL_SKILL_ABLE::INVOKE_OK;
}
// With check_able false only the moment is judged, so a gauge that is too low doesn't matter.
bool BattleTurnManager::IsAbleInvokeExSkill(bool check_able) const {
    return isPlayersMove() && takesRequests() &&
           (!check_able || m_Computer->IsAbleInvokeExSkill() == BTL_SKILL_ABLE::INVOKE_OK);
}

void BattleTurnManager::RequestInvokeSkill(int skill_idx) {
    if (m_PlParam->IsSkillDisable() || !isAbleInvokeSkill(skill_idx)) return;
    m_ReqInvokeSkillIdx = skill_idx;
    m_IsReqInvokeSkill = true;
}

void BattleTurnManager::RequestInvokeExSkill() {
    // Raises the common flag along with its own, so that takesRequests sees this request as well.
    if (IsAbleInvokeExSkill(true)) m_IsReqInvokeSkill = m_IsReqInvokeExSkill = true;
}

// The frame is an index into m_MemberPlParams and must lie within it. The member is asked about
// its skill 0, and m_ReqInvokeSkillIdx stays untouched.
void BattleTurnManager::RequestInvokeTagSkill(int frame) {
    const Ptr<PlayerParam>& member = m_MemberPlParams[frame];
    if (member->IsSkillDisable() || m_Computer->IsAbleInvokeSkill(member, 0) != BTL_SKILL_ABLE::INVOKE_OK) return;
    m_ReqInvokeMemberFrame = frame;
    m_IsReqInvokeSkill = m_IsReqInvokeTagSkill = true;
}

// Replaces the list instead of adding to it, so events not yet handled are lost when this is
// called again.
void BattleTurnManager::CheckCreateStatusUpEvent() { m_ReqLvUpEventList = m_Computer->StatusUpEvents(); }

// Drops the enemies that have died since they were listed; the rest keep their order.
void BattleTurnManager::UpdateReqActBossList() {
    std::erase_if(m_ReqActBossExt1List, [](const Ptr<Enemy>& em) { return em->IsDie(); });
}

}  // namespace zel
