// The player's account, purchases, rewards and messages, as the server sends them.
#pragma once

#include "engine/record/codec.h"

namespace zel {

// Declared with its underlying type, so SetProduct can take it by value here without the list of
// its values.
enum class REQUIRE_CAP_TYPE : int;

struct EntityAgent;
struct IAPProductBaseParam;

// The account.
struct EntityCustomer {
    RECORD(EntityCustomer)
    int user_id = 0, status = 0;
    std::string online_id, delete_password, nickname;
    bool is_tutorial_fin = false;
    // The first sale and the entry sale count their hours from this moment, so a change here moves
    // those offers for the player.
    DateTime tutorial_end;
    std::string agency;
    int chat_agent = 0;
    Ptr<EntityAgent> agent;
    // Text, unlike tutorial_end. The campaigns parse it when they need a date and must allow for
    // text that gives none.
    std::string created;
};

// One thing that an exchange offers.
struct EntityExchangeGoods {
    RECORD(EntityExchangeGoods)
    int goods_id = 0;
    std::string title;
    int kind = 0, data = 0, count = 0, point = 0, limit = 0;
    std::string image;
    int exchanged = 0, sort = 0, to_inventory = 0, acc_up = 0, use_item_id = 0;
    bool is_premium = false;
};

struct EntityGachaHistory {
    RECORD(EntityGachaHistory)
    int gacha_id = 0, use_gem = 0, use_ticket = 0, use_ticket_num = 0;
    List<int> lot_param;
    std::string campaign_name;
    DateTime created;
};

struct EntityGachaPoint {
    RECORD(EntityGachaPoint)
    std::string code;
    int point = 0;
    bool invalidated = false;
};

struct EntityGemIncentive {
    RECORD(EntityGemIncentive)
    std::string _id, place;
    int pay_gem = 0, free_gem = 0;
    std::string integrated_id, currency;
    // Can hold a fraction and has its currency beside it, whereas the price of EntityPayment is a
    // whole number.
    double price = 0;
    std::string order_id;
    DateTime purchase_time;
};

struct EntityHelp {
    RECORD(EntityHelp)
    std::string keyword, title, text, image_url, video_url, str_param;
};

// A reward that the server gives.
struct EntityIncentive {
    RECORD(EntityIncentive)
    std::string _id, title;
    int kind = 0, data = 0, count = 0, type = 0, item_lv = 0, item_grow = 0;
    bool to_inventory = false;
    DateTime created, modified;

    // Sets both values together; until then they stay 0 unless the record brings them.
    void SetItemLevel(int level, int grow) {
        item_lv = level;
        item_grow = grow;
    }
};

// Here the id is a number and the count is text. EntityStringIdCount has it the other way round,
// so the two can't stand in for each other.
struct EntityIntIdCount {
    RECORD(EntityIntIdCount)
    int id = 0;
    std::string count;
};

struct EntityManageMessage {
    RECORD(EntityManageMessage)
    std::string message_id;
    DateTime start_date;
    std::string title, detail;
    bool is_new = false;
};

struct EntityNews {
    RECORD(EntityNews)
    DateTime date;
    std::string title, detail;
};

// The next maintenance that is announced.
struct EntityNextMainte {
    RECORD(EntityNextMainte)
    DateTime start_date, end_date;
    std::string message;
};

// The next version that is announced.
struct EntityNextVersion {
    RECORD(EntityNextVersion)
    DateTime start_date;
    std::string version;
};

// What a store says about a purchase.
struct StoreReceipt {
    RECORD(StoreReceipt)
    std::string store, product_id, transaction_id;  // store: "google", "apple" or another
    // SetReceipt writes this as text into the payment's succeeded.
    DateTime purchase_date;
};

// A purchase in a store.
struct EntityPayment {
    RECORD(EntityPayment)
    int type = 0, kind = 0;
    std::string integrated_id, product_id;
    int price = 0;
    // After SetReceipt, platform is "google", "apple" or "unknown". For the first two,
    // platform_receipt is the StoreReceipt as JSON; for "unknown" it is empty.
    std::string transaction_id, succeeded, platform, receipt, platform_receipt;

    void SetProduct(REQUIRE_CAP_TYPE cap_type, const IAPProductBaseParam& product);
    // `as_delivered` is stored character for character in receipt, whatever the store, so pass the
    // text as it came and not a rebuilt one.
    void SetReceipt(const StoreReceipt& purchase, const std::string& as_delivered);
};

struct EntityStringIdCount {
    RECORD(EntityStringIdCount)
    std::string id;
    int count = 0;
};

}  // namespace zel
