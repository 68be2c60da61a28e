/*
 * Turns gifts into rewards and hands them over, noting in one Received what windows show later.
 * ReceiveOrMail tries Receive first and mails what that turns down.
 */
#include "data/actions/rewards.h"

#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"

namespace zel {

NUMBER_ID(AGENT_ID);

QuestIncentiveData RewardOf(const EntityIncentive& gift) {
    return {static_cast<INCENTIVE_KIND>(gift.kind), gift.data, gift.count, gift.title, gift.item_lv, gift.item_grow};
}
bool IsArmsReward(const QuestIncentiveData& reward) {
    return reward.m_Kind == INCENTIVE_KIND::ITEM && ItemDef::IsArms(reward.m_Data);
}

bool Receive(UserGameData& player, const QuestIncentiveData& reward, const std::string& from, Received& received,
             int storage) {
    constexpr int kNoPlace = -2;
    // Has to be asked before the reward is applied, which may unlock the agent. The bounds keep
    // GetParam to numbers that the list has.
    const bool is_new = reward.m_Kind == INCENTIVE_KIND::AGENT && reward.m_Data > 0 &&
                        reward.m_Data < player.m_AgentUnlockData._agents.Count() &&
                        player.m_AgentUnlockData.GetParam(AGENT_ID{reward.m_Data})->IsLock();
    if (player.ApplyIncentive(reward, from, storage) == kNoPlace) return false;
    received.rewards.push_back(reward);
    if (is_new) received.agents.push_back(AGENT_ID{reward.m_Data});
    return true;
}
void ReceiveOrMail(UserGameData& player, QuestIncentiveData reward, const std::string& from, Received& received,
                   int storage, const std::string& title) {
    if (Receive(player, reward, from, received, storage)) return;
    const Ptr<MailIncentive> mail = player.m_MailBoxData._receive->AddItem(reward);
    if (!title.empty()) mail->_title = title;
    mail->_infinite = true;
    // Set on this function's own copy, after the mail was made from it. The reward is listed
    // though it was mailed, but no agent is noted as arrived.
    reward.m_IsMailed = true;
    received.rewards.push_back(reward);
}

}  // namespace zel
