// What agents bring about by themselves: at a battle's start, when a gauge is full, and at the end of a turn.
#include "app/services/sound_player.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/perform/show.h"
#include "battle/records/turn_states.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// Adds to ShowWords the patterns that several rows below have in common, so that a row gives
// little more than its numbers. Each method strings simpler words together, and their order is the
// order of the performance: Rest parts what comes before from what comes after, while words
// without a Rest between them belong to the same moment. The struct has no fields of its own. It
// works on the inherited `step`, `stage`, `pfm` and `frames`, and a change to `frames` stays in
// force for the words that follow.
struct AbilityWords : ShowWords {
    using ShowWords::ShowWords;

    // In the middle of the board, and from there to all whom it hits.
    void Spread(int effect, SE_NAME se, float delay, float scale = 1, float tremble = 0) {
        // Hits stands after Rest, so the effect in the middle has `delay` to unfold before anyone
        // is struck. The three numbers are all floats, and the compiler won't notice if they are
        // swapped: SIX_FIRE_ATTACK gives 1 and 0.5, a rest of 1 and a scale of 0.5, while
        // MESSANOISSEN_ATTACK needs to write out the scale of 1 to be able to pass 0.2 on to
        // Shake.
        Centre(effect, scale), Sound(se), Shake(tremble), Rest(delay), Hits();
    }
    // A wave comes first over those on the board, and strikes once it is there.
    void Wave(int effect, SE_NAME se, float before) {
        // Only the picture depends on Strikes(). The sound, the rest, the shaking and Hits follow
        // in either case, so the step takes the same time with or without it.
        if (Strikes()) Centre(effect);
        // Unlike in Spread, the shaking comes after the rest, together with the blow.
        // DRAINAGE_ATTACK passes 1, so its sound leads the blow by that much. ANMETSU_WAVE_ATTACK
        // and TENSAI_ATTACK pass 0, which lets everything begin together, and add a Rest of their
        // own at the end.
        Sound(se), Rest(before), Shake(), Hits();
    }
    // Rows choose only the effect, 125 or 172 below; sounds and timing are the same for all that
    // use this word. A shot with another sound or rhythm is written out in its row, as
    // SCOPING_ATTACK and GETSUEI_ATTACK are.
    void Shot(int effect) {
        // No Rest stands between the three sounds, so they are spaced by their second arguments
        // alone: 0.1 for the call, 0.5 for the shot and 1 for the strike. Changing one does not
        // move the others.
        Sound(BATTLE_SKILL_INVOKE, 0.1f), Sound(PL_ATK_PISTOL_NORMAL, 0.5f), Sound(EM_ATK_PISTOL_PIERCE_03, 1);
        // The rest of 1.2 is a little longer than the delay of the last sound, 1, so Hits comes
        // after all three have begun. If a sound is given a later start, this number has to grow
        // with it.
        Struck(effect), Shake(0.5f), Rest(1.2f), Hits();
    }
    // As the gun of the first sounds for whom it holds.
    void Gun(bool (*fires)(const PlayerParam&), int effect) {
        // The targets are fetched while the function is being made, and it keeps its own list, so
        // later changes to `frames` or to the show don't reach it. The stage is held by its
        // address only and must still exist when the function runs.
        now([this_stage = &stage, hit = targets(), fires] {
            // The return leaves the function at the first member for whom `fires` holds, so one
            // gun sounds however many members have the skill. The first target's result decides
            // between the plain and the critical sound, and without targets there is none. The 0
            // is the shot's number: a gun that takes its sounds in turn starts with its first.
            for (const Ptr<PlayerParam>& m : Sys::Battle()->Setting().m_MemberPlParams)
                if (fires(*m) && !hit.empty())
                    return this_stage->hitSE_PlAtkPistolToEnemy(*m, *hit[0]->m_ComputeResult, 0);
        });
        // These words run even if no gun sounded. The effect is the one the row names, not that of
        // the agent's gun, since only the sound is taken from the gun above.
        Shake(0.2f), Struck(effect), Rest(1.2f), Hits();
    }
    // It strikes all at once, after a while.
    void Fall(int effect, SE_NAME se, float delay) { Sound(se), Rest(delay), Struck(effect), Hits(); }

