/*
 * Shows one team's card and runs what the player can do from it. OnOpen keeps the record and a
 * Ways value, and show() draws from these two, so handlers change the record first and then call
 * show(). Own brings leaving and, for leaders, requests and settings; In offers the way into the
 * team; None is for looking. When an action on the own team fails, reload() brings the card back
 * in line with the server.
 */
#include "screens/team/card.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/team_def.h"
#include "engine/record/fields.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "screens/team/found.h"
#include "screens/team/look.h"
#include "screens/team/members.h"
#include "screens/team/search.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(TeamCardWindow, Emblem, Label_Title, Label_Owner, Label_Code, Label_Level, Label_Members, Label_Message,
       Label_Recruit, Label_Policy, Label_Approval, Label_Rank, Label_LastRank, Label_Way, Root_Rank, Button_Way,
       Button_Leave, Button_Requests, Button_Setting, Badge_Requests, OnClickMembers, OnClickHelp, OnClickWay,
       OnClickRequests, OnClickSetting, OnClickLeave)

PREVIEW(TeamCardWindow, ExampleTeam(), TeamCardWindow::Ways::Own)

static void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

void TeamCardWindow::OnOpen(const Ptr<EntityTeam>& team, Ways ways) {
    m_Team = team;
    m_Ways = ways;
    show();
}

void TeamCardWindow::show() {
    const EntityTeam& team = *m_Team;
    Emblem->Set(Atlas::Find("Team"), EmblemOf(team.team_rank));
    // Turned off so that a tag such as [ff9a8a] inside a team's name is shown as typed and can't
    // colour the label.
    Label_Title->markup = false;
    Label_Title->text = team.team_name;
    Label_Owner->text = team.owner_name;
    Label_Code->text = team.owner_code;
    Label_Level->text = std::to_string(team.lv);
    Label_Members->text = fmt::format("{}/{}", team.member_count, team.member_max);
    Label_Message->text = team.message.empty() ? "紹介文は、まだありません" : team.message;
    Label_Recruit->text = TeamDef::GetRequestText(team);
    // Comparing with 0 folds every other value into index 1, so the lookup uses only the first two
    // entries.
    Label_Policy->text = TeamDef::POLICY_TYPE_LABEL[team.policy_type != 0];
    Label_Approval->text = TeamDef::APPROVAL_TYPE_LABEL[team.approval_type != 0];
    Root_Rank->SetActive(Sys::DataStore()->m_TeamRankingEnable);
    Label_Rank->text = team.ranking < 1 ? "- 位" : fmt::format("{} 位", team.ranking);
    Label_LastRank->text = team.prev_ranking < 1 ? "-" : std::to_string(team.prev_ranking);

    // Leading counts only on the own card: a record with is_owner set, opened with None or In,
    // still shows no requests or settings button.
    const bool is_own = m_Ways == Ways::Own, leads = is_own && (team.is_owner || team.is_sub_owner);
    Button_Way->SetActive(m_Ways == Ways::In);
    Label_Way->text = WayInto(team);
    Button_Leave->SetActive(is_own);
    Button_Requests->SetActive(leads);
    Button_Setting->SetActive(leads);
    Badge_Requests->SetActive(leads && team.request_count > 0);
}

// False means that the player has no team any more and the window was told to go back, so nothing
// should be drawn afterwards. True also covers a server that couldn't be asked; the card then
// keeps its old contents.
Reply<bool> TeamCardWindow::reload() {
    const bool is_known = co_await LookAfterTeam(*this);
    if (!is_known) co_return true;
    if (!Sys::DataStore()->m_MyTeam) {
        co_await Tell("大部隊に所属していません");
        Back();
        co_return false;
    }
    m_Team = Sys::DataStore()->m_MyTeam;
    show();
    co_return true;
}

Routine TeamCardWindow::OnClickMembers() {
    Click();
    const Ptr<EntityTeam> team = m_Team;
    co_await Open<TeamMembersWindow>(team, m_Ways == Ways::Own, m_Ways != Ways::None);
    // LookAfterTeam fetches the player's own team, so reloading on another team's card would
    // replace it with the wrong one.
    if (m_Ways == Ways::Own) co_await reload();
}
Routine TeamCardWindow::OnClickRequests() {
    Click();
    const Ptr<EntityTeam> team = m_Team;
    co_await Open<TeamRequestsWindow>(team);
    co_await reload();
}
Routine TeamCardWindow::OnClickHelp() { co_await ShowTips(*this, TIPS_PLACE::TEAM_DETAIL); }

