/*
 * Lists a team's members and the requests to join it, and carries out what its leaders decide
 * about them. Both windows load their records from the server, fill rows by index and load again
 * after an action, so that the list follows the server rather than a local guess. What a leader
 * may do is decided by MayDo alone, which the menu button, the window of actions and the click
 * itself all ask. A chosen action is confirmed, sent by Do, and followed by a new look at the
 * player's own team, since the action may have changed the player's role.
 */
#include "screens/team/members.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "screens/team/look.h"
#include "screens/windows/other_player.h"
#include "ui/common/page.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(TeamMembersWindow, Label_Points, Label_Count, List_Members, OnClickMember, OnClickFace, OnClickSecond,
       OnClickMenu)
FIELDS(MemberActWindow, Label_Name, Button_Transfer, Button_Appoint, Button_Dismiss, Button_Expel, OnClickAct)
FIELDS(TeamRequestsWindow, Label_Count, List_Requests, OnClickPlayer, OnClickFace, OnClickSecond, OnClickTake,
       OnClickRefuse)

static void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

// ---- Members --------------------------------------------------------------------------------------------------------

bool MayDo(MemberAct act, const EntityTeam& own, const EntityTeamMember& member) {
    const Ptr<EntityCustomer>& me = Sys::DataStore()->m_Customer;
    // Nobody acts on the owner or on themselves, whatever the roles below would allow.
    if (member.user_id == own.owner_id || (me && member.user_id == me->user_id)) return false;
    switch (act) {
        case MemberAct::None:
            return false;
        case MemberAct::Transfer:
            return own.is_owner;
        case MemberAct::Appoint:
            return own.is_owner && !member.is_sub_owner;
        case MemberAct::Dismiss:
            return own.is_owner && member.is_sub_owner;
        case MemberAct::Expel:
            // A sub-owner can expel plain members but no other sub-owner; the owner can expel
            // both.
            return own.is_owner || (own.is_sub_owner && !member.is_sub_owner);
    }
    return false;
}

void TeamMembersWindow::OnOpen(const Ptr<EntityTeam>& team, bool is_own, bool leads_to_teams) {
    m_Team = team;
    m_IsOwn = is_own;
    m_LeadsToTeams = leads_to_teams;
    Label_Points->text = UniUtil::Get3ketaFormatStr(team->ranking_point) + "pt";
    Label_Count->text = fmt::format("{} / {}", team->member_count, team->member_max);
    load();
}

Routine TeamMembersWindow::load() {
    // Copied before the wait, so the request doesn't depend on m_Team staying the same.
    const std::string id = m_Team->team_id;
    const auto answer = co_await Hear<JsonResGetTeamMember>(*this, JsonReqGetTeamMember(id));
    if (!answer) co_return Back();
    m_Members = answer->getTeamMember;
    if (m_Members.empty()) {  // the team is gone
        co_await Tell("データの取得に失敗しました");
        co_return Back();
    }
    // The number of records received replaces the count from the team's record, which OnOpen
    // showed until now.
    Label_Count->text = fmt::format("{} / {}", m_Members.Count(), m_Team->member_max);
    // The function reads m_Members through this, not a copy, so a later load has to pass Refresh
    // just the new count.
    const auto fill = Bound(this, [this](SceneObject& row, int i) { show(row, i); });
    if (List_Members->Count() == 0)
        List_Members->Show(m_Members.Count(), fill);
    else
        List_Members->Refresh(m_Members.Count());
}

void TeamMembersWindow::show(SceneObject& row, int i) {
    const EntityTeamMember& member = *m_Members[i];
    // A first agent of 0 is shown as agent 1, while a second one of 0 goes through as it is and
    // means that nobody is there.
    ShowFace(row, "Face", std::max(member.agent_id, kFirstAgent));
    ShowFace(row, "Second", member.agent_id_2);
    Write(row, "Name", member.name);
    Write(row, "Goods", "♥ " + NimbrelUtil::NumMinText(member.good_count));
    Write(row, "Points", UniUtil::Get3ketaFormatStr(member.point) + "pt");
    // 0 days or less reads as today, 1 to 299 gives the number, and from 300 on the text stays the
    // same.
    Write(row, "Login",
          member.login_diff >= 300 ? "300日以上前にログイン"
          : member.login_diff >= 1 ? fmt::format("{}日前にログイン", member.login_diff)
                                   : "今日ログイン");
    const Ref<SceneObject> badge = row.FindBelow("Role");
    badge->SetActive(member.is_owner || member.is_sub_owner);
    // The owner's badge wins if a member bears both marks; for plain members the badge is hidden
    // above, so the sprite set here isn't seen.
    badge->Get<Sprite>()->Set(member.is_owner ? "circle_badge_leader" : "circle_badge_subleader");
    const Ptr<EntityTeam>& own = Sys::DataStore()->m_MyTeam;
    const Ref<SceneObject> menu = row.FindBelow("Menu");
    menu->SetActive(m_IsOwn && own);
    // Expel stands for the whole menu: the other acts need the owner, and the owner may expel
    // whomever MayDo allows at all. Where this is refused, no other act is possible either.
    if (m_IsOwn && own) menu->Get<UICommonButton>()->SetDisable(!MayDo(MemberAct::Expel, *own, member));
}

