// Before things are used up: what goes and what is left of it. Where gold is short, it leads to the shop.
//
//   if (!co_await Open<SpendWindow>("最大Lv 45 → 60", growth.cost)) co_return;
#pragma once

#include "data/actions/cost.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class Label;
class PriceTag;

class SpendWindow : public Window<> {
    COMPONENT(SpendWindow, Window<>)
    Ref<Label> Label_What;
    Ref<RowList> List_Items;
    Ref<PriceTag> Tag_Needed, Tag_Owned;
    Ref<SceneObject> Root_Gold, Button_Yes, Button_Shop;

    void OnOpen(const std::string& what, const Cost& cost);
    void OnClickYes();
    Routine OnClickShop();

  private:
    void ShowGold();
    Cost m_Cost;
};

}  // namespace zel
