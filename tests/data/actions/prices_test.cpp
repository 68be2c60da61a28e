// What each action takes and gives, what else it changes in the player's record, and what it says to whoever has one
// too few: a table of all prices, kept as text.
#include <fmt/format.h>

#include "../../accepted.h"
#include "../../changed_fields.h"
#include "../player/counters.h"
#include "../player/store_test.h"
#include "data/actions/agents.h"
#include "data/actions/arms.h"
#include "data/actions/cats.h"
#include "data/actions/employ.h"
#include "data/actions/exchange.h"
#include "data/actions/gacha.h"
#include "data/actions/mail.h"
#include "data/actions/quests.h"
#include "data/actions/raids.h"
#include "data/actions/room.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/object/random.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"

namespace zel {
namespace {

constexpr AGENT_ID kAnn{1};
// The first run of a deed must never fail for want of material, so that its whole price can be
// read off.
constexpr int kPlenty = 9000;

// As the exchange's window does once the server has agreed.
struct BuyTea {
    static constexpr int kTimes = 4;
    ExchangeStand stand;
    EntityExchangeGoods tea;
    Refusal Check(const UserGameData& player) const {
        // Five pieces a time make 20 for four times. With 19, Most falls to 3 and the deed is
        // refused, which is the answer Tell looks for with one too few.
        return stand.Most(player, tea) < kTimes ? Refusal("回数が多すぎます") : Refusal();
    }
    void Do(UserGameData& player) const { Exchange{stand.CurrencyOf(tea), 0, kTimes, tea}.Take(player, ""); }
};

// Tell carries out one deed on a fresh player and works out its price from the difference; it then
// repeats the deed with exactly that price and with one less of each thing. Lines and changed
// fields gather in the members below, and Table turns them into text once all deeds are told.
class PricesTest : public StoreTest {
  protected:
    using Purse = std::map<std::string, int>;

    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        // Arms and cats are left out because they are held as single pieces, not as amounts; ids
        // without an item are skipped.
        for (int id = 1001; id < 8000; ++id)
            if (ItemDef::GetItem(id) && !ItemDef::IsArms(id) && !ItemDef::IsCampCat(id)) m_Materials.push_back(id);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    static AgentUnlockParam& Ann() { return *User().m_AgentUnlockData.GetParam(kAnn); }
    // What comes back is the piece's own index in the inventory, not its item id. Actions name a
    // piece by this index, as two pieces can share an item id.
    static int AddArms(int item) {
        User().m_Inventory._arms->AddItem(item, 1, false);
        return User().m_Inventory._arms->GetLast()->_idx;
    }
    static int AddCat(int item) {
        User().m_Inventory._camp_cat->AddItem(item);
        return User().m_Inventory._camp_cat->_list.back()->_idx;
    }

    // Everything countable goes into one map from name to amount, so that two states can be
    // compared thing by thing. Materials go in under their item's name, and Leave looks them up by
    // the same name.
    static Purse Held() {
        Purse purse{{"gold", User().m_GoldData.GetAmount()},
                    {"gems", User().m_GemData.GetAmount()},
                    {"AP", User().GetAp()},
                    {"BP", User().GetBp()},
                    {"arms", User().m_Inventory._arms->Count()},
                    {"cats", User().m_Inventory._camp_cat->GetCount()}};
        for (const auto& item : User().m_Inventory._material->_list)
            purse[ItemDef::GetItem(item->_item_id)->_name] = item->_amount;
        return purse;
    }
    // Takes away all that can be paid with but so much of it.
    static void Leave(const Purse& purse) {
        // Whatever the purse doesn't name counts as 0, so a material that is no part of the price
        // is taken away entirely.
        const auto left = [&](const std::string& what) {
            const auto found = purse.find(what);
            return found == purse.end() ? 0 : found->second;
        };
        User().SubGold(User().m_GoldData.GetAmount() - left("gold"), false);
        User().SubGem(User().m_GemData.GetAmount() - left("gems"), false);
        // AP and BP are touched only if the price names them; otherwise they stay as the deed's
        // preparation left them. Arms and cats are never taken away here.
        if (purse.contains("AP")) User().SubAp(User().GetAp() - left("AP"));
        if (purse.contains("BP")) User().SubBp(User().GetBp() - left("BP"));
        // The list is a copy, but its entries are the same records the inventory holds, so the new
        // amounts reach the player.
        for (const auto& item : List<Ptr<ItemInventoryBase>>(User().m_Inventory._material->_list))
            item->_amount = left(ItemDef::GetItem(item->_item_id)->_name);
    }

