/*
 * Shows the shop in two layers: a tab with goods or banners of sales, and the packs of one sale.
 * Show reads m_Tab and m_Sale, switches the roots and fills the lists; ShowSale draws the packs
 * and falls back to Show when an open sale has none left. Taps change those two fields and draw
 * again, or go through Buy to BuyGoods. Rows are filled by their index in m_Goods or m_Sales, and
 * the click handlers use the same index, so list and rows must change together. ShowShop is the
 * way in and finishes open sales first.
 */
#include "screens/home/shop_window.h"

#include "app/outside/pages.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "app/util/replace.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/server_files.h"
#include "engine/device/store.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "screens/arms/tile.h"
#include "screens/home/banners.h"
#include "screens/home/shop.h"
#include "ui/common/about.h"
#include "ui/common/ask.h"
#include "ui/common/header_menu.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/face.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(ShopWindow, List_Goods, List_Sales, List_Packs, List_Alone, Tab_Kind, Label_Money, Label_Sale, Label_Closed,
       Root_Goods, Root_Sales, Root_Packs, OnChangeKind, OnClickSale, OnClickGoods, OnClickPack, OnClickThings,
       OnClickAbout, OnClickBack, OnClickGems, Button_Gems)
PREVIEW(ShopWindow, std::string("gem"))

using enum SHOP_TAB_KIND;

namespace {

// As they stand above the shelves.
constexpr SHOP_TAB_KIND kTabs[] = {GOLD, GEM, LIMITED, LIMITED_2, KEY, PERIOD};

std::string Yen(int price) { return "¥ " + UniUtil::Get3ketaFormatStr(price); }

// Empty from a year upwards, so such a sale shows no clock. A time already past becomes 0, and
// parts of a second are rounded up: 59.2 goes on as 60.
std::string TimeLeft(const EntityCampaign& sale) {
    constexpr double kYear = 365 * 86400.0;
    const double left = sale.GetDiffTime();
    if (left >= kYear) return "";
    return "開催期間あと\n" +
           NimbrelUtil::GetRemainTimeHourText(static_cast<int>(std::ceil(std::clamp(left, 0.0, 1e9))));
}

// Whom it is for.
void ShowAgent(SceneObject& place, const EntityCampaign& sale) {
    ShowFace(*place.FindBelow("Agent")->Get<Sprite>(), AgentOfPack(sale.code));
}

// Whatever isn't gold or gems becomes KEY, even LIMITED, so ask only for tabs that aren't shelves,
// as Show does.
REQUIRE_CAP_TYPE TypeOf(SHOP_TAB_KIND tab) {
    return tab == GOLD ? REQUIRE_CAP_TYPE::GOLD : tab == GEM ? REQUIRE_CAP_TYPE::GEM : REQUIRE_CAP_TYPE::KEY;
}

}  // namespace

void ShopWindow::OnOpen(const std::string& wish, bool closes) {
    const ShelfOf shelf = FindShelf(wish);
    m_Tab = shelf.tab;
    m_Closes = closes;
    // The tabs go by their place in kTabs, not by the enum's value. The tab must be in that table,
    // or the search ends at 6, one past the last place.
    Tab_Kind->SetSelect(static_cast<int>(std::ranges::find(kTabs, m_Tab) - kTabs));
    // The tab that is open leads back from packs to their banners.
    const auto close = [this] {
        if (m_Sale && !m_IsAlone) m_Sale = nullptr, Show();
    };
    for (const Ref<UITabButton>& tab : Tab_Kind->Tab_Buttons)
        tab->Get<EventTrigger>()->onClick.Add(Handler(Bound(this, close)));
    // Show has to come first: it fills m_Sales and turns Root_Sales on only for a shelf in an open
    // shop. Where it has opened a single sale itself, m_Sale is set and the wished one isn't
    // opened over it.
    Show();
    if (shelf.sale && !m_Sale && Root_Sales->Active()) ShowSale(shelf.sale, m_Sales.Count() == 1);
}
void ShopWindow::OnChangeKind(int place) {
    m_Tab = kTabs[place];
    // Left in place, the old sale would make Show open its packs under the new tab.
    m_Sale = nullptr;
    Show();
}

