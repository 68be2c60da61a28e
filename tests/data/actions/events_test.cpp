// What events bring besides their stages.
#include <gmock/gmock.h>

#include "../player/store_test.h"
#include "data/actions/achievements.h"
#include "data/actions/login.h"
#include "data/actions/raids.h"
#include "data/actions/refining.h"
#include "data/actions/training.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/quest.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"

namespace zel {
namespace {

using testing::ElementsAre;

// Loads the bundled tables as well, since areas and stages are looked up in them. Tests reach the
// same player through CurrentPlayer().
class EventActions : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        store->InitUserGameDataSetting();
    }
};

TEST_F(EventActions, ExperienceIsUsedLevelByLevelAndNoneIsLost) {
    UserArmsUnlockData& arms = CurrentPlayer().m_ArmsUnlockData;
    const PourExperience pour{Training::Ooparts};
    // There is something to pour, so the refusal comes from the level at which they are still
    // locked.
    arms._ooparts_stock[2] = 10;
    EXPECT_FALSE(Perform(pour)) << "they are asleep";
    arms.SetUnlockOoparts(1);
    // If level 2 took 300 in all, this would be 301. The first pour stops at level 1, the second
    // at level 2, and the third puts in the 1 that is left without reaching a level.
    arms._ooparts_stock[2] = ArmsDef::GetOopartsNextLevelExp(2) + 1;
    for (const int level : {1, 2}) {
        const auto poured = Perform(pour);
        ASSERT_TRUE(poured);
        ASSERT_EQ(poured->Count(), 1);
        EXPECT_TRUE((*poured)[0].is_next_level);
        EXPECT_EQ(arms._ooparts_lv[2], level);
    }
    EXPECT_EQ(CurrentPlayer().m_AcvRecord.GetValue(ACV_KIND::OOPARTS_LEVEL_TECHNICAL), 2);
    const auto rest = Perform(pour);
    ASSERT_TRUE(rest);
    EXPECT_FALSE((*rest)[0].is_next_level);
    // The experience counts from the beginning and isn't set back at a level, so it has to equal
    // all that was in the stock.
    EXPECT_EQ(arms._ooparts_exp[2], ArmsDef::GetOopartsNextLevelExp(2) + 1);
    EXPECT_FALSE(Perform(pour)) << "nothing is left";

    // The stock is counted from 0 and sides from 1, so place 11 belongs to side 12.
    arms._camp_training_stock[11] = 1;  // of the twelfth camp
    const auto camp = Perform(PourExperience{Training::Camps});
    ASSERT_TRUE(camp);
    EXPECT_EQ((*camp)[0].before.side, 12);
}

TEST_F(EventActions, RefiningBeginsBelowTheLastFloorOfTheRunBefore) {
    // Beginnings lie 50 floors apart and must be below the floor reached: 50 doesn't open 50
    // itself, 100 opens 50, and 120 opens 100 too.
    EXPECT_THAT(FloorsToBeginAt(50), ElementsAre(1));
    EXPECT_THAT(FloorsToBeginAt(100), ElementsAre(1, 50));
    EXPECT_THAT(FloorsToBeginAt(120), ElementsAre(1, 50, 100));
}

// The floors below count as won, and bring what they would have brought.
TEST_F(EventActions, FloorsThatCountAsWonArePaid) {
    constexpr int kTower = 501;  // any area with stages
    QuestUnlockParam& progress = CurrentPlayer().m_QuestUnlockData.GetUnlockParam(kTower);
    // One floor is won already, so counting up to 3 pays for the second and the third, which makes
    // two.
    progress._stage_progress = 1;
    const int gems = CurrentPlayer().m_Status.m_Gem, gold = CurrentPlayer().m_Status.m_Gold;
    const auto paid = Perform(CatchUpFloors{kTower, 3});
    ASSERT_TRUE(paid);
    EXPECT_EQ(paid->Count(), 2);
    EXPECT_EQ(progress._stage_progress, 3);
    // A floor may pay in gems or in gold, so the two are added and just the sum has to grow.
    EXPECT_GT(CurrentPlayer().m_Status.m_Gem + CurrentPlayer().m_Status.m_Gold, gems + gold);
    EXPECT_FALSE(Perform(CatchUpFloors{kTower, 3})) << "once";
}

