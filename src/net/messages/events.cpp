/*
 * Builds the batches that ask the server about events and exchanges, and lists the fields of the
 * matching answers. Each constructor adds chunks under keys that the answer type repeats as member
 * names, so a key, its member and its FIELDS entry change together. A part that isn't wanted is
 * entered with AddNothing rather than left out. The exchange batch starts with such empty entries,
 * and its AddReq methods fill them before it is sent; one of them also stamps ServerState, which
 * the friend coin check in home.cpp reads.
 */
#include "net/messages/events.h"

#include "data/defs/tables/rewards.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "net/records/server_state.h"

namespace zel {

FIELDS(JsonResGetBigBossEventData, getEventData, getMyRank, getBigBossBattle, getMarkIncentive, checkRescueStatus)
FIELDS(JsonResGetFortressEventData, getEventData, getMyRank, getMarkIncentive, checkRescueStatus)
FIELDS(JsonResGetRefineEventData, getEventData, checkResult, checkRescueStatus)
FIELDS(JsonResChunkUpdateEventData, status, event_current_point, event_mark_incentives, event_next_mark)
FIELDS(JsonResChunkGetEventBonusAgent, strong, little_strong)
FIELDS(JsonResGetExchangeList, getList, getPoint, getFriendCoin, checkFriendCoinStock)
FIELDS(JsonReqChunkCheckYearCamp, valid_free_gacha, valid_pop_vote, incentive_rest_stage, incentive_rest_ticket,
       incentive_current_ticket, incentive_max_ticket, check_invite_badge, event_valid, event_badge, event_id,
       event_label, sale_valid, sale_badge, sale_label, sale_key, login_valid, login_badge, login_label, login_key,
       login_campaign_num, pv_label_1, pv_file_1, pv_badge_1, pv_label_2, pv_file_2, pv_badge_2, gacha1_valid,
       gacha1_badge, gacha1_label, gacha1_key, gacha2_valid, gacha2_badge, gacha2_label, gacha2_key)
FIELDS(JsonReqChunkCheckInvite, invite_count, is_code_regist, is_lottery_regist, valid_lottery, lottery_entitled,
       lottery_entitled_first_num, valid_input, valid_input_regist, input_condition_stage_clear, is_getted,
       regist_mail_address, start_date, end_date, announce_date_str)
FIELDS(JsonResCheckInvite, checkInvite, getCode)
FIELDS(JsonResChunkInviteCodeFin, status, message, incentive)
FIELDS(JsonResChunkInviteLotteryFin, status, message)

namespace {

// Adds one chunk whose sole text is event_id: for event 31 and key getMyRank, the chunk asks
// Events/getMyRank with event_id=31.
void AddForEvent(JsonReqBase& request, const char* chunk, const char* action, int event_id) {
    request.Add(chunk, {action, {{"event_id", AsText(event_id)}}});
}

}  // namespace

JsonReqGetBigBossEventData::JsonReqGetBigBossEventData(int event_id) {
    AddForEvent(*this, "getEventData", "Events/getEventData", event_id);
    AddForEvent(*this, "getMyRank", "Events/getMyRank", event_id);
    // The key differs from the action's own name, getBattle; the answer's member is named after
    // the key.
    AddForEvent(*this, "getBigBossBattle", "BigBossBattles/getBattle", event_id);
    AddForEvent(*this, "getMarkIncentive", "Events/getMarkIncentive", event_id);
    AddRescueStatus(*this);
}

JsonReqGetFortressEventData::JsonReqGetFortressEventData(int event_id, bool is_ranking) {
    AddForEvent(*this, "getEventData", "Events/getEventData", event_id);
    // Without a ranking the key getMyRank still goes in, but with no action, so the batch has the
    // same keys either way.
    if (is_ranking)
        AddForEvent(*this, "getMyRank", "Events/getMyRank", event_id);
    else
        AddNothing("getMyRank");
    AddForEvent(*this, "getMarkIncentive", "Events/getMarkIncentive", event_id);
    AddRescueStatus(*this);
}

JsonReqGetRefineEventData::JsonReqGetRefineEventData(int event_id) {
    AddForEvent(*this, "getEventData", "Events/getEventData", event_id);
    AddForEvent(*this, "checkResult", "BigBossBattles/checkResult", event_id);
    AddRescueStatus(*this);
}

JsonReqUpdateEventData::JsonReqUpdateEventData(int event_id, Dictionary<std::string, int> post_data) {
    // event_id joins the caller's entries before SetData, so {step_point: 5, step: 2} for event 31
    // becomes one chunk with three values. Callers leave event_id out of post_data.
    post_data.Add("event_id", event_id);
    JsonReqChunk chunk("Events/updateEventData");
    chunk.SetData(post_data);
    Add("updateEventData", chunk);
}

// The temporary command builds the getList chunk, and its base part becomes this request. The
// entity gives two texts, key and target_id, through CampaignArg.
JsonReqGetExchangeList::JsonReqGetExchangeList(const EntityCampaign& entity, int step, int half)
    : JsonReqBase(Command<"getList", "EventExchanges/getList", CampaignArg, Arg<"step", int>, Arg<"half", int>>(
          entity, step, half)) {
    // These keys hold empty entries until an AddReq method replaces them.
    for (const char* key : {"getPoint", "getFriendCoin", "checkFriendCoinStock"}) AddNothing(key);
}
void JsonReqGetExchangeList::AddReqGetPoint(int event_id) {
    // Assignment replaces the entry made by the constructor; after a second call with another
    // event, only the last id remains.
    chunks["getPoint"] = JsonReqChunk("EventExchanges/getPoint", {{"event_id", AsText(event_id)}});
}
void JsonReqGetExchangeList::AddReqGetFriendCoin() {
    chunks["getFriendCoin"] = JsonReqChunk("EventExchanges/getFriendCoin");
}
void JsonReqGetExchangeList::AddReqCheckFriendCoin() {
    chunks["checkFriendCoinStock"] = JsonReqChunk("Friends/checkFriendCoinStock");
    // The time is set when the chunk is built, not when an answer comes. It opens a new span of
    // 600 seconds in which AddFriendCoins asks again; without a ServerState nothing is noted.
    if (ServerState* state = ServerState::Get()) state->m_LastCheckFriendCoinStock = DateTime::LocalNow();
}

}  // namespace zel
