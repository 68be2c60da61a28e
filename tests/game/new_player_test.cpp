// Somebody who has just heard of the game, and plays on.
#include "data/actions/agents_equip.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/test_clock.h"
#include "player.h"
#include "recording.h"
#include "ui/common/banners.h"

namespace zel {
namespace {

class NewPlayer : public Player {
  protected:
    void Frame() override {
        if (m_Recording) m_Recording->Frame();
        Player::Frame();
        const bool leaves = Sys::Scene() && Sys::Scene()->IsLoading();
        ++m_Spent[m_Doing ? m_Doing : leaves ? "changes of scene" : IsInBattle() ? "battles" : "all else"];
    }
    static UserGameData& User() { return CurrentPlayer(); }
    static int NextStage() { return User().m_QuestUnlockData.GetCurrentStageId(); }

    void BeginAnew() {
        Start("SceneTitle");
        for (const char* button : {"TOUCH TO START", "同意する", "10文字まで"}) Touch(button);
        Type("ソラ");
        for (const char* button : {"決定", "あとで", "ダウンロード"}) Touch(button);
        PlayUntil([] { return User().m_TutorialData._status == TUTORIAL_STATUS::FIRST_LABO; });
    }
    // After a growth that took months, with points enough for all that follows.
    void BeginLate(int stage) {
        constexpr int kStory = 80, kFriends = 8;
        const bool is_night = stage > kStory;
        GoHome();
        WinStages(is_night ? kStory + stage - 40001 : stage - 1, kFriends, 1);
        for (int id = 1; id <= 1 + kFriends; ++id) Simulation::Hire(AGENT_ID{id}, is_night ? 90 : 70);
        User().m_Status.m_OverAP = 500;
        CurrentSettings().SetQuestLastStage(stage, false, false);
        m_WantsNight = is_night;
    }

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
    // Before a battle, what was won is spent on those who go, and on what they carry.
    void Grow() {
        TouchAll({"おすすめ編成", "装備・育成", "装備", "おすすめ装備"});
        for (const char* worn : {"Place0", "Place3", "Place6"}) {
            const auto place = Find(worn, true);
            if (!place) continue;
            Input::Press(1, *place);
            Pass(0.7f);
            Input::Release(1);
            Pass(0.5f);
            if (Find("強化・進化", true)) Touch("強化・進化");
            TouchAll({"おすすめ", "強化する", "決定"});
            for (int i = 0; i < 9 && !Find("おすすめ装備", true); ++i) TouchAll({"Back"});
        }
        TouchAll({"Back", "育成", "おすすめ", "強化する", "決定", "進化", "進化する", "決定", "強化", "おすすめ",
                  "強化する", "決定"});
        for (int i = 0; i < 20 && !Find("Button_Go", true); ++i) TouchAll({"Back"});
    }
    // At home, now and then: what gachas give for nothing, and for the gems that strength won't need.
    void DrawGachas() {
        TouchAll({"ガチャ", "灯祭りガチャ", "動画を視聴する", "引く"});
        for (int i = 0; User().m_GemData.GetAmount() >= 500 && i < 9; ++i)
            TouchAll({std::array{"GUN", "ARMOR", "TANK"}[static_cast<std::size_t>(i % 3)], "1回ガチャ", "引く"});
        const auto is_home = [] { return Find("クエスト", true).has_value(); };
        for (int i = 0; i < 20 && !is_home(); ++i) TouchAll({"Back"});
    }

