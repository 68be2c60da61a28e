// Timings, offsets and sizes of the battle performances.
#pragma once

#include "engine/record/table.h"

namespace zel {

// One flat set of numbers shared by all battles, with no lists and no nesting. Each member starts
// at 0, so a number that was never filled in reads as no wait, no offset or, for the EffScale
// members, a size of nothing rather than as garbage. A reader that multiplies by a scale or
// divides by a speed has to reckon with that 0.
struct PerformCmnParam {
    RECORD(PerformCmnParam)
    float DmgLabelPos_RandX = 0, DmgLabelPos_RandY = 0, BattleEndResultWait = 0, PlAtkFlushDelayTerm = 0,
          PlAtkBossFlushDelayTerm = 0, PlAtkFlushDelayTerm_Attack = 0, PlAtkFlushDelayTerm_Other = 0,
          PlAtkFlushDelayTerm_Other_LimitCombo = 0, PlAtkDelayTerm_Revenge = 0, PlAtkDelayTerm_Thunderbolt = 0,
          PlAtkDelayTerm_Venom = 0, PlAtkFlushWait = 0, PlAtkTransformStartWait = 0, PlAtkTransformChangeWait = 0,
          PlAtkTransformWait = 0, BossMoveBeforeWait = 0, EmAtkPerformWait = 0, EmNmlAtkTotalTime = 0,
          EmPierceAtkTotalTime = 0;
    // The only whole number of the struct. It splits the floats into two declarations, which keeps
    // the members in the same order as the names in FIELDS.
    int EmNmlAtkClampNum = 0;
    // Names that end in _Min and _Max are two separate floats, and nothing here keeps the first
    // below the second; whoever fills them has to see to that.
    float EmPierceAtkWait = 0, EmNmlAtkEffPos_RandX = 0, EmNmlAtkEffPos_RandY = 0, EmNmlAtkEffScale_Rand = 0,
          EmNmlAtkBallPos_RandX = 0, EmNmlAtkBallPos_RandY = 0, EmExt2EscapeWait = 0, EmExt2BomberWait = 0,
          EmExt2DeathWait = 0, BattleSpeedDownRate = 0, BattleSpeedUpRate = 0, EffSpd_EmDeath = 0, EffSpd_BossDeath = 0,
          EffScale_EmDeath = 0, EffOfsY_EmDeath = 0, IconFallSpeed = 0, IconMaxFallSpeed = 0, IconFallWaitTime = 0,
          BossExt1StateStartWait = 0, BossExt1ContinueWait = 0, PlElectricTurnSkipBeforeWait = 0,
          PlElectricTurnSkipWait = 0, PlHealSkillDisableBeforeWait = 0, PlHealSkillDisableWait = 0,
          EffScale_PistolHit = 0, EffScale_PistolHitCritical = 0, EffScale_MissileHit = 0, EffSpd_MissileHit = 0,
          EffOfsY_MissileHit = 0, EffWait_Missile = 0, EffSpd_GravityBomb = 0, EffTime_GravityBomb = 0,
          EffScale_Replace_Min = 0, EffScale_Replace_Max = 0, EffTime_SulfuricGas = 0, EffTime_Revenge = 0,
          EffSpd_Revenge = 0, EffTime_Flamethrower = 0, EffOfsY_Flamethrower = 0, EffTime_Thunderbolt = 0,
          EffOfsY_Thunderbolt = 0, EffRndOfsX_QuickEnergy = 0, EffWidthY_QuickEnergy = 0,
          EffScale_QuickEnergyFlush_Min = 0, EffScale_QuickEnergyFlush_Max = 0, EffRndOfsX_QuickHeart = 0,
          EffRndOfsY_QuickHeart = 0, EffRndOfsX_AttackBall = 0, EffRndOfsY_AttackBall = 0,
          EffScale_QuickHeartFlush_Min = 0, EffScale_QuickHeartFlush_Max = 0, EffSpd_LimitBreak = 0, EffSpd_Doping = 0,
          EffOfsY_Doping = 0, EffSpd_FullStomach = 0, EffTime_FullStomach = 0, EffTime_FightingSprit = 0,
          EffSpd_Protection = 0, EffScale_Protection = 0, EffSpd_Restore = 0, EffTime_Restore = 0,
          EffTime_GeneratorBreadSpoil = 0, Generator_BreadSpoilPerDuration = 0, EffTime_FireBallsSpoil = 0,
          FireBallsPerDuration = 0, EffTime_Shout = 0, EffTime_Overpower = 0, EffTime_Delay = 0, EffTime_Burst = 0,
          EffTime_Recharge = 0, EffTime_Jamming = 0, EffTime_Revive = 0, EffTime_Venom = 0, EffTime_Brave = 0,
          EffTime_Openeyes = 0, EffTime_Powerbreak = 0, EffTime_Poison = 0, EffSpd_Poison = 0, EffOfsY_Poison = 0,
          EffTime_Confuse = 0, EffOfsY_Confuse = 0, EffTime_Darkness = 0, EffSpd_Darkness = 0, EffOfsY_Darkness = 0,
          EffTime_Electric = 0, EffSpd_Electric = 0, EffOfsY_Electric = 0, EffOfsY_PlReceiveElectric = 0,
          EffTime_Dull = 0, EffTime_StatusAbnormal = 0, EffTime_AtkDown = 0, EffDelay_SpoilerAbsorb = 0,
          EffOfsY_PlReceiveAcidDmg = 0, EffSpd_RicherFlush = 0, EffOfsY_Escape = 0, PlConfuseDmg_Wait = 0;
};

namespace Params {
// Being inline, this is one variable for the whole program, although each file that includes the
// header sees its definition. It has to be set before anybody reads through Pfm().
inline Ptr<const PerformCmnParam> s_Pfm;
// Returns the pointer by reference and without a check, so a reference that is kept sees whatever
// is stored in s_Pfm later. The const inside Ptr keeps readers from changing the numbers through
// it.
inline const Ptr<const PerformCmnParam>& Pfm() { return s_Pfm; }
}  // namespace Params

}  // namespace zel
