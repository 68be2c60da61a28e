// Scores, rankings and what they earn.
#pragma once

#include "engine/record/codec.h"

namespace zel {

NUMBER_ID(AGENT_ID);

// The score of one battle, until the server has it.
struct BattleScoreDate {
    RECORD(BattleScoreDate)
    int score = 0;
    std::string date;

    BattleScoreDate() = default;
    explicit BattleScoreDate(int reached);  // now
};

// A row of the weekly, monthly and event rankings.
struct WeeklyScoreData {
    RECORD(WeeklyScoreData)
    int user_id = 0;
    AGENT_ID agent_id{};
    std::string name;
    int rank = 0, score = 0, good_count = 0;
    int pass_score = 0;  // up to which a pass has paid the marks of the month; in the player's own row
};

// A row of a tower's ranking.
struct InfinityScoreData {
    RECORD(InfinityScoreData)
    std::string ranking_id;
    int user_id = 0;
    AGENT_ID agent_id{};
    std::string name;
    int rank = 0, score = 0;
};

struct TeamScoreData {
    RECORD(TeamScoreData)
    std::string team_id;
    AGENT_ID agent_id{};
    std::string team_name;
    int team_rank = 0, member_count = 0, member_max = 0, rank = 0, score = 0;
};

struct IncentiveParam {
    RECORD(IncentiveParam)
    int kind = 0, data = 0, count = 0;
};

// What the teams from one rank to another get.
struct TeamRankingIncentive {
    RECORD(TeamRankingIncentive)
    int srank = 0, erank = 0, emblem = 0, kind = 0, data = 0, count = 0;
};

}  // namespace zel
