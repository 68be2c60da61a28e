// The tuning numbers and texts of the game: Params::Cmn()->InitUserGold.
//
// Each set is a file below assets/Param, in JSON with comments. What a file leaves out keeps its default. A name with
// "*" gives its value to all numbers, or lists of numbers, whose names fit; a point in it tells fractions from whole
// ones. Later such names and full names win:
//
//   "*TurnNum": 3,  "*HealRate": 0.2,  "*AtkRate": [0.0, 0.1, 0.2],  "LazyTurnNum": 6
#pragma once

#include "engine/record/codec.h"

namespace zel {

// False, with the reason in the log, when the text can't be read.
bool ReadParameters(const TypeInfo& type, void* set, std::string_view text, const std::string& file);

struct Params {
    template <class Set>
    using Held = Ptr<const Set>;

#define PARAMS(name, type)                                      \
    static const Held<struct type>& name() { return s_##name; } \
    static inline Held<struct type> s_##name;
    PARAMS(Cmn, CmnParam)
    PARAMS(Quest, QuestCmnParam)
    PARAMS(Battle, BattleCmnParam)  // only from the data packs
    PARAMS(Event, EventCmnParam)
    PARAMS(UICmn, UICmnParam)
    PARAMS(Pfm, PerformCmnParam)
    PARAMS(Sound, SoundCmnParam)
    PARAMS(Iap, IapParam)
    PARAMS(Gacha, GachaParam)
    PARAMS(Skill, AgentSkillParams)
    PARAMS(Skill2, AgentSkillParams2)
#undef PARAMS

    // The sets that ship with the program, at its start.
    static void LoadAtStart();
    // Those that the data packs bring, in place of the old ones; who holds an old one keeps it.
    static void LoadFromPacks();
};

}  // namespace zel
