/*
 * Looks up areas, stages and events in the data store and decides from them what a stage is
 * called, costs, contains and allows. Most questions start from a QuestStageData: its area gives
 * the quest kind, GetExTowerKind gives the kind of event behind the area, and EventDef gives that
 * event's parameters. ValidStage brings these together with the player's progress, keys and the
 * date to tell whether a stage may be played. The functions at the end, in EnemyDef, use the same
 * lookups for the status and look of big bosses. Results are worked out anew at each call, so they
 * follow changes in the store.
 */
#include "data/player/quest_def.h"

#include "app/frame/app.h"
#include "app/util/numbers.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/common.h"
#include "data/defs/params/quest.h"
#include "data/defs/params/quest_area.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel::QuestDef {

namespace {

const SysDataStore& Store() { return *Sys::DataStore(); }

template <class Wanted>
List<Ptr<QuestAreaData>> Areas(const Wanted& wanted) {
    // Keeps the order of the area master, which decides what FirstArea returns when several areas
    // match.
    List<Ptr<QuestAreaData>> areas;
    for (const auto& [id, area] : Store().m_QuestAreaMaster)
        if (wanted(*area)) areas.push_back(area);
    return areas;
}
template <class Wanted>
Ptr<QuestAreaData> FirstArea(const Wanted& wanted) {
    const List<Ptr<QuestAreaData>> areas = Areas(wanted);
    return areas.empty() ? nullptr : areas[0];
}
template <class Wanted>
List<Ptr<EntityEventQuest>> Events(const Wanted& wanted) {
    List<Ptr<EntityEventQuest>> events;
    for (const auto& [id, event] : Store().m_EventQuest)
        if (wanted(*event)) events.push_back(event);
    return events;
}
template <class T>
T First(const List<T>& list) {
    // An empty list gives a default value, which for the shared pointers used here is null, so
    // callers have to check.
    return list.empty() ? T() : list[0];
}
template <class T>
std::optional<T> Copy(const T* found) {
    // The caller gets its own copy of the row and does not depend on the table staying as it is. A
    // missing row becomes nullopt.
    return found ? std::optional(*found) : std::nullopt;
}

// This goes by the event that lists the area in m_QuestEventArea, while EventOf goes by the event
// id stored in the area itself. The two come from different tables.
EX_TOWER_KIND EventKind(const QuestStageData& stage) { return GetExTowerKind(stage.m_AreaId); }
const QuestBaseEventParam* EventOf(const QuestAreaData& area) { return EventDef::GetBaseEventParam(area.m_EventId); }
bool IsExTower(const QuestStageData& stage) { return stage.AreaData().m_QuestKind == QUEST_KIND::EX_TOWER; }
// The towers of the camp's own workshop: no tickets, no lent agents.
bool IsBondTower(int event_id) { return event_id >= 5000 && event_id <= 5002; }

}  // namespace

// ---- Areas ----------------------------------------------------------------------------------------------------------

Ptr<QuestAreaData> GetAreaData(int area_id) { return Store().m_QuestAreaMaster.Get(area_id); }
// Area numbers start again in each event, so for EX_TOWER several areas can share one number and
// the first would win. GetExTowerAreaData asks for the event as well.
Ptr<QuestAreaData> GetAreaData(QUEST_KIND kind, int area_no) {
    return FirstArea([&](const QuestAreaData& area) { return area.m_QuestKind == kind && area.m_AreaNo == area_no; });
}
Ptr<QuestAreaData> GetExTowerAreaData(int event_id, int area_no) {
    return FirstArea([&](const QuestAreaData& area) {
        return area.m_QuestKind == QUEST_KIND::EX_TOWER && area.m_EventId == event_id && area.m_AreaNo == area_no;
    });
}
List<Ptr<QuestAreaData>> GetExTowerDataList(int event_id) {
    return Areas([&](const QuestAreaData& area) {
        return area.m_QuestKind == QUEST_KIND::EX_TOWER && area.m_EventId == event_id;
    });
}
// Finds the hard areas that name this area as their condition. An area that is not hard is passed
// over even if its condition matches.
List<Ptr<QuestAreaData>> GetClearedUnlockAreaList(int area_id) {
    return Areas([&](const QuestAreaData& area) { return area.m_IsHard && area.m_Condition == area_id; });
}
List<Ptr<QuestAreaData>> GetClearedStageUnlockAreaList(int stage_id) {
    // This compares plain numbers, so a stage_id of 0 would match the areas whose promise stage is
    // 0.
    return Areas([&](const QuestAreaData& area) { return area.m_PromiseStage == stage_id; });
}
int GetAreaStageCount(int area_id) {
    // An area without an entry counts as having 0 stages, so the caller needs no check of its own.
    const List<int>* stages = Store().m_QuestDiffAreaStageIds.Find(area_id);
    return stages ? stages->Count() : 0;
}

