/*
 * Decides whether an agent can use a skill, from conditions that stand in usable.inc. That list is
 * included twice, with SKILL and SECOND defined differently: First() turns the one kind of entry
 * into tests, Second() the other. An object is made for a single question and holds references
 * into the running battle, so it mustn't outlive it.
 */
#include "battle/skill/skills.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"

namespace zel {

namespace {

using KIND = BTL_ICON_KIND;

struct UsableSkills {
    using MAP = BTL_MAP_STATUS;
    using LINE = BTL_MAP_LINE_STATUS;
    using RECT = BTL_MAP_RECT_STATUS;
    static constexpr KIND ATTACK = KIND::ATTACK, ENERGY = KIND::ENERGY, REPAIR = KIND::REPAIR, HERB = KIND::HERB;

    // These two stand first because callers fill them by position; the members below take their
    // defaults from the running battle.
    const PlayerParam& pl;
    const SKILL_ID id;
    const List<Ptr<PlayerParam>>& party = Sys::Battle()->Setting().m_MemberPlParams;
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();

    bool First() const;
    bool Second() const;

  private:
    // Is there …?
    bool Enemy() const { return board.GetIconNum(KIND::ENEMY) > 0; }
    bool BigBoss() const { return Sys::Battle()->m_EnemyManager->IsExistBigBoss(); }
    bool Foe() const { return Enemy() || BigBoss(); }
    bool Panel(KIND kind) const { return !board.GetReplaceIconList(kind).empty(); }
    bool Plain(KIND kind) const { return board.GetReplaceValidIconNum(kind) > 0; }
    bool Quick(KIND kind) const { return !board.GetQuickIconList(kind).empty(); }
    bool Ailing() const { return board.GetAbnormalStatusIconNum() > 0; }
    bool Trap() const { return !board.GetTrapIconList().empty(); }
    bool Ground() const { return !map.GetTrapMapList().empty(); }
    // One attack panel is enough, as long as it is neither shell, gold nor original.
    bool OrdinaryGun() const {
        return std::ranges::any_of(board.GetIconList(ATTACK), [](const Ref<BattleIcon>& icon) {
            return !icon->IsShellPanel() && !icon->IsGoldPanel() && !icon->IsOriginalPanel();
        });
    }
    bool Free(MAP status) const { return map.GetTrapMapList(status).empty(); }
    bool Free(LINE status) const { return map.GetTrapMapLineList(status).empty(); }
    bool Free(RECT status, bool corners) const { return map.GetTrapMapRectList(status, corners).empty(); }

    // Looks for a different skill of the same agent that still rests. With skills 7 and 9 resting
    // 0 and 2 turns, the answer is yes for 7 and no for 9. Slots without a skill are skipped.
    bool AnotherRests() const {
        for (std::size_t i = 0; i < pl._skills.size(); ++i)
            if (pl._skills[i] > 0 && SKILL_ID{pl._skills[i]} != id && pl._skill_rest_turns[i] >= 1) return true;
        return false;
    }
};

// The lambda captures nothing, so a condition can speak of `m` but not of `pl` or the board.
#define Anyone(...)                                            \
    std::ranges::any_of(party, [](const Ptr<PlayerParam>& p) { \
        const PlayerParam& m = *p;                             \
        return __VA_ARGS__;                                    \
    })

bool UsableSkills::First() const {
// The ids come in parentheses, so that a list with commas passes as one argument. The first entry
// that names the skill decides.
#define SKILL(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return __VA_ARGS__;
#define SECOND(...)
#include "battle/skill/usable.inc"
    // A skill that no entry names needs no condition.
    return true;
}
bool UsableSkills::Second() const {
#define SKILL(...)
#define SECOND(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return __VA_ARGS__;
#include "battle/skill/usable.inc"
    return true;
}

}  // namespace

bool BattleSkillComputer::isAbleInvokeSkill(const PlayerParam& pl, SKILL_ID id) const {
    return UsableSkills{pl, id}.First();
}
bool BattleSkillComputer::isAbleInvokeSkill2(const PlayerParam& pl, SKILL_ID id) const {
    return UsableSkills{pl, id}.Second();
}

}  // namespace zel
