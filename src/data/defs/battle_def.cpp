/*
 * Answers questions of the battle from tables and switches: how a panel is drawn and named, which
 * colour or icon goes with a type or status, how types change damage, and what the numbers of a
 * stage stand for. The look of a panel comes from its row in kLooks, found through LookOf, unless
 * the shell it carries decides first. The factors of damage rest on the circle in
 * GetDisadvantageType, asked through CheckAdvantageType in both directions. Nothing is kept
 * between calls, but atlases and most rates are read from Params, which has to be filled before.
 */
#include "data/defs/battle_def.h"

#include <cmath>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/atlas.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_id.h"

namespace zel {

// The type is the index, so the names must keep the order of the enum from ATTACK to SPECIAL. The
// range is tested first, which is why NONE gives an empty name instead of a read beside the table.
std::string AgentDef::GetAgentTypeName(AGENT_TYPE type) {
    static constexpr const char* kNames[] = {"攻撃", "防御", "テクニカル", "特殊"};
    return type >= AGENT_TYPE::ATTACK && type <= AGENT_TYPE::SPECIAL ? kNames[static_cast<int>(type)] : "";
}

namespace BattleDef {

namespace {

using EFFECT = BTL_ICON_EFFECT;
using GUN = BTL_ICON_GUN_TYPE;

// Tells GetIconSpriteName where the part of a Look goes in relation to the name of the kind.
enum class Name {
    Plain,   // "gun_icon"
    Before,  // "half_gun_icon"
    After,   // "gun_icon_gold_"
    Alone,   // "katana_icon", whatever the kind
};
// The variants of an effect, and whether each moves.
enum class Variants { One, AB, ABCD };

// One row for each effect. The defaults are a panel that moves and has one variant, so rows spell
// out only what differs. Rows with variants leave the closing "_" off their part, because
// GetIconSpriteName still has to add the letter, and the "_" comes after that.
struct Look {
    EFFECT effect;
    ICON_ATLAS atlas;
    Name name;
    const char* part;
    bool moves = true;
    Variants variants = Variants::One;
};

// A name for false in the column of moves; a row that says nothing there moves.
constexpr bool Still = false;
using enum ICON_ATLAS;
using enum Name;
using enum Variants;

// In the order of the effects.
constexpr Look kLooks[] = {
    {EFFECT::NORMAL, UI_BATTLE_01, Plain, "", Still},
    {EFFECT::GOLD, UI_BATTLE_11, After, "_gold_"},
    {EFFECT::HALF, UI_BATTLE_07, Before, "half_", Still},
    {EFFECT::BLUE, UI_BATTLE_07, Before, "blue_", Still},
    {EFFECT::USELESS, UI_BATTLE_07, Before, "useless_", Still},
    {EFFECT::ORIGINAL_VERVENA, UI_BATTLE_11, After, "_verbena", Still},
    {EFFECT::ORIGINAL_LOBELIA, UI_BATTLE_11, After, "_lobelia", Still},
    {EFFECT::SWORD, UI_BATTLE_11, Alone, "katana_icon", Still},
    {EFFECT::HIGH, UI_BATTLE_11, Before, "high_", Still},
    {EFFECT::ORIGINAL_HACCA, UI_BATTLE_11, After, "_hacca", Still},
    {EFFECT::ORIGINAL_XMAS, UI_BATTLE_15, After, "_xmas_"},
    {EFFECT::ORIGINAL_CROCUS, UI_BATTLE_15, After, "_crocus_"},
    {EFFECT::XMAS, UI_BATTLE_15, Before, "xmas_"},
    {EFFECT::ORIGINAL_TORASHICHI, UI_BATTLE_15, After, "_torashichi_"},
    {EFFECT::CHOCO, UI_BATTLE_15, After, "_choco", Still, ABCD},
    {EFFECT::WHITE_DAY, UI_BATTLE_15, After, "_yusaku_"},
    {EFFECT::ORIGINAL_SENNA, UI_BATTLE_15, After, "_senna_"},
    {EFFECT::ORIGINAL_ANNETTE, UI_BATTLE_16, After, "_annette_"},
    {EFFECT::KORAN_REPAIR, UI_BATTLE_16, After, "_koran_repair", Still, ABCD},
    {EFFECT::ORIGINAL_IBERIS, UI_BATTLE_16, After, "_iberis_"},
    {EFFECT::ORIGINAL_SEFIANA, UI_BATTLE_16, After, "_sefiana_"},
    {EFFECT::ORIGINAL_YASHA, UI_BATTLE_16, After, "_yasha_"},
    {EFFECT::ORIGINAL_RUSCUS, UI_BATTLE_17, After, "_hydration_"},
    {EFFECT::ORIGINAL_CARNOSA, UI_BATTLE_17, After, "_carnosa_"},
    {EFFECT::KALE_HEART, UI_BATTLE_17, After, "_kale_heart", true, AB},
    {EFFECT::ORIGINAL_LILY, UI_BATTLE_17, After, "_lily_"},
    {EFFECT::HALLOWEEN_ENERGY, UI_BATTLE_17, After, "_liliy", Still},
    {EFFECT::HALLOWEEN_REPAIR, UI_BATTLE_17, After, "_liliy", Still},
    {EFFECT::HALLOWEEN_HEART, UI_BATTLE_17, After, "_liliy", Still},
    {EFFECT::MARGUERITE_REPAIR, UI_BATTLE_18, After, "_marguerite_repair", true, AB},
    {EFFECT::ORIGINAL_AYAME, UI_BATTLE_18, After, "_ayame_"},
    {EFFECT::ORIGINAL_MARUMERO, UI_BATTLE_18, After, "_marumero_"},
    {EFFECT::ORIGINAL_MINT, UI_BATTLE_18, After, "_mint", true, AB},
    {EFFECT::ORIGINAL_SCILLA, UI_BATTLE_18, After, "_scilla_"},
    {EFFECT::FUTEN, UI_BATTLE_19, After, "_futen_"},
    {EFFECT::FRAG_GRANADE, UI_BATTLE_19, After, "_frag_granade_"},
    {EFFECT::SHOCK_GRANADE, UI_BATTLE_19, After, "_shock_granade_"},
    {EFFECT::ORIGINAL_DAISY_GUN, UI_BATTLE_19, After, "_daisy_"},
    {EFFECT::ORIGINAL_DAISY_HEART, UI_BATTLE_19, After, "_daisy_choco_"},
    {EFFECT::GRENADE, UI_BATTLE_19, After, "_grenade_"},
    {EFFECT::REVERSE, UI_BATTLE_19, Before, "reverse_", Still},
    {EFFECT::ORIGINAL_HINATA_GUN, UI_BATTLE_21, After, "_hinata_"},
    {EFFECT::ORIGINAL_VERVENA_SPEAR, UI_BATTLE_21, After, "_scillaspear_"},
    {EFFECT::ORIGINAL_RINDO, UI_BATTLE_21, After, "_rindo_"},
    {EFFECT::ORIGINAL_KURUMI, UI_BATTLE_21, After, "_kurumi_"},
    {EFFECT::MADCORN_HEART, UI_BATTLE_21, Alone, "madcorn_heart", true, AB},
    {EFFECT::ORIGINAL_CELERY, UI_BATTLE_21, After, "_celery_"},
    {EFFECT::ORIGINAL_CROCUS_2, UI_BATTLE_21, After, "_crocus_2_"},
    {EFFECT::ORIGINAL_SAZANKA, UI_BATTLE_23, After, "_sazanka_"},
    {EFFECT::ORIGINAL_REN, UI_BATTLE_23, After, "_ren_"},
    {EFFECT::DIMITRI_ENERGY, UI_BATTLE_23, Alone, "dimitri_energy", true, AB},
    {EFFECT::TAIRAI, UI_BATTLE_23, After, "_tairai_"},
    {EFFECT::ORIGINAL_SOREL, UI_BATTLE_23, After, "_sorel_"},
    {EFFECT::ORIGINAL_VIOLA, UI_BATTLE_24, After, "_viola_"},
    {EFFECT::ORIGINAL_ZUO, UI_BATTLE_24, After, "_zuo_"},
    {EFFECT::ORIGINAL_STATICE, UI_BATTLE_24, After, "_statice_"},
    {EFFECT::PEAT, UI_BATTLE_24, Before, "peat_", Still},
    {EFFECT::ORIGINAL_HEATHER, UI_BATTLE_24, After, "_heather_"},
    {EFFECT::ORIGINAL_COLEUS, UI_BATTLE_24, After, "_coleus_"},
    {EFFECT::PUSHUCKET_HEART, UI_BATTLE_24, After, "_pushucket_"},
    {EFFECT::ORIGINAL_BORONIA, UI_BATTLE_25, After, "_boronia_"},
    {EFFECT::ORIGINAL_KERBALA, UI_BATTLE_25, After, "_kerbala_"},
    {EFFECT::ORIGINAL_SENNA2, UI_BATTLE_25, After, "_senna2_"},
    {EFFECT::ORIGINAL_SNOW, UI_BATTLE_25, After, "_snow_"},
    {EFFECT::SPECIAL_BOMB, UI_BATTLE_26, Alone, "special_bomb_"},
    {EFFECT::ORIGINAL_AMARYLLIS, UI_BATTLE_26, After, "_amaryllis_"},
    {EFFECT::ORIGINAL_KURUMI_2, UI_BATTLE_26, After, "_kurumi2_"},
    {EFFECT::ORIGINAL_SCILLA_2, UI_BATTLE_26, After, "_scilla_2_"},
    {EFFECT::PLUM_HEART, UI_BATTLE_28, After, "_plum_"},
    {EFFECT::ORIGINAL_STOCK, UI_BATTLE_28, After, "_stock_sword_"},
    {EFFECT::STOCK_HEART, UI_BATTLE_28, After, "_stock_heart_"},
    {EFFECT::ATPOISON, UI_BATTLE_28, Before, "atpoison_", Still},
    {EFFECT::KALMIA_REPAIR, UI_BATTLE_28, After, "_kalmia_"},
    {EFFECT::HAPPY_CONY_HEART, UI_BATTLE_29, Alone, "happy_cony_heart_"},
    {EFFECT::LILY_ENERGY, UI_BATTLE_31, Alone, "lily_energy_"},
    {EFFECT::TROPICAL, UI_BATTLE_31, After, "_tropical_"},
    {EFFECT::CHOCO_BLASTER, UI_BATTLE_33, After, "_choco_blaster_"},
    {EFFECT::CAMP_DUFFBULK, UI_BATTLE_33, After, "_camp_duffbulk_"},
    {EFFECT::KERBALA_ENERGY, UI_BATTLE_33, After, "_kerbala_energy_"},
    {EFFECT::LILY_HEART, UI_BATTLE_34, After, "_lily_heart_"},
    {EFFECT::CHEERLYBELL_BOMB, UI_BATTLE_36, Alone, "cheerlybell_bomb_"},
};
// LookOf uses the effect as index, so a new effect without a row must stop the build here.
static_assert(std::size(kLooks) == static_cast<std::size_t>(EFFECT::MAX_NUM));
// The count alone would not notice two rows that changed places, and each of those panels would
// then wear the other's look. This compares every row with its place.
static_assert([] {
    for (std::size_t i = 0; i < std::size(kLooks); ++i)
        if (kLooks[i].effect != static_cast<EFFECT>(i)) return false;
    return true;
}());

// A negative effect turns into a huge number by the cast, so one test covers both ends. Whatever
// lies outside gets the first row, the plain panel.
const Look& LookOf(EFFECT effect) {
    const auto place = static_cast<std::size_t>(effect);
    return kLooks[place < std::size(kLooks) ? place : 0];
}

// The list comes from the parameters and may be shorter than the enum; an atlas past its end gives
// an empty name.
AssetName KindAtlas(ICON_ATLAS atlas) {
    const List<AssetName>& atlases = Params::UICmn()->KindIconAtlas;
    return static_cast<int>(atlas) < atlases.Count() ? atlases[static_cast<std::size_t>(atlas)] : AssetName();
}

// Names by kind, from ATTACK to HERB; nothing for the others.
std::string ByKind(BTL_ICON_KIND kind, const std::array<const char*, 4>& names) {
    // The kind is the index, so the four names must be given in the order of the enum, from ATTACK
    // to HERB.
    return kind >= BTL_ICON_KIND::ATTACK && kind <= BTL_ICON_KIND::HERB ? names[static_cast<std::size_t>(kind)] : "";
}

// The agent types that a shell feeds: 1 is ATTACK …
constexpr const char* kShellTypes[] = {"",   "1",   "2",   "3",   "4",   "12",   "13",   "14",   "23",  "24",
                                       "34", "123", "124", "134", "234", "1234", "1234", "1234", "1234"};
// The gun type is the place in kShellTypes: 5 gives "12", 11 gives "123". A new gun type needs its
// entry at the same place; past the end the text is empty, which means that the shell feeds
// nobody.
const char* ShellTypes(GUN type) {
    const auto place = static_cast<std::size_t>(type);
    return place < std::size(kShellTypes) ? kShellTypes[place] : "";
}

}  // namespace

// ---- Panels ---------------------------------------------------------------------------------------------------------

AssetName GetIconAtlas(BTL_ICON_KIND, BTL_ICON_EFFECT effect, BTL_ICON_GUN_TYPE gun_type) {
    // The kind has no say in the atlas. Without a shell the effect decides; with one, the gun type
    // does. The two bombs stay with the atlas of their row, as they have shell sprites of their
    // own, such as "shell_special_bomb_".
    if (gun_type == GUN::NORMAL || effect == EFFECT::CHEERLYBELL_BOMB || effect == EFFECT::SPECIAL_BOMB)
        return KindAtlas(LookOf(effect).atlas);
    return KindAtlas(gun_type == GUN::CAMP_DUFFBULK ? UI_BATTLE_33
                     : gun_type == GUN::TROPICAL    ? UI_BATTLE_31
                                                    : UI_BATTLE_11);
}

std::string GetIconSpriteName(BTL_ICON_KIND kind, BTL_ICON_EFFECT effect, BTL_ICON_EFFECT_SUB_TYPE sub_effect,
                              BTL_ICON_GUN_TYPE gun_type) {
    const Look& look = LookOf(effect);
    // The shell comes first: any gun type but NORMAL returns from this switch, and kind and
    // variant no longer matter. Only the default case still looks at the effect, for the two
    // bombs.
    switch (gun_type) {
        case GUN::NORMAL:
            break;
        case GUN::COMBO:
            return "bullet_gold_icon";
        case GUN::TROPICAL:
            return "bullet_tropical_icon";
        case GUN::CAMP_DUFFBULK:
            return "bullet_camp_duffbulk_icon";
        default:
            return effect == EFFECT::CHEERLYBELL_BOMB || effect == EFFECT::SPECIAL_BOMB
                       ? std::string("shell_") + look.part
                       : "bullet_icon";
    }
    const std::string base = ByKind(kind, {"gun_icon", "diamond_icon", "clover_icon", "heart_icon"});
    // Puts kind and part together: GOLD on ATTACK gives "gun_icon" + "_gold_", HALF gives "half_"
    // + "gun_icon". For a kind outside the four the base is empty and only the part is left.
    std::string name = look.name == Alone ? look.part : look.name == Before ? look.part + base : base + look.part;
    const int variant = static_cast<int>(sub_effect);
    // Variants count from 1. Zero, or a number beyond what the effect has, gives the name without
    // a letter.
    if (look.variants == One || variant < 1 || variant > (look.variants == AB ? 2 : 4)) return name;
    // 1 becomes "_a", 2 "_b" and so on. With AB each variant gets a closing "_", with ABCD only
    // the fourth: KALE_HEART on HERB with variant 2 is "heart_icon_kale_heart_b_", CHOCO on ATTACK
    // is "gun_icon_choco_b" with 2 but "gun_icon_choco_d_" with 4.
    name += {'_', static_cast<char>('a' + variant - 1)};
    return look.variants == AB || variant == 4 ? name + '_' : name;
}

bool IsIconAnimation(BTL_ICON_EFFECT effect, BTL_ICON_EFFECT_SUB_TYPE sub_effect) {
    const Look& look = LookOf(effect);
    // Effects with four variants are marked Still in the table, yet their last one moves. TYPE_D
    // must therefore be the 4 that gets the closing "_" in GetIconSpriteName.
    return look.moves || (look.variants == ABCD && sub_effect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_D);
}

std::string GetIconName(BTL_ICON_KIND kind, BTL_ICON_EFFECT effect, BTL_ICON_GUN_TYPE gun_type) {
    // As with the sprite, a shell hides effect and kind: all shells share one name. After that an
    // effect with a name of its own wins, and every other effect is called by its kind.
    if (gun_type != GUN::NORMAL) return "シェルパネル";
    switch (effect) {
        case EFFECT::GOLD:
            return "ゴールドパネル";
        case EFFECT::HALF:
            return "ハーフパネル";
        case EFFECT::BLUE:
            return "ブルーパネル";
        case EFFECT::USELESS:
            return "無効パネル";
        case EFFECT::HIGH:
            return "ハイパネル";
        case EFFECT::XMAS:
            return "クリスマスパネル";
        case EFFECT::REVERSE:
            return "リヴァースパネル";
        case EFFECT::PEAT:
            return "泥炭パネル";
        case EFFECT::ATPOISON:
            return "帯毒パネル";
        default:
            return ByKind(kind, {"銃パネル", "エナジーパネル", "リペアパネル", "ハートパネル"});
    }
}

std::string GetGunTypeIconSpriteName(BTL_ICON_GUN_TYPE gun_type) {
    // Gun types that feed the same agents share an icon, since only the digits go into the name.
    // No digits, no icon.
    const std::string types = ShellTypes(gun_type);
    return types.empty() ? "" : "bulletType_" + types;
}
std::string GetGunTypeIconBgSpriteName(BTL_ICON_GUN_TYPE gun_type) {
    if (gun_type == GUN::NORMAL) return "";
    const bool gold = gun_type == GUN::COMBO || gun_type == GUN::TROPICAL || gun_type == GUN::CAMP_DUFFBULK;
    return gold ? "bullet_gold_back_light" : "bullet_back_light";
}

AssetName GetStatusIconAtlas(BTL_ICON_STATUS status) {
    const List<UIIconStatusParam>& table = Params::UICmn()->IconStatusParamTbl;
    const auto place = static_cast<std::size_t>(status);
    // The size is tested before the table is read, and the cast sends negative values past the end
    // too. NORMAL and statuses without an entry share UI_BATTLE_06.
    return KindAtlas(status == BTL_ICON_STATUS::NORMAL || place >= table.size() ? UI_BATTLE_06
                                                                                : table[place]._icon_atlas);
}

std::string GetDropChestSpriteName(int rank) {
    static constexpr const char* kChests[] = {"n", "r", "sr", "ssr"};
    // Ranks 1 to 3 are "r", "sr" and "ssr". Any other rank, be it 0 or 4, falls back to "n".
    return std::string("box_icon_") + kChests[rank >= 1 && rank <= 3 ? rank : 0];
}

// Goes from one enum to the other by the text of the name; the cases list conditions whose icon is
// called otherwise or that are set to POISON outright. The compiler does not watch over this:
// rename a condition in one enum alone and its icon silently becomes POISON.
BTL_PL_STATUS_ICON GetPlStatusToIcon(BTL_PL_STATUS status) {
    // Both lists call most conditions alike.
    switch (status) {
        case BTL_PL_STATUS::ELECTRIC:
            return BTL_PL_STATUS_ICON::PARALYZE;
        case BTL_PL_STATUS::DULL:
            return BTL_PL_STATUS_ICON::ATK_DOWN;
        case BTL_PL_STATUS::BOMB_ADHERE:
            return BTL_PL_STATUS_ICON::BOMB;
        case BTL_PL_STATUS::NORMAL:
        case BTL_PL_STATUS::SILENT:
            return BTL_PL_STATUS_ICON::POISON;
        default:
            return EnumFrom<BTL_PL_STATUS_ICON>(EnumText(status)).value_or(BTL_PL_STATUS_ICON::POISON);
    }
}

// Adds the type to RED, so the colours after RED must stay in the order of the types: RED, YELLOW,
// BLUE, PURPLE for ATTACK, DEFENSE, TECHNICAL, SPECIAL. A colour put in between would shift those
// behind it.
BTL_NUM_COLOR AgentTypeToNumColor(AGENT_TYPE type) {
    return type >= AGENT_TYPE::ATTACK && type <= AGENT_TYPE::SPECIAL
               ? static_cast<BTL_NUM_COLOR>(static_cast<int>(type) + static_cast<int>(BTL_NUM_COLOR::RED))
               : BTL_NUM_COLOR::WHITE;
}
BTL_NUM_COLOR GetAttrColor(SP_ATTR attr) {
    using enum BTL_NUM_COLOR;
    // The attribute is the index; anything outside the table is WHITE.
    static constexpr BTL_NUM_COLOR kColors[] = {WHITE, RED, BLUE, GREEN, YELLOW, WHITE_YELLOW, PURPLE};
    const auto place = static_cast<std::size_t>(attr);
    return place < std::size(kColors) ? kColors[place] : WHITE;
}

// ---- Types ----------------------------------------------------------------------------------------------------------

AGENT_TYPE GetDisadvantageType(AGENT_TYPE to_type) {
    // ATTACK beats TECHNICAL, TECHNICAL beats DEFENSE, DEFENSE beats ATTACK. SPECIAL stands
    // outside this circle and is paired with itself, which the functions that compute rates have
    // to reckon with.
    switch (to_type) {
        case AGENT_TYPE::ATTACK:
            return AGENT_TYPE::TECHNICAL;
        case AGENT_TYPE::DEFENSE:
            return AGENT_TYPE::ATTACK;
        case AGENT_TYPE::TECHNICAL:
            return AGENT_TYPE::DEFENSE;
        case AGENT_TYPE::SPECIAL:
            return AGENT_TYPE::SPECIAL;
        default:
            return AGENT_TYPE::NONE;
    }
}
AGENT_TYPE GetAdvantageType(AGENT_TYPE to_type) {
    // In a circle of three, two steps forward are one step back: from ATTACK over TECHNICAL to
    // DEFENSE, which beats ATTACK. SPECIAL and NONE come back unchanged.
    return GetDisadvantageType(GetDisadvantageType(to_type));  // a circle of three
}
bool CheckAdvantageType(AGENT_TYPE from_type, AGENT_TYPE to_type) {
    // Without the first test NONE would have the better of NONE, since GetDisadvantageType maps it
    // to itself. SPECIAL against SPECIAL is true, whichever way round it is asked.
    return to_type != AGENT_TYPE::NONE && GetDisadvantageType(from_type) == to_type;
}

SP_ATTR GetDisAdvSpAttr(BIG_BOSS_TYPE big_boss_type) {
    using enum SP_ATTR;
    static constexpr SP_ATTR kAttributes[] = {SP_ATTR::NONE, ATTR_3, ATTR_1, ATTR_4, ATTR_2, ATTR_6, ATTR_5};
    // The type of the boss is the place in the table; a type past its end has no such attribute.
    const auto place = static_cast<std::size_t>(big_boss_type);
    return place < std::size(kAttributes) ? kAttributes[place] : SP_ATTR::NONE;
}

float GetWeakDmgRate(AGENT_TYPE from_type, AGENT_TYPE to_type) {
    const BattleCmnParam& battle = *Params::Battle();
    if (from_type == AGENT_TYPE::NONE || to_type == AGENT_TYPE::NONE) return 1;
    // SPECIAL must be dealt with before the circle is asked: against its own type
    // CheckAdvantageType says yes, and the normal rate would be taken. A SPECIAL agent has a rate
    // against every type, while another type against a SPECIAL enemy falls through to 1.
    if (from_type == AGENT_TYPE::SPECIAL)
        return 1 +
               (to_type == AGENT_TYPE::SPECIAL ? battle.TypeSpecialWeakDmgMulRate : battle.TypeSpecialStrongDmgMulRate);
    if (CheckAdvantageType(from_type, to_type)) return 1 + battle.TypeNormalWeakDmgMulRate;
    // The same question with the sides changed: the enemy has the better of the agent. With a rate
    // of 0.25, ATTACK on DEFENSE does 0.75 of the damage.
    if (CheckAdvantageType(to_type, from_type)) return 1 - battle.TypeNormalStrongDmgMulRate;
    return 1;
}
float GetEmAtkWeakRate(AGENT_TYPE from_type, AGENT_TYPE to_type, float add_advantage_dmgcut) {
    const float weak = Params::Battle()->EnemyWeakDmgMulRate;
    if (from_type == AGENT_TYPE::NONE || to_type == AGENT_TYPE::NONE) return 1;
    // A SPECIAL agent gains from its cut only against a SPECIAL enemy, and the common rate is not
    // used for it at all. This has to come before the circle, which would count that pair as an
    // advantage of the enemy.
    if (to_type == AGENT_TYPE::SPECIAL) return from_type == AGENT_TYPE::SPECIAL ? 1 - add_advantage_dmgcut : 1;
    if (CheckAdvantageType(from_type, to_type)) return 1 + weak;
    // Here the agent has the better of the enemy, and its own cut adds to the common rate: 0.2 and
    // 0.1 leave 0.7 of the damage.
    if (CheckAdvantageType(to_type, from_type)) return 1 - (weak + add_advantage_dmgcut);
    return 1;
}
float GetEmAtkMinorWeakRate(AGENT_TYPE from_type, AGENT_TYPE to_type, float add_advantage_dmgcut,
                            const MinorTypeRates& rates) {
    if (from_type == AGENT_TYPE::NONE || to_type == AGENT_TYPE::NONE) return 1;
    // The agent's advantage is asked first, and that settles SPECIAL against SPECIAL, where both
    // sides would have it: the strong rate and the cut apply. Pairs without an advantage, such as
    // ATTACK on ATTACK, do not stay at 1 as in GetEmAtkWeakRate but get the rate etc.
    if (CheckAdvantageType(to_type, from_type)) return 1 - (rates.strong + add_advantage_dmgcut);
    return 1 + (CheckAdvantageType(from_type, to_type) ? rates.weak : rates.etc);
}

float ApplyDoping(float num, BTL_ICON_DOPING doping_type, BTL_ICON_KIND kind) {
    const bool attack = kind == BTL_ICON_KIND::ATTACK;
    // Of a worth of 200, NORMAL doping leaves 70 on an ATTACK panel and 100 on the others. SHELL
    // leaves 20 on ATTACK and touches no other kind; further doping types take nothing off.
    if (doping_type == BTL_ICON_DOPING::NORMAL) return num * (attack ? 0.35f : 0.5f);
    return doping_type == BTL_ICON_DOPING::SHELL && attack ? num * 0.1f : num;
}
// Goes by the order of the enum: everything up to SLEEP_SHELL counts, so where a new doping type
// is put decides its answer.
bool IsResetDopingType(BTL_ICON_DOPING doping_type) { return doping_type <= BTL_ICON_DOPING::SLEEP_SHELL; }

void CalcDmgSeparate(int dmg, int sepalate, List<int>& dmg_list) {
    // Zero or fewer hits count as one, which also keeps the division below from dividing by zero.
    const int hits = std::max(sepalate, 1);
    // Rounded up, so the last hit takes what remains and the sum is exact: 10 in 3 hits is 4, 4
    // and 2. The hits are put behind what the list already holds.
    const int part = static_cast<int>(std::ceil(static_cast<float>(dmg) / static_cast<float>(hits)));
    dmg_list.insert(dmg_list.end(), static_cast<std::size_t>(hits - 1), part);
    dmg_list.push_back(dmg - part * (hits - 1));
}

bool CheckMatchGunType(BTL_ICON_GUN_TYPE g_type, AGENT_TYPE a_type) {
    const std::string_view types = ShellTypes(g_type);
    // A shell for all four matches at once, whatever the type is. Otherwise the type becomes its
    // digit, ATTACK "1" and TECHNICAL "3", so a shell "13" feeds these two and "24" neither.
    return types == "1234" || types.find(static_cast<char>('1' + static_cast<int>(a_type))) != types.npos;
}

// ---- Stages ---------------------------------------------------------------------------------------------------------

List<STAGE_SP_ENV> GetStageSpEnvList(int stage_sp_env) {
    // Marks which digits occur, so repeated ones count once and the result is in rising order:
    // 3113 gives 1 and 3, like 31. Only the last six digits are read, zeros are left out below,
    // and a number of 0 or less gives an empty list.
    std::array<bool, 10> digits{};
    for (int i = 0; i < 6 && stage_sp_env > 0; ++i, stage_sp_env /= 10)
        digits[static_cast<std::size_t>(stage_sp_env % 10)] = true;
    List<STAGE_SP_ENV> found;
    for (std::size_t i = 1; i < digits.size(); ++i)
        if (digits[i]) found.push_back(static_cast<STAGE_SP_ENV>(i));
    return found;
}

bool IsAbnormalTrap(BTL_MAP_STATUS status) {
    using enum BTL_MAP_STATUS;
    switch (status) {
        case SPEAR:
        case DUST:
        case DEATH_POINT:
        case BARBED_WIRE:
        case SPIKE_A:
        case SPIKE_B:
        case JUDGE_POINT:
        case PERMAFROST:
        case UPLIFT:
        case DEATH_POINT_2:
        case KYOGEKI:
        case SHINING_PRISM:
        case NEKOASHI:
        case ELECTRIC_FLOOR:
        case CRASH:
        case LANDMINE:
        case SHINING_DRY:
        case FOCUS:
        case SWAMP_ZONE:
        case LIFE_REAP:
        case FALL_SPEAR_A:
        case FALL_SPEAR_B:
        case ATELIER:
        case OUEN:
        case MIASMA:
        case TURNING:
        case CHARGE_2:
        case HYOGOKU:
            return true;
        default:
            // From HEIL_ZONE on every status counts, so one added behind it is a trap without
            // being listed. One added before it has to be named above.
            return status >= HEIL_ZONE;
    }
}

SKILL_ID GetTagExSkill() { return SKILL_ID::NIMBREL_BURST; }

}  // namespace BattleDef
}  // namespace zel