QUEST_MAP GetQuestMap(int area_no) {
    // Areas are split into maps of equal size, counted from 1. If a map held 10 areas, area 10
    // would give 9 / 10 + 1 = 1 and area 11 would give 10 / 10 + 1 = 2. Numbers out of range fall
    // back to the first map.
    return area_no >= 1 && area_no <= QUEST_AREA_MAX ? QUEST_MAP{(area_no - 1) / QUEST_MAP_AREA_CNT + 1}
                                                     : QUEST_MAP::MAP_01;
}

// ---- Stages ---------------------------------------------------------------------------------------------------------

bool ExistStageId(int stage_id) { return Store().m_QuestDiffMainMaster.Contains(stage_id); }
int GetStageAreaId(int stage_id) {
    const Quest_DiffSet_MainRow* stage = Store().m_QuestDiffMainMaster.Find(stage_id);
    // An unknown stage gives 0, which IsBigBossHard passes on as an area id.
    return stage ? stage->_area_id : 0;
}
int GetStageStageNo(int stage_id) {
    const Quest_DiffSet_MainRow* stage = Store().m_QuestDiffMainMaster.Find(stage_id);
    return stage ? stage->_stage_no : 0;
}
std::string GetStageBg(int stage_id) {
    const Quest_DiffSet_SubRow* stage = Store().m_QuestDiffSubMaster.Find(stage_id);
    return stage ? stage->_Bg_Name : "";
}
Ptr<QuestStageData> GetStageData(int stage_id) {
    const Quest_DiffSet_MainRow* main = Store().m_QuestDiffMainMaster.Find(stage_id);
    const Quest_DiffSet_SubRow* sub = Store().m_QuestDiffSubMaster.Find(stage_id);
    // A stage needs its row in both tables. Each call makes a new object with both EX flags off
    // and no difficulty set yet, so code that asks a stage many questions should hold on to one
    // object.
    return main && sub ? Make<QuestStageData>(*main, *sub) : nullptr;
}
std::optional<Quest_Stage_DropRow> GetStageDropData(int stage_id) {
    return Copy(Store().m_QuestStagDropMaster.Find(stage_id));
}
std::optional<Quest_Stage_BigBossRow> GetStageBigBossData(int stage_id) {
    return Copy(Store().m_QuestStageBigBossMaster.Find(stage_id));
}

std::string GetStageName(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    // The text has a line break between the area and the stage, except for TOWER, which shows the
    // area alone, and for some event bosses, which show two parts of the stage name.
    switch (area.m_QuestKind) {
        case QUEST_KIND::TUTORIAL:
            return area.m_AreaName + "\n序章";
        case QUEST_KIND::TOWER:
            return area.m_AreaName;
        case QUEST_KIND::BIG_BOSS:
            return area.m_AreaName + "\n" + stage_data.m_StageName;
        case QUEST_KIND::EX_TOWER: {
            const Ptr<EntityEventQuest> event = GetEventQuest(area.m_EventId);
            // Only bosses of BIG_BOSS and GUERRILLA events have names to be split. Without an
            // event the usual two lines are used.
            if (!event ||
                (event->ex_tower_kind != EX_TOWER_KIND::BIG_BOSS && event->ex_tower_kind != EX_TOWER_KIND::GUERRILLA))
                return area.m_AreaName + "\n" + stage_data.m_StageName;
            // "Name_Second name_more": the first two parts.
            const std::string& name = stage_data.m_StageName;
            const std::size_t first = name.find_first_of(" _");
            // A name without a space or underscore is a single part and is returned whole.
            if (first == name.npos) return name;
            const std::size_t second = std::min(name.find_first_of(" _", first + 1), name.size());
            // For "Red_Fox king", first is 3 and second is 7, so this joins "Red" and the 3
            // characters from 4 on, "Fox". For "Red_Fox" there is no second separator, second
            // becomes the length, 7, and the result is the same.
            return name.substr(0, first) + "\n" + name.substr(first + 1, second - first - 1);
        }
        default:
            return fmt::format("{}\n{}-{}", area.m_AreaName, area.m_AreaNo, stage_data.m_StageNo);
    }
}

