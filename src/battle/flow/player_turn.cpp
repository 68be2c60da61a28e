// The player's turn: whether there is one, and all that can be done in it.
#include "app/frame/scene.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/boss/boss.h"
#include "battle/flow/extra_info.h"
#include "battle/flow/raid.h"
#include "battle/flow/state.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/raid_strip.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/skill_id.h"
#include "data/player/data_store.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"

namespace zel {

namespace {

// Decides whether the player gets a turn. check() takes the first case that applies; cases that
// only show something leave m_Rno at 0, so the questions are asked again afterwards. A lost turn
// sets m_Rno to 1, and the next step hands over to the enemies.
class State_BattleTurn_PlayerTurnCheck : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerTurnCheck, BattleFlowState)
    void step() override {
        if (m_Rno == 1) return to(S::ENEMY_TURN_CHECK);  // the turn is lost
        m_Owner->ClearSkillRequest();
        ui().m_UIStatus->CheckPlDyingAnim();
        // A battle that is taken up again has had this turn's beginning.
        const bool is_resumed = std::exchange(Sys::Battle()->m_IsContineBattle, false);
        if (!is_resumed) Computer().CheckStatusActual();
        check(is_resumed);
        BattleIconManager& icons = board();
        icons.m_IsEnDrop = icons.m_EnLottery = icons.m_ShellLottery = false;
        icons.m_EnRate = 0;
        // Counted after check(), so the board is taken as it stands once armBoard() has replaced
        // its panels.
        icons.m_shellNum = icons.GetShellIconNum();
    }

  private:
    void check(bool is_resumed) {
        // What is left over from the last action comes first: a fallen key boss, a change of
        // agent, a win, a lost party, a new boss. Only then does it matter whether the player can
        // move.
        if (result()._IsKeyBossWin) return detour(S::BOSS_WIN_PERFORM, 0);
        if (setting().IsValidSupport() && setting().CheckSupportExchange()) return detour(S::CHANGE_AGENT, 0);
        if (toWin(0)) return;
        if (nobodyLives()) return to(S::RESULT_CHECK);
        if (performer().IsAppearSpBravo()) return detour(S::BOSS_APPEAR_PERFORM, 0);
        if (performer().IsHealSkillDisable()) {
            // Cleared before the message is played, or it would be played again at the next pass.
            result()._IsHealSkillDisable = false;
            return play(BTL_PFM_CLASS::HEAL_SKILL_DISABLE);
        }
        // When the board fails this test, a SHUFFLE skill is invoked in the player's name. m_Rno
        // stays at 0, so the new board is tested in its turn.
        if (!board().CheckEmulateTrace()) {
            Computer().InvokePlSkill(m_Owner->m_PlParam, SKILL_ID::SHUFFLE);
            performer().PrepareActorPlSkill();
            return play();
        }
        // A turn can be lost in two ways: to a skill that uses it up, which shows nothing here, or
        // because the player may not act, which is computed and played. Both advance the enemies'
        // turns, just as a finished trace does in input().
        if (std::exchange(Computer().m_IsSkillAfterTurnSkip, false)) {
            enemies().AddTurnAll();
            m_Rno = 1;
        } else if (!Computer().IsPlayerTurnOK()) {
            Computer().DoComputePlTurnSkipped();
            enemies().AddTurnAll();
            m_Rno = 1;
            play(BTL_PFM_CLASS::PLAYER_TURN_SKIPPED);
        } else if (setting().m_IsTutorialProgressPlay) {
            to(S::TUTORIAL_PROGRESS);
        } else {
            // Begun before the detour, which comes back to PLAYER_TURN and not to this state. A
            // resumed turn has begun its record already.
            if (BossComputer().IsRaid() && !is_resumed) setting().BeginBigBossDmg();
            if (DetourToExtraInfo(*m_Owner, S::PLAYER_TURN)) return;
            // One member with this flag is enough, the agent or not.
            if (setting().m_IsBigBossStage && !is_resumed &&
                std::ranges::any_of(m_Owner->m_MemberPlParams, [](const auto& member) { return member->_is_dboot; }))
                armBoard();
            to(S::PLAYER_TURN);
        }
    }

