/*
 * Works out which areas an event shows, which of them are open, locked or done, and sums that up
 * as one state for the event. The kind of the event picks a row of kRules, and IsAreaOpen,
 * CanUnlock and GetState all go through that row, so an order that changes there changes for all
 * three. Progress is read by area id from the current player on each call, and nothing is
 * remembered here in between. GetAreas gives the basic list, which GetListedAreas narrows down and
 * GetState walks through.
 */
#include "data/player/event_areas.h"

#include "app/frame/app.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/quest.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "net/records/events.h"

namespace zel::EventDef {

namespace {

constexpr int kDaily = 5100, kTwoBlocks = 5209;

QuestUnlockParam& ProgressOf(const QuestAreaData& area) {
    return CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area.m_AreaId);
}
bool IsCleared(const QuestAreaData& area) { return ProgressOf(area).IsAreaClear(); }
bool IsClearedAnyhow(const QuestAreaData& area) {
    const QuestUnlockParam& progress = ProgressOf(area);
    return progress.IsAreaClear() || progress.IsAreaClearEx() || progress.IsAreaClearEx2();
}

// All of the same event from one number to another, both included.
template <class Done>
bool AllOf(const QuestAreaData& area, int from, int to, const Done& done) {
    // A number without an area counts as not done, so a gap in the range keeps closed whatever
    // depends on it. A range that is empty from the start gives true.
    for (int no = from; no <= to; ++no)
        if (const Ptr<QuestAreaData> other = QuestDef::GetExTowerAreaData(area.m_EventId, no); !other || !done(*other))
            return false;
    return true;
}

// ---- When an area's turn comes --------------------------------------------------------------------------------------

bool Always(const QuestAreaData&) { return true; }

bool FreeToday(const QuestAreaData& area) { return !QuestDef::IsRequireUseKey(area); }

// The walk ends at the area itself, so the first one is open at once and later ones have no say.
// An area that the list does not hold ends in false.
bool AfterThoseBefore(const QuestAreaData& area) {
    for (const Ptr<QuestAreaData>& other : QuestDef::GetExTowerDataList(area.m_EventId)) {
        if (other->m_AreaId == area.m_AreaId) return true;
        if (!IsCleared(*other)) return false;
    }
    return false;
}

bool OfAgents(const QuestAreaData& area) {
    // The daily event leaves here before the other rules: each of its areas is open until it has
    // been cleared for the day.
    if (area.m_EventId == kDaily) return !CurrentPlayer().m_QuestUnlockData.IsDailyAreaCleared(area.m_AreaId);
    const QuestCharaEventParam* event = GetCharaEventParam(area.m_EventId);
    return (event && event->_first_open_areas) || IsAllOpen(area.m_EventId) || AfterThoseBefore(area);
}

// Four at once, the old one behind them, then one after the other; or two blocks of five.
bool Ancient(const QuestAreaData& area) {
    const int no = area.m_AreaNo;
    if (no < 5) return true;
    // The fifth stays open once it has been unlocked, even if one of the first four is not
    // cleared.
    if (no == 5) return !ProgressOf(area).IsLock() || AllOf(area, 1, 4, IsCleared);
    // In the event with two blocks, 6 to 9 ask only for the fifth, and 10 asks for all nine before
    // it. Elsewhere 7 asks for 6, and 10 for 9.
    if (area.m_EventId == kTwoBlocks) return no == 10 ? AllOf(area, 1, 9, IsCleared) : AllOf(area, 5, 5, IsCleared);
    return AllOf(area, no - 1, no - 1, IsCleared);
}

bool ForPoints(const QuestAreaData& area) {
    const QuestPointEventParam* event = GetPointEventParam(area.m_EventId);
    // Only events with this icon and no half session go step by step; in the others every area is
    // open. The first area has to leave here as well, since AllOf would ask for an area 0 and
    // count its absence as not cleared.
    if (!event || event->_point_icon_name != "progress_pt" || event->_is_half_session || area.m_AreaNo == 1)
        return true;
    return AllOf(area, area.m_AreaNo - 1, area.m_AreaNo - 1, IsCleared);
}

// The fifth and the tenth guard what lies behind.
bool Fortress(const QuestAreaData& area) {
    const int no = area.m_AreaNo;
    if (no < 5) return true;
    if (no == 5) return AllOf(area, 1, 4, IsClearedAnyhow);
    // Areas 6 to 9 need the fifth alone, while the tenth needs 5 to 9. A clear in any of the three
    // modes will do, unlike in the other orders.
    return AllOf(area, 5, 5, IsClearedAnyhow) && (no != 10 || AllOf(area, 6, 9, IsClearedAnyhow));
}

// The third area also waits for a remote switch, however much has been cleared before it.
bool OfBigBosses(const QuestAreaData& area) {
    return AfterThoseBefore(area) && (area.m_AreaNo != 3 || IsRemoteOn("BigBossOnlyCampEnable"));
}

struct Rules {
    EX_TOWER_KIND kind;
    bool (*is_open)(const QuestAreaData& area);
    // InTurn makes CanUnlock ask is_open first. AtAnyTime skips that question, so a locked area
    // can be unlocked even on a day when it is closed.
    enum Unlocking { InTurn, AtAnyTime, Never } unlocking = InTurn;
    // GetState reads this: None keeps it from reporting New or Cleared, and New keeps it from
    // reporting Cleared or Gone.
    enum Marks { NewAndClear, New, None } marks = NewAndClear;  // of the event's banner
};
constexpr Rules kRules[] = {
    {EX_TOWER_KIND::EXP, FreeToday, Rules::AtAnyTime, Rules::New},
    {EX_TOWER_KIND::GOLD, FreeToday, Rules::AtAnyTime, Rules::New},
    {EX_TOWER_KIND::CHARA, OfAgents},
    {EX_TOWER_KIND::ANCIENT, Ancient},
    {EX_TOWER_KIND::INFINITY, Always, Rules::Never, Rules::None},
    {EX_TOWER_KIND::POINT, ForPoints, Rules::InTurn, Rules::None},
    {EX_TOWER_KIND::FORTRESS, Fortress, Rules::InTurn, Rules::None},
    {EX_TOWER_KIND::BIG_BOSS, OfBigBosses, Rules::InTurn, Rules::None},
    {EX_TOWER_KIND::GUERRILLA, Always, Rules::Never, Rules::None},
    {EX_TOWER_KIND::BOND, AfterThoseBefore},
    {EX_TOWER_KIND::REFINE, Always},
};
// A kind without a row gets kNone, under which areas are open but never unlocked, and no marks are
// shown. It is static because a reference to it leaves the function.
const Rules& RulesOf(int event_id) {
    const EX_TOWER_KIND kind = GetExTowerKind(event_id);
    for (const Rules& rules : kRules)
        if (rules.kind == kind) return rules;
    static constexpr Rules kNone{EX_TOWER_KIND::MAX_NUM, Always, Rules::Never, Rules::None};
    return kNone;
}

// A promise stage below 1 means that the area asks for nothing.
bool HasPromise(const QuestAreaData& area) {
    return area.m_PromiseStage < 1 || CurrentPlayer().m_QuestUnlockData.IsStageClear(area.m_PromiseStage, true);
}

// The event behind the last area, whose own last area still waits.
bool HasMoreBehind(const QuestAreaData& area) {
    const Ptr<QuestAreaData> promise = QuestDef::GetAreaData(QuestDef::GetStageAreaId(area.m_PromiseStage));
    // A promise that lies within the same event is an ordinary condition and does not point to
    // another event behind this one.
    if (!promise || promise->m_EventId == area.m_EventId) return false;
    const Ptr<EntityEventQuest> behind = Sys::DataStore()->m_EventQuest.Get(promise->m_EventId);
    const List<Ptr<QuestAreaData>> areas = QuestDef::GetExTowerDataList(promise->m_EventId);
    return behind && behind->sub_event_flg && !areas.empty() && !IsCleared(*areas.back());
}

}  // namespace

