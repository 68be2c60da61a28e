/*
 * Checks a player's record of agents and arms: who joins and with what, how levels and limits are
 * worked out, how equipment changes hands, and how the record is written, read and brought up to
 * date. The fixture starts a new game and obtains agent 1, whose three arms take the inventory
 * numbers 1 to 3, so later counts build on those. Tests change the live record through the
 * references that the fixture's helpers return, call a rule, and read the outcome from the same
 * objects. Some rates are fixed by hand before the game is made, because expected figures such as
 * a doubled attack depend on them.
 */
#include <gmock/gmock.h>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/quest.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/agent_def.h"
#include "data/player/agent_unlock.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/sent.h"
#include "store_test.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Ann in feast clothes has an id and an entry of her own, yet several rules treat 1 and 99 as one
// person: friendship, inheritance and the recommendations.
constexpr AGENT_ID kAnn{1}, kAnnInFeastClothes{99}, kSecond{2};

// A new game with the tables that ship.
class RosterTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        // Work on a copy, so that the loaded parameters keep their values; the static pointer is
        // then turned to the copy before the player's data is set up.
        ui = Make<UICmnParam>(*Params::UICmn());
        ui->AgentArmsMatchRate = 1.5f;
        ui->AgentArmsMatchRate_2 = 2;
        // A tenth of the other's status is passed on; the inheritance test gets its 101 from 1001
        // with this rate.
        ui->AgentInheritRate = 0.1f;
        ui->AgentScrewMaxParam = 100;
        ui->AgentSampleLevel = 50;
        ui->AgentSampleGrow = 2;
        ui->AgentSampleArmsGrow = 1;
        Params::s_UICmn = ui;
        store->InitUserGameDataSetting();
        player = store->m_UserGameData;
        player->ObtainAgent(kAnn);
    }
    void TearDown() override {
        StoreTest::TearDown();
        // The pointer to the parameters is static and would carry the changed rates into the next
        // test, so the parameters are loaded afresh.
        Params::LoadAtStart();
    }
    UserAgentUnlockData& Agents() { return player->m_AgentUnlockData; }
    // The result is the live entry, so changes reach the player's record. Agents who haven't
    // joined have an entry too, which is locked; the id must be one that GetParam finds, as the
    // result is dereferenced unchecked.
    AgentUnlockParam& Agent(AGENT_ID id) { return *Agents().GetParam(id); }
    ArmsInventoryList& Arms() { return *player->m_Inventory._arms; }

    Ptr<UICmnParam> ui;
    Ptr<UserGameData> player;
};

// Joining has to fill both sides: the agent's slots hold inventory numbers, and the inventory's
// items name their wearer. The reference to Ann is to the live entry, so it also shows what
// ObtainFirstGun does later.
TEST_F(RosterTest, AnAgentComesWithItsArms) {
    const AgentUnlockParam& ann = Agent(kAnn);
    EXPECT_FALSE(ann.IsLock());
    EXPECT_EQ(ann._sort, 1);
    EXPECT_EQ(Agents().GetUnlockNum(), 1);
    EXPECT_EQ(Agents().GetUnlockNewBadgeOnCnt(), 1);
    // These are inventory numbers, not item ids: gun, armour and tank, in the order in which they
    // were added. Empty slots hold 0 and are left out here.
    EXPECT_THAT(ann._equip.GetArmsInventoryIds(), ElementsAre(1, 2, 3));
    EXPECT_EQ(ann.GetTotalPower(), ann._base_status.GetTotal() + ann.GetEquipStatus().GetTotal());
    EXPECT_GT(ann.GetEquipStatus()._attack, 0);

    // What the server is told of her.
    Arms().GetFirst()->_match_rank = 2;
    EntityAgent told;
    // The rank of the match was written before this call, since SetData takes its figures from the
    // agent and her arms as they are now. Slots without anything are told as 0.
    told.SetData(ann);
    EXPECT_EQ(told.power, ann.GetTotalPower());
    EXPECT_EQ(told.gun0_id, Arms().GetFirst()->_item_id);
    EXPECT_EQ(told.gun0_match_rank, 2);
    EXPECT_EQ(told.gun1_id, 0);
    EXPECT_GT(told.tank0_id, 0);
    EXPECT_EQ(told.acc0_id, 0);

    player->ObtainFirstGun();
    // The new gun takes the first slot. The one that was there stays in the inventory, but must
    // lose its wearer, or two guns would claim the same place.
    EXPECT_THAT(ann._equip.GetArmsEquipedItemId(ARMS_KIND::GUN), ElementsAre(3101, 0, 0));
    EXPECT_FALSE(Arms().GetFirst()->IsEquipped());
    EXPECT_EQ(Arms().GetLast()->_equiped_agent, kAnn);
}

