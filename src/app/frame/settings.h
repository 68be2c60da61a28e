#pragma once

#include "engine/object/service.h"

namespace zel {

// The player's local settings, as far as the services ask for them; the data store implements this.
class SettingSource {
  public:
    virtual bool IsEnableSettingBGM() const = 0;
    virtual bool IsEnableSettingSE() const = 0;
    virtual bool IsEnableSettingVOICE() const = 0;
    virtual float BgmVolume() const = 0;
    virtual float SeVolume() const = 0;
    virtual float VoiceVolume() const = 0;
    virtual bool IsAssetBundleLoaded() const = 0;

    // Null before the data store exists; everything is on then.
    static const SettingSource* Get() { return Offered<SettingSource>(); }

  protected:
    ~SettingSource() = default;
};

}  // namespace zel
