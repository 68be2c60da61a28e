// Battles, as players fight them: with a finger on the board.
#include <thread>

#include "app/util/numbers.h"
#include "battle/board/board_picture.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/screen.h"
#include "data/actions/agents_equip.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/turn.h"
#include "data/defs/params/common.h"
#include "data/defs/reward.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/agent_def.h"
#include "data/player/arms.h"
#include "data/player/battle_order.h"
#include "data/player/quest_score.h"
#include "data/player/user_game_data.h"
#include "player.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"

namespace zel {
namespace {

using namespace std::chrono_literals;

// Plays battles through the real screens with a simulated finger, and checks what they leave in
// the battle's setting and the player's data. SetUp ends at home; from there a test either calls
// ToBattle for agent 1 on stage 1, jumps with an order of its own, or touches its way through the
// menus. Lines are traced turn by turn, with WaitForTurn between them, since the board has to be
// ready for the next one. Many tests write straight into the running battle, such as health or
// skills, to reach a rare moment quickly, and so need an active battle first.
class Battles : public Player {
  protected:
    // Straight home: the first battle has a test of its own.
    void SetUp() override {
        Player::SetUp();
        server.Between([this] { server.content.calendar.turns = {{211}, {2001}}; });  // no list is longer on some days
        GoHome();
    }
    void Frame() override {
        // Frames are faster here than the search for a line, which has its own threads and a limit.
        if (IsInBattle() && Sys::Battle()->m_IconManager->m_IsAutoTraceSearching) std::this_thread::sleep_for(5ms);
        Player::Frame();
    }
    // A failed ASSERT leaves only this method, not the test that called it; callers that must not
    // go on have to ask HasFatalFailure.
    void ToBattle() {
        Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1});  // the way there has walks of its own
        ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
        WaitForTurn();
    }

    // Every cell has a panel of its own, which lies there.
    static void CheckBoard() {
        const IconList panels = Sys::Battle()->m_IconManager->GetIconList();
        ASSERT_EQ(panels.Count(), 36);
        for (const Ref<BattleIcon>& icon : panels) {
            const Vec3 at = icon->Host().Position();
            const Vec2 cell = PictureOfBoard().PlaceOf(icon->m_Row, icon->m_Col);
            // Less than one unit of distance is allowed on each axis. The count at the end of the
            // message tells a panel that is listed twice from one that merely lies in the wrong
            // place.
            ASSERT_TRUE(icon->Host().Active() && std::abs(at.x - cell.x) < 1 && std::abs(at.y - cell.y) < 1)
                << icon->Host().Name() << " of row " << icon->m_Row << " and column " << icon->m_Col << " lies at "
                << at.x << " " << at.y << ", active " << icon->Host().Active() << ", of " << cell.x << " " << cell.y
                << "; " << EnumText(icon->m_Kind) << " " << EnumText(PictureOf(*icon).m_State) << " "
                << std::ranges::count(panels, icon);
        }
    }
    void FightOn() {
        // The limit ends a battle that nobody wins, so callers have to look at the result
        // themselves.
        for (int i = 0; i < 60 && !IsOver(); ++i) {
            Trace(BestLine());
            WaitForTurn();
            // After the last blow no turn comes back, and the board need not be in order any more.
            if (IsMyTurn()) CheckBoard();
            // CheckBoard's own ASSERT returns only from CheckBoard, so the loop has to be left
            // here.
            if (HasFatalFailure()) return;
        }
    }
    // Each touch opens or closes what those words stand on.
    struct Step {
        std::string touch, words;
        bool opens;
    };
    void CheckTouches(const std::vector<Step>& steps) {
        for (const Step& step : steps) {
            SCOPED_TRACE(step.touch);
            Touch(step.touch);
            // Compared with opens rather than just asked for, so the same loop waits for words to
            // come and for words to go.
            ASSERT_TRUE(Wait([&] { return Shows(step.words) == step.opens; }, 5)) << step.words;
            Picture();
        }
    }
    static BattleShows& Performer() { return *Sys::Battle()->m_UIController->m_Performer->Get<BattleShows>(); }
    // Whether a tap makes a show shorter.
    bool IsHurried(const std::function<void()>& start) {
        // Indexed by tapped: 0 holds the length without a tap, 1 the length with one, both counted
        // in frames.
        int lengths[2];
        for (const bool tapped : {false, true}) {
            const int before = frames;
            start();
            // Gives the show time to begin, so that the tap meets it running and the wait below
            // doesn't end on the state before it.
            Pass(0.2f);
            if (tapped) Tap(View::ToPixel({}));
            // The result is ignored on purpose of the measure: a show that doesn't end is simply
            // as long as the limit, and a tap that changes nothing then isn't shorter.
            Wait([] { return Performer().IsBannerEnd() && Performer().IsCutinEnd(); }, 20);
            lengths[tapped] = frames - before;
        }
        return lengths[1] < lengths[0];
    }
    // Through all pages of what it brought.
    void ToMap() {
        PressUntil([] { return Find("出撃準備", true).has_value(); });
    }
    // Works inside the condition of a Wait: each round first asks whether the goal is there, so
    // nothing is pressed once it is. Otherwise it presses whichever of the known buttons it finds
    // and lets the next round ask again. One round can press several, as each is looked up after
    // the one before was released.
    void PressUntil(const std::function<bool()>& is_there) {
        ASSERT_TRUE(Wait([&] {
            if (is_there()) return true;
            if (Read()) return false;
            for (const char* button : {"SKIP", "次へ", "OK", "閉じる", "あとで"})
                if (const std::optional<Vec2> at = Find(button, true)) {
                    Picture();
                    Input::Press(1, *at);
                    Frame();
                    Input::Release(1);
                    Pass(0.5f);
                }
            return false;
        })) << Where();
        Picture();
    }
};

