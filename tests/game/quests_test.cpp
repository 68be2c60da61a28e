// The way of a quest: from home over the map into battle, and back with what it brought.
#include "app/services/sound.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/turn.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/agent_def.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Most tests here write the player's progress straight into User(), jump to the scene they need
// and go on by touching what the screen shows. Win() ends a battle without playing it, and
// PressUntil() then clears the windows on the way to the next place. Progress has to be set before
// the jump, so that the scene is built from it.
class Quests : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        // This comes before GoHome(), so the game starts under these turns. A test that needs
        // others has to set them and then call Restart(), as the one with the lent cat does.
        server.Between([this] { server.content.calendar.turns = {{211}, {2001}}; });  // no list is longer on some days
        GoHome();
    }
    // The player is asked for anew on each call, so nothing in the fixture holds on to an object
    // across a Restart().
    static UserGameData& User() { return CurrentPlayer(); }
    // Fits only where the battle starts without a further question. Where a warning about colours
    // or the choice of a helper comes between, the tests touch the buttons one by one.
    void ToBattle() {
        Touch("出撃準備");
        Touch("バトル開始");
        if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    }
    // With all that the player's progress opens, and nobody new to announce.
    static void ToMapWithAllOpen() {
        // Numbers without an agent behind them are passed over, so gaps are allowed. The count
        // starts at 2 because the player has agent 1 from the beginning.
        for (int id = 2; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id)
            if (AgentDef::FindAgent(AGENT_ID{id})) User().ObtainAgent(AGENT_ID{id}, 20);
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        // The jump comes last: the loop above runs until no feature is left to open, so the map
        // has nothing to announce that would cover its buttons.
        Sys::Scene()->Jump("SceneQuest", ToQuest());
    }
    // Battles have tests of their own.
    void Win() {
        // The status has to stand before the state changes, because the result check decides by it
        // how the battle ended.
        Sys::Battle()->Setting().m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
        Sys::Battle()->m_TurnManager->SetState(BTL_TURN_STATE::RESULT_CHECK);
    }
    // Each round looks for the goal before it presses anything, so a goal that is already there is
    // left alone. Otherwise it goes through the four buttons in this order and presses each one it
    // finds, half a second apart; one round may close a "SKIP" and then an "OK". The false at the
    // end makes Wait() begin another round.
    void PressUntil(const std::string& goal) {
        if (!Wait([&] {
                if (Find(goal, true)) return true;
                for (const char* button : {"SKIP", "次へ", "OK", "閉じる"})
                    if (const std::optional<Vec2> at = Find(button, true)) {
                        // Taken before the press, so the picture still has the window that is
                        // about to close.
                        Picture();
                        Input::Press(1, *at);
                        // Press and release need a frame between them, or the game would meet both
                        // in the same one.
                        Frame();
                        Input::Release(1);
                        Pass(0.5f);
                    }
                return false;
            }))
            Stop(goal + " doesn't come");
        Picture();
    }
};

TEST_F(Quests, LeadFromHomeIntoBattleAndBack) {
    Touch("クエスト");
    PressUntil("出撃準備");  // after the first area's story
    // Read after the story and before the battle, so that the comparison covers just what the
    // battle brings.
    const int gems = User().m_Status.m_Gem;
    ToBattle();
    Win();
    PressUntil("出撃準備");
    // Stage 1 is won, so the way now stands at stage 2, which the map writes as "1-2".
    EXPECT_EQ(User().m_QuestUnlockData.GetCurrentStageId(), 2);
    EXPECT_GT(User().m_Status.m_Gem, gems) << "of the first clear";
    EXPECT_TRUE(Shows("1-2"));
    Touch("Balloon");  // of somebody on the way
    WaitFor("クリアで開放");
    Touch("くわしく");
    WaitFor("スキル");
    Touch("Back");
    Touch("ホーム");
    WaitForHome();
}

TEST_F(Quests, ANewcomerCanBeTrainedAtOnce) {
    constexpr AGENT_ID kNewcomer{4};
    User().ObtainAgent(kNewcomer, 5);
    // The list is indexed by the agent's number, so entry 4 is the newcomer's. It is set before
    // the map opens, because the offer to train is expected on the way there.
    User().m_AgentUnlockData._able_unlock_new_badges[static_cast<int>(kNewcomer)] = 1;
    Touch("クエスト");
    PressUntil("育成へ");
    Touch("育成へ");
    WaitFor("エージェント育成");
    EXPECT_TRUE(Shows(AgentDef::GetName(kNewcomer)));
    EXPECT_TRUE(Sys::CmnUI()->CmnHeader()->_CapitalUI->Active()) << "growth costs gold";
}

