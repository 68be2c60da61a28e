// Great skills: what an agent does once its energy is full.
#include "app/services/sound_player.h"
#include "battle/perform/show.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// Spells out the show of each great skill as a chain of words, run from left to right and drawn
// from GreatWords and the ShowWords beneath it. Attacks mostly open with Great or Centre, wait,
// shake the board and go through Hits to Settle; skills for the user mostly open with Aura and end
// in a status. Rest is what moves a chain forward, while a delay given to Sound or Shake counts
// from the point already reached. Lengthening a Rest therefore shifts all that follows it, but not
// the delayed sounds before it, so the two must be tuned together.
struct GreatWords : ShowWords {
    using ShowWords::ShowWords;

    // Most begin in the middle of the board, which trembles when they strike after `before` seconds.
    void Great(int effect, SE_NAME se, float before, float scale = 1) {
        // Effect and sound start together, and the shake and the hits wait until `before` has
        // passed. Settle comes last, so whatever a row adds after Great, such as Recharge or Mend,
        // follows the strike. EX_52 passes 2.5f and 1.5f: it strikes after 2.5 seconds, with its
        // effect at scale 1.5. Both are plain floats, so the compiler would not notice if they
        // were swapped.
        Centre(effect, scale), Sound(se), Rest(before), Shake(), Hits(), Settle();
    }
    // This hides the inherited Hits, so rows that write Hits() get the Burst first. The call to
    // the base must stay qualified, or the method would call itself without end. The base's first
    // argument is fixed at 0 and only the spread is passed on: EX_29 and EX_43 give 0.2f, the
    // others leave it at 0.
    void Hits(float spread = 0) { Burst(), ShowWords::Hits(0, spread); }
    // A bomb follows: only whom it hits with all its might blows up.
    void Bomb(float before) {
        // The row has already begun its effect and sounds when it calls this, so `before` counts
        // from there. In EX_17 it is 1.9f: the bomb sounds and the board shakes at 1.9 seconds,
        // and Burst(true) comes one second later, at 2.9. There is no Settle at the end, so a row
        // that adds something after Bomb has to call it itself.
        Rest(before), Sound(BOSS_BOMB), Shake(), Rest(1), Burst(true);
        // The targets are copied into the closure while the chain is put together, but whether
        // they died is asked when the closure runs. The stage is held by address and must still
        // exist then.
        now([this_stage = &stage, hit = targets()] {
            bool fell = false;
            // Both conditions must hold: an enemy that dies from a hit that was not critical gets
            // no explosion, nor does one that survives a critical hit. The comma joins the effect
            // and the flag into one statement, so both depend on the `if` although there are no
            // braces.
            for (const Ref<BattleIcon>& icon : hit)
                if (icon->m_Enemy->IsDie() && icon->m_ComputeResult->_IsEmDmgCritical)
                    this_stage->CreateEffect(84, icon->Host()), fell = true;
            // The flag keeps this to one sound however many blow up: three explosions play it
            // once, none leaves it silent. PlaySE is called directly because the answer is known
            // only in here, and Sound is a member that a closure without `this` cannot reach.
            if (fell) BattleShows::PlaySE(SKILL_VENOM);
        });
        // Qualified on purpose: the Hits of this struct would call Burst a second time, after the
        // Burst(true) above.
        ShowWords::Hits();
    }
    // The counterpart of Bomb's choice: the effect goes to targets that are not dead, critical or
    // not. It takes no time of its own, so the row has to add a Rest. EX_16 calls it 0.7 seconds
    // ahead of Hits, which means that IsDie is asked before the hits are shown, just as in Bomb.
    void Survivors(int effect) {
        now([this_stage = &stage, hit = targets(), effect] {
            for (const Ref<BattleIcon>& icon : hit)
                if (!icon->m_Enemy->IsDie()) this_stage->CreateEffect(effect, icon->Host());
        });
    }
    // One after the other, all over the board.
    void Shots(int effect, float term, SE_NAME se) {
        // Offsets from the board's position, as shares of kHalfView and not in world units: 0.5f
        // moves a shot by half of kHalfView along the first axis, and {0, 0} would be the board's
        // own position. Their order is the order of the shots, and their number also sets how long
        // Shots lasts.
        static constexpr Vec3 kPlaces[] = {{0.5f, 0.07f},  {-0.35f, -0.45f}, {0, 0.1f},        {0.25f, -0.05f},
                                           {-0.75f, 0.3f}, {0.1f, 0},        {-0.45f, -0.35f}, {0.75f, 0.5f}};
        // Each round ends with a Rest of `term`, so the length is the number of places times
        // `term`. EX_15 passes 0.3f: the eight shots start at 0, 0.3, 0.6 and so on up to 2.1
        // seconds, and the Hits after them begin at 2.4. Adding a place would push those Hits back
        // by another 0.3 seconds.
        for (const Vec3& place : kPlaces) {
            // The place is copied, so every closure keeps its own. The effect is created on the
            // board's host and then moved in world coordinates, from where the board stands at
            // that moment. If no effect comes back, the move is skipped, but the sound, the shake
            // and the rest of this round still follow.
            now([this_stage = &stage, effect, place] {
                if (const Ref<EffectBase> shot = this_stage->CreateEffect(effect, PictureOfBoard().Host()))
                    shot->Host().SetWorldPosition(PictureOfBoard().Host().WorldPosition() +
                                                  place * BattleShows::kHalfView);
            });
            // The sound lags its shot by 0.4 seconds while the shake comes at once, and neither
            // holds up the chain. With the `term` of 0.3f in EX_15 the first shot is heard at 0.4,
            // after the second has started at 0.3, so the rounds overlap. The last one is heard at
            // 2.5, just after the Hits begin.
            Sound(se, 0.4f), Shake(), Rest(term);
        }
    }
    // The delays all count from the same point, since there is no Rest between them, and the chain
    // does not wait for them: the row must add its own Rest. EX_3 gives the same 0.9f, 1.3f and
    // 1.6f to a sound, so each shake meets its sound. In EX_8 a Rest of 0.2f comes first, so
    // delays of 0, 0.3f and 0.6f land at 0.2, 0.5 and 0.8 seconds, each 0.1 ahead of a shot's
    // sound. An empty list does nothing.
    void Shakes(std::initializer_list<float> delays) {
        for (const float delay : delays) Shake(delay);
    }