TEST_F(Battles, AreWonByTracing) {
    const UserGameData& player = CurrentPlayer();
    const int gold = player.m_Status.m_Gold, stage = 1;
    std::string counted;
    // Keeps the values of one kind of event as lines of key and value. The whole text is compared
    // later, so a second report of the same win would fail the test as surely as a missing one.
    Device::Out().report = [&](const std::string&, const std::string& event, const Device::Values& values) {
        if (event != "select_content") return;
        for (const auto& [key, value] : values) counted += key + " " + value + "\n";
    };
    ToBattle();
    FightOn();
    ASSERT_FALSE(HasFatalFailure());
    ASSERT_EQ(Setting().m_QuestResult, QUEST_RESULT::WIN) << Where();
    ToMap();
    EXPECT_GT(player.m_Status.m_Gold, gold);
    // Stage 1 won by agent 1 gives story_1, the agent's name with [WIN], and a value of 1.
    EXPECT_EQ(counted, fmt::format("content_type story_{}\nitem_id {}[WIN]\nvalue 1\n", stage,
                                   AgentDef::GetName(Setting().m_AgentID)));
    EXPECT_EQ(CurrentPlayer().m_QuestUnlockData.GetCurrentStageId(), stage + 1);
    // A finished battle must not be offered for taking up again.
    EXPECT_FALSE(Sys::Battle()->IsExistBattleSaveData());
}

TEST_F(Battles, EndTheLessonsAndTellAtHomeWhatWasAchieved) {
    ToBattle();
    BattleSetting& setting = Setting();
    // Instead of playing all lessons, the setting is made to look like their end, and the turn is
    // then sent to its result check. The fields have to be written first, since the check works
    // from them.
    setting.m_IsTutorialFreePlay = setting.m_IsScoreRanking = true;
    setting.m_Score = 1234;
    setting.m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
    Turn().SetState(BTL_TURN_STATE::RESULT_CHECK);
    // The comma runs Act on each round in which the button isn't there yet, and then yields false,
    // so the wait goes on.
    ASSERT_TRUE(Wait([&] { return Shows("次へ") || (Act(), false); }, 60));  // past the praise
    EXPECT_TRUE(HeldNotices::IsAny());
    EXPECT_EQ(CurrentPlayer().m_TutorialData._status, TUTORIAL_STATUS::FIRST_ACHIEVEMENT);
    ASSERT_TRUE(Sys::Battle()->m_CurrentQuestScoreData);
    EXPECT_EQ(Sys::Battle()->m_CurrentQuestScoreData->score, setting.m_Score);
    // Here the goal isn't a button but that no notice is held back any longer.
    PressUntil([] { return !HeldNotices::IsAny(); });  // from here on it is told
}

