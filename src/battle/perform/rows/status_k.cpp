// Skills that change who uses them, or the party: K to P.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"
#include "battle/records/player_param.h"

namespace zel {

// Maps skills, K to P, to the steps played when one is used on the party's side, with variants
// sharing a row where their steps match. Steps take effect in written order, so a Rest holds back
// what follows it and moving one changes the timing. On chooses whose turn it is for the steps
// after it and stays until the next On, which is why each row that narrows it calls On(USER)
// before LEVEL. MANJUU_C narrows twice, because LEVEL sits between its two guarded steps. Status
// takes a name where the status is called something other than the row's skills, as KOKUREI does
// with KOKUIN.
SHOW((KAIL_CALL, KAIL_CALL_T), Buff(768, 1.5f), LEVEL(KAIL_LEVEL, _is_kail_level))
SHOW((KAIRAI), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((KAKUSHAKU, KAKUSHAKU_T), Cast(684, 2.5f), Change(137), LEVEL(KAKUSHAKU_LEVEL, _is_kakushaku_level))
SHOW((KAMAITACHI), Buff(245, 1.5f))
SHOW((KANMEINODOUGI), Buff(1325, 1))
SHOW((KANSEI), Cast(800, pfm.EffTime_Jamming), Status())
SHOW((KASUMIGIRI), Focus())
SHOW((KATAKUNARU), On(TARGET), Cast(977, BATTLE_TATAKAINOGOKUI, 1), Status(), Rest(0.5f))
SHOW((KIKUTOOMOUKA, SONOTEIDOKA_T), On(ALL), Cast(731, BATTLE_KIKUTOOMOUNA, pfm.EffTime_Overpower),
     Status(EMILIAN_GUARD), Rest(0.5f))
SHOW((KNIGHTS_GUARD_T), Over(197, 0.5f), Sound(BATTLE_KNIGHTSGUARD), Rest(pfm.EffTime_Overpower), Status(), Rest(0.5f))
SHOW((KNIGHTS_GUARD_B), On(TEAM), Over(32), Status(KNIGHTS_GUARD_BETA), Sound(SKILL_PROTECTION_INVOKE),
     Rest(pfm.EffTime_FightingSprit))
SHOW((KOKUREI, KOKUREI_T), Cast(478, 2), Status(KOKUIN), Rest(0.7f), LEVEL(KOKUREI, _is_kokurei_level))
SHOW((KOKURINJU_A), Cast(1358, BATTLE_KOKURINJU, 1), Status(), LEVEL(KOSO_LEVEL, _is_koso_level))
SHOW((KOKURYU, KOKURYU_T), Cast(492, 2), Status(KOKURYU_SUPPLY), Rest(0.7f), LEVEL(KOKURYU_LEVEL, _is_kokuryu_level))
SHOW((KONOHAZAN), Buff(410))
SHOW((KOUJUNNOTIKAI), Buff(1369))
SHOW((KOUKYUNOJOUKA), Buff(1356, 1))
SHOW((KREMOS), Buff(467, BATTLE_ICE_SHIELD))
SHOW((KUROAGEHA, KUROAGEHA_T), On(WHOSE(&m == &pl && m.IsTensionLevel())), Over(498, 0.5f), Sound(), Rest(3),
     On(ALL, [](const PlayerParam& m) { return m.IsKuroakahata(); }), Status(KUROAKAHATA), Rest(0.7f), On(USER),
     LEVEL(TENSION_LEVEL, _is_tension_level))
SHOW((KUROYASHA, KUROYASHA_T), Buff(374, 2, 0.7f), LEVEL(YASHA, _yasha_level))
SHOW((KYOKUSHIHAKU), On(TEAM), Cast(287, 3.2f), Status())
SHOW((KYOURAI, KYOURAI_T), On(ALL), Cast(432, 2), Numbers(), On(WHOSE(m._is_raiiki > 0)), Status(RAIIKI), Rest(0.7f),
     On(USER), LEVEL(RAIKO, _raiko_level))
SHOW((KYUJI_SHA, KYUJI_GI), Cast(662, BATTLE_KYUJI, 2.5f), LEVEL(KYUJI_LEVEL, _is_kyuji_level))
SHOW((LEADERSHIP, LEADERSHIP_T), Buff(349, 2, 0.7f), LEVEL(LEADER, _leader_level))
SHOW((LEADERSHIP_B), Cast(349, 2), Status(LEADERSHIP_BETA), Rest(0.7f), LEVEL(LEADER, _leader_level))
SHOW((LEGIO_RAT_A), On(WHOSE(m.IsLegioRatA())), Cast(1151, BATTLE_BLAZING_USURPER, 0.5f), Status(), Rest(0.5f),
     On(USER), LEVEL(SHIEN_LEVEL, _is_shien_level))
SHOW((LEGIO_RAT_B), Cast(1152, BATTLE_BLAZING_USURPER, 0.5f), Status(), LEVEL(SHIEN_LEVEL, _is_shien_level))
SHOW((LEGIO_RAT_C), Cast(1153, BATTLE_BLAZING_USURPER, 0.5f), Numbers(), LEVEL(SHIEN_LEVEL, _is_shien_level))
SHOW((LETS_ATTACK), Buff(971, BATTLE_LETS_ATTACK_1, 1, 0.7f))
SHOW((LIBERATIO), Refuel(), Cast(584, 3))
SHOW((LIFE_SUCK), Over(579, 0.5f), Sound(), Rest(2.5f), Status(), Rest(0.5f))
SHOW((LIFTING), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((LOGISTICAL_SUPPORT), Buff(753, 1, 0.7f))
SHOW((LUCKY_WAIT), Buff(705, 2))
SHOW((MACHINERY, MACHINERY_T), Buff(544, 2, 0.7f), Status(REBREAK))
SHOW((MAGNETIC_FIELD), Over(302, 0.5f), Sound(), Rest(pfm.EffTime_Overpower), Status(), Rest(0.5f))
SHOW((MANJUU_B), Cast(1313, BATTLE_MANJUU, 0.8f), LEVEL(WAKUWAKU_LEVEL, _is_wakuwaku_level),
     Heal(33, SKILL_RESTORE_INVOKE, 2), Rest(0.5f))
SHOW((MANJUU_C), On(WHOSE(m.IsManjuuCGuard())), Cast(1314, BATTLE_MANJUU, 0.8f), On(USER),
     LEVEL(WAKUWAKU_LEVEL, _is_wakuwaku_level), Rest(1), On(WHOSE(m.IsManjuuCGuard())), Status(MANJUU_C_GUARD),
     Rest(0.5f))
SHOW((MAXDUNK), Refuel(), Cast(250, BATTLE_HOUKOU, pfm.EffTime_Recharge))
SHOW((MEIEINOKEN), Buff(1191))
SHOW((MEIMYAKU_A), Buff(1398, BATTLE_KEIMEINONIGEKI_KEIKA, 1), LEVEL(TOUMON_LEVEL, _is_toumon_level))
SHOW((MEIMYAKU_B), Cast(1399, BATTLE_KEIMEINONIGEKI_KEIKA, 1), On(WHOSE(m.IsMeimyakuB())), Status(), Numbers(),
     Rest(0.5f), On(USER), LEVEL(TOUMON_LEVEL, _is_toumon_level))
SHOW((MEIMYAKU_C), Cast(1400, BATTLE_KEIMEINONIGEKI_KEIKA, 1), LEVEL(TOUMON_LEVEL, _is_toumon_level),
     Heal(289, BATTLE_REBIRTH, 0.5f))
SHOW((MEIRAI, MEIRAI_T), Buff(712, 2, 0.7f), LEVEL(RAIKO, _raiko_level))
SHOW((MEISHO_SETSUNA), Buff(1162, BATTLE_MEISHONOSETSUNA))
SHOW((MEKHANE_FIELD), Field(920, 1))
SHOW((MEMBRANE_DESIGN_A, MEMBRANE_DESIGN_B), On(TEAM), Cast(932, BATTLE_MEMBRANE_DESIGN, 1), Status(MEMBRANE_DESIGN),
     Rest(0.5f), On(USER), LEVEL(KYOJI_LEVEL, _is_kyoji_level))
SHOW((METEO), Focus())
SHOW((MIDORITATUIBARA), Buff(1218))
SHOW((MIKIWAMEJUTSU), Over(235, 0.5f), Sound(BATTLE_MIKIWAMEJUTSU, 0.1f), Rest(pfm.EffTime_FightingSprit),
     Status(SHELL_PROTECT))
SHOW((MOBILE_PLANT_A), Cast(1260, BATTLE_EVOLVE, 1), Status(PRICILLA_LEVELUP))
SHOW((MOBILE_PLANT_C), Cast(1260, BATTLE_EVOLVE, 1), Heal(33, SKILL_RESTORE_INVOKE, 1), Rest(1.2f),
     Status(PRICILLA_LEVELUP))
SHOW((MODE_SWITCH), Over(215, 0.7f), Sound(BATTLE_ISSEN), Sound(SKILL_REVENGE_HIT, 0.4f), Rest(pfm.EffTime_Overpower),
     Status(), Rest(0.5f))
SHOW((MOON_ECLIPSE), Buff(1181, 2))
SHOW((MORIMORISPICE), Buff(1311, 1))
SHOW((MOVEON), Eyes(), Status(), Rest(0.7f))
SHOW((MUGENZIN), Buff(342))
SHOW((NARUKAMI), Buff(186))
SHOW((NEGO_FOLLOW), Focus())
SHOW((ONE_CHARGE), Cast(81, SKILL_RECHARGE, pfm.EffTime_Recharge))
SHOW((OPENEYES, OPENEYES_T), Eyes(), Status(OPENEYE))
SHOW((OPENEYES_B), Eyes(), Status(OPENEYE_BETA))
SHOW((OSOUJIJUTSU), Centre(236), Pitched(0.5f, BATTLE_OSOUJIJUTSU), Rest(2), Status(INVISIBLE))
SHOW((OUGEKI), Buff(386))
SHOW((PASSIONFLOWER), Eyes(), Status(PASSION_FLOWER), Rest(0.7f))
SHOW((PATIENT_JOE), On(HEALED), Over(214, 0.5f), Sound(EM_REFLECT, 0.1f), Rest(pfm.EffTime_Restore), Status(), Rest(1),
     Numbers(), Rest(1))
SHOW((PHOTHIA, PHOTHIA_T), On(WHOSE(&m == &pl && m.IsBoon())), Cast(486, BATTLE_BOON, 2), On(WHOSE(m.IsBoon())),
     Status(BOON), Rest(0.7f), On(WHOSE(&m == &pl && m.IsPhothia())), Status(), Rest(0.7f), On(USER),
     LEVEL(KOEN_LEVEL, _is_koen_level))
SHOW((PROMENADE), Field(1124, 1))
SHOW((PROTECTION, PROTECTION_T), Over(32), Status(), Sound(SKILL_PROTECTION_INVOKE), Rest(pfm.EffTime_FightingSprit))
SHOW((PROTECTION_B), On(TEAM), Over(32), Status(), Sound(SKILL_PROTECTION_INVOKE), Rest(pfm.EffTime_FightingSprit))
SHOW((PULLING, PULLING_T), Over(235), Sound(BATTLE_MIKIWAMEJUTSU, 0.1f), Rest(pfm.EffTime_Overpower),
     Sound(SKILL_UPPER), Status(), Rest(0.5f))
SHOW((PULSE_FIELD), Field(673, 1))
SHOW((PUMPKIN_SHIELD, PUMPKIN_SHIELD_T), On(WHOSE(m.IsPumpkinShield())), Over(197, 0.5f), Sound(BATTLE_KNIGHTSGUARD),
     Rest(3), Status(), Rest(0.5f), On(USER), LEVEL(MEDEIA_LEVEL, _is_medeia_level))
SHOW((PUNISHMENT_TIME_FOR_EVERY_ONE), Cast(1171, BATTLE_PUNISHMENT_TIME, 1), Status(PUNISHMENT_TIME), Rest(0.5f))

}  // namespace zel
