// What happens by itself: after the agents' move, and at the end of a turn. Both ends of a turn are lists of steps,
// each of which plays when it applies.
#include "battle/agent/terms.h"
#include "battle/boss/boss.h"
#include "battle/flow/extra_info.h"
#include "battle/flow/rewards.h"
#include "battle/flow/state.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/step_results.h"
#include "battle/skill/effect.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/item_count.h"
#include "data/defs/params/perform.h"
#include "engine/record/fields.h"
#include "net/records/sent.h"

namespace zel {

namespace {

// The frames follow the records, which a step has changed behind their back.
void ApplyParty(BattleUIController& ui) {
    if (Sys::Battle()->m_IsSimulated) return;  // nobody looks
    for (const Ref<BattleUIStatusPlayer>& frame : ui.m_UIStatus->PlStatusFrames()) {
        frame->Restore_HPAnim();
        frame->Restore_DURAnim();
        frame->ApplyArmorBreak();
    }
    ui.m_UIStatus->ApplyAbnormalStIcon(false);
    ui.m_UIStatus->ApplyAtk();
    ui.m_UIStatus->Restore_Stomach(true);
    if (ui.BossView()) ui.m_UIBossStatus->ApplyWall();
}

// An enemy moves at the end of a turn when it is ready to and is either a key boss or of a listed
// kind. Both ends of the turn ask this one function: prepareToMove() to decide on a pause
// beforehand, moveBosses() to pick who goes. If they asked differently, a boss could jump without
// the pause, or the pause could be made for nobody.
bool IsMover(const Ptr<Enemy>& em) {
    using E = ENEMY_ID;
    static const List<E> kMovers{E::TANK,         E::GUARDER,  E::L_SORCERER, E::F_SORCERER,      E::WORMORIGIN_A,
                                 E::WORMORIGIN_B, E::GLANHART, E::LEBHART,    E::PARASITE_SEED_A, E::PARASITE_SEED_B};
    return em->IsReadyMove() && (em->IsKeyBoss() || kMovers.Contains(em->Param().GetEnemyId()));
}

// ---- After the agents' move -----------------------------------------------------------------------------------------

// What the trace has trodden on, and what lies under the enemies.
class State_BattleTurn_CheckPlayerTrapTread : public EffectsState {
    COMPONENT(State_BattleTurn_CheckPlayerTrapTread, EffectsState)
    void step() override {
        if (m_Rno == 0) {
            m_Effect = 0;
            ui().m_UIStatus->PutOutRings();  // shells may have lit them for whoever couldn't shoot
        }
        if (m_Rno <= 1) {
            // From here on m_Rno is 1, so a later frame comes back to this list without putting
            // out the rings again or setting m_Effect back to 0.
            m_Rno = 1;
            if (playNext(kUnderEnemies)) return;
            // The first list is through. With m_Rno at 2 it is passed over in later frames, and
            // the second list starts with m_Effect at 0 instead of where the first one ended.
            m_Rno = 2, m_Effect = 0;
        }
        if (playNext(kAfterTrace)) return;
        ApplyParty(ui());
        board().SetAllIconNeutral(true);
        m_Owner->NextState();
        m_Owner->Execute();  // after a skill the player's turn lights the board again, and nobody sees it dark
    }
};

class State_BattleTurn_CheckPlayerStatusUpEvent : public EffectsState {
    COMPONENT(State_BattleTurn_CheckPlayerStatusUpEvent, EffectsState)
    void Enter() override {
        Super::Enter();
        enemies().CheckEmSleepHealAll();
    }
    void step() override {
        if (m_Rno == 0) {
            // A win is asked about before a defeat, so when both could be said of a move, the win
            // is taken.
            if (toWin(0)) return;
            if (nobodyLives()) return to(S::RESULT_CHECK);
            showGains();
            if (setting().m_IsBigBossStage) {
                // The boss has to exist before its changes can be asked about, so its appearance
                // comes first. A detour leaves the step at once, hence at most one of the three is
                // started at a time.
                if (!enemies().IsExistBigBoss()) return detour(S::BIG_BOSS_APPEAR_PERFORM, 0);
                if (BossComputer().CheckBigBossStateChange()) return detour(S::BIG_BOSS_STATE_CHANGE_PERFORM, 0);
                if (BossComputer().CheckBigBossSpStateChange()) return detour(S::BIG_BOSS_SP_STATE_CHANGE_PERFORM, 0);
            }
            if (events()) return;
            m_Effect = 0;
            if (playNext(kGauges)) return;
        }
        ApplyParty(ui());
        UpdateCurrentChallengeMission(setting());
        m_Owner->NextState();
        m_Owner->Execute();
    }

