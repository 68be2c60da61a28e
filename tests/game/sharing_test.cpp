// What the game hands to others ends where a desktop has a place for it, and the player is told.
#include <gmock/gmock.h>

#include "app/outside/share.h"
#include "app/outside/social.h"
#include "data/player/user_game_data.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

using Sharing = Walk;

TEST_F(Sharing, ThePlayerSeesWhatBecameOfIt) {
    GoHome();
    CurrentPlayer().m_AcvRecord.SetAgentNum(10);
    const Ref<ShareUtility> share = SceneObject::New("Share")->Add<ShareUtility>();
    const struct {
        std::function<void()> call;
        const char* told;
    } cases[] = {
        {[&] { share->OnShareClick(); }, "クリップボードにコピーしました"},
        {[&] { share->OnPushResultShare(); }, "クリップボードにコピーしました"},
        {[&] { Sys::Social()->ShowAchivement(); }, "達成した実績：2"},
    };
    for (const auto& each : cases) {
        each.call();
        WaitFor(each.told);
        Sys::CmnUI()->ClearAllDialog();
        Pass(0.5f);
        EXPECT_FALSE(Shows(each.told));
    }
    EXPECT_TRUE(opened.empty());
    LINE::ShareText("一緒に&\n遊ぼう");
    Twitter::ShareText("一緒に");
    EXPECT_THAT(opened,
                testing::ElementsAre(testing::EndsWith("=%E4%B8%80%E7%B7%92%E3%81%AB%26%0A%E9%81%8A%E3%81%BC%E3%81%86"),
                                     testing::EndsWith("=%E4%B8%80%E7%B7%92%E3%81%AB")));
    Device::Out().open = [](const std::string&) { return false; };  // as on a machine that has no browser
    LINE::ShareText("一緒に");
    WaitFor("LINEがインストールされていません");
}

}  // namespace
}  // namespace zel
