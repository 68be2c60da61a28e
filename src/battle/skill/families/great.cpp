// The great skills of full gauges. Alone: by the agent's own strength; Armed: with its guns, too.
#include "battle/model/enemy.h"
#include "battle/records/turn_states.h"
#include "battle/skill/row.h"

namespace zel {

// Each row needs an enemy, calls Release with a computed strength, and then lists any extra
// effect, such as healing, a timed state on the agent or a condition on enemies. The strength
// comes from a flat bonus or from a rate table paired with one of the agent's levels, so table and
// level must be changed together; EX_139 shifts its level by 3, so a _is_muskrat of 4 is passed as
// 1. Some extras feed other skills: EX_153 sets _is_hiyoku to 3 and EX_190 sets _is_reikokuhen to
// 3, the exact counts that MATUIREADH and GEKKOKUSHUURIN_DANMETSU require. EX_144 leaves the
// agitation gauge untouched while _is_koku_yasha_active is set.
SKILL((EX_1, EX_2, EX_3, EX_4, EX_8, EX_10), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill1_AddBaseAtk))))
SKILL((EX_5), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill1_AddBaseAtk)), Afflict(BIO, EM(em.SetParalysis(1)), BIG_BOSS)))
SKILL((EX_6), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill1_AddBaseAtk)), computer.procComputeOneCharge(pl, 2)))
SKILL((EX_7), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill1_AddBaseAtk)), Dope()))
SKILL((EX_9), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill1_AddBaseAtk)), pl[_is_gold_apper_gun] = 5))
SKILL((EX_15), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill1_AddBaseAtk)),
         Afflict(DEBUFF, EM(em.SetBreak(battle.PowerbreakEmBreakTurnNum, battle.PowerbreakAtkDefMulRate)))))
SKILL((EX_11), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl[_is_gold_apper_energy] = 5))
SKILL((EX_12, EX_20), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_protection = 1))
SKILL((EX_13), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Restore(battle.RestoreRecoverDURRate)))
SKILL((EX_14), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl.SetFullStomach()))
SKILL((EX_16), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Afflict(BIO_SEEN, EM(em.SetCharm(1)))))
SKILL((EX_17, EX_21, EX_22, EX_23), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk))))
SKILL((EX_18), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Delay(enemies.m_EmList, 1, BIG_BOSS)))
SKILL((EX_19, EX_24), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), computer.procComputeOneCharge(pl, 3)))
SKILL((EX_25), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_protection = 1,
         pl.AddHP(pl.CalcHPRate(battle.FightingSpiritRecoverHPRate))))
SKILL((EX_27), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_getsuei = 1))
SKILL((EX_28), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl[_is_gold_apper_repair] = 5))
SKILL((EX_31), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_wall = 7))
SKILL((EX_32), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_regeneration = battle.FirstAidAvailableTurnNum,
         pl._regeneration_num = battle.FirstAidRate))
SKILL((EX_33), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)),
         pl.IsShellProtect() ? 0 : pl._is_anti_trap = battle.NocturneAvailableTurnNum))
SKILL((EX_35), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Afflict(BIO_SEEN, EM(em.SetBind2(BindNet())))))
SKILL((EX_37), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Restore(battle.MirageGalaRecoverDURRate)))
SKILL((EX_44), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), Mend(pl, 100, 0)))
SKILL((EX_52), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl._is_turn_anti_bio = battle.HighVenomAntiBioAvailableTurn))
SKILL((EX_66, EX_112, EX_160), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((EX_72), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk)), pl[_is_phyco_sheild] = battle.PhycoShieldAvailableTurnNum))
SKILL((EX_29, EX_43, EX_54, EX_131), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill3_AddBaseAtk))))
SKILL((EX_46), WHEN(Enemy()), BOARD(Turn(HERB, ATTACK, battle.ReloadApplyNum, ORIGINAL_LOBELIA)),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk))))
SKILL((EX_58), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), computer.procComputeOneCharge(pl, 3)))
SKILL((EX_59, EX_64), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), Afflict(BIO, EM(em.SetPoison(5, 0, 0)))))
SKILL((EX_60, EX_105), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), Counter(EVA_SLASH, 7)))
SKILL((EX_67), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_aoki_tsubasa] = battle.AokiTsubasaAvailableTurnNum))
SKILL((EX_75, EX_93, EX_113, EX_126, EX_148, EX_151), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((EX_90), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_todoroku_raimei] = battle.TodorokuRaimeiAvailableTurnNum))
SKILL((EX_92, EX_99, EX_110), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), Load({ATTACK}, SHELL)))
SKILL((EX_94), WHEN(Enemy()), BOARD(Turn(ANY, ATTACK, battle.GrenadeReplaceNum, GRENADE)),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk))))
SKILL((EX_96), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl._is_freesia_bomb = pl._freesia_bomb_max,
         shown._CreateHaveItemApplyList.push_back(agent)))