void ShopWindow::Show() {
    Label_Closed->text = WhyShopIsClosed();
    const bool is_open = Label_Closed->text.empty();
    Tab_Kind->Host().SetActive(is_open);
    Root_Goods->SetActive(is_open && !IsShelf(m_Tab));
    Root_Sales->SetActive(is_open && IsShelf(m_Tab));
    // Hidden in any case; ShowSale turns it on again where packs are to be seen.
    Root_Packs->SetActive(false);
    Button_Gems->SetActive(is_open && m_Tab == GEM);
    if (!is_open) return;
    Label_Money->text =
        fmt::format("おためしのストアです。お金はかかりません。　おためし金額 {}", Yen(Device::PlayMoneyLeft()));
    if (!IsShelf(m_Tab)) {
        m_Goods = GoodsOf(TypeOf(m_Tab));
        // Taken out before the rows are counted, so that row i means the same goods here and in
        // OnClickGoods.
        std::erase_if(m_Goods, [](const Goods& goods) { return goods.is_on_web_only; });
        const auto fill = [this](SceneObject& row, int i) {
            const Goods& goods = m_Goods[i];
            ItemIcon& icon = *row.GetBelow<ItemIcon>();
            if (!goods.things.empty()) ShowReward(icon, goods.things[0]);
            // From ¥900 up, gold and gems get a picture by price: gems for ¥900 show gem_some, for
            // ¥3,000 gem_many. Cheaper ones and keys keep the icon of their reward.
            if (const int price = goods.product._price; m_Tab != KEY && price >= 900)
                icon.Picture->Set(fmt::format("{}_{}", m_Tab == GOLD ? "gold" : "gem", price < 3000 ? "some" : "many"));
            row.FindBelow("Name")->Get<Label>()->text = goods.name;
            row.FindBelow("About")->Get<Label>()->text = goods.about;
            row.FindBelow("Price")->Get<Label>()->text = Yen(goods.product._price);
        };
        return List_Goods->Show(m_Goods.Count(), Bound(this, fill));
    }
    if (m_Sale) return ShowSale(m_Sale, m_IsAlone);
    m_Sales = SalesOf(m_Tab);
    // One sale alone skips the banners. Without packs it must not, as ShowSale would return at
    // once and leave the list of sales unfilled.
    if (m_Tab == PERIOD && m_Sales.Count() == 1 && !PacksOf(*m_Sales[0]).empty()) return ShowSale(m_Sales[0], true);
    const auto fill = [this](SceneObject& row, int i) {
        const EntityCampaign& sale = *m_Sales[i];
        const std::string file = sale.gacha_banner_file.empty() ? "shop_banner.svg" : sale.gacha_banner_file;
        Sys::Net()->GetTexture(row.GetBelow<Picture>(true), CampaignPath(sale, file));
        row.FindBelow("Title")->Get<Label>()->text = sale.title;
        // The mark goes once ShowSale has noted the sale as seen.
        row.FindBelow("New")->SetActive(!Sys::DataStore()->CheckLimitedShopView(sale));
        ShowAgent(row, sale);
        // A countdown replaces the sub text only where the sale has an end and is of one of these
        // kinds or an agent's pack. A permanent ENTRY_SALE keeps its sub text.
        const bool counts =
            !sale.IsPermanent() && (sale.kind == CAMPAIGN_KIND::ENTRY_SALE ||
                                    sale.kind == CAMPAIGN_KIND::COMEBACK_SALE || IsAgentPack(sale.code));
        row.FindBelow("Words")->Get<Label>()->text =
            counts ? "終了まで" + sale.GetDiffTimeLabel("あと").value_or("") : sale.sub_text;
    };
    Root_Sales->FindBelow("Empty")->Get<Label>()->text =
        m_Tab == PERIOD ? "現在開催中の限定販売はありません。" : "現在開催中の特別販売はありません。";
    List_Sales->Show(m_Sales.Count(), Bound(this, fill));
}

// ---- What a sale holds ----------------------------------------------------------------------------------------------

