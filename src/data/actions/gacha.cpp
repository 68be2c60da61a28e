/*
 * Draws items from gacha boxes and books them to the player. GachaDraw::Check says whether a draw
 * may happen, Cast lets a GachaLottery pick the items without touching the player, and Take books
 * these lots. Foretell runs Take on a copy, while Do runs it on the player and then logs, counts
 * and shuffles. The lottery goes lot by lot: Next sets the wish for one lot and calls Draw until
 * an item meets it, and what one lot uses up, such as stock, fixes or a pending pickup, shapes the
 * next. The remaining types exchange points, buy tickets and give the first gun.
 */
#include "data/actions/gacha.h"

#include <set>

#include "app/services/event_counter.h"
#include "app/util/random.h"
#include "data/actions/rewards.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_gacha.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/definitions.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/copy.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

constexpr int kRare = static_cast<int>(ITEM_RARE::SR), kVeryRare = static_cast<int>(ITEM_RARE::SSR),
              kLegend = static_cast<int>(ITEM_RARE::L);
constexpr int kLegendRareTicket = 7012, kRareTicket = 7002;
// Values of _rate_tag. A kStockRow row is a prize just where the fair has a stock mode; elsewhere
// it is drawn by weight with the ordinary rows.
constexpr int kPickupRow = 2, kStockRow = 3;
// Some wishes can't be met, such as for an agent whom the player has by now: then anything does.
constexpr int kMostTries = 10'000;

int RarityOf(int item_id) {
    const item_master_tblRow* item = ItemDef::GetItem(item_id);
    return item ? item->_rare : 0;
}

// Arms that are made for these agents, of whom a starting box promises one.
bool CheckFixTypeItem(GACHA_FIX_TYPE fix, int item_id) {
    static const std::map<GACHA_FIX_TYPE, std::vector<int>> kAgents{
        {GACHA_FIX_TYPE::FIX_PICKUP_AGENT_TYPE_1, {40, 10, 27}},
        {GACHA_FIX_TYPE::FIX_PICKUP_AGENT_TYPE_2, {10, 14, 16}},
        {GACHA_FIX_TYPE::FIX_PICKUP_AGENT_TYPE_3, {9, 18, 19}}};
    // A fix that is not in the table lets any item pass; a listed one needs an item that opens one
    // of its agents.
    const auto found = kAgents.find(fix);
    return found == kAgents.end() ||
           std::ranges::count(found->second, static_cast<int>(AgentDef::GetOpenedAgent(item_id))) > 0;
}

// While the campaign runs, the boxes it lists take their rows from its own table, by kind of arms.
// The lottery and Rates both ask here, so the odds shown and the odds drawn come from the same
// rows. A box without a list gives no rows.
const GachaBoxRate& RowsOf(const GachaBoxParam& box) {
    static const GachaBoxRate kNone;
    const GachaParam& gachas = *Params::Gacha();
    const auto kind = static_cast<std::size_t>(box._arms_kind);
    const Ptr<EntityCampaign> campaign = Sys::DataStore()->m_Campaign.Get("basic_gacha_pickup");
    if (campaign && campaign->IsValidDate() && gachas.BasicGachaIdList.Contains(box._gacha_id) &&
        kind < gachas.BasicGachaPickupItemList.size())
        return *gachas.BasicGachaPickupItemList[kind];
    return box._item_List ? *box._item_List : kNone;
}

}  // namespace

// What a ticket promises for the lots of its draw. Other tickets, and the 0 that Cast hands over
// when no ticket is used, promise nothing.
GACHA_FIX_TYPE TicketFixType(int ticket_id) {
    switch (ticket_id) {
        case 7002:
        case 7012:
            return GACHA_FIX_TYPE::FIX_S_OVER;
        case 7003:
        case 7013:
            return GACHA_FIX_TYPE::FIX_SS_OVER;
        case 7004:
            return GACHA_FIX_TYPE::FIX_SSS;
        default:
            return GACHA_FIX_TYPE::NORMAL;
    }
}

