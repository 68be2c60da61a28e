/*
 * Signs the player in to the device's game services and passes achievements and scores on to them.
 * Showing the achievements runs through all of it: sign in, note that the player is online, report
 * each step already reached, then show how many there are.
 */
#include "app/outside/social.h"

#include "data/defs/achievement_kind.h"
#include "data/defs/enums/dialog.h"
#include "data/player/achievement_steps.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(SysSocial)

void SysSocial::ProcessAuthentication(const Answer& callback) {
    // Once signed in, the device isn't asked again; after a failure the next call tries anew.
    m_IsOnline = m_IsOnline || Device::SignIn();
    if (callback) callback(m_IsOnline);
}

void SysSocial::ProcessCompleteAchievements(const std::string& id) { Device::ReportAchievement(id, 100); }
void SysSocial::PostScoreLeaderboard(const std::string& id, int score) { Device::ReportScore(id, score); }

// Game services bring screens of their own; here boxes tell what they would.
static void Show(const std::string& title, const std::string& body) {
    Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, title, body);
}
// The player's record counts towards them all the while, also while nobody is signed in.
static void ReportReached() {
    const UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    for (const AcvPFKindDataSet& kind : Sys::DataStore()->m_AcvPlatformMaster)
        for (const AcvPFTermsReward& step : kind._tr_sets)
            if (record.GetValuePlatform(ACV_PF_KIND{kind._kind}) >= step._terms_val)
                Sys::Social()->ProcessCompleteAchievements(step._str_pf_acv_id);
}
void SysSocial::ShowAchivement() {
    ProcessAuthentication([](bool online) {
        if (!online) return;
        Sys::DataStore()->SetSocialOnline(true);
        // Reporting comes before the count is read for the box.
        ReportReached();
        Show("実績", fmt::format("達成した実績：{}", Device::Achievements().size()));
    });
}

}  // namespace zel
