// All about an arm, an accessory or a camp cat, with its marks. Answers whether the player wants to make it stronger.
//
//   if (co_await Open<ArmsDetail>(item)) co_await Open<GrowArmsWindow>(item->_idx);
//   co_await Open<ArmsDetail>(3301);                       // one that isn't the player's, as it will be at its best
//   if (co_await Open<CatDetail>(cat)) …
//   co_await ShowThing(*this, item);                       // whatever it is
#pragma once

#include "data/player/arms.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
class ProgressBar;
class StarRow;

class ArmsDetail : public Window<> {
    COMPONENT(ArmsDetail, Window<>)
    Ref<ItemIcon> Icon;
    Ref<Sprite> Sprite_Type, Face_Wearer, Face_Owner;
    Ref<StarRow> Stars;
    Ref<Label> Label_Name, Label_Kind, Label_Level, Label_Next, Label_Figures, Label_Values, Label_Owned, Label_Wearer,
        Label_Locked, Label_Favorite;
    Ref<RowList> List_Skills;
    Ref<ProgressBar> Bar;
    Ref<SceneObject> Root_Mine, Button_Lock, Button_Favorite, Button_Grow, Mark_Locked, Mark_Favorite;

    void OnOpen(const Ptr<ArmsInventory>& item, bool may_change = true);           // false: also somebody else's
    void OnOpen(const Ptr<ArmsInventory>& item, AGENT_ID agent, bool may_change);  // for whom it is being chosen
    void OnOpen(int item_id);
    void OnClickLock();
    void OnClickFavorite();
    void OnClickGrow() { Answer(); }

  private:
    void Show(const ArmsInventory& item, AGENT_ID agent);
    void ShowMarks();
    Ptr<ArmsInventory> m_Item;
};

class CatDetail : public Window<> {
    COMPONENT(CatDetail, Window<>)
    Ref<ItemIcon> Icon;
    Ref<StarRow> Stars;
    Ref<Label> Label_Name, Label_Camp, Label_About, Label_Owned, Label_Locked, Label_Favorite;
    Ref<Sprite> Sprite_Camp;
    Ref<RowList> List_Skills;
    Ref<SceneObject> Root_Mine, Mark_Locked, Mark_Favorite;

    void OnOpen(const Ptr<CampCatInventory>& cat);
    void OnOpen(int item_id);
    void OnClickLock();
    void OnClickFavorite();
    void OnClickGrow() { Answer(); }

  private:
    void Show(const CampCatInventory& cat);
    void ShowMarks();
    Ptr<CampCatInventory> m_Cat;
};

// As they will be when nothing is left to add.
ArmsInventory BestArms(int item_id);
CampCatInventory BestCat(int item_id);

Routine ShowThing(Component& owner, int item);

}  // namespace zel
