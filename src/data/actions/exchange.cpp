/*
 * Runs the exchange stands: which currencies and filters a campaign has, how its goods are listed,
 * how many can be taken at once, and what an exchange does to the player's data. The campaign's
 * kind and code choose currencies and filters; limits and holdings then decide the state of each
 * entry, by which the list is also ordered. Exchange::Take removes the currency first and then
 * hands the goods over or counts them as mail, without looking at limits or state again. The step
 * functions turn progress in an event into a number, so that a rise can be announced as new goods.
 */
#include "data/actions/exchange.h"

#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_gacha.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

FIELDS(Exchange, currency, storage, times, goods)

namespace ItemDef {

namespace {
// Walks the whole item table. The 0 for an unknown serial is what Currencies later throws out.
int FindSerial(const std::string& serial) {
    for (const auto& [id, item] : Sys::DataStore()->m_ItemMaster)
        if (item._serial == serial) return id;
    return 0;
}
}  // namespace

int GetExchangeItem(std::string_view campaign_code) {
    constexpr std::pair<std::string_view, int> kItems[] = {
        {"exchange_gold_piece", 7300}, {"exchange_select_agent", 7301}, {"exchange_select_agent_newcomer", 7302},
        {"exchange_rare_stone", 7400}, {"exchange_team_point", 7303},   {"pop_vote", 7500}};
    for (const auto& [code, item] : kItems)
        if (code == campaign_code) return item;
    return 0;
}
int GetGuerrillaExchangeItem(int event_id, int no) {
    // Event 9001 still has items of its own, "ev9001_02" for number 2, while 9002 uses
    // "ev_guerrilla_02".
    constexpr int kLastOwn = 9001;  // later events share theirs
    return FindSerial(event_id > kLastOwn ? fmt::format("ev_guerrilla_{:02}", no)
                                          : fmt::format("ev{}_{:02}", event_id, no));
}
// Spelt "cristal" here although the campaign code says "crystal"; the text must equal the item's
// serial.
int GetCrystalExchangeItem(int no) { return FindSerial(fmt::format("cristal_{:02}", no)); }

}  // namespace ItemDef

namespace {

using enum CAMPAIGN_KIND;
using Goods = EntityExchangeGoods;

INCENTIVE_KIND KindOf(const Goods& goods) { return static_cast<INCENTIVE_KIND>(goods.kind); }
// Null for goods of other kinds, whose `data` is no item id, so the filters below must test it.
const item_master_tblRow* ItemOf(const Goods& goods) {
    return KindOf(goods) == INCENTIVE_KIND::ITEM ? ItemDef::GetItem(goods.data) : nullptr;
}
bool IsMaterial(const Goods& goods) {
    return ItemOf(goods) && !ItemDef::IsArms(goods.data) && !ItemDef::IsCampCat(goods.data);
}
// The type is a template argument and not a parameter, so that each instance takes the goods
// alone, as the filter tables need.
template <ARMS_TYPE type>
bool IsGear(const Goods& goods) {
    const item_master_tblRow* item = ItemOf(goods);
    return item && ArmsDef::GetArmsTypeNameType(item->_type) == type;
}
template <ITEM_RARE rarity>
bool IsRareGear(const Goods& goods) {
    const item_master_tblRow* item = ItemOf(goods);
    // Whatever is no material counts, and so a camp cat of this rarity passes too.
    return item && !IsMaterial(goods) && static_cast<ITEM_RARE>(item->_rare) == rarity;
}
bool IsGamal(const Goods& goods) {  // a gun of the special series
    const item_master_tblRow* item = ItemOf(goods);
    return item && ArmsDef::GetArmsTypeNameKind(item->_type) == ARMS_KIND::GUN && ArmsDef::GetArmsTypeSp(item->_type);
}
bool IsAnything(const Goods&) { return true; }

// The position in a table is what `Order::kind` selects in Listed, so moving a row changes what a
// choice shows.
constexpr GoodsFilter kUsual[] = {
    {"全て", IsAnything},
    {"キャラクター", [](const Goods& goods) { return KindOf(goods) == INCENTIVE_KIND::AGENT; }},
    {"アクセサリー", IsGear<ARMS_TYPE::ACCS>},
    {"アイテム", IsMaterial},
    {"武具", IsGear<ARMS_TYPE::ARMS>}};
constexpr GoodsFilter kCrystals[] = {{"全て", IsAnything},
                                     {"SR武具", IsRareGear<ITEM_RARE::SR>},
                                     {"アイテム", IsMaterial},
                                     {"SSR武具", IsRareGear<ITEM_RARE::SSR>}};
// The last filter leaves out the guns of the special series, as they have one of their own. The SR
// filter makes no such exception.
constexpr GoodsFilter kCrystalsAndGamals[] = {
    {"全て", IsAnything},
    {"SR武具", IsRareGear<ITEM_RARE::SR>},
    {"ガマル", IsGamal},
    {"アイテム", IsMaterial},
    {"SSR武具", [](const Goods& goods) { return IsRareGear<ITEM_RARE::SSR>(goods) && !IsGamal(goods); }}};

bool IsHere(const UserGameData& player, int agent) {
    // The number comes straight from the goods, so it is held against the bounds of the list
    // before GetParam is asked.
    return agent > 0 && agent < player.m_AgentUnlockData._agents.Count() &&
           !player.m_AgentUnlockData.GetParam(AGENT_ID{agent})->IsLock();
}

}  // namespace

