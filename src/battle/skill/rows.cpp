/*
 * Keeps one table of skill rows, indexed by skill id, and answers the battle's questions about
 * skills from it. Rows enter the table while static objects are constructed, before any battle
 * asks. From then on the lookups go through Find, so a skill without a row can't be used and
 * changes nothing. In a battle the conditions are asked through the two isAble methods, while
 * changeBoard runs the board part of a row and ExecPlSkill the rest.
 */
#include "battle/skill/row.h"

#include "battle/records/player_param.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/params/skill_text.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleSkillComputer)

namespace {

constexpr auto kSkills = static_cast<std::size_t>(SKILL_ID::MAX_NUM);

// A second row for the same skill overwrites the first, so the count is what still tells of it.
struct Table {
    std::array<SkillRow, kSkills> rows;
    std::array<int, kSkills> count{};
};
// Built on the first call, because the static SkillRows of other source files may be constructed
// before the statics here.
Table& Rows() {
    static Table table;
    return table;
}

}  // namespace

SkillRows::SkillRows(std::initializer_list<SKILL_ID> ids, const SkillRow& row) {
    for (const SKILL_ID id : ids) {
        Rows().rows.at(static_cast<std::size_t>(id)) = row;
        ++Rows().count.at(static_cast<std::size_t>(id));
    }
}

// A negative id turns into a huge number in the cast, so one comparison refuses both ends of the
// range.
const SkillRow* SkillRow::Find(SKILL_ID id) {
    const auto i = static_cast<std::size_t>(id);
    return i < kSkills && Rows().count[i] > 0 ? &Rows().rows[i] : nullptr;
}

std::vector<std::string> CheckSkillRows() {
    std::vector<std::string> problems;
    // Id 0 is left out and may stay without a row.
    for (std::size_t i = 1; i < kSkills; ++i) {
        const SkillRow& row = Rows().rows[i];
        const int count = Rows().count[i];
        const char* problem = count == 0                              ? "has no row"
                              : count > 1                             ? "has several rows"
                              : row.board || row.act || row.is_parent ? nullptr
                                                                      : "does nothing";
        if (problem)
            problems.push_back(fmt::format("The skill {} {}", EnumText(SKILL_ID{static_cast<int>(i)}), problem));
    }
    return problems;
}

bool BattleSkillComputer::isAbleInvokeSkill(const PlayerParam& pl, SKILL_ID id) const {
    const SkillRow* row = SkillRow::Find(id);
    return row && (!row->when || row->when(pl, id));
}
bool BattleSkillComputer::isAbleInvokeSkill2(const PlayerParam& pl, SKILL_ID id) const {
    const SkillRow* row = SkillRow::Find(id);
    return row && (!row->also || row->also(pl, id));
}

void BattleSkillComputer::BeginEffect() {
    RequestFlush({});
    m_IconManager->m_ReplacedIconList = Make<IconList>(), m_IconManager->m_TargettedIconList = Make<IconList>();
    PfParam().ClearPlParam();
}

void BattleSkillComputer::changeBoard(PlayerParam& user, SKILL_ID id) {
    RequestFlush({});
    m_IconManager->m_ReplacedIconList = Make<IconList>(), m_IconManager->m_TargettedIconList = Make<IconList>();
    const auto& party = m_BtlSetting->m_SetPlParams;
    // Rows take the owning pointer, but here there is just a reference, so the agent is found by
    // address. For somebody outside the party the board stays as it is.
    const auto agent = std::ranges::find(party, &user, &Ptr<PlayerParam>::get);
    if (const SkillRow* row = SkillRow::Find(id); row && row->board && agent != party.end())
        row->board(*this, *agent, id);
}

void BattleSkillComputer::ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) {
    const SkillRow* row = SkillRow::Find(id);
    if (!row) return LogError("There is no row for the skill {}", EnumText(id));
    if (row->act) row->act(*this, agent, id);
}

}  // namespace zel