    // Whoever fights a great shadow beyond all limits finds one mighty gun each turn, and weapons where herbs grew.
    void armBoard() {
        using enum BTL_ICON_KIND;
        BattleIconManager& icons = board();
        const auto arm = [&](BTL_ICON_KIND from, int num, BTL_ICON_GUN_TYPE gun) {
            // The replaced panels are read from m_ReplacedIconList only on success; otherwise the
            // result is an empty list. It is returned by value, since the next replacement makes
            // use of the same field.
            const bool armed = icons.ReplaceIconListWithBlockCheck(from, ATTACK, false, num, num, {}, gun, true);
            return armed ? *icons.m_ReplacedIconList : IconList();
        };
        // Chosen before the herbs are replaced, so the mighty gun goes to a panel that was a
        // weapon already.
        const IconList mighty = arm(ATTACK, 1, BTL_ICON_GUN_TYPE::QUAD_1234);
        IconList armed = arm(HERB, 999, BTL_ICON_GUN_TYPE::NORMAL);
        armed.insert(armed.end(), mighty.begin(), mighty.end());
        // Puts both groups back together, so that the field names all panels armed here and not
        // just those of the last replacement.
        icons.m_ReplacedIconList = Make<IconList>(armed);
        Sys::Sound()->PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
        for (const Ref<BattleIcon>& icon : armed) icon->ApplyKind(ATTACK, true);
    }
};

// The player's own turn, driven by m_Rno, which holds a Step. INPUT is the centre: help, menu and
// search come back to it, while a trace, a skill or leaving the battle ends the state. A raid
// starts at OTHERS and reaches INPUT when there is no more news.
class State_BattleTurn_PlayerTurn : public BattleFlowState {
    COMPONENT(State_BattleTurn_PlayerTurn, BattleFlowState)
    void Enter() override {
        Super::Enter();
        m_IdleTime = 0;
        const BattleCmnParam& battle = *Params::Battle();
        // A larger speed setting makes the wait longer: with a maximum of 2, a setting of 0.5 and
        // a base of 1 it is 2 * 0.5 + 1 = 2 seconds.
        m_AutoBattleWaitTimer =
            battle.AutoBattleWaitMaxTime * CurrentSettings()._AutoBattleSpeed + battle.AutoBattleWaitTimeBase;
        Computer().m_ReqFlushOption = REQ_FLUSH_OPTION::DEFAULT;
        ui().m_UIStatus->_isAutoModeColliderDisable = false;
        ui().m_UIStatus->SetEnabledSkillCollider(true);
        ui().m_UIStatus->ApplySkill(false);
        ui().SetTurn(BattleUIController::Side::PLAYER);
        m_Owner->m_ComboChecker->m_ComboList.clear();
        Computer().CheckEnemyState();
        if (enemies().IsExistKeyBoss()) ui().m_UIProgressBar->SetDispBossApper(true, false);  // as it looks by now
        // A turn that plays itself leaves no other moment for the menu.
        const bool wants_menu = Sys::Battle()->GetAutoBattleFlag() && ui().m_IsOpenCommandDialog;
        // The wish for the menu is read before this call and put back after it, so that it
        // outlives the clearing.
        ui().ClearFlag();
        ui().m_IsOpenCommandDialog = wants_menu;
        board().SetAllIconNeutral(false);
        // A battle taken up from here has State_BattleTurn_PlayerTurnCheck behind it, which is why
        // that state leaves out the turn's beginning for a resumed battle.
        Sys::Battle()->CreateBattleSaveData();
        const int first = BossComputer().IsRaid() ? OTHERS : INPUT;
        // BLOCKED has no case in step(), so the turn stands still until the callback sets the
        // first step.
        m_Rno = Sys::DataStore()->CheckServerManage([this, first] { m_Rno = first; }) ? BLOCKED : first;
    }
    void Exit() override {
        ui().m_UIStatus->_isAutoModeColliderDisable = true;
        ui().SetTurn(BattleUIController::Side::NOBODY);
        if (!Sys::Battle()->GetAutoBattleFlag()) ui().m_UIStatus->SetEnabledSkillCollider(false);
    }
    void step() override {
        if (m_Rno != INPUT) m_IdleTime = 0;  // whoever reads isn't idle
        switch (m_Rno) {
            case INPUT:
                return input();
            case INFO:
                if (!ui().IsHelpOpen()) m_Rno = INPUT;
                return;
            case MENU:
                return menu();
            case LEAVE:
                return leave();
            case HELP:
                if (!help().IsActive()) m_Rno = INPUT;
                return;
            case SEARCH:
                return search();
            case GAME_OVER:
                if (ui().m_WinLose->IsActive()) return;
                m_Owner->ResetState();
                return to(S::QUEST_RESULT_DISP);
            case OTHERS:
                return hearOfOthers();
            case GONE:
                return to(S::RESULT_CHECK);
            case STRUCK_BY_OTHERS:
                // A dead boss sends the turn back to its check, where the win is noticed.
                // Otherwise there may be more news to hear.
                return enemies().m_BigBoss->IsDie() ? to(S::PLAYER_TURN_CHECK) : void(m_Rno = OTHERS);
        }
    }