std::span<const GoodsFilter> ExchangeStand::Filters() const {
    if (campaign->kind == GUERRILLA_EXCHANGE || campaign->code == "pop_vote") return {};
    // Has to stand before the plain test for the same code, which would otherwise answer for these
    // stands too.
    if (campaign->code == "exchange_crystal" &&
        std::ranges::any_of(goods, [](const Ptr<Goods>& each) { return IsGamal(*each); }))
        return kCrystalsAndGamals;
    if (campaign->code == "exchange_crystal") return kCrystals;
    return kUsual;
}

List<int> ExchangeStand::Currencies() const {
    // No currency items means that the stand is paid from `points`.
    if (campaign->kind == FRIEND_COIN_EXCHANGE || campaign->kind == EVENT_POINT_EXCHANGE) return {};
    List<int> items;
    if (campaign->kind == GUERRILLA_EXCHANGE)
        for (const int no : {1, 2, 3}) items.push_back(ItemDef::GetGuerrillaExchangeItem(campaign->num, no));
    else if (campaign->code == "exchange_crystal")
        for (const int no : {1, 2, 3}) items.push_back(ItemDef::GetCrystalExchangeItem(no));
    else
        items.push_back(ItemDef::GetExchangeItem(campaign->code));
    // Drops lookups that found nothing: an event with only two of its three items gets two
    // currencies.
    std::erase(items, 0);
    return items;
}
int ExchangeStand::CurrencyOf(const Goods& each) const {
    const List<int> items = Currencies();
    // A single currency holds for all goods, whatever they name themselves. With several, each
    // entry names its own, and 0 stands for points.
    return items.Count() == 1 ? items[0] : items.empty() ? 0 : each.use_item_id;
}
int ExchangeStand::Held(const UserGameData& player, int currency) const {
    // An item id missing from the table counts as none held, and must not fall through to the
    // points.
    if (currency > 0 && !ItemDef::GetItem(currency)) return 0;
    return currency > 0 ? player.m_Inventory._material->GetAmount(currency, campaign->num) : points;
}

ExchangeStand::State ExchangeStand::StateOf(const UserGameData& player, const Goods& each) const {
    // Where nobody counts, none is no limit.
    const bool has_limits =
        campaign->kind != GUERRILLA_EXCHANGE && campaign->code != "exchange_crystal" && campaign->code != "pop_vote";
    // The order of the tests decides: an entry with limit 3 and 3 exchanged is Taken even if it is
    // also too dear. A limit of kNoLimit or more is not used up.
    if (each.limit > 0 && each.limit < kNoLimit && each.exchanged >= each.limit) return State::Taken;
    // A limit of 0 refuses on a usual stand, but says nothing on those without limits. An agent
    // who is already here is refused on either.
    if ((has_limits && each.limit < 1) || (KindOf(each) == INCENTIVE_KIND::AGENT && IsHere(player, each.data)))
        return State::Refused;
    return Held(player, each) < each.point ? State::Dear : State::Open;
}
int ExchangeStand::Most(const UserGameData& player, const Goods& each) const {
    const INCENTIVE_KIND kind = KindOf(each);
    // An agent, a novel or an upgrade of gear is taken one at a time.
    if (kind == INCENTIVE_KIND::AGENT || kind == INCENTIVE_KIND::NOVEL || each.acc_up > 0) return 1;
    const int left = each.limit >= kNoLimit ? kNoLimit : each.limit - each.exchanged;
    // With limit 10, 4 exchanged, price 30 and 100 held, 6 are left and 3 can be paid, so 3. With
    // 20 held the division gives 0, which is raised to 1; whether that one can be paid is for
    // StateOf to say. Free goods are bound by the limit alone, which also avoids dividing by 0.
    return std::max(each.point > 0 ? std::min(left, Held(player, each) / each.point) : left, 1);
}

