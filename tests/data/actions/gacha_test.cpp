// What gachas promise, and what they take and give.
#include "data/actions/gacha.h"

#include <gmock/gmock.h>

#include "../player/store_test.h"
#include "data/actions/gacha_offers.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_gacha.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"

namespace zel {
namespace {

// Tests either call Draw, which runs a bare lottery on the counters kept here, or Perform, which
// charges the player and fills the inventory. Tests of the second kind compare what the player
// holds before and after.
class GachaTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->InitUserGameDataSetting();
        player = store->m_UserGameData;
        // The false marks these gems as not paid for. The daily draw is refused later on just that
        // ground, however many there are.
        player->AddGem(100'000, false);
    }
    static const GachaBoxParam& Box(int id) { return *NimbrelDef::GetGacha(id); }
    static int Rarity(int item) { return ItemDef::GetItem(item)->_rare; }
    // Draws without a player.
    std::vector<int> Draw(GachaBoxParam box, int count, GachaLottery::Terms terms = {}) {
        // The count given here replaces the one in terms, so callers fill in only the other terms.
        terms.count = count;
        GachaLottery lottery(
            box, nullptr, terms, [this](AGENT_ID) { return someone_lacks; }, promises);
        std::vector<int> items;
        // Next changes both counters through the references it gets, so they carry over from one
        // Draw to the next until a test sets them back. Lots() ends the loop, since a single draw
        // of a box can hold several items.
        for (int i = 0; i < lottery.Lots(); ++i) items.push_back(lottery.Next({since_rare, since_agent}));
        return items;
    }

    Ptr<UserGameData> player;
    // kFinished switches the promise of a new agent off, so only tests that set since_agent to a
    // number meet it.
    int since_rare = 0, since_agent = GachaHistory::kFinished;
    // The lottery asks for someone_lacks through a callback, so it sees the value of the moment,
    // whereas promises is handed over when the lottery is made.
    bool someone_lacks = true, promises = true;
};

TEST_F(GachaTest, AMillionDrawsFollowTheRatesThatAreShown) {
    GachaBoxParam box = Box(1);
    // Guaranteed places would push the counts away from the plain rates. Box returns a reference
    // into the shared table, which is why the box was copied before this change.
    box._fix_rares.clear();
    std::map<int, int> counts;
    constexpr int kDraws = 1'000'000;
    GachaLottery lottery(
        box, nullptr, {.count = kDraws}, [](AGENT_ID) { return false; }, false);
    for (int i = 0; i < kDraws; ++i) {
        since_rare = 0;  // the promise of something better has a test of its own
        ++counts[lottery.Next({since_rare, since_agent})];
    }
    double sum = 0;
    for (const GachaLottery::Rate& rate : GachaLottery::Rates(box)) {
        const double expected = kDraws * static_cast<double>(rate.percent) / 100;
        // The square root of the expected count is roughly one standard deviation, so six of them
        // make a chance failure very rare. A rate of 1% expects 10,000 hits and allows 601 either
        // way; the added 1 keeps some room for tiny rates.
        EXPECT_NEAR(counts[rate.item_id], expected, 6 * std::sqrt(expected) + 1) << rate.item_id;
        sum += static_cast<double>(rate.percent);
    }
    // Since each listed item also matches its count, a sum of 100 leaves next to no room for items
    // that are drawn but not listed.
    EXPECT_NEAR(sum, 100, 0.01);
}

// Prizes have a chance of their own, whatever else lies in the box.
TEST_F(GachaTest, PrizesAreToldAsTheyAreDrawn) {
    int fairs = 0;
    for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs)
        for (const PickupGachaParam& fair : Params::Gacha()->PickupGachas) {
            // A box belongs to a fair when both carry the same type number; fairs without stock
            // mode promise no separate chance and are passed over.
            if (!fair._stock_mode || box._gacha_type != GACHA_TYPE::PICKUP_GACHA || box._type_num != fair._type_num)
                continue;
            float prizes = 0, all = 0;
            for (const GachaLottery::Rate& rate : GachaLottery::Rates(box)) {
                all += rate.percent;
                if (rate.is_pickup) prizes += rate.percent;
            }
            // The base rate is kept in thousandths of a percent, so 3000 would mean 3%.
            EXPECT_NEAR(prizes, static_cast<float>(fair._stock_base_rate) / 1000, 0.001f) << box._gacha_id;
            EXPECT_NEAR(all, 100, 0.01f) << box._gacha_id;
            ++fairs;
        }
    // If no box matched a fair, the loops above would check nothing and still pass.
    EXPECT_GT(fairs, 0);
}

