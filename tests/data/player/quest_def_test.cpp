/*
 * Checks the rules for areas, stages, events, agents and stories against the real master data,
 * with the player's progress and the server's events put in by hand. The fixture loads the tables
 * and swaps the shared event parameters for a copy that tests may extend. Run then tells the store
 * that an event is held, which many answers depend on: the same stage is open, closed, harder or
 * dearer by the kind and dates of its event. Most of it goes through QuestDef, with AgentDef,
 * EventDef, ArmsDef and NovelDef for what surrounds a battle.
 */
#include "data/player/quest_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"

#include <gmock/gmock.h>

#include "../../camps.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/quest.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/event_def.h"
#include "data/player/novel_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_progress.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "store_test.h"

namespace zel {
namespace {

using namespace QuestDef;
using testing::ElementsAre;
using testing::IsEmpty;

// The numbers contain each other: event 301, its area 01, and stage 03 in that area.
constexpr int kNest = 30101, kNestStage = 3010103;  // of event 301, a big boss

class QuestDefTest : public StoreTest {
  protected:
    void SetUp() override {
        StoreTest::SetUp();
        store->LoadAssetBundleMasterData();
        // A copy, so that entries pushed by a test don't reach the loaded parameters. events and
        // Params::s_Event are the same object.
        events = Make<EventCmnParam>(*Params::Event());
        Params::s_Event = events;
    }
    void TearDown() override {
        StoreTest::TearDown();
        // Replaces the copy that Params::s_Event still points to.
        Params::LoadAtStart();
    }
    // Replaces whatever was held under the same id, so a test can change the kind of an event by
    // calling it again. The returned pointer is the one in the store, and changing it changes the
    // event.
    Ptr<EntityEventQuest> Run(int event_id, EX_TOWER_KIND kind, const char* end = "2027/01/01 00:00:00") {
        const auto event = Make<EntityEventQuest>();
        event->event_id = event_id;
        event->ex_tower_kind = kind;
        event->start_date = *DateTime::Parse("2026/12/01 00:00:00");
        event->end_date = *DateTime::Parse(end);
        return store->m_EventQuest[event_id] = event;
    }