// Tickets of an event lie with its other things, by its number.
static int StorageOf(int ticket_id) {
    const item_master_tblRow* item = ItemDef::GetItem(ticket_id);
    // Storage 0 is the common one; a ticket of an event falls back to it when there is no event.
    // Counting and removing must both go through here, or they would look in different places.
    if (!item || item->_storage != 1) return 0;
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
    return event ? event->event_id : 0;
}
int TicketsOf(const UserGameData& player, int ticket_id) {
    return player.m_Inventory._material->GetAmount(ticket_id, StorageOf(ticket_id));
}

// ---- The lottery ----------------------------------------------------------------------------------------------------

struct GachaLottery::Wish {
    std::vector<int> rarities;  // any when empty
    GACHA_FIX_TYPE agent{};     // one of those of a starting box
    // Both promises of a new agent fall due on the last lot of a cast, hence is_last.
    bool is_chosen = false, needs_new_agent = false, is_last = false;
};

// Sorts the rows into an ordinary pool and a stock pool. Ids and weights of a pool must stay in
// step, since Draw takes the id at the index that was picked from the weights.
GachaLottery::GachaLottery(const GachaBoxParam& box, const EntityCampaign* campaign, Terms terms,
                           std::function<bool(AGENT_ID)> is_locked, bool promises_agent)
    : m_Box(box),
      m_Terms(terms),
      m_IsLocked(std::move(is_locked)),
      m_PromisesAgent(promises_agent),
      m_Lots(terms.count * box._lot_count),
      m_Stock(terms.stock),
      m_Fixes(box._fix_rares) {
    // Only a fair in stock mode turns the stock on. Its _set_limited is then the count at which
    // the prize is sure; without stock mode, ExchangeGachaPoints reads the same field as the
    // points an exchange needs.
    const auto take = [this](const auto* pickup) {
        if (!pickup || !pickup->_stock_mode) return;
        m_HasStock = true;
        m_SureAt = pickup->_set_limited;
        m_BaseRate = pickup->_stock_base_rate;
        for (const GachaStockRateParam& step : pickup->_stock_rates)
            m_StockSteps.emplace_back(step._line, step._rate_up);
    };
    if (campaign && box._gacha_type == GACHA_TYPE::PICKUP_GACHA) take(NimbrelDef::GetPickupGacha(campaign->num));
    if (campaign && box._gacha_type == GACHA_TYPE::PICKUP_GACHA_CAMP_CAT)
        take(NimbrelDef::GetPickupGachaCampCat(campaign->num));
    // Cast fills in the points of whatever campaign it has, so they are dropped where no fair
    // keeps a stock.
    if (!m_HasStock) m_Stock = 0;

    for (const GachaBoxRateRow& row : RowsOf(box).param) {
        // Ids above 0 are also what lets Draw mark a prize with a minus sign.
        if (row._rate <= 0 || row._item_id <= 0) continue;
        const bool is_stock = m_HasStock && row._rate_tag == kStockRow;
        (is_stock ? m_StockIds : m_Ids).push_back(row._item_id);
        (is_stock ? m_StockWeights : m_Weights).push_back(row._rate);
        m_HasAgents |= AgentDef::GetOpenedAgent(row._item_id) != AGENT_ID{};
        if (row._prize == 1) m_Prizes.push_back(row._item_id);
        if (row._rate_tag == kPickupRow) m_Pickups.push_back(row._item_id);
    }
    // The box's own fixes come first and the ticket's after them. With ten lots and one fix of the
    // box, lot 1 follows the box, lots 2 to 10 the ticket, and one entry is left over.
    if (terms.fix != GACHA_FIX_TYPE::NORMAL) m_Fixes.insert(m_Fixes.end(), static_cast<std::size_t>(m_Lots), terms.fix);
}

namespace {

// The chance of the prize at the first draw, in percent; 0 where a box has none.
float PrizeChance(const GachaBoxParam& box) {
    // The base rate counts thousandths of a percent, so 700 gives 0.7. The first fair in stock
    // mode with the box's _type_num decides.
    const auto of = [&box](const auto& fairs) {
        for (const auto& fair : fairs)
            if (fair._stock_mode && fair._type_num == box._type_num)
                return static_cast<float>(fair._stock_base_rate) / 1000;
        return 0.f;
    };
    if (box._gacha_type == GACHA_TYPE::PICKUP_GACHA) return of(Params::Gacha()->PickupGachas);
    if (box._gacha_type == GACHA_TYPE::PICKUP_GACHA_CAMP_CAT) return of(Params::Gacha()->PickupCampCatGachas);
    return 0;
}

}  // namespace

