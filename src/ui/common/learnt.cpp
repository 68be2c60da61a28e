/*
 * Compares an agent's present level with an earlier one and tells the player what opened in
 * between. LearntSince fills a Learnt from the agent tables: trait messages first, then skills,
 * then whether the level has reached its cap. TellLearnt awaits one box after another in that same
 * order, and NewSkillWindow shows a single skill.
 */
#include "ui/common/learnt.h"

#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

FIELDS(NewSkillWindow, Skill, Label_Title, Label_News, Label_Name, Label_Desc, Label_Turns)
PREVIEW(NewSkillWindow, "アン", SkillDef::GetSkillParam(SKILL_ID{22}, false))

Learnt LearntSince(const AgentUnlockParam& agent, int level) {
    Learnt learnt{AgentDef::GetName(agent._agent_id)};
    if (agent._lv <= level) return learnt;
    const agent_master_tblRow& info = AgentDef::GetAgent(agent._agent_id);
    const int traits[] = {info._passive_skill_01_up, info._passive_skill_02_up};
    for (int slot = 1; slot <= 2; ++slot) {
        // Slots count from 1, the traits array from 0. A trait is new if its level lies above the
        // old one and not above the present one: going from 10 to 20, one at 20 counts and one at
        // 10 doesn't.
        const int at = AgentDef::GetAgentPassiveSkillNext(agent._agent_id, slot, level);
        if (at > level && at <= agent._lv)
            learnt.traits.push_back(fmt::format("特性{}【{}】を習得しました", slot,
                                                ArmsDef::GetArmsPassiveSkill(traits[slot - 1])._skill_name));
    }
    const int skills[] = {info._skill_01, info._skill_02, info._skill_03};
    // The frame counts serve as indices: 1 frame before and 3 now adds skills[1] and skills[2].
    // The count may not go beyond 3, the size of the array.
    for (int i = AgentDef::GetSkillsFrameNum(level); i < AgentDef::GetSkillsFrameNum(agent._lv); ++i)
        learnt.skills.push_back(SkillDef::GetSkillParam(SKILL_ID{skills[i]}, false));
    if (AgentDef::IsUpgradeSkill(agent._lv)) {
        const AgentSkillParam now = agent.GetSkill();
        learnt.skills.insert(learnt.skills.end(), now.skills.begin(), now.skills.end());
        learnt.skills.push_back(now.tag_skill);
    }
    // Runs after both sources have been added, so that no window opens for a skill without a name.
    std::erase_if(learnt.skills, [](const UISkillParam& skill) { return skill._name.empty(); });
    learnt.is_top = agent.IsMaxLevel() && !agent.IsGrowMax();
    return learnt;
}

Routine TellLearnt(Component& /*owner*/, Learnt learnt) {
    for (const std::string& trait : learnt.traits) co_await Tell(learnt.who, trait);
    for (const UISkillParam& skill : learnt.skills) co_await Open<NewSkillWindow>(learnt.who, skill);
    if (learnt.is_top) co_await Tell(learnt.who, "レベルが上限に達しました。\n進化させると、もっと強くなれます");
}

void NewSkillWindow::OnOpen(const std::string& who, const UISkillParam& skill) {
    Label_Title->text = who;
    Label_News->text = skill.IsUpgrade ? "スキルが強化されました" : "新しいスキルが開放されました";
    ShowSkillIcon(*Skill, skill);
    Label_Name->text = skill._name;
    Label_Desc->text = skill._desc;
    Label_Turns->text = fmt::format("必要ターン：{}", skill._require_turn);
}

}  // namespace zel
