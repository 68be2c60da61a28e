// What all exchanges do alike: ask the server what there is, ask the player how many, and exchange.
//
//   const std::optional<ExchangeStand> stand = co_await AskStand(*this, campaign, false);
//   const bool is_done = co_await ExchangeGoods(*this, *stand, goods);
#pragma once

#include "data/actions/exchange.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
class PriceTag;
class UICommonButton;

// Empty: it is over, or the player has given up waiting.
Reply<std::optional<ExchangeStand>> AskStand(Component& owner, Ptr<EntityCampaign> campaign, bool is_latter);
// True when something has changed, and the list must be asked for anew.
Reply<bool> ExchangeGoods(Component& owner, ExchangeStand stand, Ptr<EntityExchangeGoods> goods);

// What one pays with there; 0 stands for the server's points.
void ShowCurrency(PriceTag& tag, const ExchangeStand& stand, int currency, int amount, bool affordable = true);
List<std::string> PicturePaths(const EntityCampaign& campaign, const List<std::string>& files);

// How often? Answers the number.
class ExchangeConfirmWindow : public Window<int> {
    COMPONENT(ExchangeConfirmWindow, Window<int>)
    Ref<ItemIcon> Item, Item_Before;
    Ref<Label> Label_Title, Label_What, Label_Count, Label_Number;
    Ref<PriceTag> Tag_Price, Tag_Held;
    Ref<SceneObject> Root_Count, Arrow;
    Ref<UICommonButton> Button_Plus, Button_Minus, Button_Yes;

    void OnOpen(const ExchangeStand& stand, const Ptr<EntityExchangeGoods>& goods);
    void OnClickPlus() { Step(1); }
    void OnClickMinus() { Step(-1); }
    void OnHoldPlus() { Hold(1); }
    void OnHoldMinus() { Hold(-1); }
    void OnRelease() { m_Ticks = m_Steps = 0; }
    void OnClickYes();

  private:
    void Step(int step);
    void Hold(int step);  // faster and faster
    void Refresh();
    ExchangeStand m_Stand;
    Ptr<EntityExchangeGoods> m_Goods;
    int m_Count = 1, m_Most = 1, m_Ticks = 0, m_Steps = 0;
};

// Coins that lent agents have earned since the last visit.
struct JsonResChunkCheckFriendCoinStock;
class FriendCoinsWindow : public Window<> {
    COMPONENT(FriendCoinsWindow, Window<>)
    Ref<Label> Label_Coins, Label_Friends, Label_Team, Label_Others;

    void OnOpen(const JsonResChunkCheckFriendCoinStock& stock);
};

}  // namespace zel