    // Others change who uses them.
    void Aura(int effect, SE_NAME se, float seconds, float lead = 0, float scale = 1) {
        // The sound leads and the effect follows after `lead`; `seconds` starts only then. EX_30
        // passes 4 and 0.3f, so the effect comes at 0.3 and the status after it at 4.3 seconds.
        // The fourth argument is the lead here but the scale in Great, which is easy to mix up
        // when a row is copied. To set a scale the lead must be written out too, as in EX_101 with
        // 0 and 0.3f.
        Sound(se), Rest(lead), Over(effect, scale), Rest(seconds);
    }
    // Status gets a pointer to the member and not a number, so it is told which level to look at
    // and nothing is read here. Mend follows it. Rows with TRANCE_EX call Status alone, with
    // neither this level nor Mend, so the two kinds are not interchangeable.
    void Trance() { Status(BTL_PL_STATUS_APPEAR_SPRITE::STEP_TRANCE, &PlayerParam::_step_trance_level), Mend(); }

    // And what they bring along when the board is at rest again.
    void Recharge() { Over(81), Sound(SKILL_RECHARGE), Rest(pfm.EffTime_Recharge); }
    // HastenSkills is wrapped in a closure so that it happens at its place in the chain and not
    // while the chain is being put together. It adds no Rest: in EX_58 the three turns come after
    // Great has settled, and Recharge starts at that same point.
    void Hasten(int turns) {
        now([this_stage = &stage, turns] { this_stage->HastenSkills(turns); });
    }
    // Shows the effect and waits for it, but sets no status. The rows that use it, EX_9, EX_11 and
    // EX_28, call Settle before it and name their own status after it, so that the status appears
    // once the wait is over.
    void Heart() { Over(138), Sound(SKILL_LIMITBREAK_INVOKE), Rest(pfm.EffTime_Overpower); }
    // As with Heart, the status is left to the row: EX_12 and EX_20 add PROTECTION. EX_168 writes
    // out these same three steps before PROTECTION_3, so a change made here does not reach it.
    void Protect() { Over(32), Sound(SKILL_PROTECTION_INVOKE), Rest(pfm.EffTime_FightingSprit); }
};

}  // namespace

// The id stands in parentheses so that the macro sees it as one argument, even where a row lists
// several ids. The commas of the chain split it into many arguments, which __VA_ARGS__ puts back
// together. What results is an expression of comma operators, and these guarantee the order from
// left to right that the rows rely on.
#define GREAT(...) SHOW_IN(GreatWords, __VA_ARGS__)

// To read a row, add up its rests. In EX_1 the first sound starts at 0 and the second at 1.8;
// after the Rest of 1.2f, Struck comes at 1.2 and the shake at 1.7, and after one more second the
// Hits come at 2.2. Two rows further down choose as they go: EX_20 adds its late BOSSEXPLODE only
// if Fells() is false, and EX_167 adds a shield, its status and a rest only if pl.IsGoralLevel()
// holds. Skip() fills the other branch, since ?: needs one.
GREAT((EX_1), Centre(111), Sound(BATTTLE_AGENT_LEVELUP), Sound(PL_ATK_PISTOL_NORMAL, 1.8f), Rest(1.2f), Struck(125),
      Shake(0.5f), Rest(1), Hits())
GREAT((EX_2), Centre(112), Sound(TRAP_GRASS_POP), Sound(ARMOR_BREAK, 1), Shake(1.1f), Rest(0.8f), Shake(), Rest(0.2f),
      Hits())
GREAT((EX_3), Centre(113), Sound(EM_ATK_POISON), Sound(BATTLE_COMPLETE, {0.9f, 1.3f, 1.6f}), Shakes({0.9f, 1.3f, 1.6f}),
      Rest(1.6f), Hits())
GREAT((EX_4), Centre(114), Sound(SKILL_SHUFFLE_INVOKE), Sound(SPBRAVOCUTIN, 1.5f), Rest(1.7f),
      Struck(93, pfm.EffScale_PistolHitCritical), Shake(), Hits())
