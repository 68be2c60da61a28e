/*
 * Takes a purchase from the question to the goods in the player's data, and picks up sales that
 * were paid but not closed. BuyGoods asks the player, checks the shop and the play money, lets the
 * server check the product and only then opens a sale on the device. HandOver reports that sale,
 * grants the goods, saves and closes it; FinishSales runs the same steps for sales still open. The
 * transaction id ties them together, and HandOver looks for it among the remembered ones before it
 * grants.
 */
#include "screens/home/shop.h"

#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/event_counter.h"
#include "app/services/local_storage.h"
#include "app/util/numbers.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/definitions.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/device/store.h"
#include "engine/net/hash.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "ui/common/ask.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"

namespace zel {

using enum REQUIRE_CAP_TYPE;

namespace {

constexpr const char* kFailed = "購入エラーが発生しました";

std::string Question(const Goods& goods) {
    // Gold and gems are named by their amount, so such goods must hold at least one thing.
    const bool is_money = goods.type == GOLD || goods.type == GEM;
    const std::string what =
        is_money ? UniUtil::Get3ketaFormatStr(goods.things[0].m_Count) + (goods.type == GOLD ? "ゴールド " : "ジェム ")
                 : goods.name;
    return fmt::format("¥ {} で {}を\n購入しますか？\n\nおためし金額を使います。お金はかかりません。",
                       UniUtil::Get3ketaFormatStr(goods.product._price), what);
}

std::vector<Device::Sale> OpenSales() { return Device::OpenSales(CurrentPlayer().m_UID); }

EntityPayment PaymentFor(const Goods& goods) {
    EntityPayment payment;
    payment.SetProduct(goods.type, goods.product);
    return payment;
}

// The server may refuse, and the purchase then doesn't go on. Whoever can't be heard hasn't refused.
enum class Verdict { Yes, No, Unknown };
template <class Request, class Answer>
Reply<Verdict> AskAbout(Component& owner, EntityPayment payment, std::string Answer::*answer) {
    const auto asked = std::make_shared<Asked>();
    asked->failsAtOnce = true;
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION, APP_ERROR_CODE::BAD_VALIDATION};
    const auto request = [payment] { return Sys::Net()->CreateGameRequest(Request(payment)); };
    co_await Ask(owner, request, asked);
    // No answer, or one that can't be parsed, is Unknown; an answer with an error, or with any
    // text but "OK", is No. HandOver relies on the difference: No returns the money, Unknown keeps
    // the sale open.
    if (!asked->answered) co_return Verdict::Unknown;
    if (asked->error != APP_ERROR_CODE::NONE) co_return Verdict::No;
    const auto told = Sys::Net()->ParseJSON<Answer>();
    co_return !told ? Verdict::Unknown : (*told).*answer == "OK" ? Verdict::Yes : Verdict::No;
}

// What is left of offers that one can take a few times only.
Routine AskCounts(Component& owner) {
    const JsonReqLimitedBuyCheck request(Params::Iap()->CountedProducts());
    const auto answer = co_await Hear<JsonResLimitedBuyCheck>(owner, request);
    // Without an answer the counts known before stay.
    if (answer) Sys::DataStore()->SetLimitedBuy(answer->buyCheck);
}

// It may bring what the player has earned before.
Routine BeginPass(Component& owner, Rewards bought) {
    SysDataStore& store = *Sys::DataStore();
    // Set before the request goes out, so it holds even when no answer comes.
    store.m_IsSetHomeReload = true;  // home learns there how long it runs
    const auto answer = co_await Hear<JsonResGetPremiumPass>(owner, JsonReqGetPremiumPass());
    const Ptr<EntityPremiumPass> pass = answer ? answer->getPremiumPass : nullptr;
    if (pass) store.m_ActivePremiumPass = pass;
    co_await Open<RewardWindow>(bought);
    Rewards earned{{}, "ランタンパス\n達成済みの到達報酬を獲得しました", true};
    if (pass)
        for (const Ptr<EntityIncentive>& gift : pass->incentives) earned.things.push_back(RewardOf(*gift));
    if (earned.things.empty()) co_return;
    // This is the number of gifts, not what they hold: two gifts of 10 gems make 2.
    CurrentPlayer().m_MailBoxData.AddDistributeCount(earned.things.Count());
    co_await Open<RewardWindow>(earned);
}

// The order matters: receipt file, server, goods, save, close. Since closing comes last, a break
// before the save leaves the sale open for FinishSales, and a break after it finds the transaction
// among the remembered ones and merely closes the sale.
Routine HandOver(Component& owner, Device::Sale sale, Goods goods) {
    // The store may not have heard that the player has it.
    if (CurrentPlayer().m_HistoryData.m_Deals->sales.Contains(sale.transaction))
        co_return Device::CloseSale(sale.transaction);
    // The title tells the server again, until that knows of it.
    Sys::LS()->WriteFile("receipts/" + Base64(sale.transaction), sale.transaction);
    EntityPayment payment = PaymentFor(goods);
    payment.SetReceipt({"desktop", sale.product, sale.transaction, sale.time}, sale.transaction);
    const Verdict verdict =
        co_await AskAbout<JsonReqBasePaymentFin>(owner, payment, &JsonResBasePaymentFin::paymentFin);
    if (verdict == Verdict::No) {
        Device::ReturnSale(sale.transaction);
        co_return void(co_await Tell("購入できない商品のため、おためし金額をお返ししました"));
    }
    // Nothing is granted or returned: FinishSales can ask again later with the same transaction.
    if (verdict == Verdict::Unknown) co_return;
    const auto received = Perform(TakeGoods{goods});
    // The id is added before the save, so that it is written along with the goods. With 20
    // remembered the oldest goes, and the new one makes 20 again.
    List<std::string>& had = CurrentPlayer().m_HistoryData.m_Deals->sales;
    constexpr int kRemembered = 20;
    if (had.Count() >= kRemembered) had.erase(had.begin());
    had.push_back(sale.transaction);
    co_await SaveAndWait(owner);
    Device::CloseSale(sale.transaction);

    // For gold every reward is added; for gems and keys only the gems are. A gem product with 100
    // gems and 5 of another kind counts 100. At 0 no capital event is sent.
    int amount = 0;
    for (const QuestIncentiveData& thing : received->rewards)
        if (goods.type == GOLD || ((goods.type == GEM || goods.type == KEY) && thing.m_Kind == INCENTIVE_KIND::GEM))
            amount += thing.m_Count;  // what packs bring along isn't counted
    Sys::External()->PushPurchaseEvent(goods.type, goods.product, sale.transaction);
    if (amount > 0) Sys::External()->AnalyticsGetCapitalEvent(goods.type == GOLD ? GOLD : GEM, "ショップ", amount);
    ShowPurse();
    const bool is_money = goods.type == GOLD || goods.type == GEM;
    const Rewards rewards{received->rewards, "購入が完了しました", false,
                          is_money ? SE_NAME::LAB_010_GOLD : SE_NAME::PURCHASE};
    // BeginPass opens the window for the purchase itself, so this branch must not.
    if (goods.product._integrated_id == "premium_pass") {
        co_await BeginPass(owner, rewards);
    } else {
        co_await Open<RewardWindow>(rewards);
        co_await ShowArrivals(owner, received->agents);
    }
    if (goods.type == LIMITED || goods.type == PASS) co_await AskCounts(owner);
}

}  // namespace

