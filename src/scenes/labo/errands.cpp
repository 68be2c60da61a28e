// What comes up at home by itself: a new day, gifts, offers, and what the server must hear of.
#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/notifications.h"
#include "data/actions/achievements.h"
#include "data/actions/gacha.h"
#include "data/actions/login.h"
#include "data/actions/notes.h"
#include "data/actions/rewards.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/messages/rankings.h"
#include "net/messages/rewards.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/scores.h"
#include "scenes/labo/labo.h"
#include "screens/agents/lend.h"
#include "screens/home/home_pop.h"
#include "screens/home/login_bonus.h"
#include "screens/home/menu.h"
#include "screens/home/pass.h"
#include "screens/home/shop.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/deal.h"
#include "ui/common/gains.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/save.h"
#include "ui/common/tell.h"
#include "ui/common/web_dialogs.h"

namespace zel {

namespace {

// Name of the note that holds the end date of the pass whose end was told last.
constexpr const char* kPassTold = "told_pass_over";

}  // namespace

// The first that is due comes first; after it everything is looked at again. A new day and word of the operators come
// before all of them.
const std::vector<SceneLabo::Errand>& SceneLabo::Errands() {
    // Pairs of a test and what to do when it holds. A new entry's place decides what it has to
    // wait for: scores, for example, are sent before isOutdated can bring a refresh.
    static const std::vector<Errand> errands{{&SceneLabo::hasLoginCampaign, &SceneLabo::takeLoginCampaign},
                                             {&SceneLabo::isLoginDue, &SceneLabo::takeLogin},
                                             {&SceneLabo::hasOldPoints, &SceneLabo::changeOldPoints},
                                             {&SceneLabo::hasOldMissions, &SceneLabo::takeOldMissions},
                                             {&SceneLabo::hasScores, &SceneLabo::sendScores},
                                             {&SceneLabo::isOutdated, &SceneLabo::refresh},
                                             {&SceneLabo::hasNewHelpers, &SceneLabo::sendHelpers},
                                             {&SceneLabo::hasPopUps, &SceneLabo::showPopUps},
                                             {&SceneLabo::hasNews, &SceneLabo::showNews},
                                             {&SceneLabo::hasInvited, &SceneLabo::thankForInvitation},
                                             {&SceneLabo::hasMessage, &SceneLabo::showMessage},
                                             {&SceneLabo::hasGems, &SceneLabo::takeGems},
                                             {&SceneLabo::isPassOver, &SceneLabo::tellPassIsOver}};
    return errands;
}

// Repeats until nothing is due. Each errand must therefore make its own test false, by clearing a
// flag, removing an entry or noting a failure, even when the server refuses or the player gives
// up; otherwise it would be chosen again without end.
Routine SceneLabo::runErrands() {
    const auto is_due = [this](const Errand& errand) { return (this->*errand.is_due)(); };
    while (true) {
        if (isNewDay()) co_await beginNewDay();
        co_await HearNotices(*this);
        const auto next = std::ranges::find_if(Errands(), is_due);
        if (next == Errands().end()) break;
        co_await (this->*next->run)();
        // An errand may have changed what the menu shows.
        m_Menu->Refresh();
    }
    settle();
    // The mark is set on the first pass whether or not a sale is open, so unfinished sales are
    // taken up once for this scene. Only those that are still open afterwards are told of.
    if (std::exchange(m_HasFinishedSales, true) || !HasOpenSale()) co_return;
    co_await FinishSales(*this);
    if (HasOpenSale()) co_await Tell("購入が未完了の決済があります\nショップにてご確認ください");
}

// Brings records and menu up to date once no errand is left. It doesn't wait for anything, so the
// beginner's missions are announced by a plain message.
void SceneLabo::settle() {
    SysDataStore& store = *Sys::DataStore();
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    if (record.GetBeginnerData()) store.NewOrderBeginnerAcvData();  // a finished one makes room for the next
    if (!record.GetBeginnerData()) {
        store.NewOrderBeginnerAcvData();
        // Asked again, because there may be no further set to hand out.
        if (record.GetBeginnerData()) {
            // A new set starts from what the player has already reached, not from zero: someone
            // with five friends has five counted at once. The friend count needs the server's
            // answer and is left out without it.
            CountReached(CurrentPlayer());
            if (m_News.checkFriend) record.SetValueBeginner(ACV_KIND::FRIEND_COUNT, m_News.checkFriend->friend_count);
            record.SetValueBeginner(ACV_KIND::TOTAL_MASTER_CLEAR,
                                    CurrentPlayer().m_QuestUnlockData.GetMasterClearCount());
            record.SetValueBeginner(ACV_KIND::DAILY_MISSION_COMPLETE, record._total_daily_mission_complete);
            record.SetValueBeginner(ACV_KIND::TOTAL_LOGIN_BONUS, record._total_login_bonus);
            Sys::CmnUI()->CmnDialog()->OpenMessage("新たな初心者ミッションを受注しました", true);
            record.MarkAsChanged();
        }
    }
    // Reads and clears the mark in one step, so the step lists are rebuilt and the player saved
    // only if something changed.
    if (std::exchange(record.m_Changed, false)) {
        store.UpdateAcvRecordUnlockStepLists();
        store.SaveUserGameData(false);
    }
    Sys::External()->PushStart();
    // A film is new if its campaign began after the player last looked at the films.
    const auto is_new_film = [](const Ptr<EntityCampaign>& campaign) {
        return (campaign->code == "labo_pv" || campaign->code == "year_camp_pv") &&
               campaign->start_date > CurrentPlayer().m_HistoryData.m_LastCheckPv;
    };
    m_Menu->ShowNews(m_News.checkNews, std::ranges::any_of(store.GetCampaignAll(CAMPAIGN_KIND::ANNOUNCE), is_new_film));
    if (m_News.checkFriend) m_Menu->ShowPeople(m_News);
}

// ---- Days and their bonuses -----------------------------------------------------------------------------------------

bool SceneLabo::isNewDay() const { return Sys::DataStore()->CheckLoginTime(); }
Routine SceneLabo::beginNewDay() {
    Sys::Net()->OpenChangeDateDialog();  // the game begins anew
    // Holds runErrands here, so that no errand of the old day runs on behind the dialog.
    co_await Until([] { return false; });
}

bool SceneLabo::isLoginDue() const { return CurrentPlayer().CheckLoginBonus(); }
// Fetches the day's bonus, shows it, and then books what came with it. The windows for comeback
// and daily sheet come before the booking, those for gifts and passes after it.
Routine SceneLabo::takeLogin() {
    const auto asked = std::make_shared<Asked>();
    // Tells Ask which answers will do. The lines after the wait read checkLogin without a test and
    // rely on this.
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResLogin>();
        return answer && answer->checkLogin;
    };
    const auto request = [] {
        return Sys::Net()->CreateGameRequest(JsonReqLogin(CurrentPlayer().m_Status.m_LoginPeriod));
    };
    co_await Ask(*this, request, asked);
    const Ptr<JsonResChunkCheckLogin> answer = Sys::Net()->ParseJSON<JsonResLogin>()->checkLogin;
    // Without valid_login no sheet is shown, yet the rest is still carried out.
    if (answer->valid_login) {
        // A comeback sheet appears before the daily one, and only if its bonus was given with this
        // login.
        if (const auto& comeback = answer->comeback_data; comeback && comeback->insert_incentived) {
            const LoginSheet sheet{LoginSheet::Kind::Comeback, comeback->comeback_incentives, comeback->incentive_count,
                                   comeback->type, true};
            co_await Open<LoginBonusWindow>(sheet);
            Sys::DataStore()->m_IsSetHomeReload = true;  // it has just begun, with offers of its own
            Sys::DataStore()->SetLimitedBuy("comeback_pack_1", comeback->limited_sale_buy);
        }
        const LoginSheet sheet{LoginSheet::Kind::Normal, answer->login_incentives, answer->login_step, answer->sheet,
                               true};
        co_await Open<LoginBonusWindow>(sheet);
    }
    // Runs for a refused login too. isLoginDue has to be false afterwards, or runErrands would ask
    // the server again.
    Perform(TakeLogin{*answer});
    PushNotificationCenter::Instance().Cancel("Regist_After_Login");               // the reminder of what was taken now
    if (answer->valid_login) CurrentPlayer().m_MailBoxData.AddDistributeCount(1);  // where the server has put it
    SysExternal& outside = *Sys::External();
    outside.AnalyticsLogEvent("login", {});
    outside.AttributionLoginEvent(0);
    const UserStatusData& status = CurrentPlayer().m_Status;
    // In the first round of logins, days 1 to 7 are reported a second time by their number: day 3
    // sends 0 and then 3, day 8 just 0.
    if (status.m_LoginResetNum == 0 && status.m_LoginPeriod >= 1 && status.m_LoginPeriod <= 7)
        outside.AttributionLoginEvent(status.m_LoginPeriod);
    co_await TellVoteTickets(*this, answer->incentive_vote_ticket);
    if (!answer->time_incentives.empty()) {  // the first speaks for all, which wait in the mail box
        const EntityIncentive& gift = *answer->time_incentives[0];
        // One window for the first gift, under its own title, however many there are.
        const Rewards rewards{{RewardOf(gift)}, gift.title, true};
        co_await Open<RewardWindow>(rewards);
    }
    // All passes are booked before the first window opens, because a window may lead on to the
    // shop.
    for (const Ptr<EntityPassIncentive>& pass : answer->pass_get_incentives) {
        Sys::DataStore()->SetLimitedBuy(pass->group, pass->pass_remaining);
        // Home must be loaded anew if no pass was active until now. The "|=" keeps a reload that
        // was asked for earlier, such as by the comeback above.
        Sys::DataStore()->m_IsSetHomeReload |= !Sys::DataStore()->m_ActivePremiumPass;  // it begins now
        CurrentPlayer().m_MailBoxData.AddDistributeCount(1);
    }
    // A pass of an unknown group is booked but not shown. From a window the player may go on to
    // the goods of that group.
    for (const Ptr<EntityPassIncentive>& pass : answer->pass_get_incentives)
        if (IsPassKnown(pass->group) && co_await Open<PassWindow>(pass)) co_await ShowGoods(*this, pass->group);
}

