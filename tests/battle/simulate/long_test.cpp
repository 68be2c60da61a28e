// Thousands of battles, to find the one that hangs, crashes or leaks.
#include "../../engine/net/player_folder.h"
#include "battle/simulate/simulate.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "engine/base/log.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"

namespace zel {
namespace {

// These take minutes: --gtest_also_run_disabled_tests --gtest_filter='*DISABLED*'
class LongBattles : public PlayerFolderTest {
  protected:
    LongBattles() {
        InstallTemplateFinisher();
        // Errors are counted to the end, but only the first 20 are printed, each with the battle
        // it fell in.
        SetLogSink([this](LogLevel level, std::string_view text) {
            if (level == LogLevel::Error && ++m_Errors <= 20) fmt::print("{}: {}\n", m_Battle, text);
        });
    }
    // The sink holds a pointer to this object, so it has to go first. Then the world is emptied
    // before its templates are forgotten.
    ~LongBattles() override {
        SetLogSink({});
        World::Clear();
        ForgetTemplates();
    }
    void Fight(Simulation& simulation, AGENT_ID agent, int stage, int level, int seed) {
        // Set before anything runs, so that errors from hiring are told with the right battle,
        // too.
        m_Battle = fmt::format("agent {}, stage {}, seed {}", static_cast<int>(agent), stage, seed);
        simulation.Hire(agent, level);
        const BattleReport report = simulation.Fight({{agent}, stage}, seed);
        // A battle without an end is counted, not failed; any other trouble fails the test.
        if (report.trouble.ends_with("on and on"))
            ++m_Draws;  // neither could beat the other
        else
            EXPECT_EQ(report.trouble, "") << m_Battle;
    }
    std::string m_Battle;
    int m_Errors = 0, m_Draws = 0;
};

TEST_F(LongBattles, DISABLED_EveryAgentFightsOnFiveStages) {
    Simulation simulation;
    // Stages 1, 16, 31, 46 and 61, with the agent at level 6, 21, 36, 51 and 66.
    for (const auto& [id, agent] : Sys::DataStore()->m_AgentMaster)
        for (int stage = 1; stage <= 61; stage += 15) Fight(simulation, AGENT_ID{id}, stage, 5 + stage, id);
    EXPECT_EQ(m_Errors, 0);
}

TEST_F(LongBattles, DISABLED_AThousandGreatShadowsComeToAnEnd) {
    Simulation simulation;
    for (int i = 0; i < 1000; ++i) {
        // Two rows of stages make one circle of 19: 0 to 15 give 3020101 to 3020116, and 16 to 18
        // give 3020201 to 3020203.
        const int stage = i % 19, id = stage < 16 ? 3020101 + stage : 3020201 + stage - 16;
        const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, id};
        // Level 10 on the first stage and ten more on each, up to 100 from the tenth on.
        for (const AGENT_ID each : order.agents) simulation.Hire(each, std::min(10 * (stage + 1), 100));
        m_Battle = fmt::format("stage {}, seed {}", id, i);
        // Here a battle that goes on and on is a failure as well.
        EXPECT_EQ(simulation.Fight(order, i).trouble, "") << m_Battle;
    }
    EXPECT_EQ(m_Errors, 0);
}

constexpr int kLesson = 10001;  // it waits for touches at certain places

TEST_F(LongBattles, DISABLED_TenThousandComeToAnEnd) {
    Simulation simulation;
    List<int> agents;
    List<std::pair<int, int>> stages;  // and the levels that they ask for
    for (const auto& [id, agent] : Sys::DataStore()->m_AgentMaster) agents.push_back(id);
    for (const auto& [id, stage] : Sys::DataStore()->m_QuestDiffMainMaster)
        if (id != kLesson) stages.push_back({id, stage._Em_row_lv + 10});
    for (int i = 0; i < 10000; ++i) {
        // The stage changes with each battle, the agent after a full round of stages. With 100
        // stages, battle 250 takes the stage at 50 and the agent at 2.
        const auto& [stage, level] = stages[i % stages.Count()];
        Fight(simulation, AGENT_ID{agents[i / stages.Count() % agents.Count()]}, stage, level, i);
    }
    EXPECT_EQ(m_Errors, 0);
    // Battles without a winner have to stay below half a percent.
    EXPECT_LT(m_Draws, 50);
}

}  // namespace
}  // namespace zel
