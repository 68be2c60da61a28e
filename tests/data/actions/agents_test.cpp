/*
 * Runs the actions on agents against a player's record held in the store and checks what each
 * leaves in it. A test stocks the inventory, builds an action and hands it to Perform, whose
 * answer is true and tells the growth, or is false and tells in refused.Why() what stood in the
 * way. Where an action has Foresee, it is asked before Perform, and the two are held against each
 * other. The fixture starts each test with three agents and much gold, and the one for equipment
 * adds arms to that. Chance lives outside the record, so tests that depend on luck seed it just
 * before they act.
 */
#include "data/actions/agents.h"

#include <gmock/gmock.h>

#include <set>

#include "../player/store_test.h"
#include "data/actions/agents_equip.h"
#include "data/actions/agents_order.h"
#include "data/actions/employ.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/menu.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_growth.h"
#include "data/player/agents.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/object/random.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// SetUp obtains the first three. kStranger is left out, so that actions on it are refused, and
// kFeastAnn joins in the test of aptitudes, as the one Ann learns from.
constexpr AGENT_ID kAnn{1}, kGordo{2}, kPico{3}, kStranger{9}, kFeastAnn{99};
// Red ones suit Ann.
constexpr int kRedTea = 1001, kYellowTea = 1002, kRedSoup = 1005, kRedFeast = 1013, kWick = 1033, kBigWick = 1037,
              kGunScrew = 1108, kStarGunScrew = 1120, kArmorScrew = 1124;

class AgentsTest : public StoreTest {
  protected:
    // The base must run first, since the lines after it use the store. Evolution is unlocked here
    // because at level 0 EvolveAgent is refused whatever is owned, and the gold is plenty, so that
    // a price stands in the way just where a test takes the gold away.
    void SetUp() override {
        StoreTest::SetUp();
        store->InitUserGameDataSetting();
        for (const AGENT_ID id : {kAnn, kGordo, kPico}) User().ObtainAgent(id);
        User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
        User().AddGold(10'000'000, false);
    }
    UserGameData& User() { return *store->m_UserGameData; }
    // Refers to the live record, which Perform changes. A number to be compared afterwards has to
    // be copied before the action.
    AgentUnlockParam& Agent(AGENT_ID id) { return *User().m_AgentUnlockData.GetParam(id); }
    void Own(int item, int count) { User().m_Inventory._material->AddItem(item, count); }
    int Amount(int item) { return User().m_Inventory._material->GetAmount(item); }
    int Gold() { return User().m_GoldData.GetAmount(); }
    // Luck that comes, or doesn't.
    static void SetLuck(bool great) {
        // Tries the seeds 1, 2, 3 and so on until the first number drawn falls on the wanted side
        // of the rate. Were the rate 10, a draw of 0.07 would give 7 and be lucky, and 0.5 would
        // give 50 and not be. At a rate of 0 the search for luck would not end. The action's own
        // draw must be the first after this call.
        for (int seed = 1;; ++seed) {
            Random::Seed(seed);
            const bool lucky = Random::Range(0.0f, 1.0f) * 100 < AgentDef::HIT_GREAT_SUCCESS_RATE;
            if (lucky != great) continue;
            // The trial has used up the number it drew. Seeding again brings it back for the
            // action.
            Random::Seed(seed);
            return;
        }
    }
};

