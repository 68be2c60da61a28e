// Base of the acts in which enemies are hit.
#pragma once

#include "battle/model/lists.h"
#include "battle/perform/director.h"

namespace zel {

enum class BTL_NUM_COLOR : int;

struct BattleIconComputeResult;

// The blows of one result, which together are its damage.
List<int> PiecesOf(const BattleIconComputeResult& result, int dmg);
int CountNumbers(const List<Ptr<BattleIconComputeResult>>& results);

// Where a number stands among others, and how large, so that each can be read: in rows, the first on top. Four fill a
// panel, and more stand there in pairs. Above a great shadow the rows are narrower, and so is a party's column there.
enum class NumberRoom { PANEL, BOSS, COLUMN };
struct NumberSpot {
    int numbers;     // all that stand there
    float row;       // from below
    int size, side;  // see BattleUIParameterNum::SetInCrowd
};
NumberSpot SpotAmong(int number, int numbers, NumberRoom room = NumberRoom::PANEL);

class BattlePerformHitAct : public BattlePerformActBase {
    COMPONENT(BattlePerformHitAct, BattlePerformActBase)

  protected:
    // How the blows on a panel look; unset, like shots of who struck them.
    using Look = std::function<void(const BattleIcon&)>;

    // Shows what the step did to these enemies: numbers, what it leaves on them, and their fall. Each begins `term`
    // seconds after the one before, or up to `spread` later. Bosses fall one by one, for that is a scene of its own.
    Routine ShowHits(IconList targets, float term, Look look = {}, float spread = 0);
    // Of its numbers: whoever has shot is known by it.
    virtual BTL_NUM_COLOR colorOf(const PlayerParam& attacker) const;

  private:
    Routine showHit(Ref<BattleIcon> icon, float delay, Look look);
    Routine showFall(Ref<BattleIcon> icon, float top);  // of its numbers
    struct Blow {
        int dmg, seq;
        bool second;
        int number, numbers;  // which of those on this panel
    };
    void strike(BattleIcon& icon, const BattleIconComputeResult& result, const Blow& blow, const Look& look);
};

}  // namespace zel
