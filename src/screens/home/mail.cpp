/*
 * Lists the presents that wait or were taken, hands them over, and shows the operators' messages
 * in a window of their own. MailWindow::load settles what is still owed to the server, sends the
 * gifts earned on the device, and only then fetches the list; setUp puts it into m_All and show
 * draws a page of the chosen kind. take hands over on the device first, tells the server after
 * that, and ends with the reward windows. m_IsBusy keeps a second take or a switch of lists out
 * meanwhile, and m_IsHistory says which list is shown.
 */
#include "screens/home/mail.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/template_sounds.h"
#include "data/actions/mail.h"
#include "data/defs/enums/menu.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/messages/rewards.h"
#include "net/records/account.h"
#include "screens/arms/room.h"
#include "ui/common/accessory_up.h"
#include "ui/common/ask.h"
#include "ui/common/banners.h"
#include "ui/common/deal.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(MailWindow, List_Mails, Pages, Tab_Kind, Label_Count, Label_Switch, Button_All, OnChangeKind, OnClickTake,
       OnClickAll, OnClickSwitch, OnClickMessages)
FIELDS(MessagesWindow, List_Messages, OnClickMessage, OnClickContact)

namespace {
// What was earned on this device, and lies in the others' box once the server has it.
struct MailSent {
    RECORD(MailSent)
    List<int> numbers;
    // Takes out just the numbers that were sent, so a gift earned while the message was under way
    // stays for the next time.
    Received Take(UserGameData& player, const std::string&) const {
        for (const int number : numbers) player.m_MailBoxData._receive->RemoveItem(number);
        player.m_MailBoxData.AddDistributeCount(numbers.Count());
        return {};
    }
};
FIELDS(MailSent, numbers)
DEAL(MailSent)

UserMailBoxData& Box() { return Sys::DataStore()->m_UserGameData->m_MailBoxData; }
// A server that came back with an older file lists gifts again that the player has.
List<std::string> TakeAway(List<Ptr<EntityIncentive>>& mails) {
    // mails is cut down in place, and the ids that were dropped are returned, since load has to
    // report them to the server again.
    const List<std::string>& taken = CurrentPlayer().m_HistoryData.m_Deals->gifts;
    List<std::string> again;
    for (const Ptr<EntityIncentive>& mail : mails)
        if (taken.Contains(mail->_id)) again.push_back(mail->_id);
    std::erase_if(mails, [&](const Ptr<EntityIncentive>& mail) { return again.Contains(mail->_id); });
    return again;
}
std::function<bool(const Ptr<EntityIncentive>&)> OfKind(MAILBOX_TAB_KIND kind) {
    // Holds the kind by value, so the filter doesn't depend on the window or on a later change of
    // m_Kind.
    return [kind](const Ptr<EntityIncentive>& mail) { return IsMailOf(kind, *mail); };
}
}  // namespace

void MailWindow::OnOpen() {
    // The page number isn't needed, as show asks Pages for the current page itself.
    Pages->SetCallback([this](int) { show(true); });
    load();
}

Routine MailWindow::load() {
    if (!Sys::DataStore()->m_IsOnline) {
        co_await Tell("オフラインモードでは使用禁止");
        co_return Back();
    }
    // Cleared only at the end of a load that succeeds. The ways out below go through Back and
    // leave it set.
    m_IsBusy = true;
    const bool is_settled = co_await SettleDeals(*this);  // what was taken isn't offered again
    if (!is_settled) co_return Back();
    // Sent before the list is asked for, or the answer would lack these gifts. The history doesn't
    // need them.
    if (!m_IsHistory && Box()._receive->Count() > 0) {
        MailSent all;
        for (const Ptr<MailIncentive>& mail : Box()._receive->_list) all.numbers.push_back(mail->_idx);
        const JsonReqAddIncentive message(Box()._receive->_list);
        const auto sent = co_await Deal(*this, message, all);
        if (!sent) co_return Back();
    }
    constexpr int kMost = 999;
    // Up to kMost are asked for at once, because Pages divides them into pages here.
    const auto answer =
        co_await Hear<JsonResGetIncentiveList>(*this, JsonReqGetIncentiveList(m_IsHistory, kMost, 1, 0));
    if (!answer) co_return Back();
    List<Ptr<EntityIncentive>> mails = answer->getIncentive;
    // The server hears once more that these were taken, and the window waits for that before it
    // shows anything. In the history such gifts are in their right place, so they stay.
    if (const List<std::string> again = m_IsHistory ? List<std::string>() : TakeAway(mails); !again.empty()) {
        Owe(JsonReqUpdateIncentiveStatus(again, true));
        const bool is_told = co_await SettleDeals(*this);
        if (!is_told) co_return Back();
    }
    setUp(mails);
    // The history's length says nothing about what waits, so it must not reach this count.
    if (!m_IsHistory) Box().SetDistributeCount(m_All->Count());
    m_IsBusy = false;
}

