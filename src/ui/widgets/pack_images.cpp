/*
 * Waits for the asset packs, then fetches one texture by name for the Picture on the same object.
 * On enabling and on each frame, check() tests the loaded flag; once it is set, the component
 * switches itself off and calls the subclass's hook.
 */
#include "ui/widgets/pack_images.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(PackWatcher)
FIELDS(CmnUIBundleWatcherSetTexture, _GroupName, _AssetName)

void PackWatcher::check() {
    if (!PackTables::Get().m_IsAssetBundleLoaded) return;
    // Off before the hook runs, so that a hook which enables the component again is not undone.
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

}  // namespace zel
