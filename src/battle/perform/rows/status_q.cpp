// Skills that change who uses them, or the party: Q to S.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"
#include "data/defs/params/battle.h"

namespace zel {

// Plays party-side skills, Q to S, as ordered steps, some chosen from the outcome held in step.
// REVIVE_B replaces frames before Over(164, 0.3f) when _SupportLimitComboRecover is set, and no
// later step in that row puts them back; the brackets keep both actions inside one arm of the
// choice. S_CARTRIDGE_A goes back to On(USER) before testing _IsPlCartridgeLevelUp, so the level
// effect is not played on the whole team, and Skip() fills the arm with nothing to show. Sooner
// takes its turn count from the battle parameters in REMINEDER_T but a fixed 2 in SWEET_CANDY_T,
// so tuning the parameter changes just the former.
SHOW((QUICK_WORK), Cast(326, 2))
SHOW((RASENHEKI), Over(86, 1, 2), Buff(633, 2.2f))
SHOW((REBIRTH_T), On(ALL), Cast(289, 1), Numbers())
SHOW((RECHARGE), Cast(81, SKILL_RECHARGE, pfm.EffTime_Recharge))
SHOW((REDEEM, REDEEM_T), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), On(ALL), Status(), Rest(1),
     Numbers(), Rest(1))
SHOW((REDEEM_Z), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), On(ALL), Status(REDEEM_SIGMA), Rest(1),
     Numbers(), Rest(1))
SHOW((RED_SHOT), Focus())
SHOW((REDUCTION), On(TEAM), Over(352, 1, 2), Sound(), Rest(1.3f), Status())
SHOW((REFUSION_T), On(WHOSE(m.IsRefusion())), Buff(318, BATTLE_BLUE_BREATH, 3))
SHOW((REIYONODAN_SHORITSU, REIYONODAN_KENYO_T), Cast(1371, BATTLE_REIYONODAN, 0.5f), LEVEL(SAYO_LEVEL, _is_sayo_level),
     Rest(0.7f))
SHOW((REIYOUHUUZIN), Field(1370, 1))
SHOW((REMINEDER_T), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Rearm(), Rest(2),
     Sooner(Params::Battle()->ReminederSubSkillTurn))
