// How a battle ends: won, lost, taken up once more for a price, and what it brought.
#include "app/outside/external.h"
#include "app/services/event_counter.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/boss/boss.h"
#include "battle/compute/traps.h"
#include "battle/flow/raid.h"
#include "battle/flow/rewards.h"
#include "battle/flow/state.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/ui/lucky_box.h"
#include "battle/ui/stage_effect.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/common.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/quest.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/quest_score.h"
#include "data/player/user_game_data.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/films.h"
#include "ui/common/gains.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/save.h"

namespace zel {

namespace {

// ---- The decision ---------------------------------------------------------------------------------------------------

// A battle that is lost for good ends with a word of advice for the next time.
class DefeatState : public BattleFlowState {
    // Shared end for the states that can lose a battle for good. ResultCheck and Continue both
    // derive from it and call admitDefeat, which leads on to the result display.
    COMPONENT(DefeatState, BattleFlowState)

  protected:
    Routine admitDefeat() {
        // While m_Rno is kPaused the step() of the derived states finds no case to act on, so
        // nothing else moves the flow while this routine waits for a dialog to close.
        m_Rno = kPaused;
        ui().SetSubFade(true, false);  // until the map comes
        // No tip means no dialog, and the flow goes straight on to the result. A tip without a
        // path is told as plain title and text, one with a path opens a help page.
        if (const std::optional<Tips_Text_TblRow> tip = advice()) {
            // Only a raid that is not a rapture passes its event number to the help page.
            // Otherwise the string stays empty.
            const bool is_raid = setting().m_IsBigBossStage && !isRapture();
            const std::string event = is_raid ? std::to_string(setting().m_QuestEventID) : "";
            CmnUIHelpDialog& help = *Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>();
            if (tip->_path.empty()) {
                co_await Tell(tip->_title, tip->_text);
            } else {
                help.Open({tip->_path}, {}, 0, 400, event);
                co_await Until([&] { return !help.IsActive(); });
            }
        }
        ui().m_WinLose->SetDispOff();
        m_Owner->ResetState();
        to(S::QUEST_RESULT_DISP);
    }

  private:
    // Both flags must be set. A rapture with only the first of them is treated as an ordinary
    // raid, in the choice of tip and in the event number.
    bool isRapture() const { return setting().m_BigBossBattleIsAgentRapture && setting().m_BigBossBattleIsUnknown; }
    // Picks the tip by the kind of battle. The rapture is asked first because it may be a big boss
    // stage too, then ordinary stages are split by whether the countdown ran out, and what remains
    // is a raid.
    std::optional<Tips_Text_TblRow> advice() const {
        const BattleSetting& battle = setting();
        if (isRapture()) return NimbrelDef::GetTips(TIPS_PLACE::AGENT_RAPTURE);
        if (!battle.m_IsBigBossStage)
            return NimbrelDef::GetTips(battle.m_IsBossCountDownDie ? TIPS_PLACE::BATTLE_COUNTDOWN_LOSE
                                                                   : TIPS_PLACE::BATTLE_LOSE);
        const EX_TOWER_KIND kind = EventDef::GetExTowerKind(battle.m_QuestEventID);
        // Names of raid tips that would not help in this battle, passed along with the request. A
        // rescue battle that allows only one try, for instance, collects both tips_union_help and
        // tips_union_retry.
        List<std::string> useless;
        if (battle.m_IsBigBossRescue || battle.m_BigBossBattleRescueDisable) useless.push_back("tips_union_help");
        if (battle.m_BigBossBattleOnceBattle) useless.push_back("tips_union_retry");
        if (QuestDef::GetEventQuestFirst(EX_TOWER_KIND::FORTRESS) ||
            (kind != EX_TOWER_KIND::BIG_BOSS && kind != EX_TOWER_KIND::GUERRILLA))
            useless.push_back("tips_union_chara");
        return NimbrelDef::GetTips(TIPS_PLACE::BIG_BOSS, useless);
    }
};

// Decides whether the battle goes on, is won or is lost. It waits a moment, tries the ways to go
// on without paying, asks after the raid if there is one, and then judges. A loss is shown first
// and leads either to the offer to continue or to admitDefeat.
class State_BattleTurn_ResultCheck : public DefeatState {
    COMPONENT(State_BattleTurn_ResultCheck, DefeatState)
    void Enter() override {
        Super::Enter();
        m_Timer = Params::Pfm()->BattleEndResultWait;
    }
    void step() override {
        switch (m_Rno) {
            case DECIDE:
                // The order matters: lastChance changes the flow when it succeeds, so it must not
                // be asked before the wait is over. When it returns true it has already chosen
                // what comes next.
                if (!isOver(m_Timer) || lastChance()) return;
                // Only a battle that seems won and belongs to a raid is checked with the server.
                // The routine runs on by itself and brings step() back at HEARD.
                if (Computer().IsQuestClear() && !setting().m_BigBossBattleId.empty()) return void(hearOfOthers());
                [[fallthrough]];
            // The win is judged anew here, not taken over from DECIDE, because hearOfOthers may
            // have turned it into a loss meanwhile.
            case HEARD:
                m_Rno = TELL_DEFEAT;
                return decide();
            case TELL_DEFEAT:
                // Waits for the defeat show that decide() started. When the boss left by countdown
                // no show was started, so this does not hold the flow up for one.
                if (ui().m_WinLose->IsActive()) return;
                // decide() has set this flag. If no continue is possible, admitDefeat takes over
                // and pauses this state.
                if (!m_IsAbleContinue) return void(admitDefeat());
                m_Owner->ResetState();
                return to(S::CONTINUE);
            case GO_ON:  // somebody stood up again
                m_Owner->ResetState();
                return to(S::TURN_END);
        }
    }