TEST_F(AgentsTest, ATrainingDoesWhatItForesaw) {
    // A tea that suits gives half as much again, 750 against 500. Three soups give 13500, which is
    // 4500 each, and luck makes 6750 of one. Gold goes by the items and not by luck: a soup costs
    // 600 with it or without.
    const struct {
        const char* what;
        List<int> items;
        bool great;
        int exp, gold;
    } cases[] = {
        {"suits", {kRedTea}, false, 750, 200},
        {"doesn't suit", {kYellowTea}, false, 500, 200},
        {"several", {kRedSoup, kRedSoup, kRedSoup}, false, 13500, 1800},
        {"luck", {kRedSoup}, true, 6750, 600},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // One is added for each entry, so a list with three soups owns just the three it uses up.
        // That is why nothing may be left of the first item afterwards.
        for (const int item : each.items) Own(item, 1);
        TrainAgent train(kAnn);
        train.items = each.items;
        const AgentGrowth seen = train.Foresee(User());
        // The cases share one Ann, whose experience grows from case to case, so gains are measured
        // from here and not from zero.
        const int gold = Gold(), exp = Agent(kAnn)._exp;
        SetLuck(each.great);
        const auto grown = Perform(train);
        ASSERT_TRUE(grown) << grown.refused.Why();
        EXPECT_EQ(grown->is_great, each.great);
        EXPECT_EQ(grown->exp, each.exp);
        EXPECT_EQ(Agent(kAnn)._exp, exp + each.exp);
        EXPECT_EQ(gold - Gold(), each.gold);
        EXPECT_EQ(Amount(each.items[0]), 0);
        // What was foreseen knew nothing of the luck to come, so level and strength are compared
        // where there was none.
        if (each.great) continue;
        EXPECT_EQ(Agent(kAnn)._lv, seen.after._lv);
        EXPECT_EQ(Agent(kAnn).GetStatus().GetTotal(), seen.after.GetStatus().GetTotal());
    }
}

