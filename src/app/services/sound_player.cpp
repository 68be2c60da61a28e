/*
 * Drives one sound source through a state machine. Calls such as Pause() and Stop() change volume,
 * tween and state at once, while OnFrame() carries out the steps that come later and notices when
 * a sound has run out. All fades share one tween handle, so a call that starts a new fade ends the
 * old one first. Calls from outside OnFrame() change the state through go(), which also calls
 * Stir(), since OnFrame() answers with Rest() once a state has nothing left to step.
 */
#include "app/services/sound_player.h"

#include "app/services/tween.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SoundBase, IsAutoKill, IsApplyPause)

void SoundBase::go(STATE state) {
    m_State = state;
    Stir();
}

// Callers end the running tween before they come here: its OnKill clears m_Tweener, and would wipe
// the handle of the new fade if it came later.
void SoundBase::fade(float volume, float fade_time, std::function<void()> end) {
    m_Tweener =
        Tween::To(
            this, [this] { return m_Source.Volume(); }, [this](float v) { m_Source.SetVolume(v); }, volume, fade_time)
            .OnKill([this] { m_Tweener = nullptr; })
            .OnComplete([this, volume, end = std::move(end)] {
                // Emptied before end() runs, since that may be Pause(), which works on m_Tweener
                // itself.
                NimbrelUtil::KillTween(m_Tweener);
                if (m_State != STATE::PREPARE) return end();
                if (volume == 0) m_Source.Stop();  // the next tune is on its way, and comes whatever faded meanwhile
            });
}

void SoundBase::Play(bool isLoop) {
    if (!m_Source.clip) return;
    go(STATE::PLAY);
    NimbrelUtil::KillTween(m_Tweener);
    m_Source.Stop();
    m_Source.SetLoops(isLoop);
    m_Source.Play();
}

void SoundBase::PlayFadeIn(float fade_time, bool isLoop, float volume) {
    if (!m_Source.clip) return LogError("there is no tune to fade in");
    // Muted before the source starts, so that nothing is heard at the old volume. Play() ends an
    // older fade and sets PLAY, so PLAY_FADEIN has to follow it.
    m_Source.SetVolume(0);
    Play(isLoop);
    go(STATE::PLAY_FADEIN);
    fade(volume, fade_time, [this] { go(STATE::PLAY); });
}

void SoundBase::Pause() {
    // A sound that waits for its moment may be paused once more; it keeps the volume to come back with.
    if (!isHeld()) m_StokVolume = m_Source.Volume();
    go(STATE::PAUSE_READY);
    m_Tweener.Pause();
    m_Source.SetVolume(0);
}

void SoundBase::PauseFadeOut(float fade_time) {
    go(STATE::PAUSE_FADEOUT);
    NimbrelUtil::KillTween(m_Tweener);
    // Pause() stores the volume only at this point, when it is down to 0, so a plain Resume()
    // would come back silent.
    fade(0, fade_time, [this] { Pause(); });
}

void SoundBase::Resume() {
    go(STATE::PLAY);
    m_Source.SetVolume(m_StokVolume);
    m_Tweener.Play();
    // Just after a Pause() the source still runs, and volume and state are all that need
    // restoring.
    if (m_Source.IsPaused()) m_Source.Play();
}

void SoundBase::ResumeForce(float volume) {
    go(STATE::PLAY);
    NimbrelUtil::KillTween(m_Tweener);
    m_Source.SetVolume(volume);
    if (m_Source.IsPaused()) m_Source.Play();
}

void SoundBase::ResumeFadeIn(float fade_time, float volume) {
    go(STATE::RESUME_FADEIN);
    NimbrelUtil::KillTween(m_Tweener);
    fade(volume, fade_time, [this] { go(STATE::PLAY); });
    if (m_Source.IsPaused()) m_Source.Play();
}

void SoundBase::Stop() {
    go(STATE::STOP_READY);
    NimbrelUtil::KillTween(m_Tweener);
    m_Source.SetVolume(0);
}

void SoundBase::StopFadeOut(float fade_time) {
    go(STATE::STOP_FADEOUT);  // also takes back what is on its way
    NimbrelUtil::KillTween(m_Tweener);
    fade(0, fade_time, [this] { Stop(); });
}

void SoundBase::Wait(float delay) {
    Pause();
    Later(delay, &SoundBase::begin);
}

// From the start, at once at full volume: the crack of a blow lies in the frames that were muted.
void SoundBase::begin() {
    if (!isHeld()) return;  // stopped, or called back
    m_Source.SetVolume(m_StokVolume);
    Play(m_Source.Loops());
}

// A running fade goes on. IsPrepare() compares the object too, so a newer request makes an older
// one stale.
void SoundBase::Prepare(std::shared_ptr<void> obj) {
    m_PrepareObj = std::move(obj);
    go(STATE::PREPARE);
}

bool SoundBase::IsSameClipPlaying(const Ptr<SoundClip>& clip) const {
    return m_Source.clip && clip && m_Source.clip->Name() == clip->Name() && m_Source.IsPlaying();
}

void SoundBase::OnFrame() {
    switch (m_State) {
        case STATE::PLAY_FADEIN:
        case STATE::PLAY:
        case STATE::PAUSE_FADEOUT:
        case STATE::RESUME_FADEIN:
        case STATE::STOP_FADEOUT:
            // Without IsAutoKill nobody watches for the end of the clip, and the state stays as it
            // is.
            if (!IsAutoKill) return Rest();
            if (!m_Source.IsPlaying()) Stop();
            break;
        case STATE::PAUSE_READY:
            m_State = STATE::PAUSE_EXECUTE;
            break;
        case STATE::PAUSE_EXECUTE:
            m_State = STATE::PAUSE;
            m_Source.Pause();
            break;
        case STATE::STOP_READY:
            m_State = STATE::STOP_KILL;
            break;
        case STATE::STOP_KILL:
            m_Source.Stop();
            m_State = IsAutoKill ? STATE::FINAL : STATE::STOP;
            if (IsAutoKill) Host().Destroy();
            break;
        default:
            return Rest();
    }
}

void SoundBase::OnDestroy() {
    // Taken out before the call, so that it runs once at most.
    if (const auto callback = std::exchange(DestroyCallback, nullptr)) callback();
}

}  // namespace zel
