// The animations that screens start by a label.
#pragma once

#include "app/frame/behaviour.h"
#include "engine/motion/clip.h"
#include "ui/anim/sequence.h"

namespace zel {

class AnimationBase : public AppBehaviour {
    COMPONENT(AnimationBase, AppBehaviour)
    using Click = std::function<void(Ref<AnimationBase>)>;

    Ref<ClipPlayer> m_Player;  // unset: the one on this object
    Ref<AnimPlaySe> m_AnimSe;
    float m_Delay = 0, m_Speed = 1;
    float m_AutoKillTimer = 0;  // with m_IsAutoKill: ends, and hides, after so many seconds
    bool m_IsAutoKill = false, m_IsLoop = false;
    std::function<void()> EndCallback;  // once, also when it loops

    Ref<AnimationBase> Play(const std::string& label = "");  // shows its object, after the delay
    Ref<AnimationBase> PlayImmediate();
    Ref<AnimationBase> Stop();                   // and hides the object
    Ref<AnimationBase> SetPlaySpeed(float spd);  // times what it is
    // Touches anywhere belong to the animation from now on, until it is stopped.
    Ref<AnimationBase> SetClickCallback(Click func, bool once);
    Ref<AnimationBase> ResetClickCallback();
    bool IsAnimEnd() const { return m_IsAnimEnd; }

  protected:
    void moveUpdate() override;

  private:
    Ref<ClipPlayer> player();
    void begin() { PlayImmediate(); }
    void reachEnd();
    void tellEnd();
    void click();
    std::string m_Label;
    float m_Timer = 0;
    bool m_IsAnimEnd = false, m_IsWait = false;
    std::vector<Click> _click_callback, _once_click_callback;
    Ref<SceneObject> m_Collider;
};

}  // namespace zel