bool IsAllOpen(int event_id) {
    const QuestCharaEventParam* event = GetCharaEventParam(event_id);
    return event && event->_restart_clear_history &&
           CurrentPlayer().m_QuestUnlockData.m_AllClearEventId.Contains(event_id);
}

List<Ptr<QuestAreaData>> GetAreas(int event_id) {
    constexpr int kGoldOfOld = 30105;  // moved into a tower of its own
    const QuestBaseEventParam* param = GetBaseEventParam(event_id);
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(event_id);
    // Areas of the half are kept only if the parameters split the event and the event's own record
    // says that its half is valid. If either record is absent, they are left out.
    const bool has_half = param && param->_is_half_session && event && event->IsValidHalf();
    const EX_TOWER_KIND kind = GetExTowerKind(event_id);
    List<Ptr<QuestAreaData>> areas;
    for (const int id : Sys::DataStore()->m_QuestEventArea.Get(event_id))
        if (const Ptr<QuestAreaData> area = QuestDef::GetAreaData(id);
            area && (!area->m_IsHalf || has_half) && (kind != EX_TOWER_KIND::EXP || id != kGoldOfOld))
            areas.push_back(area);
    // False sorts before true, so areas that need no key come first, each group by its id. Closed
    // 3 with open 8 and 5 becomes 5, 8, 3.
    if (kind == EX_TOWER_KIND::EXP)  // those of today first
        std::ranges::stable_sort(
            areas, {}, [](const Ptr<QuestAreaData>& area) { return std::pair(!FreeToday(*area), area->m_AreaId); });
    return areas;
}
List<Ptr<QuestAreaData>> GetListedAreas(int event_id) {
    List<Ptr<QuestAreaData>> areas = GetAreas(event_id);
    std::erase_if(areas, [](const Ptr<QuestAreaData>& area) {
        // A hard area stays hidden until the area it names is cleared; if that area cannot be
        // found, it holds nothing back.
        const Ptr<QuestAreaData> before = area->m_IsHard ? QuestDef::GetAreaData(area->m_Condition) : nullptr;
        return (area->m_Once && IsCleared(*area)) || (before && !IsCleared(*before)) || !HasPromise(*area);
    });
    return areas;
}

