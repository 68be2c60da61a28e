/*
 * Answers what an enemy id, family or rank stands for: which kinds it belongs to, what it is
 * called, which picture shows it and how strong it is at a level. Kinds come from fixed lists and
 * from the numeric order of ENEMY_ID; names and pictures come from the interface parameters, where
 * the row of a skin may take the place of the usual one. For strength, a caller first gets a set
 * of tables from GetEnemyRefferenceData and hands it to the status functions, while big bosses are
 * looked up by name in tables of their own. What was read stays in function-local statics; the
 * reference data and the big bosses' rows are read again once NewerAssetsVersion changes.
 */
#include "data/defs/enemy_def.h"

#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/enemies.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/newer_assets.h"
#include "engine/base/text.h"

namespace zel::EnemyDef {

namespace {

using enum ENEMY_ID;

constexpr bool Among(ENEMY_ID id, std::initializer_list<ENEMY_ID> ids) {
    for (const ENEMY_ID each : ids)
        if (each == id) return true;
    return false;
}
// Both ends count. The result rests on the numeric order of ENEMY_ID, so an id inserted between
// two others joins each range that spans them.
constexpr bool Between(ENEMY_ID id, ENEMY_ID first, ENEMY_ID last) { return first <= id && id <= last; }

// The classes of big bosses, as bits.
enum Class : unsigned {
    // Each class is a bit of its own because a boss can be in several at once.
    Old = 1,
    GuerrillaOld = 2,
    Hard = 4,
    Guerrilla = 8,
    ClassX = 16,
    Rapture = 32,
    Solo = 64,
    Neo = 128,
    Team = 256,
    FortressSolo = 512,
    FortressNeo = 1024,
    FortressRapture = 2048,
    Fortress = 4096
};
// The classes left out need no mention: a boss with GuerrillaOld also has Guerrilla, the solo, neo
// and team raptures also have Rapture, and those listed under Fortress are also Old, Hard or
// Guerrilla.
constexpr unsigned kBigBoss = Old | Hard | Guerrilla | ClassX | Rapture;

// A boss gets the bits of each row that lists it. PUMPKIN_B stands under Old and under both
// guerrilla classes, which makes 1 + 2 + 8 = 11; DCEASED is Hard and Fortress, 4 + 4096 = 4100.
constexpr struct {
    unsigned classes;
    std::initializer_list<ENEMY_ID> bosses;
} kClasses[] = {
    {Old,
     {KARASU,     GOLIATH,     JIZ,          BASILISK,      PLANT_TYPE_A, ELGOLATH,          HACCA,    ZU,
      NEST,       VIPER,       PLANT_TYPE_D, ELWIZARD,      COCKATRICE,   MARIANUE,          SERCHER,  TORTOISE,
      GHOST,      ELCOMMAND,   PUMPKIN,      PUMPKIN_B,     GUTTA,        GUTTA_B,           GRANNAGA, INTERCEPT_SYSTEM,
      ELPARDAS,   PLANT_TYPES, BALBARO,      FOOFOOUH,      BANDRAKE,     POCHIPACHI,        SAZANKA,  PLANT_TYPEEX,
      RAPTINSHE,  GINAJAK,     GIGACAIMAN,   SKYMOBILE,     ELMIRAD,      PLANT_TYPESPECIAL, TINY_JOE, PIPIN,
      MAMEZOKING, DONGURI,     GILGAMESH,    JACKSON,       TERRYARM,     ELBELLRIGHT,       EMILIAN,  PLANT_TYPEF,
      VALISTER,   LUCKHAWK,    LEVIATHAN,    DUFFBULK_FORT, GENIUS,       PECKERTUM,         CONYBAY,  PHOENIXX}},
    {GuerrillaOld | Guerrilla,
     {COCKATRICE_A,  MARIANUE_A,          SERCHER_A,   TORTOISE_A, GHOST_A,      ELCOMMAND_A,
      PUMPKIN_A,     PUMPKIN_B,           GUTTA_A,     GUTTA_B,    GRANNAGA_A,   INTERCEPT_SYSTEM_A,
      ELPARDAS_A,    PLANT_TYPES_A,       BALBARO_A,   FOOFOOUH_A, BANDRAKE_A,   POCHIPACHI_A,
      SAZANKA_A,     PLANT_TYPEEX_A,      RAPTINSHE_A, GINAJAK_A,  GIGACAIMAN_A, SKYMOBILE_A,
      ELMIRAD_A,     PLANT_TYPESPECIAL_A, TINY_JOE_A,  PIPIN_A,    JACKSON_A,    TERRYARM_A,
      ELBELLRIGHT_A, PLANT_TYPEF_A,       VALISTER_A,  LUCKHAWK_A, LEVIATHAN_A,  DUFFBULK_FORT_A,
      GENIUS_A,      PECKERTUM_A,         CONYBAY_A,   PHOENIXX_A}},
    {Hard, {STINKY,          BLUESCORPION, ONEIROS,     DCEASED,  TITAS,     ROC,         BEHEMOTH,
            GRIM_REAPER,     SERGEY,       HEIMDALL,    FURIOUS,  ALBORATOR, NIGHTRAPTOR, MARIRIEL,
            MORUTA_VIRIDISU, ELGO_AGNIS,   CHEERLYBELL, ARGYROSS, GRAVITON,  VENOMIDUS}},
    {Guerrilla, {STINKY_A,          BLUESCORPION_A, ONEIROS_A,     DCEASED_A,  TITAS_A,     ROC_A,         BEHEMOTH_A,
                 GRIM_REAPER_A,     SERGEY_A,       HEIMDALL_A,    FURIOUS_A,  ALBORATOR_A, NIGHTRAPTOR_A, MARIRIEL_A,
                 MORUTA_VIRIDISU_A, ELGO_AGNIS_A,   CHEERLYBELL_A, ARGYROSS_A, GRAVITON_A,  VENOMIDUS_A}},
    {ClassX, {PIPIN_X, JACKSON_X, TERRYARM_X, ELBELLRIGHT_X}},
    {FortressSolo | FortressRapture, {RAPTURE_S_6, RAPTURE_S_10, RAPTURE_S_14, RAPTURE_S_18, RAPTURE_S_22}},
    {FortressNeo | FortressRapture, {RAPTURE_N_1, RAPTURE_N_5, RAPTURE_N_9, RAPTURE_N_13}},
    {Rapture | FortressRapture, {VALMIA_BREAKER, AEGIS, GODEMILIAN}},
    {Rapture | FortressRapture | Team, {VULTURE, ZELEUS, BARBAROS}},
    {Rapture | Solo, {LGLUTTONY}},
    {Fortress,
     {DUFFBULK_FORT, PHOENIXX, DCEASED, GRIM_REAPER, ALBORATOR, ELGO_AGNIS, VENOMIDUS, DUFFBULK_FORT_A, PHOENIXX_A,
      DCEASED_A, GRIM_REAPER_A, ALBORATOR_A, ELGO_AGNIS_A, VENOMIDUS_A}}};

// One shared bit is enough: a mask of several classes asks for any of them, not for all. Ids
// outside NONE to MAX_NUM are in no class, and that test comes first because it also guards the
// index.
bool Is(ENEMY_ID id, unsigned classes) {
    // Built on the first call and kept, so that later calls cost one lookup instead of a search
    // through the lists.
    static const std::vector<unsigned> known = [] {
        // One more than MAX_NUM, since the range test below lets MAX_NUM itself through.
        std::vector<unsigned> bits(static_cast<std::size_t>(MAX_NUM) + 1);
        for (const auto& [each, ids] : kClasses)
            for (const ENEMY_ID boss : ids) bits[static_cast<std::size_t>(boss)] |= each;
        // The numbered raptures are found by their names, so a new one needs no entry in kClasses
        // unless it belongs to the fortress. This has to run after the loop above, whose fortress
        // bits it reads.
        for (const EnumNames::Entry& entry : NamesOf(NONE).Entries()) {  // RAPTURE_7, RAPTURE_S_7 …
            if (!entry.name.starts_with("RAPTURE_")) continue;
            unsigned& boss = bits[static_cast<std::size_t>(entry.value)];
            // The character right after the eight of "RAPTURE_": '7' for RAPTURE_7, 'S' for
            // RAPTURE_S_7.
            const char group = entry.name[8];
            // The group N counts as a team too, in the fortress or not.
            boss |= Rapture | (group == 'T' || group == 'N' ? Team : 0u);
            // Those of the fortress keep FortressSolo or FortressNeo instead of the plain class.
            // RAPTURE_S_6 ends with 512 + 2048 + 32 = 2592 and is not Solo, while RAPTURE_S_7 gets
            // 32 + 64 = 96 and is.
            if (!(boss & FortressRapture)) boss |= group == 'S' ? Solo : group == 'N' ? Neo : 0u;
        }
        return bits;
    }();
    return id >= NONE && id <= MAX_NUM && (known[static_cast<std::size_t>(id)] & classes);
}

// The digits of a number that lists things, the lowest six of them.
std::array<bool, 10> DigitsOf(int number) {
    // Order and repeats are lost: 313 sets only 1 and 3. Zero and negative numbers set nothing,
    // and of 1234567 the leading 1 is not read.
    std::array<bool, 10> digits{};
    for (int i = 0; i < 6 && number > 0; ++i, number /= 10) digits[static_cast<std::size_t>(number % 10)] = true;
    return digits;
}

// A place outside the list gives a shared row of default values, so callers always have something
// to refer to and read empty names instead of failing.
template <class Row>
const Row& At(const List<Row>& rows, int place) {
    static const Row kNone{};
    return place >= 0 && place < rows.Count() ? rows[place] : kNone;
}
// Ranks count from 1 and the list from 0; a rank of value 0 becomes place -1 and so gets the empty
// row.
template <class Row>
const Row& AtRank(const List<Row>& rows, ENEMY_NML_RANK rank) {
    return At(rows, static_cast<int>(rank) - 1);
}
// The parameters have to be loaded before anything here is asked for a name or a picture: the
// pointer is followed without a test.
const UICmnParam& Ui() { return *Params::UICmn(); }

// Null means that the usual values hold, either because no skin is worn or because the skin has no
// row for this enemy. Callers fall back to the enemy's own page then.
const EmParamSkin_TblRow* SkinOf(ENEMY_ID em_id, ENEMY_SKIN skin) {
    return skin == ENEMY_SKIN::NORMAL ? nullptr
                                      : GetEnemySkinParam(skin, em_id, ENEMY_TYPE::NORMAL, ENEMY_NML_RANK::NORMAL);
}
// What a boss of events is described by, or the enemy's own page.
const UIEnemyParam& GenericOrOwn(ENEMY_ID em_id) {
    // The weaker and the stronger boss of a pair share one entry: G_BOSS_C and PROG_BOSS_C both
    // give place 2. A negative number means that the enemy is not in that list.
    const int generic = GetGenericBossId(em_id);
    return generic < 0 ? GetEnemyParam(em_id) : At(Ui().EmGenericBossParamTbl, generic);
}

// A place beyond the list gives an empty name, not an error.
AssetName IconAtlas(std::size_t place) {
    return place < Ui().EmIconAtlas.size() ? Ui().EmIconAtlas[place] : AssetName();
}
// "UIEnemyChristmas_01"; empty when the skin keeps the usual picture.
AssetName SkinAtlas(ENEMY_SKIN skin, const EmParamSkin_TblRow* row) {
    // A negative number in the row means that the skin changes the name or the values but not the
    // picture.
    if (!row || row->_atlas < 0) return {};
    std::string name = Lower(EnumText(skin));
    // Only the first letter becomes a capital again; this arithmetic holds for a lower-case ASCII
    // letter, which Lower leaves there for the names of skins.
    name[0] = static_cast<char>(name[0] - 'a' + 'A');
    return fmt::format("UIEnemy{}_{:02}", name, row->_atlas);
}

// The name that tables know a boss by, and whether it is its stronger self.
std::pair<std::string, bool> TableName(ENEMY_ID em_id) {
    // The later shapes of these enemies have no rows of their own, so they are looked up under the
    // id whose values they share: PROJACK_AFTER becomes PROJACK and then "JACK" with true.
    switch (em_id) {
        case JACK_AFTER:
            em_id = JACK;
            break;
        case PROJACK_AFTER:
            em_id = PROJACK;
            break;
        case PARASITE_SEED_A:
            em_id = WORMORIGIN_A;
            break;
        case PARASITE_SEED_B:
            em_id = WORMORIGIN_B;
            break;
        default:
            break;
    }
    const std::string name = EnumText(em_id);
    // Only the first three letters are looked at, so any id whose name begins with PRO is taken
    // for a stronger self and loses them.
    const bool pro = name.starts_with("PRO");
    return {pro ? name.substr(3) : name, pro};
}
// Case does not matter on either side. The table is read once and kept for the whole run, so the
// returned pointer stays good; null means no table or no row for this name.
const Spb_Boss_TypeRow* BossTypeRow(const std::string& name) {
    static const Ptr<const Spb_Boss_Type> table = LoadTable<Spb_Boss_Type>("Data/Enemy/Spb_Boss_type");
    if (table)
        for (const Spb_Boss_TypeRow& row : table->param)
            if (Lower(row._boss) == Lower(name)) return &row;
    return nullptr;
}

// Turns a row of any of the enemy tables into the one shape that battles work with, whatever the
// table's own row type. Nothing is returned when the list has no row for the level.
template <class Row>
std::optional<EnemyNormalTypeAdapter> Adapt(const List<Row>& rows, int lv, ENEMY_NML_RANK rank, AGENT_TYPE type,
                                            ENEMY_TYPE family) {
    const Row* row = RowOfLevel(rows, lv);
    if (!row) return std::nullopt;
    EnemyNormalTypeAdapter enemy;
    enemy.rank = rank;
    enemy.agent_type = type;
    enemy.enemy_type = family;
    // The level is the one written in the row, not the one that was asked for.
    enemy.lv = row->_lv;
    enemy.turn = row->_turn;
    enemy.attack = row->_attack;
    enemy.hp = row->_hp;
    enemy.gold = row->_gold;
    enemy.exp = row->_exp;
    enemy.score = row->_score;
    enemy.drop = row->_drop;
    enemy.drop_item = row->_drop_item;
    enemy.drop_rate = row->_drop_rate;
    // Not each table has these two columns. Where one is missing the line is not compiled for that
    // row type, and the field keeps its default.
    if constexpr (requires { row->_def; }) enemy.def = row->_def;
    if constexpr (requires { row->_countdown; }) enemy.countdown = row->_countdown;
    enemy.big_boss_type = GetHighEmBigBossType(family);
    return enemy;
}

// Tables may write "none" where they mean no key, so it counts like an empty one; only this
// spelling does.
bool IsKey(const std::string& status_key) { return !status_key.empty() && status_key != "none"; }

// One file with many sheets, each named after the boss or key whose rows it holds.
struct BigBossSheets : SheetTable<Big_Boss_ParamRow> {
    using Param = Big_Boss_ParamRow;
};
// Some have a file of their own; those that only visit share one.
const List<Big_Boss_ParamRow>& BigBossRows(ENEMY_ID em_id, const std::string& status_key) {
    // A status key takes the place of the enemy's name altogether. Lower case makes keys that
    // differ only in their capitals share one entry.
    std::string name = Lower(IsKey(status_key) ? status_key : EnumText(em_id));
    static std::map<std::string, List<Big_Boss_ParamRow>> read;
    static int version = NewerAssetsVersion();
    // exchange stores the new version and hands back the old one, so the rows are dropped once per
    // change. References given out before then dangle afterwards; within one version they stay
    // good, since adding to a map does not move its entries.
    if (std::exchange(version, NewerAssetsVersion()) != version) read.clear();
    // The entry is made before anything is read. A name that is found nowhere therefore stays
    // known as an empty list, and is searched for and logged only once per version.
    const auto [known, is_new] = read.try_emplace(name);
    if (!is_new) return known->second;
    std::string path = "Data/Enemy/BigBossParam/" + name;
    // The files begin with a capital: "stinky" is looked for as "Data/Enemy/BigBossParam/Stinky".
    // The cast to unsigned char is needed because toupper is undefined for negative values.
    char& first = path[path.rfind('/') + 1];
    first = static_cast<char>(std::toupper(static_cast<unsigned char>(first)));
    if (HasAsset(path + ".txt")) {
        known->second = LoadTable<Big_Boss_Param>(path)->param;
    } else {
        const Ptr<const BigBossSheets> visitors = KnownTable<BigBossSheets>("Data/Enemy/visitors");
        for (const auto& sheet : visitors->sheets)
            if (Lower(sheet.name) == name) known->second = sheet.list;
    }
    if (known->second.empty()) LogError("{} is neither in Enemy/BigBossParam nor among the visitors.", name);
    return known->second;
}

}  // namespace

// ---- Kinds ----------------------------------------------------------------------------------------------------------

bool IsNormal(ENEMY_ID em_id) { return Among(em_id, {NORMAL, GENERIC, NORMAL_MU}); }
// Defined by what it is not: an id that none of these lists names counts as a boss. A new enemy of
// another kind has to be added to one of them.
bool IsBoss(ENEMY_ID em_id) { return !IsNormal(em_id) && !Among(em_id, {MEDIC, MIMIC, MOON, RUNE}) && !IsTank(em_id); }
bool IsTank(ENEMY_ID em_id) {
    return Among(em_id, {TANK, GUARDER, L_SORCERER, F_SORCERER, WORMORIGIN_A, WORMORIGIN_B, GLANHART, LEBHART,
                         PARASITE_SEED_A, PARASITE_SEED_B});
}
// RUNE also has a place among the generic bosses; the comparison keeps it out, along with the ids
// below it.
bool IsEventEnemy(ENEMY_ID em_id) { return em_id == GENERIC || (GetGenericBossId(em_id) >= 0 && em_id > RUNE); }
// The place found here is also the index into EmGenericBossParamTbl, so the pairs have to stay in
// the order of that table. -1 means that the enemy has no generic entry.
int GetGenericBossId(ENEMY_ID em_id) {
    static constexpr ENEMY_ID kBosses[][2] = {{G_BOSS_A, PROG_BOSS_A},
                                              {G_BOSS_B, PROG_BOSS_B},
                                              {G_BOSS_C, PROG_BOSS_C},
                                              {G_BOSS_D, PROG_BOSS_D},
                                              {G_BOSS_E, PROG_BOSS_E},
                                              {G_BOSS_F, PROG_BOSS_F},
                                              {G_BOSS_G, PROG_BOSS_G},
                                              {G_BOSS_H, PROG_BOSS_H},
                                              {RUNE, RUNE},
                                              {MOON, MOON}};
    // The bound is the number of pairs above and has to change with them.
    for (int i = 0; i < 10; ++i)
        if (kBosses[i][0] == em_id || kBosses[i][1] == em_id) return i;
    return -1;
}
bool IsInfinityTowerBoss(ENEMY_ID em_id) {
    // Taking 82 off leads from a stronger boss to its plain one, so that one set of ranges judges
    // both. The distance between the two groups in ENEMY_ID must stay the same for this to hold.
    const ENEMY_ID plain = em_id < PROPERCY ? em_id : static_cast<ENEMY_ID>(static_cast<int>(em_id) - 82);
    return Between(plain, PERCY, ASURA) && !Among(plain, {REFLECTER, DEATH, RICHER, EXPERT}) &&
           !Between(plain, JACK, KING);
}
bool IsSpriteAnimation(ENEMY_ID em_id) { return !Among(em_id, {NORMAL, MEDIC, MOON, RUNE}); }
bool IsPricilla(ENEMY_ID em_id) { return Between(em_id, P_NOCTUR, P_VERDA); }
// TableName goes the opposite way, from the later shape back to the first, so a new pair belongs
// in both, and its first shape in IsHitTransform.
ENEMY_ID GetTransformAfter(ENEMY_ID em_id) {
    return em_id == JACK ? JACK_AFTER : em_id == PROJACK ? PROJACK_AFTER : NONE;
}
bool IsHitTransform(ENEMY_ID em_id) { return Among(em_id, {JACK, PROJACK}); }
// Only some of these change by the count of turns: GetCurrentForm knows ASURA, PROASURA, TANK,
// GUARDER, GLANHART and LEBHART, and gives form 1 for the rest. JACK and PROJACK are not here but
// in IsHitTransform.
bool IsTransform(ENEMY_ID em_id) {
    return Among(
        em_id,
        {SNATCH,   ASURA,   LAZY,     TANK,      INTERCEPT_SYSTEM,  INTERCEPT_SYSTEM_A,  GUARDER,        PROSNATCH,
         PROASURA, PROLAZY, ELMIRAD,  ELMIRAD_A, PLANT_TYPESPECIAL, PLANT_TYPESPECIAL_A, WORMORIGIN_A,   WORMORIGIN_B,
         GLANHART, LEBHART, P_NOCTUR, P_FLORAL,  P_VERDA,           PARASITE_SEED_A,     PARASITE_SEED_B});
}

// Forms and turns both count from 1; before the first turn each enemy is in form 1. active_turn
// matters to TANK and GLANHART alone.
int GetCurrentForm(ENEMY_ID id, int turn, int active_turn) {
    if (turn < 1) return 1;
    switch (id) {
        case ASURA:
        case PROASURA:
            // Adding 5 instead of taking 1 off gives the same remainder without going below zero.
            // Turns 1 and 2 give form 1, turns 3 and 4 form 2, turns 5 and 6 form 3, and turn 7
            // has (7 + 5) % 6 = 0, form 1 again.
            return (turn + 5) % 6 / 2 + 1;  // two turns each
        case GUARDER:
        case LEBHART:
            // Turns 1 and 2 are form 1, 3 and 4 form 2; turn 5 has remainder 0 and starts three
            // turns of form 1, up to turn 7, before 8 and 9 are form 2 again.
            return turn % 5 < 3 ? 1 : 2;
        case TANK:
        case GLANHART:
            // Changes once and stays so. With an active_turn of 3, turns 1 and 2 are form 1 and
            // turn 3 is the first of form 2; with 1 or less, form 2 holds from the start.
            return turn < active_turn ? 1 : 2;
        default:
            return 1;
    }
}

bool IsBigBoss(ENEMY_ID em_id) { return Is(em_id, kBigBoss); }
bool IsBigBossGuerrillaOld(ENEMY_ID em_id) { return Is(em_id, GuerrillaOld); }
bool IsBigBossGuerrilla(ENEMY_ID em_id) { return Is(em_id, Guerrilla); }
bool IsBigBossHardKind(ENEMY_ID em_id) { return Is(em_id, Hard); }
// True for the solo, neo and team raptures and for those of the fortress as well, so ask the
// narrower questions first where the difference matters.
bool IsBigBossAgentRapture(ENEMY_ID em_id) { return Is(em_id, Rapture); }
// False for the solo raptures of the fortress, such as RAPTURE_S_6; IsBigBossFortressSoloRapture
// knows those. The neo ones are split in the same way.
bool IsBigBossSoloRapture(ENEMY_ID em_id) { return Is(em_id, Solo); }
bool IsBigBossNeoRapture(ENEMY_ID em_id) { return Is(em_id, Neo); }
bool IsBigBossTeamRapture(ENEMY_ID em_id) { return Is(em_id, Team); }
bool IsBigBossFortressSoloRapture(ENEMY_ID em_id) { return Is(em_id, FortressSolo); }
bool IsBigBossFortressNeoRapture(ENEMY_ID em_id) { return Is(em_id, FortressNeo); }
bool IsBigBossFortressRapture(ENEMY_ID em_id) { return Is(em_id, FortressRapture); }
bool IsBigBossFortress(ENEMY_ID em_id) { return Is(em_id, Fortress); }

// An old boss becomes class X by reaching the level, which itself counts; the ids made for the
// class, such as PIPIN_X, belong to it at any level.
bool IsBigBossClassX(ENEMY_ID em_id, int lv) {
    return Is(em_id, Old) ? lv >= Params::Battle()->NormalExtreme_Lv : Is(em_id, ClassX);
}
bool IsBigBossHardClassX(ENEMY_ID em_id, int lv) { return Is(em_id, Hard) && lv >= Params::Battle()->NormalExtreme_Lv; }
// The guerrillas have two thresholds, and those that are also in GuerrillaOld are measured by the
// old one.
bool IsBigBossGuerrillaClassX(ENEMY_ID em_id, int lv) {
    const BattleCmnParam& battle = *Params::Battle();
    return Is(em_id, Guerrilla) &&
           lv >= (Is(em_id, GuerrillaOld) ? battle.GuerrillaExtreme_OldLv : battle.GuerrillaExtreme_Lv);
}
// The health rate has to be at or below the limit in every case; EMILIAN then needs no level, the
// others have to be class X.
bool IsConditionExtreamSpState(ENEMY_ID em_id, int lv, int hp_rate) {
    return Params::Battle()->ExtreamSpState_HpRate >= hp_rate &&
           (em_id == EMILIAN || IsBigBossClassX(em_id, lv) || IsBigBossGuerrillaClassX(em_id, lv));
}
// Health plays no part here. The comparison with ROC leaves out the ids before it, even when their
// level is high enough.
bool IsConditionExtreamSpState2(ENEMY_ID em_id, int lv) {
    return em_id >= ROC && (IsBigBossHardClassX(em_id, lv) || IsBigBossGuerrillaClassX(em_id, lv));
}
// A rapture's aura follows its health down through four steps, so the three limits have to fall
// from skill 1 to skill 3. With limits of 75, 50 and 25, a rate of 60 gives 521 and one of 10
// gives 523. A negative rate counts like full health; for other enemies the rate is not used.
EFFECT_NO GetGuerrilaAuraEffectId(ENEMY_ID em_id, int hp_rate) {
    if (!IsBigBossAgentRapture(em_id)) return Effect(IsBigBossGuerrilla(em_id) ? 340 : 935);
    const BattleCmnParam& battle = *Params::Battle();
    if (hp_rate < 0 || hp_rate >= battle.AgentRaptureSkill1_HpRate) return Effect(520);
    if (hp_rate >= battle.AgentRaptureSkill2_HpRate) return Effect(521);
    return Effect(hp_rate >= battle.AgentRaptureSkill3_HpRate ? 522 : 523);
}

BIG_BOSS_TYPE GetHighEmBigBossType(ENEMY_TYPE type) {
    switch (type) {
        case ENEMY_TYPE::NAGA:
            return BIG_BOSS_TYPE::REPTILES;
        case ENEMY_TYPE::CONTROL_SYSTEM:
        case ENEMY_TYPE::PROPELLER:
        case ENEMY_TYPE::GUARD_BIT:
            return BIG_BOSS_TYPE::MECHA;
        default:
            return BIG_BOSS_TYPE::NORMAL;
    }
}
std::string GetBigBossTypeName(BIG_BOSS_TYPE type) {
    // Indexed by the number of the type, so the order has to follow BIG_BOSS_TYPE; the range test
    // below keeps other values from reaching past the array.
    static constexpr const char* kNames[] = {"",         "人間種族",     "爬虫類種族", "鳥種族",
                                             "機械種族", "プラント種族", "ライト種族"};
    return type >= BIG_BOSS_TYPE::HUMAN && type <= BIG_BOSS_TYPE::GOD ? kNames[static_cast<int>(type)] : "";
}
// Each digit from 1 to 6 names one type, and the others are passed over. Both 13 and 31 give types
// 1 and 3, in rising order.
List<BIG_BOSS_TYPE> GetBigBossTypeList(int big_boss_type) {
    const std::array<bool, 10> digits = DigitsOf(big_boss_type);
    List<BIG_BOSS_TYPE> types;
    for (std::size_t i = 1; i <= 6; ++i)
        if (digits[i]) types.push_back(static_cast<BIG_BOSS_TYPE>(i));
    return types;
}

// ---- Names and pictures ---------------------------------------------------------------------------------------------

const UIEnemyParam& GetEnemyParam(ENEMY_ID em_id) { return At(Ui().EmParamTbl, static_cast<int>(em_id)); }

int GetNo(ENEMY_ID em_id) { return GetEnemyParam(em_id)._no; }
const std::string& GetIconSpriteName(ENEMY_ID em_id) { return GetEnemyParam(em_id)._icon_name; }
std::string GetName(ENEMY_ID em_id, ENEMY_SKIN skin) {
    // The bosses of events are named by their generic entry even when a skin is worn.
    const EmParamSkin_TblRow* row = GetGenericBossId(em_id) < 0 ? SkinOf(em_id, skin) : nullptr;
    return row ? row->_name : GenericOrOwn(em_id)._name;
}
// Rows of skins for common enemies are filed under the id NORMAL. Those of a family are looked up
// with rank NORMAL, whatever rank is passed in, since rank tells apart only enemies without a
// family. A skin without a row leaves the usual name.
std::string GetName(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin) {
    const bool high = em_type != ENEMY_TYPE::NORMAL;
    if (skin != ENEMY_SKIN::NORMAL)
        if (const auto* row = GetEnemySkinParam(skin, NORMAL, em_type, high ? ENEMY_NML_RANK::NORMAL : em_rank))
            return row->_name;
    return high ? At(Ui().EmHighTypeParamTbl, static_cast<int>(em_type))._name
                : AtRank(Ui().EmNormalRankParamTbl, em_rank)._name;
}
// NORMAL_MU is described by its rank, and a skin makes no difference to it; for the other ids the
// rank is not used.
std::string GetDesc(ENEMY_ID em_id, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin) {
    if (em_id == NORMAL_MU) return AtRank(Ui().EmNormalMuRankParamTbl, em_rank)._desc;
    const EmParamSkin_TblRow* row = SkinOf(em_id, skin);
    return row ? row->_desc : GetEnemyParam(em_id)._desc;
}
std::string GetDesc(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank) {
    return em_type != ENEMY_TYPE::NORMAL ? At(Ui().EmHighTypeParamTbl, static_cast<int>(em_type))._desc
                                         : AtRank(Ui().EmNormalRankParamTbl, em_rank)._desc;
}
ENEMY_ID GetGenericEnId(ENEMY_ID em_id) { return GenericOrOwn(em_id)._generic_en_id; }
BIG_BOSS_TYPE GetBigBossType(ENEMY_ID em_id, ENEMY_SKIN skin) {
    const EmParamSkin_TblRow* row = SkinOf(em_id, skin);
    return row ? static_cast<BIG_BOSS_TYPE>(row->_big_boss_type) : GenericOrOwn(em_id)._big_boss_type;
}
// With a skin this reads the same column as GetBigBossType, as a bare number; without one, the
// page has a separate column for it.
int GetBigBossTypeMulti(ENEMY_ID em_id, ENEMY_SKIN skin) {
    const EmParamSkin_TblRow* row = SkinOf(em_id, skin);
    return row ? row->_big_boss_type : GenericOrOwn(em_id)._big_boss_type_multi;
}
BIG_BOSS_TYPE GetGenericBigBossType(ENEMY_NML_RANK em_rank) {
    return AtRank(Ui().EmGenericParamTbl, em_rank)._big_boss_type;
}

// Id, family and rank must all match, with NORMAL for those that do not apply. The result points
// into the interface parameters and must not outlive them.
const EmParamSkin_TblRow* GetEnemySkinParam(ENEMY_SKIN skin, ENEMY_ID em_id, ENEMY_TYPE em_type,
                                            ENEMY_NML_RANK em_rank) {
    if (!Ui().EmParamSkinTbl) return nullptr;
    for (const Sheet<EmParamSkin_TblRow>& sheet : Ui().EmParamSkinTbl->sheets) {
        if (Lower(sheet.name) != Lower(EnumText(skin))) continue;
        for (const EmParamSkin_TblRow& row : sheet.list)
            if (row._em_id == static_cast<int>(em_id) && row._em_high_type == static_cast<int>(em_type) &&
                row._em_rank == static_cast<int>(em_rank))
                return &row;
        // The first sheet with the skin's name decides; a second one of that name would not be
        // searched.
        return nullptr;
    }
    return nullptr;
}

// The first test that fits wins, so the single cases have to stand before the ranges of ids at the
// end.
AssetName GetEnemyIconAtlas(ENEMY_ID em_id, ENEMY_SKIN skin) {
    if (em_id <= NONE || em_id >= MAX_NUM) return {};
    // Before the skin is looked at: raptures keep their picture whatever they wear.
    if (IsBigBossAgentRapture(em_id)) return IconAtlas(8);
    if (const AssetName atlas = SkinAtlas(skin, SkinOf(em_id, skin)); !atlas.empty()) return atlas;
    if (IsEventEnemy(em_id)) return IconAtlas(9);
    if (IsPricilla(em_id) || Among(em_id, {PARASITE_SEED_A, PARASITE_SEED_B})) return IconAtlas(19);
    if (Among(em_id, {NORMAL_MU, WORMORIGIN_A, WORMORIGIN_B, GLANHART, LEBHART}) ||
        (em_id >= DCEASED && Is(em_id, Hard | Guerrilla)))
        return IconAtlas(11);
    if (Among(em_id, {ATOM, LOVER, LAZY, PROATOM, PROLOVER, PROLAZY, PROGURDIAN})) return IconAtlas(6);
    if (em_id == MIMIC) return IconAtlas(5);
    // The "PRO" bosses stand in the same order as those that they are stronger than.
    const ENEMY_ID plain =
        Between(em_id, PROPERCY, PROLAZY) ? static_cast<ENEMY_ID>(static_cast<int>(em_id) - 82) : em_id;
    if (Between(plain, PERCY, DARKNESS) || Among(plain, {SILENT, FORTRESS})) return IconAtlas(3);
    if (Between(plain, LANCER, ASURA)) return IconAtlas(4);
    // From here on only upper ends are tested, so the limits have to rise: whatever is up to RUNE
    // is settled here and does not reach the next line.
    if (plain <= RUNE) return IconAtlas(1);
    if (plain <= PLANT_TYPES_A) return IconAtlas(6);
    return IconAtlas(plain <= SAZANKA_A ? 7 : 8);
}
// The skin goes first, and its empty answer leads on to the family's usual picture. A family that
// is not named here gets an empty name.
AssetName GetTypeEnemyIconAtlas(ENEMY_TYPE em_type, ENEMY_NML_RANK em_rank, ENEMY_SKIN skin) {
    if (skin != ENEMY_SKIN::NORMAL)
        if (const AssetName atlas = SkinAtlas(skin, GetEnemySkinParam(skin, NORMAL, em_type, em_rank)); !atlas.empty())
            return atlas;
    switch (em_type) {
        case ENEMY_TYPE::NORMAL:
        case ENEMY_TYPE::PROTECTER:
        case ENEMY_TYPE::RIM:
        case ENEMY_TYPE::DEM:
        case ENEMY_TYPE::SEM:
        case ENEMY_TYPE::RAT:
            return IconAtlas(1);
        case ENEMY_TYPE::NINJA:
        case ENEMY_TYPE::IMMUNITY:
            return IconAtlas(4);
        case ENEMY_TYPE::PLANT:
        case ENEMY_TYPE::NAGA:
        case ENEMY_TYPE::CONTROL_SYSTEM:
            return IconAtlas(6);
        case ENEMY_TYPE::SUPHIC:
        case ENEMY_TYPE::RAPHIC:
        case ENEMY_TYPE::DEPHIC:
            return IconAtlas(7);
        case ENEMY_TYPE::PROPELLER:
        case ENEMY_TYPE::GUARD_BIT:
        case ENEMY_TYPE::STOLEN:
            return IconAtlas(8);
        default:
            return {};
    }
}
AssetName GetEnemyColorlessIconAtlas() { return IconAtlas(1); }

// ---- Strength -------------------------------------------------------------------------------------------------------

Ptr<const SO_EnemyReferenceData> GetEnemyRefferenceData(BATTLE_MODE mode, const std::string& status_key) {
    const bool tag = mode == BATTLE_MODE::TAG || mode == BATTLE_MODE::TAG_NO_HELPER;
    // A key goes before the mode: without one, TAG reads "EnemyReferenceData_Tag", while with one
    // both modes read the key's set.
    const std::string name = IsKey(status_key) ? status_key : tag ? "Tag" : "Normal";
    // Reading takes longer than a frame, and each enemy who comes asks for the same.
    static std::string known;
    // Only the set asked for last is kept, so switching between two keys reads anew at each
    // switch.
    static Ptr<const SO_EnemyReferenceData> last;
    // The version is part of the compared text, so newer assets cause a new reading even when the
    // name stays the same.
    if (const std::string wanted = fmt::format("{} {}", name, NewerAssetsVersion());
        std::exchange(known, wanted) != wanted)
        last = SO_EnemyReferenceData::Load("Data/Enemy/EnemyReferenceData_" + name);
    return last;
}

std::optional<EnemyNormalTypeAdapter> GetNormalEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type,
                                                           ENEMY_NML_RANK rank, int lv) {
    const char* sheet = rank == ENEMY_NML_RANK::LOW    ? "Low"
                        : rank == ENEMY_NML_RANK::MID  ? "Middle"
                        : rank == ENEMY_NML_RANK::HIGH ? "High"
                                                       : "";
    // Takes any table type, so the five tables share one way of finding the sheet and the row.
    const auto from = [&](const auto& table) { return Adapt(table->Find(sheet), lv, rank, type, ENEMY_TYPE::NORMAL); };
    switch (type) {
        case AGENT_TYPE::ATTACK:
            return from(ref_data.NmlEmTbl_Attack);
        case AGENT_TYPE::DEFENSE:
            return from(ref_data.NmlEmTbl_Defense);
        case AGENT_TYPE::TECHNICAL:
            return from(ref_data.NmlEmTbl_Technical);
        case AGENT_TYPE::SPECIAL:
            return from(ref_data.NmlEmTbl_Special);
        case AGENT_TYPE::NONE:
            return from(ref_data.NmlEmTbl_NoType);
        default:
            return std::nullopt;
    }
}

