#include "battle/ui/result_agents.h"

#include "app/services/effect.h"
#include "app/util/numbers.h"
#include "battle/records/battle_counts.h"
#include "battle/ui/skill_board.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(BattleUIQuestResultAgentFrame, AgentPicUI, Sprite_ExpBar, Label_Name, (Label_Comment, Optional), Label_Lv,
       Label_Get_Exp, Label_DiffExp, (Label_Status, Optional), Obj_LevelUp)
FIELDS(NewSkillWindow, Skill, Label_Title, Label_Name, Label_Desc)
PREVIEW(NewSkillWindow, "アン", SKILL_ID{22})

void BattleUIQuestResultAgentFrame::ApplyData(const Ptr<AgentUnlockParam>& agent, const PlayerStartedParam& started,
                                              int exp) {
    m_Agent = agent;
    m_StartLevel = m_DispLevel = started._agent_lv;
    m_StartExp = started._agent_exp;
    AgentPicUI->Set(fmt::format("agent_img_{:02}_glad", static_cast<int>(agent->_agent_id)));
    Label_Name->text = AgentDef::GetName(agent->_agent_id);
    if (Label_Comment) Label_Comment->text = AgentDef::GetCommentData(agent->_agent_id)._battle_result_comment;
    Label_Get_Exp->text = fmt::format("EXP +{}", exp);
    Obj_LevelUp->SetActive(false);
    SetShare(0);
}

bool BattleUIQuestResultAgentFrame::SetShare(float share) {
    const AgentUnlockParam& agent = *m_Agent;
    const int exp = m_StartExp + static_cast<int>(static_cast<float>(agent._exp - m_StartExp) * share);
    const int grow = AgentDef::GetAgent(agent._agent_id)._exp_grow;
    const int lv =
        share >= 1 ? agent._lv : std::clamp(AgentDef::GetLevelFromExp(grow, agent._grow, exp), m_DispLevel, agent._lv);
    const int from = AgentDef::GetNextLevelExp(grow, lv), to = AgentDef::GetNextLevelExp(grow, lv + 1);
    const bool top = lv >= agent.GetMaxLevel();
    Sprite_ExpBar->fill = top || to <= from ? 1 : static_cast<float>(exp - from) / static_cast<float>(to - from);
    Label_DiffExp->text = top ? "MAX" : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(std::max(to - exp, 0)));
    Label_Lv->text = fmt::format("Lv {}", lv);
    Label_Lv->color = top ? Color{1, 0.45f, 0.35f, 1} : Color{1, 1, 1, 1};
    if (Label_Status) {
        const auto status = [&](int level) {
            return AgentDef::GetOwnLevelStatus(agent._agent_id, level, agent._aptitude);
        };
        const AgentBaseParam now = status(lv), then = status(m_StartLevel);
        const auto value = [](const char* name, int all, int growth) {
            return fmt::format("{} {}", name, all) + (growth > 0 ? fmt::format("[8fe07a](+{})[-]", growth) : "");
        };
        Label_Status->text =
            value("HP", now._hp + agent._add_hp, now._hp - then._hp) + "   " +
            value("攻撃", now._attack + agent._add_attack, now._attack - then._attack) + "   " +
            value("シールド", now._durability + agent._add_durability, now._durability - then._durability);
    }
    if (lv <= m_DispLevel) return false;
    m_DispLevel = lv;
    if (!Obj_LevelUp->ActiveSelf()) {
        const Vec3 at = AgentPicUI->Host().WorldPosition();
        Sys::Effect()->CreateEffect(EFFECT_NO{106}, at.x, at.y, 1.3f);
    }
    Obj_LevelUp->SetActive(true);
    return true;
}

// ---- What that opened -----------------------------------------------------------------------------------------------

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
    ShowSkillIcon(*Skill, skill);
    Label_Name->text = SkillDef::GetSkillName(skill);
    Label_Desc->text = SkillDef::GetDescription(skill, 0);
}

}  // namespace zel
