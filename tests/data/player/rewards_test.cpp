/*
 * Rewards, action points and campaigns are applied to the player of a real store, and the
 * resulting balances, return codes and lists are checked. Give sends a reward through
 * ApplyIncentive, where 0 means success and a negative number a refusal. Much of the behaviour
 * hangs on the server's clock, so the tests move it and ask again: points refill, bonuses fall
 * due, and campaigns pop up or end. The player pointer and the store refer to the same data, so a
 * change made through one is seen through the other.
 */
#include <gmock/gmock.h>

#include "data/defs/enemy_id.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "store_test.h"

namespace zel {
namespace {

using testing::ElementsAre;

// The default dates lie around the clock of these tests, so a campaign is running unless an
// earlier end is given.
Ptr<EntityCampaign> Campaign(CAMPAIGN_KIND kind, const char* code, int num, const char* end = "2027/01/01 00:00:00") {
    const auto made = Make<EntityCampaign>();
    made->kind = kind;
    made->code = code;
    made->num = num;
    made->start_date = *DateTime::Parse("2026/12/01 00:00:00");
    made->end_date = *DateTime::Parse(end);
    return made;
}

class RewardsTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->InitUserGameDataSetting();
        // Taken only after the settings are initialised, so that the tests hold the data the store
        // goes on using.
        player = store->m_UserGameData;
    }
    int Give(INCENTIVE_KIND kind, int data, int count, int lv = 0, int grow = 0) {
        return player->ApplyIncentive({kind, data, count, "", lv, grow}, "test");
    }
    // The gauge stores the time at which it will be full, not a count of minutes. A time already
    // past gives 0, and parts of a minute are cut off.
    int MinutesLeft() const {
        const double left = player->m_Status.m_APHealEndTime.SecondsSince(Sys::App()->GetExternalDateTime());
        return static_cast<int>(std::max(left, 0.0) / 60);
    }

    Ptr<UserGameData> player;
};

// The gauge fills to 10 by itself, one point every 20 minutes: 7 points leave 60 minutes, 5 leave
// 100. Adding may go beyond that, up to 20, or further when valid_over is set. A gauge already at
// 45 is not cut back by an ordinary gift, and spending 99 stops at 0.
TEST_F(RewardsTest, PointsAreSpentAndComeBack) {
    const struct {
        int sub, add;
        bool valid_over;
        int points, minutes;
    } steps[] = {{3, 0, false, 7, 60},   {2, 0, false, 5, 100}, {0, 4, false, 9, 20}, {0, 5, false, 14, 0},
                 {0, 25, false, 20, 0},  {0, 25, true, 45, 0},  {0, 1, false, 45, 0}, {38, 0, false, 7, 60},
                 {99, 0, false, 0, 200}, {0, 10, false, 10, 0}};
    for (const auto& step : steps) {
        if (step.sub) player->SubAp(step.sub);
        if (step.add) player->AddAp(step.add, step.valid_over);
        EXPECT_EQ(player->GetAp(), step.points) << step.sub << " " << step.add;
        EXPECT_EQ(MinutesLeft(), step.minutes) << step.sub << " " << step.add;
    }
    player->AddBp(7);
    EXPECT_EQ(player->GetBp(), 10);
    player->SubAp(4);
    // Of the four points spent one has come back by now, so 6 has become 7.
    Sys::App()->SetExternalDateTime("2026/12/22 10:20:01");
    EXPECT_EQ(player->GetAp(), 7);
}

