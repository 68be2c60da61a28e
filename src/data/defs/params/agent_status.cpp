#include "data/defs/params/agent_status.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(AgentBaseParam, _hp, _durability, _attack, _base_attack, _dmg_bonus, _critical, _evasion, _en_bonus, _rp_bonus,
       _skill_frame, _arms_frame, _accessory_frame, _skill_turn, _critical_damage, _damage_cut, _bad_status,
       _food_supply)

}  // namespace zel
