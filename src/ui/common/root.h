// The common UI: what exists once, above every scene's own screens, and the service that owns it.
#pragma once

#include "app/frame/scene.h"
#include "app/services/input.h"
#include "data/player/banners.h"
#include "engine/object/service.h"
#include "engine/widget/view.h"
#include "net/connection/connection_dialogs.h"
#include "ui/common/dialog_controller.h"
#include "ui/common/fade.h"
#include "ui/common/header_menu.h"
#include "ui/common/loading.h"
#include "ui/widgets/movie.h"

namespace zel {

enum class GAME_SCENE_TYPE : int;

class NovelUIController;
struct Novel_TblRow;

// On the top object of the common UI: what its template holds.
class CmnUIRoot : public Component {
    COMPONENT(CmnUIRoot, Component)
    Ref<TouchCamera> m_MainUICamera;
    Ref<Camera> m_MainCamera, m_EffCamera, m_CanvasCamera;  // of the screens, effects and films
    Ref<CmnDialogController> m_CmnDialogController;
    Ref<CmnFadeController> m_CmnFadeController;
    Ref<CmnLoadingDialogController> m_CmnLoadingDialogController;
    Ref<CmnHeaderMenu> m_CmnHeaderMenu;
    Ref<SceneObject> m_BandRoot;  // around the game in a window of another shape
};

class SysCmnUI : public Singleton<SysCmnUI>,
                 public SceneStage,
                 public TouchSwitch,
                 public ConnectionDialogs,
                 public AchievementBanners {
    COMPONENT(SysCmnUI, Singleton<SysCmnUI>)

    Ref<CmnDialogController> CmnDialog() const { return m_CmnDialogController; }
    Ref<CmnFadeController> CmnFade() const { return m_CmnFadeController; }
    Ref<CmnLoadingDialogController> CmnLoadDialog() const { return m_CmnUIRoot->m_CmnLoadingDialogController; }
    Ref<CmnHeaderMenu> CmnHeader() const { return m_CmnHeaderMenu; }
    Ref<SceneObject> UIRoot() const { return &m_CmnUIRoot->Host(); }
    void LoadCmnPerts();  // those of them that the root didn't bring

    // All input of the screens.
    void SetUseTouch(bool flag);
    void SetAllowMultiTouch(bool flag) { m_CmnUIRoot->m_MainUICamera->allowMultiTouch = flag; }
    bool UseTouch() const override { return useTouch; }

    // A film over everything, then the end action; what can't be played says so.
    void MoviePlay(const std::string& url, std::function<void()> end_callback);
    // A story in place of the screen. While online the server hears of it; nothing happens while one runs.
    void NovelPlay(int novel_id, const std::string& position, std::function<void()> end_callback = {});
    void NovelPlay(const Novel_TblRow& novel, const std::string& position, std::function<void()> end_callback = {});
    void NovelPlay(const std::string& chapter_name, const std::string& scenario_label, const std::string& position,
                   std::function<void()> end_callback = {});
    bool IsNovelStart = false, IsNovelEnd = false;

    // SceneStage
    void DeleteLocalUI() override;
    void DeleteNewUIRoot() override;
    void OnSceneWake() override { SetUseTouch(true); }
    void ApplyAutoMoveLocalUI() override;
    void OpenSceneLD(bool use_subfade) override;
    void CloseSceneLD() override;
    void ClearAllDialog() override;
    void ShowPerformance(const std::string& text) override;
    void UnloadAtlas(bool all_atlas);
    void UnloadBundleAtlas(GAME_SCENE_TYPE scene_type);

    void OpenBox(const Box& box) override;
    void OpenAchievement(const std::string& text, const std::string& title) override;

  protected:
    void Initialize() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    template <class T>
    void loadPart(Ref<T>& part, const char* name);
    Routine playMovie(std::string url, std::function<void()> end_callback);
    Routine announceNovel(Ref<NovelUIController> player, std::string chapter, std::string scenario,
                          std::string position);
    void endNovel(Ref<NovelUIController> player);

    Ref<CmnUIRoot> m_CmnUIRoot;
    std::vector<Ref<SceneObject>> m_RootParts;  // which the root brought
    Ref<CmnDialogController> m_CmnDialogController;
    Ref<CmnFadeController> m_CmnFadeController;
    Ref<CmnHeaderMenu> m_CmnHeaderMenu;
    std::vector<Ref<SceneObject>> m_LocalSceneObjects;  // the present scene's own screens
    bool useTouch = true;
    std::string NovelReadId;
    std::function<void()> m_NovelEnd;
    Ref<SceneObject> m_HiddenScreen;
    int m_FrameRate = 60;
};

SERVICE(CmnUI)

// As long as one lives, the screens take no touches.
class NoTouches {
  public:
    NoTouches() : m_UI(Sys::CmnUI()) {
        ++s_Holders;
        m_UI->SetUseTouch(false);
    }
    NoTouches(const NoTouches&) = delete;
    ~NoTouches() {
        if (--s_Holders == 0 && m_UI) m_UI->SetUseTouch(true);
    }

  private:
    static inline int s_Holders = 0;
    Ref<SysCmnUI> m_UI;
};

}  // namespace zel