// ---- Points ---------------------------------------------------------------------------------------------------------

int GetApCost(const QuestStageData& stage, bool cleared, bool is_ex_mode, bool is_ex2_mode) {
    const QuestCmnParam& rules = *Params::Quest();
    // A cost of 0 or less is returned before any rule, so the EX additions cannot turn a stage
    // without a cost into one with a cost.
    if (stage.m_CostAP <= 0) return stage.m_CostAP;
    // This comes before the look at the quest kind, so the first play of an early stage is free in
    // every kind and mode.
    if (stage.IsFreeFirstPlay() && !cleared) return 0;
    const QuestAreaData& area = stage.AreaData();
    if (area.m_QuestKind == QUEST_KIND::STORY) {
        // One running campaign with this code makes the plain story free. HARD_STORY is another
        // kind and keeps its cost.
        for (const auto& [code, campaign] : Store().m_Campaign)
            if (campaign->kind == CAMPAIGN_KIND::CAMPAIGN && campaign->code == "normal_free" && campaign->IsValidDate())
                return 0;
        return stage.m_CostAP;
    }
    if (area.m_QuestKind != QUEST_KIND::EX_TOWER) return stage.m_CostAP;
    if (is_ex2_mode) return stage.m_CostAP + rules.Ex2ModeAddAp;
    // The second EX mode was dealt with above and adds its points whatever the event, while the
    // first adds them only from a certain event id on. With a cost of 10 and an addition of 5, the
    // first mode costs 15 from that event on and 10 before it.
    return stage.m_CostAP + (is_ex_mode && area.m_EventId >= rules.ExModeAddApEventIdAfter ? rules.ExModeAddAp : 0);
}
// Other item ids give 0, here and in the BP function below, and the two share no id.
int GetUseItemApHealNum(int item_id) { return item_id == 7100 ? 5 : item_id == 7101 ? 10 : 0; }
int GetUseItemBpHealNum(int item_id) { return item_id == 7102 ? 1 : item_id == 7103 ? 5 : 0; }

// ---- Events ---------------------------------------------------------------------------------------------------------

EX_TOWER_KIND GetExTowerKind(int area_id) {
    int owner = 0;  // the last one that lists the area
    // There is no early exit, because a later event that lists the same area has to replace an
    // earlier one.
    for (const auto& [event, areas] : Store().m_QuestEventArea)
        if (areas.Contains(area_id)) owner = event;
    const Ptr<EntityEventQuest> event = owner > 0 ? Store().m_EventQuest.Get(owner) : nullptr;
    // MAX_NUM stands for no event. It matches none of the kinds tested in this code, so such areas
    // end in the default branches.
    return event ? event->ex_tower_kind : EX_TOWER_KIND::MAX_NUM;
}
List<Ptr<EntityEventQuest>> GetEventQuestAll(EX_TOWER_KIND kind) {
    // Sudden shadows never end: their date is the month's, which a game that stays open may still have of the last one.
    return Events([&](const EntityEventQuest& event) {
        return event.ex_tower_kind == kind && (kind == EX_TOWER_KIND::GUERRILLA || event.IsValidDate());
    });
}
Ptr<EntityEventQuest> GetEventQuestFirst(EX_TOWER_KIND kind) { return First(GetEventQuestAll(kind)); }
// The date is not looked at, so an event that has ended is still found. Callers to whom that
// matters ask IsValidDate themselves, as validStageExTower does.
Ptr<EntityEventQuest> GetEventQuest(int event_id) {
    return First(Events([&](const EntityEventQuest& event) { return event.event_id == event_id; }));
}
Ptr<EntityEventQuest> GetEventQuestSub(int event_id) {
    return First(Events([&](const EntityEventQuest& event) {
        // Unlike GetEventQuest, this wants a sub event that is running now and names event_id as
        // its base.
        return event.sub_event_flg && event.base_event_id == event_id && event.IsValidDate();
    }));
}
bool IsWeeklyTower(const QuestAreaData& area_data) {
    const int event = area_data.m_EventId;
    // The weekly towers are events 1, 5, 6 and 7. IsOpen has a rule of its own for their keys.
    return event == 1 || (event >= 5 && event <= 7);
}
bool IsRequireUseKey(const QuestAreaData& area_data) {
    const int today = NimbrelDef::GetWeekNum(Sys::App()->GetExternalDateTime(), false);
    const Ptr<EntityWeeklyTower> tower = Store().m_EventWeeklyTower.Get(today);
    // The areas listed for today are the ones that need no key. On a day without an entry, each
    // area needs one.
    return !tower || !tower->exp_area_ids.Contains(area_data.m_AreaId);
}

