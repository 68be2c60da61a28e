/*
 * Finds the skills an agent has by its level, its arms and its accessories, and tells which panels
 * of the board suit it. The skill functions read numbers from the agent's master row, choose among
 * them, and have ArmsDef turn the number into an ArmsSkillParam. The choice between the two grades
 * of a passive skill rests on GradesOf and PASSIVE_SKILL_GRADE_UP_LEVEL. The panel questions
 * search the table kOwners by one of its two columns, except for a few panels that
 * IsGunTypeMatchAgent settles beforehand.
 */
#include "data/player/agent_skills.h"

#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/panel.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"

namespace zel::AgentDef {

namespace {

// The skill numbers of one slot before and after it grows; 0 where there is none.
struct Grades {
    int first = 0, second = 0;
};
Grades GradesOf(AGENT_ID id, int slot) {
    const agent_master_tblRow& agent = GetAgent(id);
    if (slot == 1) return {agent._passive_skill_01, agent._passive_skill_01_up};
    if (slot == 2) return {agent._passive_skill_02, agent._passive_skill_02_up};
    // Slots other than 1 and 2 come out as having no skill, so callers need no check of their own.
    return {};
}

using enum BTL_ICON_EFFECT;

// Whose panels they are; 0 for nobody's.
struct Owner {
    BTL_ICON_EFFECT effect;
    int sword, gun;
};
// An effect may have several rows, as SWORD has for 47 and 56, and an agent may stand in both
// columns, as 90 does. A search must therefore go on past the first row with the right effect.
constexpr Owner kOwners[] = {
    {ORIGINAL_VERVENA, 0, 38},
    {ORIGINAL_LOBELIA, 0, 46},
    {SWORD, 47, 0},
    {SWORD, 56, 0},
    {ORIGINAL_HACCA, 0, 54},
    {ORIGINAL_XMAS, 0, 58},
    {ORIGINAL_CROCUS, 60, 0},
    {ORIGINAL_TORASHICHI, 62, 0},
    {WHITE_DAY, 0, 65},
    {ORIGINAL_SENNA, 0, 67},
    {ORIGINAL_ANNETTE, 68, 0},
    {ORIGINAL_IBERIS, 0, 72},
    {ORIGINAL_SEFIANA, 0, 75},
    {ORIGINAL_YASHA, 0, 76},
    {ORIGINAL_RUSCUS, 0, 77},
    {ORIGINAL_CARNOSA, 0, 80},
    {ORIGINAL_LILY, 0, 82},
    {ORIGINAL_AYAME, 85, 0},
    {ORIGINAL_MARUMERO, 0, 87},
    {ORIGINAL_MINT, 88, 0},
    {ORIGINAL_SCILLA, 90, 90},
    {ORIGINAL_DAISY_GUN, 93, 93},
    {ORIGINAL_HINATA_GUN, 97, 97},
    {ORIGINAL_VERVENA_SPEAR, 98, 98},
    {ORIGINAL_KURUMI, 100, 100},
    {ORIGINAL_CELERY, 103, 0},
    {ORIGINAL_CROCUS_2, 104, 0},
    {ORIGINAL_SAZANKA, 105, 0},
    {ORIGINAL_REN, 106, 0},
    {ORIGINAL_ZUO, 0, 113},
    {ORIGINAL_STATICE, 115, 0},
    {ORIGINAL_HEATHER, 0, 117},
    {ORIGINAL_COLEUS, 0, 119},
    {ORIGINAL_KERBALA, 122, 0},
    {ORIGINAL_SENNA2, 123, 123},
    {ORIGINAL_SNOW, 124, 124},
    {ORIGINAL_AMARYLLIS, 129, 0},
    {ORIGINAL_KURUMI_2, 130, 0},
    {ORIGINAL_SCILLA_2, 133, 133},
    {ORIGINAL_STOCK, 140, 0},
};
// The pointer to a member picks the column to compare. Nobody must be ruled out first, because 0
// in a column would otherwise match an empty agent id.
bool Owns(BTL_ICON_EFFECT effect, AGENT_ID agent_id, int Owner::*as) {
    return agent_id != AGENT_ID{} && std::ranges::any_of(kOwners, [&](const Owner& owner) {
               return owner.effect == effect && AGENT_ID{owner.*as} == agent_id;
           });
}

}  // namespace

int GetPassiveSkillEmploy(AGENT_ID id, int slot, int level) {
    const Grades skill = GradesOf(id, slot);
    // Without a second grade the first one stays for good. With both, level 59 still gives the
    // first and level 60 the second.
    const bool grown = skill.first > 0 && skill.second > 0 && level >= PASSIVE_SKILL_GRADE_UP_LEVEL;
    return grown ? skill.second : skill.first;
}
List<ArmsSkillParam> GetPassiveSkill(AGENT_ID id, int level) {
    List<ArmsSkillParam> skills;
    // A slot without a skill adds no entry, so a place in the list doesn't tell the slot.
    for (const int slot : {1, 2})
        if (const int skill = GetPassiveSkillEmploy(id, slot, level); skill > 0)
            skills.push_back(ArmsDef::GetArmsPassiveSkill(skill));
    return skills;
}
int GetAgentPassiveSkillNext(AGENT_ID id, int slot, int level) {
    const Grades skill = GradesOf(id, slot);
    // The same test as in GetPassiveSkillEmploy with the level turned round: it answers 60 as long
    // as growth lies ahead, and 0 afterwards or when there is no second grade.
    return skill.first > 0 && skill.second > 0 && level < PASSIVE_SKILL_GRADE_UP_LEVEL ? PASSIVE_SKILL_GRADE_UP_LEVEL
                                                                                       : 0;
}

bool HasSeriesSkill(AGENT_ID id) {
    // The first entry decides, being the one for a single kind of arms.
    const List<int>& skills = GetAgent(id)._series_skill;
    return !skills.empty() && skills[0] > 0;
}
List<ArmsSkillParam> GetSeriesSkillList(AGENT_ID id) {
    List<ArmsSkillParam> skills;
    for (const int skill : GetAgent(id)._series_skill)
        if (skill > 0) skills.push_back(ArmsDef::GetArmsPassiveSkill(skill));
    return skills;
}
ArmsSkillParam GetSeriesSkill(AGENT_ID id, const AgentEquip& equip) {
    // What is worn is compared by item number, so any copy of an item made for the agent will do.
    const List<int> own = ArmsDef::GetArmsPersonalItems(id, true, false);
    int kinds = 0;
    // A kind counts once however many of its slots match: two own guns and one own tank make 2,
    // which picks skills[1]. Empty slots arrive as item 0 and are passed over.
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        kinds += std::ranges::any_of(equip.GetArmsEquipedItemId(kind),
                                     [&](int item) { return item > 0 && own.Contains(item); });
    const List<int>& skills = GetAgent(id)._series_skill;
    // With no kind worn, or more kinds than the row has skills, the result is an empty skill.
    return kinds > 0 && kinds <= skills.Count() ? ArmsDef::GetArmsPassiveSkill(skills[kinds - 1]) : ArmsSkillParam();
}

List<ArmsSkillParam> GetAccessorySkills(AGENT_ID id, int item_id) {
    // This test has to come first, since the personal row is dereferenced right after it.
    if (!ArmsDef::IsAccMatchAgent(item_id, id)) return ArmsDef::GetAccPassiveSkill(item_id);
    const personal_master_tblRow& own = *ArmsDef::GetAccPersonal(item_id);
    // The list has two entries even if one of the skills is empty; AgentEquip::GetPassiveSkill
    // tests them before merging.
    return {ArmsDef::GetArmsPassiveSkill(own._skill), ArmsDef::GetArmsPassiveSkill(own._skill_2)};
}

bool IsSwordTypeAgent(BTL_ICON_EFFECT effect, AGENT_ID agent_id) { return Owns(effect, agent_id, &Owner::sword); }
bool IsGunTypeMatchAgent(BTL_ICON_EFFECT effect, AGENT_ID agent_id) {
    // The first group suits whoever asks, so the agent isn't looked at. The camp's panel goes by
    // membership, and the rest by the gun column of kOwners.
    switch (effect) {
        case GRENADE:
        case REVERSE:
        case SPECIAL_BOMB:
        case TROPICAL:
        case CHOCO_BLASTER:
        case CHEERLYBELL_BOMB:
            return true;
        case CAMP_DUFFBULK:
            return CheckCamp(agent_id, AGENT_CAMP::DUFFBULK);
        default:
            return Owns(effect, agent_id, &Owner::gun);
    }
}

}  // namespace zel::AgentDef
