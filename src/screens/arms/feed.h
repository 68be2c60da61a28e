// What growing takes. The feeding panel lets one choose things to use up; the cost panel shows what a step asks for.
#pragma once

#include "data/actions/feeding.h"
#include "engine/widget/row_list.h"
#include "ui/widgets/tiles.h"

namespace zel {

enum class SE_NAME : int;

class Flow;
class UICommonButton;

// {"template": "Prefab/UI/Arms/FeedPanel"}. Its window answers "OnClickGrow".
class FeedPanel : public Component {
    COMPONENT(FeedPanel, Component)
    Ref<RowList> List_Food;
    Ref<PriceTag> Tag_Price;
    Ref<Label> Label_Chosen, Label_Why;
    Ref<UICommonButton> Button_Recommend, Button_Undo, Button_Reset, Button_Grow;

    // `changed` hears of every choice; the feeding stays the caller's.
    void Show(Feeding& feeding, std::function<void()> changed);
    void Refresh();

    void OnClickFood(int row);
    void OnHoldFood(int row) { m_Held = row, m_Holding = 0, m_Taken = 0; }  // more and more, the longer one holds
    void OnReleaseFood() { m_Held = -1; }
    void OnClickRecommend();
    void OnClickUndo();
    void OnClickReset();

  protected:
    void OnFrame() override;

  private:
    void Change(SE_NAME sound);
    Feeding* m_Feeding = nullptr;
    List<int> m_Food;
    std::function<void()> m_Changed;
    int m_Held = -1, m_Taken = 0;
    float m_Holding = 0;
};

// {"template": "Prefab/UI/Arms/CostPanel"}
class CostPanel : public Component {
    COMPONENT(CostPanel, Component)
    Ref<Flow> Items;

    void Show(const Cost& cost, bool is_given = false);  // what is given is there
    void OnClickItem(int place);                         // tells what it is

  private:
    Cost m_Cost;
};

// A step with a fixed price, and perhaps a second one of the same that is used up:
// {"template": "Prefab/UI/Arms/EvolvePanel"}. Its window answers "OnClickEvolve", and "OnClickCopy"
// and "OnHoldCopy" with its number, and "OnClickOrder" for that of the copies.
class EvolvePanel : public Component {
    COMPONENT(EvolvePanel, Component)
    Ref<RowList> List_Copies;
    Ref<CostPanel> Panel_Cost;
    Ref<PriceTag> Tag_Price;
    Ref<SceneObject> Root_Copies, Root_Step, Root_Cover, Mark_Closed;
    Ref<Label> Label_Step, Label_Why, Label_Cover, Label_Order;
    Ref<UICommonButton> Button_Evolve;

    void Show(const std::string& step, const Cost& cost, const Refusal& why);
    void ShowCopies(int count, RowList::Fill fill);  // without copies the list isn't there
    void HideCopies();
    // In place of the price of a step that nobody can take: why, and whether it only opens later.
    void Cover(const Refusal& why, bool is_closed);
};

// What the bag says about it.
void TellOfItem(int item);

void CountPurse();  // the header shows what is left

}  // namespace zel
