// Pictures that come from the server or from packs, and what they are called there.
#include <deque>

#include "engine/base/text.h"
#include "engine/draw/late_sprites.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/pack_tables.h"
#include "net/connection/resource_loader.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

// Two digits at least: 0 gives "main_chara_00", 7 gives "agent_07" and 123 gives "agent_123".
std::string AgentPicture(int id) { return fmt::format("{}{:02}", id == 0 ? "main_chara_" : "agent_", id); }

}  // namespace

// The callback hears nothing of a single failed try. It gets a null texture when the loader is
// cancelled, which is also how the queue gives up.
SysNet::Loader SysNet::GetTextureAsync(const std::string& path, TextureCallback callback) {
    auto loader = std::make_shared<WWWTextureLoader>(
        this, NimbrelDef::GetTextureUrl(path),
        [callback = std::move(callback)](const IResourceLoader::Result& result) { callback(result.texture); });
    m_RequestResLoad.Add(loader);
    return loader;
}

// Lists fill their rows anew, perhaps in another order: what was seen last is still at hand, and a picture that comes
// late doesn't take the place of the one that was asked for since.
struct WebPictures {
    struct Wish {
        Ref<Picture> place;
        std::string url;
    };
    // At most one for each place, since GetTexture drops the older wish before it adds the new
    // one.
    std::vector<Wish> wishes;
    // By URL, the latest arrival at the back. A URL can be here twice when two places asked for it
    // before it came.
    std::deque<std::pair<std::string, Ptr<Texture>>> seen;

    static WebPictures& Get() {
        static auto& all = *new WebPictures;  // textures outlive the screen badly
        return all;
    }
    // Wishes whose place no longer exists are cleared away in passing.
    void Forget(const Ref<Picture>& place) {
        std::erase_if(wishes, [&](const Wish& wish) { return !wish.place || wish.place == place; });
    }
    // Needs a wish for just this place and URL. If a row asks for picture A and then for B, only B
    // is wished for: A is dropped when it comes, whether before or after B.
    void Take(const Ref<Picture>& place, const std::string& url, const Ptr<Texture>& texture) {
        constexpr std::size_t kKept = 16;
        const auto is_wanted = [&](const Wish& wish) { return wish.place == place && wish.url == url; };
        if (!place || !texture || std::ranges::none_of(wishes, is_wanted)) return;
        // The wish is fulfilled; a second load of the same URL for this place will find none and
        // change nothing.
        Forget(place);
        seen.emplace_back(url, texture);
        // The seventeenth arrival pushes out the first. Being shown again from here doesn't move a
        // picture back in the row.
        if (seen.size() > kKept) seen.pop_front();
        place->texture = texture;
        place->Host().SetActive(true);
    }
};

// Returns null when the picture is at hand and already set, so callers can't count on getting a
// loader.
SysNet::Loader SysNet::GetTexture(Ref<Picture> tex, const std::string& path) {
    WebPictures& pictures = WebPictures::Get();
    const std::string url = NimbrelDef::GetTextureUrl(path);
    // Comes before the search, because a picture found at once must also end the older wish;
    // otherwise that one would come late and replace it.
    pictures.Forget(tex);
    const auto known = std::ranges::find(pictures.seen, url, &std::pair<std::string, Ptr<Texture>>::first);
    // A reused row is hidden until its own picture is there, so it doesn't show the one it had
    // before.
    tex->Host().SetActive(known != pictures.seen.end());
    if (known != pictures.seen.end()) {
        tex->texture = known->second;
        return nullptr;
    }
    pictures.wishes.push_back({tex, url});
    return GetTextureAsync(path,
                           [tex, url](const Ptr<Texture>& texture) { WebPictures::Get().Take(tex, url, texture); });
}

