// Skills that heal, arm and guard agents.
#include "battle/model/enemy.h"
#include "battle/records/player_param.h"
#include "battle/skill/row.h"
#include "data/defs/enums/panel.h"

namespace zel {

// Heals, repairs, recharges and shields agents, working on pl alone or, inside EACH and ALL, on
// each m in turn. Guards mostly refuse a use that would change nothing, such as RESTORE at full
// durability. Order matters where a step reads what a later one alters: REVIVE records the missing
// HP for display before AddHP closes that gap, and ALLIN looks up its heal by _is_trump before
// zeroing it. HP costs are worked out to leave a remainder, so GENMEINOHUKUIN with a sum of 500
// pays 499. TUYOKUNARU and KATAKUNARU are refused while a living agent already holds the same
// stance.
SKILL((RESTORE, RESTORE_T), WHEN(!pl.IsFullDUR()), DO(Restore(battle.RestoreRecoverDURRate)))
SKILL((TOP_GEAR, TOP_GEAR_T), WHEN(!pl.IsFullDUR()),
      DO(pl._repair_num = static_cast<float>(pl._next_repair_num), pl.RestoreDUR(), pl.SetBombAdhere(false)))
SKILL((TOP_GEAR_Z), DO(pl._repair_num = static_cast<float>(pl._next_repair_num), pl.RestoreDUR(),
                       pl._is_top_gear_sigma = battle.TopGearSigmaAvailableTurnNum))
SKILL((TOP_GEAR_B), DO(EACH(Restore(m, battle.TopGearBetaRecoverDURRate))))
SKILL((FIGHTING_SPIRIT, FIGHTING_SPIRIT_T),
      DO(pl._is_protection = 1, pl.AddHP(pl.CalcHPRate(battle.FightingSpiritRecoverHPRate))))
SKILL((FIGHTING_SPIRIT_B), DO(pl._is_protection = 1, Mend(pl, 100, 0)))
SKILL((REVIVE, REVIVE_T), WHEN(Foe() || pl._hp < pl._hp_max),
      DO(pl._is_protection = 1, shown._Generator_RecoverHP = pl._hp_max - pl._hp, pl.AddHP(pl._hp_max - pl._hp)))
SKILL((REVIVE_B), WHEN(Foe() || pl._hp < pl._hp_max), DO(Raise(battle.ReviveBetaHealHpRate)))
SKILL((REBIRTH_T), DO(ALL(Heal(m, battle.RabirthHealHpRate, 0))))
SKILL((EX_49, EX_63), DO(pl._is_invisible = battle.EscapeAvailableTurnNum, pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((FORCE_LIMIT), WHEN(Enemy() && pl._hp > battle.ForceLimitAfterHp),
      DO(pl._is_force_limit = 1, Pay(pl._hp - battle.ForceLimitAfterHp)))
SKILL((GENMEINOHUKUIN), DO(pl._is_genmeinohukuin = skill2.GenmeinohukuinAvailableTurnNum, Pay(pl.GetSumHP() - 1)))
SKILL((FULL_STOMACH), WHEN(!pl.IsFullStomach()), DO(pl.SetFullStomach()))
SKILL((DETOX_T), WHEN(Anyone(m.IsBadStatus())), DO(EACH(m.RestoreAbnormalStatus(false))))
SKILL((DETOX_B), WHEN(Anyone(m.IsBadStatus() || !m.IsFullDUR())),
      DO(EACH(m.RestoreAbnormalStatus(false), Heal(m, 0, battle.DetoxBetaDurHealRate))))
SKILL((DETOX_Z), WHEN(Anyone(m.IsBadStatus() || m._hp < m._hp_max)),
      DO(EACH(m.RestoreAbnormalStatus(false), Heal(m, battle.DetoxSigmaHealRate, 0))))
SKILL((BURST_WEAPON, HOUKOU, LIBERATIO, MAXDUNK), WHEN(pl._energy_num < static_cast<float>(pl._next_energy_num)),
      DO(pl._energy_num = static_cast<float>(pl._next_energy_num)))
SKILL((RECHARGE, QUICK_WORK), WHEN(AnotherRests()), DO(Recharge(pl, id, 999)))
SKILL((ONE_CHARGE), DO(computer.procComputeOneCharge(pl, 2)))
SKILL((POWER_HEART), WHEN(Enemy() && Plain(HERB) && Plain(ATTACK)),
      DO(pl.SetPowerHeart(true, battle.PowerHeartAtkMulRate* static_cast<float>(board.GetIconNum(HERB)))))
SKILL((SHAKUBUKU, HOLE_OUT), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()),
      BOARD(Turn(ENEMY, ATTACK, 2, GOLD)),
      DO(pl.SetSupplyPanel(battle.ShakubukuAvailableTurnNum, battle.ShakubukuReplaceNum, HERB, ATTACK, {})))
SKILL((PULLING, PULLING_T),
      DO(pl.SetSupplyPanel(battle.PullingAvailableTurnNum, battle.PullingReplaceNum, HERB, ATTACK, {})))
SKILL((CROSS_RAID), DO(pl.SetSupplyPanel(battle.CrossRaidAvailableTurnNum, battle.CrossRaidReplaceNum, HERB, ATTACK,
                                         BTL_ICON_EFFECT::ORIGINAL_ANNETTE)))
SKILL((TREAT), WHEN(!board.GetEnemyIconListWithoutReplaceInvalid().empty()), BOARD(Turn(ENEMY, ATTACK, 2, GOLD)),
      DO(pl.SetSupplyPanel(battle.TreatAvailableTurnNum, battle.TreatReplaceNum, HERB, ATTACK, {})))
SKILL((COUNTER), WHEN(Enemy()), DO(Counter(SLASH, 1)))
SKILL((COUNTER2), WHEN(Enemy()), DO(Counter(GUN, 1)))
SKILL((UKEDACHI), WHEN(Plain(ENERGY)), BOARD(Turn(ENERGY, ATTACK, battle.UkedachiReplaceNum, ORIGINAL_REN)),
      DO(Counter(SLASH, battle.UkedachiCounterAvailableTurnNum)))
SKILL((HAPPOU_BARRIER), DO(Chant(), Barrier(pl, pl._is_happou_barrier, battle.HappouBarrierSoloBaseDur + more)))
SKILL((HAPPOU_BARRIER_Z), DO(Chant(), Barrier(pl, pl._is_happou_barrier, battle.HappouBarrierSigmaSoloBaseDur + more)))
SKILL((HAPPOU_BARRIER_T), DO(Chant(), EACH(Barrier(m, m._is_happou_barrier, battle.HappouBarrierTagBaseDur + more))))
SKILL((HAPPOU_BARRIER_B),
      DO(Chant(), EACH(Barrier(m, m._is_happou_barrier, battle.HappouBarrierBetaTagBaseDur + more))))
SKILL((PUMPKIN_SHIELD), DO(Step(pl._is_medeia_level), Shine(BLUE),
                           Barrier(pl, pl._is_pumpkin_shield, battle.HappouBarrierSoloBaseDur + more)))
SKILL((PUMPKIN_SHIELD_T), DO(Step(pl._is_medeia_level), Shine(BLUE),
                             EACH(Barrier(m, m._is_pumpkin_shield, battle.HappouBarrierTagBaseDur + more))))
SKILL((BIG_SHIELD), BOARD(Turn(REPAIR, ATTACK, 2, GRENADE)),
      DO(Barrier(pl, pl._is_big_shield, battle.BigShieldBaseDur)))
SKILL((SENZINWOKIRUAKARI_HOKO), DO(pl._is_senzinwokiru_hoko = skill.SenzinwokiruakariAvailableTurnNum, CoverShield()))
SKILL((SENZINWOKIRUAKARI_TATE_T), DO(pl._is_senzinwokiru_tate = skill.SenzinwokiruakariAvailableTurnNum, CoverShield()))
SKILL((REDEEM), DO(pl._is_redeem = battle.RedeemAvailableTurnNum,
                   HealBoth(pl, At(battle.RedeemHpDurHealRate, pl._skill_enhance))))
SKILL((REDEEM_T), DO(EACH(m._is_redeem = battle.RedeemAvailableTurnNum,
                          HealBoth(m, At(battle.RedeemHpDurHealRate, pl._skill_enhance)))))
SKILL((REDEEM_Z), DO(pl._is_redeem = battle.RedeemSigmaAvailableTurnNum, HealBoth(pl, battle.RedeemSigmaHpDurHealRate)))
SKILL((SWEET_CANDY),
      DO(HealBoth(pl, battle.SweetCandyHealRate), pl._is_sweet_candy = battle.SweetCandyAvailableTurnNum))
SKILL((WELCOME_JOE),
      DO(HealBoth(pl, battle.SweetCandyHealRate), pl._is_welcome_joe = battle.SweetCandyAvailableTurnNum))
SKILL((SWEET_CANDY_T, WELCOME_JOE_T), DO(EACH(HealBoth(m, battle.SweetCandyHealRate), Recharge(m, id, 2))))
SKILL((REMINEDER_T, WORK_REPAIR_T),
      DO(EACH(Restore(m, battle.ReminederAddDur), Recharge(m, id, battle.ReminederSubSkillTurn))))
SKILL((EX_174), DO(pl._is_critical_gauge = static_cast<float>(skill.CriticalMax), HealBoth(pl, 100)))
SKILL((HEAL_REPAIR), WHEN(Quick(REPAIR)), BOARD(Turn(REPAIR, ATTACK, battle.HealRepairApplyNum)),
      DO(HealByPanels(REPAIR)))
SKILL((HEAL_HEART), WHEN(Quick(HERB)), BOARD(Turn(HERB, ATTACK, battle.HealHeartApplyNum)), DO(HealByPanels(HERB)))
SKILL((ATOMIC_UNION), DO(Unite(Chosen(), battle.DivineBressingHealHpRate)))
SKILL((GENERATOR), WHEN(pl._stomach >= 20), DO(Generate()))
SKILL((SHUUFUKUJUTSU_T, SHUUFUKUJUTSU_B), DO(Restore(Chosen(), 100)))
SKILL((SHELL_PROTECT_Z),
      DO(ProtectShell(battle.ShellProtectSigmaAvailableCount), Heal(pl, 0, battle.ShellProtectSigmaDurHealRate)))
SKILL((SCHUETZEN, PATIENT_JOE),
      DO(ProtectShell(battle.SchuezenAvailableCount), Heal(pl, 0, battle.ShellProtectSigmaDurHealRate)))
SKILL((KYOURAI), DO(Step(pl._raiko_level), pl._is_raiko = 1, pl._is_raiiki = battle.KyouraiAvailableTurnNum,
                    Heal(pl, battle.KyouraiHpHealRate, 0)))
SKILL((KYOURAI_T), DO(Step(pl._raiko_level), pl._is_raiko = 1,
                      ALL(m._is_raiiki = battle.KyouraiAvailableTurnNum, Heal(m, battle.KyouraiHpHealRate, 0))))
SKILL((ALLIN, ALLIN_T), WHEN(pl._is_trump > 0),
      DO(Heal(pl, 0, At(battle.AllinTrumpHealDurRate, pl._is_trump)), pl._is_trump = 0, Step(pl._is_raise_level)))
SKILL((ROLA_SAMALA), DO(Heal(pl, 0, battle.RolaSamalaDurHealDurRate),
                        pl._is_rola_samala = battle.RolaSamalaAvailableTurnNum, Step(pl._is_thief_level)))
SKILL((ROLA_SAMALA_T), DO(EACH(Heal(m, 0, battle.RolaSamalaDurHealDurRate)),
                          pl._is_rola_samala = battle.RolaSamalaAvailableTurnNum, Step(pl._is_thief_level)))
SKILL((SERIOUS_CONY), DO(Heal(pl, 0, skill.SeriousConyHealDurRate),
                         pl._is_serious_cony = skill.SeriousConyAvailableTurnNum, Step(pl._is_rendan_level)))
SKILL((SERIOUS_CONY_T), DO(EACH(Heal(m, 0, skill.SeriousConyHealDurRate)),
                           pl._is_serious_cony = skill.SeriousConyAvailableTurnNum, Step(pl._is_rendan_level)))
SKILL((DRONE_CHARGE), DO(Heal(pl, battle.DroneChargeHealHpRate, battle.DroneChargeHealDurRate), ChargeQuantum()))
SKILL((ROBO_CHARGE_T), DO(EACH(Heal(m, battle.RoboChargeHealHpRate, battle.RoboChargeHealDurRate)), ChargeQuantum()))
SKILL((CROCODILE_BREAKY_THETA, CROCODILE_BREAKY_GAMMA_T),
      WHEN(pl._is_critical_gauge > static_cast<float>(skill.CriticalStep[0])), DO(BreakGods()))
SKILL((TUYOKUNARU), WHEN(!Anyone(!m.IsDie() && m.IsTuyokunaru())), DO(Stance(&PlayerParam::_is_tuyokunaru)))
SKILL((KATAKUNARU), WHEN(!Anyone(!m.IsDie() && m.IsKatakunaru())), DO(Stance(&PlayerParam::_is_katakunaru)))
SKILL((ZINSOKUKADA_KETSU, ZINSOKUKADA_SHOU), WHEN(pl._is_general_level <= 4 && pl._is_decision > 0),
      DO(Order(), --pl._is_decision, Shine(PURPLE), Step(pl._is_general_level, 5)))

}  // namespace zel
