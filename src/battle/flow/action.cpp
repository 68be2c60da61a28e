// A traced line, from its computation to the last of its consequences.
#include "battle/agent/checks.h"
#include "battle/boss/boss.h"
#include "battle/flow/state.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/enemy_param.h"
#include "battle/records/turn_states.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"

namespace zel {

namespace {

// The three queued states wait while the computation is entered directly with to(). They get their
// turn when a later state of the chain calls NextState.
class State_BattleTurn_PlayerActionStart : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerActionStart, BattleFlowState)
    void step() override {
        Computer().m_ReqFlushOption = REQ_FLUSH_OPTION::DEFAULT;
        Computer().RequestFlush(m_Owner->m_ComboChecker->m_ComboList);
        m_Owner->AddTurnQueue({S::CHECK_PLAYER_TRAP_TREAD, S::CHECK_PLAYER_STATUS_UP_EVENT, S::ENEMY_TURN_CHECK});
        to(S::CHECK_COMPUTE_COMBO_LIST);
    }
};

class State_BattleTurn_CheckComputeComboList : public BattleFlowState {
    COMPONENT(State_BattleTurn_CheckComputeComboList, BattleFlowState)
    void step() override {
        // The step number rises before the case runs, so each call does one stage: compute,
        // refill, then choose what follows.
        switch (m_Rno++) {
            case 0:
                Computer().DoComputePl();
                performer().PrepareActorPlTrace();
                return settle();
            case 1:
                return refill();
            default:
                // Queued, not entered, as the agents' action has to be shown first. The pursuit is
                // queued by itself just when there is no plain attack, because the state of that
                // attack looks for a pursuit on its own.
                if (BossComputer().CheckBigBossPlAttack())
                    m_Owner->AddTurnQueueInterrupt({S::PLAYER_BIG_BOSS_ATTACK});
                else if (BossComputer().CheckBigBossPlPursue())
                    m_Owner->AddTurnQueueInterrupt({S::PLAYER_BIG_BOSS_ATTACK_PURSUE});
                return to(S::PLAYER_ACTION_PERFORM);
        }
    }
};

// What follows a flush by itself: each computes, refills, shows, and knows what comes then.
class FollowUpFlush : public BattleFlowState {
    COMPONENT(FollowUpFlush, BattleFlowState)

  protected:
    virtual bool compute() { return false; }  // false: there is nothing to do
    virtual void show() {}
    virtual void end() { m_Owner->NextState(); }

    // Both pursuits, the reflection and the room go through here before they compute, so that the
    // board's look and the flush asked for cover the same panels.
    void request(const IconList& targets) {
        board().SetIconListNeutral(false, targets);
        Computer().RequestFlush(targets);
    }
    enum Step { COMPUTE, REFILL, SHOW, END };
    void step() override {
        // The number rises before the hook is called, so an end() that sets m_Rno to COMPUTE
        // starts a new round. Were it raised afterwards, that round would begin at REFILL, with
        // nothing computed.
        switch (m_Rno++) {
            case COMPUTE:
                // Without work the state leaves at once, so refill, show and end are skipped.
                // Whatever has to happen in that case too can't stand in end().
                return compute() ? settle() : m_Owner->NextState();
            case REFILL:
                return refill();
            case SHOW:
                return show();
            case END:
                return end();
        }
    }
};

class State_BattleTurn_CheckComputePursueList : public FollowUpFlush {
    COMPONENT(State_BattleTurn_CheckComputePursueList, FollowUpFlush)

  protected:
    bool compute() override {
        const IconList targets = Computer().GetTargetByPursueIconList();
        // The targets are looked up before anything is requested, so an empty list leaves board
        // and computer without a flush.
        if (targets.empty()) return false;
        request(targets);
        Computer().DoComputePursue();
        return true;
    }
    void show() override {
        performer().PrepareActorPlPursue();
        play();
    }
    void end() override {
        board().SetAllIconNeutral(true);
        m_Owner->NextState();
    }
};

// A pursuit that a skill has set off. It keeps show() of the plain one and changes what is
// computed and where it leads, so a change to that show() reaches both.
class State_BattleTurn_CheckComputeSkillPursueList : public State_BattleTurn_CheckComputePursueList {
    COMPONENT(State_BattleTurn_CheckComputeSkillPursueList, State_BattleTurn_CheckComputePursueList)