  private:
    enum Step { INPUT, INFO, MENU, LEAVE, HELP, SEARCH, GAME_OVER, BLOCKED, OTHERS, STRUCK_BY_OTHERS, GONE };

    // Whoever else fights the boss learns what the player has done to it, and the other way round.
    void hearOfOthers() {
        // Runs each frame while m_Rno is OTHERS. It waits for a running request, fetches news when
        // the fight starts or is continued, ends the battle on a timeout, and otherwise works
        // through the news. Input opens only when there is none left.
        BattleBossComputer& computer = BossComputer();
        BattleSetting& battle = setting();
        if (!m_Waits.Done()) return;
        if (computer.IsBigBossStartContinue()) return void(m_Waits = m_Raid.FetchNews(*this, battle));
        if (computer.IsBigBossTimeout()) {
            battle.m_IsBossCountDownDie = true;
            result().ClearEmParam();
            board().SetAllIconNeutral(false);
            computer.DoComputeBigBossEnd();
            // Set before playing, so that the next step goes to the result check and doesn't
            // compute the end again.
            m_Rno = GONE;
            return play(BTL_PFM_CLASS::ENEMY_END_BIG_BOSS);
        }
        const RaidExchange::News news = m_Raid.TakeNews(battle);
        if (!news) {
            if (computer.IsBigBossCheckAttack()) m_Raid.Report(battle);
            // Not before what is known is counted: it would be told, and hurt the boss, a second time.
            if (computer.IsBigBossHalfwayUpdate()) m_Raid.AskForNews(battle);
            return void(m_Rno = INPUT);
        }
        battle.m_BigBossLastLogId = news->last_log_id;
        battle.m_BigBossEntryCount = news->entry_count;
        // A default DateTime stands for no date given; the end date already known is then kept.
        if (news->end_date != DateTime()) battle.m_BigBossEndDate = news->end_date;
        // Emptied first, so that the damage tested below comes from this batch of the log alone.
        result()._BigBossResult.Clear();
        List<EntityBigBossBattleLog> log;
        for (const Ptr<EntityBigBossBattleLog>& entry : news->battle_log) log.push_back(*entry);
        computer.DoComputerBigBossRescue(log);
        ui().m_UIBossStatus->m_Raid->Tell(*result()._RescueBattleLog);
        // Without damage there is nothing to play. m_Rno stays at OTHERS, and the next frame looks
        // for further news.
        if (result()._BigBossResult._EmDmg <= 0) return;
        m_Rno = STRUCK_BY_OTHERS;
        play(BTL_PFM_CLASS::BIG_BOSS_RESCUE_ATTACK);
    }

