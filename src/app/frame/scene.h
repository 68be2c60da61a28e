// The scenes of the game and the service that leads from one to the next.
#pragma once

#include <any>

#include "engine/object/service.h"
#include "engine/object/world.h"
#include "engine/record/enum.h"

namespace zel {

class ObjectTrashBox;

// What scene changes ask of the common UI, which implements it.
class SceneStage {
  public:
    virtual void DeleteLocalUI() = 0;         // the last scene's own screens
    virtual void DeleteNewUIRoot() = 0;       // a second common root that a scene brought along
    virtual void OnSceneWake() = 0;           // shows the screen again
    virtual void ApplyAutoMoveLocalUI() = 0;  // takes over the new scene's own screens
    // Nothing is touched until the next scene is ready.
    virtual void OpenSceneLD(bool use_subfade) = 0;
    virtual void CloseSceneLD() = 0;
    virtual void ClearAllDialog() = 0;
    virtual void ShowPerformance(const std::string& text) = 0;

    static SceneStage* Get();  // null before the common UI exists

  protected:
    ~SceneStage() = default;
};

// The one component of that kind on the root object that bears its scene's name. SysScene calls its stages.
class SceneBase : public Component {
    COMPONENT(SceneBase, Component)
    NESTED_ENUM(CORE_STATE, ON_INIT, ON_LOAD, ON_MOVE, ON_UNLOAD, ON_FINAL, ON_UNLOAD_WAIT, END, MAX_NUM)

    virtual void Init() {}
    virtual bool Load() { return true; }    // every frame until true
    virtual bool Unload() { return true; }  // every frame until true
    virtual void Move() {}                  // every frame
    virtual void Final() {}
    virtual void Exit();  // the next scene is ready to take over
    virtual bool IsBattle() const { return false; }

    CORE_STATE m_CoreState = CORE_STATE::ON_INIT;
    bool m_IsLoaded = false;
    std::function<void()> m_ExitCallback;

  protected:
    void OnCreate() override;
};

class SysScene : public Singleton<SysScene> {
    COMPONENT(SysScene, Singleton<SysScene>)
    NESTED_ENUM(ASYNC_STATE, IDLE, START, PROG_90_END_WAIT, EXTEND_TIME_END_WAIT, LOAD_DIALOG_CLOSE_WAIT, APP_COMPLETE,
                MAX_NUM)
    static constexpr float EXTEND_TIME = 0.8f, FADE_TIME = 0.2f;

    // Leads to another scene, or to this one again. A request during a jump changes where that jump goes.
    void ReqJumpAsync(const std::string& next_scene_name, bool use_subfade);
    // The same, with something that the next scene needs to know: a record of its own kind, which it takes in Init.
    template <class Arguments>
    void Jump(const std::string& next_scene_name, Arguments arguments) {
        ReqJumpAsync(next_scene_name, true);
        m_Arguments = std::move(arguments);
    }
    template <class Arguments>
    std::optional<Arguments> TakeArguments() {
        const std::any taken = std::exchange(m_Arguments, {});
        const auto* arguments = std::any_cast<Arguments>(&taken);
        return arguments ? std::optional(*arguments) : std::nullopt;
    }
    // Loads the scene that will come next while the player is still busy here. The jump to it is a short one then.
    void LoadAhead(const std::string& scene_name);
    void FindCurrent();

    Ref<SceneBase> GetCurrent() const { return m_Current; }
    template <class T>
    Ref<T> GetCurrent() const {
        return dynamic_cast<T*>(m_Current.Get());
    }

    bool IsInBattle() const { return m_Current && m_Current->IsBattle(); }
    bool IsLoading() const { return m_IsLoading; }
    Ref<ObjectTrashBox> TrashBox() const { return m_TrashBox; }

  protected:
    void Initialize() override;
    void OnFrame() override;
    void OnDestroy() override { forgetAhead(); }

  private:
    void forgetAhead();
    void giveUp();  // on a scene that can't begin
    void moveCurrent();
    void moveLoad();
    Routine loadBehind();

    ASYNC_STATE m_State = ASYNC_STATE::IDLE;
    bool m_IsLoading = false, m_IsLoadAsync = false;
    Ref<SceneBase> m_Current;
    std::string m_NextSceneName;
    std::any m_Arguments;
    Ptr<SceneLoad> m_LoadOp, m_Ahead;
    float m_ExtendTime = 0;  // a scene that is loaded waits so long
    Ref<ObjectTrashBox> m_TrashBox;
};

SERVICE(Scene)

}  // namespace zel