bool IsAreaOpen(const QuestAreaData& area) { return RulesOf(area.m_EventId).is_open(area); }
bool CanUnlock(const QuestAreaData& area) {
    const Rules& rules = RulesOf(area.m_EventId);
    if (rules.unlocking == Rules::Never || !ProgressOf(area).IsLock()) return false;
    return rules.unlocking == Rules::AtAnyTime || rules.is_open(area);
}
bool IsAreaDone(const QuestAreaData& area) {
    return GetExTowerKind(area.m_EventId) == EX_TOWER_KIND::FORTRESS ? IsClearedAnyhow(area) : IsCleared(area);
}

List<int> GetSubEventStages(const QuestAreaData& area) {
    List<int> stages;
    // A sub event's area belongs here if its promise stage lies in this area, and its first stage
    // stands for it.
    if (const Ptr<EntityEventQuest> sub = QuestDef::GetEventQuestSub(area.m_EventId))
        for (const Ptr<QuestAreaData>& each : QuestDef::GetExTowerDataList(sub->event_id))
            if (QuestDef::GetStageAreaId(each->m_PromiseStage) == area.m_AreaId)
                stages.push_back(each->GetStageIds().front());
    return stages;
}
int GetBigBossSkipsLeft() {
    constexpr int kADay = 3;
    // One clear today leaves two skips; more than three leave zero instead of a negative number.
    return std::max(kADay - CurrentPlayer().m_QuestUnlockData.GetDailyAreaCleared(), 0);
}

EventState GetState(int event_id) {
    const Rules& rules = RulesOf(event_id);
    if (rules.kind == EX_TOWER_KIND::INFINITY) return EventState::Running;
    bool all_clear = true, has_more = false;
    int count = 0;
    for (const Ptr<QuestAreaData>& area : GetAreas(event_id)) {
        if (!rules.is_open(*area)) {
            // A closed area rules out Cleared but is not counted, so an event whose areas are all
            // closed ends up as Gone unless its marks are New.
            all_clear = false;
            continue;
        }
        // This must come before the promise is checked, because an area whose promise is still
        // open is skipped below and could not tell of the event behind it.
        has_more = has_more || HasMoreBehind(*area);
        if (!HasPromise(*area)) continue;
        const bool cleared = IsCleared(*area);
        all_clear = all_clear && cleared;
        // An area that can be won only once drops out of the count when it is cleared, though it
        // still counts towards all_clear. An event left with nothing else is Gone.
        if (area->m_Once && cleared) continue;
        // One open area that is still locked settles the answer, whatever the remaining ones would
        // say.
        if (rules.marks != Rules::None && ProgressOf(*area).IsLock()) return EventState::New;
        ++count;
    }
    if (rules.marks == Rules::New) return EventState::Running;  // there all the same, though closed today
    if (count == 0) return EventState::Gone;
    return rules.marks == Rules::NewAndClear && all_clear && !has_more ? EventState::Cleared : EventState::Running;
}

std::string WhyNoTowers() {
    if (CurrentPlayer().m_QuestUnlockData.IsUnlockExTower()) return "";
    int stage = 0;
    // If several rows match, the last one counts; if none does, stage stays 0.
    for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl)
        if (lock._kind == SYSTEM_LOCK_KIND::EX_TOWER_LOCK && lock._level == 1) stage = lock._terms_stage_id;
    const Ptr<QuestStageData> terms = QuestDef::GetStageData(stage);
    std::string name = terms ? QuestDef::GetStageName(*terms) : "";
    // A line break in the stage's name becomes a space, so that the sentence stays on one line.
    std::ranges::replace(name, '\n', ' ');
    return name + "をクリアで開放";
}

}  // namespace zel::EventDef