TEST_F(GachaTest, PromisesAreKept) {
    using FIX = GACHA_FIX_TYPE;
    const auto lowest = [](const std::vector<int>& items) {
        // 9 lies above the highest rarity expected here, which is 5, so the first item already
        // lowers it.
        int rarity = 9;
        for (const int item : items) rarity = std::min(rarity, Rarity(item));
        return rarity;
    };
    // Rarity 3 stands for S, 4 for SS and 5 for SSS. The kinds ending in OVER set only a lower
    // bound, so FIX_S_OVER allows 3 to 5, while FIX_SS without a ticket gives exactly 4.
    const struct {
        FIX fix;
        int ticket, at_least, at_most;
    } kCases[] = {{FIX::FIX_S_OVER, 7002, 3, 5}, {FIX::FIX_SS_OVER, 7003, 4, 5}, {FIX::FIX_SSS, 7004, 5, 5},
                  {FIX::FIX_S_OVER, 0, 3, 5},    {FIX::FIX_SS, 0, 4, 4},         {FIX::NORMAL, 0, 2, 5}};
    for (const auto& each : kCases) {
        const std::vector<int> items = Draw(Box(1), 200, {.fix = each.fix, .ticket_id = each.ticket});
        EXPECT_GE(lowest(items), each.at_least) << each.ticket;
        for (const int item : items) EXPECT_LE(Rarity(item), each.at_most) << each.ticket;
    }
    // Ten at once hold one that is better than usual.
    for (int i = 0; i < 50; ++i) {
        // The counter of plain draws is set back each time, so that the 3 comes from the box's own
        // guarantee and not from the promise tested next.
        since_rare = 0;
        EXPECT_GE(Rarity(Draw(Box(2), 1)[0]), 3);
    }
    // After so many plain ones something better comes.
    since_rare = Params::Gacha()->GachaBoxRarityLimit;
    // With the counter already at the limit, the very next draw has rarity 3, no more and no less,
    // and starts the count again.
    EXPECT_EQ(Rarity(Draw(Box(1), 1)[0]), 3);
    EXPECT_EQ(since_rare, 0);
    // Whoever had to wait long gets a new agent, and that ends the promise, also when nobody is left to come.
    for (const bool lacks : {true, false}) {
        someone_lacks = lacks;
        // Both counters are set in each round, because the draw before has changed them; with
        // since_rare at 0 the other promise can't step in.
        since_agent = 21;
        since_rare = 0;
        const int item = Draw(Box(1), 1)[0];
        EXPECT_TRUE(!lacks || AgentDef::GetOpenedAgent(item) != AGENT_ID{});  // without the promise it is luck
        EXPECT_EQ(since_agent, GachaHistory::kFinished);
    }
    // A box of cats brings nobody, and leaves the promise to the next one.
    const GachaBoxParam& cats =
        *std::ranges::find(Params::Gacha()->GachaBoxs, GACHA_TYPE::PICKUP_GACHA_CAMP_CAT, &GachaBoxParam::_gacha_type);
    since_agent = 21;
    Draw(cats, 1);
    // The number neither grows nor ends, so a later box still owes the agent.
    EXPECT_EQ(since_agent, 21);
    // The chosen agent comes.
    GachaBoxParam chosen = Box(1);
    // The only guaranteed place now asks for the agent named in the terms.
    chosen._fix_rares = {FIX::SELECT_CHAR};
    // A high count of plain draws must not put a merely better item in the chosen agent's place.
    since_rare = 99;
    EXPECT_EQ(AgentDef::GetOpenedAgent(Draw(chosen, 1, {.select_char = AGENT_ID{7}})[0]), AGENT_ID{7});
}

