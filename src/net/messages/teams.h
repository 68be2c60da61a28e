// Teams: founding, finding and leading them, and what their members tell each other.
#pragma once

#include "engine/record/codec.h"
#include "net/messages/command.h"
#include "net/messages/home.h"

namespace zel {

// Names are enough here, as these records appear only as template arguments in the answers below.
// Code that reads a member, such as one of a team or a chat entry, has to include the record's own
// header. JsonResChunkCheckTeam is used below without being declared here, so it has to come from
// one of the includes.
struct EntityIncentive;
struct EntityTeam;
struct EntityTeamChatLog;
struct EntityTeamMember;
struct EntityTeamRequest;

using TeamArg = Arg<"team_id">;
using MemberArg = Arg<"user_id", int>;  // a member, or somebody who wants to be one

using JsonReqCheckTeam = Command<"checkTeam", "Teams/checkTeam">;
using JsonReqFirstViewTeam = Command<"firstViewTeam", "Teams/firstViewTeam">;
using JsonReqCreateTeam = Command<"createTeam", "Teams/createTeam", Arg<"team_name">, Arg<"message">,
                                  Arg<"recruit", bool>, Arg<"policy_type", int>, Arg<"approval_type", int>>;
using JsonReqUpdateTeamSetting = Command<"updateTeamSetting", "Teams/updateTeamSetting", Arg<"message">,
                                         Arg<"recruit", bool>, Arg<"policy_type", int>, Arg<"approval_type", int>>;
using JsonReqGetTeamSearch = Command<"getTeamSearch", "teams/searchTeam", Arg<"team_name">, Arg<"owner_code">,
                                     Arg<"policy_type", int>, Arg<"approval_type", int>, Arg<"recommend", int>>;
using JsonReqGetTeam = Command<"getTeam", "Teams/getTeam", TeamArg>;
using JsonReqGetTeamMember = Command<"getTeamMember", "Teams/getTeamMember", TeamArg>;

using JsonReqEntryTeam = Command<"entryTeam", "Teams/entryTeam", TeamArg>;
using JsonReqEntryOwnerTeam = Command<"entryOwnerTeam", "Teams/entryOwnerTeam">;
using JsonReqRequestTeam = Command<"requestTeam", "Teams/requestTeam", TeamArg>;
using JsonReqRequestCancelTeam = Command<"requestCancelTeam", "Teams/cancelRequestTeam", TeamArg>;
using JsonReqOptoutTeam = Command<"optoutTeam", "Teams/optoutTeam">;

using JsonReqGetTeamRequestList = Command<"getTeamRequestList", "teams/getRequestList">;
using JsonReqRequestApprovalTeam = Command<"requestApprovalTeam", "Teams/approvalRequestTeam", MemberArg>;
using JsonReqRequestRemoveTeam = Command<"requestRemoveTeam", "Teams/removeRequestTeam", MemberArg>;
using JsonReqOwnerTransferTeam = Command<"ownerTransferTeam", "Teams/ownerTransferTeam", MemberArg>;
using JsonReqSubOwnerAppointTeam = Command<"subOwnerAppointTeam", "Teams/subOwnerAppointTeam", MemberArg>;
using JsonReqSubOwnerDismissalTeam = Command<"subOwnerDismissalTeam", "Teams/subOwnerDismissalTeam", MemberArg>;
using JsonReqUnfrockTeam = Command<"unfrockTeam", "Teams/unfrockTeam", MemberArg>;

using JsonReqGetTeamChat = Command<"getTeamChat", "Teams/getTeamChat", Arg<"log_id">>;
using JsonReqAddTeamChat = Command<"addTeamChat", "Teams/addTeamChat", Arg<"message">>;
using JsonReqChangeChatAgent = Command<"changeChatAgent", "Customers/changeChatAgent", Arg<"agent", int>>;
using JsonReqGetTeamRankIncentive = Command<"getTeamRankIncentive", "Teams/getTeamRankIncentive">;

// The only answer here with a record of its own, because it brings two values at once. Its fields
// are listed again in the source file, and a new member has to be added in both places.
struct JsonResChunkGetTeamRankIncentive {
    RECORD(JsonResChunkGetTeamRankIncentive)
    int rank = 0;
    // A new record starts with rank 0 and no rewards, so code that shows them should be ready for
    // an empty list.
    List<Ptr<EntityIncentive>> incentives;
};
// Every request above has its answer here, tied to it by the last argument, which repeats the
// request's key and not its action. The two can differ: requestCancelTeam calls
// Teams/cancelRequestTeam, yet its answer is looked for under requestCancelTeam. Founding a team,
// changing its settings and entryOwnerTeam bring back a team record, whereas entryTeam,
// requestTeam and the actions on members bring only text. After those, a caller that needs the new
// state of the team has to ask for it with getTeam or getTeamMember.
ANSWER(JsonResCheckTeam, Ptr<JsonResChunkCheckTeam>, checkTeam)
ANSWER(JsonResFirstViewTeam, std::string, firstViewTeam)
ANSWER(JsonResCreateTeam, Ptr<EntityTeam>, createTeam)
ANSWER(JsonResUpdateTeamSetting, Ptr<EntityTeam>, updateTeamSetting)
ANSWER(JsonResGetTeamSearch, List<Ptr<EntityTeam>>, getTeamSearch)
ANSWER(JsonResGetTeam, Ptr<EntityTeam>, getTeam)
ANSWER(JsonResGetTeamMember, List<Ptr<EntityTeamMember>>, getTeamMember)
ANSWER(JsonResEntryTeam, std::string, entryTeam)
ANSWER(JsonResEntryOwnerTeam, Ptr<EntityTeam>, entryOwnerTeam)
ANSWER(JsonResRequestTeam, std::string, requestTeam)
ANSWER(JsonResRequestCancelTeam, std::string, requestCancelTeam)
ANSWER(JsonResOptoutTeam, std::string, optoutTeam)
ANSWER(JsonResGetTeamRequestList, List<Ptr<EntityTeamRequest>>, getTeamRequestList)
ANSWER(JsonResRequestApprovalTeam, std::string, requestApprovalTeam)
ANSWER(JsonResRequestRemoveTeam, std::string, requestRemoveTeam)
ANSWER(JsonResOwnerTransferTeam, std::string, ownerTransferTeam)
ANSWER(JsonResSubOwnerAppointTeam, std::string, subOwnerAppointTeam)
ANSWER(JsonResSubOwnerDismissalTeam, std::string, subOwnerDismissalTeam)
ANSWER(JsonResUnfrockTeam, std::string, unfrockTeam)
ANSWER(JsonResGetTeamChat, List<Ptr<EntityTeamChatLog>>, getTeamChat)
ANSWER(JsonResAddTeamChat, std::string, addTeamChat)
ANSWER(JsonResChangeChatAgent, std::string, changeChatAgent)
ANSWER(JsonResGetTeamRankIncentive, Ptr<JsonResChunkGetTeamRankIncentive>, getTeamRankIncentive)

}  // namespace zel