    Ptr<EventCmnParam> events;
};

TEST_F(QuestDefTest, AreasHaveTheirPlacesAndStages) {
    EXPECT_EQ(GetAreaData(QUEST_KIND::STORY, 2)->m_AreaId, 2);
    EXPECT_EQ(GetAreaData(QUEST_KIND::HARD_STORY, 2)->m_Condition, 2);
    EXPECT_EQ(GetAreaData(999), nullptr);
    EXPECT_EQ(GetClearedUnlockAreaList(3).Count(), 1);
    EXPECT_EQ(GetQuestMap(73), QUEST_MAP::MAP_01);

    const Ptr<QuestAreaData> area = GetAreaData(2);
    EXPECT_EQ(area->GetStageCount(), 10);
    // Stages are asked for by their number from 1 on: with ten stages to an area, the third of
    // area 2 is 13. A number past the end gives null.
    EXPECT_EQ(area->GetStageData(3)->m_StageId, 13);
    EXPECT_EQ(area->GetStageData(11), nullptr);
    // StageList counts from 0, so index 9 is the tenth stage. It must lead back to the very same
    // area object, not to an equal one.
    EXPECT_EQ(&area->StageList()[9]->AreaData(), area.get());
    EXPECT_EQ(GetStageName(*GetStageData(13)), area->m_AreaName + "\n2-3");
}

TEST_F(QuestDefTest, StagesBringBossesMissionsAndRewards) {
    const Ptr<QuestStageData> stage = GetStageData(15);
    EXPECT_THAT(stage->QuestDiff().KeySpEmSetList, ElementsAre(ENEMY_ID::SPOILER, ENEMY_ID::THIEF));
    EXPECT_EQ(stage->QuestDiff().Em_Row_Lv, 15);
    EXPECT_EQ(stage->GetMasterClearReward(false, false).m_Count, 25);
    EXPECT_EQ(stage->GetMasterClearReward(false, false).m_Data, 0);
    EXPECT_TRUE(ValidChallengeMission(*stage));
    EXPECT_GE(stage->m_ChallengeMissionList[0]->GetCondition(), 0);
    // The description comes with its number filled in.
    EXPECT_EQ(stage->m_ChallengeMissionList[0]->GetDescription().find("{0}"), std::string::npos);
    EXPECT_FALSE(ValidChallengeMission(*GetStageData(10001)));  // the tutorial
    EXPECT_FALSE(GetStageData(10001)->IsPopGoldPanel());
    EXPECT_TRUE(stage->IsPopGoldPanel());
    EXPECT_FALSE(IsBigBossStage(*stage));
    EXPECT_TRUE(IsBigBossStage(*GetStageData(kNestStage)));  // by its boss, although no event runs
}

TEST_F(QuestDefTest, PlayingCostsPoints) {
    const QuestCmnParam& rules = *Params::Quest();
    const Ptr<QuestStageData> first = GetStageData(1), story = GetStageData(15), nest = GetStageData(kNestStage);
    // The first stage is free unless the first flag is set, while the story stage further on costs
    // its points without it.
    EXPECT_EQ(GetApCost(*first, false, false, false), 0);
    EXPECT_EQ(GetApCost(*first, true, false, false), first->m_CostAP);
    // The two last flags raise the price of the event's stage but not that of a story stage.
    EXPECT_EQ(GetApCost(*story, false, true, true), story->m_CostAP);
    EXPECT_EQ(GetApCost(*nest, true, true, false), nest->m_CostAP + rules.ExModeAddAp);
    // The second extra mode has an amount of its own, which takes the place of the first one's and
    // isn't added to it.
    EXPECT_EQ(GetApCost(*nest, true, true, true), nest->m_CostAP + rules.Ex2ModeAddAp);
    const auto campaign = Make<EntityCampaign>();
    campaign->kind = CAMPAIGN_KIND::CAMPAIGN;
    campaign->code = "normal_free";
    campaign->start_date = *DateTime::Parse("2026/12/01 00:00:00");
    campaign->end_date = *DateTime::Parse("2027/01/01 00:00:00");
    // Campaigns are found by their code, so the key has to match it.
    store->m_Campaign["normal_free"] = campaign;
    // This campaign makes story stages free even with the first flag set; stages of events keep
    // their price.
    EXPECT_EQ(GetApCost(*story, true, false, false), 0);
    EXPECT_EQ(GetApCost(*nest, true, false, false), nest->m_CostAP);
}

TEST_F(QuestDefTest, EventsRuleTheirAreas) {
    EXPECT_EQ(GetExTowerKind(kNest), EX_TOWER_KIND::MAX_NUM);  // the server hasn't opened it
    // Asked by event, the kind is known from the parameters alone. Asked by area, as above, it
    // needs the event in the store.
    EXPECT_EQ(EventDef::GetExTowerKind(301), EX_TOWER_KIND::BIG_BOSS);
    Run(301, EX_TOWER_KIND::BIG_BOSS, "2026/12/02 00:00:00");
    EXPECT_EQ(GetExTowerKind(kNest), EX_TOWER_KIND::BIG_BOSS);
    EXPECT_EQ(GetEventQuestFirst(EX_TOWER_KIND::BIG_BOSS), nullptr);  // it is over …
    EXPECT_NE(GetEventQuest(301), nullptr);                           // … but known

    const Ptr<QuestStageData> stage = GetStageData(kNestStage);
    EXPECT_TRUE(IsQuestSkip(*stage));
    EXPECT_FALSE(IsAdvMemberOnly(*stage));
    EXPECT_THAT(GetCampOnly(*stage, false), ElementsAre(AGENT_CAMP::NONE));
    // The extra mode isn't offered here, but it is as soon as the event is held again as a
    // fortress that lasts until 2027.
    EXPECT_FALSE(CheckExMode(*stage));
    Run(301, EX_TOWER_KIND::FORTRESS);
    EXPECT_TRUE(CheckExMode(*stage));
    EXPECT_TRUE(IsAdvMemberOnly(*stage));
    // The flag lets progress lead on to the hard mode, and it takes effect only while the event is
    // held as BIG_BOSS.
    events->BigBossEventParams[0]._is_progress_to_hard = true;
    EXPECT_FALSE(ValidHard(*stage));  // a fortress has its own record
    Run(301, EX_TOWER_KIND::BIG_BOSS);
    EXPECT_TRUE(ValidHard(*stage));
    EXPECT_TRUE(ValidExDifficulty(*stage));
}

TEST_F(QuestDefTest, EventsFavourAgents) {
    QuestPointEventParam point;
    point._event_id = 12;
    point._agent_id = AGENT_ID{5};
    // These lists are texts in brackets, which EventDef takes apart.
    point._add_main_bonus_agent_list = "[6]";
    point._bonus_agent_list = "[5, 7]";
    events->PointEventParams.push_back(point);
    QuestBondEventParam bond;
    bond._event_id = 13;
    bond._premise_agent = AGENT_ID{9};
    // The text holds a backslash and an n, as a table would, and the message must come out with a
    // real line break.
    bond._premise_lock_message = "まず\\n仲間に";
    events->BondEventParams.push_back(bond);
    const auto kind = EX_TOWER_KIND::POINT;
    // The agent of the event comes first, then the main bonus list, then the other bonuses. Nobody
    // is taken out twice over, so agent 5 appears two times; callers that count have to mind that.
    EXPECT_THAT(EventDef::GetEventAgents(12, kind), ElementsAre(AGENT_ID{5}, AGENT_ID{6}, AGENT_ID{5}, AGENT_ID{7}));
    EXPECT_THAT(EventDef::GetMainBonusEventAgents(12, kind), ElementsAre(AGENT_ID{5}, AGENT_ID{6}));
    // An event without parameters favours nobody, which is an empty list and no failure.
    EXPECT_THAT(EventDef::GetEventAgents(99, kind), IsEmpty());
    const List<AGENT_ID> hunters = EventDef::GetEventAdvantageAgents(301, EX_TOWER_KIND::BIG_BOSS);
    ASSERT_FALSE(hunters.empty());
    EXPECT_EQ(AgentDef::GetAgent(hunters[0])._adv_attribute, 3);  // of birds
    EXPECT_EQ(EventDef::GetEventPromiseMessage(*Run(13, EX_TOWER_KIND::BOND)), "まず\n仲間に");
    EXPECT_EQ(EventDef::GetEventPromiseAgent(*Run(13, EX_TOWER_KIND::BOND)), AGENT_ID{9});

    List<event_mark_incentive_tblRow> marks(4);
    // The rows run from the dearest to the cheapest on purpose, with two that need the same.
    for (const auto& [i, need] : {std::pair(0, 300), {1, 200}, {2, 200}, {3, 100}}) marks[i]._point = need;
    // The next reward is the lowest one that needs more than the points at hand. With 100 points
    // that is 200, and of the two equal rows the first is taken. With 300 nothing lies above, so
    // the result is null.
    EXPECT_EQ(EventDef::GetNextMarkIncentive(marks, 100), &marks[1]);
    EXPECT_EQ(EventDef::GetNextMarkIncentive(marks, 300), nullptr);
}

TEST_F(QuestDefTest, AgentsBringTheirOwnSkills) {
    constexpr AGENT_ID ann{1};
    const agent_master_tblRow& info = AgentDef::GetAgent(ann);
    // From 60 on the improved skill takes the place of the plain one; 59 is the last value before
    // it.
    EXPECT_EQ(AgentDef::GetPassiveSkillEmploy(ann, 1, 59), info._passive_skill_01);
    EXPECT_EQ(AgentDef::GetPassiveSkillEmploy(ann, 1, 60), info._passive_skill_01_up);
    // There is nothing in the third place yet, which is told by 0 and not by an error.
    EXPECT_EQ(AgentDef::GetPassiveSkillEmploy(ann, 3, 60), 0);
    // Tells at which value the skill changes next, or 0 when no change is left to come.
    EXPECT_EQ(AgentDef::GetAgentPassiveSkillNext(ann, 2, 10), 60);
    EXPECT_EQ(AgentDef::GetAgentPassiveSkillNext(ann, 2, 60), 0);

    // Two guns of its own are one kind of arms.
    const List<int> own = ArmsDef::GetArmsPersonalItems(ann, true, false);
    AgentEquip equip;
    const auto items = std::make_shared<ArmsInventoryList>();
    // Puts the agent's first own item of this kind into the slot. FAIL leaves the lambda without a
    // value, so the lambda can't return one.
    const auto wear = [&](List<int>& slots, std::size_t slot, ARMS_KIND kind) {
        for (const int id : own)
            if (ArmsDef::GetArmsPersonal(kind, id)) {
                const auto item = Make<ArmsInventory>(id);
                // A slot holds the item's place in the inventory, counted from 1, and not its id.
                // It has to be set before the item is added, while Count() + 1 is still the new
                // place.
                item->_idx = slots[slot] = items->Count() + 1;
                items->_list.push_back(item);
                return;
            }
        FAIL() << "Ann has no " << EnumText(kind);
    };
    // The equipment shares this list, so items that wear adds afterwards are found through it.
    equip.m_Others = items;
    EXPECT_FALSE(AgentDef::GetSeriesSkill(ann, equip));
    wear(equip._arms_gun, 0, ARMS_KIND::GUN);
    wear(equip._arms_gun, 1, ARMS_KIND::GUN);
    // Two guns reach only the first skill of the series. The tank is a second kind and brings the
    // next one.
    EXPECT_EQ(AgentDef::GetSeriesSkill(ann, equip)._skill_id, info._series_skill[0]);
    wear(equip._arms_tank, 0, ARMS_KIND::TANK);
    EXPECT_EQ(AgentDef::GetSeriesSkill(ann, equip)._skill_id, info._series_skill[1]);

    EXPECT_TRUE(AgentDef::IsSwordTypeAgent(BTL_ICON_EFFECT::SWORD, AGENT_ID{47}));
    EXPECT_FALSE(AgentDef::IsSwordTypeAgent(BTL_ICON_EFFECT::SWORD, AGENT_ID{48}));
    EXPECT_TRUE(AgentDef::IsGunTypeMatchAgent(BTL_ICON_EFFECT::GRENADE, ann));
    EXPECT_FALSE(AgentDef::IsGunTypeMatchAgent(BTL_ICON_EFFECT::NORMAL, ann));

    // Agent 2 joins after stage 5, which the text in AgentsTellWhatMakesThemJoin shows as 1-5.
    const SO_AgentInitialParam gordo = AgentDef::GetUnlockCondition(AGENT_ID{2});
    EXPECT_EQ(gordo._terms_ptn, AGENT_UNLOCK_TERMS_PTN::QUEST_STAGE);
    EXPECT_EQ(gordo._terms_stage_id, 5);
}

TEST_F(QuestDefTest, CampsSupportAPartyOnceTheyAreOpen) {
    const AGENT_ID ann{1};
    const AGENT_CAMP camp = AgentDef::GetPrimaryCamp(ann);
    // Counts and levels come as one value per camp, in the order of the enum.
    const auto place = static_cast<std::size_t>(camp);
    const List<AGENT_ID> mates = AgentsOf(camp);
    // The party below takes three of them by index, so the test has to stop here if there are
    // fewer.
    ASSERT_GE(mates.Count(), 3);
    EXPECT_TRUE(mates.Contains(ann));
    // The empty place in the middle isn't counted as a member: three mates, not four.
    const List<AGENT_ID> party{mates[0], mates[1], AGENT_ID{}, mates[2]};
    EXPECT_EQ(AgentDef::GetCampCounts(party)[place], 3);
    // As long as the server hasn't switched the support on, the level is -1 whatever the party is.
    // With the switch, three mates reach level 2.
    EXPECT_EQ(AgentDef::GetCampLevels(party)[place], -1);
    store->SetRemoteParam({"CampBuffEnable:True"});
    EXPECT_EQ(AgentDef::GetCampLevels(party)[place], 2);
    // The empty camp is left out along with its separator.
    EXPECT_EQ(AgentDef::GetCampName({AGENT_CAMP{3}, AGENT_CAMP{}, AGENT_CAMP{4}}), "オウカ / ブルーハット");
}

TEST_F(QuestDefTest, AgentsTellWhatMakesThemJoin) {
    const Ptr<QuestStageData> stage = GetStageData(5);
    EXPECT_EQ(AgentDef::GetUnlockTerms(AGENT_ID{2}), fmt::format("{} 1-5クリア", stage->AreaData().m_AreaName));
    // Agent 2 has no condition on other agents, so even a player without any unlocked agent
    // passes.
    EXPECT_TRUE(AgentDef::CheckEmpPremise(AGENT_ID{2}, UserAgentUnlockData()));
}

TEST_F(QuestDefTest, StoriesAreFoundByWhatOpensThem) {
    // The number 10001 is both the stage that opens this story and the id of the story itself, so
    // three ways lead to the same row.
    const Novel_TblRow* victory = NovelDef::GetNovel(NOVEL_KIND::STAGE_CLEAR, 10001);
    ASSERT_TRUE(victory);
    EXPECT_EQ(victory, NovelDef::GetNovel(10001));
    EXPECT_EQ(victory, NovelDef::GetGroupNovel("Chapter1", NOVEL_KIND::STAGE_CLEAR, 10001));
    // A story is found only in its own group, even if kind and stage fit.
    EXPECT_EQ(NovelDef::GetGroupNovel("Chapter2", NOVEL_KIND::STAGE_CLEAR, 10001), nullptr);
    EXPECT_TRUE(NovelDef::GetGroupList("Chapter1").Contains(victory));
}

TEST_F(QuestDefTest, StagesCanBePlayedOnceTheyAreReached) {
    UserQuestUnlockData& quests = store->m_UserGameData->m_QuestUnlockData;
    const auto valid = [](int stage) { return ValidStage(stage, false, false, true); };
    // The stage the player stands before can be played, but not the one after it. A stage that
    // doesn't exist is simply not valid.
    const int reached = quests.GetCurrentStageId();
    EXPECT_TRUE(valid(reached));
    EXPECT_FALSE(valid(reached + 1));
    EXPECT_FALSE(valid(99999999));

    EXPECT_FALSE(valid(kNestStage));  // its event is unknown
    // This kind needs no progress: the stage is open as long as the event runs, and shut once its
    // end has come.
    const Ptr<EntityEventQuest> event = Run(301, EX_TOWER_KIND::GUERRILLA);
    EXPECT_TRUE(valid(kNestStage));
    event->end_date = event->start_date;
    EXPECT_FALSE(valid(kNestStage));

    Run(301, EX_TOWER_KIND::GOLD);
    QuestUnlockParam& nest = quests.GetUnlockParam(kNest);
    // The third stage needs the two before it, so 2 would be enough if the area weren't locked.
    nest._stage_progress = 2;
    EXPECT_FALSE(valid(kNestStage));  // locked, and no key opens it
    nest.SetUnlock();
    EXPECT_TRUE(valid(kNestStage));
    // Unlocking the area isn't enough either: with one stage won, the second is next and the third
    // stays shut.
    nest._stage_progress = 1;
    EXPECT_FALSE(valid(kNestStage));

    const Ptr<QuestStageData> first = GetStageData(1);
    EXPECT_FALSE(CheckQuestSkip(*first));
    // Winning the stage doesn't yet allow skipping it; its three challenge missions have to be
    // done as well.
    quests.GetUnlockParam(1)._stage_progress = 1;
    EXPECT_FALSE(CheckQuestSkip(*first));
    quests.SetChallengeClear(1, {true, true, true}, false, false);
    EXPECT_TRUE(CheckQuestSkip(*first));
}

}  // namespace
}  // namespace zel
