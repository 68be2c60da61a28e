#pragma once

#include "engine/record/codec.h"

namespace zel {

// One credit of paid currency and what is left of it.
struct AvalableItem {
    RECORD(AvalableItem)
    int m_num = 0;
    DateTime m_start_date, m_limit_date;
    bool m_deleted = false;  // spent or expired; it stays in the list all the same
    bool m_is_dmm = false, m_is_share = false;
};

// Gems or gold by where they came from: what was paid for must be spent in order, and some of it expires.
struct UserCurrencyPeriodData {
    RECORD(UserCurrencyPeriodData)
    int m_Pay = 0;
    int m_DmmPay = 0;  // bought on the other platform; counts in no total
    int m_SharePay = 0, m_Free = 0;
    List<AvalableItem> m_available_nums;  // the newest first

    void AddPay(int amount);
    void AddSharePay(int amount);
    void AddFree(int amount) { m_Free += amount; }

    // Whoever spends looks first whether there is enough.
    void Sub(int amount, bool pay_only);  // what is free goes first
    void SubPay(int amount);
    int SubSharePay(int amount);  // gives what it could not cover, as a negative number

    // How much of the other platform's credits has expired, and takes it away.
    int CheckPayAvailable(bool remove);

    int GetAmount() const { return m_Pay + m_SharePay + m_Free; }
    int GetPayAmount() const { return m_Pay + m_SharePay; }
    int GetFreeAmount() const { return m_Free; }

  private:
    void credit(int amount, bool share);
    void spend(int amount, bool share);
};

}  // namespace zel
