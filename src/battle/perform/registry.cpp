/*
 * Finds the class for a performance by building its name from the text of the enum member and
 * asking the type registry for it. Rows are checked first, then the listed exceptions, then the
 * built name in several spellings, and the general show class is the last resort. As classes are
 * found by text, renaming one compiles without complaint but changes what is found.
 */
#include "battle/perform/registry.h"

#include "battle/perform/show.h"

#include <fmt/format.h>

namespace zel::BattlePerformActDef {
namespace {

constexpr std::pair<BTL_PFM_CLASS, const char*> kExceptions[] = {
#define ACT(value, name) {BTL_PFM_CLASS::value, #name},
#include "battle/perform/registry.inc"
};

// The first match is taken, so "SKILL_EX_" must stand before "SKILL_", which it also begins with.
constexpr std::pair<std::string_view, std::string_view> kHeads[] = {
    {"SKILL_EX_", "Skill_Ex_"}, {"SKILL_", "Skill_"}, {"BOSS_EXT1_", "BossExt1_"}, {"BIG_BOSS_SKILL_", "BigBoss_"}};

const TypeInfo* Find(std::string_view name) { return TypeInfo::ByName(fmt::format("BattlePerformAct_{}", name)); }

}  // namespace

std::string JoinWords(std::string_view member) {
    std::string joined;
    bool begins = true;
    for (const char letter : member) {
        if (letter != '_') joined += begins ? letter : static_cast<char>(std::tolower(letter));
        begins = letter == '_';
    }
    return joined;
}

const TypeInfo& PfmActorTbl(BTL_PFM_CLASS pfm_class) {
    if (ShowRow::Find(pfm_class)) return *Find("Show");
    for (const auto& [value, name] : kExceptions)
        if (value == pfm_class)
            if (const TypeInfo* type = Find(name)) return *type;

    const std::string member = EnumText(pfm_class);
    std::string_view words = member, head;
    for (const auto& [from, to] : kHeads)
        if (member.starts_with(from)) {
            head = to;
            words.remove_prefix(from.size());
            break;
        }
    const auto named = [&](std::string_view body, const std::string& tail = {}) {
        return Find(fmt::format("{}{}{}", head, JoinWords(body), tail));
    };
    const TypeInfo* type = named(words);
    // Only a single letter after the last underscore counts as a variant. GRAVITY_BOMB_B tries
    // GravityBombB, GravityBomb_B, GravityBombBeta and at last GravityBomb.
    if (const std::size_t cut = words.rfind('_'); !type && cut != words.npos && cut + 2 == words.size()) {
        const char variant = words.back();
        const std::string_view base = words.substr(0, cut);
        type = named(base, std::string("_") + variant);
        if (!type && variant == 'B') type = named(base, "Beta");
        if (!type && variant == 'Z') type = named(base, "Sigma");
        if (!type) type = named(base);
    }
    return type ? *type : *Find("Show");
}

}  // namespace zel::BattlePerformActDef