std::vector<GachaLottery::Rate> GachaLottery::Rates(const GachaBoxParam& box) {
    // Prizes share the chance that their fair gives them, everything else shares the rest.
    const float prize_chance = PrizeChance(box);
    const auto is_prize = [&](const GachaBoxRateRow& row) { return prize_chance > 0 && row._rate_tag == kStockRow; };
    std::vector<Rate> rates;
    int prizes = 0, others = 0;
    for (const GachaBoxRateRow& row : RowsOf(box).param)
        if (row._rate > 0 && row._item_id > 0) (is_prize(row) ? prizes : others) += row._rate;
    // The sums must be complete before the first share is worked out. With a prize chance of 0.7,
    // two prizes of rate 1 get 0.35 percent each, and another row of rate 10 among 1000 gets 10 /
    // 1000 * 99.3 = 0.993. Where no row is a prize, the others share the full 100.
    for (const GachaBoxRateRow& row : RowsOf(box).param) {
        if (row._rate <= 0 || row._item_id <= 0) continue;
        const float chance = is_prize(row) ? prize_chance : prizes > 0 ? 100 - prize_chance : 100;
        const float percent =
            static_cast<float>(row._rate) / static_cast<float>(is_prize(row) ? prizes : others) * chance;
        rates.push_back({row._item_id, percent, row._rate_tag == kPickupRow || is_prize(row), row._rare_name});
    }
    return rates;
}

// An empty AGENT_ID means that the item opens nobody, and must be ruled out before m_IsLocked
// looks the agent up. Whoever came earlier in the same cast no longer counts as locked.
bool GachaLottery::OpensNewAgent(int item_id) const {
    const AGENT_ID agent = AgentDef::GetOpenedAgent(item_id);
    return agent != AGENT_ID{} && m_IsLocked(agent);
}

// One try for a lot. A prize comes back as a negative id, which tells Next to take it without
// testing the wish; other items may still be turned down and drawn again.
int GachaLottery::Draw(const Wish& wish, int tries) {
    // Only the first try of a lot can bring the prize. Otherwise each item turned down would give
    // it one more chance.
    if (m_HasStock && tries == 1) {
        // The prize comes nearer with each step that the draws have passed.
        int chance = m_BaseRate;
        // Each step adds its rate for the draws between its line and the next line, or the present
        // stock. With a base of 500, steps (10, 20) and (30, 100) and a stock of 35, that is 500 +
        // 20 * 20 + 100 * 5 = 1400, or 1.4 percent.
        for (std::size_t i = 0; i < m_StockSteps.size() && m_StockSteps[i].first <= m_Stock; ++i) {
            const bool is_passed = i + 1 < m_StockSteps.size() && m_StockSteps[i + 1].first < m_Stock;
            chance +=
                m_StockSteps[i].second * ((is_passed ? m_StockSteps[i + 1].first : m_Stock) - m_StockSteps[i].first);
        }
        // The stock already includes this draw: with m_SureAt at 200, the 200th draw after the
        // last prize is certain, whatever the steps add up to.
        if (m_Stock >= m_SureAt) chance = 100'000;
        if (!m_StockIds.empty() && chance >= 1 && UniUtil::CheckRate(static_cast<float>(chance) / 1000)) {
            m_Stock = 0;
            return -m_StockIds[UniUtil::DevideRandom(m_StockWeights)];
        }
    }
    // The chosen agent's weapon is looked up, not drawn, so it need not be among the rows. A box
    // for all kinds of arms gives the gun.
    if (wish.is_chosen && m_Terms.select_char != AGENT_ID{})
        return AgentDef::GetOpenerArmsKind(m_Terms.select_char,
                                           m_Box._arms_kind == ARMS_KIND::MAX_NUM ? ARMS_KIND::GUN : m_Box._arms_kind);
    // While a pickup is owed, it is picked straight from the pickups, without regard to their
    // weights.
    if (m_PickupPending && !m_Pickups.empty()) return UniUtil::GetRandom(m_Pickups);
    return m_Ids[UniUtil::DevideRandom(m_Weights)];
}