Routine SceneLabo::takeLoginCampaign() {
    const auto asked = std::make_shared<Asked>();
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResLoginCampaign>();
        return answer && answer->checkLogin;
    };
    // One campaign for each run, the first in the list; the others follow when runErrands comes
    // round again.
    const auto request = [this] { return Sys::Net()->CreateGameRequest(JsonReqLoginCampaign(m_LoginCampaigns[0])); };
    co_await Ask(*this, request, asked);
    // Removed before the answer is looked at, so a campaign whose login doesn't count isn't asked
    // for again.
    m_LoginCampaigns.erase(m_LoginCampaigns.begin());
    const auto answer = Sys::Net()->ParseJSON<JsonResLoginCampaign>()->checkLogin;
    if (!answer->valid_login) co_return;
    const LoginSheet sheet =
        CampaignSheet(answer->code, answer->sheet, answer->login_incentives, answer->login_step, true);
    co_await Open<LoginBonusWindow>(sheet);
    // Counted here because the bonus has gone to the mail box.
    CurrentPlayer().m_MailBoxData.AddDistributeCount(1);
}

// ---- What the server doesn't know yet, and what is new there --------------------------------------------------------

bool SceneLabo::hasScores() const {
    // Needs a connection, and no failed attempt in this scene; otherwise runErrands would send the
    // same scores over and over.
    return Sys::DataStore()->m_IsOnline && !m_HaveScoresFailed &&
           !CurrentPlayer().m_AcvRecord._untreated_score_list.empty();
}
Routine SceneLabo::sendScores() {
    const JsonReqBaseRegistScore scores(CurrentPlayer().m_AcvRecord._untreated_score_list);
    const auto answer = co_await Hear(*this, scores, &JsonResRegistScore::registScore);
    if (!answer) co_return void(m_HaveScoresFailed = true);  // they wait for the next visit
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    // The list is emptied only after the server has answered, and saved right away, so that the
    // same scores aren't sent twice.
    record._untreated_score_list.clear();
    // The server's score can be lower than the best one known, which must not shrink.
    record._best_weekly_score = std::max(record._best_weekly_score, answer->current_score);
    Sys::DataStore()->SaveUserGameData(true);
    List<QuestIncentiveData> rewards;
    // Weekly and monthly rewards are shown in one window.
    for (const auto* list : {&answer->incentives, &answer->incentives_monthly})
        for (const Ptr<EntityIncentive>& gift : *list) rewards.push_back(RewardOf(*gift));
    if (rewards.empty()) co_return;
    // Above zero it is the next mark, and the distance is told: mark 5000 at score 4200 leaves
    // 800. Zero means that all marks are reached; a negative value adds nothing.
    const int next = answer->next_mark_monthly;
    const std::string more = next > 0 ? fmt::format("　次報酬まで あと{}", next - answer->current_score_monthly)
                             : next == 0 ? "　全ての到達報酬を受け取りました"
                                         : "";
    const Rewards told{rewards, "スコア到達報酬" + more, true, SE_NAME::POPUP};
    co_await Open<RewardWindow>(told);
}