    // Those whom the step raised.
    void Raise(int effect, SE_NAME se) { On(TARGETS), Cast(effect, se, 0); }
    // Panels become others, and armour is mended.
    void Renew(int effect, SE_NAME se) {
        // Change also answers whether there was anything to change. Without changed panels the
        // pause is left out, so the show doesn't stand still over nothing. MAMEZOU_REPLACE and
        // others below call Change and Rest one after the other instead, and so rest in any case.
        if (Change(effect, se)) Rest(0.5f);
        // This does not depend on the panels: a step that changes none can still mend armour.
        Heal();
    }
    // Who has found something, and what.
    void Found() {
        using enum BTL_PL_STATUS_APPEAR_SPRITE;
        using P = PlayerParam;
        // Pairs a flag of PlayerParam with the word shown for it. Order matters, as the first flag
        // that is set wins: an agent with both _is_create_onigiri and _is_passive_harmonybell_a_1
        // gets ONIGIRI, because the latter is last. An empty second value means that the find is
        // known but has no word, as with _is_create_trump. The flags must be plain bool fields,
        // since the pointers can't refer to methods.
        static constexpr std::pair<bool P::*, std::optional<BTL_PL_STATUS_APPEAR_SPRITE>> kFinds[] = {
            {&P::_is_create_freesia_bomb, FREESIA_BOMB},
            {&P::_is_create_ryukiju, RYUKIJU},
            {&P::_is_create_acid_shell, ACID_SHELL},
            {&P::_is_create_stella, STELLA},
            {&P::_is_create_mini_choco, MINI_CHOCO},
            {&P::_is_create_explosive, EXPLOSIVE},
            {&P::_is_create_onigiri, ONIGIRI},
            {&P::_is_create_sp_shell, SP_SHELL},
            {&P::_is_create_trump, {}},
            {&P::_is_create_elbscall, ELBSCALL},
            {&P::_is_passive_harmonybell_a_1, EXPLOSIVE}};
        // Agents are taken one by one because each may have found something else. With an empty
        // list nothing is shown, but the sound and the rest in the row of CREATE_HAVE_ITEM still
        // follow.
        for (const Ptr<PlayerParam>& m : step._CreateHaveItemApplyList) {
            // Narrows the show to this one agent, so that Icons and Status apply to nobody else.
            // The earlier frames are not put back: after the loop `frames` holds the last agent
            // alone, and a word added to the row after Found would work on that one unless On
            // chooses anew.
            frames = {m->_frame}, Icons();
            // Reads the flag of this agent through the pointer in the table, and stops at the
            // first one that is set.
            const auto find = std::ranges::find_if(kFinds, [&](const auto& each) { return (*m).*each.first; });
            // Two cases end without a word: no flag was set, or the flag has an empty second
            // value. The first must be tested before the second, since the end of the table can't
            // be read. The icons have been refreshed by then in both cases.
            if (find != std::end(kFinds) && find->second) Status(*find->second);
        }
    }
    // Each of the two kinds that enemies suffer from looks its own way.
    void Frost() {
        // Leaves before the sound and the rest, so a step that touched nobody takes no time and
        // stays silent.
        if (step._TempSkillApplyList.empty()) return;
        // Both kinds are handed over at once, and Afflicted decides for each enemy which of them
        // applies. An enemy that suffers from both gets both effects, 1402 and 1255.
        Afflicted({{ENEMY_CONDITION::HYOSA, 1402}, {ENEMY_CONDITION::HYOGA, 1255}});
        // Conditions waits for the rest, so the effects have pfm.EffTime_Delay to be seen first.
        // ENGOKU_ATTACH_EFFECT below keeps the same order with a rest of its own.
        Sound(BATTLE_HYOSA), Rest(pfm.EffTime_Delay), Conditions();
    }
    // Shows over each panel of the step the effects whose condition its enemy has. It adds neither
    // sound nor rest, so the caller has to supply both, as Frost does.
    void Afflicted(std::initializer_list<std::pair<ENEMY_CONDITION, int>> looks) {
        // The list in braces lives only until the caller's statement ends, so its pairs are copied
        // into a vector that belongs to the function. Capturing `looks` itself would copy no pairs
        // and leave the function pointing at memory that is gone. The panels are copied out of the
        // step as well.
        now([this_stage = &stage, panels = step._TempSkillApplyList, all = std::vector(looks)] {
            // Conditions are asked for when the function runs, not when it is made. Panels that
            // are null or hold no enemy are passed over.
            for (const Ref<BattleIcon>& icon : panels)
                for (const auto& [condition, effect] : all)
                    if (icon && icon->m_Enemy && icon->m_Enemy->IsConditionCheck(condition))
                        this_stage->CreateEffect(effect, icon->Host());
        });
    }
    // What enemies are about to suffer from is seen and heard while it strikes them.
    void Plague(float seconds) {
        // Everything that one condition needs in order to be shown. To add a condition, a row in
        // the table below is enough, as the loop treats all rows alike.
        struct Look {
            ENEMY_CONDITION condition;
            int effect;
            // Both go straight to CreateEffect, which may still slow the effect down to fill a
            // lull.
            float scale, speed;
            SE_NAME se;
        };
        // Not static, because the speed of the first row is read from the parameters on each call.
        // The order of the rows is the order in which effects and sounds are set off, but no Rest
        // lies between them, so an enemy about to suffer from two conditions shows both together.
        const Look looks[] = {{ENEMY_CONDITION::PARALYSIS, 41, 0.3f, pfm.EffSpd_Electric, EM_ATK_ELECTRIC},
                              {ENEMY_CONDITION::POISON, 209, 1, 1, BATTLE_POISON_DMG},
                              {ENEMY_CONDITION::ATK_BREAK, 75, 0.5f, 1, BATTLE_DARK_FOG}};
        // First gathers the enemies for one condition, then shows them all with a single sound.
        // The sound is therefore heard once per condition, not once per enemy.
        for (const Look& look : looks) {
            IconList panels;
            // The step can name the same enemy more than once for a condition, and Contains keeps
            // its effect from being doubled. With poison on A, poison on A again, poison on B and
            // paralysis on A, the round for paralysis gathers A and the round for poison gathers A
            // and B. Entries without a target are dropped here, so the function below needs no
            // check for null.
            for (const EnemyBadStatus& each : step._EmAffectedStatus)
                if (each.em_status == look.condition && each.target && !panels.Contains(each.target))
                    panels.push_back(each.target);
            // Skips the sound as well as the effects, so a condition that nobody is about to get
            // isn't heard.
            if (panels.empty()) continue;
            // `panels` and `look` are copied, since both belong to this round of the loop and may
            // be gone when the function runs. A reference to either would then point to nothing.
            now([this_stage = &stage, panels, look] {
                for (const Ref<BattleIcon>& icon : panels)
                    this_stage->CreateEffect(look.effect, icon->Host(), look.scale, look.speed);
            });
            Sound(look.se);
        }
        // One rest for all conditions, outside the loop: three of them take no longer than one.
        // MOON_ECLIPSE_EFFECT2 gives 1.3. The rest and Hits follow even if no condition was found,
        // so enemies are struck in any case.
        Rest(seconds), Hits();
    }

    // Those that the fallen have left.
    void Souls() {
        // Captures nothing: the battle and its map are asked for when the function runs. In
        // MESSANOISSEN_ATTACK this word follows Spread, which ends with Hits, so that the fallen
        // are dealt with before what they left is put on the board. It should stay behind the blow
        // in other rows, too.
        now([] { Sys::Battle()->m_GridMap->ApplySurviveIcon(); });
    }

