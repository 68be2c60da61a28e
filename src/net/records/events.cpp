/*
 * Tells which phase an event is in, where it stands in the list and which banners it shows. The
 * phases come from comparing its dates with the app's clock, while places, banners and completion
 * also draw on ServerState for the event's areas, the cleared ones and the towers open today.
 * GetSortNum asks IsComplete, which may go on to a sub event. Places, banners and settled
 * completions are kept in the record, so later calls return them even if the day or the player's
 * progress has changed.
 */
#include "net/records/events.h"

#include "app/frame/app.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "net/records/remaining.h"
#include "net/records/server_state.h"

namespace zel {

FIELDS(EntityEventData, point, step, step_point)
FIELDS(JsonResGetEventData9, getEventData)
FIELDS(EntityEventPoint, point, acc_point)
FIELDS(EntityEventQuest, event_id, event_re, ex_tower_kind, ex_tower_tab, title, sub_text, desc_text, logo_file,
       banner_standby, banner_big, banner_small, banner_flg, banner_file, novel_banner_flg, novel_banner_file, pop_flg,
       pop_file, standby_date, start_date, end_date, result_date, half_date, desc_image_list, open_key, open_keys,
       sub_event_flg, base_event_id, sort)
FIELDS(EntityEventSchedule, event_id, start, end)
FIELDS(EntityMatchUser, user_id, nickname, npc_id, score, status)
FIELDS(EntityWarStages, id, line_id, area_id, entry_start, match_start, war_start, result_start, end, status, line,
       area, current_phase)
FIELDS(EntityWeeklyTower, exp_area_ids)

namespace {

DateTime Now() { return Sys::App()->GetExternalDateTime(); }

// Places in the list of events; the records bring smaller ones.
constexpr int kClosedToday = 2'000'000, kNotRunning = 100'000, kDone = 10'000'000;

// Returns a reference, so the empty list is static and outlives the call. A weekday without an
// entry, or with a null one, means that nothing is open.
const List<int>& OpenToday(const ServerState& state) {
    static const List<int> kNone;
    const Ptr<EntityWeeklyTower>* today = state.m_EventWeeklyTower.Find(Now().Weekday());
    return today && *today ? (*today)->exp_area_ids : kNone;
}

}  // namespace

bool EntityEventQuest::IsValidDate() const {
    const DateTime now = Now();
    return start_date <= now && now <= end_date;
}
// True from half_date until the event ends, both moments included.
bool EntityEventQuest::IsValidHalf() const { return IsValidDate() && half_date <= Now(); }
bool EntityEventQuest::IsStandby() const {
    const DateTime now = Now();
    return !IsValidDate() && standby_date <= now && now < start_date;
}
// At exactly end_date the event still counts as running, so the results begin just after it and
// stop before result_date.
bool EntityEventQuest::IsResult() const {
    const DateTime now = Now();
    return !IsValidDate() && end_date <= now && now < result_date;
}

double EntityEventQuest::GetDiffTime() const { return end_date.SecondsSince(Now()); }
std::optional<std::string> EntityEventQuest::GetDiffTimeLabel(const std::string& str) const {
    return RemainingEvent(str, GetDiffTime());
}

// An empty name means not worked out yet. SmallBanner tests the big name too, because
// CheckBannerChange sets both in one go.
const std::string& EntityEventQuest::BigBanner() {
    if (_cached_banner_big.empty()) CheckBannerChange();
    return _cached_banner_big;
}
const std::string& EntityEventQuest::SmallBanner() {
    if (_cached_banner_big.empty()) CheckBannerChange();
    return _cached_banner_small;
}

// Begins with the server's names, which stay if there is no state or the event is no weekly tower.
// Calling it again works the banners out afresh, which the getters don't do once they hold a name.
void EntityEventQuest::CheckBannerChange() {
    _cached_banner_big = banner_big;
    _cached_banner_small = banner_small;
    const ServerState* state = ServerState::Get();
    if (!state || (ex_tower_kind != EX_TOWER_KIND::EXP && ex_tower_kind != EX_TOWER_KIND::GOLD)) return;

    // The weekly towers show what is open today, by the colours of the agents' types.
    const List<int>& open = OpenToday(*state);
    const List<int> areas = state->GetExTowerAreas(event_id);
    const char* ending = "_nothing";
    if (ex_tower_kind == EX_TOWER_KIND::GOLD) {
        // For gold only the first area counts: open gives banner_big.png, closed or missing gives
        // banner_big_nothing.png.
        if (!areas.empty() && open.Contains(areas[0])) ending = "";
    } else {
        // The different types among the areas open today, in the order of the areas. Four or more
        // give "_all"; with fewer, the first one found names the colour.
        List<AGENT_TYPE> types;
        for (const int area : areas)
            if (const AGENT_TYPE type = state->GetExTowerType(area); open.Contains(area) && !types.Contains(type))
                types.push_back(type);
        // Indexed by the number of the type, so the order must follow AGENT_TYPE: number 2 gives
        // "_blue". The test against NONE keeps that value and higher ones from being used as an
        // index.
        static constexpr std::array kColors{"_red", "_yellow", "_blue", "_purple"};
        if (types.size() >= kColors.size())
            ending = "_all";
        else if (!types.empty())
            ending = types[0] < AGENT_TYPE::NONE ? kColors[static_cast<std::size_t>(types[0])] : "";
    }
    _cached_banner_big = fmt::format("banner_big{}.png", ending);
    _cached_banner_small = fmt::format("banner_small{}.png", ending);
}

// -1 means not worked out yet. Without a state the record's own place is returned but not kept, so
// a later call tries again.
int EntityEventQuest::GetSortNum() {
    if (_cached_sort_num >= 0) return _cached_sort_num;
    const ServerState* state = ServerState::Get();
    if (!state) return sort;
    if (ex_tower_kind == EX_TOWER_KIND::EXP || ex_tower_kind == EX_TOWER_KIND::GOLD) {
        const List<int> areas = state->m_QuestEventArea.Get(event_id);
        const List<int>& open = OpenToday(*state);
        // Also true when the event has no areas. Adding the id keeps the events of a group in
        // order: event 7 gets 2000007 as a closed tower, but 100007 while it is announced or shows
        // results.
        if (std::none_of(areas.begin(), areas.end(), [&](int area) { return open.Contains(area); }))
            sort = event_id + kClosedToday;
    } else if (event_id == 2 || event_id == 30) {  // the two that every player goes through once
        if (IsComplete(event_id)) sort = kDone;
    } else if (IsStandby() || IsResult()) {
        sort = event_id + kNotRunning;
    } else if (ex_tower_tab == EX_TOWER_TAB::EVENT_RE && sort < kDone && IsComplete(event_id)) {
        // Adding, not replacing, keeps finished events in their order: 12 becomes 10000012. The
        // test against kDone stops it from being added twice.
        sort += kDone;
    }
    return _cached_sort_num = sort;
}

// The record keeps one answer whatever `id` is, so callers outside should pass its own event_id.
// An event whose areas are unknown gives false without keeping it, so it is asked again.
bool EntityEventQuest::IsComplete(int id) {
    if (_cached_complete >= 0) return _cached_complete;
    const ServerState* state = ServerState::Get();
    const List<int>* areas = state ? state->m_QuestEventArea.Find(id) : nullptr;
    if (!areas) return false;
    int sub_event = 0;
    for (const int area : *areas) {
        const int promise = state->GetPromiseEvent(area);
        const Ptr<EntityEventQuest> other = promise != id ? state->m_EventQuest.Get(promise) : nullptr;
        // An area can belong to another event by promise; if that one is marked as a sub event, it
        // must be finished too. With several, the last one found counts.
        if (other && other->sub_event_flg) sub_event = promise;
        if (!state->IsAreaCleared(area)) {
            // One area that isn't cleared settles the matter, before any sub event is asked.
            _cached_complete = 0;
            return false;
        }
    }
    // Reached only when all areas here are cleared. The call runs on this same record, so the sub
    // event's answer is kept as this event's own.
    if (sub_event) return IsComplete(sub_event);
    _cached_complete = 1;
    return true;
}

}  // namespace zel
