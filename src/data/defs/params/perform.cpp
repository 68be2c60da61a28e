/*
 * Lists the members of PerformCmnParam by name for the record engine, which the struct joins
 * through RECORD in its header. There is no other logic here; readers get at the numbers through
 * Params::Pfm(). The list and the struct have to be changed together, so that a member that is
 * added, renamed or removed there is treated the same here.
 */
#include "data/defs/params/perform.h"

#include "engine/record/fields.h"

namespace zel {

// The names stand in the order in which the struct declares them, across its runs of float, int
// and float, so the two can be compared side by side. EmNmlAtkClampNum is the one int among them
// and sits between EmPierceAtkTotalTime and EmPierceAtkWait. Odd spellings such as
// EffTime_FightingSprit must be the same in both places, for the list takes the names as they are.
FIELDS(PerformCmnParam, DmgLabelPos_RandX, DmgLabelPos_RandY, BattleEndResultWait, PlAtkFlushDelayTerm,
       PlAtkBossFlushDelayTerm, PlAtkFlushDelayTerm_Attack, PlAtkFlushDelayTerm_Other,
       PlAtkFlushDelayTerm_Other_LimitCombo, PlAtkDelayTerm_Revenge, PlAtkDelayTerm_Thunderbolt, PlAtkDelayTerm_Venom,
       PlAtkFlushWait, PlAtkTransformStartWait, PlAtkTransformChangeWait, PlAtkTransformWait, BossMoveBeforeWait,
       EmAtkPerformWait, EmNmlAtkTotalTime, EmPierceAtkTotalTime, EmNmlAtkClampNum, EmPierceAtkWait,
       EmNmlAtkEffPos_RandX, EmNmlAtkEffPos_RandY, EmNmlAtkEffScale_Rand, EmNmlAtkBallPos_RandX, EmNmlAtkBallPos_RandY,
       EmExt2EscapeWait, EmExt2BomberWait, EmExt2DeathWait, BattleSpeedDownRate, BattleSpeedUpRate, EffSpd_EmDeath,
       EffSpd_BossDeath, EffScale_EmDeath, EffOfsY_EmDeath, IconFallSpeed, IconMaxFallSpeed, IconFallWaitTime,
       BossExt1StateStartWait, BossExt1ContinueWait, PlElectricTurnSkipBeforeWait, PlElectricTurnSkipWait,
       PlHealSkillDisableBeforeWait, PlHealSkillDisableWait, EffScale_PistolHit, EffScale_PistolHitCritical,
       EffScale_MissileHit, EffSpd_MissileHit, EffOfsY_MissileHit, EffWait_Missile, EffSpd_GravityBomb,
       EffTime_GravityBomb, EffScale_Replace_Min, EffScale_Replace_Max, EffTime_SulfuricGas, EffTime_Revenge,
       EffSpd_Revenge, EffTime_Flamethrower, EffOfsY_Flamethrower, EffTime_Thunderbolt, EffOfsY_Thunderbolt,
       EffRndOfsX_QuickEnergy, EffWidthY_QuickEnergy, EffScale_QuickEnergyFlush_Min, EffScale_QuickEnergyFlush_Max,
       EffRndOfsX_QuickHeart, EffRndOfsY_QuickHeart, EffRndOfsX_AttackBall, EffRndOfsY_AttackBall,
       EffScale_QuickHeartFlush_Min, EffScale_QuickHeartFlush_Max, EffSpd_LimitBreak, EffSpd_Doping, EffOfsY_Doping,
       EffSpd_FullStomach, EffTime_FullStomach, EffTime_FightingSprit, EffSpd_Protection, EffScale_Protection,
       EffSpd_Restore, EffTime_Restore, EffTime_GeneratorBreadSpoil, Generator_BreadSpoilPerDuration,
       EffTime_FireBallsSpoil, FireBallsPerDuration, EffTime_Shout, EffTime_Overpower, EffTime_Delay, EffTime_Burst,
       EffTime_Recharge, EffTime_Jamming, EffTime_Revive, EffTime_Venom, EffTime_Brave, EffTime_Openeyes,
       EffTime_Powerbreak, EffTime_Poison, EffSpd_Poison, EffOfsY_Poison, EffTime_Confuse, EffOfsY_Confuse,
       EffTime_Darkness, EffSpd_Darkness, EffOfsY_Darkness, EffTime_Electric, EffSpd_Electric, EffOfsY_Electric,
       EffOfsY_PlReceiveElectric, EffTime_Dull, EffTime_StatusAbnormal, EffTime_AtkDown, EffDelay_SpoilerAbsorb,
       EffOfsY_PlReceiveAcidDmg, EffSpd_RicherFlush, EffOfsY_Escape, PlConfuseDmg_Wait)

}  // namespace zel
