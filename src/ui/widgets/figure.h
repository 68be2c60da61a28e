// An agent from head to foot, with the light around them and what glows over them:
//
//   {"name": "Figure", "AgentFigure": {"width": 480, "height": 720, "depth": 2}}
//
//   Figure->Show(AGENT_ID{95});                                // with their own aura
//   Figure->Show(*player.m_AgentUnlockData.GetParam(agent));   // … or that of the costume they wear
//   Figure->SetPart(AGENT_TEX_PARTS::SATELLITE_AURA, true);    // of a state
//   Figure->SetMood("sad");                                    // or hurt, angry, glad, "": art/Agents/people.txt
//
// All of it takes the figure's size, depth and alpha, stays inside its panel's clipping, and goes with the agent.
#pragma once

#include "engine/widget/sprite.h"

namespace zel {

NUMBER_ID(AGENT_ID);
class EffectBase;
enum class AGENT_EQUIP_STAND_EFFECT : int;
enum class AGENT_TEX_PARTS : int;
enum class SKILL_TRANCE_COLOR : int;
struct AgentUnlockParam;

// Of the atlas "Faces", for places that show all kinds of things.
std::string StandSprite(AGENT_ID agent, std::string_view mood = "");

class AgentFigure : public Sprite {
    COMPONENT(AgentFigure, Sprite)

    // The same agent again keeps what is there already.
    void Show(AGENT_ID agent, AGENT_EQUIP_STAND_EFFECT worn = {});
    void Show(const AgentUnlockParam& agent);

    void SetPart(AGENT_TEX_PARTS part, bool flag);
    bool HasPart(AGENT_TEX_PARTS part) const { return m_Parts.contains(part); }
    void Darken();  // nothing around or over them, until they are shown again
    void SetMood(std::string_view mood);
    void Wince();             // for a moment
    void PaintMoods() const;  // those that come in the middle of a battle
    void SetTrance(bool flag, SKILL_TRANCE_COLOR colour);
    void SetSkining(bool flag);

  private:
    void OnFrame() override;
    void look();
    void glow(Ref<Sprite>& over, bool flag, Color colour);

    AGENT_ID m_Agent{};
    std::string m_Mood;
    float m_Winces = 0;  // seconds
    std::map<AGENT_TEX_PARTS, Ref<EffectBase>> m_Parts;
    Ref<Sprite> m_Trance, m_Skining;
};

}  // namespace zel