TEST_F(Quests, ABattleThatTheProgramLeftIsTakenUpAgain) {
    Touch("クエスト");
    PressUntil("出撃準備");
    ToBattle();
    // Read inside the battle, when its price has already been taken. If taking it up again cost
    // anything, the value after the restart would be lower.
    const int ap = User().GetAp();
    Restart();
    Touch("TOUCH TO START");
    WaitFor("中断したバトル");
    Touch("再開する");
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin again");
    EXPECT_EQ(Sys::Battle()->Setting().m_QuestStageID, 1);
    EXPECT_EQ(User().GetAp(), ap) << "it was paid for";
}

// Whoever has come to its end meets the same places by night.
TEST_F(Quests, TheNightsStoryFollowsTheDays) {
    // Runs over the areas of the story until there is no data for the next number, so a new area
    // needs no change here.
    for (int area = 1; QuestDef::GetAreaData(QUEST_KIND::STORY, area); ++area) {
        QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(area);
        way.SetUnlock();
        way._stage_progress = 10;
    }
    ToMapWithAllOpen();
    Touch("深夜のストーリーへ");
    WaitFor("昼のストーリーへ");
    Touch("1-2");
    EXPECT_EQ(TextOf("Label_Stage"), "1-2") << "the map can be touched";
    // Back to the first stage, so that the label can only stand at "1-2" again after the battle
    // because the victory moved it on.
    Touch("1-1");
    Touch("出撃準備");
    Touch("バトル開始");
    Touch("出発する");  // of the wrong colour
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    Win();
    PressUntil("出撃準備");
    // The button names where it leads. As long as it offers the day's story, the map is still
    // showing the night's.
    EXPECT_TRUE(Shows("昼のストーリーへ"));
    EXPECT_EQ(TextOf("Label_Stage"), "1-2");
    EXPECT_FALSE(Shows("未到達のステージです"));
}

TEST_F(Quests, TheTowerWithoutAnEndLeadsBackToItself) {
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way._stage_progress = 10;
    ToMapWithAllOpen();
    // Whatever the map has to say is cleared away first, or the touch on the tower would land on a
    // window.
    PressUntil("出撃準備");
    Touch("タワー");
    PressUntil("果てなき塔");
    Touch("果てなき塔");  // comes to the middle
    Pass(1);
    Touch("果てなき塔");
    PressUntil("挑戦する");
    Touch("挑戦する");
    Touch("バトル開始");
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    Win();
    // The way back ends at the tower's own button and not at that of the story, which is what the
    // test is about.
    PressUntil("挑戦する");
    Touch("Back");
    Touch("ストーリー");
    PressUntil("出撃準備");
}

// Two guards ask for two agents, a crowd for somebody else's, and the end of the fourth area for four.
TEST_F(Quests, SomeStagesAskForMoreThanOne) {
    for (int area = 1; area <= 4; ++area) {
        QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(area);
        way.SetUnlock();
        // Areas 1 to 3 are complete, and the fourth is one short of it. With ten stages to an
        // area, stage 40 is the tenth of area 4 and so the next to be won, while 37 and 39 lie
        // behind it.
        way._stage_progress = area < 4 ? 10 : 9;
    }
    for (const int id : {2, 3, 4, 5, 6}) User().ObtainAgent(AGENT_ID{id}, 20);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    const struct {
        // `agents` is how many of the player's own go into battle, and `helper` whether the way
        // leads over the choice of a helper. None is taken there, so stage 39 still counts 1.
        int stage, agents;
        bool helper;
    } cases[] = {{37, 2, false}, {39, 1, true}, {40, 4, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.stage);
        // Three battles are paid for in this test, so each round brings its own points.
        User().AddAp(10, false);
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = each.stage});
        PressUntil("おすすめ編成");
        Touch("おすすめ編成");
        if (each.helper) {
            Touch("助っ人選択へ");
            PressUntil("助っ人なしで行く");
            Touch("助っ人なしで行く");
            Touch("出発する");
        } else {
            Touch("バトル開始");
        }
        if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
        EXPECT_EQ(Sys::Battle()->Setting().m_SetPlParams.Count(), each.agents);
        Pass(6);
        Picture();
        SetLuckyBoxes(100);
        Win();
        PressUntil("ラッキーボックス！");
        // Read when the box is already offered, so that the battle's own gold is left out. Stage
        // 39 must then end exactly 150 higher, and 37 and 40 with the same amount as here.
        const int gold = User().m_Status.m_Gold;
        // Each stage takes another way: 37 declines the video, 39 watches it to the end, and 40
        // breaks it off and gets nothing.
        const bool looks = each.stage == 39, stops = each.stage == 40;
        Touch(looks || stops ? "見る" : "見ない");
        if (looks) WaitFor("ゴールド +150");
        if (stops) {
            Touch("SKIP");
            WaitFor("動画が途中で終わった");
            Touch("OK");
            WaitFor("また今度ね");
        }
        PressUntil("出撃準備");
        EXPECT_EQ(User().m_Status.m_Gold, gold + (looks ? 150 : 0));
    }
}

