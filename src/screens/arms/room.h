// What to do when no more arms fit: more room for gems, or fewer arms.
//
//   if (!co_await MakeRoom(*this)) co_return;                       // true: there is more room now
//   co_await MakeRoom(*this, false);                                // only the offer, from the bag itself
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class PriceTag;

enum class RoomWish { Wider, Sell, Shop };

class RoomWindow : public Window<RoomWish> {
    COMPONENT(RoomWindow, Window<RoomWish>)
    Ref<Label> Label_Why, Label_Now, Label_Then;
    Ref<PriceTag> Price;
    Ref<SceneObject> Root_Offer, Button_Wider, Button_Sell, Button_Shop;

    void OnOpen(bool is_offer);  // else it only tells that all is full
    void OnClickWider() { Answer(RoomWish::Wider); }
    void OnClickSell() { Answer(RoomWish::Sell); }
    void OnClickShop() { Answer(RoomWish::Shop); }
};

Reply<bool> MakeRoom(Component& owner, bool is_full = true);

}  // namespace zel
