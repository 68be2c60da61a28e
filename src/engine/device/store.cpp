/*
 * Runs a purse of play money and a list of open sales, both in DevicePreferences. Buy takes the
 * price from the purse and adds a sale, which stays listed until CloseSale removes it or
 * ReturnSale pays it back and removes it. No timer fills the purse: it is stored with the month of
 * its last count, and PlayMoneyLeft adds the months since then when asked.
 */
#include "engine/device/store.h"

#include <algorithm>

#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/record/json.h"

namespace zel::Device {

FIELDS(Sale, product, transaction, time, price, buyer)

namespace {

constexpr const char *kSales = "open_sales", *kMonth = "play_money_month", *kLeft = "play_money",
                     *kSpent = "play_money_spent";  // the latter of one month, as it was counted once

// Numbers months without gaps: "202412" gives 2024 * 12 + 12 = 24300 and "202501" gives 24301, so
// a difference counts months across the new year.
int MonthOf(const std::string& text) {  // yyyyMM
    const int number = std::atoi(text.c_str());
    return number / 100 * 12 + number % 100;
}
std::string ThisMonth() { return DateTime::LocalNow().Text("yyyyMM"); }
void SetMoney(int money) {
    // Texts of the form yyyyMM sort by time, so the later month wins. With a clock set back and
    // forward again, the same month isn't paid twice.
    DevicePreferences().SetText(kMonth, std::max(DevicePreferences().GetText(kMonth), ThisMonth()));
    DevicePreferences().SetInt(kLeft, money);
}
std::vector<Sale> AllSales() {
    return FromJson<std::vector<Sale>>(DevicePreferences().GetText(kSales, "[]")).value_or(std::vector<Sale>());
}
void Keep(const std::vector<Sale>& sales) {
    DevicePreferences().SetText(kSales, ToJson(sales));
    DevicePreferences().Flush();
}

}  // namespace

int PlayMoneyLeft() {
    const std::string last = DevicePreferences().GetText(kMonth);
    if (last.empty()) {  // from now on it grows, also for whoever only saves
        SetMoney(kPlayMoney);
        return kPlayMoney;
    }
    // Without a stored amount, it starts from one month's money less what was spent.
    const int left = DevicePreferences().GetInt(kLeft, kPlayMoney - DevicePreferences().GetInt(kSpent));
    // A clock that was set back brings no money.
    const int months = std::clamp(MonthOf(ThisMonth()) - MonthOf(last), 0, kMostPlayMoney / kPlayMoney + 1);
    // The cap on months keeps the product small after a long absence; by then the purse is full
    // anyway.
    return std::min(left + months * kPlayMoney, kMostPlayMoney);
}

std::optional<Sale> Buy(const std::string& product, int price, const std::string& buyer) {
    const int left = PlayMoneyLeft();
    if (price > left) return std::nullopt;
    // This isn't flushed by itself; Keep below writes money and sale out together.
    SetMoney(left - price);
    const Sale sale{product, NewUuid(), DateTime::LocalNow(), price, buyer};
    std::vector<Sale> sales = AllSales();
    sales.push_back(sale);
    Keep(sales);
    return sale;
}

std::vector<Sale> OpenSales(const std::string& buyer) {
    std::vector<Sale> sales = AllSales();
    // A sale without a buyer shows up for everyone.
    std::erase_if(sales, [&](const Sale& sale) { return !sale.buyer.empty() && sale.buyer != buyer; });
    return sales;
}
void CloseSale(const std::string& transaction) {
    std::vector<Sale> sales = AllSales();
    if (std::erase_if(sales, [&](const Sale& sale) { return sale.transaction == transaction; })) Keep(sales);
}

void ReturnSale(const std::string& transaction) {
    // A sale that is closed already isn't found here, so returning it again pays nothing. Money
    // beyond the maximum is lost.
    for (const Sale& sale : AllSales())
        if (sale.transaction == transaction) SetMoney(std::min(PlayMoneyLeft() + sale.price, kMostPlayMoney));
    CloseSale(transaction);
}

}  // namespace zel::Device