void ShopWindow::ShowSale(Ptr<EntityCampaign> sale, bool is_alone) {
    // A sale outside its dates is treated like one whose packs are gone.
    m_Goods = sale->IsValidDate() ? PacksOf(*sale) : List<Goods>();
    if (m_Goods.empty()) {  // all is gone
        // m_Sale must be emptied before Show, which would otherwise call ShowSale again, and so on
        // without end. If no sale was open, the page stays as it is.
        const bool was_open = std::exchange(m_Sale, nullptr) != nullptr;
        return was_open ? Show() : void();
    }
    // One that has no others beside it takes the whole place, and its own name says enough.
    const bool is_one = m_Goods.Count() == 1;
    const Ref<RowList>& list = is_one ? List_Alone : List_Packs;
    // The exchange stands first so that m_Sale is set in every case; FillPack needs it. The same
    // sale with rows in this list is only refreshed. When its packs go from 2 to 1 the other list
    // takes over, and if that is empty it is built anew.
    const bool is_same = std::exchange(m_Sale, sale) == sale && list->Count() > 0;
    m_IsAlone = is_alone;
    if (!Sys::DataStore()->CheckLimitedShopView(*sale)) Sys::DataStore()->SetLimitedShopView(*sale);
    Root_Sales->SetActive(false);
    Root_Packs->SetActive(true);
    Label_Sale->text = is_one && m_Goods[0].name == sale->title ? "" : sale->title;
    List_Alone->Host().Parent()->SetActive(is_one);
    List_Packs->Host().Parent()->SetActive(!is_one);
    // A few of them stand in the middle.
    constexpr float kCard = 346;
    // With 4 columns and 2 packs, 2 places are free and x becomes 346, half of the free width.
    // With more packs than columns it is 0. The position is set, not added to, so drawing again
    // doesn't move the list further.
    const float free = static_cast<float>(std::max(List_Packs->columns - m_Goods.Count(), 0));
    Vec3 at = List_Packs->Host().Position();
    at.x = free * kCard / 2;
    List_Packs->Host().SetPosition(at);
    // It reads m_Goods when called, not when bound, so later refreshes draw the goods of that
    // moment.
    const auto fill = [this](SceneObject& card, int i) { FillPack(card, m_Goods[i]); };
    if (is_same)
        list->Refresh(m_Goods.Count());
    else
        list->Show(m_Goods.Count(), Bound(this, fill));
}

void ShopWindow::FillPack(SceneObject& card, const Goods& goods) {
    const bool is_sold = IsSoldOut(goods);
    const auto say = [&](const char* name, const std::string& text) {
        card.FindBelow(name)->Get<Label>()->text = text;
    };
    const Ref<Picture> picture = card.GetBelow<Picture>(true);
    // Hidden before the texture is asked for, so a card filled again doesn't go on showing an
    // earlier picture when its goods have none.
    picture->Host().SetActive(false);
    if (!goods.picture.empty()) Sys::Net()->GetTexture(picture, CampaignPath(*m_Sale, goods.picture));
    ShowAgent(card, *m_Sale);
    say("Name", goods.name);
    say("About", goods.about);
    say("Count", CountText(goods));
    say("Time", TimeLeft(*m_Sale));
    const Ref<SceneObject> things = card.FindBelow("Things");
    // Places without a thing are switched off, since the card may have held more before. With 4
    // places and 6 things the last 2 are left out here; OnClickThings passes on the whole list.
    for (int i = 0; i < things->ChildCount(); ++i) {
        things->Child(i)->SetActive(i < goods.things.Count());
        if (i < goods.things.Count()) ShowReward(*things->Child(i)->Get<ItemIcon>(), goods.things[i]);
    }
    const Ref<UICommonButton> button = card.GetBelow<UICommonButton>(true);
    button->SetDisable(is_sold);
    button->Host().GetBelow<Label>()->text = is_sold ? "購入済み" : Yen(goods.product._price);
}

