/*
 * Builds the batches sent at the start, on coming home, after a battle and for the rescue check,
 * and lists the fields of their answers. Shared helpers add the parts that depend on state:
 * ServerState decides whether rescue and friend coins are asked about, and the parameter tables
 * supply products and gachas. Parts that aren't asked for keep their key through AddNothing.
 * Building a home or rescue batch can also record a time in ServerState, so build one when it is
 * about to be sent.
 */
#include "net/messages/home.h"

#include "data/defs/enums/gacha.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/purchase.h"
#include "engine/object/service.h"
#include "net/messages/purchases.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/server_state.h"

namespace zel {

FIELDS(JsonResGetUser, getUser, getResourceVersion, getRestartCheckKey)
FIELDS(JsonResChunkGetHomeData, is_year_camp_free_gacha, is_camp_free_gacha, is_invite_year_camp_lottery,
       invite_current_count, invite_new_count, manage_message_data, is_reward_today_max, is_reward_last_progress,
       next_reward_time, today_reward_count, reward_period_num, is_reward_gacha_today_max, next_reward_gacha_time,
       today_reward_gacha_count, today_reward_gacha_max, reward_gacha_period_num, premium_pass_data,
       gem_incentive_exist)
FIELDS(JsonResChunkCheckIncentive, distribute_count)
FIELDS(JsonResChunkCheckFriend, friend_count, friend_max, friend_new_count, friend_receive_count, request_count,
       request_max, gift_receive_count, gift_ap_count, gift_bp_count, helper_agent_id, helper_agent_id_2, helper_power,
       helper_power_2, helper_serial, helper_serial_2, good_count)
FIELDS(JsonResChunkCheckRescueStatus, request_count, result_count, request_guerrilla, request_team_rapture,
       guerrilla_stage_id)
FIELDS(JsonResChunkGetEventQuest, events, weekly_tower)
FIELDS(JsonResChunkGetCampaign, campaigns)
FIELDS(JsonResChunkGetManageInfo, next_mainte, next_version, res_version, restart_check_key)
FIELDS(JsonResChunkGetEventPointAll, event_id, point)
FIELDS(JsonResDataGetGachaCount, gacha_id, count)
FIELDS(JsonResChunkGetCheckLoginCampaign, available_ids, active_ids)
FIELDS(JsonResChunkCheckTeam, my_team, team_info)
FIELDS(JsonResChunkCheckFriendCoinStock, get_amount, friend_count, friend_amount, team_count, team_amount, count)
FIELDS(JsonResHome, getHomeData, checkNews, checkIncentive, getLimitedBuy, getDailyLimitedPickupGacha,
       getDailyFreeLimitedPickupGacha, getDailyAdLimitedPickupGacha, checkFriend, checkRescueStatus, getEventQuest,
       getCampaign, getManageInfo, getEventPointAll, getGachaPointAll, getGachaCount, getParam, getCheckLoginCampaign,
       getComeback, checkTeam, checkFriendCoinNotification)
FIELDS(JsonResChunkQuestBack, getEventQuest, getCampaign, getManageInfo)
FIELDS(JsonResCheckRescueStatus, checkRescueStatus, checkFriendCoinNotification)

// Only players who have got far enough can be called.
void AddRescueStatus(JsonReqBase& request) {
    // With no ServerState the player counts as not far enough, and the key goes in empty.
    const ServerState* state = ServerState::Get();
    if (state && state->IsUnlockExTower())
        request.Add("checkRescueStatus", JsonReqChunk("BigBossBattles/checkRescueStatus"));
    else
        request.AddNothing("checkRescueStatus");
}

namespace {

// The server counts friends' coins within ten minutes of the last look; the exchange starts such a span anew.
void AddFriendCoins(JsonReqBase& request) {
    constexpr double kSpan = 600;
    ServerState* state = ServerState::Get();
    const DateTime now = DateTime::LocalNow();
    // Without a ServerState the default DateTime stands for "never looked", which the next line
    // treats as a reason to ask.
    const DateTime last = state ? state->m_LastCheckFriendCoinStock : DateTime();
    // Asking within the span also renews it. A last look at 12:00:00 and a call at 12:09:59 give
    // 599 seconds: ask, and note 12:09:59. At 12:20:00 the gap is 601 seconds: the entry stays
    // empty and the old time is kept, so later calls stay silent until AddReqCheckFriendCoin sets
    // a new one.
    if (last != DateTime() && now.SecondsSince(last) >= kSpan) return request.AddNothing("checkFriendCoinNotification");
    request.Add("checkFriendCoinNotification", JsonReqChunk("Friends/checkFriendCoinNotification"));
    // Noted only when the question is asked. Noting it on the silent path too would open a new
    // span for the next call.
    if (state) state->m_LastCheckFriendCoinStock = now;
}

// Shared by the home and battle batches, so both send the same version texts.
JsonReqChunk ManageInfo() { return {"Games/getManageInfo", VersionTexts()}; }

// Draws of these gachas are limited.
bool IsCounted(const GachaBoxParam& box) {
    // The id must be above 131 and the type one of the four below: a STEPUP_GACHA box with id 131
    // is left out, with id 132 it is counted, and a box of another type is left out whatever its
    // id.
    constexpr int kLastUncounted = 131;
    return box._gacha_id > kLastUncounted &&
           (box._gacha_type == GACHA_TYPE::STEPUP_GACHA || box._gacha_type == GACHA_TYPE::PR_GACHA ||
            box._gacha_type == GACHA_TYPE::LIMITED_GACHA || box._gacha_type == GACHA_TYPE::REDRAW_GACHA);
}

}  // namespace

// user supplies the texts of the first chunk; the other two are sent without arguments.
JsonReqBaseGetUser::JsonReqBaseGetUser(const Texts& user) {
    Add("getUser", {"games/getUser", user});
    Add("getResourceVersion", JsonReqChunk("Games/getResourceVersion"));
    Add("getRestartCheckKey", JsonReqChunk("Games/getRestartCheckKey"));
}

// The keys that carry an action must match the members of JsonResHome. buy_check decides whether
// four of them ask anything, but their keys are present in either case.
JsonReqHome::JsonReqHome(DateTime check_date, DateTime chat_check_date, bool buy_check) {
    const auto plain = [this](const char* key, const char* url) { Add(key, JsonReqChunk(url)); };
    plain("getHomeData", "Games/getHomeData");
    Add("checkNews", {"Games/checkNews", {{"check_date", Compact(check_date)}}});
    plain("checkIncentive", "Incentives/checkIncentive");
    if (buy_check) {
        Texts ids;
        // Without the purchase table ids stays empty, but the question is still sent.
        if (Params::Iap()) AddList(ids, "integrated_ids", Params::Iap()->CountedProducts());
        Add("getLimitedBuy", {"Payments/limitedBuyCheck", ids});
        plain("getDailyLimitedPickupGacha", "Purchases/dailyLimitedPickupGacha");
        plain("getDailyFreeLimitedPickupGacha", "Purchases/dailyFreeLimitedPickupGacha");
        plain("getDailyAdLimitedPickupGacha", "Purchases/dailyAdLimitedPickupGacha");
    } else {
        for (const char* key : {"getLimitedBuy", "getDailyLimitedPickupGacha", "getDailyFreeLimitedPickupGacha",
                                "getDailyAdLimitedPickupGacha"})
            AddNothing(key);
    }
    plain("checkFriend", "Friends/checkFriend");
    AddRescueStatus(*this);
    plain("getEventQuest", "Events/getEventQuest");
    plain("getCampaign", "Events/getCampaign");
    Add("getManageInfo", ManageInfo());
    plain("getEventPointAll", "EventExchanges/getPointAll");
    plain("getGachaPointAll", "Purchases/getGachaPointAll");
    List<int> gachas;
    // Without the gacha table the list stays empty, and the chunk for the counts is still added
    // below.
    if (Params::Gacha())
        for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs)
            if (IsCounted(box)) gachas.push_back(box._gacha_id);
    // JsonReqGetGachaCount builds its chunk under gachaCount; the home batch takes that chunk and
    // files it under getGachaCount, the name JsonResHome uses. If the key there is renamed, this
    // lookup must follow. The temporary request lives until the end of the statement.
    Add("getGachaCount", *JsonReqGetGachaCount(gachas).chunks.At("gachaCount"));
    plain("getParam", "Settings/getRemoteParamAll");
    plain("getCheckLoginCampaign", "Games/checkLoginCampaign");
    plain("getComeback", "Games/getComeback");
    AddFriendCoins(*this);
    Add("checkTeam", {"Teams/checkTeam", {{"chat_check_date", Compact(chat_check_date)}}});
    // The key carries no action, and JsonResHome has no member for it; premium_pass_data belongs
    // to the getHomeData answer.
    AddNothing("checkPremiumPass");
}

// A small part of the home batch, with the same keys and actions, answered by
// JsonResChunkQuestBack. It leaves the friend coin time untouched.
JsonReqQuestBack::JsonReqQuestBack() {
    Add("getEventQuest", JsonReqChunk("Events/getEventQuest"));
    Add("getCampaign", JsonReqChunk("Events/getCampaign"));
    Add("getManageInfo", ManageInfo());
}

// Both parts may turn out empty: rescue before it is unlocked, friend coins once ten minutes have
// passed since the last look.
JsonReqCheckRescueStatus::JsonReqCheckRescueStatus() {
    AddRescueStatus(*this);
    AddFriendCoins(*this);
}

}  // namespace zel