SHOW((REMOVE_BLOCK), Buff(1021, 1, 0.7f))
SHOW((RENGI), Buff(516))
SHOW((RENKIBATTOU, RENKIBATTOU_T), Cast(844, 0.5f), LEVEL(IZAYOI_LEVEL, _is_izayoi_level))
SHOW((RESTORE, RESTORE_T), Cast(33, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Over(66), Rearm())
SHOW((RETRIEVAL), Over(86, 1, 2), Buff(477))
SHOW((RETURN_SHOT), Buff(695, 2))
SHOW((REVIVE, REVIVE_T), Over(83), Rest(pfm.EffTime_Revive), Status(PROTECTION), Sound(SKILL_REVIVE), Numbers(),
     Rest(0.5f))
SHOW((REVIVE_B), On(ALL), Over(83), step._SupportLimitComboRecover ? (frames = {-1}, Over(164, 0.3f)) : Skip(),
     Sound(BATTLE_RECOVER), Rest(1), Numbers())
SHOW((RISUSU_LENIS), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((ROLA_SAMALA, ROLA_SAMALA_T), Heal(33, BATTLE_ROLA_SAMALA, pfm.EffTime_Restore, 784), Rest(1.7f), Status(),
     LEVEL(THIEF_LEVEL, _is_thief_level), Rest(1))
SHOW((ROT_MACHEN), Focus())
SHOW((ROULETTE), Buff(776, 1.5f))
SHOW((RULER, RULER_T), Buff(364, 2, 0.7f), LEVEL(SAIHAI, _saihai_level))
SHOW((S_CARTRIDGE_A), On(TEAM), Cast(725, BATTLE_SHOT_LEVEL, 1), Status(), Rest(0.5f), On(USER),
     step._IsPlCartridgeLevelUp ? (Over(716, 3), Sound(BATTLE_AURA), Rest(pfm.EffTime_Restore),
                                   LEVEL(CARTRIDGE_A_LEVEL, _is_cartridge_a_level))
                                : Skip())
SHOW((S_CARTRIDGE_B), Heal(726, BATTLE_SHOT_LEVEL, 1), Sound(SKILL_RESTORE_INVOKE),
     step._IsPlCartridgeLevelUp ? (Over(717, 3), Sound(BATTLE_AURA), Rest(pfm.EffTime_Restore),
                                   LEVEL(CARTRIDGE_B_LEVEL, _is_cartridge_b_level))
                                : Skip())
SHOW((SCHUETZEN), On(HEALED), Over(214, 0.5f), Sound(EM_REFLECT, 0.1f), Rest(pfm.EffTime_Restore), Status(), Rest(1),
     Numbers(), Rest(1))
SHOW((SCOPING), Buff(694, 1.5f))
SHOW((SEIRAN, SEIRAN_T), Cast(343, 2), LEVEL(BLUE_FLAME, _blue_flame_level), Change(344, BATTLE_SEIRAN_CHANGE))
SHOW((SEIRANNOITE, SEIRANNOITE_T), Buff(635, 2, 0.7f), LEVEL(SEIRAN_LEVEL, _is_seiran_level))
SHOW((SEIZING), Buff(600, 2))
SHOW((SENJUTSUKAN_A), On(WHOSE(m.IsSenjutsukanA())), Buff(1076, BATTLE_SENJUTSUKAN, 1), On(USER),
     LEVEL(MICHIBIKINOSAISHI_LEVEL, _is_michibikinosaishi_level))
SHOW((SENJUTSUKAN_B), On(WHOSE(m.IsSenjutsukanB())), Buff(1077, BATTLE_SENJUTSUKAN, 1), On(USER),
     LEVEL(MICHIBIKINOSAISHI_LEVEL, _is_michibikinosaishi_level))
SHOW((SENSHOUNOKAN), Buff(1299, 1))
SHOW((SENZINWOKIRUAKARI_HOKO), Cast(953, BATTLE_SENZINWOKIRUAKARI, 0.7f), Status(SENZINWOKIRU_HOKO),
     Cast(955, BATTLE_HOZUKI_BUFF, 0.5f), Status(COVER_BIG_SHIELD))
SHOW((SENZINWOKIRUAKARI_TATE_T), Cast(953, BATTLE_SENZINWOKIRUAKARI, 0.7f), Status(SENZINWOKIRU_TATE),
     Cast(955, BATTLE_HOZUKI_BUFF, 0.5f), Status(COVER_BIG_SHIELD))
SHOW((SERAPHIC_B), On(TEAM), Cast(1209, BATTLE_SERAPHIC, 1), Status(TOKKAN), Rest(0.5f), On(USER),
     LEVEL(REIRITSU_LEVEL, _is_reiritsu_level))
SHOW((SERAPHIC_C), On(TEAM), Cast(1210, BATTLE_SERAPHIC, 1), Status(GOSHIN), Rest(0.5f), On(USER),
     LEVEL(REIRITSU_LEVEL, _is_reiritsu_level))
SHOW((SERIOUS_CONY, SERIOUS_CONY_T), Heal(33, BATTLE_SERIOUS_CONY, 2, 881), Status(), Rest(1.2f))
SHOW((SERUM, SERUM_T), On(TEAM), Cast(270, 3), Status())
SHOW((SHADOW_AREA), Focus())
SHOW((SHELL_GUARD), Over(143), Status(), Sound(SKILL_PROTECTION_INVOKE, 0.3f), Rest(pfm.EffTime_FightingSprit))
SHOW((SHELL_PROTECT), Over(214, 0.5f), Status(), Sound(EM_REFLECT, 0.1f), Rest(pfm.EffTime_FightingSprit))
SHOW((SHELL_PROTECT_Z), On(HEALED), Over(214, 0.5f), Sound(EM_REFLECT, 0.1f), Rest(pfm.EffTime_Restore),
     Status(SHELL_PROTECT_SIGMA), Rest(1), Numbers(), Rest(1))
SHOW((SHIKAIHUKUNEM), Centre(938), Sound(BATTLE_SHIKAIFUKUNEM), Rest(1.2f), Status())
SHOW((SHINMETSUNORENSA), Buff(1387))
SHOW((SHINRABANSHOU_A), On(WHOSE(m.IsShinrabanshouA())), Buff(1222, BATTLE_SHINRABANSHOU, 1), On(USER),
     LEVEL(SOUSHA_LEVEL, _is_sousha_level))
SHOW((SHINRABANSHOU_B), On(WHOSE(m.IsShinrabanshouB())), Buff(1223, BATTLE_SHINRABANSHOU, 1), On(USER),
     LEVEL(SOUSHA_LEVEL, _is_sousha_level))
SHOW((SHOCK_CAPE), Over(32), Rest(0.5f), Status(SHOCK_RESISTANCE), Sound(SKILL_BRAVE))
SHOW((SHOKUZINNOBOUEN), Buff(1140, 1, 0.7f))
SHOW((SHOUDANNOHANA), Buff(1275))
SHOW((SHOUT), Centre(35), Sound(SKILL_SHOUT_INVOKE), Rest(pfm.EffTime_Shout))
SHOW((SHOUTOTSU), Buff(210, BATTLE_NARUKAMI, 2))
SHOW((SHUFFLE), Rearrange(), Centre(21), Sound(SKILL_SHUFFLE_INVOKE), Rest(1))
SHOW((SHUKI), Buff(210, BATTLE_NARUKAMI))
SHOW((SHUNKOUBATTOU, SHUNKOUBATTOU_T), Over(534, 0.7f), Sound(), Rest(2.5f), Status(SYUNKO), Rest(0.7f),
     LEVEL(RYUKIJU_LEVEL, _is_ryukiju_level))
SHOW((SHUUFUKUJUTSU_T, SHUUFUKUJUTSU_B), On(TARGET), Cast(33, SKILL_LIMITBREAK_INVOKE, pfm.EffTime_Restore), Rearm())
SHOW((SIGNAL_FLARE), Buff(494))
SHOW((SIKKOUNOTACHI), Buff(865, 2))
SHOW((SILENCE_CHAIN), Cast(1074, pfm.EffTime_Jamming), Status())
SHOW((SIX_FIRE), Buff(210, BATTLE_NARUKAMI, 2))
SHOW((SLUG_HELTER), Cast(966, 0.5f), LEVEL(HANDLER_LEVEL, _is_handler_level))
SHOW((SLUG_KELTER), Cast(965, 0.5f), LEVEL(HANDLER_LEVEL, _is_handler_level))
SHOW((SNIPE_ASSIST), Buff(798, BATTLE_SNIPER_ASSIST, 1, 0.7f))
SHOW((SOSUIKEN_A), Cast(940, BATTLE_SOSUI, 0.5f), LEVEL(SOSUIKEN_A_LEVEL, _is_sosuiken_a_level))
SHOW((SOSUIKEN_B), Cast(941, BATTLE_SOSUI, 0.5f), Numbers(), Sound(SKILL_RESTORE_INVOKE), Status(),
     LEVEL(SOSUIKEN_B_LEVEL, _is_sosuiken_b_level))
SHOW((STABILIZE_COMMAND), Buff(1229, 1))
SHOW((STARLIGHT, STARLIGHT_T), Buff(426, pfm.EffTime_Overpower, 0.7f), LEVEL(SAINT_NIGHT, _saint_night_level))
SHOW((STARLIGHT_B), Cast(426, pfm.EffTime_Overpower), Status(STARLIGHT_BETA), Rest(0.7f),
     LEVEL(SAINT_NIGHT, _saint_night_level))
SHOW((STARLIGHT_Z), Cast(426, pfm.EffTime_Overpower), Status(STARLIGHT_SIGMA), Rest(0.7f),
     LEVEL(SAINT_NIGHT, _saint_night_level))
SHOW((STEEL_BULWARK), Eyes(), Status(), Rest(0.7f))
SHOW((STEERING, STEERING_T), Buff(546, 2, 0.7f), LEVEL(SENDO_LEVEL, _is_sendo_level))
SHOW((STOP_CONY), Buff(880, 2))
SHOW((STRENGTHEN_SHELL_A, STRENGTHEN_SHELL_A_T, STRENGTHEN_SHELL_A_B), Over(29), Status(SHELL_A),
     Sound(SKILL_LIMITBREAK_INVOKE), Rest(0.5f))
SHOW((SUMMON_HEIMDAL_THETA, SUMMON_HEIMDAL_GAMMA_T), Cast(1173, BATTLE_SUMMON_HEIMDALL, 1.5f), Status(SUMMON_HEIMDAL),
     Rest(0.5f), LEVEL(HEIMDAL_LEVEL, _is_heimdal_level))
SHOW((SUMMON_TYPHOS, SUMMON_TYPHOS_T), Buff(616, 3), LEVEL(TYPHOS_LEVEL, _is_typhos_level))
SHOW((SUPPORT_FIRE), Focus())
SHOW((SUSPICIOUS), Field(745, 2))
SHOW((SWEET_CANDY), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), On(ALL), Status(), Rest(1),
     Numbers(), Rest(1))
SHOW((SWEET_CANDY_T), On(TEAM), Cast(270, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), Sooner(2), Rest(1), Numbers(),
     Rest(1))

}  // namespace zel
