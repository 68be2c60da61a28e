// What the shop sells. UpdateParam takes over what packs may change of a product: never its price or what it is.
#pragma once

#include "data/defs/reward.h"
#include "engine/record/table.h"

namespace zel {

// Declared with their underlying type, these enums are complete enough to be members without the
// headers that name their values. The full definitions must keep int, or the program no longer
// compiles.
enum class SHOP_GEM_KIND : int;
enum class SHOP_GOLD_KIND : int;
enum class SHOP_KEY_KIND : int;
enum class SHOP_LIMITED_KIND : int;
enum class SHOP_PASS_KIND : int;
enum class TERM_KIND : int;

// Has no UpdateParam, so it can't go through the update step of UpdateIapParam, and no list of
// IapParam holds it.
struct IAPProductBaseParam {
    RECORD(IAPProductBaseParam)
    int _kind = 0;
    std::string _integrated_id, _product_id;
    int _price = 0;
};

struct IAPProductGoldParam {
    RECORD(IAPProductGoldParam)
    SHOP_GOLD_KIND _kind{};
    // _integrated_id is the key by which updates find the product; _product_id may be replaced by
    // such an update. Anything that has to outlast an update should be kept under the first.
    std::string _integrated_id, _product_id;
    int _get_value = 0, _price = 0;
    bool _is_webstore = false;
    int _webstore_plus_gem = 0;
    bool _webstore_only = false;
    std::string _description, _attention;

    void UpdateParam(const IAPProductGoldParam& newer);
};

struct IAPProductGemParam {
    RECORD(IAPProductGemParam)
    SHOP_GEM_KIND _kind{};
    std::string _integrated_id, _product_id;
    int _get_value = 0, _price = 0;
    bool _is_webstore = false;
    int _webstore_plus_gem = 0;
    bool _webstore_only = false;
    std::string _description, _attention;

    void UpdateParam(const IAPProductGemParam& newer);
};

struct IAPProductLimitedParam {
    RECORD(IAPProductLimitedParam)
    std::string _campaign_code;
    SHOP_LIMITED_KIND _kind{};
    std::string _integrated_id, _product_id, _limited_name, _tex_name;
    int _buy_limit = 0;
    TERM_KIND _term_kind{};
    // An update replaces the whole list and doesn't merge it: three old incentives and one newer
    // leave one.
    List<QuestIncentiveData> _incentives;
    int _price = 0;
    bool _is_webstore = false;
    int _webstore_plus_gem = 0;
    bool _webstore_only = false;
    std::string _description, _attention;

    void UpdateParam(const IAPProductLimitedParam& newer);
};

struct IAPProductPassParam {
    RECORD(IAPProductPassParam)
    std::string _campaign_code;
    SHOP_PASS_KIND _kind{};
    std::string _integrated_id, _product_id, _pass_name, _tex_name;
    int _buy_limit = 0;
    // Two lists of the same type, declared together but updated separately by name.
    List<QuestIncentiveData> _incentives, _distributes;
    int _price = 0;
    bool _is_valid_remain = false, _is_webstore = false;
    int _webstore_plus_gem = 0;
    bool _webstore_only = false;
    std::string _description, _attention;

    void UpdateParam(const IAPProductPassParam& newer);
};

struct IAPProductKeyParam {
    RECORD(IAPProductKeyParam)
    SHOP_KEY_KIND _kind{};
    std::string _integrated_id, _product_id, _key_name;
    int _buy_limit = 0;
    List<QuestIncentiveData> _incentives;
    int _price = 0;
    bool _is_webstore = false;
    int _webstore_plus_gem = 0;
    bool _webstore_only = false;
    std::string _description, _attention;

    void UpdateParam(const IAPProductKeyParam& newer);
};

// Products come in two sets of five lists, IAPProduct and OuterProduct, with the same types in
// both. Only the first set takes part in CountedProducts and UpdateIapParam.
struct IapParam {
    RECORD(IapParam)
    List<IAPProductGoldParam> IAPProductGolds;
    List<IAPProductGemParam> IAPProductGems;
    List<IAPProductLimitedParam> IAPProductLimiteds;
    List<IAPProductPassParam> IAPProductPasses;
    List<IAPProductKeyParam> IAPProductKeys;
    List<IAPProductGoldParam> OuterProductGolds;
    List<IAPProductGemParam> OuterProductGems;
    List<IAPProductLimitedParam> OuterProductLimiteds;
    List<IAPProductPassParam> OuterProductPasses;
    List<IAPProductKeyParam> OuterProductKeys;
    // Plain numbers beside the products, without an id to tie them to one.
    List<int> ShopGoldPrices, ShopGemPrices, ShopLimitedPrices, ShopPassPrices, ShopKeyPrices;

    List<std::string> CountedProducts() const;  // the server tells how often they were bought

    // Takes over what is newer of the products that are known already, in the game's own shop.
    void UpdateIapParam(const IapParam& newer);
};

namespace Params {
// Holds a pointer to const, so UpdateIapParam can't be called through it; the update needs an
// IapParam that may still be changed.
inline Ptr<const IapParam> s_Iap;
// Hands out the pointer unchecked and by reference, so it has to be set first.
inline const Ptr<const IapParam>& Iap() { return s_Iap; }
}  // namespace Params

}  // namespace zel