    // The first that applies takes the frame.
    void input() {
        BattleUIController& screen = ui();
        if (m_Owner->m_ComboChecker->Execute()) {
            enemies().AddTurnAll();
            board().SetAllIconNeutral(true, &m_Owner->m_ComboChecker->m_ComboList);
            return to(S::PLAYER_ACTION_START);
        }
        if (m_Owner->m_IsReqInvokeSkill) {
            // A skill doesn't end the turn: the enemies' turns are not advanced, and the check is
            // queued to run again, since the skill may have changed what it asks about.
            m_Owner->AddTurnQueue({S::PLAYER_TURN_CHECK});
            return to(S::PLAYER_SKILL_INVOKE_START);
        }
        if (screen.IsHelpAsked()) {
            // A trace still being drawn is let go before the help covers the board.
            m_Owner->m_ComboChecker->ProcOnRelease();
            screen.OpenHelp();
            return void(m_Rno = INFO);
        }
        if (DetourWhenIdle(*m_Owner, m_IdleTime)) return;
        if (screen.m_IsOpenCommandDialog) {
            screen.OpenCommandDialog(!Computer().IsQuestClear());
            m_Rno = MENU;
            return;
        }
        if (std::exchange(screen.m_IsClick_SwitchAgent, false)) return to(S::CHANGE_AGENT);
        // Comes last, so that whatever the player does by hand goes before the automatic move.
        if (Sys::Battle()->GetAutoBattleFlag()) automatic();
    }

    // ---- Leaving ----------------------------------------------------------------------------------------------------

    void menu() {
        using Answer = BattleUICommandDialog::Answer;
        switch (ui().m_CommandDialog->TakeAnswer()) {
            case Answer::SUSPEND:
                return confirm(BTL_COMMAND_KIND::SUSPEND);
            case Answer::LEAVE:
                // The same button means two things. Once the quest is clear it is an ESCAPE, which
                // leave() counts as a win; before that it is a RETIRE, which counts as a loss.
                return confirm(Computer().IsQuestClear() ? BTL_COMMAND_KIND::ESCAPE : BTL_COMMAND_KIND::RETIRE);
            case Answer::HELP:
                ui().CloseCommandDialog();
                help().OpenWebView();
                m_Rno = HELP;
                return;
            case Answer::BACK:
                ui().CloseCommandDialog();
                m_Rno = INPUT;
                return;
            case Answer::NONE:
                return;
        }
    }
    static CmnUIHelpDialog& help() { return *Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>(); }
    void confirm(BTL_COMMAND_KIND kind) {
        m_CmdKind = kind;
        ui().OpenSuspendConfirmDialog(kind);
        m_Rno = LEAVE;
    }
    void leave() {
        using Answer = BattleUISuspendConfirmDialog::Answer;
        const Answer answer = ui().m_SuspendConfirmDialog->TakeAnswer();
        if (answer == Answer::NO) {
            ui().CloseSuspendConfirmDialog();
            // The command dialog was never closed for the question, so the menu simply goes on.
            m_Rno = MENU;
        }
        if (answer != Answer::YES) return;
        BattleSetting& battle = setting();
        const bool is_suspend = m_CmdKind == BTL_COMMAND_KIND::SUSPEND;
        // Written before the battle is marked as suspended below.
        if (is_suspend) Sys::Battle()->CreateBattleSaveData();
        battle.m_IsSuspend = true;
        battle.m_SuspendKind = m_CmdKind;
        ui().CloseSuspendConfirmDialog();
        ui().CloseCommandDialog();
        if (is_suspend) {
            Sys::Sound()->StopBGMFadeOut(1.75f);
            Sys::Scene()->ReqJumpAsync("SceneLabo", true);
            // A suspended battle gets no result and isn't marked as ended; the turn idles while
            // the other scene is loaded.
            return to(S::IDLE);
        }
        Sys::Battle()->IsBattleEnd = true;
        const bool is_win = m_CmdKind == BTL_COMMAND_KIND::ESCAPE;
        battle.m_QuestResult = is_win ? QUEST_RESULT::WIN : QUEST_RESULT::LOSE;
        Computer().CalcFinalScoreGold(false);
        // The infinity tower takes this way even after a RETIRE, with LOSE as its result.
        // Elsewhere only a win in the tutorial does.
        if (battle.m_IsInfinityTower || (is_win && battle.m_IsTutorial)) return to(S::BATTLE_WIN_PERFORM);
        if (is_win) {
            playMusic(BGM_NAME::BGM_004);
            m_Owner->ResetState();
            return to(S::QUEST_RESULT_DISP);
        }
        ui().m_UIStatus->SetAgentDyingAnim(false);
        ui().m_WinLose->StartPerform(QUEST_RESULT::LOSE, true);
        performer().PlaySE(SE_NAME::ANIMATION_GAMEOVER);
        // Only a RETIRE outside the infinity tower gets here. The step waits for the picture to
        // finish and then shows the result.
        m_Rno = GAME_OVER;
    }

