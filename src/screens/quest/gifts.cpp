/*
 * Shows the player's friends and lets gifts of AP or BP be taken, asked for, or a friendship be
 * ended. Load fetches the list into m_Friends and Show draws the rows from it. Every click that
 * changes something sends an order to the server first and touches the local data only once it was
 * answered; then the rows are drawn anew, after asking even from a fresh list.
 */
#include "screens/quest/gifts.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/quests.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "net/records/people.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(GiftsWindow, List_Friends, Button_All, OnClickGift, OnClickPart, OnClickAll)
PREVIEW(GiftsWindow, false)

namespace {

// A friend can be asked only if none of the four states holds. The rows, the single click and the
// button for all share this test, so they agree on who is asked.
bool CanAsk(const EntityFriend& other) {
    return !other.is_gift_received && !other.is_gift_requested && !other.is_gift_today_over && !other.is_gift_wait;
}

// An order to the server that it answers with "OK"; anything else is told.
template <class Answer>
std::shared_ptr<Asked> Order(std::string Answer::*what) {
    // The member pointer says which field of the answer carries the "OK", so one function serves
    // taking, asking and parting.
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [what] {
        const auto answer = Sys::Net()->ParseJSON<Answer>();
        // An answer that cannot be read counts as a refusal, just like one with other words in it.
        return answer && (*answer).*what == "OK";
    };
    return asked;
}

}  // namespace

void GiftsWindow::OnOpen(bool is_bp) {
    m_IsBp = is_bp;
    // Draws the still empty list at once, which also disables the button for all until Load has
    // brought somebody who can be asked.
    Show();
    Load();
}
Routine GiftsWindow::Load() {
    if (!Sys::DataStore()->m_IsOnline) co_return;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    const auto request = [] { return Sys::Net()->CreateGameRequest(JsonReqGetFriendList(true)); };
    co_await Ask(*this, request, asked);
    const auto answer = Sys::Net()->ParseJSON<JsonResGetFriendList>();
    // If the request fails, the former list stays and is shown again. The sort below is stable, so
    // within both groups the server's order remains.
    if (asked->answered && answer) m_Friends = answer->getFriendList;
    // What waits to be taken comes first.
    std::ranges::stable_sort(m_Friends, std::greater(), [](const auto& each) { return each->is_gift_received; });
    Show();
}

void GiftsWindow::Show() {
    Button_All->SetDisable(std::ranges::none_of(m_Friends, [](const auto& each) { return CanAsk(*each); }));
    List_Friends->Show(
        m_Friends.Count(), Bound(this, [this](SceneObject& row, int i) {
            const EntityFriend& other = *m_Friends[static_cast<std::size_t>(i)];
            row.FindBelow("Face")->Get<Sprite>()->Set(fmt::format("agent_charactor_{:02}", other.agent_id));
            row.FindBelow("Name")->Get<Label>()->text = other.name;
            row.FindBelow("Seen")->Get<Label>()->text = other.last_login;
            // With full points a waiting gift cannot be taken. Its button turns gray, since such a
            // friend cannot be asked either, but its words still offer the gift.
            const bool can = CanAsk(other), may_take = other.is_gift_received && !HasAllPoints(CurrentPlayer(), m_IsBp);
            row.FindBelow("Gift")->Get<Sprite>()->Set(may_take ? "button" : can ? "button_blue" : "button_gray");
            row.FindBelow("Words")->Get<Label>()->text = other.is_gift_received
                                                             ? m_IsBp ? "BPを受け取る" : "APを受け取る"
                                                         : other.is_gift_today_over ? "今日は受取ずみ"
                                                         : can                      ? "依頼する"
                                                                                    : "依頼ずみ";
        }));
}

Routine GiftsWindow::OnClickGift(int row) {
    // A pointer of its own, because Load may replace m_Friends while this routine waits.
    const Ptr<EntityFriend> other = m_Friends[static_cast<std::size_t>(row)];
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const List<Ptr<EntityFriend>> one{other};
    // When the points are full, neither branch applies to a waiting gift: the click sounds but
    // sends nothing.
    if (other->is_gift_received && !HasAllPoints(CurrentPlayer(), m_IsBp))
        co_await Take(other);
    else if (CanAsk(*other))
        co_await AskThem(one);
}

Routine GiftsWindow::Take(Ptr<EntityFriend> from) {
    constexpr int kAp = 2, kBp = 1;
    const auto asked = Order(&JsonResGetGift::getGift);
    const auto request = [&from] { return Sys::Net()->CreateGameRequest(JsonReqGetGift(from->user_id)); };
    co_await Ask(*this, request, asked);
    // Without an "OK" nothing was taken, so flags and points must stay as they are.
    if (!asked->answered) co_return;
    // Mirrors what the server now knows, without loading again. The second flag keeps the friend
    // from being asked once more today.
    from->is_gift_received = false;
    from->is_gift_today_over = true;
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    if (m_IsBp)
        player.AddBp(kBp);
    else
        player.AddAp(kAp, false);
    co_await SaveAndWait(*this);
    ShowPurse();
    Show();
    co_await Tell(m_IsBp ? "BPを受け取りました" : "APを受け取りました");
}

Routine GiftsWindow::AskThem(List<Ptr<EntityFriend>> friends) {
    List<int> ids;
    for (const Ptr<EntityFriend>& each : friends) ids.push_back(each->user_id);
    const auto asked = Order(&JsonResAddGiftRequest::addGiftRequest);
    // Holding ids by reference works because the list lives in this routine until Ask is done.
    const auto request = [&ids] { return Sys::Net()->CreateGameRequest(JsonReqAddGiftRequest(ids)); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;
    SysDataStore& store = *Sys::DataStore();
    // The record grows by the number of friends asked, not by one for each order. The unlock lists
    // are renewed and the player saved only if IncValue returns true.
    if (store.m_UserGameData->m_AcvRecord.IncValue(ACV_KIND::APBP_REQUEST, ids.Count())) {
        store.UpdateAcvRecordUnlockStepLists();
        store.SaveUserGameData(false);
    }
    const std::string words =
        ids.Count() == 1 ? "AP・BPを依頼しました" : fmt::format("{}人にAP・BPを依頼しました", ids.Count());
    co_await Load();  // some answer at once
    co_await Tell(words);
}
Routine GiftsWindow::OnClickAll() {
    List<Ptr<EntityFriend>> all;
    for (const Ptr<EntityFriend>& each : m_Friends)
        if (CanAsk(*each)) all.push_back(each);
    // An empty selection sends no order.
    if (!all.empty()) co_await AskThem(all);
}

Routine GiftsWindow::OnClickPart(int row) {
    const Ptr<EntityFriend> other = m_Friends[static_cast<std::size_t>(row)];
    const std::string question = other->name + "さんとのフレンドを解除しますか？";
    if (!co_await Confirm("フレンド解除", question, "解除する", "やめる")) co_return;
    const auto asked = Order(&JsonResRemoveFriend::removeFriend);
    const auto request = [&other] { return Sys::Net()->CreateGameRequest(JsonReqRemoveFriend(other->user_id)); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;
    // Removed by the pointer and not by the row, which may belong to somebody else after the
    // question and the order.
    m_Friends.Remove(other);
    Show();
    co_await Tell("フレンドを解除しました");
}

}  // namespace zel
