// The store where players pay. A desktop has none, so this one takes play money, of which every month brings some. What
// it has sold stays open until the game says that the player has it, also through the end of the program.
//
//   if (const auto sale = Device::Buy("gem_1", 120, player)) { …give it…; Device::CloseSale(sale->transaction); }
//   for (const Device::Sale& sale : Device::OpenSales(player)) …      // paid, and never handed over
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/date.h"
#include "engine/record/type.h"

namespace zel::Device {

struct Sale {
    RECORD(Sale)
    std::string product, transaction;
    DateTime time;
    int price = 0;
    std::string buyer;  // several may play on one device
};

inline constexpr int kPlayMoney = 3000;       // yen that each month brings
inline constexpr int kMostPlayMoney = 10000;  // the dearest goods; more than that isn't kept
int PlayMoneyLeft();

// Nothing: there isn't enough money.
std::optional<Sale> Buy(const std::string& product, int price, const std::string& buyer);
std::vector<Sale> OpenSales(const std::string& buyer);  // and older ones, which name nobody
void CloseSale(const std::string& transaction);
void ReturnSale(const std::string& transaction);  // it can't be had: the money comes back

}  // namespace zel::Device
