// Friends, their gifts, and the agents that players lend each other.
#pragma once

#include "engine/record/enum.h"
#include "net/messages/command.h"
#include "net/messages/home.h"
#include "net/messages/request.h"

namespace zel {

// Naming int as the underlying type makes the enum complete here, so List<AGENT_CAMP> can be used
// without knowing its values. The full definition must have int as its underlying type as well.
enum class AGENT_CAMP : int;
NUMBER_ID(AGENT_ID);

// Both are used below inside Ptr, for which the names are enough.
struct EntityFriend;
struct EntityOnlineAgentStatus;

using TargetArg = Arg<"target_id", int>;  // the other player
// Sends several players as one text under target_ids, where TargetArg sends one under target_id.
// The bulk friend request names the same text but goes through Arg with List<int>, so a change
// here doesn't reach it.
struct TargetsArg {
    using Type = List<int>;
    static void Put(Texts& texts, const List<int>& user_ids) {
        // Ids are joined with commas and no spaces: {12, 7, 30} becomes 12,7,30 and {12} becomes
        // 12. An empty list still adds target_ids, with empty text.
        texts.Add("target_ids", fmt::format("{}", fmt::join(user_ids, ",")));
    }
};

using JsonReqAddFriend = Command<"addFriend", "Friends/addFriend", TargetArg>;
using JsonReqAddFriendRequest = Command<"addFriendRequest", "Friends/addRequest", TargetArg>;
using JsonReqRemoveFriend = Command<"removeFriend", "Friends/removeFriend", TargetArg>;
using JsonReqRemoveFriendReceive = Command<"removeFriendReceive", "Friends/removeReceive", TargetArg>;
using JsonReqRemoveFriendRequest = Command<"removeFriendRequest", "Friends/removeRequest", TargetArg>;
using JsonReqRandomFriendRequest = Command<"randomFriendRequest", "Friends/randomRequest">;
using JsonReqBulkFriendRequest = Command<"bulkFriendRequest", "Friends/bulkRequest", Arg<"target_ids", List<int>>>;
using JsonReqCheckFriend = Command<"checkFriend", "Friends/checkFriend">;
using JsonReqGetFriendList = RecordCommand<"getFriendList", "friends/getFriend", Arg<"check_gift", bool>>;
using JsonReqGetFriendReceiveList = Command<"getFriendReceiveList", "friends/getFriendReceive">;
using JsonReqGetFriendRequestList = Command<"getFriendRequestList", "friends/getFriendRequest">;
using JsonReqGetFriendGiftReceiveList = Command<"getGiftReceiveList", "friends/getGiftReceive">;
using JsonReqGetUserOnlineId = Command<"getUserOnlineId", "Customers/searchUser", Arg<"online_id">>;
using JsonReqAddGood = Command<"addGood", "Customers/addGood", TargetArg, Arg<"check_key">, Arg<"place">>;
// Players of about that power.
struct JsonReqGetFriendSearchList
    : UnhashedCommand<"getFriendSearchList", "friends/getHelper", Arg<"power", int>, Arg<"friend_search", bool>> {
    // total goes out as power, and friend_search is fixed to true; the values must keep the order
    // of the Arg list above. JsonReqGetHelperList uses the same action, friends/getHelper, without
    // that flag. The answers differ too: EntityFriend records for this one,
    // EntityOnlineAgentStatus for the other.
    explicit JsonReqGetFriendSearchList(int total) : CommandIn(total, true) {}
};

// To one player or to several.
template <Literal kChunk, Literal kAction>
struct GiftCommand : JsonReqBase {
    // Both constructors build a temporary Command and keep its base part, so they give a request
    // of the same type with the same chunk and action. The argument's type picks the form: the
    // number 12 is sent as target_id, a list of 12 and 7 as target_ids.
    explicit GiftCommand(int user_id) : JsonReqBase(Command<kChunk, kAction, TargetArg>(user_id)) {}
    // A list with a single id still goes out as target_ids, not as target_id.
    explicit GiftCommand(const List<int>& user_ids) : JsonReqBase(Command<kChunk, kAction, TargetsArg>(user_ids)) {}
};
using JsonReqAddGiftRequest = GiftCommand<"addGiftRequest", "Friends/addGiftRequest">;
using JsonReqSendGift = GiftCommand<"sendGift", "Friends/sendGift">;
using JsonReqGetGift = Command<"getGift", "Friends/getGift", TargetArg>;

// `idx` is one of the two helpers that a player shows.
using JsonReqGetHelperData = Command<"getHelper", "Friends/getHelperData", Arg<"user_id", int>, Arg<"idx", int>>;
using JsonReqUpdateHelperTime = Command<"updateHelperTime", "Friends/updateHelperTime", TargetArg, Arg<"idx", int>>;
using JsonReqGetHelperList = UnhashedCommand<"getHelperList", "friends/getHelper", Arg<"power", int>,
                                             Arg<"adv_type", int>, Arg<"select_user", List<int>>, Arg<"fix_type", bool>,
                                             Arg<"fix_camp", List<AGENT_CAMP>>, Arg<"pickup", List<AGENT_ID>>>;

// Answers JsonReqBulkFriendRequest, which names its players itself. The members must stay in step
// with the FIELDS list in friends.cpp.
struct JsonResChunkBulkFriendRequest {
    RECORD(JsonResChunkBulkFriendRequest)
    List<int> requested_ids;
    int request_count = 0, request_max = 0;
    bool is_max = false;
};
// The same fields as the bulk answer, plus count. The two are separate types with separate FIELDS
// lists, so a change to a common field has to be made in both.
struct JsonResChunkRandomFriendRequest {
    RECORD(JsonResChunkRandomFriendRequest)
    List<int> requested_ids;
    int request_count = 0, request_max = 0, count = 0;
    bool is_max = false;
};
// The last argument is the chunk name of the command, which can differ from the type's name:
// JsonResGetFriendGiftReceiveList reads getGiftReceiveList, and JsonResGetHelperData reads
// getHelper. getUserOnlineId brings one friend record through a pointer, whereas
// getFriendSearchList brings a list.
ANSWER(JsonResAddFriend, std::string, addFriend)
ANSWER(JsonResAddFriendRequest, std::string, addFriendRequest)
ANSWER(JsonResRemoveFriend, std::string, removeFriend)
ANSWER(JsonResRemoveFriendReceive, std::string, removeFriendReceive)
ANSWER(JsonResRemoveFriendRequest, std::string, removeFriendRequest)
ANSWER(JsonResRandomFriendRequest, Ptr<JsonResChunkRandomFriendRequest>, randomFriendRequest)
ANSWER(JsonResBulkFriendRequest, Ptr<JsonResChunkBulkFriendRequest>, bulkFriendRequest)
ANSWER(JsonResCheckFriend, Ptr<JsonResChunkCheckFriend>, checkFriend)
ANSWER(JsonResGetFriendList, List<Ptr<EntityFriend>>, getFriendList)
ANSWER(JsonResGetFriendReceiveList, List<Ptr<EntityFriend>>, getFriendReceiveList)
ANSWER(JsonResGetFriendRequestList, List<Ptr<EntityFriend>>, getFriendRequestList)
ANSWER(JsonResGetFriendGiftReceiveList, List<Ptr<EntityFriend>>, getGiftReceiveList)
ANSWER(JsonResGetFriendSearchList, List<Ptr<EntityFriend>>, getFriendSearchList)
ANSWER(JsonResGetUserOnlineId, Ptr<EntityFriend>, getUserOnlineId)
ANSWER(JsonResAddGood, int, addGood)
ANSWER(JsonResAddGiftRequest, std::string, addGiftRequest)
ANSWER(JsonResSendGift, std::string, sendGift)
ANSWER(JsonResGetGift, std::string, getGift)
ANSWER(JsonResGetHelperData, Ptr<EntityOnlineAgentStatus>, getHelper)
ANSWER(JsonResUpdateHelperTime, std::string, updateHelperTime)
ANSWER(JsonResGetHelperList, List<Ptr<EntityOnlineAgentStatus>>, getHelperList)

}  // namespace zel
