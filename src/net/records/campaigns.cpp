/*
 * Decides whether a campaign or a pass runs now, and how many seconds it has left. A campaign runs
 * between its own dates by default, but first, entry and comeback offers get a window worked out
 * from the player's data in ServerState, so one record can give different players different
 * answers. IsValidDate and GetDiffTime each work out that window, so a new rule for a kind belongs
 * in both. The labels turn the seconds into text through the helpers of remaining.h.
 */
#include "net/records/campaigns.h"

#include "app/frame/app.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/nimbrel_def.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/remaining.h"
#include "net/records/server_state.h"

namespace zel {

FIELDS(EntityCampaign, code, kind, title, sub_text, num, param1, banner_flg, banner_file, pop_flg, pop_file,
       pop_file_nobutton, movie_flg, movie_file, bg_file, gacha_banner_file, start_date, end_date, desc_image_list,
       desc2_image_list, pickup_type, agent_max_pack_agent_id)
FIELDS(EntityCampaignEvent, entityEventQuest, entityCampaign, popUrl, movieUrl)
FIELDS(EntityCollaboMissionIncentive, target_file_name, target_count, kind, data, count)
FIELDS(EntityCollaboMission, mission_id, desc, is_clear, incentives)
FIELDS(EntityCollaboData, app_name, id_name, result_date, incentive_name, mission_code, url, connect_id, is_first,
       my_mission_list, target_mission_list)
FIELDS(EntityComeback, incentive_count, elapsed_day, type, status, start_date, last_login_date, limited_sale_open,
       limited_sale_buy, limited_gacha_open, limited_gacha_buy, insert_incentived, comeback_incentives)
FIELDS(EntityPassIncentive, group, pass_name, pass_step, pass_remaining, incentives)
FIELDS(EntityPremiumPass, term, start_date, end_date, incentives)

namespace {

// The lengths of the offers are given in hours but AddSeconds takes seconds: 24 hours become
// 86400.
constexpr double kHour = 3600;
// Players from before this day had their first sale prolonged.
const DateTime kOldAccounts = DateTime::From({2019, 4, 13}), kOldAccountsEnd = DateTime::From({2019, 4, 22, 12});

// One clock for the checks and the countdowns; mixing in another could show time left on an offer
// that has closed.
DateTime Now() { return Sys::App()->GetExternalDateTime(); }

// Also false before there is a ServerState, in which case first and entry sales go by the
// campaign's own dates.
bool IsOnline() {
    const ServerState* state = ServerState::Get();
    return state && state->m_IsOnline;
}
Ptr<EntityCustomer> Customer() {
    const ServerState* state = ServerState::Get();
    return state ? state->m_Customer : nullptr;
}
// Gives nothing when there is no customer or the text can't be parsed, so callers must test it
// before they compare.
std::optional<DateTime> Created() {
    const Ptr<EntityCustomer> customer = Customer();
    return customer ? DateTime::Parse(customer->created) : std::nullopt;
}
// Without a customer the start is the present moment, so a first sale then counts as just begun.
DateTime TutorialEnd() {
    const Ptr<EntityCustomer> customer = Customer();
    return customer ? customer->tutorial_end : Now();
}
Ptr<EntityComeback> Comeback() {
    const ServerState* state = ServerState::Get();
    return state ? state->m_ActiveComeback : nullptr;
}

// These first sales run by the calendar, not by the player's start.
bool HasOwnDates(const std::string& code) {
    return code == NimbrelDef::FIRST_CAMPAIGN_SALE_5_NAME || code == NimbrelDef::FIRST_CAMPAIGN_SALE_6_NAME ||
           code == NimbrelDef::FIRST_CAMPAIGN_SALE_8_NAME;
}

}  // namespace

EntityCampaign::Span EntityCampaign::EntrySale() const {
    // Two packs have lengths of their own; any other code gets the common one.
    const double hours = code == "release_pack_4"   ? NimbrelDef::ENTRY_CAMPAIGN_SALE_VALID_HOUR_4
                         : code == "release_pack_5" ? NimbrelDef::ENTRY_CAMPAIGN_SALE_VALID_HOUR_5
                                                    : NimbrelDef::ENTRY_CAMPAIGN_SALE_VALID_HOUR;
    const Ptr<EntityCustomer> customer = Customer();
    // Only for whoever began to play while it ran.
    const bool taken = customer && start_date <= customer->tutorial_end && customer->tutorial_end < end_date;
    // An end of the tutorial exactly at start_date still counts, one exactly at end_date doesn't.
    // Whoever falls outside gets a window that starts at the default DateTime instead of the
    // campaign's dates.
    const DateTime start = taken ? customer->tutorial_end : DateTime();
    return {start, start.AddSeconds(hours * kHour)};
}

bool EntityCampaign::IsValidDate() const {
    // These dates stand unless a branch below replaces them, as for a gacha that isn't a comeback
    // one.
    Span span{start_date, end_date};
    if (kind == CAMPAIGN_KIND::FIRST_SALE && IsOnline() && !HasOwnDates(code)) {
        const DateTime start = TutorialEnd();
        span = {start, start.AddSeconds(NimbrelDef::FIRST_CAMPAIGN_SALE_VALID_HOUR * kHour)};
        // The first test is needed because an empty optional compares as less than any date. An
        // account made on 10 April 2019 keeps the sale until noon on 22 April; one made on 13
        // April gets the usual hours. Only the end moves.
        if (Created() && Created() < kOldAccounts) span.end = kOldAccountsEnd;
    } else if (kind == CAMPAIGN_KIND::ENTRY_SALE && IsOnline()) {
        span = EntrySale();
    } else if (kind == CAMPAIGN_KIND::COMEBACK_SALE || kind == CAMPAIGN_KIND::COMEBACK_GACHA) {
        const Ptr<EntityComeback> comeback = Comeback();
        const bool sale = kind == CAMPAIGN_KIND::COMEBACK_SALE;
        // The null test comes first, since the rest reads through the pointer. Buying closes the
        // offer even if hours remain.
        const bool open = comeback && (sale ? comeback->limited_sale_open : comeback->limited_gacha_open) > 0 &&
                          (sale ? comeback->limited_sale_buy : comeback->limited_gacha_buy) == 0;
        if (!open) return false;
        span = {comeback->start_date, comeback->start_date.AddSeconds(NimbrelDef::COMEBACK_SALE_VALID_HOUR * kHour)};
    }
    // The time is read once, so both comparisons use the same moment. Both ends belong to the
    // window.
    const DateTime now = Now();
    return span.start <= now && now <= span.end;
}

// Looks only at the end: a campaign that hasn't begun, or a comeback offer already bought, can
// still give a positive number. Ask IsValidDate whether it runs.
double EntityCampaign::GetDiffTime() const {
    DateTime end = end_date;
    if (IsOnline()) {
        if (kind == CAMPAIGN_KIND::COMEBACK_SALE || kind == CAMPAIGN_KIND::COMEBACK_GACHA) {
            const Ptr<EntityComeback> comeback = Comeback();
            end =
                (comeback ? comeback->start_date : DateTime()).AddSeconds(NimbrelDef::COMEBACK_SALE_VALID_HOUR * kHour);
        } else if (kind == CAMPAIGN_KIND::ENTRY_SALE) {
            end = EntrySale().end;
        } else if (kind == CAMPAIGN_KIND::FIRST_SALE) {
            if (!HasOwnDates(code))
                end = TutorialEnd().AddSeconds(NimbrelDef::FIRST_CAMPAIGN_SALE_VALID_HOUR * kHour);
            if (Created() && Created() < kOldAccounts) end = kOldAccountsEnd;
        }
    }
    return end.SecondsSince(Now());
}

std::optional<std::string> EntityCampaign::GetDiffTimeLabel(const std::string& str) const {
    return RemainingHours(str, GetDiffTime());
}
std::optional<std::string> EntityCampaign::GetDiffTimeDaysLabel(const std::string& str) const {
    return RemainingDays(str, GetDiffTime());
}

// A pass has no special kinds; its own dates decide for every player, both ends included.
bool EntityPremiumPass::IsValidDate() const {
    const DateTime now = Now();
    return start_date <= now && now <= end_date;
}
double EntityPremiumPass::GetDiffTime() const { return end_date.SecondsSince(Now()); }
std::optional<std::string> EntityPremiumPass::GetDiffTimeDaysLabel(const std::string& str) const {
    return RemainingDays(str, GetDiffTime());
}

}  // namespace zel
