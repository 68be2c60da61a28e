// What the game hands to others ends where a desktop has a place for it, and the player is told.
#include "app/outside/share.h"
#include "app/outside/social.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

using Sharing = Walk;

TEST_F(Sharing, ThePlayerSeesWhatBecameOfIt) {
    Start("SceneTitle");
    WaitFor("TOUCH TO START");
    const Ref<ShareUtility> share = SceneObject::New("Share")->Add<ShareUtility>();
    const struct {
        std::function<void()> call;
        const char* told;
    } cases[] = {
        {[&] { share->OnShareClick(); }, "クリップボードにコピーしました"},
        {[&] { share->OnPushResultShare(); }, "クリップボードにコピーしました"},
        {[&] { LINE::ShareText("一緒に&\n遊ぼう"); }, "LINEがインストールされていません"},
        {[&] { Sys::Social()->ShowAchivement(); }, "達成した実績：0"},
        {[&] { Sys::Social()->ShowLeaderboardView(); }, "まだスコアがありません"},
    };
    for (const auto& each : cases) {
        each.call();
        WaitFor(each.told);
        Sys::CmnUI()->ClearAllDialog();
        Pass(0.5f);
        EXPECT_FALSE(Shows(each.told));
    }
    EXPECT_TRUE(opened.empty());
}

}  // namespace
}  // namespace zel
