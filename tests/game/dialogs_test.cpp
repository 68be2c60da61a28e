// The windows that many screens share, each opened from where players meet it.
#include <thread>

#include "data/defs/enums/quest.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

// Starts each test at home with a player, from where it goes the way that players go, by the words
// on the buttons. Tests set gems, points or limits directly in the player's data first, so that
// the amounts they expect afterwards are exact.
class Dialogs : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // The pause lets the window go before the next touch. Two calls in a row would otherwise both
    // aim at the same "Close".
    void Leave(const char* way = "Close") {
        Touch(way);
        Pass(0.4f);
    }
};

TEST_F(Dialogs, PointsComeBackAtOnceForGemsAndWithoutThemTheShopHelps) {
    UserGameData& user = User();
    // Points go down to 0 and gems to 150, whatever the player began with. The refill then gives
    // 10 points for 100 gems, and 50 gems are left.
    user.SubAp(user.GetAp());
    user.SubGem(user.m_Status.m_Gem, false);
    user.AddGem(150, false);
    Tap(*Find("AP", false) + Vec2{118, 0});  // the plus beside them
    WaitFor("AP回復");
    Touch("Use2");
    Pass(0.5f);
    EXPECT_EQ(user.GetAp(), 10);
    EXPECT_EQ(user.m_Status.m_Gem, 50);
    WaitFor("APが回復上限を超えているため使用できません");
    // One point below the limit a refill is allowed again, but 50 gems don't pay for it, so the
    // window offers the shop.
    user.SubAp(1);
    Touch("ショップ");
    WaitFor("¥ 320");
    Leave();
    Leave();
    WaitForHome();
}

TEST_F(Dialogs, OthersShowTheirThingsButNobodyElseChangesThem) {
    Touch("ランキング");
    Touch("1位-300位");
    Touch("Board");
    WaitFor("くわしく");
    // The name is kept to be found again on the page with the details, which has to be about the
    // same agent.
    const std::string agent = TextOf("Label_Agent");
    Touch("Item");  // something that is worn
    WaitFor("が装備中");
    EXPECT_FALSE(Shows("ロックする"));
    Leave();
    Touch("くわしく");
    WaitFor("エージェント情報");
    EXPECT_TRUE(Find(agent, true));
    Touch("装備");
    Touch("Lv10");
    WaitFor("が装備中");
    EXPECT_FALSE(Shows("強化・進化"));
}

TEST_F(Dialogs, PresentsAreToldOneByOne) {
    const AGENT_ID guest{30};
    Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
    // Whatever was in the mail before would be counted too, and the message has to say three. The
    // account is a copy, so it must be stored again below.
    account.mail.clear();
    for (const auto& [kind, data] : {std::pair(INCENTIVE_KIND::AGENT, static_cast<int>(guest)),
                                     std::pair(INCENTIVE_KIND::ACC_UP, 3503), std::pair(INCENTIVE_KIND::ITEM, 1001)}) {
        EntityIncentive gift;
        gift.title = "差し入れ";
        gift.kind = static_cast<int>(kind);
        gift.data = data;
        gift.count = 1;
        account.Post(gift);
    }
    server.Players().Store(account);
    Touch("受信箱");
    Touch("まとめて受け取る");
    WaitFor("プレゼントを3件受け取りました");
    Touch("Picture");
    WaitFor("所持数：");
    Leave("OK");
    // The presents are told in another order than they were posted: the agent, posted first, comes
    // last.
    Leave("OK");
    WaitFor("アクセサリー強化");
    Touch("Picture");  // either of the two tells all about itself
    WaitFor("所持数 ");
    EXPECT_EQ(TextOf("Label_Values"), "14\n-\n90\n");
    Leave();
    Leave("OK");
    WaitFor("開放されました");
    WaitFor("契約");
    Leave("OK");
    // The box isn't the whole of it: the agent has to be open in the player's data as well.
    EXPECT_FALSE(User().m_AgentUnlockData.GetParam(guest)->IsLock());
    Leave();
    WaitForHome();
}