GREAT((EX_5), Centre(115), Pitched(1.5f, BATTLE_MACHINGUN_ON),
      Sound(BATTLE_MACHINGUN, {0.4f, 0.6f, 0.8f, 1, 1.2f, 1.4f, 1.6f}), Sound(PL_ATK_SHELL_05, {1.8f, 2}), Rest(1.7f),
      Shake(), Hits())
GREAT((EX_6), Centre(116), Sound(EM_ATK_PISTOL_NORMAL_02, {0.2f, 0.5f, 0.8f, 1.1f}),
      Sound(EM_ATK_PISTOL_PIERCE_03, 1.5f), Rest(1.7f), Struck(93, pfm.EffScale_PistolHitCritical), Shake(), Hits(),
      Settle(), Recharge())
GREAT((EX_7), Centre(117), Sound(SKILL_FULLSTOMACH_INVOKE), Sound(HEARTGET, 1.2f), Sound(TRAP_ICE_BREAK, 2.1f), Rest(1),
      Struck(126), Rest(0.8f), Shake(), Hits(), Settle(), Dope(BTL_ICON_KIND::HERB))
GREAT((EX_8), Centre(118), Sound(SKILL_SHOUT_INVOKE), Sound(EM_ATK_PISTOL_NORMAL_03, {0.3f, 0.6f, 0.9f}),
      Sound(EM_ATK_PISTOL_PIERCE_03, 1.3f), Rest(0.2f), Struck(127), Shakes({0, 0.3f, 0.6f}), Rest(1), Hits(), Settle(),
      Rest(0.5f))
GREAT((EX_9), Centre(119), Sound(TRAP_HEAT_DAMAGE), Sound(BATTLE_RAY, {0.9f, 1.1f, 1.3f}), Sound(TRAP_ROCK_FALL, 1.5f),
      Rest(1.5f), Struck(23, pfm.EffScale_PistolHitCritical), Shake(), Hits(), Settle(), Heart(),
      Status(GOLD_UPPER_GUN))
GREAT((EX_10), Centre(120), Sound(TRAP_GRASS_HIT, {0.2f, 0.5f, 0.8f, 1.1f}), Sound(EM_ATK_PISTOL_PIERCE_03, 1.5f),
      Shakes({0, 0.2f, 0.4f, 0.6f, 0.8f}), Rest(1.4f), Shake(), Hits())
GREAT((EX_11), Centre(121), Sound(SKILL_SHOUT_INVOKE), Sound(EM_ATK_PISTOL_NORMAL_03, {0.3f, 0.6f, 0.9f}),
      Sound(EM_ATK_PISTOL_PIERCE_03, 1.3f), Rest(0.2f), Struck(128), Shakes({0, 0.3f, 0.6f}), Rest(1), Hits(), Settle(),
      Heart(), Status(GOLD_UPPER_ENERGY))
GREAT((EX_12), Centre(122), Sound(TRAP_HEAT_DAMAGE), Sound(SKILL_REVENGE_HIT, 1.3f), Rest(0.3f),
      Struck(27, 1, pfm.EffSpd_Revenge), Rest(0.8f), Shake(0.2f), Hits(), Settle(), Protect(), Status(PROTECTION))
GREAT((EX_13), Centre(123), Sound(SKILL_QUICKGET_INVOKE), Sound(SKILL_THUNDERBOLT_HIT, 0.85f), Rest(1), Shake(), Hits(),
      Settle(), Mend(66))
GREAT((EX_14), Centre(124), Sound(BATTLE_RAY, {0.4f, 0.6f, 0.8f, 1}), Sound(SKILL_MISSILE_INVOKE, 1.4f), Rest(1.4f),
      Shake(), Hits(), Settle(), Over(31), Sound(SKILL_FULLSTOMACH_INVOKE), Rest(pfm.EffTime_FullStomach),
      Status(FULL_STOMACH))
GREAT((EX_15), Shots(139, 0.3f, SKILL_MISSILE_INVOKE), Hits())
GREAT((EX_16), Centre(140), Sound(HEARTGET, 0.4f), Rest(1.8f), Survivors(141), Rest(0.7f), Hits())
GREAT((EX_17), Centre(142), Sound(SKILL_FLAMETHROWER_INVOKE, {0, 1, 2}), Bomb(1.9f))
GREAT((EX_18), Centre(145), Pitched(0.5f, SKILL_THUNDERBOLT_HIT), Sound(TRAP_ROCK_FALL, 1.4f), Bomb(1.4f))
GREAT((EX_19), Centre(147), Pitched(0.5f, SKILL_OVERPOWER_INVOKE), Sound(BATTLE_COMPLETE, {1.1f, 1.3f, 1.6f}), Rest(2),
      Struck(93, pfm.EffScale_PistolHitCritical), Shake(), Hits(), Settle(), Recharge())
GREAT((EX_20), Centre(148, 0.3f), Sound(BOSS_BOMB), Fells() ? Skip() : Sound(BOSSEXPLODE, 3), Rest(1.5f), Shake(1),
      Rest(0.8f), Hits(), Settle(), Protect(), Status(PROTECTION))
