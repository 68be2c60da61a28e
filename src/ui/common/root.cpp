/*
 * Holds the interface root that outlasts the scenes, and what is put on it and taken off again.
 * Initialize finds or makes the root and notes its own children; the common parts are loaded when
 * first needed. A scene's local objects are moved onto the root and listed, so that DeleteLocalUI
 * can remove them, and OnDestroy clears whatever isn't the root's own. Dialogs, loading pictures
 * and atlases are also handled from here.
 */
#include "ui/common/root.h"

#include "app/frame/app.h"
#include "app/util/objects.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/interface.h"
#include "engine/base/log.h"
#include "engine/draw/atlas.h"
#include "engine/net/files.h"
#include "engine/record/fields.h"
#include "net/connection/asset_bundle_manager.h"
#include "ui/common/banners.h"
#include "ui/common/screen.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(CmnUIRoot, m_MainUICamera, m_MainCamera, m_EffCamera, m_CanvasCamera, (m_CmnDialogController, Optional),
       (m_CmnFadeController, Optional), m_CmnLoadingDialogController, (m_CmnHeaderMenu, Optional),
       (m_BandRoot, Optional))
FIELDS(SysCmnUI)

void SysCmnUI::Initialize() {
    // A root already in the scene is preferred; the template is only for scenes without one.
    Ref<SceneObject> root = World::FindTagged("CmnUIRoot");
    if (!root) root = Instantiate(FindTemplate("Prefab/UI/CmnUIRoot"));
    root->Keep();
    m_CmnUIRoot = root->Get<CmnUIRoot>();
    // Noted before anything else is hung on the root, because OnDestroy spares only these. Parts
    // that LoadCmnPerts adds later aren't among them and go.
    m_RootParts = root->Children();
    m_CmnDialogController = m_CmnUIRoot->m_CmnDialogController;
    m_CmnFadeController = m_CmnUIRoot->m_CmnFadeController;
    m_CmnHeaderMenu = m_CmnUIRoot->m_CmnHeaderMenu;
    if (m_CmnUIRoot->m_BandRoot) m_CmnUIRoot->m_BandRoot->SetActive(true);
    SetAllowMultiTouch(false);
}

// Fills only an empty reference, so calling it again is free. The copy takes the plain name of its
// part, and its transform is reset once it hangs on the root.
template <class T>
void SysCmnUI::loadPart(Ref<T>& part, const char* name) {
    if (part) return;
    const Ref<SceneObject> object = Instantiate(FindTemplate(std::string("Prefab/UI/") + name), UIRoot());
    object->SetName(name);
    NimbrelUtil::ResetTrans(*object);
    part = object->Get<T>();
}
void SysCmnUI::LoadCmnPerts() {
    loadPart(m_CmnDialogController, "CmnDialogController");
    loadPart(m_CmnFadeController, "CmnFadeController");
    loadPart(m_CmnHeaderMenu, "CmnHeaderMenu");
}

void SysCmnUI::OnFrame() {
    // The dialog controller may be missing until LoadCmnPerts, and TakeDiskFull isn't asked before
    // it is there. The loading dialog isn't optional in the root, so it runs unchecked.
    if (m_CmnDialogController) {
        if (TakeDiskFull())
            Tell("空き容量不足",
                 "この端末に空き容量がありません。\n終了すると、続きを遊べないことがあります。\n"
                 "空き容量をふやしてください。");
        m_CmnDialogController->Execute();
    }
    CmnLoadDialog()->Execute();
}

// The root stays, with the picture of the scene that is coming. Whatever was opened on it goes, also a story or a film.
void SysCmnUI::OnDestroy() {
    if (!m_CmnUIRoot) return;  // everything ends
    for (const Ref<SceneObject>& object : UIRoot()->Children())
        if (object && std::ranges::find(m_RootParts, object) == m_RootParts.end()) object->DestroyNow();
    if (IsNovelStart && Sys::App()) Sys::App()->SetFps(m_FrameRate);
}

void SysCmnUI::SetUseTouch(bool flag) {
    // Kept even when there is no camera to pass it on to.
    useTouch = flag;
    const Ref<TouchCamera> camera = m_CmnUIRoot ? m_CmnUIRoot->m_MainUICamera : nullptr;
    if (!camera) return;  // everything ends
    camera->useTouch = camera->useMouse = camera->useKeyboard = flag;
}

// ---------------------------------------------------------------------------------------------------------------------