// With the pack already loaded, the callback runs before this returns, and the result is null. The
// asset may still be missing from the pack; then both parts of the result are null.
SysNet::Loader SysNet::GetAssetBundle(const std::string& bundle_name, const std::string& asset_name,
                                      IResourceLoader::Callback callback) {
    if (AssetBundleManager::Contains(bundle_name)) {
        const PackedAsset asset = AssetBundleManager::GetAsset(bundle_name, asset_name);
        callback({TextureOf(asset), asset});
        return nullptr;
    }
    auto loader = std::make_shared<WWWBundleLoader>(this, bundle_name, asset_name, std::move(callback));
    m_RequestResLoad.Add(loader);
    return loader;
}
SysNet::Loader SysNet::GetAssetBundleTexture(const std::string& bundle_name, const std::string& asset_name,
                                             TextureCallback callback) {
    return GetAssetBundle(
        bundle_name, asset_name,
        [callback = std::move(callback)](const IResourceLoader::Result& result) { callback(result.texture); });
}

// Agent 7 is the asset "agent_07" in the pack "need/tex_agent/agent_07".
std::string SysNet::GetAssetBundleName_Agent(int id) const { return "need/tex_agent/" + AgentPicture(id); }
SysNet::Loader SysNet::GetAssetBundleTexture_Agent(int id, TextureCallback callback) {
    return GetAssetBundleTexture(GetAssetBundleName_Agent(id), AgentPicture(id), std::move(callback));
}
// Only the pack's name is put in lower case; the asset is looked up as it was given.
SysNet::Loader SysNet::GetAssetBundleTexture_Loading(const std::string& asset_name, TextureCallback callback) {
    return GetAssetBundleTexture("loading/" + Lower(asset_name), asset_name, std::move(callback));
}

// Finds the pack that holds a sprite by the atlas it belongs to. The item sprite "12_3" leads to
// the asset "12" in "need/tex_item/12"; the boss sprite "Foo" leads to "enemy_bigboss_foo" in the
// folder "enemy_/".
void SearchPacks(const std::string& atlas, const std::string& sprite) {
    constexpr float kPause = 60;  // seconds until another try
    const std::string item = sprite.substr(0, sprite.find('_')), boss = Lower("enemy_bigboss_" + sprite);
    // Asks whether there is a number at all, not whether it differs from zero. Item sprites
    // without a leading number are not searched for.
    const bool is_item = atlas == "Items" && ParseNumber(item);
    if (!Sys::Net() || (!is_item && atlas != "Bosses")) return;
    Sys::Net()->GetAssetBundle(is_item ? "need/tex_item/" + item : "enemy_/" + boss, is_item ? item : boss,
                               [atlas, sprite](const IResourceLoader::Result& result) {
                                   if (result.asset) return AddLateSprite(atlas, sprite, result.asset->bytes);
                                   Sys::Net()->Later(kPause, [=] { GiveUpLateSprite(atlas, sprite); });
                               });
}

// With the bundle version "1000", packs are found under "1000/Android/" below the resource
// address.
std::string NimbrelDef::GetResourceUrl(bool is_asset_bundle) {
    return Sys::Net()->ResourceUrl + PackTables::Get().m_BundleVersion + "/" + (is_asset_bundle ? "Android/" : "");
}
std::string NimbrelDef::GetTextureUrl(const std::string& path) { return Sys::Net()->ResourceUrl + "texture/" + path; }

// Lines with fewer than three fields or without a readable CRC are skipped, so an empty last line
// does no harm. "a,5,v1" gives the pack "a" with CRC 5 and size 0.
std::vector<PackOffer> ReadPackOffers(std::string_view text) {
    std::vector<PackOffer> offers;
    for (const std::string_view line : Split(text, '\n')) {
        const std::vector<std::string_view> fields = Split(line, ',');
        const auto crc = fields.size() < 3 ? std::nullopt : ParseNumber<std::uint32_t>(fields[1]);
        if (!crc) continue;
        const std::uint64_t size = fields.size() < 4 ? 0 : ParseNumber<std::uint64_t>(fields[3]).value_or(0);
        // The fields only point into the text, so they are copied; of the version, no more than 32
        // characters are kept.
        offers.push_back({{std::string(fields[0]), std::string(fields[2].substr(0, 32))}, *crc, size});
    }
    return offers;
}

}  // namespace zel
