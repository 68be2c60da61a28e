// The tuning numbers and texts of the game: Params::Cmn()->InitUserGold.
//
// Each set is a file below assets/Param, in JSON with comments. What a file leaves out keeps its default.
#pragma once

#include "engine/record/codec.h"

namespace zel {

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
