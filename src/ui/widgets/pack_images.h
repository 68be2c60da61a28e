// Art that comes with the asset packs: templates name it, and it appears once the packs are there.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"

namespace zel {

// Looks once, as soon as the packs are loaded; switch it on again for new names.
class PackWatcher : public Component {
    COMPONENT(PackWatcher, Component)

  protected:
    virtual void CheckBundleResource() {}
    void OnEnable() override { check(); }
    void OnFrame() override { check(); }

  private:
    void check();
};

class CmnUIBundleWatcherSetTexture : public PackWatcher {
    COMPONENT(CmnUIBundleWatcherSetTexture, PackWatcher)
    std::string _GroupName, _AssetName;  // the picture is in a pack of its own name

    void SetTexture(std::string group_name, std::string asset_name);
    void SetTexture(std::string asset_name) { _AssetName = std::move(asset_name); }

  protected:
    void CheckBundleResource() override { load(_GroupName, _AssetName); }
    void load(const std::string& group, const std::string& asset);
};

}  // namespace zel
