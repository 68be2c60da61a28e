// A server so far away that the game goes on for a while before each answer.
#include <atomic>

#include "hidden_window.h"
#include "screens/gacha/page.h"
#include "screens/quest/rescue.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"
#include "ui/widgets/figure.h"
#include "walk.h"

namespace zel {
namespace {

// Lets the game run on while its server's answers are held back, and checks what the screen shows
// before and after they come. Hold makes requests wait inside the server's handler and Answer lets
// them go; in between, Frame passes over Walk's own step and counts by itself. Each test holds,
// passes a while, looks, and then waits for the rest. The loops over wait times take one value on
// either side of a limit.
class FarServer : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
        if (!Screen::IsOpen()) m_Screen.emplace(160, 90);  // what can't be seen yet isn't there
    }
    void TearDown() override {
        // Comes first, because a handler that still waits would go on until m_IsHeld falls, and it
        // reads that flag from this fixture.
        Answer();
        Walk::TearDown();
        m_Screen.reset();
    }
    void Frame() override {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // something may be painted
        if (!m_IsHeld) return Walk::Frame();
        Onlooker::Frame();
        ++frames;
    }
    // Nobody gets an answer from now on …
    void Hold(const std::string& where) {
        m_IsHeld = true;
        server.Break({where,
                      [this](WebResponse&) {
                          while (m_IsHeld) std::this_thread::sleep_for(std::chrono::milliseconds(1));
                      },
                      -1});
    }
    // … until now.
    void Answer() {
        // The flag falls before anything else, since a handler already waiting leaves its loop
        // only by it.
        m_IsHeld = false;
        server.Mend();
    }

  private:
    // Atomic because the server's handler reads it on another thread while the test changes it.
    std::atomic<bool> m_IsHeld = false;
    std::optional<HiddenWindow> m_Screen;
};

TEST_F(FarServer, WindowsComeWithTheirRowsUnlessThatTakesLong) {
    const struct {
        const char *button, *part, *row, *out;
    } kWindows[] = {{"受信箱", "受け取り履歴", "受け取る", "Close"},
                    {"記念", "Label_Title", "レジェンドガチャ", "Close"},
                    {"ランキング", "報酬一覧", "ランク外", "Back"}};
    for (const auto& [button, part, row, out] : kWindows)
        for (const float wait : {0.3f, 1.f}) {
            SCOPED_TRACE(fmt::format("{} after {}", button, wait));
            const std::optional<Vec2> place = Find(button, true);
            if (!place) Stop(button);
            Hold("");
            Tap(*place);
            Pass(wait);
            // The limit lies between the two waits: after 0.3 seconds the window isn't shown yet,
            // after 1 it is.
            EXPECT_EQ(Shows(part), wait > 0.5f);
            EXPECT_FALSE(Shows("PrevPage") || Shows("まだだれもいません")) << "nobody knows yet";
            Answer();
            WaitFor(part);
            // After the short wait the row must be there as soon as the window is; after the long
            // one it may follow later.
            EXPECT_TRUE(wait > 0.5f || Shows(row));
            WaitFor(row);
            Touch(out);
            WaitForHome();
        }
}

TEST_F(FarServer, ATabTellsThatThereIsNobodyOnceThatIsKnown) {
    constexpr const char* kNone = "いまは、ありません";
    const auto window = Open<RescueWindow>(0);
    Touch("UNKNOWN");
    WaitFor(kNone);
    for (const char* tab : {"未確認の結果", "バトル履歴"}) {
        if (!Wait([&] { return Find(tab, true).has_value(); })) Stop(tab);
        const Vec2 place = *Find(tab, true);
        Hold("");
        Tap(place);
        EXPECT_TRUE(Shows(kNone)) << "it flickers where the answer is there at once";
        Pass(0.2f);
        EXPECT_FALSE(Shows(kNone) || Shows("Row")) << tab;
        Answer();
        WaitFor(kNone);
    }
}

TEST_F(FarServer, WhatStandsBelowAPictureComesWithItOrAfterASecond) {
    server.Between([&] {
        server.content.pages["page"] =
            "<p>above</p><p><img src=\"/res/texture/help/gun.svg\"></p><p>below</p><p><img "
            "src=\"/none\"></p><p>end</p>";
    });
    const Ref<CmnUIWebViewDialog> page = Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>();
    for (const float wait : {0.5f, 1.5f}) {
        SCOPED_TRACE(wait);
        // Holds the picture but not the page itself, so "above" can appear; "/none" isn't held
        // either.
        Hold("res/");
        page->Open(server.Url() + "WebViews/page");
        ASSERT_TRUE(Wait([&] { return Shows("above"); }, 10));
        Pass(wait);
        EXPECT_EQ(Shows("below"), wait > 1);
        Answer();
        const auto is_whole = [] {
            const auto above = Find("above", false), end = Find("end", false);
            return above && end && std::abs(end->y - above->y) > Screen::Height() / 4.f;
        };
        // In the short round this ends at about 0.5 + 0.3 = 0.8 seconds, so the missing picture
        // must not use up the whole second that a slow one is given.
        EXPECT_TRUE(Wait(is_whole, 0.3f)) << "a picture that isn't there holds up nobody";
        page->Close();
    }
}

TEST_F(FarServer, WhatExplainsAGachaHasThePlaceOfItsStarForAMoment) {
    const Ptr<EntityCampaign> usual;
    for (const float wait : {0.2f, 0.7f}) {
        SCOPED_TRACE(wait);
        // Otherwise the second round could find the picture of the first in the cache and would
        // have nothing to wait for.
        WebCacheFolder().Clear();
        Hold("res/");
        const auto page = Open<GachaPage>(usual);
        Pass(wait);
        EXPECT_EQ(page->Figure->Host().Active(), wait > 0.5f);
        page->OnClickNext();  // whoever turns on sees the first one
        EXPECT_TRUE(page->Figure->Host().Active());
        page->OnClickPrev();
        Answer();
        EXPECT_TRUE(Wait([&] { return page->Info->texture != nullptr; }, 5));
        EXPECT_TRUE(page->Figure->Host().Active());
    }
}

}  // namespace
}  // namespace zel
