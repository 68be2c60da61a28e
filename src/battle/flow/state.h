// What the states of a battle's course share. Each runs one step a frame, and none while a performance plays.
//
//   case 0: Computer().DoComputeTraceAfter();  play(BTL_PFM_CLASS::TRACE_AFTER);  break;
//   case 1: m_Owner->NextState();  break;                                            … once it was seen
//
// Longer courses have names for their steps:
//
//   static constexpr Step kSteps[] = {&Self::warn, &Self::scream, &Self::show};
//   run(kSteps);
//
// A turn goes like this:
//
//   PLAYER_TURN_CHECK              skips a turn that is lost
//   PLAYER_TURN                    waits for a line, or for a skill, which leads back to PLAYER_TURN_CHECK
//   PLAYER_ACTION_START            CHECK_COMPUTE_COMBO_LIST computes the line, PLAYER_ACTION_PERFORM shows it; pursuits
//                                  and blows against a great shadow follow
//   CHECK_PLAYER_TRAP_TREAD        what the line has trodden on
//   CHECK_PLAYER_STATUS_UP_EVENT   a full gauge lets the player choose: PLAYER_UPGRADE_SELECT, PLAYER_SKILLUP_SELECT
//   ENEMY_TURN_CHECK               queues those who act: ENEMY_, BOSS_EXT1_, BIG_BOSS_ACTION_START
//   TURN_END_BEFORE                countdowns, orders, cats
//   TURN_END                       poison and all that lasts for turns; then the next PLAYER_TURN_CHECK
//
// NextState() takes the next one of the queue, `detour` comes back. When nobody lives, RESULT_CHECK decides; from there
// it goes to BATTLE_WIN_PERFORM or CONTINUE, and to QUEST_RESULT_DISP.
#pragma once

#include <span>

#include "app/frame/timer.h"
#include "battle/model/board.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/turn_manager.h"
#include "battle/perform/director.h"
#include "battle/trace/checker.h"
#include "battle/ui/result.h"

namespace zel {

enum class BGM_NAME : int;
enum class BTL_TURN_STATE : int;

struct BattlePerformParam;
struct BattleSetting;

class BattleFlowState : public BattleTurnState {
    COMPONENT(BattleFlowState, BattleTurnState)
    void Enter() override { m_Rno = 0, m_IsPerforming = false; }
    void Move() override;

  protected:
    using S = BTL_TURN_STATE;
    virtual void step() {}              // m_Rno says which; it sets the next one
    static constexpr int kPaused = -1;  // none until somebody else has finished, and sets one

    BattlePerformer& performer() const { return static_cast<BattlePerformer&>(*m_Owner->m_Performer); }
    BattlePerformParam& result() const { return m_Owner->m_Performer->_PfParam; }
    BattleUIController& ui() const { return static_cast<BattleUIController&>(*m_Owner->m_UI); }
    BattleIconManager& board() const { return *m_Owner->m_IconManager; }
    EnemyManager& enemies() const { return *m_Owner->m_EmManager; }
    BattleSetting& setting() const { return *m_Owner->m_BtlSetting; }

    void to(BTL_TURN_STATE state) { m_Owner->SetState(state); }
    void detour(BTL_TURN_STATE state, int return_step);  // comes back here
    void play();                                         // the performance that is prepared
    void play(ShowId show);
    bool isOver(float& timer) const { return NimbrelUtil::CheckSubTime(timer); }

    // Around a flush: once it is computed, a frame later, and once it was seen.
    void settle();
    void recordFlush();
    void refill();
    void showGains();

    bool nobodyLives() const { return Computer().IsPlayerDie(); }
    bool toWin(int return_step);  // a key boss has fallen, or the quest is won
    void playMusic(BGM_NAME bgm) const;

  private:
    bool m_IsPerforming = false;
};

struct TurnEffect;

// Where agents, the stage and what lies on the board act by themselves (battle/skill/effect.h). One effect after the
// other, each once the one before was seen.
class EffectsState : public BattleFlowState {
    COMPONENT(EffectsState, BattleFlowState)

  protected:
    std::size_t m_Effect = 0;                           // the next one; a new moment begins with 0
    bool playNext(const std::vector<TurnEffect>& all);  // false: all are through

  private:
    void dropRocks();
};

// A course of steps. Each tells whether it takes this frame: what doesn't apply costs no time.
template <class Derived>
class StepsState : public EffectsState {
  protected:
    using Self = Derived;
    using Step = bool (Self::*)();
    void run(std::span<const Step> steps) {
        while (m_Rno >= 0 && static_cast<std::size_t>(m_Rno) < steps.size())
            if ((static_cast<Self*>(this)->*steps[static_cast<std::size_t>(m_Rno++)])()) return;
    }
    bool again() { return --m_Rno, true; }  // the same step in the next frame
    bool shown(ShowId show) {
        play(show);
        return true;
    }
    // All of a table, and this step again until they are through.
    bool effects(const std::vector<TurnEffect>& all) {
        --m_Rno;  // where a change of agents leads back to
        if (playNext(all)) return true;
        ++m_Rno, m_Effect = 0;
        return false;
    }
};

}  // namespace zel
