// Skills that leave conditions on enemies.
#include "battle/model/enemy.h"
#include "battle/skill/row.h"
#include "data/defs/enums/agent.h"

namespace zel {

// Each row ties one or more skill ids to an optional WHEN condition and a DO list that puts a
// state on enemies, changes the agent's own counters, or both, and often ends in Attack. Rows
// without WHEN, such as EVIL_EYE, NEGO_START and THK_LV, still raise the agent's level with no
// enemy present, so they test for one before attacking. Stored charges link the two halves: MAXIM
// and ELBSMARK pass their count to the enemy setter and only then zero it, since the reverse order
// would pass 0. MATUIREADH and GEKKOKUSHUURIN_DANMETSU need a count of exactly 3 and reset it to
// 0.
SKILL((PARALYZE_GUS), WHEN(Enemy()), DO(Afflict(BIO, EM(em.SetParalysis(1)), BIG_BOSS), Attack()))
SKILL((PARALYZE_GUS_T), WHEN(Foe()), DO(Afflict(BIO, EM(em.SetParalysis(1)), BIG_BOSS), Attack()))
SKILL((OVERPOWER), WHEN(Enemy()), DO(pl._is_limit_break = 1, Afflict(BIO, EM(em.SetParalysis(1)))))
SKILL((JAMMING, JAMMING_T), WHEN(Enemy()), DO(Afflict(BIO, EM(em.SetBind(battle.JammingEmBindTurnNum))), Attack()))
SKILL((EX_26), WHEN(Enemy() || pl._hp < pl._hp_max || !pl.IsFullDUR()),
      DO(pl.FullHP(), pl.RestoreDUR(), Afflict(BIO, EM(em.SetBind(1))), Attack()))
SKILL((TARGETTING), WHEN(Enemy()), DO(Afflict(BIO, EM(em.SetTargetting(2))), computer.m_IsSkillAfterTurnSkip = true))
SKILL((BIND_NET), WHEN(Enemy()), DO(Afflict(BIO_SEEN, EM(em.SetBind2(BindNet()))), Attack()))
SKILL((BLITZ_NET_T, BLITZ_NET_B), WHEN(Enemy()),
      DO(Afflict(BIO, EM(const int turn = BindNet(); em.SetBind2(turn); em.SetBlitz(turn))), Attack()))
SKILL((EVIL_EYE, EVIL_EYE_T),
      DO(Step(pl._evil_eye_level), pl._is_evil_eye = 1, Afflict(BIO_SEEN, EM(em.SetParalysis(2)), BIG_BOSS),
         enemies.IsExistEnemy() || enemies.IsExistBigBoss() ? Attack() : void()))
SKILL((NEGO_START), DO(Step(pl._nego_level), pl._is_nego = 1, Afflict(BIO, EM(em.SetStan(1)), OPEN_BIG_BOSS),
                       enemies.IsExistEnemy() || enemies.IsExistBigBoss() ? Attack() : void()))
SKILL((THK_LV), DO(Step(pl._thk_level), pl._is_thk = 1, Afflict(BIO, EM(em.SetDarkness(1))),
                   enemies.IsExistEnemy() ? Attack() : void()))
SKILL((EMBARK, EMBARK_T), WHEN(Foe()),
      DO(Step(pl._is_rush_level), Afflict(BIO, EM(em.SetStan(battle.EmbarkAvailableTurnNum)), OPEN_BIG_BOSS), Attack()))
SKILL((PHIA_LEGION, ORDEN_LICHT_T), WHEN(pl._is_fegh_core > 0),
      DO(--pl._is_fegh_core, Step(pl._is_goral_imperium_level, At(skill2.GralLevelMax, pl._magnolia_series_b_level)),
         Afflict(BIO_SEEN, EM(em.SetDenko(battle.DenkoTurnNum)), BIG_BOSS), Attack()))
SKILL((KOTSUSAI_T), WHEN(Foe()),
      DO(Afflict(DEBUFF, EM(em.SetDefBreak(battle.KotsusaiEmBreakTurnNum, battle.KotsusaiAtkMulRate)), BIG_BOSS)))
SKILL((KOTSUSAI_B), WHEN(Foe()),
      DO(Afflict(DEBUFF, EM(em.SetDefBreak(battle.KotsusaiBetaEmBreakTurnNum, battle.KotsusaiBetaAtkMulRate)),
                 BIG_BOSS)))
SKILL((KOTSUSAI_Z), WHEN(Foe()),
      DO(Afflict(DEBUFF, EM(em.SetDefBreak(battle.KotsusaiSigmaEmBreakTurnNum, battle.KotsusaiSigmaAtkMulRate)),
                 BIG_BOSS)))
SKILL((MENTAL_BREAK), WHEN(Enemy()),
      DO(Weaken(battle.MentalBreakEmBreakTurnNum, battle.MentalBreakAtkMulRate, battle.MentalBreakDmgMulRate)))
SKILL((MENTAL_BREAK_T), WHEN(Foe()),
      DO(Weaken(battle.MentalBreakEmBreakTurnNum, battle.MentalBreakAtkMulRate, battle.MentalBreakDmgMulRate)))
SKILL((MENTAL_BREAK_B), WHEN(Foe()),
      DO(Weaken(battle.MentalBreakBetaEmBreakTurnNum, battle.MentalBreakAtkMulRate, battle.MentalBreakDmgMulRate)))
SKILL((MENTAL_BREAK_Z), WHEN(Foe()),
      DO(Weaken(battle.MentalBreakSigmaEmBreakTurnNum, battle.MentalBreakAtkMulRate, battle.MentalBreakDmgMulRate)))
SKILL((SOUJUTSU, HURRICANE), WHEN(Foe()),
      DO(Weaken(battle.SoujutsuEmBreakTurnNum, battle.SoujutsuAtkMulRate, battle.SoujutsuDmgMulRate)))
SKILL((TENGAN, TENGAN_Z), WHEN(Enemy()),
      DO(Weaken(battle.SoujutsuEmBreakTurnNum, battle.SoujutsuAtkMulRate, battle.SoujutsuDmgMulRate)))
SKILL((DECREASE), WHEN(Foe()),
      DO(Weaken(battle.DecreaseEmBreakTurnNum, battle.DecreaseAtkMulRate, battle.DecreaseDmgMulRate)))
SKILL((CORAL_FEAR_T), WHEN(Enemy()), DO(Afflict(DEBUFF, EM(em.SetFear(battle.CoralFearEmTurnNum))), Attack()))
SKILL((CORAL_FEAR_B), WHEN(Enemy()), DO(Afflict(DEBUFF, EM(em.SetFear(battle.CoralFearBetaEmTurnNum))), Attack()))
SKILL((SMOKE_BOM_T), WHEN(Foe()), DO(Smoke(battle.SmokeBomAvailableTurnNum)))
SKILL((SMOKE_BOM_B), WHEN(Foe()), DO(Smoke(battle.SmokeBomBetaAvailableTurnNum)))
SKILL((SEKIREI, SEKIREI_T), DO(Step(pl._is_sengan_level), Shine(YELLOW),
                               Afflict(DEBUFF, EM(em.SetKanzashi(battle.KanzashiShotTurnNum)), OPEN_BIG_BOSS)))
SKILL((ARK, ARK_T), WHEN(Foe()),
      DO(Step(pl._is_aurora_level), Shine(BLUE), Afflict(DEBUFF, EM(em.SetArk(battle.ArkShotTurnNum)), OPEN_BIG_BOSS)))
SKILL((KAIJUU_SHOKU, ARCANEBIOSHIFT), WHEN(Enemy()), DO(Afflict(NO_BOSS, EM(em.SetMutant()))))
SKILL((KANPUMUKETU), WHEN(Enemy()), DO(Afflict(NO_BOSS, EM(em.SetKuppuku()))))
SKILL((POWERBREAK), WHEN(Enemy()),
      DO(Afflict(DEBUFF, EM(em.SetBreak(battle.PowerbreakEmBreakTurnNum, battle.PowerbreakAtkDefMulRate)), BIG_BOSS,
                 SHELTERS_SEEN),
         Attack()))
SKILL((POWERBREAK_T), WHEN(Foe()),
      DO(Afflict(DEBUFF, EM(em.SetBreak(battle.PowerbreakEmBreakTurnNum, battle.PowerbreakAtkDefMulRate)), BIG_BOSS,
                 SHELTERS_SEEN),
         Attack()))
SKILL((POWERBREAK_B), WHEN(Foe()),
      DO(Weaken(battle.PowerbreakEmBreakTurnNum, battle.PowerbreakAtkDefMulRate, battle.PowerbreakAtkDefMulRate,
                SHELTERS_SEEN)))
SKILL((MAMORUBEKIMONO_SHU), WHEN(pl.IsAgitationGaugeMax()),
      DO(Shorten(BOARD), pl._is_koku_yasha_level = std::min(pl._is_agitation_level + 1, pl._koku_yasha_max)))
SKILL((MAMORUBEKIMONO_JOU_T), WHEN(pl.IsAgitationGaugeMax()),
      DO(Shorten(BIG_BOSS), Step(pl._is_koku_yasha_level, pl._koku_yasha_max)))
SKILL((ASTRAL_BLAZE, ASTRAL_VEIL_T), WHEN(pl._is_astral_eye > 0),
      DO(FourWinds(), Step(pl._is_kamuitenso_level, At(skill2.AstralEyeMax, pl._rhubarb_series_a_level)),
         --pl._is_astral_eye))
SKILL((MATUIREADH, MATOOLA_T), WHEN(pl._is_hiyoku == 3),
      DO(Either(&Enemy::SetHyoga, battle.HyogaEntenShotTurnNum, &Enemy::SetEnten, battle.HyogaEntenShotTurnNum),
         Step(pl._is_enrei_level, At(skill.TikaratohaEnreiMax, pl._passive_tikaratoha_level)), pl._is_hiyoku = 0,
         EACH(Barrier(m, m._is_hyobakukekkai, pl.CalcHPRate(IceWall(m))), Step(m._is_kokureisou_level, 5),
              m._passive_tikaratoha_level = pl._passive_tikaratoha_level)))
SKILL((GEKKOKUSHUURIN_DANMETSU, GEKKOKUSHUURIN_GENSEI_T), WHEN(pl._is_reikokuhen == 3),
      DO(Either(&Enemy::SetToubaku, battle.ToubakuShotTurnNum, &Enemy::SetGenwaku, battle.GenwakuShotTurnNum),
         Step(pl._is_oboroduki_level, At(skill2.OborodukiLevelMax, pl._tsukiyona_series_a_level)),
         pl._is_reikokuhen = 0,
         pl._is_reikokuhen_rest_turn = At(skill2.ReikokuhenIncrementTurnNum, pl._tsukiyona_series_a_level),
         EACH(Barrier(m, m._is_reikokukekkai,
                      In(m, AGENT_CAMP::WELLINGTON) ? pl.CalcHPRate(IceWall(m)) : pl.CalcDURRate(IceWall(m))))))
SKILL((DELAY, DELAY_T), WHEN(Enemy()), DO(Delay(enemies.GetEmListWithoutBoss(), battle.DelayEmTurnNum), Attack()))
SKILL((DELAY_B), WHEN(Foe()), DO(Delay(enemies.m_EmList, battle.DelayEmTurnNum, BIG_BOSS), Attack()))
SKILL((MAXIM, MAXIM_T), WHEN(pl._is_sp_shell >= 1 && Foe()),
      DO(Afflict(BIO, EM(em.SetFocus(1, pl._frame, pl._is_sp_shell)), OPEN_BIG_BOSS), pl._is_sp_shell = 0,
         Step(pl._is_sniper_level), Attack()))
SKILL((ELBSMARK, ELBSMARK_T), WHEN(pl._is_elbscall >= 1 && Foe()),
      DO(Afflict(BIO, EM(em.SetElbsmark(1, pl._frame, pl._is_elbscall); em.SetParalysis(skill.ElbsmarkParalyzeTurnNum)),
                 OPEN_BIG_BOSS),
         pl._is_elbscall = 0, Step(pl._is_ruler2_level), Attack()))
SKILL((GARRY_POND, GARRY_POND_T), WHEN(pl.IsAxeGaugeMax()),
      DO(Afflict(BIO_TOLD, EM_WHO(!em.IsFear(), em.SetFear(skill.GarryPondFearTurnNum)), BOARD, THAT_DOES_NOT_SHELTER),
         Step(pl._is_buster_level, At(skill.BusterLevelMax, pl._is_re_machete_level)), pl._is_axe_gauge = 0))

}  // namespace zel