Routine TeamMembersWindow::OnClickMember(int row) {
    Click();
    const int user = m_Members[row]->user_id;
    co_await ShowPlayer(*this, user, m_LeadsToTeams);
}
Routine TeamMembersWindow::showLent(int row, int which) {
    Click();
    const int user = m_Members[row]->user_id;
    // ShowLentAgent may be unset; then the click makes its sound and nothing opens.
    if (ShowLentAgent) co_await ShowLentAgent(*this, user, which);
}

void MemberActWindow::OnOpen(const EntityTeam& own, const EntityTeamMember& member) {
    Label_Name->text = member.name;
    const std::pair<Ref<SceneObject>, MemberAct> buttons[] = {{Button_Transfer, MemberAct::Transfer},
                                                              {Button_Appoint, MemberAct::Appoint},
                                                              {Button_Dismiss, MemberAct::Dismiss},
                                                              {Button_Expel, MemberAct::Expel}};
    for (const auto& [button, act] : buttons) button->SetActive(MayDo(act, own, member));
}

namespace {
// The question, its button, and what is told when it is done; {} is the member's name.
struct ActWords {
    const char *title, *question, *yes, *done;
};
const ActWords& WordsOf(MemberAct act) {
    // Indexed by the value of MemberAct, so the rows have to follow the enum's order; the empty
    // first one keeps None's place.
    static const ActWords kWords[] = {
        {"", "", "", ""},
        {"司令官委任", "{}に\n司令官を委任します。\n本当によろしいですか？", "委任する", "{}に\n司令官を委任しました"},
        {"副司令官任命", "{}を\n副司令官に任命します。\n本当によろしいですか？", "任命する",
         "{}を\n副司令官に任命しました"},
        {"副司令官解任", "{}を\n副司令官から解任します。\n本当によろしいですか？", "解任する",
         "{}を\n副司令官から解任しました"},
        {"除名", "{}を除名します。\n本当によろしいですか？", "除名する", "{}を除名しました"}};
    return kWords[static_cast<int>(act)];
}
constexpr const char* kNoPlace = "SUB_OWNER_MAX";

// "OK", or why nobody can do it now; empty when it wasn't done.
Reply<std::string> Do(Component& owner, MemberAct act, int user) {
    if (act == MemberAct::Appoint) {
        using Told = JsonResSubOwnerAppointTeam;
        // A full set of sub-owners counts as a valid answer too, so that it reaches the caller as
        // a reason and not as a failed request.
        const std::function<bool(const Told&)> is_known = [](const Told& answer) {
            return answer.subOwnerAppointTeam == "OK" || answer.subOwnerAppointTeam == kNoPlace;
        };
        const auto told = co_await Act<Told>(owner, JsonReqSubOwnerAppointTeam(user), is_known);
        co_return told ? told->subOwnerAppointTeam : "";
    }
    // The other three acts answer yes or no, which becomes "OK" or an empty string. The last
    // branch expels for whatever is left, so act must be one of those that MemberActWindow offers,
    // not None.
    bool done = false;
    if (act == MemberAct::Transfer)
        done = co_await Act(owner, JsonReqOwnerTransferTeam(user), &JsonResOwnerTransferTeam::ownerTransferTeam);
    else if (act == MemberAct::Dismiss)
        done = co_await Act(owner, JsonReqSubOwnerDismissalTeam(user),
                            &JsonResSubOwnerDismissalTeam::subOwnerDismissalTeam);
    else
        done = co_await Act(owner, JsonReqUnfrockTeam(user), &JsonResUnfrockTeam::unfrockTeam);
    co_return done ? "OK" : "";
}
}  // namespace