Routine TeamCardWindow::OnClickWay() {
    const Ptr<EntityTeam> team = m_Team;
    // The flag has to be read before GoIn, because the same record is compared afterwards. False
    // before and after, without joining, means that nothing came of it, and the team is fetched
    // again.
    const bool was_requested = team->is_requested, has_joined = co_await GoIn(*this, team);
    if (has_joined) co_return Answer();
    if (team->is_requested == was_requested) {  // it isn't as it was
        const std::string id = team->team_id;
        const auto answer = co_await Hear<JsonResGetTeam>(*this, JsonReqGetTeam(id));
        if (answer && !answer->getTeam) co_return Back();
        // Copied into the record instead of swapping the pointer, so others who hold this team see
        // the new values too.
        if (answer) *team = *answer->getTeam;
    }
    show();
}

Routine TeamCardWindow::OnClickSetting() {
    Click();
    const TeamPlan now{m_Team->team_name, m_Team->message, m_Team->recruit, m_Team->policy_type, m_Team->approval_type};
    const std::optional<TeamPlan> plan = co_await Open<TeamFormWindow>(now, false);
    if (!plan) co_return;
    const auto done = co_await Act<JsonResUpdateTeamSetting>(
        *this, JsonReqUpdateTeamSetting(plan->message, plan->recruit == 1, plan->policy, plan->approval));
    const Ptr<EntityTeam> changed = done ? done->updateTeamSetting : nullptr;
    if (!changed) co_return void(co_await reload());
    // Only the settings sent and recruit_time are taken over; rank, level and members stay as
    // loaded.
    m_Team->message = changed->message;
    m_Team->recruit = changed->recruit;
    m_Team->recruit_time = changed->recruit_time;
    m_Team->policy_type = changed->policy_type;
    m_Team->approval_type = changed->approval_type;
    show();
}

Routine TeamCardWindow::OnClickLeave() {
    Click();
    SysDataStore& store = *Sys::DataStore();
    std::string question = "本当に脱退してよろしいですか？\n\n大部隊を脱退すると48時間の間、\n結成・参加ができません";
    // Checked before ownership, so a commander who is alone reads that the team will vanish, not
    // that command passes on.
    if (m_Team->member_count == 1)
        question += "\n\nほかにメンバーがいないため、大部隊はなくなります\n";
    else if (store.m_Customer && m_Team->owner_id == store.m_Customer->user_id)
        question += "\n\n司令官権限は所属メンバーに自動的に委任されます\n";
    const bool is_sure = co_await Confirm("大部隊脱退", question, "脱退する", "キャンセル");
    if (!is_sure) co_return;
    const bool done = co_await Act(*this, JsonReqOptoutTeam(), &JsonResOptoutTeam::optoutTeam);
    if (!done) co_return void(co_await reload());
    // The store is brought up to date by hand, without asking the server again. With a limit_time
    // of 172800, the lock would run until 48 hours from now.
    store.m_MyTeam = nullptr;
    if (!store.m_TeamInfo) store.m_TeamInfo = Make<EntityTeamInfo>();
    store.m_TeamInfo->is_lock = true;
    store.m_TeamInfo->lock_time = Sys::App()->GetExternalDateTime().AddSeconds(store.m_TeamInfo->limit_time);
    co_await Tell("大部隊を脱退しました");
    Back();
}

// To look at, from rankings and other players.
static Routine ShowCard(Component& owner, std::string team_id) {
    const auto answer = co_await Hear<JsonResGetTeam>(owner, JsonReqGetTeam(team_id));
    if (!answer) co_return;
    if (!answer->getTeam) co_return void(co_await Tell("データの取得に失敗しました"));
    const Ptr<EntityTeam> team = answer->getTeam;
    co_await Open<TeamCardWindow>(team, TeamCardWindow::Ways::None);
}
// The bool exists to make the assignment run at start-up; after that, ShowTeamCard leads to this
// card.
static const bool s_Shows = (ShowTeamCard = ShowCard) != nullptr;

}  // namespace zel
