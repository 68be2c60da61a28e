/*
 * Checks the record of a player's achievements from count to reward. Counts go into sets, each
 * with a key and the kinds that it asks for. UpdateAcvRecordUnlockStepLists turns counts into
 * steps that wait, and AddUnlockedStep takes them off once their reward is taken. Keys carry the
 * day, the run of an event or the number of a campaign, so a new period gets a new set. The tests
 * share the fixture's store, and Record() gives its record.
 */
#include "data/player/achievements.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"

#include <gmock/gmock.h>

#include "data/defs/enums/achievement.h"
#include "data/defs/enums/campaign.h"
#include "data/player/achievement_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "store_test.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class AchievementsTest : public StoreTest {
  protected:
    void SetUp() override {
        // Creates the store that the next lines use, so it comes first.
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        store->InitUserGameDataSetting();
        // The test keeps pointers to the same events as the store, so a change made through this
        // member is seen by the record as well.
        events = {{12, Make<EntityEventQuest>()}};
        store->m_EventQuest = events;
    }
    UserAcvRecord& Record() { return store->m_UserGameData->m_AcvRecord; }
    static UserAcvRecord::Set NewSet(const char* key, ACV_TYPE type, std::initializer_list<ACV_KIND> kinds) {
        const auto set = Make<UserAcvRecordUnlockData>(key, type);
        for (const ACV_KIND kind : kinds) set->AddOrder(kind);
        return set;
    }

    Dictionary<int, Ptr<EntityEventQuest>> events;
};

TEST_F(AchievementsTest, OneCountMovesEverySetThatAsksForIt) {
    UserAcvRecord& record = Record();
    record._collabo_unlock_datas.push_back(NewSet("a", ACV_TYPE::COLLABO, {ACV_KIND::FRIEND_COUNT}));
    // The second stage stands first on purpose. The current set is chosen by its key and not by
    // its place, so stage 1 gets the count and stage 2 stays at 0.
    record._beginner_unlock_datas = {NewSet("2_stage2", ACV_TYPE::BEGINNER, {ACV_KIND::FRIEND_COUNT}),
                                     NewSet("2_stage1", ACV_TYPE::BEGINNER, {ACV_KIND::FRIEND_COUNT})};
    EXPECT_TRUE(record.SetValue(ACV_KIND::FRIEND_COUNT, 3));
    EXPECT_TRUE(record.Changed());
    // A count only rises: 2 after 3 is refused and reported as no change.
    EXPECT_FALSE(record.SetValue(ACV_KIND::FRIEND_COUNT, 2));
    EXPECT_EQ(record.GetValue(ACV_KIND::FRIEND_COUNT), 3);
    EXPECT_EQ(record.GetValueCollabo("a", ACV_KIND::FRIEND_COUNT), 3);
    EXPECT_EQ(record.GetBeginnerData()->GetValue(ACV_KIND::FRIEND_COUNT), 3);
    EXPECT_EQ(record._beginner_unlock_datas[0]->GetValue(ACV_KIND::FRIEND_COUNT), 0);
    EXPECT_EQ(record.GetValueCollabo("b", ACV_KIND::FRIEND_COUNT), 0);
    EXPECT_FALSE(record.IncValueEvent(12, ACV_EV_KIND::TOTAL_CLEAR, 1));
}

TEST_F(AchievementsTest, StepsWaitUntilTheirRewardIsTaken) {
    UserAcvRecordUnlockData set("x", ACV_TYPE::IN_GAME, 2);
    set.SetUnlockStepList(1, List<int>{1, 2, 3});
    // Takes one step at a time, up to the given last one. Of 1, 2 and 3 the first goes and two
    // keep waiting.
    set.AddUnlockedStep(1, 3);
    EXPECT_THAT(set.GetUnlockStepList(1), ElementsAre(2, 3));
    // Counts the kinds that have something waiting, not their steps: two steps of one kind make 1.
    EXPECT_EQ(set.GetUnlockStepNum(), 1);
    // Three more calls for the two steps that are left: the last one finds nothing and doesn't go
    // past 3.
    for (int i = 0; i < 3; ++i) set.AddUnlockedStep(1, 3);
    EXPECT_EQ(set.GetUnlockedStep(1), 3);
    // Reaching step 1 again brings nothing back, as steps up to 3 are already taken.
    set.SetUnlockStepList(1, 1);
    EXPECT_THAT(set.GetUnlockStepList(1), IsEmpty());
    EXPECT_EQ(set.GetUnlockStepMax(1), 3);
    EXPECT_EQ(set.GetUnlockStepMax(7), 0);
}

