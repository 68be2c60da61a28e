// What is on beside the story: from home to the towers, to the map of an event, into battle and back to the same map.
#include "app/frame/app.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/common.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "walk.h"

namespace zel {
namespace {

// Plays the events beside the story: towers, maps, point marks, climbs and adventures. SetUp puts
// events 211 and 2001 into the calendar, sets the first mark of 211 to one point and wins the
// first area, so that SceneQuest can be entered by jumps. Go opens an event's map. Tests that need
// another state write it into the player's data, into the game's copy of the event or into the
// server's account, and a change on the server reaches the game when home is loaded again or an
// event is asked for. Stage numbers contain their place: 2110101 lies in area 21101 of event 211.
class Towers : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        server.Between([this] {
            server.content.calendar.turns = {{211}, {2001}};
            server.content.event_marks[211][0]->_point = 1;  // the first battle brings it
            server.content.event_rules[9101].chance = 0;     // nobody comes unasked
        });
        GoHome();
        WinFirstArea(4, 20);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    static void Go(int event_id) {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = event_id});
    }
};

TEST_F(Towers, LeadIntoBattleAndBackToTheSameMap) {
    const int key = Sys::DataStore()->m_EventQuest.Get(5)->open_key;
    User().m_Inventory._material->AddItem(key, 2);
    Touch("タワー");
    PressUntil("ストーリー");
    WaitFor("灯の料理番の訓練塔");
    Go(5);
    PressUntil("もどる");
    Picture();
    Touch("赤の訓練塔");
    Pass(1);
    Touch("赤の訓練塔");
    PressUntil("出撃準備");
    Touch("出撃準備");
    Touch("バトル開始");
    // Either window may be missing, so nothing is awaited: the comma lets half a second pass, and
    // then the word is looked for.
    for (const char* word : {"使用する", "出発する"})  // a key, where it isn't free today
        if (Pass(0.5f), Find(word, true)) Touch(word);
    Win();
    PressUntil("出撃準備");
    EXPECT_TRUE(Shows("赤の訓練塔")) << "it is the map from which one came";
    // Back goes up one level at a time: from the stages to the event's map, and from there to the
    // list of towers.
    Touch("もどる");
    WaitFor("黄の訓練塔");
    Touch("もどる");
    WaitFor("果てなき塔");
    Touch("ストーリー");
    PressUntil("出撃準備");
}

TEST_F(Towers, ShowTheWayUntilSomebodyHasTakenIt) {
    const std::string words = NimbrelDef::GetTutorialComment(1700)->_text;
    for (const bool was_there : {false, false, true}) {
        // Written before each visit, so a round doesn't depend on what the one before has left in
        // the flag.
        User().m_TutorialData._first_info_status[static_cast<std::size_t>(FIRST_INFO::FIRST_TOWER)] = was_there;
        Sys::Scene()->Jump("SceneQuest", ToQuest());
        Wait([&] { return !Shows(words); }, 5);  // of the last visit
        // The words must show exactly when nobody was there. In the last round the wait has to run
        // to its limit, as it takes that long to show that they don't come.
        EXPECT_NE(Wait([&] { return Shows(words); }, 5), was_there);
        Picture();
    }
}

// What a battle has earned fills the gauge on the map, and each mark pays once.
TEST_F(Towers, PointsReachTheirMarksOnTheMap) {
    const int mails = User().m_MailBoxData.GetBadgeCount();
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 2110101});
    PressUntil("バトル開始");
    Touch("バトル開始");
    if (Pass(0.5f), Find("出発する", true)) Touch("出発する");
    Win();
    // SetUp lowered the first mark to one point, so a single battle is enough to reach the second
    // step.
    PressUntil("STEP 2/9", false);
    for (int i = 0; i < 2; ++i) {  // the mark's story may open a moment later
        PressUntil("出撃準備");
        Pass(3);  // what is left of them goes on to the next one
    }
    EXPECT_EQ(TextOf("Label_All"), TextOf("Label_Held")) << "nothing is spent yet";
    // Remembered to be compared after the map has been left and opened again. If the mark were
    // paid anew, the step or the points to the next one would have moved.
    const std::string next = TextOf("Label_Next");
    Touch("もどる");
    Pass(1);
    Touch("焼きものの屋台");
    WaitFor("出撃準備");
    Pass(3);
    EXPECT_EQ(TextOf("Label_Step"), "STEP 2/9");
    EXPECT_EQ(TextOf("Label_Next"), next) << "a mark is reached once";
    Touch("もどる");
    Touch("もどる");
    Touch("ホーム");
    WaitForHome();
    // What the mark paid lies in the mailbox.
    EXPECT_GT(User().m_MailBoxData.GetBadgeCount(), mails);
}