// The family picks the table and the agent type picks the sheet in it. Whatever the family, the
// enemy that comes back has rank HIGH.
std::optional<EnemyNormalTypeAdapter> GetHighTypeEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type,
                                                             ENEMY_TYPE high_type, int lv) {
    // Sheets are called "Attack_Rim_tbl"; families that know no types have "None_Rat_tbl" alone.
    const auto from = [&](const auto& table, const char* family, bool types = true) {
        // Indexed by AGENT_TYPE, so the order has to follow it from ATTACK to NONE. The spelling
        // is that of the sheets: "Defence", not DEFENSE.
        static constexpr const char* kTypes[] = {"Attack", "Defence", "Technical", "Special", "None"};
        // A family without types also gives its enemy the type NONE: RAT asked for with ATTACK
        // reads "None_Rat_tbl" and comes back without a type.
        const AGENT_TYPE own = types ? type : AGENT_TYPE::NONE;
        std::string sheet;
        if (own >= AGENT_TYPE::ATTACK && own <= AGENT_TYPE::NONE)
            sheet = fmt::format("{}_{}_tbl", kTypes[static_cast<int>(own)], family);
        if (sheet == "Technical_Ninja_tbl") sheet = "Tecnical_Ninja_tbl";  // as the tables spell it
        return Adapt(table->Find(sheet), lv, ENEMY_NML_RANK::HIGH, own, high_type);
    };
    switch (high_type) {
        case ENEMY_TYPE::PROTECTER:
            return from(ref_data.Em_Protecter, "Protecter");
        case ENEMY_TYPE::NINJA:
            return from(ref_data.Em_Ninja, "Ninja");
        case ENEMY_TYPE::IMMUNITY:
            return from(ref_data.Em_Immunity, "Immunity");
        case ENEMY_TYPE::RIM:
            return from(ref_data.Em_Rim, "Rim");
        case ENEMY_TYPE::DEM:
            return from(ref_data.Em_Dem, "Dem");
        case ENEMY_TYPE::SEM:
            return from(ref_data.Em_Sem, "Sem");
        case ENEMY_TYPE::SUPHIC:
            return from(ref_data.Em_Suphic, "Suphic");
        case ENEMY_TYPE::RAPHIC:
            return from(ref_data.Em_Raphic, "Raphic");
        case ENEMY_TYPE::DEPHIC:
            return from(ref_data.Em_Dephic, "Dephic");
        case ENEMY_TYPE::RAT:
            return from(ref_data.Em_Rat, "Rat", false);
        case ENEMY_TYPE::PLANT:
            return from(ref_data.Em_Plant, "Plant", false);
        case ENEMY_TYPE::NAGA:
            return from(ref_data.Em_Naga, "Naga", false);
        case ENEMY_TYPE::CONTROL_SYSTEM:
            return from(ref_data.Em_ControlSystem, "ControlSystem", false);
        case ENEMY_TYPE::PROPELLER:
            return from(ref_data.Em_Propeller, "Propeller", false);
        case ENEMY_TYPE::GUARD_BIT:
            return from(ref_data.Em_GuardBit, "GuardBit", false);
        case ENEMY_TYPE::STOLEN:
            return from(ref_data.Em_Stolen, "Stolen", false);
        default: {
            // Families without a table borrow the values of a LOW common enemy of the same type
            // and level, then get their own family and rank HIGH. The big boss type that Adapt set
            // for a common enemy still fits, because the families with another one all have a case
            // above.
            std::optional<EnemyNormalTypeAdapter> enemy = GetNormalEnemyStatus(ref_data, type, ENEMY_NML_RANK::LOW, lv);
            if (!enemy) return enemy;
            enemy->enemy_type = high_type;
            enemy->rank = ENEMY_NML_RANK::HIGH;
            return enemy;
        }
    }
}