// ---- What a stage brings --------------------------------------------------------------------------------------------

bool IsBigBossStage(const QuestStageData& stage_data) {
    const EX_TOWER_KIND kind = EventKind(stage_data);
    // The event kind settles it without building the difficulty set.
    if (kind == EX_TOWER_KIND::BIG_BOSS || kind == EX_TOWER_KIND::GUERRILLA) return true;
    const List<ENEMY_ID>& bosses = stage_data.QuestDiff().KeySpEmSetList;
    // Outside those events a stage counts only if it has exactly one key enemy and the first in
    // the set is a big boss. The test for an empty list has to come before bosses[0].
    return stage_data.m_KeyBravoNum == 1 && !bosses.empty() && EnemyDef::IsBigBoss(bosses[0]);
}
// In areas below 100038 these are the stages from 41 on, in the others those from 31 on.
// validStageExTower lets them through without the remote switch.
bool IsBigBossExtremeStage(const QuestStageData& stage_data) {
    // Newer events have fewer stages.
    return EventKind(stage_data) == EX_TOWER_KIND::BIG_BOSS &&
           stage_data.m_StageNo > (stage_data.m_AreaId < 100038 ? 40 : 30);
}
bool IsBigBossNoTypeStage(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = EventOf(stage_data.AreaData());
    return event && event->_is_bigboss_notype;
}
bool IsGenericEnemyStage(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = EventOf(stage_data.AreaData());
    return event && event->_is_generic_enemy;
}
bool IsHighTypeGenericSkillStage(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = EventOf(stage_data.AreaData());
    return event && event->_is_high_type_generic_skill;
}
ENEMY_SKIN GetSkinEnemyStage(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = EventOf(stage_data.AreaData());
    // An area without event parameters gets the normal skin, just as the three questions above
    // answer no.
    return event ? event->_enemy_skin : ENEMY_SKIN::NORMAL;
}
bool IsTeamRaptureStage(const QuestStageData& stage_data) {
    return EventKind(stage_data) == EX_TOWER_KIND::GUERRILLA && stage_data.AreaData().m_AreaNo == 3;
}
bool IsAgentRaptureStage(const QuestStageData& stage_data) {
    // In a GUERRILLA event area 3 is both a team and an agent stage, area 2 an agent stage only,
    // and area 1 neither.
    return IsTeamRaptureStage(stage_data) ||
           (EventKind(stage_data) == EX_TOWER_KIND::GUERRILLA && stage_data.AreaData().m_AreaNo == 2);
}
// The EX list is used only when it has an entry, otherwise the plain list serves both modes. The
// plain list is then read at 0 without a test, so the caller has to pass a stage that has a key
// enemy.
ENEMY_ID GetBigBossId(const QuestStageData& stage_data, bool is_ex_mode) {
    const QuestDifficultySet& set = stage_data.QuestDiff();
    return is_ex_mode && !set.ExKeySpEmSetList.empty() ? set.ExKeySpEmSetList[0] : set.KeySpEmSetList[0];
}
std::string GetBigBossStatusKey(const QuestStageData& stage_data, bool is_ex_mode) {
    const QuestDifficultySet& set = stage_data.QuestDiff();
    // Falls back in the same way as GetBigBossId, but each looks at its own field, so an EX boss
    // may come with the plain status key.
    return is_ex_mode && !set.Ex_BigBoss_StatusKey.empty() ? set.Ex_BigBoss_StatusKey : set.BigBoss_StatusKey;
}

// ---- What may be done with a stage ----------------------------------------------------------------------------------