// ---- Paid, and not had yet ------------------------------------------------------------------------------------------

bool HasOpenSale() {
    // A sale whose product FindGoods doesn't know isn't counted here, and FinishSales passes over
    // it too.
    return std::ranges::any_of(OpenSales(),
                               [](const Device::Sale& sale) { return FindGoods(sale.product).has_value(); });
}
Routine FinishSales(Component& owner) {
    // The loop walks its own list of sales, so closing one inside HandOver doesn't disturb it.
    for (const Device::Sale& sale : OpenSales())
        if (const std::optional<Goods> goods = FindGoods(sale.product)) co_await HandOver(owner, sale, *goods);
}

// ---- Buying ---------------------------------------------------------------------------------------------------------

std::string WhyShopIsClosed() {
    const auto price = [](const std::string& id) {
        const std::optional<Goods> found = FindGoods(id);
        return found ? found->product._price : 0;
    };
    if (!NimbrelDef::IsShopUpdateCheck(Sys::DataStore()->IsMainteUser(), price)) return "";
    const std::string why = RemoteParam("ShopUpdateLockMessage");
    // Callers read an empty string as an open shop, so a missing message needs this one in its
    // place.
    return why.empty() ? "現在、ショップ閉鎖中です" : why;
}

Reply<Purchase> BuyGoods(Component& owner, Goods goods) {
    const std::string question = Question(goods);
    const bool buys = co_await Confirm("購入確認", question, "購入する", "やめる");
    if (!buys) co_return Purchase::None;
    const Staying staying(&owner);
    // Looked at after the question, so a shop that closed while the player was thinking is
    // noticed.
    if (const std::string why = WhyShopIsClosed(); !why.empty()) {
        co_await Tell(why);
        co_return Purchase::None;
    }
    // A price equal to what is left passes; with ¥1,000 left, ¥1,200 ends here before the server
    // is asked.
    if (goods.product._price > Device::PlayMoneyLeft()) {
        co_await Tell(
            "おためし金額が足りないため、\n購入がキャンセルされました\n\n毎月¥3,000ずつ、¥10,000までたまります。");
        co_return Purchase::Cancelled;
    }
    const EntityPayment payment = PaymentFor(goods);
    const Verdict verdict = co_await AskAbout<JsonReqPaymentCheck>(owner, payment, &JsonResPaymentCheck::paymentCheck);
    // Stays empty on No and on Unknown: the device isn't asked to sell anything, and the result is
    // Failed.
    std::optional<Device::Sale> sale;
    if (verdict == Verdict::Yes)
        sale = Device::Buy(goods.product._integrated_id, goods.product._price, CurrentPlayer().m_UID);
    if (sale) co_await HandOver(owner, *sale, goods);
    // HandOver returns no result, so a failure shows in the transaction still being among the open
    // sales, as it is after Unknown.
    const bool failed = !sale || std::ranges::any_of(OpenSales(), [&](const Device::Sale& open) {
        return open.transaction == sale->transaction;
    });
    if (failed) co_await Tell(kFailed);
    if (verdict == Verdict::No) co_await AskCounts(owner);  // the list was out of date
    co_return failed ? Purchase::Failed : Purchase::Done;
}

}  // namespace zel