  private:
    // The values of m_Rno in step(). kPaused stands outside them, so a running routine is not
    // disturbed.
    enum Step { DECIDE, HEARD, TELL_DEFEAT, GO_ON };
    // Its hour may have ended, or its finder given up, before it fell here.
    Routine hearOfOthers() {
        m_Rno = kPaused;
        const Ptr<EntityBigBossData> raid = co_await HearOfRaid(*this, setting());
        // Set before the early return, so that the flow resumes at HEARD whatever the answer was.
        m_Rno = HEARD;
        // The victory stands if the raid is still open or has been beaten, by whomever. No raid at
        // all in the answer counts as gone.
        if (raid && (raid->IsOpen() || raid->IsBeaten())) co_return;
        BattleSetting& battle = setting();
        // Takes the victory back: the kills are forgotten and the countdown counts as run out.
        // That flag also shuts the second way to win in decide(), where survivors would otherwise
        // be enough.
        battle.m_KillKeySpEmList.clear();
        battle.m_QuestClearStatus = QUEST_CLEAR_STATUS::NOT_CLEAR;
        battle.m_IsBossCountDownDie = true;
        BossComputer().DoComputeBigBossEnd();
        play(BTL_PFM_CLASS::ENEMY_END_BIG_BOSS);
    }
    // Returns true if the battle goes on without a verdict. It applies only when nobody is left
    // standing, and not when the quest was already cleared or continuing is forbidden.
    bool lastChance() {
        const BattleSetting& battle = setting();
        if (battle.m_QuestClearStatus == QUEST_CLEAR_STATUS::CLEARED_BACK || battle.m_IsCanNotContinue ||
            !nobodyLives())
            return false;
        // The blessing comes before the next party member, so a substitute is called only when
        // nobody can be raised this way.
        if (Computer().CheckDivineBressing()) {
            // The next step() then goes to the end of the turn instead of judging a battle that is
            // no longer lost.
            m_Rno = GO_ON;
            play(BTL_PFM_CLASS::DIVINNE_BRESSING);
            return true;
        }
        // Without valid support there is no next member. One who is already dead does not help
        // either, and the battle is then judged.
        const Ptr<PlayerParam> next = battle.IsValidSupport() ? battle.GetNextBuddyPlParam() : nullptr;
        if (!next || next->IsDie()) return false;
        to(S::CHANGE_AGENT);
        return true;
    }
    void decide() {
        BattleSetting& battle = setting();
        ui().m_UIStatus->SetAgentDyingAnim(false);
        board().SetAllIconNeutral(false);
        // A limit of zero or less means no limit. With a limit of 10, turn count 9 is still in
        // time and 10 is not.
        const bool in_time = battle.m_LimitTime <= 0 || battle.m_SpEmTurnNum < battle.m_LimitTime;
        // There are two ways to win: the quest is cleared, or somebody still lives, in time, and
        // the boss has not left by countdown. The second lets a battle without a cleared quest end
        // well.
        const bool is_win = Computer().IsQuestClear() || (!nobodyLives() && in_time && !battle.m_IsBossCountDownDie);
        battle.m_QuestResult = is_win ? QUEST_RESULT::WIN : QUEST_RESULT::LOSE;
        m_IsAbleContinue = !is_win && battle.IsAbleContinue();
        // Score and gold are settled only when the verdict is final. If a continue is on offer
        // this is left to giveUp() in the Continue state, so that a battle taken up again is not
        // settled early.
        if (!m_IsAbleContinue) Computer().CalcFinalScoreGold(false);
        if (is_win) return to(S::BATTLE_WIN_PERFORM);
        const bool boss_leaves = battle.m_IsBossCountDownDie && battle.m_IsBigBossStage;  // and has said so
        // No defeat show is started here, only the music changes. step() then finds nothing to
        // wait for at TELL_DEFEAT.
        if (boss_leaves) return playMusic(BGM_NAME::BGM_005);
        ui().m_WinLose->StartPerform(QUEST_RESULT::LOSE, true);
        performer().PlaySE(SE_NAME::ANIMATION_GAMEOVER);
    }
    bool m_IsAbleContinue = false;
    float m_Timer = 0;
};

// Shows the victory as a row of steps, each waiting for what the one before it started: a word of
// praise in the free tutorial battle, the big boss banner or the usual win show, then the result.
class State_BattleTurn_BattleWinPerform : public StepsState<State_BattleTurn_BattleWinPerform> {
    COMPONENT(State_BattleTurn_BattleWinPerform, EffectsState)
    void Enter() override {
        Super::Enter();
        m_Timer = 0.5f;
        m_IsPraised = false;
    }
    void step() override {
        static constexpr Step kSteps[] = {&Self::praise, &Self::listen, &Self::tellOfBigBoss, &Self::win, &Self::end};
        run(kSteps);
    }