// The device may have gone back to an older file.
TEST_F(Towers, WhoeverCameWithAMarkComesAgainIfNeedBe) {
    constexpr int kEvent = 211, kAll = 5000;
    constexpr AGENT_ID kSofra{18};
    const int run = Sys::DataStore()->m_EventQuest.At(kEvent)->event_re;
    // The server's record has the points of the current run, while the agent is still locked in
    // the player's own data. The two disagree, as they do after a return to an older file. The run
    // has to match, or the points would belong to another one.
    server.Between([&] {
        Account player = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
        player.events[kEvent] = {run, kAll, kAll, 5, kAll, 5};
        server.Players().Store(player);
    });
    // A reference into the live data, so the wait below sees the unlock as soon as it happens.
    const AgentUnlockParam& agent = *User().m_AgentUnlockData.GetParam(kSofra);
    ASSERT_TRUE(agent.IsLock());
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = 2110101});
    PressUntil("出撃準備");
    if (!Wait([&] { return !agent.IsLock(); }, 10)) Stop("nobody comes");
    EXPECT_EQ(agent._lv, 1);
    EXPECT_FALSE(agent._equip.GetArmsInventoryIds().empty());
}

// The next run begins with nothing won, and what the last one owes is there at home.
TEST_F(Towers, ANewRunBeginsAnewAndTheOldOneIsPaid) {
    constexpr int kEvent = 211, kArea = 21101, kFirst = 2110101;
    SysDataStore& store = *Sys::DataStore();
    UserQuestUnlockData& quests = User().m_QuestUnlockData;
    QuestUnlockParam& area = quests.GetUnlockParam(kArea);
    area.SetUnlock();
    // From here on the old run is filled with what the next one has to clear: a won area, an extra
    // clear, a hard difficulty, and five clears on the event's record. The points on the server
    // are what has to be paid.
    area._stage_progress = QuestDef::GetAreaStageCount(kArea);
    area._stage_progress_ex = 1;
    quests.SetExtraClear(kFirst);
    CurrentSettings().SetAreaDifficulty(kArea, EX_QUEST_DIFFICULTY::HARD);
    store.NewOrderAcvEventData(kEvent);
    User().m_AcvRecord.IncValueEvent(kEvent, ACV_EV_KIND::TOTAL_CLEAR, 5);
    store.UpdateAcvRecordUnlockStepLists();
    server.Between([&] {
        Account player = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
        player.events[kEvent] = {.run = store.m_EventQuest.At(kEvent)->event_re, .point = 300, .acc_point = 300};
        server.Players().Store(player);
        // Moving the calendar's first day back by a week brings the next run without touching the
        // clock.
        server.content.calendar.first = server.content.calendar.first.AddDays(-7);
    });
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    WaitFor("依頼達成報酬を獲得しました");
    WaitForHome();
    const Account player = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
    EXPECT_TRUE(std::ranges::any_of(player.mail, [](const auto& mail) { return mail->title == "イベント到達報酬"; }));
    // Counted on both sides: the mail that the server wrote at the change has already reached the
    // game.
    EXPECT_EQ(User().m_MailBoxData.GetBadgeCount(), player.mail.Count());

    EXPECT_FALSE(quests.IsExtraClear(kFirst));
    Go(kEvent);
    PressUntil("もどる");
    Pass(1);
    Touch("焼きものの屋台");
    PressUntil("出撃準備");
    // The difficulty was set to HARD for this area above, so the new run has reset the setting
    // too.
    EXPECT_EQ(TextOf("Label_Way"), "NORMAL");
    EXPECT_EQ(TextOf("Label_Lock"), "") << "its first stage is open";
}

