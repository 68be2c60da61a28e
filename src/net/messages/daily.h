// Login bonuses, the tutorial's progress, stories, notices, help and messages.
#pragma once

#include "data/defs/enums/lesson.h"
#include "engine/record/enum.h"
#include "net/messages/command.h"
#include "net/messages/request.h"

namespace zel {

// Requests for what a player meets day by day, with the shapes of their answers. Most are rows of
// Command, whose data are texts; the tutorial's progress and the end of a story use RecordCommand,
// which keeps numbers and flags as such. The plain login and the campaign login share the key
// checkLogin, and their two lists share listLogin, so each answer must be read with the type made
// for its own request.
struct EntityComeback;
struct EntityHelp;
struct EntityIncentive;
struct EntityManageMessage;
struct EntityNews;
struct EntityPassIncentive;
struct LogParameter;
struct NotificationParam;

// A login campaign, named "code:number".
struct LoginCampaignArg {
    using Type = std::string;
    // The campaign login and the campaign list both go through here, so they split the name alike;
    // what is sent is code and campaign_num, not the joined name.
    static void Put(Texts& texts, const std::string& code_campaign_num);
};
struct TutorialArg {
    using Type = TUTORIAL_STATUS;
    // There is only a Write, so it fits RecordCommand and not Command. The status goes out as its
    // enum text, under "key".
    static void Write(JsonWriter& out, TUTORIAL_STATUS status) { Arg<"key">::Write(out, EnumText(status)); }
};

using JsonReqLogin = Command<"checkLogin", "Games/checkLogin", Arg<"old_login_step", int>>;
using JsonReqLoginCampaign = Command<"checkLogin", "Games/execLoginCampaign", LoginCampaignArg>;
using JsonReqLoginCampaignList = Command<"listLogin", "Games/listLoginCampaign", LoginCampaignArg>;
using JsonReqLoginList = Command<"listLogin", "Games/listLogin">;
using JsonReqTutorialProgress =
    RecordCommand<"TutorialProgress", "Games/tutorialProgress", TutorialArg, Arg<"version", int>, Arg<"is_end", bool>,
                  Arg<"is_tutorial_fin", bool>, Arg<"progress", int>, Arg<"is_skip", bool>>;
using JsonReqBaseNovelStart = Command<"novelStart", "Games/novelStart", Arg<"scenario">, Arg<"position">>;
// Times are in milliseconds.
using JsonReqBaseNovelEnd = RecordCommand<"novelEnd", "Games/novelEnd", Arg<"read_id">, Arg<"skip", bool>,
                                          Arg<"load_time", int>, Arg<"read_time", int>>;
using JsonReqActivityLog = Command<"activityLog", "games/activityLog", Arg<"key">, Arg<"params", List<LogParameter>>>;
using JsonReqNotificationSetting =
    Command<"applySetting", "Notifications/applySetting", Arg<"setting", NotificationParam>>;
using JsonReqNotificationToken = Command<"sendToken", "Notifications/registerToken", Arg<"token">>;
using JsonReqRegistPushNotificationToken = Command<"registToken", "Notifications/registToken", Arg<"token">>;
using JsonReqGetTopNews = Command<"getTopNews", "games/getTopNews">;
// Everything, or what fits some words.
struct JsonReqGetHelp : JsonReqBase {
    // Builds the row and keeps its JsonReqBase part; a Command adds no fields of its own, so
    // nothing is lost by the copy.
    JsonReqGetHelp() : JsonReqBase(Command<"getHelp", "Helps/getHelpAll">()) {}
    // Same key, other action, so JsonResGetHelp reads either answer. As a list of strings, the
    // words go in through AddList and not AsText.
    explicit JsonReqGetHelp(const List<std::string>& words)
        : JsonReqBase(Command<"getHelp", "Helps/getHelp", Arg<"keywords", List<std::string>>>(words)) {}
};
using JsonReqGetManageMessageList = Command<"getList", "Games/getManageMessageList">;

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
// Unlike the plain login's answer it names the campaign's code, and has no pass, comeback or timed
// incentives.
struct JsonResChunkCheckLoginCampaign {
    RECORD(JsonResChunkCheckLoginCampaign)
    bool valid_login = false;
    int login_step = 0;
    std::string code;
    int sheet = 0;
    List<Ptr<EntityIncentive>> login_incentives;
    Ptr<EntityIncentive> login_get_incentive;
};
struct JsonResChunkListLoginCampaign {
    RECORD(JsonResChunkListLoginCampaign)
    std::string code;
    int sheet = 0, login_step = 0;
    List<Ptr<EntityIncentive>> login_incentives;
};
// The campaign's list without the code, since its request names no campaign.
struct JsonResChunkListLogin {
    RECORD(JsonResChunkListLogin)
    int sheet = 0, login_step = 0;
    List<Ptr<EntityIncentive>> login_incentives;
};
// read_id is a text because JsonReqBaseNovelEnd takes it as one under the same key, so it has to
// be kept until the story ends.
struct JsonResChunkNovelStart {
    RECORD(JsonResChunkNovelStart)
    std::string status, read_id;
};
// The member's name picks the chunk, and only its type tells the two checkLogin answers apart:
// reading one with the other's struct compiles all the same.
ANSWER(JsonResLogin, Ptr<JsonResChunkCheckLogin>, checkLogin)
ANSWER(JsonResLoginCampaign, Ptr<JsonResChunkCheckLoginCampaign>, checkLogin)
ANSWER(JsonResLoginCampaignList, Ptr<JsonResChunkListLoginCampaign>, listLogin)
ANSWER(JsonResLoginList, Ptr<JsonResChunkListLogin>, listLogin)
ANSWER(JsonResNovelStart, Ptr<JsonResChunkNovelStart>, novelStart)
ANSWER(JsonResChunkActivityLog, std::string, result)
ANSWER(JsonResNotificationSetting, std::string, applySetting)
ANSWER(JsonResNotificationToken, std::string, sendToken)
ANSWER(JsonResChunkRegistPushNotificationToken, std::string, registToken)
ANSWER(JsonResGetTopNews, List<Ptr<EntityNews>>, getTopNews)
ANSWER(JsonResGetHelp, List<Ptr<EntityHelp>>, getHelp)
ANSWER(JsonResGetManageMessageList, List<Ptr<EntityManageMessage>>, getList)

}  // namespace zel
