// The last look at what is to be taken apart, or at cats that are to go, and at what that brings.
//
//   if (!co_await Open<PartWindow>(sell)) co_return;
#pragma once

#include "data/actions/arms.h"
#include "data/actions/cats.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
class Label;
class PriceTag;

class PartWindow : public Window<> {
    COMPONENT(PartWindow, Window<>)
    Ref<Label> Label_What, Label_Rare, Label_Yes;
    Ref<RowList> List_Things;
    Ref<PriceTag> Tag_Gold;
    Ref<SceneObject> Root_Moulds;
    List<Ref<ItemIcon>> Moulds;

    void OnOpen(const SellArms& sell);
    void OnOpen(const PartWithCats& part);
    void OnClickYes();
};

// By agent type, as they stand in the yield.
void ShowMoulds(const List<Ref<ItemIcon>>& icons, const SellArms::Yield& yield);

}  // namespace zel
