/*
 * Plays a film in one of two ways behind the same calls: as a template whose clip is drawn live,
 * or as a video file that is fetched, opened on a thread and written picture by picture into a
 * texture. load chooses between them; the first way ends in m_Picture, the second goes through
 * m_Call and m_Opening to m_File, moved on by OnFrame. Until m_Picture or m_File is set Play does
 * nothing, and prepareCompleted tells when it can. ReleaseTexture ends either way at whatever
 * stage it is.
 */
#include "engine/media/film.h"

#include "engine/draw/ahead.h"
#include "engine/media/video_file.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"

namespace zel {

FIELDS(VideoPlayer, source, (targetObject, Optional), isLooping, volume)

void VideoPlayer::Prepare() {
    if (!IsPrepared()) Later(0, &VideoPlayer::load);
}

// Nothing may stand still while a film's pictures are painted.
static Routine WhenPainted(VideoPlayer& player, Ref<SceneObject> film, std::function<void()> call) {
    std::vector<const SpriteData*> sprites;
    for (const Ref<Sprite>& place : film->GetAllBelow<Sprite>()) sprites.push_back(place->GetSprite());
    const std::function<bool()> are_sprites_painted = PaintAhead(sprites);
    film->SetActive(false);
    // film is the routine's own reference and turns null once ReleaseTexture has destroyed the
    // object. That ends the wait, and the check after it keeps call from setting m_Picture for a
    // film that is gone.
    const auto is_painted = [&] {
        return !film || (are_sprites_painted() &&
                         std::ranges::all_of(film->GetAllBelow<Picture>(true), [](const Ref<Picture>& picture) {
                             return !picture->texture || picture->texture->IsReady();
                         }));
    };
    co_await Until(is_painted);
    if (!film) co_return;  // released meanwhile
    film->SetActive(true);
    call();
}

void VideoPlayer::load() {
    // m_Picture stays unset while the film is being painted, so m_Film has to stop a second
    // Prepare from building another one.
    if (IsPrepared() || m_Film) return;
    const std::size_t slash = source.rfind('/');
    const std::string file = slash == source.npos ? source : source.substr(slash + 1);
    const std::string name = file.substr(0, file.find('.'));
    // One drawing serves a whole series: "agent_07" is a film about somebody, who reads the number from the source.
    const std::size_t series = name.find_last_not_of("0123456789");
    // "agent_07" has its last non-digit at 5, an underscore with digits behind it, so "Film/agent"
    // is looked up. "scene2" has an "e" there and "agent_" has nothing behind it: both keep their
    // whole name.
    const bool is_numbered = series != name.npos && series + 1 < name.size() && name[series] == '_';
    const Ref<SceneObject> film =
        name.empty() ? Ref<SceneObject>() : FindTemplate("Film/" + (is_numbered ? name.substr(0, series) : name));
    m_Film = Instantiate(film, targetObject ? targetObject : Ref<SceneObject>(&Host()));
    const Ref<ClipPlayer> picture = m_Film ? m_Film->GetBelow<ClipPlayer>(true) : Ref<ClipPlayer>();
    if (!picture) {
        ReleaseTexture();
        if (!source.starts_with("http://") && !source.starts_with("https://")) return fail("there is no such film");
        m_Call = std::make_unique<HttpCall>(HttpRequest{.url = source});
        return;
    }
    picture->start = "-";
    picture->Stop();
    // Looping is done here and not by the clip, so isLooping may change while the film plays: it
    // is read at each end.
    picture->onEnd = Bound(this, [this] {
        if (isLooping)
            m_Picture->Play({}, false);
        else if (loopPointReached)
            loopPointReached();
    });
    WhenPainted(*this, m_Film, [this, picture] {
        m_Picture = picture;
        if (prepareCompleted) prepareCompleted();
    });
}

// Everything is reset before the handler is called, so that it may set another source and Prepare
// again.
void VideoPlayer::fail(const std::string& why) {
    ReleaseTexture();
    if (errorReceived) errorReceived(source + ": " + why);
}

// ---- Video files ----------------------------------------------------------------------------------------------------

void VideoPlayer::OnFrame() {
    if (m_Call && m_Call->IsDone()) {
        // Taken out of the member first: this branch then runs once per call, and the error text
        // outlives the ReleaseTexture in fail.
        const std::unique_ptr<HttpCall> call = std::move(m_Call);
        if (call->Result() != HttpResult::Success) return fail(call->Error());
        // Reading all of its sound takes a moment.
        m_Opening = std::async(std::launch::async, [bytes = call->Body()] {
            Opened opened;
            opened.file = VideoFile::Open(bytes, opened.failure);
            return opened;
        });
    }
    if (m_Opening.valid() && m_Opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready) open();
    if (!m_IsRunning) return;
    // Pictures follow the game's clock, not the position of the sound.
    m_Time += static_cast<double>(Clock::Delta());
    show();
}

void VideoPlayer::open() {
    // get() leaves m_Opening invalid, so OnFrame comes here once per file.
    Opened opened = m_Opening.get();
    if (!opened.file) return fail(opened.failure);
    m_File = std::move(opened.file);
    if (m_File->Sound().length > 0) m_Sound.clip = SoundClip::Of(source, m_File->Sound());
    m_Film = SceneObject::New("Film", targetObject ? targetObject : Ref<SceneObject>(&Host()));
    m_Screen = m_Film->Add<Picture>();
    // As large as the view, and whole.
    const float width = static_cast<float>(m_File->Width()), height = static_cast<float>(m_File->Height());
    // The smaller factor fits both sides: 640 x 480 gives 2.5 and 1.875, so it is shown at 1200 x
    // 900.
    const float scale = std::min(1600 / width, 900 / height);
    m_Screen->width = static_cast<int>(std::lround(width * scale));
    m_Screen->height = static_cast<int>(std::lround(height * scale));
    rewind();
    if (!m_HasNext) return fail("it has no pictures");
    show();
    if (prepareCompleted) prepareCompleted();
}

void VideoPlayer::rewind() {
    m_Time = m_NextTime = 0;
    m_File->Seek(0);
    m_HasNext = m_File->Read(m_Next, m_NextTime);
}

// Brings the screen up to m_Time. m_Next is always one picture ahead, and its time tells when it
// is due.
void VideoPlayer::show() {
    bool changed = false;
    Pixels now;
    // Pictures that are late are read but not shown. With one every 0.04 s and m_Time moving from
    // 0.03 to 0.10, those of 0.04 and 0.08 are read, the latter is shown, and that of 0.12 waits
    // in m_Next.
    while (m_HasNext && m_NextTime <= m_Time) {
        std::swap(now, m_Next);
        changed = true;
        m_HasNext = m_File->Read(m_Next, m_NextTime);
    }
    if (changed && m_Screen->texture)
        m_Screen->texture->Write(0, 0, now);
    else if (changed)
        m_Screen->texture = Texture::Make(source, std::move(now));
    // The end comes only while running, so SetTime on a paused film can reach the last picture
    // without calling loopPointReached.
    if (m_HasNext || !m_IsRunning || m_Time < m_NextTime) return;
    m_Sound.Stop();
    if (isLooping) {
        rewind();
        m_Sound.Play();
    } else {
        // Cleared before the call, so that a handler can Play again; m_HasNext is false by then,
        // which makes Play rewind.
        m_IsRunning = false;
        if (loopPointReached) loopPointReached();
    }
}

// ---------------------------------------------------------------------------------------------------------------------

void VideoPlayer::Play() {
    if (m_File) {
        if (!m_HasNext) rewind();
        m_IsRunning = true;
        m_Sound.SetVolume(volume);
        m_Sound.Play();
    } else if (m_Picture) {
        // The cast is there because both arms of ?: must be void.
        m_Picture->Playing() ? m_Picture->Pause(false) : static_cast<void>(m_Picture->Play({}, false));
    } else {
        return;
    }
    if (started) started();
}
void VideoPlayer::Pause() {
    if (m_Picture) m_Picture->Pause(true);
    m_IsRunning = false;
    if (m_Sound.IsPlaying()) m_Sound.Pause();
}
void VideoPlayer::Stop() {
    if (m_Picture) m_Picture->Stop();
    m_IsRunning = false;
    m_Sound.Stop();
    // The texture keeps the picture last shown; the first one replaces it when show next runs.
    if (m_File) rewind();
}
void VideoPlayer::ReleaseTexture() {
    m_Sound.Stop();
    m_Sound.clip = nullptr;
    m_IsRunning = m_HasNext = false;
    m_Call = nullptr;
    // Letting go of a future from std::async waits for its thread, so this can take as long as
    // opening the file does.
    m_Opening = {};
    m_File = nullptr;
    if (m_Film) m_Film->Destroy();
    m_Film = nullptr;
    m_Picture = nullptr;
    m_Screen = nullptr;
}
void VideoPlayer::SetTime(double seconds) {
    if (m_Picture) m_Picture->SetTime(static_cast<float>(seconds));
    // Steps under 0.05 s are ignored, so that setting the time the film already has, or nearly,
    // costs no seek and no jump in the sound.
    if (!m_File || std::abs(seconds - m_Time) < 0.05) return;
    m_File->Seek(seconds);
    m_Time = seconds;
    // Read again after the seek, since m_Next still holds a picture from the old place; this also
    // revives a film that had run out.
    m_HasNext = m_File->Read(m_Next, m_NextTime);
    m_Sound.SetPosition(static_cast<float>(seconds));
    show();
}

}  // namespace zel
