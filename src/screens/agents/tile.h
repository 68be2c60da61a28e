// An agent in a list: {"template": "Prefab/UI/Agent/Tile", "agent": "OnClickAgent", "size": 130}.
#pragma once

#include "ui/widgets/tiles.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct AgentUnlockParam;

class AgentTile : public Component {
    COMPONENT(AgentTile, Component)
    Ref<Sprite> Face, Sprite_Kind;
    List<Ref<Sprite>> Camps;
    Ref<Label> Label_Level, Label_Mark;
    Ref<SceneObject> Root_Mark, Mark_News, Mark_Chosen;

    // The mark is a word across the face: "助っ人", "お試し".
    void Show(const AgentUnlockParam& agent, bool chosen, const std::string& mark = "", bool has_news = false);
};

// The emblems of its camps: one, or two.
void ShowCamps(const List<Ref<Sprite>>& places, AGENT_ID agent);

}  // namespace zel
