/*
 * Lists the login campaigns that apply to the player, with the usual login bonus as one more row
 * at the end. OnOpen takes the list once, and both the rows and the later answer index into that
 * copy. LoginCampaignsNow also serves the anniversary board.
 */
#include "screens/home/calendars.h"

#include "data/defs/enums/campaign.h"
#include "data/player/data_store.h"
#include "data/player/server_files.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "screens/home/banners.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(CalendarsWindow, List_Calendars, OnClickCalendar)
PREVIEW(CalendarsWindow)

static std::string NumberOf(const EntityCampaign& campaign) {
    return fmt::format("{}:{}", campaign.code, campaign.num);
}

List<Ptr<EntityCampaign>> LoginCampaignsNow() {
    const SysDataStore& store = *Sys::DataStore();
    List<Ptr<EntityCampaign>> campaigns = store.GetCampaignAll(CAMPAIGN_KIND::LOGIN_CAMPAIGN);
    // Only permanent campaigns have to be among the player's active ones; dated ones stay in
    // without that test.
    std::erase_if(campaigns, [&](const auto& campaign) {
        return campaign->IsPermanent() && !store.m_ActiveLoginCampaignNums.Contains(NumberOf(*campaign));
    });
    return campaigns;
}

void CalendarsWindow::OnOpen() {
    m_Campaigns = LoginCampaignsNow();
    // With two campaigns there are three rows: 0 and 1 are campaigns, 2 is the usual one.
    List_Calendars->Show(m_Campaigns.Count() + 1, [this](SceneObject& row, int i) {
        const bool usual = i == m_Campaigns.Count();
        const Ref<Picture> picture = row.GetBelow<Picture>(true);
        row.FindBelow("Usual")->SetActive(usual);
        picture->Host().SetActive(!usual);
        row.FindBelow("Title")->Get<Label>()->text = usual ? "ログインボーナス" : m_Campaigns[i]->title;
        // The usual row has no entry in m_Campaigns, so nothing below may run for it.
        if (usual) return;
        const EntityCampaign& campaign = *m_Campaigns[i];
        Sys::Net()->GetTexture(picture, CampaignPath(campaign, campaign.banner_file));
    });
}
std::string CalendarsWindow::NumberOf(int row) const {
    // The row past the end gives an empty string, and so does First when no campaign runs. The
    // zel:: is needed because the member hides the free function of the same name.
    return row < m_Campaigns.Count() ? zel::NumberOf(*m_Campaigns[row]) : "";
}

}  // namespace zel