GREAT((EX_21), Centre(151), Sound(EM_ATK_ELECTRIC, {0, 0.3f, 0.6f}), Sound(SKILL_THUNDERBOLT_HIT, 1.1f), Bomb(1.4f))
GREAT((EX_22), Centre(155), Sound(SKILL_FLAMETHROWER_INVOKE, {0, 1, 2}), Bomb(1.9f))
GREAT((EX_23), Centre(157), Sound(BOSS_VANISH), Sound(EM_ATK_POISON, 1), Bomb(1.4f))
GREAT((EX_24), Centre(161), Pitched(0.5f, EX_ATTACK), Sound(BATTLE_COMPLETE, {1.1f, 1.3f, 1.6f}), Rest(2),
      Struck(93, pfm.EffScale_PistolHitCritical), Shake(), Hits(), Settle(), Recharge())
GREAT((EX_25), Centre(163), Pitched(0.5f, EX_ATTACK), Sound(BATTLE_COMPLETE, {1.1f, 1.3f, 1.6f}), Rest(1.5f),
      Struck(93, pfm.EffScale_PistolHitCritical), Shake(), Hits(), Settle(), Over(32), Sound(SKILL_RECHARGE),
      Rest(pfm.EffTime_Recharge), Status(PROTECTION), Over(64), Numbers())
GREAT((EX_26), Centre(165), Sound(SKILL_JAMMING, {0.1f, 0.4f, 0.7f}), Rest(2), Conditions(), Over(33),
      Sound(SKILL_RESTORE_INVOKE), Rest(pfm.EffTime_Restore), Status(FULL_RECOVER), Sound(SKILL_REVIVE), Numbers())
GREAT((EX_27), Centre(173), Sound(BATTLE_ISSEN, {0.2f, 0.4f, 0.6f, 0.8f}), Sound(EX_ATTACK, 1.1f), Rest(1.4f),
      Shake(0.5f), Rest(1), Hits(), Settle(), Eyes(), Status(GETSUEI))
GREAT((EX_28), Struck(176), Sound(BATTLE_MACHIN_START, 0.2f), Rest(0.5f), Centre(175),
      Sound(BATTLE_FIRE_BURST, {1, 1.2f, 1.4f}), Sound(EX_ATTACK, 1.8f), Rest(2), Shakes({0, 0.3f, 0.6f}), Rest(0.5f),
      Hits(), Settle(), Heart(), Status(GOLD_UPPER_REPAIR))
GREAT((EX_29), Centre(184), Sound(EM_ATK_POISON), Sound(BATTLE_TOY, {0.2f, 0.3f, 0.4f, 1.2f, 1.3f, 1.4f}),
      Sound(BATTLE_COMPLETE, {0.8f, 0.9f, 1.8f, 1.9f}), Shake(1.1f), Rest(1.5f), Shake(), Rest(0.2f), Hits(0.2f))
GREAT((EX_30), Aura(185, BATTLE_SCILLA_EX, 4, 0.3f), Status(TRANCE_EX))
GREAT((EX_31), Centre(190), Sound(BATTLE_EX_BELL, {0.2f, 0.6f, 1}), Sound(EX_ATTACK, 1.5f), Rest(1.5f), Shake(), Hits(),
      Settle(), Over(143), Sound(SKILL_PROTECTION_INVOKE, 0.3f), Rest(pfm.EffTime_FightingSprit), Status(TOMENTAM))
GREAT((EX_32), Centre(195), Sound(BATTLE_EX_BEAM, {0.1f, 0.2f, 0.3f, 0.4f, 0.5f}), Sound(EX_ATTACK, 1.5f), Rest(1.5f),
      Shake(), Hits(), Settle(), Over(194), Sound(BATTLE_RECOVER), Rest(pfm.EffTime_FightingSprit), Status(FIRST_AID))
GREAT((EX_33), Centre(198), Sound(BATTLE_EX_NOCKTURN, {0.1f, 0.2f, 0.3f, 0.4f, 0.5f}), Sound(BATTLE_EX_NOCKTURN2, 2.1f),
      Rest(2), Shake(), Hits(), Settle(), Over(199, 1, 2), Sound(BATTLE_RECOVER), Rest(1.5f), Status(ANTI_TRAP))
GREAT((EX_34), Over(201), Sound(SKILL_REVIVE, 0.1f), Rest(2), Status(FULL_RECOVER), Numbers(),
      Dope(BTL_ICON_KIND::ATTACK))
GREAT((EX_35), Centre(206), Sound(BATTLE_EX_SPIDER, 0.4f), Rest(2.5f), Hits())
GREAT((EX_36), Aura(212, BATTLE_SCILLA_EX, 4, 0.3f), Status(SKINING))
GREAT((EX_37), Centre(216, 1.5f), Sound(SKILL_SHUFFLE_INVOKE), Sound(EX_ATTACK, 1.3f), Rest(2), Shake(), Hits(),
      Settle(), Mend(66))
GREAT((EX_38), Aura(222, BATTLE_SCILLA_EX, 2, 0.3f), Status(TRANCE_EX))
GREAT((EX_39), Aura(231, BATTLE_KISHUBUSSHIN, 2, 0.3f), Status(TRANCE_EX))
GREAT((EX_40), Aura(237, BATTLE_MAID, 3), Status(MAID))
GREAT((EX_41), Great(241, BATTLE_SAIRAI, 2, 1.5f))
GREAT((EX_42), Aura(248, BATTLE_HAKUHIREN, 2, 0.3f), Status(TRANCE_EX))
GREAT((EX_43), Centre(251), Sound(BATTLE_KOKUFU), Shake(1.1f), Rest(0.5f), Shake(), Rest(0.2f), Hits(0.2f))
GREAT((EX_44), Great(256, BATTLE_JUSITCE_SHOT, 2, 1.5f), Over(164, 0.3f), Sound(SKILL_RESTORE_INVOKE), Rest(1),
      Numbers(), Over(64), Rest(0.5f))
