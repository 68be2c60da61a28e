/*
 * Asks the server about friends, draws a single person, and keeps a list of people on the screen.
 * PeopleWindow holds the entries in m_People and the last status told in m_Status; the windows
 * derived from it fetch the entries, pass them to ShowPeople and draw each row in Fill.
 * PersonWindow shows one player with the same ShowPerson and leaves it to its caller to act on the
 * answer.
 */
#include "screens/friends/people.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "net/messages/account.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/widgets/face.h"

namespace zel {

FIELDS(PeopleWindow, List_People, Label_Count, OnClickFace, OnClickFace2)
FIELDS(PersonWindow, Label_Title, Label_Words, Label_Go, OnClickGo, OnClickFace, OnClickFace2)

static Ptr<EntityFriend> Example() {
    const auto example = Make<EntityFriend>();
    example->name = "ナギ";
    example->agent_id = 4;
    example->agent_id_2 = 16;
    example->good_count = 1054;
    return example;
}
PREVIEW(PersonWindow, Example(), "フレンド解除", "最終ログイン：3日前\nフレンドを解除しますか？", "解除する")

Reply<std::optional<JsonResChunkCheckFriend>> AskFriendStatus(Component& owner) {
    const auto answer = co_await Hear<JsonResCheckFriend>(owner, JsonReqCheckFriend());
    if (!answer || !answer->checkFriend) co_return std::nullopt;
    co_return *answer->checkFriend;
}

Routine AskFriendCode(Component& owner) {
    const Ptr<EntityCustomer> customer = Sys::DataStore()->m_Customer;
    // A code that is already there is kept, and nothing is sent. If the request fails the code
    // stays empty, so the next call asks again.
    if (!customer || !customer->online_id.empty()) co_return;
    const auto answer = co_await Hear<JsonResRegistOnlineId>(owner, JsonReqRegistOnlineId());
    if (answer) customer->online_id = answer->registOnlineId;
}

// The object needs Face, Face2, Name and Good below it. Rows pass their Person child, PersonWindow
// passes its own host.
void ShowPerson(SceneObject& person, const EntityFriend& other) {
    ShowFace(*person.FindBelow("Face")->Get<Sprite>(), AGENT_ID{other.agent_id});
    ShowFace(*person.FindBelow("Face2")->Get<Sprite>(), AGENT_ID{other.agent_id_2});
    person.FindBelow("Name")->Get<Label>()->text = other.name.empty() ? "NONAME" : other.name;
    person.FindBelow("Good")->Get<Label>()->text = UniUtil::Get3ketaFormatStr(other.good_count);
}

void NoteFriends(bool has_changed) {
    if (!has_changed) return;
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    SaveCurrentPlayer();
}

void PeopleWindow::ShowPeople(List<Ptr<EntityFriend>> people, int more_rows) {
    // The entries must be in place before the list is shown, because Fill reads them through At.
    // With 12 people and one more row, Fill gets 0 to 12, and there is no entry behind 12: a
    // window that asks for more rows has to handle those before it calls At.
    m_People = std::move(people);
    List_People->Show(m_People.Count() + more_rows, Bound(this, [this](SceneObject& row, int i) { Fill(row, i); }));
}

Routine PeopleWindow::Look() {
    const auto answer = co_await Hear<JsonResCheckFriend>(*this, JsonReqCheckFriend(), true);
    // On failure the last status stays in m_Status and on the screen.
    if (!answer || !answer->checkFriend) co_return;
    m_Status = *answer->checkFriend;
    ShowStatus();
}

static Routine ShowAgent(Component& owner, int user_id, int which) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // ShowLentAgent may be unset; a click then makes its sound and no more.
    if (ShowLentAgent) co_await ShowLentAgent(owner, user_id, which);
}
// The id is read before the wait and passed on as a number, so it stays right even if the list is
// loaded anew meanwhile.
Routine PeopleWindow::OnClickFace(int row) { co_await ShowAgent(*this, At(row)->user_id, 0); }
Routine PeopleWindow::OnClickFace2(int row) { co_await ShowAgent(*this, At(row)->user_id, 1); }

void PersonWindow::OnOpen(const Ptr<EntityFriend>& other, const std::string& title, const std::string& words,
                          const std::string& go) {
    Label_Title->text = title;
    Label_Words->text = words;
    Label_Go->text = go;
    // The id is all that the face clicks need later, so the entry itself isn't kept.
    m_User = other->user_id;
    ShowPerson(Host(), *other);
}
Routine PersonWindow::OnClickFace() { co_await ShowAgent(*this, m_User, 0); }
Routine PersonWindow::OnClickFace2() { co_await ShowAgent(*this, m_User, 1); }

}  // namespace zel