List<Ptr<EntityExchangeGoods>> ExchangeStand::Listed(const UserGameData& player, const Order& order) const {
    List<Ptr<EntityExchangeGoods>> listed;
    const std::span<const GoodsFilter> filters = Filters();
    // What is an agent's may be filed under another one, who has it, too.
    const auto is_theirs = [&](const Ptr<Goods>& each) {
        // Two entries for item 40, filed under agents 2 and 5, both show when agent 5 is asked
        // for, since one of them is filed there.
        return std::ranges::any_of(
            goods, [&](const Ptr<Goods>& other) { return other->data == each->data && other->sort == order.agent; });
    };
    for (const Ptr<EntityExchangeGoods>& each : goods) {
        // Agents missing from the agent table are left out whatever the filter.
        const bool is_nobody = KindOf(*each) == INCENTIVE_KIND::AGENT && !AgentDef::FindAgent(AGENT_ID{each->data});
        // An empty set of filters lets everything pass and must be tested first; otherwise
        // `order.kind` has to be a valid position in it.
        const bool passes = filters.empty() || filters[static_cast<std::size_t>(order.kind)].passes(*each);
        if (!is_nobody && passes && (order.agent == 0 || is_theirs(each))) listed.push_back(each);
    }
    const auto place = [&](const Ptr<EntityExchangeGoods>& each) {
        const State state = StateOf(player, *each);
        // Turns the order within a group around, but not the groups: refused goods stay behind
        // open and dear ones, and taken ones come last. The id runs against the direction, so when
        // ascending, of two entries with equal `sort` the id 12 comes before 10.
        const int turn = order.ascends ? 1 : -1;
        return std::tuple(state == State::Taken     ? 2
                          : state == State::Refused ? 1
                                                    : 0,
                          turn * each->sort, -turn * each->goods_id);
    };
    std::ranges::stable_sort(listed, {}, place);
    return listed;
}

// ---------------------------------------------------------------------------------------------------------------------

int GoodsStepOf(UserGameData& player, int event_id, bool is_latter) {
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(event_id);
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(event_id);
    const bool is_hard = event && (event->_is_progress_to_hard || event->_is_progress_to_very_hard);
    // Each sort of event counts with one kind of tower only, and others have no steps.
    if (kind != (is_hard ? EX_TOWER_KIND::POINT : EX_TOWER_KIND::BIG_BOSS)) return 0;
    const List<Ptr<QuestAreaData>> areas = EventDef::GetAreas(event_id);
    // Only hard events have a second area for the latter half.
    const std::size_t area = is_hard && is_latter ? 1 : 0;
    UserQuestUnlockData& progress = player.m_QuestUnlockData;
    // The area must exist and have progress before GetUnlockParam is asked for it.
    if (area >= areas.size() || !progress.HasUnlockParam(areas[area]->m_AreaId)) return 0;
    const QuestUnlockParam& reached = progress.GetUnlockParam(areas[area]->m_AreaId);
    // 0 is not cleared and 1 cleared; 2, for the EX clear, is reached in hard events only.
    return is_hard && reached.IsAreaClearEx() ? 2 : reached.IsAreaClear() ? 1 : 0;
}
int GoodsStepsOf(UserGameData& player, int event_id) {
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(event_id);
    const bool has_halves = event && event->_is_half_session && event->_is_half_exchange;
    const Ptr<EntityEventQuest> running = has_halves ? QuestDef::GetEventQuest(event_id) : nullptr;
    // The latter half counts only while it is valid. With 2 steps in the first half and 1 in the
    // latter the sum is 3.
    return GoodsStepOf(player, event_id, false) +
           (running && running->IsValidHalf() ? GoodsStepOf(player, event_id, true) : 0);
}
std::string WithNewGoods(std::string opened, UserGameData& player, int event_id, int steps) {
    // `steps` is the sum from before. If it was 1 and is now 2, the line is added, on a line of
    // its own when `opened` already has text.
    if (GoodsStepsOf(player, event_id) <= steps) return opened;
    return opened + (opened.empty() ? "" : "\n") + "交換ラインナップが追加されました";
}