TEST_F(RosterTest, WhoIsHereAlreadyOnlyGains) {
    AgentUnlockParam& ann = *Agents().GetParam(AGENT_ID{1});
    ann.SetStatus(12, false);
    const int worn = ann._equip._arms_gun[0];
    // Receiving an agent a second time with level 1 must not throw her back from 12, nor take the
    // gun she wears. The second incentive carries level 20, which is higher, and so it does count.
    player->ApplyIncentive(QuestIncentiveData(INCENTIVE_KIND::AGENT, 1, 1, "", 1, 0), "", 0);
    EXPECT_EQ(ann._lv, 12);
    if (worn) {
        EXPECT_EQ(ann._equip._arms_gun[0], worn);
    }
    player->ApplyIncentive(QuestIncentiveData(INCENTIVE_KIND::AGENT, 1, 1, "", 20, 0), "", 0);
    EXPECT_EQ(ann._lv, 20);
}

TEST_F(RosterTest, AgentsJoinWhenTheirTermsAreMet) {
    using Terms = AGENT_UNLOCK_TERMS_PTN;
    UserQuestUnlockData& quests = player->m_QuestUnlockData;
    // Builds terms with one kind and its figures, and checks them for a player with a score of 500
    // and 10 missions. The quests are captured by reference, so the progress set below counts.
    const auto joins = [&](Terms kind, int score, int mission, int stage, int other) {
        SO_AgentInitialParam terms;
        terms._terms_ptn = kind;
        terms._terms_score = score;
        terms._terms_mission = mission;
        terms._terms_stage_id = stage;
        terms._terms_stage_id_2 = other;
        return AgentUnlockChecker::CheckUnlock(terms, 500, 10, quests);
    };
    store->LoadAssetBundleMasterData();
    quests.GetUnlockParam(1)._stage_progress = 5;
    EXPECT_TRUE(joins(Terms::NONE, 0, 0, 0, 0));
    // Reaching the score exactly is enough: 500 against 500 passes, 501 doesn't.
    EXPECT_TRUE(joins(Terms::SCORE, 500, 0, 0, 0));
    EXPECT_FALSE(joins(Terms::SCORE, 501, 0, 0, 0));
    EXPECT_FALSE(joins(Terms::MISSION, 0, 11, 0, 0));
    // Progress stands at 5, so stage 6 is still closed and stage 5 decides it. With 6 and 7
    // neither is reached.
    EXPECT_TRUE(joins(Terms::QUEST_STAGE, 0, 0, 6, 5)) << "one of two stages is enough";
    EXPECT_FALSE(joins(Terms::QUEST_STAGE, 0, 0, 6, 7));
    // These two kinds aren't met by progress, so the check refuses them even with zero in all the
    // figures.
    EXPECT_FALSE(joins(Terms::GACHA, 0, 0, 0, 0));
    EXPECT_FALSE(joins(Terms::EVENT, 0, 0, 0, 0));

    // Gordo waits behind the fifth stage.
    for (int again = 0; again < 2; ++again) {
        store->UpdateAgentUnlock();
        EXPECT_EQ(Agents().GetUnlockNum(), 2);
        EXPECT_EQ(Arms().Count(), 6);
    }
    EXPECT_FALSE(Agent(kSecond).IsLock());
    EXPECT_EQ(Agent(kSecond)._equip.GetArmsInventoryIds().Count(), 3);
    EXPECT_EQ(player->m_AcvRecord.GetAgentNum(), 2);
    EXPECT_GT(Agent(kSecond)._lv, 1) << "whoever joins on the way can keep up";
    // The record of achievements has to follow the level with which somebody joins, not just the
    // number of agents.
    EXPECT_EQ(player->m_AcvRecord.GetValueAgent(kSecond), Agent(kSecond)._lv);
}