TEST_F(Battles, GoByThemselvesIfThePlayerLikes) {
    ToBattle();
    Setting().m_IsAvailableAuto = true;  // as the story brings it later
    Setting().m_SetAutoModeSwitch = 2;
    // Waits until the battle has begun to play by itself, so the menu is asked for in the middle
    // of a move and not in a quiet turn.
    Wait([] { return !IsMyTurn(); });
    Touch("メニュー");  // as soon as it can open
    WaitFor("中断する");
    Touch("戻る");
    // No line is traced here: if the battle doesn't go on after the menu was closed, this limit
    // runs out.
    if (!Wait(IsOver, 600)) Stop("the battle stands still at " + Where());
    EXPECT_EQ(Setting().m_QuestResult, QUEST_RESULT::WIN);
    ToMap();
}

TEST_F(Battles, CanBeLeftAndTakenUpAgain) {
    ToBattle();
    EXPECT_FALSE(Sys::Battle()->m_IsContineBattle) << "after a lesson that was left";
    // One turn is played first, so that the state to be kept differs from that of a battle just
    // begun.
    Trace(BestLine());
    WaitForTurn();
    const int turn = Setting().m_TurnNum, hp = Setting().m_PlParam->_hp;
    // Joins the kinds of all panels in the order of the list, so one comparison covers both what
    // lies on the board and where.
    const auto kinds = [] {
        std::string text;
        for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) text += EnumText(icon->m_Kind);
        return text;
    };
    const std::string board = kinds();
    Touch("メニュー");
    Touch("中断する");
    Touch("はい");
    WaitFor("中断したバトル");
    Touch("あとで");
    WaitFor("選択不可");  // whoever fights stays as it is
    Touch("クエスト");
    WaitFor("中断したバトル");
    Touch("再開する");
    // Only after the battle is active again do the turn, health and board belong to the one taken
    // up.
    ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    WaitForTurn();
    EXPECT_EQ(Setting().m_TurnNum, turn);
    EXPECT_EQ(Setting().m_PlParam->_hp, hp);
    EXPECT_EQ(kinds(), board);

    // And given up in the end.
    Touch("メニュー");
    Touch("リタイア");
    Touch("はい");
    ToMap();
    EXPECT_EQ(Setting().m_QuestResult, QUEST_RESULT::LOSE);
    // Giving up, unlike breaking off, leaves nothing to resume.
    EXPECT_FALSE(Sys::Battle()->IsExistBattleSaveData());
}

TEST_F(Battles, MeetTheGreatShadowsThatStandAboveTheBoard) {
    UserGameData& player = CurrentPlayer();
    // Progress is written into the player's data before the quest screen is opened, which saves
    // playing up to this point.
    player.m_QuestUnlockData.SetExTowerLevel(1);
    player.m_TutorialData._status = TUTORIAL_STATUS::END;
    Touch("クエスト");
    PressUntil([] { return Find("大きな影", true).has_value(); });
    Touch("大きな影");
    Touch("空ほどのからす");
    Touch("助っ人選択へ");
    Touch("助っ人なしで行く");
    Touch("出発する");
    WaitFor("相性の確認");
    Pass(0.5f);
    Touch("出発する");
    ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    WaitForTurn();
    ASSERT_TRUE(Setting().m_IsBigBossStage);
    const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
    for (int i = 0; i < 80 && !IsOver(); ++i) {
        // The whole party is healed before each line, so a poor line can't lose the battle.
        for (const Ptr<PlayerParam>& member : Setting().m_MemberPlParams) member->_hp = member->_hp_max = 9000;
        if (boss && !boss->IsDie()) {
            // Takes a fifth of the full health each round but leaves at least 1, so the last blow
            // has to come from a traced line. With 1000 of 1000, and not counting the lines, it
            // goes 800, 600, 400, 200, 1.
            boss->Param()._hp = std::max(boss->Param()._hp - boss->Param()._hp_max / 5, 1);
            boss->Param()._cnt_down = 9;  // it would leave one day, and the lines are left to chance
        }
        Trace(BestLine());
        WaitForTurn();
        ASSERT_FALSE(HasFatalFailure());
    }
    ASSERT_EQ(Setting().m_QuestResult, QUEST_RESULT::WIN) << Where();
    EXPECT_TRUE(boss->IsDie());
    PressUntil([] { return Find("照らした！", false).has_value(); });
}