// Settles one lot: works out the wish, draws until an item meets it or the tries run out, then
// moves the counts in history on. Must be called in order, once for each lot, because fixes and
// the last lot are found by counting calls.
int GachaLottery::Next(GachaHistory history) {
    using FIX = GACHA_FIX_TYPE;
    // An empty box gives 0 before a lot or a fix is used up, and Cast leaves the 0 out.
    if (m_Ids.empty()) return 0;
    Wish wish;
    wish.is_last = ++m_Lot == m_Lots;
    if (!m_Fixes.empty()) {
        // A fix is used up by its lot even if the prize comes instead. Most set the wish for this
        // lot alone, but AFTER_FIX_SS and FIX_PICKUP_ONE_ONLY set members that stay on for the
        // lots after it.
        const FIX fix = m_Fixes.front();
        m_Fixes.erase(m_Fixes.begin());
        if (fix == FIX::FIX_S_OVER) wish.rarities = {kRare, kVeryRare, kLegend};
        if (fix == FIX::FIX_SS_OVER) wish.rarities = {kVeryRare, kLegend};
        if (fix == FIX::FIX_S) wish.rarities = {kRare};
        if (fix == FIX::FIX_SS) wish.rarities = {kVeryRare};
        if (fix == FIX::FIX_SSS) wish.rarities = {kLegend};
        if (fix >= FIX::FIX_PICKUP_AGENT_TYPE_1 && fix <= FIX::FIX_PICKUP_AGENT_TYPE_3) wish.agent = fix;
        wish.is_chosen = fix == FIX::SELECT_CHAR;
        m_EndsWithAgent |= fix == FIX::AFTER_FIX_SS;
        // Pending ends with the first pickup that is taken; used stays set, so that the lots after
        // it keep clear of pickups.
        if (fix == FIX::FIX_PICKUP_ONE_ONLY) m_PickupPending = m_PickupUsed = true;
    }
    // What one chose comes, whatever else is due.
    if (wish.rarities.empty() && !wish.is_chosen && !m_PickupPending && !m_EndsWithAgent &&
        history.since_rare >= Params::Gacha()->GachaBoxRarityLimit)
        wish.rarities = {kRare};
    // A box that brings nobody neither keeps the promise nor brings it nearer.
    wish.needs_new_agent = m_PromisesAgent && m_HasAgents && wish.is_last && history.since_agent >= 21 &&
                           history.since_agent < GachaHistory::kFinished;
    const bool excludes_pickups = m_PickupUsed && !m_PickupPending;
    // Raised once for each lot, outside the loop, so that items turned down do not bring the prize
    // nearer.
    if (m_HasStock) ++m_Stock;

    int item = 0;
    bool gives_up = false;
    for (int tries = 1;; ++tries) {
        item = Draw(wish, tries);
        if (item < 0) {  // the prize
            item = -item;
            break;
        }
        // The owed pickup is taken before any other test, so neither its rarity nor a promised
        // agent can turn it down.
        if (m_PickupPending && m_Pickups.Contains(item)) {
            m_PickupPending = false;
            break;
        }
        const bool is_hopeless = tries >= kMostTries;
        if (excludes_pickups && m_Pickups.Contains(item) && !is_hopeless) continue;
        // This promise outranks the rarity wish, which is not tested here. If since_agent is 12
        // before a cast of ten, nine lots without a new agent bring it to 21 and the tenth must
        // open one. After 10,000 tries the item at hand is taken, and gives_up closes the promise
        // all the same.
        if (wish.needs_new_agent) {
            if (OpensNewAgent(item)) break;
            if (!(gives_up = is_hopeless)) continue;
            break;
        }
        // From the 10,000th try on anything is taken, with one exception: the last lot after
        // AFTER_FIX_SS goes on until something of at least SSR comes, and takes whatever it has
        // once 20,000 tries are passed.
        if (is_hopeless) {
            gives_up = m_EndsWithAgent && wish.is_last;
            if (!gives_up || RarityOf(item) >= kVeryRare || tries > 2 * kMostTries) break;
            continue;
        }
        if (wish.agent != FIX{} && !CheckFixTypeItem(wish.agent, item)) continue;
        if (!wish.rarities.empty() && std::ranges::count(wish.rarities, RarityOf(item)) == 0) {
            // With these two tickets a miss narrows the wish to one rarity: SSR for a roll of up
            // to 346, which is about 34.6 percent, otherwise SR. Each further miss rolls again, so
            // a legend meets the wish only before the first miss.
            if (m_Terms.ticket_id == kLegendRareTicket || m_Terms.ticket_id == kRareTicket)
                wish.rarities = {Random::Range(1, 1001) <= 346 ? kVeryRare : kRare};
            continue;
        }
        // Tested after the rarity, so the last lot must meet both.
        if (m_EndsWithAgent && wish.is_last && !OpensNewAgent(item)) continue;
        break;
    }

    const int rarity = RarityOf(item);
    // R brings the promised SR nearer and SR or better starts the count afresh. The prize counts
    // here like any other item.
    if (rarity == static_cast<int>(ITEM_RARE::R)) ++history.since_rare;
    if (rarity >= kRare) history.since_rare = 0;
    // kFinished is final: once a new agent has come, or the search for one was given up, the count
    // stays there and the promise does not return.
    if (m_HasAgents && history.since_agent != GachaHistory::kFinished)
        history.since_agent = gives_up || OpensNewAgent(item) ? GachaHistory::kFinished : history.since_agent + 1;
    return item;
}

