#include "screens/home/shop.h"

#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/event_counter.h"
#include "app/util/numbers.h"
#include "data/actions/notes.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/device/store.h"
#include "engine/record/fields.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(ShopWindow, List_Goods, Tab_Kind, Label_Money, OnChangeKind, OnClickGoods)
PREVIEW(ShopWindow, std::string("gem"))

using enum REQUIRE_CAP_TYPE;

namespace {

constexpr const char* kFailed = "購入エラーが発生しました";

std::string Yen(int price) { return "¥" + UniUtil::Get3ketaFormatStr(price); }

bool IsOnSale(const Goods& goods) {
    if (goods.campaign.empty()) return true;
    const auto& campaigns = Sys::DataStore()->m_Campaign;
    return std::ranges::any_of(campaigns, [&](const auto& entry) {
        return entry.second->code == goods.campaign && entry.second->IsValidDate();
    });
}
bool IsBought(const Goods& goods) {
    const SysDataStore& store = *Sys::DataStore();
    if (goods.type == PASS) return store.m_ActivePremiumPass && store.m_ActivePremiumPass->IsValidDate();
    return goods.most >= 0 && store.GetLimitedBuyCount(goods.product._integrated_id) >= goods.most;
}

std::string Question(const Goods& goods) {
    const int price = goods.product._price, gold = CurrentPlayer().m_Status.m_Gold;
    const std::string yen = UniUtil::Get3ketaFormatStr(price);
    if (goods.type != GOLD) return fmt::format("¥ {} で {} を\n購入しますか？", yen, goods.name);
    const int more = goods.things[0].m_Count;
    return fmt::format("¥ {} で {}G を\n購入しますか？\n\n所持ゴールド　{} → {}", yen, UniUtil::Get3ketaFormatStr(more),
                       UniUtil::Get3ketaFormatStr(gold), UniUtil::Get3ketaFormatStr(gold + more));
}

EntityPayment PaymentFor(const Goods& goods) {
    EntityPayment payment;
    payment.SetProduct(goods.type, goods.product);
    return payment;
}

// The server may refuse, and the purchase then doesn't go on.
template <class Request, class Answer>
Reply<bool> IsAllowed(Component& owner, EntityPayment payment, std::string Answer::*answer) {
    const auto asked = std::make_shared<Asked>();
    asked->failsAtOnce = true;
    const auto request = [payment] { return Sys::Net()->CreateGameRequest(Request(payment)); };
    co_await Ask(owner, request, asked);
    const auto told = asked->answered ? Sys::Net()->ParseJSON<Answer>() : std::nullopt;
    co_return told && (*told).*answer == "OK";
}

Routine HandOver(Component& owner, Device::Sale sale, Goods goods) {
    constexpr const char* kTaken = "taken_sale";  // the store may not have heard that the player has it
    if (FindNoteText(kTaken) == sale.transaction) co_return Device::CloseSale(sale.transaction);
    EntityPayment payment = PaymentFor(goods);
    payment.SetReceipt({"desktop", sale.product, sale.transaction, sale.time}, sale.transaction);
    if (!co_await IsAllowed<JsonReqBasePaymentFin>(owner, payment, &JsonResBasePaymentFin::paymentFin)) co_return;
    const auto received = Perform(TakeGoods{goods});
    KeepNoteText(kTaken, sale.transaction);
    co_await SaveAndWait(owner);
    Device::CloseSale(sale.transaction);
    DropNote(kTaken);

    SysDataStore& store = *Sys::DataStore();
    const std::string& id = goods.product._integrated_id;
    if (goods.type == LIMITED) store.SetLimitedBuy(id, store.GetLimitedBuyCount(id) + 1);
    if (goods.type == PASS) store.m_IsSetHomeReload = true;  // home learns there how long it runs
    int amount = 0;
    for (const QuestIncentiveData& thing : received->rewards)
        if (goods.type == GOLD || thing.m_Kind == INCENTIVE_KIND::GEM) amount += thing.m_Count;
    Sys::External()->PushPurchaseEvent(goods.type, goods.product, sale.transaction);
    if (amount > 0) Sys::External()->AnalyticsGetCapitalEvent(goods.type == GOLD ? GOLD : GEM, "ショップ", amount);
    ShowPurse();
    const Rewards rewards{received->rewards, "購入が完了しました"};
    co_await Open<RewardWindow>(rewards);
}

Routine ShowShop(Component& owner, std::string what) {
    if (const Ptr<EntityCampaign> closed = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::CLOSE_SHOP))
        co_return void(co_await Tell(closed->title, closed->sub_text));
    co_await FinishSales(owner);
    co_await Open<ShopWindow>(what);
}
PAGE(BANNER, ShowShop)

}  // namespace