bool SceneLabo::isOutdated() const { return Sys::DataStore()->m_IsOnline && Sys::DataStore()->m_IsSetHomeReload; }

// Agents whom others may borrow are shown to them as strong as they are now.
bool SceneLabo::hasNewHelpers() const {
    const auto& told = m_News.checkFriend;
    if (!Sys::DataStore()->m_IsOnline || !told) return false;
    // An id below 1 means that no agent is lent in that place. Agents who are unknown here or
    // locked don't count as changed either. A change of power or of the arms' serial is enough.
    const auto differs = [](int agent, int power, const std::string& serial) {
        const Ptr<AgentUnlockParam> now =
            agent < 1 ? nullptr : CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{agent});
        return now && !now->IsLock() && (now->GetTotalPower() != power || now->GetEquipArmsSerial() != serial);
    };
    return differs(told->helper_agent_id, told->helper_power, told->helper_serial) ||
           differs(told->helper_agent_id_2, told->helper_power_2, told->helper_serial_2);
}
Routine SceneLabo::sendHelpers() {
    JsonResChunkCheckFriend& told = *m_News.checkFriend;
    // Writes into m_News itself, by reference, which is what hasNewHelpers compares with.
    const auto renew = [](int agent, int& power, std::string& serial) {
        if (agent < 1) return;
        const AgentUnlockParam& now = *CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{agent});
        power = now.GetTotalPower();
        serial = now.GetEquipArmsSerial();
    };
    // Before they are sent: whoever gives up isn't asked again until something changes.
    renew(told.helper_agent_id, told.helper_power, told.helper_serial);
    renew(told.helper_agent_id_2, told.helper_power_2, told.helper_serial_2);
    // Both are sent, even if just one has changed.
    co_await SendLentAgents(*this, AGENT_ID{told.helper_agent_id}, AGENT_ID{told.helper_agent_id_2});
}

