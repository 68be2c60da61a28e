// The shop: shelves of gems, gold and keys, and campaigns that open to their packs.
//
//   co_await ShowGoods(*this, "gem");                // ui/common/page.h: opens it from anywhere
#pragma once

#include "data/actions/sales.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class TabRow;

class ShopWindow : public Window<> {
    COMPONENT(ShopWindow, Window<>)
    Ref<RowList> List_Goods, List_Sales, List_Packs, List_Alone;
    Ref<TabRow> Tab_Kind;
    Ref<Label> Label_Money, Label_Sale, Label_Closed;
    Ref<SceneObject> Root_Goods, Root_Sales, Root_Packs, Button_Gems;

    // `closes`: after one purchase, tried or done, for whoever came for one thing.
    void OnOpen(const std::string& wish, bool closes = false);
    void OnChangeKind(int place);
    void OnClickSale(int row);
    Routine OnClickGoods(int row);
    Routine OnClickPack(int row);
    Routine OnClickThings(int row);
    Routine OnClickAbout();
    Routine OnClickGems();  // how many were paid for
    void OnClickBack();     // from packs to their banners, and out

  protected:
    void OnFrame() override;

  private:
    void Show();
    void ShowSale(Ptr<EntityCampaign> sale, bool is_alone);
    void FillPack(SceneObject& card, const Goods& goods);
    Routine Buy(Goods goods);

    SHOP_TAB_KIND m_Tab{};
    List<Goods> m_Goods;  // of the shelf, or of the sale that is open
    List<Ptr<EntityCampaign>> m_Sales;
    Ptr<EntityCampaign> m_Sale;
    bool m_IsAlone = false, m_Closes = false, m_IsBusy = false;
};

}  // namespace zel