    // Panels are well again, which a word tells over each of them.
    bool Repaired(int effect = 22, SE_NAME se = BATTLE_AUTO_REPAIR) {
        // The comma drops what Call gives and returns the answer of Change, so callers learn
        // whether any panel was changed. SATELLITE_HEAL ignores that answer and goes on to Heal
        // without a rest.
        return Call(BATTLE_CAPTION::REPAIRED), Change(effect, se);
    }
    // The defaults are those of Repaired, written out again because the rest comes after them; if
    // one place changes, the other must follow. TRAP_CURE_EFFECT passes 0, the number for which
    // CreateEffect makes nothing, and keeps the default sound.
    void Cure(int effect = 22, SE_NAME se = BATTLE_AUTO_REPAIR, float seconds = 0.3f) {
        // Rests only if panels were changed, so a cure that finds nothing to mend doesn't hold up
        // the battle. The pause is 0.3 unless the row says otherwise: MOON_ECLIPSE_EFFECT0 asks
        // for 0.5.
        if (Repaired(effect, se)) Rest(seconds);
    }
};

}  // namespace

// Rows that use a word of AbilityWords, such as Spread or Cure, must be written with this. The
// first argument is a list in parentheses of all performances that share the row, as with
// DOOM_ZELVANE_ATTACK and LINE_RUDOLF_ATTACK. The words after it are expressions, not statements,
// so a row that has to choose does so with ?: and gives Skip() for the side where nothing happens.
#define ABILITY(...) SHOW_IN(AbilityWords, __VA_ARGS__)

// ---- At the start ---------------------------------------------------------------------------------------------------

SHOW((ASTRAL_EYE_EFFECT), On(WHOSE(m._is_passive_rhubarb_a_1)), Cast(1257, 0), Icons(), Rest(0.5f))
SHOW((BALOON_EFFECT), On(WHOSE(m._is_passive_godemilian_a_1)), Cast(1292, 0), Icons(), Rest(0.5f))
SHOW((ENJIN_EFFECT), On(WHOSE(m._is_passive_karuranoken)), Cast(1165, 0), Icons(), Rest(0.5f))
SHOW((FEG_EFFECT), On(WHOSE(m._is_passive_schwalttantz)), Cast(1061, BATTLE_MAGNOLIA_BUFF, 0), Icons(), Rest(0.5f))
SHOW((KOKURINJU_START_EFFECT), On(WHOSE(m._is_passive_jasmine_a_1)), Cast(1363, BATTLE_JASMINE_START_BUFF, 0), Icons(),
     Rest(0.5f))
SHOW((LEGIO_RAT_EFFECT), On(WHOSE(m._is_passive_agart_legion)), Cast(1154, 0), Icons(), Rest(0.5f))
SHOW((MAGNOLIA_B_EFFECT), On(WHOSE(m._is_passive_magnolia_b_1)), Cast(1385, BATTLE_MAGNOLIA_B_BUFF, 0), Icons(),
     Rest(0.5f))
SHOW((KAIKON_EFFECT), On(WHOSE(m.IsBunkonShorai())), Cast(869, BATTLE_NISSHIKIGI_BUFF, 0), Icons(), Rest(0.5f))
SHOW((JIAI_FIELD_START_EFFECT), On(WHOSE(m._is_passive_jiai_field)), Cast(1365, BATTLE_JIAI_FIELD, 0),
     Status(JIAI_FIELD), Rest(0.5f))
SHOW((JAGAN_EFFECT), On(WHOSE(m._is_passive_crocus_a_1)), Cast(1199, BATTLE_CROCUS3_BUFF, 0), Status(ZANKYO_FIELD),
     Rest(0.5f))
SHOW((LUNAFLARENOPSIS_EFFECT), On(WHOSE(m._is_passive_diformanager)), Cast(1186, BATTLE_VELMOUTH_BUFF, 0), Icons(),
     Rest(0.5f))
SHOW((MUSKRAT_EFFECT), On(WHOSE(m._is_passive_muskrat)), Icons(), Rest(0.5f))
SHOW((CLOCK_GENOME_EFFECT), On(WHOSE(m.IsSlug())), Cast(968, BATTLE_MARIA_BUFF, 0.3f), Icons(), Rest(0.3f))
SHOW((HYOBAKU_FIELD_START_EFFECT), On(WHOSE(m.IsHyobakuField())), Cast(1404, BATTLE_HYOBAKU_FIELD, 0.3f),
     Status(HYOBAKU_FIELD), Rest(0.3f))
SHOW((KOCHO_FIELD), On(WHOSE(m.IsKochoField())), Cast(1284, 0.3f), Status(), Rest(0.3f))
SHOW((GUARD_FORM_EFFECT), On(WHOSE(m.IsGuardForm())), Over(461, 0.3f, 1.3f), Sound(BATTLE_BIG_SHIELD_2), Rest(0.3f),
     Status(GUARD_FORM), Rest(0.3f))
SHOW((COVER_BIG_SHIELD_EFFECT), On(WHOSE(m.IsCoverBigShield())), Cast(955, BATTLE_HOZUKI_BUFF, 0.3f),
     Status(COVER_BIG_SHIELD), Rest(0.3f), Sound(BATTLE_BIG_SHIELD_1))
SHOW((IKANGAN_EFFECT), On(WHOSE(m.IsIkangan())), Cast(845, BATTLE_RYURINOKAGO, 0.3f), Status(IKANGAN), Rest(0.3f),
     Sound(BATTLE_BIG_SHIELD_1))
SHOW((RYURIN_KAGO_EFFECT), On(WHOSE(m.IsRyurinKago())), Cast(845, BATTLE_RYURINOKAGO, 0.3f), Status(RYURIN_KAGO),
     Rest(0.3f), Sound(BATTLE_BIG_SHIELD_1))
SHOW((BEST_VACANCES_EFFECT), On(WHOSE(m._is_passive_best_vacances)), Cast(993, BATTLE_LILY_BUFF, 0.3f),
     LEVEL(HUSTLE_LEVEL, _is_hustle_level), LEVEL(VACATION_A, _is_vacation_a), LEVEL(VACATION_B, _is_vacation_b),
     LEVEL(VACATION_C, _is_vacation_c), LEVEL(VACATION_D, _is_vacation_d), Rest(0.3f))
