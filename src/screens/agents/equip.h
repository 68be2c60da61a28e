// What an agent wears: all places at a glance, and a list of what fits into one.
//
//   co_await Open<EquipWindow>(agent);
#pragma once

#include "data/actions/agents_equip.h"
#include "data/actions/arms_order.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class AgentFigure;
class GrowthCard;
class ThingTile;
struct ShowRow;

class EquipWindow : public Window<> {
    COMPONENT(EquipWindow, Window<>)
    Ref<AgentFigure> Figure;
    Ref<GrowthCard> Card;
    List<Ref<ThingTile>> Places;  // three guns, three armour, three tanks, three accessories
    List<Ref<Label>> Words;       // below each
    Ref<Label> Label_Words;       // what they tell

    void OnOpen(AGENT_ID agent, bool may_change = true);  // false: nothing is changed or grown from there
    Routine OnClickPlace(int place);
    Routine OnHoldPlace(int place);
    Routine OnClickRecommend();
    Routine OnClickClear();
    void OnClickWords();  // status, levels, effects

  private:
    void Show(int power_before = 0);
    std::string WordsOf(const ArmsInventory& item, int what) const;
    AGENT_ID m_Agent{};
    bool m_MayChange = true;
    int m_Words = 0;
};

// What could be worn there. Answers with the item's number, or 0 to take off what is there.
class EquipChoice : public Window<int> {
    COMPONENT(EquipChoice, Window<int>)
    Ref<Label> Label_Title, Label_Order, Label_All, Label_Who, Label_Names, Label_Values;
    Ref<RowList> List_Items;
    Ref<SceneObject> Button_Remove;

    void OnOpen(AGENT_ID agent, const EquipPlace& place, bool may_change = true);
    Routine OnClickItem(int row);
    Routine OnHoldItem(int row);
    void OnClickRemove() { Answer(0); }
    Routine OnClickOrder();
    void OnClickAll();  // also what doesn't fit, or favourites only

  private:
    void Refill();
    void ShowRow(SceneObject& row, const ArmsInventory& item) const;
    List<int>& Order() const;
    AGENT_ID m_Agent{};
    bool m_MayChange = true;
    EquipPlace m_Place;
    Ptr<ArmsInventory> m_Worn;
    List<Ptr<ArmsInventory>> m_Items;
};

}  // namespace zel
