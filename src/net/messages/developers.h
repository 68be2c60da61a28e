// What developers ask of the server: points, bosses that appear, counts that begin anew. No screen sends these.
#pragma once

#include "engine/record/codec.h"
#include "net/messages/events.h"
#include "net/messages/teams.h"

namespace zel {

// Both records appear below only inside Ptr, so their names are enough here. Code that reads their
// members needs the header with the full definition.
struct EntityBigBossData;
struct EntityCustomer;

// The test of the connection.
using JsonReqBaseTestGameGetUser = Command<"getUser", "games/getUser">;
// The last argument repeats the command's chunk name, getUser, because that is the key under which
// the answer stands. JsonReqBaseGetUser uses the same key and action but adds user texts and asks
// for two more chunks; this test takes no arguments and expects the customer record alone.
ANSWER(JsonResChunkTestGameGetUser, Ptr<EntityCustomer>, getUser)

using PointArg = Arg<"point", int>;
using RankArg = Arg<"boss_rank", int>;

// Several actions share a chunk's name.
using JsonReqDebugAddBigBossClear =
    Command<"addBigBossClear", "Battles/debugAddBigBossClear", EventArg, Arg<"stage_id", int>>;
using JsonReqDebugAddEventPoint = Command<"addEventPoint", "Events/addEventPoint", EventArg, PointArg>;
using JsonReqDebugSetEventPoint = Command<"addEventPoint", "Events/setEventPoint", EventArg, PointArg>;
using JsonReqDebugDeleteEventData = Command<"addEventPoint", "Events/deleteEventData", EventArg>;
using JsonReqDebugAddEventStepPoint =
    Command<"addEventStepPoint", "Events/addEventStepPoint", EventArg, Arg<"step_point", int>>;
using JsonReqDebugResetEventStepPoint = Command<"addEventStepPoint", "Events/resetEventStepPoint", EventArg>;

using JsonReqDebugGuerrillaApperBoss =
    Command<"debugGuerrillaApperBoss", "Battles/debugGuerrillaApperBoss", EventArg, Arg<"is_hard", bool>, RankArg>;
using JsonReqDebugGuerrillaApperExtream =
    Command<"debugGuerrillaApperExtream", "Battles/debugGuerrillaApperExtream", EventArg, Arg<"step", int>>;
using JsonReqDebugGuerrillaApperAgentRapture =
    Command<"debugGuerrillaApperAgentRapture", "Battles/debugGuerrillaApperAgentRapture", EventArg>;
using JsonReqDebugGuerrillaApperNeoRapture =
    Command<"debugGuerrillaApperNeoRapture", "Battles/debugGuerrillaApperNeoRapture", EventArg>;
using JsonReqDebugGuerrillaApperSoloRapture =
    Command<"debugGuerrillaApperSoloRapture", "Battles/debugGuerrillaApperSoloRapture", EventArg>;
using JsonReqDebugGuerrillaApperTeamRapture =
    Command<"debugGuerrillaApperTeamRapture", "Battles/debugGuerrillaApperTeamRapture", EventArg>;
using JsonReqDebugGuerrillaSetBossRank =
    Command<"debugGuerrillaSetBossRank", "Battles/debugGuerrillaSetBossRank", EventArg, RankArg>;

using JsonReqDebugResetDailyGacha = Command<"resetDailyGacha", "Purchases/resetDailyGacha">;
using JsonReqDebugResetGachaCount = Command<"resetGachaCount", "Purchases/resetGachaCount">;
using JsonReqDebugResetPayment = Command<"resetPayment", "Payments/resetPayment">;
using JsonReqDebugResetRegisted = Command<"resetRegisted", "Customers/resetRegisted">;
using JsonReqDebugResetExchange = Command<"resetExchange", "EventExchanges/debugResetExchange", CampaignArg>;
using JsonReqDebugSetTeamLv = Command<"debugSetTeamLv", "Teams/debugSetTeamLv", TeamArg, Arg<"lv", int>>;
using JsonReqDebugSetTeamPersonalPoint =
    Command<"debugSetTeamPersonalPoint", "Teams/debugSetTeamPersonalPoint", TeamArg, PointArg>;

// Some answers stand there without a chunk.
struct JsonResDebugAddEventPoint {
    // The add, set and delete commands above share the chunk name addEventPoint, so the action
    // path alone tells them apart. The three aliases below are this same type, not copies: a field
    // changed here also changes in the set, step and reset answers, and the FIELDS list in
    // developers.cpp must name it as well.
    RECORD(JsonResDebugAddEventPoint)
    std::string status;
    // Both begin at 0, so a zero alone doesn't show that an answer was read.
    int prev_point = 0, current_point = 0;
};
using JsonResDebugSetEventPoint = JsonResDebugAddEventPoint;
using JsonResDebugAddEventStepPoint = JsonResDebugAddEventPoint;
using JsonResDebugResetEventStepPoint = JsonResDebugAddEventPoint;
// The two answers with status name a field, not a chunk: their commands go out as addBigBossClear
// and addEventPoint, yet the text is read from the key status. The others use the chunk name of
// their command, such as resetPayment, so rename both together. debugSetTeamLv returns the same
// record as checkTeam in the home batch, while debugSetTeamPersonalPoint returns a bare number.
ANSWER(JsonResDebugAddBigBossClear, std::string, status)
ANSWER(JsonResDebugDeleteEventData, std::string, status)
ANSWER(JsonResDebugGuerrillaApperExtream, Ptr<EntityBigBossData>, debugGuerrillaApperExtream)
ANSWER(JsonResDebugGuerrillaApperAgentRapture, Ptr<EntityBigBossData>, debugGuerrillaApperAgentRapture)
ANSWER(JsonResDebugGuerrillaApperNeoRapture, Ptr<EntityBigBossData>, debugGuerrillaApperNeoRapture)
ANSWER(JsonResDebugGuerrillaApperSoloRapture, Ptr<EntityBigBossData>, debugGuerrillaApperSoloRapture)
ANSWER(JsonResDebugGuerrillaApperTeamRapture, Ptr<EntityBigBossData>, debugGuerrillaApperTeamRapture)
ANSWER(JsonResDebugResetDailyGacha, std::string, resetDailyGacha)
ANSWER(JsonResDebugResetGachaCount, std::string, resetGachaCount)
ANSWER(JsonResDebugResetPayment, std::string, resetPayment)
ANSWER(JsonResDebugResetRegisted, std::string, resetRegisted)
ANSWER(JsonResDebugResetExchange, std::string, resetExchange)
ANSWER(JsonResDebugSetTeamLv, Ptr<JsonResChunkCheckTeam>, debugSetTeamLv)
ANSWER(JsonResDebugSetTeamPersonalPoint, int, debugSetTeamPersonalPoint)

}  // namespace zel
