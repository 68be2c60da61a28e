// The way of a quest: from home over the map into battle, and back with what it brought.
#include "battle/model/turn_manager.h"
#include "data/defs/battle_enums.h"
#include "walk.h"

namespace zel {
namespace {

class Quests : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    static UserGameData& User() { return *Sys::DataStore()->m_UserGameData; }
    void ToBattle() {
        Touch("出撃準備");
        Touch("バトル開始");
        if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    }
    // Battles have tests of their own.
    void Win() {
        Sys::Battle()->Setting().m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
        Sys::Battle()->m_TurnManager->SetState(BTL_TURN_STATE::RESULT_CHECK);
    }
    void PressUntil(const std::string& goal) {
        if (!Wait([&] {
                if (Find(goal, true)) return true;
                for (const char* button : {"SKIP", "次へ", "OK", "閉じる"})
                    if (const std::optional<Vec2> at = Find(button, true)) {
                        Picture();
                        Input::Press(1, *at);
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
    const int gems = User().m_Status.m_Gem;
    ToBattle();
    Win();
    PressUntil("出撃準備");
    EXPECT_EQ(User().m_QuestUnlockData.GetCurrentStageId(), 2);
    EXPECT_GT(User().m_Status.m_Gem, gems) << "of the first clear";
    EXPECT_TRUE(Shows("1-2"));
    Touch("ホーム");
    WaitForHome();
}

TEST_F(Quests, ABattleThatTheProgramLeftIsTakenUpAgain) {
    Touch("クエスト");
    PressUntil("出撃準備");
    ToBattle();
    const int ap = User().GetAp();
    Restart();
    Touch("TOUCH TO START");
    WaitFor("中断したバトル");
    Touch("再開する");
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin again");
    EXPECT_EQ(Sys::Battle()->Setting().m_QuestStageID, 1);
    EXPECT_EQ(User().GetAp(), ap) << "it was paid for";
}

}  // namespace
}  // namespace zel
