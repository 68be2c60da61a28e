/*
 * Ends battles for a prepared player and checks what is paid, counted, opened and told. The
 * fixture makes a fresh player with two agents, sets the progress to just before the stage and
 * begins a battle; End then puts the result into the setting and hands it to
 * SaveLastResultQuestSkip, which changes the player's data and returns the opened stage, the
 * rewards and the messages. The tests compare the player before and after. The player and the
 * parameter tables are shared between tests, so the fixture starts the player over each time, and
 * the test that exchanges the event parameters puts the shipped ones back.
 */
#include "battle/flow/rewards.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/event.h"
#include "data/player/quest_def.h"

#include <gmock/gmock.h>

#include "../../accepted.h"
#include "../../changed_fields.h"
#include "../../data/player/counters.h"
#include "../agent/party.h"
#include "battle/agent/battle_setup.h"
#include "data/defs/enums/mode.h"
#include "data/defs/item_count.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/object/random.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"

namespace zel {
namespace {

using testing::ElementsAre;

constexpr AGENT_ID kAnn{1}, kSecond{2};
// Stage numbers run on through the areas by tens: the second area begins after 10, so its third
// stage is 13.
constexpr int kArea = 2, kStage = 13;

// A battle on the third stage of the second area, as far as the player has come.
class RewardsTest : public PartyTest {
  protected:
    RewardsTest() {
        SysDataStore& store = *Sys::DataStore();
        // The tables are loaded only if the stage is not known yet, since they outlast a single
        // test.
        if (!QuestDef::ExistStageId(kStage)) store.LoadAssetBundleMasterData();
        store.InitUserGameDataSetting();
        for (const AGENT_ID id : {kAnn, kSecond}) User().ObtainAgent(id);
        // The agent who fights starts with no experience, so that what a battle gives can be read
        // straight from _exp.
        AgentUnlockParam& beginner = *User().m_AgentUnlockData.GetParam(kSecond);
        beginner.SetStatus(1, false);
        beginner._exp = 0;
        // Two stages are done, which makes the third the next one to win. This is set before
        // Begin, so the battle is set up for a player who has come that far.
        Progress()._stage_progress = 2;
        Begin();
    }
    static UserGameData& User() { return CurrentPlayer(); }
    static QuestUnlockParam& Progress() { return User().m_QuestUnlockData.GetUnlockParam(kArea); }
    static void Begin(int stage = kStage) {
        Setting().SetAgentId(kSecond);
        SetQuestStageData(Setting(), stage);
        // The namespace has to be named here: inside a fixture a bare SetUp would find the member
        // that it has from testing::Test. The gold, experience and kills come after the setup, so
        // that these are the numbers the rewards start from.
        zel::SetUp(Setting(), false);
        Setting().m_Gold = 100;
        Setting().m_Exp = 50;
        Setting().m_KillEmNum = 4;
    }
    // With no answer given, the rewards are those of the battle alone, without anything from the
    // server.
    static ToQuest End(QUEST_RESULT result, const Ptr<JsonResChunkBattleResult>& answer = nullptr) {
        Setting().m_QuestResult = result;
        return SaveLastResultQuestSkip(Setting(), answer);
    }
};

TEST_F(RewardsTest, AVictoryPaysAndOpensTheNextStage) {
    const int gold = User().m_GoldData.GetAmount(), material = 1001;
    ASSERT_TRUE(ItemDef::GetItem(material));
    // One drop of gold and one of a material, with a rank for each. The count of 30 goes to the
    // gold, so the purse must grow by 100 from the battle and 30 from the drop. The check asks for
    // at least 130, as a first victory may pay more.
    Setting().m_Drop_Items = {ItemIdCount(kGoldItem), ItemIdCount(material)};
    Setting().m_Drop_Items[0].count = 30;
    Setting().m_Drop_Ranks = {0, 0};
    const ToQuest next = End(QUEST_RESULT::WIN);
    EXPECT_GE(User().m_GoldData.GetAmount(), gold + 130);
    EXPECT_EQ(User().m_AgentUnlockData.GetParam(kSecond)->_exp, 50);
    EXPECT_EQ(Progress()._stage_progress, 3);
    EXPECT_EQ(next.opened_stage, kStage + 1);
    // Two items dropped, yet one reward is listed.
    EXPECT_EQ(next.rewards.Count(), 1);
    EXPECT_EQ(User().m_AcvRecord.GetValue(ACV_KIND::TOTAL_KILL_BRAVO), 4);

    // The same stage again. Its flag now reads true, which here means that it was cleared before,
    // whatever the name suggests. No rewards are listed, the gold is exactly the 100 of the
    // battle, and the progress stays at 3 because the stage had been counted already.
    Begin();
    EXPECT_TRUE(Setting().m_IsFirstClear) << "it was cleared before";
    const int before = User().m_GoldData.GetAmount();
    EXPECT_TRUE(End(QUEST_RESULT::WIN).rewards.empty());
    EXPECT_EQ(User().m_GoldData.GetAmount(), before + 100);
    EXPECT_EQ(Progress()._stage_progress, 3);
}

// All that a first victory changes in the player's record: in the midst of an area, at its end and at an event's, and
// on a road of one day.
TEST_F(RewardsTest, AVictoryLeavesWhatTheTableTells) {
    const int last = QuestDef::GetExTowerDataList(5).back()->GetStageIds().back(),
              daily = QuestDef::GetExTowerDataList(5100).front()->GetStageIds().front();
    std::string table;
    for (const int stage : {kStage, 20, last, daily}) {
        // Each stage gets the same seed and a fresh player, so that a line of the table doesn't
        // depend on the stages before it.
        Random::Seed(1);
        Sys::DataStore()->InitUserGameDataSetting();
        User().ObtainAgent(kSecond);
        const Ptr<QuestStageData> data = QuestDef::GetStageData(stage);
        // Makes the stage the next one to win, wherever it lies: stage 13 is the third of its
        // area, so the progress becomes 2.
        User().m_QuestUnlockData.GetUnlockParam(data->m_AreaId)._stage_progress = data->m_StageNo - 1;
        Begin(stage);
        Setting().m_ActualParam._use_skill_count = 1;
        // Both pictures of the player are taken after Begin, so that what the setup changes is not
        // put down to the victory.
        const auto counted = Counters(User());
        const std::string before = ToJson(User());
        End(QUEST_RESULT::WIN);
        // Fields are compared by their JSON and counters by their values, and the names of both go
        // into one set. The new value of a counter is left out, so the table tells what changed
        // and not by how much.
        FieldNames changed = ChangedFields(before, ToJson(User()));
        for (const auto& [counter, value] : Counters(User()))
            if (value != counted.at(counter)) changed.insert(counter);
        table += fmt::format("{}: {}\n", stage, fmt::join(changed, ", "));
    }
    ExpectAccepted("tests/battle/flow/victories.txt", table);
}

// One of the towers has no other prizes.
TEST_F(RewardsTest, PrizesOfGoldArePaidAndTold) {
    // The second round plays a stage that is already won, and its gold has to reach 300 as well.
    // Begin puts in 100 each time, so the rest must come from the prizes, and the purse has to
    // grow by just what GetGold tells.
    for (const char* time : {"first", "second"}) {
        Begin(QuestDef::GetExTowerDataList(7).front()->GetStageIds().front());
        const int before = User().m_GoldData.GetAmount();
        End(QUEST_RESULT::WIN);
        EXPECT_GE(Setting().GetGold(), 300) << time;
        EXPECT_EQ(User().m_GoldData.GetAmount(), before + Setting().GetGold()) << time;
    }
}

// Gold, experience and progress stay as they were, though the setting holds 100 gold and 50
// experience; the four kills are counted all the same.
TEST_F(RewardsTest, ADefeatOnlyCounts) {
    const int gold = User().m_GoldData.GetAmount();
    End(QUEST_RESULT::LOSE);
    EXPECT_EQ(User().m_GoldData.GetAmount(), gold);
    EXPECT_EQ(User().m_AgentUnlockData.GetParam(kSecond)->_exp, 0);
    EXPECT_EQ(Progress()._stage_progress, 2);
    EXPECT_EQ(User().m_AcvRecord.GetValue(ACV_KIND::TOTAL_KILL_BRAVO), 4);
}

TEST_F(RewardsTest, AgentsStopAtTheirHighestLevel) {
    AgentUnlockParam& agent = *User().m_AgentUnlockData.GetParam(kSecond);
    // The last of the agents who count as the same one; the test needs it to be another than
    // kSecond.
    const AGENT_ID other = AgentDef::GetSamenessAgents(AgentDef::GetSameness(kSecond)).back();
    User().ObtainAgent(other);  // the same one in other clothes
    AgentUnlockParam& heir = *User().m_AgentUnlockData.GetParam(other);
    heir._aptitude = 7;
    // Far more than the levels can take, so that the agent runs into the limit.
    Setting().m_Exp = 100'000'000;
    End(QUEST_RESULT::WIN);
    EXPECT_GT(heir.GetInheritStatus().GetTotal(), 0) << "what one learns is the other's, too";
    EXPECT_EQ(agent._lv, agent.GetMaxLevel());
    // At the highest level the experience stops at what the next level would cost; the rest of the
    // hundred million is dropped.
    EXPECT_EQ(agent._exp, AgentDef::GetNextLevelExp(agent.GetInfo()._exp_grow, agent._lv));
    // The picture from the start of the battle keeps level 1, so the rise can still be told from
    // it.
    EXPECT_EQ(Setting().m_PlStartedParam->_agent_lv, 1);
}

TEST_F(RewardsTest, TheStoryEndsWithTheLastAreaThereIs) {
    for (const int area : {7, 8}) {
        // Nine of ten stages are done, so stage 70 or 80 completes its area. Both areas are
        // completed in the same way, but only area 8 ends the story.
        User().m_QuestUnlockData.GetUnlockParam(area)._stage_progress = 9;
        Begin(area * 10);
        EXPECT_EQ(End(QUEST_RESULT::WIN).is_story_end, area == 8) << area;
    }
}

TEST_F(RewardsTest, ATowerOpensOnlyTheHarderModesItsEventHas) {
    constexpr int kTower = 501, kLast = 50105, kEvent = 5;
    // The event parameters are shared by the process, so the shipped ones are kept here and put
    // back after the last case.
    const auto shipped = Params::s_Event;
    struct Case {
        bool hard, very_hard, cleared_hard;
        List<std::string> told;
    };
    for (const Case& c : {Case{true, true, false, {"HARDエリアが開放されました"}}, Case{false, true, false, {}},
                          Case{true, true, true, {"VERYHARDエリアが開放されました"}}, Case{true, false, true, {}}}) {
        // A new copy of the shipped parameters for each case, so that the event added below
        // doesn't meet the one of the case before.
        const auto events = Make<EventCmnParam>(*shipped);
        Params::s_Event = events;
        QuestCharaEventParam& event = events->CharaEventParams.emplace_back();
        event._event_id = kEvent;
        event._is_progress_to_hard = c.hard;
        event._is_progress_to_very_hard = c.very_hard;
        QuestUnlockParam& progress = User().m_QuestUnlockData.GetUnlockParam(kTower);
        // In the normal mode four of five stages are done and the fifth is won now, which may open
        // HARD. In the harder mode the normal way is complete, its own progress is 4, and the
        // victory may open VERYHARD. A mode the event doesn't have is not told, and VERYHARD is
        // not told after a normal victory.
        progress._stage_progress = c.cleared_hard ? 5 : 4;
        progress._stage_progress_ex = 4;
        Begin(kLast);
        Setting().m_IsExMode = c.cleared_hard;
        EXPECT_EQ(End(QUEST_RESULT::WIN).messages, c.told) << c.hard << c.very_hard << c.cleared_hard;
    }
    Params::s_Event = shipped;
}

// The first area of an event adds goods to its exchange, and so does its harder way, whatever else opens.
TEST_F(RewardsTest, NewGoodsAreToldWhereThereAreAny) {
    constexpr int kEvent = 212;
    const List<Ptr<QuestAreaData>> areas = QuestDef::GetExTowerDataList(kEvent);
    const std::string hard = "HARDエリアが開放されました", goods = "交換ラインナップが追加されました";
    struct Case {
        int area;
        bool is_hard;
        List<std::string> told;
    };
    // The first number is a place in the list of areas, not an area's id. Where a mode and goods
    // come together they make one message of two lines, so the list still has a single entry.
    for (const Case& c : {Case{0, false, {hard + "\n" + goods}}, Case{0, true, {goods}}, Case{1, false, {hard}}}) {
        const QuestAreaData& area = *areas[c.area];
        QuestUnlockParam& progress = User().m_QuestUnlockData.GetUnlockParam(area.m_AreaId);
        (c.is_hard ? progress._stage_progress_ex : progress._stage_progress) = area.GetStageCount() - 1;
        Begin(area.GetStageIds().back());
        Setting().m_IsExMode = c.is_hard;
        EXPECT_EQ(End(QUEST_RESULT::WIN).messages, c.told) << c.area << c.is_hard;
    }
}

TEST_F(RewardsTest, TheServerAddsItsOwn) {
    const auto reward = [](bool to_inventory) {
        const auto incentive = Make<EntityIncentive>();
        incentive->kind = static_cast<int>(INCENTIVE_KIND::GOLD);
        // Both fields hold 70, so the amount is the same whichever of them is read.
        incentive->data = incentive->count = 70;
        incentive->to_inventory = to_inventory;
        return incentive;
    };
    const auto answer = Make<JsonResChunkBattleResult>();
    answer->incentives = {reward(true), reward(false)};
    answer->team_incentives = {reward(true)};
    answer->artifact_special_exp = 9;
    const int gold = User().m_GoldData.GetAmount();
    // A defeat pays nothing of its own, so the gold can only come from the answer. It holds three
    // rewards of 70 and the purse grows by 70: just one of them is paid out at once.
    End(QUEST_RESULT::LOSE, answer);
    EXPECT_EQ(User().m_GoldData.GetAmount(), gold + 70);
    EXPECT_THAT(User().m_ArmsUnlockData._artifact_stock, ElementsAre(0, 0, 0, 9));
}

}  // namespace
}  // namespace zel
