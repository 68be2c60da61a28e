// What the player has: arms, accessories and camp cats. One can look at each, make it stronger, or part with many at
// once.
#pragma once

#include "data/actions/arms_order.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class Refusal;
class UICommonButton;
class UISerifSwitcher;

class ArmsPage : public Window<> {
    COMPONENT(ArmsPage, Window<>)
    Ref<RowList> List_Things;
    Ref<TabRow> Tab_Kind;
    Ref<Label> Label_Count, Label_Order, Label_Chosen;
    Ref<PriceTag> Tag_Gold;
    List<Ref<ItemIcon>> Moulds;
    Ref<SceneObject> Root_Look, Root_Part, Root_Moulds, Button_Favorites, Button_Grow, Button_Wider, Speaker;
    Ref<UICommonButton> Button_Do, Button_Recommend, Button_Reset;
    Ref<Label> Label_Favorites, Label_Grow, Label_Part, Label_Do, Label_Title;
    Ref<UISerifSwitcher> Balloon;

    void OnOpen(const std::string& child);
    void OnChangeTab(int tab);
    Routine OnClickThing(int row);
    Routine OnClickOrder();
    void OnClickFavorites();  // only those, or all
    void OnClickGrow();       // what is worn comes first, and a touch leads straight to where it grows
    Routine OnClickWider();
    void OnClickPart();  // choose what goes
    void OnClickLook();
    void OnClickRecommend();
    Routine OnClickSetting();
    void OnClickReset();
    Routine OnClickDo();
    Routine OnHoldThing(int row) { return Look(row); }

  private:
    enum Tab { All, Gun, Armor, Tank, Accessories, Cats };
    bool IsCats() const { return m_Tab == Cats; }
    bool IsGrowing() const { return m_Grows && !m_Parts && m_Tab < Accessories; }
    Routine Look(int row, bool is_growing = false);
    void Refill();
    void ShowChoice();
    void Choose(int number);
    Refusal MayGo(int number) const;
    List<int>& Order();
    bool& OnlyFavorites();

    int m_Tab = All;
    bool m_Parts = false, m_Grows = false;
    List<Ptr<ArmsInventory>> m_Arms;
    List<Ptr<CampCatInventory>> m_CatList;
    List<int> m_Chosen;  // by number, in that order
};

// What may go of itself when the player asks for a recommendation.
class PartSettingWindow : public Window<> {
    COMPONENT(PartSettingWindow, Window<>)
    Ref<class CmnUICheckbox> Check_Plain, Check_Silver;

    void OnOpen(bool cats);
    void OnClickPlain();
    void OnClickSilver();
    void OnClickDecide();

  private:
    bool m_Cats = false;
};

}  // namespace zel
