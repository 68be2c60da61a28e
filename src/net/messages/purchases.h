// Purchases, as the server hears of them.
#pragma once

#include "engine/record/codec.h"
#include "net/messages/request.h"

namespace zel {

// Receipts that were kept until the server has them: which does it still want, and here they are.
struct JsonReqReceiptStoreCheck : JsonReqBase {
    explicit JsonReqReceiptStoreCheck(const std::vector<std::string>& ids) {
        Texts texts;
        AddList(texts, "ids", ids);
        Add("storeCheck", {"Payments/receiptStoreCheck", texts});
    }
};
struct JsonReqReceiptStore : JsonReqBase {
    explicit JsonReqReceiptStore(const std::vector<std::string>& receipts) {
        Texts texts;
        AddList(texts, "receipts", receipts);
        Add("receiptStore", {"Payments/receiptStore", texts});
    }
};
struct JsonResReceiptStoreCheck {
    RECORD(JsonResReceiptStoreCheck)
    List<std::string> storeCheck;
};

}  // namespace zel
