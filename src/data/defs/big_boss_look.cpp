/*
 * Turns a big boss and its level into the name of its picture. PictureOf finds the boss's number
 * in a fixed table or, for copies of agents, takes one shared by their kind. GetBigBossDesignType
 * tells how far the boss has grown, and GetBigBossPicture joins both into a name. Number 0 means
 * that there is no picture, stage 0 that the boss has a single one. Nothing is kept between calls,
 * so they can come in any order.
 */
#include "data/defs/big_boss_look.h"

#include <fmt/format.h>

#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"

namespace zel::EnemyDef {

// A boss listed here needs three pictures instead of one: its name changes from the bare number to
// the number with "_lv_01" to "_lv_03", so the pictures must be there under these names.
int GetBigBossDesignType(ENEMY_ID em_id, int lv) {
    using enum ENEMY_ID;
    // Each bound is the first level of the next stage. With grown(80, 160), level 79 gives 1,
    // levels 80 and 159 give 2, and 160 gives 3. There is no lower limit, so level 0 counts as
    // stage 1, too.
    const auto grown = [=](int second, int third) { return lv < second ? 1 : lv < third ? 2 : 3; };
    switch (em_id) {
        case GOLIATH:
        case BASILISK:
        case PLANT_TYPE_A:
        case ELGOLATH:
            return grown(80, 160);
        case HACCA:
            return grown(160, 420);
        case NEST:
        case PLANT_TYPE_D:
            return grown(160, 310);
        default:
            // Zero is no stage but a sign for GetBigBossPicture to leave out the "_lv_" part,
            // whatever the level is.
            return 0;
    }
}

// Looks through the table first and only then at the kinds of rapture, so a line of its own always
// wins over a shared picture. The kinds are asked in the order solo, neo, team; an agent's copy
// that is none of them gets 47.
static int PictureOf(ENEMY_ID em_id) {
    using enum ENEMY_ID;
    // An initializer_list only points to its elements. As the table is static, they live as long
    // as it does, and nothing is built anew on a call.
    static constexpr struct {
        // These become part of the pictures' names, so they can't be renumbered alone. The gaps at
        // 47, 66, 95 and 121 belong to the shared pictures below; a new boss must not take them.
        int number;
        // Several enemies can look the same: PIPIN and PIPIN_X both get 64. If one stood in two
        // lines, the upper line would win.
        std::initializer_list<ENEMY_ID> bosses;
    } kPictures[] = {{1, {KARASU}},
                     {2, {GOLIATH}},
                     {3, {JIZ}},
                     {4, {BASILISK}},
                     {5, {PLANT_TYPE_A}},
                     {6, {ELGOLATH}},
                     {7, {HACCA}},
                     {8, {ZU}},
                     {9, {NEST}},
                     {10, {VIPER}},
                     {11, {PLANT_TYPE_D}},
                     {12, {ELWIZARD}},
                     {13, {COCKATRICE}},
                     {14, {COCKATRICE_A}},
                     {15, {MARIANUE}},
                     {16, {MARIANUE_A}},
                     {17, {SERCHER}},
                     {18, {SERCHER_A}},
                     {19, {TORTOISE}},
                     {20, {TORTOISE_A}},
                     {21, {GHOST}},
                     {22, {GHOST_A}},
                     {23, {ELCOMMAND}},
                     {24, {ELCOMMAND_A}},
                     {25, {PUMPKIN}},
                     {26, {PUMPKIN_A, PUMPKIN_B}},
                     {27, {GUTTA}},
                     {28, {GUTTA_A, GUTTA_B}},
                     {29, {GRANNAGA}},
                     {30, {GRANNAGA_A}},
                     {31, {INTERCEPT_SYSTEM}},
                     {32, {INTERCEPT_SYSTEM_A}},
                     {33, {ELPARDAS}},
                     {34, {ELPARDAS_A}},
                     {35, {PLANT_TYPES}},
                     {36, {PLANT_TYPES_A}},
                     {37, {BALBARO}},
                     {38, {BALBARO_A}},
                     {39, {FOOFOOUH}},
                     {40, {FOOFOOUH_A}},
                     {41, {BANDRAKE}},
                     {42, {BANDRAKE_A}},
                     {43, {POCHIPACHI}},
                     {44, {POCHIPACHI_A}},
                     {45, {SAZANKA}},
                     {46, {SAZANKA_A}},
                     {48, {PLANT_TYPEEX}},
                     {49, {PLANT_TYPEEX_A}},
                     {50, {RAPTINSHE}},
                     {51, {RAPTINSHE_A}},
                     {52, {GINAJAK}},
                     {53, {GINAJAK_A}},
                     {54, {GIGACAIMAN}},
                     {55, {GIGACAIMAN_A}},
                     {56, {SKYMOBILE}},
                     {57, {SKYMOBILE_A}},
                     {58, {ELMIRAD}},
                     {59, {ELMIRAD_A}},
                     {60, {PLANT_TYPESPECIAL}},
                     {61, {PLANT_TYPESPECIAL_A}},
                     {62, {TINY_JOE}},
                     {63, {TINY_JOE_A}},
                     {64, {PIPIN, PIPIN_X}},
                     {65, {PIPIN_A}},
                     {67, {MAMEZOKING}},
                     {68, {DONGURI}},
                     {69, {GILGAMESH}},
                     {70, {JACKSON, JACKSON_X}},
                     {71, {JACKSON_A}},
                     {72, {TERRYARM, TERRYARM_X}},
                     {73, {TERRYARM_A}},
                     {74, {ELBELLRIGHT, ELBELLRIGHT_X}},
                     {75, {ELBELLRIGHT_A}},
                     {76, {EMILIAN}},
                     {77, {PLANT_TYPEF}},
                     {78, {PLANT_TYPEF_A}},
                     {79, {VALISTER}},
                     {80, {VALISTER_A}},
                     {81, {LUCKHAWK}},
                     {82, {LUCKHAWK_A}},
                     {83, {LEVIATHAN}},
                     {84, {LEVIATHAN_A}},
                     {85, {DUFFBULK_FORT, DUFFBULK_FORT_A}},
                     {86, {RAPTURE_S_6}},
                     {87, {VALMIA_BREAKER}},
                     {88, {VULTURE}},
                     {89, {GENIUS}},
                     {90, {GENIUS_A}},
                     {91, {PECKERTUM}},
                     {92, {PECKERTUM_A}},
                     {93, {CONYBAY}},
                     {94, {CONYBAY_A}},
                     {96, {PHOENIXX, PHOENIXX_A}},
                     {97, {RAPTURE_S_18}},
                     {98, {AEGIS}},
                     {99, {ZELEUS}},
                     {100, {STINKY}},
                     {101, {STINKY_A}},
                     {102, {BLUESCORPION}},
                     {103, {BLUESCORPION_A}},
                     {104, {ONEIROS}},
                     {105, {ONEIROS_A}},
                     {106, {DCEASED, DCEASED_A}},
                     {107, {GODEMILIAN}},
                     {108, {BARBAROS}},
                     {109, {TITAS}},
                     {110, {TITAS_A}},
                     {111, {ROC}},
                     {112, {ROC_A}},
                     {113, {BEHEMOTH}},
                     {114, {BEHEMOTH_A}},
                     {115, {RAPTURE_N_9}},
                     {116, {GRIM_REAPER, GRIM_REAPER_A}},
                     {117, {RAPTURE_S_10}},
                     {118, {RAPTURE_N_1}},
                     {119, {SERGEY}},
                     {120, {SERGEY_A}},
                     {122, {HEIMDALL}},
                     {123, {HEIMDALL_A}},
                     {124, {FURIOUS}},
                     {125, {FURIOUS_A}},
                     {126, {ALBORATOR, ALBORATOR_A}},
                     {127, {RAPTURE_S_14}},
                     {128, {RAPTURE_N_5}},
                     {129, {NIGHTRAPTOR}},
                     {130, {NIGHTRAPTOR_A}},
                     {131, {MARIRIEL}},
                     {132, {MARIRIEL_A}},
                     {133, {MORUTA_VIRIDISU}},
                     {134, {MORUTA_VIRIDISU_A}},
                     {135, {ELGO_AGNIS, ELGO_AGNIS_A}},
                     {136, {CHEERLYBELL}},
                     {137, {CHEERLYBELL_A}},
                     {138, {ARGYROSS}},
                     {139, {ARGYROSS_A}},
                     {140, {GRAVITON}},
                     {141, {GRAVITON_A}},
                     {142, {VENOMIDUS, VENOMIDUS_A}},
                     {143, {LGLUTTONY}},
                     {144, {RAPTURE_S_22}},
                     {145, {RAPTURE_N_13}}};
    // A plain search from top to bottom, which ends at the first line that holds the enemy.
    for (const auto& [number, bosses] : kPictures)
        if (std::find(bosses.begin(), bosses.end(), em_id) != bosses.end()) return number;
    // Whoever else is caught in a rapture looks like all others there.
    if (IsBigBossAgentRapture(em_id) && !IsBigBossFortressRapture(em_id))
        return IsBigBossSoloRapture(em_id)   ? 95
               : IsBigBossNeoRapture(em_id)  ? 121
               : IsBigBossTeamRapture(em_id) ? 66
                                             : 47;
    // No line has the number 0, so the caller can tell "no picture" from all real ones.
    return 0;
}

std::string GetBigBossPicture(ENEMY_ID em_id, int lv) {
    // The stage is worked out from the enemy alone and doesn't depend on the number, so a growing
    // boss without a line in PictureOf would still end up with an empty name.
    const int number = PictureOf(em_id), grown = GetBigBossDesignType(em_id, lv);
    if (number == 0) return "";
    // Numbers get at least two digits: 2 becomes "02", while 145 stays "145". GOLIATH at level 100
    // has number 2 and stage 2, which gives "02_lv_02"; KARASU doesn't grow and is "01" at every
    // level.
    return grown > 0 ? fmt::format("{:02}_lv_{:02}", number, grown) : fmt::format("{:02}", number);
}

}  // namespace zel::EnemyDef
