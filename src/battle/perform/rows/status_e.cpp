// Skills that change who uses them, or the party: E to J.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"
#include "data/defs/params/battle.h"

namespace zel {

// Ties further skills to their shows, as chains of words that pick people, play an effect and tell
// what changed. Where a skill reaches others, On picks them by the state they now have, and
// On(USER) comes back before a level that belongs to the user. Two rows need more than a chain and
// call a lambda on the spot: one branches on the user's choice, the other loops over loaves.
// HAJUN_GEN picks its level's sprite by _kokuanten_boost: 0, 1 and 2 give A, B and C, anything
// else D.
SHOW((EMS_BOMB), Buff(467, BATTLE_ICE_SHIELD))
SHOW((ENCOURAGE, ENCOURAGE_T), On(WHOSE(m.IsEncourage())), Over(29), Status(), Sound(SKILL_LIMITBREAK_INVOKE),
     Rest(0.5f))
SHOW((ENCOURAGE_B), On(WHOSE(m.IsEncourage())), Over(29), Status(ENCOURAGE_BETA), Sound(SKILL_LIMITBREAK_INVOKE),
     Rest(0.5f))
SHOW((ENJOY, ENJOY_T), Cast(378, 2.5f), Change(137), LEVEL(ENJOY, _enjoy_level))
SHOW((ENJOY_MORE, ENJOY_MORE_T), Cast(378, BATTLE_ENJOY, 2.5f), Change(137),
     LEVEL(ENJOY_MORE_LEVEL, _is_enjoy_more_level))
SHOW((ENSOU), Buff(281))

// Its user has chosen one of four.
SHOW((ETERNAL_ECLIPSE_GAN, ETERNAL_ECLIPSE_HITOMI_T), Cast(1067, BATTLE_ETERNAL_ECLIPSE, 0.7f),
     [&] {
         // The opening Cast is the same for all four choices; what follows depends on the one
         // stored in the user. The lambda is called where it stands, so its words fall between
         // that Cast and the closing level. The branches may leave frames on different people,
         // which is why On(USER) has to follow before LEVEL. All returns must have the same type,
         // or the lambda doesn't compile.
         switch (pl._current_state_grasp) {
             case 1:
                 // The pick comes before Cast, so that effect 29 and the status go to the target
                 // and not to the user.
                 return On(TARGET), Cast(29, SKILL_LIMITBREAK_INVOKE, 0.7f), Status(ETERNAL_ECLIPSE_A);
             case 2:
                 // Picks by the state itself, so whoever has it is shown, be it one agent or
                 // several.
                 return On(WHOSE(m.IsEternalEclipseB())), Cast(1068, BATTLE_ETERNAL_ECLIPSE_B, 0.7f),
                        Status(ETERNAL_ECLIPSE_B);
             case 3:
                 // This choice heals: it tells numbers instead of a status, and so its pause is
                 // longer, 1.2 seconds against the 0.7 of the others.
                 return On(HEALED), Over(33), Numbers(), Rest(1.2f);
             default:
                 // Takes every value other than 1, 2 and 3, not just a fourth. It makes no pick,
                 // so the status goes to the same people as the opening Cast.
                 return Status(ETERNAL_ECLIPSE_D), Rest(0.7f);
         }
     }(),
     On(USER), LEVEL(KIEI_LEVEL, _is_kiei_level))

SHOW((FALSE_ECHO), Buff(819, BATTLE_WATCH_ALERT, 2))
SHOW((FATJOE), Buff(467, BATTLE_ICE_SHIELD))
SHOW((FIGHTING_SPIRIT, FIGHTING_SPIRIT_T, FIGHTING_SPIRIT_B),
     Cast(32, SKILL_PROTECTION_INVOKE, pfm.EffTime_FightingSprit), Status(PROTECTION), Over(64), Numbers(), Rest(0.5f))
SHOW((FIVE_ELEMENT_A), Cast(912, BATTLE_HOSHITSUMUGI, 0.5f), LEVEL(ELEMENTAL_MASTER_LEVEL, _is_elemental_master_level),
     Status(FIVE_ELEMENT_TSURUGI), LEVEL(FIVE_ELEMENT_TSURUGI_LEVEL, _is_five_element_tsurugi_level))
SHOW((FIVE_ELEMENT_B), Cast(913, BATTLE_HOSHITSUMUGI, 0.5f), LEVEL(ELEMENTAL_MASTER_LEVEL, _is_elemental_master_level),
     Status(FIVE_ELEMENT_TATE))
SHOW((FIVE_ELEMENT_C), Heal(914, BATTLE_HOSHITSUMUGI, 0.5f), LEVEL(ELEMENTAL_MASTER_LEVEL, _is_elemental_master_level),
     Rest(1.2f))
SHOW((FRAG_G), Buff(387, BATTLE_HIDDEN_STRIKE))
SHOW((FROM_THE_HEART, FROM_THE_HEART_T), Cast(454, 2.5f), Change(137), LEVEL(CHOCOLA_LEVEL, _chocola_level))
SHOW((FROM_THE_HEART_B), Cast(454, 2.5f), Change(137), LEVEL(CHOCOLA_LEVEL, _chocola_level), Rest(0.7f),
     Status(FROM_THE_HEART_BETA))
SHOW((FROM_THE_HEART_Z), Cast(454, 2.5f), Change(137), LEVEL(CHOCOLA_LEVEL, _chocola_level), Rest(0.7f),
     Status(FROM_THE_HEART_SIGMA))
SHOW((FULL_STOMACH), Buff(31, SKILL_FULLSTOMACH_INVOKE, pfm.EffTime_FullStomach))
SHOW((FULMINISTRA_HEL, FULMINISTRA_ABT_T), Over(1058, 2), Sound(BATTLE_FULMINISTRA), Rest(1),
     LEVEL(GORAL_LEVEL, _is_goral_level))
SHOW((GEIZANOHANE), Buff(1273))
SHOW((GEKKAHENSEI_A), Cast(1183, BATTLE_GETSUEINOKENGEN, 0.5f), Status(), LEVEL(KOCHO_LEVEL, _is_kocho_level))
SHOW((GEKKAHENSEI_B), Cast(1184, BATTLE_GETSUEINOHOUKA, 0.5f), Status(), LEVEL(KOCHO_LEVEL, _is_kocho_level))
SHOW((GEKKAHENSEI_C), Untold(), On(TARGET), Over(289), Cast(649, BATTLE_ATOMIC_UNION, 1), Gauges(), Rest(0.7f),
     On(USER), LEVEL(KOCHO_LEVEL, _is_kocho_level))
SHOW((GELB_MACHEN), Focus())
SHOW((GELNAGCHORAN), Buff(646))
SHOW((GEMMULES), Buff(387, BATTLE_HIDDEN_STRIKE))

// Loaves fly from the gauge of hunger to whoever eats them, one after the other.
SHOW((GENERATOR),
     [&] {
         // One loaf for every full ten of GeneratorSubStomach, the rest dropped: 35 gives 3
         // loaves. Below ten there is none, and both loops are passed over, while the gauge and
         // the sound still have their turn.
         const int loaves = Params::Battle()->GeneratorSubStomach / 10;
         // No Rest stands between the loaves here, so they set out together, and the flight of
         // each is longer than the last. With 0.5 seconds for the first and 0.1 for each further
         // one, three loaves fly for 0.5, 0.6 and 0.7 seconds. That alone makes them arrive one
         // after the other.
         for (int i = 0; i < loaves; ++i)
             now([this_stage = &stage, at = pl._frame,
                  seconds = pfm.EffTime_GeneratorBreadSpoil + pfm.Generator_BreadSpoilPerDuration * float(i)] {
                 // The stage may have no battle UI, and then there is no gauge to fly from. The
                 // closure looks for it when it runs instead of holding on to it from before. The
                 // pauses further down don't depend on it, so the show takes equally long without
                 // it.
                 if (const Ref<BattleUIController>& ui = this_stage->_BtlUI)
                     this_stage->CreateBall(ui->m_UIStatus->m_Gauge_Hungry->Host(), this_stage->PlaceOf(at),
                                            Color{1, 0.8f, 0.5f, 1}, seconds);
             });
         now([this_stage = &stage] {
             // Called once for all the loaves, not once for each, and needs the same check for a
             // UI.
             if (this_stage->_BtlUI) this_stage->_BtlUI->m_UIStatus->Restore_Stomach(true);
         });
         // One sound for the whole flight, called for before the first pause.
         Sound(SKILL_RESTORE_INVOKE);
         // These pauses must match the flights above. The first waits for the whole first flight,
         // each later one for the difference to the next, so that before loaf i lands
         // EffTime_GeneratorBreadSpoil + i * Generator_BreadSpoilPerDuration has passed, which is
         // its `seconds`. With 0.5 and 0.1, effect 188 comes at 0.5, 0.6 and 0.7, just as each
         // loaf arrives. Change one of the two formulas and the other has to follow.
         for (int i = 0; i < loaves; ++i)
             Rest(i == 0 ? pfm.EffTime_GeneratorBreadSpoil : pfm.Generator_BreadSpoilPerDuration), Over(188);
     }(),
     Over(64), Numbers(), Energy(), now([this_stage = &stage] {
         // The energy's effect belongs on the gauge in the UI and not over an agent, so Over can't
         // do it. As with the loaves, nothing is drawn when the stage has no UI.
         if (const Ref<BattleUIController>& ui = this_stage->_BtlUI)
             this_stage->CreateEffect(30, ui->m_UIStatus->m_Sprite_EnergyGauge->Host());
     }))

SHOW((GENMEINOHUKUIN), Buff(1397, 1))
SHOW((GENTHENSEN), Buff(1038, BATTLE_GENTHENSEN_BUFF, 1.7f, 0.7f))
SHOW((GENTSEKKOU), Field(1034, 1.5f))
SHOW((GOKUEN), Buff(220, BATTLE_NARUKAMI))
SHOW((GOOD_COWORKER), Buff(998, 1, 0.7f))
SHOW((GOUKEN_A), On(WHOSE(m.IsGoukenKobu())), Cast(1085, 1), Status(GOUKEN_KOBU),
     LEVEL(HIVOLTAGE_LEVEL, _is_hivoltage_level), Rest(0.5f), On(USER), LEVEL(TOUSHIN_LEVEL, _is_toushin_level))
SHOW((GOUKEN_B), On(WHOSE(m.IsGoukenRetsuzin())), Cast(1086, 1), Status(GOUKEN_RETSUZIN), Status(ZEKKAI_FIELD),
     LEVEL(HIVOLTAGE_LEVEL, _is_hivoltage_level), Rest(0.5f), On(USER), LEVEL(TOUSHIN_LEVEL, _is_toushin_level))
SHOW((GOUKEN_C), On(WHOSE(m.IsGoukenTotsugeki())), Cast(1087, 1), Status(GOUKEN_TOTSUGEKI),
     LEVEL(HIVOLTAGE_LEVEL, _is_hivoltage_level), Rest(0.5f), On(USER), LEVEL(TOUSHIN_LEVEL, _is_toushin_level))
SHOW((GREAT_WALL, GREAT_WALL_T), Over(143), Status(IRON_WALL), Sound(SKILL_PROTECTION_INVOKE, 0.3f),
     Rest(pfm.EffTime_FightingSprit))
SHOW((GRIEVATE_NEM, GRIEVATE_OUTH_T), Cast(1117, BATTLE_GRIEVATE, 1.5f), Status(PLAGARIUM), Rest(0.5f))
SHOW((GUIDE_MEDIUM_A), Cast(1024, BATTLE_TENIWOSUBERUMONO, 1), On(TEAM), Status(), Rest(0.5f), On(USER),
     LEVEL(ABSOLUTE_GOD_LEVEL, _is_absolute_god_level))
SHOW((GUIDE_MEDIUM_B), Cast(1024, BATTLE_TENIWOSUBERUMONO, 1), On(TEAM), Status(), Rest(0.5f), On(USER),
     LEVEL(ABSOLUTE_GOD_LEVEL, _is_absolute_god_level))
SHOW((GUIDE_MEDIUM_C), Cast(1024, BATTLE_TENIWOSUBERUMONO, 1), Heal(33, SKILL_RESTORE_INVOKE, 1), Rest(1.2f),
     LEVEL(ABSOLUTE_GOD_LEVEL, _is_absolute_god_level))
SHOW((GUIDE_MEDIUM_D), Cast(1388, BATTLE_SOMY_CAIRO_SOKAN, 1), On(WHOSE(m.IsGuideMediumD())), Status(),
     LEVEL(MAXIMIZE_LEVEL, _is_maximize_level), Rest(0.5f), On(USER), LEVEL(SOMEI_LEVEL, _is_somei_level))
SHOW((GUIDE_MEDIUM_E), Cast(1389, BATTLE_SOMY_CAIRO_SOKAN, 1), On(WHOSE(m.IsGuideMediumE())), Status(),
     LEVEL(MAXIMIZE_LEVEL, _is_maximize_level), Rest(0.5f), On(USER), LEVEL(SOMEI_LEVEL, _is_somei_level))
SHOW((GUIDE_MEDIUM_F), On(WHOSE(m.IsGuideMediumF())), Cast(1390, BATTLE_SOMY_CAIRO_SOKAN, 1), Status(),
     Status(TENI_FIELD), LEVEL(MAXIMIZE_LEVEL, _is_maximize_level), Rest(0.5f), On(USER),
     LEVEL(SOMEI_LEVEL, _is_somei_level))
SHOW((GURADU_HEAL_T, GURADU_HEAL_B), On(WHOSE(m.IsRegeneration())), Over(194), Status(REGENERATION),
     Sound(BATTLE_RECOVER), Rest(0.5f))
SHOW((HAIJOSURU), Buff(1288, 2))
SHOW((HAJUN_GEN, HAJUN_RUI), Cast(602, BATTLE_HAJUN, 2),
     LEVEL(pl._kokuanten_boost == 0   ? KOKUANTEN_A_LEVEL
           : pl._kokuanten_boost == 1 ? KOKUANTEN_B_LEVEL
           : pl._kokuanten_boost == 2 ? KOKUANTEN_C_LEVEL
                                      : KOKUANTEN_D_LEVEL,
           _is_kokuanten_level),
     Rest(0.7f), Rearm())
SHOW((HAKKEI), Over(319), Status(LIMIT_BREAK_SIGMA), Sound(), Rest(2))
SHOW((HAKUROU), Buff(249))
SHOW((HAKUZINISSEN, HAKUZINISSEN_T), Buff(512, 2, 0.7f), LEVEL(HAKUZIN_LEVEL, _is_hakuzin_level))
SHOW((HANATSUDURI_A), On(WHOSE(m.IsHanatsuduriA() || m.IsKajinLevel())), Cast(1276, BATTLE_HANATSUDURI, 1),
     On(WHOSE(m.IsHanatsuduriA())), Status(), On(TEAM), LEVEL(KAJIN_LEVEL, _is_kajin_level), Rest(0.5f), On(USER),
     LEVEL(RENKA_LEVEL, _is_renka_level))
SHOW((HANATSUDURI_B), On(WHOSE(m.IsHanatsuduriB() || m.IsKajinLevel())), Cast(1277, BATTLE_HANATSUDURI, 1),
     On(WHOSE(m.IsHanatsuduriB())), Status(), On(TEAM), LEVEL(KAJIN_LEVEL, _is_kajin_level), Rest(0.5f), On(USER),
     LEVEL(RENKA_LEVEL, _is_renka_level))
SHOW((HAPPENINGBALL), Buff(974, 1.5f))
SHOW((HAPPOU_BARRIER, HAPPOU_BARRIER_T, HAPPOU_BARRIER_Z, HAPPOU_BARRIER_B), On(WHOSE(m.IsHappouBarrier())),
     Over(197, 0.5f), Sound(BATTLE_KNIGHTSGUARD), Rest(3), Status(), Rest(0.5f), On(USER), LEVEL(CHANT, _chant_level))
SHOW((HASSOU, HASSOU_T), Over(29), Status(), Sound(SKILL_LIMITBREAK_INVOKE), Rest(0.5f))
SHOW((HIDDEN_STRIKE, HIDDEN_STRIKE_T), Buff(387))
SHOW((HOUDEN), Buff(239))
SHOW((HOUKOU), Refuel(), Cast(250, pfm.EffTime_Recharge))
SHOW((HYOUIKI, HYOUIKI_T), Buff(406, 2, 0.7f), LEVEL(GUHU, _guhu_level))
SHOW((ICE_SHIELD), Buff(467))
SHOW((INVERSE_LOGIC), Buff(1230, 1))
SHOW((JAGAN_A), Cast(1193, BATTLE_MEISANOKEI, 0.5f), Status(), LEVEL(BOUKUN_LEVEL, _is_boukun_level))
SHOW((JAGAN_B), On(WHOSE(m.IsZankyoField() || m.IsZankyoFieldSub())), Cast(1194, BATTLE_MEISANOKEI, 0.5f),
     On(WHOSE(m.IsZankyoField())), LEVEL(BOUKUN_LEVEL, _is_boukun_level), On(WHOSE(m.IsZankyoFieldSub())),
     Status(ZANKYO_FIELD_SUB), Rest(0.5f))
SHOW((JAGAN_C), On(WHOSE(m._is_passive_crocus_a_1 || m.IsJaganC())), Cast(1195, BATTLE_MEISANOKEI, 0.5f),
     On(WHOSE(m.IsJaganC())), Status(), Rest(0.5f), On(USER), LEVEL(BOUKUN_LEVEL, _is_boukun_level))
SHOW((JETZ_ADJUST, JETZ_ADJUST_T), Cast(999, 0.8f), LEVEL(WHISTER_SHOT_LEVEL, _is_whister_shot_level),
     LEVEL(BLASTER_NOZZLE_LEVEL, _is_blaster_nozzle_level), LEVEL(OUTPUT_ADJUST_LEVEL, _is_output_adjust_level))

}  // namespace zel
