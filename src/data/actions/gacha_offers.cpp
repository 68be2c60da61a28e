/*
 * Turns campaigns into the draws that the player can be sold at this moment. FindFamily() matches
 * a campaign with a row of kFamilies, whose shape decides which boxes OffersOf() lists and under
 * what limits; TicketOffersOf() does the same for the tickets in hand. No offer is kept: each call
 * works them out anew from the box table, the remote switches and the counts and daily records in
 * Sys::DataStore(). GachasNow() asks the same offers whether a campaign still has something to
 * show. CloseFirstOffer() alone changes something, a flag in the player's history that hides first
 * offers from then on.
 */
#include "data/actions/gacha_offers.h"

#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/params/gacha.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "net/messages/purchases.h"
#include "net/records/campaigns.h"

namespace zel {

namespace {

// How a gacha sells its boxes.
enum class Shape {
    Boxes,   // one for each kind of arms, for one draw and for several, and what is free today
    Cats,    // the same without kinds, for tickets
    Big,     // one box for several draws; with kinds, one for each
    Round,   // one step after the other, and again from the first
    Stairs,  // one step after the other, once
    RateUp,  // a free one a day beside those that cost something
    Advert,  // for having seen an advert
};
// Both are -1 but never meet: kOwn belongs in Family::num, kOnceADay in Family::most.
constexpr int kOwn = -1, kOnceADay = -1;

// One row tells how a campaign finds its boxes (type, num and has_kinds, as BoxesOf() compares
// them) and how they are sold (shape, most and asks_agent, as OffersOf() reads them).
struct Family {
    CAMPAIGN_KIND kind;
    std::string_view code;  // empty: all others of the kind
    Shape shape;
    GACHA_TYPE type;
    int num = kOwn;  // of its boxes; kOwn: the campaign's
    // Only the Big shape passes this on, to Limited(); the other shapes set their limits
    // themselves.
    int most = 0;    // draws of each box; 0: what the box says
    bool has_kinds = false, asks_agent = false;
};

using enum CAMPAIGN_KIND;
// The first match wins, so a row with a code must stand above the empty code of its kind; below
// it, the row would never be reached. Each kind here has such an empty row, so FindFamily() finds
// nothing only for kinds that don't appear in this table.
constexpr Family kFamilies[] = {
    {FIRST_SALE, "first_limited_gacha_2", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 1, 9'999'999, true},
    {FIRST_SALE, "first_limited_gacha_3", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 2, 5, true},
    {FIRST_SALE, "first_limited_gacha_4", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 0, 3, true},
    {FIRST_SALE, "first_limited_gacha_5", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 3, 10},
    {FIRST_SALE, "first_limited_gacha_6", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 4, 5},
    {FIRST_SALE, "first_limited_gacha_7", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 5, 1, true},
    {FIRST_SALE, "first_limited_gacha_8", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 6, 5},
    {FIRST_SALE, "first_limited_gacha_9", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 7, 1, true},
    {FIRST_SALE, "select_agent_gacha", Shape::Big, GACHA_TYPE::FIRST_SELECT_GACHA, 0, 1, false, true},
    {FIRST_SALE, "", Shape::Big, GACHA_TYPE::LIMITED_FIRST_GACHA, 0, 1, true},
    {COMEBACK_GACHA, "comeback_gacha", Shape::Big, GACHA_TYPE::COMEBACK_GACHA, 1, 1, true},
    {COMEBACK_GACHA, "", Shape::Big, GACHA_TYPE::COMEBACK_GACHA, 0, 1, false, true},
    {LIMITED_GACHA, "all_in_gacha", Shape::Big, GACHA_TYPE::LIMITED_ALLIN_GACHA, 0, 1},
    {LIMITED_GACHA, "pr_gacha", Shape::Big, GACHA_TYPE::PR_GACHA, kOwn, 1},
    {LIMITED_GACHA, "free_gacha", Shape::Big, GACHA_TYPE::SSR_RATEUP_GACHA, kOwn, kOnceADay},
    {LIMITED_GACHA, "redraw_gacha", Shape::Big, GACHA_TYPE::REDRAW_GACHA, kOwn, kOnceADay},
    {LIMITED_GACHA, "", Shape::Big, GACHA_TYPE::LIMITED_GACHA},
    {STEPUP_GACHA, "stepup_gacha", Shape::Stairs, GACHA_TYPE::STEPUP_GACHA},
    {STEPUP_GACHA, "", Shape::Round, GACHA_TYPE::STEPUP_GACHA},
    {SSR_RATEUP_GACHA, "", Shape::RateUp, GACHA_TYPE::SSR_RATEUP_GACHA},
    {REWARD_GACHA, "", Shape::Advert, GACHA_TYPE::REWARD_GACHA},
    {LEGEND_GACHA, "", Shape::Boxes, GACHA_TYPE::LEGEND_GACHA, 0, 0, true},
    {PICKUP_GACHA, "", Shape::Boxes, GACHA_TYPE::PICKUP_GACHA, kOwn, 0, true},
    {PICKUP_GACHA_CAMP_CAT, "", Shape::Cats, GACHA_TYPE::PICKUP_GACHA_CAMP_CAT},
};
// Stands for the usual boxes, where there is no campaign. Its kind is never compared, and its num
// must not be kOwn, because NumberOf() would then look into a campaign that is null.
constexpr Family kUsual{CAMPAIGN_KIND::MAX_NUM, "", Shape::Boxes, GACHA_TYPE::NORMAL, 0, 0, true};

const Family* FindFamily(const EntityCampaign* gacha) {
    if (!gacha) return &kUsual;
    for (const Family& family : kFamilies)
        if (family.kind == gacha->kind && (family.code.empty() || family.code == gacha->code)) return &family;
    return nullptr;
}

// A fair or a cat gacha goes by the _type_num of its own parameters, since the campaign's num is
// only the key to these. Where no parameters are found, the campaign's num itself is used.
int NumberOf(const Family& family, const EntityCampaign* gacha) {
    if (family.num != kOwn) return family.num;
    const PickupGachaParam* fair = gacha->IsPickupGacha() ? NimbrelDef::GetPickupGacha(gacha->num) : nullptr;
    const PickupCampCatGachaParam* basket =
        gacha->IsPickupGachaCampCat() ? NimbrelDef::GetPickupGachaCampCat(gacha->num) : nullptr;
    return fair ? fair->_type_num : basket ? basket->_type_num : gacha->num;
}

// Those of the family, in the order of their file.
List<const GachaBoxParam*> BoxesOf(const Family& family, const EntityCampaign* gacha, ARMS_KIND kind) {
    constexpr int kFree = 58;
    List<const GachaBoxParam*> boxes;
    // This one goes past type and number to a fixed box. Rate-up number 2 offers the same box 58
    // once a day, so both share one count and a draw from either uses up the other.
    if (family.code == "free_gacha") {
        if (const GachaBoxParam* box = NimbrelDef::GetGacha(kFree)) boxes.push_back(box);
        return boxes;
    }
    const int num = NumberOf(family, gacha);
    // A family without kinds accepts only boxes marked MAX_NUM, whatever `kind` the caller passes.
    // One with kinds gets just the boxes of that kind.
    for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs)
        if (box._gacha_type == family.type && box._type_num == num &&
            box._arms_kind == (family.has_kinds ? kind : ARMS_KIND::MAX_NUM))
            boxes.push_back(&box);
    return boxes;
}
// The first box for a single item, or the first for several. Null when the list has none, so
// callers have to test the result.
const GachaBoxParam* BoxOf(const List<const GachaBoxParam*>& boxes, bool multi) {
    for (const GachaBoxParam* box : boxes)
        if ((box->_lot_count > 1) == multi) return box;
    return nullptr;
}

int CountOf(const GachaBoxParam& box) { return Sys::DataStore()->GetGachaCount(box._gacha_id); }
std::string CountLabel(const GachaBoxParam& box) {
    using enum GACHA_TYPE;
    // These three types don't tell the number of items. For the others, a box of 10 reads 10回ガチャ
    // and one of 11 reads 10+1回ガチャ.
    if (box._gacha_type == LIMITED_ALLIN_GACHA || box._gacha_type == PR_GACHA || box._gacha_type == STEPUP_GACHA)
        return "ガチャ";  // their note says more
    return (box._lot_count > 10 ? "10+1" : std::to_string(box._lot_count)) + "回ガチャ";
}
GachaOffer Offer(const GachaBoxParam& box, const Ptr<EntityCampaign>& gacha) {
    // The values after the draw follow the order of GachaOffer's fields: label, note, is_open,
    // asks_agent. A field put between them there has to be added here as well.
    return {{.box = &box, .campaign = gacha}, CountLabel(box), "", true, false};
}
// Compares what the box allows with the draws counted so far. With 5 allowed and 3 made, `left` is
// 2 and the note reads あと2回購入可能; after the fifth the offer stays in the list, but closed. When
// `most` is 0 the box's _limited_count decides, and if that is 0 too, the box is always open.
GachaOffer Limited(const GachaBoxParam& box, const Ptr<EntityCampaign>& gacha, int most) {
    GachaOffer offer = Offer(box, gacha);
    const bool is_daily = most == kOnceADay;
    offer.draw.most = is_daily ? 1 : most > 0 ? most : box._limited_count;
    const int left = offer.draw.most - CountOf(box);
    offer.is_open = offer.draw.most < 1 || left > 0;
    // A limit of 1000 or more, such as the 9'999'999 of first_limited_gacha_2, gets no note, as
    // the number left would mean nothing to the player.
    if (!offer.is_open)
        offer.note = is_daily ? "本日の無料ガチャは終了しました" : "購入済み";
    else if (offer.draw.most > 0 && offer.draw.most < 1000)
        offer.note = is_daily ? "1日1回" : fmt::format("あと{}回購入可能", left);
    return offer;
}

// ---- Each shape's draws ---------------------------------------------------------------------------------------------

// What the day brings besides: a draw for an advert, and one that is cheap or free.
void AddDaily(std::vector<GachaOffer>& offers, const GachaBoxParam& box, const Ptr<EntityCampaign>& gacha) {
    const SysDataStore& store = *Sys::DataStore();
    const PickupGachaParam* fair = gacha && gacha->IsPickupGacha() ? NimbrelDef::GetPickupGacha(gacha->num) : nullptr;
    // The usual boxes have no fair and need only the switch; a fair must also allow adverts
    // itself. Once the day's advert is recorded, the offer is left out rather than shown closed.
    if (IsRemoteOn("AdFreeGachaEnable") && (!fair || fair->_valid_daily_ad_gacha) &&
        !store.m_DailyAdLimitedPickupGacha.Contains(DailyGachaNumber(gacha.get()))) {
        GachaOffer advert = Offer(box, gacha);
        advert.draw.kind = GachaDraw::Kind::Advert;
        advert.label = "動画を視聴する";
        advert.note = "1日1回";
        offers.push_back(advert);
    }
    // Everything below is recorded by the fair's number, so the usual boxes and the legend gacha
    // stop here.
    if (!fair) return;
    Ptr<EntityCampaign> free;
    // A free draw is a campaign of its own that points to the fair by num. If several point to the
    // same fair, the last one found counts.
    for (const Ptr<EntityCampaign>& each : store.GetCampaignAll(DAILY_FREE_PICKUP_GACHA))
        if (each->code == "daily_free_pickup_gacha" && each->num == gacha->num) free = each;
    GachaOffer daily = Offer(box, gacha);
    daily.label = fmt::format("1日{}", CountLabel(box));
    // While a free draw is left it takes the place of the cheap one. Once it is used, the next
    // call falls through to the cheap draw, which has its own record and can still be open on the
    // same day.
    if (free && !store.m_DailyFreeLimitedPickupGacha.Contains(gacha->num)) {
        daily.draw.kind = GachaDraw::Kind::Free;
        // At least one unit, even where the campaign leaves param1 at 0.
        daily.draw.units = std::max(free->param1, 1);
        if (!free->sub_text.empty()) daily.label = free->sub_text;
        offers.push_back(daily);
    } else if (!IsRemoteOff("DailyGachaEnable")) {
        daily.draw.kind = GachaDraw::Kind::Daily;
        daily.is_open = !store.m_DailyLimitedPickupGacha.Contains(gacha->num);
        if (!daily.is_open) daily.note = "本日分は引きました";
        offers.push_back(daily);
    }
}

// Offers one step only, the next one to take. Needs `steps` in the order in which they are
// climbed, which is the order of the box table.
void AddSteps(std::vector<GachaOffer>& offers, const List<const GachaBoxParam*>& steps,
              const Ptr<EntityCampaign>& gacha, bool is_once) {
    if (steps.empty()) return;
    // Whoever goes up again begins where the last step has been as often as this one.
    const int rounds = is_once ? 0 : CountOf(*steps[steps.size() - 1]);
    // The first step that is behind the others is next. Counts of 2, 1, 1 give rounds = 1, and the
    // second step is the first with no more than 1, so STEP2; counts of 1, 1, 1 start again at
    // STEP1. In a round the last step always qualifies, so only stairs can be over: there rounds
    // is 0, and 1, 1, 1 leaves nothing.
    const auto next = std::ranges::find_if(steps, [&](const auto* box) { return CountOf(*box) <= rounds; });
    const bool is_over = next == steps.end();
    // Stairs that are over still show their last box, closed, so that the campaign has an offer to
    // explain itself with.
    GachaOffer offer = Offer(is_over ? *steps[steps.size() - 1] : **next, gacha);
    offer.draw.most = is_once ? 1 : 0;
    offer.is_open = !is_over;
    const auto number = is_over ? steps.Count() : static_cast<int>(next - steps.begin()) + 1;
    offer.note = is_over ? "すべてのSTEPを引きました" : fmt::format("現在STEP{}／全{}", number, steps.Count());
    offers.push_back(offer);
}

// Five boxes by their ids: free today, always, when today's is gone; the same for eleven.
void AddRateUp(std::vector<GachaOffer>& offers, const Ptr<EntityCampaign>& gacha) {
    const bool is_free = gacha->pickup_type == "7" && gacha->num != 2;
    // Two pairs: a box for once a day, then the one that replaces it. CountedBoxes() repeats these
    // ids and has to be changed along with them.
    const std::array<int, 4> ids = gacha->num == 2 ? std::array{58, 55, 56, 57} : std::array{54, 51, 52, 53};
    // True only if the offer was added. A box that doesn't exist and one that is used up for today
    // both give false, which makes the caller go on to the replacement. A note that isn't empty
    // overrides the one from Limited().
    const auto add = [&](int id, int most, const char* note) {
        const GachaBoxParam* box = NimbrelDef::GetGacha(id);
        if (!box) return false;
        GachaOffer offer = most ? Limited(*box, gacha, most) : Offer(*box, gacha);
        if (!offer.is_open) return false;
        if (*note) offer.note = note;
        offers.push_back(offer);
        return true;
    };
    if (is_free) {
        add(50, 0, "");
        add(52, 0, "");
        return;
    }
    if (!add(ids[0], kOnceADay, "")) add(ids[1], 0, "本日の無料ガチャは終了しました");
    if (!add(ids[2], kOnceADay, "")) add(ids[3], 0, "本日の無償ジェムガチャは終了です");
}

}  // namespace