// Its first reward is due, though the stages of the new run wait anew.
TEST_F(EventActions, ABossThatFellBeforeANewRunIsPaidOnceAndOpensNothing) {
    constexpr int kArea = 30101, kThird = 3010103;
    const auto event = store->m_EventQuest[301] = Make<EntityEventQuest>();
    event->event_id = 301, event->event_re = 2;
    event->ex_tower_kind = EX_TOWER_KIND::BIG_BOSS;
    event->start_date = *DateTime::Parse("2026/12/21 05:00:00");
    event->end_date = *DateTime::Parse("2026/12/28 04:59:59");
    const auto old = Make<QuestUnlockParam>();
    // Run 1 has two stages won, and the boss is the third. The win has to go to this run, not to
    // the current run 2 and not to run 3, which stands later in the same list.
    old->_area_id = kArea, old->_re_num = 1, old->_stage_progress = 2;
    const auto ahead = Make<QuestUnlockParam>(*old);  // seen while the clock was wrong
    ahead->_re_num = 3;
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    quests._bk_areas = {old, ahead};
    const auto result = Make<EntityBigBossResult>();
    const auto boss = result->battle_data = Make<EntityBigBossData>();
    boss->event_id = 301, boss->stage_id = kThird, boss->status = 1, boss->is_owner = true;
    // 1800 seconds after 05:00:00 is 05:30:00, within the new run, yet the win is expected to
    // count for the run before.
    boss->end_date = event->start_date.AddSeconds(1800);
    // The same result is handed in twice. The first time brings the reward, and the second finds
    // the stage won and brings none.
    for (const std::size_t rewards : {1u, 0u}) {
        const auto taken = Perform(TakeBossResult{result});
        ASSERT_TRUE(taken);
        EXPECT_EQ(taken->rewards.size(), rewards);
        EXPECT_EQ(old->_stage_progress, 3);
        EXPECT_EQ(quests.GetUnlockParam(kArea)._stage_progress, 0);
    }
}

TEST_F(EventActions, EachDayAndWeekBringsNewOrdersOnce) {
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    const JsonResChunkCheckLogin answer;
    for (const bool is_new : {true, false}) {
        // Kept from before the login, to see whether the orders are replaced. The second login
        // with the same answer must leave both in place and the count of logins at 1.
        const auto day = record.GetDailyData(), week = record.GetWeeklyData();
        EXPECT_EQ(*Perform(TakeLogin{answer}), is_new);
        EXPECT_EQ(record.GetDailyData() != day, is_new);
        EXPECT_EQ(record.GetWeeklyData() != week, is_new);
        EXPECT_EQ(record.GetValue(ACV_KIND::TOTAL_LOGIN_BONUS), 1);
    }
}

TEST_F(EventActions, MissionsOfTheLastRunAreStillPaid) {
    constexpr int kEvent = 211;
    const auto event = store->m_EventQuest[kEvent] = Make<EntityEventQuest>();
    event->event_re = 1;
    // The orders are filed under a key that holds the run, so this must happen while the event is
    // in run 1.
    store->NewOrderAcvEventData(kEvent);
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    const auto old = record.GetEventData(UserAcvRecord::GetEventKey(kEvent));
    ASSERT_TRUE(old);
    // Reaching step 1 makes one reward due, which is the one paid below.
    old->SetUnlockStepList(old->GetOrders().front(), 1);
    for (const int run : {1, 0}) {
        event->event_re = run;
        EXPECT_FALSE(Perform(TakeOldMissions{})) << "its run is on, though a clock is set back";
    }
    event->event_re = 2;
    const auto early = Perform(TakeOldMissions{});
    ASSERT_TRUE(early);
    EXPECT_EQ(early->rewards.size(), 1u);
    EXPECT_FALSE(Perform(TakeOldMissions{}));
    // Back in run 1 the same orders are found again. Being paid did not remove them, as run 2 had
    // no orders of its own yet.
    event->event_re = 1;
    EXPECT_EQ(record.GetEventData(UserAcvRecord::GetEventKey(kEvent)), old) << "they go on, as the clock was ahead";
    // A further step is reached, so there is something to pay once more when run 2 comes back.
    old->SetUnlockStepList(old->GetOrders().front(), 2);
    event->event_re = 2;
    store->NewOrderAcvEventData(kEvent);
    EXPECT_TRUE(Perform(TakeOldMissions{}));
    // Now that run 2 has its own orders, those of run 1 are gone once paid, and just the key
    // ending in 2 is left.
    EXPECT_THAT(record.GetEventDataKeys(), ElementsAre("event_211_2"));
}

}  // namespace
}  // namespace zel