TEST_F(RewardsTest, DamagedGiftsDamageNothingElse) {
    constexpr int kHuge = std::numeric_limits<int>::max(), kGun = 3001, kCat = 4001, kSoup = 1005;
    UserInventoryData& bag = player->m_Inventory;
    // The second round adds the largest int to a balance that is already full, where a plain sum
    // would overflow. The counter also serves as the data argument, so gems are given in two ways,
    // and the total of both stays at the limit.
    for (int i = 0; i < 2; ++i) {
        for (const INCENTIVE_KIND kind : {INCENTIVE_KIND::GOLD, INCENTIVE_KIND::GEM})
            EXPECT_EQ(Give(kind, i, kHuge), 0);
        EXPECT_EQ(Give(INCENTIVE_KIND::ITEM, kSoup, kHuge), 0);
    }
    for (const int amount :
         {player->m_GoldData.GetAmount(), player->m_GemData.GetAmount(), bag._material->GetAmount(kSoup)})
        EXPECT_EQ(amount, 2'000'000'000);
    // Guns and cats are refused as a whole at such a count, and none of them may be left behind in
    // the bag.
    for (const int each : {kGun, kCat}) EXPECT_LT(Give(INCENTIVE_KIND::ITEM, each, kHuge), 0);
    EXPECT_EQ(bag._arms->Count() + bag._camp_cat->GetCount(), 0);
}

TEST_F(RewardsTest, PointsStayWhereverTheClockIsSetTo) {
    const auto go = [&](const char* zone) {
        // The C library reads TZ again only on tzset. The sign is reversed in these names: JST-9
        // is nine hours ahead of UTC, EST5 five behind.
        setenv("TZ", zone, 1);
        tzset();
        Sys::App()->SetExternalDateTime(DateTime::LocalNow().Text("yyyy/MM/dd HH:mm:ss"));
        // Shifts the gauge along with the clock. Otherwise the step from CET-1 to CEST-2 would
        // pass for an hour of waiting, worth three points, and the step back to JST-9 would fill
        // the gauge.
        player->m_Status.FollowClock();
    };
    go("JST-9");
    player->SubAp(5);
    for (const char* zone : {"CET-1", "CEST-2", "EST5", "JST-9"}) {
        go(zone);
        EXPECT_EQ(player->GetAp(), 5) << zone;
    }
    // The variable belongs to the whole process, so it is removed for the tests that follow.
    unsetenv("TZ");
    tzset();
}

TEST_F(RewardsTest, NoClockEmptiesTheGauge) {
    // Spent while the clock was ahead, or in another part of the world, and set right again.
    for (const char* wrong :
         {"2027/12/22 10:00:00", "2026/12/23 00:00:00", "2026/12/22 11:00:00", "2025/12/22 10:00:00"}) {
        player->m_Status.Reset();
        Sys::App()->SetExternalDateTime(wrong);
        player->SubAp(5);
        Sys::App()->SetExternalDateTime("2026/12/22 10:00:00");
        player->AddAp(1, false);  // nothing has followed the clock yet
        player->SubAp(1);
        const int points = player->GetAp();
        EXPECT_GE(points, 5) << wrong;
        EXPECT_LE(points, player->m_Status.GetMaxAp()) << wrong;
        // Adding and taking one point must cancel out, or repeated use would slowly gain or lose
        // points.
        player->AddAp(1, false);
        player->SubAp(1);
        EXPECT_EQ(player->GetAp(), points) << wrong;
        // A whole gauge takes 10 times 20 minutes, so 200 minutes and a second after 10:00 it must
        // be full from any starting value.
        Sys::App()->SetExternalDateTime("2026/12/22 13:20:01");
        EXPECT_EQ(player->GetAp(), player->m_Status.GetMaxAp()) << wrong;
    }
}

TEST_F(RewardsTest, EveryKindOfRewardReachesThePlayer) {
    constexpr int kGun = 3101;
    const int gems = player->m_Status.m_Gem;
    // Gems with data 1 count as paid: they go into m_Pay and the achievement record as well as
    // into the total in m_Status.
    EXPECT_EQ(Give(INCENTIVE_KIND::GEM, 1, 10), 0);
    EXPECT_EQ(player->m_Status.m_Gem, gems + 10);
    EXPECT_EQ(player->m_GemData.m_Pay, 10);
    EXPECT_EQ(player->m_AcvRecord.GetValue(ACV_KIND::GET_PAYGEM), 10);
    EXPECT_EQ(Give(INCENTIVE_KIND::AGENT, 2, 1, 5), 0);
    EXPECT_EQ(player->m_AgentUnlockData.GetLv(AGENT_ID{2}), 5);
    EXPECT_EQ(player->m_AcvRecord.GetAgentNum(), 2);
    EXPECT_EQ(Give(INCENTIVE_KIND::AGENT, 5000, 1), -1);

    ArmsInventoryList& arms = *player->m_Inventory._arms;
    EXPECT_EQ(Give(INCENTIVE_KIND::ITEM, kGun, 2, 3, 1), 0);
    EXPECT_EQ(arms.GetLast()->_lv, 3);
    EXPECT_EQ(arms.GetLast()->_grow, 1);
    // Room is left for exactly two, and three are given. The answer is -2 and the count does not
    // move, so a gift that does not fit is not split. An unknown item or agent gives -1 instead.
    arms._max_count = arms.Count() + 2;
    EXPECT_EQ(Give(INCENTIVE_KIND::ITEM, kGun, 3), -2);
    EXPECT_EQ(arms.Count(), arms._max_count - 2);
    EXPECT_EQ(Give(INCENTIVE_KIND::ITEM, 999999, 1), -1);  // not a success
    EXPECT_EQ(Give(INCENTIVE_KIND::ITEM, 7100, 4), 0);
    EXPECT_EQ(player->m_Inventory._material->GetAmount(7100), 4);
    // The record follows the guns in the bag only when this is called; the best one was given at
    // level 3.
    player->UpdateMaxArmsLevel();
    EXPECT_EQ(player->m_AcvRecord.GetValue(ACV_KIND::MAX_LEVEL_GUN), 3);
}

TEST_F(RewardsTest, TheLoginBonusComesOncePerHourAndGameDay) {
    EXPECT_FALSE(player->CheckLoginBonus());
    // No bonus is due offline. At 10:59 the one already applied still blocks the next, and at
    // 11:05 it is due again within the same game day.
    store->m_IsOnline = true;
    EXPECT_TRUE(player->CheckLoginBonus());
    player->ApplyLoginBonus(0);
    EXPECT_EQ(player->m_Status.m_LoginPeriod, 1);
    Sys::App()->SetExternalDateTime("2026/12/22 10:59:00");
    EXPECT_FALSE(player->CheckLoginBonus());
    Sys::App()->SetExternalDateTime("2026/12/22 11:05:00");
    EXPECT_TRUE(player->CheckLoginBonus());
}

TEST_F(RewardsTest, EnemiesEnterTheBookOnce) {
    // JACK_AFTER is entered as JACK, which makes the first two equal, and only one of them is
    // kept. The third differs in its last number and gets an entry of its own.
    player->UpdateEnemyBookData({{ENEMY_ID::JACK_AFTER, 0, 1}, {ENEMY_ID::JACK, 0, 1}, {ENEMY_ID::JACK, 0, 2}});
    EXPECT_THAT(player->m_HistoryData.m_EnemyBookData,
                ElementsAre(EnemyBookData{ENEMY_ID::JACK, 0, 1}, EnemyBookData{ENEMY_ID::JACK, 0, 2}));
}

TEST_F(RewardsTest, CampaignsAreFoundByKindAndCode) {
    store->SetCampaign({Campaign(CAMPAIGN_KIND::PICKUP_GACHA, "pickup_gacha", 3, "2026/12/02 00:00:00"),
                        Campaign(CAMPAIGN_KIND::PICKUP_GACHA, "pickup_gacha", 4),
                        Campaign(CAMPAIGN_KIND::FREE_0, "free", 0), Campaign(CAMPAIGN_KIND::SHOP_SALE, "growth_red", 0),
                        Campaign(CAMPAIGN_KIND::ITEM_EXCHANGE, "exchange_select_agent", 2)});
    EXPECT_EQ(store->m_Campaign.Count(), 3);
    // The first pickup ended on 2 December, so the search passes it over, even when its number 3
    // is asked for. It is still stored, as the full list with false returns both.
    EXPECT_EQ(store->GetCampaignFirst(CAMPAIGN_KIND::PICKUP_GACHA)->num, 4);
    EXPECT_EQ(store->GetCampaignFirst(CAMPAIGN_KIND::PICKUP_GACHA, "", 3), nullptr);
    EXPECT_EQ(store->getCampaignDataAll(CAMPAIGN_KIND::PICKUP_GACHA, false).Count(), 2);

    MaterialInventoryList& materials = *player->m_Inventory._material;
    materials.AddItem(7301, 5);
    // The first check takes away the item 7301 that the player holds. The second leaves newly
    // added ones alone, so the removal happens once and not at every check.
    store->CheckCampaign();
    EXPECT_EQ(materials.GetAmount(7301), 0);
    materials.AddItem(7301, 5);
    store->CheckCampaign();
    EXPECT_EQ(materials.GetAmount(7301), 5);
}

TEST_F(RewardsTest, FilesOfACampaignLieByItsNumberOrWhereTheyAreShared) {
    store->m_ResourceVersion = "9";
    // Number 0 adds no folder, and a leading slash leaves the campaign's folder out altogether.
    // The version is joined with "?", or with "&" when the file name already has a query.
    const struct {
        int number;
        const char *file, *path;
    } cases[] = {{0, "a.png", "campaign/fair/a.png?9"},
                 {2, "a.png", "campaign/fair/2/a.png?9"},
                 {2, "/pv/a.json", "pv/a.json?9"},
                 {0, "a.png?half", "campaign/fair/a.png?half&9"}};
    for (const auto& each : cases)
        EXPECT_EQ(CampaignPath(*Campaign(CAMPAIGN_KIND::ANNOUNCE, "fair", each.number), each.file), each.path);
}

TEST_F(RewardsTest, CampaignsPopUpOnceADayUntilTheyAreHidden) {
    store->m_ResourceVersion = "9";
    const Ptr<EntityCampaign> news = Campaign(CAMPAIGN_KIND::ANNOUNCE, "announce", 2);
    news->pop_flg = true;
    news->pop_file = "a.png";
    const Ptr<EntityCampaign> pack = Campaign(CAMPAIGN_KIND::LIMITED_SHOP_SALE, "starter_pack", 0);
    pack->pop_flg = true;
    store->SetCampaign({news, pack});
    // The pack carries the pop-up flag too, but it has been bought once, and only the news is
    // listed.
    store->SetLimitedBuy("starter_pack", 1);
    store->m_Customer = Make<EntityCustomer>();  // whose tutorial ended long ago

    List<EntityCampaignEvent> list = store->GetHomePopList();
    ASSERT_EQ(list.Count(), 1);
    EXPECT_EQ(list[0].popUrl, "campaign/announce/2/a.png?9");
    EXPECT_TRUE(store->CheckHomePop());
    store->watchedHomePop(list[0], false);
    EXPECT_FALSE(store->CheckHomePop());
    // Once watched, it stays away until the game day turns at 05:00, so a minute before that there
    // is still nothing to show.
    Sys::App()->SetExternalDateTime("2026/12/23 04:59:00");
    EXPECT_FALSE(store->CheckHomePop());
    Sys::App()->SetExternalDateTime("2026/12/23 05:00:00");
    EXPECT_TRUE(store->CheckHomePop());
    store->NotDisplayedHomePop(list[0]);
    EXPECT_TRUE(store->GetHomePopList().empty());
    // Hiding holds for one start date only. The store shares this object, so moving its start by a
    // day makes it count as a new campaign and it is listed again.
    news->start_date = news->start_date.AddDays(1);
    EXPECT_EQ(store->GetHomePopList().Count(), 1);
}

TEST_F(RewardsTest, MaintenanceIsAnnouncedOnceInTheHourBefore) {
    const auto mainte = store->m_NextMainteInfo = Make<EntityNextMainte>();
    mainte->start_date = *DateTime::Parse("2026/12/22 10:59:00");
    // The start is less than an hour away, but nothing is announced offline, and this call does
    // not use the announcement up: the first one online still returns true, and the one after it
    // false.
    EXPECT_FALSE(store->CheckServerManage({}));
    store->m_IsOnline = true;
    EXPECT_TRUE(store->CheckServerManage({}));
    EXPECT_FALSE(store->CheckServerManage({}));
}

}  // namespace
}  // namespace zel
