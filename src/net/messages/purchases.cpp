#include "net/messages/purchases.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(JsonResReceiptStoreCheck, storeCheck)

}  // namespace zel