bool SceneLabo::hasPopUps() const { return Sys::DataStore()->CheckHomePop(); }
Routine SceneLabo::showPopUps() {
    // Pages in the browser leave the window as it is.
    const auto leads_outside = [](const EntityCampaignEvent& entry) {
        const Ptr<EntityCampaign>& campaign = entry.entityCampaign;
        return campaign && (campaign->kind == CAMPAIGN_KIND::X_CAMPAIGN || campaign->kind == CAMPAIGN_KIND::WEBSTORE);
    };
    // Each entry gets its window in turn, and what it leads to is finished before the next one
    // opens.
    for (const EntityCampaignEvent& entry : Sys::DataStore()->GetHomePopList()) {
        bool goes = false;
        {
            const auto window = Open<HomePopWindow>(entry);
            // Marked as seen when it opens, not when it is closed, so leaving halfway doesn't
            // bring it back.
            Sys::DataStore()->watchedHomePop(entry, false);
            while ((goes = co_await window) && leads_outside(entry)) co_await openCampaign(entry.entityCampaign);
        }
        // Closed without a choice: on to the next. Otherwise the chosen page opens after the block
        // above has let go of the window.
        if (!goes) continue;
        co_await follow(entry.entityCampaign, entry.entityEventQuest);
    }
}

bool SceneLabo::hasNews() const { return !Sys::DataStore()->IsViewHomeNewsToday(); }
Routine SceneLabo::showNews() {
    // Marked before the window opens, which makes hasNews false for the rest of the day even if
    // the page can't be read.
    Sys::DataStore()->SetViewHomeNewsToday();
    // The count goes to the menu in settle(), which then has no news left to show.
    m_News.checkNews = 0;
    const Ref<CmnUIInfoDialog> news = Sys::CmnUI()->CmnDialog()->Shared<CmnUIInfoDialog>();
    news->Open();
    CurrentPlayer().m_HistoryData.m_LastCheckNews = Sys::App()->GetExternalDateTime();
    Sys::DataStore()->SaveUserGameData(false);
    // The dialog is shared and may be gone by the time this is asked; then the wait ends as well.
    const auto read = [news] { return !news || !news->IsActive; };
    co_await Until(read);
}

