/*
 * Turns experience that lies in stock into levels, for three kinds of training that share one code
 * path. KindOf gives the row that says which lists of the player a kind uses and which ArmsDef
 * functions rate it. TrainingStates reads those lists into one state for each side, and
 * PourExperience works from these states: Check looks for a side that can take something, Do
 * writes experience, stock, level and record back. Do lifts a side by one level at most, so a full
 * stock takes several calls. It does not ask whether the training is open; that is left to Check.
 */
#include "data/actions/training.h"

#include <vector>

#include "data/defs/achievement_kind.h"
#include "data/defs/enums/agent.h"
#include "data/player/arms_def.h"
#include "data/player/event_def.h"
#include "data/player/user_game_data.h"

namespace zel {

namespace {

// Member pointers let the same code work on whichever lists a kind uses. Levels, exps, stocks and
// records run in parallel: place i belongs to side first + i, so place 0 is type 0 but camp 1. The
// function needed gives the total from nothing up to a level, not the step from the level before.
struct Kind {
    List<int> UserArmsUnlockData::*levels;
    List<int> UserArmsUnlockData::*exps;
    List<int> UserArmsUnlockData::*stocks;
    int first, count;  // sides
    int (*most)();
    int (*needed)(int level);
    List<ArmsSkillParam> (*skills)(int side, int level);
    std::vector<ACV_KIND> records;  // of the sides
};
const Kind& KindOf(Training training) {
    using Data = UserArmsUnlockData;
    using K = ACV_KIND;
    // The rows stand in the order of Training, whose value is the index.
    static const Kind kKinds[] = {
        {&Data::_ooparts_lv,
         &Data::_ooparts_exp,
         &Data::_ooparts_stock,
         0,
         4,
         ArmsDef::GetOopartsMaxLevel,
         ArmsDef::GetOopartsNextLevelExp,
         [](int side, int level) { return ArmsDef::GetOopartsPassiveSkillList(AGENT_TYPE{side}, level); },
         {K::OOPARTS_LEVEL_ATTACK, K::OOPARTS_LEVEL_DEFENCE, K::OOPARTS_LEVEL_TECHNICAL, K::OOPARTS_LEVEL_SPECIAL}},
        {&Data::_artifact_lv,
         &Data::_artifact_exp,
         &Data::_artifact_stock,
         0,
         4,
         ArmsDef::GetArtifactMaxLevel,
         ArmsDef::GetArtifactNextLevelExp,
         [](int side, int level) { return ArmsDef::GetArtifactPassiveSkillList(AGENT_TYPE{side}, level); },
         {K::ARTIFACT_LEVEL_ATTACK, K::ARTIFACT_LEVEL_DEFENCE, K::ARTIFACT_LEVEL_TECHNICAL, K::ARTIFACT_LEVEL_SPECIAL}},
        {&Data::_camp_training_lv,
         &Data::_camp_training_exp,
         &Data::_camp_training_stock,
         1,
         12,
         ArmsDef::GetCampTrainingMaxLevel,
         ArmsDef::GetCampTrainingNextLevelExp,
         [](int side, int level) { return ArmsDef::GetCampTrainingPassiveSkillList(AGENT_CAMP{side}, level); },
         {K::CAMP_TRAINING_LEVEL_AGENT, K::CAMP_TRAINING_LEVEL_MAGUS_CLUG, K::CAMP_TRAINING_LEVEL_OUKA,
          K::CAMP_TRAINING_LEVEL_BLUE_HAT, K::CAMP_TRAINING_LEVEL_TERNIA, K::CAMP_TRAINING_LEVEL_WELLINGTON,
          K::CAMP_TRAINING_LEVEL_FORCE, K::CAMP_TRAINING_LEVEL_BARRACUDA, K::CAMP_TRAINING_LEVEL_DUFFBULK,
          K::CAMP_TRAINING_LEVEL_EBONY, K::CAMP_TRAINING_LEVEL_DEVELO, K::CAMP_TRAINING_LEVEL_VISION}}};
    return kKinds[static_cast<std::size_t>(training)];
}

// The first level is counted from nothing.
int StartOf(const Kind& kind, int level) { return level < 1 ? 0 : kind.needed(level); }

}  // namespace

std::optional<Training> TrainingOf(int event_id) {
    const QuestCharaEventParam* event = EventDef::GetCharaEventParam(event_id);
    if (!event) return {};
    if (event->_is_ooparts_strengthen) return Training::Ooparts;
    if (event->_is_artifact_strengthen) return Training::Artifact;
    if (event->_is_camp_training_strengthen) return Training::Camps;
    return {};
}

bool IsTrainingOpen(const UserGameData& player, Training training) {
    const UserArmsUnlockData& arms = player.m_ArmsUnlockData;
    return training == Training::Ooparts    ? arms.IsUnlockOoparts()
           : training == Training::Artifact ? arms.IsUnlockArtifact()
                                            : arms.IsUnlockCampTraining();
}

List<TrainingState> TrainingStates(const UserGameData& player, Training training) {
    const Kind& kind = KindOf(training);
    const UserArmsUnlockData& arms = player.m_ArmsUnlockData;
    List<TrainingState> states;
    for (std::size_t i = 0; i < static_cast<std::size_t>(kind.count); ++i) {
        TrainingState state{kind.first + static_cast<int>(i), (arms.*kind.levels)[i], (arms.*kind.stocks)[i]};
        // The stored experience is a running total, so what the current level took comes off both
        // numbers. If level 2 takes 300 in all and level 3 takes 700, a side at level 2 with 450
        // has done 150 of 400. At the highest level both stay 0.
        if (state.level < kind.most()) {
            const int start = StartOf(kind, state.level);
            state.done = (arms.*kind.exps)[i] - start;
            state.needed = kind.needed(state.level + 1) - start;
        }
        states.push_back(state);
    }
    return states;
}

Refusal PourExperience::Check(const UserGameData& player) const {
    if (!IsTrainingOpen(player, training)) return "";
    for (const TrainingState& state : TrainingStates(player, training))
        if (state.stock > 0 && state.needed > 0) return {};
    return "";
}

List<PourExperience::Poured> PourExperience::Do(UserGameData& player) const {
    const Kind& kind = KindOf(training);
    UserArmsUnlockData& arms = player.m_ArmsUnlockData;
    List<Poured> all;
    // The states are copies taken before the first change, and each side comes up once, so writing
    // to the lists does not disturb the loop.
    for (const TrainingState& state : TrainingStates(player, training)) {
        if (state.stock < 1 || state.needed < 1) continue;
        const auto at = static_cast<std::size_t>(state.side - kind.first);
        // Never more than the level still lacks: with 150 of 400 done and 500 in stock, 250 are
        // poured, the level is reached and 250 stay for the next call.
        Poured poured{state, std::min(state.stock, state.needed - state.done)};
        poured.is_next_level = state.done + poured.amount >= state.needed;
        (arms.*kind.exps)[at] += poured.amount;
        (arms.*kind.stocks)[at] -= poured.amount;
        if (poured.is_next_level) {
            const int level = ++(arms.*kind.levels)[at];
            player.m_AcvRecord.SetValue(kind.records.at(at), level);
            // The level has already risen, so level - 1 is the one just left. Only a longer list
            // counts as something learned, and its last entry is the one reported.
            const List<ArmsSkillParam> before = kind.skills(state.side, level - 1);
            const List<ArmsSkillParam> now = kind.skills(state.side, level);
            if (now.Count() > before.Count()) poured.learned = now.back();
        }
        all.push_back(poured);
    }
    return all;
}

}  // namespace zel
