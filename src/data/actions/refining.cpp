/*
 * Works out where a climb may begin, and pays first clears for floors that count as won but lie
 * above the stored progress. Check must pass before Do, which uses the area without testing it.
 */
#include "data/actions/refining.h"

#include "data/defs/enums/quest.h"
#include "data/player/arms.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"

namespace zel {

List<int> FloorsToBeginAt(int reached) {
    constexpr int kStep = 50;
    const int most = ParseNumber(RemoteParam("RefineTowerStartLimit")).value_or(99999999);
    List<int> floors{1};
    // The foot is there in any case, and a step must lie below the floor reached: 120 gives 1, 50
    // and 100, while 100 gives just 1 and 50.
    for (int floor = kStep; floor < reached && floor <= most; floor += kStep) floors.push_back(floor);
    return floors;
}

Refusal CatchUpFloors::Check(const UserGameData& player) const {
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(area_id);
    if (!area || !player.m_QuestUnlockData.HasUnlockParam(area_id)) return "";
    for (const Ptr<QuestUnlockParam>& param : player.m_QuestUnlockData._areas)
        if (param->_area_id == area_id && param->_stage_progress < std::min(won, area->GetStageCount())) return {};
    return "";
}

List<QuestIncentiveData> CatchUpFloors::Do(UserGameData& player) const {
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(area_id);
    QuestUnlockParam& progress = player.m_QuestUnlockData.GetUnlockParam(area_id);
    List<QuestIncentiveData> rewards;
    while (progress._stage_progress < std::min(won, area->GetStageCount())) {
        // The progress rises before the prize is looked at, so a floor without one is passed
        // rather than tried forever. From 3 with 5 won, floors 4 and 5 are paid.
        const Ptr<QuestStageData> stage = area->GetStageData(++progress._stage_progress);
        QuestIncentiveData reward = QuestDef::GetFirstClearReward(*stage, false, false, *player.m_Inventory._arms);
        if (reward.m_Kind == INCENTIVE_KIND::NONE) continue;
        reward.m_Title = "初回クリア報酬";
        rewards.push_back(player.GiveIncentive(reward, "イベントステージ初回クリア報酬"));
    }
    return rewards;
}

}  // namespace zel
