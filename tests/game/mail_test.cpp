// The mail box, as full as it gets.
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

class MailBox : public Walk {
  protected:
    // What lies there once the player is home.
    void Fill(int count) {
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            account.mail.clear();
            EntityIncentive gift;
            gift.kind = 1;
            for (gift.count = 1; gift.count <= count; ++gift.count) {
                gift.title = fmt::format("贈りもの{}", gift.count);
                account.Post(gift);
            }
            server.Players().Store(account);
        }
    }
};

TEST_F(MailBox, TheLastPresentTakesItsPageAlong) {
    GoHome();
    Fill(999);
    Touch("受信箱");
    WaitFor("1 /100");
    Touch("まとめて受け取る");  // of all pages
    Touch("OK");
    WaitFor("プレゼントはありません");
    EXPECT_EQ(CurrentPlayer().m_MailBoxData.GetBadgeCount(), 0);
    Touch("Close");
    WaitForHome();

    Fill(21);
    Touch("受信箱");
    for (const char* page : {"2 /3", "3 /3"}) {
        Touch("NextPage");
        WaitFor(page);
    }
    EXPECT_TRUE(Shows("贈りもの21"));
    Touch("受け取る");
    Touch("OK");
    WaitFor("2 /2");
    EXPECT_TRUE(Shows("贈りもの11"));
}

}  // namespace
}  // namespace zel