  protected:
    bool compute() override {
        const IconList targets = Computer().GetTargetBySkillPursueIconList();
        if (targets.empty()) return false;
        request(targets);
        Computer().DoComputeSkillPursue();
        return true;
    }
    void end() override {
        board().SetAllIconNeutral(true);
        // Plain pursuit follows if it has targets, since the state that led here passes over it
        // whenever a skill's pursuit is waiting. With nobody alive it is dropped.
        if (nobodyLives() || Computer().m_TargetByPursueList.empty())
            m_Owner->NextState();
        else
            to(S::CHECK_COMPUTE_PURSUE_LIST);
    }
};

// Agents strike back at those who have just attacked them, one after the other.
class State_BattleTurn_CheckComputeReflectFlushList : public FollowUpFlush {
    COMPONENT(State_BattleTurn_CheckComputeReflectFlushList, FollowUpFlush)
    void Exit() override { m_CurrentPlParam = nullptr; }

  protected:
    // Takes one agent off the list and computes its strike alone. The list belongs to the computer
    // and is changed in place, so end() can tell from it whether another round is due.
    bool compute() override {
        auto& waiting = Computer().m_TargetByReflectionList;
        if (waiting.empty()) return false;
        // This is a copy, not a reference: the entry is erased on the next line, while its targets
        // are needed after that.
        const auto [member, targets] = waiting.front();
        waiting.erase(waiting.begin());
        // The first half of an entry is an index into m_MemberPlParams. The agent found there is
        // kept for show(), which runs some steps later.
        m_CurrentPlParam = m_Owner->m_MemberPlParams[member];
        request(targets);
        Computer().DoComputeReflection(m_CurrentPlParam);
        m_Owner->UpdateReqActBossList();
        return true;
    }
    void show() override { play(actOf(*m_CurrentPlParam)); }
    // A win goes first, then targets of a room, then the next agent in the list. With two agents
    // waiting, the first round leaves one entry, so m_Rno goes back to COMPUTE; the second leaves
    // none, and the state ends.
    void end() override {
        showGains();
        // Read before toWin is called, so that the choice below goes by the result as it stood
        // then, whatever toWin does to it.
        const bool was_boss = result()._IsKeyBossWin;
        if (toWin(END)) {
            if (was_boss) Computer().ResetReflection();
        } else if (!Computer().m_TargetByRoomList.empty()) {
            to(S::CHECK_COMPUTE_ROOM_FLUSH_LIST);
        } else if (Computer().m_TargetByReflectionList.empty()) {
            m_Owner->NextState();
        } else {
            m_Rno = COMPUTE;
        }
    }

  private:
    // Picks the show by the first test that fits, so the order decides for an agent with more than
    // one of these traits. The flag _is_koku_yasha_active is asked last and counts just for those
    // whom nothing above has claimed.
    static BTL_PFM_CLASS actOf(const PlayerParam& pl) {
        using A = BTL_PFM_CLASS;
        if (pl.IsNarukami() || pl.IsGokuen() || pl.IsHouden() || pl.IsKamaitachi() || pl.IsHakurou() ||
            pl.IsBackShoot() || pl.IsAllCounter() || pl.IsReturnShot() || pl.IsComeon() || pl.IsGeizanohane() ||
            pl.IsKochoHenei() || pl.IsSaebaSeiritsu())
            return A::ENEMY_REFLECT_FLUSH_NARUKAMI;
        if (pl.IsDokuke()) return A::ENEMY_REFLECT_FLUSH_DOKUKE;
        if (pl.IsKyokushihaku()) return A::ENEMY_REFLECT_FLUSH_KYOKUSHIHAKU;
        if (pl._agent_id == AGENT_ID{101} || pl.IsCounterGun() || pl.IsVictim() || pl.IsThkRevenge() ||
            IsPassiveCounter(pl, false))
            return A::ENEMY_REFLECT_FLUSH_GUN;
        if (pl.IsHermitage()) return A::ENEMY_REFLECT_FLUSH_HERMITAGE;
        if (IsYumeshazin(pl)) return A::ENEMY_REFLECT_FLUSH_YUMESHAZIN;
        if (pl.IsTenchigaeshi()) return A::ENEMY_REFLECT_FLUSH_TENCHIGAESHI;
        if (pl._agent_id == AGENT_ID{156}) return A::ENEMY_REFLECT_FLUSH_ATTACK;
        return pl._is_koku_yasha_active ? A::ENEMY_REFLECT_FLUSH_KOKUYASHA : A::ENEMY_REFLECT_FLUSH;
    }
    // Holds the agent from compute() to show(); Exit lets go of it.
    Ptr<PlayerParam> m_CurrentPlParam;
};

