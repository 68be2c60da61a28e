// What the ways between home and its windows cost the machine, besides what moves: whatever a frame takes above the
// usual one. Wanted are 0.3 s at most. Only the processor's time counts, that of the server included, so that other
// programs don't matter.
#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/widget/row_list.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

// Walks from home into a window and back, and prints the processor time this took. Frame notes
// what a frame costs in m_Costs; Waited takes that list, leaves it empty and adds up what lies
// above the median. So a measurement lies between two calls of Waited, and the first of them only
// throws away what came before. The benchmarks at the end use it as a plain object, without a test
// runner.
class HomeWays : public Walk {
  public:
    // Nobody else calls SetUp and TearDown here, so the constructor and the destructor do.
    HomeWays() {
        SetUp();
        GoHome();
    }
    ~HomeWays() override { TearDown(); }
    void TestBody() override {}

    // Milliseconds since the last call.
    double Waited() {
        // The middle cost stands for the usual frame. With frames of 10, 10, 12 and 40 ms that is
        // 12, and only the 28 ms above it count. Without frames the loop doesn't run, and the
        // result is 0.
        std::vector<double> costs = std::exchange(m_Costs, {});
        std::ranges::sort(costs);
        double waited = 0;
        for (const double cost : costs) waited += std::max(cost - costs[costs.size() / 2], 0.0);
        return waited * 1000;
    }

    void Visit(const char* button) {
        if (!Wait([&] { return Find(button, true).has_value(); }, 3))
            return void(fmt::print("{:<14} isn't there now\n", button));
        Pass(0.5f);
        // Drops what settling down has cost, so that the next call counts from the tap on.
        Waited();
        Tap(*Find(button, true));
        Wait([] { return WayBack().has_value(); }, 20);
        Pass(0.5f);
        const double there = Waited();
        if (!WayBack()) Stop(std::string(button) + " has no way back");
        Tap(*WayBack());
        Wait([] { return Find("Quest", true).has_value(); }, 2);
        Pass(0.5f);
        const double back = Waited();
        fmt::print("{:<14} {:4.0f} ms there {:4.0f} ms back{}\n", button, there, back,
                   std::max(there, back) > 300 ? "   TOO LONG" : "");
        std::fflush(stdout);
        WaitForHome();
    }

    void TurnPagesOfFullMailBox() {
        constexpr int kFull = 999;
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            EntityIncentive gift;
            gift.title = "贈りもの";
            // Adds only what is missing to 999 and keeps the mail already there; the kinds go
            // round as 1, 2, 3, 1.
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
        Pass(0.5f);
        Waited();
        for (const char* tab : {"ジェム", "その他", "すべて"}) {
            Tap(*Find(tab, true));
            Pass(0.3f);
            fmt::print("999 mails: {:<14} {:4.0f} ms\n", tab, Waited());
        }
        // One frame for five rows: 999 of them make steps from 0 to 995, which are 200. The
        // maximum below is that of whole frames, not of what exceeds the median.
        for (const Ref<SceneObject>& root : World::Roots())
            for (const Ref<RowList>& list : root->GetAllBelow<RowList>(true))
                for (int row = 0; row < list->Count(); row += 5) list->ScrollTo(row), Frame();
        fmt::print("999 mails: the longest of 200 pages {:.0f} ms\n", 1000 * *std::ranges::max_element(m_Costs));
    }

  private:
    static std::optional<Vec2> WayBack() {
        for (const char* way : {"Close", "Back", "BtnClose", "閉じる", "やめる", "OK"})
            if (const auto place = Find(way, true)) return place;
        return {};
    }
    void Frame() override {
        const std::clock_t begin = std::clock();
        Walk::Frame();
        // The cast comes before the division, which would otherwise cut a frame's fraction of a
        // second down to 0 where clock_t is a whole number.
        m_Costs.push_back(static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    std::vector<double> m_Costs;
};

void Windows(benchmark::State& state) {
    for (auto _ : state) {
        HomeWays home;
        for (const char* button :
             {"Mail",   "News",   "Story",  "Tile_Exchange", "Tile_Beginner", "Tile_Advert", "Pass",
              "Plate",  "Change", "Year",   "Agents",        "Arms",          "Gacha",       "Mission",
              "Friend", "Team",   "Rescue", "Setting",       "Ranking",       "Shop",        "Stream"})
            home.Visit(button);
    }
}
void FullMailBox(benchmark::State& state) {
    for (auto _ : state) HomeWays().TurnPagesOfFullMailBox();
}
BENCHMARK(Windows)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(FullMailBox)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
