/*
 * Quest progress is driven here straight through the UserQuestUnlockData record inside a real
 * store: stages and areas are marked as won by writing their counters, and the unlocking, mission,
 * event and daily rules are then read back. UpdateQuestUnlock turns finished areas into newly
 * opened ones, while RenumCheck compares area records with the run number in each event's event_re
 * and swaps them when it differs. The store, its event table and its clock are shared state, so
 * the tests set the event or the time first and ask afterwards.
 */
#include "data/player/quest_progress.h"

#include <gmock/gmock.h>

#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/quest_score.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"
#include "store_test.h"

namespace zel {
namespace {

using testing::ElementsAre;

// The base SetUp has to run first, as the store that the next two calls fill comes from there.
// Quests() hands out a reference into that store, so writing through it changes what the store's
// own queries see.
class QuestProgressTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        store->InitUserGameDataSetting();
    }
    UserQuestUnlockData& Quests() { return store->m_UserGameData->m_QuestUnlockData; }
    // Sets the progress to the full number of stages, which is what makes an area count as
    // cleared. It opens nothing by itself; UpdateQuestUnlock must follow for that.
    void Clear(int area) { Quests().GetUnlockParam(area)._stage_progress = QuestDef::GetAreaStageCount(area); }
};

TEST_F(QuestProgressTest, AClearedAreaOpensTheNext) {
    UserQuestUnlockData& quests = Quests();
    EXPECT_TRUE(quests.IsUnlockNewArea(false));
    quests.SetNextUnlockAbleArea(false);
    EXPECT_FALSE(quests.IsUnlockNewArea(false));
    EXPECT_FALSE(quests.GetUnlockParam(1).IsLock());

    // Area 1 is open but has no progress yet, so the update finds no next area.
    store->UpdateQuestUnlock();
    EXPECT_EQ(quests.GetNextUnlockAbleArea(false), nullptr);
    const List<int> stages = QuestDef::GetAreaData(1)->GetStageIds();
    EXPECT_EQ(quests.GetCurrentStageId(), stages.front());
    // With nothing won the current stage is the first one; with everything won it stays at the
    // last instead of running past the end of the list.
    Clear(1);
    EXPECT_EQ(quests.GetCurrentStageId(), stages.back());
    // Updating twice must not announce the same area twice, hence one badge and not two.
    store->UpdateQuestUnlock();
    store->UpdateQuestUnlock();
    EXPECT_EQ(quests.GetBadgeOnCnt(false), 1);
    quests.SetNextUnlockAbleArea(false);
    EXPECT_EQ(quests.GetCurrentArea(), 2);

    EXPECT_FALSE(quests.HasUnlockParam(40001));  // hard areas wait for their level
    // The level alone opens nothing. It is the update after it that makes 40001 the next hard
    // area.
    quests.SetHardLevel(2);
    store->UpdateQuestUnlock();
    EXPECT_EQ(quests.GetNextUnlockAbleArea(true)->m_AreaId, 40001);
}

TEST_F(QuestProgressTest, MissionsAreKeptByModeUntilAllAreCleared) {
    UserQuestUnlockData& quests = Quests();
    EXPECT_FALSE(quests.SetChallengeClear(101, {true, false, true}, false, false));
    EXPECT_THAT(quests.GetChallengeClear(101, false, false), ElementsAre(true, false, true));
    EXPECT_THAT(quests.GetChallengeClear(101, true, false), ElementsAre(false, false, false));
    // A full set returns true, and so does giving the same set again. Once full, the partial entry
    // in _missions is gone, so that list holds unfinished stages only.
    EXPECT_TRUE(quests.SetChallengeClear(101, {true, true, true}, false, false));
    EXPECT_TRUE(quests.SetChallengeClear(101, {true, true, true}, false, false));
    EXPECT_TRUE(quests._missions.empty());
    EXPECT_TRUE(quests.SetChallengeClear(101, {true, true, true}, true, true));
    // The two flags are separate parts of the key: (false, false) and (true, true) are complete,
    // but (true, false) is not. The repeated call above adds nothing, so the count is 2.
    EXPECT_FALSE(quests.IsMasterClear(101, true, false));
    EXPECT_EQ(quests.GetMasterClearCount(), 2);
}

TEST_F(QuestProgressTest, AnEventThatRunsAgainStartsAnew) {
    constexpr int kEvent = 301, kArea = 30101;
    const auto event = store->m_EventQuest[kEvent] = Make<EntityEventQuest>();
    Clear(kArea);
    EXPECT_EQ(Quests().GetCleardAreaCount(QUEST_KIND::EX_TOWER, kEvent), 1);
    EXPECT_TRUE(store->IsAreaCleared(kArea));
    // The run number has not changed, so this check must leave the record alone. Only the second
    // one, after event_re becomes 2, moves it to _bk_areas and lets the area start without
    // progress.
    Quests().RenumCheck(store->m_EventQuest);
    EXPECT_TRUE(Quests().HasUnlockParam(kArea));
    event->event_re = 2;
    Quests().RenumCheck(store->m_EventQuest);
    EXPECT_EQ(Quests()._bk_areas.Count(), 1);
    EXPECT_EQ(Quests().GetUnlockParam(kArea)._re_num, 2);
    EXPECT_FALSE(store->IsAreaCleared(kArea));

    // Played again after all of it was cleared, its stages may be cleared in any order.
    QuestUnlockParam& area = Quests().GetUnlockParam(kArea);
    // Bit 0 stands for stage 1, so 0b101 means stages 1 and 3. With true the bits decide, and
    // stage 2 is open between two cleared ones; with false they are ignored, and stage 1 is not
    // cleared as the new run has no progress.
    area._sub_first_bits = 0b101;
    EXPECT_TRUE(area.IsStageClear(3, true));
    EXPECT_FALSE(area.IsStageClear(2, true));
    EXPECT_FALSE(area.IsStageClear(1, false));
}