// ---- What a draw does to the player ---------------------------------------------------------------------------------

namespace {

// An agent comes along with its weapon, dressed for work.
void Welcome(UserGameData& player, AGENT_ID id) {
    player.ObtainAgent(id);
    // The total is set, not raised by one, so it has to be read after the agent was obtained.
    player.m_AcvRecord.SetAgentNum(player.m_AgentUnlockData.GetUnlockNum());
}

// Puts one item where its sort belongs and notes in drawn what was new about it. Take and
// ExchangeGachaPoints both go through here.
void TakeItem(UserGameData& player, int item, GachaDrawn& drawn) {
    UserInventoryData& bag = player.m_Inventory;
    bool is_fresh = false;
    if (ItemDef::IsArms(item)) {
        bag._arms->AddItem(item, 1, false);
        // _is_new tells of the latest AddItem, so it must be read before anything else is added.
        is_fresh = bag._arms->_is_new;
        if (const item_master_tblRow* info = ItemDef::GetItem(item)) {
            const ARMS_KIND kind = ArmsDef::GetArmsTypeNameKind(info->_type);
            if (const personal_master_tblRow* personal = ArmsDef::GetArmsPersonal(kind, item))
                if (personal->_agent_id_1 > 0 && personal->_agent_id_1 < player.m_AgentUnlockData._agents.Count()) {
                    int& is_known = player.m_AgentUnlockData.GetParam(AGENT_ID{personal->_agent_id_1})
                                        ->_is_personal_arms_unlocked[static_cast<std::size_t>(kind)];
                    // Sets the mark and reads the old one in one go, so a personal weapon is
                    // reported just the first time.
                    if (!std::exchange(is_known, 1)) drawn.personal.push_back(item);
                }
        }
        const AGENT_ID agent = AgentDef::GetOpenedAgent(item);
        // The lock is looked at before Welcome opens it; a second weapon of the same agent in one
        // draw does not report the agent again.
        if (agent != AGENT_ID{} && player.m_AgentUnlockData.GetParam(agent)->IsLock()) {
            drawn.agents.push_back(agent);
            Welcome(player, agent);
        }
    } else if (ItemDef::IsCampCat(item)) {
        // Here the count itself tells what is new, so it is read before the item is added.
        is_fresh = bag._camp_cat->GetCount(item) == 0;
        bag._camp_cat->AddItem(item);
    } else {
        bag._material->AddItem(item, 1);
        is_fresh = bag._material->_is_new;
    }
    drawn.items.push_back(item);
    // Repeated items all stay in items, but fresh names an item once.
    if (is_fresh && !drawn.fresh.Contains(item)) drawn.fresh.push_back(item);
}

void TellOfAgents(const GachaDrawn& drawn) {
    for (const AGENT_ID agent : drawn.agents)
        EventCounter::Get().AnalyticsLogEvent(EventCounter::AnalyticsCustomEvent_UnlockAgent,
                                              {{"character", AgentDef::GetName(agent)}});
}

// The counters that achievements look at, and the notice of it all.
void CountBox(UserGameData& player, const GachaBoxParam& box, int count) {
    if (box._arms_kind == ARMS_KIND::GUN) player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_BOX_GUN, count);
    if (box._arms_kind == ARMS_KIND::ARMOR) player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_BOX_ARMOR, count);
    if (box._arms_kind == ARMS_KIND::TANK) player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_BOX_TANK, count);
    player.UpdateUnlockedArmsNum();
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
}

