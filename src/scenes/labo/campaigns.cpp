// Where the banners at home lead.
#include "net/records/campaigns.h"
#include "app/outside/pages.h"
#include "data/defs/enums/campaign.h"
#include "data/player/data_store.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/records/events.h"
#include "scenes/labo/labo.h"
#include "screens/home/anniversary.h"
#include "screens/home/login_bonus.h"
#include "screens/windows/achievements.h"
#include "screens/windows/announce.h"
#include "screens/windows/invite.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/root.h"

namespace zel {

// Every banner leads to what it tells of.
Routine SceneLabo::openCampaign(Ptr<EntityCampaign> campaign) {
    using enum CAMPAIGN_KIND;
    // Code and number in one text: code "spring" with num 3 gives "spring:3". Shop, exchange and
    // login list are asked by it.
    const std::string number = fmt::format("{}:{}", campaign->code, campaign->num);
    switch (campaign->kind) {
        case SHOP_SALE:
        case LIMITED_SHOP_SALE:
        case ENTRY_SALE:
        case COMEBACK_SALE:
            co_await ShowGoods(*this, number);
            break;
        case BASIC_GACHA_PICKUP:
        case FIRST_SALE:
        case LIMITED_GACHA:
        case STEPUP_GACHA:
        case SSR_RATEUP_GACHA:
        case COMEBACK_GACHA:
        case PICKUP_GACHA:
        case PICKUP_GACHA_CAMP_CAT:
        case REWARD_GACHA:
        case LEGEND_GACHA:
        case DAILY_FREE_PICKUP_GACHA:
            co_await openPage(MAIN_MENU_KIND::SHOP, number);
            break;
        case LOGIN_CAMPAIGN:
        case CONTINUOUS_LOGIN:
            co_await showLoginCampaign(number);
            break;
        case INVITE:
            co_await Open<InviteWindow>(campaign);
            break;
        case ANNOUNCE: {
            // This announcement has a board of its own with further banners. Each wait on the
            // board yields the next banner chosen, or nothing, which ends the loop. The board
            // stays open while a banner is followed, and is refreshed afterwards because what it
            // shows may have changed.
            if (campaign->code == "year_camp") {
                const auto board = Open<AnniversaryWindow>(campaign);
                while (const std::optional<HomeBanner> next = co_await board) {
                    co_await follow(next->campaign, next->event);
                    Sys::CmnUI()->CmnHeader()->_ApUI->StartOpen();  // pages hide it
                    board->Refresh();
                }
                break;
            }
            // The window answers whether the player wants to draw; the shop then opens without a
            // particular entry.
            const bool is_drawing = co_await Open<AnnounceWindow>(campaign);
            if (is_drawing) co_await openPage(MAIN_MENU_KIND::SHOP, "");
            break;
        }
        case COMEBACK:
            // With no comeback active, the banner does nothing.
            if (const Ptr<EntityComeback> comeback = Sys::DataStore()->m_ActiveComeback) {
                const LoginSheet sheet{LoginSheet::Kind::Comeback, comeback->comeback_incentives,
                                       comeback->incentive_count, comeback->type};
                co_await Open<LoginBonusWindow>(sheet);
            }
            break;
        case X_CAMPAIGN:
            NimbrelDef::OpenTwitterCampaignPage();
            break;
        case WEBSTORE:
            NimbrelDef::OpenWebStorePage();
            break;
        case CAMPAIGN_MISSION:
            if (campaign->code == "term_mission")  // these stand among the orders
                co_await openPage(MAIN_MENU_KIND::MISSION, "campaign");
            else
                co_await Open<MissionWindow>(campaign);
            break;
        default:
            // Kinds that aren't listed above lead to the exchange, so a new kind that belongs
            // elsewhere needs a case of its own.
            co_await openPage(MAIN_MENU_KIND::EXCHANGE, number);
            break;
    }
}

// Not by "?:" in one line: the compiler would free what it hands over twice.
Routine SceneLabo::follow(Ptr<EntityCampaign> campaign, Ptr<EntityEventQuest> event) {
    // The campaign goes first if both are set. With no campaign there must be an event, since
    // openEvent reads its id without a test.
    if (campaign)
        co_await openCampaign(campaign);
    else
        co_await openEvent(event);
}

Routine SceneLabo::openEvent(Ptr<EntityEventQuest> event) {
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = event->event_id});
    // Waits for something that doesn't come: the jump replaces this scene, and whoever awaits this
    // routine must not go on in the meantime, for instance by opening the next window.
    co_await Until([] { return false; });
}

// The number is held by value, because the routine still needs it after the caller's text may be
// gone.
Routine SceneLabo::showLoginCampaign(std::string number, bool has_host) {
    const auto answer = co_await Hear(*this, JsonReqLoginCampaignList(number), &JsonResLoginCampaignList::listLogin);
    // Without an answer no sheet opens, and the caller goes on as if it had been closed.
    if (!answer) co_return;
    LoginSheet sheet = CampaignSheet(answer->code, answer->sheet, answer->login_incentives, answer->login_step);
    // The list is asked for anew here and nothing is claimed; has_host is passed on to the sheet
    // as the caller gave it.
    sheet.has_host = has_host;
    co_await Open<LoginBonusWindow>(sheet);
}

}  // namespace zel
