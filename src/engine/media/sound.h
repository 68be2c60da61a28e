// Playing sounds. Without a device everything goes on in silence, by the game's clock.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/checked.h"

namespace zel {

struct Wave;

// A sound by its name, in any case; every name gives something to hear, and always the same. Its wave is made when it
// is first needed, and goes with the last owner of the clip.
class SoundClip {
  public:
    // Null for an empty name only.
    static Ptr<SoundClip> Find(std::string_view name);  // effects and voices
    static Ptr<SoundClip> FindMusic(std::string_view name);
    // The same without holding up the frame: the tune is made on another thread, and `done` called in a later frame.
    static void FindMusicLater(std::string_view name, std::function<void(Ptr<SoundClip>)> done);

    // One whose wave came from elsewhere.
    static Ptr<SoundClip> Of(std::string name, const Wave& wave);

    SoundClip(std::string name, bool music) : m_Name(std::move(name)), m_Music(music) {}
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;
    ~SoundClip();

    const std::string& Name() const { return m_Name; }
    float Length();  // seconds, once through
    bool IsLoaded() const { return m_Length > 0; }

  private:
    friend class SoundSource;
    static Ptr<SoundClip> Share(std::string_view name, bool music);
    void Load();
    void Fill(const Wave& wave);
    static void Deliver();  // the tunes that are ready

    std::string m_Name;
    bool m_Music;
    float m_Length = 0, m_LoopStart = 0;
    unsigned m_Buffer = 0;
};

class SoundSource {
  public:
    SoundSource() = default;
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;
    ~SoundSource();

    Ptr<SoundClip> clip;  // heard from the next Play on

    void Play();  // from where it was paused or set to; else from the start
    void Pause();
    void Stop();
    // True from Play until the clip has ended or is paused or stopped, whatever the device does.
    bool IsPlaying() const;
    bool IsPaused() const { return m_State == Paused; }
    float Position() const;  // seconds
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
    void Restart(double elapsed);

    Ptr<SoundClip> m_Playing;
    unsigned m_Source = 0;
    float m_Volume = 1, m_Pitch = 1;
    bool m_Loops = false;
    double m_Started = 0, m_Offset = 0;
};

// Opens the machine's sound; false without one, which is waited for. Called by the program, not by tests.
bool OpenSoundDevice();
void CloseSoundDevice();
// Holds every sound where it is, as while the game lies in the background.
void SuspendSound(bool suspended);

}  // namespace zel
