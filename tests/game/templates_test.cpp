// Every template of the game opens without a complaint, and names all that its components ask for.
#include <gmock/gmock.h>

#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "data/defs/params.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"

namespace zel {
namespace {

// Opens each template below Prefab, lets it live for one frame and destroys it, while a log sink
// collects complaints, which must be none at the end. The finisher, the parameters and the
// services come first, since components may ask for them. The sink reads path when a line arrives,
// so each complaint begins with the template being opened.
TEST(Templates, AllOpen) {
    InstallTemplateFinisher();
    Params::LoadAtStart();
    std::string log, path;
    SetLogSink([&](LogLevel level, std::string_view line) {
        // Lines above Info count as complaints, and so do Info lines with " leaves " in them.
        if (level != LogLevel::Info || line.find(" leaves ") != line.npos)
            log += path + ": " + std::string(line) + "\n";
    });
    const Ref<SceneObject> services = SceneObject::New("Services");
    services->Add<SysApp>();
    services->Add<SysLocalStorage>();
    services->Add<SysSound>();
    services->Add<SysDataStore>()->InitUserGameDataSetting();
    // What the services said while starting isn't a template's fault.
    log.clear();
    for (const std::string& file : ListAssets("Prefab")) {
        path = file.substr(0, file.rfind('.'));
        const Ref<SceneObject> copy = Instantiate(FindTemplate(path));
        ASSERT_TRUE(copy) << path;
        copy->SetActive(true);
        World::Frame(0.02f);
        copy->DestroyNow();
    }
    // The sink refers to local variables, so it has to go before they do.
    SetLogSink(nullptr);
    World::Clear();
    EXPECT_EQ(log, "");
}

}  // namespace
}  // namespace zel