Routine SceneLabo::thankForInvitation() {
    // Cleared before the first wait. The number told below is the total so far, not the new ones.
    home()->invite_new_count = 0;
    const std::string told =
        fmt::format("これまでに{}人のお友だちが\nあなたの招待で遊びはじめました！", home()->invite_current_count);
    const Ptr<EntityCampaign> campaign = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::INVITE);
    // The way to the invitation page is offered only if there is a lottery and the campaign is
    // still known; otherwise it stays at thanks.
    if (!home()->is_invite_year_camp_lottery || !campaign)
        co_await Tell("招待ありがとう！", told);
    else if (co_await Confirm("招待ありがとう！", told + "\n抽選に応募できます。", "招待ページへ", "閉じる")
                 .Sounding(SE_NAME::LAB_003_SELECT_MAIN))
        co_await openCampaign(campaign);
}

Routine SceneLabo::showMessage() {
    // Taken off the list before it is shown, so each run deals with one message. The pointer held
    // here keeps it alive meanwhile.
    const Ptr<EntityManageMessage> message = home()->manage_message_data[0];
    home()->manage_message_data.erase(home()->manage_message_data.begin());
    const Ref<CmnUIManageMessageDialog> dialog = Sys::CmnUI()->CmnDialog()->Shared<CmnUIManageMessageDialog>();
    dialog->Open(*message);
    const auto read = [dialog] { return !dialog || !dialog->IsActive; };
    co_await Until(read);
}

// Gems that came outside the game's own store. The server forgets them only once they are saved here.
Routine SceneLabo::takeGems() {
    // Cleared first: if a later step gives up, the errand isn't due again until the flag is set
    // anew.
    home()->gem_incentive_exist = false;
    const bool is_settled = co_await SettleDeals(*this);  // those that were taken aren't listed again
    // Going on with unsettled deals could list gems a second time that were already added.
    if (!is_settled) co_return;
    const auto asked = std::make_shared<Asked>();
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResGetGemIncentiveList>().has_value(); };
    const auto ask = [] { return Sys::Net()->CreateGameRequest(JsonReqGetGemIncentiveList()); };
    co_await Ask(*this, ask, asked);
    const List<Ptr<EntityGemIncentive>> gifts = Sys::Net()->ParseJSON<JsonResGetGemIncentiveList>()->getIncentive;
    if (gifts.empty()) co_return;
    List<std::string> ids;
    int gems = 0;
    bool from_store = false;
    for (const Ptr<EntityGemIncentive>& gift : gifts) {
        ids.push_back(gift->_id);
        if (gift->pay_gem > 0) CurrentPlayer().AddGem(gift->pay_gem, true, true);
        if (gift->free_gem > 0) CurrentPlayer().AddGem(gift->free_gem, false);
        // Amounts below zero count as none, so 100 paid and -1 free make 100.
        const int brought = std::max(gift->pay_gem, 0) + std::max(gift->free_gem, 0);
        gems += brought;
        // A gift from the web store that brought no gems doesn't count as a purchase to be told of
        // here.
        from_store |= brought > 0 && gift->place == "webstore";
        if (!gift->integrated_id.empty() && !gift->order_id.empty())
            Sys::External()->PushOuterPurchaseEvent(gift->integrated_id, gift->currency, gift->price, gift->order_id);
    }
    // The order matters: the gems are added, the ids noted as owed, then the player is saved, and
    // after that the server is told. Telling it before the save could lose the gems if the game
    // stopped in between.
    Owe(JsonReqUpdateGemIncentiveStatus(ids, true));
    SaveCurrentPlayer();
    co_await SettleDeals(*this);
    showHeader(true);
    // The web store's message goes first if gems came from several places. Gifts without any gems
    // are taken silently.
    if (from_store)
        co_await Tell("購入したジェムが反映されました。\n※ジェム以外は受信箱に送られます。");
    else if (gems > 0)
        co_await Tell("ジェムを受け取りました。");
}

