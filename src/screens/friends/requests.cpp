/*
 * Handles friend requests in both directions, looks for new people to ask, and finds a player by
 * code. In each window Load brings the list and Look the counts, while the clicks go to the server
 * through Order, which starts both again as needed; the request to many at once is the exception
 * and updates the rows by itself. An entry is changed or dropped only after the server has agreed.
 * FriendCodeWindow sends no friend request: it answers with the player found, and
 * StrangersWindow::OnClickCode asks that one.
 */
#include "screens/friends/requests.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "ui/common/preview.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(FriendRequestsWindow, Tab_Way, Empty, OnChangeWay, OnClickAccept, OnClickRefuse, OnClickWithdraw)
FIELDS(StrangersWindow, Button_All, OnClickRequest, OnClickAll, OnClickCode, OnClickReload)
FIELDS(FriendCodeWindow, Label_Code, Input_Code, OnClickCopy, OnClickSearch)
PREVIEW(FriendRequestsWindow)
PREVIEW(StrangersWindow)
PREVIEW(FriendCodeWindow)

static void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

// ---- Requests -------------------------------------------------------------------------------------------------------

void FriendRequestsWindow::OnOpen() {
    // Neither is awaited, so the list and the counts arrive in either order. ShowStatus has to
    // cope with a status that isn't there yet.
    Load();
    Look();
}
Routine FriendRequestsWindow::Load() {
    // A change of tab comes here without Look, so the count line is drawn again from the status
    // already held. The old rows go at once, because Fill would draw them in the manner of the new
    // tab.
    ShowStatus();
    ShowPeople({});
    Empty->SetActive(false);  // nobody knows yet
    // Remembered because the tab can change during the wait. An answer for the tab that was left
    // is dropped below; the Load started by the change fills the rows.
    const bool is_sent = IsSent();
    List<Ptr<EntityFriend>> people;
    if (is_sent) {
        const auto answer = co_await Hear<JsonResGetFriendRequestList>(*this, JsonReqGetFriendRequestList());
        if (!answer) co_return;
        people = answer->getFriendRequestList;
    } else {
        const auto answer = co_await Hear<JsonResGetFriendReceiveList>(*this, JsonReqGetFriendReceiveList());
        if (!answer) co_return;
        people = answer->getFriendReceiveList;
    }
    if (is_sent == IsSent()) ShowPeople(people);
}
void FriendRequestsWindow::ShowStatus() {
    // A maximum of 0 means that the status isn't known, and the line stays blank. The sent tab
    // counts open requests against their own limit, the other one counts friends.
    Label_Count->text = m_Status.friend_max == 0 ? ""
                        : IsSent() ? fmt::format("申請中 {} / {}", m_Status.request_count, m_Status.request_max)
                                   : fmt::format("フレンド {} / {}", m_Status.friend_count, m_Status.friend_max);
}
void FriendRequestsWindow::Fill(SceneObject& row, int i) {
    ShowPerson(*row.FindBelow("Person"), *At(i));
    row.FindBelow("Line")->Get<Label>()->text = fmt::format("総合力 {}", At(i)->power);
    row.FindBelow("Received")->SetActive(!IsSent());
    row.FindBelow("Sent")->SetActive(IsSent());
}
void FriendRequestsWindow::Drop(const Ptr<EntityFriend>& other) {
    // Takes out the entry itself, not a row number, since rows may have moved while the server was
    // asked.
    m_People.Remove(other);
    Refresh();
}