TEST_F(AchievementsTest, EventsThatRunAgainHaveNewSets) {
    const auto set = Make<UserAcvRecordUnlockData>("event_12", ACV_TYPE::EVENT, ACV_EV_KIND::MAX_NUM);
    set->SetUnlockStepList(ACV_EV_KIND::TOTAL_CLEAR, 1);
    Record()._event_unlock_datas.push_back(set);
    EXPECT_EQ(Record().GetAllUnlockStepNum(), 1);
    // The run is part of the key, so from the second one on the old set no longer belongs to the
    // event, and its waiting step isn't counted.
    events.At(12)->event_re = 2;
    EXPECT_EQ(UserAcvRecord::GetEventKey(12), "event_12_2");
    EXPECT_EQ(Record().GetAllUnlockStepNum(), 0);
}

TEST_F(AchievementsTest, HomeCountsWhatTheWindowOfOrdersShows) {
    // Both campaigns are on and have a step waiting, yet only one is counted, so own_banner is
    // left out for its code and not because it is over.
    for (const char* code : {"term_mission", "own_banner"}) {
        const Ptr<EntityCampaign> campaign = store->m_Campaign[code] = Make<EntityCampaign>();
        campaign->kind = CAMPAIGN_KIND::CAMPAIGN_MISSION;
        campaign->code = code;
        campaign->num = 1;
        campaign->end_date = *DateTime::Parse("2099/01/01 00:00:00");
        const auto set = NewSet(fmt::format("{}_1", code).c_str(), ACV_TYPE::CAMPAIGN, {ACV_KIND::FRIEND_COUNT});
        set->SetUnlockStepList(static_cast<int>(ACV_KIND::FRIEND_COUNT), 1);
        Record()._campaign_unlock_datas.push_back(set);
        EXPECT_TRUE(UserAcvRecord::IsCampaignOn(set->GetKey()));
    }
    EXPECT_EQ(Record().GetAllUnlockStepNum(), 1);
}

TEST_F(AchievementsTest, ClearedAreasCount) {
    UserGameData& player = *store->m_UserGameData;
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(1);
    // An area is cleared when the progress equals its number of stages.
    player.m_QuestUnlockData.GetUnlockParam(1)._stage_progress = area->GetStageCount();
    Record().SetAreaClear(player.m_QuestUnlockData, *area);
    EXPECT_EQ(Record().GetValue(ACV_KIND::CLEARED_STORY_AREA), 1);
    EXPECT_EQ(Record().GetValuePlatform(ACV_PF_KIND::CLEARED_AREA), 1);
    EXPECT_EQ(Record()._total_hard_story_area_clear, 0);
}

TEST_F(AchievementsTest, OlderRecordsAreBroughtUpToDate) {
    // The values of the getters are written ahead of the fields. When a record is read, the field
    // decides: below, GetAgentNum says 9 but _get_agent_num says 5, and 5 is what counts.
    EXPECT_THAT(ToJson(Record()),
                StartsWith(R"({"GetMaxBtlScore":0,"GetAgentNum":0,"Changed":false,"_get_max_btl_score":0,)"));
    auto old = FromJson<UserAcvRecord>(R"({"GetAgentNum":9,"Changed":true,"_get_agent_num":5,"_daily_unlock_data":null,
        "_agent_unlock_data":{"_orders":[0,1],"_values":[0,7],"_unlocked_steps":[0,0],"_unlock_step_list":[]},
        "_ingame_unlock_data":{"_orders":[24],"_values":[30],"_unlocked_steps":[35],"_unlock_step_list":[38]},
        "_event_unlock_datas":[{"_key":"event_2"},{"_key":"event_8002_1"},{"_key":"event_69"}]})");
    ASSERT_TRUE(old);
    EXPECT_EQ(old->GetAgentNum(), 5);
    EXPECT_TRUE(old->Changed());
    // Forty steps with the targets 1 to 40 make each step equal to its target. The old record's
    // count of 30 then reaches step 30, although it claims 38. They must be in place before
    // SizeCheck, which compares with them.
    AcvKindDataSet& steps = store->m_AcvIngameMaster[static_cast<std::size_t>(ACV_KIND::CLEARED_STORY_AREA)];
    steps._tr_sets.clear();
    for (int i = 1; i <= 40; ++i) steps.AddStep(AcvTermsReward{0, i});
    store->m_UserGameData->m_ArmsUnlockData._artifact_lv = {1, 2, 3, 4};

    old->SizeCheck(*store->m_UserGameData);
    EXPECT_EQ(old->_version, 10);
    EXPECT_EQ(old->GetAgentData()->GetOrders().Count(), NimbrelDef::MAX_AVAILABLE_AGENT_NUM + 1);
    EXPECT_EQ(old->GetAgentData()->GetUnlockStep(197), 0) << "what was damaged is whole";
    EXPECT_EQ(old->GetValueAgent(AGENT_ID{1}), 7);
    EXPECT_EQ(old->GetDailyData()->GetKey(), "init");
    // Of the three old sets one is kept, and its key loses the "_1", since the first run of an
    // event has no number.
    EXPECT_THAT(old->GetEventDataKeys(), ElementsAre("event_8002"));
    EXPECT_EQ(old->GetIngameData()->GetUnlockStep(ACV_KIND::CLEARED_STORY_AREA), 30);
    EXPECT_EQ(old->GetIngameData()->GetUnlockedStep(ACV_KIND::CLEARED_STORY_AREA), 32);
    EXPECT_EQ(old->GetValue(ACV_KIND::ARTIFACT_LEVEL_SPECIAL), 4);
}

