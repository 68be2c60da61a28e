// Events, exchanges, collaborations, invitations and codes.
#pragma once

#include "engine/record/date.h"
#include "engine/record/dictionary.h"
#include "engine/record/enum.h"
#include "net/messages/command.h"
#include "net/messages/home.h"
#include "net/messages/request.h"
#include "net/records/campaigns.h"

namespace zel {

// List<AGENT_ID> below needs this name. friends.h declares it for itself too.
NUMBER_ID(AGENT_ID);

// Ptr needs no more than the names of these records here. EntityCampaign is different: the
// argument types below read its members inline, which is why campaigns.h is included.
struct EntityBigBossData;
struct EntityEventData;
struct EntityEventPoint;
struct EntityExchangeGoods;
struct EntityIncentive;
struct WeeklyScoreData;
struct event_mark_incentive_tblRow;

using EventArg = Arg<"event_id", int>;
// An argument type for Command: Type is what the request's constructor takes, and Put writes it
// into the chunk's texts. A whole campaign is passed, but only its code is sent.
struct CampaignCodeArg {
    using Type = EntityCampaign;
    static void Put(Texts& texts, const EntityCampaign& entity) { texts.Add("key", entity.code); }
};
// Like CampaignCodeArg, but one argument becomes two texts: a campaign with code "abc" and num 12
// gives key=abc and target_id=12. The collaboration commands use the shorter form, getList and
// exchangeFin this one.
struct CampaignArg {
    using Type = EntityCampaign;
    static void Put(Texts& texts, const EntityCampaign& entity) {
        texts.Add("key", entity.code);
        // In the friends' commands target_id is a player; here it is the campaign's number.
        texts.Add("target_id", AsText(entity.num));
    }
};

// How far the player has come in an event.
struct JsonReqGetBigBossEventData : JsonReqBase {
    explicit JsonReqGetBigBossEventData(int event_id);
};
// Serves point events too, through the alias below. Unlike the big boss batch it asks for no
// battle, and the rank is optional.
struct JsonReqGetFortressEventData : JsonReqBase {
    JsonReqGetFortressEventData(int event_id, bool is_ranking);
};
using JsonReqGetPointEventData = JsonReqGetFortressEventData;
// Asks for checkResult in place of rank and mark incentives, so its answer has no members for
// those.
struct JsonReqGetRefineEventData : JsonReqBase {
    explicit JsonReqGetRefineEventData(int event_id);
};
// Takes no event: the batch holds just the rescue check, and even that is an empty entry until the
// player passes the test in AddRescueStatus.
struct JsonReqGetEventData : JsonReqBase {
    JsonReqGetEventData() { AddRescueStatus(*this); }
};
struct JsonReqUpdateEventData : JsonReqBase {
    JsonReqUpdateEventData(int event_id, Dictionary<std::string, int> post_data);  // "step_point", "step"
};
using JsonReqGetEventBonusAgent = Command<"getBonusAgent", "Events/getBonusAgent", EventArg>;
using JsonReqRefineReturnFloor =
    Command<"refineReturnFloor", "Events/refineReturnFloor", EventArg, Arg<"selected_floor", int>>;

// Construct it, call the AddReq methods for what the exchange takes as payment, in whatever order,
// then send it. Each method replaces its own entry, so calling none leaves the goods list as the
// one real question.
struct JsonReqGetExchangeList : JsonReqBase {
    JsonReqGetExchangeList(const EntityCampaign& entity, int step, int half);
    // What the player can pay with.
    void AddReqGetPoint(int event_id);
    void AddReqGetFriendCoin();
    // This one has an effect beyond the request: it stamps the time in ServerState, which lets
    // later home batches ask about friend coins again for ten minutes.
    void AddReqCheckFriendCoin();
};
using JsonReqGetExchangePoint = Command<"getPoint", "EventExchanges/getPoint", EventArg>;
using JsonReqExchangeFin =
    Command<"exchangeFin", "EventExchanges/exchangeFin", CampaignArg, Arg<"goods_id", int>, Arg<"exchange_count", int>>;

using JsonReqGetCollaboData = Command<"getData", "Collabos/getData", CampaignCodeArg>;
using JsonReqCollaboConnectFin = Command<"connectFin", "Collabos/connectFin", CampaignCodeArg, Arg<"connect_id">>;
using JsonReqCollaboAcvFin = Command<"acvFin", "Collabos/acvFin", Arg<"mission_code">, Arg<"acv_id", int>>;

using JsonReqCheckYearCamp = Command<"checkYearCamp", "Games/checkYearCamp", Arg<"pop_vote_ticket", int>>;
// The inherited command supplies checkInvite and the constructor body adds getCode, so one request
// brings back both members of JsonResCheckInvite.
struct JsonReqCheckInvite : Command<"checkInvite", "Invites/checkInvite"> {
    JsonReqCheckInvite() { Add("getCode", JsonReqChunk("Invites/getCode")); }
};
using JsonReqInviteCodeFin = Command<"inviteCodeFin", "Invites/inviteCodeFin", Arg<"code">>;
using JsonReqInviteLotteryFin = Command<"inviteLotteryFin", "Invites/inviteLotteryFin", Arg<"address">>;
using JsonReqSerialCodeFin = Command<"SerialCodeFin", "SerialCodes/serialCodeFin", Arg<"serial_code">>;

// The members bear the chunk keys of the request, since a chunk's answer belongs to the member of
// that name. Renaming one means changing the key in the request's constructor and the FIELDS list
// too.
struct JsonResGetBigBossEventData {
    RECORD(JsonResGetBigBossEventData)
    Ptr<EntityEventData> getEventData;
    Ptr<WeeklyScoreData> getMyRank;
    Ptr<EntityBigBossData> getBigBossBattle;
    List<Ptr<event_mark_incentive_tblRow>> getMarkIncentive;
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
};
struct JsonResGetFortressEventData {
    RECORD(JsonResGetFortressEventData)
    Ptr<EntityEventData> getEventData;
    // A request made with is_ranking false asks for no rank, so code that reads this must allow
    // for its absence.
    Ptr<WeeklyScoreData> getMyRank;
    List<Ptr<event_mark_incentive_tblRow>> getMarkIncentive;
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
};
using JsonResGetPointEventData = JsonResGetFortressEventData;
struct JsonResGetRefineEventData {
    RECORD(JsonResGetRefineEventData)
    Ptr<EntityEventData> getEventData;
    Ptr<EntityBigBossData> checkResult;
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
};
// status is text here, whereas the invitation answers below use a number for it.
struct JsonResChunkUpdateEventData {
    RECORD(JsonResChunkUpdateEventData)
    std::string status;
    int event_current_point = 0;
    List<Ptr<EntityIncentive>> event_mark_incentives;
    int event_next_mark = 0;
};
struct JsonResChunkGetEventBonusAgent {
    RECORD(JsonResChunkGetEventBonusAgent)
    List<AGENT_ID> strong, little_strong;
};
struct JsonResGetExchangeList {
    RECORD(JsonResGetExchangeList)
    List<Ptr<EntityExchangeGoods>> getList;
    // A 0 can mean that nothing is held or that nothing was asked, because the request leaves both
    // entries empty unless AddReqGetPoint or AddReqGetFriendCoin was called.
    int getPoint = 0, getFriendCoin = 0;
    Ptr<JsonResChunkCheckFriendCoinStock> checkFriendCoinStock;
};
// What the window of an anniversary shows: pages that can be opened, and badges on them.
struct JsonReqChunkCheckYearCamp {
    // Despite JsonReq in its name this is part of an answer: JsonResCheckYearCamp holds it under
    // checkYearCamp. Many fields form groups that belong together, such as sale_valid, sale_badge,
    // sale_label and sale_key.
    RECORD(JsonReqChunkCheckYearCamp)
    int valid_free_gacha = 0, valid_pop_vote = 0, incentive_rest_stage = 0, incentive_rest_ticket = 0,
        incentive_current_ticket = 0, incentive_max_ticket = 0, check_invite_badge = 0;
    bool event_valid = false, event_badge = false;
    int event_id = 0;
    std::string event_label;
    bool sale_valid = false, sale_badge = false;
    std::string sale_label, sale_key;
    bool login_valid = false, login_badge = false;
    std::string login_label, login_key;
    int login_campaign_num = 0;
    // The pv groups have no valid flag of their own, just a label, a file and a badge.
    std::string pv_label_1, pv_file_1;
    bool pv_badge_1 = false;
    std::string pv_label_2, pv_file_2;
    bool pv_badge_2 = false, gacha1_valid = false, gacha1_badge = false;
    std::string gacha1_label, gacha1_key;
    bool gacha2_valid = false, gacha2_badge = false;
    std::string gacha2_label, gacha2_key;
};
struct JsonReqChunkCheckInvite {
    // Also part of an answer in spite of its name, held by JsonResCheckInvite beside the code.
    RECORD(JsonReqChunkCheckInvite)
    int invite_count = 0;
    bool is_code_regist = false, is_lottery_regist = false, valid_lottery = false;
    int lottery_entitled = 0, lottery_entitled_first_num = 0;
    bool valid_input = false, valid_input_regist = false;
    int input_condition_stage_clear = 0;
    // Nothing here fixes the length, so check the size before using an index.
    List<bool> is_getted;
    std::string regist_mail_address;
    // These two are dates that code can compare; announce_date_str stays text.
    DateTime start_date, end_date;
    std::string announce_date_str;
};
struct JsonResCheckInvite {
    RECORD(JsonResCheckInvite)
    Ptr<JsonReqChunkCheckInvite> checkInvite;
    std::string getCode;  // the player's own
};
// Unlike the lottery answer below, this one has room for an incentive beside the status and
// message.
struct JsonResChunkInviteCodeFin {
    RECORD(JsonResChunkInviteCodeFin)
    int status = 0;
    std::string message;
    Ptr<EntityIncentive> incentive;
};
struct JsonResChunkInviteLotteryFin {
    RECORD(JsonResChunkInviteLotteryFin)
    int status = 0;
    std::string message;
};
// Each of these answers has a single member, named by the last argument after the command's chunk.
// Case counts: the serial code's key is SerialCodeFin with a capital S, as in its command, though
// the action path writes serialCodeFin.
ANSWER(JsonResGetEventData, Ptr<JsonResChunkCheckRescueStatus>, checkRescueStatus)
ANSWER(JsonResUpdateEventData, Ptr<JsonResChunkUpdateEventData>, updateEventData)
ANSWER(JsonResRefineReturnFloor, std::string, refineReturnFloor)
ANSWER(JsonResGetEventBonusAgent, Ptr<JsonResChunkGetEventBonusAgent>, getBonusAgent)
ANSWER(JsonResGetExchangePoint, Ptr<EntityEventPoint>, getPoint)
ANSWER(JsonResExchangeFin, std::string, exchangeFin)
ANSWER(JsonResGetCollaboData, Ptr<EntityCollaboData>, getData)
ANSWER(JsonResCollaboConnectFin, std::string, connectFin)
ANSWER(JsonResCollaboAcvFin, std::string, acvFin)
ANSWER(JsonResCheckYearCamp, Ptr<JsonReqChunkCheckYearCamp>, checkYearCamp)
ANSWER(JsonResInviteCodeFin, Ptr<JsonResChunkInviteCodeFin>, inviteCodeFin)
ANSWER(JsonResInviteLotteryFin, Ptr<JsonResChunkInviteLotteryFin>, inviteLotteryFin)
ANSWER(JsonResChunkSerialCodeFin, int, SerialCodeFin)

}  // namespace zel