Routine FriendRequestsWindow::OnClickAccept(int row) {
    Click();
    const Ptr<EntityFriend> other = At(row);
    // Both are read before Order, because Order starts Look. That may bring a status which already
    // counts the new friend, and adding one afterwards would count them twice.
    const int count = m_Status.friend_count + 1, most = m_Status.friend_max;
    const bool done = co_await Order(JsonReqAddFriend(other->user_id), &JsonResAddFriend::addFriend);
    if (!done) co_return;
    NoteFriends(CurrentPlayer().m_AcvRecord.SetValue(ACV_KIND::FRIEND_COUNT, count));
    Drop(other);
    co_await Tell("フレンドになりました");
    // With 29 friends of 30, count is 30 and the limit is reached; with 28 it is 29 and the
    // handler ends here. It also ends when the limit is unknown, or when Drop took the last
    // request and none is left to be deleted.
    if (most == 0 || count < most || m_People.empty()) co_return;
    co_await Tell("フレンド数が上限に達した為\nフレンド申請は全て削除されます");
    // The server decides which requests remain, so the list is fetched again rather than emptied
    // here.
    Load();
}
Routine FriendRequestsWindow::OnClickRefuse(int row) {
    Click();
    // Held in a local because the name is still needed for the message after Drop has taken the
    // entry out of the list.
    const Ptr<EntityFriend> other = At(row);
    const JsonReqRemoveFriendReceive request(other->user_id);
    const bool done = co_await Order(request, &JsonResRemoveFriendReceive::removeFriendReceive);
    if (!done) co_return;
    Drop(other);
    const std::string told = WithoutMarks(other->name) + "さんからの\nフレンド申請を承認しませんでした";
    co_await Tell(told);
}
Routine FriendRequestsWindow::OnClickWithdraw(int row) {
    Click();
    const Ptr<EntityFriend> other = At(row);
    const JsonReqRemoveFriendRequest request(other->user_id);
    const bool done = co_await Order(request, &JsonResRemoveFriendRequest::removeFriendRequest);
    // On failure Order has already started Load, so the row is left alone here.
    if (!done) co_return;
    Drop(other);
    const std::string told = WithoutMarks(other->name) + "さんへの\nフレンド申請を取り消しました";
    co_await Tell(told);
}

// ---- Those who could be friends -------------------------------------------------------------------------------------

void StrangersWindow::OnOpen() {
    // Stays off until both the people and the status are there. Load and Look each end in
    // ShowStatus when they succeed, so whichever comes last decides.
    Button_All->SetDisable(true);
    Load();
    Look();
}
Routine StrangersWindow::Load() {
    const int power = CurrentPlayer().m_AcvRecord.GetValue(ACV_KIND::MAX_TOTAL_STATUS);
    const auto answer = co_await Hear<JsonResGetFriendSearchList>(*this, JsonReqGetFriendSearchList(power));
    // The old rows stay until new ones arrive; a reload that fails leaves them standing.
    if (!answer) co_return;
    ShowPeople(answer->getFriendSearchList);
    // Must follow ShowPeople, since the button depends on whether m_People is empty.
    ShowStatus();
}
void StrangersWindow::ShowStatus() {
    const bool is_known = m_Status.friend_max > 0;
    Label_Count->text = is_known ? fmt::format("フレンド {} / {}", m_Status.friend_count, m_Status.friend_max) : "";
    // Off while the limits are unknown, while nobody is listed, and once the requests are used up:
    // at 20 of 20 it is off, at 19 it is on.
    Button_All->SetDisable(!is_known || m_People.empty() || m_Status.request_count >= m_Status.request_max);
}
void StrangersWindow::Fill(SceneObject& row, int i) {
    const EntityFriend& other = *At(i);
    ShowPerson(*row.FindBelow("Person"), other);
    row.FindBelow("Line")->Get<Label>()->text = fmt::format("総合力 {}", other.power);
    row.FindBelow("Request")->SetActive(!other.is_requested);
    row.FindBelow("Requested")->SetActive(other.is_requested);
}

Routine StrangersWindow::OnClickRequest(int row) {
    Click();
    const Ptr<EntityFriend> other = At(row);
    const JsonReqAddFriendRequest request(other->user_id);
    const bool done = co_await Order(request, &JsonResAddFriendRequest::addFriendRequest);
    if (!done) co_return;
    // The row stays in the list. Fill reads this flag, so Refresh turns Request into Requested.
    other->is_requested = true;
    Refresh();
    const std::string told = WithoutMarks(other->name) + "さんに\nフレンド申請を送りました！";
    co_await Tell(told);
}

