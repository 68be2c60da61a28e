// Where the machine itself keeps players waiting: the longest frames of every way that they go. A frame has 16 ms.
#include <benchmark/benchmark.h>

#include <chrono>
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
#include "engine/widget/row_list.h"
#include "explorer.h"
#include "hidden_window.h"
#include "net/records/account.h"
#include "player.h"

namespace zel {
namespace {

double Now() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
// Milliseconds that this thread worked or waited for its helpers, but not those in which other programs had the
// processor.
double BusyTime() {
    std::uint64_t ran = 0, queued = 0;
    std::ifstream("/proc/thread-self/schedstat") >> ran >> queued;
    return Now() - static_cast<double>(queued) / 1e6;
}

// Tells how long the frames of a walk were.
template <class Who>
class Watched : public Who {
  public:
    Watched() { this->SetUp(); }
    ~Watched() override { this->TearDown(); }
    void TestBody() override {}

  protected:
    // Helpers have the time that they have in front of a player.
    void Frame() override {
        const auto next = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
        WaitForNetwork(0.02f);
        const double start = BusyTime(), since = Now(), used = UsedTime();
        World::Frame(Clock::Nominal());
        const bool is_dark = Sys::Fade() && Sys::Fade()->m_Alpha >= 1;
        m_Frames.push_back({BusyTime() - start, UsedTime() - used, since, Now(), is_dark});
        Screen::Present();
        Screen::Shot();  // waits for the GPU, which may be none
        Input::NextFrame();
        ++this->frames;
        std::this_thread::sleep_until(next);
    }
    void Tell(const std::string& what, bool even_if_short = true) {
        std::vector<Length> seen = std::exchange(m_Frames, {});
        if (seen.empty()) return;
        std::ranges::sort(seen, std::greater(), &Length::busy);
        const Length& longest = seen.front();
        const bool is_long = longest.busy > kMost;
        const auto dark = std::ranges::stable_partition(seen, [](const Length& frame) { return !frame.is_dark; });
        if (!is_long && !even_if_short) return;
        fmt::print("{:<36}", what);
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
        if (is_long)
            fmt::print("   {} TOO LONG, the worst (it worked {:.0f}) at {:.4f},{:.4f}",
                       std::ranges::count_if(seen, [](const Length& frame) { return frame.busy > kMost; }),
                       longest.used, longest.since / 1e3, longest.until / 1e3);
        fmt::print("\n");
        std::fflush(stdout);
    }
    void Forget() { m_Frames.clear(); }

