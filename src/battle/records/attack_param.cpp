/*
 * Fills the attack record of one source, the agent itself or one of its guns, and copies the
 * outcome into the option of an attack. ApplyAgent or ApplyGun has to come first: both overwrite
 * _attack and _attack_mul_rate and decide _is_arms. ApplyPassiveSkill then adds to these, and
 * reads _is_arms and the three special flags to tell whether a skill counts for this source.
 */
#include "battle/records/attack_param.h"

#include "data/defs/arms_skill_kind.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/attack_option.h"
#include "data/player/agent_def.h"
#include "data/player/arms_skill.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleAttackParam, _agent_id, _frame, _attack, _attack_base, _attack_mul_rate, _critical, _is_arms,
       _is_special_strong, _is_special_rapid, _is_special_pursue, _is_bonus_damage)

AGENT_TYPE BattleAttackParam::AgentType() const { return AgentDef::GetType(_agent_id); }

void BattleAttackParam::ApplyAgent(const AgentBaseParam& param, bool is_dboot) {
    constexpr int kDBootAttack = 100000000;
    _attack = _attack_base = is_dboot ? kDBootAttack : param._attack;
    _attack_mul_rate = 1;
    _is_arms = false;
}

// Flags are raised here but not lowered, except that _is_arms is set outright. A record used for a
// second gun would keep the special flags and the bonus damage of the first. _attack_base stays as
// it was.
void BattleAttackParam::ApplyGun(int level, const AgentBaseParam& status, const List<ArmsSkillParam>& skill) {
    _attack = status._attack;
    _critical = status._critical;
    _attack_mul_rate = 1;
    if (level > 20) _is_bonus_damage = true;
    // Only the first two skills of a gun count; a longer list is cut, and a shorter or empty one
    // is fine.
    for (int i = 0; i < std::min(skill.Count(), 2); ++i)
        if (skill[i]) BeforeApplyArmsSkill(skill[i]);
    _is_arms = true;
}

void BattleAttackParam::BeforeApplyArmsSkill(const ArmsSkillParam& parm) {
    bool* special = parm._kind == ARMS_SKILL_KIND::PIERCE   ? &_is_special_strong
                    : parm._kind == ARMS_SKILL_KIND::PURSUE ? &_is_special_pursue
                    : parm._kind == ARMS_SKILL_KIND::RAPID  ? &_is_special_rapid
                                                            : nullptr;
    if (!special) return;
    *special = true;
    // Shares add up and do not multiply: skills of 0.5 and 0.25 bring the rate from 1 to 1.75.
    _attack_mul_rate += parm._value;
}

void BattleAttackParam::ApplyPassiveSkill(const ArmsSkillParam& parm) {
    // The fraction is cut off, so 12.9 gives 12 points. Rates below use the uncut value.
    const int points = static_cast<int>(parm._value);
    switch (parm._kind) {
        case ARMS_SKILL_KIND::ADD_BASE_ATK:
            if (!_is_arms) _attack += points;
            break;
        case ARMS_SKILL_KIND::ADD_ARMS_ATK:
            // This value is in percent, so 10 adds 0.1; the other rates here are added as they
            // are.
            if (_is_arms) _attack_mul_rate += parm._value / 100;
            break;
        case ARMS_SKILL_KIND::ADD_FIX_ARMS_ATK:
            if (_is_arms) _attack += points;
            break;
        case ARMS_SKILL_KIND::GUN_EQUIP_STATUS_UP:
            if (_is_arms) _attack_mul_rate += parm._value;
            break;
        case ARMS_SKILL_KIND::ADD_ATK_PIERCE:
            if (_is_special_strong) _attack_mul_rate += parm._value;
            break;
        case ARMS_SKILL_KIND::ADD_ATK_RAPID:
            if (_is_special_rapid) _attack_mul_rate += parm._value;
            break;
        case ARMS_SKILL_KIND::ADD_ATK_PURSUE:
            if (_is_special_pursue) _attack_mul_rate += parm._value;
            break;
        case ARMS_SKILL_KIND::ADD_CRITICAL_PIERCE:
            if (_is_special_strong) _critical += points;
            break;
        case ARMS_SKILL_KIND::ADD_CRITICAL_RAPID:
            if (_is_special_rapid) _critical += points;
            break;
        case ARMS_SKILL_KIND::ADD_CRITICAL_PURSUE:
            if (_is_special_pursue) _critical += points;
            break;
        default:
            break;
    }
}

// The option comes by value, so the caller's own stays unchanged and fields not set here pass
// through. The rate and the critical are not carried over; whoever needs them reads the record.
BattleAttackOption ApplyAttackParam(BattleAttackOption option, const BattleAttackParam& param) {
    option._attack = param._attack;
    option._is_arms = param._is_arms;
    option._is_bonus_damage = param._is_bonus_damage;
    option._is_special_strong = param._is_special_strong;
    option._is_special_rapid = param._is_special_rapid;
    option._is_special_pursue = param._is_special_pursue;
    option._agent_type = param.AgentType();
    return option;
}

}  // namespace zel
