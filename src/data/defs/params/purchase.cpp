#include "data/defs/params/purchase.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(IAPProductBaseParam, _kind, _integrated_id, _product_id, _price)
FIELDS(IAPProductGoldParam, _kind, _integrated_id, _product_id, _get_value, _price, _is_webstore, _webstore_plus_gem,
       _webstore_only, _description, _attention)
FIELDS(IAPProductGemParam, _kind, _integrated_id, _product_id, _get_value, _price, _is_webstore, _webstore_plus_gem,
       _webstore_only, _description, _attention)
FIELDS(IAPProductLimitedParam, _campaign_code, _kind, _integrated_id, _product_id, _limited_name, _tex_name,
       _buy_limit, _term_kind, _incentives, _price, _is_webstore, _webstore_plus_gem, _webstore_only, _description,
       _attention)
FIELDS(IAPProductPassParam, _campaign_code, _kind, _integrated_id, _product_id, _pass_name, _tex_name, _buy_limit,
       _incentives, _distributes, _price, _is_valid_remain, _is_webstore, _webstore_plus_gem, _webstore_only,
       _description, _attention)
FIELDS(IAPProductKeyParam, _kind, _integrated_id, _product_id, _key_name, _buy_limit, _incentives, _price,
       _is_webstore, _webstore_plus_gem, _webstore_only, _description, _attention)
FIELDS(IapParam, IAPProductGolds, IAPProductGems, IAPProductLimiteds, IAPProductPasses, IAPProductKeys,
       OuterProductGolds, OuterProductGems, OuterProductLimiteds, OuterProductPasses, OuterProductKeys,
       ShopGoldPrices, ShopGemPrices, ShopLimitedPrices, ShopPassPrices, ShopKeyPrices)

}  // namespace zel
