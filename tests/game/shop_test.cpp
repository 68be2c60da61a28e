// The shop by touches: its shelves, what can be bought once, and money that comes back.
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/device/store.h"
#include "engine/record/test_clock.h"
#include "walk.h"

namespace zel {
namespace {

// Buys from the shop with play money and compares gems, items and money before and after. OpenShop
// starts from home and returns when the first shelf has come. The tests cover packs that sell out,
// a payment that the server refuses, money that grows with the clock, and a shop that is locked by
// remote parameters.
class Shop : public Walk {
  protected:
    static UserGameData& User() { return CurrentPlayer(); }
    void OpenShop() {
        Touch("Shop");
        WaitFor("おためし金額");
    }
};

TEST_F(Shop, SellsPacksAsOftenAsItSays) {
    GoHome();
    OpenShop();
    for (const char* shelf : {"ゴールド", "成長パック", "鍵", "期間限定", "パック"}) {
        Touch(shelf);
        Pass(0.5f);
        Picture();
    }
    Touch("はじめての灯セット");
    WaitFor("あと1回");
    Touch("中身");
    Touch("OK");
    const int gems = User().m_Status.m_Gem, tickets = User().m_Inventory._material->GetAmount(7001);
    Touch("Button_Buy");
    Touch("購入する");
    WaitFor("購入が完了しました");
    Touch("OK");
    EXPECT_EQ(User().m_Status.m_Gem, gems + 100);
    EXPECT_EQ(User().m_Inventory._material->GetAmount(7001), tickets + 3);
    if (!Wait([&] { return Shows("旅のしたく") && !Shows("はじめての灯セット"); })) Stop("it can be had again");

    Touch("成長パック");  // one a day
    Touch("赤の育成パック");
    Touch("¥ 120");
    Touch("購入する");
    WaitFor("購入が完了しました");
    Touch("OK");
    WaitFor("翌日5時");
    Touch("もどる");
    WaitFor("青の育成パック");
    Touch("Close");

    // The sold pack has to stay away after a new start too, so it can't be gone merely from the
    // open page.
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    OpenShop();
    Touch("パック");
    WaitFor("旅のしたく");
    EXPECT_FALSE(Shows("はじめての灯セット"));
}

TEST_F(Shop, WhatCannotBeHadCostsNothing) {
    GoHome();
    const int money = Device::PlayMoneyLeft();
    Tap(*Find("Gold", false) + Vec2{107, 0});  // the plus opens its shelf
    WaitFor("3,000ゴールド");
    // The sale fails at its last step, when the player has confirmed it. The money must then be
    // back, and no sale may be left open for this player.
    server.Break({"payments/buy_fin", [](WebResponse& answer) { answer.body = R"({"paymentFin":"NG"})"; }});
    Touch("¥ 120");
    Touch("購入する");
    WaitFor("お返ししました");
    EXPECT_EQ(Device::PlayMoneyLeft(), money);
    EXPECT_TRUE(Device::OpenSales(User().m_UID).empty());
}

TEST_F(Shop, MoneyGrowsAlsoForWhoOnlySaves) {
    EXPECT_EQ(Device::PlayMoneyLeft(), Device::kPlayMoney);
    // 400 days in seconds, enough to reach the upper limit, where the growth stops.
    g_ClockAhead += 400 * 86400.0;
    EXPECT_EQ(Device::PlayMoneyLeft(), Device::kMostPlayMoney);
}

TEST_F(Shop, IsClosedUntilTheGameIsNew) {
    GoHome();
    Dictionary<std::string, std::string>& remote = Sys::DataStore()->m_RemoteParam;
    // The start of the lock is long past, so it already holds when the shop is touched.
    remote["ShopUpdateLockStartTime"] = "2020/01/01 00:00:00";
    remote["ShopUpdateLockCheckIntegratedId"] = "gem_1";
    remote["ShopUpdateLockCheckPrice"] = "1";
    remote["ShopUpdateLockMessage"] = "更新してください";
    Touch("Shop");
    WaitFor("更新してください");
    EXPECT_FALSE(Shows("鍵"));
}

}  // namespace
}  // namespace zel
