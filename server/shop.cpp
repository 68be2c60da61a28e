// Gachas, purchases, exchanges, gifts in the mail box, and codes.
#include "data/defs/enums/shop.h"
#include "actions.h"
#include "app/util/words.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/purchase.h"
#include "data/player/inventory.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "events.h"
#include "net/messages/events.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "teams.h"

namespace zel {

namespace {

constexpr int kGems = static_cast<int>(INCENTIVE_KIND::GEM);

// Gives the first match in the order of the content, or null. The pointer leads into the server's
// content, shared by all players, so nothing may be changed through it.
const EntityCampaign* FindCampaign(Call& call, const std::function<bool(const EntityCampaign&)>& wanted) {
    for (const Ptr<EntityCampaign>& campaign : call.server.content.campaigns.campaigns)
        if (wanted(*campaign)) return campaign.get();
    return nullptr;
}

// ----------------------------------------------------------------------------------------------------------- gachas

const std::string kBox = "box";  // before the number of a box that was drawn
// Each draw of a day stands under it: a clock that goes to and fro brings none twice.
std::string OfToday(const std::string& draw) { return fmt::format("{}:{}", draw, GameDay(Now()).Text("yyMMdd")); }
// The time is kept beside the day in the key, because GoneToday checks it as well. One entry goes
// for each that is too many, which holds the count at 2000.
void NoteDraw(Account& account, const std::string& draw) {
    constexpr int kRemembered = 2000;
    account.daily_gachas[OfToday(draw)] = Now();
    if (account.daily_gachas.Count() > kRemembered) account.daily_gachas.Remove(account.daily_gachas.begin()->first);
}

const std::string kMaxPack = "agent_max_pack", kPass = "premium_pass";

// The fair or the legends that a draw belongs to; campaigns of other kinds have the same numbers.
const EntityCampaign* GachaOf(Call& call) {
    // Number, kind and the beginning of the name all have to fit, so a draw whose name doesn't
    // start with the campaign's title belongs to none.
    return FindCampaign(call, [&](const EntityCampaign& each) {
        return each.num == call.Number("campaign_num") &&
               (each.IsPickupGacha() || each.IsPickupGachaCampCat() || each.IsLegendGacha()) &&
               call.Get("campaign_name").starts_with(each.title);
    });
}

// Points of a fair, or how far its prize is away.
void CountPoints(Call& call, const EntityCampaign& fair, int draws, JsonResChunkGachaPurchaseFin& answer) {
    // A fair with an entry in gacha_stocks counts what is left as the game tells it, under the
    // stock's name. Any other adds up draws: a fair "abc" with number 7 and 25 points has 35 under
    // "abc_7" after ten more. IsFairOver relies on these names.
    const std::string stock = call.server.content.gacha_stocks.Get(fair.code);
    answer.code_gacha_point = fmt::format("{}_{}", fair.code, stock.empty() ? std::to_string(fair.num) : stock);
    // A reference into the account, so the assignment below both stores the new value and answers
    // with it.
    int& points = call.account.gacha_points[answer.code_gacha_point];
    if (stock.empty()) answer.get_gacha_point = draws;
    answer.current_gacha_point = points = stock.empty() ? Sum(points, draws) : std::max(call.Number("after_stock"), 0);
}

template <class Answer>
void OfferMaxPacks(Call& call, const std::string& new_agents, Answer& answer) {
    Account& account = call.account;
    List<int> come;
    // The numbers arrive separated by commas without brackets, which are added to read them as a
    // JSON list. Only an agent that has just come and is also named among the pack's fields is
    // offered.
    ReadJson("[" + new_agents + "]", come);
    for (const auto& [key, agent] : call.data)
        if (const int id = LeadingNumber(agent); key.starts_with("agent_max_pack_agent_ids") && come.Contains(id))
            answer.agent_max_pack_agent_ids.push_back(id);
    answer.is_open_agent_max_pack = !answer.agent_max_pack_agent_ids.empty();
    // Without a fitting agent an earlier offer stays as it was.
    if (!answer.is_open_agent_max_pack) return;
    // If several came at once, the last one is the one that Campaigns shows.
    account.max_pack_agent = answer.agent_max_pack_agent_ids.back();
    answer.agent_max_pack_start_date = account.max_pack_start = Now();
    answer.agent_max_pack_end_date = account.max_pack_end = Now().AddSeconds(call.server.content.max_pack_hours * 3600);
    account.bought.Remove(kMaxPack);  // each offer can be taken once
}

// Adverts that open by themselves are seen on the first day, of the campaign or of a player, and on the last.
bool PopsUp(const Call& call, const EntityCampaign& campaign) {
    // A campaign from the 1st to the 20th opens for a player who came on the 5th on the 5th and on
    // the 20th. If the player's date can't be read, the start of the campaign counts.
    const DateTime came = DateTime::Parse(call.account.created).value_or(DateTime());
    const DateTime today = GameDay(Now());
    return today == GameDay(std::max(campaign.start_date, came)) || today == GameDay(campaign.end_date);
}

// With the offer that this player alone has, and how a vote went.
std::string Campaigns(Call& call) {
    // Copying the answer copies only pointers to the campaigns, which all players share. That is
    // why each entry is replaced by a copy of its own before a field is changed; otherwise one
    // player's offer would show up for everybody.
    JsonResChunkGetCampaign answer = call.server.content.campaigns;
    for (Ptr<EntityCampaign>& campaign : answer.campaigns) {
        if (campaign->pop_flg && !PopsUp(call, *campaign)) {
            campaign = Make<EntityCampaign>(*campaign);
            campaign->pop_flg = false;
        }
        if (const std::string result = VoteResultFile(*campaign); campaign->code == "pop_vote" && !result.empty()) {
            campaign = Make<EntityCampaign>(*campaign);
            campaign->desc2_image_list = {result};
        }
        // Without an offer of their own, players get the entry as the content has it. Otherwise
        // agent and times come from the account, where OfferMaxPacks put them.
        if (campaign->code != kMaxPack || call.account.max_pack_agent == 0) continue;
        campaign = Make<EntityCampaign>(*campaign);
        campaign->start_date = call.account.max_pack_start;
        campaign->end_date = call.account.max_pack_end;
        campaign->agent_max_pack_agent_id = call.account.max_pack_agent;
    }
    return ToJson(answer);
}

// Records a draw that the game reports. Gems and tickets are only written into the history here,
// not taken from anything.
std::string GachaDrawn(Call& call) {
    constexpr int kKept = 100;
    Account& account = call.account;
    CheckLength(call);
    const int gacha = call.Number("gacha_id"), draws = call.Number("lot_count");
    JsonResChunkGachaPurchaseFin answer;
    answer.result = 1;
    answer.add_log_id = RandomCode(12);
    const EntityCampaign* campaign = GachaOf(call);
    // Legends are noted as draws but collect no points, so they don't count as a fair.
    const EntityCampaign* fair = campaign && !campaign->IsLegendGacha() ? campaign : nullptr;
    ++account.gacha_counts[gacha];
    // Noted by the number of the box, which is how GachaCount finds out whether a daily one was
    // drawn today.
    NoteDraw(account, kBox + std::to_string(gacha));
    // What is free, or for an advert, is a draw of the day as well, but leaves the one that costs gems.
    for (const char* kind : {"ad", "free", "daily"})
        if (call.Get(std::string("is_") + kind) == "1") {
            NoteDraw(account, kind + std::to_string(DailyGachaNumber(campaign)));
            break;
        }

    const auto entry = Make<EntityGachaHistory>();
    entry->gacha_id = gacha;
    entry->use_gem = call.Number("use_gem");
    entry->use_ticket = call.Number("use_ticket");
    // What was used is the difference: 10 tickets before and 7 after make 3. A negative remainder
    // counts as 0.
    entry->use_ticket_num = Sum(call.Number("before_ticket"), -std::max(call.Number("after_ticket"), 0));
    ReadJson("[" + call.Get("lot_param") + "]", entry->lot_param);
    entry->campaign_name = call.Get("campaign_name");
    entry->created = Now();
    // The newest stands first, so dropping the last entry drops the oldest, and 100 remain.
    account.gachas.insert(account.gachas.begin(), entry);
    if (account.gachas.Count() > kKept) account.gachas.pop_back();
    // Cats aren't exchanged for points.
    if (fair && (fair->IsPickupGacha() || call.server.content.gacha_stocks.Contains(fair->code)))
        CountPoints(call, *fair, draws, answer);
    OfferMaxPacks(call, call.Get("new_agent_param"), answer);
    return ToJson(answer);
}
std::string GachaHistory(Call& call) { return ToJson(call.account.gachas); }
std::string GachaCount(Call& call) {
    List<Ptr<JsonResDataGetGachaCount>> counts;
    for (const auto& [key, id] : call.data) {
        const auto entry = Make<JsonResDataGetGachaCount>();
        entry->gacha_id = LeadingNumber(id);
        // A daily box shows 0 until it is drawn on the present game day, although its full count
        // stays in the account. Other boxes show the full count.
        const bool is_old = call.server.content.daily_gachas.Contains(entry->gacha_id) &&
                            !call.account.daily_gachas.Contains(OfToday(kBox + id));
        entry->count = is_old ? 0 : call.account.gacha_counts.Get(entry->gacha_id);
        counts.push_back(entry);
    }
    return ToJson(counts);
}
}  // namespace

// Points that can be exchanged end with their fair; how near a prize is doesn't matter then.
bool IsFairOver(Call& call, const std::string& code) {
    // Only codes that end in a digit can be over, as they end in the fair's number. "abc_7" is
    // over once no campaign with code "abc" and number 7 is on. Codes that end in a stock's name
    // without a digit stay valid.
    const auto counts = [&](const EntityCampaign& fair) {
        return code == fmt::format("{}_{}", fair.code, fair.num) && IsOn(fair);
    };
    return !code.empty() && code.back() >= '0' && code.back() <= '9' && !FindCampaign(call, counts);
}

namespace {

std::string GachaPoints(Call& call) {
    List<Ptr<EntityGachaPoint>> points;
    for (const auto& [code, point] : call.account.gacha_points) {
        const auto entry = Make<EntityGachaPoint>();
        entry->code = code;
        entry->point = point;
        entry->invalidated = IsFairOver(call, code);
        points.push_back(entry);
    }
    return ToJson(points);
}
std::string ExchangeGachaPoints(Call& call) {
    // The price comes from the server's content, never from the request. A code without points
    // starts at 0.
    const int price = call.server.content.gacha_point_price;
    int& points = call.account.gacha_points[call.Get("code")];
    if (points < price) throw Rejection{"BADCONDITION", "キャラptが不足しています"};
    points -= price;
    JsonResChunkExchangeGachaPointFin answer;
    answer.code = call.Get("code");
    answer.point = points;
    OfferMaxPacks(call, call.Get("new_agent"), answer);
    return ToJson(answer);
}
// The campaigns whose draw of today is gone.
template <char kFirst>
std::string GoneToday(Call& call) {
    // kFirst is the first letter of the kind that GachaDrawn noted. In a key like "daily12:"
    // followed by the day, the first digits are the campaign's number, and reading stops at the
    // colon, which gives 12.
    List<int> gone;
    for (const auto& [key, time] : call.account.daily_gachas)
        if (key[0] == kFirst && GameDay(time) == GameDay(Now()))
            gone.push_back(std::atoi(key.c_str() + key.find_first_of("0123456789")));
    return ToJson(gone);
}

// -------------------------------------------------------------------------------------------------------- purchases

EntityPayment Payment(Call& call) {
    CheckLength(call, 100'000);  // stores write long receipts
    EntityPayment payment;
    if (!ReadJson(call.json, payment, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    return payment;
}
// The payment stays open under a new random number until EndPayment removes it, which serves for
// cancelling as well as for finishing. Until then CheckPayment answers "1".
std::string BeginPayment(Call& call) {
    const std::string id = RandomCode(16);
    call.account.payments[id] = Make<EntityPayment>(Payment(call));
    return Text(id);
}
std::string CheckPayment(Call& call) { return call.account.payments.Contains(call.Get("transaction_id")) ? "1" : "0"; }
std::string EndPayment(Call& call) {
    call.account.payments.Remove(call.Get("transaction_id"));
    return Text("OK");
}
// Tells one open payment at a time, the first in the account's order. The next one appears when
// that has been ended.
std::string PendingPayment(Call& call) {
    if (call.account.payments.Empty()) return "null";
    JsonResChunkPendingPaymentTransaction answer;
    std::tie(answer.transaction_id, answer.payment) = *call.account.payments.begin();
    return ToJson(answer);
}
// What the shop sells, as far as a purchase depends on it.
struct Ware {
    // A negative limit means that there is none, which is what holds for wares whose table has no
    // such column.
    int price = 0, most = -1;
    bool is_daily = false;
    std::string campaign;
};
std::optional<Ware> FindWare(const IapParam& shop, const EntityPayment& payment) {
    std::optional<Ware> found;
    // The tables have different columns. Whatever a product type lacks is skipped when compiling
    // and keeps its default from Ware, so one lambda serves all five.
    const auto look = [&](const auto& products) {
        for (const auto& product : products) {
            if (product._integrated_id != payment.integrated_id) continue;
            found = Ware{.price = product._price};
            if constexpr (requires { product._buy_limit; }) found->most = product._buy_limit;
            if constexpr (requires { product._campaign_code; }) found->campaign = product._campaign_code;
            if constexpr (requires { product._term_kind; }) found->is_daily = product._term_kind == TERM_KIND::DAYLY;
        }
    };
    using enum REQUIRE_CAP_TYPE;
    // The type told in the payment picks the table to search. One that isn't listed finds nothing,
    // and MayBuy then refuses.
    switch (static_cast<REQUIRE_CAP_TYPE>(payment.type)) {
        case GOLD:
            look(shop.IAPProductGolds);
            break;
        case GEM:
            look(shop.IAPProductGems);
            break;
        case LIMITED:
            look(shop.IAPProductLimiteds);
            break;
        case PASS:
            look(shop.IAPProductPasses);
            break;
        case KEY:
            look(shop.IAPProductKeys);
            break;
        default:
            break;
    }
    return found;
}

// What is there anew each day is counted by the day.
std::string CountedAs(const std::string& id, bool is_daily) {
    // With the day in the name a daily limit starts anew by itself, and nothing has to be cleared.
    // MayBuy, Bought and BoughtCounts must all use this name, or they would count past each other.
    return is_daily ? fmt::format("{}:{}", id, GameDay(Now()).Text("yyMMdd")) : id;
}
bool HasLoggedInToday(const Call& call) { return call.account.login_days.Contains(GameDay(Now())); }
// On which the pass still brings a gift.
int PassDays(Call& call) {
    const Ptr<EntityPremiumPass> pass = PassOf(call);
    if (!pass) return 0;
    // With a term of 30 that started three days ago, 27 days are left before today's login and 26
    // after it, since the login counts as 1.
    const int past = static_cast<int>(GameDay(Now()).SecondsSince(pass->start_date) / 86400);
    return pass->term - past - HasLoggedInToday(call);
}

bool IsSaleOn(Call& call, const std::string& code) {
    // This offer runs by the times in the player's account, not by those of the campaign with the
    // same code.
    if (code == kMaxPack) return call.account.max_pack_start <= Now() && Now() <= call.account.max_pack_end;
    return FindCampaign(call, [&](const EntityCampaign& each) { return each.code == code && IsOn(each); });
}
// A sale may end between paying and having.
bool MayBuy(Call& call, const EntityPayment& payment, bool is_paid) {
    constexpr std::string_view kAlwaysThere = "simple_pack";
    const std::optional<Ware> ware = FindWare(*call.server.content.shop, payment);
    // The price has to be the one in the shop's table. An unknown ware is refused as well.
    if (!ware || ware->price != payment.price) return false;
    // A new pass can be had only when the one before brings nothing more, and no other limit
    // applies to it.
    if (payment.integrated_id == kPass) return PassDays(call) < 1;
    const int bought = call.account.bought.Get(CountedAs(payment.integrated_id, ware->is_daily));
    // With a limit of 3, a third purchase passes with 2 counted and a fourth fails with 3. Having
    // paid lifts only the condition that the sale is on, not this limit.
    const bool is_left = ware->most < 0 || ware->campaign == kAlwaysThere || bought < ware->most;
    return is_left && (is_paid || ware->campaign.empty() || IsSaleOn(call, ware->campaign));
}
std::string MayPay(Call& call) { return Text(MayBuy(call, Payment(call), false) ? "OK" : "NG"); }

// A receipt counts once, however often it is told.
std::string Bought(Call& call) {
    const EntityPayment payment = Payment(call);
    if (payment.transaction_id.empty()) throw Rejection{"BADCONDITION", "購入情報が正しくありません"};
    // Whether it succeeded is part of the receipt, so the same transaction told with another
    // outcome is a different one.
    const std::string receipt = fmt::format("{} {} {}", payment.platform, payment.transaction_id, payment.succeeded);
    // The game may tell a purchase again if the answer got lost. It hears OK once more, and
    // nothing is counted twice.
    if (call.server.Players().HasReceipt(call.account, receipt)) return Text("OK");
    if (!MayBuy(call, payment, true)) return Text("NG");
    // Stored only after MayBuy has agreed, so a refused purchase stays unknown and can be told
    // again. Since MayBuy found the ware, the search below finds it too.
    call.server.Players().StoreReceipt(call.account, receipt);
    const std::optional<Ware> ware = FindWare(*call.server.content.shop, payment);
    ++call.account.bought[CountedAs(payment.integrated_id, ware->is_daily)];
    if (payment.integrated_id == kPass) {
        // Has to come before pass_start is overwritten, because what is owed is reckoned from the
        // old dates.
        PayPass(call);  // what the one before still owes
        call.account.pass_start = GameDay(Now());
        // Yesterday counts as the last day paid, so that today's gift is still due.
        call.account.pass_paid = call.account.pass_start.AddDays(-1);
        if (HasLoggedInToday(call)) PayPass(call);  // else that brings the first gift
    }
    return Text("OK");
}
std::string BoughtCounts(Call& call) {
    List<Ptr<EntityStringIdCount>> counts;
    for (const auto& [key, id] : call.data) {
        const auto entry = Make<EntityStringIdCount>();
        entry->id = id;
        // For the pass the number means the days left, not purchases. For the rest the request
        // doesn't say whether a ware is daily, so both ways of counting are looked up and the
        // larger one is told.
        entry->count = id == kPass
                           ? PassDays(call)
                           : std::max(call.account.bought.Get(id), call.account.bought.Get(CountedAs(id, true)));
        counts.push_back(entry);
    }
    return ToJson(counts);
}

// Just bought: with it come prizes for marks that were reached before.
std::string GetPass(Call& call) {
    const Ptr<EntityPremiumPass> pass = PassOf(call);
    if (!pass) return "null";
    // Emptied first, so that the answer holds just the prizes paid by this call.
    pass->incentives.clear();
    PayPassMarks(call, &pass->incentives);
    return ToJson(pass);
}

// Of the transactions that are named, those whose receipts are still wanted.
std::string ReceiptStoreCheck(Call& call) {
    // The names are receipts in Base64. They are decoded to be compared, but told back as they
    // came, so that the game recognises them.
    List<std::string> wanted;
    for (const auto& [key, id] : call.data)
        if (!call.server.Players().HasReceipt(call.account, FromBase64(id).value_or(""))) wanted.push_back(id);
    return ToJson(wanted);
}
std::string ReceiptStore(Call& call) {
    CheckLength(call, 1'000'000);  // of all purchases so far
    // Takes over earlier purchases without counting them in bought. HasReceipt knows them from
    // then on.
    for (const auto& [key, receipt] : call.data) call.server.Players().StoreReceipt(call.account, receipt);
    return Text("OK");
}

// ---------------------------------------------------------------------------------------------------------- adverts

// Counts the advert that the player has seen, unless it was told before.
bool CountAdvert(Call& call, const std::string& kind) {
    const AdvertCount before = TodaysAdverts(call.account, kind);
    // The game has to name the number that the server expects next. With 4 expected, 4 is counted
    // and 5 comes next; the same message again still says 4 and is refused. So is anything beyond
    // the day's limit.
    if (before.of_day >= kAdvertsADay || call.Number("period_num") != before.number) return false;
    // The copy from TodaysAdverts already starts at 0 on a new day, so storing it also clears the
    // old day's count.
    AdvertCount& adverts = call.account.adverts[kind] = before;
    ++adverts.of_day;
    ++adverts.number;
    adverts.last = Now();
    return true;
}
std::string AdvertReward(Call& call) {
    JsonResChunkRewardComplete answer;
    // Gems come only for an advert that was counted. The present counts are told either way, so a
    // game that is out of step can catch up.
    if (CountAdvert(call, "")) answer.incentive = call.account.Reward("動画視聴報酬", kGems, 0, 10);
    TellAdverts(call.account, answer);
    return ToJson(answer);
}
std::string AdvertGacha(Call& call) {
    // Counted under a kind of its own, so these adverts don't use up those that bring gems.
    CountAdvert(call, "gacha");
    JsonResChunkRewardGachaComplete answer;
    TellGachaAdverts(call.account, answer);
    return ToJson(answer);
}

// --------------------------------------------------------------------------------------------------------- mail box

// Each player's entry in the invitations' lottery is drawn once, also those from when nobody drew.
void DrawLottery(Account& account) {
    // The order matters: without an address the entry must not be marked as drawn. exchange sets
    // the mark and gives the old one, so a second call ends here.
    if (account.lottery_address.empty() || std::exchange(account.is_lottery_drawn, true)) return;
    constexpr int kPrize = 500, kConsolation = 50;
    // One roll in ten brings 500 gems, any other 50, so nobody who entered goes without.
    if (Roll(1, 10) == 1)
        account.Reward("招待抽選　当選賞品", kGems, 0, kPrize);
    else
        account.Reward("招待抽選　参加賞", kGems, 0, kConsolation);
}

std::string MailCount(Call& call) {
    // These three come before the counting because they can put gifts into the mail box, which
    // should show in the number at once.
    SettleEvents(call);  // which may bring some
    PayPassMarks(call);
    DrawLottery(call.account);
    JsonResChunkCheckIncentive answer;
    answer.distribute_count = call.account.mail.Count();
    return ToJson(answer);
}
std::string MailList(Call& call) {
    return ToJson(call.Number("status") == 1 ? call.account.old_mail : call.account.mail);
}
std::string NewMail(Call& call) {
    // If the time can't be read, the earliest one stands in and all mail counts as new. A gift
    // from exactly that time counts as known.
    const DateTime since = DateTime::Parse(call.Get("sync_distribute")).value_or(DateTime());
    // A copy, because the gifts stay in the box until MailTaken moves them.
    List<Ptr<EntityIncentive>> mail = call.account.mail;
    std::erase_if(mail, [&](const auto& gift) { return gift->created <= since; });
    return ToJson(mail);
}
std::string MailTaken(Call& call) {
    constexpr int kKept = 100;
    Account& account = call.account;
    // One of the fields, "retry", is no gift and is skipped. A number that isn't in the box any
    // more changes nothing, so telling it twice does no harm.
    for (const auto& [key, id] : call.data)
        for (std::size_t i = 0; key != "retry" && i < account.mail.size(); ++i) {
            if (account.mail[i]->_id != id) continue;
            account.mail[i]->modified = Now();
            // Put into the old mail before it is erased, since erasing moves the next gift to this
            // place. The loop then ends, as the index no longer fits.
            account.old_mail.insert(account.old_mail.begin(), account.mail[i]);
            account.mail.erase(account.mail.begin() + static_cast<std::ptrdiff_t>(i));
            break;
        }
    // New entries stand at the front, so this cuts off the oldest.
    if (account.old_mail.Count() > kKept) account.old_mail.resize(kKept);
    return Text("OK");
}
// What had no room on the device.
std::string AddMail(Call& call) {
    List<Ptr<MailIncentive>> gifts;
    if (!ReadJson(call.Get("data_list"), gifts)) throw Rejection{"BADVALIDATE", ""};
    constexpr int kMostGifts = 999;
    constexpr std::size_t kLongestTitle = 1000;
    if (gifts.Count() > kMostGifts) throw Rejection{"BADVALIDATE", ""};
    for (const Ptr<MailIncentive>& each : gifts) {
        // More than any reward of the game holds.
        const int most = each->_kind == INCENTIVE_KIND::GOLD ? 10'000'000 : 100'000;
        // Gold may go up to 10,000,000 and anything else to 100,000. Zero passes, a negative count
        // doesn't.
        if (each->_count < 0 || each->_count > most || each->_title.size() > kLongestTitle)
            throw Rejection{"BADVALIDATE", ""};
        // The gift is built anew from these few fields, so nothing else that was sent gets into
        // the mail box.
        EntityIncentive gift;
        gift.title = each->_title;
        gift.kind = static_cast<int>(each->_kind);
        gift.data = each->_data;
        gift.count = each->_count;
        gift.SetItemLevel(each->_item_lv, each->_item_grow);
        call.account.Post(gift);
    }
    return Text("OK");
}

// ------------------------------------------------------------------------------------------------------ event points

// Whoever asks for goods beside them gets the number alone.
std::string EventPoint(Call& call) {
    const EventProgress progress = ProgressOf(call, call.Number("event_id"));
    // The batch holds the requests sent together with this one. If the list of goods is among
    // them, a bare number is the answer, otherwise a record with both sums.
    if (call.batch.find("EventExchanges/getList") != call.batch.npos) return std::to_string(progress.point);
    EntityEventPoint points;
    points.point = progress.point;
    points.acc_point = progress.acc_point;
    return ToJson(points);
}
std::string EventPoints(Call& call) {
    List<Ptr<JsonResChunkGetEventPointAll>> points;
    for (const Ptr<EntityEventQuest>& event : call.server.content.events.events) {
        // Events the player has no entry for are left out instead of being told as 0.
        if (!call.account.events.Contains(event->event_id)) continue;
        const auto entry = Make<JsonResChunkGetEventPointAll>();
        entry->event_id = event->event_id;
        entry->point = ProgressIn(call.account, *event).point;
        points.push_back(entry);
    }
    return ToJson(points);
}

// ------------------------------------------------------------------------------------------------------------ codes

std::string SerialCode(Call& call) {
    const std::string code = TypedCode(call.Get("serial_code"));
    const Ptr<EntityIncentive> gift = call.server.content.serials.Get(code);
    // An unknown code and one that was already used get the same answer. The code is remembered in
    // the form in which it was looked up, so that the second time is noticed.
    if (!gift || call.account.serials.Contains(code)) return "0";
    call.account.serials.push_back(code);
    call.account.Post(*gift);
    return "1";
}

// Has to stay in rising order: the lottery takes the first entry as what is needed to enter.
constexpr std::array kInviteGifts{1, 3, 5};  // friends who came, for something extra

const EntityCampaign* Invitations(Call& call) {
    return FindCampaign(call, [](const EntityCampaign& each) {
        // The end itself no longer belongs to the campaign.
        return each.kind == CAMPAIGN_KIND::INVITE && each.start_date <= Now() && Now() < each.end_date;
    });
}
// Codes are for those who came while there were invitations.
bool IsInvitable(Call& call) {
    // Counts from the end of the tutorial: whoever finished it before the campaign began can't
    // enter a code.
    const EntityCampaign* campaign = Invitations(call);
    return campaign && call.account.tutorial_end >= campaign->start_date;
}
// 0 when the parameter is missing or no number, and then no stage is asked for.
int InviteStage(const Call& call) {
    return ParseNumber(call.server.content.params.Get("invite_input_condition_stage_clear")).value_or(0);
}

std::string CheckInvite(Call& call) {
    JsonReqChunkCheckInvite answer;
    answer.invite_count = call.account.invited;
    answer.is_code_regist = !call.account.invited_by.empty();
    if (const EntityCampaign* campaign = Invitations(call)) {
        answer.valid_input = true;
        answer.start_date = campaign->start_date;
        answer.end_date = campaign->end_date;
    }
    answer.valid_input_regist = IsInvitable(call);
    answer.input_condition_stage_clear = InviteStage(call);
    // One flag for each step of kInviteGifts: with 3 friends they are true, true, false.
    for (const int friends : kInviteGifts) answer.is_getted.push_back(answer.invite_count >= friends);
    answer.regist_mail_address = call.account.lottery_address;
    answer.is_lottery_regist = !answer.regist_mail_address.empty();
    answer.valid_lottery = true;
    // A whole division by the first step, which is 1, so each friend who came counts as one entry.
    answer.lottery_entitled = answer.invite_count / kInviteGifts.front();
    answer.lottery_entitled_first_num = kInviteGifts.front();
    answer.announce_date_str = "抽選結果は、受信箱でお知らせします";
    return ToJson(answer);
}
std::string EnterInvite(Call& call) {
    JsonResChunkInviteCodeFin answer;
    std::optional<Account> host = call.server.Players().FindByOnlineId(call.Get("code"));
    // The first reason that applies is the one told, and status is set to 1 only when the code was
    // accepted.
    if (!call.account.invited_by.empty()) {
        answer.message = "招待コードは入力済みです";
    } else if (!IsInvitable(call) || (InviteStage(call) > 0 && !HasWonStory(call, InviteStage(call)))) {
        answer.message = "招待コードは、まだ入力できません";
    } else if (!host || host->user_id == call.account.user_id) {
        answer.message = "招待コードが正しくありません";
    } else {
        constexpr int kForGuest = 300, kForHost = 50;  // as the invitation says
        const std::string title = "招待コード報酬";
        // This is the mark that the next attempt is refused by, so a guest is rewarded once.
        call.account.invited_by = host->online_id;
        answer.incentive = call.account.Reward(title, kGems, 0, kForGuest);
        host->Reward(title, kGems, 0, kForHost);
        ++host->invited;
        // Compared for equality, so each extra comes just once, when the count reaches it. The
        // third friend brings the host 50 and another 50 * 3 = 150 gems.
        if (std::ranges::count(kInviteGifts, host->invited) > 0)
            host->Reward(fmt::format("お友だち{}人招待報酬", host->invited), kGems, 0, kForHost * host->invited);
        // The host is a copy, so rewards and count are lost without this. The guest is the caller
        // and was changed in place.
        call.server.Players().Store(*host);
        answer.status = 1;
    }
    return ToJson(answer);
}
std::string EnterLottery(Call& call) {
    CheckLength(call);
    JsonResChunkInviteLotteryFin answer;
    if (call.account.invited < kInviteGifts.front()) {
        answer.message = "抽選には、まだ応募できません";
    } else if (call.Get("address").find('@') == std::string::npos) {
        answer.message = "メールアドレスが正しくありません";
    } else {
        answer.status = 1;
        // Chosen before DrawLottery sets the mark, or the first entry would already read as a mere
        // change of address.
        answer.message = call.account.is_lottery_drawn ? "メールアドレスを変更しました"
                                                       : "応募を受け付けました\n結果は、受信箱に届きます";
        call.account.lottery_address = call.Get("address");
        DrawLottery(call.account);
    }
    return ToJson(answer);
}

std::string Anniversary(Call& call) {
    const auto& content = call.server.content.anniversary;
    // The board is copied from the shared content and then filled in for this player. Without one
    // in the content, an empty board is filled.
    JsonReqChunkCheckYearCamp board = content ? *content : JsonReqChunkCheckYearCamp();
    board.valid_free_gacha = HasFreeGacha(call.account);
    const VoteTickets tickets = CountVoteStage(call, false);
    board.incentive_rest_stage = tickets.stages;
    board.incentive_rest_ticket = board.incentive_current_ticket = tickets.left;
    board.incentive_max_ticket = tickets.most;
    // Shown while the player has a friend who came but hasn't entered the lottery.
    board.check_invite_badge = call.account.invited > 0 && call.account.lottery_address.empty();
    return ToJson(board);
}

}  // namespace

// Works on a copy and stores nothing; CountAdvert writes it back. Only the day's count starts
// anew, while the running number goes on over the days, because the game's messages are told apart
// by it.
AdvertCount TodaysAdverts(const Account& account, const std::string& kind) {
    AdvertCount count = account.adverts.Get(kind);
    if (GameDay(count.last) != GameDay(Now())) count.of_day = 0;
    if (count.last > Now()) count.last = {};  // the clock was set back
    return count;
}

bool HasFreeGacha(const Account& account) {
    constexpr int kFree = 58;
    // Looks for the name under which GachaDrawn notes a box of today, so both have to build it in
    // the same way.
    return !account.daily_gachas.Contains(OfToday(kBox + std::to_string(kFree)));
}

// The letter given to GoneToday is the first of the kinds in GachaDrawn: d for daily, f for free,
// a for ad. If a word changes there, it has to change here.
const ActionTable& ShopActions() {
    static const ActionTable kActions{
        {"purchases/gachabuyfin", GachaDrawn},
        {"purchases/gachabuysuccess", Ok},
        {"purchases/gachahistory", GachaHistory},
        {"purchases/getgachacount", GachaCount},
        {"purchases/getgachapointall", GachaPoints},
        {"purchases/exchangegachapointfin", ExchangeGachaPoints},
        {"purchases/dailylimitedpickupgacha", GoneToday<'d'>},
        {"purchases/dailyfreelimitedpickupgacha", GoneToday<'f'>},
        {"purchases/dailyadlimitedpickupgacha", GoneToday<'a'>},
        {"payments/create_transaction", BeginPayment},
        {"payments/check_transaction", CheckPayment},
        {"payments/transaction_cancel", EndPayment},
        {"payments/transaction_fin", EndPayment},
        {"payments/pending_transaction", PendingPayment},
        {"payments/buy_check", MayPay},
        {"payments/buy_fin", Bought},
        {"payments/limitedbuycheck", BoughtCounts},
        {"payments/receiptstorecheck", ReceiptStoreCheck},
        {"payments/receiptstore", ReceiptStore},
        {"games/getpremiumpass", GetPass},
        {"events/getcampaign", Campaigns},
        {"adrewards/rewardcomplete", AdvertReward},
        {"adrewards/rewardgachacomplete", AdvertGacha},
        {"incentives/checkincentive", MailCount},
        {"incentives/getlist", MailList},
        {"incentives/getincentive", NewMail},
        {"incentives/updatestatus", MailTaken},
        {"incentives/addincentive", AddMail},
        {"games/getacvfin", Ok},
        {"games/getacvlumpfin", Ok},
        {"eventexchanges/getpoint", EventPoint},
        {"eventexchanges/getpointall", EventPoints},
        {"serialcodes/serialcodefin", SerialCode},
        {"invites/checkinvite", CheckInvite},
        {"invites/invitecodefin", EnterInvite},
        {"invites/invitelotteryfin", EnterLottery},
        {"collabos/getdata", Null},
        {"collabos/connectfin", Ok},
        {"collabos/acvfin", Ok},
        {"games/checkyearcamp", Anniversary},
    };
    return kActions;
}

}  // namespace zel
