#pragma once

#include "data/defs/background_load.h"

namespace zel {

class SysDataStore;

// What SysDataStore::LoadAssetBundleMasterData loads, for whoever shows something meanwhile.
BackgroundLoad LoadMasterData(SysDataStore& store);

}  // namespace zel
