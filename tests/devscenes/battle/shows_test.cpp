// Plays all shows. With SHOW_PICTURES=folder it leaves sheets there, with SHOW_NAMES=EX_ of those whose names hold
// that.
#include "devscenes/battle/shows.h"

#include <filesystem>

#include "../../engine/net/player_folder.h"
#include "data/defs/params.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/view.h"

namespace zel {
namespace {

constexpr int kColumns = 4, kRows = 6, kWidth = 480, kHeight = 270;

class ShowsTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        if (const char* folder = std::getenv("SHOW_PICTURES")) {
            m_Folder = folder;
            std::filesystem::create_directories(m_Folder);
            ASSERT_TRUE(Screen::Open({"Shows", 960, 540, true}));
        }
        InstallTemplateFinisher();
        Params::LoadAtStart();
        World::LoadScene("SceneShows");
        for (int i = 0; i < 3000 && !(scene && scene->IsReady()); ++i) {
            World::Frame(Clock::Nominal());
            if (const Ref<SceneObject> found = World::Find("SceneShows")) scene = found->Get<SceneShows>();
        }
        ASSERT_TRUE(scene && scene->IsReady());
        scene->m_HasCutins = m_Folder.empty();  // all would look alike
    }
    void TearDown() override {
        if (!m_Folder.empty()) WriteSheet();
        World::Clear();
        if (!m_Folder.empty()) Screen::Close();
    }

    static Pixels Look() {
        Screen::Begin();
        View::Draw();
        Pixels picture = Screen::Shot();
        Screen::Present();
        return picture;
    }
    static std::uint64_t Change(const Pixels& a, const Pixels& b) {
        std::uint64_t sum = 0;
        for (std::size_t i = 0; i < a.argb.size(); i += 7)
            for (int part = 0; part < 24; part += 8)
                sum += static_cast<std::uint64_t>(
                    std::abs(static_cast<int>(a.argb[i] >> part & 255) - static_cast<int>(b.argb[i] >> part & 255)));
        return sum;
    }
    // Half as large.
    void Keep(const Pixels& picture) {
        if (m_Sheet.argb.empty()) m_Sheet = Pixels(kColumns * kWidth, kRows * kHeight, 0xff000000);
        const int left = m_Count % kColumns * kWidth, top = m_Count / kColumns * kHeight;
        for (int y = 0; y < kHeight; ++y)
            for (int x = 0; x < kWidth; ++x) m_Sheet.Row(top + y)[left + x] = picture.Row(2 * y)[2 * x];
        if (++m_Count == kColumns * kRows) WriteSheet();
    }
    void WriteSheet() {
        if (m_Count > 0) WritePng(fmt::format("{}/shows{:03}.png", m_Folder, ++m_Sheets), m_Sheet);
        m_Count = 0;
        m_Sheet = {};
    }

    // How long it took.
    float Play(BTL_PFM_CLASS show) {
        const Pixels before = m_Folder.empty() ? Pixels() : Look();
        Pixels best = before;
        std::uint64_t most = 0;
        scene->Play(show);
        int frames = 0;
        for (; scene->IsPlaying() && frames < 1200; ++frames) {
            World::Frame(Clock::Nominal());
            if (std::getenv("SHOW_STRIPS")) {  // a row of pictures tells its course
                if (!m_Folder.empty() && frames % 36 == 18 && frames < 36 * kColumns) Keep(Look());
                continue;
            }
            if (m_Folder.empty() || frames % 5) continue;
            Pixels now = Look();
            if (const std::uint64_t change = Change(before, now); change > most) most = change, best = std::move(now);
        }
        while (std::getenv("SHOW_STRIPS") && m_Count % kColumns) Keep(before);
        if (!m_Folder.empty() && !std::getenv("SHOW_STRIPS")) Keep(best);
        return static_cast<float>(frames) * Clock::Nominal();
    }

    Ref<SceneShows> scene;

  private:
    std::string m_Folder;
    Pixels m_Sheet;
    int m_Count = 0, m_Sheets = 0;
};

TEST_F(ShowsTest, AllEnd) {
    const char* part = std::getenv("SHOW_NAMES");
    for (const bool boss : {false, true}) {
        for (int i = 0; i < static_cast<int>(BTL_PFM_CLASS::MAX_NUM); ++i) {
            const BTL_PFM_CLASS show{i};
            if (part ? EnumText(show).find(part) == std::string::npos : boss && i % 10 != 0) continue;
            EXPECT_LT(Play(show), 12) << EnumText(show) << (boss ? ", before a boss" : "");
        }
        if (part) break;
        scene->OnClickBoss();
    }
}

}  // namespace
}  // namespace zel