TEST_F(Dialogs, AFilmsChestComesThoughTheOrdersAreClosed) {
    Touch("動画報酬");
    Touch("動画を見る");
    // Skipped, the film gives no chest. The second time it runs to its end.
    Touch("SKIP");
    WaitFor("動画が途中で終わった");  // which brings nothing, and isn't a failure
    Touch("OK");
    Touch("動画を見る");
    EXPECT_FALSE(Shows("動画読み込みに失敗しました"));
    // A condition that also acts: on each look it closes what can be closed, then asks for the
    // message. Nobody knows here when the button will come, as the film has to play out first.
    const auto close = [&] {
        if (const auto at = Find("Close", true)) Tap(*at);
        return Shows("受信箱にお送りしました");
    };
    EXPECT_TRUE(Wait(close, 40));
}

TEST_F(Dialogs, PicturesExplainAGachaPageByPage) {
    Touch("ガチャ");
    Touch("灯祭りガチャ");
    Touch("Button_About");
    WaitFor("Picture_Page");
    // OK is missing on the first page, so nobody leaves before having turned to the last.
    EXPECT_FALSE(Shows("OK"));
    Touch("Button_Next");
    // At most 200 times 10 milliseconds, that is two seconds, and a frame after each so that the
    // game notices the finished picture.
    for (int i = 0; i < 200 && Shows("Obj_Comes"); ++i) {  // painting takes real time
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Frame();
    }
    EXPECT_FALSE(Shows("Obj_Comes"));
    Touch("Button_Prev");
    Touch("OK");  // it stays for those who look back
    Touch("Back");
    Touch("Back");
    WaitForHome();
}

TEST_F(Dialogs, MoreArmsFitForGems) {
    UserGameData& user = User();
    // A reference, so the test both sets the limit and sees what the game has made of it.
    int& room = user.m_Inventory._arms->_max_count;
    room = 350;
    user.SubGem(user.m_Status.m_Gem, false);
    user.AddGem(100, false);
    Touch("武具");
    Touch("拡張");
    WaitFor("現在最大所持数（350）");
    Touch("ひろげる");
    WaitFor("武具の最大所持数が拡張されました");
    // 350 and 150 more, for all of the 100 gems.
    EXPECT_EQ(room, 500);
    EXPECT_EQ(user.m_Status.m_Gem, 0);
    Leave("OK");
    Touch("拡張");
    WaitFor("ショップへ");  // no gems are left
    Leave();
    // At this limit the game refuses before it speaks of gems, of which there are none.
    room = 2000;
    Touch("拡張");
    WaitFor("これ以上拡張は出来ません");
}

TEST_F(Dialogs, NoArmsAreTakenApartInTheMiddleOfABattle) {
    User().AddGem(300, false);
    const int gems = User().m_Status.m_Gem;
    // With room for no arms at all, even the first draw finds the bag full and asks what to do.
    User().m_Inventory._arms->_max_count = 0;
    // A battle that was begun and not ended. It may need the arms in the bag, so the page for
    // taking them apart stays closed.
    User().m_HistoryData.m_Deals->battle = Make<BattleOrder>(BattleOrder{{AGENT_ID{1}}, 1});
    Touch("ガチャ");
    Touch("灯祭りガチャ");
    Touch("1回ガチャ");
    Touch("ひろげる");
    WaitFor("武具の所持枠をひろげますか？");
    // The first touch on ひろげる just leads to the question, and closing that must cost nothing.
    EXPECT_EQ(User().m_Status.m_Gem, gems) << "nobody had been told the price";
    Touch("Close");
    Touch("1回ガチャ");
    Touch("解体する");
    WaitFor("バトルが中断中の為、武具ページに入れません");
}

}  // namespace
}  // namespace zel
