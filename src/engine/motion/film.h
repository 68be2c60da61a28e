// Films. A film is a template with a clip, under "Film/" and its name: drawn as it plays, sharp in every window. An
// address is taken by its file's name; what nobody has drawn can't be shown, and says so.
#pragma once

#include "engine/motion/clip.h"

namespace zel {

class VideoPlayer : public Component {
    COMPONENT(VideoPlayer, Component)
    std::string source;             // a name or an address
    Ref<SceneObject> targetObject;  // where the picture stands; unset: here
    bool isLooping = false;
    float volume = 0.5f;

    std::function<void()> prepareCompleted, started, loopPointReached;
    std::function<void(const std::string& message)> errorReceived;

    void Prepare();  // answers in a later frame
    void Play();
    void Pause();
    void Stop();
    void ReleaseTexture();  // the picture goes

    bool IsPrepared() const { return m_Picture != nullptr; }
    bool IsPlaying() const { return m_Picture && m_Picture->IsPlaying(); }
    double Time() const { return m_Picture ? static_cast<double>(m_Picture->Time()) : 0; }
    void SetTime(double seconds);

  protected:
    void OnDestroy() override { ReleaseTexture(); }

  private:
    void load();
    Ref<SceneObject> m_Film;
    Ref<ClipPlayer> m_Picture;
};

}  // namespace zel
