/*
 * Decides which campaigns and events get a banner now, and keeps the row of slides in step with
 * that. BannersNow filters the data store by date and by what the player has already drawn, bought
 * or finished; Show compares the result with what it showed last and rebuilds the slides only when
 * something visible differs. OnFrame keeps the dots on the current slide. ExchangeCampaigns is a
 * separate filter over the same campaigns, which feeds the list of ExchangesWindow.
 */
#include "screens/home/banners.h"

#include "data/actions/goods.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/gacha.h"
#include "data/player/data_store.h"
#include "data/player/event_areas.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/row_list.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

FIELDS(HomeBanners, Slide, Original, Dots)

std::string HomeBanner::Path() const {
    // Exactly one of the two is expected to be set: without a campaign, the event is dereferenced
    // unasked.
    return campaign ? CampaignPath(*campaign, campaign->banner_file) : EventPath(event->event_id, event->banner_file);
}

namespace {

// Whether anything is left of what a sale offers.
bool HasGoods(const std::string& campaign) {
    for (const REQUIRE_CAP_TYPE type : {REQUIRE_CAP_TYPE::LIMITED, REQUIRE_CAP_TYPE::PASS})
        for (const Goods& goods : GoodsOf(type)) {
            const int bought = Sys::DataStore()->GetLimitedBuyCount(goods.product._integrated_id);
            // A negative limit means no limit. With a limit of 3, two bought still counts as
            // something left, three doesn't.
            if (goods.campaign == campaign && (goods.most < 0 || bought < goods.most)) return true;
        }
    return false;
}

// Whether a campaign that runs has something to say to this player.
bool IsWorthABanner(const EntityCampaign& campaign) {
    const SysDataStore& store = *Sys::DataStore();
    const std::string number = fmt::format("{}:{}", campaign.code, campaign.num);
    // A box that wasn't found counts as having nothing left to draw.
    const auto undrawn = [&](const GachaBoxParam* box, int most) {
        return box && store.GetGachaCount(box->_gacha_id) < most;
    };
    const auto boxes = [&](GACHA_TYPE type) {
        return NimbrelDef::GetAllGachaParam(type, campaign.num, GACHA_BOX_RESOUCE::PAY_GEM, ARMS_KIND::MAX_NUM, 0,
                                            true);
    };
    // Tested by code ahead of the switch, so the kind of this campaign plays no part. One box not
    // yet drawn from is enough.
    if (campaign.code == "pr_gacha")
        return campaign.banner_flg &&
               std::ranges::any_of(boxes(GACHA_TYPE::PR_GACHA), [&](const auto* box) { return undrawn(box, 1); });
    switch (campaign.kind) {
        case CAMPAIGN_KIND::SHOP_SALE:
            return campaign.banner_flg && HasGoods(campaign.code);
        case CAMPAIGN_KIND::FIRST_SALE:
            // The codes are compared as text, not as numbers: "first_limited_gacha_7" falls in the
            // range and is left out, while "first_limited_gacha_10" sorts before "_5" and stays.
            return campaign.banner_flg && !store.m_UserGameData->m_HistoryData.m_FirstLimitedGachaClose &&
                   !(campaign.code >= "first_limited_gacha_5" && campaign.code <= "first_limited_gacha_9");
        case CAMPAIGN_KIND::LOGIN_CAMPAIGN:
            return campaign.banner_flg && store.m_ActiveLoginCampaignNums.Contains(number);
        case CAMPAIGN_KIND::CONTINUOUS_LOGIN:
            // Here and for COMEBACK the player's own state decides alone; banner_flg isn't asked.
            return store.m_ActiveLoginCampaignNums.Contains(number);
        case CAMPAIGN_KIND::COMEBACK:
            return store.m_ActiveComeback != nullptr;
        case CAMPAIGN_KIND::COMEBACK_SALE:
        case CAMPAIGN_KIND::COMEBACK_GACHA:
            return false;
        case CAMPAIGN_KIND::STEPUP_GACHA:
            // Other step-up campaigns leave the switch and depend on banner_flg alone.
            if (campaign.code == "limited_gacha")
                return campaign.banner_flg && std::ranges::any_of(boxes(GACHA_TYPE::STEPUP_GACHA),
                                                                  [&](const auto* box) { return undrawn(box, 1); });
            break;
        case CAMPAIGN_KIND::LIMITED_GACHA:
            // Only a box with a limit of at least 1 is counted: with a limit of 3 the banner goes
            // after the third draw. Without a box or a limit, and for select_agent_gacha,
            // banner_flg alone decides.
            if (const GachaBoxParam* box = NimbrelDef::GetLimitedGacha(campaign.num);
                campaign.code != "select_agent_gacha" && box && box->_limited_count >= 1)
                return campaign.banner_flg && undrawn(box, box->_limited_count);
            break;
        default:
            break;
    }
    return campaign.banner_flg;
}

}  // namespace