GREAT((EX_45), Aura(259, BATTLE_KAGEHOUSHI, 4, 0.3f), Status(TRANCE_EX))
GREAT((EX_46), Great(263, BATTLE_VARIANT_SHOOT, 1, 1.5f), Turned(137))
GREAT((EX_47), Aura(268, BATTLE_IZAYOI, 4, 0.3f), Trance())
GREAT((EX_48), Aura(271, BATTLE_ASTRAL_EYE, 4, 0.3f), Trance())
GREAT((EX_49), Aura(275, BATTLE_ESCAPE, 2), LEVEL(INVISIBLE, _is_invisible), Mend())
GREAT((EX_50), Aura(279, BATTLE_ESCAPE, 3), Status(VICTIM), Rest(pfm.EffTime_Restore))
GREAT((EX_51), Aura(284, BATTLE_YELL_SYMPHONY, 2, 0.3f), Trance())
GREAT((EX_52), Great(288, BATTLE_HIGH_VENOM, 2.5f, 1.5f), Over(214, 0.5f), Sound(EM_REFLECT, 0.1f), Status(OUGI_52),
      Rest(pfm.EffTime_FightingSprit))
GREAT((EX_53), Aura(293, BATTLE_BLACKSIDE, 2.5f), Trance())
GREAT((EX_54), Great(295, BATTLE_BILLVELL, 1.5f, 1.5f))
GREAT((EX_55), Aura(296, BATTLE_RAMPARD, 4, 0.3f), Status(TRANCE_EX))
GREAT((EX_56), Aura(299, BATTLE_MEIKYOSHISUI, 2, 0.3f), Trance())
GREAT((EX_57), Aura(304, BATTLE_MAGNICANT, 2), Trance())
GREAT((EX_58), Great(308, BATTLE_EX_PRESENT, 1.5f, 1.5f), Hasten(3), Recharge())
GREAT((EX_59), Great(310, BATTLE_POIZONAS_BOM, 2, 1.5f))
GREAT((EX_60), Great(314, BATTLE_MEIOU, 1.5f, 1.5f), Eyes(), Status(COUNTER_3))
GREAT((EX_61), Aura(317, BATTLE_KARURATEN, 3), Status(TRANCE_EX))
GREAT((EX_62), Aura(321, BATTLE_TOUKOUKENEI, 2), Status(TRANCE_EX))
GREAT((EX_63), Aura(328, BATTLE_HITOYASUMI, 2, 0, 0.5f), LEVEL(INVISIBLE, _is_invisible), Mend())
GREAT((EX_64), Great(329, BATTLE_HANDY_BOM, 2, 0.5f))
GREAT((EX_65), Great(333, BATTLE_NEGO_BREAK, 2))
GREAT((EX_66), Great(336, BATTLE_REMOVAL, 1), Mend())
GREAT((EX_67), Great(345, BATTLE_AOKI_TSUBASA, 1.5f), Eyes(), Status(AOKI_TSUBASA))
GREAT((EX_68), Great(350, BATTLE_ROZAMIO, 2))
GREAT((EX_69), Aura(353, BATTLE_BURNUP, 2), Status(BURNUP), Rest(0.7f), LEVEL(ASSAULT, _assault_level))
GREAT((EX_70), Aura(354, BATTLE_AMBUSH, 2), Status(AMBUSH))
GREAT((EX_71), Aura(357, BATTLE_BATTLECRY, 2), Status(BATTLECRY), Rest(0.7f), LEVEL(ASSAULT, _assault_level))
GREAT((EX_72), Great(362, BATTLE_PHYCO_SHIELD, 1.5f, 1.5f), Eyes(), Status(DEF_UP))
GREAT((EX_73), Great(365, BATTLE_LUNATIC_BOLT, 2))
GREAT((EX_74), Aura(370, BATTLE_ARCGENERAL, 2), Status(ARC_GENERAL), Rest(1.4f), LEVEL(ASSAULT, _assault_level))
GREAT((EX_75), Great(371, BATTLE_APPRENTICE, 2, 1.5f), Mend())
GREAT((EX_76), Great(375, BATTLE_BLACK_SNIPER, 2))
GREAT((EX_77), Great(379, BATTLE_RUSCUS_EX, 2))
GREAT((EX_78), Aura(384, BATTLE_EX_GUTS, 2), Over(33), Sound(SKILL_RESTORE_INVOKE), Rest(pfm.EffTime_Restore),
      LEVEL(L_GUTS, _guts_level))