// Whoever began before that day was promised nothing.
bool PromisesAgent() {
    static const DateTime kSince = *DateTime::Parse("2019-07-12 12:00:00");
    const Ptr<EntityCustomer> customer = Sys::DataStore()->m_Customer;
    // Without a customer, or with a date that can't be read, the promise holds. Someone created at
    // exactly that moment has none.
    if (!customer) return true;
    const std::optional<DateTime> created = DateTime::Parse(customer->created);
    return !created || *created > kSince;
}

}  // namespace

// Gems are asked for by the daily draw, at a fixed price, and by Kind::Gem, at the box's; the
// other kinds cost none. A negative price of a box counts as 0.
int GachaDraw::Price() const {
    if (kind == Kind::Daily) return kDailyPrice;
    return kind == Kind::Gem ? std::max(box->_price, 0) : 0;
}
bool GachaDraw::TakesPaid() const { return is_pay || kind == Kind::Daily || (box && box->_is_pay_gem); }
int GachaDraw::Held(const UserGameData& player) const {
    if (kind == Kind::Ticket) return TicketsOf(player, ticket_id);
    return TakesPaid() ? player.m_GemData.GetPayAmount() : player.m_GemData.GetAmount();
}
// How often the box is opened, which is not the number of items: three tickets worth one use each,
// on a box of ten lots, are 3 uses and 30 items.
int GachaDraw::Uses() const {
    if (kind == Kind::Ticket) return box->GetTicketLotCount(ticket_id) * tickets;
    return kind == Kind::Free ? std::max(units, 1) : 1;
}
int GachaDraw::ItemCount() const { return Uses() * box->_lot_count; }

Refusal GachaDraw::Check(const UserGameData& player) const {
    // Must come first, since the tests below read the box. A most of 0 sets no limit.
    if (!box) return "このガチャは終了しました";
    if (campaign && !campaign->IsValidDate()) return "期間限定ガチャは終了しました";
    if (most > 0 && Sys::DataStore()->GetGachaCount(box->_gacha_id) >= most) return "このガチャは、もう引けません";
    if (kind == Kind::Ticket) {
        if (!box->CheckValidTicket(ticket_id) || tickets < 1) return "このチケットは使えません";
        if (Held(player) < box->GetTicketUseCount(ticket_id) * tickets) return kNoTickets;
    } else if (Held(player) < Price()) {
        return TakesPaid() ? "有償ジェムが不足しています" : "ジェムが不足しています";
    }
    // A cat box needs no room among the arms. For the others all items are counted, whatever they
    // turn out to be.
    if (box->_gacha_type != GACHA_TYPE::PICKUP_GACHA_CAMP_CAT && !player.m_Inventory._arms->CheckOver(ItemCount()))
        return kNoRoom;
    return {};
}

