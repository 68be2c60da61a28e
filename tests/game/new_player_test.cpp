// Somebody who has just heard of the game, and plays on.
#include "data/actions/agents_equip.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/lesson.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "player.h"

namespace zel {
namespace {

class NewPlayer : public Player {
  protected:
    static UserGameData& User() { return *Sys::DataStore()->m_UserGameData; }
    static int NextStage() { return User().m_QuestUnlockData.GetCurrentStageId(); }

    // Touches these one after the other, and reads what comes between.
    void TouchAll(std::initializer_list<const char*> buttons) {
        const auto settle = [this] {
            for (int i = 0; i < 60; ++i) Act() ? void(i = 0) : Frame();
        };
        for (const char* button : buttons) {
            settle();
            if (Find(button, true)) Touch(button);
        }
        settle();
    }
    // Before a battle, what was won is spent on those who go.
    void Grow() {
        TouchAll(
            {"おすすめ編成", "装備・育成", "装備", "おすすめ装備", "Back", "育成", "おすすめ", "強化する", "強化する"});
        const auto is_back = [this] { return Find("バトル開始", true).has_value(); };
        for (int i = 0; i < 20 && !is_back(); ++i) TouchAll({"Back"});
    }

    // On the way to the next battle, if nothing else asks for a touch.
    bool GoOn() {
        for (const char* way : {"いいえ", "出発する", "あきらめる", "助っ人なし", "バトル開始", "出撃準備", "クエスト"})
            if (Find(way, true)) {
                const bool goes = std::string_view(way) == "バトル開始";
                if (goes && User().m_TutorialData.IsEnd() && !std::exchange(m_HasGrown, true)) Grow();
                if (!goes) m_HasGrown &= std::string_view(way) == "出発する";
                Touch(way);
                Pass(0.5f);
                return true;
            }
        return false;
    }
    bool m_HasGrown = false;
};

// WALK_STAGES=20 plays on to the end of the second area, which takes a minute.
TEST_F(NewPlayer, PlaysThroughAllLessonsByTouchesAlone) {
    Start("SceneTitle");
    for (const char* button : {"TOUCH TO START", "同意する", "10文字まで"}) Touch(button);
    Type("ソラ");
    for (const char* button : {"決定", "あとで", "ダウンロード"}) Touch(button);
    PlayUntil([] { return User().m_TutorialData._status == TUTORIAL_STATUS::FIRST_LABO; });

    const char* stages = std::getenv("WALK_STAGES");
    const int last_stage = stages ? std::atoi(stages) : 3;
    constexpr int kPatience = 12;
    int battles = 0, tries = 0, last = 0;
    bool fights = false;
    int acted = frames;
    const int end = frames + 4 * 3600 * 60;
    while (frames < end && NextStage() <= last_stage) {
        if (std::exchange(fights, IsInBattle()) != fights && fights) {
            tries = std::exchange(last, Setting().m_QuestStageID) == last ? tries + 1 : 1;
            if (stages) fmt::print("{:7.1f} s {:4} taps  stage {} try {}\n", frames / 60.0, taps, last, tries);
            ++battles;
            ASSERT_LE(tries, kPatience) << "stage " << last << " can't be won";
            if (User().m_TutorialData.IsEnd()) {
                EXPECT_TRUE(EquippedAt(*User().m_AgentUnlockData.GetParam(AGENT_ID{1}), {ARMS_KIND::GUN, 0}))
                    << "no weapon in hand";
            }
        }
        if (Find("全回復", false) && Find("使う", true))
            Touch("使う"), Pass(1);  // gems for strength: there are enough by now
        else if (Act() || GoOn())
            acted = frames;
        else
            Frame();
        if (frames - acted > 60 / Clock::Nominal()) Stop("nothing asks for a touch; " + Where());
    }
    EXPECT_GT(NextStage(), last_stage) << "after " << battles << " battles";
}

}  // namespace
}  // namespace zel