    // ---- Automatic battle -------------------------------------------------------------------------------------------

    void automatic() {
        BattleSetting& battle = setting();
        // A skill the player has asked for goes before the automatic trace and doesn't wait for
        // the timer. If both kinds are marked, the ex skill is taken.
        if (battle.m_SkillExpect || battle.m_ExSkillExpect) {
            if (battle.m_ExSkillExpect)
                m_Owner->RequestInvokeExSkill();
            else if (battle.IsBattleModeTag())
                m_Owner->RequestInvokeTagSkill(battle.m_SkillExpectFrame);
            else
                m_Owner->RequestInvokeSkill(battle.m_SkillExpectFrame);
            // The request sets this flag when it is accepted, and input() picks it up in the next
            // frame. If it is still unset, the player is told that the skill can't be used.
            if (!m_Owner->m_IsReqInvokeSkill) performer().CreateToastLabel("使用できませんでした");
            // Dropped in either case, or a refused skill would be tried again each frame.
            Sys::Battle()->SetSkillExpect(false, false, 0);
            ui().m_UIStatus->m_SkillBoard->SetDispSkillExpect();
        } else if (battle.m_SetAutoModeSwitch == 2 || isOver(m_AutoBattleWaitTimer)) {
            // The longest time, in seconds, that search() waits for a result. Mode 2 comes here
            // without the wait between turns.
            m_Timer = 15;
            board().CheckAutoTraceSim(-1);
            board().AsyncExecAutoTraceSim();
            m_Rno = SEARCH;
        }
    }
    void search() {
        if (board().m_IsAutoTraceSearching) {
            if (!UniUtil::CheckSubTime(m_Timer)) return;
            Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "", "処理がタイムアウトしました");
            // Automatic mode is switched off along with the message; otherwise input() would start
            // the next search right away.
            CurrentSettings()._BattleAutoMode = setting().m_SetAutoModeSwitch = 0;
            ui().m_UIStatus->SetDispModeAutoBtn(0);
            m_Rno = INPUT;
            return;
        }
        // Set before the early returns, so that an opened menu or an empty result falls back to
        // input(), which opens the menu or tries again.
        m_Rno = INPUT;
        if (ui().m_IsOpenCommandDialog) return;
        Computer().DoComputeAutoTrace();
        const IconList found = Computer().m_ReqFlushComboList;
        if (found.empty()) return;
        // From here on the same steps as for a trace drawn by hand in input(), so that the action
        // that follows finds the same state in both cases.
        m_Owner->m_ComboChecker->m_ComboList = found;
        enemies().AddTurnAll();
        board().SetAllIconNeutral(true, &found);
        to(S::PLAYER_ACTION_START);
    }

    RaidExchange m_Raid;
    // The request in progress; hearOfOthers() goes no further until it is done.
    Routine m_Waits;
    BTL_COMMAND_KIND m_CmdKind{};
    float m_Timer = 0, m_AutoBattleWaitTimer = 0, m_IdleTime = 0;
};

FIELDS(State_BattleTurn_PlayerTurnCheck)
FIELDS(State_BattleTurn_PlayerTurn)

}  // namespace

}  // namespace zel
