/*
 * Runs two lists about gifts of AP and BP between friends: FriendsWindow asks for them and takes
 * them, WishesWindow sends them to those who have asked. Both load people from the server, draw
 * them through Fill, and find the person behind a tap with At. GiftOf turns a friend's flags into
 * one state, which decides the order, the buttons and the text of a row. After an order succeeds,
 * the list is either changed on the spot or loaded anew. FriendsWindow also notes in m_Taken what
 * was taken since the last load.
 */
#include "screens/friends/friends.h"

#include "app/frame/app.h"
#include "app/outside/share.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/quests.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "ui/common/deal.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(FriendsWindow, Button_All, Label_Points, OnClickAp, OnClickBp, OnClickAsk, OnClickAll, OnClickPart,
       OnClickInvite)
FIELDS(WishesWindow, Button_All, OnClickSend, OnClickAll)
PREVIEW(FriendsWindow)
PREVIEW(WishesWindow)

namespace {

// What a gift does to the player: 2 AP, or 1 BP if is_bp is set. FriendsWindow::Take hands it to
// Deal together with the request. The empty Received means there is nothing further to report.
struct FriendGift {
    RECORD(FriendGift)
    bool is_bp = false;
    Received Take(UserGameData& player, const std::string&) const {
        constexpr int kAp = 2, kBp = 1;
        if (is_bp)
            player.AddBp(kBp);
        else
            player.AddAp(kAp, false);
        return {};
    }
};
FIELDS(FriendGift, is_bp)
DEAL(FriendGift)

// In the order in which they are listed.
enum class Gift { Received, Askable, Over, Waiting, Requested };
// Several flags may be set at once, and the first match wins: a gift that has arrived can be taken
// even if the day's limit is reached or a wait is running. The order of these tests is not that of
// the enum, which is for sorting.
Gift GiftOf(const EntityFriend& other) {
    if (other.is_gift_received) return Gift::Received;
    if (other.is_gift_requested) return Gift::Requested;
    if (other.is_gift_today_over) return Gift::Over;
    return other.is_gift_wait ? Gift::Waiting : Gift::Askable;
}
// Whole seconds until the next request, 0 once the date has passed. The upper bound keeps a far
// date within an int. Fractions are cut off, so 59.9 gives 59, and with 0.4 seconds left the wait
// already counts as over.
int WaitOf(const EntityFriend& other) {
    return static_cast<int>(std::clamp(other.gift_next_date.SecondsSince(Sys::App()->GetExternalDateTime()), 0.0, 1e9));
}

void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

List<int> IdsOf(const List<Ptr<EntityFriend>>& people) {
    List<int> ids;
    for (const Ptr<EntityFriend>& each : people) ids.push_back(each->user_id);
    return ids;
}

}  // namespace

// ---- Friends --------------------------------------------------------------------------------------------------------

void FriendsWindow::OnOpen() {
    // Nobody can be asked before the friends have come; Show enables the button when at least one
    // is askable.
    Button_All->SetDisable(true);
    Load();
    Look();
    AskFriendCode(*this);
}
Routine FriendsWindow::Load() {
    const auto answer = co_await Hear<JsonResGetFriendList>(*this, JsonReqGetFriendList(true));
    if (!answer) co_return;
    List<Ptr<EntityFriend>> friends = answer->getFriendList;
    // Waiting sorts together with Over, so the order is received, askable, those two mixed, then
    // requested. Within a group the server's order stays.
    std::ranges::stable_sort(friends, {}, [](const auto& each) {
        const Gift gift = GiftOf(*each);
        return gift == Gift::Waiting ? Gift::Over : gift;
    });
    // The new list tells the state of each gift itself, so the notes of what was taken no longer
    // apply.
    m_Taken.clear();
    ShowPeople(friends, 1);
    Show();
}
// One extra row below the friends as long as there is room: 29 of 30 gives 1, 30 of 30 gives 0.
// The lower bound of 1 keeps the row for an empty list even while friend_max is 0.
int FriendsWindow::Invitation() const { return m_People.Count() < std::max(m_Status.friend_max, 1) ? 1 : 0; }
void FriendsWindow::Show() {
    Button_All->SetDisable(
        std::ranges::none_of(m_People, [](const auto& each) { return GiftOf(*each) == Gift::Askable; }));
    Refresh(Invitation());
}
// The list is drawn again too, because friend_max decides whether the invitation row is there.
void FriendsWindow::ShowStatus() {
    Label_Count->text = fmt::format("フレンド {} / {}", m_Status.friend_count, m_Status.friend_max);
    Show();
}