void MailWindow::setUp(List<Ptr<EntityIncentive>> mails) {
    constexpr int kOnAPage = 10;
    m_All = Make<List<Ptr<EntityIncentive>>>(std::move(mails));
    // take erases from *m_All and calls show without another Setup, so Pages has to look at this
    // same list.
    Pages->Setup(m_All, kOnAPage);
    show(true);
}
void MailWindow::show(bool fromTop) {
    m_Page = Pages->GetList(true, OfKind(m_Kind));
    // Nothing is drawn on this path: turning the page leads back into show through the callback
    // set in OnOpen.
    if (m_Page.empty() && Pages->CurrentPage() > 1) return void(Pages->PrevPage());  // all of the last one were taken
    Label_Count->text = fmt::format("{} / {}", m_All->Count(), Box()._receive->_max_count);
    Label_Switch->text = m_IsHistory ? "プレゼント一覧" : "受け取り履歴";
    List_Mails->empty->Get<Label>()->text = m_IsHistory ? "受け取ったものは、まだありません" : "プレゼントはありません";
    Button_All->Host().SetActive(!m_IsHistory);
    Button_All->SetDisable(m_Page.empty());
    // Refresh goes on with the row function of an earlier Show. That one reads m_Page through
    // this, so it finds the new page.
    if (!fromTop) return List_Mails->Refresh(m_Page.Count());
    List_Mails->Show(m_Page.Count(), [this](SceneObject& row, int i) {
        const EntityIncentive& mail = *m_Page[i];
        const QuestIncentiveData reward = RewardOf(mail);
        ShowReward(*row.GetBelow<ItemIcon>(true), reward);
        row.FindBelow("Title")->Get<Label>()->text = mail.title;
        row.FindBelow("What")->Get<Label>()->text = RewardText(reward);
        row.FindBelow("Time")->Get<Label>()->text = m_IsHistory
                                                        ? mail.modified.Text("M月d日 HH:mm")
                                                        : MailTimeLeft(mail.created, Sys::App()->GetExternalDateTime());
        row.FindBelow("Take")->SetActive(!m_IsHistory);
    });
}

void MailWindow::OnChangeKind(int kind) {
    m_Kind = MAILBOX_TAB_KIND{kind};
    // Another kind may have fewer pages, and the old number could lie beyond the last.
    Pages->SetPage(1);
    show(true);
}
void MailWindow::OnClickSwitch() {
    if (m_IsBusy) return;
    m_IsHistory = !m_IsHistory;
    m_Kind = MAILBOX_TAB_KIND::ALL;
    Tab_Kind->SetSelect(0);
    load();
}
Routine MailWindow::OnClickMessages() { co_await Open<MessagesWindow>(); }

Routine MailWindow::OnClickTake(int row) {
    if (m_IsBusy || m_IsHistory) co_return;
    // Copied out of m_Page, which show replaces while take is still running.
    const List<Ptr<EntityIncentive>> one{m_Page[row]};
    co_await take(one);
}
Routine MailWindow::OnClickAll() {
    if (m_IsBusy) co_return;
    // If 12 wait and 5 fit, the 5 are taken and the player is told that some stay. If some wait
    // and none fits, making room comes first.
    const List<Ptr<EntityIncentive>> all = Pages->GetListFilter(OfKind(m_Kind)),
                                     fitting = FittingMail(*Sys::DataStore()->m_UserGameData, m_Kind, all);
    if (fitting.empty() && !all.empty()) co_return void(co_await MakeRoom(*this));
    co_await take(fitting, fitting.Count() < all.Count());
}

Routine MailWindow::take(List<Ptr<EntityIncentive>> wanted, bool leaves_some) {
    // A refusal ends here, before the list is touched or anything is owed. Want of room leads to
    // MakeRoom, other reasons are told as they are.
    const auto taken = Perform(TakeMail{wanted});
    if (!taken) {
        const bool is_full = taken.refused.Why() == kNoRoom;
        if (!is_full) co_return void(co_await Tell(taken.refused.Why()));
        co_return void(co_await MakeRoom(*this));
    }
    m_IsBusy = true;
    const List<Ptr<EntityIncentive>>& mails = taken->mails;
    // Fewer may have been taken than were wanted, and then the text below mentions the rest,
    // whatever the caller passed.
    leaves_some |= mails.Count() < wanted.Count();
    List<std::string> ids;
    for (const Ptr<EntityIncentive>& mail : mails) ids.push_back(mail->_id);
    Owe(JsonReqUpdateIncentiveStatus(ids, true));
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    std::erase_if(*m_All, [&](const auto& mail) { return mails.Contains(mail); });
    show(false);
    // The result isn't looked at. The gifts are handed over already, and load settles debts before
    // it fetches a list.
    co_await SettleDeals(*this);
    ShowPurse();
    const Rewards rewards{
        taken->rewards,
        fmt::format("プレゼントを{}件受け取りました。\n※詳細は受け取り履歴で確認できます。", mails.Count()) +
            (leaves_some ? "\n所持枠に入らないプレゼントは、受信箱に残っています。" : "")};
    {
        // Opened without waiting at first, so that the click sound can be changed while the window
        // is there; only then is its end awaited.
        const auto told = Open<RewardWindow>(rewards);
        told->Host().GetBelow<ClickSound>()->name = SE_NAME::LAB_002_SELECT_SMALL;
        co_await told;
    }
    co_await ShowAccessoryUps(*this, taken->rewards);
    co_await ShowArrivals(*this, taken->agents);
    co_await HearNotices(*this);
    // Free again only after the last of the windows, so no other present can be taken between
    // them.
    m_IsBusy = false;
}

// ---- Messages -------------------------------------------------------------------------------------------------------

Routine MessagesWindow::load() {
    const auto answer = co_await Hear<JsonResGetManageMessageList>(*this, JsonReqGetManageMessageList());
    if (!answer) co_return Back();
    // Kept in the window, because the rows and OnClickMessage look messages up by their index long
    // after the answer is gone.
    m_Messages = answer->getList;
    List_Messages->Show(m_Messages.Count(), [this](SceneObject& row, int i) {
        const EntityManageMessage& message = *m_Messages[i];
        row.FindBelow("Date")->Get<Label>()->text = message.start_date.Text("M/d HH:mm");
        row.FindBelow("Title")->Get<Label>()->text = message.title;
        row.FindBelow("New")->SetActive(message.is_new);
    });
}
void MessagesWindow::OnClickMessage(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIManageMessageDialog>()->Open(*m_Messages[row]);
}
void MessagesWindow::OnClickContact() { Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->OpenContact(0); }

}  // namespace zel