TEST_F(Quests, ATicketWinsABattleAtOnceAndAgain) {
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    way._stage_progress = 3;
    User().m_QuestUnlockData.SetChallengeClear(1, {true, true, true}, false, false);
    MaterialInventoryList& bag = *User().m_Inventory._material;
    bag.AddItem(QuestDef::SKIP_TICKET, 3);
    // Leaves exactly 2 points, and a skip costs 1. So the two rounds below end at 1 and 0, and a
    // third skip has to be refused.
    User().SubAp(User().GetAp() - 2);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 1});
    PressUntil("スキップ");
    const int gold = User().m_Status.m_Gold;
    AgentUnlockParam& leader = *User().m_AgentUnlockData.GetParam(AGENT_ID{1});
    bool has_learnt = false;
    // `left` is the number of points that remain after the round. The first round starts from the
    // stage's page and is asked to confirm, the second from the result of the first.
    for (int left : {1, 0}) {
        Touch(left == 1 ? "スキップ" : "もう一度スキップ");
        if (left == 1) Touch("使用する");  // which is asked once
        if (!Wait([&] { return User().GetAp() == left; })) Stop("the battle isn't won");
        WaitFor("もう一度スキップ");
        // New things, and at last what the level brings.
        for (Pass(1); Find("OK", true) || (left == 0 && !has_learnt); Pass(1)) {
            // In the first round the loop ends as soon as no "OK" is in sight. In the second it
            // may get here before any window has come, and has to wait until the new skill has
            // been shown.
            Wait([&] { return Find("OK", true).has_value(); });
            has_learnt = Shows("新しいスキル");
            Touch("OK");
        }
        // What follows prepares the second skip, so the last round has no use for it.
        if (left == 0) continue;
        // The limit on growth is lifted first, then the level is set to 34 and the experience to
        // one point below the mark for 35. Whatever the second skip earns is then enough for the
        // next level.
        leader._grow = leader.GetMaxGrow();
        User().m_AgentUnlockData.SetStatus(AGENT_ID{1}, 34, false);
        leader._exp = AgentDef::GetNextLevelExp(leader.GetInfo()._exp_grow, 35) - 1;
        EXPECT_EQ(User().GetAp(), left);
        // Three tickets less one are 2, which is left + 1 while left is 1. This also shows that
        // closing the windows has cost nothing more.
        EXPECT_EQ(bag.GetAmount(QuestDef::SKIP_TICKET), left + 1);
    }
    EXPECT_GT(User().m_Status.m_Gold, gold);
    EXPECT_EQ(leader._lv, 35);
    Pass(1.5f);
    Picture();
    EXPECT_TRUE(Shows("LEVEL UP!")) << "and it stays";
    EXPECT_EQ(Sys::Sound()->CurrentBGM(), BGM_NAME::BGM_004);
    // One of the three tickets is still there but no point is, so it is the points that are asked
    // for and not a ticket.
    Touch("もう一度スキップ");
    WaitFor("APが不足しています");
    Touch("Button2");
    EXPECT_TRUE(Wait([&] { return !Shows("APが不足しています"); }, 3));
    Pass(1);
    Touch("Close");
    WaitFor("バトルスキップ");  // whoever has more by now goes on from there
    Touch("閉じる");
    Touch("スキップ");
    EXPECT_EQ(Sys::Sound()->CurrentBGM(), BGM_NAME::BGM_012) << "the map's";
}

// Whoever leads meanwhile: it is Ann who says that she is the wrong one.
TEST_F(Quests, ColoursAreTaughtBeforeTheFirstStageThatAsksForThem) {
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    // Five stages are done, which makes stage 6 the next one. The lesson belongs to its page.
    way._stage_progress = 5;
    for (const int id : {2, 3}) User().ObtainAgent(AGENT_ID{id}, 20);
    User().m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    // Somebody other than Ann leads at the start, so the check below can tell that the lesson
    // itself has put her in front.
    CurrentSettings().m_AgentID = AGENT_ID{3};
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 6});
    PressUntil("隊長、待って。");
    EXPECT_EQ(CurrentSettings().m_AgentID, AGENT_ID{1});
    // One step of the lesson for each call from Wait(). It taps the first button it finds, in the
    // order of the list, or else the middle of the screen to carry the talk on. The comma
    // expression taps, lets half a second pass and yields false, so the flag is looked at again
    // before the next tap.
    const auto read = [this] {
        if (User().m_TutorialData._clear_agent_type) return true;
        for (const char* button : {"Confirm", "NextPage", "おすすめ編成"})
            if (const std::optional<Vec2> at = Find(button, true)) return Tap(*at), Pass(0.5f), false;
        Tap({800, 450});
        return false;
    };
    if (!Wait(read)) Stop("the lesson doesn't end");
    Picture();
    EXPECT_NE(CurrentSettings().m_AgentID, AGENT_ID{1}) << "is not the best";
    Touch("バトル開始");
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
}

