/*
 * Fills an agent's tile from its unlock record and the marks the caller passes in, and lays out
 * camp emblems in whatever list of places it is given.
 */
#include "screens/agents/tile.h"

#include "data/defs/names/sprites.h"
#include "data/player/agent_def.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "engine/record/fields.h"
#include "screens/arms/tile.h"

namespace zel {

FIELDS(AgentTile, Face, Sprite_Kind, Camps, Label_Level, Label_Mark, Root_Mark, Mark_News, Mark_Chosen)

void AgentTile::Show(const AgentUnlockParam& agent, bool chosen, const std::string& mark, bool has_news) {
    Face->Set(fmt::format("agent_{}", static_cast<int>(agent._agent_id)));
    Sprite_Kind->Set(TypeSprite(AgentDef::GetType(agent._agent_id)));
    ShowCamps(Camps, agent._agent_id);
    Label_Level->text = fmt::format("Lv{}", agent._lv);
    // Both branches set a colour, so a tile filled again for a lower agent loses the gold.
    Label_Level->color = agent.IsMaxLevel() ? Color::Hex(0xffe14a) : Color();
    Root_Mark->SetActive(!mark.empty());
    Label_Mark->text = mark;
    Mark_News->SetActive(has_news);
    Mark_Chosen->SetActive(chosen);
}

void ShowCamps(const List<Ref<Sprite>>& places, AGENT_ID agent) {
    const List<AGENT_CAMP> camps = AgentDef::GetCamp(agent);
    for (int i = 0; i < places.Count(); ++i) {
        // Places past the last camp are switched off: one camp and two places leave the second
        // empty. Camps beyond the last place are not shown.
        places[i]->Host().SetActive(i < camps.Count());
        if (i < camps.Count()) places[i]->Set(CampSprite(camps[i]));
    }
}

}  // namespace zel
