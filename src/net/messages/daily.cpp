#include "net/messages/daily.h"

namespace zel {

FIELDS(NotificationParam, noticeFlg, noticeNight, noticeFriendAp, noticeRescueRequest, noticeFriendRequest, noticeHeal,
       noticeRegularEvent, noticeEvent)
FIELDS(JsonReqDataTutorialProgress, key, version, is_end, is_tutorial_fin, progress, is_skip)
FIELDS(JsonReqDataNovelEnd, read_id, skip, load_time, read_time)
FIELDS(JsonResChunkCheckLogin, valid_login, period_num, login_step, sheet, login_incentives, login_get_incentive,
       pass_get_incentives, comeback_data, incentive_vote_ticket, time_incentives)
FIELDS(JsonResLogin, checkLogin)
FIELDS(JsonResChunkCheckLoginCampaign, valid_login, login_step, code, sheet, login_incentives, login_get_incentive)
FIELDS(JsonResLoginCampaign, checkLogin)
FIELDS(JsonResChunkListLoginCampaign, code, sheet, login_step, login_incentives)
FIELDS(JsonResLoginCampaignList, listLogin)
FIELDS(JsonResChunkListLogin, sheet, login_step, login_incentives)
FIELDS(JsonResLoginList, listLogin)
FIELDS(JsonResChunkNovelStart, status, read_id)
FIELDS(JsonResNovelStart, novelStart)
FIELDS(JsonResChunkActivityLog, result)
FIELDS(JsonResNotificationSetting, applySetting)
FIELDS(JsonResNotificationToken, sendToken)
FIELDS(JsonResChunkRegistPushNotificationToken, registToken)
FIELDS(JsonResGetHelp, getHelp)
FIELDS(JsonResGetTopNews, getTopNews)
FIELDS(JsonResGetManageMessageList, getList)

Texts CampaignTexts(const std::string& code_campaign_num) {
    const std::size_t colon = code_campaign_num.find(':');
    const std::string rest = colon == std::string::npos ? "" : code_campaign_num.substr(colon + 1);
    return {{"code", code_campaign_num.substr(0, colon)}, {"campaign_num", rest.substr(0, rest.find(':'))}};
}

JsonReqTutorialProgress::JsonReqTutorialProgress(TUTORIAL_STATUS key, int version, bool is_end, bool is_tutorial_fin,
                                                 int progress, bool is_skip) {
    JsonReqDataTutorialProgress record;
    record.key = EnumText(key);
    record.version = version;
    record.is_end = is_end;
    record.is_tutorial_fin = is_tutorial_fin;
    record.progress = progress;
    record.is_skip = is_skip;
    JsonReqChunk chunk("Games/tutorialProgress");
    chunk.SetData(record);
    Add("TutorialProgress", chunk);
}

JsonReqBaseNovelEnd::JsonReqBaseNovelEnd(const std::string& read_id, bool skip, int load_time, int read_time) {
    JsonReqDataNovelEnd record;
    record.read_id = read_id;
    record.skip = skip;
    record.load_time = load_time;
    record.read_time = read_time;
    JsonReqChunk chunk("Games/novelEnd");
    chunk.SetData(record);
    Add("novelEnd", chunk);
}

}  // namespace zel