SHOW((MANJUU_EFFECT), On(WHOSE(m._is_passive_lily_a_1)), Cast(1317, BATTLE_LILY_START_BUFF, 0.3f),
     LEVEL(WAKUWAKU_LEVEL, _is_wakuwaku_level), LEVEL(MANJUU_A, _is_manjuu_a), LEVEL(MANJUU_B, _is_manjuu_b),
     LEVEL(MANJUU_C, _is_manjuu_c), LEVEL(MANJUU_D, _is_manjuu_d), Rest(0.3f))
SHOW((MOBILE_PLANT_EFFECT), On(WHOSE(m._is_passive_kale_a_1)), Cast(1264, BATTLE_MOBILE_PLANT, 0.5f),
     Status(MOBILE_PLANT_ADD), Rest(0.5f))
SHOW((BABEL_LEGION_EFFECT), On(WHOSE(m._is_passive_mint_a_1)), Cast(1245, BATTLE_BABEL_MAGAZINE_CHARGE, 0.8f),
     LEVEL(BABEL_ADJUST_A_LEVEL, _is_babel_adjust_a_level), LEVEL(BABEL_ADJUST_B_LEVEL, _is_babel_adjust_b_level),
     LEVEL(BABEL_ADJUST_C_LEVEL, _is_babel_adjust_c_level))
SHOW((BELLEROPHON_EFFECT), On(WHOSE(m._is_passive_syueidanso)), Cast(1109, BATTLE_MAGAZINE_CHARGE, 0.8f),
     LEVEL(BELLEROPHON_SUPPRESSION_LEVEL, _is_bellerophon_suppression_level),
     LEVEL(BELLEROPHON_DESTROY_LEVEL, _is_bellerophon_destroy_level),
     LEVEL(BELLEROPHON_OUTPUT_LEVEL, _is_bellerophon_output_level))
SHOW((JETZMK2_EFFECT), On(WHOSE(m._is_passive_jetzmk2)), Cast(999, BATTLE_JETZ_ADJUST, 0.8f),
     LEVEL(WHISTER_SHOT_LEVEL, _is_whister_shot_level), LEVEL(BLASTER_NOZZLE_LEVEL, _is_blaster_nozzle_level),
     LEVEL(OUTPUT_ADJUST_LEVEL, _is_output_adjust_level))
SHOW((JETZGEM_EFFECT), On(WHOSE(m._is_passive_jetzgem)), Cast(999, BATTLE_JETZ_ADJUST, 0.8f), Icons())
SHOW((PHALAENOPSIS_EFFECT), On(WHOSE(m.IsPhalaenopsis())), Cast(651, BATTLE_PHALAENOPSIS, 0.3f), Icons(), Rest(0.3f))
SHOW((REIKOKUHEN_START_EFFECT), On(WHOSE(m._is_passive_tsukiyona_a_1)), Cast(1330, BATTLE_TSUKIYONA_BUFF, 0),
     Status(REIKOKU_FIELD), Rest(0.5f))
SHOW((ROBOLIA_STANDBY), On(WHOSE(m._is_passive_robolia)), Cast(795, 0.6f), Status(ROBOLIA), Rest(0.3f))
SHOW((SAEBA_START_EFFECT), On(WHOSE(m._is_passive_ayame_a_1)), Status(SAEBA_SEIRITSU))
SHOW((SERAPHIC_EFFECT), On(WHOSE(m._is_passive_kerbala_a_1)), Cast(1215, BATTLE_KERBALA_BUFF, 0.3f),
     LEVEL(REIRITSU_LEVEL, _is_reiritsu_level), LEVEL(SERAPHIC_A, _is_seraphic_a), LEVEL(SERAPHIC_B, _is_seraphic_b),
     LEVEL(SERAPHIC_C, _is_seraphic_c), LEVEL(SERAPHIC_D, _is_seraphic_d), Rest(0.3f))
SHOW((SOSUIKEN_EFFECT), On(WHOSE(m._is_passive_sosuiken)), Cast(945, BATTLE_JUSMINE_BUFF, 0.7f), Icons(), Rest(0.5f))
SHOW((SPECIAL_CARTRIDGE_EFFECT), On(WHOSE(m._is_passive_special_cartridge)), Cast(723, BATTLE_MARGUERITE_BUFF, 1.5f),
     LEVEL(CARTRIDGE_A_LEVEL, _is_cartridge_a_level), LEVEL(CARTRIDGE_B_LEVEL, _is_cartridge_b_level),
     LEVEL(CARTRIDGE_C_LEVEL, _is_cartridge_c_level), Rest(0.5f))
SHOW((TENGAN_START_EFFECT), On(WHOSE(m._is_passive_celery_a_1)), Cast(1305, BATTLE_TENGAN_FIELD, 0),
     Status(TENGAN_FIELD), Rest(0.5f))
SHOW((TENI_FIELD_START_EFFECT), On(WHOSE(m.IsTeniField())), Cast(1393, BATTLE_TENI_FIELD, 0.3f), Status(TENI_FIELD),
     Rest(0.3f))
SHOW((TENRAIKAKU_START_EFFECT), On(WHOSE(m._is_passive_marumero_a_1)), Cast(1341, BATTLE_HAPPOU_FIELD, 0),
     Status(HAPPOU_FIELD), Rest(0.5f))
SHOW((TORITSU_EFFECT), On(WHOSE(m.IsCalculateField())), Cast(1234, BATTLE_CALCULATE_FIELD, 0.3f),
     Status(CALCULATE_FIELD), Rest(0.3f))
SHOW((ZEKKAI_FIELD), On(WHOSE(m.IsZekkaiField())), Over(1090, 0.3f, 1.3f), Sound(), Rest(0.3f), Status(), Rest(0.3f))
SHOW((ORDER_STANDBY), On(WHOSE(m.IsDecision())), Over(226, 3), Sound(), Rest(0.3f), Over(48), Icons())
SHOW((STATE_GRASP_STANDBY), On(WHOSE(m.IsEisyokunohibiki())), Cast(226, BATTLE_ORDER_STANDBY, 0.3f), Over(48), Icons())

