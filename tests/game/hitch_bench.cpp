// Where the machine itself keeps players waiting: the longest frames of every way that they go. A frame has 16 ms.
#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "app/services/fade.h"
#include "data/defs/enums/quest.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/to_home.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/widget/row_list.h"
#include "explorer.h"
#include "hidden_window.h"
#include "net/records/account.h"
#include "player.h"

namespace zel {
namespace {

// Walks through the game in a hidden window and prints for each stretch how long its longest
// frames were. Watched runs and times the frames with a Stopwatch and collects them; Tell reports
// the collection and empties it, so a report covers what came since the last Tell or Forget.
// Hitches holds the walks, and the two benchmarks string them together in an order that counts, as
// a walk goes on from where the one before has stopped. The printed lines are the result; the
// benchmark's own figure is only the time of the whole walk.
double Now() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
// The kernel lists each thread of the process as a directory named by its number. The calling one
// is left out, as its time is measured apart.
std::vector<int> Helpers() {
    std::vector<int> threads;
    for (const auto& task : std::filesystem::directory_iterator("/proc/self/task"))
        if (const int thread = std::stoi(task.path().filename()); thread != gettid()) threads.push_back(thread);
    return threads;
}
// True while at least one helper is doing something other than sleeping.
bool DoHelpersWork() {
    return std::ranges::any_of(Helpers(), [](int thread) {
        std::string state;
        std::getline(std::ifstream(fmt::format("/proc/self/task/{}/stat", thread)), state);
        // The letter of the state follows the name in brackets, as in "42 (worker) S". S means
        // asleep, so "42 (worker) R" counts as work. An empty line comes from a thread that ended
        // after it was listed.
        return !state.empty() && state.find(") S") == state.npos;
    });
}
// If the thread has ended meanwhile, the call fails and leaves the zeros, so the result is 0.
double UsedBy(int thread) {
    timespec time{};
    // Linux builds the clock of a thread from its inverted number, shifted by three bits, and 6
    // for the processor time of a single thread. Thread 5 gives ~5 = -6, then -48, and with the 6
    // it is -42.
    clock_gettime(static_cast<clockid_t>(~static_cast<unsigned>(thread) << 3 | 6), &time);  // as the kernel names it
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Milliseconds that this thread works, or waits while a helper does. Time in which other programs had the processor
// doesn't count.
class Stopwatch {
  public:
    Stopwatch() {
        // The helpers are read first, as reading them takes time of this thread, which mustn't
        // count as work of the frame. The two own clocks start right after it.
        for (const int thread : Helpers()) m_Helpers[thread] = UsedBy(thread);
        m_Used = UsedTime();
        m_Start = Now();
    }
    double Worked() const { return UsedTime() - m_Used; }
    // Own work, and of the waiting only as much as the busiest helper can account for. If 10 ms
    // have passed, 4 of them worked, and the busiest helper used 5, then 5 of the 6 waited count
    // and the result is 9.
    double Busy() const {
        const double worked = Worked(), waited = Now() - m_Start - worked;
        double longest = 0;
        for (const int thread : Helpers()) {
            const auto before = m_Helpers.find(thread);
            // A helper that started after the watch has no earlier value and counts from 0. The
            // longest is taken and not the sum, since helpers work side by side.
            longest = std::max(longest, UsedBy(thread) - (before == m_Helpers.end() ? 0 : before->second));
        }
        // The two clocks are read one after the other, so the waiting can come out slightly below
        // zero. The upper limit starts at 0 and only grows, as clamp needs it.
        return worked + std::clamp(waited, 0.0, longest);
    }

  private:
    std::map<int, double> m_Helpers;
    double m_Used, m_Start;
};

// Tells how long the frames of a walk were.
class Watched : public Explorer {
  public:
    Watched() {
        // Called by hand, as here the walk is an ordinary object and no test runner sets it up;
        // the destructor calls TearDown in the same way.
        SetUp();
        // Nobody sees the window, so all but the painting itself is done, however slow that is where there is no GPU.
        if (const auto enable = reinterpret_cast<void (*)(unsigned)>(SDL_GL_GetProcAddress("glEnable")))
            enable(GL_RASTERIZER_DISCARD);
        Screen::Begin();  // it has to be made, where a player's is there
    }
    ~Watched() override {
        fmt::print("… and {} places whose frames took at most {:.0f} ms\n", m_Quiet, m_LongestQuiet);
        TearDown();
    }
    // The test framework leaves this abstract, so without it no object could be made. The
    // benchmarks call the walks themselves.
    void TestBody() override {}

  protected:
    // Helpers have the time that they have in front of a player; without them, game time runs on.
    void Frame() override {
        const auto next = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
        // Before the watch starts, so that waiting for the server isn't taken for the machine's
        // own slowness.
        WaitForNetwork(0.02f);
        const double since = Now();
        const Stopwatch watch;
        World::Frame(Clock::Nominal());
        // Behind a full fade nobody sees a picture stand still, so such frames are told apart from
        // the others.
        const bool is_dark = Sys::Fade() && Sys::Fade()->m_Alpha >= 1;
        // Read before Present, so that handing over the picture isn't part of the figure.
        const double worked = watch.Worked(), busy = watch.Busy();
        m_Frames.push_back({busy, worked, since, Now(), is_dark});
        Screen::Present();
        Input::NextFrame();
        ++frames;
        // Gives the helpers the rest of the 16 ms, but goes on at once when all of them sleep. A
        // walk is thus faster than real time wherever nothing is being loaded.
        while (std::chrono::steady_clock::now() < next && DoHelpersWork())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void Tell(const std::string& what) {
        // Takes the frames away and leaves an empty list, so the next stretch starts from nothing.
        std::vector<Length> seen = std::exchange(m_Frames, {});
        if (seen.empty()) return;
        std::ranges::sort(seen, std::greater(), &Length::busy);
        const Length& longest = seen.front();
        // A stretch without a frame of at least kTold gets no line of its own, and only adds to
        // the sum that the destructor prints.
        if (longest.busy < kTold) {
            ++m_Quiet;
            m_LongestQuiet = std::max(m_LongestQuiet, longest.busy);
            return;
        }
        // Light frames go to the front, dark ones behind, and both keep their falling order. So
        // seen[0] is the longest light one, dark.front() the longest dark one.
        const auto dark = std::ranges::stable_partition(seen, [](const Length& frame) { return !frame.is_dark; });
        fmt::print("{:<36}", what);
        // Where all frames were dark this part is left out, and nothing is read from an empty
        // range. The first figure is the middle one: of 5 frames that at index 2.
        if (const std::size_t count = seen.size() - dark.size()) {
            fmt::print(" {:5} frames of {:4.1f} ms; longest", count, seen[count / 2].busy);
            for (std::size_t i = 0; i < std::min(count, std::size_t{6}); ++i) fmt::print(" {:.0f}", seen[i].busy);
        }
        if (!dark.empty()) {
            double sum = 0;
            for (const Length& frame : dark) sum += frame.busy;
            fmt::print("; {} dark ones of {:.0f} ms altogether, at most {:.0f}", dark.size(), sum, dark.front().busy);
        }
        // What `perf record -k CLOCK_MONOTONIC` has seen there is told by `perf report --time`.
        if (longest.busy > kMost)
            fmt::print("   {} TOO LONG, the worst (it worked {:.0f}) at {:.4f},{:.4f}",
                       std::ranges::count_if(seen, [](const Length& frame) { return frame.busy > kMost; }),
                       longest.used, longest.since / 1e3, longest.until / 1e3);
        fmt::print("\n");
        std::fflush(stdout);
    }
    // Drops the frames of mere preparation, which would otherwise go into the next report.
    void Forget() { m_Frames.clear(); }

  private:
    // Milliseconds. A light frame of 7 stays quiet, one of 12 gets a line, and one of 17 is also
    // called TOO LONG.
    static constexpr double kMost = 16, kTold = 8;
    // The clock here is the steady one, in milliseconds; the report divides since and until by
    // 1000, as perf tells seconds.
    struct Length {
        double busy, used, since, until;
        bool is_dark;
    };
    // A member, so it is open before the constructor's body calls SetUp, and closes only after the
    // destructor's body has called TearDown.
    HiddenWindow m_Window{1280, 720};
    std::vector<Length> m_Frames;
    int m_Quiet = 0;
    double m_LongestQuiet = 0;
};

class Hitches : public Watched {
  public:
    // Each Tell names the stretch that has just ended, so a new step belongs before the Tell under
    // whose name it should count.
    void Play() {
        Start("SceneLogo");
        WaitFor("TOUCH TO START");
        Tell("to the title");
        EnterAnew();
        Tell("… to the end of the film");
        PlayUntil(IsLineAsked);
        Tell("… to the first line");
        LeaveFirstBattle();
        WaitForHome();
        Tell("… to home");
    }
    // As somebody who has played for weeks, and comes back.
    void GrowUp() {
        // The first visit only prepares the account; Forget drops its frames, and what is told is
        // the second start.
        GoHome();
        MakeRich();
        End();
        Forget();
        Start("SceneLogo");
        Touch("TOUCH TO START");
        WaitForHome();
        Tell("an old player's way home");
    }
    // Every page of home and every tab there, as far down as a strong flick goes.
    void VisitPages() {
        VisitAll([this](const std::string& way) {
            Scroll();
            std::string words;  // of the buttons that lead there, or their names
            // A button comes as its name, a slash and its text. "Home/Shop/店" gives 店, while
            // "Home/Mail/" has no text and gives Mail, the last part of the name. Without a slash
            // the whole word serves as both.
            for (std::string_view button : Split(way, '>')) {
                const std::size_t end = button.rfind('/');
                const std::string_view text = Trim(button.substr(end + 1)), name = button.substr(0, end);
                fmt::format_to(std::back_inserter(words), "{}{}", words.empty() ? "" : " > ",
                               text.empty() ? name.substr(name.rfind('/') + 1) : text);
            }
            Tell(words);
        });
    }
    void PlayBattles() {
        // Each round begins and ends at home, which is what lets the next one start with the same
        // touch.
        for (const char* which : {"first", "second", "third"}) {
            Touch("クエスト");
            PlayUntil([&] { return Find("出撃準備", true).has_value(); });
            Settle();
            Tell(fmt::format("{} battle: to the map", which));
            Touch("出撃準備");
            // The condition acts as well as asks: it taps either button as soon as it can be
            // found, and is met once a battle waits for a line.
            PlayUntil([&] {
                for (const char* button : {"バトル開始", "出発する"})
                    if (const auto place = Find(button, true)) Tap(*place);
                return IsInBattle() && IsLineAsked();
            });
            Tell("… to its first line");
            PlayUntil(IsOver);
            Tell("… to its end");
            PlayUntil([&] { return Find("出撃準備", true).has_value(); });
            Tell("… back to the map");
            Touch("ホーム");
            WaitForHome();
            Tell("… to home");
        }
    }
    void DrawArms() {
        CurrentPlayer().AddGem(6000, false);
        ArmsInventoryList& arms = *CurrentPlayer().m_Inventory._arms;
        // Makes room for just the ten to be drawn, however full the bag of a rich player is.
        arms._max_count = arms.Count() + 10;
        for (const char* button : {"ガチャ", "灯祭りガチャ", "10回ガチャ", "引く"}) Step(button);
        PlayUntil([&] { return Shows("ガチャ結果"); }, 60);
        Settle();
        Tell("its show and result");
    }
    void SeeFriend() {
        server.Between([&] {  // somebody asks for friendship
            Account account = *server.Players().FindByNumber(1);
            account.is_tutorial_fin = true;
            account.visited = {};
            server.Players().Store(account);
        });
        for (const char* button : {"フレンド", "フレンド申請", "Face"}) Step(button);
        // Leaves all open pages in one step for a home that is built anew.
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
    }

    void Resize() {
        constexpr int kWidth = 1280, kHeight = 720;
        const auto resize = [this](int width, int height) {
            // The new size is taken in and the picture begun anew before the frame, so that the
            // measured frame already has to cope with it.
            Screen::Resize(width, height);
            Screen::PumpEvents();
            Screen::Begin();
            Frame();
        };
        // 21 sizes, from 1280 x 720 to 1600 x 880, with one frame each, as when an edge is drawn
        // along slowly.
        for (int more = 0; more <= 320; more += 16) resize(kWidth + more, kHeight + more / 2);
        Tell("somebody draws at the window's edge");
        // Real time and not game time: no frame runs meanwhile, so Settle's first one finds a size
        // that has been at rest for 400 ms.
        std::this_thread::sleep_for(std::chrono::milliseconds(400));
        Settle();
        Tell("… and lets go");
        resize(kWidth, kHeight);
        Settle();
        Tell("… and makes it small again");
    }
    void Minimise() {
        Pass(1);
        // Only the frames of the pause itself should count here, not those that led to it.
        Forget();
        World::Pause(true);
        Pass(1);
        Tell("a minimised window");
        World::Pause(false);
        Settle();
        Tell("… and back");
    }
    void Step(const char* button) {
        Touch(button);
        Settle();
        Tell(button);
    }
    void FoundTeam() {
        // Written straight into the data, so home has to be entered anew before its button is
        // touched.
        CurrentPlayer().m_QuestUnlockData._team_unlock = 1;
        CurrentPlayer().AddGem(1500, false);
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
        // The last of these touches the field for the name, so that Type has somewhere to write.
        for (const char* button : {"大部隊", "大部隊を結成する", "15文字まで"}) Step(button);
        Type("灯の隊");
        for (const char* button : {"自動", "結成する", "決定", "OK"}) Step(button);
        // This notice doesn't always come, so it is asked for first and not simply touched.
        if (Shows("参加日数が少ないため")) Touch("OK");
        for (const char* button : {"大部隊詳細", "Close", "チャット", "メッセージを入力 (100文字まで)"}) Step(button);
        Type("だれかいる？");
        for (const char* button : {"送信", "Back"}) Step(button);
        WaitForHome();
    }
    void HoldEvents() {
        // The calendar has to be set before GrowUp starts the game, as a later walk goes to event
        // 2001.
        server.Between([this] { server.content.calendar.turns = {{211}, {2001}}; });
    }
    // Somewhere on the maps, into battle there and back.
    void SetOutTo(const ToQuest& where, std::initializer_list<const char*> way) {
        Sys::Scene()->Jump("SceneQuest", where);
        Pass(0.5f);
        // The way needs at least one button, as its first is read here.
        PressUntil(*way.begin());
        Settle();
        Tell("to a map");
        // Each button of the way gets its own report through Step.
        for (const char* button : way) PressUntil(button), Step(button);
        PlayUntil([&] {
            for (const char* button :
                 {"助っ人なしで行く", "バトル開始", "使用する", "出発する", "出撃準備", "おすすめ編成"})
                if (const auto place = Find(button, true)) Tap(*place), Pass(0.5f);
            return IsInBattle() && IsLineAsked();
        });
        Tell("… to the first line");
        // The number of the turn is noted when the condition is made. It is met when the number
        // changes, or earlier if the battle ends within that turn.
        PlayUntil([turn = Setting().m_TurnNum] { return turn != Setting().m_TurnNum || IsOver(); });
        Tell("… a turn");
        Win();
        PlayUntil([&] { return !IsInBattle() && (Shows("もどる") || Shows("大きな影")); });
        Settle();
        Tell("… back to the map");
    }

    void TurnPagesOfFullMailBox() {
        constexpr int kFull = 999;
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            EntityIncentive gift;
            gift.title = "贈りもの";
            // Fills up from what is there already, so the box holds 999 afterwards and no more.
            for (int i = account.mail.Count(); i < kFull; ++i) {
                // The kinds take turns, 1, 2, 3 and again 1, so that the tabs have something to
                // sort out. Only the third names an item in its data.
                gift.kind = 1 + i % 3;
                gift.data = gift.kind == 3 ? 7300 : 0;
                gift.count = i;
                account.Post(gift);
            }
            server.Players().Store(account);
        }
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
        Forget();
        Touch("Mail");
        Wait([&] { return Shows("贈りもの"); });
        Settle();
        Tell("mails: " + TextOf("Label_Count"));
        for (const char* tab : {"ジェム", "その他", "すべて"}) {
            // The place is used unchecked, so each tab has to be on the page by now.
            Tap(*Find(tab, true));
            Settle();
            Tell(fmt::format("… {}: {}", tab, TextOf("Label_Count")));
        }
    }

  private:
    // As far as a strong flick goes.
    void Scroll() {
        // Turns the wheel up to 100 times, with a frame after each. The list is asked for again
        // every time, as a frame may take it away; one with a single row or none is passed over.
        for (const Ref<SceneObject>& root : World::Roots())
            for (const Ref<RowList>& list : root->GetAllBelow<RowList>(false))
                for (int i = 0; i < 100 && list && list->Count() > 1; ++i) list->View()->OnWheel(-1), Frame();
    }
    // Until nothing comes or goes any more, pictures included.
    void Settle() {
        std::uint32_t tree = 0;
        // Asks for 20 quiet frames in a row, but stops after 200 in all, so that a page which
        // never rests can't hold up the walk.
        for (int still = 0, left = 200; still < 20 && left > 0; --left) {
            Frame();
            still = std::exchange(tree, SceneObject::TreeVersion()) == tree ? still + 1 : 0;
        }
    }
};

void FirstDays(benchmark::State& state) {
    for (auto _ : state) {
        // Made anew in each round, so that a walk never starts with the player of the last one.
        Hitches hitches;
        hitches.Play();
        hitches.PlayBattles();
    }
}
void AfterWeeks(benchmark::State& state) {
    for (auto _ : state) {
        Hitches home;
        home.HoldEvents();
        home.GrowUp();
        home.VisitPages();
        home.SeeFriend();
        home.DrawArms();
        home.Minimise();
        home.Resize();
        home.FoundTeam();
        home.SetOutTo({.page = QUEST_MODE::SELECT_STAGE, .stage_id = 2110101}, {"出撃準備"});
        home.SetOutTo({.page = QUEST_MODE::TOWER, .event_id = 2001}, {"百階みがき・赤", "1 階", "はい", "挑戦"});
        home.SetOutTo({.page = QUEST_MODE::BIG_BOSS}, {"みんなのからす", "おすすめ編成", "助っ人選択へ"});
        // Comes last, as it fills the boxes of all players who aren't residents, and the walks
        // before should see an ordinary one.
        home.TurnPagesOfFullMailBox();
    }
}
// One round each: the framework would otherwise choose the number itself, and a single walk
// already prints all its lines.
BENCHMARK(FirstDays)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(AfterWeeks)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
