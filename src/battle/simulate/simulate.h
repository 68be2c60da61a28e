// Whole battles that nobody watches: the turns of the game, with shows that end as they begin and clocks that don't
// wait. The same order, seed and player bring the same battle.
//
//   Simulation simulation;                                   // once in a program; takes a moment
//   simulation.Hire(AGENT_ID{1}, 20);
//   const BattleReport report = simulation.Fight({{AGENT_ID{1}}, 15}, 7);      // on stage 15, with seed 7
#pragma once

#include "battle/model/lists.h"
#include "data/defs/enums/quest.h"
#include "data/player/battle_order.h"
#include "engine/object/scene_object.h"

namespace zel {

enum class QUEST_RESULT : int;

struct BattleReport {
    // One line, and all that came of it until the next.
    struct Turn {
        std::string line;  // the kinds of its panels: A, E, R, H, and X for enemies
        int skills = 0;    // that were used before it
        int foretold = 0;  // damage to the enemies on it, or percent of the gauge
        int dealt = 0, taken = 0, healed = 0, energy = 0, gold = 0;
    };
    std::vector<Turn> turns;
    QUEST_RESULT result{};
    std::string trouble;  // why it has no result
    int Sum(int Turn::*what) const;
};

// Who plays. The plain one uses skills as soon as they help, heals in time, and strikes as many as it can.
class SimulatedPlayer {
  public:
    virtual ~SimulatedPlayer() = default;
    virtual bool UseSkill();   // asks the turn for one; false: it is time to trace
    virtual IconList Trace();  // an empty one gives up

  protected:
    static IconList BestAttack();               // empty when no enemy can be reached
    static int Pitfalls(const IconList& line);  // traps that lie under it
};

class Simulation {
  public:
    Simulation();
    ~Simulation();

    // The player has that agent, with the first gun, armour and tank of its kind, trained to that level.
    static void Hire(AGENT_ID agent, int level);

    BattleReport Fight(const BattleOrder& order, int seed, SimulatedPlayer& player);
    BattleReport Fight(const BattleOrder& order, int seed) {
        SimulatedPlayer player;
        return Fight(order, seed, player);
    }
    // Leaves the last battle where it is, and takes it up again from the file that it leaves.
    BattleReport Resume(SimulatedPlayer& player);

  private:
    void openScreen();
    void begin(const BattleOrder& order, int seed);
    BattleReport run(SimulatedPlayer& player);
    Ref<SceneObject> m_Screen;
    int m_Rate;  // of the clock before
};

}  // namespace zel