  private:
    bool praise() {
        // again() keeps the state at this step. Both the half second and any banner still running
        // must be over before the praise.
        if (!isOver(m_Timer) || !performer().IsBannerEnd()) return again();
        const tutorial_comment_tblRow* words =
            setting().m_IsTutorialFreePlay ? NimbrelDef::GetTutorialComment(200) : nullptr;
        // Without words there is nothing to wait for, so listen() lets the flow pass. With words
        // the flag stays false until the dialog calls back.
        m_IsPraised = !words;
        if (words)
            Guide::Of(ui()).OpenTutorialMessageDialog(
                *words, [this] { m_IsPraised = true; }, 0, 0);
        return true;
    }
    // Holds the flow only while the tutorial dialog is still open.
    bool listen() { return !m_IsPraised && again(); }
    bool tellOfBigBoss() {
        if (!setting().m_IsBigBossStage) return false;
        performer().PlayBanner(BATTLE_BANNER::BIG_BOSS_DEFEAT, {}, SE_NAME::BATTLE_BIG_BOSS_DEFEAT);
        playMusic(BGM_NAME::BGM_004);
        return true;
    }
    bool win() {
        // Waits for the big boss banner of the step before. On such a stage that banner takes the
        // place of the win show.
        if (!performer().IsBannerEnd()) return again();
        // Endless towers have no other victory than to have come so far.
        if (!setting().m_IsBigBossStage) ui().m_WinLose->StartPerform(QUEST_RESULT::WIN, true);
        return true;
    }
    bool end() {
        // On a big boss stage no win show was started here, so this step has none to wait for.
        if (ui().m_WinLose->IsActive()) return again();
        m_Owner->ResetState();
        to(S::QUEST_RESULT_DISP);
        return true;
    }
    bool m_IsPraised = false;
    float m_Timer = 0;
};

// All key enemies have fallen: the battle is over, or a tower's next floor begins.
class State_BattleTurn_QuestClearGoOrBackConfirm : public BattleFlowState {
    COMPONENT(State_BattleTurn_QuestClearGoOrBackConfirm, BattleFlowState)
    void step() override {
        BattleSetting& battle = setting();
        if (battle.m_IsTutorialProgressPlay) return to(S::TUTORIAL_PROGRESS);
        // nextFloor() also counts the floor up, so it must be called once for each cleared floor,
        // and what follows already sees the new number.
        if (!nextFloor()) {
            // This status makes lastChance() in ResultCheck step aside, so a finished quest goes
            // to the verdict even if nobody is left standing.
            battle.m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
            return to(S::RESULT_CHECK);
        }
        Computer().initMakeEmSetTable();
        Computer().initMakeSpEmSetTable();
        if (!battle.m_IsInfinityTower) ChangeFloorTrap();
        // The new floor starts without kills or a cleared status. Otherwise the key enemies of the
        // last floor would still count on this one.
        battle.m_QuestClearStatus = QUEST_CLEAR_STATUS::NOT_CLEAR;
        battle.m_KillKeySpEmList.clear();
        battle.m_KillEmNumPerKeySpEm = battle.m_KillBigBossEmNumPerKeySpEm = 0;
        ui().m_UIProgressBar->ApplyFloor();
        ui().m_UIProgressBar->ApplyParam(true, false);
        to(S::FLOOR_CLEAR_GO_NEXT_PERFORM);
    }