TEST_F(RosterTest, TheSavedFormKeepsItsOrder) {
    const std::string agents = player->GetJsonData("m_AgentUnlockData");
    // Agents are stored by their id, so the list begins with the entry for id 0, which is nobody.
    // Text is compared because the order of the keys is part of the form.
    EXPECT_THAT(agents, StartsWith(R"({"_agents":[{"OnlineStatus":null,"_agent_id":0,"_lv":0,"_exp":0,"_grow":0,)"));
    // The first slots hold 1, 2 and 3, which makes this Ann's equipment. Names without a value are
    // written as null and have to stay in their places.
    EXPECT_THAT(agents, HasSubstr(R"("_equip":{"ShinsoRitsudoLevel":0,"extGetArmsStatus":null,"extGetAccStatus":null,)"
                                  R"("extGetArmsLevel":null,"extGetArmsSkill":null,"extGetPassiveSkill":null,)"
                                  R"("extCheckArmsMatchCount":null,"extIsEquipedItem":null,"_ShinsoRitsudoLevel":0,)"
                                  R"("_arms_gun":[1,0,0],"_arms_armor":[2,0,0],"_arms_tank":[3,0,0],"_acc":[0,0,0],)"
                                  R"("_skill":[],"_match_count":0},"_skill":[],"_skill_sets":[)"));
    EXPECT_EQ(player->GetJsonData("m_ArmsEquipData"), R"({"_equipped_idxs":[0,0,0,-1,-1,-1]})");

    player->m_Inventory._camp_cat->AddItem(4001);
    const std::string inventory = player->GetJsonData("m_Inventory");
    EXPECT_THAT(inventory, StartsWith(R"({"_arms":{"MaxCount":999,"Count":3,"IsNew":true,"_list":[{"_lv":1,"_exp":0,)"
                                      R"("_grow":0,"_protection":false,"_favorite":false,"_equiped_agent":1,)"
                                      R"("_match_rank":0,"_item_id":)"));
    EXPECT_THAT(inventory, HasSubstr(R"("_camp_cat":{"Count":1,"IsNew":false,"_list":[{"_item_id":4001,"_grow":0,)"));

    const auto again = FromJson<UserGameData>(ToJson(*player));
    ASSERT_TRUE(again);
    // Comparing the written forms covers the whole record at once: a field that is lost or altered
    // on reading shows as a difference in the text.
    EXPECT_EQ(ToJson(*again), ToJson(*player));
}