SKILL((EX_98), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_teheros] = battle.TeherosAvailableTurnNum))
SKILL((EX_104), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_sayabarai] = battle.SayabaraiTurnNum))
SKILL((EX_106), WHEN(Enemy()), DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), Fill(pl._is_ryukiju, pl._ryukiju_max)))
SKILL((EX_109), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_panicking_ray] = battle.PanickingRayAvailableTurnNum))
SKILL((EX_114), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), Fill(pl._is_acid_shell, pl._acid_shell_max)))
SKILL((EX_115), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_track_buster] = battle.TrackBusterAvailableTurnNum))
SKILL((EX_122), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl._is_hermitage = battle.HermitageAvailableTurnNum, Answer()))
SKILL((EX_124), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_silent_pride] = battle.SilentPrideAvailableTurnNum))
SKILL((EX_128), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl._is_explosive = pl._explosive_max, Restore(100)))
SKILL((EX_129), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl[_is_hyakkaryouran] = battle.HyakkaryouranAvailableTurnNum))
SKILL((EX_133), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)),
         pl[_is_hikaritatsu_meirai] = battle.HikaritatsuMeiraiAvailableTurnNum))
SKILL((EX_135), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl._is_assault = 1, Step(pl._assault_level)))
SKILL((EX_146), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)),
         Counter(GUN, skill.TubaExCounterAvailableTurnNum, skill.TubaExCounterBaseAtkRate,
                 skill.TubaExCounterArmsAtkRate)))
SKILL((EX_152), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill3_AddBaseAtk)), pl._is_maxbomber = skill.MaxbomberAvailableTurnNum))
SKILL((EX_158), WHEN(Enemy()), DO(Release(Armed(battle.ExSkill3_AddBaseAtk))))
SKILL((EX_143), WHEN(Enemy()),
      DO(Release(Armed(battle.ExSkill4_AddBaseAtk)), SpendQuantum(battle.QuantumEnergy_ExSkill)))
SKILL((EX_125), WHEN(Enemy()), DO(Release(Armed(battle.AkashicRecordsExAtkRate)), Bloom(pl)))
SKILL((EX_65), WHEN(Enemy()), DO(Release(Alone(battle.ThkExAtkRateLevel, pl._thk_level))))
SKILL((EX_68), WHEN(Enemy()), DO(Release(Alone(battle.ThkExAtkRateLevel, pl._leader_level))))
SKILL((EX_73), WHEN(Enemy()), DO(Release(Alone(battle.ThkExAtkRateLevel, pl._saihai_level))))
SKILL((EX_76), WHEN(Enemy()), DO(Release(Alone(battle.YashaExAtkRateLevel, pl._yasha_level))))
SKILL((EX_77), WHEN(Enemy()), DO(Release(Alone(battle.EnjoyExAtkRateLevel, pl._enjoy_level))))
SKILL((EX_80), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._call_level))))
SKILL((EX_81), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._akki_level)),
         Afflict(BIO, EM(em.SetBurn(battle.BackdraftBurnTurnNum)))))
SKILL((EX_82), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._witch_level))))
SKILL((EX_84), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._guhu_level))))
SKILL((EX_87), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._chant_level)),
         pl._is_regeneration = battle.UltimateAvailableTurnNum, pl._regeneration_num = battle.UltimateHealRate))
SKILL((EX_89), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._hakurou_level))))
SKILL((EX_95), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._ice_flower_level)),
         Afflict(BIO, EM(em.SetFrostbite(battle.FrostbiteTurnNum)))))
SKILL((EX_97), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_kokurei_level))))
SKILL((EX_100), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_tension_level))))
SKILL((EX_102), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_erosion_level)),
         Afflict(BIO, EM(em.SetBlitz(battle.BlitzTurnNum)))))
SKILL((EX_103), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_hakuzin_level)),
         pl._is_regeneration = battle.UltimateAvailableTurnNum, pl._regeneration_num = battle.UltimateHealRate))
SKILL((EX_108), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_sendo_level)), pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((EX_111), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_medeia_level)),
         pl._is_regeneration = battle.UltimateAvailableTurnNum, pl._regeneration_num = battle.UltimateHealRate))
SKILL((EX_119), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_dual_level)), pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((EX_136), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_parabrake_level)), pl.AddHP(pl.CalcHPRate(100)), Restore(100)))
SKILL((EX_142), WHEN(Enemy()), DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_thief_level)), Counter(GUN, 7)))
SKILL((EX_156), WHEN(Enemy()),
      DO(Release(Alone(battle.CallExAtkRateLevel, pl._is_kyoji_level)),
         pl._is_turn_anti_trap_terrain = skill.TurnAntiTrapTerrainAvailableTurnNum))
