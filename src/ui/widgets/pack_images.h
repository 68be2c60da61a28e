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

// Another picture from six in the evening to five in the morning.
class CmnUIBundleAfterTimeWatcherSetTexture : public CmnUIBundleWatcherSetTexture {
    COMPONENT(CmnUIBundleAfterTimeWatcherSetTexture, CmnUIBundleWatcherSetTexture)
    std::string _GroupName_After, _AssetName_After;

  protected:
    void CheckBundleResource() override;
};

class CmnUIBundleWatcherSetSprite : public PackWatcher {
    COMPONENT(CmnUIBundleWatcherSetSprite, PackWatcher)
    std::string _AtlasName, _SpriteName;
    bool _IsOnlySetAtlas = false;

    void SetSprite(std::string atlas_name, std::string sprite_name);
    void SetSprite(std::string sprite_name) { _SpriteName = std::move(sprite_name); }

  protected:
    void CheckBundleResource() override;
};

}  // namespace zel