// ---- Levels and stocks ----------------------------------------------------------------------------------------------

ABILITY((EMPLACEMENTUP), Raise(1246, BATTLE_EMPLACEMENTUP), LEVEL(EMPLACEMENT_LEVEL, _is_emplacement_level), Rest(0.5f))
ABILITY((HIVOLTAGEUP), Raise(1089, BATTLE_HIGHVOLTAGE), LEVEL(HIVOLTAGE_LEVEL, _is_hivoltage_level), Rest(0.5f))
ABILITY((KAJINUP), Raise(1283, BATTLE_KAJIN_EFFECT), LEVEL(KAJIN_LEVEL, _is_kajin_level), Rest(0.5f))
ABILITY((KOEINOSNIPERUP), Raise(1089, BATTLE_HIGHVOLTAGE), LEVEL(KOEINOSNIPER_LEVEL, _is_koeinosniper_level),
        Rest(0.5f))
ABILITY((MAXIMIZE_UP), Raise(1392, BATTLE_MAXIMIZE_UP), LEVEL(MAXIMIZE_LEVEL, _is_maximize_level), Rest(0.5f))
ABILITY((VOLTECDILEUP), Raise(1147, BATTLE_VOLTECDILE), LEVEL(VOLTECDILE_LEVEL, _is_voltecdile_level), Rest(0.5f))
ABILITY((PRICILLAUP), Raise(1263, BATTLE_PRICILLA_LEVELUP), Status(PRICILLA_LEVELUP), Rest(0.5f))
SHOW((MOBILE_PLANTUP), On(TARGETS), Status(MOBILE_PLANT_ADD))
SHOW((REIKOKUHEN_ADD), On(TARGETS), Status(), Over(1334), Sound())
SHOW((BABEL_MAGAZINE_CHARGE), Cast(1245, 0.3f), Status())
SHOW((LIQUID_CHARGE), Cast(997, BATTLE_LIQUID_FILLING, 0.3f), Status(COLOR_LIQUID_CHARGE))
SHOW((DOUEN_EFFECT), On(TARGETS), Cast(1235, BATTLE_DOUEN, 0.3f), LEVEL(DOUEN_LEVEL, _is_douen_level), Rest(0.3f))
SHOW((DARKSHINELAW_EFFECT), On(TARGETS), Cast(1026, BATTLE_WALKROD_BUFF, 0.3f),
     LEVEL(DARKSHINELAW_LEVEL, _is_darkshinelaw_level), Rest(0.3f))
SHOW((SHAKUWANNOHIBIKI_EFFECT), On(TARGETS), Cast(1156, BATTLE_SHAKUWANNOHIBIKI, 0.3f),
     LEVEL(SHAKUWANNOHIBIKI_LEVEL, _is_shakuwannohibiki_level), Rest(0.3f))
SHOW((YASHA_SOU_EFFECT), On(TARGETS), Cast(1026, BATTLE_WALKROD_BUFF, 0.3f),
     LEVEL(YASHA_SOU_LEVEL, _is_yasha_sou_level), Rest(0.3f))
SHOW((TENJIKU_YON_EFFECT), On(WHOSE(m.IsTenjikuYon())), Cast(1294, BATTLE_YONNO_KATA_EFFECT, 0.3f), Status(TENJIKU_YON),
     Rest(0.3f))
SHOW((KALMIA_REPAIR_EFFECT), On(WHOSE(m.IsKalmiaBarrier())), Over(461, 0.3f, 1.3f), Sound(BATTLE_BIG_SHIELD_2),
     Rest(0.3f), Status(KALMIA_BARRIER), Rest(0.3f), Sound(BATTLE_BIG_SHIELD_1))
ABILITY((CREATE_HAVE_ITEM), Found(), Sound(SKILL_REPLACE_INVOKE), Rest(0.5f))

// ---- When a gauge is full, or empty ---------------------------------------------------------------------------------

SHOW((AGLITTER_ACTIVATE), On(WHOSE(m._is_aglitter_active&& m.IsAglitterGaugeMax())), Over(1039),
     Status(AGLITTER_GAUGE_MAX), Sound(BATTLE_AGLITTER_CHANGE), Rest(1))
SHOW((AGLITTER_DEACTIVATE), On(WHOSE(m._is_passive_koga && !m._is_aglitter_active && m._is_aglitter_gauge == 0)),
     Over(1039), Icons(), Sound(BATTLE_AGLITTER_CHANGE), Rest(1))
SHOW((KOKU_YASHA_DEACTIVATE), On(HEALED), Over(803), Icons(), Sound(BATTLE_KOKU_YASHA_END), Rest(1), Heal(), Rest(1))
SHOW((SAEBA_ACTIVATE), On(WHOSE(m._is_saeba_active&& m.IsSaebaGaugeMax())), Over(1372), Status(SAEBA_HARITSU), Sound(),
     Rest(1), Curse(1375, BATTLE_IHAKU, pfm.EffTime_Delay))
SHOW((SAEBA_DEACTIVATE), On(WHOSE(m._is_passive_ayame_a_1 && !m._is_saeba_active && m._is_saeba_gauge == 0)),
     Over(1372), Status(SAEBA_SEIRITSU), Sound(BATTLE_SAEBA_ACTIVATE), Rest(1))

// ---- Blows ----------------------------------------------------------------------------------------------------------