bool ValidChallengeMission(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    if (area.m_QuestKind == QUEST_KIND::EX_TOWER) {
        const EX_TOWER_KIND kind = EventKind(stage_data);
        // These four kinds have missions without asking further. Other events need the flag in
        // their character event parameters, so one without such parameters has none.
        if (kind != EX_TOWER_KIND::EXP && kind != EX_TOWER_KIND::GOLD && kind != EX_TOWER_KIND::POINT &&
            kind != EX_TOWER_KIND::FORTRESS) {
            const QuestCharaEventParam* event = EventDef::GetCharaEventParam(area.m_EventId);
            if (!event || !event->_valid_challenge_mission) return false;
        }
    } else if (!IsStory(area.m_QuestKind)) {
        return false;
    }
    // The stage has to bring all three missions as well; a single null slot is enough for no.
    return std::ranges::all_of(stage_data.m_ChallengeMissionList,
                               [](const auto& mission) { return mission != nullptr; });
}
bool ValidHard(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = IsExTower(stage_data) ? EventOf(stage_data.AreaData()) : nullptr;
    return event && event->_is_progress_to_hard;
}
bool ValidVeryHard(const QuestStageData& stage_data) {
    const QuestBaseEventParam* event = IsExTower(stage_data) ? EventOf(stage_data.AreaData()) : nullptr;
    return event && event->_is_progress_to_very_hard;
}
// Asks about the area, without a stage. validStageExTower uses it to decide whether the EX modes
// have progress counters of their own.
bool ValidExDifficulty(const QuestAreaData& area_data) {
    const QuestBaseEventParam* event = area_data.m_QuestKind == QUEST_KIND::EX_TOWER ? EventOf(area_data) : nullptr;
    return event && (event->_is_progress_to_hard || event->_is_progress_to_very_hard);
}
bool CheckExMode(const QuestStageData& stage_data) {
    if (!IsExTower(stage_data)) return false;
    const int event_id = stage_data.AreaData().m_EventId;
    // FORTRESS has an EX mode in every event and does not ask for missions. POINT asks for
    // missions and leaves out two events, and the other kinds also need the hard flag of their
    // event.
    switch (EventKind(stage_data)) {
        case EX_TOWER_KIND::FORTRESS:
            return true;
        case EX_TOWER_KIND::POINT:
            return event_id != 9 && event_id != 5204 && ValidChallengeMission(stage_data);
        default: {
            const QuestCharaEventParam* event = EventDef::GetCharaEventParam(event_id);
            return event && event->_valid_hard && ValidChallengeMission(stage_data);
        }
    }
}

std::string AutoSwitch(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    if (IsStory(area.m_QuestKind)) return "BattleAutoEnable";
    // Big boss stages drop out before the kind is looked at, so a CHARA tower that holds a big
    // boss gets no switch name.
    if (!IsExTower(stage_data) || IsBigBossStage(stage_data)) return "";
    switch (EventKind(stage_data)) {
        case EX_TOWER_KIND::CHARA:
            return area.m_EventId >= 60 && area.m_EventId <= 63 ? "BattleAutoEnable2" : "BattleAutoEnable3";
        case EX_TOWER_KIND::EXP:
        case EX_TOWER_KIND::GOLD:
        case EX_TOWER_KIND::POINT:
        case EX_TOWER_KIND::FORTRESS:
            return "BattleAutoEnable3";
        case EX_TOWER_KIND::BOND:
        case EX_TOWER_KIND::REFINE:
            return "BattleAutoEnable";
        default:
            return "";
    }
}
bool IsQuestSkip(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    // This tells whether the kind of stage can be skipped at all, whatever the player has done.
    // CheckQuestSkip looks at the player's progress and does not ask this function, so a caller
    // needs both answers.
    if (area.m_QuestKind != QUEST_KIND::EX_TOWER) return IsStory(area.m_QuestKind);
    switch (EventKind(stage_data)) {
        case EX_TOWER_KIND::EXP:
        case EX_TOWER_KIND::GOLD:
            return true;
        case EX_TOWER_KIND::BIG_BOSS:
            return area.m_AreaNo == 1 || area.m_AreaNo == 2;
        default:
            return IsBondTower(area.m_EventId) || area.m_EventId == 5100;
    }
}
bool CheckQuestSkip(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    UserQuestUnlockData& quests = Store().m_UserGameData->m_QuestUnlockData;
    // A stage that was not cleared cannot be skipped, so this comes before the easier rules for
    // some towers.
    if (!quests.IsStageClear(stage_data.m_StageId, false)) return false;
    if (IsExTower(stage_data)) {
        // For areas 1 and 2 of a big boss event the clear is enough. Its other areas end here with
        // no, even when their missions are done.
        if (EventKind(stage_data) == EX_TOWER_KIND::BIG_BOSS) return area.m_AreaNo == 1 || area.m_AreaNo == 2;
        if (IsBondTower(area.m_EventId)) return true;
    }
    // Everything else, the story included, needs three valid missions and a master clear in the
    // plain mode.
    return ValidChallengeMission(stage_data) && quests.IsMasterClear(stage_data.m_StageId, false, false);
}

