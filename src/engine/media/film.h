// Films. One of the game's own is a template with a clip, under "Film/" and its name: drawn as it plays, sharp in every
// window. An address is taken by its file's name first; what nobody has drawn is fetched from there and played as a
// video file.
#pragma once

#include <future>

#include "engine/media/sound.h"
#include "engine/motion/clip.h"
#include "engine/net/http.h"

namespace zel {

class Picture;
class VideoFile;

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

    bool IsPrepared() const { return m_Picture != nullptr || m_File; }
    bool IsPlaying() const { return m_File ? m_IsRunning : m_Picture && m_Picture->IsPlaying(); }
    double Time() const { return m_File ? m_Time : m_Picture ? static_cast<double>(m_Picture->Time()) : 0; }
    void SetTime(double seconds);

  protected:
    void OnFrame() override;
    void OnDestroy() override { ReleaseTexture(); }

  private:
    struct Opened {
        std::shared_ptr<VideoFile> file;
        std::string failure;
    };
    void load();
    void fail(const std::string& why);
    void open();    // the file that has come
    void show();    // what is seen at this time
    void rewind();  // to its beginning
    Ref<SceneObject> m_Film;
    Ref<ClipPlayer> m_Picture;

    // Of a video file: on its way, being opened, and playing.
    std::unique_ptr<HttpCall> m_Call;
    std::future<Opened> m_Opening;
    std::shared_ptr<VideoFile> m_File;
    Ref<Picture> m_Screen;
    SoundSource m_Sound;
    Pixels m_Next;
    double m_Time = 0, m_NextTime = 0;
    bool m_IsRunning = false, m_HasNext = false;
};

}  // namespace zel
