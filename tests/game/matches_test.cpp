// Runs in the tower without an end against what others have reached there, from the story's map and back to the others.
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "data/actions/quests_features.h"
#include "data/player/data_store.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "player.h"
#include "screens/quest/story_page.h"

namespace zel {
namespace {

// Fights matches against others' scores and counts the tries and changes of opponents that are
// left. SetUp opens the features that progress allows and goes from the story's map to the list of
// opponents. Fight loses the server's answer once, starts again, adds a score and gives up the
// run, so that the score decides the match. The counters have to go down only for what really took
// place.
class Matches : public Player {
  protected:
    void SetUp() override {
        Player::SetUp();
        GoHome();
        CurrentPlayer().m_QuestUnlockData.GetUnlockParam(1)._stage_progress = 10;
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        std::ranges::fill(CurrentPlayer().m_AgentUnlockData._able_unlock_new_badges, 0);
        Sys::Scene()->Jump("SceneQuest", ToQuest());
        PressUntil("マッチング");
        const Ref<SceneObject> badge = World::FindComponent<StoryPage>()->Badge_Matches;
        EXPECT_TRUE(Wait([&] { return badge->ActiveSelf() && badge->GetBelow<Label>()->text == "5"; }, 2));
        Touch("マッチング");
        WaitFor("挑戦あと5回");
        Picture();
    }
    void SetOut() {
        Touch("バトル開始");
        // The question whether to set out doesn't come each time, so it is answered only if it is
        // there after half a second.
        if (Pass(0.5f), Find("出発する", true)) Touch("出発する");
    }
    void Fight(const std::string& opponent, int score) {
        Touch(opponent);
        WaitFor("マッチングバトル");
        Picture();
        Touch("挑戦する");
        // Whoever gives up waiting for the answer has paid nothing.
        server.Break({"battleStart", [](WebResponse& answer) { answer.silent = true; }, -1});
        SetOut();
        WaitFor("リトライ");
        // The silence lasts until it is mended; only then can the second start get its answer.
        server.Mend();
        Touch("キャンセル");
        SetOut();
        ASSERT_TRUE(Wait([] { return IsInBattle(); }));
        WaitForTurn();
        // Added during the player's turn, before the run is given up: 9500 is enough to beat the
        // first opponent, 0 isn't enough for the second.
        Setting().m_Score += score;
        Touch("メニュー");
        Touch("リタイア");
        Touch("はい");
    }
};

TEST_F(Matches, AreWonByWhoeverGetsFurther) {
    const int ap = CurrentPlayer().GetAp();
    Fight("ミオ", 9500);
    PlayUntil([&] { return Shows("勝利！"); });
    EXPECT_TRUE(Shows("point:10 diff:10")) << "the first ones";
    EXPECT_LT(CurrentPlayer().GetAp(), ap) << "it has its price";
    Touch("OK");
    // From 5 to 4, not to 3: the start that was cancelled has cost no try.
    WaitFor("挑戦あと4回");
    Pass(1);
    Picture();
    Touch("ミオ");  // who is beaten already
    Pass(1);
    EXPECT_FALSE(Shows("挑戦する"));

    // The server hears of it, whatever happens to the program.
    Fight("ハル", 0);
    PlayUntil([&] { return Shows("敗北…"); });
    // A defeat brings nothing but takes no points away either; the 10 from before stay.
    EXPECT_TRUE(Shows("point:10 diff:0"));
    Touch("OK");
    WaitFor("挑戦あと3回");
    // Whoever doesn't wait for the answer has others, too.
    server.Break({"matchingUpdate", [](WebResponse& answer) { answer.silent = true; }, -1});
    Touch("対戦相手を更新");
    WaitFor("リトライ");
    Pass(1);
    server.Mend();
    Touch("キャンセル");
    // Unlike a cancelled start, a cancelled change of opponents is used up, although its answer
    // never came.
    WaitFor("あと2回");
    Pass(0.5f);
    // The count goes from 2 to 1, which is shown, and then to 0, which isn't. The three tries left
    // can't be mistaken for it, as their number is another.
    for (int left = 1; left >= 0; --left) {
        Touch("対戦相手を更新");
        WaitFor("対戦相手を更新しました");
        Touch("OK");
        Pass(0.5f);
        EXPECT_EQ(Shows(fmt::format("あと{}回", left)), left > 0);
    }
    Picture();
    Touch("Close");
    Pass(1);
    // Changed while the window is closed: the next touch has to learn of it from the server, say
    // so and lead back to the map.
    server.Between([&] { server.content.match_status = 3; });
    Touch("マッチング");
    WaitFor("現在マッチングバトルは");
    Touch("OK");
    WaitFor("出撃準備");
}

}  // namespace
}  // namespace zel
