/*
 * Checks which areas of an event are open, how that follows from the event's kind, its parameters
 * and the player's progress, and what the event's banner shows. The fixture replaces the shared
 * event parameters with a copy that tests may change, Hold puts an event with ten areas into the
 * store, and Progress gives access to what the player has done there. Open then writes down the
 * areas that EventDef lets in. The last test uses two events from the real master data instead,
 * where one waits for a stage of the other.
 */
#include "data/player/event_areas.h"

#include <gmock/gmock.h>

#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/stage_marks.h"
#include "data/player/user_game_data.h"
#include "net/records/events.h"
#include "store_test.h"

namespace zel {
namespace {

// Events of ten areas with one stage each, which exist for this test only.
class EventAreas : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        store->InitUserGameDataSetting();
        // The copy keeps changes away from the loaded parameters. Params::s_Event and params point
        // to the same object, so an entry that a test adds later counts at once.
        params = Make<EventCmnParam>(*Params::Event());
        Params::s_Event = params;
    }
    void TearDown() override {
        StoreTest::TearDown();
        // Params::s_Event still points to the copy of this test, so the parameters are loaded
        // afresh for whoever comes next.
        Params::LoadAtStart();
    }
    // Puts the event into the store with areas numbered event_id * 100 + no, such as 90001 to
    // 90010 for event 900, each with the one stage area_id * 100 + 1. It may be called again for
    // the same event and then starts from nothing.
    Ptr<EntityEventQuest> Hold(int event_id, EX_TOWER_KIND kind) {
        const auto event = Make<EntityEventQuest>();
        event->event_id = event_id;
        event->ex_tower_kind = kind;
        event->start_date = *DateTime::Parse("2026/12/01 00:00:00");
        // The second half begins only when the event ends, so an area marked as half stays shut
        // while the event runs.
        event->half_date = event->end_date = *DateTime::Parse("2027/01/01 00:00:00");
        // Without this, an event that is held for several cases, such as 904, would list its areas
        // twice.
        store->m_QuestEventArea[event_id].clear();
        for (int no = 1; no <= 10; ++no) {
            Area_Set_TblRow row;
            row.area_id = event_id * 100 + no;
            row.quest_kind = static_cast<int>(QUEST_KIND::EX_TOWER);
            row.event_quest_id = event_id;
            row.area_no = no;
            row.half = event_id == 902 && no == 10;
            store->m_QuestAreaMaster[row.area_id] = Make<QuestAreaData>(row);
            store->m_QuestDiffAreaStageIds[row.area_id] = {row.area_id * 100 + 1};
            store->m_QuestEventArea[event_id].push_back(row.area_id);
            // Forgets what an earlier case cleared, or the cases of one event would depend on
            // their order.
            Progress(event_id, no) = QuestUnlockParam();
            Progress(event_id, no)._area_id = row.area_id;
        }
        return store->m_EventQuest[event_id] = event;
    }
    // Returns a reference into the player's data, so assigning to it changes what EventDef sees.
    QuestUnlockParam& Progress(int event_id, int no) {
        return store->m_UserGameData->m_QuestUnlockData.GetUnlockParam(event_id * 100 + no);
    }
    // Writes the number of each open area with a space after it, in the order of GetAreas: "1 2 "
    // means that the first two are open.
    std::string Open(int event_id) {
        std::string open;
        for (const Ptr<QuestAreaData>& area : EventDef::GetAreas(event_id))
            if (EventDef::IsAreaOpen(*area)) open += fmt::format("{} ", area->m_AreaNo);
        return open;
    }

    Ptr<EventCmnParam> params;
};

TEST_F(EventAreas, OpenInTheOrderOfTheirKind) {
    // The reference points into the list and may dangle after the next entry, so it is used only
    // in the statement that adds it.
    const auto add = [](auto& list, int id) -> auto& {
        auto& param = list.emplace_back();
        param._event_id = id;
        return param;
    };
    add(params->CharaEventParams, 900);
    add(params->CharaEventParams, 901)._first_open_areas = true;
    add(params->PointEventParams, 902);
    add(params->PointEventParams, 903)._point_icon_name = "progress_pt";
    add(params->FortressEventParams, 904);
    add(params->AncientEventParams, 905);
    add(params->AncientEventParams, 5209);
    add(params->BondEventParams, 3001);
    add(params->RefineEventParams, 2001);
    using enum EX_TOWER_KIND;
    const std::string all = "1 2 3 4 5 6 7 8 9 10 ";
    const struct {
        int event;
        EX_TOWER_KIND kind;
        int cleared;  // so many, from the first
        // Most kinds open one area after another. The fifth win in a fortress opens 6 to 9
        // together, and the tenth waits for nine wins. An ancient event starts with four open
        // areas; 905 then goes on one by one, while 5209 opens 6 to 9 after the fifth. A point
        // event goes step by step only with a _point_icon_name.
        std::string open;
    } cases[] = {{900, CHARA, 0, "1 "},
                 {900, CHARA, 3, "1 2 3 4 "},
                 {901, CHARA, 0, all},
                 {902, POINT, 0, "1 2 3 4 5 6 7 8 9 "},  // the last one belongs to the second half
                 {903, POINT, 1, "1 2 "},
                 {904, FORTRESS, 3, "1 2 3 4 "},
                 {904, FORTRESS, 4, "1 2 3 4 5 "},
                 {904, FORTRESS, 5, "1 2 3 4 5 6 7 8 9 "},
                 {904, FORTRESS, 9, all},
                 {905, ANCIENT, 0, "1 2 3 4 "},
                 {905, ANCIENT, 4, "1 2 3 4 5 "},
                 {905, ANCIENT, 6, "1 2 3 4 5 6 7 "},
                 {5209, ANCIENT, 4, "1 2 3 4 5 "},
                 {5209, ANCIENT, 5, "1 2 3 4 5 6 7 8 9 "},
                 {3001, BOND, 1, "1 2 "},
                 {2001, REFINE, 0, all}};
    for (const auto& each : cases) {
        Hold(each.event, each.kind);
        // An area counts as cleared when it is unlocked and its single stage is won, so both are
        // set.
        for (int no = 1; no <= each.cleared; ++no) {
            Progress(each.event, no).SetUnlock();
            Progress(each.event, no)._stage_progress = 1;
        }
        const std::string where = fmt::format("event {} after {}", each.event, each.cleared);
        EXPECT_EQ(Open(each.event), each.open) << where;
        // What isn't open can't be entered, and what was entered doesn't open again.
        for (const Ptr<QuestAreaData>& area : EventDef::GetAreas(each.event))
            EXPECT_EQ(EventDef::CanUnlock(*area), EventDef::IsAreaOpen(*area) && area->m_AreaNo > each.cleared)
                << where << ", area " << area->m_AreaNo;
    }
}