GREAT((EX_79), Aura(388, BATTLE_CERVERUS, 2), Status(CERBERUS), Rest(0.7f), LEVEL(ASSAULT, _assault_level))
GREAT((EX_80), Great(393, BATTLE_ELLY, 2))
GREAT((EX_81), Great(398, BATTLE_BACKDRAFT, 2))
GREAT((EX_82), Great(403, BATTLE_LILY_EX, 2))
GREAT((EX_84), Great(407, BATTLE_MARGUERITE_EX, 2))
GREAT((EX_85), Aura(411, BATTLE_AYAME_EX, 2), Status(TRANCE_EX))
GREAT((EX_86), Aura(416, BATTLE_CLARA_EX, 2), Status(ORTHROS), Rest(1.4f), LEVEL(ASSAULT, _assault_level))
GREAT((EX_87), Great(421, BATTLE_MARUMERO_EX, 2, 1.5f), Over(194), Sound(BATTLE_RECOVER),
      Rest(pfm.EffTime_FightingSprit), Status(FIRST_AID_2))
GREAT((EX_88), Aura(427, BATTLE_SANTANINARU, 2), Status(SANTA_UP), Rest(0.7f), LEVEL(SANTA_LV, _santa_level))
GREAT((EX_89), Great(436, BATTLE_ZINNIA_EX, 2, 1.5f))
GREAT((EX_90), Great(433, BATTLE_SCILLA_EX2, 1.5f, 0.7f), Eyes(), Status(TODOROKU_RAIMEI))
GREAT((EX_91), Aura(444, BATTLE_CATTLEYA_EX, pfm.EffTime_Overpower), Status(SEMESTER), Rest(0.5f))
GREAT((EX_92), Great(449, BATTLE_KIKYOU_EX, 1.5f, 0.7f), Eyes(), Dope(BTL_ICON_KIND::ATTACK))
GREAT((EX_93), Great(455, BATTLE_DAISY_EX, 2, 1.5f), Mend())
GREAT((EX_94), Great(463, BATTLE_HOZUKI_EX, 1), Turned(137))
GREAT((EX_95), Great(470, BATTLE_KUROBA_EX, 1.5f))
GREAT((EX_96), Great(473, BATTLE_FREESIA_EX, 1.5f), On(FINDERS), Status(FREESIA_BOMB))
GREAT((EX_97), Great(480, BATTLE_HINATA_EX, 1.5f))
GREAT((EX_98), Great(487, BATTLE_TEHEROS, 1.5f, 0.7f), Eyes(), Status(TEHEROS))
GREAT((EX_99), Great(493, BATTLE_RINDO_EX, 2.5f, 0.7f), Eyes(), Dope(BTL_ICON_KIND::ATTACK))
GREAT((EX_100), Great(499, BATTLE_KURUMI_EX, 2))
GREAT((EX_101), Aura(504, BATTLE_THIRDEYE, 2.5f, 0, 0.3f), Status(THIRD_EYE), Rest(0.5f))
GREAT((EX_102), Great(508, BATTLE_NIGHTROD, 1.5f, 1.2f))
GREAT((EX_103), Great(513, BATTLE_CELERY_EX, 2, 0.5f), Over(194), Sound(BATTLE_RECOVER),
      Rest(pfm.EffTime_FightingSprit), Status(FIRST_AID_2))
GREAT((EX_104), Great(519, BATTLE_SAYABARAI, 2.5f), Eyes(), Status(SAYABARAI))
GREAT((EX_105), Great(538, BATTLE_SIN_MUMYOUKEN, 2.5f, 0.75f), Eyes(), Status(COUNTER_4))
GREAT((EX_106), Great(535, BATTLE_GEKKABIJIN, 3.5f, 0.75f), Status(RYUKIJU))
GREAT((EX_107), Aura(540, BATTLE_ASTRAL_BUDDY, 2, 0, 0.8f), Status(ASTRAL_BUDDY), Rest(1.4f),
      LEVEL(ASSAULT, _assault_level))
GREAT((EX_108), Great(547, BATTLE_PHOLUS_EX, 2), Mend())
GREAT((EX_109), Great(545, BATTLE_DIMITRI_EX, 3), Eyes(), Status(PANICKING_RAY))
GREAT((EX_110), Great(551, BATTLE_SOREL_EX, 2.5f), Eyes(), Dope(BTL_ICON_KIND::ATTACK))
GREAT((EX_111), Great(558, BATTLE_VIOLA_EX, 2, 0.5f), Over(194), Sound(BATTLE_RECOVER), Rest(pfm.EffTime_FightingSprit),
      Status(FIRST_AID_2))
