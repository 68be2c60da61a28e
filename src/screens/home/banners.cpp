#include "screens/home/banners.h"

#include "data/actions/goods.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/shop.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/quest.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

FIELDS(HomeBanners, Slide, Original)

std::string CampaignPath(const EntityCampaign& campaign, const std::string& file) {
    const std::string& version = Sys::DataStore()->m_ResourceVersion;
    return campaign.num < 1 ? fmt::format("campaign/{}/{}?{}", campaign.code, file, version)
                            : fmt::format("campaign/{}/{}/{}?{}", campaign.code, campaign.num, file, version);
}
std::string HomeBanner::Path() const {
    return campaign ? CampaignPath(*campaign, campaign->banner_file)
                    : fmt::format("event/{}/{}?{}", event->event_id, event->banner_file,
                                  Sys::DataStore()->m_ResourceVersion);
}

namespace {

// Whether anything is left of what a sale offers.
bool HasGoods(const std::string& campaign) {
    bool any = false;
    for (const REQUIRE_CAP_TYPE type : {REQUIRE_CAP_TYPE::LIMITED, REQUIRE_CAP_TYPE::PASS})
        for (const Goods& goods : GoodsOf(type)) {
            if (goods.campaign != campaign) continue;
            any = true;
            const int bought = Sys::DataStore()->GetLimitedBuyCount(goods.product._integrated_id);
            if (goods.most < 0 || bought < goods.most) return true;
        }
    return !any;
}

// Whether a campaign that runs has something to say to this player.
bool IsWorthABanner(const EntityCampaign& campaign) {
    const SysDataStore& store = *Sys::DataStore();
    const std::string number = fmt::format("{}:{}", campaign.code, campaign.num);
    const auto undrawn = [&](const GachaBoxParam* box, int most) {
        return box && store.GetGachaCount(box->_gacha_id) < most;
    };
    const auto boxes = [&](GACHA_TYPE type) {
        return NimbrelDef::GetAllGachaParam(type, campaign.num, GACHA_BOX_RESOUCE::PAY_GEM, ARMS_KIND::MAX_NUM, 0,
                                            true);
    };
    if (campaign.code == "pr_gacha")
        return campaign.banner_flg &&
               std::ranges::any_of(boxes(GACHA_TYPE::PR_GACHA), [&](const auto* box) { return undrawn(box, 1); });
    switch (campaign.kind) {
        case CAMPAIGN_KIND::SHOP_SALE:
            return campaign.banner_flg && HasGoods(campaign.code);
        case CAMPAIGN_KIND::FIRST_SALE:
            return campaign.banner_flg && !store.m_UserGameData->m_HistoryData.m_FirstLimitedGachaClose &&
                   !(campaign.code >= "first_limited_gacha_5" && campaign.code <= "first_limited_gacha_9");
        case CAMPAIGN_KIND::LOGIN_CAMPAIGN:
            return campaign.banner_flg && store.m_ActiveLoginCampaignNums.Contains(number);
        case CAMPAIGN_KIND::CONTINUOUS_LOGIN:
            return store.m_ActiveLoginCampaignNums.Contains(number);
        case CAMPAIGN_KIND::COMEBACK:
            return store.m_ActiveComeback != nullptr;
        case CAMPAIGN_KIND::COMEBACK_SALE:
        case CAMPAIGN_KIND::COMEBACK_GACHA:
            return false;
        case CAMPAIGN_KIND::STEPUP_GACHA:
            if (campaign.code == "limited_gacha")
                return campaign.banner_flg && std::ranges::any_of(boxes(GACHA_TYPE::STEPUP_GACHA),
                                                                  [&](const auto* box) { return undrawn(box, 1); });
            break;
        case CAMPAIGN_KIND::LIMITED_GACHA:
            if (const GachaBoxParam* box = NimbrelDef::GetLimitedGacha(campaign.num);
                campaign.code != "select_agent_gacha" && box && box->_limited_count >= 1)
                return campaign.banner_flg && undrawn(box, box->_limited_count);
            break;
        default:
            break;
    }
    return campaign.banner_flg;
}

std::string WhyNoTower() {
    if (Sys::DataStore()->IsUnlockExTower()) return "";
    int stage = 0;
    for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl)
        if (lock._kind == SYSTEM_LOCK_KIND::EX_TOWER_LOCK && lock._level == 1) stage = lock._terms_stage_id;
    std::string name = QuestDef::GetStageData(stage) ? QuestDef::GetStageData(stage)->m_StageName : "";
    std::ranges::replace(name, '\n', ' ');
    return name + "をクリアで開放";
}

}  // namespace

List<HomeBanner> BannersNow() {
    const SysDataStore& store = *Sys::DataStore();
    List<HomeBanner> banners;
    for (const auto& [key, campaign] : store.m_Campaign)
        if (campaign->IsValidDate() && IsWorthABanner(*campaign)) banners.push_back({campaign, nullptr, ""});
    const std::string why = WhyNoTower();
    for (const auto& [id, event] : store.m_EventQuest) {
        const bool done = (id == 2 || id == 30) && event->IsComplete(id);
        if (event->banner_flg && event->IsValidDate() && !done) banners.push_back({nullptr, event, why});
    }
    return banners;
}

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
    Slide->Reset();
    m_Banners = BannersNow();
    Host().SetActive(!m_Banners.empty());
    float x = 0;
    for (const HomeBanner& banner : m_Banners) {
        const Ref<SceneObject> made = Instantiate(Original, &Slide->m_Grid->Host());
        made->SetName(fmt::format("Banner{:03}", static_cast<int>(x)));
        made->SetActive(true);
        made->SetPosition({x, 0, 0});
        x += Slide->m_Grid->cellWidth;
        made->FindBelow("Title")->Get<Label>()->text = banner.Title();
        made->FindBelow("Closed")->SetActive(!banner.why.empty());
        Sys::Net()->GetTexture(made->GetBelow<Picture>(true), banner.Path());
    }
    if (m_Banners.empty()) return;
    Slide->SlideStart();
    Slide->ResetPosition(0);
}
// While they slide, two can be seen, and one of them may be the copy that closes the round.
const HomeBanner* HomeBanners::Of(const SceneObject& touched) const {
    const std::string& title = touched.FindBelow("Title")->Get<Label>()->text;
    const auto banner = std::ranges::find(m_Banners, title, &HomeBanner::Title);
    return banner == m_Banners.end() ? nullptr : &*banner;
}

}  // namespace zel