  private:
    // Takes one level-up from the front of the list per call, so two waiting events lead to two
    // separate choices. It answers true whenever it has taken one, even if no screen follows: a
    // SKILL_UP is dropped while m_IsSkillGetAndUpCntStop is set. False means that nothing was
    // waiting and the step can go on to the gauges.
    bool events() {
        List<LVUP_EVENT>& events = m_Owner->m_ReqLvUpEventList;
        if (events.empty()) {
            // With the list empty the computer is asked once more. An m_AddSkillUpCntAfter above 0
            // makes a SKILL_UP event here, which is taken off again further down in the same call.
            Computer().CheckChangeStatusAfter();
            if (Computer().m_AddSkillUpCntAfter <= 0) return false;
            events.push_back(LVUP_EVENT::SKILL_UP);
            ui().m_UIStatus->SetFull_EnergyNumAnim();
        }
        const LVUP_EVENT event = events.front();
        events.erase(events.begin());
        if (event == LVUP_EVENT::UPGRADE)
            to(S::PLAYER_UPGRADE_SELECT);
        else if (event == LVUP_EVENT::SKILL_UP && !Computer().m_IsSkillGetAndUpCntStop)
            to(S::PLAYER_SKILLUP_SELECT);
        return true;
    }
};

// ---- The end of a turn ----------------------------------------------------------------------------------------------

class State_BattleTurn_TurnEndBefore : public StepsState<State_BattleTurn_TurnEndBefore> {
    COMPONENT(State_BattleTurn_TurnEndBefore, EffectsState)
    void step() override {
        // The order is the order on the screen. waitForMove() has to stay last, since it is the
        // step that leads on to TURN_END.
        static constexpr Step kSteps[] = {&Self::countdown,     &Self::healEnemies, &Self::showCountdown,
                                          &Self::act,           &Self::orders,      &Self::cats,
                                          &Self::prepareToMove, &Self::waitForMove};
        // What the last step has done comes first.
        if (m_Rno > 0) {
            // On the first pass m_Rno is 0 and no step has run, so there is nothing to judge yet.
            // Later the outcome is looked at before the next step, and a decided battle leaves the
            // remaining steps undone.
            if (toWin(m_Rno)) return;
            if (nobodyLives()) return to(S::RESULT_CHECK);
        }
        run(kSteps);
    }

  private:
    bool countdown() {
        m_Effect = 0;
        if (enemies().m_DoBossExt2List.empty()) return false;
        enemies().SubBossExt2CntDownAll();
        if (!enemies().m_InvokeBossExt2List.empty()) to(S::CHECK_COMPUTE_BOSS_EXT2_FLUSH_LIST);
        return true;
    }
    bool healEnemies() {
        if (!Computer().IsAbleEmAutoHeal()) return false;
        Computer().DoComputeEmAutoHeal();
        return shown(BTL_PFM_CLASS::ENEMY_AUTO_HEAL);
    }
    // Runs over many frames. With a count of 3 the first call starts the display, raises
    // m_IsCountdownShown and asks to be called again; while the display is active it keeps asking.
    // Once it has closed, the raised flag is lowered and false lets the next step follow. Without
    // the flag the same 3 would be shown over and over.
    bool showCountdown() {
        if (ui().m_UIBossCountdown->_isActive) return again();
        if (std::exchange(m_IsCountdownShown, false)) return false;
        // The count of a key boss goes before that of the big boss. With neither it is 0, which is
        // not shown, nor is a count above 5.
        const int turns = enemies().IsExistCountdownKeyBoss()   ? enemies().m_BossCountdownMin
                          : enemies().IsExistCountdownBigBoss() ? enemies().m_BigBoss->Param()._cnt_down
                                                                : 0;
        if (turns < 1 || turns > 5) return false;
        ui().m_UIBossCountdown->StartPerform(turns);
        m_IsCountdownShown = true;
        return again();
    }
    bool act() { return effects(kEnemiesDone); }
    bool orders() { return effects(kOrders); }
    bool cats() { return effects(kCats); }
    bool prepareToMove() {
        // The pause is made only if somebody is going to move. Otherwise waitForMove() gets a
        // timer of 0.
        _timer = std::ranges::any_of(enemies().m_EmList, IsMover) ? Params::Pfm()->BossMoveBeforeWait : 0;
        return true;
    }
    bool waitForMove() {
        if (!isOver(_timer)) return again();
        to(S::TURN_END);
        return true;
    }
    bool m_IsCountdownShown = false;
    float _timer = 0;
};

class State_BattleTurn_TurnEnd : public StepsState<State_BattleTurn_TurnEnd> {
    COMPONENT(State_BattleTurn_TurnEnd, EffectsState)
    void step() override {
        // count() must stay before the steps that show and hurt: it works out the turn in one go,
        // and they play what it has left in the step results and in Computer(). The bosses move
        // before it, so they have changed places and met what lies there by the time the statuses
        // are reckoned.
        static constexpr Step kSteps[] = {&Self::moveBosses,
                                          &Self::treadUnderEnemies,
                                          &Self::count,
                                          &Self::showRecovery,
                                          &Self::showHeal,
                                          &Self::showHunger,
                                          &Self::showDamage<&BattlePerformParam::_PlPoisonDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlDeadPoisonDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlSplitDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlBurnDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlBombDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlMoribundDmg>,
                                          &Self::showDamage<&BattlePerformParam::_PlDeathDmg>,
                                          &Self::gauges,
                                          &Self::standUp,
                                          &Self::hurtEnemies,
                                          &Self::hurtBigBoss,
                                          &Self::changeBigBoss,
                                          &Self::changeBigBossMore,
                                          &Self::act,
                                          &Self::refresh,
                                          &Self::events,
                                          &Self::finish};
        // Numbers of one kind after those of another.
        if (m_IsSpacing && !isOver(_timer)) return;
        m_IsSpacing = false;
        run(kSteps);
    }