GREAT((EX_112), Great(552, BATTLE_SHINING, 2), Mend())
GREAT((EX_113), Great(566, BATTLE_ZUO_EX, 2), Mend())
GREAT((EX_114), Great(573, BATTLE_VERONICA_EX, 1.5f, 1.5f), Status(ACID_SHELL))
GREAT((EX_115), Great(580, BATTLE_STATICE_EX, 2.5f), Eyes(), Status(TRACK_BUSTER))
GREAT((EX_116), Great(588, BATTLE_HINATA_EX_2, 1.5f, 0.5f), Status(STELLA))
GREAT((EX_117), Great(594, BATTLE_HEATHER_EX, 1.8f, 0.8f))
GREAT((EX_118), Great(604, BATTLE_RUSCUS_EX_2, 1.6f))
GREAT((EX_119), Great(613, BATTLE_COLEUS_EX, 2), Mend())
GREAT((EX_120), Great(618, BATTLE_PUSHUCKET_EX, 1.6f))
GREAT((EX_121), Great(623, BATTLE_BORONIA_EX, 2.5f, 0.5f), Status(MINI_CHOCO))
GREAT((EX_122), Great(628, BATTLE_KERBALA_EX, 2.5f), Eyes(), Status(HERMITAGE))
GREAT((EX_123), Great(636, BATTLE_SENNA_EX_2, 2), Mend())
GREAT((EX_124), Great(641, BATTLE_SNOW_EX, 2.5f), Eyes(), Status(SILENT_PRIDE))
GREAT((EX_125), Great(650, BATTLE_MEDEIA_EX, 2.5f), Status(PHALAENOPSIS))
GREAT((EX_126), Great(656, BATTLE_WINNIEJOE_EX, 2), Mend())
GREAT((EX_127), Great(663, BATTLE_KALE_EX, 1.6f))
GREAT((EX_128), Great(677, BATTLE_MARY_EX, 1.5f), Status(EXPLOSIVE), Over(66), Rest(0.5f), Rearm(), Rest(0.5f))
GREAT((EX_129), Great(685, BATTLE_AMARYLLIS_EX, 2.5f), Eyes(), Status(HYAKKARYOURAN))
GREAT((EX_130), Great(690, BATTLE_KURUMI_EX_2, 2), Status(ONIGIRI), Sound(SKILL_REPLACE_INVOKE))
GREAT((EX_131), Great(697, BATTLE_GUAVA_EX, 2))
GREAT((EX_132), Great(708, BATTLE_DAISY_EX_2, 2.5f, 0.5f))
GREAT((EX_133), Great(713, BATTLE_SCILLA_EX_2, 2.5f), Eyes(), Status(HIKARITATSU_MEIRAI))
GREAT((EX_134), Great(724, BATTLE_MARGUERITE_EX_2, 2))
GREAT((EX_135), Great(732, BATTLE_EMILIAN_EX, 2.5f), Eyes(), LEVEL(ASSAULT, _assault_level))
GREAT((EX_136), Great(741, BATTLE_PLUM_EX, 3), Mend())
GREAT((EX_137), Great(749, BATTLE_MINT_EX, 2.5f))
GREAT((EX_138), Great(756, BATTLE_LADY_EX, 2), Mend(66))
GREAT((EX_139), Great(763, BATTLE_KYONA_EX, 2.5f))
GREAT((EX_140), Great(769, BATTLE_STOCK_EX, 1.6f), Eyes(), Status(DEEP_BLOOD))
GREAT((EX_141), Great(778, BATTLE_YUSAKU_EX, 3), Status(TRUMP), Sound(SKILL_REPLACE_INVOKE))
GREAT((EX_142), Great(785, BATTLE_KALMIA_EX, 2.5f, 0.75f), Eyes(), Status(COUNTER_4))
GREAT((EX_143), Great(794, BATTLE_FREESIA_EX_2, 2.5f))
GREAT((EX_144), Great(804, BATTLE_ROBELIA_EX, 3), Icons())
GREAT((EX_145), Great(821, BATTLE_SEFIANA_EX, 3), Mend())
GREAT((EX_146), Great(832, BATTLE_TUBA_EX, 2.5f), Eyes(), Status(COUNTER_4))
GREAT((EX_147), Great(846, BATTLE_REN_EX, 3.5f))
GREAT((EX_148), Great(850, BATTLE_SEODOA_EX, 3), Mend())
GREAT((EX_149), Great(862, BATTLE_STATICE_EX_2, 2), Mend(66))
GREAT((EX_150), Great(868, BATTLE_NISHIKIGI_EX, 1.5f))
GREAT((EX_151), Great(871, BATTLE_CUBIC_SHOT, 3), Mend())
GREAT((EX_152), Great(898, BATTLE_WINNIEJOE_EX_2, 1.6f), Eyes(), Status(MAXBOMBER))
GREAT((EX_153), Great(892, BATTLE_VERVENA_EX, 3), Status(HIYOKU), Sound(SKILL_REPLACE_INVOKE))
GREAT((EX_154), Great(915, BATTLE_HINATA_EX_3, 2.5f))
GREAT((EX_155), Great(924, BATTLE_IBERIS_EX, 2.7f), Status(EXHAUST_HEAT_GAUGE), Sound(SKILL_REPLACE_INVOKE))
GREAT((EX_156), Great(933, BATTLE_NORTHEN_EX, 2.5f), Eyes(), Status(TURN_ANTI_TRAP_TERRAIN))
GREAT((EX_157), Great(943, BATTLE_JUSMINE_EX, 2.5f))
GREAT((EX_158), Great(954, BATTLE_HOZUKI_EX_2, 2.5f))
GREAT((EX_159), Great(967, BATTLE_MARIA_EX, 2))
GREAT((EX_160), Great(978, BATTLE_MARIO_EX, 2), Mend())
GREAT((EX_161), Great(992, BATTLE_LILY_EX_2, 2))
GREAT((EX_162), Great(1000, BATTLE_NIGERA_EX, 2), Over(997), Sound(BATTLE_LIQUID_FILLING), Rest(0.3f),
      Status(COLOR_LIQUID_CHARGE))
