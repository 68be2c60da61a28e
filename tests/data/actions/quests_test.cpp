/*
 * Puts a player's progress through rules about stages: who may set out and for what price, what a
 * skip or a refill costs, which party is kept or recommended for a stage, and which features open.
 * The fixture prepares one store, and tests change it through User(), Quests() and Bag(), then ask
 * Check for a refusal or let Perform carry the action out, and read the store again. A refusal is
 * true when something stands in the way, while the result of Perform is true on success. Tests
 * that swap the shared parameters must put the old pointer back.
 */
#include "data/actions/quests.h"

#include <gmock/gmock.h>

#include "../player/store_test.h"
#include "data/actions/quests_features.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/event.h"
#include "data/defs/params/quest.h"
#include "data/player/agent_def.h"
#include "data/player/agent_info.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// kStranger is not among the agents whom SetUp hands out, and kFeastAnn is kAnn in another dress,
// under an id of her own.
constexpr AGENT_ID kNobody{}, kAnn{1}, kGold{2}, kPico{3}, kStranger{9}, kFeastAnn{99};
constexpr int kTicket = QuestDef::SKIP_TICKET, kSmallDrink = 7100;

// The player stands before the third stage of the second area.
class QuestsTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        store->InitUserGameDataSetting();
        for (const AGENT_ID id : {kAnn, kGold, kPico}) User().ObtainAgent(id);
        Quests().GetUnlockParam(1).SetUnlock();
        // With progress 10 in area 1 and 2 in area 2, stage 13 is the furthest that may be played
        // and 14 is still refused. Other tests lean on this border.
        Quests().GetUnlockParam(1)._stage_progress = 10;
        Quests().GetUnlockParam(2).SetUnlock();
        Quests().GetUnlockParam(2)._stage_progress = 2;
    }
    UserGameData& User() { return *store->m_UserGameData; }
    UserQuestUnlockData& Quests() { return User().m_QuestUnlockData; }
    MaterialInventoryList& Bag() { return *User().m_Inventory._material; }
};

TEST_F(QuestsTest, SettingOutTakesPointsAndMakesFriends) {
    const SetOut out{.choice = {13}, .party = {{kGold}}};
    // Both numbers are read before Perform, which takes the points from the same store.
    const int ap = User().GetAp(), cost = ApCost(out.choice);
    ASSERT_GT(cost, 0);
    const auto bill = Perform(out);
    ASSERT_TRUE(bill) << bill.refused.Why();
    EXPECT_EQ(bill->ap, cost);
    EXPECT_EQ(User().GetAp(), ap - cost);
    EXPECT_GT(User().m_AgentUnlockData.GetParam(kGold)->_friendship, 0);
    // This zero is also the starting point for the last check, where kAnn's friendship grows
    // although kFeastAnn is the one who went.
    EXPECT_EQ(User().m_AgentUnlockData.GetParam(kAnn)->_friendship, 0);
    EXPECT_EQ(store->m_UserSettingData->m_QuestLastStageId, 13);

    User().ObtainAgent(kFeastAnn);  // whoever is fond in one dress is so in the other
    ASSERT_TRUE(Perform(SetOut{.choice = {13}, .party = {{kFeastAnn}}}));
    EXPECT_GT(User().m_AgentUnlockData.GetParam(kAnn)->_friendship, 0);
}