// Campaigns come first, then events, each in the order of the store. The order matters, since Show
// compares old and new lists place by place.
List<HomeBanner> BannersNow() {
    const SysDataStore& store = *Sys::DataStore();
    List<HomeBanner> banners;
    for (const auto& [key, campaign] : store.m_Campaign)
        if (campaign->IsValidDate() && IsWorthABanner(*campaign)) banners.push_back({campaign, nullptr, ""});
    const std::string why = EventDef::WhyNoTowers();
    for (const auto& [id, event] : store.m_EventQuest) {
        // Only these two events lose their banner on completion; others keep it until their dates
        // run out.
        const bool done = (id == 2 || id == 30) && event->IsComplete(id);
        if (event->banner_flg && event->IsValidDate() && !done) banners.push_back({nullptr, event, why});
    }
    return banners;
}

// The three codes below are left out whatever their kind, and only the kinds named in the switch
// get in.
List<Ptr<EntityCampaign>> ExchangeCampaigns() {
    const SysDataStore& store = *Sys::DataStore();
    List<Ptr<EntityCampaign>> found;
    for (const auto& [key, campaign] : store.m_Campaign) {
        const std::string& code = campaign->code;
        if (!campaign->IsValidDate() || code == "exchange_select_agent" || code == "exchange_select_agent_newcomer" ||
            code == "term_mission")
            continue;
        switch (campaign->kind) {
            case CAMPAIGN_KIND::ITEM_EXCHANGE:
            case CAMPAIGN_KIND::FRIEND_COIN_EXCHANGE:
            case CAMPAIGN_KIND::CAMPAIGN_MISSION:
                found.push_back(campaign);
                break;
            case CAMPAIGN_KIND::EVENT_POINT_EXCHANGE:
            case CAMPAIGN_KIND::GUERRILLA_EXCHANGE: {
                // For these two kinds the campaign's number is the id of an event. That event must
                // exist, the extra tower must be unlocked, and event_re must not be above 0.
                const Ptr<EntityEventQuest> event = store.m_EventQuest.Get(campaign->num);
                if (store.IsUnlockExTower() && event && event->event_re <= 0) found.push_back(campaign);
                break;
            }
            default:
                break;
        }
    }
    return found;
}

void HomeBanners::Show() {
    // Picture, title and reason are all that a slide shows, so banners equal in these need no
    // rebuilding even if their records are new objects.
    const auto looks_like = [](const HomeBanner& a, const HomeBanner& b) {
        return a.Path() == b.Path() && a.Title() == b.Title() && a.why == b.why;
    };
    // The new list is stored before the comparison, so At answers with current records even when
    // the slides stay; equal lists have the same order, so the indices still fit.
    const List<HomeBanner> before = std::exchange(m_Banners, BannersNow());
    Host().SetActive(!m_Banners.empty());
    if (std::ranges::equal(before, m_Banners, looks_like)) return;
    Slide->Reset();
    for (int i = 0; i < m_Banners.Count(); ++i) {
        const HomeBanner& banner = At(i);
        const Ref<SceneObject> made = Instantiate(Original, &Slide->m_Grid->Host());
        made->SetName(fmt::format("Banner{:03}", i));
        // The index ties the slide to At(i), so it has to follow the order of m_Banners.
        made->GetOrAdd<ListRow>()->index = i;
        made->SetActive(true);
        // Placed by hand, since the grid is switched off below: with cells 300 wide, the third
        // banner stands at 600.
        made->SetPosition({static_cast<float>(i) * Slide->m_Grid->cellWidth, 0, 0});
        const Ref<Label> title = made->FindBelow("Title")->Get<Label>();
        title->text = banner.Title();
        title->Host().SetActive(!title->text.empty());  // and the strip that it stands on
        made->FindBelow("Closed")->SetActive(!banner.why.empty());
        Sys::Net()->GetTexture(made->GetBelow<Picture>(true), banner.Path());
    }
    if (m_Banners.empty()) return;
    Slide->m_Grid->SetEnabled(false);  // when it starts, it would move them for the sake of the copies at the ends
    Slide->SlideStart();
    Slide->ResetPosition(0);
}
// A single banner needs no dots, so the count passed is 0 then, as it is for none.
void HomeBanners::OnFrame() { Dots->Show(Slide->CurrentIndex(), m_Banners.Count() > 1 ? m_Banners.Count() : 0); }

}  // namespace zel