bool IsGacha(const EntityCampaign& campaign) { return FindFamily(&campaign); }
bool HasArmsKinds(const EntityCampaign* gacha) {
    const Family* family = FindFamily(gacha);
    return family && family->has_kinds;
}

// For a null campaign the family is kUsual with the shape Boxes, so only that case has to cope
// with null; the other shapes may rely on a campaign. A campaign that is no gacha gives an empty
// list.
std::vector<GachaOffer> OffersOf(const Ptr<EntityCampaign>& gacha, ARMS_KIND kind) {
    std::vector<GachaOffer> offers;
    const Family* family = FindFamily(gacha.get());
    if (!family) return offers;
    const List<const GachaBoxParam*> boxes = BoxesOf(*family, gacha.get(), kind);
    // Either may be null. Only Boxes and Cats go by them; Big and the steps take the list as it
    // is.
    const GachaBoxParam *single = BoxOf(boxes, false), *multi = BoxOf(boxes, true);
    switch (family->shape) {
        case Shape::Boxes:
            if (single) AddDaily(offers, *single, gacha);
            // A box with a price of 0 isn't sold for gems here. It can still be had through the
            // day's draws above or through TicketOffersOf().
            for (const GachaBoxParam* box : {single, multi})
                if (box && box->_price > 0) offers.push_back(Offer(*box, gacha));
            break;
        case Shape::Cats:
            for (const GachaBoxParam* box : {single, multi})
                if (box && box->CheckValidTicket(BuyCatTickets::kTicket)) {
                    GachaOffer offer = Offer(*box, gacha);
                    offer.draw.kind = GachaDraw::Kind::Ticket;
                    offer.draw.ticket_id = BuyCatTickets::kTicket;
                    offers.push_back(offer);
                }
            break;
        case Shape::Big:
            if (boxes.empty()) break;
            // Only the first box in the table's order is sold, even if more of them match.
            offers.push_back(Limited(*boxes[0], gacha, family->most));
            if (family->asks_agent) {
                offers.back().asks_agent = true;
                offers.back().label = fmt::format("キャラを選んで{}連ガチャ", boxes[0]->_lot_count);
            }
            break;
        case Shape::Round:
        case Shape::Stairs:
            AddSteps(offers, boxes, gacha, family->shape == Shape::Stairs);
            break;
        case Shape::RateUp:
            AddRateUp(offers, gacha);
            break;
        case Shape::Advert: {
            constexpr int kBox = 154;
            const GachaBoxParam* box = NimbrelDef::GetGacha(kBox);
            if (!box) break;
            const auto& adverts = Sys::DataStore()->m_RewardGacha;
            GachaOffer offer = Offer(*box, gacha);
            offer.draw.kind = GachaDraw::Kind::Reward;
            offer.label = "動画を視聴する";
            offer.is_open = !adverts.today_max;
            offer.note =
                offer.is_open ? fmt::format("あと{}回まわせます", adverts.today_count) : "本日はすべて回しました";
            offers.push_back(offer);
            break;
        }
    }
    return offers;
}