TEST_F(Towers, WhoeverPlaysHardGoesOnSo) {
    constexpr int kArea = 10101, kFirst = 1010101;
    // Stage 1010101 belongs to event 101, which isn't in the calendar of SetUp. Home is loaded
    // again so that the game hears of the change.
    server.Between([this] { server.content.calendar.turns = {{101}, {211}}; });
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    Pass(2);
    WaitForHome();
    UserQuestUnlockData& quests = User().m_QuestUnlockData;
    quests.GetUnlockParam(kArea).SetUnlock();
    quests.GetUnlockParam(kArea)._stage_progress = 1;
    // The three challenges of the first stage are met, which opens its hard way. The second stage
    // has none and must fall back to the normal one.
    quests.SetChallengeClear(kFirst, {true, true, true}, false, false);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = kFirst});
    PressUntil("ハード");
    EXPECT_FALSE(Shows("【HARD】"));
    Touch("ハード");
    WaitFor("【HARD】");
    Picture();
    for (const char* stage : {"1-1", "1-2"}) {
        Touch("Back");
        Touch(stage);
        Touch("出撃準備");
        WaitFor("バトル開始");
        // The caption is made a std::string so that the letters are compared and not the pointers.
        EXPECT_EQ(Shows("【HARD】"), stage == std::string("1-1")) << "the other one isn't mastered";
    }
    // Noted once, before both visits, so that they differ in nothing but is_from_battle.
    CurrentSettings().SetQuestLastStage(kFirst, true, false);
    for (const bool has_fought : {true, false}) {
        ToQuest to{.page = QUEST_MODE::SELECT_AGENT, .stage_id = kFirst};
        to.is_from_battle = has_fought;
        Sys::Scene()->Jump("SceneQuest", to);
        Pass(2);
        PressUntil("バトル開始");
        EXPECT_EQ(Shows("【HARD】"), has_fought) << "from elsewhere it begins anew";
    }
}

// Nobody buys points for it first.
TEST_F(Towers, AStageThatIsOverIsRefusedAtOnce) {
    constexpr int kEvent = 211, kFirst = 2110101;
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = kFirst});
    PressUntil("バトル開始");
    // With no AP left there are two reasons to refuse. The message awaited below shows that the
    // end of the event is looked at first.
    User().SubAp(User().GetAp());
    EntityEventQuest& event = *Sys::DataStore()->m_EventQuest.At(kEvent);
    // One second ago is enough to be over. Both dates are moved, in the data that the open page
    // works with, and the page isn't told.
    event.end_date = event.result_date = Sys::App()->GetExternalDateTime().AddSeconds(-1);
    Touch("バトル開始");
    WaitFor("このステージはプレイできません");
    Touch("OK");
    EXPECT_TRUE(Wait([&] { return !Shows("バトル開始"); }, 3)) << "there is nothing left to prepare for";
}

