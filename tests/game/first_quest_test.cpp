// What beginners are shown on the map, and the shorter way for those who have done everything in a stage.
#include "battle/model/hub.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/widget/sprite.h"
#include "walk.h"

namespace zel {
namespace {

// Plays the quest map by its buttons, once as a beginner who is led to a battle and once as
// somebody who has all missions of a stage. Both tests change the player's data first and jump to
// the scene afterwards, so that it opens with them. Listen carries them past talk and windows
// until the wanted text stands still, and Touch takes the next step.
class FirstQuest : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
    // Reads what somebody says, until there is something else to do.
    void Listen(const std::string& until) {
        float quiet = 0;
        if (!Wait([&] {
                // Adds up nominal time for as long as the text is found, and one miss sets it back
                // to zero. So a text that only flashes by for less than half a second doesn't end
                // the wait.
                quiet = Find(until, true) ? quiet + Clock::Nominal() : 0;
                if (quiet > 0.5f) return true;
                for (const char* way : {"Close", "OK", "閉じる", "SKIP"})
                    if (const std::optional<Vec2> at = Find(way, true); at && quiet == 0) {
                        Picture();
                        Input::Press(1, *at);
                        Frame();
                        Input::Release(1);
                        Pass(0.3f);
                        // One button a round: the press may have changed the screen, so the next
                        // place is looked up afresh.
                        break;
                    }
                return false;
            }))
            Stop(until + " isn't reached");
        Picture();
    }
};

TEST_F(FirstQuest, LeadsByTheHandToTheSecondBattle) {
    GoHome();
    User().m_TutorialData.SetStatus(TUTORIAL_STATUS::FIRST_QUEST);
    Sys::Scene()->ReqJumpAsync("SceneQuest", true);
    Listen("ランタンの丘だよ。");
    Listen("1-1");
    EXPECT_FALSE(Find("Button_Home", true)) << "nothing else can be touched now";
    const Vec2 place = Find("1-1", true).value();
    Input::Press(1, place);
    // Eight steps of 25 drag 200 to the left, with the finger down all the way.
    for (int i = 1; i < 9; ++i) {
        Input::Move(1, place - Vec2{i * 25.f, 0});
        Frame();
    }
    Input::Release(1);
    Frame();
    EXPECT_TRUE(Find("1-1", true)) << "the map stays, or it would lie behind the fence";
    Touch("1-1");
    Listen("出撃準備");
    Touch("出撃準備");
    Listen("バトル開始");
    Touch("バトル開始");
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    EXPECT_EQ(User().m_TutorialData._status, TUTORIAL_STATUS::BATTLE_START2);
}

TEST_F(FirstQuest, AStageWithAllMissionsCanBeSkipped) {
    GoHome();
    UserQuestUnlockData& quests = User().m_QuestUnlockData;
    quests.GetUnlockParam(1).SetUnlock();
    quests.GetUnlockParam(1)._stage_progress = 1;
    quests.SetChallengeClear(1, {true, true, true}, false, false);
    User().ApplyIncentive({INCENTIVE_KIND::ITEM, QuestDef::SKIP_TICKET, 2, "", 0, 0}, "test");
    // Read after the tickets are given and before the skip, so that the gain checked below comes
    // from the skip.
    const int gold = User().m_GoldData.GetAmount();
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = 1});
    Listen("スキップ");
    Touch("スキップ");
    Touch("使用する");
    while (Wait([&] { return Find("OK", true).has_value(); }, 2)) Touch("OK");  // what is new
    WaitFor("もう一度スキップ");
    // Two tickets were given, and one skip takes one.
    EXPECT_EQ(User().m_Inventory._material->GetAmount(QuestDef::SKIP_TICKET), 1);
    EXPECT_GT(User().m_GoldData.GetAmount(), gold);
    Touch("閉じる");
    WaitFor("バトル開始");
}

}  // namespace
}  // namespace zel