// Of arms the count is their level.
QuestIncentiveData GainOf(const Goods& goods, int times) {
    QuestIncentiveData gain{KindOf(goods), goods.data, goods.count, goods.title, 0, 0};
    const bool is_gear = IsArmsReward(gain);
    // Must come before the count is overwritten. Gear with count 20 taken 3 times is 3 pieces of
    // level 20, while a material with count 20 becomes 60. A count of 0 gives level 1.
    if (is_gear) gain.m_ItemLv = std::max(gain.m_Count, 1);
    gain.m_Count = is_gear ? times : gain.m_Count * times;
    if (gain.m_Kind == INCENTIVE_KIND::GOLD || gain.m_Kind == INCENTIVE_KIND::GEM) gain.m_Data = 0;  // a gift
    return gain;
}
std::string NameOf(const Goods& goods) {
    // A title of the goods' own goes before the name in the tables.
    if (!goods.title.empty()) return goods.title;
    if (KindOf(goods) == INCENTIVE_KIND::AGENT) return AgentDef::GetName(AGENT_ID{goods.data});
    const item_master_tblRow* item = ItemOf(goods);
    return item ? item->_name : "";
}
bool GoesToMail(const Goods& goods) {
    const INCENTIVE_KIND kind = KindOf(goods);
    // Agents, novels and upgrades are handed over directly, items only if they are marked for the
    // inventory. The rest, gold for instance, goes to the mail.
    return kind != INCENTIVE_KIND::AGENT && kind != INCENTIVE_KIND::NOVEL && goods.acc_up < 1 &&
           (kind != INCENTIVE_KIND::ITEM || goods.to_inventory < 1);
}

Received Exchange::Take(UserGameData& player, const std::string&) const {
    constexpr const char* kPlace = "交換所";
    MaterialInventoryList& bag = *player.m_Inventory._material;
    if (currency > 0)
        bag.RemoveItem(currency, std::min(times * goods.point, bag.GetAmount(currency, storage)), storage);
    Received received;
    const QuestIncentiveData gain = GainOf(goods, times);
    if (GoesToMail(goods)) {
        received.rewards.push_back(gain);
        // Counts one mail however many times were exchanged. The reward is only reported here and
        // not put into the inventory.
        player.m_MailBoxData.AddDistributeCount(1);
        return received;
    }
    if (goods.acc_up > 0) {
        const List<Ptr<ArmsInventory>> lesser = player.m_Inventory._arms->GetItems(goods.acc_up);
        // Without the lesser piece there is nothing to change, and the goods are received like any
        // others below.
        if (!lesser.empty()) {
            player.m_Inventory._arms->ChangeItem(lesser[0], goods.data);
            received.rewards.push_back(gain);
            return received;
        }
    }
    ReceiveOrMail(player, gain, kPlace, received, storage);
    // Gear can bring an agent along; an empty id means that it opens none.
    const AGENT_ID agent = IsArmsReward(gain) ? AgentDef::GetOpenedAgent(goods.data) : AGENT_ID{};
    if (agent != AGENT_ID{} && !IsHere(player, static_cast<int>(agent))) {
        // A result of its own takes what Receive reports, so that the agent appears in
        // `received.agents` and not among the rewards as well.
        Received along;
        Receive(player, {INCENTIVE_KIND::AGENT, static_cast<int>(agent), 1, "", 0, 0}, kPlace, along);
        received.agents.push_back(agent);
    }
    player.UpdateUnlockedArmsNum();
    return received;
}

}  // namespace zel