std::vector<GachaOffer> TicketOffersOf(const Ptr<EntityCampaign>& gacha, ARMS_KIND kind) {
    constexpr int kTickets[] = {7001, 7005, 7002, 7006, 7007, 7008, 7009, 7010, 7011, 7012, 7013, 7003, 7004};
    constexpr int kFair = 7011, kMostAtOnce = 10;
    std::vector<GachaOffer> offers;
    const Family* family = FindFamily(gacha.get());
    // Cat gachas take tickets too, but OffersOf() already lists those draws. Only the shape Boxes
    // has gem and ticket offers side by side.
    if (!family || family->shape != Shape::Boxes) return offers;
    const PickupGachaParam* fair = gacha && gacha->IsPickupGacha() ? NimbrelDef::GetPickupGacha(gacha->num) : nullptr;
    const List<const GachaBoxParam*> boxes = BoxesOf(*family, gacha.get(), kind);
    // The order of kTickets is the order in which the offers appear.
    for (const int ticket : kTickets) {
        const int held = TicketsOf(*Sys::DataStore()->m_UserGameData, ticket);
        if (held < 1 || (ticket == kFair && !(fair && fair->_valid_limited_gacha_ticket))) continue;
        const auto add = [&](const GachaBoxParam& box, int tickets) {
            GachaOffer offer = Offer(box, gacha);
            // Kind, ticket and number come before the label, because ItemCount() is asked of the
            // draw as it stands by then.
            offer.draw.kind = GachaDraw::Kind::Ticket;
            offer.draw.ticket_id = ticket;
            offer.draw.tickets = tickets;
            offer.label = fmt::format("{}回ガチャ", offer.draw.ItemCount());
            offer.note = fmt::format("{}枚使用", box.GetTicketUseCount(ticket) * tickets);
            offer.is_open = held >= box.GetTicketUseCount(ticket) * tickets;
            offers.push_back(offer);
        };
        // With a single box at 1 ticket and a multi box at 10, 7 tickets give one draw and seven
        // at once, while 12 give one draw and the multi box. If the ticket fits only the multi
        // box, that is listed even with too few tickets, but closed. The use count of a valid
        // ticket must be at least 1, as `held` is divided by it.
        const GachaBoxParam *single = BoxOf(boxes, false), *multi = BoxOf(boxes, true);
        const bool for_one = single && single->CheckValidTicket(ticket);
        if (for_one) add(*single, 1);
        // Ten at once come with their promise; whoever has fewer may still draw several in one go.
        if (multi && multi->CheckValidTicket(ticket) && (!for_one || held >= multi->GetTicketUseCount(ticket)))
            add(*multi, 1);
        else if (const int several = for_one ? std::min(held / single->GetTicketUseCount(ticket), kMostAtOnce) : 0;
                 several >= 2 && single->GetTicketLotCount(ticket) == 1)
            add(*single, several);
    }
    return offers;
}

