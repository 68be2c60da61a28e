// A data store on its own, on the morning of the 22nd of December 2026, with the parameters that ship.
#pragma once

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "data/defs/params.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"

namespace zel {

class SysDataStore;

class StoreTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        Params::LoadAtStart();
        const Ref<SceneObject> services = SceneObject::New("Services");
        services->Add<SysApp>()->SetExternalDateTime("2026/12/22 10:00:00");
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
        store = services->Add<SysDataStore>();
    }
    void TearDown() override { World::Clear(); }

    Ref<SysDataStore> store;
};

}  // namespace zel
