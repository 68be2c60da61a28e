/*
 * Shows one announcement, of a campaign or an event, with its picture, a short note and, where it
 * leads somewhere, a button to go on. WayOf settles note and button from the kind and code of the
 * entry. A film not yet watched plays first, and the popup sound waits until it is over; otherwise
 * the sound comes at once.
 */
#include "screens/home/home_pop.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "ui/common/films.h"

namespace zel {

FIELDS(HomePopWindow, Image, Label_Title, Label_Left, Button_Go, OnClickGo, OnClickNever)

namespace {

struct Way {
    bool leads_on = true;
    std::string note;
};
// Some only tell of something, and the way to others closes soon.
Way WayOf(const EntityCampaign& campaign) {
    using enum CAMPAIGN_KIND;
    const auto left = [&] { return campaign.GetDiffTimeLabel("あと").value_or(""); };
    switch (campaign.kind) {
        case LIMITED_GACHA:
        case PICKUP_GACHA:
        case STEPUP_GACHA:
        case LIMITED_SHOP_SALE:
        case SSR_RATEUP_GACHA:
        case X_CAMPAIGN:
        case CAMPAIGN_MISSION:
        case REWARD_GACHA:
        case PICKUP_GACHA_CAMP_CAT:
        case WEBSTORE:
            return {true, campaign.sub_text};
        case FIRST_SALE:
        case ENTRY_SALE:
        case COMEBACK_SALE:
        case COMEBACK_GACHA:
            return {true, left()};
        default:
            // These are told by code, since their kind has no case above. Of the rest, only the
            // three packs get a button, and none gets a note.
            if (campaign.code == "first_limited_gacha") return {true, left()};
            return {
                campaign.code == "starter_pack" || campaign.code == "summer_pack" || campaign.code == "af_summer_pack",
                ""};
    }
}
Way WayOf(const EntityEventQuest& event) {
    // An end 365 days (31,536,000 seconds) or more away is treated as no end, so no time left is
    // shown.
    constexpr double kYear = 365 * 86400.0;
    const bool ends = event.end_date.SecondsSince(Sys::App()->GetExternalDateTime()) < kYear;
    return {true, ends ? event.GetDiffTimeLabel("あと").value_or("") : ""};
}

}  // namespace

void HomePopWindow::OnOpen(const EntityCampaignEvent& entry) {
    // Kept as a copy, because the film and the button for not showing it again need the entry
    // after opening.
    m_Entry = entry;
    const auto& campaign = entry.entityCampaign;
    Label_Title->text = campaign ? campaign->title : entry.entityEventQuest->title;
    const Way way = campaign ? WayOf(*campaign) : WayOf(*entry.entityEventQuest);
    Label_Left->text = way.note;
    Button_Go->SetActive(way.leads_on);
    Sys::Net()->GetTexture(Image, entry.popUrl);
    if (!entry.movieUrl.empty() && !Sys::DataStore()->hasWatchedHomePopMovie(entry))
        playFilm();
    else
        Sys::Sound()->PlaySE(SE_NAME::POPUP);
}

Routine HomePopWindow::playFilm() {
    // Marked as watched before it plays, so a film broken off halfway doesn't start again next
    // time.
    Sys::DataStore()->watchedHomePopMovie(m_Entry);
    const std::string film = m_Entry.movieUrl, no_words;  // the picture tells it, too
    co_await PlayFilm(*this, film, no_words);
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
}

void HomePopWindow::OnClickNever() {
    // Noted before closing, while the window still holds the entry.
    Sys::DataStore()->NotDisplayedHomePop(m_Entry);
    OnClickClose();
}

}  // namespace zel
