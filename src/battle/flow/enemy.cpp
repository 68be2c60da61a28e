// The enemies' half of a turn, and the coming and going of key bosses.
#include "battle/model/enemy.h"
#include "battle/flow/extra_info.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/big_boss.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

// Plans the enemies' half of the turn in a single step. What is due is queued in a fixed order:
// ordinary attacks, the bosses' extra actions, the big boss, and TURN_END_BEFORE last. With nobody
// left alive nothing is counted or queued, and the result check follows at once.
class State_BattleTurn_EnemyTurnCheck : public BattleFlowState {
    COMPONENT(State_BattleTurn_EnemyTurnCheck, BattleFlowState)
    void step() override {
        // Has to stay ahead of the countdown. The detour comes back to this same state, which then
        // runs from the top, so turns taken off before it would be taken off twice.
        if (!setting().m_IsTutorialProgressPlay && DetourToExtraInfo(*m_Owner, S::ENEMY_TURN_CHECK)) return;
        if (nobodyLives()) {
            to(S::RESULT_CHECK);
            return ui().m_UIStatus->CheckPlDyingAnim();
        }
        // One member under this effect is enough to hold the counters of all enemies for the turn.
        // The lists of those who act are still made below.
        const auto stops_time = [](const Ptr<PlayerParam>& pl) { return pl->IsZeroclock(); };
        if (std::ranges::none_of(m_Owner->m_MemberPlParams, stops_time)) enemies().SubRestTurnAll();
        enemies().MakeAtkEnemyList();
        // State_BattleTurn_BossExt1ActionStart takes its list from here on entering, so it must be
        // set before that state gets its turn.
        m_Owner->m_ReqActBossExt1List = enemies().m_DoBossExt1List;
        if (!enemies().m_DoAtkNmlList.empty()) m_Owner->AddTurnQueue({S::ENEMY_ACTION_START});
        if (!enemies().m_DoBossExt1List.empty()) m_Owner->AddTurnQueue({S::BOSS_EXT1_ACTION_START});
        if (enemies().IsExistBigBoss()) callBigBoss(*enemies().m_BigBoss);
        m_Owner->AddTurnQueue({S::TURN_END_BEFORE});
        ui().m_UIStatus->CheckPlDyingAnim();
        m_Owner->NextState();
    }
    // Queues at most one action for the big boss: its final one, its skill or its plain attack.
    void callBigBoss(Enemy& boss) {
        BattleUIBossStatus& panel = *ui().m_UIBossStatus;
        panel.UpdateEmParam();
        // Asked before the condition check, so a boss whose countdown stands at 0 makes its last
        // action even if a condition would have stopped it.
        if (boss.IsBigBoss() && boss.Param()._cnt_down == 0)
            return m_Owner->AddTurnQueue({S::BIG_BOSS_END_ACTION_START});
        if (boss.IsConditionStop() || !boss.IsReadyTurnAttack()) return;
        // Lowered before the panel shows it and before IsReadySkill() is asked. A boss that is
        // stopped or not ready to attack has returned above and keeps its count.
        boss.Param().SubSkillTurn(1);
        panel.SetEmSkillTurn(boss.Param()._rest_skill_turn);
        // A boss without a skill makes its plain attack even when its skill would be ready.
        const bool has_skill = EnemyDef::GetBigBossSkill(boss.Param())._skill_id != BIG_BOSS_SKILL_ID::NONE;
        const bool uses_skill = has_skill && boss.IsReadySkill();
        panel.SetPose(uses_skill ? BIG_BOSS_POSE::SKILL : BIG_BOSS_POSE::ATTACK);
        performer().PlaySE(uses_skill ? SE_NAME::BATTLE_BIG_BOSS_SKILL : SE_NAME::BATTLE_BIG_BOSS_ATTACK, 0.8f);
        m_Owner->AddTurnQueue({uses_skill ? S::BIG_BOSS_SKILL_ACTION_START : S::BIG_BOSS_ACTION_START});
    }
};