TEST_F(AchievementsTest, DaysAndWeeksBringNewSets) {
    EXPECT_TRUE(store->NewOrderAcvDailyData());
    EXPECT_FALSE(store->NewOrderAcvDailyData());
    EXPECT_TRUE(store->NewOrderAcvWeeklyData());
    EXPECT_EQ(Record().GetDailyData()->GetKey(), "20261222");
    EXPECT_EQ(Record().GetDailyData()->GetOrders().Count(), 6);
    EXPECT_EQ(Record().GetDailyData()->GetOrders()[5], 6);  // only an agent for attacks is there
    // Days turn at five in the morning, so one second earlier it is still the 22nd. The 23rd is a
    // Wednesday, so the set of the week stays.
    Sys::App()->SetExternalDateTime("2026/12/23 04:59:59");
    EXPECT_FALSE(store->NewOrderAcvDailyData());
    Sys::App()->SetExternalDateTime("2026/12/23 05:00:00");
    EXPECT_TRUE(store->NewOrderAcvDailyData());
    EXPECT_FALSE(store->NewOrderAcvWeeklyData());
    for (const char* time : {"2026/12/22 10:00:00", "2026/12/23 10:00:00"}) {
        Sys::App()->SetExternalDateTime(time);
        EXPECT_FALSE(store->NewOrderAcvDailyData()) << "the clock was set back, and right again";
    }
}

TEST_F(AchievementsTest, CountersReachStepsAndCompleteTheirDay) {
    store->NewOrderAcvDailyData();
    const UserAcvRecord::Set daily = Record().GetDailyData();
    // Kind 0 isn't given a count here: that the day is complete has to follow from the others.
    for (const int kind : daily->GetOrders())
        if (kind != 0) daily->SetValue(kind, 1'000'000);
    store->UpdateAcvRecordUnlockStepLists();
    store->UpdateAcvRecordUnlockStepLists();
    // Even after two updates the completed day counts once, in the daily set and in the lasting
    // record.
    EXPECT_EQ(daily->GetUnlockStep(ACV_DAY_KIND::DAILY_MISSION_COMPLETE), 1);
    EXPECT_EQ(Record().GetValue(ACV_KIND::DAILY_MISSION_COMPLETE), 1);

    // CalcStep tells how many steps are new beyond those already reached. With targets 10, 20 and
    // 30, a count of 25 reaches two, so 1 is new after the first. A count equal to its target
    // reaches it, and after the last step nothing is left.
    AcvKindDataSet steps;
    for (const int target : {10, 20, 30}) steps.AddStep(AcvTermsReward{0, target});
    using AchievementChecker::CalcStep;
    EXPECT_EQ(CalcStep(steps, 0, 9), 0);
    EXPECT_EQ(CalcStep(steps, 1, 25), 1);
    EXPECT_EQ(CalcStep(steps, 0, 30), 3);
    EXPECT_EQ(CalcStep(steps, 3, 99), 0);
}

TEST_F(AchievementsTest, MilestonesAreToldOnce) {
    Record().IncTotalQuestClear(10);
    store->UpdateAcvRecordUnlockStepLists();
    // An entry of 1 marks a milestone that was told. Ten cleared quests set entry 1 and leave
    // entry 2 open.
    const List<int>& told = store->m_UserGameData->m_HistoryData.m_SendedConversionEvent;
    EXPECT_EQ(told[1], 1);
    EXPECT_EQ(told[2], 0);
    EXPECT_EQ(told[28], 1);  // one agent
}

TEST_F(AchievementsTest, KindsAreKnownByName) {
    using namespace AchievementDef;
    EXPECT_EQ(GetAcvDataKey(ACV_TYPE::DAILY, 1), "total_quest_clear");
    EXPECT_EQ(GetAcvDataKey(ACV_TYPE::AGENT, 105), "agent_105");
    EXPECT_EQ(GetAcvDataKey(ACV_TYPE::PLATFORM, 0), std::nullopt);
    // The name of the kind and the set's key in capitals make up the key of this table, so "abc"
    // finds FRIEND_COUNT_ABC.
    store->m_AcvCollaboMaster["FRIEND_COUNT_ABC"] = {};
    EXPECT_NE(GetTypeDataSet(ACV_TYPE::COLLABO, static_cast<int>(ACV_KIND::FRIEND_COUNT), 0, "abc"), nullptr);
    EXPECT_EQ(GetTypeDataSet(ACV_TYPE::AGENT, 0, 0, ""), nullptr);
}

}  // namespace
}  // namespace zel