// Whoever looks at an event's map while it ends finds out what has closed.
TEST_F(Towers, AnEventMayEndWhileItsMapIsOpen) {
    constexpr int kEvent = 211;
    Go(kEvent);
    PressUntil("もどる");
    Pass(1);
    Touch("焼きものの屋台");
    PressUntil("出撃準備");
    const DateTime past = Sys::App()->GetExternalDateTime().AddSeconds(-1);
    EntityEventQuest& event = *Sys::DataStore()->m_EventQuest.At(kEvent);
    event.end_date = event.result_date = past;
    // Campaigns are kept apart from the event and tied to it by their number, so they have to be
    // ended on their own.
    for (const auto& [key, campaign] : Sys::DataStore()->m_Campaign)
        if (campaign->num == kEvent) campaign->end_date = past;
    // The server moves on as well, or its answers would still speak of a running event.
    server.Between([&] { server.content.calendar.first = server.content.calendar.first.AddDays(-7); });
    Touch("交換所");
    WaitFor("交換期間が終了しています");
    Touch("OK");
    Pass(2);
    Picture();
    // The refusal has also taken the button away, while the ranking and its rewards can still be
    // opened.
    EXPECT_FALSE(Find("交換所", true));
    Touch("ランキングへ");
    Touch("ランキング報酬");
    Touch("Close");
    Touch("Back");
    Touch("出撃準備");
    Pass(1);
    EXPECT_FALSE(Find("OK", true)) << "the button is grey already, and the reason beside it";
    EXPECT_FALSE(Shows("おすすめ編成"));

    // Where it didn't show yet, the way leads back.
    event.end_date = event.result_date = Sys::App()->GetExternalDateTime().AddDays(1);
    Touch("もどる");
    Touch("焼きものの屋台");
    PressUntil("出撃準備");
    // The page was built while the event seemed open for another day, so its button isn't grey.
    // The end is noticed only at the touch, which has to explain itself and lead back.
    event.end_date = event.result_date = past;
    Touch("出撃準備");
    WaitFor("このステージはプレイできません");
    Touch("OK");
    EXPECT_TRUE(Wait([&] { return !Find("出撃準備", true); }, 3));
}

// It isn't taken for an event at which nothing has happened yet.
TEST_F(Towers, AnAnswerWithoutTheEventIsAskedForAgain) {
    for (const int event : {211, 9101}) {
        server.Break({"getEventData", [](WebResponse& answer) { answer.body = "{}"; }, -1});
        // The first stage of the event's first area is taken from the data, so the same steps
        // serve both events.
        const int first = QuestDef::GetExTowerAreaData(event, 1)->GetStageIds().front();
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = first});
        PressUntil("リトライ");
        // Mended before the retry, since the break has no end of its own and would empty the next
        // answer too.
        server.Mend();
        Touch("リトライ");
        PressUntil("出撃準備");
    }
}

// Each of them is taken once a day, be it with a ticket.
TEST_F(Towers, ADailyRoadIsClosedBehindWhoeverTookIt) {
    constexpr int kStage = 51000102;
    User().m_Inventory._material->AddItem(QuestDef::SKIP_TICKET, 1);
    // Dividing by 100 cuts off the stage: 51000102 becomes area 510001.
    QuestUnlockParam& road = User().m_QuestUnlockData.GetUnlockParam(kStage / 100);
    road.SetUnlock();
    road._stage_progress = 3;
    User().m_QuestUnlockData.SetChallengeClear(kStage, {true, true, true}, false, false);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = kStage});
    PressUntil("スキップ");
    Touch("スキップ");
    Touch("使用する");
    WaitFor("もう一度スキップ");
    // How many windows come depends on what was won, so they are closed until none is left. The
    // longer pause at first gives them time to arrive.
    for (Pass(3); Find("OK", true); Pass(1)) Touch("OK");  // new things, once all have arrived
    Touch("閉じる");
    Touch("パン屋までの道");
    // The skip has used up the day's turn just as a battle would.
    WaitFor("本日はこれ以上挑戦できません");
}

// A climb goes on where the battle has led; and from an agent's adventure one comes back to the list of all.
TEST_F(Towers, ClimbsAndAdventuresGoOn) {
    Go(2001);
    PressUntil("もどる");
    Pass(1);
    Touch("百階みがき・赤");
    PressUntil("1 階");
    Touch("1 階");
    Touch("はい");
    Touch("挑戦");
    Touch("おすすめ編成");  // not everybody may climb there
    Touch("バトル開始");
    Win();
    // The battle leads back to the tower and not to the list of towers, so the climb can go on
    // from there.
    PressUntil("挑戦");
    EXPECT_TRUE(Shows("CLEAR")) << "the first floor is won";
    Touch("もどる");
    Pass(1);
    Touch("もどる");
    Touch("専用任務");
    Touch("ゴルドとマルガリータ");
    PressUntil("出撃準備");
    Touch("もどる");
    // Touched right after going back, which works only if that led to the list of adventures and
    // not to the towers.
    Touch("アンの、だいたい北");
    PressUntil("出撃準備");
}

}  // namespace
}  // namespace zel