TEST_F(RosterTest, OlderRecordsAreCompletedAndCleared) {
    // A record with short lists, nulls, numbers in place of booleans and arms whose two sides
    // disagree. Ann claims the guns 7 and 8 and three times a tank 9, while the inventory gives 8
    // to agent 2 and has no 9.
    auto old = FromJson<UserGameData>(R"({
        "m_ArmsUnlockData":{"_ooparts_lv":[1,2],"_artifact_lv":null},
        "m_AgentUnlockData":{"_version":2,"_strengthen_lock":0,"_unlock_new_badges":[0,1],"_agents":[{},
            {"_is_lock":0,"_lv":5,"_inherit_status":null,"_equip":{"_arms_gun":[7,8],"_arms_tank":[9,9,9]}}]},
        "m_Inventory":{"_version":9,"_arms":{"_seq":9,"_list":[
            {"_item_id":3001,"_idx":7,"_equiped_agent":1},{"_item_id":3001,"_idx":8,"_equiped_agent":2},
            {"_item_id":3041,"_idx":6,"_equiped_agent":500}]}}})");
    ASSERT_TRUE(old);
    store->SetUserGameData(*std::move(old));
    const UserGameData& data = *store->m_UserGameData;
    const UserAgentUnlockData& agents = data.m_AgentUnlockData;
    // The two stored entries are filled up to one per id, plus the one at 0. An added entry must
    // bear the id of its place and be locked.
    EXPECT_EQ(agents._agents.size(), NimbrelDef::MAX_AVAILABLE_AGENT_NUM + 1u);
    EXPECT_EQ(agents.GetParam(AGENT_ID{197})->_agent_id, AGENT_ID{197});
    EXPECT_TRUE(agents.GetParam(AGENT_ID{197})->IsLock());
    EXPECT_EQ(agents._unlock_new_badges.size(), NimbrelDef::MAX_AVAILABLE_AGENT_NUM + 1u);
    EXPECT_EQ(agents._version, 4);
    EXPECT_EQ(agents._strengthen_lock, 0);  // that step came before
    const AgentUnlockParam& ann = *agents.GetParam(kAnn);
    EXPECT_TRUE(ann._inherit_status);
    // Gun 7 names Ann as its wearer and stays. Gun 8 names somebody else and goes, and the list is
    // filled up to three slots.
    EXPECT_THAT(ann._equip._arms_gun, ElementsAre(7, 0, 0));
    EXPECT_THAT(ann._equip._arms_tank, ElementsAre(0, 0, 0));
    std::vector<int> wearers;
    for (const auto& item : data.m_Inventory._arms->_list) wearers.push_back(static_cast<int>(item->_equiped_agent));
    // In the order of the list these are the items 7, 8 and 6. Agent 2 doesn't hold 8 and agent
    // 500 doesn't hold 6, so both become free; otherwise they would count as worn by somebody who
    // doesn't have them.
    EXPECT_THAT(wearers, ElementsAre(1, 0, 0));
    // The stored levels 1 and 2 keep their places, and the roles beyond them begin at 0. The list
    // that was null gets its four entries as well.
    EXPECT_EQ(data.m_ArmsUnlockData.GetOopartsLevel(AGENT_TYPE::DEFENSE), 2);
    EXPECT_EQ(data.m_ArmsUnlockData.GetOopartsLevel(AGENT_TYPE::SPECIAL), 0);
    EXPECT_EQ(data.m_ArmsUnlockData._artifact_lv.size(), 4u);
}

TEST_F(RosterTest, AgentsGrowUpToTheirLimits) {
    AgentUnlockParam& ann = Agent(kAnn);
    const int curve = ann.GetInfo()._exp_grow;
    for (int lv = 1; lv <= 30; ++lv)
        EXPECT_EQ(AgentDef::GetLevelFromExp(curve, 0, AgentDef::GetNextLevelExp(curve, lv)), lv);
    const int far = AgentDef::GetNextLevelExp(curve, 95);
    // The second argument is the growth, and it sets the ceiling: experience enough for level 95
    // stops at 30 without growth and at 90 with growth 5.
    EXPECT_EQ(AgentDef::GetLevelFromExp(curve, 0, far), 30);
    EXPECT_EQ(AgentDef::GetLevelFromExp(curve, 5, far * 2), 90);
    // The result is the number of levels gained, not the level reached. Growth 1 ends at 45, so
    // from 20 there are 25 to gain; experience for level 22 gives 2, and at 45 nothing is left.
    EXPECT_EQ(AgentDef::GetLevelUpCalc(curve, 20, far, 1), 25);
    EXPECT_EQ(AgentDef::GetLevelUpCalc(curve, 20, AgentDef::GetNextLevelExp(curve, 22), 1), 2);
    EXPECT_EQ(AgentDef::GetLevelUpCalc(curve, 45, far, 1), 0);
    // A growth beyond the table falls back to 20, which is lower than the 30 without growth.
    EXPECT_EQ(AgentDef::GetMaxLevel(6), 20);

    // Nine steps are more than there are. The growth has to stop at its highest value, since one
    // beyond it would bring the limit down to 20 instead of 90.
    Agents().GrowInc(kAnn, 9);
    EXPECT_TRUE(ann.IsGrowMax());
    EXPECT_EQ(ann.GetMaxLevel(), 90);
    ann._add_hp = 100;
    // The plain value for the level, taken before anything is added. What the agent has gained
    // besides, here 100, comes on top when SetStatus works out her status anew.
    const int hp = AgentDef::GetOwnLevelStatus(kAnn, 40, 0)._hp;
    ann.SetStatus(40, false);
    EXPECT_EQ(ann._base_status._hp, hp + 100);
    EXPECT_EQ(ann._base_status._skill_frame, 2);

    ann._aptitude = ann.GetMaxApitude();
    // Setting the aptitude alone doesn't change the status; it has to be worked out again for the
    // same level.
    ann.SetStatus(40, false);
    EXPECT_TRUE(ann.IsAptitudeMax());
    EXPECT_GT(ann._base_status._hp, hp + 100);
    EXPECT_TRUE(ann.IsAvailableAptitudeMax());  // without friendship nothing opens
    EXPECT_TRUE(AgentDef::GetAvailableNextAptitude(0, AgentDef::GetMaxFriendshipLevel(false)));
}