SHOW((BOLT_ATTACK), Blow(833, 1, 1))
SHOW((BUNKON_ATTACK), Blow(870, 1, 0.5f, BATTLE_BUNKONSHORAI))
SHOW((COCKTALI_ATTACK), Blow(729, 1, 1, BATTLE_EMILIAN_ATTACK))
SHOW((EMS_BOMB_ATTACK), Blow(472, 0.2f, 1, BATTLE_EMS_BOMB))
SHOW((ENJIN_ATTACK), Blow(1164, 1, 0.5f))
SHOW((EXPLODER_ATTACK), Blow(773, 1, 0.3f, BATTLE_YUSAKU_ATTACK_2))
SHOW((FEG_ATTACK), Blow(1052, 1, 0.5f, BATTLE_MAGNOLIA_ATTACK))
SHOW((FEGH_CORE_ATTACK), Blow(1384, 1, 0.5f))
SHOW((GABUGABUGABU_ATTACK), Shake(0.2f), Strike(1138, 1, 0.4f, BATTLE_MALONY_CRITICAL))
SHOW((KOCHO_SANGE_ATTACK), Shake(0.2f), Strike(1293, 1, 0.3f))
SHOW((KONOHAZAN_ATTACK), Shake(0.2f), Strike(409, 1, 1.2f, BATTLE_AYAME_ATTACK))
SHOW((LEGIO_RAT_ATTACK), Blow(6, 1, 0.5f, BATTLE_RAY))
SHOW((LETS_ATTACK_ATTACK), Shake(0.2f), Strike(972, 1, 0.7f, BATTLE_LETS_ATTACK_2))
SHOW((LIFE_REAP_ATTACK), Shake(0.2f), Strike(860, 1, 1.2f))
SHOW((MACHINERY_ATTACK), Shake(0.5f), Strike(542, 0.5f, 1.2f, BATTLE_DIMITRI_ATTACK))
SHOW((MEISHO_SETSUNA_ATTACK), Shake(0.2f), Strike(1160, 1, 1.2f, BATTLE_CASSIA_CRITICAL))
SHOW((METEO_ATTACK), Shake(0.2f), Strike(420, 1, 1.2f, BATTLE_METEO))
SHOW((MOON_ECLIPSE_EFFECT1), Blow(1179, 1, 0.5f, BATTLE_SHAKUGOKUIKI_ATTACK))
SHOW((MUSKRAT_ATTACK), Blow(759, 1, 0), Rest(0.5f))
SHOW((NADEGIRI_ATTACK), Shake(0.2f), Strike(687, 1, 1.2f, BATTLE_KURUMI_ATTACK_2))
SHOW((NAGIHARAI_ATTACK), Blow(514, 0.15f, 1.5f, BATTLE_CELERY_ATTACK))
SHOW((ONIGIRI_ATTACK), Blow(691, 1, 1, BATTLE_ONIGIRI))
SHOW((FALL_SPEAR_A_ATTACK), Strike(889, 1, 1, BATTLE_LUINTIIM_FREEZE_ATTACK))
SHOW((FALL_SPEAR_B_ATTACK), Strike(890, 1, 1, BATTLE_LUINTIIM_FLAME_ATTACK))
SHOW((GELNAGCHORAN_ATTACK), Blow(647, 1, 0.5f), Gain())
SHOW((LOGISTICAL_SUPPORT_ATTACK), Blow(754, 1.3f, 0.5f), Gain())
SHOW((GOOD_COWORKER_ATTACK), Blow(995, 1, 0.5f, BATTLE_NIGERA_ATTACK), Gain())
SHOW((KOKUIN_ATTACK), Struck(42, 0.5f, 2), Blow(475, 1, 0.5f, BATTLE_HINATA_ATTACK))
SHOW((KUROBOSHI_ATTACK), Blow(634, 1, 0.5f, BATTLE_HEKISHOU_BOW_ATTACK))
SHOW((MEIRAI_ATTACK), Blow(709, 1, 0.5f, BATTLE_SCILLA_ATTACK_2))
ABILITY((BLITZSCHATTEN_ATTACK), Fall(1057, BATTLE_BLITZSCHATTEN_EFFECT, 0.7f))
ABILITY((INVERSE_LOGIC_ATTACK), Fall(1238, BATTLE_INVERSE_LOGIC_EFFECT, 0.7f))
ABILITY((DOOM_ZELVANE_ATTACK, LINE_RUDOLF_ATTACK), Fall(1348, BATTLE_DOOM_ZELVANE_ATTACK, 0), Rest(0.2f))
SHOW((HAPPENINGBALL_ATTACK), Strike(980, 1, 1))
SHOW((RENGI_ATTACK), Shake(0.2f), Strike(514, 0.15f, 1.2f, BATTLE_CROCUS2_ATTACK))
SHOW((ROBOLIA_ACTION_ATTACK), Blow(788, 1, 0.3f, BATTLE_ROBOLIA_ATTACK))
SHOW((SCOPING_ATTACK), Sound(BATTLE_SKILL_INVOKE, 0.1f), Sound(BATTLE_GUAVA_ATTACK, 0.6f), Struck(125), Shake(0.2f),
     Rest(1.2f), Hits())
SHOW((SEARCHER_ATTACK), Shake(0.5f), Strike(385, 1, 1.2f))
SHOW((SEIJIN_TSURUGI_ATTACK), Blow(917, 0.5f, 0.4f, BATTLE_HINATA_TSURUGI_ALL))
SHOW((SHIELD_BREAK_COUNT), Shake(), Rest(0.5f))
SHOW((SHOKUZINNOBOUEN_ATTACK), Blow(1145, 1, 0.5f), Gain())
SHOW((SLUG_HELTER_ATTACK), Sound(BATTLE_ROLLERBLADE_TSUIGEKI), Hail(964, 0.5f))
SHOW((SNIPE_ASSIST_ATTACK), Shake(0.2f), Strike(799, 1, 1, BATTLE_SNIPER_ASSIST_ATTACK))
ABILITY((STEERING_ATTACK), Gun(IsSteering, 445))
ABILITY((HOMING_BULLET_ATTACK), Gun(IsHomingBullet, 548))
SHOW((STELLA_ATTACK), Blow(591, 0.3f, 1))
SHOW((TENYOKU_ATTACK), OnBoss(606), Blow(605, 0.3f, 0.5f))
SHOW((TOUJIN_ATTACK), Shake(0.2f), Strike(683, 1, 1.2f, BATTLE_GENTOSOUKEN))
SHOW((WHITEOUT_ATTACK), Blow(465, 1, 1, BATTLE_KUROBA_ATTACK))
SHOW((ZECTO_ATTACK), Blow(1342, 1, 0.5f))
SHOW((ZEKKANOTIKAI_SOGEKI_ATTACK), Blow(1403, 1, 0.5f, BATTLE_FOCUS_POINT))
SHOW((ROULETTE_ATTACK), Strike(779, 0.3f, 1.3f))
SHOW((REMOVE_BLOCK_ATTACK), Changing(1022), Sound(), Struck(1022), Rest(0.5f), Shake(), Hits(), Reveal(), Marks())
SHOW((RASENHEKI_EFFECT), Volley(637, BATTLE_RASENHEKI_EFFECT, 1))
SHOW((CHARRED_BREAD_EFFECT), Volley(611, BATTLE_CHARD_BREAD_DEATH, 1))
SHOW((ZIGITARIS_EFFECT), Volley(957, BATTLE_ZIGITARIS_2, 0.5f))
ABILITY((PRISM_ATTACK, SHOT_POINT_ATTACK, SUPPORT_FIRE_ATTACK, HIDDEN_STRIKE_ATTACK), Shot(125))
ABILITY((KASUMIGIRI_ATTACK), Shot(172))
SHOW((GETSUEI_ATTACK), Sound(BATTLE_SKILL_INVOKE, 0.1f), Sound(PL_ATK_PISTOL_NORMAL, {0.5f, 0.7f}), Struck(174),
     Shake(0.5f), Rest(1.2f), Burst(), Hits())