TEST_F(EventAreas, BannersTellHowFarOneHasCome) {
    // Without an entry of its own kind the event would have no rules; this one leaves the flags at
    // their defaults, so the areas open one by one.
    params->CharaEventParams.emplace_back()._event_id = 900;
    Hold(900, EX_TOWER_KIND::CHARA);
    EXPECT_EQ(EventDef::GetState(900), EventState::New);
    // Entering the first area is enough for Running, with no stage won yet.
    Progress(900, 1).SetUnlock();
    EXPECT_EQ(EventDef::GetState(900), EventState::Running);
    for (int no = 1; no <= 10; ++no) {
        Progress(900, no).SetUnlock();
        Progress(900, no)._stage_progress = 1;
    }
    EXPECT_EQ(EventDef::GetState(900), EventState::Cleared);

    // In the next run, whoever has won it all finds everything open.
    for (int no = 1; no <= 10; ++no) Progress(900, no)._stage_progress = 0, Progress(900, no)._is_lock = 1;
    // Progress and locks were put back above, as at the start of a new run. The flag alone opens
    // nothing more than area 1; the event must also stand in m_AllClearEventId.
    params->CharaEventParams.back()._restart_clear_history = true;
    EXPECT_EQ(Open(900), "1 ");
    store->m_UserGameData->m_QuestUnlockData.m_AllClearEventId.push_back(900);
    EXPECT_EQ(Open(900), "1 2 3 4 5 6 7 8 9 10 ");
}

// What waits behind another event's stage comes in each of its runs.
TEST_F(EventAreas, GreatShadowsWaitBehindAStageThatWasWonInThisRun) {
    constexpr int kWords = 101, kLeft = 111;
    for (const int id : {kWords, kLeft}) {
        const auto event = store->m_EventQuest[id] = Make<EntityEventQuest>();
        event->event_id = id;
        event->ex_tower_kind = id == kWords ? EX_TOWER_KIND::CHARA : EX_TOWER_KIND::BIG_BOSS;
        event->start_date = *DateTime::Parse("2026/12/21 05:00:00");
        event->end_date = *DateTime::Parse("2026/12/28 04:59:59");
    }
    // These two fields tie the second event to the first, whose stage its area waits for.
    store->m_EventQuest[kLeft]->sub_event_flg = true;
    store->m_EventQuest[kLeft]->base_event_id = kWords;
    const Ptr<QuestAreaData> area = QuestDef::GetExTowerDataList(kLeft).front();
    // m_PromiseStage is the stage of the other event that has to be won before this area opens.
    const int promise = area->m_PromiseStage, boss = area->GetStageIds().front();
    // A reference to the progress in the area of the awaited stage, so each case below can rewrite
    // it in place.
    QuestUnlockParam& there = store->m_UserGameData->m_QuestUnlockData.GetUnlockParam(QuestDef::GetStageAreaId(promise));
    const int no = QuestDef::GetStageStageNo(promise);
    const struct {
        int progress, bits;
        // Progress must reach the number of the stage, or its bit in _sub_first_bits must be set.
        // For stage 3, progress 2 isn't enough, while progress 3 or the bits 1 << 2 = 4 open the
        // area.
        bool is_open;
    } cases[] = {{0, 0, false}, {no - 1, 0, false}, {no, 0, true}, {0, 1 << (no - 1), true}};
    for (const auto& each : cases) {
        there._stage_progress = each.progress, there._sub_first_bits = each.bits;
        // The mark on the map, the check before a battle and the list of areas have to agree, or a
        // player would see a stage that can't be entered.
        EXPECT_EQ(MarksOf(*QuestDef::GetStageData(boss), EX_QUEST_DIFFICULTY::NORMAL).is_open, each.is_open);
        EXPECT_EQ(QuestDef::ValidStage(boss, false, false, false), each.is_open);
        EXPECT_EQ(EventDef::GetListedAreas(kLeft).Contains(area), each.is_open);
    }
}

}  // namespace
}  // namespace zel