TEST_F(RosterTest, ThePlayersOwnOrder) {
    for (const int id : {5, 3}) player->ObtainAgent(AGENT_ID{id});
    // Gives the places in a fixed sequence, Ann, 5 and 3, whatever their order is, so the numbers
    // can be compared directly.
    const auto order = [&] {
        return std::array{Agent(kAnn)._sort, Agent(AGENT_ID{5})._sort, Agent(AGENT_ID{3})._sort};
    };
    // Ann is first already and agent 7 hasn't joined, so neither call may move anybody.
    Agents().SetAgentMySortMove(kAnn, -1);
    Agents().SetAgentMySortMove(AGENT_ID{7}, 1);
    EXPECT_THAT(order(), ElementsAre(1, 2, 3));
    Agents().SetAgentMySortMove(AGENT_ID{3}, -2);
    // Agent 3 goes from the end to the front. The places now count from 0, as 3, Ann and 5, so the
    // other two keep the numbers 1 and 2.
    EXPECT_THAT(order(), ElementsAre(1, 2, 0));
}

TEST_F(RosterTest, ThePersonInOtherClothesSharesAndTeaches) {
    Agent(kAnn)._friendship_lv = 3;
    // Known figures have to be in place before the other one joins, as that is when Ann's own
    // inheritance is worked out.
    Agent(kAnn)._base_status._hp = 1001;
    Agent(kAnn)._aptitude = 7;  // she learns from the others
    player->ObtainAgent(kAnnInFeastClothes);
    EXPECT_GT(Agent(kAnn).GetInheritStatus().GetTotal(), 0) << "from the day on which they come";
    EXPECT_EQ(Agent(kAnnInFeastClothes)._friendship_lv, 3);
    // A tenth of 1001 is 100.1, and a fraction is rounded up, so 101. With 0 as the second
    // argument nothing is passed on.
    EXPECT_EQ(Agents().GetAgentInheritStatus(kAnnInFeastClothes, 1)._hp, 101);
    EXPECT_EQ(Agents().GetAgentInheritStatus(kAnnInFeastClothes, 0)._hp, 0);
    // Whoever is at level 0 has nothing to teach, even though her status still holds the 1001.
    Agent(kAnn)._lv = 0;
    EXPECT_EQ(Agents().GetAgentInheritStatus(kAnnInFeastClothes, 5)._hp, 0);
}