void FriendsWindow::OnFrame() {
    const UserGameData& player = CurrentPlayer();
    Label_Points->text = fmt::format("AP {} / {}　　BP {} / {}", player.GetAp(), player.m_Status.GetMaxAp(),
                                     player.GetBp(), player.m_Status.GetMaxBp());
    // Whoever must wait sees how long, and then may ask.
    const int second = Sys::App()->GetExternalDateTime().Split().second;
    // Goes on only when the clock's second has changed, so the list is redrawn at most about once
    // a second and not every frame.
    if (second == std::exchange(m_Second, second)) return;
    bool any = false;
    for (const Ptr<EntityFriend>& each : m_People) {
        // Asked before the flag is cleared below. In the second in which a wait ends, any is thus
        // still true, and the row is redrawn with its button to ask. The order of the rows stays
        // as it was until the next load.
        any |= GiftOf(*each) == Gift::Waiting;
        each->is_gift_wait &= WaitOf(*each) > 0;
    }
    if (any) Show();
}

void FriendsWindow::Fill(SceneObject& row, int i) {
    // The row after the last friend is the invitation; there is nobody behind it, so At must not
    // be called for it.
    const bool is_friend = i < m_People.Count();
    row.FindBelow("Friend")->SetActive(is_friend);
    row.FindBelow("Invitation")->SetActive(!is_friend);
    if (!is_friend) return;
    const EntityFriend& other = *At(i);
    const Gift gift = GiftOf(other);
    const auto taken = m_Taken.find(other.user_id);
    ShowPerson(*row.FindBelow("Person"), other);
    row.FindBelow("Line")->Get<Label>()->text = other.last_login;
    row.FindBelow("New")->SetActive(other.is_new);
    const UserGameData& player = CurrentPlayer();
    for (const bool is_bp : {false, true}) {
        const Ref<SceneObject> button = row.FindBelow(is_bp ? "GetBp" : "GetAp");
        // Once taken, both buttons go, though the friend's own flag still says received until the
        // next load. m_Taken makes the difference, and its text also goes before the others in
        // "State".
        button->SetActive(gift == Gift::Received && taken == m_Taken.end());
        button->Get<UICommonButton>()->SetDisable(HasAllPoints(player, is_bp));
    }
    row.FindBelow("Ask")->SetActive(gift == Gift::Askable);
    row.FindBelow("State")->Get<Label>()->text = taken != m_Taken.end()    ? taken->second
                                                 : gift == Gift::Requested ? "依頼済み"
                                                 : gift == Gift::Over      ? "1日1回まで\n依頼可能"
                                                 : gift == Gift::Waiting
                                                     ? "次の依頼まで\n" + NimbrelUtil::GetRemainTimeText(WaitOf(other))
                                                     : "";
}

// A gift is taken as either AP or BP. If the deal fails, the list is loaded again so that it shows
// what the server has now.
Routine FriendsWindow::Take(int row, bool is_bp) {
    Click();
    // Kept before the wait, since the row may belong to somebody else once the server has
    // answered.
    const int giver = At(row)->user_id;
    const JsonReqGetGift request(giver);
    const FriendGift gift{is_bp};
    const auto taken = co_await Deal(*this, request, gift);
    if (!taken) co_return void(Load());
    ShowPurse();
    const std::string told = is_bp ? "BPを受け取りました" : "APを受け取りました";
    m_Taken[giver] = is_bp ? "BP受取済み" : "AP受取済み";
    Show();
    co_await Tell(told);
}