// Whoever turns back keeps the score, and finds it beside those of others.
TEST_F(Battles, ClimbTheTowerWithoutAnEnd) {
    UserGameData& player = CurrentPlayer();
    player.m_QuestUnlockData.SetExTowerLevel(1);
    player.m_AgentUnlockData.GetParam(AGENT_ID{1})->SetStatus(60, false);  // up there one blow fells a beginner
    player.m_TutorialData._status = TUTORIAL_STATUS::END;
    Touch("クエスト");
    PressUntil([] { return Find("タワー", true).has_value(); });
    Touch("タワー");
    PressUntil([] { return Find("果てなき塔", true).has_value(); });
    Touch("果てなき塔");  // its banner grows …
    Pass(1);
    Touch("果てなき塔");  // … and opens
    PressUntil([] { return Find("挑戦する", true).has_value(); });
    WaitFor("ハル");
    Touch("挑戦する");
    Touch("バトル開始");
    ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    WaitForTurn();
    // Ends on the third floor, at the end of the battle or after 60 lines, whichever comes first;
    // the check below tells the first from the others.
    for (int i = 0; i < 60 && Setting().m_TowerFloor < 3 && !IsOver(); ++i) {
        Setting().m_PlParam->_hp = Setting().m_PlParam->_hp_max;
        // With 1 health left, any hit that does damage fells an enemy, so the floors go by
        // quickly.
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) em->Param()._hp = 1;
        Trace(BestLine());
        WaitForTurn();
        ASSERT_FALSE(HasFatalFailure());
    }
    EXPECT_EQ(Setting().m_TowerFloor, 3) << Where();
    Setting().m_Score += 5000;  // enough to stand among those whom one sees without scrolling
    Touch("メニュー");
    Touch("リタイア");
    Touch("はい");
    PressUntil([] { return Find("挑戦する", true).has_value(); });
    // Formatted by the same kind of text the pages show, and taken from the score record after the
    // retreat, so the pages are compared with what was kept rather than with the running battle.
    const std::string score = UniUtil::Get3ketaFormatStr(Sys::Battle()->m_CurrentQuestScoreData->score) + "pt";
    for (const char* page : {"自分の順位", "1位-100位", "自分の記録"}) {
        SCOPED_TRACE(page);
        Touch(page);
        WaitFor(score);
    }
    Touch("自慢する");
    WaitFor("クリップボードにコピーしました");
    Touch("タップで閉じる");
    Touch("Row");
    WaitFor("総合力");  // with whom it was
}

