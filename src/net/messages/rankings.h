// Scores and rankings, and battles against other players.
#pragma once

#include "engine/record/date.h"
#include "net/messages/command.h"
#include "net/messages/request.h"
#include "net/records/events.h"

namespace zel {

// EntityMatchUser is not among these, because OpponentArg reads its members in this header and so
// needs the full definition from an include.
struct BattleScoreDate;
struct EntityIncentive;
struct EntityOnlineAgentStatus;
struct IncentiveParam;
struct InfinityScoreData;
struct TeamRankingIncentive;
struct TeamScoreData;
struct WeeklyScoreData;

struct JsonReqBaseRegistScore : JsonReqBase {
    // The position in the list becomes the number in the text names, so a score and its date must
    // sit in the same element.
    explicit JsonReqBaseRegistScore(const List<BattleScoreDate>& scores);
};

// Lists go from rank `min` to `max`; with `my_range` both count from the player's own rank.
struct JsonReqGetWeeklyRanking : JsonReqBase {
    // Sends the type "weekly" and otherwise works like the monthly request.
    JsonReqGetWeeklyRanking(bool my_range, int min, int max);
};
struct JsonReqGetMonthlyRanking : JsonReqBase {
    JsonReqGetMonthlyRanking(bool my_range, int min, int max);
};
struct JsonReqGetTeamRanking : JsonReqBase {
    // The own rank is asked without any data, unlike in the weekly and monthly requests, which
    // send a type.
    JsonReqGetTeamRanking(bool my_range, int min, int max);
};
struct JsonReqGetEventRanking : JsonReqBase {
    // Carries three actions: the list, the own rank and the rewards by rank. The range applies to
    // the list only.
    JsonReqGetEventRanking(int event_id, bool my_range, int min, int max);
};
// Of a tower: "tower_1".
struct JsonReqGetScoreRanking : JsonReqBase {
    JsonReqGetScoreRanking(const std::string& key, bool my_range, int min, int max);
};
// The player's own best.
struct JsonReqGetPersonScoreRanking
    : RecordCommand<"getRanking", "ScoreRankings/getMyList", Arg<"ranking_key">, Arg<"min", int>, Arg<"max", int>> {
    JsonReqGetPersonScoreRanking(const std::string& key, int min, int max) : CommandIn(key, min, max) {
        // The key is still sent, with null in place of an action, so the message has the same two
        // keys as the other score ranking.
        AddNothing("getMyRank");
    }
};
using JsonReqGetTeamRankingIncentiveList = Command<"getIncentiveList", "TeamRankings/getIncentiveList">;

// The agent behind a row.
using JsonReqGetScoreAgentStatus =
    Command<"getStatus", "ScoreRankings/getAgentStatus", Arg<"ranking_key">, Arg<"user_id", int>>;
using JsonReqGetPersonScoreAgentStatus = Command<"getStatus", "ScoreRankings/getPersonAgentStatus", Arg<"ranking_id">>;
using JsonReqGetOnlineAgentStatus = Command<"getStatus", "Customers/getAgentStatus", Arg<"user_id", int>>;

// Stands in a Command where an Arg would, but turns one argument into two texts. Type names what
// the caller passes and Put writes it.
struct OpponentArg {
    using Type = EntityMatchUser;
    static void Put(Texts& texts, const EntityMatchUser& match_user) {
        // Both ids are written whichever of them is filled, so the server can tell a player from
        // an npc only by their values.
        texts.Add("user_id", match_user.user_id);
        texts.Add("npc_id", match_user.npc_id);
    }
};
using JsonReqBaseGetMatchData = Command<"matchData", "MatchBattles/getMatchData">;
using JsonReqBaseMatchBattleStart = Command<"battleStart", "MatchBattles/battleStart", OpponentArg>;
using JsonReqBaseMatchBattleEnd = Command<"battleEnd", "MatchBattles/battleEnd", OpponentArg, Arg<"score", int>>;
using JsonReqBaseMatchUpdate = Command<"matchingUpdate", "MatchBattles/matchingUpdate">;

// The fields without a suffix and those ending in _monthly are two parallel sets: rewards, score
// and next mark.
struct JsonResChunkRegistScore {
    RECORD(JsonResChunkRegistScore)
    List<Ptr<EntityIncentive>> incentives;
    int current_score = 0, next_mark = 0;
    List<Ptr<EntityIncentive>> incentives_monthly;
    int current_score_monthly = 0, next_mark_monthly = 0;
};
// The members are named after the keys of the request, because the server answers each action
// under its key and this record takes the whole answer. Renaming one here, without the request and
// the FIELDS list, would part it from its answer. The monthly ranking has the same shape and
// shares the type.
struct JsonResChunkGetWeeklyRanking {
    RECORD(JsonResChunkGetWeeklyRanking)
    List<Ptr<WeeklyScoreData>> getRanking;
    Ptr<WeeklyScoreData> getMyRank;
};
using JsonResChunkGetMonthlyRanking = JsonResChunkGetWeeklyRanking;
struct JsonResChunkGetTeamRanking {
    RECORD(JsonResChunkGetTeamRanking)
    List<Ptr<TeamScoreData>> getRanking;
    Ptr<TeamScoreData> getMyRank;
};
// Pairs one named range of ranks with its rewards; an event answer holds a list of these.
struct JsonResDataGetRankIncentive {
    RECORD(JsonResDataGetRankIncentive)
    std::string range_name;
    List<Ptr<IncentiveParam>> incentives;
};
struct JsonResChunkGetEventRanking {
    RECORD(JsonResChunkGetEventRanking)
    List<Ptr<WeeklyScoreData>> getRanking;
    Ptr<WeeklyScoreData> getMyRank;
    // Answers the third action, which only the event request sends.
    List<Ptr<JsonResDataGetRankIncentive>> getRankIncentive;
};
struct JsonResChunkGetScoreRanking {
    RECORD(JsonResChunkGetScoreRanking)
    List<Ptr<InfinityScoreData>> getRanking;
    Ptr<InfinityScoreData> getMyRank;
};
// Lies inside the answer to matchData, not at its top level.
struct JsonResMatchEntry {
    RECORD(JsonResMatchEntry)
    int open_status = 0;
    DateTime next_match_time;
    int point = 0, last_battle_count = 0, last_match_change = 0, battle_lock_time = 0;
    List<Ptr<EntityMatchUser>> phase_match_user;
};
// Here the result comes with points, whereas the answers to battleStart and matchingUpdate hold a
// result and nothing more.
struct JsonResMatchBattleEnd {
    RECORD(JsonResMatchBattleEnd)
    std::string result;
    int point = 0, diff_point = 0;
};
// The last argument is the key of the request. The person ranking reads getRanking directly as a
// list, as its getMyRank is sent as null. The three status requests share the key getStatus and
// one answer type.
ANSWER(JsonResRegistScore, Ptr<JsonResChunkRegistScore>, registScore)
ANSWER(JsonResChunkGetPersonScoreRanking, List<Ptr<InfinityScoreData>>, getRanking)
ANSWER(JsonResChunkGetTeamRankingIncentiveList, List<Ptr<TeamRankingIncentive>>, getIncentiveList)
ANSWER(JsonResChunkOnlineAgentStatus, Ptr<EntityOnlineAgentStatus>, getStatus)
using JsonResChunkScoreAgentStatus = JsonResChunkOnlineAgentStatus;
using JsonResChunkPersonScoreAgentStatus = JsonResChunkOnlineAgentStatus;
// Start and update are nested: the outer answer sits under the request's key and holds an inner
// one with the text under "result".
ANSWER(JsonResChunkGetMatchData, Ptr<JsonResMatchEntry>, matchData)
ANSWER(JsonResMatchBattleStart, std::string, result)
ANSWER(JsonResChunkMatchBattleStart, Ptr<JsonResMatchBattleStart>, battleStart)
ANSWER(JsonResChunkMatchBattleEnd, Ptr<JsonResMatchBattleEnd>, battleEnd)
ANSWER(JsonResMatchUpdate, std::string, result)
ANSWER(JsonResChunkMatchUpdate, Ptr<JsonResMatchUpdate>, matchingUpdate)

}  // namespace zel
