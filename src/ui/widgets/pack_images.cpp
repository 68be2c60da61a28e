#include "ui/widgets/pack_images.h"

#include "app/frame/app.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(PackWatcher)
FIELDS(CmnUIBundleWatcherSetTexture, _GroupName, _AssetName)
FIELDS(CmnUIBundleAfterTimeWatcherSetTexture, _GroupName_After, _AssetName_After)
FIELDS(CmnUIBundleWatcherSetSprite, _AtlasName, _SpriteName, _IsOnlySetAtlas)

void PackWatcher::check() {
    if (!PackTables::Get().m_IsAssetBundleLoaded) return;
    SetEnabled(false);
    CheckBundleResource();
}

void CmnUIBundleWatcherSetTexture::SetTexture(std::string group_name, std::string asset_name) {
    _GroupName = std::move(group_name);
    _AssetName = std::move(asset_name);
}
void CmnUIBundleWatcherSetTexture::load(const std::string& group, const std::string& asset) {
    if (group.empty() || asset.empty()) return;
    Sys::Net()->GetAssetBundleTexture("texture/" + Lower(asset), asset,
                                      [picture = Get<Picture>()](const Ptr<Texture>& texture) {
                                          if (!picture || !texture) return;
                                          picture->texture = texture;
                                          picture->Host().SetActive(true);
                                      });
}

void CmnUIBundleAfterTimeWatcherSetTexture::CheckBundleResource() {
    constexpr int kEvening = 18, kMorning = 5;
    const int hour = Sys::App()->GetExternalDateTime().Split().hour;
    const bool after = !_GroupName_After.empty() && !_AssetName_After.empty() && (hour >= kEvening || hour < kMorning);
    after ? load(_GroupName_After, _AssetName_After) : load(_GroupName, _AssetName);
}

void CmnUIBundleWatcherSetSprite::SetSprite(std::string atlas_name, std::string sprite_name) {
    _AtlasName = std::move(atlas_name);
    _SpriteName = std::move(sprite_name);
}
void CmnUIBundleWatcherSetSprite::CheckBundleResource() {
    const Ref<Sprite> sprite = Get<Sprite>();
    if (const Ptr<Atlas> atlas = _AtlasName.empty() ? nullptr : Atlas::Find(_AtlasName)) sprite->atlas = atlas;
    if (!_SpriteName.empty() && !_IsOnlySetAtlas) sprite->Set(_SpriteName);
}

}  // namespace zel
