// Buying in the shop. Where the game ended between paying and having, the rest is done later.
//
//   co_await FinishSales(*this);                     // at home's start, and whenever the shop opens
//   const Purchase purchase = co_await BuyGoods(*this, goods);   // asks, pays and hands over
#pragma once

#include "data/actions/goods.h"
#include "engine/object/routine.h"

namespace zel {

class Component;

bool HasOpenSale();
Routine FinishSales(Component& owner);
std::string WhyShopIsClosed();                          // empty while it is open
enum class Purchase { None, Cancelled, Failed, Done };  // none: the player thought better of it, or can't buy now
Reply<Purchase> BuyGoods(Component& owner, Goods goods);

}  // namespace zel