  private:
    // Tells whether another floor follows, and moves the counters whenever this is a tower. In a
    // tower of 10 floors, clearing floor 9 gives 10 and goes on. Clearing floor 10 gives 11, which
    // ends the tower with the score's floor raised as well. An endless tower has no such end.
    bool nextFloor() {
        BattleSetting& battle = setting();
        if (!battle.m_IsInfinityTower && !battle.m_IsTower) return false;
        ++battle.m_TowerFloor;
        ++battle.m_ScoreParam._tower_floor;
        return battle.m_IsInfinityTower || battle.m_TowerFloor <= battle.GetStageData().m_Floor;
    }
};

// Announces the new floor with a banner, then lets another party member take over where the tower
// asks for it, returns to a reserved state if there is one, or ends the turn.
class State_BattleTurn_FloorClearGoNextPerform : public BattleFlowState {
    COMPONENT(State_BattleTurn_FloorClearGoNextPerform, BattleFlowState)
    void step() override {
        if (m_Rno == 0) {
            m_Rno = 1;
            const BattleSetting& tower = setting();
            // An ex tower shows its height too: floor 3 of 10 reads "3F / 10F". Other towers show
            // just "3F".
            const std::string last = tower.m_IsExTower ? fmt::format(" / {}F", tower.m_MaxTowerFloor) : "";
            performer().PlaySE(SE_NAME::TOWERCUTIN);
            performer().PlayBanner(BATTLE_BANNER::STAGE_INFO, fmt::format("{}F{}", tower.m_TowerFloor, last));
            return;
        }
        // The banner is started once, at m_Rno 0. Later calls only wait here until it is gone.
        if (!performer().IsBannerEnd()) return;
        if (hasOtherAgent()) {
            m_Owner->ResetState();
            return detour(S::CHANGE_AGENT, 1);
        }
        if (m_Owner->CheckReserveState()) return m_Owner->ReturnReserveState();
        to(S::TURN_END_BEFORE);
    }

  private:
    // In some towers each floor is fought by the next of the party.
    bool hasOtherAgent() const {
        const BattleSetting& tower = setting();
        // m_AgentSeqNum counts from zero and floors from one. On floor 3 the member with number 2
        // is already right, since 2 + 1 is 3, while number 1 has to make way. With a party of
        // three, floor 4 asks for no change, so whoever fought last stays.
        return tower.IsBattleModeTagMTM() && tower.m_TowerFloor > 1 && tower.m_TowerFloor != tower.m_AgentSeqNum + 1 &&
               tower.m_TowerFloor <= tower.m_SetPlParams.Count();
    }
};

// ---- Once more ------------------------------------------------------------------------------------------------------

class State_BattleTurn_Continue : public DefeatState {
    // Offers to take up a lost battle for gems, an item or an advert. Answers are read in step()
    // while m_Rno is ASK. Every way to go on ends in rise(), and every refusal in giveUp().
    COMPONENT(State_BattleTurn_Continue, DefeatState)
    void Enter() override {
        Super::Enter();
        const CmnParam& costs = *Params::Cmn();
        const bool is_free = setting().m_IsTutorial;
        // In a tutorial the price is zero in gems and in items, but the item's id is kept, since
        // the dialog still shows it.
        m_Gem = is_free ? 0 : costs.BattleContinueRequireGem;
        m_Item = costs.BattleContinueRequireItemId;
        m_ItemCount = is_free ? 0 : costs.BattleContinueRequireItemCnt;
        ui().m_WinLose->SetDispOff();
        if (setting().m_IsTutorialFreePlay) return say(5000);
        // A continue that was paid for but not yet played out is granted at once, without asking
        // or charging again.
        if (const BTL_CONTINUE_RESULT paid = paidBefore(); paid != BTL_CONTINUE_RESULT::NOT_SELECT) return rise(paid);
        unlessOver([this] { ask(); });
    }
    void step() override {
        if (m_Rno == ASK) return follow(dialog().TakeAnswer());
        // rise() opened the film dialog. Music and the end of the turn wait until it is closed.
        if (m_Rno != RISE || ui().m_IsOpenMovieContinueDialog) return;
        playMusic(Sys::Battle()->CurrentBattleBgm());
        to(S::TURN_END);
    }

  private:
    enum Step { ASK, RISE };
    using Answer = BattleUIContinueConfirmDialog::Answer;
    // Each way to pay goes through unlessOver, so the raid is checked again right before anything
    // is spent, however long the player took to answer. NONE means no answer yet, and step() asks
    // again.
    void follow(Answer answer) {
        switch (answer) {
            case Answer::YES:
                return askHow();
            case Answer::NO:
                return giveUp();
            case Answer::GEMS:
                return void(unlessOver([this] { payGems(); }));
            case Answer::ITEM:
                return void(unlessOver([this] { payItem(); }));
            case Answer::FILM:
                return void(unlessOver([this] { watch(); }));
            case Answer::BUY_GEMS:
                return void(shop());
            case Answer::BACK:
                return askAgain();
            case Answer::NONE:
                return;
        }
    }
    BattleUIContinueConfirmDialog& dialog() const { return *ui().m_ContinueConfirmDialog; }
    int owned() const { return CurrentPlayer().m_Inventory._material->GetAmount(m_Item); }