// friends must not be empty when is_one is set, as the first id is read directly. The record of
// requests grows by the number of people asked, so asking 5 at once counts as 5.
Routine FriendsWindow::AskThem(List<Ptr<EntityFriend>> friends, bool is_one) {
    const List<int> ids = IdsOf(friends);
    const JsonReqAddGiftRequest request = is_one ? JsonReqAddGiftRequest(ids[0]) : JsonReqAddGiftRequest(ids);
    const bool done = co_await Order(request, &JsonResAddGiftRequest::addGiftRequest);
    if (!done) co_return;
    NoteFriends(CurrentPlayer().m_AcvRecord.IncValue(ACV_KIND::APBP_REQUEST, ids.Count()));
    const std::string told = is_one ? "AP・BPを依頼しました" : fmt::format("{}人にAP・BPを依頼しました", ids.Count());
    co_await Tell(told);
    Load();  // some answer at once
}
Routine FriendsWindow::OnClickAsk(int row) {
    Click();
    const List<Ptr<EntityFriend>> one{At(row)};
    co_await AskThem(one, true);
}
Routine FriendsWindow::OnClickAll() {
    Click();
    List<Ptr<EntityFriend>> all;
    for (const Ptr<EntityFriend>& each : m_People)
        if (GiftOf(*each) == Gift::Askable) all.push_back(each);
    // With nobody to ask, nothing is sent.
    if (!all.empty()) co_await AskThem(all, false);
}

Routine FriendsWindow::OnClickPart(int row) {
    Click();
    // Holds the person and not the row, because the list may be loaded or redrawn while the
    // question is open.
    const Ptr<EntityFriend> other = At(row);
    const std::string question = "最終ログイン：" + other->last_login + "\nフレンドを解除しますか？";
    const bool goes = co_await Open<PersonWindow>(other, "フレンド解除", question, "解除する");
    if (!goes) co_return;
    const bool done = co_await Order(JsonReqRemoveFriend(other->user_id), &JsonResRemoveFriend::removeFriend);
    if (!done) co_return;
    // Taken out here without loading again. Show then works out the invitation anew: a full list
    // of 30 drops to 29 and gets that row back.
    m_People.Remove(other);
    Show();
    co_await Tell("フレンドを解除しました");
}

void FriendsWindow::OnClickInvite() {
    Click();
    const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer;
    LINE::ShareText(
        fmt::format("一緒に遊ぼうよ！\nハマってます！！！\nパズルRPGで戦略バトル！\n\n私のフレンドコードです！\n{}"
                    "\nフレンドになって協力してね♪\n※コピーしてゲーム内でコードを入力してください\n\n{}",
                    customer ? customer->online_id : "", ShareAddress()));
}

// ---- Wishes ---------------------------------------------------------------------------------------------------------

Routine WishesWindow::Load() {
    // Stays disabled if no answer comes, and is enabled only when somebody is in the list.
    Button_All->SetDisable(true);
    const auto answer = co_await Hear<JsonResGetFriendGiftReceiveList>(*this, JsonReqGetFriendGiftReceiveList());
    if (!answer) co_return;
    ShowPeople(answer->getGiftReceiveList);
    Button_All->SetDisable(m_People.empty());
}
void WishesWindow::Fill(SceneObject& row, int i) {
    ShowPerson(*row.FindBelow("Person"), *At(i));
    row.FindBelow("Line")->Get<Label>()->text = At(i)->last_login;
}

Routine WishesWindow::OnClickSend(int row) {
    Click();
    const Ptr<EntityFriend> other = At(row);
    const bool done = co_await Order(JsonReqSendGift(other->user_id), &JsonResSendGift::sendGift);
    if (!done) co_return;
    // Whoever has been sent something leaves the list at once, and with the last of them the
    // button for all is disabled.
    m_People.Remove(other);
    Refresh();
    Button_All->SetDisable(m_People.empty());
    co_await Tell("AP・BPを送りました");
}
Routine WishesWindow::OnClickAll() {
    Click();
    // Copied before the list is emptied, as the message at the end still needs the count.
    const List<int> ids = IdsOf(m_People);
    const bool done = co_await Order(JsonReqSendGift(ids), &JsonResSendGift::sendGift);
    if (!done) co_return;
    ShowPeople({});
    Button_All->SetDisable(true);
    const std::string told = fmt::format("{}人にAP・BPを送りました", ids.Count());
    co_await Tell(told);
}

}  // namespace zel
