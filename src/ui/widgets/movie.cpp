/*
 * Drives one video player and turns its events into flags that an owner can poll. OnCreate hooks
 * up the events, Prepare leads to m_IsPrepared, and only then does begin show the picture and
 * play. m_IsPlay holds what is wanted and not what the player does, which lets OnFrame and OnPause
 * take up an interrupted film.
 */
#include "ui/widgets/movie.h"

#include "engine/base/input.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(MovieManager, m_Player, m_Root_Render, m_SkipButton, m_IsAutoPlay, m_IsAutoResume, m_IsLoop, m_IsMute, m_Volume,
       OnClickSkip)

static void Once(std::function<void()>& callback) {
    // The callback is emptied before it runs, so one that sets itself anew isn't wiped out
    // afterwards.
    if (const auto call = std::exchange(callback, nullptr)) call();
}

void MovieManager::OnCreate() {
    m_Player->prepareCompleted = Bound(this, [this] {
        m_IsPrepared = true;
        Once(OnPrepared);
        if (m_IsAutoPlay) Play();
    });
    m_Player->started = Bound(this, [this] { Once(OnPlay); });
    m_Player->loopPointReached = Bound(this, [this] {
        m_IsPlay = false;
        m_IsEnd = true;
    });
    m_Player->errorReceived = Bound(this, [this](const std::string& message) {
        m_IsPrepared = m_IsPlay = false;
        m_IsEnd = m_IsError = true;
        LogError("{}", message);
        Once(OnError);
    });
    m_Root_Render->SetActive(false);
    m_Player->isLooping = m_IsLoop;
    // Comes after the handlers are in place, so that no event of the preparation is missed.
    if (m_IsAutoPlay) Prepare();
}

void MovieManager::Prepare() {
    m_IsPlay = false;
    if (!m_Player->IsPrepared()) m_Player->Prepare();
}
bool MovieManager::Play() { return begin(m_IsMute ? 0 : m_Volume); }
bool MovieManager::begin(float volume) {
    if (!m_IsPrepared) return false;
    m_Root_Render->SetActive(true);
    m_Player->volume = volume;
    m_IsPlay = true;
    m_Player->Play();
    return true;
}

bool MovieManager::Stop() {
    // A film that isn't playing, a paused one included, is left as it is and m_IsEnd doesn't
    // change.
    if (!m_Player->IsPlaying()) return false;
    m_Root_Render->SetActive(false);
    m_Player->Stop();
    m_IsPlay = false;
    return m_IsEnd = true;
}
void MovieManager::Hide() {
    m_ResumeTime = m_Player->Time();
    m_Player->Pause();
    m_IsPlay = false;
    m_Root_Render->SetActive(false);
}
bool MovieManager::Release() {
    OnPrepared = OnPlay = OnError = nullptr;
    m_Player->ReleaseTexture();
    return true;
}

void MovieManager::OnFrame() {
    // Starts a player that has stopped though the film is still wanted; Hide, Stop and the film's
    // end clear m_IsPlay and so prevent it.
    if (m_IsAutoResume && m_IsPlay && !m_IsEnd && !m_Player->IsPlaying()) m_Player->Play();
    if (m_Player->IsPlaying() && Input::Held(Key::Escape)) OnClickSkip();
}

void MovieManager::OnPause(bool paused) {
    // A film that was hidden or had ended before the pause must not start when the app returns.
    if (!m_IsPlay) return;
    if (paused) {
        m_ResumeTime = m_Player->Time();
        m_Player->Pause();
    } else {
        m_Player->Play();
        m_Player->SetTime(m_ResumeTime);
    }
}

}  // namespace zel
