/*
 * Shows a list of offers, filled in one of two ways. Opened without arguments, it splits
 * ExchangeCampaigns over two tabs, events and the rest; opened with a list, it shows just that and
 * hides the tabs. Both end in fill, and a tap answers with the entry of m_Offers at that row.
 */
#include "screens/home/exchanges.h"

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

FIELDS(ExchangesWindow, List_Offers, Label_Title, Tab_Kind, OnChangeKind, OnClickOffer)
PREVIEW(ExchangesWindow)

static bool IsOfEvent(const Ptr<EntityCampaign>& campaign) {
    return campaign->kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE || campaign->kind == CAMPAIGN_KIND::GUERRILLA_EXCHANGE;
}

// Shared by all windows of this class, so the choice of tab outlives the window.
static bool s_ShowsEvents = true;  // as it was left

void ExchangesWindow::OnOpen() {
    const bool events = std::ranges::any_of(ExchangeCampaigns(), IsOfEvent);
    Tab_Kind->GetTabButton(0)->SetDisable(!events);
    // The events tab is reopened only if there is something on it; otherwise the second tab is
    // chosen.
    s_ShowsEvents = s_ShowsEvents && events;
    Tab_Kind->SetSelect(s_ShowsEvents ? 0 : 1);
    show(s_ShowsEvents);
}
// Tab 0 holds the events, which is the order OnOpen relies on as well.
void ExchangesWindow::OnChangeKind(int kind) { show(s_ShowsEvents = kind == 0); }
void ExchangesWindow::OnOpen(const List<Ptr<EntityCampaign>>& games) {
    Label_Title->text = "コラボ";
    Tab_Kind->Host().SetActive(false);
    m_Offers = games;
    fill();
}

void ExchangesWindow::show(bool events) {
    // Fetched anew at each change of tab, so offers that have ended meanwhile drop out.
    m_Offers = ExchangeCampaigns();
    std::erase_if(m_Offers, [&](const auto& campaign) { return IsOfEvent(campaign) != events; });
    fill();
}
void ExchangesWindow::fill() {
    List_Offers->Show(m_Offers.Count(), [this](SceneObject& row, int i) {
        const EntityCampaign& campaign = *m_Offers[i];
        row.FindBelow("Title")->Get<Label>()->text = campaign.title;
        row.FindBelow("Left")->Get<Label>()->text =
            campaign.IsPermanent() ? "" : campaign.GetDiffTimeDaysLabel("あと").value_or("");
        // Pictures of point exchanges lie with their event, whose id is the campaign's number.
        // Guerrilla exchanges share the events tab but keep their picture with the campaign.
        const std::string path = campaign.kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE
                                     ? EventPath(campaign.num, campaign.banner_file)
                                     : CampaignPath(campaign, campaign.banner_file);
        Sys::Net()->GetTexture(row.GetBelow<Picture>(true), path);
    });
}

}  // namespace zel
