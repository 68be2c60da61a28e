// Big bosses: on the map of their event, and those that come unasked after other battles.
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "hidden_window.h"
#include "net/records/big_boss.h"
#include "screens/quest/event_map.h"
#include "walk.h"

namespace zel {
namespace {

// Walks through the screens of the big bosses by touching what they show, and checks texts, open
// stages and counted items on the way. SetUp fixes the calendar and the chance of event 9101
// before home opens, then gives the player an agent of level 59 and a won first area. The tests
// jump into SceneQuest with a ToQuest, and SetOut and Win carry them into a battle and out of it.
// User() is the running game's own data, so what a test writes there counts for the screens it
// opens next.
class Shadows : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        server.Between([this] {
            server.content.calendar.turns = {{301}, {211}};
            // With a chance of 0 nobody comes unasked. The tests here wait for a visitor after a
            // single battle, so it can't be left to luck.
            server.content.event_rules[9101].chance = 100;
        });
        GoHome();
        constexpr int kLevel = 59;  // the unknown ones come to those beyond it
        User().ObtainAgent(AGENT_ID{1}, kLevel);
        WinFirstArea(4, kLevel);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // Whatever stands on the way into battle, as soon as it has come.
    void SetOut() {
        // Kept across the polls, so that the recommended team is asked for once. If its button
        // stayed and were touched at each poll, the loop below would never be reached.
        bool is_chosen = false;
        const auto press = [&] {
            if (Sys::Battle()->IsActive) return true;
            Pass(0.5f);
            if (!is_chosen && Find("おすすめ編成", true)) return Touch("おすすめ編成"), is_chosen = true, false;
            // Ordered from the last step before the battle to the first, so the button nearest the
            // battle wins when several can be found. There is one touch in a poll, because it may
            // change the screen.
            for (const char* button : {"出発する", "バトル開始", "助っ人なしで行く", "助っ人選択へ", "出撃準備"})
                if (Find(button, true)) return Touch(button), false;
            return false;
        };
        if (!Wait(press)) Stop("the battle doesn't begin");
    }
};

// From the map into battle and back; and the shadow that comes after it is met at once, or waits where it can be found.
TEST_F(Shadows, AnEventsBossIsHuntedAndOthersComeUnasked) {
    const auto see_the_sudden_ones = [&] {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER});
        PressUntil("にわか影");
        Touch("にわか影");
        PressUntil("報酬一覧");
        Pass(1);
    };
    see_the_sudden_ones();
    Touch("亜種出現中のイベントへ");
    Pass(1);
    PressUntil("出撃準備");
    EXPECT_EQ(World::FindComponent<EventMap>()->Area().m_EventId, 211) << "they come after its battles";

    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = 301});
    PressUntil("もどる");
    Pass(1);
    Touch("からすの巣");
    PressUntil("出撃準備");
    Pass(2);
    EXPECT_TRUE(Shows("捜索中…"));
    Picture();
    SetOut();
    Win();
    PressUntil("戦いに行く");
    EXPECT_TRUE(Shows("石見どり")) << "it is said who has come";
    // Putting it off doesn't send the visitor away: the second look at the list finds somebody
    // waiting.
    Touch("あとで");
    WaitFor("出撃準備");
    EXPECT_TRUE(Shows("ポーラリオ"));
    Picture();
    see_the_sudden_ones();
    EXPECT_FALSE(Shows("捜索中…")) << "it still waits";
    EXPECT_FALSE(Find("亜種出現中のイベントへ", true));
    Picture();
    Touch("出撃準備");
    WaitFor("救援可能！");
    Touch("出撃準備");
    WaitFor("おすすめ編成");
}

