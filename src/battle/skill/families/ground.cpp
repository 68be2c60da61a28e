// Skills that lay something on the ground of the board.
#include "battle/records/turn_states.h"
#include "battle/skill/row.h"

namespace zel {

// Places timed effects on board cells, rows or rectangular blocks. Nearly every entry first asks
// Free() about its target, then DO stores a turn count in the agent's record and lays the squares
// through Cells, Rows, Block or InTurns; ORNAMENT_B alone has no such test. Several skills share
// one target, so LURK, BEHIND and CLOUD_HIDING all wait on MAP::BEHIND, while the red and blue
// traps each need both trap kinds free. Paired A/B zones are likewise tested together before
// InTurns is given the A one. PURGING_LEGION and FEGH_RICHTER also need a positive stock, which
// they copy and use as the block's size.
SKILL((ORNAMENT, ORNAMENT_T), WHEN(Free(MAP::ORNAMENT)),
      DO(pl[_is_ornament] = battle.OrnamentAvailableTurnNum, pl._ornament_base_heal_rate = battle.OrnamentHealRate,
         Cells(MAP::ORNAMENT, pl._ornament_set_num)))
SKILL((ORNAMENT_B),
      DO(pl[_is_ornament] = battle.OrnamentAvailableTurnNum, pl._ornament_base_heal_rate = battle.OrnamentBetaHealRate,
         Cells(MAP::ORNAMENT, pl._ornament_set_num)))
SKILL((SANCTUARY, SANCTUARY_T, SANCTUARY_B), WHEN(Free(MAP::SANCTUARY)),
      DO(pl[_is_sanctuary] = battle.SanctuaryAvailableTurnNum, Cells(MAP::SANCTUARY, pl._sanctuary_set_num)))
SKILL((RED_TRAP), WHEN(Free(MAP::RED_TRAP) && Free(MAP::BLUE_TRAP)),
      DO(pl[_is_red_trap] = battle.RedTrapAvailableTurnNum, Cells(MAP::RED_TRAP, battle.RedTrapSetNum), Rearm()))
SKILL((BLUE_TRAP), WHEN(Free(MAP::RED_TRAP) && Free(MAP::BLUE_TRAP)),
      DO(pl[_is_blue_trap] = battle.BlueTrapAvailableTurnNum, Cells(MAP::BLUE_TRAP, battle.BlueTrapSetNum), Rearm()))
SKILL((ESCAPE_POINT), WHEN(Free(MAP::ESCAPE_POINT)),
      DO(pl[_is_escape_point] = battle.EscapePointAvailableTurnNum, Cells(MAP::ESCAPE_POINT, battle.EscapePointSetNum)))
SKILL((ENKAI), WHEN(Free(MAP::ENKAI)),
      DO(pl[_is_enkai] = battle.EnkaiAvailableTurnNum, Cells(MAP::ENKAI, pl._enkai_set_num), Rearm()))
SKILL((BLACKHOLE), WHEN(Free(MAP::BLACKHOLE)),
      DO(pl[_is_blackhole] = battle.BlackholeAvailableTurnNum, Cells(MAP::BLACKHOLE, battle.BlackholeTrapSetNum),
         Rearm()))
SKILL((SEKIMON, SEKIMON_T), WHEN(Free(MAP::SEKIMON)),
      DO(pl[_is_sekimon] = battle.SekimonAvailableTurnNum, Cells(MAP::SEKIMON, pl._sekimon_set_num)))
SKILL((PRISON), WHEN(Free(MAP::PRISON)),
      DO(pl[_is_prison] = battle.PrisonAvailableTurnNum, Cells(MAP::PRISON, battle.PrisonTrapSetNum), Rearm()))
SKILL((RETURN_SHOOT), WHEN(Free(MAP::RETURN_SHOOT)),
      DO(pl[_is_return_shoot] = battle.ReturnShootAvailableTurnNum,
         Cells(MAP::RETURN_SHOOT, battle.ReturnShootTrapSetNum)))
SKILL((WORMHOLE, WORMHOLE_T), WHEN(Free(MAP::WORMHOLE)),
      DO(pl[_is_wormhole] = battle.WormholeAvailableTurnNum, Cells(MAP::WORMHOLE, pl._wormhole_set_num), Rearm()))
SKILL((STARTRAP), WHEN(Free(MAP::STARTRAP)),
      DO(pl[_is_startrap] = battle.StartrapAvailableTurnNum, Cells(MAP::STARTRAP, battle.StartrapTrapSetNum), Rearm()))
SKILL((ZANTETSUSETTEI), WHEN(Free(MAP::ZANTETSUSETTEI)),
      DO(pl[_is_zantetsusettei] = battle.ZantetsusetteiAvailableTurnNum,
         Cells(MAP::ZANTETSUSETTEI, battle.ZantetsusetteiTrapSetNum)))
SKILL((BEHIND), WHEN(Free(MAP::BEHIND)),
      DO(pl[_is_behind] = battle.BehindAvailableTurnNum, Cells(MAP::BEHIND, battle.BehindSetNum)))
SKILL((QUEENTHRUST), WHEN(Free(MAP::QUEENTHRUST)),
      DO(pl[_is_queenthrust] = battle.QueenthrustAvailableTurnNum, Cells(MAP::QUEENTHRUST, battle.QueenthrustSetNum)))
SKILL((METSUKON), WHEN(Free(MAP::ENROU)),
      DO(pl[_is_metsukon] = battle.MetsukonAvailableTurnNum, Cells(MAP::ENROU, pl._enrou_set_num)))
SKILL((AEGIS, AEGIS_T), WHEN(Free(MAP::AEGIS)),
      DO(pl[_is_aegis] = battle.AegisAvailableTurnNum, Cells(MAP::AEGIS, pl._aegis_set_num)))
SKILL((VORTEX), WHEN(Free(MAP::VORTEX)),
      DO(pl[_is_vortex] = battle.VortexAvailableTurnNum,
         Cells(MAP::VORTEX, At(battle.SaihaiVortexSetNum, pl._saihai_level)), Rearm()))
SKILL((MANEUVER), WHEN(Free(MAP::MANEUVER)),
      DO(pl[_is_maneuver] = battle.ManeuverAvailableTurnNum, Cells(MAP::MANEUVER, battle.ManeuverSetNum), Rearm()))
SKILL((GAVOTTE), WHEN(Free(MAP::SHOT_POINT)),
      DO(pl[_is_gavotte] = battle.GavotteAvailableTurnNum, Cells(MAP::SHOT_POINT, battle.GavotteSetNum)))
SKILL((TENSOKU), WHEN(Free(MAP::TENSOKU)),
      DO(pl[_is_tensoku] = battle.TensokuAvailableTurnNum, Cells(MAP::TENSOKU, battle.TensokuSetNum)))
SKILL((HYDRATION), WHEN(Free(MAP::HYDRATION)),
      DO(pl[_is_hydration] = battle.HydrationAvailableTurnNum, Cells(MAP::HYDRATION, battle.HydrationSetNum)))
SKILL((CLAYMORE), WHEN(Free(MAP::CLAYMORE)),
      DO(pl[_is_claymore] = battle.ClaymoreAvailableTurnNum, Cells(MAP::CLAYMORE, battle.ClaymoreSetNum), Rearm()))
SKILL((KYOKUTEN), WHEN(Free(MAP::KYOKUTEN)),
      DO(pl[_is_kyokuten] = battle.KyokutenAvailableTurnNum, Cells(MAP::KYOKUTEN, battle.KyokutenSetNum), Rearm()))
SKILL((PRISM), WHEN(Free(MAP::PRISM)),
      DO(pl[_is_prism] = battle.PrismAvailableTurnNum, Cells(MAP::PRISM, battle.PrismSetNum)))
SKILL((REDFLOWER), WHEN(Free(MAP::REDFLOWER)),
      DO(pl[_is_redflower] = battle.RedflowerAvailableTurnNum, Cells(MAP::REDFLOWER, battle.RedflowerSetNum)))
SKILL((PUMPKINBOMB), WHEN(Free(MAP::PUMPKINBOMB)),
      DO(pl[_is_pumpkinbomb] = battle.PumpkinbombAvailableTurnNum, Cells(MAP::PUMPKINBOMB, battle.PumpkinbombSetNum),
         Rearm()))
SKILL((RETURN_STANCE), WHEN(Free(MAP::RETURN_STANCE)),
      DO(pl[_is_return_stance] = battle.ReturnShootAvailableTurnNum,
         Cells(MAP::RETURN_STANCE, battle.ReturnShootTrapSetNum)))
SKILL((BLUE_NEIL), WHEN(Free(MAP::RAITEN)),
      DO(pl[_is_raiten] = battle.BlueNeilAvailableTurnNum, Cells(MAP::RAITEN, battle.BlueNeilTrapSetNum)))
SKILL((SHINTAN), WHEN(Free(MAP::RAISHO)),
      DO(pl[_is_raisho] = battle.ShintanAvailableTurnNum,
         Cells(MAP::RAISHO, At(battle.SaihaiVortexSetNum, pl._raiko_level)), Rearm()))
SKILL((LURK), WHEN(Free(MAP::BEHIND)),
      DO(pl[_is_lurk] = battle.LurkAvailableTurnNum, Cells(MAP::BEHIND, battle.BehindSetNum)))
SKILL((CHOCOLABOMB), WHEN(Free(MAP::CHOCOLABOMB)),
      DO(pl[_is_chocolabomb] = battle.ChocolabombAvailableTurnNum, Cells(MAP::CHOCOLABOMB, battle.ChocolabombSetNum)))
SKILL((BIG_BABUE, BIG_BABUE_T), WHEN(Free(MAP::SMOKE)),
      DO(pl[_is_smoke] = battle.BigBabueAvailableTurnNum, Cells(MAP::SMOKE, battle.BigBabueSetNum)))
SKILL((ICE_PRISON), WHEN(Free(MAP::ICE_FLOOR)),
      DO(pl[_is_ice_prison] = battle.IcePrisonAvailableTurnNum,
         Cells(MAP::ICE_FLOOR, At(battle.SaihaiVortexSetNum, pl._ice_flower_level)), Rearm()))
SKILL((SHADING), WHEN(Free(MAP::SHADING)),
      DO(pl[_is_shading] = battle.ShadingAvailableTurnNum, Cells(MAP::SHADING, battle.ShadingSetNum)))
SKILL((CLOUD_HIDING), WHEN(Free(MAP::BEHIND)),
      DO(pl[_is_cloud_hiding] = battle.LurkAvailableTurnNum, Cells(MAP::BEHIND, battle.BehindSetNum)))
SKILL((GYAKUSHU), WHEN(Free(MAP::RETURN_STANCE)),
      DO(pl[_is_gyakushu] = battle.GyakushuAvailableTurnNum,
         Cells(MAP::RETURN_STANCE, battle.GyakushuReturnStanceTrapSetNum)))
SKILL((LIGHTNINGFLOOR), WHEN(Free(MAP::LIGHTNINGFLOOR)),
      DO(pl[_is_lightningfloor] = battle.VortexAvailableTurnNum,
         Cells(MAP::LIGHTNINGFLOOR, At(battle.SaihaiVortexSetNum, pl._is_erosion_level)), Rearm()))
SKILL((KUUSETURETSU), WHEN(Free(MAP::NAGIHARAI)),
      DO(pl[_is_kuuseturetsu] = battle.KuuseturetsuAvailableTurnNum, Cells(MAP::NAGIHARAI, battle.KuuseturetsuSetNum)))
SKILL((ZANRYU_T), WHEN(Free(MAP::ZANRYU)),
      DO(pl[_is_zanryu] = battle.ZanryuAvailableTurnNum, Cells(MAP::ZANRYU, battle.ZanryuSetNum)))
SKILL((CLATOS_ZONE), WHEN(Free(MAP::CLATOS)),
      DO(pl[_is_clatos] = battle.ClatosZoneAvailableTurnNum, Cells(MAP::CLATOS, battle.ClatosZoneSetNum), Rearm()))
SKILL((HOMING_BULLET), WHEN(Free(MAP::HOMING_BULLET)),
      DO(pl[_is_homing_bullet] = battle.HomingBulletAvailableTurnNum,
         Cells(MAP::HOMING_BULLET, battle.HomingBulletSetNum)))
SKILL((AMMUNITION_BELT, AMMUNITION_BELT_T), WHEN(Free(MAP::KYUDAN)),
      DO(pl[_is_ammunition_belt] = battle.AmmunitionBeltAvailableTurnNum,
         Cells(MAP::KYUDAN, battle.AmmunitionBeltSetNum)))
SKILL((ALIGMENT), WHEN(Free(MAP::ALIGMENT)),
      DO(pl[_is_aligment] = battle.AligmentAvailableTurnNum, Cells(MAP::ALIGMENT, battle.AligmentSetNum)))
SKILL((KALDIA_BOMB), WHEN(Free(MAP::KALDIA_BOMB)),
      DO(pl[_is_kaldia_bomb] = battle.KaldiaBombAvailableTurnNum, Cells(MAP::KALDIA_BOMB, battle.KaldiaBombSetNum),
         Rearm()))
SKILL((YUMESHAZIN), WHEN(Free(MAP::RETURN_STANCE)),
      DO(pl[_is_yumeshazin] = battle.GyakushuAvailableTurnNum,
         Cells(MAP::RETURN_STANCE, battle.GyakushuReturnStanceTrapSetNum)))
SKILL((GIOBBA, GIOBBA_T), WHEN(Free(MAP::KOUSEN)),
      DO(pl[_is_giobba] = battle.GiobbaAvailableTurnNum, Cells(MAP::KOUSEN, battle.GiobbaTrapSetNum)))
SKILL((HASHOKU), WHEN(Free(MAP::HASHOKU)),
      DO(pl[_is_hashoku] = battle.HashokuAvailableTurnNum, Cells(MAP::HASHOKU, battle.HashokuSetNum), Rearm()))
SKILL((BIRIBIRITRAP), WHEN(Free(MAP::BIRIBIRITRAP)),
      DO(pl[_is_biribiritrap] = battle.BiribiritrapAvailableTurnNum,
         Cells(MAP::BIRIBIRITRAP, battle.BiribiritrapSetNum), Rearm()))
SKILL((GENTOSOUKEN), WHEN(Free(MAP::TOUJIN)),
      DO(pl[_is_gentosouken] = battle.HydrationAvailableTurnNum, Cells(MAP::TOUJIN, battle.HydrationSetNum)))
SKILL((GENTOHANSEN), WHEN(Free(MAP::RETURN_STANCE)),
      DO(pl[_is_gentohansen] = battle.GyakushuAvailableTurnNum,
         Cells(MAP::RETURN_STANCE, battle.GyakushuReturnStanceTrapSetNum)))
SKILL((HITOKUGIRI), WHEN(Free(MAP::ESCAPE_POINT)),
      DO(pl[_is_hitokugiri] = battle.EscapePointAvailableTurnNum, Cells(MAP::ESCAPE_POINT, battle.EscapePointSetNum)))
SKILL((NADEGIRI), WHEN(Free(MAP::NADEGIRI)),
      DO(pl[_is_nadegiri] = battle.NadegiriAvailableTurnNum, Cells(MAP::NADEGIRI, battle.NadegiriSetNum)))
SKILL((BLUE_SPEAR), WHEN(Free(MAP::SUMMON_SPEAR)),
      DO(pl[_is_blue_spear] = battle.BlueSpearAvailableTurnNum, Cells(MAP::SUMMON_SPEAR, battle.BlueNeilTrapSetNum)))
SKILL((NICE_MAMEZOU), WHEN(Free(MAP::MAMEZOU)),
      DO(pl[_is_nice_mamezou] = battle.NiceMamezouAvailableTurnNum, Cells(MAP::MAMEZOU, battle.NiceMamezouSetNum)))
SKILL((COLOR_BOMB), WHEN(Free(MAP::COLOR_BOMB)),
      DO(pl[_is_color_bomb] = battle.ColorBombAvailableTurnNum, Cells(MAP::COLOR_BOMB, battle.ColorBombSetNum),
         Rearm()))
SKILL((TROPICAL_COCKTALI), WHEN(Free(MAP::COCKTALI)),
      DO(pl[_is_tropical_cocktali] = battle.HydrationAvailableTurnNum, Cells(MAP::COCKTALI, battle.HydrationSetNum)))
SKILL((DRONE_FIRE), WHEN(Free(MAP::MONITOR)),
      DO(pl[_is_drone_fire] = battle.DroneFireAvailableTurnNum, SpendQuantum(battle.QuantumEnergy_UseSkill),
         Cells(MAP::MONITOR, battle.DroneFireSetNum), Rearm()))
SKILL((SWAMP_ZONE), WHEN(Free(MAP::SWAMP_ZONE)),
      DO(pl[_is_swamp_zone] = skill.SwampZoneAvailableTurnNum, Cells(MAP::SWAMP_ZONE, skill.SwampZoneSetNum), Rearm()))
SKILL((LIFE_REAP), WHEN(Free(MAP::LIFE_REAP)),
      DO(pl[_is_life_reap] = skill.LifeReapAvailableTurnNum, Cells(MAP::LIFE_REAP, skill.LifeReapSetNum), Rearm()))
SKILL((LUINTIIM), WHEN(Free(MAP::FALL_SPEAR_A) && Free(MAP::FALL_SPEAR_B)),
      DO(pl[_is_luintiim] = skill.LuintiimAvailableTurnNum, InTurns(MAP::FALL_SPEAR_A, skill.LuintiimSetNum)))
SKILL((OPPRESSION), WHEN(Free(MAP::RETURN_STANCE)),
      DO(pl[_is_oppression] = battle.ReturnShootAvailableTurnNum,
         Cells(MAP::RETURN_STANCE, skill.OppressionTrapSetNum)))
SKILL((WELCOMEDRINK), WHEN(Free(MAP::LEISURE)),
      DO(pl[_is_welcomedrink] = battle.NiceMamezouAvailableTurnNum, Cells(MAP::LEISURE, battle.NiceMamezouSetNum)))
SKILL((LIQUID_FILLING), WHEN(Free(MAP::CHARGE)),
      DO(pl[_is_liquid_filling] = skill.LiquidFillingAvailableTurnNum, Cells(MAP::CHARGE, skill.LiquidFillingSetNum)))
SKILL((ENTICEZONE), WHEN(Free(MAP::MIXED)),
      DO(pl[_is_enticezone] = skill.LuintiimAvailableTurnNum, Cells(MAP::MIXED, skill.LuintiimSetNum), Rearm()))
SKILL((INVITE_UNDERWORLD), WHEN(Free(MAP::MEIKAI_A) && Free(MAP::MEIKAI_B)),
      DO(pl[_is_invite_underworld] = skill.InviteUnderworldAvailableTurnNum, InTurns(MAP::MEIKAI_A, skill.MeikaiSetNum),
         Rearm()))
SKILL((GEISTSCHATTEN), WHEN(Free(MAP::GEIST_ZONE)),
      DO(pl[_is_geistschatten] = skill.SwampZoneAvailableTurnNum, Cells(MAP::GEIST_ZONE, skill.SwampZoneSetNum),
         Rearm()))
SKILL((KANMOKUAN), WHEN(Free(MAP::KANMOKUAN)),
      DO(pl[_is_kanmokuan] = skill.KanmokuanAvailableTurnNum, Cells(MAP::KANMOKUAN, skill.KanmokuanSetNum)))
SKILL((KYOUBI), WHEN(Free(MAP::KYOUBI)),
      DO(pl[_is_kyoubi] = skill.KyoubiAvailableTurnNum, Cells(MAP::KYOUBI, skill.KyoubiSetNum), Rearm()))
SKILL((THUNDER_DOMAIN), WHEN(Free(MAP::KINIKI)),
      DO(pl[_is_thunder_domain] = skill.ThunderDomainAvailableTurnNum, Cells(MAP::KINIKI, skill.ThunderDomainSetNum),
         Rearm()))
SKILL((HEART_SEEKER), WHEN(Free(MAP::APPOINTMENT)),
      DO(pl[_is_heart_seeker] = battle.NiceMamezouAvailableTurnNum, Cells(MAP::APPOINTMENT, battle.NiceMamezouSetNum)))
SKILL((HERES_A_GIFT_FOR_YOU), WHEN(Free(MAP::STRONG_BOMB)),
      DO(pl[_is_heres_gift] = battle.KaldiaBombAvailableTurnNum, Cells(MAP::STRONG_BOMB, battle.KaldiaBombSetNum),
         Rearm()))
SKILL((DOCTRINE_DRAIN), WHEN(Free(MAP::BREAKER)),
      DO(pl[_is_doctrine_drain] = battle.NiceMamezouAvailableTurnNum, Cells(MAP::BREAKER, battle.NiceMamezouSetNum)))
SKILL((BABEL_CHARGELINE), WHEN(Free(MAP::CHARGE_2)),
      DO(pl[_is_babel_chargeline] = skill.LiquidFillingAvailableTurnNum,
         Cells(MAP::CHARGE_2, skill.LiquidFillingSetNum)))
SKILL((CODE_FLARE), WHEN(Free(MAP::BAKUSOU)),
      DO(pl[_is_code_flare] = skill.KyoubiAvailableTurnNum, Cells(MAP::BAKUSOU, skill.KyoubiSetNum), Rearm()))
SKILL((NAGOMI_SWEETSUAN), WHEN(Free(MAP::KANMIDOKORO)),
      DO(pl[_is_nagomi_sweetsuan] = skill2.NagomiSweetsuanAvailableTurnNum,
         Cells(MAP::KANMIDOKORO, skill2.KanmidokoroSetNum)))
SKILL((ANEINOKINIKI), WHEN(Free(MAP::SHINAN_A) && Free(MAP::SHINAN_B)),
      DO(pl[_is_aneinokiniki] = skill.InviteUnderworldAvailableTurnNum, InTurns(MAP::SHINAN_A, skill.MeikaiSetNum),
         Rearm()))
SKILL((HEIL_IMPERIUM), WHEN(Free(MAP::HEIL_ZONE)),
      DO(pl[_is_heil_imperium] = skill2.NagomiSweetsuanAvailableTurnNum,
         Cells(MAP::HEIL_ZONE, skill2.KanmidokoroSetNum)))
SKILL((OVERRUN), WHEN(Free(LINE::OVERRUN)),
      DO(pl[_is_overrun] = battle.OverrunAvailableTurnNum, Rows(LINE::OVERRUN, battle.OverrunSetRowNum)))
SKILL((KAWAIKUNAI), WHEN(Free(LINE::JUDGE_POINT)),
      DO(pl[_is_judge_point] = battle.JudgePointAvailableTurnNum, Rows(LINE::JUDGE_POINT, battle.JudgePointTrapSetNum)))
SKILL((AKONTIO), WHEN(Free(LINE::VERSE)),
      DO(pl[_is_akontio] = battle.AkonthioAvailableTurnNum, Rows(LINE::VERSE, battle.OverrunSetRowNum)))
SKILL((MAN_SLAUGHTER), WHEN(Free(LINE::OOGAMA)),
      DO(pl[_is_man_slaughter] = battle.ManSlaughterAvailableTurnNum, Rows(LINE::OOGAMA, battle.ManSlaughterSetRowNum)))
SKILL((IRANAI), WHEN(Free(LINE::IRANAI)),
      DO(pl[_is_iranai] = battle.JudgePointAvailableTurnNum, Rows(LINE::IRANAI, battle.JudgePointTrapSetNum)))
SKILL((JINIKI), WHEN(Free(LINE::JINIKI)),
      DO(pl[_is_jiniki] = skill.JinikiAvailableTurnNum, Rows(LINE::JINIKI, skill.JinikiTrapSetNum)))
SKILL((ZIGENIKI), WHEN(Free(LINE::JINIKI)),
      DO(pl[_is_zigeniki] = skill.ZigenikiAvailableTurnNum, Rows(LINE::JINIKI, skill.ZigenikiTrapSetNum)))
SKILL((BABEL_SOREIRANAI), WHEN(Free(LINE::SOREIRANAI)),
      DO(pl[_is_babel_soreiranai] = battle.JudgePointAvailableTurnNum,
         Rows(LINE::SOREIRANAI, battle.JudgePointTrapSetNum)))
SKILL((SPIRALERA), WHEN(Free(RECT::SPIRALERA, true)),
      DO(pl[_is_spiralera] = skill.SpiraleraAvailableTurnNum, Block(RECT::SPIRALERA, 2, 1)))
SKILL((ROLLERBLADE), WHEN(Free(RECT::ROLLERBLADE, true)),
      DO(pl[_is_rollerblade] = skill.RollerbladeAvailableTurnNum, Block(RECT::ROLLERBLADE, 1, skill.RollerbladeSetNum)))
SKILL((CRUSHDOWN), WHEN(Free(RECT::DESTROY, true)),
      DO(pl[_is_crushdown] = skill.CrushdownAvailableTurnNum, Block(RECT::DESTROY, 2, 1)))
SKILL((TRAJECTORY), WHEN(Free(RECT::TRAJECTORY, false)),
      DO(pl[_is_trajectory] = skill.TrajectoryAvailableTurnNum, Block(RECT::TRAJECTORY, 0, skill.TrajectorySetNum)))
SKILL((PURGING_LEGION), WHEN(Free(RECT::PURGING_LEGION, false)), ALSO(pl._is_legio_rat > 0),
      DO(pl[_is_purging_legion] = skill.TrajectoryAvailableTurnNum, pl._purging_legion_num = pl._is_legio_rat,
         Block(RECT::PURGING_LEGION, 0, pl._is_legio_rat)))
SKILL((JURAKUNOJUBAKU), WHEN(Free(RECT::KYOKUJU, true)),
      DO(pl[_is_jurakunojubaku] = skill.JurakunojubakuAvailableTurnNum, Block(RECT::KYOKUJU, 2, 1)))
SKILL((GRAVITAL_NODE), WHEN(Free(RECT::GRAVITAL_NODE, false)),
      DO(pl[_is_gravital_node] = skill.TrajectoryAvailableTurnNum,
         Block(RECT::GRAVITAL_NODE, 0, skill.TrajectorySetNum)))
SKILL((SEIKANNOMEGURI), WHEN(Free(RECT::SEIKANKUKAN, true)),
      DO(pl[_is_seikannomeguri] = skill2.SeikannomeguriAvailableTurnNum, Block(RECT::SEIKANKUKAN, 2, 1)))
SKILL((FEGH_RICHTER), WHEN(Free(RECT::FEGH_CORE, false)), ALSO(pl._is_fegh_core > 0),
      DO(pl[_is_fegh_richter] = skill.TrajectoryAvailableTurnNum, pl._fegh_richter_num = pl._is_fegh_core,
         Block(RECT::FEGH_CORE, 0, pl._is_fegh_core)))

}  // namespace zel
