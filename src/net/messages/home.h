// The large batches: what the game asks for when it starts, comes home, or comes back from a battle.
#pragma once

#include "engine/record/date.h"
#include "net/messages/request.h"

namespace zel {

// Names are enough here, as the answers hold these records through Ptr.
struct EntityCampaign;
struct EntityComeback;
struct EntityCustomer;
struct EntityEventQuest;
struct EntityGachaPoint;
struct EntityManageMessage;
struct EntityNextMainte;
struct EntityNextVersion;
struct EntityPremiumPass;
struct EntityStringIdCount;
struct EntityTeam;
struct EntityTeamInfo;
struct EntityWeeklyTower;

// user becomes the texts of the getUser chunk. The resource version and restart key are asked for
// in the same request, so JsonResGetUser brings the three together.
struct JsonReqBaseGetUser : JsonReqBase {
    explicit JsonReqBaseGetUser(const Texts& user);
};

// The contents depend on ServerState and the parameter tables at the moment of construction, so a
// batch kept for later can be out of date.
struct JsonReqHome : JsonReqBase {
    // When news and team chat were last looked at; with `buy_check`, also what was bought of limited offers.
    JsonReqHome(DateTime check_date, DateTime chat_check_date, bool buy_check);
};

// Asks for just event quests, campaigns and management data, three parts that the home batch also
// holds.
struct JsonReqQuestBack : JsonReqBase {
    JsonReqQuestBack();
};

// Asks about calls for help and friend coins without the rest of the home batch. Building it may
// renew the span in which friend coins are asked about.
struct JsonReqCheckRescueStatus : JsonReqBase {
    JsonReqCheckRescueStatus();
};

// Part of several batches: is anybody calling the player for help?
void AddRescueStatus(JsonReqBase& request);

struct JsonResGetUser {
    RECORD(JsonResGetUser)
    Ptr<EntityCustomer> getUser;
    // These two chunks answer with plain text, not with a record of their own.
    std::string getResourceVersion, getRestartCheckKey;
};
// Rewards come in two sets, one plain and one with gacha in its names, each with its own next
// time, count of today and period. Take care not to mix fields of the two.
struct JsonResChunkGetHomeData {
    RECORD(JsonResChunkGetHomeData)
    int is_year_camp_free_gacha = 0, is_camp_free_gacha = 0;
    bool is_invite_year_camp_lottery = false;
    int invite_current_count = 0, invite_new_count = 0;
    List<Ptr<EntityManageMessage>> manage_message_data;
    bool is_reward_today_max = false, is_reward_last_progress = false;
    DateTime next_reward_time;
    int today_reward_count = 0, reward_period_num = 0;
    bool is_reward_gacha_today_max = false;
    DateTime next_reward_gacha_time;
    int today_reward_gacha_count = 0, today_reward_gacha_max = 0, reward_gacha_period_num = 0;
    // Comes with the home data, not through the batch's checkPremiumPass key, which carries no
    // action.
    Ptr<EntityPremiumPass> premium_pass_data;
    bool gem_incentive_exist = false;
};
struct JsonResChunkCheckIncentive {
    RECORD(JsonResChunkCheckIncentive)
    int distribute_count = 0;
};
// The helper fields describe two helpers, each with an agent id, a power and a serial. Those
// without a suffix belong together, and so do those ending in _2.
struct JsonResChunkCheckFriend {
    RECORD(JsonResChunkCheckFriend)
    int friend_count = 0, friend_max = 0, friend_new_count = 0, friend_receive_count = 0, request_count = 0,
        request_max = 0, gift_receive_count = 0, gift_ap_count = 0, gift_bp_count = 0, helper_agent_id = 0,
        helper_agent_id_2 = 0, helper_power = 0, helper_power_2 = 0;
    std::string helper_serial, helper_serial_2;
    int good_count = 0;
};
// Shared by the home batch, the rescue check and several event batches under the key
// checkRescueStatus, so a change here reaches their answers too.
struct JsonResChunkCheckRescueStatus {
    RECORD(JsonResChunkCheckRescueStatus)
    int request_count = 0, result_count = 0, request_guerrilla = 0, request_team_rapture = 0, guerrilla_stage_id = 0;
};
struct JsonResChunkGetEventQuest {
    RECORD(JsonResChunkGetEventQuest)
    List<Ptr<EntityEventQuest>> events;
    List<Ptr<EntityWeeklyTower>> weekly_tower;
};
struct JsonResChunkGetCampaign {
    RECORD(JsonResChunkGetCampaign)
    List<Ptr<EntityCampaign>> campaigns;
};
// Held by the answers to both the home batch and the battle batch.
struct JsonResChunkGetManageInfo {
    RECORD(JsonResChunkGetManageInfo)
    Ptr<EntityNextMainte> next_mainte;
    Ptr<EntityNextVersion> next_version;
    std::string res_version, restart_check_key;
};
struct JsonResChunkGetEventPointAll {
    RECORD(JsonResChunkGetEventPointAll)
    int event_id = 0, point = 0;
};
// One entry for one gacha; JsonResHome holds a list of them. Look entries up by gacha_id, as
// nothing here ties their order to that of the request.
struct JsonResDataGetGachaCount {
    RECORD(JsonResDataGetGachaCount)
    int gacha_id = 0, count = 0;
};
struct JsonResChunkGetCheckLoginCampaign {
    RECORD(JsonResChunkGetCheckLoginCampaign)
    List<std::string> available_ids, active_ids;
};
// Also the answer to the developers' command debugSetTeamLv.
struct JsonResChunkCheckTeam {
    RECORD(JsonResChunkCheckTeam)
    Ptr<EntityTeam> my_team;
    Ptr<EntityTeamInfo> team_info;
};
// Used under two keys: checkFriendCoinStock in the exchange, and checkFriendCoinNotification in
// the home batch and the rescue check.
struct JsonResChunkCheckFriendCoinStock {
    RECORD(JsonResChunkCheckFriendCoinStock)
    int get_amount = 0, friend_count = 0, friend_amount = 0, team_count = 0, team_amount = 0, count = 0;
};
// Answers JsonReqHome, with members named after its chunk keys. What is filled depends on how the
// request was built, so an absent value can mean that nothing was asked.
struct JsonResHome {
    RECORD(JsonResHome)
    Ptr<JsonResChunkGetHomeData> getHomeData;
    int checkNews = 0;
    Ptr<JsonResChunkCheckIncentive> checkIncentive;
    List<Ptr<EntityStringIdCount>> getLimitedBuy;
    // With buy_check false these lists and getLimitedBuy aren't asked for, so an empty list
    // doesn't prove that the server had nothing to report.
    List<int> getDailyLimitedPickupGacha, getDailyFreeLimitedPickupGacha, getDailyAdLimitedPickupGacha;
    Ptr<JsonResChunkCheckFriend> checkFriend;
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
    Ptr<JsonResChunkGetEventQuest> getEventQuest;
    Ptr<JsonResChunkGetCampaign> getCampaign;
    Ptr<JsonResChunkGetManageInfo> getManageInfo;
    List<Ptr<JsonResChunkGetEventPointAll>> getEventPointAll;
    List<Ptr<EntityGachaPoint>> getGachaPointAll;
    List<Ptr<JsonResDataGetGachaCount>> getGachaCount;
    List<std::string> getParam;
    Ptr<JsonResChunkGetCheckLoginCampaign> getCheckLoginCampaign;
    Ptr<EntityComeback> getComeback;
    Ptr<JsonResChunkCheckTeam> checkTeam;
    // Not asked for once ten minutes have passed since the last look, so allow for its absence.
    Ptr<JsonResChunkCheckFriendCoinStock> checkFriendCoinNotification;
};
// Named a chunk, yet it is the whole answer to JsonReqQuestBack; its three members repeat those of
// JsonResHome.
struct JsonResChunkQuestBack {
    RECORD(JsonResChunkQuestBack)
    Ptr<JsonResChunkGetEventQuest> getEventQuest;
    Ptr<JsonResChunkGetCampaign> getCampaign;
    Ptr<JsonResChunkGetManageInfo> getManageInfo;
};
// Check both pointers before use, because the request may leave either key empty.
struct JsonResCheckRescueStatus {
    RECORD(JsonResCheckRescueStatus)
    Ptr<JsonResChunkCheckRescueStatus> checkRescueStatus;
    Ptr<JsonResChunkCheckFriendCoinStock> checkFriendCoinNotification;
};

}  // namespace zel
