/*
 * Decides whether an agent can be employed, what it costs in gold or gems, and carries it out.
 * Ready covers all that has nothing to do with the player's purse, Check adds the purse, and Do
 * pays, unlocks the agent and reports it. Price is asked by all three, so they agree on the sum as
 * long as the player data stays the same. Choices, Condition and Progress supply the list of
 * candidates and the texts beside them.
 */
#include "data/actions/employ.h"

#include "app/services/event_counter.h"
#include "app/util/numbers.h"
#include "data/defs/enums/agent.h"
#include "data/defs/log_parameter.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/common.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_unlock.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

// The result of GetParam is dereferenced untested, so Ready first asks whether the agent exists.
bool IsHere(const UserGameData& player, AGENT_ID id) { return !player.m_AgentUnlockData.GetParam(id)->IsLock(); }

// Whoever comes with gachas comes for gold as soon as there is a price; others wait until the player has gone so far.
bool IsConditionMet(const UserGameData& player, AGENT_ID id) {
    const SO_AgentInitialParam condition = AgentDef::GetUnlockCondition(id);
    if (condition._terms_ptn == AGENT_UNLOCK_TERMS_PTN::GACHA || condition._terms_ptn == AGENT_UNLOCK_TERMS_PTN::EVENT)
        return true;
    // A copy, so that the check works on quest data of its own while the player stays const.
    UserQuestUnlockData quests = player.m_QuestUnlockData;
    return AgentUnlockChecker::CheckUnlock(condition, player.m_AcvRecord.GetMaxBtlScore(),
                                           player.m_AcvRecord.GetIngameUnlockedNum(), quests);
}

}  // namespace

int EmployAgent::Price(const UserGameData& player) const {
    if (with_gems) return AgentDef::GetGemCostEmploy(agent);
    const List<int>& steps = Params::Cmn()->AgentEmployRequireStepCost;
    // An empty list of steps must be ruled out here, or the index below would become -1.
    if (!AgentDef::IsStepupCostTypeEmploy(agent) || steps.empty()) return AgentDef::GetCostEmploy(agent);
    // The last price holds for all who come later.
    return steps[std::min(player.m_AgentUnlockData.GetStepupCostTypeUnlockCnt(), steps.Count() - 1)];
}

Refusal EmployAgent::Ready(const UserGameData& player) const {
    // Comes before the other tests, which look the agent up by its id.
    if (!AgentDef::FindAgent(agent) || AgentDef::IsEmpSecret(agent)) return "雇用できません";
    if (IsHere(player, agent)) return "もう仲間になっています";
    // The message names both friends when there are two, even if one of them is here already.
    if (!AgentDef::CheckEmpPremise(agent, player.m_AgentUnlockData)) {
        const agent_master_tblRow& info = AgentDef::GetAgent(agent);
        std::string friends = AgentDef::GetName(AGENT_ID{info._premise_1});
        if (info._premise_2 > 0) friends += "と" + AgentDef::GetName(AGENT_ID{info._premise_2});
        return friends + "の雇用が必要";
    }
    // Gems spare the player the condition, but not the friends asked for above.
    if (!with_gems && !IsConditionMet(player, agent)) return Condition(agent) + "で雇用できます";
    // A price below 1 means that the agent is not to be had in this currency, not that it is free.
    if (Price(player) < 1) return with_gems ? "ジェムでは雇用できません" : "ゴールドでは雇用できません";
    return {};
}
Refusal EmployAgent::Check(const UserGameData& player) const {
    if (const Refusal why = Ready(player)) return why;
    if (with_gems && Price(player) < 1) return "ジェムでは雇用できません";
    if (with_gems) return player.IsEnoughGem(Price(player)) ? Refusal() : "ジェムが足りません";
    // Through Cost the refusal names the missing sum, which the one for gems does not.
    return Cost{.gold = Price(player)}.Check(player);
}

void EmployAgent::Do(UserGameData& player) const {
    constexpr const char* kUse = "エージェント雇用";
    // Read before the agent joins: one more unlocked agent can move the price to its next step,
    // and the log would then tell a sum that was not paid.
    const int price = Price(player);
    if (with_gems) {
        player.SubGem(price, false);
        EventCounter::Get().AnalyticsLogEvent(
            "spend_virtual_currency",
            {{"virtual_currency_name", "GEM"}, {"item_name", kUse}, {"value", std::to_string(price)}});
    } else {
        Cost{.gold = price}.Pay(player, kUse);
    }
    player.ObtainAgent(agent);
    // The number is taken after ObtainAgent so that it includes the new one, and the step lists
    // are refreshed after the record has it.
    player.m_AcvRecord.SetAgentNum(player.m_AgentUnlockData.GetUnlockNum());
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    Sys::Net()->SendActivityLog(
        "agent_employ",
        {{"agent_id", static_cast<int>(agent)}, {"gold", with_gems ? 0 : price}, {"gem", with_gems ? price : 0}});
}

// ---------------------------------------------------------------------------------------------------------------------

List<AGENT_ID> EmployAgent::Choices(const UserGameData& player) {
    constexpr AGENT_ID kFirst{1};
    List<AGENT_ID> choices;
    for (const AGENT_ID id : Sys::DataStore()->m_AgentSortedIdList)
        if (id != kFirst && static_cast<int>(id) <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM && !AgentDef::IsEmpSecret(id))
            choices.push_back(id);
    // Both groups keep the order of the sorted id list: from 5, 2, 7 with 2 already here comes 5,
    // 7, 2.
    std::ranges::stable_partition(choices, [&](AGENT_ID id) { return !IsHere(player, id); });
    return choices;
}

std::string EmployAgent::Condition(AGENT_ID agent) { return AgentDef::GetUnlockTerms(agent); }
std::string EmployAgent::Progress(const UserGameData& player, AGENT_ID agent) {
    switch (AgentDef::GetUnlockCondition(agent)._terms_ptn) {
        case AGENT_UNLOCK_TERMS_PTN::QUEST_STAGE: {
            UserQuestUnlockData quests = player.m_QuestUnlockData;
            // Counts stages cleared without a gap from the first: with 1, 2, 3 and 5 cleared it
            // ends at 3. At 0 there is no stage to look up, and the text shows a dash.
            int last = 0;  // of the story's stages, in their order
            while (quests.IsStageClear(last + 1, false)) ++last;
            const Ptr<QuestStageData> stage = last > 0 ? QuestDef::GetStageData(last) : nullptr;
            if (!stage) return "現在 【 - 】";
            const QuestAreaData& area = stage->AreaData();
            return fmt::format("現在 【{} {}-{}】", area.m_AreaName, area.m_AreaNo, stage->m_StageNo);
        }
        case AGENT_UNLOCK_TERMS_PTN::SCORE:
            return fmt::format("現在 【 {} 】", UniUtil::Get3ketaFormatStr(player.m_AcvRecord.GetMaxBtlScore()));
        case AGENT_UNLOCK_TERMS_PTN::MISSION:
            return fmt::format("現在 【 {} 】", UniUtil::Get3ketaFormatStr(player.m_AcvRecord.GetIngameUnlockedNum()));
        // Agents with other terms, such as those from gachas or events, have no progress to show.
        default:
            return "";
    }
}

}  // namespace zel