static bool HoldsKeys(UserGameData& user, int key, int count) {
    return user.m_Inventory._material->GetAmount(key) >= count;
}
static bool IsOpen(UserGameData& user, const EntityEventQuest& event, const QuestStageData& stage, bool check_use_key) {
    const QuestAreaData& area = stage.AreaData();
    const bool unlocked = !user.m_QuestUnlockData.GetUnlockParam(area.m_AreaId).IsLock();
    // A weekly tower has to be unlocked first, and a key only stands in for the right day. It
    // costs one key of the event, not the key of the stage.
    if (IsWeeklyTower(area))
        return unlocked && (!IsRequireUseKey(area) ||
                            (event.open_key >= 1 && (!check_use_key || HoldsKeys(user, event.open_key, 1))));
    // Here a key can replace the unlocking itself, at the stage's own price. With check_use_key
    // off the answer is whether a key could open the stage, not whether the player has enough of
    // them.
    return unlocked || (stage.m_OpenKey >= 1 && stage.m_KeyCost > 0 &&
                        (!check_use_key || HoldsKeys(user, stage.m_OpenKey, stage.m_KeyCost)));
}
static bool validStageExTower(UserGameData& user, const QuestStageData& stage, bool ex_mode, bool ex_mode2,
                              bool check_use_key) {
    const QuestAreaData& area = stage.AreaData();
    const Ptr<EntityEventQuest> event = GetEventQuest(area.m_EventId);
    if (!event) return false;
    // GUERRILLA stages depend on the date alone, so this returns before progress and promise
    // stages are read.
    if (event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA) return event->IsValidDate();

    UserQuestUnlockData& quests = user.m_QuestUnlockData;
    const QuestUnlockParam& progress = quests.GetUnlockParam(area.m_AreaId);
    // This and the promise stage come before the kinds below, because several of those return yes
    // straight away.
    if (area.m_Once && progress.IsAreaClear()) return false;
    if (area.m_PromiseStage >= 1 && !quests.IsStageClear(area.m_PromiseStage, true)) return false;
    switch (event->ex_tower_kind) {
        case EX_TOWER_KIND::CHARA: {
            // The areas of this event are open again once their daily clear is gone, whatever the
            // progress.
            if (area.m_EventId == 5100) return !quests.IsDailyAreaCleared(area.m_AreaId);
            const QuestCharaEventParam* chara = EventDef::GetCharaEventParam(area.m_EventId);
            // Once such an event is in the all-clear list, its stages are open in any order, and
            // neither the date nor the progress below is asked.
            if (chara && chara->_restart_clear_history && quests.m_AllClearEventId.Contains(area.m_EventId))
                return true;
            break;
        }
        case EX_TOWER_KIND::BIG_BOSS:
            // The remote switch matters only for area 3 and only for its stages that are not
            // extreme. The other big boss stages are open here, without a look at date or
            // progress.
            return IsBigBossExtremeStage(stage) || area.m_AreaNo != 3 || IsRemoteOn("BigBossOnlyCampEnable");
        case EX_TOWER_KIND::REFINE:
            return true;
        default:
            break;
    }
    int cleared = progress._stage_progress;
    // The EX modes count their progress apart, and the second wins if both are set. Events without
    // such a mode keep using the plain counter.
    if (ValidExDifficulty(area) && (ex_mode || ex_mode2))
        cleared = ex_mode2 ? progress._stage_progress_ex2 : progress._stage_progress_ex;
    // The next stage after the last cleared one is open: with 4 cleared, stages 1 to 5 pass and 6
    // does not.
    return event->IsValidDate() && stage.m_StageNo <= cleared + 1 && IsOpen(user, *event, stage, check_use_key);
}
// Behind the first areas of great shadows are those that only visit, each on its day of the week.
static bool IsThere(UserQuestUnlockData& quests, const QuestAreaData& area) {
    if (area.m_PromiseStage > 0 && !quests.IsStageClear(area.m_PromiseStage, false)) return false;
    // Areas up to 10 are there on each day. Beyond that the rest of a division by 7 has to equal
    // the day number: 12 % 7 is 5, so area 12 is there when GetWeekNum gives 5.
    return area.m_AreaNo <= 10 || area.m_AreaNo % 7 == NimbrelDef::GetWeekNum(Sys::App()->GetExternalDateTime(), true);
}
bool ValidStage(int stage_id, bool ex_mode, bool ex_mode2, bool check_use_key) {
    const Ptr<QuestStageData> stage = GetStageData(stage_id);
    if (!stage) return false;
    UserGameData& user = *Store().m_UserGameData;
    switch (stage->AreaData().m_QuestKind) {
        case QUEST_KIND::STORY:
            // Story progress is a single stage id, so the ids have to rise in the order of play.
            // The hard story has a counter of its own.
            return stage_id <= user.m_QuestUnlockData.GetCurrentStageId();
        case QUEST_KIND::HARD_STORY:
            return stage_id <= user.m_QuestUnlockData.GetHardCurrentStageId();
        case QUEST_KIND::TOWER:
            return true;
        case QUEST_KIND::EX_TOWER:
            return validStageExTower(user, *stage, ex_mode, ex_mode2, check_use_key);
        case QUEST_KIND::BIG_BOSS:
            // Beyond the first stage this takes the stage before to be stage_id - 1, so the ids
            // within such an area must follow one another without gaps.
            return user.m_QuestUnlockData.IsUnlockExTower() && IsThere(user.m_QuestUnlockData, stage->AreaData()) &&
                   (stage->m_StageNo == 1 || user.m_QuestUnlockData.IsStageClear(stage_id - 1, false));
        default:
            return false;
    }
}