// The row belongs to ref_data, as do those of the mimic and the boss below: the caller has to hold
// on to the data while using it.
const Em_Medic_TblRow* GetMedicEnemyStatus(const SO_EnemyReferenceData& ref_data, int lv) {
    return RowOfLevel(ref_data.EmMedicTbl->param, lv);
}
const Em_Mimic_TblRow* GetMimicEnemyStatus(const SO_EnemyReferenceData& ref_data, AGENT_TYPE type, int lv) {
    static constexpr const char* kSheets[] = {"attack", "defence", "technical", "special"};
    // NONE is left out, as mimics have sheets for the four real types alone; this test also guards
    // the index.
    const bool known = type >= AGENT_TYPE::ATTACK && type <= AGENT_TYPE::SPECIAL;
    return RowOfLevel(ref_data.EmMimicTbl->Find(known ? kSheets[static_cast<int>(type)] : ""), lv);
}

// A boss may stand in any of three tables, and its stronger self in any of three others; they are
// searched in order. The first sheet with its name decides, even when it has no row for the level.
// Null means no such sheet or no such row.
const Spb_Param_TblRow* GetBossEnemyStatus(const SO_EnemyReferenceData& ref_data, ENEMY_ID em_id, int lv) {
    const auto [name, pro] = TableName(em_id);
    const std::array plain{&ref_data.SpbTbl_Param, &ref_data.SpbTbl_Param_2, &ref_data.SpbTbl_Param_3},
        stronger{&ref_data.SpbTbl_Param_Pro, &ref_data.SpbTbl_Param_Pro_2, &ref_data.SpbTbl_Param_Pro_3};
    for (const Ptr<const Spb_Param_Tbl>* table : pro ? stronger : plain)
        for (const Sheet<Spb_Param_TblRow>& sheet : (*table)->sheets)
            if (Lower(sheet.name) == Lower(name)) return RowOfLevel(sheet.list, lv);
    return nullptr;
}
AGENT_TYPE GetBossEnemyType(ENEMY_ID em_id, ENEMY_SKIN skin) {
    const std::string name = TableName(em_id).first;
    // Going through the name leads back to the plain boss, so PROJACK_AFTER takes the type from
    // JACK's row of the skin. A name that is no id has no skin row and falls through to the table
    // of types.
    const std::optional<ENEMY_ID> plain = EnumFrom<ENEMY_ID>(name);
    if (const EmParamSkin_TblRow* row = plain ? SkinOf(*plain, skin) : nullptr)
        return static_cast<AGENT_TYPE>(row->_agent_type);
    const Spb_Boss_TypeRow* row = BossTypeRow(name);
    return row ? static_cast<AGENT_TYPE>(row->_type) : AGENT_TYPE::NONE;
}
// The answer is a number from the table, not a yes or no; 1 is given for enemies that are no
// bosses and for bosses without a row.
int IsAtkAll(ENEMY_ID em_id) {
    const Spb_Boss_TypeRow* row = IsBoss(em_id) ? BossTypeRow(TableName(em_id).first) : nullptr;
    return row ? row->_atk_num : 1;
}

// Gives a copy, since the rows behind it are dropped when newer assets arrive.
std::optional<Big_Boss_ParamRow> GetBigBossEnemyParam(ENEMY_ID em_id, int lv, const std::string& status_key) {
    const Big_Boss_ParamRow* row = RowOfLevel(BigBossRows(em_id, status_key), lv);
    return row ? std::optional(*row) : std::nullopt;
}
// Gives the first row above 299 in the order of the table, which is the lowest only if levels rise
// from row to row: 250, 300, 350 give 300. 0 means that there is none.
int GetBigBossRaptureMinLevel(ENEMY_ID em_id, const std::string& status_key) {
    for (const Big_Boss_ParamRow& row : BigBossRows(em_id, status_key))
        if (row._lv > 299) return row._lv;
    return 0;
}

}  // namespace zel::EnemyDef