TEST_F(AgentsTest, NothingIsWastedBeyondTheHighestLevel) {
    // More than could be needed, so that it is the highest level and not the stock that limits
    // what Recommend chooses.
    Own(kRedFeast, 99);
    TrainAgent train(kAnn);
    train.Recommend(User());
    const int needed = AgentDef::GetNextLevelExp(1, 30);
    // Rounds up, at 30,000 a feast: were 60,001 needed, it would be 90,000 / 30,000 = 3, while
    // 60,000 gives 89,999 / 30,000 = 2.
    EXPECT_EQ(train.items.Count(), (needed + 29'999) / 30'000);
    EXPECT_FALSE(train.Takes(User(), kRedFeast));
    EXPECT_EQ(train.Foresee(User()).after._lv, 30);
    // A copy, so that the recommended list stays as it is for the training that has to succeed
    // below.
    TrainAgent too_much = train;
    too_much.items.push_back(kRedFeast);
    EXPECT_THAT(Perform(too_much).refused.Why(), HasSubstr("多すぎ"));

    const auto grown = Perform(train);
    ASSERT_TRUE(grown) << grown.refused.Why();
    EXPECT_TRUE(Agent(kAnn).IsMaxLevel());
    // The last feast may give more than was missing, but the experience stops at just what level
    // 30 needs.
    EXPECT_EQ(Agent(kAnn)._exp, needed);
    EXPECT_THAT(Perform(train).refused.Why(), HasSubstr("進化すると"));
}

TEST_F(AgentsTest, PacksTakeTheirAgentAsFarAsTheySay) {
    // Holds the pairs of growth and type already seen. The first agent of each pair is tried and
    // the others are passed over, as emplace tells that their pair is there. An id without a row
    // is skipped before its type is asked for.
    std::set<std::pair<int, AGENT_TYPE>> tried;  // some learn more slowly, and each type needs other things
    const int count = User().m_AgentUnlockData._agents.Count();
    for (int number = 1; number < count; ++number) {
        const AGENT_ID id{number};
        const agent_master_tblRow* info = AgentDef::FindAgent(id);
        if (!info || !tried.emplace(info->_exp_grow, AgentDef::GetType(id)).second) continue;
        for (const auto& [pack, level] : {std::pair(AgentDef::GetLevel70Materials(id), 70),
                                          {AgentDef::GetLevelMaxMaterials(id), AgentDef::GetMaxLevel(5)}}) {
            SCOPED_TRACE(fmt::format("{} to {}", AgentDef::GetName(id), level));
            // Each pack begins with a new player, so that nothing left of the one before can help
            // it. Unlocking and obtaining have to be done again for the same reason.
            store->InitUserGameDataSetting();
            User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
            User().ObtainAgent(id);
            for (const QuestIncentiveData& thing : pack) Own(thing.m_Data, thing.m_Count);
            // One step: a training with whatever is recommended or, if that is refused, an
            // evolution. It is false when both are refused, which ends the loop below. Gold is
            // added each time, so that just the pack can run out.
            const auto train = [&] {
                User().AddGold(1'000'000, false);
                TrainAgent feast(id);
                feast.Recommend(User());
                // A great success would give more experience than the pack holds and could hide
                // that it is too small.
                SetLuck(false);
                return Perform(feast) || Perform(EvolveAgent{id});
            };
            while (train()) continue;
            // Equality catches a pack that falls short as well as one that leads past the level it
            // names.
            EXPECT_EQ(Agent(id)._lv, level);
        }
    }
}

TEST_F(AgentsTest, SomeCantGrow) {
    Own(kRedTea, 1);
    // Gives the reason for a refusal. All that is asked through it here must fail, and the single
    // tea must still be there in the end.
    const auto train = [](AGENT_ID agent, List<int> items) {
        TrainAgent action(agent);
        action.items = std::move(items);
        return Perform(action).refused.Why();
    };
    EXPECT_THAT(train(kStranger, {kRedTea}), HasSubstr("仲間"));
    EXPECT_THAT(train(AGENT_ID{5000}, {kRedTea}), HasSubstr("仲間"));
    EXPECT_THAT(train(kAnn, {}), HasSubstr("選ばれていません"));
    EXPECT_THAT(train(kAnn, {kWick}), HasSubstr("使えません"));
    EXPECT_THAT(train(kAnn, {kRedTea, kRedTea}), HasSubstr("ともしび茶が1個足りません"));
    // Leaves 100 gold. A tea costs 200, so 100 are lacking.
    User().SubGold(Gold() - 100, false);
    EXPECT_THAT(train(kAnn, {kRedTea}), HasSubstr("ゴールドが100足りません"));
    EXPECT_EQ(Amount(kRedTea), 1);
    EXPECT_THAT(Perform(EvolveAgent{kAnn}).refused.Why(), HasSubstr("10個足りません"));
    EXPECT_THAT(Perform(RaiseAptitude{kAnn}).refused.Why(), HasSubstr("親密度"));
    // The wicks are still missing, yet now the reason given is that evolution isn't unlocked.
    User().m_AgentUnlockData.SetEvolutionUnlockLevel(0);
    EXPECT_THAT(Perform(EvolveAgent{kAnn}).refused.Why(), HasSubstr("開放"));
}

TEST_F(AgentsTest, EvolutionsRaiseTheHighestLevelAndOpenTheEpisode) {
    Own(kWick, 100);
    EXPECT_FALSE(IsEpisodeOpen(Agent(kAnn)));
    const auto grown = Perform(EvolveAgent{kAnn});
    ASSERT_TRUE(grown) << grown.refused.Why();
    EXPECT_THAT(grown->News(), ElementsAre(HasSubstr("エピソード")));
    // What the answer holds as before is still the old state, though the record itself has moved
    // on to 45.
    EXPECT_EQ(grown->before.GetMaxLevel(), 30);
    EXPECT_EQ(Agent(kAnn).GetMaxLevel(), 45);
    EXPECT_EQ(Amount(kWick), 90);
    EXPECT_TRUE(IsEpisodeOpen(Agent(kAnn)));
    EXPECT_THAT(Perform(EvolveAgent{kAnn}).refused.Why(), HasSubstr("足りません"));  // large wicks from now on
    // Written straight into the record to skip the evolutions between. At 5 there is none left,
    // and the reason is no longer a lack of items.
    Agent(kAnn)._grow = 5;
    EXPECT_THAT(Perform(EvolveAgent{kAnn}).refused.Why(), HasSubstr("すべて"));
}

TEST_F(AgentsTest, AptitudesAreWorthWhatTheyForetell) {
    // The item that goes with an agent is 2000 plus the id, so 2001 for Ann.
    Own(2000 + static_cast<int>(kAnn), 100);
    Own(kBigWick, 1000);
    // With the friendship she starts with, RaiseAptitude is refused, as the test of those who
    // can't grow shows.
    Agent(kAnn)._friendship_lv = 10;
    User().ObtainAgent(kFeastAnn);
    Agent(kAnn)._aptitude = 6;  // the next one lets her learn from herself in other clothes
    // The aptitude was set past the actions, so her status is set anew at level 1 before anything
    // is foreseen or measured.
    Agent(kAnn).SetStatus(1, false);
    const AgentGrowth seen = RaiseAptitude{kAnn}.Foresee(User());
    EXPECT_GT(seen.after.GetInheritStatus().GetTotal(), 0);
    // An aptitude can raise her own status and what she inherits, so both are added up. Total
    // power may hold more than these, which is why differences are compared: if this sum went from
    // 500 to 560, power would have to rise by 60.
    const auto strength = [](const AgentUnlockParam& agent) {
        return agent.GetStatus().GetTotal() + agent.GetInheritStatus().GetTotal();
    };
    const int before = Agent(kAnn).GetTotalPower();
    const auto grown = Perform(RaiseAptitude{kAnn});
    ASSERT_TRUE(grown) << grown.refused.Why();
    EXPECT_EQ(Agent(kAnn).GetTotalPower() - before, strength(seen.after) - strength(seen.before));
    EXPECT_EQ(Agent(kAnn)._aptitude, 7);
    EXPECT_THAT(grown->News(), testing::Contains(HasSubstr("受けつぐ")));
    // Ann isn't acted upon after this, so a higher sum below can come just from the training of
    // kFeastAnn.
    const int learned = Agent(kAnn).GetInheritStatus().GetTotal();
    Own(kRedFeast, 1);
    TrainAgent train(kFeastAnn);
    train.items = {kRedFeast};
    ASSERT_TRUE(Perform(train));
    EXPECT_GT(Agent(kAnn).GetInheritStatus().GetTotal(), learned) << "what the other learns later is hers, too";
}

TEST_F(AgentsTest, ScrewsStopAtTheMost) {
    Own(kStarGunScrew, 20);
    Own(kArmorScrew, 2);
    // 97 and ten would be 107, but the record stops at 100. The screw is used although seven of
    // its points are lost.
    Agent(kAnn)._add_attack = 97;
    TurnScrews turn(kAnn);
    turn.items = {kStarGunScrew, kArmorScrew, kArmorScrew};
    EXPECT_FALSE(turn.Takes(User(), kStarGunScrew));  // three points were left, and it gives ten
    const int attack = Agent(kAnn).GetStatus()._attack;
    ASSERT_TRUE(Perform(turn));
    EXPECT_EQ(Agent(kAnn)._add_attack, 100);
    EXPECT_EQ(Agent(kAnn)._add_durability, 2);
    EXPECT_GE(Agent(kAnn).GetStatus()._attack, attack + 3);
    EXPECT_FALSE(turn.Choices().Contains(kGunScrew + 1));  // Gordo's
}

// ---- Equipment ------------------------------------------------------------------------------------------------------

class EquipmentTest : public AgentsTest {
  protected:
    // Returns the number of this one piece, not of its kind: two guns added as kStarGun share the
    // item but have different numbers. The actions on arms go by this number.
    int Add(int item) {
        User().m_Inventory._arms->AddItem(item, 1, false);
        return User().m_Inventory._arms->GetLast()->_idx;
    }
    // Needs a number that is still in the inventory, since what GetItem finds is dereferenced
    // unasked.
    const ArmsInventory& Item(int number) { return *User().m_Inventory._arms->GetItem(number); }
};

constexpr int kRedGun = 3101, kYellowGun = 3102, kStarGun = 3201, kAnnsGun = 20011, kRing = 3501;

TEST_F(EquipmentTest, WhatSomebodyElseWearsChangesHands) {
    const AGENT_ID barca{5};
    User().ObtainAgent(barca);  // of Ann's type
    const int gun = Add(kStarGun);
    ASSERT_TRUE(Perform(Equip{barca, {ARMS_KIND::GUN, 1}, gun}));
    // Both are measured while Barca wears the gun, so that the move has to show as a gain for one
    // and a loss for the other.
    const int power = Agent(kAnn).GetTotalPower(), barcas = Agent(barca).GetTotalPower();
    // Ann brought a gun of her own. The pointer is taken now, since after the change the place no
    // longer leads to it.
    const Ptr<ArmsInventory> first = EquippedAt(Agent(kAnn), {ARMS_KIND::GUN, 0});
    ASSERT_TRUE(first);
    ASSERT_TRUE(Perform(Equip{kAnn, {ARMS_KIND::GUN, 0}, gun}));
    EXPECT_EQ(Item(gun)._equiped_agent, kAnn);
    EXPECT_FALSE(first->IsEquipped());
    EXPECT_FALSE(EquippedAt(Agent(barca), {ARMS_KIND::GUN, 1}));
    EXPECT_GT(Agent(kAnn).GetTotalPower(), power);
    EXPECT_LT(Agent(barca).GetTotalPower(), barcas);
    ASSERT_TRUE(Perform(Unequip{kAnn, {ARMS_KIND::GUN, 0}}));
    EXPECT_FALSE(Item(gun).IsEquipped());
}

TEST_F(EquipmentTest, SomeThingsCantBeWorn) {
    const int gun = Add(kRedGun), yellow = Add(kYellowGun), ring = Add(kRing);
    const struct {
        const char* why;
        Equip equip;
    } cases[] = {
        {"ここには", {kAnn, {ARMS_KIND::ARMOR, 0}, gun}},      {"防御タイプ専用", {kAnn, {ARMS_KIND::GUN, 0}, yellow}},
        {"才能開花", {kAnn, {ARMS_KIND::RING, 1}, ring}},      {"才能開花", {kAnn, {ARMS_KIND::GUN, 3}, gun}},
        {"もうありません", {kAnn, {ARMS_KIND::GUN, 0}, 9999}}, {"仲間", {kStranger, {ARMS_KIND::GUN, 0}, gun}},
    };
    // None of these may go through: the ring has to be free still when it is put on below.
    for (const auto& each : cases) EXPECT_THAT(Perform(each.equip).refused.Why(), HasSubstr(each.why));
    EXPECT_TRUE(Perform(Equip{kAnn, {ARMS_KIND::RING, 0}, ring}));
    EXPECT_THAT(Perform(Equip{kAnn, {ARMS_KIND::RING, 0}, ring}).refused.Why(), HasSubstr("装備中"));
}

TEST_F(EquipmentTest, WhatWasMadeForSomebodyDoesMoreForThem) {
    constexpr int kAnnsKeepsake = 20014;
    const int keepsake = Add(kAnnsKeepsake);
    // Putting it on the second agent takes it from the first, so one keepsake serves for both.
    // EXPECT_TRUE is used because ASSERT_TRUE returns without a value, which a function that
    // returns a sum can't do.
    const auto worth = [&](AGENT_ID id) {
        EXPECT_TRUE(Perform(Equip{id, {ARMS_KIND::RING, 0}, keepsake}));
        float sum = 0;
        for (const ArmsSkillParam& skill : Agent(id)._equip.GetPassiveSkill(id)) sum += skill._value;
        return sum;
    };
    const float others = worth(kGordo);
    EXPECT_GT(others, 0);
    EXPECT_GT(worth(kAnn), others);
}

TEST_F(EquipmentTest, TheRecommendedIsTheBestThatIsFree) {
    // The second star gun goes to Barca and has to stay there, though it is better than the plain
    // one that Ann gets. The yellow one added next doesn't suit her type.
    const int star = Add(kStarGun), own = Add(kAnnsGun), plain = Add(kRedGun), others = Add(kStarGun);
    Add(kYellowGun);
    const AGENT_ID barca{5};
    User().ObtainAgent(barca);
    ASSERT_TRUE(Perform(Equip{barca, {ARMS_KIND::GUN, 0}, others}));
    const int before = Agent(kAnn).GetTotalPower();
    const auto gain = Perform(EquipRecommended{kAnn});
    ASSERT_TRUE(gain);
    // The places are filled in this order, with what was made for her first.
    EXPECT_THAT(Agent(kAnn)._equip._arms_gun, ElementsAre(own, star, plain));
    EXPECT_EQ(*gain, Agent(kAnn).GetTotalPower() - before);
    EXPECT_THAT(Perform(EquipRecommended{kAnn}).refused.Why(), HasSubstr("いちばん"));

    // What was made for her stays, unless the settings say otherwise.
    ASSERT_TRUE(Perform(UnequipAll{kAnn}));
    EXPECT_THAT(Agent(kAnn)._equip._arms_gun, ElementsAre(own, 0, 0));
    store->m_UserSettingData->GetEtcSetting().allRemoveInMatch = true;
    ASSERT_TRUE(Perform(UnequipAll{kAnn}));
    EXPECT_THAT(Agent(kAnn)._equip._arms_gun, ElementsAre(0, 0, 0));
}

// ---- Lists ----------------------------------------------------------------------------------------------------------

TEST_F(AgentsTest, ListsAreInOrder) {
    Agent(kGordo).SetStatus(20, false);
    Agent(kPico).SetStatus(1, false);
    Agent(kPico)._friendship = 50;
    // Gives them the times 1, 2 and 3, so the order by time of joining, which puts the latest
    // first, is the reverse of this list.
    for (int i = 0; const AGENT_ID id : {kAnn, kGordo, kPico}) Agent(id)._created.ticks = ++i;
    const auto list = [&](AGENT_SORT sort) { return ListAgents(User(), sort); };
    EXPECT_THAT(list(AGENT_SORT::TYPE), ElementsAre(kAnn, kGordo, kPico));
    EXPECT_THAT(list(AGENT_SORT::LEVEL), ElementsAre(kGordo, kAnn, kPico));
    EXPECT_THAT(list(AGENT_SORT::GET), ElementsAre(kPico, kGordo, kAnn));
    EXPECT_THAT(list(AGENT_SORT::FRIENDSHIP), ElementsAre(kPico, kAnn, kGordo));
    EXPECT_THAT(list(AGENT_SORT::CAMP), ElementsAre(kGordo, kAnn, kPico));
    EXPECT_THAT(ListAgents(User(), AGENT_SORT::TYPE, {AGENT_CAMP::MAGUS_CLUB}), ElementsAre(kPico));
    // Moves Pico one place towards the front, past Gordo. It changes her place in the player's own
    // order, which is asked for next.
    ASSERT_TRUE(Perform(MoveAgent{kPico, -1}));
    EXPECT_THAT(list(AGENT_SORT::MY_SORT), ElementsAre(kAnn, kPico, kGordo));

    AGENT_SORT sort = AGENT_SORT::TYPE;
    std::string round;
    // Seven steps name seven different orders and lead back to the first. Each name is followed by
    // a space, hence the one at the end of the expected text.
    for (int i = 0; i < 7; ++i, sort = NextOrder(sort)) round += OrderName(sort) + " ";
    EXPECT_EQ(round, "タイプ レベル 総合力 入手順 親密度 陣営 マイソート ");
    EXPECT_EQ(sort, AGENT_SORT::TYPE);
}

// Wages rise with everyone who came for them, and the next one wants to know the one before.
TEST_F(AgentsTest, EmployedOnesComeArmedAndCostMoreEachTime) {
    constexpr AGENT_ID kFirst{11}, kNext{20}, kOfTheStory{12}, kOfGachas{13};
    store->LoadAssetBundleMasterData();  // the story's stages
    // Check gives the reason without employing anyone, so these questions leave the gold and the
    // agents as they are.
    const auto why = [&](AGENT_ID id, bool with_gems = false) {
        return EmployAgent{id, with_gems}.Check(User()).Why();
    };
    EXPECT_EQ(why(kAnn), "もう仲間になっています");
    EXPECT_EQ(why(kNext), AgentDef::GetName(kFirst) + "の雇用が必要");
    EXPECT_THAT(why(kOfTheStory), HasSubstr("クリアで雇用できます"));
    EXPECT_EQ(why(kOfGachas), "ゴールドでは雇用できません");
    EXPECT_EQ(why(kFirst, true), "ジェムでは雇用できません");

    const int gold = Gold();
    // The order matters: kNext is refused until kFirst is there. The price is asked before each is
    // employed, as it goes up from 5000 to 10000 with the first.
    for (const auto& [id, price] : {std::pair(kFirst, 5000), std::pair(kNext, 10000)}) {
        const int before = Gold();
        EXPECT_EQ(EmployAgent{id}.Price(User()), price);
        ASSERT_TRUE(Perform(EmployAgent{id}));
        EXPECT_EQ(before - Gold(), price);
        EXPECT_FALSE(Agent(id).IsLock());
        EXPECT_TRUE(EquippedAt(Agent(id), {ARMS_KIND::GUN, 0}));
    }
    EXPECT_EQ(gold - Gold(), 15000);
    // Ann was obtained without being employed and isn't listed, while kNext, employed just now,
    // still is, at the end.
    EXPECT_FALSE(EmployAgent::Choices(User()).Contains(kAnn));
    EXPECT_EQ(EmployAgent::Choices(User()).back(), kNext);
}

}  // namespace
}  // namespace zel
