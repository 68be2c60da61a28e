/*
 * Describes, sets up, resets and completes the battle record of an agent. Its fields and turn
 * states come from two .inc lists, which are expanded once for the description and once for the
 * reset, so both follow the same entries. After a saved battle is read, LoadCheck has to fill what
 * the save left empty before the rates are used.
 */
#include "battle/records/player_param.h"

#include "battle/records/turn_states.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/item_count.h"
#include "data/defs/params/skill_text.h"
#include "data/player/arms_skill.h"
#include "engine/record/fields.h"

namespace zel {

MADE_HERE(PlayerParam)

namespace {
// Each state is saved under its name, as if it were a field.
Member Turns(const char* name, TurnState state) {
    static const PlayerParam probe;
    Member member{name, &OpsOf<int>()};
    // A state has no field of its own, so its place is measured on a real object: the start of
    // _turn_states plus one int for each state before it. With ints of four bytes, state 3 lies 12
    // bytes in.
    member.offset = static_cast<std::uint32_t>(reinterpret_cast<const std::byte*>(&probe._turn_states) -
                                               reinterpret_cast<const std::byte*>(&probe) +
                                               static_cast<std::ptrdiff_t>(sizeof(int)) * static_cast<int>(state));
    return member;
}
}  // namespace

// Written out, as one list would be too long for FIELDS.
const TypeInfo& PlayerParam::StaticType() {
    using Self = PlayerParam;
    static const TypeInfo type = Describe<Self>("PlayerParam", {
#define PLAYER_FIELDS(type, reset, ...) ZEL_FOR_EACH(ZEL_MEMBER, __VA_ARGS__),
#include "battle/records/player_param_fields.inc"
#define TURNS(reset, state, question) Turns(#state, state),
#define TURN_STATE(icon, reset, state, question) TURNS(reset, state, question)
#include "data/defs/names/agent_states.inc"
                                                               });
    return type;
}
static const TypeEntry g_PlayerParamEntry("PlayerParam", &PlayerParam::StaticType);

PlayerParam::PlayerParam() {
    _equip_skills.resize(3);
    for (List<int>* slots :
         {&_skills, &_lv_skills, &_skill_require_turns, &_skill_rest_turns, &_skill_up_rest_cnts, &_skill_lock_turns})
        slots->resize(3);
}

// Clears exactly the group it is given; no group includes another, so a caller that wants two
// calls twice. Entries marked KEPT produce no code, and Reset(RESET::KEPT) does nothing.
void PlayerParam::Reset(RESET group) {
#define ZEL_CLEAR(name) name = {}
#define PLAYER_FIELDS(type, reset, ...)        \
    if constexpr (RESET::reset != RESET::KEPT) \
        if (group == RESET::reset) ZEL_FOR_EACH(ZEL_CLEAR, __VA_ARGS__);
#include "battle/records/player_param_fields.inc"
#undef ZEL_CLEAR
#define TURNS(reset, state, question)          \
    if constexpr (RESET::reset != RESET::KEPT) \
        if (group == RESET::reset) (*this)[state] = 0;
#define TURN_STATE(icon, reset, state, question) TURNS(reset, state, question)
#include "data/defs/names/agent_states.inc"
}

void PlayerParam::LoadCheck() {
    _perform_result = {};
    // Only an empty list is filled; one that was saved keeps its length and values. The filler is
    // the value without effect: 1 for factors, 0 for the rates of cuts and appearance.
    const auto make = [](List<float>& rates, std::size_t count, float value) {
        if (rates.empty()) rates.assign(count, value);
    };
    make(_enemy_condition_base_atk_mul_rate, 71, 1);
    for (List<float>* rates : {&_big_boss_big_type_atk_mul_rate, &_guerrilla_big_type_atk_mul_rate,
                               &_guerrilla_big_type_arms_atk_mul_rate, &_big_boss_big_type_def_mul_rate})
        make(*rates, 8, 1);
    for (List<float>* rates : {&_big_type_armor_dmgcut_mul_rate, &_big_boss_big_type_armor_dmgcut_mul_rate})
        make(*rates, 8, 0);
    make(_apper_kind_high_panel_rate, 5, 0);
    make(_high_panel_apper_rate, 5, 0);
    make(_attr_type_def_dmg_mul_rate, 5, 1);
    make(_attr_individual_def_dmg_mul_rate, 7, 1);
    // A single number can't be empty, so 0 is taken as not set. Left at 0, such a factor would
    // wipe out the damage it multiplies.
    for (float* rate : {&_agent_rapture_type_atk_mul_rate, &_attr_def_dmg_mul_rate})
        if (*rate == 0) *rate = 1;
}

bool PlayerParam::IsCounterSlash() const { return _is_counter >= 1 && _counter_type == COUNTER_TYPE::SLASH; }
bool PlayerParam::IsCounterGun() const { return _is_counter >= 1 && _counter_type == COUNTER_TYPE::GUN; }
bool PlayerParam::IsCounterEvaSlash() const { return _is_counter >= 1 && _counter_type == COUNTER_TYPE::EVA_SLASH; }

}  // namespace zel
