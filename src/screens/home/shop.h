// The shop: gems, gold and packs for money. Where the game ended between paying and having, the rest is done later.
//
//   co_await FinishSales(*this);                     // at home's start, and whenever the shop opens
//   co_await ShowGoods(*this, "gem");                // ui/common/page.h: opens it from anywhere
#pragma once

#include "data/actions/goods.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tabs.h"

namespace zel {

bool HasOpenSale();
Routine FinishSales(Component& owner);

class ShopWindow : public Window<> {
    COMPONENT(ShopWindow, Window<>)
    Ref<RowList> List_Goods;
    Ref<UITab> Tab_Kind;
    Ref<Label> Label_Money;

    void OnOpen(const std::string& what);  // "gem", "gold", or the name of a pack or its campaign
    void OnChangeKind(int kind);
    Routine OnClickGoods(int row);

  private:
    void refresh();
    int m_Kind = 0;
    List<Goods> m_Goods;
    bool m_IsBusy = false;
};

}  // namespace zel
