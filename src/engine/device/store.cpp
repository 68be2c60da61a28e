#include "engine/device/store.h"

#include <algorithm>

#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/record/json.h"

namespace zel::Device {

FIELDS(Sale, product, transaction, time)

namespace {

constexpr const char *kSales = "open_sales", *kMonth = "play_money_month", *kSpent = "play_money_spent";

std::string ThisMonth() { return DateTime::LocalNow().Text("yyyyMM"); }
void Keep(const std::vector<Sale>& sales) {
    DevicePreferences().SetText(kSales, ToJson(sales));
    DevicePreferences().Flush();
}

}  // namespace

int PlayMoneyLeft() {
    // A clock that was set back brings no money.
    const bool is_new = DevicePreferences().GetText(kMonth) < ThisMonth();
    return kPlayMoney - (is_new ? 0 : DevicePreferences().GetInt(kSpent));
}

std::optional<Sale> Buy(const std::string& product, int price) {
    const int left = PlayMoneyLeft();
    if (price > left) return std::nullopt;
    const std::string month = std::max(DevicePreferences().GetText(kMonth), ThisMonth());
    DevicePreferences().SetText(kMonth, month);
    DevicePreferences().SetInt(kSpent, kPlayMoney - left + price);
    const Sale sale{product, NewUuid(), DateTime::LocalNow()};
    std::vector<Sale> sales = OpenSales();
    sales.push_back(sale);
    Keep(sales);
    return sale;
}

std::vector<Sale> OpenSales() {
    return FromJson<std::vector<Sale>>(DevicePreferences().GetText(kSales, "[]")).value_or(std::vector<Sale>());
}
void CloseSale(const std::string& transaction) {
    std::vector<Sale> sales = OpenSales();
    if (std::erase_if(sales, [&](const Sale& sale) { return sale.transaction == transaction; })) Keep(sales);
}

}  // namespace zel::Device
