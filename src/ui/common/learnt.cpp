#include "ui/common/learnt.h"

#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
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

FIELDS(NewSkillWindow, Skill, Label_Title, Label_Name, Label_Desc, Label_Turns)
PREVIEW(NewSkillWindow, "アン", SKILL_ID{22})

Learnt LearntSince(const AgentUnlockParam& agent, int level) {
    Learnt learnt{AgentDef::GetName(agent._agent_id)};
    if (agent._lv <= level) return learnt;
    const agent_master_tblRow& info = AgentDef::GetAgent(agent._agent_id);
    const int traits[] = {info._passive_skill_01_up, info._passive_skill_02_up};
    for (int slot = 1; slot <= 2; ++slot) {
        const int at = AgentDef::GetAgentPassiveSkillNext(agent._agent_id, slot, level);
        if (at > level && at <= agent._lv)
            learnt.traits.push_back(fmt::format("特性{}【{}】を習得しました", slot,
                                                ArmsDef::GetArmsPassiveSkill(traits[slot - 1])._skill_name));
    }
    const int skills[] = {info._skill_01, info._skill_02, info._skill_03};
    for (int i = AgentDef::GetSkillsFrameNum(level); i < AgentDef::GetSkillsFrameNum(agent._lv); ++i)
        learnt.skills.push_back(SKILL_ID{skills[i]});
    if (AgentDef::IsUpgradeSkill(agent._lv)) {
        const AgentSkillParam now = agent.GetSkill();
        const auto tell = [&](SKILL_ID old, const UISkillParam& skill) {
            if (old == SKILL_ID{}) return;
            const std::string& name = SkillDef::GetSkillName(old);
            learnt.stronger.push_back(fmt::format("{}：再使用まで{}ターン",
                                                  name == skill._name ? name : name + " → " + skill._name,
                                                  skill._require_turn));
        };
        for (std::size_t i = 0; i < std::size(skills); ++i) tell(SKILL_ID{skills[i]}, now.skills[i]);
        tell(AgentDef::GetTagSkill(agent._agent_id), now.tag_skill);
    }
    std::erase(learnt.skills, SKILL_ID{});
    learnt.is_top = agent.IsMaxLevel() && !agent.IsGrowMax();
    return learnt;
}

Routine TellLearnt(Component& /*owner*/, Learnt learnt) {
    for (const std::string& trait : learnt.traits) co_await Tell(learnt.who, trait);
    for (const SKILL_ID skill : learnt.skills) co_await Open<NewSkillWindow>(learnt.who, skill);
    if (!learnt.stronger.empty()) {
        std::string words = "スキルが強化されました";
        for (const std::string& skill : learnt.stronger) words += "\n" + skill;
        co_await Tell(learnt.who, words);
    }
    if (learnt.is_top) co_await Tell(learnt.who, "レベルが上限に達しました。\n進化させると、もっと強くなれます");
}

void NewSkillWindow::OnOpen(const std::string& who, SKILL_ID skill) {
    Label_Title->text = fmt::format("{}の新しいスキル", who);
    const UISkillParam param = SkillDef::GetSkillParam(skill, false);
    ShowSkillIcon(*Skill, param);
    Label_Name->text = param._name;
    Label_Desc->text = param._desc;
    Label_Turns->text = fmt::format("必要ターン：{}", param._require_turn);
}

}  // namespace zel