// ---- Paid, and not had yet ------------------------------------------------------------------------------------------

bool HasOpenSale() {
    return std::ranges::any_of(Device::OpenSales(),
                               [](const Device::Sale& sale) { return FindGoods(sale.product).has_value(); });
}
Routine FinishSales(Component& owner) {
    for (const Device::Sale& sale : Device::OpenSales())
        if (const std::optional<Goods> goods = FindGoods(sale.product)) co_await HandOver(owner, sale, *goods);
}

// ---- The window -----------------------------------------------------------------------------------------------------

void ShopWindow::OnOpen(const std::string& what) {
    m_Kind = what.empty() || what == "gem" ? 0 : what == "gold" ? 1 : 2;
    if (m_Kind > 0) Tab_Kind->SetSelect(m_Kind);
    refresh();
}
void ShopWindow::OnChangeKind(int kind) {
    m_Kind = kind;
    refresh();
}

void ShopWindow::refresh() {
    m_Goods = GoodsOf(m_Kind == 0 ? GEM : m_Kind == 1 ? GOLD : LIMITED);
    if (m_Kind == 2)
        for (const REQUIRE_CAP_TYPE more : {PASS, KEY})
            for (const Goods& goods : GoodsOf(more)) m_Goods.push_back(goods);
    std::erase_if(m_Goods, [](const Goods& goods) { return !IsOnSale(goods); });
    List_Goods->Show(m_Goods.Count(), [this](SceneObject& row, int i) {
        const Goods& goods = m_Goods[static_cast<std::size_t>(i)];
        const bool bought = IsBought(goods);
        if (!goods.things.empty()) ShowReward(*row.GetBelow<ItemIcon>(), goods.things[0]);
        row.FindBelow("Name")->Get<Label>()->text = goods.name;
        row.FindBelow("About")->Get<Label>()->text = goods.about;
        row.FindBelow("Price")->Get<Label>()->text = bought ? "購入済み" : Yen(goods.product._price);
        row.FindBelow("Tag")->Get<Sprite>()->Set(bought ? "button_gray" : "button_orange");
    });
    Label_Money->text =
        fmt::format("おためしのストアです。お金はかかりません。　今月あと {}", Yen(Device::PlayMoneyLeft()));
}

Routine ShopWindow::OnClickGoods(int row) {
    const Goods goods = m_Goods[static_cast<std::size_t>(row)];
    if (m_IsBusy || IsBought(goods)) co_return;
    m_IsBusy = true;
    const auto finish = [this](const std::string& told) {
        m_IsBusy = false;
        refresh();
        if (!told.empty()) Tell(told);
    };
    const std::string question = Question(goods);
    const bool buys = co_await Confirm("購入確認", question, "購入する", "やめる");
    if (!buys) co_return finish("");
    const SysDataStore& store = *Sys::DataStore();
    const auto price = [](const std::string& id) {
        const std::optional<Goods> found = FindGoods(id);
        return found ? found->product._price : 0;
    };
    if (NimbrelDef::IsShopUpdateCheck(store.IsMainteUser(), price)) {
        const std::string why = RemoteParam("ShopUpdateLockMessage");
        co_return finish(why.empty() ? "現在、ショップ閉鎖中です" : why);
    }
    if (goods.product._price > Device::PlayMoneyLeft())
        co_return finish("今月のおためし金額が足りないため、\n購入がキャンセルされました");
    const EntityPayment payment = PaymentFor(goods);
    const bool allowed = co_await IsAllowed<JsonReqPaymentCheck>(*this, payment, &JsonResPaymentCheck::paymentCheck);
    if (!allowed) co_return finish(kFailed);
    const std::optional<Device::Sale> sale = Device::Buy(goods.product._integrated_id, goods.product._price);
    if (!sale) co_return finish(kFailed);
    co_await HandOver(*this, *sale, goods);
    const bool failed = std::ranges::any_of(
        Device::OpenSales(), [&](const Device::Sale& open) { return open.transaction == sale->transaction; });
    finish(failed ? kFailed : "");
}

}  // namespace zel
