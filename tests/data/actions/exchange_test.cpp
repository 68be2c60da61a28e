/*
 * Builds a stand of exchange goods by hand, priced against a purse of 100 gold pieces, and checks
 * what it offers, how it sorts and filters its list, and what a finished exchange does to the
 * player. Goods go onto the stand through Add, which numbers them in the order they come, so the
 * expected lists are simply those numbers. StateOf, Most and Listed only judge the goods; Exchange
 * and its Take are what pay and deliver. The last test leaves the stand aside and follows packs
 * from a running campaign through FindGoods and TakeGoods.
 */
#include "data/actions/exchange.h"

#include <gmock/gmock.h>

#include "../player/store_test.h"
#include "data/actions/goods.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"

namespace zel {
namespace {

using testing::ElementsAre;
using State = ExchangeStand::State;

constexpr int kGoldPiece = 7300, kTea = 1005, kRing = 3504, kBetterRing = 3505, kGun = 20131;
constexpr AGENT_ID kAnn{1}, kOrt{13}, kSofra{18};

class ExchangeTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->InitUserGameDataSetting();
        User().ObtainAgent(kAnn);
        User().m_Inventory._material->AddItem(kGoldPiece, 100);
        stand.campaign = Make<EntityCampaign>();
        stand.campaign->code = "exchange_gold_piece";
        stand.campaign->kind = CAMPAIGN_KIND::ITEM_EXCHANGE;
    }
    UserGameData& User() { return *store->m_UserGameData; }
    // Ids follow the goods' place on the stand, starting at 1, so tests can name goods by the
    // order they were added. Both count and to_inventory start at 1; a test that needs another
    // count sets it on the returned record, which the stand shares.
    Ptr<EntityExchangeGoods> Add(INCENTIVE_KIND kind, int data, int point, int limit, int exchanged = 0) {
        const auto goods = Make<EntityExchangeGoods>();
        goods->goods_id = stand.goods.Count() + 1;
        goods->kind = static_cast<int>(kind);
        goods->data = data;
        goods->count = goods->to_inventory = 1;
        goods->point = point;
        goods->limit = limit;
        goods->exchanged = exchanged;
        stand.goods.push_back(goods);
        return goods;
    }
    ExchangeStand stand;
};

TEST_F(ExchangeTest, TellsWhatCanBeHadAndHowOften) {
    using enum INCENTIVE_KIND;
    // With 100 pieces held, a price of 30 allows 3 exchanges, and a limit of 5 with 3 used leaves
    // 2. A limit of 999 doesn't count down: after 2000 exchanges the purse alone decides, giving
    // 100. Most stays at 1 for goods that can't be had.
    const struct {
        INCENTIVE_KIND kind;
        int data, point, limit, exchanged;
        State state;
        int most;
    } cases[] = {{ITEM, kTea, 30, 999, 0, State::Open, 3},     {ITEM, kTea, 1, 5, 3, State::Open, 2},
                 {ITEM, kTea, 1, 999, 2000, State::Open, 100}, {ITEM, kTea, 100, 1, 0, State::Open, 1},
                 {ITEM, kTea, 101, 1, 0, State::Dear, 1},      {ITEM, kTea, 1, 0, 0, State::Refused, 1},
                 {ITEM, kTea, 1, 2, 2, State::Taken, 1},       {AGENT, 1, 1, 1, 0, State::Refused, 1},
                 {AGENT, 13, 1, 1, 0, State::Open, 1}};
    for (const auto& each : cases) {
        const auto goods = Add(each.kind, each.data, each.point, each.limit, each.exchanged);
        EXPECT_EQ(stand.StateOf(User(), *goods), each.state) << goods->goods_id;
        EXPECT_EQ(stand.Most(User(), *goods), each.most) << goods->goods_id;
    }
    const auto ids = [&](ExchangeStand::Order order) {
        List<int> listed;
        for (const auto& goods : stand.Listed(User(), order)) listed.push_back(goods->goods_id);
        return listed;
    };
    // Open and dear goods come first together, then refused ones, then those used up; within each
    // group items precede agents.
    EXPECT_THAT(ids({}), ElementsAre(1, 2, 3, 4, 5, 9, 6, 8, 7));
    // Ascending order turns each group round but leaves the groups where they are, so 7, which is
    // used up, still comes last.
    EXPECT_THAT(ids({.ascends = true}), ElementsAre(9, 5, 4, 3, 2, 1, 8, 6, 7));
    EXPECT_THAT(ids({.kind = 1}), ElementsAre(9, 8));  // people
}

TEST_F(ExchangeTest, WhatIsAnAgentsMayBeFiledUnderSomebodyElse) {
    // Tea is listed for agent 1 even when its sort says 13, while the ring filed under 13 stays
    // out.
    const std::pair<int, int> goods[] = {{kTea, 1}, {kTea, 13}, {kRing, 13}};  // and whom it is filed under
    for (const auto& [data, agent] : goods) Add(INCENTIVE_KIND::ITEM, data, 1, 9)->sort = agent;
    List<int> listed;
    for (const auto& each : stand.Listed(User(), {.agent = 1})) listed.push_back(each->goods_id);
    EXPECT_THAT(listed, testing::UnorderedElementsAre(1, 2));
}