SKILL((EX_116), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.StellaCadereExAtkRateLevel, pl._is_satellite_level)),
         Fill(pl._is_stella, pl._stella_max)))
SKILL((EX_121), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.StellaCadereExAtkRateLevel, pl._is_mission_level)),
         Fill(pl._is_mini_choco, pl._mini_choco_max)))
SKILL((EX_123), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.StellaCadereExAtkRateLevel, pl._is_seiran_level)), pl.AddHP(pl.CalcHPRate(100)),
         Restore(100)))
SKILL((EX_130), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.StellaCadereExAtkRateLevel, pl._is_yaruki_level)),
         Fill(pl._is_onigiri, pl._onigiri_max)))
SKILL((EX_141), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.StellaCadereExAtkRateLevel, pl._is_raise_level)), pl._is_trump = pl._trump_max))
SKILL((EX_120), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.TyphosExAtkRateLevel, pl._is_typhos_level)),
         pl[_is_typhos_stamp] = battle.TyphosStampAvailableTurnNum))
SKILL((EX_140), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.TyphosExAtkRateLevel, pl._is_kail_level)),
         pl[_is_deep_blood] = battle.TyphosStampAvailableTurnNum))
SKILL((EX_145), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.TyphosExAtkRateLevel, pl._desire_level)), pl.AddHP(pl.CalcHPRate(100)),
         Restore(100)))
SKILL((EX_173), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.TyphosExAtkRateLevel, pl._chocotto_level)), pl.AddHP(pl.CalcHPRate(100)),
         Restore(100)))
SKILL((EX_177), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.TyphosExAtkRateLevel, pl._is_heimdal_level))))
SKILL((EX_127), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.KyujiExAtkRateLevel, pl._is_kyuji_level))))
SKILL((EX_137), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.BabelExAtkRateLevel, pl._is_babel_level))))
SKILL((EX_138), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.GeneralExAtkRateLevel, pl._is_general_level)), Restore(100)))
SKILL((EX_132), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._is_rush_level))))
SKILL((EX_134), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._is_water_gun))))
SKILL((EX_144), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._yasha_eater_level)),
         pl._is_koku_yasha_active
             ? void()
             : void(pl._is_agitation_gauge = static_cast<float>(At(skill.AgitationMax, pl._is_agitation_level)))))
SKILL((EX_154), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._hoshiboshinosekai_level))))
SKILL((EX_157), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._matsurika_level))))
SKILL((EX_161), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._surely_one_level))))
SKILL((EX_162), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._fullweapon_level)),
         pl._is_color_liquid = skill.ColorLiquidMax + (pl._is_passive_liquid_spare ? skill.AddLiquidSpare : 0),
         pl._is_liquid_charge_time = 0))
SKILL((EX_164), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._world_guide_level))))
SKILL((EX_166), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._laphroaig_level))))
SKILL((EX_169), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._miraiboshi_level))))
SKILL((EX_172), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._end_declarer_level))))
SKILL((EX_175), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._tecsword_level))))
SKILL((EX_176), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._shuennohi_level))))
SKILL((EX_180), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._kerbala_series_a_level))))
SKILL((EX_181), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._eden_series_a_level)), Restore(100)))
SKILL((EX_182), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._plum_series_a_level))))
SKILL((EX_184), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._rhubarb_series_a_level))))
SKILL((EX_185), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._kale_series_a_level)),
         Step(pl._is_mobile_plant, At(skill2.MobilePlantMax, pl._kale_series_a_level))))
SKILL((EX_187), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._godemilian_series_a_level))))
SKILL((EX_189), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._lily_series_a_level)),
         Step(pl._is_manjuu_a, skill2.ManjuuMax, skill2.ManjuuExSkillAddNum),
         Step(pl._is_manjuu_b, skill2.ManjuuMax, skill2.ManjuuExSkillAddNum),
         Step(pl._is_manjuu_c, skill2.ManjuuMax, skill2.ManjuuExSkillAddNum),
         Step(pl._is_manjuu_d, skill2.ManjuuMax, skill2.ManjuuExSkillAddNum)))
SKILL((EX_192), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._harmonybell_series_a_level)),
         pl._is_explosive_2 = At(skill2.Explosive2Max, pl._harmonybell_series_a_level), Restore(100)))
SKILL((EX_193), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._jasmine_series_a_level))))
SKILL((EX_194), WHEN(Enemy()),
      DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._ayame_series_a_level)), Restore(100)))