    // Nobody stands up, and pays for it, before a great shadow that has gone meanwhile.
    Routine unlessOver(std::function<void()> goOn) {
        m_Rno = kPaused;
        // goOn is taken by value, so it lives in the routine's own frame and can still be called
        // after this wait, when the caller has long returned.
        const bool is_over = co_await isOver();
        // Set before goOn runs, not after, because goOn may choose its own step: rise() sets RISE
        // and riseOnceSaved() sets kPaused, and ASK would overwrite them.
        m_Rno = ASK;
        if (!is_over) co_return goOn();
        m_Rno = kPaused;
        co_await Tell("この討伐は、もう終わっています");
        giveUp();
    }
    // Asks the cheap questions first: a battle without a raid is never over this way, and a
    // timeout known here needs no request. Unlike in ResultCheck, a raid that was beaten does not
    // pass, as only an open one is worth paying for.
    Reply<bool> isOver() {
        if (setting().m_BigBossBattleId.empty()) co_return false;
        if (BossComputer().IsBigBossTimeout()) co_return true;
        const Ptr<EntityBigBossData> raid = co_await HearOfRaid(*this, setting());
        co_return !raid || !raid->IsOpen();
    }

    void ask() {
        ui().OpenContinueConfirmDialog();
        dialog().SetGemNum(m_Gem);
        dialog().SetItemNum(m_Item, m_ItemCount, owned());
    }
    // Shows the ways to pay and how often each may still be used. The item count is read afresh,
    // and ASK is set again because shop() comes back here from its pause.
    void askHow() {
        dialog().SetDispMode(BTL_CONTINUE_STEP::GEM_OR_PLAY);
        dialog().ApplyRestCnt(setting().m_RestContinueUseGemCnt, setting().m_RestContinueUseItemCnt,
                              owned() >= m_ItemCount, setting().m_RestContinuePlayAdCnt);
        m_Rno = ASK;
    }
    void askAgain() {
        // Closing and opening again brings the dialog back to its first question, with the prices
        // filled in anew.
        ui().CloseContinueConfirmDialog();
        ask();
    }
    // In the lessons somebody says a word, and the battle goes on for nothing.
    void say(int comment) {
        m_Rno = kPaused;
        const tutorial_comment_tblRow* words = NimbrelDef::GetTutorialComment(comment);
        // Comment 5000 is followed by 5001, and after that the battle goes on with no payment
        // noted. If a comment is not found its turn is skipped, so the lesson cannot get stuck.
        const auto goOn = [this, comment] { comment == 5000 ? say(5001) : rise(BTL_CONTINUE_RESULT::NOT_SELECT); };
        words ? Guide::Of(ui()).OpenTutorialMessageDialog(*words, goOn, 0, 0) : goOn();
    }
    // Settles the defeat that decide() in ResultCheck had left open, including score and gold, and
    // then leaves by way of admitDefeat.
    void giveUp() {
        setting().m_QuestResult = QUEST_RESULT::LOSE;
        Computer().CalcFinalScoreGold(false);
        ui().CloseContinueConfirmDialog();
        admitDefeat();
    }
    // The program ended before the next turn, and the battle was taken up from the last one.
    BTL_CONTINUE_RESULT paidBefore() const {
        const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
        // Compares the uses left in the battle with the number noted at payment. With 3 left,
        // paying notes 2. If the battle resumes from before that, it still says 3, and 3 > 2 means
        // already paid. At 2 against 2 nothing is owed. Without a note nothing counts as paid.
        const auto is_paid = [](int left, std::optional<int> known) { return known && left > *known; };
        if (order && is_paid(setting().m_RestContinueUseGemCnt, order->rises_for_gems))
            return BTL_CONTINUE_RESULT::SELECT_GEM;
        if (order && is_paid(setting().m_RestContinueUseItemCnt, order->rises_for_items))
            return BTL_CONTINUE_RESULT::SELECT_ITEM;
        return BTL_CONTINUE_RESULT::NOT_SELECT;
    }
    void payGems() {
        // Nothing is taken if the gems do not suffice. The dialog asks about buying some, and
        // since m_Rno is still ASK its answer is read as usual.
        if (!CurrentPlayer().IsEnoughGem(m_Gem)) return dialog().SetDispMode(BTL_CONTINUE_STEP::BUY_GEM_Y_OR_N);
        Sys::DataStore()->UseCapital(REQUIRE_CAP_TYPE::GEM, m_Gem);
        Sys::External()->AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GEM, "コンティニュー", m_Gem);
        Sys::External()->AttributionBuyEvent("continue", std::to_string(m_Gem));
        // Notes the payment in the battle order before the save in riseOnceSaved, so that the
        // spent gems and the right to rise are kept together.
        report(CurrentPlayer().m_Status.m_Gem, 0);
        riseOnceSaved(BTL_CONTINUE_RESULT::SELECT_GEM);
    }
    void payItem() {
        // If the item cannot be removed the player stays in the dialog. A free continue, with a
        // count of zero, goes on regardless of what the removal returned.
        if (!CurrentPlayer().m_Inventory._material->RemoveItem(m_Item, m_ItemCount) && m_ItemCount > 0) return;
        report(0, m_Item);
        Sys::External()->AnalyticsUseItemEvent("コンティニュー", m_Item, m_ItemCount);
        riseOnceSaved(BTL_CONTINUE_RESULT::SELECT_ITEM);
    }
    Routine shop() {
        m_Rno = kPaused;
        co_await ShowGoods(*this, "gem");
        // Whether or not something was bought, the player returns to the choice of payment and not
        // to the first question.
        askHow();
    }
    Routine watch() {
        m_Rno = kPaused;
        Sys::Sound()->StopBGM();
        const FilmEnd end = co_await PlayWholeAdvert(*this);
        // An advert costs nothing from the player's record, so there is no note to save before
        // rising. It must have been watched to its end.
        if (end == FilmEnd::SEEN) co_return rise(BTL_CONTINUE_RESULT::SELECT_PLAY);
        playMusic(Sys::Battle()->CurrentBattleBgm());  // nothing was seen: another way may do
        m_Rno = ASK;
    }
    void report(int gems_left, int item) const {
        if (const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle) {
            if (item)
                order->rises_for_items = setting().m_RestContinueUseItemCnt - 1;
            else
                order->rises_for_gems = setting().m_RestContinueUseGemCnt - 1;
        }
        Sys::Net()->SendActivityLog(
            "battle_continue", {{"stage_id", setting().m_QuestStageID}, {"use_gem", gems_left}, {"use_item", item}});
    }
    // The battle's file must not be ahead of the record that pays for it.
    Routine riseOnceSaved(BTL_CONTINUE_RESULT payment) {
        m_Rno = kPaused;
        co_await SaveAndWait(*this);
        rise(payment);
    }
    // The single way back into the battle, whatever was paid. It reopens the verdict, computes the
    // revival, brings the display up to date and leaves the rest to step() through RISE.
    void rise(BTL_CONTINUE_RESULT payment) {
        setting().m_ContinueResult = payment;
        ui().CloseContinueConfirmDialog();
        setting().m_QuestResult = QUEST_RESULT::NONE;  // it is open again
        // decide() accepts no survivors as winners while this flag is set, so it must not outlive
        // the defeat it caused.
        setting().m_IsBossCountDownDie = false;
        Computer().DoComputePlContinue();
        ui().OpenMovieContinue();
        ui().m_UIStatus->InitialApplyImmediate(true, false);
        enemies().UpdateEmParamAll();
        m_Rno = RISE;
    }
    int m_Gem = 0, m_Item = 0, m_ItemCount = 0;
};

// ---- What it brought ------------------------------------------------------------------------------------------------

class State_BattleTurn_QuestResultDisp : public BattleFlowState {
    // Runs as one long routine started on entry, with no step() of its own. The result is reported
    // and saved first, then shown, followed by rewards, ranking and the lucky box, and at last the
    // map is opened.
    COMPONENT(State_BattleTurn_QuestResultDisp, BattleFlowState)
    void Enter() override {
        Super::Enter();
        showAll();
    }

