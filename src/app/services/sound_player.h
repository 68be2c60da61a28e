#pragma once

#include "engine/media/sound.h"
#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

namespace zel {

// What PlaySE gives. On a sound that is gone, or never was, its operations do nothing.
class ISound {
  public:
    virtual ~ISound() = default;
    virtual void Play() = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Stop() = 0;
    virtual void Wait(float delay) = 0;  // silent until then
};

// Plays one clip. Pausing and stopping mute it at once; the source itself follows two frames later, without a click.
class SoundBase : public Component {
    COMPONENT(SoundBase, Component)
    NESTED_ENUM(STATE, IDLE, PLAY_FADEIN, PLAY, PAUSE_FADEOUT, PAUSE_READY, PAUSE_EXECUTE, PAUSE, RESUME_FADEIN,
                STOP_FADEOUT, STOP_READY, STOP_KILL, STOP, PREPARE, FINAL, MAX_NUM)

    void Play(bool isLoop = false);
    void PlayFadeIn(float fade_time, bool isLoop = false, float volume = 1);
    void Pause();
    void PauseFadeOut(float fade_time);  // goes on with ResumeForce or ResumeFadeIn, which set a volume
    void Resume();
    void ResumeForce(float volume = 1);
    void ResumeFadeIn(float fade_time, float volume = 1);
    void Stop();
    void StopFadeOut(float fade_time);
    void Wait(float delay);
    // Waits for a clip that is on its way; any other call takes the player back.
    void Prepare(std::shared_ptr<void> obj);
    bool IsPrepare(const std::shared_ptr<void>& obj) const { return m_State == STATE::PREPARE && m_PrepareObj == obj; }
    bool IsSameClipPlaying(const Ptr<SoundClip>& clip) const;

    SoundSource& Source() { return m_Source; }
    STATE State() const { return m_State; }

    bool IsAutoKill = true;  // destroys its object when the sound has ended
    bool IsApplyPause = false;
    std::function<void()> DestroyCallback;

  protected:
    void OnFrame() override;
    void OnDestroy() override;

  private:
    bool isHeld() const { return m_State >= STATE::PAUSE_READY && m_State <= STATE::PAUSE; }
    void go(STATE state);
    void begin();
    void fade(float volume, float fade_time, std::function<void()> end);

    STATE m_State = STATE::IDLE;
    SoundSource m_Source;
    float m_StokVolume = 0;
    Tween m_Tweener;
    std::shared_ptr<void> m_PrepareObj;
};

class Sound : public ISound {
  public:
    explicit Sound(Ref<SoundBase> source = {}) : Source(source) {}
    void Play() override {
        Do([](SoundBase& sound) { sound.Play(); });
    }
    void Pause() override {
        Do([](SoundBase& sound) { sound.Pause(); });
    }
    void Resume() override {
        Do([](SoundBase& sound) { sound.Resume(); });
    }
    void Stop() override {
        Do([](SoundBase& sound) { sound.Stop(); });
    }
    void Wait(float delay) override {
        Do([delay](SoundBase& sound) { sound.Wait(delay); });
    }

    Ref<SoundBase> Source;

  private:
    template <class Call>
    void Do(const Call& call) {
        if (Source) call(*Source);
    }
};

}  // namespace zel
