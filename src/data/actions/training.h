// What all agents of a type, or of a camp, learn together. Battles of some events bring experience for it; on their map
// it is put to use, one level at a time.
//
//   while (const auto poured = Perform(PourExperience{Training::Ooparts})) …
#pragma once

#include "data/actions/action.h"
#include "data/player/arms_skill.h"
#include "engine/base/checked.h"

namespace zel {

enum class Training { Ooparts, Artifact, Camps };
std::optional<Training> TrainingOf(int event_id);

// One type or camp, as it stands.
struct TrainingState {
    int side = 0;  // the type from 0, or the camp from 1
    int level = 0, stock = 0;
    int done = 0, needed = 0;  // of the way to the next level; both 0 at the highest
};
List<TrainingState> TrainingStates(const UserGameData& player, Training training);
bool IsTrainingOpen(const UserGameData& player, Training training);

struct PourExperience {
    struct Poured {
        TrainingState before;
        int amount = 0;
        bool is_next_level = false;
        ArmsSkillParam learned;  // with that level; none: nothing new
    };
    Training training;

    Refusal Check(const UserGameData& player) const;  // there is nothing to pour
    List<Poured> Do(UserGameData& player) const;      // of all whom it reached
};

}  // namespace zel