  private:
    Routine showAll() {
        Sys::Scene()->LoadAhead("SceneQuest");
        SysDataStore& store = *Sys::DataStore();
        // Shared, because the check handed to Ask writes it and this routine reads it afterwards.
        // Offline it stays empty, and the parts that need the server's answer are skipped.
        const std::shared_ptr<JsonResBattleResult> answer = std::make_shared<JsonResBattleResult>();
        co_await HearNotices(*this);
        if (store.m_IsOnline) {
            const auto asked = std::make_shared<Asked>();
            if (const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle) asked->id = order->id;
            // An answer counts only if it can be parsed, holds a battle result and has the status
            // "OK". Until then the shared answer is left untouched.
            asked->sound = [answer] {
                std::optional<JsonResBattleResult> told = Sys::Net()->ParseJSON<JsonResBattleResult>();
                if (!told || !told->battleResult || told->battleResult->status != "OK") return false;
                *answer = std::move(*told);
                return true;
            };
            co_await Ask(
                *this, [this] { return request(); }, asked);
        }
        if (const Ptr<JsonResChunkBattleResult>& told = answer->battleResult) {
            UserAcvRecord& record = store.m_UserGameData->m_AcvRecord;
            // The best score can only rise. Event points are taken over only when above zero, so a
            // result without any does not wipe those already held.
            record._best_weekly_score = std::max(record._best_weekly_score, told->current_score);
            if (told->event_current_point > 0) store.m_EventPoint[setting().m_QuestEventID] = told->event_current_point;
        }
        // Held in an optional so that it can be let go before the routine ends, at held.reset().
        // It must exist before the unlock check, whose notices it is to hold back.
        std::optional<HeldNotices> held(std::in_place);  // what was achieved is told last
        ToQuest next = SaveLastResultAndUnlockCheck(setting(), answer->battleResult);
        co_await WaitUntilSaved(*this);
        // Only after the save is done. If the program ended in between, the battle could otherwise
        // be gone without its result having been kept.
        Sys::Battle()->DeleteBattleSaveData();

        // What a big boss brings is told on the map, to all who fought.
        if (setting().m_IsInfinityTower ||
            (setting().m_QuestResult == QUEST_RESULT::WIN && !setting().m_IsBigBossStage)) {
            const Ref<CmnFadeController> fade = Sys::CmnUI()->CmnFade();
            fade->SetFade(FADE_TYPE::OUT, FADE_COLOR::BLACK, 0.15f);
            // As long as the fade itself, so the battle screen is taken apart behind full black.
            // It fades in again once the result dialog is open.
            co_await Seconds(0.15f);
            ui().m_WinLose->SetDispOff();
            if (const auto weather = World::FindComponent<BattleUIStageEffect>())
                weather->Remove(), weather->Host().SetActive(false);  // with its veils and marks
            ui().m_UIProgressBar->Host().SetActive(false);
            ui().m_UIStatus->Host().SetActive(false);
            ui().m_GridMap->Host().Parent()->SetActive(false);  // with its frame
            // Moves the rewards into the dialog and leaves the lists in next empty, so they do not
            // travel on to the map as well. When this dialog is not shown they stay in next.
            ui().m_ResultDialog->m_Rewards = std::exchange(next.rewards, {});
            ui().m_ResultDialog->m_MissionRewards = std::exchange(next.mission_rewards, {});
            ui().OpenResultDialog();
            fade->SetFade(FADE_TYPE::IN, FADE_COLOR::BLACK, 0.3f);
            if (setting().m_IsTutorialFreePlay) co_await explain();
            co_await Until([this] { return !ui().m_IsOpenResultDialog; });
        }
        if (answer->battleResult) {
            const Ptr<JsonResChunkBattleResult>& told = answer->battleResult;
            co_await tellRewards(told);
            const HelperThanks thanks = ThanksOf(*told);
            const std::string seed = std::to_string(setting().m_Seed);
            if (setting().m_Helper) co_await ThankHelper(*this, setting().m_Helper, thanks, seed);
        }
        // The result of the battle may have left dialogs open. Neither the ranking nor the lucky
        // box may start over them.
        co_await Until([] { return !Sys::CmnUI()->CmnDialog()->IsOpen(); });
        if (setting().m_IsScoreRanking && store.m_IsOnline) co_await enterRanking();

        held.reset();
        co_await offerLuckyBox();
        Sys::Sound()->StopBGMFadeOut(1.75f);
        Sys::Scene()->Jump("SceneQuest", std::move(next));
        to(S::IDLE);
    }

