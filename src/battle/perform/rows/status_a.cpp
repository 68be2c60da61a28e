// Skills that change who uses them, or the party: A to D.
#include "app/services/sound_player.h"
#include "battle/agent/checks.h"
#include "battle/perform/show.h"
#include "data/defs/enums/panel.h"

namespace zel {

// Ties skills to what is seen when they are used, several names sharing a row where they look
// alike. The usual path is to pick people with On, play effect, sound and pause with Cast or Buff,
// then tell of statuses and levels; words run from left to right. A pick holds until the next, so
// DESIRE_SCORE_A shows its shield on the team and must return to USER before its level. Some rows
// ask about the present state: COUNTER shows COUNTER_2 for a gun or passive counter, and
// DRONE_CHARGE brings up ROBOLIA unless that icon is already there.
SHOW((ABSORBUTION), Buff(191, UPGRADEUP))
SHOW((ADEL_T60), Buff(612, 1.7f, 0.7f), LEVEL(DUAL_LEVEL, _is_dual_level))
SHOW((ADEL_T60_T), Cast(612, BATTLE_ADEL_T60, 1.7f), Status(ADEL_T60A), Rest(0.7f), LEVEL(DUAL_LEVEL, _is_dual_level))
SHOW((AKKI, AKKI_T, AKKI_Z, AKKI_B), Whole(false), Cast(397, 2.5f), LEVEL(AKKI, _akki_level), Heal())
SHOW((ALL_COUNTER), Focus())
SHOW((ALLIN, ALLIN_T), Heal(777, BATTLE_ALLIN), Rest(1.7f), LEVEL(RAISE_LEVEL, _is_raise_level), Rest(1))
SHOW((ALTGEAR, ALTGEAR_T), Buff(415))
SHOW((ARM_AND_LOAD), Buff(1251))
SHOW((ASSAULT_FIELD_T), On(WHOSE(m.IsAssaultField())), Buff(285, 2))
SHOW((ASTRAL_VISION, ASTRAL_VISION_T), On(ALL), Over(539, 0.7f), Sound(), Rest(pfm.EffTime_Overpower), Status(),
     Rest(0.5f))
SHOW((ASTROLITE_ZZ, ASTROLITE_ZN_T), Cast(1012, BATTLE_ASTROLITE, 0.5f), LEVEL(HYDRA_LEVEL, _is_hydra_level))
SHOW((ATOMIC_UNION), Untold(), On(TARGET), Over(289), Cast(649, 1), Gauges(), Rest(0.7f))
SHOW((ATSUIDESUNE), Buff(985, 1, 0.7f))
SHOW((ATTRACTION), Buff(760))
SHOW((AUREOLE), Focus())
SHOW((AUTOREFACT), Buff(742, BATTLE_AUTOREFACT_BUFF))
SHOW((AWAKE), Cast(255, 2), Status(), Numbers(), Rest(0.5f))
SHOW((BABEL_RECALIBRATE, BABEL_RETUNE_T), Cast(1244, 0.8f), LEVEL(BABEL_ADJUST_A_LEVEL, _is_babel_adjust_a_level),
     LEVEL(BABEL_ADJUST_B_LEVEL, _is_babel_adjust_b_level), LEVEL(BABEL_ADJUST_C_LEVEL, _is_babel_adjust_c_level))
SHOW((BACK_SHOOT), Buff(261))
SHOW((BARRAGE), Buff(828))
SHOW((BARRIER, BARRIER_T), On(TEAM), Cast(240, pfm.EffTime_Restore), Status())
SHOW((BELLEROPHON_ENGEKI, BELLEROPHON_SOGEKI_T), Cast(1107, BATTLE_BELLEROPHON, 0.8f),
     LEVEL(BELLEROPHON_SUPPRESSION_LEVEL, _is_bellerophon_suppression_level),
     LEVEL(BELLEROPHON_DESTROY_LEVEL, _is_bellerophon_destroy_level),
     LEVEL(BELLEROPHON_OUTPUT_LEVEL, _is_bellerophon_output_level))
SHOW((BELTEAN), Over(86, 1, 2), Sound(SKILL_OPENEYES), Rest(1), Status(), Rest(0.5f))
SHOW((BIG_SHIELD), On(WHOSE(m.IsBigShield())), Over(461, 0.3f), Sound(BATTLE_BIG_SHIELD_2), Rest(1.5f), Status(),
     Rest(0.5f), Change(460, BATTLE_BIG_SHIELD_1))
SHOW((BITTER_ROBE_A), Buff(1125, BATTLE_CHOCOTTE_SURPRISE, 1), LEVEL(SWEET_LEVEL, _is_sweet_level))
SHOW((BITTER_ROBE_C), Cast(1127, BATTLE_CHOCOTTE_SURPRISE, 1), Heal(33, SKILL_RESTORE_INVOKE, 1), Rest(0.5f),
     LEVEL(SWEET_LEVEL, _is_sweet_level))
SHOW((BLACKD_DERRINGER, BLACKD_DERRINGER_T), Buff(550, 2, 0.7f), LEVEL(DERRINGER_LEVEL, _is_derringer_level))
SHOW((BLACK_SHIELD_T), On(WHOSE(m.IsBlackShield())), Buff(318, BATTLE_BLUE_BREATH, 3))
SHOW((BLITZSCHATTEN), Buff(1056, 1.5f))
SHOW((BLUE_BREATH_T), On(WHOSE(m.IsBlueBreath())), Buff(318, 3))
SHOW((BLUE_SHOT), Focus())
SHOW((BOLT_STICK), Focus())
SHOW((BOOTSEARCH, BOOTSEARCH_T), Cast(383, 2), Cast(33, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Status())
SHOW((BRAVE), Over(85), Status(), Sound(SKILL_BRAVE), Rest(0.5f))
SHOW((BROZMB506), Buff(446, BATTLE_BROZMR_505_1))
SHOW((BROZMR505), Buff(446, BATTLE_BROZMR_505_1))
SHOW((BUILDUP_SIN, BUILDUP_ZOU), Cast(748, BATTLE_BUILDUP, 1), LEVEL(BABEL_LEVEL, _is_babel_level))
SHOW((BUNSHIITTAI, BUNSHIITTAI_T), Cast(867, 0.5f), LEVEL(SHUKON_LEVEL, _is_shukon_level))
SHOW((BURST_WEAPON), Refuel(), Cast(81, SKILL_RECHARGE, pfm.EffTime_Recharge))
SHOW((CAPTIVATE), Focus())
SHOW((CHAKRA, CHAKRA_T), Cast(503, 2), Status(CHAKRA_DEF_UP), Rest(0.7f), LEVEL(CHAKRA_LEVEL, _is_chakra_level))
SHOW((CHANGE_FIRE, CHANGE_FIRE_T), Cast(762, 1), LEVEL(DAME_LEVEL, _is_dame_level))
SHOW((CHARRED_BREAD), Buff(610, BATTLE_CHARD_BREAD, 3))
SHOW((CHEER_UP_T), On(WHOSE(m.IsCheerUp())), Buff(276, 2))
SHOW((COMEON), Buff(1084, 1, 0.7f))
SHOW((CONCUSSION_G), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((COOL_TIME), Buff(921, 1))
SHOW((COUNTER, COUNTER2), Eyes(), Status(pl.IsCounterGun() || IsPassiveCounter(pl, false) ? COUNTER_2 : COUNTER),
     Rest(0.5f))
SHOW((CROCODILE_BREAKY_THETA, CROCODILE_BREAKY_GAMMA_T), Cast(1141, BATTLE_CROCODILE_BREAKY, 1),
     LEVEL(GOD_BREAKER_MODE, _is_god_breaker_step), Rest(0.7f))
SHOW((CROSS_RAID), Buff(347))
SHOW((DANKONJIN), Over(235), Status(), Sound(BATTLE_MIKIWAMEJUTSU, 0.1f), Rest(pfm.EffTime_Jamming))
SHOW((DARK_FOG), Centre(205), Pitched(0.5f, BATTLE_DARK_FOG), Rest(2), Status(INVISIBLE))
SHOW((DESIRE_SCORE_A), On(TEAM), Cast(820, BATTLE_STAR_IN_THE_SKY, 0.5f), Status(DESIRE_SCORE_SHIELD), On(USER),
     LEVEL(DROPMARK_LEVEL, _is_dropmark_level))
SHOW((DESIRE_SCORE_C), On(TEAM), Cast(823, BATTLE_STAR_IN_THE_SKY, 0.5f), Status(DESIRE_SCORE_CASTLE), On(USER),
     LEVEL(DROPMARK_LEVEL, _is_dropmark_level))
SHOW((DESMANTLE), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((DETOX_T, DETOX_B, DETOX_Z), Whole(false), On(TEAM), Over(33), Icons(), Sound(BATTLE_RECOVER), Rest(0.5f))
SHOW((DOKUKE), Buff(211, BATTLE_NARUKAMI))
SHOW((DOOM_ZELVANE), Buff(1347, 1))
SHOW((DOPED, DOPED_T), Whole(false), Cast(507, 2.5f), LEVEL(EROSION_LEVEL, _is_erosion_level), Heal())
SHOW((DOUKANNORASETSUKA), Buff(1297, 1))
SHOW((DOUKOUNOHOUSOKU), Buff(1144, 1))
SHOW((DRAIN_TOUCH), Buff(446, BATTLE_BROZMR_505_1))
SHOW((DRONE_CHARGE, ROBO_CHARGE_T), Heal(33, BATTLE_DRONE_CHARGE, 1.5f, 793), Rest(1.2f), Status(QUANTUM_ENERGY),
     Rest(1), Has(BTL_PL_STATUS_ICON::ROBOLIA) ? Skip() : (Cast(795, BATTLE_ROBOLIA_STANDBY, 0.6f), Status(ROBOLIA)))
SHOW((DRONE_LAUNCH), Cast(790, 2), Status(), Every(BTL_ICON_KIND::ENEMY, 791, BATTLE_DRONE_LAUNCH_EFFECT), Rest(0.7f))

}  // namespace zel
