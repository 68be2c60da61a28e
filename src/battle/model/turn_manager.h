// The course of a battle: one state after the other. A state ends by naming its successor, or leaves that to the queue.
#pragma once

#include "app/frame/state_machine.h"
#include "data/defs/enums/turn.h"
#include "engine/object/component.h"

namespace zel {

enum class LVUP_EVENT : int;

class BattleIconManager;
class BattleRules;
class BattleScreen;
class BattleShow;
class BattleTurnManager;
class Enemy;
class EnemyManager;
class TraceComboChecker;
struct BattleSetting;
struct PlayerParam;

// Base of the states. They are components of the manager's object and live as long as it; m_Rno is the step of each.
class BattleTurnState : public State<BTL_TURN_STATE, BattleTurnManager> {
    COMPONENT(BattleTurnState, State<BTL_TURN_STATE, BattleTurnManager>)
    int m_Rno = 0;
    void SetRno(int rno) { m_Rno = rno; }
    int GetRno() const { return m_Rno; }
};

class BattleTurnManager : public Component {
    COMPONENT(BattleTurnManager, Component)

    Ptr<BattleSetting> m_BtlSetting;
    Ref<TraceComboChecker> m_ComboChecker;
    Ref<BattleIconManager> m_IconManager;
    Ref<EnemyManager> m_EmManager;
    Ref<BattleRules> m_Computer;
    Ref<BattleShow> m_Performer;
    Ref<BattleScreen> m_UI;
    Ptr<PlayerParam> m_PlParam;
    List<Ptr<PlayerParam>> m_MemberPlParams;
    List<Ptr<Enemy>> m_ReqActBossExt1List;  // bosses whose first extra action is due
    List<LVUP_EVENT> m_ReqLvUpEventList;

    // The skill that the player wants.
    bool m_IsReqInvokeSkill = false, m_IsReqInvokeExSkill = false, m_IsReqInvokeTagSkill = false;
    int m_ReqInvokeSkillIdx = 0, m_ReqInvokeSubSkillIdx = 0, m_ReqInvokeMemberFrame = 0;

    void SetUp();
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { m_PlParam = pl_param; }
    void Execute();  // every frame

    void SetState(BTL_TURN_STATE state, int rno = -1);  // -1: from its first step
    void NextState();                                   // the reserved one, else the next of the queue
    void SetReserveState(BTL_TURN_STATE state, int rno);
    void ReturnReserveState();
    bool CheckReserveState() const { return m_ReserveTurnState != BTL_TURN_STATE::IDLE; }
    void ResetState();  // forgets what was to come
    void AddTurnQueue(std::initializer_list<BTL_TURN_STATE> states);
    void AddTurnQueueInterrupt(std::initializer_list<BTL_TURN_STATE> states);  // before all others
    BTL_TURN_STATE TurnState() const { return m_TurnState; }
    int TurnStateRno() const;

    // The screen asks for skills; a request that can't be met now is dropped.
    bool IsAbleInvokeSkill() const;
    bool IsAbleInvokeExSkill(bool check_able) const;
    void RequestInvokeSkill(int skill_idx);
    void RequestInvokeExSkill();
    void RequestInvokeTagSkill(int frame);
    void ClearSkillRequest();

    // After a computation: what it raised, and who of the waiting bosses still lives.
    void CheckCreateStatusUpEvent();
    void UpdateReqActBossList();

  protected:
    void OnCreate() override;

  private:
    bool takesRequests() const;
    bool isPlayersMove() const;
    bool isAbleInvokeSkill(int skill_idx) const;

    StateMachine<BTL_TURN_STATE, BattleTurnManager> m_Stater;
    List<BTL_TURN_STATE> m_TurnState_Queue;
    BTL_TURN_STATE m_TurnState{}, m_ReserveTurnState{};
    int m_ReserveTurnStateRno = 0;
};

}  // namespace zel