// Whatever the battle's screen opens, a touch opens it and another closes it; then the board listens again.
TEST_F(Battles, OpenAndCloseTheirDialogs) {
    CurrentPlayer().ObtainAgent(AGENT_ID{2}, 20);
    BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}}, 37};  // a pair
    order.cats[0] = {4001, 1};
    Sys::Scene()->Jump("SceneBattle", order);
    ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    WaitForTurn();
    SysBattle& battle = *Sys::Battle();
    // The first panel held further down is an enemy's, so lines are traced until one lies on the
    // board, eight at most.
    for (int i = 0; i < 8 && battle.m_IconManager->GetIconNum(BTL_ICON_KIND::ENEMY) == 0; ++i) {
        Trace(BestLine());
        WaitForTurn();
    }
    battle.m_Computer->m_StageTerrain = STAGE_TERRAIN::RAIN;
    Setting().m_PlParam->_is_phalaenopsis = 9;  // a garden, whose sign stays clear of AUTO
    Setting().m_PlParam->_is_whiteout_beta = 2;
    Setting().m_IsAvailableAuto = Setting().m_AutoModeActive = true;
    Setting().m_QuestAreaID = 1;  // where beginners have their button, too
    // Comes after the fields above, so that the status display takes up their new values at once.
    battle.m_UIController->Get<BattleUIController>()->m_UIStatus->InitialApplyImmediate(false, true);

    // The steps build on each other: the menu stays open under the two questions and the music
    // switch until 戻る closes it, and the dialogs after it each start from the bare board. The
    // music is touched twice, which leaves it as it was. Moving a step out of its pair would make
    // the next touch miss its button.
    CheckTouches({{"メニュー", "ヘルプ", true},
                  {"中断する", "キャンプに戻りますか", true},
                  {"キャンセル", "キャンプに戻りますか", false},
                  {"リタイア", "失われます", true},
                  {"キャンセル", "失われます", false},
                  {"音楽", "OFF", true},
                  {"音楽", "OFF", false},
                  {"戻る", "ヘルプ", false},
                  {"相性", "紫には紫", true},
                  {"Close", "紫には紫", false},
                  {"状態", "あと2ターン、ターンの終わりに", true},
                  {"Close", "あと2ターン、ターンの終わりに", false},
                  {"目標", "コンプリートすると", true},
                  {"Close", "コンプリートすると", false},
                  {"Card", "エナジー満タン", true},
                  {"Close", "エナジー満タン", false},
                  {"Energy", "おなか", true},
                  {"Close", "おなか", false},
                  {"Cat1", "陣営ネコ", true},
                  {"Close", "陣営ネコ", false},
                  {"Ground2", "この場所", true},
                  {"Close", "この場所", false},
                  {"Garden1", "この場所", true},
                  {"Close", "この場所", false},
                  {"Buddy", "交代しますか", true},
                  {"やめる", "交代しますか", false}});
    WaitForTurn();

    // Panels tell what they are when they are held.
    const struct {
        const char* words;
        void (*make)(BattleIcon& panel) = nullptr;  // none: it is an enemy
    } held[] = {{"次の攻撃まで"},
                {"氷結", [](BattleIcon& panel) { panel.m_Status = BTL_ICON_STATUS::FREEZE; }},
                {"ビターチョコのハート",
                 [](BattleIcon& panel) {
                     // The panel may be the one that was just frozen, since the search below takes
                     // the first that is no enemy. Its status is therefore cleared before it
                     // becomes a heart.
                     panel.m_Status = {};
                     panel.m_Kind = BTL_ICON_KIND::HERB, panel.m_Effect = BTL_ICON_EFFECT::CHOCO;
                     panel.m_SubEffect = BTL_ICON_EFFECT_SUB_TYPE::TYPE_D;
                 }},
                {"コンボの弾",
                 [](BattleIcon& panel) {
                     panel.m_Kind = BTL_ICON_KIND::ATTACK, panel.m_Effect = {};
                     panel.m_GunType = BTL_ICON_GUN_TYPE::COMBO;
                 }},
                {"黒い穴", [](BattleIcon& panel) { panel.MapInfo().m_Status = BTL_MAP_STATUS::BLACKHOLE; }}};
    for (const auto& each : held) {
        SCOPED_TRACE(each.words);
        const IconList panels = battle.m_IconManager->GetIconList();
        // Without a make function an enemy's panel is looked for, with one the first other panel.
        // The result is used without a check, so the board has to hold both sorts.
        const Ref<BattleIcon> panel =
            *std::ranges::find(panels, !each.make, [](const auto& icon) { return icon->IsEnemy(); });
        // Changing the fields alone doesn't redraw the panel, so its sprite is updated before the
        // finger goes down.
        if (each.make) each.make(*panel), panel->UpdateSprite();
        Input::Press(1, PlaceOf(panel));
        Pass(1);
        Input::Release(1);
        WaitFor(each.words);
        CheckTouches({{"Close", each.words, false}});
        WaitForTurn();
    }
    Trace(BestLine());
}

