// What the story opens besides stages: towers, arms of old, automatic battles, teams, more action points … Each waits
// until the player has been told of it, also when the program ended in between.
//
//   while (const auto next = NextFeature()) { Perform(OpenFeature{*next}); co_await Tell(…); }
#pragma once

#include "data/actions/action.h"
#include "data/defs/params/quest.h"

namespace zel {

// The first that is due, by the order of the parameters; a higher ceiling of action points comes last. What isn't there
// yet waits.
std::optional<QuestSystemLockParam> NextFeature(const std::function<bool(SYSTEM_LOCK_KIND)>& is_there = {});

struct OpenFeature {
    QuestSystemLockParam feature;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

}  // namespace zel
