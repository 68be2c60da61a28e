// A key, pieces or a ticket: is it to be used?
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
struct ItemIdCount;

enum class UseItemAnswer { Use, Shop };

class UseItemWindow : public Window<UseItemAnswer> {
    COMPONENT(UseItemWindow, Window<UseItemAnswer>)
    Ref<ItemIcon> Item;
    Ref<Label> Label_Title, Label_What, Label_Owned;
    Ref<SceneObject> Button_Use, Button_Shop;

    void OnOpen(const ItemIdCount& needed, bool is_stages = false);  // by the stage itself, not by its event
    void OnClickUse() { Answer(UseItemAnswer::Use); }
    void OnClickShop() { Answer(UseItemAnswer::Shop); }
};

}  // namespace zel