  private:
    bool moveBosses() {
        EnemyList& movers = result()._EmBossMoveActList;
        // The list belongs to the step results and the copy below appends to it, so whoever is
        // still in it would move once more.
        movers.clear();
        std::ranges::copy_if(enemies().m_EmList, std::back_inserter(movers), IsMover);
        if (movers.empty()) return false;
        CallForExtraInfo(EXTRA_INFO::FIRST_BOSS_MOVE);
        board().m_ReplacedIconList = Make<IconList>();
        for (const Ptr<Enemy>& boss : movers) {
            // One random panel without a boss is drawn per mover, after the swaps of the movers
            // before it. If there is none, the boss stays where it is and leaves no entry in
            // m_ReplacedIconList.
            const IconList others = board().GetRandomIconListWithoutBoss(1);
            if (others.empty()) continue;
            boss->SetTrapApply(false);
            board().ReplaceIcon(boss->_Icon, others[0]);
            // A move adds two entries, the boss's icon and the panel it changed with, so two moved
            // bosses make a list of four that lies in pairs.
            board().m_ReplacedIconList->insert(board().m_ReplacedIconList->end(), {boss->_Icon, others[0]});
        }
        return shown(BTL_PFM_CLASS::BOSS_MOVE);
    }
    bool treadUnderEnemies() { return effects(kUnderEnemies); }
    bool gauges() {
        m_Effect = 0;
        return effects(kGauges);
    }
    bool standUp() { return effects(kStandUp); }
    bool act() { return effects(kTurnEnd); }
    bool count() {
        // The flag stays up until finish(), through the detours for the big boss and for level-ups
        // as well.
        Computer().m_IsTurnEnding = true;
        BattleSetting& battle = setting();
        BattleIconManager& icons = board();
        ++battle.m_TurnNum;
        battle.m_IsBossCountDownDie = false;  // whoever sees the end of a turn has outlived it
        // Counts the turns in a row without a drop. A turn with one sets it to 0, and the two
        // turns after it without one make it 1 and then 2.
        battle.m_EnTurnNum = icons.m_IsEnDrop ? 0 : battle.m_EnTurnNum + 1;
        // This count rises only when both are lacking, shells in m_shellNum and shell panels on
        // the board. Either of them sets it back to 0.
        battle.m_ShellTurnNum = icons.m_shellNum != 0 || icons.GetShellIconNum() != 0 ? 0 : battle.m_ShellTurnNum + 1;
        if (battle.IsValidSupport() && battle.m_RestSwitchAgentTurn > 0) --battle.m_RestSwitchAgentTurn;
        Computer().DoComputePlTurnEnd();
        BossComputer().DoComputeBigBossContinuousDmg();
        Computer().DoComputeEmTurnEnd();
        // Has to be taken right after the enemies' statuses are reckoned and before gauges() runs,
        // because hurtEnemies() puts it back for its flush. It points to the same list and is no
        // copy.
        m_Fallen = Computer().m_FlushFinalList;
        icons.SubStatusRequireTurn();
        Computer().CheckChangeStatus();
        m_Owner->CheckCreateStatusUpEvent();
        return true;
    }