TEST_F(Battles, HurryWhenThePlayerTaps) {
    ToBattle();
    BattleShows& shows = Performer();
    const std::pair<const char*, std::function<void()>> all[] = {
        {"the beginning", [&] { shows.PlayBanner(BATTLE_BANNER::QUEST_START); }},
        {"a big boss", [&] { shows.PlayBanner(BATTLE_BANNER::BIG_BOSS_EMERGENCY); }},
        {"its end", [&] { shows.PlayBanner(BATTLE_BANNER::BIG_BOSS_DEFEAT); }},
        {"full energy", [&] { shows.PlayBanner(BATTLE_BANNER::ENERGY_MAX); }},
        {"the last boss", [&] { shows.PlayCaution(true); }}};
    // Each show is started twice, once left alone and once tapped, so a start function has to bear
    // being called again.
    for (const auto& [name, start] : all) EXPECT_TRUE(IsHurried(start)) << name;
}

TEST_F(Battles, ExplainThemselvesToBeginnersAndStandStillWhileNobodyLooks) {
    ToBattle();
    CheckTouches({{"？", "ハートのパネル", true}, {"Confirm", "ハートのパネル", false}});
    WaitForTurn();
    // The first round pauses over the bare board, the second with the help open. After 再開する the
    // help has to be there still, which closing it with Confirm then proves.
    for (const bool reads : {false, true}) {  // whatever is open then
        if (reads) CheckTouches({{"？", "ハートのパネル", true}});
        World::Pause(true);
        WaitFor("一時停止");
        World::Pause(false);
        // Coming back from the pause isn't enough: the notice stays until the player touches it.
        CheckTouches({{"再開する", "一時停止", false}});
        if (reads) CheckTouches({{"Confirm", "ハートのパネル", false}});
    }
    WaitForTurn();
    Trace(BestLine());
}

TEST_F(Battles, GoOnOnlyWithThePlayer) {
    ToBattle();
    // Imitates leaving the game for half a second and coming back, without touching anything
    // afterwards.
    const auto leave = [this] {
        World::Pause(true);
        Pass(0.5f);
        World::Pause(false);
    };
    // Draws the line without letting go, so the pause falls in the middle of a move. The finger is
    // lifted only after the return, and that late release must not count as the end of the line.
    Draw(BestLine());
    leave();
    Input::Release(1);
    Touch("再開する");
    Pass(0.5f);
    EXPECT_TRUE(IsMyTurn()) << "the line was still in the hand";

    // Points requests away from the test's own server, so that this one fails and the retry dialog
    // comes up.
    Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
    const Routine asking = AskServer(
        *Sys::CmnUI(), [] { return Sys::Net()->CreateGameRequest(Texts{}, "Games", "checkServer"); },
        std::make_shared<zel::Asked>());
    WaitFor("リトライ");
    leave();
    Touch("再開する");
    // The right address is back before the retry is touched, so the second attempt can succeed and
    // the dialog has to go.
    Sys::Net()->ServerUrl = server.Url();
    Touch("リトライ");
    EXPECT_TRUE(Wait([&] { return !Shows("リトライ"); }, 3));

    // Puts where the game stands and the text of each label in view into one string. A changed
    // number, or a label that appears or goes, makes it differ.
    const auto sight = [] {
        std::string texts = Where();
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget)) texts += "\n" + label->text;
        return texts;
    };
    Setting().m_IsAvailableAuto = true;
    Setting().m_SetAutoModeSwitch = 2;
    for (int i = 0; i < 12 && !IsOver(); ++i) {
        // Lets the battle play on for a moment between the pauses, so that they strike it at
        // different points of its moves.
        Pass(0.7f);
        leave();
        const std::string before = sight();
        // The game is no longer paused from outside here, but 再開する hasn't been touched, so three
        // seconds have to pass without a change.
        Pass(3);
        EXPECT_EQ(sight(), before) << "also blows in mid-air";
        Touch("再開する");
    }
}

