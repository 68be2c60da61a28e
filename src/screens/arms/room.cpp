/*
 * Offers a larger arms box for gems and, when the box is full, other ways out as well. MakeRoom
 * leads through it: AskForRoom opens the window once or twice and brings back one wish, which then
 * leads to the arms page, to the gem shop or to the widening itself.
 */
#include "screens/arms/room.h"

#include "app/outside/external.h"
#include "battle/model/hub.h"
#include "data/actions/room.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/shop.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/save.h"
#include "ui/common/tell.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(RoomWindow, Label_Why, Label_Now, Label_Then, Price, Root_Offer, Button_Wider, Button_Sell, Button_Shop,
       OnClickWider, OnClickSell, OnClickShop)
PREVIEW(RoomWindow, true)

void RoomWindow::OnOpen(bool is_offer) {
    const UserGameData& player = CurrentPlayer();
    const int room = player.m_Inventory._arms->_max_count, price = WidenArmsBox::Price(room);
    // Being short of gems counts just for the offer. The first window names no price and lets the
    // player go on; in the offer the button to widen then gives way to the shop.
    const bool is_widest = room >= WidenArmsBox::kMost, is_poor = is_offer && !player.IsEnoughGem(price);
    Label_Why->text = is_offer    ? "武具の所持枠をひろげますか？"
                      : is_widest ? "武具の所持枠がいっぱいです。\nこれ以上は拡張できません。"
                                  : "武具の所持枠がいっぱいです。";
    if (!is_widest) Label_Why->text += fmt::format("\n現在最大所持数（{}）", room);
    if (!is_offer) Label_Why->Host().SetPosition({0, 20, 0});  // where the offer would be
    Root_Offer->SetActive(is_offer);
    Label_Now->text = fmt::format("{}", room);
    Label_Then->text = fmt::format("{}", WidenArmsBox::Wider(room));
    Price->Show(price, "gem", !is_poor);
    Button_Wider->SetActive(!is_poor && !is_widest);
    Button_Sell->SetActive(!is_offer);
    Button_Shop->SetActive(!is_offer || is_poor);
}

// Whoever wants more is told the price first.
static Reply<std::optional<RoomWish>> AskForRoom(Component&, bool is_full) {
    if (is_full) {
        const std::optional<RoomWish> wish = co_await Open<RoomWindow>(false);
        // Wider goes on to the offer with its price. Sell, Shop and a closed window, which has no
        // value, end the questions here.
        if (wish != RoomWish::Wider) co_return wish;
    }
    const std::optional<RoomWish> wish = co_await Open<RoomWindow>(true);
    co_return wish;
}

Reply<bool> MakeRoom(Component& owner, bool is_full) {
    // Stops just the offer made from the bag. A full box at its limit still gets the window, since
    // parting with arms remains a way out.
    if (!is_full && CurrentPlayer().m_Inventory._arms->_max_count >= WidenArmsBox::kMost) {
        co_await Tell("武具最大所持数が上限です\nこれ以上拡張は出来ません");
        co_return false;
    }
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    const HeaderParts before = header->Parts();
    header->Show({.purse = true});
    const std::optional<RoomWish> wish = co_await AskForRoom(owner, is_full);
    // Put back as soon as the questions are over, before the branches below return, so that none
    // of them has to restore the header.
    header->Show(before);
    if (wish == RoomWish::Sell) {
        if (Sys::Battle()->HasOpenBattle()) {  // whoever is in the middle of one stays as it found them
            co_await Tell("バトルが中断中の為、武具ページに入れません");
            co_return false;
        }
        if (const Page page = FindPage(MAIN_MENU_KIND::ARMS)) co_await page(owner, "sell");
        co_return true;
    }
    if (wish == RoomWish::Shop) co_await ShowGoods(owner, "gem");
    if (wish != RoomWish::Wider) co_return false;
    // Read before Perform, because the price follows from the maximum that the widening raises,
    // and the events below report what this step cost.
    const int price = WidenArmsBox::Price(CurrentPlayer().m_Inventory._arms->_max_count);
    const auto widened = Perform(WidenArmsBox{});
    if (!widened) {
        co_await Tell(widened.refused.Why());
        co_return false;
    }
    if (Sys::External()) {
        Sys::External()->AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GEM, "武具所持数拡張", price);
        Sys::External()->AttributionBuyEvent("extend_inventory", std::to_string(price));
    }
    ShowPurse();
    co_await SaveAndWait(owner);
    co_await Tell("武具の最大所持数が拡張されました");
    co_return true;
}

}  // namespace zel