    // Now and then.
    Routine offerLuckyBox() {
        const QuestCmnParam& quests = *Params::Quest();
        LuckyOffer offer{.gold = 150};
        LuckyEnd end{};
        // The dice are thrown only for a victory on a stage that allows it. A rate of 30 lets the
        // throws 1 to 30 through.
        if (setting().m_QuestResult == QUEST_RESULT::WIN && setting().GetStageData().IsPlayInterstitial() &&
            Random::Looks().Range(1, 100) <= quests.BattleInterstitialApperRate) {
            // A reference into the player's history, so the count outlasts this battle. With a
            // limit of 3 the first three offers set asks, and after that the count no longer
            // grows.
            int& asked = CurrentPlayer().m_HistoryData.m_InterstitialConfirmCount;
            offer.asks = asked < quests.BttaleInterstitialConfirmCount;
            asked += offer.asks;
            if (Random::Looks().Range(1, 100) < quests.BttaleInterstitialGemRate)
                offer.gems = quests.BttaleInterstitialGemNum;
            // A window that closes without an answer counts as declined.
            end = (co_await Open<LuckyBoxWindow>(offer)).value_or(LuckyEnd::Declined);
        }
        // Gold and gems are given only for an advert that was watched. Zero amounts are then
        // skipped by give() and reported as zero.
        if (end != LuckyEnd::Watched) offer.gold = offer.gems = 0;
        const auto give = [](ACV_REWARD_KIND kind, REQUIRE_CAP_TYPE type, int count) {
            if (count < 1) return;
            Sys::DataStore()->AddCapital(kind, count);
            Sys::External()->AnalyticsGetCapitalEvent(type, "インタースティシャル広告", count);
        };
        give(ACV_REWARD_KIND::GOLD, REQUIRE_CAP_TYPE::GOLD, offer.gold);
        give(ACV_REWARD_KIND::GEM, REQUIRE_CAP_TYPE::GEM, offer.gems);
        // Saved even after a refusal, because the count of questions above has changed as well.
        if (end != LuckyEnd::None) Sys::DataStore()->SaveUserGameData(false);
        Sys::Net()->SendActivityLog("stage", {{"stage_id", setting().m_QuestStageID},
                                              {"step", 3},
                                              {"lucky", static_cast<int>(end)},
                                              {"gem", offer.gems},
                                              {"gold", offer.gold}});
    }

