// What a pass brings today, told after the login bonus. Answers whether the player wants to buy it again.
//
//   if (co_await Open<PassWindow>(pass)) …
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
struct EntityPassIncentive;

bool IsPassKnown(const std::string& campaign);  // the shop has it

class PassWindow : public Window<bool> {
    COMPONENT(PassWindow, Window<bool>)
    Ref<Label> Label_Title, Label_Gift, Label_More;
    Ref<ItemIcon> Item_Gift;
    Ref<SceneObject> Button_Shop;

    void OnOpen(const Ptr<EntityPassIncentive>& pass);
    void OnClickShop() { Answer(true); }
};

}  // namespace zel
