// Playing sounds. Without a device everything goes on in silence, by the game's clock.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/checked.h"

namespace zel {

// A sound by its name, in any case. One without a description of its own is made by the family that its name belongs
// to, so every name gives something to hear, and always the same.
class SoundClip {
  public:
    static Ptr<SoundClip> Find(std::string_view name);  // effects and voices
    static Ptr<SoundClip> FindMusic(std::string_view name);
    // The same without holding up the frame: the tune is made on another thread, and `done` told in a later frame.
    static void FindMusicLater(std::string_view name, std::function<void(Ptr<SoundClip>)> done);
    ~SoundClip();

    const std::string& Name() const { return m_Name; }
    float Length() const { return m_Length; }  // seconds

  private:
    friend class SoundSource;
    static Ptr<SoundClip> Make(std::string_view name, const struct Waves& waves);
    std::string m_Name;
    float m_Length = 0;
    unsigned m_Buffer = 0;
};

class SoundSource {
  public:
    SoundSource() = default;
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;
    ~SoundSource();

    Ptr<SoundClip> clip;

    void Play();  // from the start, or from where it was paused
    void Pause();
    void Stop();
    bool IsPlaying() const;  // neither ended, paused nor stopped
    bool IsPaused() const { return m_State == Paused; }
    float Position() const;
    void SetPosition(float seconds);
    float Volume() const { return m_Volume; }
    void SetVolume(float volume);
    float Pitch() const { return m_Pitch; }
    void SetPitch(float pitch);  // 0.5 to 2
    bool Loops() const { return m_Loops; }
    void SetLoops(bool loops);

  private:
    enum State { Stopped, Playing, Paused } m_State = Stopped;
    double Elapsed() const;
    unsigned m_Source = 0;
    float m_Volume = 1, m_Pitch = 1;
    bool m_Loops = false;
    double m_Started = 0, m_Offset = 0;  // the silent clock, which also serves while the device is suspended
};

// Opens the machine's sound; false without one. Called by the program, not by tests.
bool OpenSoundDevice();
void CloseSoundDevice();

}  // namespace zel
