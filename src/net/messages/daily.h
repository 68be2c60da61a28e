// Login bonuses, the tutorial's progress, stories, notices, help and news.
#pragma once

#include "data/defs/enums.h"
#include "data/defs/log_parameter.h"
#include "net/messages/request.h"
#include "net/records/campaigns.h"

namespace zel {

// Which notices a player wants.
struct NotificationParam {
    RECORD(NotificationParam)
    bool noticeFlg = true, noticeNight = false, noticeFriendAp = true, noticeRescueRequest = true,
         noticeFriendRequest = true, noticeHeal = true, noticeRegularEvent = true, noticeEvent = true;
};

Texts CampaignTexts(const std::string& code_campaign_num);

struct JsonReqLogin : JsonReqBase {
    explicit JsonReqLogin(int old_login_step) {
        Add("checkLogin", {"Games/checkLogin", {{"old_login_step", std::to_string(old_login_step)}}});
    }
};
// Campaigns are named "code:number".
struct JsonReqLoginCampaign : JsonReqBase {
    explicit JsonReqLoginCampaign(const std::string& code_campaign_num) {
        Add("checkLogin", {"Games/execLoginCampaign", CampaignTexts(code_campaign_num)});
    }
};
struct JsonReqLoginCampaignList : JsonReqBase {
    explicit JsonReqLoginCampaignList(const std::string& code_campaign_num) {
        Add("listLogin", {"Games/listLoginCampaign", CampaignTexts(code_campaign_num)});
    }
};
struct JsonReqLoginList : JsonReqBase {
    JsonReqLoginList() { Add("listLogin", JsonReqChunk("Games/listLogin")); }
};
struct JsonReqTutorialProgress : JsonReqBase {
    JsonReqTutorialProgress(TUTORIAL_STATUS key, int version, bool is_end, bool is_tutorial_fin, int progress,
                            bool is_skip);
};
struct JsonReqBaseNovelStart : JsonReqBase {
    JsonReqBaseNovelStart(const std::string& scenario, const std::string& position) {
        Add("novelStart", {"Games/novelStart", {{"scenario", scenario}, {"position", position}}});
    }
};
struct JsonReqBaseNovelEnd : JsonReqBase {
    JsonReqBaseNovelEnd(const std::string& read_id, bool skip, int load_time, int read_time);  // in milliseconds
};
struct JsonReqActivityLog : JsonReqBase {
    JsonReqActivityLog(const std::string& key, const List<LogParameter>& params) {
        Add("activityLog", {"games/activityLog", {{"key", key}, {"params", zel::ToJson(params)}}});
    }
};
struct JsonReqNotificationSetting : JsonReqBase {
    explicit JsonReqNotificationSetting(const NotificationParam& setting) {
        Add("applySetting", {"Notifications/applySetting", {{"setting", zel::ToJson(setting)}}});
    }
};
struct JsonReqNotificationToken : JsonReqBase {
    explicit JsonReqNotificationToken(const std::string& token) {
        Add("sendToken", {"Notifications/registerToken", {{"token", token}}});
    }
};
struct JsonReqRegistPushNotificationToken : JsonReqBase {
    explicit JsonReqRegistPushNotificationToken(const std::string& token) {
        Add("registToken", {"Notifications/registToken", {{"token", token}}});
    }
};
struct JsonReqGetHelp : JsonReqBase {
    JsonReqGetHelp() { Add("getHelp", JsonReqChunk("Helps/getHelpAll")); }
    explicit JsonReqGetHelp(const std::vector<std::string>& words) {
        Texts keywords;
        AddList(keywords, "keywords", words);
        Add("getHelp", {"Helps/getHelp", keywords});
    }
};
struct JsonReqGetTopNews : JsonReqBase {
    JsonReqGetTopNews() { Add("getTopNews", JsonReqChunk("games/getTopNews")); }
};
struct JsonReqGetManageMessageList : JsonReqBase {
    JsonReqGetManageMessageList() { Add("getList", JsonReqChunk("Games/getManageMessageList")); }
};

struct JsonReqDataTutorialProgress {
    RECORD(JsonReqDataTutorialProgress)
    std::string key;
    int version = 0;
    bool is_end = false, is_tutorial_fin = false;
    int progress = 0;
    bool is_skip = false;
};
struct JsonReqDataNovelEnd {
    RECORD(JsonReqDataNovelEnd)
    std::string read_id;
    bool skip = false;
    int load_time = 0, read_time = 0;
};
struct JsonResChunkCheckLogin {
    RECORD(JsonResChunkCheckLogin)
    bool valid_login = false;
    int period_num = 0, login_step = 0, sheet = 0;
    List<Ptr<EntityIncentive>> login_incentives;
    Ptr<EntityIncentive> login_get_incentive;
    List<Ptr<EntityPassIncentive>> pass_get_incentives;
    Ptr<EntityComeback> comeback_data;
    int incentive_vote_ticket = 0;
    List<Ptr<EntityIncentive>> time_incentives;
};
struct JsonResLogin {
    RECORD(JsonResLogin)
    Ptr<JsonResChunkCheckLogin> checkLogin;
};
struct JsonResChunkCheckLoginCampaign {
    RECORD(JsonResChunkCheckLoginCampaign)
    bool valid_login = false;
    int login_step = 0;
    std::string code;
    int sheet = 0;
    List<Ptr<EntityIncentive>> login_incentives;
    Ptr<EntityIncentive> login_get_incentive;
};
struct JsonResLoginCampaign {
    RECORD(JsonResLoginCampaign)
    Ptr<JsonResChunkCheckLoginCampaign> checkLogin;
};
struct JsonResChunkListLoginCampaign {
    RECORD(JsonResChunkListLoginCampaign)
    std::string code;
    int sheet = 0, login_step = 0;
    List<Ptr<EntityIncentive>> login_incentives;
};
struct JsonResLoginCampaignList {
    RECORD(JsonResLoginCampaignList)
    Ptr<JsonResChunkListLoginCampaign> listLogin;
};
struct JsonResChunkListLogin {
    RECORD(JsonResChunkListLogin)
    int sheet = 0, login_step = 0;
    List<Ptr<EntityIncentive>> login_incentives;
};
struct JsonResLoginList {
    RECORD(JsonResLoginList)
    Ptr<JsonResChunkListLogin> listLogin;
};
struct JsonResChunkNovelStart {
    RECORD(JsonResChunkNovelStart)
    std::string status, read_id;
};
struct JsonResNovelStart {
    RECORD(JsonResNovelStart)
    Ptr<JsonResChunkNovelStart> novelStart;
};
struct JsonResChunkActivityLog {
    RECORD(JsonResChunkActivityLog)
    std::string result;
};
struct JsonResNotificationSetting {
    RECORD(JsonResNotificationSetting)
    std::string applySetting;
};
struct JsonResNotificationToken {
    RECORD(JsonResNotificationToken)
    std::string sendToken;
};
struct JsonResChunkRegistPushNotificationToken {
    RECORD(JsonResChunkRegistPushNotificationToken)
    std::string registToken;
};
struct JsonResGetHelp {
    RECORD(JsonResGetHelp)
    List<Ptr<EntityHelp>> getHelp;
};
struct JsonResGetTopNews {
    RECORD(JsonResGetTopNews)
    List<Ptr<EntityNews>> getTopNews;
};
struct JsonResGetManageMessageList {
    RECORD(JsonResGetManageMessageList)
    List<Ptr<EntityManageMessage>> getList;
};

}  // namespace zel