void SysCmnUI::ApplyAutoMoveLocalUI() {
    // This forgets the objects of the last scene without destroying them, so DeleteLocalUI has to
    // come first.
    m_LocalSceneObjects.clear();
    const Ref<SceneObject> local = World::FindTagged("UIRoot_Local");
    if (!local) return;
    // Listed before the move, which takes them away from the local root; that one is then empty
    // and can go.
    m_LocalSceneObjects = local->Children();
    for (const Ref<SceneObject>& object : m_LocalSceneObjects)
        NimbrelUtil::SetTransParent(object, UIRoot(), true, true);
    local->Destroy();
}
void SysCmnUI::DeleteLocalUI() {
    if (const Ref<SceneObject> windows = m_CmnUIRoot ? m_CmnUIRoot->Host().FindChild("Windows") : nullptr) {
        windows->SetName("");  // those that the next scene opens meanwhile get a place of their own
        windows->Destroy();
    }
    // The member is emptied first, so nothing finds these objects in it while they go. Some may be
    // gone already, hence the check.
    for (const Ref<SceneObject>& object : std::exchange(m_LocalSceneObjects, {})) {
        if (!object) continue;
        // Off at once, whenever the destruction takes effect.
        object->SetActive(false);
        object->Destroy();
    }
}
// A new scene may bring a tagged root of its own; only the one kept from before stays.
void SysCmnUI::DeleteNewUIRoot() {
    for (const Ref<SceneObject>& root : World::FindAllTagged("CmnUIRoot"))
        if (root != UIRoot()) root->Destroy();
}

void SysCmnUI::OpenSceneLD(bool use_subfade) { CmnLoadDialog()->OpenSceneLD(use_subfade); }
void SysCmnUI::CloseSceneLD() { CmnLoadDialog()->CloseSceneLD(); }
void SysCmnUI::ClearAllDialog() {
    if (m_CmnDialogController) m_CmnDialogController->ClearAllDialog();
}

void SysCmnUI::ShowPerformance(const std::string& text) {
    if (const Ref<UIController> screen = NimbrelUtil::GetUIController<UIController>()) screen->SetDebugLabel(text);
}

// Stands for an atlas that isn't loaded.
class AtlasDummy : public Atlas {
  public:
    AtlasDummy() { m_Name = "AtlasDummy"; }
    const SpriteData* GetSprite(std::string_view name) override {
        LogError("ロードされていないAtlasへの参照が行われました[{}]", name);
        return nullptr;
    }
};

// With all_atlas false, the atlases listed as common to the scenes are spared; if the parameters
// aren't loaded, none is.
void SysCmnUI::UnloadAtlas(bool all_atlas) {
    static const Ptr<Atlas> dummy = std::make_shared<AtlasDummy>();
    for (const std::string& name : AssetBundleManager::GetAllAssetBundleName()) {
        if (!name.starts_with("atlas/")) continue;
        // Cuts off the six characters of "atlas/": "atlas/Faces" is looked up as "Faces".
        const Ptr<Atlas> atlas = Atlas::Find(name.substr(6));
        const auto& params = Params::UICmn();
        if (!atlas || (!all_atlas && params && params->AtlasLoad_SceneCmn.Contains(atlas->Name()))) continue;
        // Before the unloading, so that a sprite still pointing at this atlas meets the dummy,
        // which logs the name and gives null.
        atlas->SetReplacement(dummy);
        AssetBundleManager::Unload(name);
    }
}
void SysCmnUI::UnloadBundleAtlas(GAME_SCENE_TYPE scene_type) {
    const auto& params = Params::UICmn();
    if (!params) return;
    // Static, because names is a reference and must not point to a temporary. Scenes other than
    // these three unload nothing.
    static const List<std::string> kNone;
    const List<std::string>& names = scene_type == GAME_SCENE_TYPE::TITLE       ? params->AtlasUnloadNames_Title
                                     : scene_type == GAME_SCENE_TYPE::MAIN_GAME ? params->AtlasUnloadNames_Maingame
                                     : scene_type == GAME_SCENE_TYPE::BATTLE    ? params->AtlasUnloadNames_Battle
                                                                                : kNone;
    for (const std::string& pack : AssetBundleManager::GetAllAssetBundleName())
        if (pack.starts_with("atlas/") && std::any_of(names.begin(), names.end(), [&](const std::string& name) {
                // A part of the name is enough: "Battle" would match "atlas/Battle_01", and "*"
                // matches every atlas. So a short name in the parameters can take more packs than
                // meant.
                return name == "*" || pack.find(name) != pack.npos;
            }))
            AssetBundleManager::Unload(pack);
}

void SysCmnUI::OpenBox(const Box& box) {
    // Makes sure of the controller, which is used unchecked below.
    LoadCmnPerts();
    const Ref<CmnUIDialog> dialog =
        m_CmnDialogController->Open(box.type, true, box.title, box.body, box.yes, box.no, box.yesText, box.noText);
    // A depth of 0 leaves the dialog the one it has.
    if (box.depth) dialog->m_Panel->depth = box.depth;
    // What is told on the way to another scene isn't about the last one.
    dialog->OutlivesScene = Sys::Scene() && Sys::Scene()->IsLoading();
}

void SysCmnUI::OpenAchievement(const std::string& text, const std::string& title) {
    LoadCmnPerts();
    m_CmnDialogController->Shared<CmnUIAcvNotification>()->Open(text, 0, title);
}

}  // namespace zel