TEST_F(ExchangeTest, PaysAndBringsWhatItShows) {
    using enum INCENTIVE_KIND;
    UserInventoryData& bag = User().m_Inventory;
    const auto take = [&](const Ptr<EntityExchangeGoods>& goods, int times) {
        return Exchange{stand.CurrencyOf(*goods), 0, times, *goods}.Take(User(), "");
    };
    const auto tea = Add(ITEM, kTea, 5, 999);
    tea->count = 3;
    take(tea, 4);
    // Four times 3 tea makes 12, and four times 5 pieces leaves 80 of the 100.
    EXPECT_EQ(bag._material->GetAmount(kTea), 12);
    EXPECT_EQ(bag._material->GetAmount(kGoldPiece), 80);

    const auto gun = Add(ITEM, kGun, 10, 999);  // its count is its level, and with it comes who carries it
    gun->count = 5;
    const Received came = take(gun, 2);
    EXPECT_THAT(came.agents, ElementsAre(kOrt));
    EXPECT_FALSE(User().m_AgentUnlockData.GetParam(kOrt)->IsLock());
    // The reward counts the two exchanges, not the 5 in count, which became the level.
    EXPECT_EQ(came.rewards[0].m_Count, 2);
    ASSERT_EQ(bag._arms->GetCount(kGun), 2);
    EXPECT_EQ(bag._arms->GetItems(kGun)[0]->_lv, 5);

    constexpr int kToken = 7411, kEvent = 7;  // what belongs to an event lies there
    const auto token = Add(ITEM, kToken, 0, 999);
    // The second value is the event whose pocket receives the goods. The price is 0 here, so no
    // currency is needed.
    Exchange{0, kEvent, 2, *token}.Take(User(), "");
    EXPECT_EQ(bag._material->GetAmount(kToken, kEvent), 2);

    const auto ring = Add(ITEM, kBetterRing, 0, 1);  // one that is there already grows
    // acc_up names the item that is used up: the old ring goes and the better one takes its place.
    ring->acc_up = kRing;
    bag._arms->AddItem(kRing, 1, false);
    take(ring, 1);
    EXPECT_EQ(bag._arms->GetCount(kRing), 0);
    EXPECT_EQ(bag._arms->GetCount(kBetterRing), 1);

    // Lowering the limit to what is held leaves no free place for the next gun.
    bag._arms->_max_count = bag._arms->Count();
    EXPECT_TRUE(take(gun, 1).rewards[0].m_IsMailed);
    EXPECT_EQ(bag._arms->GetCount(kGun), 2);
    EXPECT_EQ(User().m_MailBoxData._receive->Count(), 1) << "without room they wait";

    const auto gems = Add(GEM, 0, 1, 999);  // the server posts them
    const int held = User().m_Status.m_Gem;
    take(gems, 1);
    EXPECT_EQ(User().m_Status.m_Gem, held);
}

TEST_F(ExchangeTest, PacksForAnAgentHoldWhatThatOneNeeds) {
    const auto sale = Make<EntityCampaign>();
    sale->code = "agent_max_pack";
    store->SetCampaign({sale});
    const auto things = [&](int agent) {
        // The store already holds this campaign, so each call of FindGoods must read the agent
        // from the record as it is now.
        sale->agent_max_pack_agent_id = agent;
        List<int> ids;
        const std::optional<Goods> pack = FindGoods("agent_max_pack");
        EXPECT_TRUE(pack);
        for (const QuestIncentiveData& thing : pack.value_or(Goods()).things) ids.push_back(thing.m_Data);
        return ids;
    };
    EXPECT_TRUE(things(1).Contains(1013));
    EXPECT_TRUE(things(2).Contains(1014));
    EXPECT_FALSE(things(2).Contains(1013));

    sale->code = "gaisen_pack_01";
    sale->param1 = static_cast<int>(kSofra);
    // The campaign is set anew because its code has changed, and FindGoods looks it up by that
    // code.
    store->SetCampaign({sale});
    // Their own arms bring along whoever isn't here yet.
    for (const bool is_new : {true, false}) {
        const std::optional<Goods> triumph = FindGoods("gaisen_pack_01");
        ASSERT_TRUE(triumph);
        EXPECT_TRUE(std::ranges::any_of(triumph->things, IsArmsReward));
        // The player isn't reset between the two rounds: the first brings kSofra, so the second
        // finds that agent there and reports nobody new.
        EXPECT_EQ(TakeGoods{*triumph}.Do(User()).agents.Contains(kSofra), is_new);
        EXPECT_FALSE(User().m_AgentUnlockData.GetParam(kSofra)->IsLock());
    }
}

}  // namespace
}  // namespace zel
