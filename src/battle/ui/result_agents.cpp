/*
 * Fills one frame with an agent's picture, level, experience and status, and animates the growth a
 * battle brought. ApplyData stores where the agent started; SetShare then redraws everything for a
 * share from 0 to 1 between that start and the agent's present state. It reports when the shown
 * level has risen, so that the caller can play a sound.
 */
#include "battle/ui/result_agents.h"

#include "app/services/effect.h"
#include "app/util/numbers.h"
#include "battle/records/battle_counts.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUIQuestResultAgentFrame, AgentPicUI, Sprite_ExpBar, Label_Name, (Label_Comment, Optional), Label_Lv,
       Label_Get_Exp, Label_DiffExp, (Label_Status, Optional), Obj_LevelUp)

void BattleUIQuestResultAgentFrame::ApplyData(const Ptr<AgentUnlockParam>& agent, const PlayerStartedParam& started,
                                              int exp) {
    m_Agent = agent;
    m_StartLevel = m_DispLevel = started._agent_lv;
    m_StartExp = started._agent_exp;
    AgentPicUI->Set(BustSprite(agent->_agent_id) + "_glad");
    Label_Name->text = AgentDef::GetName(agent->_agent_id);
    if (Label_Comment) Label_Comment->text = AgentDef::GetCommentData(agent->_agent_id)._battle_result_comment;
    Label_Get_Exp->text = fmt::format("EXP +{}", exp);
    Obj_LevelUp->SetActive(false);
    // Draws the starting state, and so must follow the start values and the hidden level-up sign.
    SetShare(0);
}

bool BattleUIQuestResultAgentFrame::SetShare(float share) {
    const AgentUnlockParam& agent = *m_Agent;
    // From 1000 to 1600 a share of 0.5 gives 1300.
    const int exp = m_StartExp + static_cast<int>(static_cast<float>(agent._exp - m_StartExp) * share);
    const int grow = AgentDef::GetAgent(agent._agent_id)._exp_grow;
    // On the way the level can neither fall below the one shown nor pass the final one; at the end
    // the stored level is taken as it is.
    const int lv =
        share >= 1 ? agent._lv : std::clamp(AgentDef::GetLevelFromExp(grow, agent._grow, exp), m_DispLevel, agent._lv);
    const int from = AgentDef::GetNextLevelExp(grow, lv), to = AgentDef::GetNextLevelExp(grow, lv + 1);
    const bool top = lv >= agent.GetMaxLevel();
    // With 1300 between 1200 and 1400 the bar is half full and 100 are missing. The test for `to
    // <= from` keeps the division from meeting zero.
    Sprite_ExpBar->fill = top || to <= from ? 1 : static_cast<float>(exp - from) / static_cast<float>(to - from);
    Label_DiffExp->text = top ? "MAX" : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(std::max(to - exp, 0)));
    Label_Lv->text = fmt::format("Lv {}", lv);
    Label_Lv->color = top ? Color{1, 0.45f, 0.35f, 1} : Color{1, 1, 1, 1};
    if (Label_Status) {
        const auto status = [&](int level) {
            return AgentDef::GetOwnLevelStatus(agent._agent_id, level, agent._aptitude);
        };
        const AgentBaseParam then = status(m_StartLevel), now = status(lv), end = status(agent._lv);
        // What will be added has its place from the start, unseen.
        const auto value = [&](const char* name, int AgentBaseParam::*field, int more) {
            // `more` is added to both ends and so does not count as growth.
            const int growth = now.*field - then.*field, whole = end.*field - then.*field;
            const std::string all = std::to_string(now.*field + more), added = fmt::format("(+{})", growth);
            if (whole <= 0) return fmt::format("{} {}", name, all);
            // Pads to the final length with unseen zeros. Growing from 980 to 1020, the last text
            // 1020(+40) has 9 characters; 990(+10) has 8 and gets one zero.
            const std::size_t room = fmt::format("{}(+{})", end.*field + more, whole).size();
            const std::size_t seen = all.size() + added.size();
            return fmt::format("{} {}[{}]{}[ffffff00]{}[-][-]", name, all, growth > 0 ? "8fe07a" : "ffffff00", added,
                               std::string(std::max(room, seen) - seen, '0'));
        };
        Label_Status->text = value("HP", &AgentBaseParam::_hp, agent._add_hp) + "   " +
                             value("攻撃", &AgentBaseParam::_attack, agent._add_attack) + "   " +
                             value("シールド", &AgentBaseParam::_durability, agent._add_durability);
    }
    // m_DispLevel remembers the highest level shown, so each rise is reported once, even if it
    // skips levels.
    if (lv <= m_DispLevel) return false;
    m_DispLevel = lv;
    // Asked before the sign is switched on below: the effect plays only at the first rise after
    // ApplyData.
    if (!Obj_LevelUp->ActiveSelf()) {
        const Vec3 at = AgentPicUI->Host().WorldPosition();
        Sys::Effect()->CreateEffect(EFFECT_NO{106}, at.x, at.y, 1.3f);
    }
    Obj_LevelUp->SetActive(true);
    return true;
}

}  // namespace zel