// A wrong clock shows other runs for a while. The true one goes on after it, and the next begins anew.
TEST_F(QuestProgressTest, AWrongClockNeitherLosesStagesNorWinsThem) {
    // The numbers nest: event 211 has area 21101, whose first stage is 2110101. Stages won in run
    // 5 count again just in the cases whose last run is 5, however many others were shown in
    // between.
    constexpr int kEvent = 211, kArea = 21101, kFirst = 2110101, kTrue = 5;
    const auto event = store->m_EventQuest[kEvent] = Make<EntityEventQuest>();
    event->event_id = kEvent;
    event->ex_tower_kind = EX_TOWER_KIND::POINT;
    const struct {
        const char* what;
        std::vector<int> runs;
        bool is_won;
    } cases[] = {{"behind, and right again", {3, kTrue}, true},
                 {"behind in two ways", {3, 1, kTrue}, true},
                 {"behind, and the next run", {3, kTrue, 9}, false},
                 {"behind until the run was over", {3, 9}, false},
                 {"ahead, and right again", {9, kTrue}, true},
                 {"ahead, and the run that it showed", {9, kTrue, 9}, false},
                 {"ahead, and another before that one", {9, kTrue, 7}, false}};
    for (const auto& each : cases) {
        UserQuestUnlockData& quests = Quests();
        // One store serves all the cases. A record left in _bk_areas by an earlier case could
        // otherwise be brought back in this one.
        quests._areas.clear(), quests._bk_areas.clear();
        event->event_re = kTrue;
        quests.GetUnlockParam(kArea)._stage_progress = quests.GetUnlockParam(kArea)._stage_progress_ex = 1;
        quests._extra_clears = {kFirst};
        // The order of the runs matters, as each check starts from what the one before it put
        // aside. After each, the area must show a record of the run that the clock claims.
        for (const int run : each.runs) {
            event->event_re = run;
            quests.RenumCheck(store->m_EventQuest);
            EXPECT_EQ(quests.GetUnlockParam(kArea)._re_num, run);
        }
        EXPECT_EQ(quests.IsStageClear(kFirst, false), each.is_won) << each.what;
        EXPECT_EQ(quests.IsExtraClear(kFirst), each.is_won) << each.what;
    }
}

// Stages with harder ways of their own are won anew there in each run.
TEST_F(QuestProgressTest, HarderWaysAreWonAnewInEachRun) {
    // Stage 1 belongs to no area of the event, so it is in each kept list. The event's own stages
    // stay only as far as the area's record has won them: 2 keeps both, 1 keeps the first, and 0
    // or no record keeps neither.
    constexpr int kEvent = 211, kArea = 21101, kFirst = 2110101, kStory = 1;
    const auto event = store->m_EventQuest[kEvent] = Make<EntityEventQuest>();
    event->event_id = kEvent;
    event->ex_tower_kind = EX_TOWER_KIND::POINT;
    event->event_re = 1;
    const struct {
        const char* what;
        int run, won;  // of the area's record; 0: there is none
        List<int> kept;
    } cases[] = {{"in its run", 1, 2, {kStory, kFirst, kFirst + 1}},
                 {"the next one has begun", 0, 0, {kStory}},
                 {"and was looked at", 1, 0, {kStory}},
                 {"and its first stage won", 1, 1, {kStory, kFirst}}};
    for (const auto& each : cases) {
        UserQuestUnlockData& quests = Quests();
        quests._areas.clear();
        // GetUnlockParam gives a record even right after the list was emptied, so the case without
        // one must not call it at all.
        if (each.run > 0) {
            quests.GetUnlockParam(kArea)._stage_progress_ex = quests.GetUnlockParam(kArea)._stage_progress_ex2 =
                each.won;
            quests.GetUnlockParam(kArea)._re_num = each.run;
        }
        quests._extra_clears = quests._extra2_clears = {kStory, kFirst, kFirst + 1};
        quests.RenumCheck(store->m_EventQuest);
        EXPECT_EQ(quests._extra_clears, each.kept) << each.what;
        EXPECT_EQ(quests._extra2_clears, each.kept) << each.what;
    }
}

TEST_F(QuestProgressTest, WhatCountsForADayEndsWithTheGameDay) {
    Quests().AddDailyAreaCleared(7);
    Quests().IncrementDailyBigBossSkipCount();
    // The game day turns at 05:00, not at midnight: one second earlier the clear of the day before
    // still counts.
    Sys::App()->SetExternalDateTime("2026/12/23 04:59:59");
    EXPECT_TRUE(Quests().IsDailyAreaCleared(7));
    Sys::App()->SetExternalDateTime("2026/12/23 05:00:00");
    EXPECT_EQ(Quests().GetDailyAreaCleared(), 0);
    EXPECT_FALSE(Quests().IsDailyAreaCleared(7));

    Quests().AddDailyAreaCleared(8);
    Quests().m_DailyClearKey = "";  // an older record
    // A login bonus at 06:00 falls in the same game day as the clock's 05:00:00, and the clear of
    // area 8 goes on counting.
    store->m_UserGameData->m_Status.m_LastLoginBonusTime = *DateTime::Parse("2026/12/23 06:00:00");
    EXPECT_TRUE(Quests().IsDailyAreaCleared(8));
}

}  // namespace
}  // namespace zel