Routine StrangersWindow::OnClickAll() {
    Click();
    const bool goes = co_await Confirm("ランダム申請", "フレンド申請出来るユーザーに\n最大で10件申請を行います",
                                       "申請する", "キャンセル");
    if (!goes) co_return;
    const std::string nobody = "送れる相手が見つかりませんでした";
    // True for an empty list as well, which gets the same message. Either way the server isn't
    // asked.
    if (std::ranges::all_of(m_People, [](const auto& each) { return each->is_requested; }))
        co_return void(Tell(nobody));
    const auto answer = co_await Hear<JsonResRandomFriendRequest>(*this, JsonReqRandomFriendRequest());
    if (!answer || !answer->randomFriendRequest) co_return;
    const JsonResChunkRandomFriendRequest& sent = *answer->randomFriendRequest;
    // The server chooses whom to ask, so the rows follow its ids. Flags already set are kept: with
    // 5 asked before and an answer of 8 and 9, all three end up as requested.
    for (const Ptr<EntityFriend>& each : m_People) each->is_requested |= sent.requested_ids.Contains(each->user_id);
    Refresh();
    // Brings the new request count, by which ShowStatus may turn Button_All off.
    Look();
    NoteFriends(CurrentPlayer().m_AcvRecord.SetValue(ACV_KIND::RANDOM_FRIEND_REQUEST, 1));
    std::string told = nobody;
    if (sent.count > 0) told = fmt::format("{}件のフレンド申請を送りました！", sent.count);
    if (sent.count > 0 && sent.is_max) told += "\nフレンド申請数が上限に達しました";
    co_await Tell(told);
}

Routine StrangersWindow::OnClickCode() {
    Click();
    // Opened once and awaited in a loop, so several players can be asked in turn. The loop ends
    // when the window gives no player; a failed order just goes back to waiting.
    const auto window = Open<FriendCodeWindow>();
    while (const std::optional<Ptr<EntityFriend>> found = co_await window) {
        const Ptr<EntityFriend> other = *found;
        const JsonReqAddFriendRequest request(other->user_id);
        const bool done = co_await Order(request, &JsonResAddFriendRequest::addFriendRequest);
        if (!done) continue;
        // The player found is a separate entry, so one who is also in the list is matched by
        // user_id.
        for (const Ptr<EntityFriend>& each : m_People) each->is_requested |= each->user_id == other->user_id;
        Refresh();
        const std::string told = WithoutMarks(other->name) + "さんに\nフレンド申請を送りました！";
        co_await Tell(told);
    }
}

// ---- Codes ----------------------------------------------------------------------------------------------------------

void FriendCodeWindow::OnOpen() {
    if (const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer) Label_Code->text = customer->online_id;
}
void FriendCodeWindow::OnClickCopy() {
    Click();
    // Takes the text of the label, so what is copied is what the player sees.
    Device::Copy(Label_Code->text);
    Tell("クリップボードにコピーしました");
}
Routine FriendCodeWindow::OnClickSearch() {
    Click();
    const std::string code = Input_Code->value;
    if (code.empty()) co_return void(Tell("フレンド申請する相手ユーザーの\nコードを入力してください"));
    // An empty code never gets this far. The checks after the answer go from nobody found to the
    // player's own account, and only then is PersonWindow opened.
    const auto answer = co_await Hear<JsonResGetUserOnlineId>(*this, JsonReqGetUserOnlineId(code));
    if (!answer) co_return;
    const Ptr<EntityFriend> found = answer->getUserOnlineId;
    if (!found || found->user_id <= 0) co_return void(Tell("ユーザーは見つかりませんでした"));
    const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer;
    if (customer && customer->user_id == found->user_id) co_return void(Tell("自分にはフレンド申請を送れません"));
    const bool asks = co_await Open<PersonWindow>(found, "ユーザー検索", "フレンド申請を送りますか？", "申請する");
    // If the player declines, nothing is answered and another code can be tried.
    if (asks) Answer(found);
}

}  // namespace zel