TEST_F(RosterTest, TeamsAreRecommended) {
    player->ObtainAgent(kSecond);
    player->ObtainAgent(kAnnInFeastClothes);
    // Far above what the others have, so that the strongest is known whatever the tables say.
    Agent(kSecond)._base_status._hp = 50000;
    const auto best = [&](AGENT_TYPE type, List<AGENT_ID> ignore, List<AGENT_ID> require = {}) {
        return Agents().GetRecommendAgent(type, {}, false, ignore, require);
    };
    EXPECT_EQ(best(AGENT_TYPE::NONE, {}), kSecond);
    // Being required outweighs strength: the second agent is stronger, but isn't on the list.
    EXPECT_EQ(best(AGENT_TYPE::NONE, {}, {kAnn}), kAnn);
    EXPECT_NE(best(AGENT_TYPE::ATTACK, {}), kSecond);
    // Ann in feast clothes is here too, and still nobody is left: leaving out a person leaves out
    // her other clothes as well.
    EXPECT_EQ(best(AGENT_TYPE::NONE, {kSecond, kAnn}), AGENT_ID{});
    const AGENT_CAMP camp{Agent(kSecond).GetInfo()._camp1};
    EXPECT_EQ(Agents().GetRecommendCamp(3, {AGENT_CAMP::NONE, camp}), camp);
    EXPECT_EQ(Agents().GetRecommendCamp(0, {camp}), AGENT_CAMP::NONE);

    // Somebody lent is built apart from the player's record, with the sample level 50 from SetUp
    // and a gun made for her. The player's own Ann must not receive that gun.
    const Ptr<AgentUnlockParam> lent = AgentDef::GetSampleStatus(kAnn);
    EXPECT_EQ(lent->_lv, 50);
    EXPECT_TRUE(lent->IsEquipedItem(20011));
    EXPECT_EQ(lent->_equip.CheckArmsMatchCount(), 1);
    EXPECT_FALSE(Agent(kAnn).IsEquipedItem(20011));
}

TEST_F(RosterTest, ArmsAreStrongerOnWhomTheyWereMadeFor) {
    constexpr int kAnnsGun = 20011;
    ASSERT_TRUE(Arms().AddItem(kAnnsGun, 10, true));
    ArmsInventory& gun = *Arms().GetLast();
    // The second agent hasn't joined in this test, but the locked entry has equipment that can be
    // used. Both references are to the live record.
    AgentEquip &ann = Agent(kAnn)._equip, &other = Agent(kSecond)._equip;
    // The gun wasn't made for this agent, so even with rank 2 the attack stays what the gun itself
    // gives.
    other.SetArmsEquip(ARMS_KIND::GUN, 1, gun, kSecond, 2);
    EXPECT_EQ(other.GetGunStatusParam()._attack, gun.GetStatus()._attack);
    other.SetArmsEquipRemove(ARMS_KIND::GUN, gun);
    EXPECT_THAT(other._arms_gun, ElementsAre(0, 0, 0));
    ann.SetArmsEquip(ARMS_KIND::GUN, 1, gun, kAnn, 2);
    // On Ann the same gun at rank 2 counts double, by the rate of 2 that SetUp put into the
    // parameters.
    EXPECT_EQ(ann.GetArmsStatus(ARMS_KIND::GUN, 1)._attack, gun.GetStatus()._attack * 2);
    ann.UpdateShinsoRitsudoLevel(kAnn);
    EXPECT_EQ(ann._match_count, 1);

    AgentBaseParam status;
    status._hp = 101;
    status._skill_frame = 2;
    // 101 times 1.5 is 151.5 and becomes 152, so the fraction isn't cut off. The frames of the
    // skill are not carried over by a multiplication.
    EXPECT_EQ((status * 1.5f)._hp, 152);
    EXPECT_EQ((status * 1.5f)._skill_frame, 0);
}

