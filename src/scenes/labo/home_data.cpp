// What home shows of the server's news.
#include "data/actions/achievements.h"
#include "data/defs/enums/campaign.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "scenes/labo/labo.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/deal.h"
#include "ui/common/root.h"

namespace zel {

// Asks the server for home's news and hands the answer to take(). m_IsRefreshed stays false from
// the first line to the last, and Load() holds the menu back for as long. The early return on a
// changed version leaves it false, so play() does not start behind that dialog.
Routine SceneLabo::refresh() {
    m_IsRefreshed = false;
    co_await SettleDeals(*this, true);
    const auto asked = std::make_shared<Asked>();
    asked->quiet = true;
    // Tells Ask what a usable answer is: one that parses as JsonResHome. The unchecked dereference
    // after the await relies on this.
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResHome>().has_value(); };
    SysDataStore& store = *Sys::DataStore();
    // Fixed before the await and copied into the lambda, so that the question and the handling of
    // its answer agree even if m_LimitedBuy changes in between.
    const bool asks_purchases = !store.m_LimitedBuy;  // once a run; from then on they are counted here
    const auto request = [asks_purchases] {
        // Read when the request is built, not when refresh() starts.
        const UserHistoryData& history = CurrentPlayer().m_HistoryData;
        return Sys::Net()->CreateGameRequest(
            JsonReqHome(history.m_LastCheckNews, history.m_LastCheckTeamChat, asks_purchases));
    };
    co_await Ask(*this, request, asked);
    // Cleared after the await, so the flag still stands while the question is under way.
    store.m_IsSetHomeReload = false;
    const JsonResHome home = *Sys::Net()->ParseJSON<JsonResHome>();
    if (asks_purchases) {
        store.SetLimitedBuy(home.getLimitedBuy);
        store.m_DailyLimitedPickupGacha = home.getDailyLimitedPickupGacha;
        store.m_DailyFreeLimitedPickupGacha = home.getDailyFreeLimitedPickupGacha;
        store.m_DailyAdLimitedPickupGacha = home.getDailyAdLimitedPickupGacha;
    }
    take(home);
    // Comes after take(), so the news is stored even when the dialog opens. An answer without
    // getManageInfo passes as unchanged.
    if (const auto& server = m_News.getManageInfo; server && (server->res_version != store.m_ResourceVersion ||
                                                              server->restart_check_key != store.m_RestartCheckKey))
        co_return Sys::Net()->OpenOldResourceVersionDialog();  // which leads out of here
    m_IsRefreshed = true;
}

// New missions of campaigns begin with what the player has done already.
static bool UpdateMissions() {
    SysDataStore& store = *Sys::DataStore();
    UserGameData& player = *store.m_UserGameData;
    UserAcvRecord& record = player.m_AcvRecord;
    bool changed = false;
    for (const Ptr<EntityCampaign>& campaign : store.GetCampaignAll(CAMPAIGN_KIND::CAMPAIGN_MISSION)) {
        // Code and number together make the key: code "abc" with num 2 is kept under "abc_2", and
        // the same code with num 3 gets a record of its own.
        const std::string key = fmt::format("{}_{}", campaign->code, campaign->num);
        if (!record.GetCampaignData(key)) {
            store.NewOrderCampaignAcvData(key);
            changed = true;
        }
        const auto set = record.GetCampaignData(key);
        if (!set) continue;
        CountReached(player);
        // The |= runs its right side even when changed is already true. A short-circuiting ||
        // would skip the SetValue calls that follow the first change.
        changed |= set->SetValue(ACV_KIND::TUTORIAL_CLEAR, 1);
        // Entered as a plain yes: three completions today still give 1, and none leaves the value
        // alone.
        if (record.GetValueDaily(ACV_DAY_KIND::DAILY_MISSION_COMPLETE) > 0)
            changed |= set->SetValue(ACV_KIND::DAILY_MISSION_COMPLETE, 1);
        changed |= set->SetValue(ACV_KIND::TOTAL_LOGIN_BONUS, 1);
        changed |= store.UpdateAcvRecordCampaignUnlockStepLists(key);
    }
    return changed;
}

