/*
 * Runs two scenes that lead to "SceneTitle". The logo scene starts loading the title and the
 * parameters on creation, then checks each frame whether it may let the title in. The restart
 * scene spends its first frame clearing and restarting the services and loads the title on the
 * second.
 */
#include "scenes/start.h"

#include "app/frame/service.h"
#include "app/services/fade.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/early_params.h"
#include "data/player/user_setting.h"
#include "engine/net/files.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/asset_bundle_manager.h"
#include "scenes/first_view.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(SceneLogo, m_LogoMovie)
FIELDS(SceneRestart)

void SceneLogo::OnCreate() {
    // There are no services yet, and a broken file is the data store's business.
    UserSettingData settings;
    // If the file is missing, the settings keep their initial values and the volume comes from
    // those.
    if (const auto file = DataFolder().Read("user_setting.dat")) ReadJson(*file, settings, Reading::Lenient);
    m_LogoMovie->m_Volume = settings._BgmVolume;
    m_LogoMovie->m_IsAutoPlay = true;
    m_LogoMovie->Host().SetActive(true);
    m_LoadOp = World::LoadSceneBehind("SceneTitle");
    m_Title = FirstViewBackground();
    Params::BeginLoadAtStart();
}
void SceneLogo::OnFrame() {
    if (m_GoNextScene) return;
    m_Timer -= Clock::Delta();
    // Loading must reach 0.9 in either case; beyond that, the end of the film or of the six
    // seconds is enough. A film that ends after 3 seconds at progress 0.5 still waits for the
    // load.
    if (m_LoadOp->progress < 0.9f || (m_Timer > 0 && !m_LogoMovie->IsEnd())) return;
    m_LogoMovie->Stop();
    m_LoadOp->mayActivate = true;
    m_GoNextScene = true;
}
void SceneLogo::OnQuit() { Params::DropLoadAtStart(); }
void SceneLogo::OnDestroy() {
    if (m_LogoMovie) m_LogoMovie->Release();
}

void SceneRestart::OnFrame() {
    // Later frames do nothing, because the counter has passed both values.
    if (++m_Frames == 1) return procReset();
    if (m_Frames == 2) World::LoadScene("SceneTitle");
}
void SceneRestart::procReset() {
    Sys::Fade()->Clear();  // a film may have ended just now
    Sys::Sound()->StopBGM();
    Sys::Sound()->UnloadResources();
    Sys::CmnUI()->UnloadAtlas(true);
    AssetBundleManager::Unload();
    SystemInstance::Restart();
}

}  // namespace zel
