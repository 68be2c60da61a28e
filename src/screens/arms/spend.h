// Before things are used up: what goes and what is left of it. Where gold is short, it leads to the shop.
//
//   const StarStep stars{1, 2, 5};
//   if (!co_await Open<SpendWindow>("最大Lv 45 → 60", growth.cost, stars)) co_return;
#pragma once

#include "data/actions/cost.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class Label;
class PriceTag;
class StarRow;

// Of an evolution, also those that aren't there yet.
struct StarStep {
    int before = 0, after = 0, most = 0;
};

class SpendWindow : public Window<> {
    COMPONENT(SpendWindow, Window<>)
    Ref<Label> Label_What;
    Ref<RowList> List_Items;
    Ref<PriceTag> Tag_Needed, Tag_Owned;
    Ref<StarRow> Stars_Before, Stars_After;
    Ref<SceneObject> Root_Stars, Root_Gold, Button_Yes, Button_Shop;

    void OnOpen(const std::string& what, const Cost& cost, const StarStep& stars = {});
    void OnClickYes();
    Routine OnClickShop();

  private:
    void ShowGold();
    Cost m_Cost;
};

}  // namespace zel