ABILITY((ANMETSU_WAVE_ATTACK), Wave(1050, BATTLE_ANMETSU_WAVE, 0), Rest(0.5f))
ABILITY((DRAINAGE_ATTACK), AlsoAtBoss(958), Wave(958, BATTLE_HOUSUI, 1))
ABILITY((ENROU_ATTACK), Spread(316, BATTLE_METSUKON, 1.5f))
ABILITY((HYDRATION_ATTACK), Spread(377, BATTLE_HYDRATION, 1.5f))
ABILITY((KAIRAI_EFFECT, LIFTING_EFFECT), Spread(315, BATTLE_SHOUTOTSU, 1))
ABILITY((MIDORI_TATUIBARA_EFFECT), Spread(1219, BATTLE_MIDORITATUIBARA_ATTACK, 1))
ABILITY((MESSANOISSEN_ATTACK), Spread(1196, BATTLE_MESSANOISSEN, 0.3f, 1, 0.2f), Souls())
ABILITY((QUEENTHRUST_ATTACK), Spread(351, BATTLE_METSUKON, 1.5f))
ABILITY((REDFLOWER_ATTACK), Spread(396, BATTLE_REDFLOWER, 1.5f))
ABILITY((PLASMA_BUSTER_ATTACK), AlsoAtBoss(925), Wave(925, BATTLE_PLASMA_BUSTER, 1))
SHOW((SHADING_ATTACK), Centre(283, 0.8f), Sound(BATTLE_METEOR, 0.1f), Shake(), Rest(1.5f), Hits())
ABILITY((SHOUTOTSU_ATTACK), Spread(315, BATTLE_SHOUTOTSU, 1))
ABILITY((SIX_FIRE_ATTACK), Spread(462, BATTLE_SIX_FIRE, 1, 0.5f))
ABILITY((TENSAI_ATTACK), Wave(1291, BATTLE_TENSAI_ATTACK, 0), Rest(0.5f))
ABILITY((VECTOR_CIRCLE_ATTACK), OnBoss(360, 0.7f), Struck(360, 0.2f), Spread(360, BATTLE_VECTOR_CIRCLE, 1))
ABILITY((WISEGUY_ATTACK), OnBoss(462, 0.3f), Struck(462, 0.12f), Spread(462, BATTLE_SIX_FIRE, 1, 0.5f))

// ---- What befalls enemies -------------------------------------------------------------------------------------------

SHOW((KOKUIN_ATTACH_EFFECT, KUROBOSHI_ATTACH_EFFECT), Curse(479, BATTLE_KOKUIN, pfm.EffTime_Powerbreak, 2))
SHOW((MEIRAI_ATTACH_EFFECT), Curse(714, BATTLE_MEIRAI_ATTACH))
SHOW((ENGOKU_ATTACH_EFFECT), step._TempSkillApplyList.empty() ? Skip() : Centre(485, 2.5f), AlsoAtBoss(485, 1.5f),
     Sound(BATTLE_ENGOKU), Rest(pfm.EffTime_Powerbreak), Conditions())
SHOW((DOUKANNORASETSUKA_EFFECT), Curse(1298, BATTLE_DOUKANNORASETSUKA_EFFECT, pfm.EffTime_Delay))
SHOW((KANSEI_EFFECT), Curse(801, BATTLE_KANSEI_EFFECT, pfm.EffTime_Delay))
SHOW((KENBAKU_EFFECT), OnBoss(1212, 2), Curse(1212, BATTLE_KENBAKU, pfm.EffTime_Delay))
SHOW((MANJUU_A_EFFECT), OnBoss(1318, 2), Curse(1318, BATTLE_GEKIKARA, pfm.EffTime_Delay))
SHOW((DESMANTLE_EFFECT), Curse(435, BATTLE_DESMANTLE, 0.8f))
SHOW((RISUSU_LENIS_EFFECT), Curse(585, BATTLE_RISUSU_LENIS), Rest(0.7f))
SHOW((SHIKAIHUKUNEM_EFFECT), Curse(939, BATTLE_SHIKAIFUKUNEM_EFFECT, 0.2f))
SHOW((SHOKI_EFFECT), OnBoss(990, 2), Curse(990, BATTLE_SHOKI, pfm.EffTime_Delay))
SHOW((SILENCE_CHAIN_EFFECT), Curse(1075, BATTLE_SILENCE_CHAIN_EFFECT, pfm.EffTime_Delay))
SHOW((TENGAN_ATTACH_EFFECT), Curse(479, BATTLE_KOKUIN, pfm.EffTime_Powerbreak / 2, 4))
SHOW((TENGAN_EFFECT), Curse(87, SKILL_POWERBREAK, pfm.EffTime_Powerbreak / 2, 2))
ABILITY((WHITEGRAVE_EFFECT), Frost())
SHOW((SEARCHER_NOVA_SUPPORT), Curse(41, EM_ATK_ELECTRIC, 0, pfm.EffSpd_Electric, 0.3f))
SHOW((HANATSUDURI_C_3), Curse(1281, BATTLE_HANATSUDURI_C_3_EFFECT, 0.3f))
SHOW((DRONE_LAUNCH_EFFECT), Every(BTL_ICON_KIND::ENEMY, 791, BATTLE_DRONE_LAUNCH_EFFECT), Rest(0.7f))
ABILITY((MOON_ECLIPSE_EFFECT2), Plague(1.3f))
ABILITY((MOON_ECLIPSE_EFFECT3), Icons(),
        Strikes() ? (Strike(1179, 1, 1.3f, BATTLE_SHAKUGOKUIKI_ATTACK), Settle()) : Skip(),
        Cure(1182, BATTLE_MOON_ECLIPSE_EFFECT, 0.5f))

