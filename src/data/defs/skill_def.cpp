/*
 * Finds the texts of skills and tells which skills need a choice from the player first. A
 * description is picked by id and step, then FillNumbers replaces each formula in braces by a
 * number, whose names are looked up in the battle and skill parameters. The choices come from
 * fixed lists of ids. The text lookups dereference Params::UICmn(), so it has to be loaded before
 * them, whereas the number lookup copes with absent parameters.
 */
#include "data/defs/skill_def.h"

#include <cmath>

#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_id.h"
#include "engine/base/text.h"
#include "engine/record/codec.h"
#include "engine/record/formula.h"

namespace zel::SkillDef {

namespace {

using enum SKILL_ID;

// An id outside of the table yields an empty row that is shared by all such lookups, so callers
// get empty texts and need no check of their own.
template <class Row>
const Row& At(const List<Row>& rows, int place) {
    static const Row kNone{};
    return place >= 0 && place < rows.Count() ? rows[place] : kNone;
}
const UISkillParam& RowOf(SKILL_ID id) { return At(Params::UICmn()->SkillParamTbl, static_cast<int>(id)); }

// A parameter that stands for one number.
template <class Set>
Formula::Meaning NumberIn(const Ptr<const Set>& set, std::string_view name) {
    static const Set kNone;  // there is none before the first packs have come
    const TypeInfo& type = Set::StaticType();
    const auto found = type.keyIndex.find(name);
    // The empty meaning has index 0, by which ReadNumber sees that it has to try the next set.
    if (found == type.keyIndex.end()) return {};
    const TypeInfo::Key& key = type.keys[static_cast<std::size_t>(found->second)];
    // The member is reached through its byte offset in the record. Without a loaded set it is read
    // from kNone, so a formula still parses, with default values.
    const void* const at = reinterpret_cast<const std::byte*>(set ? set.get() : &kNone) + key.offset;
    // The address of the operations table tells the member's type, and the cast is only valid
    // after this test. Types other than int and float count as no number.
    if (key.ops == &OpsOf<int>()) return static_cast<double>(*static_cast<const int*>(at));
    if (key.ops == &OpsOf<float>()) return static_cast<double>(*static_cast<const float*>(at));
    return {};
}
// The sets are asked in a fixed order: Battle, Skill, Skill2. A name that is a number in two of
// them takes the value of the earlier one.
std::optional<Formula> ReadNumber(std::string_view formula, std::string& why) {
    const auto find = [](std::string_view name) {
        Formula::Meaning number = NumberIn(Params::Battle(), name);
        if (!number.index()) number = NumberIn(Params::Skill(), name);
        return number.index() ? number : NumberIn(Params::Skill2(), name);
    };
    return Formula::Parse(formula, find, why);
}

// A skill, its like for tag battles two numbers on, and right behind that what both let the player choose from.
struct Choice {
    SKILL_ID skill;
    int count;
};
// The ids have to keep this spacing. For an entry with id 100 and count 3, the skills are 100 and
// 102, and their choices are 103, 104 and 105.
constexpr Choice kChoices[] = {{BONBONBOON, 3},
                               {STAR_IN_THE_SKY, 3},
                               {HOSHITSUGUMU_GENZO, 3},
                               {YANG_SAI_A, 3},
                               {ALT_DRIVER_Z, 2},
                               {TATAKAINO_GOKUI_AKU, 3},
                               {BEACH_NATSU, 4},
                               {TENIWOSUBERUMONO_HADOU, 3},
                               {OMOITSUGUSHIRUBE_KAKUSEI, 3},
                               {KOKUINOTOUMOKU_GOUSHOU, 3},
                               {CHOCO_SUPRISE_SOUBO, 3},
                               {BLAZING_USURPER, 3},
                               {HAIKAI_GIBOU, 3},
                               {MEISANOKEI_KOEI, 3},
                               {SEPT_CREST, 4},
                               {SYLVANARIA_UTA, 3},
                               {KEY_INSTANCE, 3},
                               {EVOLVE, 3},
                               {TOZIOETE, 3},
                               {TENGENKAIHOU, 3},
                               {OMANJUU_DIRVE_KASHI, 4},
                               {ZODIAC_OBLIVION, 3},
                               {MEISEINOHANA_SHUEN, 3},
                               {SOMY_CAIRO_SOKAN, 3},
                               {KEIMEINONIGEKI_KEIKA, 3}};

}  // namespace

AssetName GetSkillAtlas(SKILL_ICON_ATLAS icon_atlas) {
    // Drops the first six characters of the enum name and puts "UICmn_" in their place. MAX_NUM
    // and above give an empty name.
    return icon_atlas < SKILL_ICON_ATLAS::MAX_NUM ? "UICmn_" + EnumText(icon_atlas).substr(6) : "";
}

std::string GetSkillName(SKILL_ID id) { return RowOf(id)._name; }
std::string GetDescription(SKILL_ID id, int step) {
    const UISkillParam& row = RowOf(id);
    // The step itself is the index, so step 1 reads the second entry of _desc_stepup. A step
    // beyond the list gives an empty text, not the basic description.
    return FillNumbers(step >= 1 && !row._desc_stepup.empty() ? At(row._desc_stepup, step) : row._desc);
}
std::string FillNumbers(std::string_view text) {
    std::string filled, why;
    while (!text.empty()) {
        // TakeUntil also shortens the text, which is what ends the loop.
        filled += TakeUntil(text, '{');
        if (text.empty()) break;
        const std::optional<Formula> number = ReadNumber(TakeUntil(text, '}'), why);
        // Rounding matters: 100 * (1 - 0.3) is a little below 70 when 0.3 comes from a float, and
        // cutting it would show 69. A formula that can't be read shows as "?" and the rest of the
        // text goes on.
        filled += number ? fmt::format("{}", std::lround(number->Compute({}))) : "?";
    }
    return filled;
}
// Uses the same lookup as FillNumbers, so it gives a reason for just those formulas that would
// show as "?".
std::string WhyNoNumber(std::string_view formula) {
    std::string why;
    return ReadNumber(formula, why) ? "" : why;
}
std::string GetNotPossibleDescription(SKILL_ID id, int step) {
    const UISkillParam& row = RowOf(id);
    // Unlike GetDescription, this uses the list from step 0 on whenever there is one. A step
    // outside of it ends in the general text below, and formulas are not filled in.
    const std::string& text = row._not_possible_stepup.empty() ? row._not_possible : At(row._not_possible_stepup, step);
    return text.empty() ? "対象のパネルが盤面にありません" : text;
}
std::string GetBigBossSkillName(BIG_BOSS_SKILL_ID id) {
    return At(Params::UICmn()->EnemySkillParamTbl, static_cast<int>(id))._name;
}

SKILL_ID GetExSkillSubEffect(SKILL_ID id) {
    switch (id) {
        case EX_8:
            return SHUFFLE;
        case EX_10:
            return HEART_REPLACE;
        case EX_15:
            return POWERBREAK;
        case EX_131:
            return SHELL_EQUIP_S;
        case EX_178:
            return EX_178_SUB;
        default:
            return NONE;
    }
}

List<SKILL_ID> GetSubSkillList(SKILL_ID skill_id) {
    List<SKILL_ID> skills;
    for (const Choice& choice : kChoices) {
        const int first = static_cast<int>(choice.skill);
        // The id right after the skill, first + 1, is not matched. The loop doesn't stop at a hit,
        // so a skill listed twice would get its choices twice.
        if (skill_id != choice.skill && static_cast<int>(skill_id) != first + 2) continue;
        for (int i = 0; i < choice.count; ++i) skills.push_back(SKILL_ID{first + 3 + i});
    }
    return skills;
}
bool IsLevelAdusterSkill(SKILL_ID skill_id) {
    return skill_id == JETZ_ADJUST || skill_id == JETZ_ADJUST_T || skill_id == BELLEROPHON_ENGEKI ||
           skill_id == BELLEROPHON_SOGEKI_T || skill_id == BABEL_RECALIBRATE || skill_id == BABEL_RETUNE_T;
}
bool IsTargetSelectSkill(int state_grasp, SKILL_ID skill_id) {
    switch (skill_id) {
        case SHUUFUKUJUTSU_T:
        case SHUUFUKUJUTSU_B:
        case TUYOKUNARU:
        case KATAKUNARU:
            return true;
        case ETERNAL_ECLIPSE_GAN:
        case ETERNAL_ECLIPSE_HITOMI_T:
            // For these two the answer depends on the agent's state; the cases above ignore it.
            return state_grasp == 1 || state_grasp == 3;
        default:
            return false;
    }
}
// Neither id is known to IsTargetSelectSkill, so the two functions have to be asked separately.
bool IsTargetSelectSkillOnRevive(SKILL_ID skill_id) { return skill_id == ATOMIC_UNION || skill_id == GEKKAHENSEI_C; }

}  // namespace zel::SkillDef
