// The mail box, as full as it gets.
#include "data/defs/enums/quest.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

// Fills the mail box at the server with given presents and takes them by touches, up to the cases
// where a page vanishes or the room runs out. Fill replaces whatever lay there, and the tests call
// it at home, before the box is opened. The results are read from the pages, the badge and the
// inventory.
class MailBox : public Walk {
  protected:
    // What lies there once the player is home.
    void Fill(const std::vector<EntityIncentive>& gifts) {
        Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
        account.mail.clear();
        for (const EntityIncentive& gift : gifts) account.Post(gift);
        server.Players().Store(account);
    }
    void Fill(int count) {
        std::vector<EntityIncentive> gifts(static_cast<std::size_t>(count));
        for (int i = 0; i < count; ++i) {
            EntityIncentive& gift = gifts[static_cast<std::size_t>(i)];
            // Title and amount count from 1, so that a title tells the place of its present.
            gift.title = fmt::format("贈りもの{}", i + 1);
            gift.kind = static_cast<int>(INCENTIVE_KIND::GOLD);
            gift.count = i + 1;
        }
        Fill(gifts);
    }
};

TEST_F(MailBox, TheLastPresentTakesItsPageAlong) {
    GoHome();
    // A page holds ten, so 999 presents make 100 pages.
    Fill(999);
    Touch("受信箱");
    WaitFor("1 / 100");
    Touch("まとめて受け取る");  // of all pages
    Touch("OK");
    WaitFor("プレゼントはありません");
    EXPECT_EQ(CurrentPlayer().m_MailBoxData.GetBadgeCount(), 0);
    Touch("Close");
    WaitForHome();

    // 21 presents make pages of 10, 10 and 1. Taking the last one leaves 20 on two pages; the view
    // has to step back to the second, which begins with number 11.
    Fill(21);
    Touch("受信箱");
    for (const char* page : {"2 / 3", "3 / 3"}) {
        Touch("NextPage");
        WaitFor(page);
    }
    EXPECT_TRUE(Shows("贈りもの21"));
    Touch("受け取る");
    Touch("OK");
    WaitFor("2 / 2");
    EXPECT_TRUE(Shows("贈りもの11"));
}

TEST_F(MailBox, WhatFindsNoRoomStays) {
    GoHome();
    EntityIncentive agent, gun;
    agent.kind = static_cast<int>(INCENTIVE_KIND::AGENT);
    agent.data = 7;
    gun.kind = static_cast<int>(INCENTIVE_KIND::ITEM);
    gun.data = 3101;
    agent.count = gun.count = 1;
    gun.title = "銃の贈りもの";
    Fill({agent, gun});
    ArmsInventoryList& arms = *CurrentPlayer().m_Inventory._arms;
    // There is room for one, but the agent comes first and brings three, so the gun behind it
    // finds none.
    arms._max_count = arms.Count() + 1;  // whoever comes brings three
    const int guns = arms.GetCount(gun.data);
    Touch("受信箱");
    Touch("まとめて受け取る");
    WaitFor("受信箱に残っています");
    for (const char* button : {"OK", "OK"}) Touch(button);  // and who has come
    WaitFor("銃の贈りもの");
    // The gun is neither added nor lost: it still counts in the badge.
    EXPECT_EQ(arms.GetCount(gun.data), guns);
    EXPECT_EQ(CurrentPlayer().m_MailBoxData.GetBadgeCount(), 1);
    Touch("Close");
    WaitForHome();

    // With more room the same gun comes out of the box, exactly once.
    arms._max_count = 100;
    Touch("受信箱");  // the server has kept it, too
    Touch("まとめて受け取る");
    Touch("OK");
    WaitFor("プレゼントはありません");
    EXPECT_EQ(arms.GetCount(gun.data), guns + 1);
}

}  // namespace
}  // namespace zel