bool SceneLabo::isPassOver() const {
    const Ptr<EntityPremiumPass>& pass = Sys::DataStore()->m_ActivePremiumPass;
    // The end date tells passes apart. The same pass is told of once, even if it is set as active
    // again, while one with another end date gets its own message.
    return pass && !pass->IsValidDate() && FindNoteText(kPassTold) != pass->end_date.Text("yyyyMMdd");
}
Routine SceneLabo::tellPassIsOver() {
    Ptr<EntityPremiumPass>& pass = Sys::DataStore()->m_ActivePremiumPass;
    // Must come before the next line: pass refers to the store's own pointer, and the date is gone
    // with it. Clearing that pointer also makes isPassOver false.
    KeepNoteText(kPassTold, pass->end_date.Text("yyyyMMdd"));
    pass = nullptr;
    const bool goes = co_await Confirm("ランタンパス", "ランタンパスの期限が切れました。\nショップで更新できます。",
                                       "ショップへ", "閉じる");
    const std::string what = "premium_pass";
    if (goes) co_await ShowGoods(*this, what);
}

// Points of fairs that are over become golden pieces.
bool SceneLabo::hasOldPoints() const {
    // Check speaks up when there is something against the change; silence means that it is due.
    return Sys::DataStore()->m_IsOnline && !ChangeOldGachaPoints{}.Check(CurrentPlayer());
}
Routine SceneLabo::changeOldPoints() {
    const auto changed = Perform(ChangeOldGachaPoints{});
    if (!changed) co_return;
    // Waits for the save, because the old points are needed until the server has seen the change.
    // They are cleared after it and saved once more.
    co_await SaveAndWait(*this);
    // The server has dropped them. When such a fair comes back, its points are new ones.
    CurrentPlayer().m_HistoryData.m_Deals->points.clear();
    Sys::DataStore()->SaveUserGameData(false);
    // Points too few for a single piece are dropped without a window.
    if (*changed < 1) co_return;
    // The window lists the pieces that were gained now, while its title gives the number owned
    // with these included.
    const Rewards rewards{{{INCENTIVE_KIND::ITEM, kGoldPiece, *changed, "", 0, 0}},
                          fmt::format("開催が終わったキャラptを\n金のかけらに交換しました（所持数 {}）",
                                      CurrentPlayer().m_Inventory._material->GetAmount(kGoldPiece))};
    co_await Open<RewardWindow>(rewards);
}

// Missions of an event are listed until its next run. What was ready in them is given then.
bool SceneLabo::hasOldMissions() const { return !TakeOldMissions{}.Check(CurrentPlayer()); }
Routine SceneLabo::takeOldMissions() {
    const auto taken = Perform(TakeOldMissions{});
    // Nothing was ready in the old missions: they are put away without a request or a window.
    if (!taken || taken->rewards.empty()) co_return;
    // Noted as owed before the save, as with the gems, so that the rewards and the report of their
    // steps go together.
    Owe(JsonReqGetAcvLumpFin(taken->steps));
    SaveCurrentPlayer();
    co_await SettleDeals(*this);
    ShowPurse();
    const Rewards rewards{taken->rewards, "依頼達成報酬を獲得しました。\n前回のイベントで達成した依頼です"};
    co_await Open<RewardWindow>(rewards);
    // Agents among the rewards are introduced after the list of rewards is closed.
    co_await ShowArrivals(*this, taken->agents);
}

}  // namespace zel