// ---- Healing --------------------------------------------------------------------------------------------------------

SHOW((HYOUIKI_EFFECT), Heal(), Rest(0.5f))
SHOW((ROBOLIA_ACTION_HEAL), Heal(), Rest(1))
SHOW((RUKUS_REGINA), Recover())
SHOW((ROBOLIA_ACTION_DETOX), Cast(33, BATTLE_RECOVER, 0.5f), Icons())
SHOW((LUCKY_GOODBOY), On(HEALED), frames.insert(frames.end(), step._PlDetoxList.begin(), step._PlDetoxList.end()),
     frames.empty()
         ? Skip()
         : (Cast(33, SKILL_RESTORE_INVOKE, pfm.EffTime_Restore), frames = step._PlDetoxList, Status(DETOX), Numbers()),
     Strikes() ? Strike(701, 1, 1.2f, BATTLE_LUCKY_ATTACK) : Skip())
ABILITY((SATELLITE_HEAL), Repaired(), Heal())
SHOW((SEARCHER_NOVA_HEAL), step._PlHealList.empty()
                               ? (Over(461, 0.5f), Sound(BATTLE_BIG_SHIELD_2), Rest(0.3f), Status(KALMIA_BARRIER))
                               : Heal())

// ---- Panels ---------------------------------------------------------------------------------------------------------

ABILITY((PASSION_FLOWER_REPLACE), Renew(961, BATTLE_PASSION_FLOWER))
ABILITY((STEEL_BULWARK_REPLACE), Renew(1113, BATTLE_STEEL_BULWARK))
ABILITY((MOVEON_REPLACE), Renew(758, BATTLE_MOVEON))
ABILITY((KANMEINODOUGI_REPLACE), Renew(1326, BATTLE_KANMEINODOUGI_REPLACE))
SHOW((MAMEZOU_REPLACE), Change(720, BATTLE_NICE_MAMEZOU), Rest(0.5f))
SHOW((LEISURE_REPLACE), Change(984, BATTLE_WELCOMEDRINK), Rest(1.5f))
SHOW((APPOINTMENT_REPLACE), Change(1123, BATTLE_HEART_SEEKER), Rest(1.5f))
SHOW((BREAKER_REPLACE), Change(1206, BATTLE_DOCTRINE_DRAIN), Rest(1.5f))
SHOW((LETS_ATTACK_REPLACE), Change(973, BATTLE_LETS_ATTACK_3), Rest(0.5f))
SHOW((HANATSUDURI_C_1), Turn(1279, 1, 0.8f, BATTLE_HANATSUDURI_C_1_EFFECT), Marks())
SHOW((HANATSUDURI_C_2), Change(1280, BATTLE_HANATSUDURI_C_2_EFFECT), Rest(0.3f))
ABILITY((MOON_ECLIPSE_EFFECT0), Cure(1182, BATTLE_MOON_ECLIPSE_EFFECT, 0.5f))
ABILITY((ONIGIRI_CURE), Cure())
ABILITY((TRAP_CURE_EFFECT), Cure(0))
ABILITY((GENTHENSEN_CURE), Cure(1033, BATTLE_GENTHENSEN))

// ---- Camp cats ------------------------------------------------------------------------------------------------------

SHOW((CAMP_CAT_HEAL, CAMP_CAT_REVIVE), Heal(33, SKILL_RESTORE_INVOKE, 1), Rest(0.7f))
SHOW((CAMP_CAT_BARRIER), On(TARGETS), Over(461, 0.5f), Sound(BATTLE_BIG_SHIELD_2), Rest(1.5f), Status(CAT_BARRIER),
     Rest(0.5f))
SHOW((CAMP_CAT_DETOX), On(TARGETS), Cast(33, BATTLE_RECOVER, 1.5f), Status(DETOX),
     On(TARGETS, &PlayerParam::IsShellGuard), Status(SHELL_GUARD), Rest(0.5f))
SHOW((CAMP_CAT_HITENSION), On(TARGETS), Over(696, 1, 2), Sound(BATTLE_MAXIM), Rest(1),
     LEVEL(HITENSION_LEVEL, _is_hitension_level), Rest(0.5f))
SHOW((CAMP_CAT_GUARD), On(TARGETS), Over(32, 0.5f), Sound(SKILL_PROTECTION_INVOKE), Rest(1.5f),
     On(TARGETS, &PlayerParam::IsCatGuardA), Status(CAT_GUARD_A),
     On(TARGETS, [](const PlayerParam& m) { return !m.IsCatGuardA(); }), Status(CAT_GUARD_B), Rest(0.5f))
SHOW((CAMP_CAT_SMOKE), Curse(1029, BATTLE_CAMP_CAT_SMOKE, 0.5f))
SHOW((CAMP_CAT_STUN), Curse(1030, BATTLE_CAMP_CAT_STUN, 0.5f))
SHOW((CAMP_CAT_CHARM), Curse(589, BATTLE_RISUSU_LENIS, 0.5f))
ABILITY((CAMP_CAT_CURE), Cure())

}  // namespace zel