TEST_F(RosterTest, ArmsAreCountedSoldAndChanged) {
    // Ann's three arms are there already, so there is room for one more.
    Arms()._max_count = 4;
    EXPECT_TRUE(Arms().AddItem(3101, 5, true));
    EXPECT_TRUE(Arms()._is_new);
    EXPECT_FALSE(Arms().CheckOver(1));
    // The last argument says whether the limit counts. At 4 of 4 the gun is refused and the mark
    // for something new goes out; with false it is added as the fifth. Item 0 is refused either
    // way.
    EXPECT_FALSE(Arms().AddItem(3101, 1, true));
    EXPECT_FALSE(Arms()._is_new);
    EXPECT_TRUE(Arms().AddItem(3101, 1, false));
    EXPECT_FALSE(Arms().AddItem(0, 1, false));
    EXPECT_EQ(Arms().GetCount(3101), 2);
    EXPECT_EQ(Arms().GetMaxLevel(ARMS_KIND::GUN), 5);
    // A kind of which nothing is held has the highest level 0.
    EXPECT_EQ(Arms().GetMaxLevel(ARMS_KIND::RING), 0);
    EXPECT_EQ(Arms().GetItems(ARMS_TYPE::ARMS).Count(), 5);

    // The first gun that was added here, at level 5, behind Ann's three arms.
    ArmsInventory& gun = *Arms()._list[3];
    EXPECT_EQ(ArmsDef::GetLevelFromExp(gun.GetInfo()._type, gun.GetInfo()._rare, 0, gun._exp), 5);
    // Experience raises the price by a share that is rounded up: 100 points would give 2.875, so
    // 3, and a price of 303.
    EXPECT_EQ(gun.SellPrice(), 300 + static_cast<int>(std::ceil(static_cast<float>(gun._exp) * 0.02875f)));
    const int before = gun.GetStatus()._attack;
    gun.SetStatus(20);
    EXPECT_GT(gun.GetStatus()._attack, before);
    gun.GrowInc(9);
    EXPECT_TRUE(gun.IsGrowMax());
    EXPECT_EQ(gun.GetMaxLevel(), 70);

    ArmsInventory special(3905);
    special._grow = 4;
    special.GrowInc(1);
    // The fifth step of growth turns this item into another one, whose id is higher by 300000.
    // Whoever keeps the old id would look up the wrong entry.
    EXPECT_EQ(special._item_id, 303905);
}

TEST_F(RosterTest, KindsAreReadFromTypeNames) {
    // MAX_NUM means that the name gives no answer. A role may be missing, but a number needs a
    // role before it, and rings have no role. A name that breaks these rules gives nothing at all,
    // not even the part that could be read; sp6 is accepted, sp7 isn't.
    const struct {
        const char* name;
        ARMS_TYPE type;
        ARMS_KIND kind;
        AGENT_TYPE role;
        int sp;
    } cases[] = {
        {"gun_attack", ARMS_TYPE::ARMS, ARMS_KIND::GUN, AGENT_TYPE::ATTACK, 0},
        {"tank_technical_sp6", ARMS_TYPE::ARMS, ARMS_KIND::TANK, AGENT_TYPE::TECHNICAL, 6},
        {"armor", ARMS_TYPE::ARMS, ARMS_KIND::ARMOR, AGENT_TYPE::MAX_NUM, 0},
        {"ring", ARMS_TYPE::ACCS, ARMS_KIND::RING, AGENT_TYPE::MAX_NUM, 0},
        {"hat", ARMS_TYPE::ACCS, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 0},
        {"arms_exp_sp4", ARMS_TYPE::MAX_NUM, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 4},
        {"arms_exp", ARMS_TYPE::MAX_NUM, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 0},
        {"gun_attack_sp7", ARMS_TYPE::MAX_NUM, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 0},
        {"gun_sp1", ARMS_TYPE::MAX_NUM, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 0},
        {"ring_attack", ARMS_TYPE::MAX_NUM, ARMS_KIND::MAX_NUM, AGENT_TYPE::MAX_NUM, 0},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(ArmsDef::GetArmsTypeNameType(each.name), each.type) << each.name;
        EXPECT_EQ(ArmsDef::GetArmsTypeNameKind(each.name), each.kind) << each.name;
        EXPECT_EQ(ArmsDef::GetArmsTypeNameAgentType(each.name), each.role) << each.name;
        EXPECT_EQ(ArmsDef::GetArmsTypeSp(each.name), each.sp) << each.name;
    }
}

