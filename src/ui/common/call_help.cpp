/*
 * Lets the player choose who is asked to help in a big boss battle, and sends that request.
 * CallWindow keeps three parallel arrays, indexed by friends, team and others: who can be asked,
 * who has been, and who is ticked. CallForHelp opens the window, shows a one-time help page if
 * due, then awaits the choice and asks the server. The battle's record changes only once the
 * server has agreed.
 */
#include "ui/common/call_help.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/template_sounds.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/messages/big_boss.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(CallWindow, Marks, Rows, States, Button_Call, OnClickWhom, OnClickCall)
PREVIEW(CallWindow, EntityBigBossData())

// Whom the player has ticked for the last battle stays ticked, be they asked or not.
static std::pair<std::string, std::array<bool, 3>> s_Ticked;

void CallWindow::OnOpen(const EntityBigBossData& battle) {
    const SysDataStore& store = *Sys::DataStore();
    const bool is_team_only = EnemyDef::IsBigBossTeamRapture(battle.enemy_id);
    m_Sent = {battle.is_sent_friend, battle.is_sent_team, false};  // there are always others
    m_Open = {!is_team_only, store.m_TeamEnable && store.m_MyTeam, !is_team_only};
    Rows[0]->SetActive(!is_team_only);
    Rows[1]->SetActive(store.m_TeamEnable);
    Rows[2]->SetActive(!is_team_only);
    m_Battle = battle.battle_id;
    const bool is_known = s_Ticked.first == m_Battle;
    // Ticked at first are all who can still be asked, unless ticks for this very battle are
    // remembered. With friends already asked and a team to ask, a new battle gives {false, true,
    // true}; had the player unticked the team before, {false, false, true}.
    for (std::size_t i = 0; i < 3; ++i) m_Chosen[i] = m_Open[i] && !m_Sent[i] && (!is_known || s_Ticked.second.at(i));
    show();
}
void CallWindow::show() {
    bool any = false;
    for (std::size_t i = 0; i < 3; ++i) {
        Marks[i]->SetActive(m_Chosen[i]);
        States[i]->text = m_Sent[i] ? "依頼済み" : m_Open[i] ? "" : "大部隊に未所属";
        any |= m_Chosen[i];
    }
    // Thus a call names at least one group.
    Button_Call->SetDisable(!any);
}
void CallWindow::OnClickWhom(int who) {
    const auto i = static_cast<std::size_t>(who);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (m_Open[i] && !m_Sent[i]) m_Chosen[i] = !m_Chosen[i];
    // Kept on each touch rather than on sending, so the ticks outlast a window closed without a
    // call.
    s_Ticked = {m_Battle, m_Chosen};
    show();
}
void CallWindow::OnClickCall() { Answer({m_Chosen[0], m_Chosen[1], m_Chosen[2]}); }

Reply<bool> CallForHelp(Component& owner, Ptr<EntityBigBossData> battle, SE_NAME sound) {
    constexpr double kValid = 600;
    const auto window = Open<CallWindow>(*battle);
    window->Button_Call->Get<ClickSound>()->name = sound;
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    // The order matters: while the tutorial still runs, the check that also sets the flag isn't
    // reached, and the page remains to be shown later.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_RESCUE_REQUEST)) {
        const List<std::string> pages{"union_request"};
        co_await ShowHelp(owner, pages);
        Sys::DataStore()->SaveUserGameData(false);
    }
    // The window has been open since the start; only its answer is awaited here. It is empty if
    // the player left without calling.
    const std::optional<HelpCall> whom = co_await window;
    if (!whom) co_return false;
    const JsonReqRequestBigBossRescue call(battle->battle_id, whom->friends, whom->team, whom->others);
    const bool is_called = co_await Hear(owner, call, &JsonResRequestBigBossRescue::requestBigBossRescue);
    if (!is_called) co_return false;
    battle->is_rescue = true;
    // Or-ed, so that a group asked in an earlier call stays marked when this one leaves it out.
    battle->is_sent_friend |= whom->friends;
    battle->is_sent_team |= whom->team;
    battle->is_rescue_other |= whom->others;
    // Ten minutes from now, by the app's external clock.
    battle->valid_rescue_time = Sys::App()->GetExternalDateTime().AddSeconds(kValid);
    co_await Tell("救援依頼を出しました！");
    co_return true;
}

}  // namespace zel
