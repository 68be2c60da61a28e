// The mail box, where rewards wait, and the rewards of achievements.
#pragma once

#include "engine/record/date.h"
#include "net/messages/command.h"
#include "net/messages/request.h"

namespace zel {

struct EntityAcvData;
struct EntityGemIncentive;
struct EntityIncentive;
struct MailIncentive;

// A Command argument that may write nothing, for the two status updates that can be sent again.
struct RetryArg {
    using Type = bool;
    static void Put(Texts& texts, bool is_retry) {
        // False leaves the text out instead of writing "0", so the data and hash of a first try
        // hold no retry entry.
        if (is_retry) texts.Add("retry", "1");
    }
};

using JsonReqAddIncentive =
    Command<"addIncentive", "Incentives/addIncentive", Arg<"data_list", List<Ptr<MailIncentive>>>>;
// What has come since then.
struct JsonReqGetIncentive : RecordCommand<"getIncentive", "incentives/getIncentive", Arg<"sync_distribute">> {
    // The time is turned into text here because this action uses dashes, colons and a "T", not the
    // compact digits that AsText writes for dates.
    explicit JsonReqGetIncentive(DateTime sync_time) : CommandIn(sync_time.Text("yyyy-MM-ddTHH:mm:ss")) {}
};
using JsonReqGetIncentiveList = Command<"getIncentive", "incentives/getList", Arg<"status", int>, Arg<"limit", int>,
                                        Arg<"page", int>, Arg<"id_only", int>>;
using JsonReqGetGemIncentiveList = Command<"getIncentive", "incentives/getGemList">;
// These were taken.
using JsonReqUpdateIncentiveStatus =
    Command<"updateStatus", "Incentives/updateStatus", Arg<"incentive_ids", List<std::string>>, RetryArg>;
using JsonReqUpdateGemIncentiveStatus =
    Command<"updateStatus", "Incentives/gemIncentiveUpdateStatus", Arg<"incentive_ids", List<std::string>>, RetryArg>;
// One step, or all that were reached.
struct JsonReqGetAcvFin : JsonReqBase {
    // Sends the fields of the step themselves, while the lump request wraps its steps in
    // data_list.
    explicit JsonReqGetAcvFin(const EntityAcvData& step);
};
using JsonReqGetAcvLumpFin =
    Command<"GetAcvLumpFin", "Games/getAcvLumpFin", Arg<"data_list", List<Ptr<EntityAcvData>>>>;

ANSWER(JsonResAddIncentive, std::string, addIncentive)
ANSWER(JsonResGetIncentiveList, List<Ptr<EntityIncentive>>, getIncentive)
using JsonResChunkGetIncentive = JsonResGetIncentiveList;
// Gem rewards come under getIncentive too, but as another record, so read the answer by the
// request that was sent.
ANSWER(JsonResGetGemIncentiveList, List<Ptr<EntityGemIncentive>>, getIncentive)
ANSWER(JsonResUpdateIncentiveStatus, std::string, updateStatus)
ANSWER(JsonResUpdateGemIncentiveStatus, std::string, updateStatus)
ANSWER(JsonResGetAcvFin, std::string, GetAcvFin)
ANSWER(JsonResGetAcvLumpFin, std::string, GetAcvLumpFin)

}  // namespace zel
