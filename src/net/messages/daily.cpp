/*
 * Describes the daily answers and the notice settings, and splits a login campaign's name into the
 * two texts that its requests send.
 */
#include "net/messages/daily.h"

#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/notification.h"

namespace zel {

FIELDS(NotificationParam, noticeFlg, noticeNight, noticeFriendAp, noticeRescueRequest, noticeFriendRequest, noticeHeal,
       noticeRegularEvent, noticeEvent)
FIELDS(JsonResChunkCheckLogin, valid_login, period_num, login_step, sheet, login_incentives, login_get_incentive,
       pass_get_incentives, comeback_data, incentive_vote_ticket, time_incentives)
FIELDS(JsonResChunkCheckLoginCampaign, valid_login, login_step, code, sheet, login_incentives, login_get_incentive)
FIELDS(JsonResChunkListLoginCampaign, code, sheet, login_step, login_incentives)
FIELDS(JsonResChunkListLogin, sheet, login_step, login_incentives)
FIELDS(JsonResChunkNovelStart, status, read_id)

void LoginCampaignArg::Put(Texts& texts, const std::string& code_campaign_num) {
    // "summer:12" gives the code summer and the campaign_num 12. Without a colon the whole name is
    // the code and the number is empty; in "summer:12:x" the part after the second colon is
    // dropped.
    const std::size_t colon = code_campaign_num.find(':');
    const std::string rest = colon == std::string::npos ? "" : code_campaign_num.substr(colon + 1);
    texts.Add("code", code_campaign_num.substr(0, colon));
    texts.Add("campaign_num", rest.substr(0, rest.find(':')));
}

}  // namespace zel
