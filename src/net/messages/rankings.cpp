/*
 * Builds the requests that register scores and fetch rankings. Most ranking requests carry two
 * actions in one message, getRanking for a stretch of the list and getMyRank for the player's own
 * row, so that one answer fills both. The small helpers keep the texts for the range and the term
 * alike in all of them.
 */
#include "net/messages/rankings.h"

#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/scores.h"

namespace zel {

FIELDS(JsonResChunkRegistScore, incentives, current_score, next_mark, incentives_monthly, current_score_monthly,
       next_mark_monthly)
FIELDS(JsonResChunkGetWeeklyRanking, getRanking, getMyRank)
FIELDS(JsonResChunkGetTeamRanking, getRanking, getMyRank)
FIELDS(JsonResDataGetRankIncentive, range_name, incentives)
FIELDS(JsonResChunkGetEventRanking, getRanking, getMyRank, getRankIncentive)
FIELDS(JsonResChunkGetScoreRanking, getRanking, getMyRank)
FIELDS(JsonResMatchEntry, open_status, next_match_time, point, last_battle_count, last_match_change, battle_lock_time,
       phase_match_user)
FIELDS(JsonResMatchBattleEnd, result, point, diff_point)

namespace {

Texts Range(bool my_range, int min, int max) {
    return {{"my_range", AsText(my_range)}, {"min", AsText(min)}, {"max", AsText(max)}};
}

// The range comes by value, so adding the type leaves the caller's texts alone. The player's own
// rank needs only the type, not the range.
void AddTerm(JsonReqBase& request, const char* type, Texts range) {
    range.Add("type", type);
    request.Add("getRanking", {"ScoreTerms/getList", range});
    request.Add("getMyRank", {"ScoreTerms/getMyRank", {{"type", type}}});
}

}  // namespace

JsonReqBaseRegistScore::JsonReqBaseRegistScore(const List<BattleScoreDate>& scores) {
    Texts texts;
    // Each score and its date share an index: the first pair is score_0 and score_date_0. An empty
    // list still sends the action, without texts.
    for (std::size_t i = 0; i < scores.size(); ++i) {
        texts.Add(fmt::format("score_{}", i), AsText(scores[i].score));
        texts.Add(fmt::format("score_date_{}", i), scores[i].date);
    }
    Add("registScore", {"ScoreTerms/registScore", texts});
}

JsonReqGetWeeklyRanking::JsonReqGetWeeklyRanking(bool my_range, int min, int max) {
    AddTerm(*this, "weekly", Range(my_range, min, max));
}
JsonReqGetMonthlyRanking::JsonReqGetMonthlyRanking(bool my_range, int min, int max) {
    AddTerm(*this, "monthly", Range(my_range, min, max));
}

JsonReqGetTeamRanking::JsonReqGetTeamRanking(bool my_range, int min, int max) {
    Add("getRanking", {"TeamRankings/getList", Range(my_range, min, max)});
    // Built without texts, so data and hash stay empty and are sent as null.
    Add("getMyRank", JsonReqChunk("TeamRankings/getMyRank"));
}

JsonReqGetEventRanking::JsonReqGetEventRanking(int event_id, bool my_range, int min, int max) {
    const Texts event{{"event_id", AsText(event_id)}};
    // A copy, because the other two actions send event_id alone. In the list it stands before the
    // range, also in the hash.
    Texts list = event;
    for (const auto& [key, value] : Range(my_range, min, max)) list.Add(key, value);
    Add("getRanking", {"Events/getRanking", list});
    Add("getMyRank", {"Events/getMyRank", event});
    Add("getRankIncentive", {"Events/getRankIncentive", event});
}

JsonReqGetScoreRanking::JsonReqGetScoreRanking(const std::string& key, bool my_range, int min, int max)
    : JsonReqBase(RecordCommand<"getRanking", "ScoreRankings/getList", Arg<"ranking_key">, Arg<"my_range", bool>,
                                Arg<"min", int>, Arg<"max", int>>(key, my_range, min, max)) {
    // The copy keeps data and hash. Only the url changes, and since the hash covers the data
    // alone, it still fits. The own rank is therefore asked with the same key and range as the
    // list.
    JsonReqChunk own = *chunks.At("getRanking");
    own.url = "ScoreRankings/getMyRank";
    Add("getMyRank", own);
}

}  // namespace zel
