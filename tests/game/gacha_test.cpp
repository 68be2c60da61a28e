// Drawing by touches: what was paid and what came is there after a new start.
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "walk.h"

namespace zel {
namespace {

class Gachas : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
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
    for (int i = 0; i < 40 && !Shows("ガチャ結果"); ++i) {  // whoever comes along is greeted even then
        for (const char* button : {"SKIP", "OK"})
            if (Shows(button)) Touch(button);
        Pass(0.5f);
    }
    WaitFor("ガチャ結果");
    const int left = User().m_GemData.GetAmount(), now = User().m_Inventory._arms->Count();
    EXPECT_EQ(left, gems - 3000);
    EXPECT_GE(now, arms + 10);
    Touch("OK");
    for (int i = 0; i < 20 && !Find("提供割合", true); ++i) {  // bonus, help, arms of one's own
        for (const char* button : {"OK", "確認", "閉じる"})
            if (Shows(button)) Touch(button);
        Pass(0.5f);
    }
    Touch("提供割合");
    WaitFor("SSR");

    Restart();
    Touch("TOUCH TO START");
    if (!Wait([&] { return Sys::DataStore()->m_Customer && User().m_Inventory._arms->Count() == now; }))
        Stop("what was drawn is gone");
    EXPECT_EQ(User().m_GemData.GetAmount(), left);
}

}  // namespace
}  // namespace zel
