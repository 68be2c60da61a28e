/*
 * Plays a film as an instance of a template with a ClipPlayer in it. Prepare puts off the work to
 * load, which makes the instance, takes over its player and answers through prepareCompleted or
 * errorReceived; before that the controls do nothing. Looping is done here, in the player's end
 * handler, so the clip itself is played without a loop.
 */
#include "engine/motion/film.h"

#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(VideoPlayer, source, (targetObject, Optional), isLooping, volume)

void VideoPlayer::Prepare() {
    if (!IsPrepared()) Later(0, &VideoPlayer::load);
}

void VideoPlayer::load() {
    // Prepare may have been called several times before the first load ran.
    if (IsPrepared()) return;
    const std::size_t slash = source.rfind('/');
    const std::string file = slash == source.npos ? source : source.substr(slash + 1);
    const std::string name = file.substr(0, file.find('.'));
    // One drawing serves a whole series: "agent_07" is a film about somebody, who reads the number from the source.
    const std::size_t series = name.find_last_not_of("0123456789");
    // For "agent_07" `series` is 5, the underscore, and "agent" is looked up; "scene2" has none
    // and keeps its number.
    const bool is_numbered = series != name.npos && series + 1 < name.size() && name[series] == '_';
    const Ref<SceneObject> film =
        name.empty() ? Ref<SceneObject>() : FindTemplate("Film/" + (is_numbered ? name.substr(0, series) : name));
    m_Film = Instantiate(film, targetObject ? targetObject : Ref<SceneObject>(&Host()));
    m_Picture = m_Film ? m_Film->GetBelow<ClipPlayer>(true) : Ref<ClipPlayer>();
    if (!m_Picture) {
        // Removes an instance that has no player, so a later Prepare can try again.
        ReleaseTexture();
        if (errorReceived) errorReceived("there is no film " + source);
        return;
    }
    // The player may start by itself when its object appears; the film has to wait for Play.
    m_Picture->start = "-";
    m_Picture->Stop();
    m_Picture->onEnd = Bound(this, [this] {
        if (isLooping)
            m_Picture->Play({}, false);
        else if (loopPointReached)
            loopPointReached();
    });
    if (prepareCompleted) prepareCompleted();
}

void VideoPlayer::Play() {
    if (!m_Picture) return;
    // A paused clip goes on where it was, and one that ended or was stopped starts anew.
    m_Picture->Playing() ? m_Picture->Pause(false) : static_cast<void>(m_Picture->Play({}, false));
    if (started) started();
}
void VideoPlayer::Pause() {
    if (m_Picture) m_Picture->Pause(true);
}
void VideoPlayer::Stop() {
    if (m_Picture) m_Picture->Stop();
}
void VideoPlayer::ReleaseTexture() {
    if (m_Film) m_Film->Destroy();
    m_Film = nullptr;
    m_Picture = nullptr;
}
void VideoPlayer::SetTime(double seconds) {
    if (m_Picture) m_Picture->SetTime(static_cast<float>(seconds));
}

}  // namespace zel
