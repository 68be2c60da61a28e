// What holds for every screen, whatever it is: its buttons do something, its waits end, and it shows the same again.
// TELL=1 tells each step.
#include <regex>
#include <thread>

#include "app/services/fade.h"
#include "explorer.h"
#include "ui/common/tell.h"

namespace zel {
namespace {

// To press everything takes long for one: these share it. What nobody names is pressed by whoever comes to it.
struct Part {
    const char *name, *own;
};
constexpr Part kParts[] = {
    {"Quests",
     "/MenuRight/(Quest|Rescue|Tower)/|^(StoryPage|TowerPage|EventMap|PrepareWindow)/|"
     "^CmnUIRoot/(Battle|CmnHeaderMenu/Left)/"},
    {"Agents", "/MenuRight/(Agents|Arms|Gacha)/|/Tiles/(FreeGacha|Tile_Exchange|Pass)/|/HomeMenu/Change/"},
    {"Others",
     "/MenuRight/(Friend|Team)/|/Tiles/(Mail|News|Story|Year|Title)/|"
     "^CmnUIRoot/(CmnHeaderMenu/Right/Under|Title)/"},
};

class Everywhere : public Explorer {
  protected:
    // As somebody who has come to the end of it all.
    void BeginRich() {
        GoHome();
        MakeRich();
    }
    void PressAll(const std::function<void()>& refill);
    void Frame() override {
        if (!m_IsImpatient) return Explorer::Frame();
        if (Sys::Net() && Sys::Net()->IsBusy()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
        World::Frame(Clock::Nominal());
        Input::NextFrame();
        ++frames;
    }
    void Check(const Step& step) {
        if (std::getenv("TELL")) fmt::print("{} → {} ({})\n", step.button, step.effect, step.to), std::fflush(stdout);
        const std::string where = fmt::format("{} in {}", step.button, step.place);
        EXPECT_NE(step.effect, kEndless) << where;
        for (const std::string& error : m_Errors) ADD_FAILURE() << where << ": " << error;
    }
    void StartOver(const std::string& from) {
        m_Errors.clear();
        Sys::Scene()->ReqJumpAsync("SceneRestart", true);
        Touch("TOUCH TO START");
        EXPECT_EQ(Clock::Rate(), 60) << from;
        EXPECT_EQ(Sys::Fade()->m_Alpha, 0) << from;
        WaitForHome();
        for (const std::string& error : m_Errors) ADD_FAILURE() << from << ": " << error;
    }
    bool m_IsImpatient = false;
};

class EverywhereInParts : public Everywhere, public testing::WithParamInterface<Part> {
  protected:
    void SetUp() override {
        Everywhere::SetUp();
        IsForeign = [owners = std::map<std::string, std::string>()](const Button& button) mutable {
            const auto [owner, is_new] = owners.try_emplace(button.way);
            if (is_new)
                for (const Part& part : kParts)
                    if (owner->second.empty() && std::regex_search(button.way, std::regex(part.own)))
                        owner->second = part.name;
            return !owner->second.empty() && owner->second != GetParam().name;
        };
    }
};
INSTANTIATE_TEST_SUITE_P(, EverywhereInParts, testing::ValuesIn(kParts),
                         [](const auto& part) { return std::string(part.param.name); });

void Everywhere::PressAll(const std::function<void()>& refill) {
    // What is chosen already stays as it is, and some things only speak.
    static const std::regex kMayRest("/(Row|Tab\\d|Point|Tile|Says|Drum|Skills|Web|Tabs|Tap|Skip|Board|Label_Time)/");
    Explore(refill, [&](const Step& step) {
        Check(step);
        // In a battle it may be somebody else's turn, and after one was left some places say that they are closed.
        const bool is_closed = step.place.starts_with("SceneBattle") || Shows("中断中は");
        if (step.effect.empty() && !is_closed && !std::regex_search(step.button, kMayRest))
            ADD_FAILURE() << step.button << " in " << step.place << " does nothing";
        EXPECT_FALSE(Shows("まだ準備中")) << step.button;
    });
}

TEST_F(Everywhere, ButtonsDoSomethingForBeginners) {
    GoHome();
    PressAll([] {});
}
TEST_P(EverywhereInParts, ButtonsDoSomethingForWhoeverHasALot) {
    BeginRich();
    PressAll([] {
        CurrentPlayer().AddGem(5000, false);
        CurrentPlayer().AddGold(1'000'000, false);
        CurrentPlayer().AddAp(20, false);
    });
}

// Somebody who touches the button again, and every way out, while the server is still thinking.
TEST_F(Everywhere, WaitsEndWhateverIsTouchedMeanwhile) {
    BeginRich();
    const auto slow_down = [this] {
        server.Mend();
        server.Break({"", [](WebResponse& answer) { answer.delay = 0.04f; }, -1});
    };
    WhileWaiting = [&](const Button& pressed) {
        m_IsImpatient = true;
        for (int i = 0; i < 90 && (i < 6 || Waits()); ++i) {
            Frame();
            if (i % 6 == 3) Tap(pressed.place);
            if (i % 6 != 5) continue;
            const std::vector<Button> buttons = ButtonsNow();
            const auto out = std::ranges::find_if(buttons, LeadsBack);
            if (out != buttons.end()) Tap(out->place);
        }
        m_IsImpatient = false;
    };
    Explore(slow_down, [&](const Step& step) { Check(step); });
}

// Each answer is lost at first. Whoever then gives up, tries again or begins anew finds the game as it should be.
TEST_F(Everywhere, LostAnswersLeadOn) {
    BeginRich();
    int troubles = 0;
    std::set<std::string> known;
    const auto lose = [this] { server.Break({"", [](WebResponse& answer) { answer.silent = true; }, -1}); };
    WhileWaiting = [&](const Button& pressed) {
        const bool is_new = known.insert(pressed.Id()).second;
        const auto asks = [] { return Find("リトライ", true).has_value(); };
        Pass(0.4f);  // a box that was answered is gone
        Wait([&] { return !Waits() || (frames % 10 == 0 && asks()); }, 20);
        if (!asks()) return server.Mend();
        Pass(0.5f);
        const bool may_cancel = !Find("タイトルに戻る", true);
        server.Mend();
        if (may_cancel)
            Touch(Find("閉じる", true) ? "閉じる" : "キャンセル");
        else
            Touch(++troubles % 4 == 0 ? "タイトルに戻る" : "リトライ");
        Settle();
        if (may_cancel && is_new && TouchCamera::Hit(pressed.place)) Tap(pressed.place);
    };
    Explore(lose, [&](const Step& step) { Check(step); });
    server.Mend();
}

// Later, and after a new start. What is new is so once, and clocks go on; some things are said or shown by chance.
TEST_F(Everywhere, ScreensShowTheSameAgain) {
    static const std::regex kChanges(
        "Balloon|Says|AcvNotification|Figure|Face|Tiles/\\w+/Icon|List_Battles|"
        "\\d(日|時間)|[秒分]|\\d:\\d\\d|(大部隊|ランキング).*Score");
    BeginRich();
    const auto read = [&] {
        std::set<std::string> seen;
        VisitAll([&](const std::string& way) {
            for (const std::string& what : Read())
                if (!std::regex_search(way + what, kChanges)) seen.insert(way + ": " + what);
        });
        return seen;
    };
    read();
    const std::set<std::string> before = read();
    for (const bool is_new_start : {false, true}) {
        if (is_new_start) ComeHome();
        std::vector<std::string> changed;
        std::ranges::set_symmetric_difference(before, read(), std::back_inserter(changed));
        EXPECT_TRUE(changed.empty()) << (is_new_start ? "after a new start\n" : "later\n")
                                     << fmt::format("{}", fmt::join(changed, "\n"));
    }
}

// Whatever is open, the title can be asked for: by a lost server, a new day or new data.
TEST_F(Everywhere, TheTitleIsOneStepAway) {
    BeginRich();
    VisitAll([&](const std::string& way) { StartOver(way); });
}
TEST_F(Everywhere, TheTitleIsOneStepAwayFromWhatPlays) {
    const auto play_story = [] { Sys::CmnUI()->NovelPlay("1", "*opening", "opening"); };
    const auto play_film = [] { Sys::CmnUI()->MoviePlay("Film/Opening", {}); };
    const struct {
        const char* what;
        std::function<void()> begin;
        float later;  // seconds
    } cases[] = {
        {"a story that begins", play_story, 0.2f},
        {"a story", play_story, 2},
        {"a film that begins", play_film, 0.5f},
        {"a film", play_film, 3},
        {"a film that ends",
         [&] {
             play_film();
             Touch("SKIP");
         },
         0.6f},
        {"an advert",
         [&] {
             Touch("動画報酬");
             Touch("動画を見る");
         },
         3},
        {"accounts",
         [&] {
             Touch("設定");
             Touch("データ引き継ぎ");
             WaitFor("引き継ぎコードを作る");
         },
         0.5f},
    };
    GoHome();
    for (const auto& [what, begin, later] : cases) {
        begin();
        Pass(later);
        StartOver(what);
    }
}
// Whatever a background save is told while one scene gives way to the next.
TEST_F(Everywhere, TroublesAreStillToldInTheNextScene) {
    GoHome();
    Touch("クエスト");
    ASSERT_TRUE(Wait([] { return Sys::Scene()->IsLoading(); }));
    bool is_told = false;
    Sys::Net()->OpenErrorDialog([&] { is_told = true; }, "保存できませんでした");
    Tell("もう来ない話");  // the last scene's own
    ASSERT_TRUE(Wait([] { return !Sys::Scene()->IsLoading(); }));
    Pass(1);
    Touch("閉じる");
    Pass(1);
    EXPECT_TRUE(is_told);
    EXPECT_FALSE(Shows("もう来ない話"));
}

}  // namespace
}  // namespace zel