// The battle's beginning waits for it, once.
TEST_F(Battles, ShowWhatAnAgentHasNewlyPutOn) {
    const auto again = [] { Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1}); };
    ToBattle();  // which goes on from the lesson that was left
    again();
    // Right after the jump the old battle is still active, and WaitForTurn could take its turn for
    // that of the new one. Waiting for it to go comes first.
    ASSERT_TRUE(Wait([] { return !Sys::Battle()->IsActive; }));
    WaitForTurn();
    // The counterpart to the check below: without anything newly put on, the show must not come.
    EXPECT_FALSE(Shows("A0"));
    const auto gun = Make<ArmsInventory>(3001);
    ASSERT_TRUE(CurrentPlayer().m_Inventory._arms->AddItem(gun, false));
    ASSERT_TRUE(Perform(Equip{AGENT_ID{1}, {ARMS_KIND::GUN, 1}, gun->_idx}));
    again();
    WaitFor("A0");
    // Takes a picture every half second, six in all, so that the course of the show can be looked
    // at.
    for (int i = 0; i < 6; ++i) Pass(0.5f), Picture();
    WaitForTurn();
    EXPECT_FALSE(Shows("A0"));
}

// In a party of four, some skills ask back: which of several, how strong, for whom; and who makes place for the fifth.
TEST_F(Battles, PartiesDecideWhatTheirSkillsDo) {
    BattleOrder order{{AGENT_ID{1}}, 40};
    // With agent 1 this makes five in the order, one more than fight at a time.
    for (const int id : {2, 3, 4, 5}) {
        CurrentPlayer().ObtainAgent(AGENT_ID{id}, 20);
        order.agents.push_back(AGENT_ID{id});
    }
    Sys::Scene()->Jump("SceneBattle", order);
    ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
    WaitForTurn();
    const List<Ptr<PlayerParam>>& party = Setting().m_MemberPlParams;
    const SKILL_ID skills[] = {SKILL_ID::BEACH_NATSU, SKILL_ID::JETZ_ADJUST_T, SKILL_ID::SHUUFUKUJUTSU_T};
    for (std::size_t i = 0; i < std::size(skills); ++i) {
        // Puts the skills to be tried into the first place of the first three members. With no
        // turns left to rest, they can be used at once, without being charged in play.
        party[i]->_skills[0] = static_cast<int>(skills[i]);
        party[i]->_skill_rest_turns[0] = 0;
    }
    party[0]->_is_vacation_a = 3;
    // Shows the exchanged skills on their buttons before these are touched.
    Sys::Battle()->m_UIController->Get<BattleUIController>()->m_UIStatus->ApplySkill(false);

    // The hungry count is noted with the stomach already empty, to be compared after all dialogs
    // have been opened and closed.
    party[0]->_stomach = 0;
    const int hungry_turns = Setting().m_ActualParam._hungry_count;
    const std::string course = SkillDef::GetSkillName(SKILL_ID::VACATION_A), again = "もう一度タップで発動";
    // The first touch only asks for a second, the second opens the choice, and Close leaves it
    // without the skill being used.
    CheckTouches({{"S0", again, true}, {"S0", course, true}, {"Close", course, false}});
    WaitForTurn();
    CheckTouches({{"S1", again, true}, {"S1", "消費", true}, {"Close", "消費", false}});
    WaitForTurn();
    CheckTouches({{"S2", again, true}, {"S2", "だれに？", true}, {"Close", "だれに？", false}});
    WaitForTurn();
    CheckTouches({{"Buddy", "次の交代まで3ターン", true}, {"Close", "だれと交代しますか？", false}});
    WaitForTurn();
    Input::Press(1, *Find("Card", true));  // who is it?
    Pass(1);
    Input::Release(1);
    CheckTouches({{"Close", "エナジー満タン", false}});
    WaitForTurn();
    EXPECT_TRUE(IsHurried([] { Performer().PlaySkillCutin(SKILL_ID{}); }));  // all of them come, one by one
    EXPECT_EQ(Setting().m_ActualParam._hungry_count, hungry_turns);  // whoever thinks better of it has not had a turn
    for (int i = 0; i < 2; ++i) Touch("S2");                         // and now for good
    Touch("Row");
    WaitForTurn();
    // Turns to rest again show that the skill was really used this time, unlike after the
    // cancelled question above.
    EXPECT_GT(party[2]->_skill_rest_turns[0], 0);
}