    // Where somebody would come along, one of them does: who helps best, or alone if nobody fits into the party.
    bool TakeHelper() {
        if (!Find("助っ人なしで行く", true)) return false;
        const char* helper = Find("相性ばつぐん", true) ? "相性ばつぐん" : "Row";
        const bool is_free = Find(helper, true) && !std::exchange(m_HasAsked, true);
        Touch(is_free ? helper : "助っ人なしで行く");
        Pass(0.5f);
        return true;
    }
    // On the way to the next battle, if nothing else asks for a touch.
    bool GoOn() {
        if (User().m_TutorialData.IsEnd() && m_Drawn < NextStage() / 5) {
            if (Find("クエスト", true)) return m_Drawn = NextStage() / 5, DrawGachas(), true;
            if (Find("Button_Home", true)) return Touch("Button_Home"), Pass(1), true;
        }
        if (m_WantsNight && Find("深夜のストーリーへ", true)) return Touch("深夜のストーリーへ"), Pass(1), true;
        for (const char* way : {"タイトルに戻る", "いいえ", "出発する", "あきらめる", "ありがとうを送る", "やめておく",
                                "バトル開始", "助っ人選択へ", "出撃準備", "ストーリー", "クエスト"})
            if (Find(way, true)) {
                const bool goes = std::string_view(way) == "バトル開始" || std::string_view(way) == "助っ人選択へ";
                if (goes && User().m_TutorialData.IsEnd() && !std::exchange(m_HasGrown, true)) Grow();
                if (!goes) m_HasGrown &= std::string_view(way) == "出発する";
                Touch(way);
                Pass(0.5f);
                return true;
            }
        return false;
    }
    void TellTime() const {
        fmt::print("{:7.1f} s {:4} taps  the menu is free:", frames / 60.0, taps);
        for (const auto& [what, count] : m_Spent) fmt::print(" {} {:.1f} s ", what, count / 60.0);
        fmt::print("\n");
    }
    std::map<std::string, int> m_Spent;  // frames
    bool m_WantsNight = false, m_HasGrown = false, m_HasAsked = false, m_HasHeardNotice = false;
    std::unique_ptr<Recording> m_Recording = Recording::IfWanted();
    int m_Drawn = 0;  // after so many times five stages
};

// WALK_STAGES=40 plays on to the end of the fourth area, 80 to the end of the story, which takes some minutes: whoever
// only presses what is recommended gets there, too. WALK_FROM=72 begins with that stage, as somebody who has grown
// enough; the night's first one is 40001.
TEST_F(NewPlayer, PlaysThroughAllLessonsByTouchesAlone) {
    const char* from = std::getenv("WALK_FROM");
    from ? BeginLate(std::atoi(from)) : BeginAnew();

    const char* stages = std::getenv("WALK_STAGES");
    const int last_stage = stages ? std::atoi(stages) : 3;
    const auto patience = [](int stage) { return stage > 40 ? 12 : 3; };  // later, players train between two tries
    int battles = 0, tries = 0, last = 0;
    bool fights = false, is_free = false;
    int acted = frames;
    const int end = frames + (std::min(last_stage, 80) + 10) * 600 * 60;
    const auto is_at_title = [] {
        return World::ActiveScene() == "SceneTitle" || World::ActiveScene() == "SceneRestart";
    };
    const auto is_done = [&] { return !is_at_title() && User().m_QuestUnlockData.IsStageClear(last_stage, false); };
    while (frames < end && !is_done()) {
        if (is_at_title()) {
            Find("TOUCH TO START", true) ? Touch("TOUCH TO START") : Frame();
            continue;
        }
        if (std::exchange(is_free, User().m_TutorialData.IsEnd()) != is_free && stages) TellTime();
        if (std::exchange(fights, IsInBattle()) != fights && fights) {
            tries = std::exchange(last, Setting().m_QuestStageID) == last ? tries + 1 : 1;
            if (stages) {
                const AgentUnlockParam& agent = *User().m_AgentUnlockData.GetParam(Setting().m_AgentID);
                fmt::print("{:7.1f} s {:4} taps  stage {:2} try {:2}  agent {} of level {} with a power of {}\n",
                           frames / 60.0, taps, last, tries, static_cast<int>(agent._agent_id), agent._lv,
                           agent.GetTotalPower());
            }
            if (++battles == 1 && from) g_ClockAhead += 86400;  // the next day begins with the title
            m_HasAsked = false;
            EXPECT_FALSE(Sys::CmnUI()->CmnDialog()->Shared<CmnUIAcvNotification>()->IsLock()) << "a notice stays";
            ASSERT_LE(tries, patience(last)) << "stage " << last << " can't be won";
            if (User().m_TutorialData.IsEnd()) {
                EXPECT_TRUE(EquippedAt(*User().m_AgentUnlockData.GetParam(AGENT_ID{1}), {ARMS_KIND::GUN, 0}))
                    << "no weapon in hand";
            }
        }
        const bool notice_speaks = User().m_TutorialData._status == TUTORIAL_STATUS::FIRST_ACHIEVEMENT && !IsInBattle();
        if (notice_speaks && SpeakingGuide() && !std::exchange(m_HasHeardNotice, true))
            Pass(2);  // until the notice that is spoken of stands still
        if (Find("全回復", false) && Find("使う", true))
            Touch("使う"), Pass(1);  // gems for strength: there are enough by now
        else if (TakeHelper() || Act() || GoOn())
            acted = frames;
        else
            Frame();
        if (frames - acted > 60 / Clock::Nominal()) {
            const auto way = Find("出撃準備", false);
            const Ref<SceneObject> hit = way ? TouchCamera::Hit(*way) : Ref<SceneObject>();
            Stop(fmt::format("nothing asks for a touch; {}{}", Where(),
                             hit ? hit->Parent()->Name() + "/" + hit->Name() + " lies over the way" : ""));
        }
    }
    if (!is_done()) Stop(fmt::format("it goes no further after {} battles", battles));
    if (!from) return;
    // Whatever the last one has opened is told on the map.
    for (float quiet = 0; quiet < 10; quiet += Clock::Nominal()) Act() ? void(quiet = 0) : Frame();
    Touch("Button_Home");
    WaitForHome();
}

TEST_F(NewPlayer, StaysInTheLessonAfterAHastySecondTap) {
    GoHome();
    const TUTORIAL_STATUS& lesson = User().m_TutorialData._status;
    User().m_TutorialData.SetStatus(TUTORIAL_STATUS::ARMS_EQUIP);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    const auto hurry = [&] {
        const auto place = Read() ? std::nullopt : Asked();
        if (!place) return;
        Tap(*place);
        Pass(0.2f);
        Tap(*place + Vec2{16, 0});  // on what has come meanwhile
    };
    EXPECT_TRUE(Wait([&] { return lesson == TUTORIAL_STATUS::FIRST_QUEST || (hurry(), false); }));
}

}  // namespace
}  // namespace zel
