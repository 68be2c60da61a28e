/*
 * Adds, subtracts and scales sets of agent values through tables of member pointers. Plus and
 * minus share Add, with sign 1 or -1. Scaling visits just the first table, so the table a field
 * stands in decides how it behaves.
 */
#include "data/defs/params/agent_status.h"

#include <cmath>

#include "engine/record/fields.h"

namespace zel {

FIELDS(AgentBaseParam, _hp, _durability, _attack, _base_attack, _dmg_bonus, _critical, _evasion, _en_bonus, _rp_bonus,
       _skill_frame, _arms_frame, _accessory_frame, _skill_turn, _critical_damage, _damage_cut, _bad_status,
       _food_supply)

namespace {

using P = AgentBaseParam;
// A new number must go into one of these three tables, or sums pass it by.
constexpr int P::*kScaled[] = {&P::_hp,       &P::_durability, &P::_attack,   &P::_base_attack, &P::_dmg_bonus,
                               &P::_critical, &P::_evasion,    &P::_en_bonus, &P::_rp_bonus};
constexpr int P::*kCounts[] = {&P::_skill_frame, &P::_arms_frame, &P::_accessory_frame, &P::_skill_turn};
constexpr float P::*kRates[] = {&P::_critical_damage, &P::_damage_cut, &P::_bad_status, &P::_food_supply};

void Add(P& to, const P& other, int sign) {
    for (const auto value : kScaled) to.*value += sign * other.*value;
    for (const auto value : kCounts) to.*value += sign * other.*value;
    for (const auto value : kRates) to.*value += static_cast<float>(sign) * other.*value;
}

}  // namespace

AgentBaseParam& AgentBaseParam::operator+=(const AgentBaseParam& other) { return Add(*this, other, 1), *this; }
AgentBaseParam& AgentBaseParam::operator-=(const AgentBaseParam& other) { return Add(*this, other, -1), *this; }

// 5 at rate 1.5 is 7.5 and gives 8; -5 gives -7, as ceil goes up, not away from zero.
AgentBaseParam operator*(const AgentBaseParam& status, float rate) {
    AgentBaseParam scaled;
    for (const auto value : kScaled)
        scaled.*value = static_cast<int>(std::ceil(static_cast<float>(status.*value) * rate));
    return scaled;
}

}  // namespace zel
