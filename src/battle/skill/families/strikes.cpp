// Skills that strike at once.
#include "battle/model/enemy.h"
#include "battle/records/attack_param.h"
#include "battle/records/turn_states.h"
#include "battle/skill/row.h"

namespace zel {

// Defines attack skills as table rows: the ids that share a row, usually a WHEN condition,
// sometimes a BOARD change, and a DO list of steps. Many rows go through Strike, StrikeFoes or
// Deal, with status effects passed as an EM expression on the enemy; others cut enemy hit points
// directly or empty a stock. Steps share state through the agent, the board and held, so their
// order matters. ACID_SHELLS reads the shell count inside Deal and zeroes it afterwards; clearing
// it first would make each hit use zero shells. RAIKO_T likewise heals by the hit list's count
// after dealing its damage.
SKILL((MISSILE), WHEN(Enemy()), DO(Strike(1, 1, battle.AttackOption_Missile)))
SKILL((GRAB), WHEN(Enemy()), BOARD(Turn(HERB, ATTACK, battle.GrabApplyNum)),
      DO(Strike(1, 1, battle.AttackOption_Missile)))
SKILL((SPELL_REPLACE), WHEN(Enemy() || Panel(HERB)), BOARD(Turn(HERB, ATTACK, FEW(HeartReplaceApplyNum))),
      DO(Strike(1, 1, battle.AttackOption_ShotSkill)))
SKILL((PARALYZE_SHOT, PARALYZE_SHOT_T), WHEN(Enemy()),
      DO(Strike(1, 1, battle.AttackOption_ShotSkill, BIO, EM(em.SetParalysis(battle.ParalyzeShotTurnNum)))))
SKILL((PARALYZE_SHOT_B), WHEN(Foe()),
      DO(StrikeFoes(1, 1, battle.AttackOption_Missile, BIO,
                    EM(em.SetParalysis(battle.ParalyzeShotBetaAvailableTurnNum)))))
SKILL((SHOURAI), WHEN(Enemy()), DO(Strike(1, 1, battle.AttackOption_Missile, BIO, EM(em.SetParalysis(2)))))
SKILL((ACID_SHOT), WHEN(Enemy()),
      DO(StrikeFoes(1, 1, battle.AttackOption_ShotSkill, DEBUFF,
                    EM(em.SetDefBreak(battle.AcidShotTurnNum, battle.DefBreakDmgMulRate)))))
SKILL((ACID_SHOT_T), WHEN(Foe()),
      DO(StrikeFoes(1, 1, battle.AttackOption_ShotSkill, DEBUFF,
                    EM(em.SetDefBreak(battle.AcidShotTurnNum, battle.DefBreakDmgMulRate)))))
SKILL((ACID_SHOT_B), WHEN(Foe()),
      DO(StrikeFoes(1, 2, battle.AttackOption_Missile, DEBUFF,
                    EM(em.SetDefBreak(battle.AcidShotTurnNum, battle.DefBreakDmgMulRate)),
                    &battle.AttackOption_ShotSkill)))
SKILL((SULFURIC_BOM), WHEN(Enemy()),
      DO(Strike(2, 1, battle.AttackOption_BaseAtkSkill, DEBUFF,
                EM(em.SetDefBreak(battle.AcidShotTurnNum, battle.DefBreakDmgMulRate)))))
SKILL((ENGANGEKI_T), WHEN(Foe()),
      DO(StrikeFoes(1, 2, battle.AttackOption_Missile, DEBUFF,
                    EM(em.SetDefBreak(battle.EngangekiAvailableTurnNum, battle.EngangekiDefBreakDmgMulRate)))))
SKILL((ENGANGEKI_B), WHEN(Foe()),
      DO(StrikeFoes(1, 2, battle.AttackOption_Missile, DEBUFF,
                    EM(em.SetDefBreak(battle.EngangekiBetaAvailableTurnNum, battle.EngangekiDefBreakDmgMulRate)))))
SKILL((AETHER_SHOT), WHEN(Enemy()), DO(Strike(1, battle.AetherShotAtkMulRate, battle.AttackOption_ShotSkill)))
SKILL((SPELL_JAMMER), WHEN(Enemy()),
      DO(StrikeFoes(1, 1, battle.AttackOption_ShotSkill, BIO, EM(em.SetBind(battle.JammingEmBindTurnNum)))))
SKILL((SPELL_JAMMER_T), WHEN(Foe()),
      DO(StrikeFoes(1, 1, battle.AttackOption_ShotSkill, BIO, EM(em.SetBind(battle.JammingEmBindTurnNum)))))
SKILL((SPELL_JAMMER_B), WHEN(Foe()),
      DO(StrikeFoes(1, 2, battle.AttackOption_Missile, BIO, EM(em.SetBind(battle.JammingEmBindTurnNum)),
                    &battle.AttackOption_ShotSkill)))
SKILL((SPELL_HEAL), WHEN(Enemy()), DO(Strike(1, 1, battle.AttackOption_ShotSkill), pl.RestoreDUR()))
SKILL((FORBIDDEN_HAND), WHEN(Enemy()),
      DO(Strike(1 + battle.FobiddenHandAddAtkRate * Crowd(), 1, battle.AttackOption_BaseAtkSkill)))
SKILL((RAITEI), WHEN(Enemy()),
      DO(Strike((1 + battle.FobiddenHandAddAtkRate * Crowd()) * (pl.IsTrance() ? battle.RaiteiTranceMulAtkRate : 1), 1,
                battle.AttackOption_BaseAtkSkill)))
SKILL((BURN_BOM), WHEN(Enemy()),
      DO(Strike(2, 1, battle.AttackOption_BaseAtkSkill, BIO, EM(em.SetBurn(battle.BurnBomAvailableTurnNum)))))
SKILL((FREEZE_BOM), WHEN(Enemy()),
      DO(Strike(2, 1, battle.AttackOption_BaseAtkSkill, BIO, EM(em.SetBind(battle.JammingEmBindTurnNum)),
                battle.FreezeBomHitRate)))
SKILL((FREEZE_WALL), WHEN(Enemy()),
      DO(pl._is_shell_guard = battle.GiganhekiCount,
         Strike(1, 1, battle.AttackOption_BaseAtkSkill, BIO, EM(em.SetBind(battle.JammingEmBindTurnNum)),
                battle.FreezeBomHitRate)))
SKILL((RENKI), WHEN(Enemy()), DO(Strike(1, pl.IsSkining() ? 2 : 1, battle.AttackOption_Missile)))
SKILL((GIGANHEKI), WHEN(Enemy()),
      DO(pl._is_shell_guard = battle.GiganhekiCount, Strike(1, 1, battle.AttackOption_Missile)))
SKILL((METEOR, GRENADE), WHEN(Enemy()), DO(Strike(2, 1, battle.AttackOption_FixedSkill)))
SKILL((SCARLET), WHEN(Enemy()),
      DO(Strike(pl.IsStepTrance() || pl.IsEvilEye() ? 2 : 1.5f, 0, battle.AttackOption_Missile)))
SKILL((SHOT_THROUGH), WHEN(Foe()), DO(StrikeFoes(1, 1, battle.AttackOption_Missile), Mend(pl, 0, 100)))
SKILL((THK_SANCTIONS), WHEN(Enemy() || Plain(HERB)),
      BOARD(Turn(HERB, ATTACK, At(battle.ThkSanctionsApplyNumLevel, pl._thk_level), WHITE_DAY)),
      DO(Strike(1, 0, battle.AttackOption_Missile)))
SKILL((KLUGHEIT), WHEN(Enemy()),
      BOARD(Turn(ENERGY, ATTACK, At(battle.MiracleBatApplyNumLevel, pl._is_aurora_level), ORIGINAL_KERBALA)),
      DO(Strike(1, 0, battle.AttackOption_Missile)))
SKILL((MIRACLE_BAT), WHEN(Enemy() || Plain(HERB)),
      BOARD(Turn(HERB, ATTACK, At(battle.MiracleBatApplyNumLevel, pl._witch_level), ORIGINAL_LILY)),
      DO(Strike(1, 0, battle.AttackOption_FixedSkill)))
SKILL((MINEUCHI), WHEN(Enemy()),
      BOARD(Turn(HERB, ATTACK, At(battle.MiracleBatApplyNumLevel, pl._is_sengan_level), ORIGINAL_CROCUS_2),
            PANELS(icon.m_OriginalPanelBaseRate = pl._crocus_sword_base_atk_rate)),
      DO(Strike(1, 0, battle.AttackOption_FixedSkill)))
SKILL((HAKUREI, THIEFSLASH), WHEN(Enemy()), DO(Strike(0, 1, battle.AttackOption_Missile), Cure()))
SKILL((BIG_PUNCH), WHEN(Enemy()), BOARD(Turn(HERB, ATTACK, battle.BigPunchApplyNum)),
      DO(Strike(1, 1, battle.AttackOption_Missile)))
SKILL((GUTTING), WHEN(Enemy()),
      DO(Strike(1, pl.GetEquipNumGunType(&BattleAttackParam::_is_special_pursue), battle.AttackOption_Missile),
         Hits(std::max(pl.GetEquipNumGunType(&BattleAttackParam::_is_special_pursue), 1))))
#define ACID_SHELLS                                                                                              \
    Deal(                                                                                                        \
        [&](Enemy& em, Result& result) {                                                                         \
            const int shells = pl._is_acid_shell;                                                                \
            if (!em.IsBigBoss())                                                                                 \
                return blow(em, result, At(battle.AcidStrikeBaseAtkRate, shells),                                \
                            At(battle.AcidStrikeArmsAtkRate, shells), battle.AttackOption_Missile);              \
            const int dmg = power(pl, em, result, 1, shells < 1 ? 0 : 2, battle.AttackOption_NormalAttack);      \
            return cut(Down(At(battle.AcidStrikeBigBossAtkRate, shells) * static_cast<float>(dmg)), em, result); \
        },                                                                                                       \
        BIO, {}, 1, BIG_BOSS),                                                                                   \
        pl._is_acid_shell = 0
SKILL((ACID_STRIKE), WHEN(Enemy()), DO(ACID_SHELLS))
SKILL((ACID_STRIKE_T), WHEN(Foe()), DO(ACID_SHELLS))
SKILL((BLACK_SATELLITE, BLACK_SATELLITE_T), WHEN(pl.IsStella() && Foe()),
      DO(Empty(pl._is_stella), Step(pl._is_satellite_level), Shine(RED)))
SKILL((PRALINEN, PRALINEN_T), WHEN(pl.IsMiniChoco() && Foe()),
      DO(Empty(pl._is_mini_choco), Step(pl._is_mission_level), Shine(YELLOW)))
SKILL((DEKIRUKAGIRI, ARANKAGIRI_T), WHEN(pl.IsOnigiri() && Foe()),
      DO(Empty(pl._is_onigiri), Step(pl._is_yaruki_level), Shine(PURPLE)))
SKILL((MASHDRIVE, MASHDRIVE_T), WHEN(pl.IsKhobz() && Foe()),
      DO(Empty(pl._is_khobz), Step(pl._is_gula_level), Shine(RED)))
SKILL((NIMBREL_BURST), WHEN(Foe()), DO(Burst()))
SKILL((HASAIDAN), WHEN(Enemy()), DO(Flurry()))
SKILL((REPPU_T), WHEN(Foe()), DO(Barrage()))
SKILL((WASTE_HEAT_Z, WASTE_HEAT_T), WHEN(pl.IsExhaustHeatGaugeMax() && Foe()),
      DO(Fire(0, 2 * At(skill.WasteHeatArmsAtkRate, pl._secret_weapon_level)), Hits(2),
         Purge(At(skill.WasteHeatTrapDestroyNum, pl._secret_weapon_level)),
         Step(pl._is_blast_level, At(skill.Blast_LevelMax, pl._secret_weapon_level)), pl._is_exhaust_heat_gauge = 0))
SKILL((MEISOU), WHEN(!board.GetEnemyIconListTargetDeath().empty()), BOARD(Request(board.GetEnemyIconListTargetDeath())),
      DO(Echo(Claim(static_cast<float>(skill.MeisouDeathRate))), Deathly()))
SKILL((HUNJINNOTENGAI), WHEN(Free(RECT::SHAKUGOKU, true)),
      DO(Scorch(), pl[_is_hunjinnotengai] = skill.RollerbladeAvailableTurnNum,
         Block(RECT::SHAKUGOKU, 1, skill.RollerbladeSetNum)))
SKILL((TOXIC_GAS, TOXIC_GAS_T), WHEN(!board.GetEnemyIconListTargetDeath().empty()),
      DO(Cut(enemies.GetEmListWithoutBoss(),
             EM_SHARE(em._atk = em._atk >= 2 ? (em._atk + 1) / 2 : em._atk, hp - hp / 2))))
SKILL((SULFURIC_GAS),
      DO(Cut(enemies.m_EmList, EM_SHARE(hp - Down(battle.SulfuricGasEmHPMulRate * static_cast<float>(hp))))))
SKILL((BURST), WHEN(Enemy()),
      DO(Cut(enemies.m_EmList,
             EM_SHARE(EnemyDef::IsBoss(em._id) ? hp - Down(battle.BurstEmHPDamageMulRate* static_cast<float>(hp))
                                               : (em._atk = std::min(em._atk, 1), hp - 1)),
             true)))
SKILL((GRAVITY_BOMB), WHEN(Enemy()), DO(GravityBomb()))
SKILL((AWAKE), DO(pl[_is_awake] = battle.AwakeAvailableTurnNum, Pay(pl.GetSumHP() - 1)))
SKILL((REVENGE), WHEN(Enemy() && pl._hp < pl._hp_max),
      DO(held = static_cast<float>(Up(battle.RevengeAtkMulRate * static_cast<float>(pl._hp_max - pl._hp))),
         held *=
         computer.m_StageTerrain == STAGE_TERRAIN::RAIN && !DefiesWeather(pl) ? battle.TerrainAtkDmgMulRate_Rain : 1,
         Deal(Through(DMG((result._IsEmDmgCritical = true, Up(held)))))))
SKILL((RAIKO_T, RAIKO_B), WHEN(Enemy()),
      DO(Deal(Through(Pelt(1, 1, battle.RaikoEmHPMulRate))),
         ALL(Heal(m, battle.RaikoHealHpRate* computer.m_HitEmList.Count(), 0))))
SKILL((SPIT_FIRE, DAIHYOUCHU), WHEN(Enemy()), DO(Deal(Spit())))
SKILL((RAIL_GUN, ZETSUEI, ZETSUEI_Z), WHEN(Enemy()),
      DO(Deal(Spit(), BIO, EM(em.SetParalysis(battle.RailGunParalysisAvailableTurn)))))
SKILL((PARTICLE_GUN), WHEN(Enemy()), DO(Deal(Spit(), BIO, EM(em.SetDarkness(battle.ParticleGunDarknessAvailableTurn)))))
SKILL((SANGE, SANGE_T, DUST_DEVIL, SHOUUNZAN, INTEGRAL_WRIGHT), WHEN(Enemy()),
      DO(Deal(Through(Spit())), Refuel(battle.SangeEnergyBaseRate, battle.SangeEnergyAddRate)))
SKILL((SIN_SANGE, MAXUP), WHEN(Enemy()),
      DO(Deal(Through(Pelt(battle.SinSangeAttackNumMin, battle.SinSangeAttackNumMax, battle.SinSangeEmHPMulRate))),
         Refuel(battle.SinSangeEnergyBaseRate, battle.SinSangeEnergyAddRate)))
SKILL((GRAY_SMOG), WHEN(Enemy()),
      DO(Deal(OfRestSparing(battle.GraySmogDamageHpRate), DEBUFF, EM(em.SetDarkness(battle.DarknessAvailableTurnNum)))))
SKILL((KYOKUSEKIHAKU), WHEN(Enemy()),
      DO(Deal(OfRest(battle.KyokusekihakuEmHPMulRate), BIO,
              EM(em.SetPoison(battle.EnemyPoisonAvailableTurnNum, 0, 0)))))
SKILL((KISHIKAISEI, DARKDESTRUCTION, LAST_ASCENSION, SAIEN), WHEN(Enemy()),
      DO(Deal(OfAll(battle.KishikaiseiEmHPMulRate)), Mend(pl, 0, 100)))
SKILL((VENOM, VENOM_T), WHEN(!board.GetEnemyIconListTargetDeath().empty()),
      BOARD(Request(board.GetEnemyIconListTargetDeath())), DO(Slay(battle.VenomDeathRate, false)))
SKILL((HEART_BREAK), WHEN(!board.GetEnemyIconListTargetDeath().empty()),
      BOARD(Request(board.GetEnemyIconListTargetDeath())), DO(Slay(battle.HeartBreakDeathRate, false)))
SKILL((VENOM_B), WHEN(!board.GetEnemyIconListTargetDeath().empty()),
      BOARD(Request(board.GetEnemyIconListTargetDeath())),
      DO(Slay(100, false), EACH(Heal(m, battle.VenomBetaHealRate, 0))))
SKILL((ZANTETSUKEN), WHEN(Enemy()), DO(Slay(100, true, EM(em.SetParalysis(battle.ParalyzeShotTurnNum)))))
SKILL((PHOTODISINTEGRATION, DARKSTORM), WHEN(Enemy()), DO(Reap(pl._is_photodisintegration_atk_up)))
SKILL((ARBITRATER, SHOUMETSU), WHEN(Enemy()), DO(Reap(pl._is_arbitrater_atk_up)))
SKILL((PIERCE_SHOOT_T), WHEN(BigBoss()),
      DO(Snipe(battle.PierceShoot_AddBaseAtk, EM(em.SetParalysis(battle.ParalyzeShotBetaAvailableTurnNum))), Attack()))
SKILL((PIERCE_SHOOT_B), WHEN(BigBoss()),
      DO(Snipe(battle.PierceShootBeta_AddBaseAtk, EM(em.SetParalysis(battle.ParalyzeShotBetaAvailableTurnNum))),
         Attack()))
SKILL((LEBECCA_45), WHEN(BigBoss()),
      DO(held = battle.Lebecca45_BaseAtkRate + pl._lebecca_add_base_atk_rate,
         Bird() ? held += battle.Lebecca45_BirdAddAtkRate +
                          (Bird()->IsBigBossGuerrilla() ? battle.Lebecca45_GuerrillaBirdAddAtkRate : 0)
                : 0,
         Snipe(held), PayShare()))
SKILL((LEBECCA_10), WHEN(Enemy()),
      DO(Deal(DMG(EnemyDef::IsPDmgInvalid(em, false)
                      ? 0
                      : Down((EnemyDef::IsBoss(em._id) ? battle.Lebecca10_BossDmgRate
                                                       : UniUtil::GetRandom(battle.Lebecca10_RandomDmgRates)) *
                             static_cast<float>(em._hp_max)))),
         PayShare()))

}  // namespace zel
