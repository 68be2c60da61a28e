/*
 * Leads from scene to scene with two state machines that move once a frame. ReqJumpAsync covers
 * the screen and marks the current scene for unloading; moveCurrent takes it through Unload and
 * Final and then starts moveLoad, which loads the next scene, waits a little and lets it activate.
 * The new scene's OnCreate comes back through FindCurrent, which makes it the current one, and
 * moveCurrent calls its Load until it is ready and the screen is uncovered.
 */
#include "app/frame/scene.h"

#include "app/frame/app.h"
#include "app/frame/trash.h"
#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/service.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SceneBase)
FIELDS(SysScene)

SceneStage* SceneStage::Get() { return Offered<SceneStage>(); }

void SceneBase::OnCreate() {
    if (SceneStage* stage = SceneStage::Get()) stage->OnSceneWake();
    // This removes the last scene's screens and runs the new scene's Init, both before the stage
    // takes over the new screens below.
    Sys::Scene()->FindCurrent();
    if (SceneStage* stage = SceneStage::Get()) stage->ApplyAutoMoveLocalUI();
}

void SceneBase::Exit() {
    // Taken out before it is called, so it runs once even if Exit comes again.
    if (const auto callback = std::exchange(m_ExitCallback, nullptr)) callback();
    if (SceneStage* stage = SceneStage::Get()) stage->ClearAllDialog();
}

void SysScene::Initialize() {
    const Ref<SceneObject> box = SceneObject::New("TrashBox", &Host());
    box->SetPosition({10000, 10000, 0});
    m_TrashBox = box->Add<ObjectTrashBox>();
}

void SysScene::FindCurrent() {
    if (SceneStage* stage = SceneStage::Get()) {
        stage->DeleteLocalUI();
        stage->DeleteNewUIRoot();
    }
    const Ref<SceneObject> root = World::Find("/" + World::ActiveScene());
    const Ref<SceneBase> scene = root ? root->Get<SceneBase>() : nullptr;
    if (!scene) return;
    m_Current = scene;
    // Set before Init runs: a jump that Init asks for, or giveUp after it fails, changes this
    // state to ON_UNLOAD, and that must not be overwritten.
    m_Current->m_CoreState = SceneBase::CORE_STATE::ON_LOAD;
    if (!World::Guard(*scene, "Init", [&] { scene->Init(); })) giveUp();
}

void SysScene::giveUp() {
    if (World::ActiveScene() == "SceneTitle") return;  // there is no other way
    LogError("{} can't begin; back to the title", World::ActiveScene());
    ReqJumpAsync("SceneRestart", true);
}

void SysScene::ReqJumpAsync(const std::string& next_scene_name, bool use_subfade) {
    m_NextSceneName = next_scene_name;
    // Jump puts its arguments in after this call, so a plain request never hands on those of an
    // earlier one.
    m_Arguments.reset();
    // The short time after moveLoad has let a scene activate and before it is there. The old scene
    // is through with Unload and Final, so loading starts again without them.
    if (!m_IsLoading && m_LoadOp && m_LoadOp->mayActivate && !m_LoadOp->done) {
        if (m_LoadOp->name == next_scene_name) return;
        m_IsLoading = m_IsLoadAsync = true;  // the scene that was about to begin gives way
    }
    if (m_IsLoading) {
        // Behind the first jump's load there is another one to wait for; before it, the new name is enough.
        if (m_LoadOp && m_LoadOp->name != next_scene_name) {
            m_LoadOp->cancelled = true;
            m_LoadOp = nullptr;
            m_State = ASYNC_STATE::START;
        }
        return;
    }
    m_State = ASYNC_STATE::IDLE;
    m_IsLoading = true;
    // moveLoad stays idle until the current scene has been through ON_FINAL.
    m_IsLoadAsync = false;
    if (m_Current) m_Current->m_CoreState = SceneBase::CORE_STATE::ON_UNLOAD;
    if (SceneStage* stage = SceneStage::Get()) stage->OpenSceneLD(use_subfade);
}

void SysScene::LoadAhead(const std::string& scene_name) {
    if (m_IsLoading) return;
    forgetAhead();
    m_Ahead = World::LoadSceneBehind(scene_name);
    m_ExtendTime = EXTEND_TIME;
}
void SysScene::forgetAhead() {
    if (const Ptr<SceneLoad> load = std::exchange(m_Ahead, nullptr)) load->cancelled = true;
}