class State_BattleTurn_CheckComputeRoomFlushList : public FollowUpFlush {
    COMPONENT(State_BattleTurn_CheckComputeRoomFlushList, FollowUpFlush)
    void Enter() override {
        Super::Enter();
        const auto has_room = [](const Ptr<PlayerParam>& pl) { return !pl->IsDie() && pl->IsRoom(); };
        // If no living member has a room, the state jumps to its last step: nothing is requested
        // or computed, but gains and a possible win are still seen to. A fallen member's room
        // doesn't count.
        if (std::ranges::none_of(m_Owner->m_MemberPlParams, has_room)) m_Rno = END;
    }

  protected:
    bool compute() override {
        request(Computer().m_TargetByRoomList);
        Computer().DoComputeReflectionRoom();
        m_Owner->UpdateReqActBossList();
        return true;
    }
    void show() override { play(BTL_PFM_CLASS::ENEMY_REFLECT_FLUSH_ROOM); }
    void end() override {
        showGains();
        // Unlike the agents' strikes this has no further round, as the whole list was requested at
        // once.
        if (!toWin(END)) m_Owner->NextState();
    }
};

class State_BattleTurn_PlayerActionPerform : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerActionPerform, BattleFlowState)
    void step() override {
        // Three stages: the shots, what comes after the trace, and then gains and the choice of a
        // pursuit.
        switch (m_Rno++) {
            case 0:
                return play();
            case 1:
                // Computed after the stage that shows the shots, so that its outcome gets a show
                // of its own.
                Computer().DoComputeTraceAfter();
                for (const Ptr<Enemy>& em : enemies().m_EmList)
                    if (em->Param()._is_hit_transformed) em->TransformAction();
                return play(BTL_PFM_CLASS::TRACE_AFTER);
            case 2:
                // The mark is cleared a stage later than it is acted on, so it still stands while
                // TRACE_AFTER is set going. If it stayed, the next trace would transform the same
                // enemies again.
                for (const Ptr<Enemy>& em : enemies().m_EmList) em->Param()._is_hit_transformed = false;
                showGains();
                board().SetAllIconNeutral(true);
                // The skill's pursuit is asked first because its state goes on to the plain one
                // itself. In the other order it would be passed over, as the plain one simply ends
                // with NextState.
                if (!nobodyLives() && !Computer().m_TargetBySkillPursueList.empty())
                    return to(S::CHECK_COMPUTE_SKILL_PURSUE_LIST);
                if (!nobodyLives() && !Computer().m_TargetByPursueList.empty()) return to(S::CHECK_COMPUTE_PURSUE_LIST);
                return m_Owner->NextState();
        }
    }
};

// A new board after all of the old one went.
class State_BattleTurn_SupplyAndFlushInitAll : public BattleFlowState {
    COMPONENT(State_BattleTurn_SupplyAndFlushInitAll, BattleFlowState)
    void step() override {
        // The board gets the computer's final list before FlushFinal, and is supplied anew once
        // that flush is done.
        board().SetUpdateFlushFinalList(Computer().m_FlushFinalList, true);
        board().FlushFinal();
        board().SupplyInitAll();
        // A reserved state goes before the usual check, so whoever asked for the new board gets
        // the turn back.
        if (m_Owner->CheckReserveState()) return m_Owner->ReturnReserveState();
        to(S::CHECK_PLAYER_STATUS_UP_EVENT);
    }
};

FIELDS(State_BattleTurn_PlayerActionStart)
FIELDS(State_BattleTurn_CheckComputeComboList)
FIELDS(FollowUpFlush)
FIELDS(State_BattleTurn_CheckComputePursueList)
FIELDS(State_BattleTurn_CheckComputeSkillPursueList)
FIELDS(State_BattleTurn_CheckComputeReflectFlushList)
FIELDS(State_BattleTurn_CheckComputeRoomFlushList)
FIELDS(State_BattleTurn_PlayerActionPerform)
FIELDS(State_BattleTurn_SupplyAndFlushInitAll)

}  // namespace

}  // namespace zel
