#pragma once

#include "engine/media/film.h"
#include "engine/widget/touch.h"

namespace zel {

// One film on a screen: set its source, prepare, play, and look each frame whether it has ended.
class MovieManager : public Component {
    COMPONENT(MovieManager, Component)
    Ref<VideoPlayer> m_Player;
    Ref<SceneObject> m_Root_Render, m_SkipButton;
    bool m_IsAutoPlay = false, m_IsAutoResume = false, m_IsLoop = false, m_IsMute = false;
    float m_Volume = 0.5f;

    virtual void Prepare();
    virtual bool Play();  // false before it is prepared
    bool Stop();
    void Hide();
    bool Release();
    void SetDispAllSkip(bool flag) { m_SkipButton->SetActive(flag); }
    void SetMovieUrl(const std::string& url) { m_Player->source = url; }
    void OnClickSkip() { m_IsEnd = m_IsSkipped = true; }  // the picture goes on until its owner stops it

    bool IsPrepared() const { return m_IsPrepared; }
    bool IsEnd() const { return m_IsEnd; }
    bool IsSkipped() const { return m_IsSkipped; }
    bool IsError() const { return m_IsError; }
    std::function<void()> OnPrepared, OnPlay, OnError;  // once each

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    bool begin(float volume);

    bool m_IsPrepared = false, m_IsPlay = false, m_IsEnd = false, m_IsError = false, m_IsSkipped = false;

  private:
    double m_ResumeTime = 0;
};

}  // namespace zel