// Computes and shows the ordinary attacks with m_Rno at 0, then settles what follows from them
// with m_Rno at 1.
class State_BattleTurn_EnemyActionStart : public BattleFlowState {
    COMPONENT(State_BattleTurn_EnemyActionStart, BattleFlowState)
    void Enter() override {
        Super::Enter();
        m_Timer = 0.2f;
        ui().SetTurn(BattleUIController::Side::ENEMIES);
    }
    void Exit() override { ui().SetTurn(BattleUIController::Side::NOBODY); }
    void step() override {
        if (m_Rno == 0) {
            if (!isOver(m_Timer)) return;
            // Moved on before anything is played, so that the next step settles the attack instead
            // of computing it a second time.
            m_Rno = 1;
            result().ClearEmParam();
            board().SetIconListNeutral(false, enemies().m_DoAtkNmlList);
            const bool is_tag = setting().IsBattleModeTag();
            is_tag ? Computer().DoComputeEmAtkTag() : Computer().DoComputeEmAtk();
            play(is_tag ? BTL_PFM_CLASS::ENEMY_ATTACK_TAG : BTL_PFM_CLASS::ENEMY_ATTACK);
            return performer().PlaySE(SE_NAME::ENEMYATTACK);
        }
        // Comes before the check for survivors, so the attack counters are restored even when this
        // attack has ended the battle.
        enemies().RestoreEmAtkTurnAll();
        if (nobodyLives()) return to(S::RESULT_CHECK);
        board().SetAllIconNeutral(true);
        // Reflected damage goes first. If both lists are filled, only the reflection is sent on
        // its way here.
        if (!Computer().m_TargetByReflectionList.empty())
            to(S::CHECK_COMPUTE_REFLECT_FLUSH_LIST);
        else if (!Computer().m_TargetByRoomList.empty())
            to(S::CHECK_COMPUTE_ROOM_FLUSH_LIST);
        else
            m_Owner->NextState();
    }
    float m_Timer = 0;
};

// The extra actions of bosses, one after the other.
class State_BattleTurn_BossExt1ActionStart : public BattleFlowState {
    COMPONENT(State_BattleTurn_BossExt1ActionStart, BattleFlowState)
    void Enter() override {
        Super::Enter();
        // The front of this list is the boss whose turn it is. Cases 0 and 2 take bosses off it
        // until it is empty.
        m_ReqBossExt1List = m_Owner->m_ReqActBossExt1List;
        m_IsFirstAct = true;
    }
    void step() override {
        // Case 0 picks a boss, 1 lets it act, 2 takes it off the list and goes back to 0. Two
        // bosses that are both able to act give 0, 1, 2, 0, 1, 2 and a last 0 that finds the list
        // empty and ends.
        switch (m_Rno) {
            case 0:
                // Asked anew before each action, because the action before it may have changed who
                // is able to act.
                while (!m_ReqBossExt1List.empty() && !Computer().IsAbleActBossExt1(m_ReqBossExt1List.front()))
                    m_ReqBossExt1List.erase(m_ReqBossExt1List.begin());
                if (m_ReqBossExt1List.empty()) return end();
                // The flag is used up only once an able boss has been found. If the first of three
                // is skipped, the second still gets the longer-named start wait and the third the
                // continue wait.
                m_Timer = std::exchange(m_IsFirstAct, false) ? Params::Pfm()->BossExt1StateStartWait
                                                             : Params::Pfm()->BossExt1ContinueWait;
                m_Rno = 1;
                return;
            case 1: {
                if (!isOver(m_Timer)) return;
                m_Rno = 2;
                const Ptr<Enemy>& boss = m_ReqBossExt1List.front();
                boss->Icon()->SetNeutralColor(false);
                Computer().DoComputeBossExt1(boss);
                performer().PrepareActorBossExt1(boss->Param().GetEnemyId());
                return play();
            }
            case 2:
                // The front is still the boss that has just acted, since nothing is erased between
                // cases 1 and 2.
                m_ReqBossExt1List.front()->Icon()->SetNeutralColor(true);
                m_ReqBossExt1List.erase(m_ReqBossExt1List.begin());
                m_Rno = 0;
                return;
        }
    }

  private:
    // Also reached when no boss was able to act. The skill counters are restored once for all,
    // after the last action and before the check for survivors.
    void end() {
        enemies().RestoreEmSkillTurnAll();
        if (nobodyLives()) return to(S::RESULT_CHECK);
        board().SetAllIconNeutral(true);
        m_Owner->NextState();
    }
    EnemyList m_ReqBossExt1List;
    bool m_IsFirstAct = false;
    float m_Timer = 0;
};

// Those whose countdown has ended strike, and are gone.
class State_BattleTurn_CheckComputeBossExt2FlushList : public BattleFlowState {
    COMPONENT(State_BattleTurn_CheckComputeBossExt2FlushList, BattleFlowState)
    void step() override {
        // The increment moves on by itself, so each case runs once and must not need a second try.
        switch (m_Rno++) {
            case 0:
                result().ClearEmParam();
                board().SetIconListNeutral(false, enemies().m_InvokeBossExt2List);
                Computer().DoComputeBossExt2();
                // Needs the final flush list that DoComputeBossExt2() has just worked out.
                return board().SetUpdateFlushFinalList(Computer().m_FlushFinalList);
            case 1:
                refill();
                return play(BTL_PFM_CLASS::BOSS_EXT2_FLUSH);
            case 2:
                if (nobodyLives()) {
                    // Set before the result check is entered, and only when this strike has left
                    // nobody alive.
                    setting().m_IsBossCountDownDie = true;
                    return to(S::RESULT_CHECK);
                }
                board().SetAllIconNeutral(true);
                return to(S::TURN_END_BEFORE);
        }
    }
};