TEST_F(QuestsTest, SomeCantSetOut) {
    // A case that leaves out ap gets 10 points, so only the last one, with 0, is refused for want
    // of them.
    const struct {
        const char* why;
        SetOut out;
        int ap = 10;
    } cases[] = {
        {"プレイできません", {.choice = {14}, .party = {{kAnn}}}},     // not yet reached
        {"プレイできません", {.choice = {99999}, .party = {{kAnn}}}},  // there is none
        {"エージェントがいません", {.choice = {13}, .party = {{kNobody}}}},
        {"コンプリート", {.choice = {13}, .party = {{kAnn}}, .is_skip = true}},
        {"APが足りません", {.choice = {13}, .party = {{kAnn}}}, 0},
    };
    for (const auto& each : cases) {
        // Taking off the difference leaves the same points whatever came before: nothing goes
        // while 10 are wanted and 10 are there, and all 10 go before the last case.
        User().SubAp(User().GetAp() - each.ap);
        const auto bill = Perform(each.out);
        EXPECT_FALSE(bill) << each.why;
        EXPECT_THAT(bill.refused.Why(), HasSubstr(each.why));
        // A refused action must not have taken its price.
        EXPECT_EQ(User().GetAp(), each.ap);
    }
    // Where there are no missions, a victory is all that is asked for.
    const int shelf = QuestDef::GetAreaData(500'001)->GetStageIds().front();
    EXPECT_THAT(CheckSkip(*QuestDef::GetStageData(shelf)).Why(), HasSubstr("一度クリアする"));
}

// A stage asks for camps or, if it has none, for a colour.
TEST_F(QuestsTest, SomeStagesChooseWhoMayCome) {
    const auto before = Params::s_Quest;
    // A copy, so that the rules written below don't reach the parameters that other tests share.
    const auto rules = Make<QuestCmnParam>(*before);
    // The type that beats the enemies: for TECHNICAL ones it would be ATTACK.
    const AGENT_TYPE enemies = QuestDef::GetStageData(13)->QuestDiff().Em_Type,
                     better = BattleDef::GetAdvantageType(enemies);
    // Sets a single rule for the stage with both conditions switched on, and returns the reason
    // for refusal or an empty text. The changed parameters are in place only while CheckParty
    // runs.
    const auto check = [&](AGENT_ID agent, AGENT_CAMP camp, int stage = 13) {
        StageMemberRule rule;
        rule.m_StageId = stage;
        rule.m_IsOnlyAdvantage = rule.m_IsOnlyCamp = true;
        rule.m_Camp = {camp};
        rules->PlayStageMemberRules = {rule};
        Params::s_Quest = rules;
        const Refusal why = CheckParty({stage}, {{agent}});
        Params::s_Quest = before;
        return why ? why.Why() : "";
    };
    for (const AGENT_ID agent : {kAnn, kGold, kPico}) {
        const AGENT_CAMP own = AgentDef::GetCamp(agent)[0],
                         other = own == AGENT_CAMP{1} ? AGENT_CAMP{2} : AGENT_CAMP{1};
        const bool suits = AgentDef::GetType(agent) == better;
        // The right camp is enough, even for an agent whose colour wouldn't do, though
        // m_IsOnlyAdvantage is on as well.
        EXPECT_EQ(check(agent, own), "");
        EXPECT_THAT(check(agent, other), HasSubstr("陣営以外"));
        // HasSubstr("") matches any text, so for an agent who suits, this line proves nothing; the
        // next one demands that there be no refusal.
        EXPECT_THAT(check(agent, AGENT_CAMP::NONE), HasSubstr(suits ? "" : "タイプ以外"));
        EXPECT_EQ(check(agent, AGENT_CAMP::NONE).empty(), suits);
        EXPECT_EQ(check(agent, AGENT_CAMP::NONE, 20040101), "") << "nobody beats all colours";
    }
}

TEST_F(QuestsTest, ATicketTakesThePlaceOfABattle) {
    const SetOut out{.choice = {5}, .party = {{kAnn}}, .is_skip = true};
    // All three missions of stage 5 are done, so the only thing left to refuse is the lack of
    // tickets.
    Quests().SetChallengeClear(5, {true, true, true}, false, false);
    EXPECT_THAT(out.Check(User()).Why(), HasSubstr("不足"));
    // Two tickets, so that the one left over shows the price of a skip.
    Bag().AddItem(kTicket, 2);
    ASSERT_TRUE(Perform(out));
    EXPECT_EQ(Bag().GetAmount(kTicket), 1);
    EXPECT_EQ(User().m_AgentUnlockData.GetParam(kAnn)->_friendship, 0) << "nobody fought";
}

TEST_F(QuestsTest, PointsComeBackForDrinksAndGems) {
    // A refill without an item is paid in gems, and is_bp turns it from action points to battle
    // points.
    const RefillPoints drink{.item = kSmallDrink}, gems, battle{.is_bp = true};
    Bag().AddItem(kSmallDrink, 1);
    EXPECT_TRUE(drink.Check(User())) << "nothing is missing";
    User().SubAp(8);
    EXPECT_EQ(*Perform(drink), 7);
    EXPECT_TRUE(drink.Check(User())) << "the bottle is empty";
    // With no gems left the refusal can be seen, and the sum at the end is known: of the 250 added
    // below, two refills take 200 and leave 50.
    User().SubGem(User().m_Status.m_Gem, false);
    EXPECT_THAT(gems.Check(User()).Why(), HasSubstr("ジェム"));
    User().AddGem(250, false);
    EXPECT_EQ(*Perform(gems), 17);  // over the most
    User().SubBp(5);
    EXPECT_EQ(*Perform(battle), 5);
    EXPECT_EQ(User().m_Status.m_Gem, 50);
}

TEST_F(QuestsTest, APartyIsKeptByTheKindOfItsStage) {
    // The test rewrites m_BattleMode on this one stage, as the size of the party follows from it:
    // 1 for SINGLE, 2 for BUDDY, 4 for TAG.
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(13);
    store->m_UserSettingData->m_AgentID = kStranger;
    EXPECT_THAT(StoredParty(*stage).agents, ElementsAre(kAnn)) << "whoever isn't here can't come";
    stage->m_BattleMode = BATTLE_MODE::BUDDY;
    QuestParty party = StoredParty(*stage);
    ASSERT_EQ(party.Members().Count(), 2);
    party.agents = {kAnn, kGold};
    // kGold is already in the second place, so the two change places: {kAnn, kGold} becomes
    // {kGold, kAnn}.
    party.Place(0, kGold);
    EXPECT_THAT(party.agents, ElementsAre(kGold, kAnn)) << "nobody stands in two places";
    StoreParty(*stage, party);
    EXPECT_THAT(StoredParty(*stage).agents, ElementsAre(kGold, kAnn));
    stage->m_BattleMode = BATTLE_MODE::TAG;
    EXPECT_EQ(StoredParty(*stage).agents.Count(), 4);
    stage->m_BattleMode = BATTLE_MODE::SINGLE;
    EXPECT_EQ(StoredParty(*stage).agents.Count(), 1);
}

// An event may be tried with somebody whom a fair lends. The story waits for one's own.
TEST_F(QuestsTest, WhoIsLentStaysOutOfTheStory) {
    AGENT_ID lent = kNobody;
    const auto campaign = Make<EntityCampaign>();
    campaign->kind = CAMPAIGN_KIND::PICKUP_GACHA;
    // The fair has to be still running for its agent to be lent.
    campaign->end_date = DateTime::From({2100, 1, 1});
    store->m_Campaign["fair"] = campaign;
    // Takes the first agent whom the master data marks for a pickup and gives the campaign the
    // same number, which ties the two together. The search ends only at such an agent, so the data
    // must hold one.
    for (int id = 1; lent == kNobody; ++id)
        if (const auto* info = AgentDef::FindAgent(AGENT_ID{id}); info && info->_pickup > 0)
            lent = AGENT_ID{id}, campaign->num = info->_pickup;
    store->m_UserSettingData->m_AgentID = lent;
    EXPECT_THAT(StoredParty(*QuestDef::GetStageData(2110101)).agents, ElementsAre(lent));
    EXPECT_THAT(StoredParty(*QuestDef::GetStageData(13)).agents, ElementsAre(kAnn));
}

TEST_F(QuestsTest, WhomAnEventCannotDoWithoutLeadsItsParty) {
    constexpr int kEvent = 211, kFirst = 2110101;
    const auto event = store->m_EventQuest[kEvent] = Make<EntityEventQuest>();
    event->event_id = kEvent, event->ex_tower_kind = EX_TOWER_KIND::BOND;
    const auto shipped = Params::s_Event;
    const auto events = Make<EventCmnParam>(*shipped);
    Params::s_Event = events;
    // The loop below reaches this entry through back(), so nothing may be added after it.
    events->BondEventParams.emplace_back()._event_id = kEvent;
    // Each of the three is needed in turn, so a party that merely fell back on the same leader
    // would fail.
    for (const AGENT_ID needed : {kAnn, kGold, kPico}) {
        events->BondEventParams.back()._premise_agent = needed;
        EXPECT_THAT(StoredParty(*QuestDef::GetStageData(kFirst)).agents, ElementsAre(needed));
        EXPECT_THAT(RecommendedParty({kFirst}, {}).agents, ElementsAre(needed));
    }
    Params::s_Event = shipped;
}

TEST_F(QuestsTest, TheBestAgainstAStageIsOfTheRightColour) {
    const QuestParty party = RecommendedParty({13}, {});
    const AGENT_TYPE enemies = QuestDef::GetStageData(13)->QuestDiff().Em_Type;
    // Whether any of the player's agents beats the enemies is worked out from the data, so the
    // test holds whatever colour stage 13 has.
    const bool can = std::ranges::any_of(List<AGENT_ID>{kAnn, kGold, kPico}, [&](AGENT_ID id) {
        return BattleDef::CheckAdvantageType(AgentDef::GetType(id), enemies);
    });
    EXPECT_EQ(HasAdvantage(*QuestDef::GetStageData(13), party), can);
}

TEST_F(QuestsTest, FeaturesOpenOneByOneAndWaitToBeTold) {
    List<SYSTEM_LOCK_KIND> opened;
    while (const auto next = NextFeature()) {
        // NextFeature moves on only because each feature is opened below; this bound ends the loop
        // if one were offered again and again.
        ASSERT_LT(opened.Count(), 20);
        opened.push_back(next->_kind);
        ASSERT_TRUE(Perform(OpenFeature{*next}));
        EXPECT_TRUE(OpenFeature{*next}.Check(User())) << "once only";
    }
    ASSERT_GE(opened.Count(), 4);
    EXPECT_EQ(opened.back(), SYSTEM_LOCK_KIND::ADD_AP);
    EXPECT_EQ(User().m_Status.GetMaxAp(), 12) << "stages 5 and 10 each raise it";
    EXPECT_TRUE(Quests().IsUnlockAuto());
    EXPECT_FALSE(Quests().IsUnlockHard());
}

}  // namespace
}  // namespace zel
