#pragma once

#include "engine/motion/tween.h"
#include "engine/object/service.h"

namespace zel {

ENUM(FADE_TYPE, IN, OUT, MAX_NUM)  // IN reveals the screen, OUT hides it
ENUM(FADE_COLOR, NONE, BLACK, WHITE, MAX_NUM)

// A flat colour over everything, for the way from one screen to the next.
class SysFade : public Singleton<SysFade> {
    COMPONENT(SysFade, Singleton<SysFade>)

    void SetFade(FADE_TYPE type, FADE_COLOR color_type, float time, Ease ease = Ease::Linear);
    Routine SetFadeAsync(FADE_TYPE type, FADE_COLOR color_type, float time, Ease ease = Ease::Linear);
    void Clear();  // reveals the screen at once
    bool IsFade() const { return m_IsFade; }
    bool IsFadeComplete() const { return m_FadeComplete; }
    void SetFadeComplete();

    float m_Alpha = 0;

  protected:
    void Initialize() override;
    void OnFrame() override;

  private:
    enum class STATE { IDLE, FADE_IN_START, FADE_IN_END_WAIT, FADE_OUT_START, FADE_OUT_END_WAIT };
    void start(float goal);
    void draw() const;

    STATE m_State = STATE::IDLE;
    bool m_IsFade = false, m_FadeComplete = false;
    Ease m_FadeEase = Ease::Linear;
    float m_FadeTime = 0;
    Color m_Color{0, 0, 0, 0};
    Tween m_Tweener;
    std::function<void()> m_CompleteCallback;
};

SERVICE(Fade)

}  // namespace zel