TEST_F(Quests, ACatIsLookedAtBeforeItComesAlong) {
    constexpr int kOlder = 4001, kNewer = 4002;  // which stands first
    CampCatInventoryList& cats = *User().m_Inventory._camp_cat;
    for (const int cat : {kOlder, kNewer}) cats.AddItem(cat);
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    way._stage_progress = 3;
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 2});
    PressUntil("バトル開始");
    Touch("CatPlace1");
    WaitFor("陣営ネコ選択");
    Pass(0.5f);
    // A press that is held for 0.8 seconds opens the cat's page, where a short one would choose
    // it. That is why Touch() isn't used here.
    Input::Press(1, *Find(ItemDef::GetItem(kOlder)->_name, true));
    Pass(0.8f);
    Input::Release(1);
    WaitFor("進化");
    Touch("Close");
    EXPECT_EQ(CurrentSettings().m_CampCats[0], 0) << "it is only shown";
    Touch("同行させる");
    Pass(0.5f);
    Picture();
    // The settings keep the key of an entry in the inventory and not the kind of cat, so the entry
    // has to be fetched before its kind can be compared.
    const Ptr<CampCatInventory> chosen = cats.GetItem(CurrentSettings().m_CampCats[0]);
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->_item_id, kOlder) << "the one that was held";
}

TEST_F(Quests, AnEventLendsACatBesideOnesOwn) {
    server.Between([this] { server.content.calendar.turns = {{102}}; });
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    constexpr int kStage = 1020101, kLent = 4011, kOwn = 4001;
    User().m_Inventory._camp_cat->AddItem(kOwn);
    // An area's number is that of its stage without the last two digits: 1020101 / 100 is 10201.
    User().m_QuestUnlockData.GetUnlockParam(kStage / 100).SetUnlock();
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = kStage});
    PressUntil("バトル開始");
    // The first place is taken by the lent cat and can't be changed, so the player's own goes into
    // the second.
    Touch("CatPlace1");
    WaitFor("陣営ネコの変更はできません");
    Touch("OK");
    Touch("CatPlace2");
    Touch("Cat");
    Touch("同行させる");
    Touch("バトル開始");
    Touch("出発する");  // of the wrong colour
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    List<int> cats;
    for (const CampCatParam& cat : Sys::Battle()->Setting().m_CampCatParams) cats.push_back(cat._cat_id);
    // The order counts, too: the lent cat stands in the first place and the player's own in the
    // second.
    EXPECT_EQ(cats, (List<int>{kLent, kOwn}));
}

TEST_F(Quests, FriendsSendPointsToThoseWhoAsk) {
    constexpr int kNeighbour = 2;
    // The request is sent directly, without the screens for friends, and has to succeed before the
    // player asks for points; there would be nobody to ask otherwise.
    Sys::Net()->CreateGameRequest(JsonReqAddFriendRequest(kNeighbour))->Request();
    if (!Wait([] { return Sys::Net()->IsSuccess(); })) Stop("no friend is found");
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    way._stage_progress = 3;
    // With no points left, the start of the battle leads to the offer of points instead. It also
    // means that the 2 checked below are all from the friend.
    User().SubAp(User().GetAp());
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 2});
    PressUntil("バトル開始");
    Touch("バトル開始");
    Touch("フレンドからもらう");
    Touch("依頼する");
    Touch("OK");
    EXPECT_FALSE(Sys::DataStore()->m_Customer->online_id.empty()) << "by which invited friends find the player";
    Touch("AP 受取");
    Touch("OK");
    EXPECT_EQ(User().GetAp(), 2);
    WaitFor("AP受取済み");
    Touch("Close");
    Touch("フレンドからもらう");
    // Either text will do, as both stand where points could otherwise be received a second time.
    if (!Wait([&] { return Shows("依頼可能") || Shows("次の依頼まで"); })) Stop("points come again and again");
}

}  // namespace
}  // namespace zel
