/*
 * Lists the fields of the score records by name and stamps a new battle score with the app's
 * external time as fourteen digits, year first, so that the texts sort by time.
 */
#include "net/records/scores.h"

#include "app/frame/app.h"

namespace zel {

FIELDS(BattleScoreDate, score, date)
FIELDS(WeeklyScoreData, user_id, agent_id, name, rank, score, good_count, pass_score)
FIELDS(InfinityScoreData, ranking_id, user_id, agent_id, name, rank, score)
FIELDS(TeamScoreData, team_id, agent_id, team_name, team_rank, member_count, member_max, rank, score)
FIELDS(IncentiveParam, kind, data, count)
FIELDS(TeamRankingIncentive, srank, erank, emblem, kind, data, count)

BattleScoreDate::BattleScoreDate(int reached)
    : score(reached), date(Sys::App()->GetExternalDateTime().Text("yyyyMMddHHmmss")) {}

}  // namespace zel