    // `ready` brings the player to where the deed can be done, the same each time.
    using Deed = std::function<Refusal()>;
    // A deed runs once with plenty, once with exactly its price, and once more for each thing in
    // the price with one less of it. Each run starts from a new player, so none sees what another
    // changed.
    void Tell(const std::string& what, const std::function<Deed()>& ready) {
        const auto prepare = [&](const Purse* purse) {
            // The same seed before each run makes draws fall alike, so the runs can be compared
            // and the kept table stays the same.
            Random::Seed(1);
            store->InitUserGameDataSetting();
            User().ObtainAgent(kAnn);
            User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
            User().AddGold(100'000'000, false);
            User().AddGem(100'000, true);
            for (const int id : m_Materials) {
                User().m_Inventory._material->_list.push_back(Make<ItemInventoryBase>(id));
                User().m_Inventory._material->_list.back()->_amount = kPlenty;
            }
            // This has to come after the player is filled up and before Leave, because it may add
            // pieces or use up points that the deed starts from.
            const Deed deed = ready();
            store->UpdateAcvRecordUnlockStepLists();
            store->UpdateAgentUnlock();
            store->UpdateQuestUnlock();
            // Taking things away comes last; anything added after it would blur the exact price.
            // Without a purse the player keeps plenty.
            if (purse) Leave(*purse);
            return deed;
        };
        // The state before is read only after this, so that what the preparation adds or uses up
        // isn't counted as part of the price.
        const Deed first = prepare(nullptr);
        const Purse before = Held(), counted = Counters(User());
        const std::string record = ToJson(User());
        const Refusal why = first();
        FieldNames changed = ChangedFields(record, ToJson(User()));
        // Counters are compared by name beside the fields of the record, and those that moved join
        // the same set.
        for (const auto& [counter, value] : Counters(User()))
            if (value != counted.at(counter)) changed.insert(counter);
        Purse after = Held(), price;
        std::string takes, gives, refused;
        for (const auto& [thing, amount] : before) {
            // From 9000 down to 8998 is a change of -2, which enters the price as 2 and the line
            // as taken. A thing no longer held reads as 0, since the map makes up missing entries.
            const int change = after[thing] - amount;
            if (change < 0) price[thing] = -change;
            if (change != 0) (change < 0 ? takes : gives) += fmt::format(" {} {},", std::abs(change), thing);
        }
        // It can be done with just that, and not with one less of anything.
        if (!why) {
            // The exact price must be enough. If it isn't, the deed asks for something that it
            // doesn't take.
            const Refusal short_of = prepare(&price)();
            EXPECT_FALSE(short_of) << what << ": " << short_of.Why();
        }
        for (const auto& [thing, amount] : price) {
            // Leave doesn't reduce these; the preparation adds just the pieces the deed needs, so
            // there is no run with one less.
            if (thing == "arms" || thing == "cats") continue;
            Purse less = price;
            --less[thing];
            const Refusal short_of = prepare(&less)();
            EXPECT_TRUE(short_of) << what << " with too few " << thing;
            const std::string words = short_of.Why();
            // Several things can be refused in the same words, which are then told only once. A
            // refusal without words still counts as one.
            if (!words.empty() && refused.find(words) == refused.npos) refused += " " + words + ",";
        }
        std::string line = what + ":";
        if (why) line += " refused, " + why.Why();
        // Each text begins with a space and ends with a comma, which is cut off here. A line may
        // read: name: takes 2 A, 1 B; gives 1 C; else words; and parts without content are left
        // out.
        for (const auto& [verb, things] :
             {std::pair(" takes", takes), std::pair(" gives", gives), std::pair(" else", refused)})
            if (!things.empty()) line += verb + things.substr(0, things.size() - 1) + ";";
        // A refusal can run over several lines on the screen, but the table keeps one line for
        // each deed.
        std::ranges::replace(line, '\n', ' ');
        m_Lines.emplace_back(line, why ? FieldNames() : changed);
        // Only deeds that went through are counted, and Table measures m_Changes against this
        // number.
        if (!why) ++m_Deeds;
        for (const std::string& field : changed) ++m_Changes[field];
    }
    // Without what the price and the counters tell already, and what every deed changes.
    std::string Table() {
        static const FieldNames kPrice{"Count", "_amount",         "_created", "_list",           "_values",
                                       "m_AP",  "m_APHealEndTime", "m_BP",     "m_BPHealEndTime", "m_Free",
                                       "m_Gem", "m_Gold",          "m_Pay"};
        std::string table;
        for (auto& [line, changed] : m_Lines) {
            // A field is dropped if its count equals the number of deeds: after three deeds, one
            // that changed three times says nothing about any of them, while one that changed
            // twice stays. The counts are complete only after the last Tell, so Table has to be
            // called after it.
            std::erase_if(changed, [&](const std::string& field) {
                return kPrice.contains(field) || m_Changes[field] == m_Deeds;
            });
            table += line + (changed.empty() ? "" : fmt::format(" changes {};", fmt::join(changed, ", "))) + "\n";
        }
        return table;
    }
    // The action is copied into the deed, because the preparation that built it has returned by
    // the time the deed runs. Only the refusal is passed on; results are read from the player's
    // record.
    template <class Action>
    static Deed Do(const Action& action) {
        return [action] { return Perform(action).refused; };
    }

    List<int> m_Materials;
    std::vector<std::pair<std::string, FieldNames>> m_Lines;
    std::map<std::string, int> m_Changes;
    int m_Deeds = 0;
};

TEST_F(PricesTest, AreWhatTheTableTells) {
    for (const int food : {1001, 1002, 1005, 1009, 1013})
        Tell(fmt::format("train with {}", food), [&] {
            TrainAgent train(kAnn);
            // The same food twice, so the line shows the amount for two.
            train.items = {food, food};
            return Do(train);
        });
    for (int grow = 0; grow <= 5; ++grow)
        Tell(fmt::format("evolve an agent, {}", grow), [&] {
            // Set inside the preparation and not before Tell, since each run begins with a new
            // player and would lose it. The same holds for everything the other deeds set on the
            // player.
            Ann()._grow = grow;
            return Do(EvolveAgent{kAnn});
        });
    for (int aptitude = 0; aptitude <= 10; ++aptitude)
        Tell(fmt::format("raise an aptitude, {}", aptitude), [&] {
            Ann()._friendship_lv = 10;
            Ann()._aptitude = aptitude;
            return Do(RaiseAptitude{kAnn});
        });
    for (const int screw : {1108, 1112, 1116, 1120})
        Tell(fmt::format("turn screw {}", screw), [&] {
            TurnScrews turn(kAnn);
            turn.items = {screw};
            return Do(turn);
        });
    Tell("turn three screws 1108", [&] {
        TurnScrews turn(kAnn);
        turn.items = {1108, 1108, 1108};
        return Do(turn);
    });
    Tell("employ for gold", [] { return Do(EmployAgent{AGENT_ID{11}}); });
    for (const int polish : {1017, 1018, 1021, 1025, 1029})
        Tell(fmt::format("strengthen with {}", polish), [&] {
            // A new piece is added and then looked up by its index, so each polish is tried on
            // arms that were never strengthened.
            StrengthenArms strengthen(*User().m_Inventory._arms->GetItem(AddArms(3201)));
            strengthen.items = {polish};
            return Do(strengthen);
        });
    Tell("strengthen with three 1018", [&] {
        StrengthenArms strengthen(*User().m_Inventory._arms->GetItem(AddArms(3201)));
        strengthen.items = {1018, 1018, 1018};
        return Do(strengthen);
    });
    for (const int arms : {3001, 3101, 3201, 3301, 20011})
        for (int grow = 0; grow <= 4; ++grow)
            Tell(fmt::format("evolve arms {}, {}", arms, grow), [&] {
                const int item = AddArms(arms);
                User().m_Inventory._arms->GetItem(item)->_grow = grow;
                // Arms that evolve with items need no second piece, and 0 stands for none. For the
                // others another piece of the same arms is added to be used up.
                return Do(EvolveArms{
                    item, EvolveArms::TakesItems(*User().m_Inventory._arms->GetItem(item)) ? 0 : AddArms(arms)});
            });
    for (const int arms : {3001, 3101, 3201, 3301, 3501, 20011})
        Tell(fmt::format("take arms {} apart", arms), [&] { return Do(SellArms{{AddArms(arms)}}); });
    Tell("take three arms apart", [&] { return Do(SellArms{{AddArms(3001), AddArms(3201), AddArms(3201)}}); });
    for (const int cat : {4001, 4004, 4011})
        for (int grow = 0; grow <= 4; ++grow)
            Tell(fmt::format("evolve cat {}, {}", cat, grow), [&] {
                const int first = AddCat(cat);
                User().m_Inventory._camp_cat->GetItem(first)->_grow = grow;
                // The second cat is of the same kind and is the one given up; the first one keeps
                // its index and grows.
                return Do(EvolveCat{first, AddCat(cat)});
            });
    Tell("part with a cat", [] { return Do(PartWithCats{{AddCat(4011)}}); });
    Tell("part with three cats", [] { return Do(PartWithCats{{AddCat(4001), AddCat(4011), AddCat(4011)}}); });
    for (const int room : {WidenArmsBox::kMost - 100, WidenArmsBox::kMost, 300, 1450, 1500})
        Tell(fmt::format("widen room for {}", room), [&] {
            // The present size is all that differs between these lines, and kMost is among them.
            User().m_Inventory._arms->_max_count = room;
            return Do(WidenArmsBox{});
        });
    for (const bool is_bp : {false, true})
        for (const int item : {0, RefillPoints::Items(is_bp)[0], RefillPoints::Items(is_bp)[1]})
            Tell(fmt::format("refill {} with {}", is_bp ? "BP" : "AP", item), [&] {
                // Points are emptied first so that the refill shows as a gain. The state before is
                // read after this, so the loss isn't told as a price.
                User().SubAp(User().GetAp());
                User().SubBp(User().GetBp());
                return Do(RefillPoints{.is_bp = is_bp, .item = item});
            });
    for (const int count : {1, 3})
        Tell(count > 1 ? "take three presents" : "take a present", [count] {
            User().m_MailBoxData._distribute_count = count;
            TakeMail take;
            for (int i = 0; i < count; ++i) {
                const auto present = Make<EntityIncentive>();
                present->_id = fmt::format("present {}", i), present->count = 7 + i;
                // Only the second present holds gems. Three presents are thus 7 gold, 8 gems and 9
                // gold, and a single one is 7 gold.
                present->kind = static_cast<int>(i == 1 ? INCENTIVE_KIND::GEM : INCENTIVE_KIND::GOLD);
                take.mails.push_back(present);
            }
            return Do(take);
        });
    Tell("exchange pieces for tea four times", [] {
        BuyTea buy;
        buy.stand.campaign = Make<EntityCampaign>();
        buy.stand.campaign->code = "exchange_gold_piece";
        buy.stand.campaign->kind = CAMPAIGN_KIND::ITEM_EXCHANGE;
        buy.tea.kind = static_cast<int>(INCENTIVE_KIND::ITEM), buy.tea.data = 1005;
        // Four times this comes to 20 pieces paid for 12 tea. kNoLimit leaves the purse as the
        // only bound on how often.
        buy.tea.count = 3, buy.tea.point = 5, buy.tea.limit = kNoLimit, buy.tea.to_inventory = 1;
        return Do(buy);
    });
    Tell("tickets for cats", [] { return Do(BuyCatTickets{2}); });
    // Boxes without a price in gems are passed over. The box is a reference into the shared table,
    // so its address still holds when the deed runs.
    for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs)
        if (box._price > 0) Tell(fmt::format("draw box {}", box._gacha_id), [&] { return Do(GachaDraw{.box = &box}); });
    Tell("draw box 2 for three tickets", [] {
        const GachaBoxParam* box = NimbrelDef::GetGacha(2);
        return Do(GachaDraw{.box = box, .kind = GachaDraw::Kind::Ticket, .ticket_id = 7005, .tickets = 3});
    });
    Tell("draw box 1, and somebody new is due", [] {
        Sys::DataStore()->m_Customer = Make<EntityCustomer>();
        Sys::DataStore()->m_Customer->created = "2026-12-24 12:00:00";
        // At 21 the promise of a new agent falls due, as in the gacha tests, so this line differs
        // from the plain draw of box 1.
        User().m_HistoryData.m_GachaFirstCount = 21;
        return Do(GachaDraw{.box = NimbrelDef::GetGacha(1)});
    });
    for (const StageChoice choice : {StageChoice{1}, StageChoice{5}, StageChoice{5, true}})
        for (const bool is_skip : {false, true})
            Tell(fmt::format("set out for {}{}{}", choice.stage_id, choice.is_ex ? ", extra" : "",
                             is_skip ? ", skipped" : ""),
                 [&] {
                     UserQuestUnlockData& quests = User().m_QuestUnlockData;
                     quests.GetUnlockParam(1).SetUnlock();
                     quests.GetUnlockParam(1)._stage_progress = 10;
                     // Only stage 5 has its three challenges met; stage 1 goes without, so
                     // skipping is tried both ways.
                     quests.SetChallengeClear(5, {true, true, true}, false, false);
                     return Do(SetOut{.choice = choice, .party = {{kAnn}}, .is_skip = is_skip});
                 });
    // The event is put into the store itself, outside any preparation, because it has to be there
    // for all the deeds that follow and not for just one run.
    const auto event = store->m_EventQuest[301] = Make<EntityEventQuest>();
    event->event_id = 301, event->ex_tower_kind = EX_TOWER_KIND::BIG_BOSS;
    event->start_date = *DateTime::Parse("2026/12/21 05:00:00");
    event->end_date = *DateTime::Parse("2026/12/28 04:59:59");
    const List<Ptr<QuestAreaData>> hunts = QuestDef::GetExTowerDataList(301);
    // These are the ends of the whole series: the first stage of the first hunt and the last stage
    // of the last one.
    const int first = hunts.front()->GetStageIds().front(), last = hunts.back()->GetStageIds().back();
    Tell("skip a great shadow", [&] {
        // A stage id holds its area in front and its number in the last two digits: 3020103 is
        // number 3 in area 30201.
        QuestUnlockParam& area = User().m_QuestUnlockData.GetUnlockParam(first / 100);
        area.SetUnlock();
        area._stage_progress = first % 100;
        User().m_QuestUnlockData.SetChallengeClear(first, {true, true, true}, false, false);
        return Do(SetOut{.choice = {first}, .party = {{kAnn}}, .is_skip = true});
    });
    Tell("set out to help, and with a helper", [&] {
        return Do(SetOut{.choice = {.stage_id = first, .is_rescue = true},
                         .party = {{kAnn}},
                         .helper = Make<EntityOnlineAgentStatus>()});
    });
    // A copy of the first event, so it keeps the same dates; changing its id and kind leaves the
    // event 301 as it was.
    const auto tower = store->m_EventQuest[5000] = Make<EntityEventQuest>(*event);
    tower->event_id = 5000, tower->ex_tower_kind = EX_TOWER_KIND::CHARA;
    Tell("set out for a floor that asks for keys", [] {
        constexpr int kFloor = 50000103;
        // Floor 50000103 is number 3 of area 500001, so the progress is set to 2 and this floor is
        // the next one to enter.
        User().m_QuestUnlockData.GetUnlockParam(kFloor / 100)._stage_progress = kFloor % 100 - 1;
        return Do(SetOut{.choice = {kFloor}, .party = {{kAnn}}});
    });
    // Those behind whom visitors, an extreme level and nobody waits.
    for (const auto& [stage, before] : {std::pair(3020103, 2), std::pair(3010220, 40), std::pair(last, last % 100 - 1)})
        Tell(fmt::format("hear that great shadow {} fell", stage), [&, stage = stage, before = before] {
            // For 3020103 a progress of 2 makes stage 3 the next one due, and the last stage is
            // prepared in the same way. For 3010220 the progress of 40 lies well past stage 20.
            User().m_QuestUnlockData.GetUnlockParam(stage / 100)._stage_progress = before;
            const auto result = Make<EntityBigBossResult>();
            // Both names mean one record, so what is set on boss below is set inside the result
            // that the deed receives.
            const auto boss = result->battle_data = Make<EntityBigBossData>();
            boss->event_id = 301, boss->stage_id = stage, boss->status = boss->attack_count = 1;
            boss->is_owner = true, boss->enemy_id = ENEMY_ID::ROC_A;
            boss->end_date = event->end_date;
            return Do(TakeBossResult{result});
        });
    // The whole table is compared with the accepted text at once, so a changed price, refusal or
    // field shows up as a changed line there.
    ExpectAccepted("tests/data/actions/prices.txt", Table());
}

}  // namespace
}  // namespace zel