SKILL((EX_195), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._magnolia_series_b_level))))
SKILL((EX_196), WHEN(Enemy()), DO(Release(ArmedFrom1(battle.RushExAtkRateLevel, pl._walkrod_series_b_level))))
SKILL((EX_147), WHEN(Enemy()), DO(Release(ArmedFrom1(skill.SenshibankoExAtkRateLevel, pl._is_izayoi_level))))
SKILL((EX_153), WHEN(Enemy()),
      DO(Release(ArmedFrom1(skill.SenshibankoExAtkRateLevel, pl._is_enrei_level)), pl._is_hiyoku = 3))
SKILL((EX_190), WHEN(Enemy()),
      DO(Release(ArmedFrom1(skill.SenshibankoExAtkRateLevel, pl._is_oboroduki_level)), pl._is_reikokuhen = 3))
SKILL((EX_149), WHEN(Enemy()),
      DO(Release(ArmedFrom1(skill.ReMacheteExAtkRateLevel, pl._is_buster_level)), Restore(100)))
SKILL((EX_155), WHEN(Enemy()),
      DO(Release(ArmedFrom1(skill.ReMacheteExAtkRateLevel, pl._is_blast_level)),
         pl._is_exhaust_heat_gauge = skill.ExhaustHeatGaugeMax))
SKILL((EX_159), WHEN(Enemy()), DO(Release(ArmedFrom1(skill.ReMacheteExAtkRateLevel, pl._is_handler_level))))
SKILL((EX_165), WHEN(Enemy()), DO(Release(ArmedFrom1(skill.ReMacheteExAtkRateLevel, pl._is_gent_level)), Restore(100)))
SKILL((EX_168), WHEN(Enemy()),
      DO(Release(ArmedFrom1(skill.LarkspurExAtkRateLevel, pl._is_kiei_level)),
         pl._is_protection = skill.LarkspurExProtectionTurnNum))
SKILL((EX_150), WHEN(Enemy()), DO(Release(Armed(skill.ShukonExAtkRateLevel, pl._is_shukon_level))))
SKILL((EX_163), WHEN(Enemy()), DO(Release(Armed(skill.ShukonExAtkRateLevel, pl._is_hydra_level))))
SKILL((EX_167), WHEN(Enemy()),
      DO(Release(Armed(skill.ShukonExAtkRateLevel, pl._is_goral_level)),
         Barrier(pl, pl._is_kalmia_barrier, pl.CalcDURRate(At(skill.GoralBarrierDurRate, pl._is_goral_level)))))
SKILL((EX_170), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._goukimuso_level)), pl._is_hivoltage_level = 5))
SKILL((EX_171), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._kagenuisetsuna_level)),
         pl._is_magazine = skill.MagazineMax + (pl._is_passive_tenkonosyasen ? skill.AddMagazine : 0),
         pl._is_magazine_charge_time = 0))
SKILL((EX_178), WHEN(Enemy()), DO(Release(Armed(skill.VandaExAtkRateLevel, pl._getsuei_level))))
SKILL((EX_179), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._crocus_series_a_level)),
         pl[_is_konjinogi] = skill.KonjinogiAvailableTurnNum))
SKILL((EX_183), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._mint_series_a_level)),
         pl._is_babel_magazine = skill.MagazineMax + (pl._is_passive_mint_acc_a_1 ? skill.AddMagazine : 0),
         pl._is_babel_magazine_charge_time = 0))
SKILL((EX_186), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._ren_series_a_level)), pl._is_kajin_level = 5))
SKILL((EX_188), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._celery_series_a_level)),
         Step(pl._is_tenkaku, skill2.TenkakuMax, skill2.TenkakuExSkillAddNum)))
SKILL((EX_191), WHEN(Enemy()), DO(Release(Armed(skill.VandaExAtkRateLevel, pl._marumero_series_a_level))))
SKILL((EX_197), WHEN(Enemy()),
      DO(Release(Armed(skill.VandaExAtkRateLevel, pl._kuroba_series_b_level)),
         pl._is_focus_point = At(skill2.FocusPointMax, pl._kuroba_series_b_level),
         pl._focus_recover_1 = pl._focus_recover_2 = pl._focus_recover_3 = 0))
SKILL((EX_41), WHEN(Enemy()),
      DO(Release(Alone(battle.ExSkill2_AddBaseAtk + pl.IsHouden())), Afflict(BIO, EM(em.SetParalysis(1)), BIG_BOSS)))
SKILL((EX_117), WHEN(Enemy()), DO(Release(Armed(battle.SteelShellExAtkRateLevel, pl._is_steel_shell))))
SKILL((EX_118), WHEN(Enemy()), DO(Release(Eclipse())))
SKILL((EX_139), WHEN(Enemy()), DO(Release(Armed(battle.MuskratExAtkRateLevel, pl._is_muskrat - 3))))

}  // namespace zel