void ShopWindow::OnClickSale(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<EntityCampaign> sale = m_Sales[row];
    // A web store sale never becomes m_Sale from here; its page opens instead.
    if (sale->kind != CAMPAIGN_KIND::WEBSTORE) return ShowSale(sale, false);
    NimbrelDef::OpenWebStorePage();
    Sys::DataStore()->m_IsSetHomeReload = true;  // what is bought there comes to home
}
void ShopWindow::OnClickBack() {
    // A sale that stands alone has no banners behind it, so going back closes the window.
    if (!m_Sale || m_IsAlone) return OnClickClose();
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
    m_Sale = nullptr;
    Show();
}
Routine ShopWindow::OnClickThings(int row) {
    const Goods& goods = m_Goods[row];
    const Rewards things{goods.things, goods.name, false, SE_NAME::LAB_002_SELECT_SMALL, true};
    co_await Open<RewardWindow>(things);
}

void ShopWindow::OnFrame() {
    // The clocks rest while a purchase runs. Otherwise both lists are gone through, though one is
    // hidden, and rows for which RowAt gives no card are passed over.
    if (!m_Sale || m_IsBusy) return;
    for (const Ref<RowList>& list : {List_Packs, List_Alone})
        for (int i = 0; i < list->Count(); ++i)
            if (const Ref<SceneObject> card = list->RowAt(i))
                card->FindBelow("Time")->Get<Label>()->text = TimeLeft(*m_Sale);
}

// ---- Buying ---------------------------------------------------------------------------------------------------------

Routine ShopWindow::OnClickGoods(int row) {
    // A copy, because Show refills m_Goods and a reference into it might not last through the
    // purchase.
    const Goods goods = m_Goods[row];
    co_await Buy(goods);
}
Routine ShopWindow::OnClickPack(int row) {
    const Goods goods = m_Goods[row];
    // Asked again at the tap, as the count may have changed since the card was drawn.
    if (!IsSoldOut(goods)) co_await Buy(goods);
}
Routine ShopWindow::Buy(Goods goods) {
    // Tests and sets in one step, so a second tap during a purchase ends here.
    if (std::exchange(m_IsBusy, true)) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_007_EQUIP_HIRE);
    const Purchase purchase = co_await BuyGoods(*this, goods);
    // Opened for one thing, the window goes after Cancelled and Failed too, not just Done. The
    // flag stays set, so no further purchase starts on the way out.
    if (purchase != Purchase::None && m_Closes) co_return Back();
    if (purchase == Purchase::Done) co_await HearNotices(*this);
    m_IsBusy = false;
    // Needed after a failure as well: the money left, the counts or the shop itself may have
    // changed.
    Show();
}

Routine ShopWindow::OnClickGems() {
    const QuestIncentiveData gems{INCENTIVE_KIND::GEM, 0, 1, "", 0, 0};
    co_await Open<AboutWindow>(gems);
}
Routine ShopWindow::OnClickAbout() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string text = fmt::format(
        "このショップでは、おためし金額だけを使います。\n本物のお金は、いっさいかかりません。\n\n"
        "おためし金額は、毎月{}増えて、{}までたまります。\n買ったものは、ゲームのサーバーに記録されます。\n"
        "返品や払いもどしは、できません。",
        Yen(Device::kPlayMoney), Yen(Device::kMostPlayMoney));
    co_await Tell("このショップについて", text);
}

// ---- The way there --------------------------------------------------------------------------------------------------

// "gold" and "gem" are wishes for one thing; "gold shelf" is the shelf.
static Routine ShowShop(Component& owner, std::string what) {
    // This stands before everything else, so a closed shop neither finishes sales nor uses up the
    // header's wish.
    if (const Ptr<EntityCampaign> closed = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::CLOSE_SHOP);
        closed && !Sys::DataStore()->IsMainteUser())
        co_return void(co_await Tell(closed->title, WithLineBreaks(closed->sub_text)));
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    // The header's wish is taken and cleared, so it serves one visit. A wish given in `what` goes
    // first and leaves it untouched.
    if (what.empty()) what = std::exchange(header->_WishForShop, "");
    co_await FinishSales(owner);
    // Has to look at the whole text, before the cut: "gold" and "gold shelf" both give the wish
    // "gold", but only the first closes after buying. Without a space the text stays whole.
    const bool closes = what == "gold" || what == "gem";
    const std::string wish = what.substr(0, what.find(' '));
    co_await Open<ShopWindow>(wish, closes);
}
PAGE(BANNER, ShowShop)

}  // namespace zel
