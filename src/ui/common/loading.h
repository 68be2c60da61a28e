// The player never waits without seeing it.
#pragma once

#include "engine/motion/tween.h"
#include "engine/object/template.h"
#include "engine/widget/sprite.h"

namespace zel {

// An indicator with a random picture. It fades in, and goes when its owner says so.
class CmnUILoadingDialog : public Component {
    COMPONENT(CmnUILoadingDialog, Component)
    Ref<Panel> m_Panel;
    Ref<Picture> m_TexObj;        // the picture; optional
    Ref<SceneObject> m_Obj_Over;  // its frame, shown with it
    float m_AppearDuration = 0.2f, m_AppearDelay = 0, m_CloseDuration = 0.2f;
    Ease m_AppearEase = Ease::Linear, m_CloseEase = Ease::Linear;

    bool IsUseSubFade = false;
    std::function<void()> DestroyCallback;  // when it lets go of the screen

    void StartOpen();
    void StartClose();
    bool IsOpened() const { return m_IsOpened; }
    bool IsClosing() const { return m_Rno != 0; }
    bool IsClosed() const { return m_IsClosed; }

  protected:
    void OnFrame() override;
    void OnDestroy() override { DestroyCallback = nullptr; }
    virtual void closed();

  private:
    void fade(float alpha, float duration, float delay, Ease ease);
    void release();
    int m_Rno = 0;
    bool m_IsOpened = false, m_IsClosed = false;
    float m_Timer = 0;
    Tween m_Tweener;
};

// One that waits its turn.
class CmnUIConnectingDialog : public CmnUILoadingDialog {
    COMPONENT(CmnUIConnectingDialog, CmnUILoadingDialog)

  protected:
    void closed() override {}  // its controller takes it away
};

class CmnLoadingDialogController : public Component {
    COMPONENT(CmnLoadingDialogController, Component)
    Ref<CmnUIConnectingDialog> m_ConnectDialog;
    Ref<CmnUILoadingDialog> m_LoadingDialog, m_SceneLoadingDialog;
    Ref<Widget> m_Tex_SubFade_Black;
    Ref<SceneObject> m_EventMaskObj;

    // One at a time: null, and nothing happens, while one is held. Every CloseLD closes the one that is.
    Ref<CmnUILoadingDialog> OpenLD(bool useSubFade) { return open(m_LoadingDialog, useSubFade); }
    void CloseLD();
    // The way to another scene takes the place of any other, and stays until the scene is ready.
    Ref<CmnUILoadingDialog> OpenSceneLD(bool useSubFade);
    void CloseSceneLD();
    // They wait for each other. Each CloseCD ends the oldest that is still wanted, even one that wasn't shown yet.
    Ref<CmnUIConnectingDialog> OpenCD(bool useSubFade);
    void CloseCD();
    void Execute();
    void SetSubFade(bool flag, float delay);
    void SetEventMask(bool flag) { m_EventMaskObj->SetActive(flag); }

    bool IsOpen() const { return IsOpenLD() || IsOpenCD(); }
    bool IsOpenLD() const { return m_ActiveLoadingDialog != nullptr; }
    bool IsOpenCD() const { return m_ActiveConnectDialog != nullptr; }

  private:
    friend class Indicator;
    int m_Holders = 0;
    bool m_IsSceneOnItsWay = false;
    Ref<CmnUILoadingDialog> open(Ref<CmnUILoadingDialog> original, bool useSubFade);
    void settle();  // dimming and mask, by what is still shown
    float waited() const;
    double m_Since = 0;  // when the first of several waits in a row began
    Ref<CmnUILoadingDialog> m_ActiveLoadingDialog;
    Ref<CmnUIConnectingDialog> m_ActiveConnectDialog;
    std::vector<Ref<CmnUIConnectingDialog>> m_ConnectDialogList;
    Tween m_Tweener;
};

// The loading indicator, shown as long as one of these lives. Whoever waits may go before the answer comes, and between
// one wait and the next no touch gets through.
class Indicator {
  public:
    explicit Indicator(bool shown = true);
    Indicator(const Indicator&) = delete;
    ~Indicator();

  private:
    Ref<CmnLoadingDialogController> m_Shown;
};

}  // namespace zel