class State_BattleTurn_BossAppearPerform : public StepsState<State_BattleTurn_BossAppearPerform> {
    COMPONENT(State_BattleTurn_BossAppearPerform, EffectsState)
    void step() override {
        static constexpr Step kSteps[] = {&Self::warn, &Self::scream, &Self::rise, &Self::end};
        run(kSteps);
    }

  private:
    bool warn() {
        // Cleared whether or not the boss is still there, so that a boss which fell early isn't
        // announced later.
        result()._IsAppearKeySpBravo = false;
        if (enemies().IsExistKeyBoss())
            performer().PlayCaution(setting().IsLastKeyBoss());
        else
            m_Owner->NextState();  // it fell before it was seen
        return true;
    }
    bool scream() {
        if (!performer().IsCutinEnd()) return again();
        performer().PlaySE(SE_NAME::BOSSSCREAM);
        playMusic(setting().m_BossBgm);
        performer().CreateBossFaceupSprite(*enemies().m_BossList.back()->Icon());
        m_Timer = 0.2f;
        return true;
    }
    bool rise() {
        if (!isOver(m_Timer)) return again();
        // The second picture follows the first after 0.2 seconds, together with the progress bar;
        // another 0.3 seconds pass before the turn goes on.
        performer().CreateBossFaceupSprite(*enemies().m_BossList.back()->Icon());
        ui().m_UIProgressBar->SetDispBossApper(true, false);
        m_Timer = 0.3f;
        return true;
    }
    bool end() {
        if (!isOver(m_Timer)) return again();
        m_Owner->NextState();
        return true;
    }
    float m_Timer = 0;
};

// With a key boss all others leave the board.
class State_BattleTurn_BossWinPerform : public StepsState<State_BattleTurn_BossWinPerform> {
    COMPONENT(State_BattleTurn_BossWinPerform, EffectsState)
    void step() override {
        static constexpr Step kSteps[] = {&Self::fall, &Self::gatherOthers, &Self::flushOthers, &Self::end};
        run(kSteps);
    }

  private:
    bool fall() {
        // The pause is the same whether or not a big boss has a fall to show.
        m_Timer = 0.5f;
        if (enemies().m_BigBoss && enemies().m_BigBoss->IsDie()) play(BTL_PFM_CLASS::BIG_BOSS_WIN);
        return true;
    }
    bool gatherOthers() {
        if (!isOver(m_Timer)) return again();
        // State_BattleTurn_PlayerTurnCheck comes here whenever this is set, so it has to be
        // cleared before the turn goes on.
        result()._IsKeyBossWin = false;
        const IconList others = board().GetEnemyIconListWithoutReplaceInvalid();
        // Kept for flushOthers(), which runs after the flush has been requested and can no longer
        // learn this from the board.
        m_AreOthersThere = !others.empty();
        if (!m_AreOthersThere) return false;
        Computer().RequestFlushFinal(others);
        recordFlush();
        return true;
    }
    bool flushOthers() {
        if (!m_AreOthersThere) return false;
        refill();
        return shown(BTL_PFM_CLASS::BOSS_WIN_ENEMY_FLUSH);
    }
    bool end() {
        BattleSetting& battle = setting();
        battle.m_KillEmNumPerKeySpEm = battle.m_KillBigBossEmNumPerKeySpEm = 0;
        ui().m_UIProgressBar->SetDispBossApper(false, false);
        ui().m_UIProgressBar->ApplyParam(true, false);
        const bool is_clear = Computer().IsQuestClear();
        // The boss music gives way if the battle goes on. The infinity tower always changes back;
        // the ex tower does so below its top floor, clear or not; elsewhere it depends on the
        // quest. On floor 3 of 5 in the ex tower the battle music returns, on floor 5 of 5 it
        // doesn't.
        if (battle.m_IsInfinityTower || (battle.m_IsExTower && battle.m_TowerFloor < battle.m_MaxTowerFloor) ||
            (!battle.m_IsExTower && !is_clear))
            playMusic(battle.m_BattleBgm);
        is_clear ? to(S::QUEST_CLEAR_GO_OR_BACK_CONFIRM) : m_Owner->NextState();
        return true;
    }
    bool m_AreOthersThere = false;
    float m_Timer = 0;
};

FIELDS(State_BattleTurn_EnemyTurnCheck)
FIELDS(State_BattleTurn_EnemyActionStart)
FIELDS(State_BattleTurn_BossExt1ActionStart)
FIELDS(State_BattleTurn_CheckComputeBossExt2FlushList)
FIELDS(State_BattleTurn_BossAppearPerform)
FIELDS(State_BattleTurn_BossWinPerform)

}  // namespace

}  // namespace zel