  private:
    static constexpr double kMost = 16;
    struct Length {
        double busy, used, since, until;
        bool is_dark;
    };
    HiddenWindow m_Window{1280, 720};
    std::vector<Length> m_Frames;
};

class Hitches : public Watched<Player> {
  public:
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
        GoHome();
        WinStages(40, 40, 30);
        for (int id = 3001; id < 3900; ++id)
            if (ItemDef::IsArms(id)) CurrentPlayer().m_Inventory._arms->AddItem(id, 1, false);
        Sys::DataStore()->SaveUserGameData(true);
        Wait([] { return Sys::DataStore()->IsSaveCompleted(); });
        End();
        Forget();
        Start("SceneLogo");
        Touch("TOUCH TO START");
        WaitForHome();
        Tell("an old player's way home");
    }
    void PlayBattles() {
        for (const char* which : {"first", "second"}) {
            Touch("クエスト");
            PlayUntil([&] { return Find("出撃準備", true).has_value(); });
            Settle();
            Tell(fmt::format("{} battle: to the map", which));
            Touch("出撃準備");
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
    void Visit(const char* button) {
        if (!Wait([&] { return Find(button, true).has_value(); }, 3))
            return void(fmt::print("{:<36} isn't there now\n", button));
        Settle();
        Forget();
        Tap(*Find(button, true));
        Wait([] { return WayBack().has_value(); }, 20);
        Settle();
        if (!WayBack()) Stop(std::string(button) + " has no way back");
        Tell(button);
        Scroll();
        Tell("… its lists");
        Tap(*WayBack());
        WaitForHome();
        Tell("… and back");
    }

    void DrawArms() {
        CurrentPlayer().AddGem(6000, false);
        for (const char* button : {"ガチャ", "灯祭りガチャ", "10回ガチャ", "引く"}) Step(button);
        Pass(10);
        PressUntil("ガチャ結果", false);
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
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
    }

    void Minimise() {
        Pass(1);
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
        CurrentPlayer().m_QuestUnlockData._team_unlock = 1;
        CurrentPlayer().AddGem(1500, false);
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
        for (const char* button : {"大部隊", "大部隊を結成する", "15文字まで"}) Step(button);
        Type("灯の隊");
        for (const char* button : {"自動", "結成する", "決定", "OK"}) Step(button);
        if (Shows("参加日数が少ないため")) Touch("OK");
        for (const char* button : {"大部隊詳細", "Close", "チャット", "メッセージを入力 (100文字まで)"}) Step(button);
        Type("だれかいる？");
        for (const char* button : {"送信", "Back"}) Step(button);
        WaitForHome();
    }
    void HoldEvents() {
        server.Between([this] { server.content.calendar.turns = {{211}, {2001}}; });
    }
    // Somewhere on the maps, into battle there and back.
    void SetOutTo(const ToQuest& where, std::initializer_list<const char*> way) {
        Sys::Scene()->Jump("SceneQuest", where);
        Pass(0.5f);
        PressUntil(*way.begin());
        Settle();
        Tell("to a map");
        for (const char* button : way) PressUntil(button), Step(button);
        PlayUntil([&] {
            for (const char* button :
                 {"助っ人なしで行く", "バトル開始", "使用する", "出発する", "出撃準備", "おすすめ編成"})
                if (const auto place = Find(button, true)) Tap(*place), Pass(0.5f);
            return IsInBattle() && IsLineAsked();
        });
        Tell("… to the first line");
        PlayUntil([turn = Setting().m_TurnNum] { return turn != Setting().m_TurnNum || IsOver(); });
        Tell("… a turn");
        Win();
        Pass(0.5f);
        PressUntil("もどる");
        Tell("… back to the map");
    }

    void TurnPagesOfFullMailBox() {
        constexpr int kFull = 999;
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            EntityIncentive gift;
            gift.title = "贈りもの";
            for (int i = account.mail.Count(); i < kFull; ++i) {
                gift.kind = 1 + i % 3;
                gift.data = gift.kind == 3 ? 7300 : 0;
                gift.count = i;
                account.Post(gift);
            }
            server.Players().Store(account);
        }
        Visit("Mail");
        Touch("Mail");
        Wait([&] { return Shows("贈りもの"); });
        Settle();
        Tell("mails: " + TextOf("Label_Count"));
        for (const char* tab : {"ジェム", "その他", "すべて"}) {
            Tap(*Find(tab, true));
            Settle();
            Tell(fmt::format("… {}: {}", tab, TextOf("Label_Count")));
        }
    }

  private:
    static std::optional<Vec2> WayBack() {
        for (const char* way : {"Close", "Back", "BtnClose", "閉じる", "やめる", "OK"})
            if (const auto place = Find(way, true)) return place;
        return {};
    }
    // As far as a strong flick goes.
    void Scroll() {
        for (const Ref<SceneObject>& root : World::Roots())
            for (const Ref<RowList>& list : root->GetAllBelow<RowList>(false))
                for (int i = 0; i < 100 && list && list->Count() > 1; ++i) list->View()->OnWheel(-1), Frame();
    }
    // Until nothing comes or goes any more, pictures included.
    void Settle() {
        std::uint32_t tree = 0;
        for (int still = 0, left = 600; still < 40 && left > 0; --left) {
            Frame();
            still = std::exchange(tree, SceneObject::TreeVersion()) == tree ? still + 1 : 0;
        }
    }
};

void FirstStart(benchmark::State& state) {
    for (auto _ : state) Hitches().Play();
}
void Battles(benchmark::State& state) {
    for (auto _ : state) {
        Hitches hitches;
        hitches.Play();
        hitches.PlayBattles();
    }
}
void Windows(benchmark::State& state) {
    for (auto _ : state) {
        Hitches home;
        home.GrowUp();
        for (const char* button :
             {"Mail",   "News",   "Story",  "Tile_Exchange", "Tile_Beginner", "Tile_Advert", "Pass",
              "Plate",  "Change", "Year",   "Agents",        "Arms",          "Gacha",       "Mission",
              "Friend", "Team",   "Rescue", "Setting",       "Ranking",       "Shop",        "Stream"})
            home.Visit(button);
    }
}
void Occasions(benchmark::State& state) {
    for (auto _ : state) {
        Hitches home;
        home.GrowUp();
        home.SeeFriend();
        home.DrawArms();
    }
}
void Elsewhere(benchmark::State& state) {
    for (auto _ : state) {
        Hitches home;
        home.HoldEvents();
        home.GrowUp();
        home.Minimise();
        home.FoundTeam();
        home.SetOutTo({.page = QUEST_MODE::SELECT_STAGE, .stage_id = 2110101}, {"出撃準備"});
        home.SetOutTo({.page = QUEST_MODE::TOWER, .event_id = 2001}, {"百階みがき・赤", "1 階", "はい", "挑戦"});
        home.SetOutTo({.page = QUEST_MODE::BIG_BOSS}, {"みんなのからす", "おすすめ編成", "助っ人選択へ"});
    }
}

// Every page of home and every tab there, for whoever has some of everything.
class Pages : public Watched<Explorer> {
  public:
    void VisitAll() {
        GoHome();
        MakeRich();
        Forget();
        Explorer::VisitAll([this](const std::string& way) { Tell(way, false); });
    }
};
void AllPages(benchmark::State& state) {
    for (auto _ : state) Pages().VisitAll();
}
void FullMailBox(benchmark::State& state) {
    for (auto _ : state) {
        Hitches home;
        home.GrowUp();
        home.TurnPagesOfFullMailBox();
    }
}
BENCHMARK(FirstStart)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(Battles)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(Windows)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(Occasions)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(Elsewhere)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(AllPages)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(FullMailBox)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
