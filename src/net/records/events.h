// Events: their dates, and how far the player has come.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class EX_TOWER_KIND : int;
enum class EX_TOWER_TAB : int;

struct EntityEventData {
    RECORD(EntityEventData)
    int point = 0, step = 0, step_point = 0;
};

struct JsonResGetEventData9 {
    RECORD(JsonResGetEventData9)
    Ptr<EntityEventData> getEventData;
};
// Some events had a class of their own; what it holds is the same.
using EntityEventData9 = EntityEventData;
using EntityEventData12 = EntityEventData;
using JsonResGetEventData12 = JsonResGetEventData9;
using EntityEventData14 = EntityEventData;
using JsonResGetEventData14 = JsonResGetEventData9;
using EntityEventData16 = EntityEventData;
using JsonResGetEventData16 = JsonResGetEventData9;

struct EntityEventPoint {
    RECORD(EntityEventPoint)
    int point = 0, acc_point = 0;
};

struct EntityEventQuest {
    RECORD(EntityEventQuest)
    int event_id = 0, event_re = 0;
    EX_TOWER_KIND ex_tower_kind{};
    EX_TOWER_TAB ex_tower_tab{};
    std::string title, sub_text, desc_text, logo_file, banner_standby, banner_big, banner_small;
    bool banner_flg = false;
    std::string banner_file;
    bool novel_banner_flg = false;
    std::string novel_banner_file;
    bool pop_flg = false;
    std::string pop_file;
    DateTime standby_date, start_date, end_date, result_date, half_date;
    List<std::string> desc_image_list;
    int open_key = 0;
    std::string open_keys;
    bool sub_event_flg = false;
    int base_event_id = 0, sort = 0;

    bool IsValidDate() const;
    bool IsValidHalf() const;  // the second half
    bool IsStandby() const;    // announced
    bool IsResult() const;     // over, but its results still stand
    const std::string& BigBanner();
    const std::string& SmallBanner();
    void CheckBannerChange();
    double GetDiffTime() const;
    std::optional<std::string> GetDiffTimeLabel(const std::string& str) const;
    int GetSortNum();  // its place in the list of events
    bool IsComplete(int event_id);

  private:
    // Answers that hold until the server sends a new record.
    int _cached_sort_num = -1, _cached_complete = -1;
    std::string _cached_banner_big, _cached_banner_small;
};

struct EntityEventSchedule {
    RECORD(EntityEventSchedule)
    int event_id = 0;
    DateTime start, end;
};

struct EntityMatchUser {
    RECORD(EntityMatchUser)
    std::string user_id, nickname, npc_id;
    int score = 0;
    bool status = false;
};

struct EntityWarStages {
    RECORD(EntityWarStages)
    int id = 0, line_id = 0, area_id = 0;
    DateTime entry_start, match_start, war_start, result_start, end;
    int status = 0;
    std::string line, area, current_phase;
};

// The areas of the weekly towers that are open on one day.
struct EntityWeeklyTower {
    RECORD(EntityWeeklyTower)
    List<int> exp_area_ids;
};

}  // namespace zel