    // Of a lent one, the player's own record knows nothing.
    static EntityAgent recordOf(AGENT_ID id) {
        // A locked agent was lent, so the sample status is sent in place of the player's own. Both
        // the battle result and the ranking take their agent from here.
        const Ptr<AgentUnlockParam> own = CurrentPlayer().m_AgentUnlockData.GetParam(id);
        EntityAgent agent;
        agent.SetData(own->IsLock() ? *AgentDef::GetSampleStatus(id) : *own);
        return agent;
    }
    SysNet::Client request() const {
        const EntityAgent agent = recordOf(setting().m_AgentID);
        const Ptr<Enemy>& boss = enemies().m_BigBoss;
        // A boss alone is not enough: without a raid id its data is left out and null is sent.
        const bool is_raid = boss && !setting().m_BigBossBattleId.empty();  // of others, too
        return Sys::Net()->CreateGameRequest(
            JsonReqBattleResult(setting(), agent, is_raid ? boss->_Param.get() : nullptr, false));
    }

    // How far the party got in a tower, beside the others.
    Routine enterRanking() {
        // A copy, which the request below captures by value, so a repeated request sends the same
        // run.
        const QuestScoreData run = *Sys::Battle()->m_CurrentQuestScoreData;
        EventCounter::Get().AnalyticsLogEvent(
            "post_score",
            {{"score", std::to_string(run.score)},
             {"character", fmt::format("{}_{}", EnumText(setting().m_QuestKind), setting().m_QuestStageID)}});
        const auto request = [this, run] {
            const std::string tower = fmt::format("tower_{}", setting().GetStageData().AreaData().m_AreaNo);
            return Sys::Net()->CreateGameRequest(
                JsonReqRegistScoreRanking(tower, run.score, run.floor, run.turn, recordOf(run.agent_id)));
        };
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;  // the battle itself is counted already
        asked->sound = Reads<JsonResChunkRegistScoreRanking>;
        co_await Ask(*this, request, asked);
    }

    // The first result is read together.
    Routine explain() {
        // The remarks wait until the dialog has finished telling its figures, so that they do not
        // talk over them. The help page follows last.
        co_await Until([this] { return !ui().m_ResultDialog->IsTelling(); });
        co_await Guide::Of(ui()).Say(201, 204, {0, -230});
        const List<std::string> pages{"reward_kind"};
        co_await ShowHelp(*this, pages);
    }

    // Takes the pointer by value, which keeps the result alive while the reference to it is used
    // across all these waits. Each window is awaited before the next: week, month, team, gains,
    // event, then tickets.
    Routine tellRewards(Ptr<JsonResChunkBattleResult> told) {
        const JsonResChunkBattleResult& result = *told;
        co_await TellMarks(*this, {result.incentives, result.next_mark, result.current_score,
                                   "全ての週間スコア到達報酬を受け取りました"});
        co_await TellMarks(*this, {result.incentives_monthly, result.next_mark_monthly, result.current_score_monthly,
                                   "全ての月間スコア到達報酬を受け取りました"});
        co_await TellMarks(*this, {result.team_incentives, result.team_next_mark, result.personal_team_score,
                                   "全ての大部隊貢献pt到達報酬を受け取りました"});
        co_await TellGains(*this, told);
        co_await TellMarks(*this, {result.event_mark_incentives, result.event_next_mark, result.event_acc_point,
                                   "全ての到達報酬を受け取りました"});
        co_await TellVoteTickets(*this, result.incentive_vote_ticket);
    }
};

// Each class marked with COMPONENT above has its line here.
FIELDS(DefeatState)
FIELDS(State_BattleTurn_ResultCheck)
FIELDS(State_BattleTurn_BattleWinPerform)
FIELDS(State_BattleTurn_QuestClearGoOrBackConfirm)
FIELDS(State_BattleTurn_FloorClearGoNextPerform)
FIELDS(State_BattleTurn_Continue)
FIELDS(State_BattleTurn_QuestResultDisp)

}  // namespace

}  // namespace zel
