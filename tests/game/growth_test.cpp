// Agents and arms in one's own hands: equipped, trained, evolved, taken apart, and all as it was after a new start.
#include "data/actions/agents_equip.h"
#include "data/defs/enums/arms.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/people.h"
#include "screens/agents/page.h"
#include "walk.h"

namespace zel {
namespace {

// Equips, trains, evolves, takes apart and lends by touch, and checks the player's data after each
// step. Growing puts arms, material and gold into the bag before each test, so that the おすすめ
// buttons find something to choose. The pages and the checks share the data of CurrentPlayer,
// while lending is read from the server's account, and the first test compares all again after a
// restart. Values are noted just before the step that they measure, so a step moved up or down
// changes what a check means.
constexpr AGENT_ID kAnn{1};
constexpr int kCrateGun = 3001, kStarGun = 3201, kRedSoup = 1005, kRedWick = 1033, kRedMould = 1045;

class Growing : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
        UserInventoryData& bag = User().m_Inventory;
        // One star gun and four crate guns: the recommendation has to choose the star gun, and
        // there are still plain ones to take apart afterwards.
        for (const int gun : {kStarGun, kCrateGun, kCrateGun, kCrateGun, kCrateGun}) bag._arms->AddItem(gun, 1, true);
        for (const int item : {kRedSoup, kRedWick}) bag._material->AddItem(item, 20);
        User().AddGold(100'000, false);
        User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // Looked up anew at each call, so it also holds after a restart, when a reference kept from
    // before wouldn't.
    static AgentUnlockParam& Ann() { return *User().m_AgentUnlockData.GetParam(kAnn); }
};

TEST_F(Growing, StaysAcrossANewStart) {
    Touch("エージェント");
    Touch("装備");
    Touch("おすすめ装備");
    Touch("OK");
    // An ASSERT, as the next line reads through the result and mustn't do so when nothing is worn.
    ASSERT_TRUE(EquippedAt(Ann(), {ARMS_KIND::GUN, 0}));
    EXPECT_EQ(EquippedAt(Ann(), {ARMS_KIND::GUN, 0})->_item_id, kStarGun);
    Touch("Back");

    Touch("育成");
    Touch("おすすめ");
    Touch("強化する");
    Touch("決定");
    Touch("OK");
    EXPECT_GT(Ann()._lv, 1);
    Touch("進化");
    Touch("進化する");
    Touch("決定");
    Touch("OK");
    Touch("あとで");  // her story
    EXPECT_EQ(Ann()._grow, 1);
    Touch("Back");
    Touch("Back");

    Touch("武具");
    // Counted before anything is taken apart. With seven arms here, five have to be left, both now
    // and after the restart.
    const int arms = User().m_Inventory._arms->Count(), gold = User().m_Status.m_Gold;
    Touch("Label_Part");
    Touch("おすすめ");
    Touch("Label_Do");
    Touch("解体する");
    Touch("OK");
    Touch("OK");  // the first mould is told about
    EXPECT_EQ(User().m_Inventory._arms->Count(), arms - 2);
    EXPECT_GT(User().m_Status.m_Gold, gold);
    EXPECT_TRUE(EquippedAt(Ann(), {ARMS_KIND::GUN, 0})) << "what is worn isn't sold";
    Touch("Back");

    const int level = Ann()._lv, power = Ann().GetTotalPower(),
              moulds = User().m_Inventory._material->GetAmount(kRedMould), rich = User().m_Status.m_Gold;
    // Restarting earlier would lose what isn't saved yet, and the comparison below would then fail
    // for that reason alone.
    if (!Wait([] { return Sys::DataStore()->IsSaveCompleted(); })) Stop("it isn't saved");
    Restart();
    Touch("TOUCH TO START");
    if (!Wait([] { return World::ActiveScene() == "SceneLabo"; })) Stop("home doesn't come");
    EXPECT_EQ(Ann()._lv, level);
    EXPECT_EQ(Ann()._grow, 1);
    EXPECT_EQ(Ann().GetTotalPower(), power);
    EXPECT_EQ(User().m_Inventory._arms->Count(), arms - 2);
    EXPECT_EQ(User().m_Inventory._material->GetAmount(kRedMould), moulds);
    EXPECT_EQ(User().m_Status.m_Gold, rich);
}

// The first touch passes over what is used up, the second over the levels; in between none counts.
TEST_F(Growing, TwoTouchesPassOverATraining) {
    Touch("エージェント");
    Touch("育成");
    Touch("おすすめ");
    Touch("強化する");
    Touch("決定");
    WaitFor("Skip");
    Touch("Skip");
    Pass(0.2f);
    EXPECT_TRUE(Shows("強化成功") || Shows("大成功"));
    // After one Skip the success is told but not yet the experience. If the first touch passed
    // over both, this would fail; the second one has to bring the rest within a shorter time.
    EXPECT_FALSE(Shows("経験値 +"));
    Touch("Skip");
    Pass(0.1f);
    EXPECT_TRUE(Shows("経験値 +"));
}

TEST_F(Growing, WhoIsLentStaysSoWhileTheServerIsAway) {
    // A second agent, so that both places for lending can be filled.
    User().ObtainAgent(AGENT_ID{2});
    // Read from the server and not from the page. An empty place gives a blank id instead of being
    // left out, so the index in the list stays the number of the slot.
    const auto lent = [&] {
        const Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
        List<AGENT_ID> agents;
        for (const auto& agent : account.helpers) agents.push_back(agent ? agent->id : AGENT_ID{});
        return agents;
    };
    Touch("エージェント");
    WaitFor("が仲間になりました");
    Touch("OK");
    Touch("Button_Lend");
    Touch("Slot1");
    Touch("Lv1");
    Touch("OK");
    const List<AGENT_ID> first = lent();
    // Both places are read by index below, so there have to be two.
    ASSERT_EQ(first.Count(), 2);
    Touch("閉じる");

    // Nobody answers there, so the page opens without the server and its question is cancelled.
    // The right address is back before the next slot is touched.
    Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
    Touch("Button_Lend");
    Touch("キャンセル");
    Sys::Net()->ServerUrl = server.Url();
    Touch("Slot0");
    Touch("Lv4");
    Touch("OK");
    // Slot1, lent before the break, has to survive the choice for Slot0. If the page took the
    // failed answer for empty places, this one would be lost.
    EXPECT_EQ(lent()[1], first[1]);
    EXPECT_NE(lent()[0], first[0]);
}

// Those that a lent agent wears bear the numbers of others in one's own bag.
TEST_F(Growing, WornArmsAreMarkedFromThePageOfTheirOwnAgentOnly) {
    // Done without touches, so that Ann wears the star gun which the walk looks up by its name.
    Perform(EquipRecommended{kAnn});
    Touch("エージェント");
    const auto look = [&](const std::string& arms) {
        Touch("くわしく");
        Touch("装備");
        Touch(arms);
        WaitFor("所持数");
    };
    look("線引きの星銃");
    Touch("ロックする");
    EXPECT_TRUE(EquippedAt(Ann(), {ARMS_KIND::GUN, 0})->_protection);
    Touch("Close");
    Touch("Back");
    // The same way through the pages, but to arms that aren't from the player's bag, so no lock
    // may be offered.
    Touch("お試し");
    look("GUN");
    EXPECT_FALSE(Shows("ロック"));
}

TEST_F(Growing, AllListsOfAgentsShareOneOrder) {
    for (const int id : {2, 3}) User().ObtainAgent(AGENT_ID{id});
    Touch("エージェント");
    WaitFor("たち2人が仲間になりました");
    Touch("OK");
    const Ref<RowList> agents = World::FindComponent<AgentPage>()->List_Agents;
    const int all = agents->Count();
    // Set before the order is changed, so that there is a filter for マイソート to lift.
    Touch("Button_Filter");
    Touch("メーガス・クラブ");
    EXPECT_LT(agents->Count(), all);
    Touch("Button_Lend");
    Touch("Slot0");
    while (!Shows("マイソート")) Touch("Button_Order");
    Touch("Lv4");
    Touch("OK");
    Touch("閉じる");
    // The order was chosen in the window for lending, and still the agents' page behind it has to
    // follow.
    WaitFor("マイソート");
    EXPECT_FALSE(Shows("Button_Filter"));
    EXPECT_EQ(agents->Count(), all) << "whoever moves passes those who can be seen";
}

TEST_F(Growing, WhoLacksGoldFindsTheShop) {
    // Takes all that there is, SetUp's 100,000 included, so the training has to lead to the shop
    // first. 決定 afterwards belongs to the same training, which must have waited meanwhile.
    User().SubGold(User().m_GoldData.GetAmount(), false);
    Touch("エージェント");
    Touch("育成");
    Touch("おすすめ");
    Touch("強化する");
    BringGoldFromShop();
    Touch("決定");
    Touch("OK");
    EXPECT_GT(Ann()._lv, 1);
}

// From home, and on the way to a battle.
TEST_F(Growing, EveryButtonOfAnAgentLeadsThereAndBack) {
    Ann()._grow = 1;
    // Each button with a sign of the place that it leads to.
    const std::pair<const char*, const char*> buttons[] = {
        {"装備", "おすすめ装備"},           {"Grow", "才能開花"},
        {"くわしく", "必要ターン"},         {"SkillRow", "必要ターン"},
        {"Heart", "一緒に戦うと"},          {"Button_Lend", "駆けつける"},
        {"仲間をさがす", "Field"},          {"Button_Filter", "すべての陣営"},
        {"Button_Quest", "をクリアで開放"}, {"エピソード", "SKIP"},
    };
    const auto pressAll = [&](const std::string& page) {
        for (const auto& [button, sign] : buttons) {
            // Before a battle a button may be missing and is passed over; on the agents' page each
            // has to be there.
            if (!Find(button, true) && page == "出撃準備") continue;  // of no use there
            Touch(button);
            WaitFor(sign);
            // Button_Order marks the agents' page. One way out is taken per round, as each may
            // change what is open, and Back comes last, so that windows on top are closed before a
            // page is left.
            for (int i = 0; i < 20 && !Find("Button_Order", true); ++i) {
                for (const char* way : {"OK", "SKIP", "閉じる", "Close", "Back"})
                    if (Find(way, true)) {
                        Touch(way);
                        break;
                    }
                Pass(0.4f);
            }
        }
    };
    Touch("エージェント");
    pressAll("エージェント");
    Touch("Back");
    Touch("クエスト");
    for (int i = 0; i < 99 && !Find("出撃準備", true); ++i) {
        for (const char* way : {"SKIP", "次へ", "OK", "閉じる"})
            if (Find(way, true)) Touch(way);
        Pass(0.5f);
    }
    Touch("出撃準備");
    Touch("装備・育成");
    pressAll("出撃準備");
    Touch("Back");
    // After all the detours the way to the battle has to be open still.
    EXPECT_TRUE(Wait([] { return Find("バトル開始", true).has_value(); }));
}

}  // namespace
}  // namespace zel
