/*
 * Answers questions about an agent from its master row: its colour, its camps and the support they
 * give, its family, and the terms on which it joins. Camp support runs in three steps:
 * GetCampCounts counts the party, GetCampLevels turns the counts into levels, and
 * GetCampBuffSkills turns a camp and its level into a skill. Terms for joining come from the
 * unlock condition and are put into words for the player. The functions change nothing; the
 * player's own data enters only where CheckEmpPremise is handed it.
 */
#include "data/player/agent_info.h"

#include "app/util/numbers.h"
#include "data/defs/enums/agent.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/skill.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "engine/base/text.h"

namespace zel::AgentDef {

// Color takes channels from 0 to 1, hence the division of values out of 255. An unknown type is
// white.
Color GetAgentTypeColor(AGENT_TYPE type) {
    switch (type) {
        case AGENT_TYPE::ATTACK:
            return {1, 0, 0, 1};
        case AGENT_TYPE::DEFENSE:
            return {1, 235 / 255.0f, 4 / 255.0f, 1};
        case AGENT_TYPE::TECHNICAL:
            return {80 / 255.0f, 110 / 255.0f, 1, 1};
        case AGENT_TYPE::SPECIAL:
            return {1, 0, 1, 1};
        default:
            return {1, 1, 1, 1};
    }
}

// ---- Camps and likenesses -------------------------------------------------------------------------------------------

std::string GetCampName(AGENT_CAMP camp) {
    // Indexed by the camp's number, so a new camp needs its name at the same place here as in
    // AGENT_CAMP. The empty first entry is for no camp.
    static constexpr const char* AgentCampLabelTbl[] = {
        "",         "エージェント", "メーガス・クラブ", "オウカ", "ブルーハット", "ターニア",  "ウェリントン",
        "フォース", "バラクーダ",   "ダッフブルク",     "黒檀",   "デベロ",       "ヴィジョン"};
    // A negative number becomes a huge one when cast to an unsigned type, so the single comparison
    // below catches both ends.
    const auto place = static_cast<std::size_t>(camp);
    return place < std::size(AgentCampLabelTbl) ? AgentCampLabelTbl[place] : "";
}
std::string GetCampName(const List<AGENT_CAMP>& camps) {
    // Camps without a name are left out together with their separator, so the text has no stray
    // slash.
    std::string names;
    for (const AGENT_CAMP camp : camps)
        if (const std::string name = GetCampName(camp); !name.empty()) names += (names.empty() ? "" : " / ") + name;
    return names;
}
// A negative entry in the table is taken as 0, the value for no camp.
AGENT_CAMP GetPrimaryCamp(AGENT_ID agent_id) { return static_cast<AGENT_CAMP>(std::max(GetAgent(agent_id)._camp1, 0)); }
List<AGENT_CAMP> GetCamp(AGENT_ID agent_id) {
    const agent_master_tblRow& agent = GetAgent(agent_id);
    List<AGENT_CAMP> camps;
    // The first camp stays in front. Dropping numbers outside the enum also lets GetCampCounts use
    // the result as an index.
    for (const int camp : {agent._camp1, agent._camp2})
        if (camp > 0 && camp < static_cast<int>(AGENT_CAMP::MAX_NUM)) camps.push_back(static_cast<AGENT_CAMP>(camp));
    return camps;
}
ByCamp GetCampCounts(const List<AGENT_ID>& agent_ids) {
    ByCamp counts{};
    // Empty places in the party are skipped. An agent of two camps counts for both, so the counts
    // can add up to more than the party.
    for (const AGENT_ID agent : agent_ids)
        if (agent != AGENT_ID{})
            for (const AGENT_CAMP camp : GetCamp(agent)) ++counts[static_cast<std::size_t>(camp)];
    return counts;
}
ByCamp GetCampLevels(const List<AGENT_ID>& agent_ids) {
    constexpr int kHighest = 3;
    ByCamp levels = GetCampCounts(agent_ids);
    const bool on = IsRemoteOn("CampBuffEnable");
    // One member gives level 0, three give 2, and four or more give 3; a camp without members
    // falls to -1. With the remote switch off every camp gets -1.
    for (int& level : levels) level = on ? std::min(level - 1, kHighest) : -1;
    return levels;
}
List<ArmsSkillParam> GetCampBuffSkills(AGENT_CAMP camp, int level) {
    // Camp 3 at level 2 is skill 800302. The level must not be -1 here, as that would step into
    // the numbers below the camp's own.
    const ArmsSkillParam skill = ArmsDef::GetArmsPassiveSkill(800000 + 100 * static_cast<int>(camp) + level);
    return skill ? List<ArmsSkillParam>{skill} : List<ArmsSkillParam>();
}

bool CheckSameness(AGENT_ID id_1, AGENT_ID id_2) {
    // A sameness of 0 means no family, so two agents without one don't count as the same person.
    return GetSameness(id_1) > 0 && GetSameness(id_1) == GetSameness(id_2);
}
bool CheckUdura(AGENT_ID agent_id) { return Params::Skill()->UduraAgentSameneses.Contains(GetSameness(agent_id)); }

// ---- Joining --------------------------------------------------------------------------------------------------------

std::string GetUnlockTerms(AGENT_ID id) {
    const SO_AgentInitialParam condition = GetUnlockCondition(id);
    switch (condition._terms_ptn) {
        case AGENT_UNLOCK_TERMS_PTN::QUEST_STAGE:
            // The stage may be unknown, and then the text falls back to dashes, as it does for
            // terms that can't be put in numbers.
            if (const Ptr<QuestStageData> stage = QuestDef::GetStageData(condition._terms_stage_id))
                return fmt::format("{} {}-{}クリア", stage->AreaData().m_AreaName, stage->AreaData().m_AreaNo,
                                   stage->m_StageNo);
            return "---";
        case AGENT_UNLOCK_TERMS_PTN::SCORE:
            return fmt::format("タワースコア{}以上", UniUtil::Get3ketaFormatStr(condition._terms_score));
        case AGENT_UNLOCK_TERMS_PTN::MISSION:
            return fmt::format("ミッション達成数{}以上", UniUtil::Get3ketaFormatStr(condition._terms_mission));
        default:
            return "---";
    }
}
bool CheckEmpPremise(AGENT_ID id, const UserAgentUnlockData& unlock_data) {
    const agent_master_tblRow& agent = GetAgent(id);
    // Both premises must have joined. An entry of 0 or less asks for nobody, so an agent without
    // premises passes.
    return std::ranges::none_of(std::array{agent._premise_1, agent._premise_2}, [&](int premise) {
        return premise > 0 && unlock_data.GetParam(AGENT_ID{premise})->IsLock();
    });
}

}  // namespace zel::AgentDef