TEST_F(GachaTest, ADrawIsPaidOnceAndBringsWhatItShows) {
    const int gems = player->m_GemData.GetAmount(), arms = player->m_Inventory._arms->Count();
    const GachaDraw ten{.box = &Box(2)};
    const auto drawn = Perform(ten);
    ASSERT_TRUE(drawn) << drawn.refused.Why();
    EXPECT_EQ(drawn->items.Count(), 10);
    EXPECT_EQ(player->m_GemData.GetAmount(), gems - Box(2)._price);
    // New agents bring three things of their own.
    EXPECT_EQ(player->m_Inventory._arms->Count(), arms + 10 + 3 * drawn->agents.Count());
    for (const AGENT_ID agent : drawn->agents) EXPECT_FALSE(player->m_AgentUnlockData.GetParam(agent)->IsLock());
    // Each of the ten items brings one gold piece along.
    EXPECT_EQ(player->m_Inventory._material->GetAmount(7300), 10);

    player->m_Inventory._material->AddItem(7005, 1);
    const GachaDraw ticket{.box = &Box(2), .kind = GachaDraw::Kind::Ticket, .ticket_id = 7005};
    EXPECT_EQ(Perform(ticket)->items.Count(), 10);
    // One ticket pays for the whole box, so the gems stay where the first draw left them.
    EXPECT_EQ(player->m_GemData.GetAmount(), gems - Box(2)._price);
    EXPECT_EQ(TicketsOf(*player, 7005), 0);

    const auto why = [&](const GachaDraw& draw) { return draw.Check(*player).Why(); };
    // The draw before used up the only ticket, so the same draw is now refused.
    EXPECT_EQ(why(ticket), "チケットが足りません");
    EXPECT_EQ(why({.box = &Box(2), .kind = GachaDraw::Kind::Daily}), "有償ジェムが不足しています");
    player->SubGem(player->m_GemData.GetAmount(), false);
    EXPECT_EQ(why(ten), "ジェムが不足しています");
    // Gems are filled up again so that the lack of room is the only reason left to refuse.
    player->AddGem(10'000, false);
    // The box brings ten items, so nine free places must refuse it and the tenth opened below must
    // let it through.
    player->m_Inventory._arms->_max_count = player->m_Inventory._arms->Count() + 9;
    EXPECT_FALSE(why(ten).empty()) << "there is room for nine";
    player->m_Inventory._arms->_max_count += 1;
    EXPECT_TRUE(why(ten).empty());
}

TEST_F(GachaTest, WhoMayDrawAgainPaysForWhatTheyKeep) {
    GachaDraw draw{.box = &Box(2)};
    const int gems = player->m_GemData.GetAmount(), arms = player->m_Inventory._arms->Count();
    for (int i = 0; i < 3; ++i) {
        // Cast draws the lots and Foretell shows what they would bring; both leave the player
        // untouched, so this can be repeated freely. Each round replaces the lots of the round
        // before.
        draw.kept = draw.Cast(*player);
        const GachaDrawn seen = draw.Foretell(*player, *draw.kept);
        EXPECT_EQ(seen.items.Count(), 10);
        EXPECT_EQ(player->m_GemData.GetAmount(), gems) << "nothing was kept yet";
        EXPECT_EQ(player->m_Inventory._arms->Count(), arms);
    }
    const auto drawn = Perform(draw);
    ASSERT_TRUE(drawn);
    EXPECT_EQ(player->m_GemData.GetAmount(), gems - Box(2)._price);
    // Perform hands out the lots last stored in kept instead of drawing new ones. Their order may
    // differ.
    EXPECT_THAT(drawn->items, testing::UnorderedElementsAreArray(draw.kept->items));
}

TEST_F(GachaTest, CatsAskForTicketsAndOldPointsBecomeGold) {
    // Exactly 450 gems remain. Three tickets use them all, so one costs 150 and four are out of
    // reach.
    player->SubGem(player->m_GemData.GetAmount() - 450, false);
    EXPECT_FALSE(Perform(BuyCatTickets{4}));
    EXPECT_TRUE(Perform(BuyCatTickets{3}));
    EXPECT_EQ(player->m_GemData.GetAmount(), 0);
    EXPECT_EQ(TicketsOf(*player, BuyCatTickets::kTicket), 3);

    // With no old points in the store there is nothing to change, and that is a refusal, not a
    // success with 0.
    EXPECT_FALSE(Perform(ChangeOldGachaPoints{}));
    for (const auto& [code, points, is_over] :
         {std::tuple("a", 40, true), std::tuple("b", 0, true), std::tuple("c", 25, true), std::tuple("d", 7, false)}) {
        const auto entry = Make<EntityGachaPoint>();
        entry->code = code;
        entry->point = points;
        entry->invalidated = is_over;
        store->m_GachaPoint[code] = entry;
    }
    // Only entries that are over count: 40 + 0 + 25 = 65. The 7 points of d are still valid.
    EXPECT_EQ(*Perform(ChangeOldGachaPoints{}), 65);
    EXPECT_EQ(player->m_Inventory._material->GetAmount(7300), 65);
    // The entry with 0 points is removed along with the other two, and only d stays.
    EXPECT_EQ(store->m_GachaPoint.Count(), 1);
}

// Whoever has enough for the box of ten gets the promise that comes with it.
TEST_F(GachaTest, TenTicketsOpenTheBoxOfTen) {
    constexpr int kSingle = 7001;
    // Each round of the loop adds one more ticket before it looks, so the 8 become 9, 10 and 11.
    player->m_Inventory._material->AddItem(kSingle, 8);
    for (const auto& [held, box, draws] : {std::tuple(9, 1, 9), {10, 2, 1}, {11, 2, 1}}) {
        player->m_Inventory._material->AddItem(kSingle, 1);
        // The last offer is the largest one. Nine tickets give nine draws of box 1, ten give one
        // draw of box 2, and with eleven it is still box 2 once.
        const GachaOffer most = TicketOffersOf(nullptr, ARMS_KIND::GUN).back();
        EXPECT_EQ(most.draw.box->_gacha_id, box) << held;
        EXPECT_EQ(most.draw.tickets, draws) << held;
    }
}

// What each kind of campaign sells after its boxes were drawn so often.
TEST_F(GachaTest, OffersFollowWhatWasDrawn) {
    using enum CAMPAIGN_KIND;
    struct Case {
        CAMPAIGN_KIND kind;
        const char* code;
        int num;
        std::map<int, int> counts;
        const char *label, *note;
        bool is_open;
    };
    // The counts are draws already made, by box id. The stairs start over after their third step,
    // while the second stepup_gacha closes after its fourth. Three draws use up box 212, so one
    // leaves two; box 221 allows five, so four leave one. Once its free draw is gone,
    // falling_stars stays open and only its note changes.
    const std::vector<Case> cases = {
        {STEPUP_GACHA, "stairs", 1, {}, "ガチャ", "現在STEP1／全3", true},
        {STEPUP_GACHA, "stairs", 1, {{201, 1}}, "ガチャ", "現在STEP2／全3", true},
        {STEPUP_GACHA, "stairs", 1, {{201, 1}, {202, 1}, {203, 1}}, "ガチャ", "現在STEP1／全3", true},
        {STEPUP_GACHA, "stepup_gacha", 2, {{205, 1}, {206, 1}}, "ガチャ", "現在STEP3／全4", true},
        {STEPUP_GACHA,
         "stepup_gacha",
         2,
         {{205, 1}, {206, 1}, {207, 1}, {208, 1}},
         "ガチャ",
         "すべてのSTEPを引きました",
         false},
        {LIMITED_GACHA, "limited_gacha", 2, {{212, 1}}, "10回ガチャ", "あと2回購入可能", true},
        {LIMITED_GACHA, "limited_gacha", 2, {{212, 3}}, "10回ガチャ", "購入済み", false},
        {LIMITED_GACHA, "redraw_gacha", 1, {{215, 1}}, "10回ガチャ", "本日の無料ガチャは終了しました", false},
        {FIRST_SALE, "first_limited_gacha_3", 0, {{221, 4}}, "10+1回ガチャ", "あと1回購入可能", true},
        {FIRST_SALE, "select_agent_gacha", 0, {}, "キャラを選んで11連ガチャ", "あと1回購入可能", true},
        {SSR_RATEUP_GACHA, "falling_stars", 1, {}, "1回ガチャ", "1日1回", true},
        {SSR_RATEUP_GACHA, "falling_stars", 1, {{54, 1}}, "1回ガチャ", "本日の無料ガチャは終了しました", true},
    };
    for (const Case& each : cases) {
        const auto campaign = Make<EntityCampaign>();
        campaign->kind = each.kind;
        campaign->code = each.code;
        campaign->num = each.num;
        // Without this, the draws of one case would still count in the next.
        store->m_GachaCount.Clear();
        for (const auto& [box, count] : each.counts) store->m_GachaCount[box] = count;
        const std::vector<GachaOffer> offers = OffersOf(campaign, ARMS_KIND::GUN);
        // The checks below read the first offer, so an empty list has to end the test here.
        ASSERT_FALSE(offers.empty()) << each.code;
        EXPECT_EQ(offers[0].label, each.label) << each.code;
        EXPECT_EQ(offers[0].note, each.note) << each.code;
        EXPECT_EQ(offers[0].is_open, each.is_open) << each.code;
    }
}

TEST_F(GachaTest, OffersForTheFirstDaysEndWhenAllAreUsedUp) {
    for (const char* code : {"first_limited_gacha_3", "select_agent_gacha"}) {
        const auto campaign = Make<EntityCampaign>();
        campaign->kind = CAMPAIGN_KIND::FIRST_SALE;
        campaign->code = code;
        // The dates span a century, so both campaigns are running while the test does.
        campaign->start_date = DateTime::From({2000, 1, 1});
        campaign->end_date = DateTime::From({2100, 1, 1});
        store->m_Campaign[code] = campaign;
    }
    const EntityCampaign& chosen = *store->m_Campaign.At("select_agent_gacha");
    store->m_GachaCount[OffersOf(store->m_Campaign.At("select_agent_gacha"), ARMS_KIND::GUN)[0].draw.box->_gacha_id] =
        1;
    EXPECT_FALSE(CloseFirstOffer(*player, chosen)) << "the other one is left";
    // Five is what this offer allows in all, as four draws leave one more.
    for (const int box : CountedBoxes(store->m_Campaign.At("first_limited_gacha_3"))) store->m_GachaCount[box] = 5;
    EXPECT_TRUE(CloseFirstOffer(*player, chosen));
    // The counts are still full, so it is the first closing, noted in the player's record, that
    // keeps this one from reporting again.
    EXPECT_FALSE(CloseFirstOffer(*player, chosen)) << "once";
}

TEST_F(GachaTest, TheFirstOneIsTheFirstWeaponAndComesOnce) {
    const auto drawn = Perform(FirstGachaDraw{});
    ASSERT_TRUE(drawn);
    EXPECT_EQ(drawn->items.Count(), 1);
    // An attack above zero shows that the weapon was put into the agent's hands and not merely
    // into the box.
    EXPECT_GT(player->m_AgentUnlockData.GetParam(AGENT_ID{1})->_equip.GetStatusParam()._attack, 0);
    EXPECT_FALSE(Perform(FirstGachaDraw{}));
}

}  // namespace
}  // namespace zel
