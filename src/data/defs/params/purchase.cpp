/*
 * Lists the members of the shop's products for the record engine and merges a newer set of
 * products into the one in use. UpdateIapParam pairs the products of both sets by _integrated_id
 * and lets the UpdateParam of each type copy a chosen part through Take. The id is never among the
 * copied members, so a pair stays a pair however often it is updated.
 */
#include "data/defs/params/purchase.h"

#include "data/defs/enums/shop.h"
#include "data/defs/enums/system.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(IAPProductBaseParam, _kind, _integrated_id, _product_id, _price)
FIELDS(IAPProductGoldParam, _kind, _integrated_id, _product_id, _get_value, _price, _is_webstore, _webstore_plus_gem,
       _webstore_only, _description, _attention)
FIELDS(IAPProductGemParam, _kind, _integrated_id, _product_id, _get_value, _price, _is_webstore, _webstore_plus_gem,
       _webstore_only, _description, _attention)
FIELDS(IAPProductLimitedParam, _campaign_code, _kind, _integrated_id, _product_id, _limited_name, _tex_name, _buy_limit,
       _term_kind, _incentives, _price, _is_webstore, _webstore_plus_gem, _webstore_only, _description, _attention)
FIELDS(IAPProductPassParam, _campaign_code, _kind, _integrated_id, _product_id, _pass_name, _tex_name, _buy_limit,
       _incentives, _distributes, _price, _is_valid_remain, _is_webstore, _webstore_plus_gem, _webstore_only,
       _description, _attention)
FIELDS(IAPProductKeyParam, _kind, _integrated_id, _product_id, _key_name, _buy_limit, _incentives, _price, _is_webstore,
       _webstore_plus_gem, _webstore_only, _description, _attention)
FIELDS(IapParam, IAPProductGolds, IAPProductGems, IAPProductLimiteds, IAPProductPasses, IAPProductKeys,
       OuterProductGolds, OuterProductGems, OuterProductLimiteds, OuterProductPasses, OuterProductKeys, ShopGoldPrices,
       ShopGemPrices, ShopLimitedPrices, ShopPassPrices, ShopKeyPrices)

namespace {

// Copies the members named by the pointers from one product to the other, in the order given, by
// folding over the comma operator. Members that aren't named keep their old value, so each call
// below is the full list of what may change.
template <class Product, class... Values>
void Take(Product& to, const Product& from, Values Product::*... values) {
    ((to.*values = from.*values), ...);
}

}  // namespace

// A new _product_id is taken while _integrated_id stays: the first may be swapped, the second is
// what the product is found by.
void IAPProductGoldParam::UpdateParam(const IAPProductGoldParam& newer) {
    using P = IAPProductGoldParam;
    Take(*this, newer, &P::_product_id, &P::_get_value, &P::_description, &P::_attention);
}
void IAPProductGemParam::UpdateParam(const IAPProductGemParam& newer) {
    using P = IAPProductGemParam;
    Take(*this, newer, &P::_product_id, &P::_get_value, &P::_description, &P::_attention);
}
void IAPProductLimitedParam::UpdateParam(const IAPProductLimitedParam& newer) {
    using P = IAPProductLimitedParam;
    Take(*this, newer, &P::_product_id, &P::_limited_name, &P::_tex_name, &P::_buy_limit, &P::_term_kind,
         &P::_incentives, &P::_description, &P::_attention);
}
// Besides what limited packs take, a pass takes _distributes and _is_valid_remain, which no other
// product has; _term_kind it lacks.
void IAPProductPassParam::UpdateParam(const IAPProductPassParam& newer) {
    using P = IAPProductPassParam;
    Take(*this, newer, &P::_product_id, &P::_pass_name, &P::_tex_name, &P::_buy_limit, &P::_incentives,
         &P::_distributes, &P::_is_valid_remain, &P::_description);
}
void IAPProductKeyParam::UpdateParam(const IAPProductKeyParam& newer) {
    using P = IAPProductKeyParam;
    Take(*this, newer, &P::_product_id, &P::_key_name, &P::_buy_limit, &P::_incentives, &P::_description,
         &P::_attention);
}

// Gives the ids of limited packs first and of passes after them, out of the game's own lists and
// not the Outer ones. Repeated ids are kept, and empty lists give an empty result.
List<std::string> IapParam::CountedProducts() const {
    List<std::string> ids;
    for (const IAPProductLimitedParam& pack : IAPProductLimiteds) ids.push_back(pack._integrated_id);
    for (const IAPProductPassParam& pass : IAPProductPasses) ids.push_back(pass._integrated_id);
    return ids;
}

void IapParam::UpdateIapParam(const IapParam& newer) {
    // Compares each product with each newer one. If newer holds an id twice, both are applied in
    // turn and the later one stays; ids found only in newer are not added, and products without a
    // partner stay as they are.
    const auto update = [](auto& products, const auto& others) {
        for (auto& product : products)
            for (const auto& other : others)
                if (other._integrated_id == product._integrated_id) product.UpdateParam(other);
    };
    // Each list is matched with its own kind only. The Outer lists and the price lists are left
    // alone.
    update(IAPProductGolds, newer.IAPProductGolds);
    update(IAPProductGems, newer.IAPProductGems);
    update(IAPProductLimiteds, newer.IAPProductLimiteds);
    update(IAPProductPasses, newer.IAPProductPasses);
    update(IAPProductKeys, newer.IAPProductKeys);
}

}  // namespace zel
