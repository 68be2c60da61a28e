// Where the scene of quests begins, and what a battle leaves for it. Whoever leads there hands it over:
//
//   Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_STAGE, .stage_id = 13});
//
// Without one, the story's map opens as it was left.
#pragma once

#include "data/defs/enums/menu.h"
#include "data/defs/reward.h"
#include "engine/base/checked.h"

namespace zel {

struct EntityBigBossData;
struct EntityMatchUser;

// A run against somebody's score, and the deal that tells the server of it.
struct MatchRun {
    Ptr<EntityMatchUser> opponent;
    int score = 0;
    std::string deal;
};

struct ToQuest {
    QUEST_MODE page = QUEST_MODE::MAX_NUM;  // STORY, TOWER and so on; MAX_NUM: where the player was last
    int stage_id = 0;                       // of SELECT_STAGE and SELECT_AGENT, which prepares the battle there
    int event_id = 0;                       // of TOWER
    std::string raid;                       // the battle of BIG_BOSS and BIG_BOSS_RESCUE
    bool is_ex = false, is_ex2 = false;
    bool takes_up_battle = false;  // the one that was interrupted: the player was asked already

    // After a battle. All of it is told once.
    bool is_from_battle = false, is_agent_rapture = false;
    List<QuestIncentiveData> rewards, mission_rewards;  // of a first clear, and of all missions
    List<QuestIncentiveData> found;                     // what a great shadow has left behind
    int opened_stage = 0;
    std::optional<MatchRun> match;
    List<int> stories;
    List<std::string> messages;
    bool is_story_end = false;        // there are no more areas yet
    Ptr<EntityBigBossData> appeared;  // a boss that the battle has called
};

}  // namespace zel
