// Skills that strike enemies.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"

namespace zel {

// Plays attacks on enemies, then whatever the attack brings its user or the party. Most rows lead
// in with sounds or effects, land the damage through steps such as Blow, Strike, Volley or Hits,
// and put Settle, where they use it, between the damage and follow-ups such as Heal, Rebuild or
// Change. Some steps are also conditions: in MINEUCHI, Change runs first and its result decides
// whether the row pauses 0.5f before Aim. LEBECCA_10 shows the user's own damage only if _PlOwnDmg
// has entries. In WASTE_HEAT_Z, Strikes() || Changes() guards just Centre(923); the steps after it
// run either way.
SHOW((ACID_SHOT, ACID_SHOT_T, ACID_SHOT_B), Struck(46, 0.5f, 2), Blow(153, 1, 1.5f, SKILL_MISSILE_INVOKE))
SHOW((ACID_STRIKE, ACID_STRIKE_T), Strike(572, 0.3f, 1))
SHOW((AETHER_SHOT), Blow(154, 1, 2, SKILL_MISSILE_INVOKE))
SHOW((ARBITRATER), Whole(false), Volley(909, BATTLE_ARBITRATER, 0.5f), Settle(), Heal(192, BATTLE_RECOVER, 0.5f))
SHOW((BIG_PUNCH), Strike(730, 1, 1, BATTLE_EMILIAN_CRITICAL), Settle(), Turned(137))
SHOW((BLACK_SATELLITE, BLACK_SATELLITE_T), Over(586), Sound(), Strike(587, 0.3f, 1.8f, BATTLE_BLACK_SATELLITE_ATTACK),
     LEVEL(SATELLITE_LEVEL, _is_satellite_level))
SHOW((BURN_BOM), Sound(EM_ATK_FLAME, 1), Blow(177, 0.4f, 1, SKILL_MISSILE_INVOKE))
SHOW((BURST), Sound(SKILL_BURST), Struck(80), Rest(pfm.EffTime_SulfuricGas), Struck(10), Struck(11), Hits())
SHOW((DAIHYOUCHU), Centre(257), Sound(), Hail(225, 0.5f))
SHOW((DARKDESTRUCTION), Centre(1046), Strike(0, 1, 1, BATTLE_DARKDESTRUNCTION), Settle(), Rebuild())
SHOW((DARKSTORM), Whole(false), Volley(1047, BATTLE_DARKSTORM, 1.5f), Settle(), Heal(192, BATTLE_RECOVER, 0.5f))
SHOW((DEKIRUKAGIRI, ARANKAGIRI_T), Over(689), Sound(), Strike(687, 1, 0.6f, BATTLE_KURUMI_ATTACK_2),
     LEVEL(YARUKI_LEVEL, _is_yaruki_level))
SHOW((DUST_DEVIL), Centre(294), Blow(0, 1, 1.5f), Gain())
SHOW((ENGANGEKI_T, ENGANGEKI_B), Blow(221, 1, 1.8f, ENGANGEKI))
SHOW((FLAME_THROWER), Sound(SKILL_FLAMETHROWER_INVOKE), Leaving(5, pfm.EffTime_Flamethrower))
SHOW((FORBIDDEN_HAND), Sound(BATTLE_COMPLETE, 1.1f), Sound(SKILL_FLAMETHROWER_INVOKE, 1.1f),
     Blow(162, 1, 0.8f, SKILL_MISSILE_INVOKE))
SHOW((FREEZE_BOM), Sound(EM_ATK_FREEZE, 1), Blow(179, 0.4f, 1, SKILL_MISSILE_INVOKE))
SHOW((FREEZE_WALL), Centre(258), Blow(0, 1, 0.5f), Linger(), Over(143), Status(), Sound(SKILL_PROTECTION_INVOKE, 0.3f))
SHOW((GIGANHEKI), Centre(229), Blow(0, 1, 0.5f), Linger(), Over(143), Status(), Sound(SKILL_PROTECTION_INVOKE, 0.3f))
SHOW((GRAB), Strike(301, 1, 1), Settle(), Turned(137))
SHOW((GRAVITY_BOMB), Shake(), Sound(SKILL_GRAVITYBOMB_HIT), Struck(24), Rest(pfm.EffTime_GravityBomb), Struck(11),
     Hits())
SHOW((GRAY_SMOG), Centre(156), Strike(0, 1, 1.4f, SKILL_FLAMETHROWER_INVOKE))
SHOW((GRENADE), Blow(309, 1, 1))
SHOW((GUTTING), Hail(200, 0.3f, BATTLE_SPITFIRE))
SHOW((HAKUREI), OnBoss(152), Blow(511, 1, 0.5f), Settle(), Change(22, SKILL_LIMITBREAK_INVOKE))
SHOW((HASAIDAN), Hail(228, 0.3f, BATTLE_HASAIDAN))
SHOW((HEART_BREAK),
     [&] {
         // Queues one critical sound per target before Volley starts, each later than the one
         // before by PlAtkDelayTerm_Venom. With three targets and a term of 0.2, the values would
         // be 0.5, 0.7 and 0.9; with no targets the loop adds no sound. The loop needs a lambda
         // because a row is built from expressions, and since this one returns nothing, its result
         // cannot be used as a value. The index is cast so that the product stays in float. Keep
         // this spacing in step with the pace of the volley, or the sounds will drift away from
         // the hits.
         for (std::size_t i = 0; i < targets().size(); ++i)
             Sound(NEW_CRITICAL, 0.5f + pfm.PlAtkDelayTerm_Venom * static_cast<float>(i));
     }(),
     Volley(144, PL_ATK_PISTOL_CRITICAL, pfm.EffTime_Venom))
SHOW((HUNJINNOTENGAI), Centre(1178), Strike(0, 1, 1, BATTLE_HANJINNOTENGAI), Settle(), Status(),
     Middles(RECT::SHAKUGOKU, 1180, 0.7f), Sound(BATTLE_SHAKUGOKUIKI))
SHOW((INTEGRAL_WRIGHT), Blow(361, 0.3f, 0.5f), Gain())
SHOW((KISHIKAISEI), Strike(761, 0.3f, 1), Settle(), Rebuild())
SHOW((KLUGHEIT), Strike(626, 1, 1), Settle(), Turned(137))
SHOW((KOKURINJU_B), Over(1359), Sound(BATTLE_KOKURINJU), Strike(946, 1, 1, BATTLE_SEARCH_FLARE), Conditions(),
     LEVEL(KOSO_LEVEL, _is_koso_level))
SHOW((KYOKUSEKIHAKU), Blow(286, 1, 2))
SHOW((LAST_ASCENSION), Centre(1207), Strike(0, 1, 1), Settle(), Rebuild())
SHOW((LEBECCA_10), Shake(0.2f), Strike(564, 1, 1.2f),
     step._PlOwnDmg.empty() ? Skip() : (Over(61, 1.15f, 1.5f), Numbers(), Sound(EM_ATK_PISTOL_PIERCE_03)))
SHOW((LEBECCA_45), Shake(0.2f), Strike(565, 1, 0.5f),
     step._PlOwnDmg.empty() ? Skip() : (Numbers(), Sound(EM_ATK_PISTOL_PIERCE_03)))
SHOW((MASHDRIVE, MASHDRIVE_T), Over(586), Sound(BATTLE_BLACK_SATELLITE), Strike(622, 0.3f, 1.8f, BATTLE_PRALINEN),
     LEVEL(GULA_LEVEL, _is_gula_level))
SHOW((MAXUP), Blow(897, 0.3f, 0.8f), Gain())
SHOW((MEISOU), Sound(BATTLE_MEISOU), Volley(1192, SE_NAME::MAX_NUM, 0.9f, 0.1f),
     Clears() ? (Over(225, 3), Sound(BATTLE_AURA)) : Skip())
SHOW((METEOR), Centre(283, 0.8f), Sound(BATTLE_METEOR, 0.1f), Rest(0.5f), Shake(), Hits())
SHOW((MINEUCHI), Change(395, BATTLE_KONKA) ? Rest(0.5f) : Skip(), Aim(), OnBoss(514, 0.5f),
     Blow(514, 0.15f, 0.5f, BATTLE_CROCUS2_ATTACK))
SHOW((MIRACLE_BAT), Change(401, BATTLE_MIRACLE_BAT) ? Rest(0.5f) : Skip(), Aim(),
     Blow(200, 0.3f, 0.5f, BATTLE_SPITFIRE))
SHOW((MISSILE), Sound(BATTLE_COMPLETE, 1.1f), Sound(SKILL_FLAMETHROWER_INVOKE, 1.1f),
     Blow(149, pfm.EffScale_MissileHit, 2, SKILL_MISSILE_INVOKE))
SHOW((NIMBREL_BURST), Centre(171), Sound(BATTLE_OUGI_MAX), Sound(BATTTLE_AGENT_LEVELUP, 2), Sound(EX_ATTACK, 3),
     Flare(), Rest(2.5f), Shake(0.5f), Rest(1), Burst(), Hits(), Settle(), On(WHOSE(m.IsPhalaenopsis())),
     Status(PHALAENOPSIS))
SHOW((PARALYZE_SHOT, PARALYZE_SHOT_T, PARALYZE_SHOT_B), Struck(42, 0.5f, 2), Blow(152, 1, 0.5f, SKILL_MISSILE_INVOKE))
SHOW((PARTICLE_GUN), Blow(278, 0.3f, 2, BATTLE_PARTICLEGUN))
SHOW((PHOTODISINTEGRATION), Whole(false), Volley(648, BATTLE_PHOTODISINTEGRATION_DEATH, 1.5f), Settle(),
     Heal(192, BATTLE_RECOVER, 0.5f))
SHOW((PIERCE_SHOOT_T, PIERCE_SHOOT_B), Blow(264, 1, 1.5f))
SHOW((PRALINEN, PRALINEN_T), Over(586), Sound(BATTLE_BLACK_SATELLITE), Strike(622, 0.3f, 1.8f),
     LEVEL(MISSION_LEVEL, _is_mission_level))
SHOW((RAIKO_T, RAIKO_B), Blow(182, 1, 0.8f, SKILL_THUNDERBOLT_HIT), Settle(), Heal(3, SKILL_RESTORE_INVOKE, 0.4f))
SHOW((RAIL_GUN), Blow(277, 0.3f, 1.5f, BATTLE_RAILGUN))
SHOW((RAITEI), Sound(BATTLE_RAITEI, 0.6f), Shake(), Struck(183), Rest(1.4f), Hits())
SHOW((RENKI), Sound(BATTLE_COMPLETE, 1.1f), Sound(SKILL_FLAMETHROWER_INVOKE, 1.1f),
     Blow(213, 1, 1.4f, SKILL_MISSILE_INVOKE))
SHOW((REPPU_T), Hail(252, 0.3f, BATTLE_REPPU))
SHOW((REVENGE), Volley(27, SKILL_REVENGE_HIT, pfm.EffTime_Revenge, pfm.PlAtkDelayTerm_Revenge* pfm.EffTime_Revenge,
                       BattlePerformActBase::BY_CHANCE))
SHOW((SAIEN), Strike(1357, 0.3f, 1), Settle(), Rebuild())
SHOW((SANGE, SANGE_T), Blow(267, 0.3f, 0.5f), Gain())
SHOW((SCARLET), Centre(291), Sound(), Rest(1.5f), Shake(), Hits())
SHOW((SENJUTSUKAN_C), Sound(BATTLE_SENJUTSUKAN_EFFECT), Struck(1079), Rest(1), PassMissed(), Hits(), Conditions(),
     Settle(), Cast(1078, BATTLE_SENJUTSUKAN, pfm.EffTime_Restore),
     LEVEL(MICHIBIKINOSAISHI_LEVEL, _is_michibikinosaishi_level))
SHOW((SERAPHIC_D), Sound(BATTLE_KYUMEI), Struck(1213), Rest(1), PassMissed(), Hits(), Conditions(), Settle(),
     Cast(1211, BATTLE_SERAPHIC, pfm.EffTime_Restore), LEVEL(REIRITSU_LEVEL, _is_reiritsu_level))
SHOW((S_CARTRIDGE_C), Strike(727, 0.5f, 1, BATTLE_SHOT_LEVEL), Conditions(), Settle(),
     step._IsPlCartridgeLevelUp ? (Over(224, 3), Sound(BATTLE_AURA), Rest(pfm.EffTime_Restore),
                                   LEVEL(CARTRIDGE_C_LEVEL, _is_cartridge_c_level))
                                : Skip())
SHOW((SHOT_THROUGH), Strike(254, 0.3f, 1), Settle(), Rebuild())
SHOW((SHOUMETSU), Whole(false), Volley(1287, BATTLE_SHOMETSU, 0.5f), Settle(), Heal(192, BATTLE_RECOVER, 0.5f))
SHOW((SHOURAI), OnBoss(152), Blow(238, 1, 0.5f))
SHOW((SHOUUNZAN), Blow(320, 0.2f, 0.5f), Gain())
SHOW((SIN_SANGE), Blow(533, 0.3f, 0.8f), Gain())
SHOW((SPELL_HEAL), Sound(SKILL_PROTECTION_INVOKE, 0.5f), Blow(159, 0.4f, 1.5f, BATTLE_MAGIC), Over(33),
     Sound(SKILL_RESTORE_INVOKE), Gauges())
SHOW((SPELL_JAMMER, SPELL_JAMMER_T, SPELL_JAMMER_B), OnBoss(158, 0.4f), Sound(SKILL_JAMMING, 0.5f),
     Blow(158, 0.4f, 1.5f, BATTLE_MAGIC))
SHOW((SPELL_REPLACE), Turned(22), Rest(1), Aim(), Sound(SKILL_MISSILE_INVOKE, 0.7f),
     Blow(160, 0.4f, 1.5f, BATTLE_MAGIC))
SHOW((SPIT_FIRE), Hail(196, 0.3f, BATTLE_SPITFIRE))
SHOW((SULFURIC_BOM), Sound(EM_ATK_ACID, 1), Blow(178, 0.4f, 1, SKILL_MISSILE_INVOKE))
SHOW((SULFURIC_GAS), Sound(SKILL_SULFURIC_GAS), Struck(25), Rest(pfm.EffTime_SulfuricGas), Struck(11), Hits())
SHOW((THIEFSLASH), Strike(783, 1, 1), Settle(), Change(22, SKILL_LIMITBREAK_INVOKE))
SHOW((THK_SANCTIONS), Change(332, BATTLE_THK_SANCTIONS) ? Rest(0.5f) : Skip(), Aim(),
     Blow(200, 0.3f, 0.5f, BATTLE_SPITFIRE))
SHOW((THUNDER_BOLT, THUNDER_BOLT_T), Bolts())
SHOW((TOXIC_GAS, TOXIC_GAS_T), Sound(SKILL_SULFURIC_GAS), Struck(26), Rest(pfm.EffTime_SulfuricGas), Struck(10),
     Struck(11), Hits())
SHOW((VENOM, VENOM_T), Volley(84, SKILL_VENOM, pfm.EffTime_Venom))
SHOW((VENOM_B), Volley(84, SKILL_VENOM, pfm.EffTime_Venom), Settle(),
     Heal(3, SKILL_LIMITBREAK_INVOKE, pfm.EffTime_Restore))
SHOW((WASTE_HEAT_Z, WASTE_HEAT_T), Strikes() || Changes() ? Centre(923) : Skip(), AlsoAtBoss(923),
     Sound(BATTLE_WASTE_HEAT_ATTACK), Rest(1.4f), Shake(), BlowsOnBoss(), Blows(), Changing(4), Reveal(), Settle(),
     Sound(BATTLE_WASTE_HEAT), Over(922), Rest(0.7f), LEVEL(BLAST_LEVEL, _is_blast_level))
SHOW((ZANTETSUKEN), OnBoss(152), Blow(298, 1, 0.5f))
SHOW((ZETSUEI), Blow(297, 0.3f, 0.8f, BATTLE_ZETSUNEI))
SHOW((ZETSUEI_Z), Blow(536, 0.5f, 2, BATTLE_ZETSUEI2))

}  // namespace zel
