// What players get for coming: the sheets of daily bonuses, gifts to everybody, and gems.
#include "net/messages/daily.h"
#include "actions.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"

namespace zel {

bool IsOn(const EntityCampaign& campaign) {
    const DateTime now = Now();
    return campaign.start_date <= now && now <= campaign.end_date;
}

namespace {

// Everybody gets each gift of the operators once.
void PostGifts(Call& call) {
    for (const Ptr<EntityIncentive>& gift : call.server.content.gifts) {
        if (call.account.gifts_posted.Contains(gift->_id)) continue;
        // The _id alone decides: a gift whose text or count changes under the same _id isn't
        // posted again to whoever had it.
        call.account.gifts_posted.push_back(gift->_id);
        call.account.Post(*gift);
    }
}

// A day of a sheet that begins anew after its last.
Ptr<EntityIncentive> Stamp(const List<Ptr<EntityIncentive>>& gifts, int& step) {
    // The step counts from 1, and 0 means that nothing was stamped yet. With 3 gifts, 0 becomes 1
    // and 3 becomes 1 again. An empty list would divide by zero, so the caller checks for that
    // first.
    step = step % gifts.Count() + 1;
    return gifts[step - 1];
}

constexpr const char* kComebackPack = "comeback_pack_1";

// Whoever was away for long finds a sheet of its own, one gift a day.
Ptr<EntityComeback> Comeback(const Call& call) {
    const Account& account = call.account;
    const auto& gifts = call.server.content.comeback_incentives;
    // The step is the number of gifts posted since the return, so there is nothing to show before
    // the first. It is checked against the list as it is now, which may have become shorter.
    if (account.comeback_step < 1 || account.comeback_step > gifts.Count()) return nullptr;
    const auto comeback = Make<EntityComeback>();
    comeback->incentive_count = account.comeback_step;
    comeback->type = 1;
    comeback->start_date = account.comeback_start;
    comeback->comeback_incentives = gifts;
    // An offer for whoever is back: open until each of its boxes was drawn.
    const List<int>& boxes = call.server.content.comeback_gachas;
    const auto is_drawn = [&](int box) { return account.gacha_counts.Get(box) > 0; };
    comeback->limited_gacha_open = !boxes.empty();
    // With no boxes at all this is true, as all_of is for an empty list, while the offer counts as
    // not open.
    comeback->limited_gacha_buy = std::ranges::all_of(boxes, is_drawn);
    comeback->limited_sale_open = 1;
    comeback->limited_sale_buy = call.account.bought.Get(kComebackPack) > 0;
    return comeback;
}
std::string GetComeback(Call& call) { return ToJson(Comeback(call)); }

std::string CheckLogin(Call& call) {
    const List<Ptr<EntityIncentive>>& gifts = call.server.content.login_incentives;
    Account& account = call.account;
    const DateTime now = Now(), today = GameDay(now);
    // Only a later day brings something: after a clock was ahead, the last one is today.
    if (GameDay(account.last_login) > today) account.last_login = now;
    for (auto& [key, progress] : account.login_sheets)
        if (GameDay(progress.last) > today) progress.last = now;
    // Taken after the correction above and before last_login moves on below, since everything in
    // between compares today with the login before this one.
    const DateTime last = GameDay(account.last_login);
    JsonResChunkCheckLogin answer;
    PostGifts(call);
    // The list of days catches what the last login can't: after a clock was set back, today
    // differs from the last login and may still have been paid.
    if (today != last && !account.login_days.Contains(today) && !gifts.empty()) {
        constexpr int kRemembered = 400;
        account.login_days.push_back(today);
        if (account.login_days.Count() > kRemembered) account.login_days.erase(account.login_days.begin());
        // After a clock was set back the last login is too early, but not the days that brought something.
        const DateTime long_ago = today.AddDays(-call.server.content.comeback_days);
        const auto is_recent = [&](DateTime day) { return long_ago < day && day < today; };
        // A new account has no last login, and its first day isn't a return.
        const bool was_away =
            account.last_login != DateTime() && last <= long_ago && std::ranges::none_of(account.login_days, is_recent);
        if (was_away) {
            account.comeback_start = today;
            account.comeback_step = 0;
            // Comeback() reads these counts to tell whether the offers were used, so clearing them
            // opens the offers again.
            for (const int box : call.server.content.comeback_gachas) account.gacha_counts.Remove(box);
            account.bought.Remove(kComebackPack);
        }
        const auto& comeback = call.server.content.comeback_incentives;
        // Runs on later days too, one gift for each paid day, until the sheet ends. The step is
        // raised before Comeback() is called, which would otherwise return null on the first day.
        if (account.comeback_start != DateTime() && account.comeback_step < comeback.Count()) {
            account.Post(*comeback[account.comeback_step++]);
            answer.comeback_data = Comeback(call);
            answer.comeback_data->insert_incentived = true;
        }
        // Goes on counting when the list of days has reached its limit: 400 days and a period of
        // 400 give 401. The longer of the two wins where the period lags behind the list.
        account.login_period = std::max(account.login_period + 1, account.login_days.Count());
        account.Post(*Stamp(gifts, account.login_step));
        // PayPass needs the start of the pass, so this comes first. Both must run before
        // last_login is renewed, because an account without a paid day takes the old login for it.
        // The result is kept in the account, so that a repeated answer can tell it again.
        if (account.pass_start == DateTime()) account.pass_start = today;
        account.pass_told = PayPass(call);
        LendToResident(call);
        answer.valid_login = true;
    }
    account.last_login = std::max(account.last_login, now);  // also on a day that was paid ahead
    // Whoever still tells the period before has not heard of today's gift: the answer was lost on the way.
    answer.valid_login |= today == last && call.Number("old_login_step") != account.login_period;
    if (answer.valid_login && !gifts.empty())
        answer.login_get_incentive =
            gifts[static_cast<std::size_t>(std::max(account.login_step, 1) - 1) % gifts.size()];
    if (answer.valid_login && account.pass_told) answer.pass_get_incentives.push_back(account.pass_told);
    if (answer.valid_login) answer.incentive_vote_ticket = TicketsForLogin(call);
    answer.period_num = account.login_period;
    answer.login_step = account.login_step;
    answer.sheet = 1;
    answer.login_incentives = gifts;
    return ToJson(answer);
}

std::string ListLogin(Call& call) {
    JsonResChunkListLogin answer;
    answer.sheet = 1;
    answer.login_step = call.account.login_step;
    answer.login_incentives = call.server.content.login_incentives;
    return ToJson(answer);
}

// --------------------------------------------------------------------------------------------------- campaigns' sheets

std::string KeyOf(const LoginCampaignSheet& sheet) { return fmt::format("{}:{}", sheet.code, sheet.num); }

// Null when no sheet has this key. The sheet still belongs to the content, so the pointer is good
// only as long as that keeps it.
const LoginCampaignSheet* FindSheet(const Call& call, const std::string& key) {
    for (const Ptr<LoginCampaignSheet>& sheet : call.server.content.login_campaigns)
        if (KeyOf(*sheet) == key) return sheet.get();
    return nullptr;
}
Ptr<EntityCampaign> CampaignOf(const Call& call, const LoginCampaignSheet& sheet) {
    for (const Ptr<EntityCampaign>& campaign : call.server.content.campaigns.campaigns)
        if (campaign->code == sheet.code && campaign->num == sheet.num) return campaign;
    return nullptr;
}
bool IsOn(const Call& call, const LoginCampaignSheet& sheet) {
    const Ptr<EntityCampaign> campaign = CampaignOf(call, sheet);
    // A sheet without a campaign of the same code and number is never on.
    return campaign && IsOn(*campaign);
}
// A campaign that comes back begins with an empty sheet, and so does one that asks for each day after a day without.
// After a clock was set back only the stamps' days are true.
SheetProgress ProgressOn(const Call& call, const LoginCampaignSheet& sheet) {
    // A copy: resets made here reach the account only when TakeLoginCampaign stores the progress.
    SheetProgress progress = call.account.login_sheets.Get(KeyOf(sheet));
    const Ptr<EntityCampaign> campaign = CampaignOf(call, sheet);
    const bool asks_for_each = campaign && campaign->kind == CAMPAIGN_KIND::CONTINUOUS_LOGIN;
    const bool is_full = progress.step >= sheet.incentives.Count();
    const DateTime yesterday = GameDay(Now()).AddDays(-1);
    // Stamped last on the 3rd and asked on the 5th, the 4th is missing and the sheet starts over.
    // Stamped on the 4th, it goes on. A full sheet is left as it is, or it could be filled twice
    // in one run.
    const bool has_missed = GameDay(progress.last) < yesterday && !progress.days.Contains(yesterday);
    if (asks_for_each && !is_full && has_missed) progress.step = 0;
    const auto is_earlier = [&](DateTime time) { return campaign && time < GameDay(campaign->start_date); };
    // The last stamp and all listed days must lie before the campaign's start; a single day within
    // this run keeps the progress. With no days listed, the last stamp decides alone.
    return is_earlier(progress.last) && std::ranges::all_of(progress.days, is_earlier) ? SheetProgress() : progress;
}
bool Waits(const Call& call, const LoginCampaignSheet& sheet) {
    const SheetProgress progress = ProgressOn(call, sheet);
    const DateTime today = GameDay(Now());
    // A gift must be left, and today must have no stamp, neither as the last one nor among the
    // days.
    return progress.step < sheet.incentives.Count() && GameDay(progress.last) < today && !progress.days.Contains(today);
}

std::string CheckLoginCampaign(Call& call) {
    JsonResChunkGetCheckLoginCampaign answer;
    for (const Ptr<LoginCampaignSheet>& sheet : call.server.content.login_campaigns) {
        if (!IsOn(call, *sheet) || sheet->incentives.empty()) continue;
        // A full one is out of sight from the next day on.
        const SheetProgress progress = ProgressOn(call, *sheet);
        if (progress.step >= sheet->incentives.Count() && GameDay(progress.last) < GameDay(Now())) continue;
        answer.active_ids.push_back(KeyOf(*sheet));
        if (Waits(call, *sheet)) answer.available_ids.push_back(KeyOf(*sheet));
    }
    return ToJson(answer);
}

// Must have the same form as KeyOf, since FindSheet compares the two as text.
std::string Asked(const Call& call) { return call.Get("code") + ":" + call.Get("campaign_num"); }

std::string TakeLoginCampaign(Call& call) {
    JsonResChunkCheckLoginCampaign answer;
    const LoginCampaignSheet* sheet = FindSheet(call, Asked(call));
    if (!sheet || !IsOn(call, *sheet)) return ToJson(answer);
    SheetProgress progress = ProgressOn(call, *sheet);
    // Waits looks at the same progress, so a step below the number of gifts is certain here, and
    // the index below stays within the list.
    if (Waits(call, *sheet)) {
        progress.last = Now();
        progress.days.push_back(GameDay(progress.last));
        // The step is the index of the next gift before it is raised: at step 2 the third gift is
        // given, and 3 is stored.
        answer.login_get_incentive = sheet->incentives[progress.step++];
        call.account.login_sheets[KeyOf(*sheet)] = progress;
        call.account.Post(*answer.login_get_incentive);
        answer.valid_login = true;
    }
    // Also filled in when nothing waited, so that the game can show the sheet as it stands;
    // valid_login tells the two cases apart.
    answer.login_step = progress.step;
    answer.code = sheet->code;
    answer.sheet = sheet->num;
    answer.login_incentives = sheet->incentives;
    return ToJson(answer);
}

std::string ListLoginCampaign(Call& call) {
    JsonResChunkListLoginCampaign answer;
    // Doesn't ask whether the campaign is on, and changes nothing in the account.
    if (const LoginCampaignSheet* sheet = FindSheet(call, Asked(call))) {
        answer.code = sheet->code;
        answer.sheet = sheet->num;
        answer.login_step = ProgressOn(call, *sheet).step;
        answer.login_incentives = sheet->incentives;
    }
    return ToJson(answer);
}

// ---------------------------------------------------------------------------------------------------------------- gems

std::string GemList(Call& call) {
    List<Ptr<EntityGemIncentive>> waiting;
    for (const Ptr<EntityGemIncentive>& gift : call.server.content.gem_gifts)
        if (!call.account.gems_taken.Contains(gift->_id)) waiting.push_back(gift);
    return ToJson(waiting);
}
std::string GemsTaken(Call& call) {
    // The ids come as values, whatever their keys are. Other values of the call match no gift and
    // are passed over, and an id that is sent twice is noted once.
    for (const auto& [key, id] : call.data) {
        const bool known =
            std::ranges::any_of(call.server.content.gem_gifts, [&](const auto& gift) { return gift->_id == id; });
        if (known && !call.account.gems_taken.Contains(id)) call.account.gems_taken.push_back(id);
    }
    return Text("OK");
}

}  // namespace

bool HasGems(const Call& call) {
    // The same test as in GemList: true exactly when that list would have something in it.
    return std::ranges::any_of(call.server.content.gem_gifts,
                               [&](const auto& gift) { return !call.account.gems_taken.Contains(gift->_id); });
}

Ptr<EntityPremiumPass> PassOf(const Call& call, bool is_over_too) {
    constexpr int kTold = 7;  // days
    const Ptr<EntityPassIncentive>& trial = call.server.content.trial_pass;
    const DateTime start = call.account.pass_start;
    if (!trial || start == DateTime()) return nullptr;
    // A pass of 7 days that starts on the 1st ends on the 8th, five hours into the day.
    const DateTime end = start.AddDays(trial->pass_step).AddSeconds(5 * 3600);  // of the last game day
    // With is_over_too the pass is still found for 7 days after its end, but end_date stays the
    // true one.
    if (Now() >= end.AddDays(is_over_too ? kTold : 0)) return nullptr;
    auto pass = Make<EntityPremiumPass>();
    pass->term = trial->pass_step;
    pass->start_date = start;
    pass->end_date = end;
    pass->incentives = trial->incentives;
    return pass;
}

// Whoever missed days gets their gifts with the next one, in the same letter, also soon after the pass has ended.
Ptr<EntityPassIncentive> PayPass(Call& call) {
    Account& account = call.account;
    const Ptr<EntityPremiumPass> pass = PassOf(call, true);
    if (!pass) return nullptr;
    // The last day that is paid for: a pass of 30 days from the 1st pays up to the 30th, however
    // late the player comes.
    const DateTime last = pass->start_date.AddDays(pass->term - 1), until = std::min(GameDay(Now()), last);
    DateTime& paid = account.pass_paid;
    if (paid == DateTime()) paid = GameDay(account.last_login);  // older accounts know no other day
    // The day before the start counts as paid at the earliest, so that the first day brings
    // exactly one gift and time before the pass brings none.
    paid = std::max(paid, pass->start_date.AddDays(-1));
    // Paid up to the 3rd and back on the 6th makes 3 days, and each gift is posted once with three
    // times its count. Zero or less means that today is paid already, or that the clock was set
    // back.
    const int days = static_cast<int>(until.SecondsSince(paid) / 86400);
    if (days < 1) return nullptr;
    paid = until;
    const auto told = Make<EntityPassIncentive>(*call.server.content.trial_pass);
    for (Ptr<EntityIncentive>& gift : told->incentives) {
        // The copied record still points to the content's own gifts. Without a copy of each, the
        // multiplied counts would stay there for every player.
        gift = Make<EntityIncentive>(*gift);
        gift->count *= days;
        account.Post(*gift);
    }
    // Counted after paid has moved on: with 30 days from the 1st, the 6th leaves 24 and makes this
    // step 6.
    told->pass_remaining = static_cast<int>(last.SecondsSince(paid) / 86400);
    told->pass_step = pass->term - told->pass_remaining;
    return told;
}

const ActionTable& DailyActions() {
    // Built at the first call and kept, so the reference stays good. The handlers are local to
    // this file and are reached from outside through this table.
    static const ActionTable kActions{
        {"games/checklogin", CheckLogin},
        {"games/listlogin", ListLogin},
        {"games/checklogincampaign", CheckLoginCampaign},
        {"games/execlogincampaign", TakeLoginCampaign},
        {"games/listlogincampaign", ListLoginCampaign},
        {"games/getcomeback", GetComeback},
        {"incentives/getgemlist", GemList},
        {"incentives/gemincentiveupdatestatus", GemsTaken},
    };
    return kActions;
}

}  // namespace zel
