// Drawing by touches: what was paid and what came is there after a new start.
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

class Gachas : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
    // Through the machine and whoever steps out of it, and the result.
    void SeeResult() {
        for (int i = 0; i < 40 && !Shows("ガチャ結果"); ++i) {  // whoever comes along is greeted even then
            for (const char* button : {"SKIP", "OK"})
                if (Shows(button)) Touch(button);
            Pass(0.5f);
        }
        WaitFor("ガチャ結果");
    }
    void CloseResult() {
        Touch("OK");
        for (int i = 0; i < 20 && !Find("提供割合", true); ++i) {  // bonus, help, arms of one's own
            for (const char* button : {"OK", "確認", "閉じる"})
                if (Shows(button)) Touch(button);
            Pass(0.5f);
        }
    }
};

TEST_F(Gachas, TenAtOnceAreThePlayersForGood) {
    GoHome();
    User().AddGem(6000, false);
    Touch("ガチャ");
    Touch("灯まつりガチャ");
    Touch("10回ガチャ");
    const int gems = User().m_GemData.GetAmount(), arms = User().m_Inventory._arms->Count();
    Touch("引く");
    if (!Wait([] { return User().m_Inventory._arms->_list.Count() > 0 && Sys::DataStore()->IsSaveCompleted(); }))
        Stop("nothing is saved");
    SeeResult();
    const int left = User().m_GemData.GetAmount(), now = User().m_Inventory._arms->Count();
    EXPECT_EQ(left, gems - 3000);
    EXPECT_GE(now, arms + 10);
    CloseResult();
    Touch("提供割合");
    WaitFor("SSR");

    Restart();
    Touch("TOUCH TO START");
    if (!Wait([&] { return Sys::DataStore()->m_Customer && User().m_Inventory._arms->Count() == now; }))
        Stop("what was drawn is gone");
    EXPECT_EQ(User().m_GemData.GetAmount(), left);
}

TEST_F(Gachas, DrawsThatTheServerMissedCountLater) {
    GoHome();
    User().AddGem(3000, false);
    Touch("ガチャ");
    Touch("灯まつりガチャ");
    for (int draw = 0; draw < 2; ++draw) {
        Touch("1回ガチャ");
        Touch("引く");
        // The line breaks between the save and the report.
        if (!Wait([] { return Sys::DataStore()->IsSaveCompleted(); })) Stop("nothing is saved");
        Sys::Net()->ServerUrl = "http://127.0.0.1:9/";
        Touch("キャンセル");
        Sys::Net()->ServerUrl = server.Url();
        SeeResult();
        CloseResult();
    }
    Restart();
    Touch("TOUCH TO START");
    const auto points = [] {
        const auto& all = Sys::DataStore()->m_GachaPoint;
        return all.Contains("fair_lantern_1") ? all.At("fair_lantern_1")->point : 0;
    };
    if (!Wait([&] { return points() == 2; })) Stop(fmt::format("{} points", points()));
}

}  // namespace
}  // namespace zel
