// An arm, an accessory or a camp cat in a list, with what one wants to know at a glance. Its look is
// {"template": "Prefab/UI/Arms/Tile", "tile": "OnClickThing", "size": 128}.
#pragma once

#include "data/player/arms.h"
#include "ui/widgets/tiles.h"

namespace zel {

struct AgentUnlockParam;

class ThingTile : public Component {
    COMPONENT(ThingTile, Component)
    Ref<StarRow> Stars;
    Ref<Sprite> Wearer;
    Ref<SceneObject> Mark_Locked, Mark_Favorite, Mark_Chosen, Shade_Off;
    Ref<SceneObject> Mark_Ready;  // to evolve; a list that leads there shows it

    void Show(const ArmsInventory& arms);
    void Show(const CampCatInventory& cat);
    // Ones that can't be chosen are dim.
    void Choose(bool chosen, bool choosable = true);
    void Clear();  // an empty place

  private:
    void Mark(AGENT_ID wearer, bool locked, bool favorite);
};

// Pictures of whatever lies in a bag.
void ShowItem(Sprite& picture, int item);
void ShowItem(ItemIcon& icon, int item, const std::string& number = "");
void ShowOutline(ItemIcon& icon, ARMS_KIND kind, bool is_open = true);  // in an empty place: what would fit
void Glitter(ItemIcon& icon, int item);                                 // where it stands alone: rare ones do
// Such a light over an object, in place of the one before, for as long as the object is there.
void Glitter(SceneObject& host, int effect, int depth, float scale = 1);
// The frame around what was made for its wearer; nothing around anything else, or where there is no item.
void FrameMatch(Sprite& picture, const ArmsInventory* item, const AgentUnlockParam& wearer);
AGENT_ID OwnerOf(const ArmsInventory& item);  // whom it was made for; 0: for anybody
// What its two skills are while that agent wears it; some may be none.
List<ArmsSkillParam> SkillsOn(const ArmsInventory& item, AGENT_ID agent);
// "(Lv20で強化)": what a higher level brings there, or "なし" where nothing is nor comes.
std::string SkillLater(const ArmsInventory& item, int slot, bool has_skill);
std::string KindName(const ArmsInventory& item);      // "GUN", "ACC"
std::string StrengthName(const ArmsInventory& item);  // "攻撃力": what stands for the whole item

}  // namespace zel
