// Where the machine itself keeps players waiting: the longest frames of every way that they go. A frame has 16 ms.
#include <benchmark/benchmark.h>

#include <chrono>
#include <fstream>
#include <numeric>
#include <thread>

#include "app/services/fade.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "engine/widget/row_list.h"
#include "hidden_window.h"
#include "net/records/account.h"
#include "player.h"

namespace zel {
namespace {

// Milliseconds that this thread worked or waited for its helpers, but not those in which other programs had the
// processor.
double BusyTime() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    std::uint64_t ran = 0, queued = 0;
    std::ifstream("/proc/thread-self/schedstat") >> ran >> queued;
    return (std::chrono::duration<double, std::nano>(now).count() - static_cast<double>(queued)) / 1e6;
}

class Hitches : public Player {
  public:
    Hitches() { SetUp(); }
    ~Hitches() override { TearDown(); }
    void TestBody() override {}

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
    // As somebody who has played for weeks.
    void GrowUp() {
        GoHome();
        WinFirstArea(40, 30);
        for (int id = 3001; id < 3900; ++id)
            if (ItemDef::IsArms(id)) CurrentPlayer().m_Inventory._arms->AddItem(id, 1, false);
        Tell("to the home of an old player");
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
        m_Lengths.clear();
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
        for (const char* button : {"ガチャ", "灯祭りガチャ", "10回ガチャ", "引く"}) Touch(button);
        Tell("on the way to a draw");
        if (!Wait([&] { return Shows("ガチャ結果"); }, 40) && Find("SKIP", true)) Tap(*Find("SKIP", true));
        WaitFor("ガチャ結果");
        Settle();
        Tell("its show and result");
    }
    void SeeFriend() {
        server.Between([&] {  // somebody asks for friendship
            Account account = *server.Players().FindByNumber(1);
            account.is_tutorial_fin = true;
            server.Players().Store(account);
        });
        for (const char* button : {"フレンド", "フレンド申請", "Face"}) Touch(button);
        WaitFor("親密度");
        Settle();
        Tell("a friend's page");
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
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
        Tell("999 mails");
        for (const char* tab : {"ジェム", "その他", "すべて"}) {
            Tap(*Find(tab, true));
            Settle();
            Tell(fmt::format("… {}", tab));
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
    // Helpers have the time that they have in front of a player.
    void Frame() override {
        const auto next = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
        WaitForNetwork(0.02f);
        const double start = BusyTime();
        World::Frame(Clock::Nominal());
        const bool dark = Sys::Fade() && Sys::Fade()->m_Alpha >= 1;
        (dark ? m_Dark : m_Lengths).push_back(BusyTime() - start);
        Screen::Present();
        Screen::Shot();  // waits for the GPU, which may be none
        Input::NextFrame();
        ++frames;
        std::this_thread::sleep_until(next);
    }
    void Tell(const std::string& what) {
        std::vector<double> lengths = std::exchange(m_Lengths, {}), dark = std::exchange(m_Dark, {});
        if (lengths.empty()) return;
        std::ranges::sort(lengths, std::greater());
        const auto many = std::ranges::count_if(lengths, [](double length) { return length > 16; });
        fmt::print("{:<36} {:5} frames of {:4.1f} ms; longest", what, lengths.size(), lengths[lengths.size() / 2]);
        for (std::size_t i = 0; i < std::min(lengths.size(), std::size_t{6}); ++i) fmt::print(" {:.0f}", lengths[i]);
        if (!dark.empty())
            fmt::print("; {} dark ones of {:.0f} ms altogether, at most {:.0f}", dark.size(),
                       std::accumulate(dark.begin(), dark.end(), 0.0), std::ranges::max(dark));
        fmt::print("{}\n", many > 0 ? fmt::format("   {} TOO LONG", many) : "");
        std::fflush(stdout);
    }
    HiddenWindow m_Window{1280, 720};
    std::vector<double> m_Lengths, m_Dark;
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
BENCHMARK(FullMailBox)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