// All the chance is in here. The lots hold the items and the counts as they stand afterwards, so
// that Take can book them without drawing.
GachaLots GachaDraw::Cast(const UserGameData& player) const {
    const int ticket = kind == Kind::Ticket ? ticket_id : 0;
    GachaLottery::Terms terms{Uses(), TicketFixType(ticket), ticket, select_char};
    if (campaign) terms.stock = NimbrelDef::GetGachaPointAmount(*campaign);
    // The player stays unchanged during the cast, so agents drawn so far are remembered here.
    // Without this, a second weapon of the same agent could pass as a new one.
    std::set<AGENT_ID> come;  // with what was drawn already
    const auto is_locked = [&](AGENT_ID agent) {
        return !come.contains(agent) && player.m_AgentUnlockData.GetParam(agent)->IsLock();
    };
    GachaLottery lottery(*box, campaign.get(), terms, is_locked, PromisesAgent());
    GachaLots lots;
    lots.since_rare = player.m_HistoryData.m_GachaBoxRarityCount;
    lots.since_agent = player.m_HistoryData.m_GachaFirstCount;
    for (int lot = 0; lot < lottery.Lots(); ++lot)
        if (const int item = lottery.Next({lots.since_rare, lots.since_agent})) {
            lots.items.push_back(item);
            come.insert(AgentDef::GetOpenedAgent(item));
        }
    lots.stock = lottery.Stock();
    lots.prizes = lottery.Prizes();
    return lots;
}

// Everything that changes for the player, and nothing else.
GachaDrawn GachaDraw::Take(UserGameData& player, const GachaLots& lots) const {
    GachaDrawn drawn;
    if (const int price = Price(); price > 0) {
        // What the player had is noted before it is taken away; the tickets below follow the same
        // order.
        drawn.before_gem = player.m_GemData.GetAmount();
        drawn.use_gem = price;
        player.SubGem(price, TakesPaid());
    }
    if (kind == Kind::Ticket) {
        drawn.before_ticket = Held(player);
        player.m_Inventory._material->RemoveItem(ticket_id, box->GetTicketUseCount(ticket_id) * tickets,
                                                 StorageOf(ticket_id));
    }
    if (lots.stock) drawn.before_stock = NimbrelDef::GetGachaPointAmount(*campaign);
    for (const int item : lots.items) TakeItem(player, item, drawn);
    // These are the final counts, not additions, so the lots must have been cast from the player
    // as he is now.
    player.m_HistoryData.m_GachaBoxRarityCount = lots.since_rare;
    player.m_HistoryData.m_GachaFirstCount = lots.since_agent;
    drawn.after_stock = lots.stock;
    drawn.prizes = lots.prizes;

    const PickupGachaParam* pickup =
        campaign && campaign->IsPickupGacha() ? NimbrelDef::GetPickupGacha(campaign->num) : nullptr;
    // A fair without stock mode that has a limit works with points, and its draws bring no gold
    // pieces.
    const bool gives_points = pickup && !pickup->_stock_mode && pickup->_set_limited >= 1;
    if (box->_get_gold_piece > 0 && !gives_points) {
        // Paid for each use, not for each item: 2 uses at 5 pieces bring 10, even from a box of
        // ten lots.
        drawn.gold_pieces = Uses() * box->_get_gold_piece;
        player.m_Inventory._material->AddItem(kGoldPiece, drawn.gold_pieces);
    }
    for (const ItemIdCount& bonus : box->_incentives) {
        drawn.incentives.push_back(
            {INCENTIVE_KIND::ITEM, bonus.item_id, bonus.count, box->_name + "を引いて獲得", 0, 0});
        player.m_MailBoxData._receive->AddItem(drawn.incentives.back());
    }
    return drawn;
}

GachaDrawn GachaDraw::Foretell(const UserGameData& player, const GachaLots& lots) const {
    // Much of the player hangs on pointers, such as the arms and materials, which a plain copy
    // could share; Take would then change the real player.
    UserGameData as_if = DeepCopy(player);
    return Take(as_if, lots);
}

GachaDrawn GachaDraw::Do(UserGameData& player) const {
    // Lots kept from earlier are booked as they are, so the player gets what Foretell showed for
    // them. The logging stands outside Take so that foretelling reports nothing.
    GachaDrawn drawn = Take(player, kept ? *kept : Cast(player));
    EventCounter& events = EventCounter::Get();
    if (kind == Kind::Ticket)
        events.AnalyticsLogEvent(EventCounter::AnalyticsCustomEvent_SpendItem,
                                 {{"item_name", "ガチャ"},
                                  {"item_id", std::to_string(ticket_id)},
                                  {"value", std::to_string(box->GetTicketUseCount(ticket_id) * tickets)}});
    if (drawn.gold_pieces > 0) events.AnalyticsGetItemEvent("ガチャ", kGoldPiece, drawn.gold_pieces);
    TellOfAgents(drawn);
    // Reward boxes do not count towards the box achievements, but the update still has to run.
    CountBox(player, *box, kind == Kind::Reward ? 0 : ItemCount());
    // Cast puts fixed items first and a promised agent last; shuffling undoes that order. It
    // changes only the list to be shown, as everything is booked by now.
    drawn.items = UniUtil::Shuffle(std::move(drawn.items));
    return drawn;
}