GREAT((EX_163), Great(1013, BATTLE_ZINNIA_EX_2, 2))
GREAT((EX_164), Great(1025, BATTLE_WALKROD_EX, 2))
GREAT((EX_165), Great(1036, BATTLE_AMARYLLIS_EX_2, 2), Mend(66))
GREAT((EX_166), Great(1049, BATTLE_KUROBA_EX_2, 2.5f))
GREAT((EX_167), Great(1059, BATTLE_MAGNOLIA_EX, 2),
      pl.IsGoralLevel() ? (Cast(1060, BATTLE_MAGNOLIA_SHIELD, pfm.EffTime_Restore), Status(KALMIA_BARRIER), Rest(0.5f))
                        : Skip())
GREAT((EX_168), Great(1069, BATTLE_LARKSPUR_EX, 2), Over(32), Sound(SKILL_PROTECTION_INVOKE),
      Rest(pfm.EffTime_FightingSprit), Status(PROTECTION_3))
GREAT((EX_169), Great(1080, BATTLE_ANNETTE_EX_2, 2.5f))
GREAT((EX_170), Great(1088, BATTLE_VANDA_EX, 3), LEVEL(HIVOLTAGE_LEVEL, _is_hivoltage_level))
GREAT((EX_171), Great(1108, BATTLE_BORONIA_EX_2, 2), Over(1109), Sound(BATTLE_MAGAZINE_CHARGE), Rest(0.3f),
      Status(MAGAZINE_CHARGE))
GREAT((EX_172), Great(1118, BATTLE_MADCORN_EX_2, 2.5f))
GREAT((EX_173), Great(1129, BATTLE_SEFIANA_EX_2, 3), Mend())
GREAT((EX_174), Aura(1142, BATTLE_MALONY_EX, 1.5f), Icons(), Numbers(), Rest(0.5f))
GREAT((EX_175), Great(1157, BATTLE_DIMITRI_EX_2, 2.5f))
GREAT((EX_176), Great(1166, BATTLE_CASSIA_EX, 2.5f))
GREAT((EX_177), Great(1174, BATTLE_SMILY_LEON_EX, 1.6f))
GREAT((EX_178), Great(1185, BATTLE_VELMOUTH_EX, 1.6f))
GREAT((EX_178_SUB), Turn(1188, 1, 0.3f, BATTLE_VELMOUTH_EX_SUB), Marks())
GREAT((EX_179), Great(1198, BATTLE_CROCUS3_EX, 1.6f), Eyes(), Status(KONJINOGI))
GREAT((EX_180), Great(1214, BATTLE_KERBALA_EX_2, 1.6f))
GREAT((EX_181), Great(1225, BATTLE_EDEN_EX, 2), Mend(66))
GREAT((EX_182), Great(1236, BATTLE_PLUM_EX_2, 1.6f))
GREAT((EX_183), Great(1247, BATTLE_MINT_EX_2, 2), Over(1245), Sound(BATTLE_BABEL_MAGAZINE_CHARGE), Rest(0.3f),
      Status(BABEL_MAGAZINE_CHARGE))
GREAT((EX_184), Great(1256, BATTLE_RHUBARB_EX, 1.6f))
GREAT((EX_185), Great(1262, BATTLE_KALE_EX_2, 2), Status(MOBILE_PLANT_ADD))
GREAT((EX_186), Great(1282, BATTLE_REN_EX_2, 3), LEVEL(KAJIN_LEVEL, _is_kajin_level))
GREAT((EX_187), Great(1290, BATTLE_GODEMILIAN_EX, 2.5f), Eyes())
GREAT((EX_188), Great(1303, BATTLE_CELERY_EX_2, 2), Status(TENKAKU_ADD), Over(1304), Sound(BATTLE_TENKAKU_ADD))
GREAT((EX_189), Great(1316, BATTLE_LILY_EX_3, 2), LEVEL(MANJUU_A, _is_manjuu_a), LEVEL(MANJUU_B, _is_manjuu_b),
      LEVEL(MANJUU_C, _is_manjuu_c), LEVEL(MANJUU_D, _is_manjuu_d), Over(1317), Sound(BATTLE_LILY_START_BUFF))
GREAT((EX_190), Great(1329, BATTLE_TSUKIYONA_EX, 2), Status(REIKOKUHEN_ADD), Over(1334), Sound(BATTLE_REIKOKUHEN_ADD))
GREAT((EX_191), Great(1343, BATTLE_MARUMERO_EX_2, 2.5f), Eyes())
GREAT((EX_192), Great(1350, BATTLE_HARMONYBELL_EX, 1.5f), Status(EXPLOSIVE), Over(66), Rest(0.5f), Rearm(), Rest(0.5f))
GREAT((EX_193), Great(1362, BATTLE_JASMINE_EX_2, 2.5f))
GREAT((EX_194), Great(1374, BATTLE_AYAME_EX_2, 1.5f), Mend(66))
GREAT((EX_195), Great(1383, BATTLE_MAGNOLIA_EX_2, 2.5f))
GREAT((EX_196), Great(1391, BATTLE_WALKROD_EX_2, 2.5f))
GREAT((EX_197), Great(1401, BATTLE_KUROBA_EX_3, 2), Status(FOCUS_POINT_ADD))

}  // namespace zel
