/*
 * Lists the fields of the account, shop and message records, and fills in the payment record for a
 * purchase. A payment is built in two halves: SetProduct copies what was on sale, SetReceipt what
 * the store answered. The halves write different members, so they can be called in either order,
 * but a payment is complete only after both.
 */
#include "net/records/account.h"

#include "app/frame/app.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/purchase.h"
#include "net/records/sent.h"

namespace zel {

FIELDS(EntityCustomer, user_id, status, online_id, delete_password, nickname, is_tutorial_fin, tutorial_end, agency,
       chat_agent, agent, created)
FIELDS(EntityExchangeGoods, goods_id, title, kind, data, count, point, limit, image, exchanged, sort, to_inventory,
       acc_up, use_item_id, is_premium)
FIELDS(EntityGachaHistory, gacha_id, use_gem, use_ticket, use_ticket_num, lot_param, campaign_name, created)
FIELDS(EntityGachaPoint, code, point, invalidated)
FIELDS(EntityGemIncentive, _id, place, pay_gem, free_gem, integrated_id, currency, price, order_id, purchase_time)
FIELDS(EntityHelp, keyword, title, text, image_url, video_url, str_param)
FIELDS(EntityIncentive, _id, title, kind, data, count, type, item_lv, item_grow, to_inventory, created, modified)
FIELDS(EntityIntIdCount, id, count)
FIELDS(EntityManageMessage, message_id, start_date, title, detail, is_new)
FIELDS(EntityNews, date, title, detail)
FIELDS(EntityNextMainte, start_date, end_date, message)
FIELDS(EntityNextVersion, start_date, version)
FIELDS(EntityPayment, type, kind, integrated_id, product_id, price, transaction_id, succeeded, platform, receipt,
       platform_receipt)
FIELDS(EntityStringIdCount, id, count)
FIELDS(StoreReceipt, store, product_id, transaction_id, purchase_date)

void EntityPayment::SetProduct(REQUIRE_CAP_TYPE cap_type, const IAPProductBaseParam& product) {
    type = static_cast<int>(cap_type);
    kind = product._kind;
    integrated_id = product._integrated_id;
    // Taken from the product on sale. The receipt has a product_id of its own, which reaches the
    // payment only inside the JSON of platform_receipt.
    product_id = product._product_id;
    price = product._price;
}

static constexpr const char* kPurchaseDate = "MM/dd/yyyy HH:mm:ss";

void EntityPayment::SetReceipt(const StoreReceipt& purchase, const std::string& as_delivered) {
    transaction_id = purchase.transaction_id;
    // Despite its name this is no flag: it holds the time of the purchase as text, month before
    // day.
    succeeded = purchase.purchase_date.Text(kPurchaseDate);
    receipt = as_delivered;
    // The match is exact, so "Google" with a capital would count as unknown. An unknown store
    // leaves platform_receipt empty, while receipt still keeps the delivered text.
    const bool is_known = purchase.store == "google" || purchase.store == "apple";
    platform = is_known ? purchase.store : "unknown";
    platform_receipt = is_known ? ToJson(purchase) : "";
}

}  // namespace zel