// Spreads one answer over the store and the player's data. After the carry-over into m_News it
// reads home, not m_News, so parts kept from an earlier answer are not applied a second time.
void SceneLabo::take(const JsonResHome& home) {
    SysDataStore& store = *Sys::DataStore();
    UserGameData& player = *store.m_UserGameData;
    const JsonResHome before = std::exchange(m_News, home);  // what this answer lacks is as it was
    if (!m_News.getHomeData) m_News.getHomeData = before.getHomeData;
    if (!m_News.checkFriend) m_News.checkFriend = before.checkFriend;
    if (!m_News.checkRescueStatus) m_News.checkRescueStatus = before.checkRescueStatus;
    if (home.checkIncentive) player.m_MailBoxData.SetDistributeCount(home.checkIncentive->distribute_count);
    if (home.checkFriend) player.m_AcvRecord.SetValue(ACV_KIND::FRIEND_COUNT, home.checkFriend->friend_count);
    store.SetEventPoint(home.getEventPointAll);
    store.SetGachaPoint(home.getGachaPointAll);
    store.SetGachaCount(home.getGachaCount);
    // The store gets the new events first, because RenumCheck works on the store's list.
    if (home.getEventQuest) {
        store.SetEventQuest(home.getEventQuest->events);
        store.SetEventWeeklyTower(home.getEventQuest->weekly_tower);
        player.m_QuestUnlockData.RenumCheck(store.m_EventQuest);
    }
    if (home.getCampaign) {
        store.SetCampaign(home.getCampaign->campaigns);
        store.CheckCampaign();
    }
    store.SetRemoteParam(home.getParam);
    // Needs the parameters stored just above, and must precede the team part below, which looks at
    // m_TeamEnable.
    if (store.HasRemoteParam("TeamEnable")) store.SetTeamEnable(player.m_QuestUnlockData.IsUnlockTeam());
    // Case does not matter: "TRUE" switches the ranking on and "False" off. Any other text, such
    // as "1", leaves the earlier setting as it is.
    if (const std::string ranking = Lower(RemoteParam("TeamRankingEnable")); ranking == "true" || ranking == "false")
        store.m_TeamRankingEnable = ranking == "true";
    if (const auto& server = home.getManageInfo) {
        store.m_NextVersionInfo = server->next_version;
        store.m_NextMainteInfo = server->next_mainte;
    }
    if (home.getCheckLoginCampaign) {
        m_LoginCampaigns = home.getCheckLoginCampaign->available_ids;
        store.m_ActiveLoginCampaignNums = home.getCheckLoginCampaign->active_ids;
    }
    // Assigned without a check, so unlike the parts around it, an answer that lacks it replaces
    // the earlier value.
    store.m_ActiveComeback = home.getComeback;
    if (store.m_TeamEnable && home.checkTeam) {
        store.m_MyTeam = home.checkTeam->my_team;
        store.m_TeamInfo = home.checkTeam->team_info;
    }
    if (home.checkFriendCoinNotification)
        Sys::CmnUI()->CmnDialog()->Shared<CmnUIFriendCoinNotification>()->Apply(*home.checkFriendCoinNotification);
    // IsEnd() is tested first, so no campaign records are made during the tutorial.
    // UpdateMissions() walks the stored campaigns and therefore has to follow SetCampaign.
    if (player.m_TutorialData.IsEnd() && UpdateMissions()) player.m_AcvRecord.MarkAsChanged();
    if (const auto& data = home.getHomeData) {
        // Filled by position, so the order must match the fields of m_Reward. The fifth value,
        // which for the gacha below is today's maximum, is 0 here.
        store.m_Reward = {data->is_reward_today_max,
                          data->is_reward_last_progress,
                          data->next_reward_time,
                          data->today_reward_count,
                          0,
                          data->reward_period_num};
        store.m_RewardGacha = {data->is_reward_gacha_today_max, false,
                               data->next_reward_gacha_time,    data->today_reward_gacha_count,
                               data->today_reward_gacha_max,    data->reward_gacha_period_num};
        store.m_ActivePremiumPass = data->premium_pass_data;
    }
}

}  // namespace zel