bool IsValidSampleAgent(const QuestStageData& stage_data) {
    const QuestAreaData& area = stage_data.AreaData();
    // Outside the event towers lent agents are refused only in the story. In the towers they are
    // refused for EXP and GOLD, the bond towers and event 5100.
    if (area.m_QuestKind != QUEST_KIND::EX_TOWER) return !IsStory(area.m_QuestKind);
    const EX_TOWER_KIND kind = EventKind(stage_data);
    return kind != EX_TOWER_KIND::EXP && kind != EX_TOWER_KIND::GOLD && !IsBondTower(area.m_EventId) &&
           area.m_EventId != 5100;
}

bool IsAdvMemberOnly(const QuestStageData& stage_data) {
    // The rules for single stages come first and hold in every quest kind.
    for (const StageMemberRule& rule : Params::Quest()->PlayStageMemberRules)
        if (rule.m_StageId == stage_data.m_StageId && rule.m_IsOnlyAdvantage) return true;
    if (!IsExTower(stage_data)) return false;
    const QuestAreaData& area = stage_data.AreaData();
    switch (EventKind(stage_data)) {
        case EX_TOWER_KIND::REFINE:
        case EX_TOWER_KIND::FORTRESS:
            return true;
        case EX_TOWER_KIND::BIG_BOSS:
            // Only area 2 of events below 7000 returns here. The others break out of the switch,
            // so the last line still gets its say.
            if (area.m_AreaNo == 2 && area.m_EventId < 7000) return true;
            break;
        default:
            break;
    }
    return area.m_EventId == 5209 && area.m_AreaNo >= 1 && area.m_AreaNo <= 9 && area.m_AreaNo != 5;
}
List<AGENT_CAMP> GetCampOnly(const QuestStageData& stage_data, bool is_ex2_mode) {
    // A stage rule wins over what its event says and returns its camps as they are, even if that
    // list is empty.
    for (const StageMemberRule& rule : Params::Quest()->PlayStageMemberRules)
        if (rule.m_StageId == stage_data.m_StageId && rule.m_IsOnlyCamp) return rule.m_Camp;
    const QuestAreaData& area = stage_data.AreaData();
    if (area.m_QuestKind == QUEST_KIND::EX_TOWER) {
        const EX_TOWER_KIND kind = EventKind(stage_data);
        // The camp limit of a FORTRESS holds only for areas 5 and 10, and only in the second EX
        // mode.
        if (kind == EX_TOWER_KIND::FORTRESS && is_ex2_mode && (area.m_AreaNo == 5 || area.m_AreaNo == 10)) {
            const QuestFortressEventParam* event = EventDef::GetFortressEventParam(area.m_EventId);
            if (event && !event->_only_camps.empty()) return event->_only_camps;
        }
        if (kind == EX_TOWER_KIND::BIG_BOSS && area.m_AreaNo == 3 && area.m_EventId <= 6999) {
            const QuestBigBossEventParam* event = EventDef::GetBigBossEventParam(area.m_EventId);
            if (event && !event->_only_camps.empty()) return event->_only_camps;
        }
        // The area number is used directly as the camp, so area 3 means the camp with the value 3.
        // The areas of this event have to be numbered like the enum.
        if (kind == EX_TOWER_KIND::CHARA && area.m_EventId == 5002) return {static_cast<AGENT_CAMP>(area.m_AreaNo)};
    }
    // No limit is a list with NONE in it, not an empty list.
    return {AGENT_CAMP::NONE};
}

