// Tells what a thing is: an item, the player's gems, or somebody. Reward icons open it by themselves.
//
//   co_await Open<AboutWindow>(QuestIncentiveData{INCENTIVE_KIND::ITEM, 7300, 1, "", 0, 0});
//   const List<int> items{7300};
//   co_await ShowNewItems(*this, items);                               // the first of their kind, told at once
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
class RowList;
struct QuestIncentiveData;

std::string ItemExplanation(int item);
int CountHeld(int item);  // arms and cats, too

class AboutWindow : public Window<> {
    COMPONENT(AboutWindow, Window<>)
    Ref<Label> Label_Name, Label_Held, Label_Text;
    Ref<ItemIcon> Item;
    Ref<SceneObject> New;

    void OnOpen(const QuestIncentiveData& thing, bool is_new = false);
    int ItemId() const { return m_ItemId; }  // 0: no item

  private:
    int m_ItemId = 0;
};

// Several things that the player never had before.
class NewItemsWindow : public Window<> {
    COMPONENT(NewItemsWindow, Window<>)
    Ref<RowList> List_Items;

    void OnOpen(const List<int>& items);
};

Routine ShowAbout(Component& owner, QuestIncentiveData thing);
Routine ShowNewItems(Component& owner, List<int> items);

}  // namespace zel
