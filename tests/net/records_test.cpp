// What is on offer now, and for how long.
#include <gmock/gmock.h>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "state_test.h"

namespace zel {

// Builds records by hand, turns the server's clock and checks what the records say of themselves:
// whether they are open, how long they still run, which banner they show and where they stand in a
// list. The answers come from the record's own fields together with the state and the clock, so
// all of these must be set before a record is asked. Several cases sit right on a limit or one
// second past it.
FIELDS(FakeState)

namespace {

DateTime At(const char* text) { return *DateTime::Parse(text); }

class RecordsTest : public StateTest {
  protected:
    void Now(const char* time) { Sys::App()->SetExternalDateTime(time); }
};

// Which end counts depends on kind and code. With the tutorial ended at 0:00 on 10 June,
// first_limited_gacha_1 closes three days later, so at 22:00 on the 12th two hours are left;
// release_pack_4 closes after seven days. The old player's case is open in 2019, long before
// start_date, so the campaign's own start doesn't count there. The labels for 24 and 26 hours have
// no minutes.
TEST_F(RecordsTest, CampaignsRunByTheirKind) {
    state->m_IsOnline = true;
    state->m_Customer = Make<EntityCustomer>();
    state->m_ActiveComeback = Make<EntityComeback>();
    state->m_ActiveComeback->start_date = At("2026/06/10 00:00:00");
    // Opens the comeback sale but not the gacha. Both still tell 24 hours, since the label doesn't
    // depend on the campaign being valid.
    state->m_ActiveComeback->limited_sale_open = 1;

    constexpr const char *kNew = "2026/01/01 00:00:00", *kOld = "2019/04/12 23:59:59";
    constexpr auto FIRST = CAMPAIGN_KIND::FIRST_SALE, ENTRY = CAMPAIGN_KIND::ENTRY_SALE;
    // The campaign runs from 1 to 30 June; new players ended the tutorial on the 10th, old ones at once.
    const struct {
        CAMPAIGN_KIND kind;
        const char *code, *created, *now;
        bool valid;
        // No value means no label at all, while an end that is reached exactly still reads as 0
        // seconds.
        std::optional<std::string> left;
    } cases[] = {
        {CAMPAIGN_KIND::PICKUP_GACHA, "", kNew, "2026/06/30 00:00:00", true, "あと0秒"},
        {CAMPAIGN_KIND::PICKUP_GACHA, "", kNew, "2026/06/30 00:00:01", false, std::nullopt},
        {FIRST, "first_limited_gacha_1", kNew, "2026/06/12 22:00:00", true, "あと2時間0分"},
        {FIRST, "first_limited_gacha_1", kNew, "2026/06/13 00:00:01", false, std::nullopt},
        {FIRST, "first_limited_gacha_2", kNew, "2026/06/12 12:00:00", true, "あと12時間0分"},
        {FIRST, "first_limited_gacha_5", kNew, "2026/06/28 22:00:00", true, "あと26時間"},
        {FIRST, "first_limited_gacha_1", kOld, "2019/04/22 11:55:00", true, "あと5分0秒"},
        {ENTRY, "release_pack_4", kNew, "2026/06/16 23:59:30", true, "あと30秒"},
        {ENTRY, "release_pack_5", kNew, "2026/06/12 00:00:01", false, std::nullopt},
        {CAMPAIGN_KIND::COMEBACK_SALE, "", kNew, "2026/06/12 00:00:00", true, "あと24時間"},
        {CAMPAIGN_KIND::COMEBACK_GACHA, "", kNew, "2026/06/12 00:00:00", false, "あと24時間"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(fmt::format("{} {}", each.code, each.now));
        EntityCampaign campaign;
        campaign.kind = each.kind;
        campaign.code = each.code;
        campaign.start_date = At("2026/06/01 00:00:00");
        campaign.end_date = At("2026/06/30 00:00:00");
        // Compares addresses, not text, which works because the case holds the very pointer kOld.
        state->m_Customer->tutorial_end = At(each.created == kOld ? kOld : "2026/06/10 00:00:00");
        state->m_Customer->created = each.created;
        Now(each.now);
        EXPECT_EQ(campaign.IsValidDate(), each.valid);
        EXPECT_EQ(campaign.GetDiffTimeLabel("あと"), each.left);
    }
}

// Start and end both belong to the event: at 0:00:00 on the 6th it still runs, and a second later
// it is in its result time, which stops at result_date. In standby and result the place is 100,000
// plus the event's id, here 100,007; otherwise it is sort.
TEST_F(RecordsTest, EventsTellTheirStateAndTheirPlaceInTheList) {
    EntityEventQuest event;
    event.event_id = 7;
    event.ex_tower_kind = EX_TOWER_KIND::POINT;
    event.sort = 3;
    event.standby_date = At("2026/06/01 00:00:00");
    event.start_date = At("2026/06/02 00:00:00");
    event.half_date = At("2026/06/04 00:00:00");
    event.end_date = At("2026/06/06 00:00:00");
    event.result_date = At("2026/06/07 00:00:00");
    const struct {
        const char *now, *states;
        int place;
    } cases[] = {
        {"2026/05/31 00:00:00", "", 3},
        {"2026/06/01 00:00:00", "standby", 100'007},
        {"2026/06/02 00:00:00", "valid", 3},
        {"2026/06/06 00:00:00", "valid half", 3},
        {"2026/06/06 00:00:01", "result", 100'007},
        {"2026/06/07 00:00:00", "", 3},
    };
    for (const auto& each : cases) {
        Now(each.now);
        std::string states;
        if (event.IsStandby()) states += "standby";
        if (event.IsValidDate()) states += "valid";
        if (event.IsValidHalf()) states += " half";
        if (event.IsResult()) states += "result";
        EXPECT_EQ(states, each.states) << each.now;
        // A copy is asked, so whatever GetSortNum may keep in the record can't reach the next
        // case.
        EXPECT_EQ(EntityEventQuest(event).GetSortNum(), each.place) << each.now;
    }
}

TEST_F(RecordsTest, AnEventIsCompleteWithTheOneThatItPromises) {
    state->m_QuestEventArea = {{7, {71, 72}}, {8, {81}}};
    // Area 72 of event 7 promises event 8, so area 81 must be cleared as well before event 7 is
    // complete.
    state->promised = {{72, 8}};
    state->m_EventQuest[8] = Make<EntityEventQuest>();
    state->m_EventQuest[8]->sub_event_flg = true;
    EntityEventQuest event;
    event.event_id = 7;
    event.ex_tower_kind = EX_TOWER_KIND::CHARA;
    event.ex_tower_tab = EX_TOWER_TAB::EVENT_RE;
    state->cleared = {71, 72};
    EXPECT_FALSE(EntityEventQuest(event).IsComplete(7));
    state->cleared.push_back(81);
    EXPECT_TRUE(EntityEventQuest(event).IsComplete(7));
    // Event 9 has no areas, and having nothing left to clear doesn't make it complete.
    EXPECT_FALSE(EntityEventQuest(event).IsComplete(9));
    EXPECT_EQ(event.GetSortNum(), 10'000'000);
    EXPECT_EQ(event.GetSortNum(), 10'000'000);  // not once more
}

TEST_F(RecordsTest, WeeklyTowersShowWhatIsOpenToday) {
    Now("2026/06/07 12:00:00");  // a Sunday
    state->towerTypes = {{5, {AGENT_TYPE::DEFENSE, AGENT_TYPE::ATTACK, AGENT_TYPE::TECHNICAL, AGENT_TYPE::SPECIAL}}};
    state->m_QuestEventArea = {{5, {1, 2, 3, 4}}};
    const struct {
        EX_TOWER_KIND kind;
        List<int> open;
        const char* banner;
        int place;
    } cases[] = {
        {EX_TOWER_KIND::EXP, {2}, "banner_big_red.png", 0},
        {EX_TOWER_KIND::EXP, {1, 2, 3}, "banner_big_yellow.png", 0},
        {EX_TOWER_KIND::EXP, {1, 2, 3, 4}, "banner_big_all.png", 0},
        {EX_TOWER_KIND::EXP, {9}, "banner_big_nothing.png", 2'000'005},
        {EX_TOWER_KIND::GOLD, {1}, "banner_big.png", 0},
        {EX_TOWER_KIND::GOLD, {2}, "banner_big_nothing.png", 0},
    };
    for (const auto& each : cases) {
        // Key 0 is Sunday. A new record for each case keeps out the areas of the one before.
        state->m_EventWeeklyTower[0] = Make<EntityWeeklyTower>();
        // GOLD goes by this list, too: area 1 gives the plain banner, area 2 the one for nothing.
        // With nothing open EXP moves to 2,000,000 plus the event's id, while GOLD stays at 0.
        state->m_EventWeeklyTower[0]->exp_area_ids = each.open;
        EntityEventQuest event;
        event.event_id = 5;
        event.ex_tower_kind = each.kind;
        EXPECT_EQ(event.BigBanner(), each.banner);
        EXPECT_EQ(event.GetSortNum(), each.place);
    }
}

}  // namespace
}  // namespace zel
