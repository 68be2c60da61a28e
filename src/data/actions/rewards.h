// What a mail or an achievement gives to the player, and what windows tell of it afterwards.
#pragma once

#include "data/defs/reward.h"
#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct EntityIncentive;
struct UserGameData;

struct Received {
    List<QuestIncentiveData> rewards;
    List<AGENT_ID> agents;  // that are new to the player, who wants to see them arrive
};

QuestIncentiveData RewardOf(const EntityIncentive& gift);
bool IsArmsReward(const QuestIncentiveData& reward);  // these need room
// False when there is no room for it; then nothing has changed. Materials of an event go to the storage of that number.
bool Receive(UserGameData& player, const QuestIncentiveData& reward, const std::string& from, Received& received,
             int storage = 0);
// What finds no room waits in the mail box, under that title.
void ReceiveOrMail(UserGameData& player, QuestIncentiveData reward, const std::string& from, Received& received,
                   int storage = 0, const std::string& title = "");

inline constexpr const char* kNoRoom = "武具の所持枠がいっぱいです。\n武具を解体するか、枠をひろげてください。";

}  // namespace zel
