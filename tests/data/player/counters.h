// What achievements count, by name: a deed that forgets one of them shows.
#pragma once

#include <map>
#include <string>

#include "data/defs/achievement_kind.h"
#include "data/player/achievements.h"
#include "data/player/user_game_data.h"

namespace zel {

inline std::map<std::string, int> Counters(const UserGameData& player) {
    std::map<std::string, int> counters;
    const auto add = [&]<class Kind>(const UserAcvRecord::Set& set, Kind end, const char* when) {
        set->SizeCheck(static_cast<int>(end));  // days and weeks choose some of them
        for (int kind = 0; kind < static_cast<int>(end); ++kind)
            counters[EnumText(Kind{kind}) + when] = set->GetValue(kind);
    };
    add(player.m_AcvRecord.GetIngameData(), ACV_KIND::MAX_NUM, "");
    add(player.m_AcvRecord.GetDailyData(), ACV_DAY_KIND::MAX_NUM, " today");
    add(player.m_AcvRecord.GetWeeklyData(), ACV_WEEK_KIND::MAX_NUM, " this week");
    return counters;
}

}  // namespace zel
