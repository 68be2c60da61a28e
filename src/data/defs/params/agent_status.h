// The values of an agent, of an arms item or of all it wears.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class AGENT_UNLOCK_TERMS_PTN : int;

struct AgentBaseParam {
    RECORD(AgentBaseParam)
    int _hp = 0, _durability = 0, _attack = 0, _base_attack = 0, _dmg_bonus = 0, _critical = 0, _evasion = 0,
        _en_bonus = 0, _rp_bonus = 0, _skill_frame = 0, _arms_frame = 0, _accessory_frame = 0, _skill_turn = 0;
    float _critical_damage = 0, _damage_cut = 0, _bad_status = 0, _food_supply = 0;

    // The power that lists show and sort by.
    int GetTotal() const { return _hp + _durability + _attack + _base_attack; }

    AgentBaseParam& operator+=(const AgentBaseParam& other);
    AgentBaseParam& operator-=(const AgentBaseParam& other);
    friend AgentBaseParam operator+(AgentBaseParam a, const AgentBaseParam& b) { return a += b; }
    friend AgentBaseParam operator-(AgentBaseParam a, const AgentBaseParam& b) { return a -= b; }
    // Strengths and bonuses, rounded up; frames, turns and rates are left out.
    friend AgentBaseParam operator*(const AgentBaseParam& status, float rate);
};

// What must be done before an agent joins.
struct SO_AgentInitialParam {
    AGENT_UNLOCK_TERMS_PTN _terms_ptn{};
    int _terms_score = 0, _terms_mission = 0, _terms_stage_id = 0, _terms_stage_id_2 = 0, _require_gold = 0,
        _require_gem = 0, _is_force_purchase = 0;
};

}  // namespace zel