Routine TeamMembersWindow::OnClickMenu(int row) {
    Click();
    // Both pointers are held by value through the waits below, so the records live on even if
    // m_Members or m_MyTeam is replaced meanwhile.
    const Ptr<EntityTeamMember> member = m_Members[row];
    const Ptr<EntityTeam> own = Sys::DataStore()->m_MyTeam;
    if (!own || !MayDo(MemberAct::Expel, *own, *member)) co_return;
    const std::optional<MemberAct> act = co_await Open<MemberActWindow>(*own, *member);
    if (!act) co_return;
    const ActWords& words = WordsOf(*act);
    // The name goes into a question and a message, so its marks are taken out first. The patterns
    // come from a table, which is why fmt needs runtime here.
    const std::string name = WithoutMarks(member->name), question = fmt::format(fmt::runtime(words.question), name);
    const bool is_sure = co_await Confirm(words.title, question, words.yes, "キャンセル");
    if (!is_sure) co_return;
    const std::string answer = co_await Do(*this, *act, member->user_id);
    // Three outcomes: no place left for another sub-owner, done, or an empty answer, about which
    // nothing is told here.
    if (answer == kNoPlace)
        co_await Tell("副司令官の人数が\n最大数に達しているため\n任命できませんでした。");
    else if (!answer.empty())
        co_await Tell(fmt::format(fmt::runtime(words.done), name));
    // The own place in the team may be another one now.
    const bool is_known = co_await LookAfterTeam(*this);
    if (!is_known) co_return;
    // After the look the player may be in no team, and then the window closes. Otherwise m_Team
    // moves on to the current record before load uses its id and member_max.
    if (!Sys::DataStore()->m_MyTeam) co_return Back();
    m_Team = Sys::DataStore()->m_MyTeam;
    load();
}

// ---- Requests -------------------------------------------------------------------------------------------------------

void TeamRequestsWindow::OnOpen(const Ptr<EntityTeam>& team) {
    m_Team = team;
    // Needs m_Team, set just before, for the highest number of members.
    showCount(team->member_count);
    load();
}
void TeamRequestsWindow::showCount(int count) {
    Label_Count->text = fmt::format("メンバー {} / {}", count, m_Team->member_max);
}

Routine TeamRequestsWindow::load() {
    const auto answer = co_await Act<JsonResGetTeamRequestList>(*this, JsonReqGetTeamRequestList());
    if (!answer) co_return Back();
    m_Requests = answer->getTeamRequestList;
    // The rows read m_Requests through this, so it has to be replaced before the list is shown
    // anew.
    List_Requests->Show(m_Requests.Count(), Bound(this, [this](SceneObject& row, int i) {
                            const EntityTeamRequest& request = *m_Requests[i];
                            ShowFace(row, "Face", std::max(request.agent_id, kFirstAgent));
                            ShowFace(row, "Second", request.agent_id_2);
                            Write(row, "Name", request.name);
                            Write(row, "Power", fmt::format("総合力 {}", request.power));
                            Write(row, "Goods", "♥ " + NimbrelUtil::NumMinText(request.good_count));
                        }));
}

Routine TeamRequestsWindow::OnClickPlayer(int row) {
    Click();
    const int user = m_Requests[row]->user_id;
    co_await ShowPlayer(*this, user);
}
Routine TeamRequestsWindow::showLent(int row, int which) {
    Click();
    const int user = m_Requests[row]->user_id;
    if (ShowLentAgent) co_await ShowLentAgent(*this, user, which);
}

Routine TeamRequestsWindow::OnClickTake(int row) {
    Click();
    // The id is taken before the request, because row is an index into m_Requests, which load
    // replaces.
    const int user = m_Requests[row]->user_id;
    const bool done =
        co_await Act(*this, JsonReqRequestApprovalTeam(user), &JsonResRequestApprovalTeam::requestApprovalTeam);
    if (done) {
        // Changes the shared team record, so others who hold it see the new numbers too: 12 of 20
        // becomes 13 of 20, with one request less.
        showCount(++m_Team->member_count);
        --m_Team->request_count;
        co_await Tell("申請を承認しました");
    }
    // Runs after a failure as well, since the request may be gone by then.
    load();
}
Routine TeamRequestsWindow::OnClickRefuse(int row) {
    Click();
    const int user = m_Requests[row]->user_id;
    const bool done = co_await Act(*this, JsonReqRequestRemoveTeam(user), &JsonResRequestRemoveTeam::requestRemoveTeam);
    if (done) {
        // A refusal leaves member_count alone, so the label needs no update.
        --m_Team->request_count;
        co_await Tell("申請を却下しました");
    }
    load();
}

}  // namespace zel