    // Asks step() for a pause of 0.2 before the next kind, but only if something was shown. With
    // recovery and burns alone, the recovery label appears, 0.2 pass, then healing, hunger and the
    // three kinds of damage before burns answer false without a pause, and the burns follow at
    // once.
    bool spaced(bool is_shown) {
        m_IsSpacing = is_shown;
        _timer = 0.2f;
        return is_shown;
    }
    bool showRecovery() {
        if (result()._TotalAutoRecovery < 1) return false;
        performer().CreateAutoRecoveryLabel();
        return spaced(true);
    }
    bool showHeal() {
        if (result()._PlHealList.empty()) return false;
        // The list is handed over and an empty one left in the results, so the same healing isn't
        // shown a second time.
        performer().ShowPlHeal(std::exchange(result()._PlHealList, {}));
        return spaced(true);
    }
    bool showHunger() {
        if (result()._PlHaraheriDmg < 1) return false;
        performer().CreateHaraheriDmgLabel();
        return spaced(true);
    }
    // One body for seven kinds of damage, told apart at compile time by the member that holds
    // their list. The performer answers whether it made a label.
    template <List<TargetDmg> BattlePerformParam::*kList>
    bool showDamage() {
        return spaced(performer().CreatePlStatusDmgLabel(kList));
    }

    bool hurtEnemies() {
        const IconList& targets = Computer().m_TargetByContinuousDmgList;
        if (targets.empty()) return false;
        board().SetIconListNeutral(false, targets);
        Computer().m_FlushFinalList = m_Fallen;  // the agents' gauges may have begun another
        recordFlush();
        refill();
        return shown(BTL_PFM_CLASS::ENEMY_CONTINUOUS_DMG);
    }
    bool hurtBigBoss() {
        // Reading the flag also lowers it, so one reckoning is shown once. If it was down already,
        // the expression ends before shown() is called.
        return std::exchange(Computer().m_IsTargetByContinuousBigBossDmg, false) &&
               shown(BTL_PFM_CLASS::BIG_BOSS_CONTINUOUS_DMG);
    }
    bool changeBigBoss() {
        if (!BossComputer().CheckBigBossStateChange()) return false;
        // While a step runs, m_Rno already stands at the one after it. Passing it on lets the turn
        // resume with changeBigBossMore() instead of asking this question again.
        detour(S::BIG_BOSS_STATE_CHANGE_PERFORM, m_Rno);
        return true;
    }
    bool changeBigBossMore() {
        if (!BossComputer().CheckBigBossSpStateChange()) return false;
        detour(S::BIG_BOSS_SP_STATE_CHANGE_PERFORM, m_Rno);
        return true;
    }
    // Stands before events(), so that the frames show what the turn has done when the player is
    // asked to choose.
    bool refresh() {
        performer().CheckPlus();
        performer().CheckStageSkillEffect();
        ApplyParty(ui());
        ui().m_UIStatus->ApplySkill(true);
        showGains();
        if (setting().IsValidSupport()) ui().m_UIStatus->ApplyBuddyStatus(true);
        board().m_GridMap->ApplySurviveIcon();
        UpdateCurrentChallengeMission(setting());
        return true;
    }
    bool events() {
        List<LVUP_EVENT>& events = m_Owner->m_ReqLvUpEventList;
        if (events.empty()) return true;
        const LVUP_EVENT event = events.front();
        events.erase(events.begin());
        // Undoes the advance, so that this step comes round again for the next event. It is number
        // 21 in the list and m_Rno is at 22 here; going back to 21 means that two events take
        // three calls, the last of which finds the list empty and lets finish() follow.
        --m_Rno;
        if (event == LVUP_EVENT::UPGRADE)
            detour(S::PLAYER_UPGRADE_SELECT, m_Rno);
        else if (event == LVUP_EVENT::SKILL_UP && !Computer().m_IsSkillGetAndUpCntStop)
            detour(S::PLAYER_SKILLUP_SELECT, m_Rno);
        return true;
    }
    bool finish() {
        Computer().m_IsTurnEnding = false;
        // If the battle is won, toWin() has already chosen the next state, and the player's turn
        // is only put in reserve behind it.
        if (toWin(0))
            m_Owner->SetReserveState(S::PLAYER_TURN_CHECK, 0);
        else
            to(S::PLAYER_TURN_CHECK);
        return true;
    }
    Ptr<IconList> m_Fallen;  // of what statuses did to the enemies
    bool m_IsSpacing = false;
    float _timer = 0;
};

FIELDS(State_BattleTurn_CheckPlayerTrapTread)
FIELDS(State_BattleTurn_CheckPlayerStatusUpEvent)
FIELDS(State_BattleTurn_TurnEndBefore)
FIELDS(State_BattleTurn_TurnEnd)

}  // namespace

}  // namespace zel