List<int> CountedBoxes(const Ptr<EntityCampaign>& gacha) {
    List<int> ids;
    const Family* family = FindFamily(gacha.get());
    if (!family || family->shape == Shape::Boxes || family->shape == Shape::Cats || family->shape == Shape::Advert)
        return ids;
    if (family->shape == Shape::RateUp) return gacha->num == 2 ? List<int>{58, 55, 56, 57} : List<int>{54, 51, 52, 53};
    // Without kinds one pass is enough; BoxesOf() ignores `kind` then, and more passes would list
    // the same ids again.
    const int kinds = family->has_kinds ? static_cast<int>(ARMS_KIND::TANK) + 1 : 1;
    for (int kind = 0; kind < kinds; ++kind)
        for (const GachaBoxParam* box : BoxesOf(*family, gacha.get(), ARMS_KIND{kind})) ids.push_back(box->_gacha_id);
    return ids;
}

// ---- Which of them run ----------------------------------------------------------------------------------------------

namespace {

// Chooses between the two closing flags in the history. IsShown() and CloseFirstOffer() must both
// go by it, or one group would be closed by the flag of the other.
bool IsForTheLate(const EntityCampaign& gacha) {  // a second offer, which ends on its own
    return gacha.code == "first_limited_gacha_5" || gacha.code == "first_limited_gacha_6" ||
           gacha.code == "first_limited_gacha_8";
}

// Each kind of arms may have a box with its own count, so a campaign is used up only when none of
// the three kinds has an open offer left.
bool IsOpenToAny(const Ptr<EntityCampaign>& gacha) {
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        if (std::ranges::any_of(OffersOf(gacha, kind), &GachaOffer::is_open)) return true;
    return false;
}

bool IsShown(const Ptr<EntityCampaign>& gacha) {
    const SysDataStore& store = *Sys::DataStore();
    const UserHistoryData& history = store.m_UserGameData->m_HistoryData;
    switch (gacha->kind) {
        case FIRST_SALE:
            // The flag comes first: a group once closed stays hidden, even if a new campaign of it
            // would have draws left.
            return !(IsForTheLate(*gacha) ? history.m_FirstLimitedGachaCloseSub : history.m_FirstLimitedGachaClose) &&
                   IsOpenToAny(gacha);
        case COMEBACK_GACHA: {
            const Ptr<EntityComeback>& comeback = store.m_ActiveComeback;
            // Goes by the record of the comeback instead of box counts: opened, and nothing bought
            // yet. Without an active comeback there is nothing to show.
            return comeback && comeback->limited_gacha_open >= 1 && comeback->limited_gacha_buy == 0;
        }
        case LIMITED_GACHA:
            // What comes anew tomorrow stays; the free one has its own place at home.
            return gacha->code != "free_gacha" && (gacha->code == "redraw_gacha" || IsOpenToAny(gacha));
        case STEPUP_GACHA:
            return IsOpenToAny(gacha);
        default:
            // These stay even when all their offers are closed, as a used-up advert gacha does
            // until its day is over. GUN stands for all kinds here.
            return !OffersOf(gacha, ARMS_KIND::GUN).empty();
    }
}

}  // namespace