TEST_F(RosterTest, SkillsOfAKindThatDontAddUpGiveWayToTheStronger) {
    const auto skill = [](ARMS_SKILL_KIND kind, float a, float b, bool alone) {
        ArmsSkillParam param;
        param._kind = kind;
        param._value = a;
        param._value_2 = b;
        param._not_duplicate = alone;
        return param;
    };
    // Skills that stand alone replace one another within their kind. The entry with 10 and 5 holds
    // against 5 and 5, but gives way to 5 and 10, so the first value doesn't decide by itself.
    List<ArmsSkillParam> skills{skill(ARMS_SKILL_KIND::ADD_ATK, 10, 5, true)};
    ArmsDef::OverrideAccSkill(skills, skill(ARMS_SKILL_KIND::ADD_ATK, 5, 5, true));
    EXPECT_EQ(skills[0]._value, 10);
    ArmsDef::OverrideAccSkill(skills, skill(ARMS_SKILL_KIND::ADD_ATK, 5, 10, true));
    EXPECT_EQ(skills[0]._value, 5);
    // Without the mark it is added beside the others, even though the kind is the same. That makes
    // two entries, and the next kind takes the third place.
    ArmsDef::OverrideAccSkill(skills, skill(ARMS_SKILL_KIND::ADD_ATK, 1, 1, false));
    ArmsDef::OverrideAccSkill(skills, skill(ARMS_SKILL_KIND::HALF_STOMACH, 9, 9, true));
    ArmsDef::OverrideAccSkill(skills, skill(ARMS_SKILL_KIND::HALF_STOMACH, 3, 3, true));
    ASSERT_EQ(skills.size(), 3u);
    // For this kind the smaller value is the better one, so 3 takes the place of 9.
    EXPECT_EQ(skills[2]._value, 3);
}

TEST_F(RosterTest, CampCatsGrowAndAreSold) {
    CampCatInventoryList& cats = *player->m_Inventory._camp_cat;
    EXPECT_FALSE(cats.AddItem(0));
    ASSERT_TRUE(cats.AddItem(4001));
    // Numbers in the inventory begin at 1, so this is the cat just added.
    CampCatInventory& cat = *cats.GetItem(1);
    EXPECT_EQ(cat.SellPrice(), 100);
    EXPECT_EQ(CampCatDef::GetEvolutionMaterial(4001, 0)->_material_01, 1161);
    EXPECT_EQ(CampCatDef::GetEvolutionMaterial(4013, 0)->_material_01, 1169);  // of its camp
    cat.GrowInc(3);
    EXPECT_EQ(cat.SellPrice(), 101);
    EXPECT_EQ(cat.GetSkill().size(), 1u);
    // Three steps and two more reach the end, and for a growth of 4 there is no material any
    // longer.
    cat.GrowInc(2);
    EXPECT_TRUE(cat.IsGrowMax());
    EXPECT_FALSE(CampCatDef::GetEvolutionMaterial(4001, 4));
    // NONE asks for cats of whatever camp, not for cats without one.
    EXPECT_EQ(cats.GetItems(AGENT_CAMP::NONE).Count(), 1);
    EXPECT_EQ(cats.GetItems(AGENT_CAMP::OUKA).Count(), 0);
}

TEST_F(RosterTest, StocksAndLocks) {
    UserArmsUnlockData& unlocks = player->m_ArmsUnlockData;
    // The list goes by the number of the camp, and 11 is the place of VISION. Seven levels of
    // training give seven skills.
    unlocks._camp_training_lv[11] = 7;
    EXPECT_EQ(unlocks.GetCampTrainingLevel(AGENT_CAMP::VISION), 7);
    EXPECT_EQ(ArmsDef::GetCampTrainingPassiveSkillList(AGENT_CAMP::VISION, 7).size(), 7u);
}

}  // namespace
}  // namespace zel
