// Animations one after another, and sounds on the same time line.
#pragma once

#include "ui/anim/control.h"

namespace zel {

enum class SE_NAME : int;

class ISound;

class AnimOrderControl : public AnimControlBase {
    COMPONENT(AnimOrderControl, AnimControlBase)
    List<Ref<AnimControlBase>> m_PlayAnimList;
    // The interval passes after the last member too, before the list starts over or the end
    // callback runs.
    float m_Delay = 0, m_Interval = 0;
    bool m_IsLoop = false, _IsPlayOnAwake = false;

    void StartAnim() override;
    void StopAnim() override;
    void EndAnim() override;
    bool IsActiveAnim() const override { return !IsAnimEnd; }

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void playNext();
    void handOn();
    void release();
    void wait(float time);

    // Index of the next member to start, so the current one is at m_Seq - 1. At 0 there is none to
    // stop or end.
    int m_Seq = 0;
    float m_Timer = 0;
    // True only while m_Timer counts; it keeps OnFrame from moving on while a member plays.
    bool m_Waited = false;
    std::function<void()> m_OwnCallback;  // the playing member's, which the sequence's stands in for
};

class AnimPlaySe : public AnimControlBase {
    COMPONENT(AnimPlaySe, AnimControlBase)
    SE_NAME _Se{};
    float _Delay = 0, _AutoKillTimer = 0, _Timer = 0;
    bool _IsLoop = false, _IsPlayOnAwake = false, _IsPlayAnim = false;

    void StartAnim() override;
    void StopAnim() override;
    bool IsActiveAnim() const override { return _IsPlayAnim; }
    void PlaySe();
    // Empty until the sound is first played, and again after StopAnim.
    const std::shared_ptr<ISound>& Resource() const { return _Sound; }

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    std::shared_ptr<ISound> _Sound;
};

}  // namespace zel