QuestIncentiveData GetFirstClearReward(const QuestStageData& stage_data, bool is_ex, bool is_ex2,
                                       const ArmsInventoryList& owned) {
    const QuestIncentiveData reward = stage_data.GetFirstClearReward(is_ex, is_ex2);
    // The second reward replaces the first only in the plain mode, when the stage asks for the
    // check and the first is an accessory the player already owns. IsArms has to come before
    // GetItem, whose result is used without a test.
    if (is_ex || is_ex2 || stage_data.m_First_Reward_Unique_Check < 1 || reward.m_Kind != INCENTIVE_KIND::ITEM ||
        !ItemDef::IsArms(reward.m_Data) ||
        ArmsDef::GetArmsTypeNameType(ItemDef::GetItem(reward.m_Data)->_type) != ARMS_TYPE::ACCS ||
        owned.GetCount(reward.m_Data) < 1)
        return reward;
    // Kind, data and count change, while the title, level and growth stay those of the first
    // reward.
    return {stage_data.m_FirstClearReward2Kind,
            stage_data.m_FirstClearReward2Data,
            stage_data.m_FirstClearReward2Count,
            reward.m_Title,
            reward.m_ItemLv,
            reward.m_ItemGrow};
}

}  // namespace zel::QuestDef

namespace zel::EnemyDef {

std::optional<Big_Boss_ParamRow> GetBigBossEnemyStatus(ENEMY_ID em_id, int lv, const std::string& status_key,
                                                       bool is_set_notype) {
    // The status is a copy, so the changes to its types below stay out of the boss table.
    std::optional<Big_Boss_ParamRow> status = GetBigBossEnemyParam(em_id, lv, status_key);
    if (!status) return status;
    if (is_set_notype) status->_type = 0;
    // These bosses take their agent type from the big boss of the first GUERRILLA event, read at
    // level 1 by calling this function again. Without an event, a matching parameter or a status
    // for that boss, the type from their own row stays.
    if (IsBigBossAgentRapture(em_id) && em_id != ENEMY_ID::LGLUTTONY)
        if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA))
            for (const QuestGuerrillaEventParam& param : Params::Event()->GuerrillaEventParams)
                if (param._event_id == event->event_id)
                    if (const auto boss = GetBigBossEnemyStatus(param._big_boss_id, 1, "", false))
                        status->_agent_type = boss->_agent_type;
    return status;
}
AGENT_TYPE GetBigBossAgentType(ENEMY_ID em_id, const Big_Boss_ParamRow& row, const QuestStageData& stage_data) {
    // A fortress boss has the type of its stage's difficulty set. The others use the row, where
    // GetBigBossEnemyStatus may already have replaced it.
    return IsBigBossFortress(em_id) ? stage_data.QuestDiff().Em_Type : static_cast<AGENT_TYPE>(row._agent_type);
}
bool IsBigBossHard(int stage_id, ENEMY_ID em_id, int lv) {
    const BattleCmnParam& battle = *Params::Battle();
    // The lower level belongs to hard and the upper one no longer does: with limits of 20 and 30,
    // levels 20 to 29 pass.
    if (!IsBigBossHardKind(em_id) || lv < battle.NormalHard_Lv || lv >= battle.NormalExtreme_Lv) return false;
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(QuestDef::GetStageAreaId(stage_id));
    return area && EventDef::IsBigBossEvent(area->m_EventId);
}
bool HasBigBossAura(ENEMY_ID em_id, const QuestStageData* stage_data) {
    // These two groups have the aura without a stage, so stage_data may be null. Other bosses need
    // a stage in area 2 of a BIG_BOSS event.
    if (IsBigBossGuerrilla(em_id) || IsBigBossAgentRapture(em_id)) return true;
    // EventDef::GetExTowerKind is given an event id here, while the function of that name in
    // QuestDef takes an area id; the two ids must not be mixed up.
    return stage_data && stage_data->AreaData().m_AreaNo == 2 &&
           EventDef::GetExTowerKind(stage_data->AreaData().m_EventId) == EX_TOWER_KIND::BIG_BOSS;
}

}  // namespace zel::EnemyDef
