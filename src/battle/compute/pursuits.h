// What follows a blow of a trace by itself: agents who don't let go of an enemy, and marks that shots leave.
#pragma once

#include "battle/compute/damage.h"
#include "battle/model/lists.h"

namespace zel {

class Enemy;
struct BattleIconComputeResult;
struct BattlePursueParam;
struct PlayerParam;
struct Treads;

// One for each reason that the agent has, still without a target. `line`: how hard its trace struck.
List<BattlePursueParam> PursuitsOf(const Ptr<PlayerParam>& agent, const TraceAttackRates& line);

// Some panels of agents' own strike although the line had no guns: an enemy for each panel.
List<BattlePursueParam> PursuitsOf(const Ptr<PlayerParam>& agent, Treads& treads, IconList enemies);

// How many of those a line has.
int CountStrikingPanels(const IconList& traced);

// What may stay on an enemy who stands: of the agent's shots, of one of its pursuits, and of traced shells.
void LeaveMarks(const PlayerParam& pl, Enemy& em, BattleIconComputeResult& result);
void LeaveMarks(const BattlePursueParam& by, Enemy& em, BattleIconComputeResult& result);
void LeaveMarks(const IconList& traced, Enemy& em, BattleIconComputeResult& result);

}  // namespace zel