void SysScene::OnFrame() {
    if (m_Current) moveCurrent();
    // The wait runs down while the player is still busy, and may fall below zero.
    if (m_Ahead && m_Ahead->progress >= 0.9f) m_ExtendTime -= Clock::Nominal();
    if (m_IsLoadAsync) moveLoad();
}

void SysScene::moveCurrent() {
    using CORE = SceneBase::CORE_STATE;
    SceneBase& scene = *m_Current;
    switch (scene.m_CoreState) {
        case CORE::ON_LOAD: {
            bool is_ready = false;
            if (!World::Guard(scene, "Load", [&] { is_ready = scene.Load(); })) return giveUp();
            if (!is_ready) break;
            scene.m_IsLoaded = true;
            // A scene may ask for the next one while it still loads.
            if (scene.m_CoreState != CORE::ON_LOAD) break;
            scene.m_CoreState = CORE::ON_MOVE;
            if (SceneStage* stage = SceneStage::Get()) stage->CloseSceneLD();
            break;
        }
        case CORE::ON_MOVE:
            scene.Move();
            // In ON_MOVE the box is cleaned bit by bit with each frame; CleanAll comes once the
            // scene has unloaded.
            m_TrashBox->Clean();
            break;
        case CORE::ON_UNLOAD: {
            bool is_done = true;  // a scene that is half there may fail, and goes all the same
            World::Guard(scene, "Unload", [&] { is_done = scene.Unload(); });
            if (!is_done) break;
            scene.m_CoreState = CORE::ON_FINAL;
            m_TrashBox->CleanAll();
            break;
        }
        case CORE::ON_FINAL:
            World::Guard(scene, "Final", [&] { scene.Final(); });
            scene.m_CoreState = CORE::END;
            m_State = ASYNC_STATE::START;
            m_IsLoadAsync = true;
            break;
        default:
            break;
    }
}

void SysScene::moveLoad() {
    switch (m_State) {
        case ASYNC_STATE::START:
            if (m_Ahead && m_Ahead->name == m_NextSceneName && m_Ahead->progress >= 0.9f && !m_Ahead->failed) {
                m_State = ASYNC_STATE::EXTEND_TIME_END_WAIT;
                m_LoadOp = std::exchange(m_Ahead, nullptr);
                // Loaded 0.5 seconds ago, it waits the 0.3 that are left; loaded long ago, still
                // 0.2 for the fade.
                m_ExtendTime = std::max(m_ExtendTime, FADE_TIME);
                break;
            }
            forgetAhead();
            m_State = ASYNC_STATE::PROG_90_END_WAIT;
            // loadBehind sets the new one a frame later. Until then the old one, long past 0.9,
            // would end the next state's wait at once.
            m_LoadOp = nullptr;  // that of the last jump
            loadBehind();
            break;
        case ASYNC_STATE::PROG_90_END_WAIT:
            if (!m_LoadOp || m_LoadOp->progress < 0.9f) break;
            if (m_LoadOp->failed && m_NextSceneName != "SceneTitle") {
                LogError("{} can't be loaded; back to the title", m_NextSceneName);
                m_NextSceneName = "SceneTitle";
                m_LoadOp = nullptr;
                m_State = ASYNC_STATE::START;
                break;
            }
            m_State = ASYNC_STATE::EXTEND_TIME_END_WAIT;
            m_ExtendTime = EXTEND_TIME;
            break;
        case ASYNC_STATE::EXTEND_TIME_END_WAIT:
            if ((m_ExtendTime -= Clock::Nominal()) >= 0) break;  // also out of a battle's pause
            m_ExtendTime = 0;
            m_State = ASYNC_STATE::LOAD_DIALOG_CLOSE_WAIT;
            break;
        case ASYNC_STATE::LOAD_DIALOG_CLOSE_WAIT:
            m_State = ASYNC_STATE::APP_COMPLETE;
            // The flags and mayActivate come before Exit, because its callback may ask for another
            // jump. ReqJumpAsync then finds a load that may activate but isn't done, and replaces
            // it.
            m_IsLoading = false;
            m_IsLoadAsync = false;
            m_LoadOp->mayActivate = true;
            if (m_Current) m_Current->Exit();
            break;
        default:
            break;
    }
}

Routine SysScene::loadBehind() {
    co_await NextFrame();
    // The name is read after the wait, so a request made during that frame is the one that gets
    // loaded.
    m_LoadOp = World::LoadSceneBehind(m_NextSceneName);
}

}  // namespace zel
