/*
 * Keeps two accounts of one currency: totals by origin, and a list of dated credits behind what
 * was paid. Adding paid currency raises a total and puts a credit in front; subtracting lowers the
 * totals, free currency first, and uses up credits from the back. Free currency has no credits.
 */
#include "data/player/currency.h"

#include "app/frame/app.h"
#include "data/defs/nimbrel_def.h"

namespace zel {

FIELDS(AvalableItem, m_num, m_start_date, m_limit_date, m_deleted, m_is_dmm, m_is_share)
FIELDS(UserCurrencyPeriodData, m_Pay, m_DmmPay, m_SharePay, m_Free, m_available_nums)

void UserCurrencyPeriodData::credit(int amount, bool share) {
    AvalableItem item;
    item.m_num = amount;
    item.m_start_date = Sys::App()->GetExternalDateTime();
    item.m_limit_date = item.m_start_date.AddDays(NimbrelDef::SHOP_GEM_LIMIT_DAY);
    item.m_is_share = share;
    m_available_nums.insert(m_available_nums.begin(), item);
}

void UserCurrencyPeriodData::AddPay(int amount) {
    m_Pay += amount;
    credit(amount, false);
}
void UserCurrencyPeriodData::AddSharePay(int amount) {
    m_SharePay += amount;
    credit(amount, true);
}

// The oldest credits first.
void UserCurrencyPeriodData::spend(int amount, bool share) {
    // Credits of 50 (newer) and 30 (older) with 40 to spend: the older one is used up and marked
    // deleted, the newer one keeps 40.
    for (auto item = m_available_nums.rbegin(); amount > 0 && item != m_available_nums.rend(); ++item) {
        if (item->m_deleted || item->m_is_dmm || item->m_is_share != share) continue;
        const int taken = std::min(amount, item->m_num);
        item->m_num -= taken;
        item->m_deleted = item->m_num == 0;
        amount -= taken;
    }
}

void UserCurrencyPeriodData::Sub(int amount, bool pay_only) {
    // The amount must not be negative, or the bounds of clamp would be out of order.
    const int free = pay_only ? 0 : std::clamp(m_Free, 0, amount);
    m_Free -= free;
    if (amount > free) SubPay(amount - free);
}
void UserCurrencyPeriodData::SubPay(int amount) {
    m_Pay -= amount;
    // With 50 paid, 40 shared and 70 to spend, m_Pay falls to -20, the shared total covers that,
    // and m_Pay ends at 0. What neither covers stays in m_Pay as a negative number.
    if (m_Pay < 0) m_Pay = SubSharePay(-m_Pay);
    spend(amount, false);
}
int UserCurrencyPeriodData::SubSharePay(int amount) {
    const int left = m_SharePay - amount;
    m_SharePay = std::max(left, 0);
    spend(amount, true);
    return std::min(left, 0);
}

int UserCurrencyPeriodData::CheckPayAvailable(bool remove) {
    const DateTime now = Sys::App()->GetExternalDateTime();
    int expired = 0;
    for (AvalableItem& item : m_available_nums) {
        // A credit whose limit is exactly now has not expired yet.
        if (item.m_deleted || !item.m_is_dmm || item.m_limit_date >= now) continue;
        expired += item.m_num;
        if (!remove) continue;
        item.m_deleted = true;
        item.m_num = 0;
    }
    if (remove) m_DmmPay = std::max(m_DmmPay - expired, 0);
    return expired;
}

}  // namespace zel
