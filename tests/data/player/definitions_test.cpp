/*
 * Checks small rules that turn master data, server records and remote parameters into an answer:
 * reward texts, costume looks, gacha point codes, and whether the offer wall and the shop are
 * open. Each test puts what the rule reads into the store or into Params, then asks the free
 * function or ArmsDef. Time limits are written relative to the present, so the results don't
 * depend on the day of the run.
 */
#include "data/player/definitions.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/quest.h"

#include <gmock/gmock.h>

#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "store_test.h"

namespace zel {
namespace {

using namespace NimbrelDef;

class DefinitionsTest : public StoreTest {
  protected:
    // The text has the form in which remote parameters and customer records hold their times;
    // negative days lie in the past.
    std::string Days(double days) { return DateTime::LocalNow().AddDays(days).Text("yyyy/MM/dd HH:mm:ss"); }
};

TEST_F(DefinitionsTest, RewardsAreNamed) {
    const std::string gun = store->m_ItemMaster.At(3101)._name;
    const struct {
        INCENTIVE_KIND kind;
        int data, count;
        // The {0} stays in the text for the caller to fill with the count. An unknown item gives
        // an empty text instead of failing.
        std::string text;
    } cases[] = {{INCENTIVE_KIND::GOLD, 0, 1, "ゴールド×{0}"}, {INCENTIVE_KIND::GEM, 0, 1, "ジェム×{0}"},
                 {INCENTIVE_KIND::ITEM, 3101, 1, gun},         {INCENTIVE_KIND::ACC_UP, 3101, 3, gun + "×{0}"},
                 {INCENTIVE_KIND::ITEM, 999999, 1, ""},        {INCENTIVE_KIND::AGENT, 1, 1, ""}};
    for (const auto& each : cases) EXPECT_EQ(GetIncentiveText(each.kind, each.data, each.count), each.text);
}

TEST_F(DefinitionsTest, AllOfACostumeMakesItsLook) {
    const auto wears = [](int gun, int armour, int tank, int ring) {
        const auto status = Make<EntityOnlineAgentStatus>();
        status->id = AGENT_ID{1};
        status->gun0_id = gun, status->armor1_id = armour, status->tank0_id = tank, status->acc2_id = ring;
        AgentUnlockParam agent;
        agent.SetOnlineAgentStatus(status);
        return ArmsDef::GetStandEffect(agent);
    };
    // Made for the same person at the lantern feast.
    EXPECT_EQ(wears(20991, 20992, 20993, 0), AGENT_EQUIP_STAND_EFFECT::HALLOWEEN_A);
    // The ring 20994 doesn't make up for the missing tank, and four matching pieces of the 2001x
    // series have no look at all.
    EXPECT_EQ(wears(20991, 20992, 0, 20994), AGENT_EQUIP_STAND_EFFECT::NONE);
    EXPECT_EQ(wears(20011, 20012, 20013, 20014), AGENT_EQUIP_STAND_EFFECT::NONE);
}

TEST_F(DefinitionsTest, CampaignsOfOneStockShareTheirPoints) {
    const Ptr<GachaParam> gacha = Make<GachaParam>();
    gacha->PickupGachas.resize(2);
    gacha->PickupGachas[1]._stock_mode = true;
    gacha->PickupGachas[1]._stock_type = GACHA_COUNT_STOCK::SEASON_FES;
    // Params::s_Gacha is shared by the whole program, so the old pointer is kept and put back
    // below. Use EXPECT in between: a failed ASSERT would leave the test early and skip that.
    const auto before = std::exchange(Params::s_Gacha, gacha);
    EntityCampaign campaign;
    campaign.code = "pickup";
    campaign.kind = CAMPAIGN_KIND::PICKUP_GACHA;
    // Entry 0 has no stock mode, so the code is the campaign's code with its number. Entry 1 has
    // one, and the name of the stock takes the number's place, but for PICKUP_GACHA only: as
    // STEPUP_GACHA the same campaign gets "pickup_1".
    EXPECT_EQ(GetGachaPointCode(campaign), "pickup_0");
    campaign.num = 1;
    EXPECT_EQ(GetGachaPointCode(campaign), "pickup_season_fes");
    campaign.kind = CAMPAIGN_KIND::STEPUP_GACHA;
    EXPECT_EQ(GetGachaPointCode(campaign), "pickup_1");
    Params::s_Gacha = before;

    const Ptr<EntityGachaPoint> points = Make<EntityGachaPoint>();
    points->code = "pickup_1";
    points->point = 30;
    store->SetGachaPoint({points});
    // The campaign is still the STEPUP_GACHA with number 1, so it looks under "pickup_1". A code
    // without a record counts as 0 points.
    EXPECT_EQ(GetGachaPointAmount(campaign), 30);
    EXPECT_EQ(GetGachaPointAmount("other"), 0);
}

TEST_F(DefinitionsTest, TheOfferWallIsForPlayersOfItsTime) {
    EXPECT_FALSE(IsTapjoyOfferwallCheck());
    store->m_Customer = Make<EntityCustomer>();
    store->SetRemoteParam({"TapjoyOfferwallStart:" + Days(-100), "TapjoyOfferwallEnd:" + Days(1)});
    // The wall opened 100 days ago, so an account made 101 days ago is too old for it. The agency
    // in the last two cases adds a limit of its own: 29 days are fine, 31 are too many.
    const struct {
        double created;
        const char* agency;
        bool shown;
    } cases[] = {{-1, "", true}, {-101, "", false}, {-29, "smaad_int", true}, {-31, "smaad_int", false}};
    for (const auto& each : cases) {
        store->m_Customer->created = Days(each.created);
        store->m_Customer->agency = each.agency;
        EXPECT_EQ(IsTapjoyOfferwallCheck(), each.shown) << each.created << each.agency;
    }
}

TEST_F(DefinitionsTest, TheShopWaitsForNewPrices) {
    // The price lookup answers the same for whatever product it is asked about.
    const auto closed = [](int price) { return IsShopUpdateCheck(false, [=](const std::string&) { return price; }); };
    // A lock that starts tomorrow doesn't count yet, even though 100 isn't the awaited 120. Once
    // it has started, the shop stays closed until the lookup returns 120.
    store->SetRemoteParam({"ShopUpdateLockStartTime:" + Days(1), "ShopUpdateLockCheckPrice:120"});
    EXPECT_FALSE(closed(100));
    store->SetRemoteParam({"ShopUpdateLockStartTime:" + Days(-1), "ShopUpdateLockCheckPrice:120"});
    EXPECT_TRUE(closed(100));
    EXPECT_FALSE(closed(120));
}

}  // namespace
}  // namespace zel