TEST_F(Shadows, ANarrowerWindowStillLeadsToTheLastStage) {
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = 301});
    PressUntil("もどる");
    Pass(1);
    Touch("からすの巣");
    PressUntil("出撃準備");
    // The map is already open when the window changes, so it has to fit itself to the new width
    // instead of being built for it.
    Screen::Close();
    const HiddenWindow narrow(1200, 900);
    Pass(0.1f);
    const Ref<RowList> road = World::FindComponent<EventMap>()->List_Road;
    road->ScrollTo(road->Count() - 1);
    Pass(0.1f);
    EXPECT_LT(View::ToPixel(road->RowAt(road->Count() - 1)->WorldPosition()).x, 1200);
}

// They come on one day of the week, and the next one waits behind whoever is beaten.
TEST_F(Shadows, VisitorsAreMetOnTheirDay) {
    User().m_QuestUnlockData.SetExTowerLevel(1);
    const auto visitors = [] {
        List<int> here;
        // Goes from area to area by their first stages, 3021101, 3021201 and so on, until a number
        // has no data.
        for (int stage = 3021101; QuestDef::GetStageData(stage); stage += 100)
            if (QuestDef::ValidStage(stage, false, false, false)) here.push_back(stage);
        return here;
    };
    EXPECT_EQ(visitors(), List<int>()) << "those at home come first";
    User().m_QuestUnlockData.GetUnlockParam(30201)._stage_progress = 3;
    const List<int> here = visitors();
    ASSERT_TRUE(here.Count() == 2 || here.Count() == 3) << here.Count();
    const int first = here[0];
    // If the first is 3021101, this is 3021102, the next one of the same area. It stays closed
    // until the first is beaten, and is offered by name after the battle.
    EXPECT_FALSE(QuestDef::ValidStage(first + 1, false, false, false));

    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::BIG_BOSS});
    PressUntil("きょうの客");
    Pass(1);
    Picture();
    Touch(QuestDef::GetStageData(first)->m_StageName);
    SetOut();
    Win();
    PressUntil("影の落としもの", false);
    Picture();
    Touch("OK");
    PressUntil(QuestDef::GetStageData(first + 1)->m_StageName);
    EXPECT_TRUE(Shows("照らした！"));
    Picture();
}

// Each brings its own result, as if it had been fought; a fourth isn't offered.
TEST_F(Shadows, ThreeBossesADayMayBeSkipped) {
    User().m_Inventory._material->AddItem(QuestDef::SKIP_TICKET, 9);
    QuestUnlockParam& nest = User().m_QuestUnlockData.GetUnlockParam(30101);
    nest.SetUnlock();
    nest._stage_progress = 1;
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = 3010101});
    PressUntil("出撃準備");
    Pass(2);
    Touch("出撃準備");
    // The caption has to count down 3, 2, 1. Each round ends on the stage's page, where the next
    // one begins.
    for (int left = 3; left > 0; --left) {
        WaitFor(fmt::format("AP 3　スキップ 本日あと{}回", left));
        Touch("スキップ");
        Touch("使用する");
        WaitFor("討伐成功！");
        if (left == 3) {  // others come unasked after these, too
            PressUntil("戦いに行く");
            Touch("あとで");
        }
        PressUntil("出撃準備");
    }
    EXPECT_FALSE(Find("スキップ", true));
    // Three skips at one ticket each leave 9 - 3 = 6.
    EXPECT_EQ(User().m_Inventory._material->GetAmount(QuestDef::SKIP_TICKET), 6);
}

TEST_F(Shadows, TheLastLevelsTellWhatOpensThem) {
    QuestUnlockParam& branches = User().m_QuestUnlockData.GetUnlockParam(30102);
    branches.SetUnlock();
    // Stage 3010241 is the 41st of area 30102, so 40 won stages make it the next one.
    branches._stage_progress = 40;
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = 3010241});
    PressUntil("出撃準備");
    Pass(2);
    Picture();
    EXPECT_TRUE(Shows("EXTREME1"));
    Touch("出撃準備");
    WaitFor("救援なし");
}

}  // namespace
}  // namespace zel