Refusal ExchangeGachaPoints::Check(const UserGameData& player) const {
    const PickupGachaParam* pickup = campaign ? NimbrelDef::GetPickupGacha(campaign->num) : nullptr;
    // This also turns down a missing campaign, which the next test relies on.
    if (!pickup || !pickup->_pickup_agents.Contains(AgentDef::GetOpenedAgent(item)))
        return "この武具とは交換できません";
    if (NimbrelDef::GetGachaPointAmount(*campaign) < pickup->_set_limited) return "キャラptが不足しています";
    if (!player.m_Inventory._arms->CheckOver(1)) return kNoRoom;
    return {};
}
GachaDrawn ExchangeGachaPoints::Do(UserGameData& player) const {
    GachaDrawn drawn;
    TakeItem(player, item, drawn);
    // No box was opened, so CountBox is left out and the number of unlocked arms is updated
    // directly.
    player.UpdateUnlockedArmsNum();
    TellOfAgents(drawn);
    return drawn;
}

Refusal BuyCatTickets::Check(const UserGameData& player) const {
    // Also keeps out negative counts, with which Do would subtract a negative price.
    if (count < 1) return "チケットは足りています";
    if (player.m_GemData.GetAmount() < count * kPrice) return "所持ジェムが不足しています";
    return {};
}
void BuyCatTickets::Do(UserGameData& player) const {
    player.SubGem(count * kPrice, false);
    player.m_Inventory._material->AddItem(kTicket, count);
}

Refusal ChangeOldGachaPoints::Check(const UserGameData& player) const {
    const auto is_old = [](const auto& entry) { return entry.second->invalidated; };
    if (std::ranges::any_of(Sys::DataStore()->m_GachaPoint, is_old)) return {};
    // Codes left from the last time let Do run once more, even with no old points.
    if (!player.m_HistoryData.m_Deals->points.empty()) return {};  // nobody has cleared away after the last time
    return "交換できるキャラptはありません";
}
int ChangeOldGachaPoints::Do(UserGameData& player) const {
    int points = 0;
    List<std::string> over;
    for (const auto& [code, entry] : Sys::DataStore()->m_GachaPoint)
        if (entry->invalidated) {
            // A negative balance counts as 0: 30 and -5 make 30.
            points += std::max(entry->point, 0);
            over.push_back(code);
        }
    // Removed in a second pass, because removing inside the loop would disturb the map being
    // walked.
    for (const std::string& code : over) Sys::DataStore()->m_GachaPoint.Remove(code);
    if (points > 0) player.m_Inventory._material->AddItem(kGoldPiece, points);
    // Replaces the former list. If nothing was old, it becomes empty, and Check then refuses the
    // next call.
    player.m_HistoryData.m_Deals->points = over;
    return points;
}

// ---- The first one --------------------------------------------------------------------------------------------------

Refusal FirstGachaDraw::Check(const UserGameData& player) const {
    // Owning no gun is the sign that the first draw is still to come.
    if (player.m_Inventory._arms->GetItems(ARMS_KIND::GUN).empty()) return {};
    return "はじめてのガチャは、もう引いています";
}
GachaDrawn FirstGachaDraw::Do(UserGameData& player) const {
    GachaDrawn drawn;
    player.ObtainFirstGun();
    // Read straight after ObtainFirstGun, while the last of the arms is still that gun.
    drawn.items = drawn.fresh = {player.m_Inventory._arms->GetLast()->_item_id};
    if (const GachaBoxParam* box = NimbrelDef::GetGacha(1)) CountBox(player, *box, 1);
    return drawn;
}

}  // namespace zel
