// Anybody fights anywhere: agents, cats and stages by chance, played by touches. SEED=… tries others.
#include <random>

#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/battle_order.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "player.h"

namespace zel {
namespace {

// Fights twenty battles with agents, cats and stages drawn by chance, and turns each error line
// logged on the way into a failure of the test. SetUp leads the log into m_Log and m_Errors; the
// test then gathers what the tables hold, and for each battle draws an order, jumps in, plays by
// touches and leaves again. The draws for the orders come from m_Random, so one seed gives the
// same orders as long as the tables stay the same.
class Anybody : public Player {
  protected:
    void SetUp() override {
        Player::SetUp();
        SetLogSink([this](LogLevel level, std::string_view line) {
            (m_Log += line) += '\n';
            if (level == LogLevel::Error) m_Errors.emplace_back(line);
        });
        GoHome();
    }
    void TearDown() override {
        SetLogSink([this](LogLevel, std::string_view line) { (m_Log += line) += '\n'; });
        Player::TearDown();
    }
    template <class T>
    const T& Any(const std::vector<T>& of) {
        // An empty list would mean a division by zero, so there has to be something to draw from.
        return of[m_Random() % of.size()];
    }
    bool Chance(unsigned in) { return m_Random() % in == 0; }

    std::vector<std::string> m_Errors;
    std::mt19937 m_Random{static_cast<unsigned>(std::getenv("SEED") ? std::atoi(std::getenv("SEED")) : 1)};
};

TEST_F(Anybody, FightsAnywhere) {
    constexpr int kBattles = 20, kTurns = 6, kLessons = 10001, kLast = 80'000;
    std::vector<AGENT_ID> agents;
    // Agent 1 is not among those drawn, nor are ids without a name.
    for (int id = 2; id < CurrentPlayer().m_AgentUnlockData._agents.Count(); ++id)
        if (!AgentDef::GetName(AGENT_ID{id}).empty()) {
            CurrentPlayer().ObtainAgent(AGENT_ID{id}, 70);
            agents.push_back(AGENT_ID{id});
        }
    std::vector<int> stages, cats;
    for (int id = 1; id < kLast; ++id) {
        if (id != kLessons && QuestDef::GetStageData(id)) stages.push_back(id);
        if (ItemDef::GetItem(id) && ItemDef::IsCampCat(id)) cats.push_back(id);
    }
    for (int battle = 0; battle < kBattles; ++battle) {
        BattleOrder order{{}, Any(stages)};
        // The remainder is 0 to 3, so one to four places; one agent may be drawn twice.
        for (unsigned places = 1 + m_Random() % 4; places > 0; --places) order.agents.push_back(Any(agents));
        for (BattleCat& cat : order.cats)
            if (Chance(2)) cat = {Any(cats), 1};
        order.is_ex = Chance(3);
        order.is_ex2 = order.is_ex && Chance(2);
        SCOPED_TRACE(ToJson(order));
        Sys::Scene()->Jump(BattleScene(QuestDef::GetStageData(order.stage_id)->m_BattleMode), order);
        if (!Wait([] { return IsInBattle(); })) Stop("no battle");
        PlayUntil([] { return !IsInBattle() || IsOver() || Setting().m_TurnNum > kTurns; });
        // The exchange empties the list, so an error isn't told again after the next battle.
        for (const std::string& error : std::exchange(m_Errors, {})) ADD_FAILURE() << error;
        if (Sys::Battle()->HasOpenBattle()) Sys::Battle()->DropOpenBattle();
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
        if (!Wait([] { return !IsInBattle(); })) Stop("the battle stays");
        Pass(1);
    }
}

}  // namespace
}  // namespace zel
