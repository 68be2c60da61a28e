// Pictures from the web and out of asset packs, fetched a few at a time.
#pragma once

#include "engine/draw/texture.h"
#include "engine/object/component.h"
#include "net/connection/asset_bundle_manager.h"

namespace zel {

class IResourceLoader {
  public:
    static constexpr float kTimeout = 15;

    virtual ~IResourceLoader() = default;
    virtual void Request() = 0;
    virtual void Cancel() = 0;
    virtual bool IsAssetBundle() const = 0;
    void Move(float delta) { m_Time += delta; }
    void Dispose() { m_Callback = nullptr; }

    bool IsStart() const { return retryCount > 0; }
    bool IsActive() const { return isActive; }
    bool IsEnd() const { return isEnd; }
    bool IsCancel() const { return isCancel; }
    bool IsError() const { return isError; }
    bool IsTimeout() const { return m_Time > kTimeout; }
    int RetryCount() const { return retryCount; }  // 1 after the first start
    bool HasCache() const { return hasCache; }

    // A picture; from a pack also anything else. Null when it could not be had.
    struct Result {
        Ptr<Texture> texture;
        PackedAsset asset;
    };
    using Callback = std::function<void(const Result&)>;

  protected:
    explicit IResourceLoader(Ref<Component> host, Callback callback) : m_Host(host), m_Callback(std::move(callback)) {}
    void begin();
    void finish(bool error, const Result& result = {});  // an error tells nobody yet: there may be another try

    Ref<Component> m_Host;
    Callback m_Callback;
    bool isActive = false, isEnd = false, isCancel = false, isError = false, hasCache = false;
    int retryCount = 0;
    float m_Time = 0;
};

// A picture file by its address. It stays on the disk for the next time.
class WWWTextureLoader : public IResourceLoader, public std::enable_shared_from_this<WWWTextureLoader> {
  public:
    WWWTextureLoader(Ref<Component> host, std::string url, Callback callback);
    void Request() override;
    void Cancel() override;  // a plain picture takes its place
    bool IsAssetBundle() const override { return false; }

  private:
    static Routine load(Component& host, std::shared_ptr<WWWTextureLoader> loader);
    std::string m_Url;
};

// One asset out of a pack, which is downloaded first if need be.
class WWWBundleLoader : public IResourceLoader, public std::enable_shared_from_this<WWWBundleLoader> {
  public:
    WWWBundleLoader(Ref<Component> host, std::string bundle, std::string asset, Callback callback)
        : IResourceLoader(host, std::move(callback)), m_BundleName(std::move(bundle)), m_AssetName(std::move(asset)) {}
    void Request() override;
    void Cancel() override;
    bool IsAssetBundle() const override { return true; }

  private:
    static Routine load(Component& host, std::shared_ptr<WWWBundleLoader> loader);
    void take();
    std::string m_BundleName, m_AssetName;
};

// A packed picture; null when it is none.
Ptr<Texture> TextureOf(const PackedAsset& asset);

// For the sprites of items and great shadows that are newer than the game: see engine/draw/late_sprites.h.
void SearchPacks(const std::string& atlas, const std::string& sprite);

// The loaders that wait or run: four pictures and one pack at a time, each started at most twice.
class ResourceQueue {
  public:
    void Add(std::shared_ptr<IResourceLoader> loader) { m_Loaders.push_back(std::move(loader)); }
    void Move();
    bool Empty() const { return m_Loaders.empty(); }

  private:
    std::vector<std::shared_ptr<IResourceLoader>> m_Loaders;
};

}  // namespace zel