List<Ptr<EntityCampaign>> GachasNow() {
    const SysDataStore& store = *Sys::DataStore();
    List<Ptr<EntityCampaign>> gachas;
    if (store.m_UserGameData->m_TutorialData.IsEnd())
        for (const auto& [code, campaign] : store.m_Campaign)
            if (campaign->IsValidDate() && IsGacha(*campaign) && IsShown(campaign)) gachas.push_back(campaign);
    // The null comes last and is there even during the tutorial, so the list is never empty.
    gachas.push_back(nullptr);
    return gachas;
}

bool CloseFirstOffer(UserGameData& player, const EntityCampaign& gacha) {
    if (gacha.kind != FIRST_SALE) return false;
    // They end together: as long as one of them is left, the others' end is no reason.
    for (const auto& [code, other] : Sys::DataStore()->m_Campaign)
        if (other->kind == FIRST_SALE && other->IsValidDate() && IsForTheLate(*other) == IsForTheLate(gacha) &&
            IsOpenToAny(other))
            return false;
    UserHistoryData& history = player.m_HistoryData;
    bool& is_closed = IsForTheLate(gacha) ? history.m_FirstLimitedGachaCloseSub : history.m_FirstLimitedGachaClose;
    // Returns true only for the call that sets the flag; later calls find it set and return false,
    // so whatever follows the closing happens once.
    return !std::exchange(is_closed, true);
}

}  // namespace zel
