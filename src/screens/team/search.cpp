/*
 * Finds a team for the player and gets them into it. TeamSearchWindow keeps the conditions and the
 * teams found, asks the server in search(), and draws a row for each team; TeamConditionWindow
 * only gathers new conditions. GoIn does the joining, asking or taking back, and WayInto gives the
 * button its matching words. A Ptr to a team is shared between the list and GoIn, so a changed
 * is_requested shows up as soon as the rows are refreshed.
 */
#include "screens/team/search.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/draw/marks.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/values.h"
#include "net/messages/teams.h"
#include "net/records/people.h"
#include "screens/team/ask.h"
#include "screens/team/card.h"
#include "screens/team/look.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(TeamConditionWindow, Input_Name, Input_Code, Tab_Policy, Tab_Approval, OnClickSearch)
FIELDS(TeamSearchWindow, List_Teams, OnClickTeam, OnClickWay, OnClickConditions, OnClickRefresh)
PREVIEW(TeamConditionWindow, TeamConditions())

static void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

// ---- The way in -----------------------------------------------------------------------------------------------------

std::string WayInto(const EntityTeam& team) {
    // An open request is checked before approval_type, in the same order as in GoIn, so the button
    // says what a press will do. Type 1 lets the player in at once; with the others the leaders
    // decide.
    if (team.is_requested) return "申請取消";
    return team.approval_type == 1 ? "加入する" : "加入申請";
}

Reply<bool> GoIn(Component& owner, Ptr<EntityTeam> team) {
    Click();
    const std::string id = team->team_id;
    if (team->is_requested) {
        const bool done =
            co_await Act(owner, JsonReqRequestCancelTeam(id), &JsonResRequestCancelTeam::requestCancelTeam);
        if (!done) {
            // Taking back can fail because the request was already accepted. The result then says
            // whether the store has a team now.
            co_await LookAfterTeam(owner);  // which may have let the player in meanwhile
            co_return Sys::DataStore()->m_MyTeam != nullptr;
        }
        // Changed only after the server agreed; OnClickWay compares this flag to see whether
        // anything has happened.
        team->is_requested = false;
        co_await Tell("申請をキャンセルしました");
        co_return false;
    }
    if (team->approval_type != 1) {
        const bool done = co_await Act(owner, JsonReqRequestTeam(id), &JsonResRequestTeam::requestTeam);
        if (!done) co_return false;
        team->is_requested = true;
        co_await Tell("加入申請を送りました");
        co_return false;
    }
    const bool done = co_await Act(owner, JsonReqEntryTeam(id), &JsonResEntryTeam::entryTeam);
    if (!done) co_return false;
    // The entry itself doesn't fill m_MyTeam, so the team has to be fetched before it can be read
    // below.
    const bool is_known = co_await LookAfterTeam(owner);
    if (!is_known) co_return false;
    const Ptr<EntityTeam> own = Sys::DataStore()->m_MyTeam;
    if (!own) {  // it was dissolved just now
        co_await Tell("大部隊に所属していません");
        co_return false;
    }
    CurrentPlayer().m_HistoryData.m_LastCheckTeamChat = Sys::App()->GetExternalDateTime();
    SaveCurrentPlayer();
    const std::string told = WithoutMarks(own->team_name) + "に加入しました！";
    co_await Tell(told);
    co_return true;
}

// ---- The conditions -------------------------------------------------------------------------------------------------

void TeamConditionWindow::OnOpen(const TeamConditions& last) {
    Input_Name->SetValue(last.name);
    Input_Code->SetValue(last.owner_code);
    Tab_Policy->SetSelect(last.policy);
    Tab_Approval->SetSelect(last.approval);
}
void TeamConditionWindow::OnClickSearch() {
    // The tabs' places are sent as they are, 2 being any. The false at the end turns recommends
    // off, so the server goes by these conditions.
    Answer({Input_Name->value, Input_Code->value, Tab_Policy->SelectedIdx, Tab_Approval->SelectedIdx, false});
}

// ---- The list -------------------------------------------------------------------------------------------------------

Routine TeamSearchWindow::search() {
    const TeamConditions& wanted = m_Conditions;
    const auto found = co_await Hear<JsonResGetTeamSearch>(
        *this, JsonReqGetTeamSearch(wanted.name, wanted.owner_code, wanted.policy, wanted.approval, wanted.recommends));
    // Without an answer the list is emptied. m_Teams must be set before List_Teams is shown,
    // because the rows read it by their number.
    m_Teams = found ? found->getTeamSearch : List<Ptr<EntityTeam>>();
    List_Teams->Show(m_Teams.Count(), Bound(this, [this](SceneObject& row, int i) { show(row, i); }));
}
void TeamSearchWindow::show(SceneObject& row, int i) {
    const EntityTeam& team = *m_Teams[i];
    ShowTeamRow(row, team);
    Write(*row.FindBelow("Way"), "Label", WayInto(team));
    row.FindBelow("Way")->Get<Sprite>()->Set(team.is_requested ? "button_gray" : "button_orange");
}

Routine TeamSearchWindow::OnClickWay(int row) {
    const Ptr<EntityTeam> team = m_Teams[row];
    // Remembered before GoIn changes the shared team. If a request was sent or taken back, the
    // flag has flipped and refreshing the rows is enough; if it hasn't, the list may be out of
    // date and is asked for again.
    const bool was_requested = team->is_requested;
    const bool has_joined = co_await GoIn(*this, team);
    if (has_joined) co_return Answer();
    if (team->is_requested != was_requested) co_return List_Teams->Refresh(m_Teams.Count());
    search();  // it isn't as it was
}
Routine TeamSearchWindow::OnClickTeam(int row) {
    Click();
    const std::string id = m_Teams[row]->team_id;
    const auto answer = co_await Hear<JsonResGetTeam>(*this, JsonReqGetTeam(id));
    if (!answer) co_return;
    if (!answer->getTeam) {
        co_await Tell("データの取得に失敗しました");
        // The team can't be had any more, so the list is fetched anew. The cast to void drops the
        // Routine, as this one returns nothing.
        co_return void(search());
    }
    const Ptr<EntityTeam> team = answer->getTeam;
    const bool has_joined = co_await Open<TeamCardWindow>(team, TeamCardWindow::Ways::In);
    if (has_joined) co_return Answer();
    // The card worked on the newly fetched team, not on the one in the list, so it takes over the
    // row along with any request made there.
    m_Teams[row] = team;
    List_Teams->Refresh(m_Teams.Count());
}

Routine TeamSearchWindow::OnClickConditions() {
    const TeamConditions last = m_Conditions;
    const std::optional<TeamConditions> wanted = co_await Open<TeamConditionWindow>(last);
    // Closed without an answer: the old conditions and the list stay.
    if (!wanted) co_return;
    m_Conditions = *wanted;
    search();
}
void TeamSearchWindow::OnClickRefresh() {
    // Back to the defaults, which switch recommends on again.
    m_Conditions = {};
    search();
}

}  // namespace zel