// What a skill changes stays lit, while all else grows dark and light again once.
TEST_F(Battles, DontFlickerWhenASkillIsUsed) {
    ToBattle();
    PlayerParam& agent = *Setting().m_PlParam;
    agent._skills[0] = static_cast<int>(SKILL_ID::HEART_REPLACE);
    agent._skill_rest_turns[0] = 0;
    const auto lit = [] { return Sys::Battle()->m_IconManager->GetNeutralIconList(false).Count(); };
    // Keeps a count only when it differs from the one before, so steady frames add nothing. One
    // change to dark and back gives three entries, such as 36, 8, 36; a flicker would give five,
    // such as 36, 8, 36, 8, 36.
    std::vector<int> seen{lit()};
    Turn().RequestInvokeSkill(0);
    // The turn has to be left first. Otherwise the wait below would find it still the player's and
    // end before the skill has shown anything.
    Wait([&] { return !IsMyTurn(); }, 1);
    EXPECT_TRUE(Wait([&] {
        if (lit() != seen.back()) seen.push_back(lit());
        return IsMyTurn();
    }));
    ASSERT_EQ(seen.size(), 3U) << testing::PrintToString(seen);
    EXPECT_TRUE(seen[0] == 36 && seen[1] > 0 && seen[2] == 36) << testing::PrintToString(seen);
}

TEST_F(Battles, AreLostWhenNobodyStandsUpAgain) {
    // Brings the agent down once and ends at the question whether to stand up. It sets health and
    // durability anew each time, so it can be called again after each revival.
    const auto fall = [&] {
        Setting().m_PlParam->_hp = 1;
        Setting().m_PlParam->_durability = 0;
        // An enemy need not strike in every turn, so lines are traced until a blow has landed.
        while (!Setting().m_PlParam->IsDie()) {
            for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)  // or the battle might be won
                em->Param()._hp = em->Param()._hp_max = em->Param()._atk = 1'000'000;
            Trace(BestLine());
            // Death may come before another turn does, so either of the two ends the wait.
            if (!Wait([&] { return IsMyTurn() || Setting().m_PlParam->IsDie(); }))
                Stop("no turn comes after " + Where());
        }
        WaitFor("立ち上がりますか");
    };
    ToBattle();
    // A reference into the player's data, not a copy: emptying and refilling it changes what the
    // battle finds to pay with.
    int& gems_now = CurrentPlayer().m_Status.m_Gem;
    const int gems = std::exchange(gems_now, 0);
    fall();
    // Whoever has nothing to pay with finds the way back.
    for (const char* touch : {"続ける", "戻る", "続ける", "ジェム", "いいえ"}) Touch(touch);
    gems_now = gems;
    // Exactly one of the needed item, enough for the one revival that is paid with it.
    CurrentPlayer().ApplyIncentive({INCENTIVE_KIND::ITEM, Params::Cmn()->BattleContinueRequireItemId, 1, "", 0, 0}, "");
    ++Setting().m_RestContinueUseGemCnt;  // one way is left in the end
    for (const char* way : {"ジェム", "アイテム", "動画を見る"}) {
        SCOPED_TRACE(way);
        Touch("続ける");
        Touch(way);
        Touch("TAP");
        WaitForTurn();
        EXPECT_TRUE(Setting().m_PlParam->IsFullHP());
        // Falls again after each revival, so the question is open for the next way, and after the
        // last one for giving up.
        fall();
    }
    EXPECT_LT(CurrentPlayer().m_Status.m_Gem, gems);
    Touch("あきらめる");
    ToMap();
    EXPECT_EQ(Setting().m_QuestResult, QUEST_RESULT::LOSE);
}

}  // namespace
}  // namespace zel
