/*
 * Plays clips through OpenAL, but keeps the state and position of each source by a clock of its
 * own, so that sounds run and end the same when there is no device. Clips and sources enter in
 * AllOnDevice what to forget when the device goes, and sources also how to go on with the next;
 * Leave and Use call these. After OpenSoundDevice, FollowDevice looks before each frame whether
 * the device is still there. StartListening opens a loopback device instead, from which Listen
 * draws samples. Tunes may be rendered on a thread, and Deliver hands them over before a frame.
 */
#include "engine/media/sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <chrono>
#include <future>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/media/listen.h"
#include "engine/media/sound_bank.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"

namespace zel {

namespace {

ALCdevice* g_Device = nullptr;
ALCcontext* g_Context = nullptr;

// The time by which all sounds go. It serves with a device as well: that one may fail or sleep, the game goes on.
bool g_Suspended = false;
double g_Stopped = 0;  // the time, while suspended
double g_Behind = 0;   // how long that has lasted altogether
double Now() { return g_Suspended ? g_Stopped : Clock::Real() - g_Behind; }

// Only while somebody listens.
bool g_Listening = false;
// The source is only compared with, never followed, so it may be gone before Listen reads the
// name.
std::vector<std::pair<const SoundSource*, std::string>> g_Begun;

// A tune on its way.
struct Rendering {
    // Holds the clip until delivery. Several requests for one clip share its wave; wave is invalid
    // when the clip was loaded already.
    Ptr<SoundClip> clip;
    std::shared_future<Wave> wave;
    std::function<void(Ptr<SoundClip>)> done;
};
std::vector<Rendering>& Renderings() {
    static std::vector<Rendering> renderings;
    return renderings;
}

// What clips and sources have on the device: it goes with it, and what plays without an end goes on with the next one.
struct OnDevice {
    // Both functions hold the bare address of their owner, whose destructor must therefore erase
    // the entry.
    std::function<void()> leave, go_on;
    bool is_given = false;  // its wave came from elsewhere, and can't be made again
};
std::unordered_map<const void*, OnDevice>& AllOnDevice() {
    static std::unordered_map<const void*, OnDevice> all;
    return all;
}

// Can fail half way, with a device open but no usable context; whoever gets false has to clear up
// with Leave or CloseSoundDevice.
bool Use(ALCdevice* device, const ALCint* format) {
    g_Device = device;
    g_Context = g_Device ? alcCreateContext(g_Device, format) : nullptr;
    if (!g_Context || !alcMakeContextCurrent(g_Context)) return false;
    // Copied out first: go_on ends in Play, which may add entries to AllOnDevice, and that would
    // break a loop over it.
    std::vector<std::function<void()>> waiting;
    for (const auto& [owner, parts] : AllOnDevice())
        if (parts.go_on) waiting.push_back(parts.go_on);
    for (const auto& go_on : waiting) go_on();
    return true;
}
// Owners drop their handles first, so that none of these numbers is later used on another device.
// The context has to go before its device. A second call finds both null and closes nothing.
void Leave() {
    for (const auto& [owner, parts] : AllOnDevice())
        if (parts.leave) parts.leave();
    alcMakeContextCurrent(nullptr);
    if (g_Context) alcDestroyContext(std::exchange(g_Context, nullptr));
    if (g_Device) alcCloseDevice(std::exchange(g_Device, nullptr));
}

void HearNothing(const char*, int, const char*, int, const char*, ...) {}

// The library looks for sound servers once only, and then stays with ALSA, which reads its settings once, too. They are
// forgotten, so that a server that came later is found. Without any it would fill the terminal each time.
ALCdevice* FindDevice() {
    static void* const alsa = dlopen("libasound.so.2", RTLD_LAZY);
    if (alsa) {
        const auto hear = reinterpret_cast<int (*)(decltype(&HearNothing))>(dlsym(alsa, "snd_lib_error_set_handler"));
        if (hear) hear(HearNothing);
        if (const auto forget = reinterpret_cast<int (*)()>(dlsym(alsa, "snd_config_update_free_global"))) forget();
    }
    return alcOpenDevice(nullptr);
}

// Headphones are pulled out, sound servers begin anew, or later than the game.
bool g_IsWanted = false;
// Valid from the start of a search until its result is taken, which also keeps a second one from
// starting.
std::future<ALCdevice*> g_Found;  // looked for beside the game, which can't wait for a busy server
// Without the extension an open device counts as present.
bool IsLost() {
    if (!g_Device) return true;
    ALCint is_there = ALC_TRUE;
    if (alcIsExtensionPresent(g_Device, "ALC_EXT_disconnect")) alcGetIntegerv(g_Device, ALC_CONNECTED, 1, &is_there);
    return !is_there;
}
void FollowDevice() {
    constexpr double kBetweenLooks = 3;
    static double next = 0;
    if (!g_IsWanted || g_Suspended) return;
    if (g_Found.valid()) {
        // get() ends the search whatever it found. With no device Use fails, and the next look
        // comes three seconds after the last one, or at once if the search took longer.
        if (g_Found.wait_for(std::chrono::seconds(0)) == std::future_status::ready && !Use(g_Found.get(), nullptr))
            Leave();
        return;
    }
    if (Clock::Real() < next) return;
    next = Clock::Real() + kBetweenLooks;
    if (!IsLost()) return;
    // Also done when there was no device. Sources keep their state and run on by the clock while
    // the search lasts.
    Leave();
    g_Found = std::async(std::launch::async, FindDevice);
}

}  // namespace

bool OpenSoundDevice() {
    // A static, so that FollowDevice is joined once however often the device is opened.
    [[maybe_unused]] static const bool joined = (World::On(World::Phase::BeforeFrame, FollowDevice), true);
    setenv("ALSOFT_LOGLEVEL", "0", false);
    // Stays set when opening fails; this is what makes FollowDevice go on searching.
    g_IsWanted = true;
    if (Use(FindDevice(), nullptr)) return true;
    LogWarning("no sound device; the game plays on in silence until there is one");
    Leave();
    return false;
}

bool StartListening() {
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const ALCint format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, kSoundRate, 0};
    // Where the library has no loopback, open is null and Use fails on the null device.
    g_Listening = Use(open ? open(nullptr) : nullptr, format);
    if (!g_Listening) CloseSoundDevice();
    return g_Listening;
}

Heard Listen(double seconds) {
    static const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    static double due = 0;  // parts of a sample add up
    Heard heard;
    if (!g_Listening) return heard;
    // With 100.4 samples due each time, three calls give 100, 100 and 101, and 0.2 stays over.
    // Rounding each call by itself would let the sound drift from the game.
    due += seconds * kSoundRate;
    const int count = static_cast<int>(due);
    due -= count;
    heard.samples.resize(static_cast<std::size_t>(count) * 2);
    render(g_Device, heard.samples.data(), count);
    for (auto& [source, name] : std::exchange(g_Begun, {})) heard.begun.push_back(std::move(name));
    return heard;
}

void CloseSoundDevice() {
    g_Listening = g_IsWanted = false;
    // Waits for tunes still being rendered, as the last future of a std::async does; their done is
    // not called.
    Renderings().clear();
    // A search under way is waited for, too, and what it found is closed, since nobody else would
    // hold that device.
    if (ALCdevice* late = g_Found.valid() ? g_Found.get() : nullptr) alcCloseDevice(late);
    Leave();
}

void SuspendSound(bool suspended) {
    if (suspended == g_Suspended) return;
    // Now() still has to see the old g_Suspended here. Suspended at 10 and resumed at 14, g_Behind
    // is 4; suspended again at 20, g_Stopped is 16, and resuming at 25 gives 25 - 16 = 9, the sum
    // of both breaks.
    if (suspended)
        g_Stopped = Now();
    else
        g_Behind = Clock::Real() - g_Stopped;
    g_Suspended = suspended;
    if (!g_Device || !alcIsExtensionPresent(g_Device, "ALC_SOFT_pause_device")) return;
    const char* name = suspended ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(g_Device, name))(g_Device);
}

// ---------------------------------------------------------------------------------------------------------------------

Ptr<SoundClip> SoundClip::Share(std::string_view name, bool music) {
    // Sounds are in the first map and tunes in the second, so one name may stand for both. The
    // weak pointers let a clip go with its last holder; it is made anew when next asked for.
    static std::unordered_map<std::string, std::weak_ptr<SoundClip>> known[2];
    const std::string key = Lower(name);
    if (key.empty()) return {};
    std::weak_ptr<SoundClip>& kept = known[music][key];
    Ptr<SoundClip> clip = kept.lock();
    if (!clip) kept = clip = Make<SoundClip>(key, music);
    return clip;
}

Ptr<SoundClip> SoundClip::Of(std::string name, const Wave& wave) {
    // Made as music, so that Play begins it even while sound is suspended. It isn't entered under
    // its name: each call gives a clip of its own.
    const Ptr<SoundClip> clip = Make<SoundClip>(std::move(name), true);
    clip->Fill(wave);
    AllOnDevice()[clip.get()].is_given = true;
    return clip;
}

Ptr<SoundClip> SoundClip::Find(std::string_view name) { return Share(name, false); }
Ptr<SoundClip> SoundClip::FindMusic(std::string_view name) { return Share(name, true); }

void SoundClip::FindMusicLater(std::string_view name, std::function<void(Ptr<SoundClip>)> done) {
    [[maybe_unused]] static const bool joined = (World::On(World::Phase::BeforeFrame, Deliver), true);
    const Ptr<SoundClip> clip = FindMusic(name);
    // An empty name gives no clip, and done is never called.
    if (!clip) return;
    Rendering rendering{clip, {}, std::move(done)};
    const SoundBank& bank = SoundBank::Game();  // its lists are read here, not by a thread
    for (const Rendering& other : Renderings())
        if (other.clip == clip) rendering.wave = other.wave;
    // Whether there is a device is noted here, so that the thread doesn't read g_Context while Use
    // or Leave change it. A clip already loaded starts no thread, but still waits for Deliver:
    // done never runs inside this call.
    if (!clip->IsLoaded() && !rendering.wave.valid())
        rendering.wave = std::async(std::launch::async, [&bank, name = clip->m_Name, heard = g_Context != nullptr] {
            return bank.Music(name, heard);
        });
    Renderings().push_back(std::move(rendering));
}

void SoundClip::Deliver() {
    // Taken out of the list before any done is called, since one may ask for another tune and so
    // add to Renderings.
    std::vector<Rendering> ready;
    std::erase_if(Renderings(), [&](Rendering& each) {
        if (each.wave.valid() && each.wave.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        ready.push_back(std::move(each));
        return true;
    });
    for (const Rendering& each : ready)
        World::Guard("a tune", [&] {
            // Of several requests for one clip the first fills it. get() throws again what the
            // thread threw, so it stands inside the Guard.
            if (!each.clip->IsLoaded()) each.clip->Fill(each.wave.get());
            each.done(each.clip);
        });
}

// Leave sets m_Buffer to 0, so the same check makes the buffer anew after a change of device.
void SoundClip::Load() {
    if (const auto own = AllOnDevice().find(this); own != AllOnDevice().end() && own->second.is_given) return;
    // A clip that was met before the device was opened has no buffer yet.
    if (!IsLoaded() || (g_Context && !m_Buffer))
        Fill(m_Music ? SoundBank::Game().Music(m_Name, g_Context) : SoundBank::Game().Sound(m_Name));
}

void SoundClip::Fill(const Wave& wave) {
    // Set without a device as well: the clock needs the length to tell when a silent sound is
    // over.
    m_Length = static_cast<float>(wave.length) / kSoundRate;
    m_LoopStart = static_cast<float>(wave.loopStart) / kSoundRate;
    if (!g_Context || wave.samples.empty()) return;
    alGenBuffers(1, &m_Buffer);
    AllOnDevice()[this].leave = [this] { m_Buffer = 0; };
    alBufferData(m_Buffer, wave.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, wave.samples.data(),
                 static_cast<ALsizei>(wave.samples.size() * sizeof(wave.samples[0])), kSoundRate);
    // What lies before loopStart is heard once, the rest repeats; Position reckons the same way.
    // The points must lie within the buffer's data, so the data comes first.
    const ALint loop[] = {wave.loopStart, wave.length};
    alBufferiv(m_Buffer, AL_LOOP_POINTS_SOFT, loop);
}

SoundClip::~SoundClip() {
    AllOnDevice().erase(this);
    if (m_Buffer && g_Context) alDeleteBuffers(1, &m_Buffer);
}

float SoundClip::Length() {
    Load();
    return m_Length;
}

// ---------------------------------------------------------------------------------------------------------------------

SoundSource::~SoundSource() {
    // The OpenAL source goes before m_Playing is released, as a buffer can't be deleted while a
    // source uses it.
    AllOnDevice().erase(this);
    if (m_Source && g_Context) alDeleteSources(1, &m_Source);
}

// Grows past the end and isn't folded into the loop; Position does that. With offset 2, 3 s since
// the start and pitch 1.5 it is 6.5.
double SoundSource::Elapsed() const {
    return m_State == Playing ? m_Offset + (Now() - m_Started) * static_cast<double>(m_Pitch) : m_Offset;
}

void SoundSource::Restart(double elapsed) {
    m_Offset = elapsed;
    m_Started = Now();
}

void SoundSource::Play() {
    if (!clip) return;
    // What happens meanwhile would be heard later, all at once. Films and tunes begin with whoever comes back.
    if (g_Suspended && m_State == Stopped && !m_Loops && !clip->m_Music) return;
    clip->Load();
    // Playing again begins at 0, and so does another clip after a pause. The same clip after a
    // pause goes on, and a stopped source begins where SetPosition put it.
    Restart(m_State == Playing || (m_State == Paused && m_Playing != clip) ? 0 : m_Offset);
    const bool is_new = g_Context && !m_Source;
    if (is_new) alGenSources(1, &m_Source);
    OnDevice& own = AllOnDevice()[this];
    if (!own.leave)
        own = {[this] {
                   // A paused loop may have counted past its end; the next source needs an offset
                   // that lies within the clip.
                   if (m_State == Paused) m_Offset = static_cast<double>(Position());
                   m_Source = 0;
               },
               [this] {
                   // Sounds that don't loop aren't begun again; they run out by the clock.
                   if (m_State != Playing || !m_Loops) return;
                   // Read before Stop, which sets the offset to 0. Without Stop, Play would take
                   // the source for playing and begin at 0.
                   const float at = Position();
                   Stop();
                   SetPosition(at);
                   // clip may have been changed since Play, but what was heard is m_Playing; it is
                   // put in for this one call.
                   const Ptr<SoundClip> next = std::exchange(clip, m_Playing);
                   Play();
                   clip = next;
               }};
    if (m_Source && g_Context) {
        // OpenAL changes the buffer only of a source that is stopped. The same clip after a pause
        // skips this, and alSourcePlay resumes it where it stood.
        if (is_new || m_State != Paused || m_Playing != clip) {
            alSourceStop(m_Source);
            alSourcei(m_Source, AL_BUFFER, static_cast<ALint>(clip->m_Buffer));
            alSourcef(m_Source, AL_SEC_OFFSET, static_cast<float>(m_Offset));
        }
        alSourcef(m_Source, AL_GAIN, m_Volume);
        alSourcef(m_Source, AL_PITCH, m_Pitch);
        alSourcei(m_Source, AL_LOOPING, m_Loops);
        alSourcePlay(m_Source);
    }
    if (g_Listening) g_Begun.emplace_back(this, clip->m_Name);
    // Only now is the earlier clip let go: this may delete its buffer, which the source has to
    // have given up by then.
    m_Playing = clip;
    m_State = Playing;
}

void SoundSource::Pause() {
    if (!IsPlaying()) return;
    // Before the state changes, since Elapsed counts the running time only while Playing.
    m_Offset = Elapsed();
    m_State = Paused;
    if (m_Source && g_Context) alSourcePause(m_Source);
}

void SoundSource::Stop() {
    m_State = Stopped;
    m_Offset = 0;
    if (m_Source && g_Context) alSourceStop(m_Source);
}

bool SoundSource::IsPlaying() const {
    // Reckoned by the clock, not asked of the device. A sound that has run out keeps the state
    // Playing, so the length decides.
    return m_State == Playing && (m_Loops || Elapsed() < static_cast<double>(m_Playing->m_Length));
}

float SoundSource::Position() const {
    const double at = Elapsed(), start = m_Playing ? static_cast<double>(m_Playing->m_LoopStart) : 0,
                 end = m_Playing ? static_cast<double>(m_Playing->m_Length) : at;
    // The second check also spares fmod a division by zero for an empty loop. With a loop from 10
    // to 40 and 75 elapsed, the place is 10 + 65 mod 30 = 15; without looping it is 40.
    if (at < end || end <= start) return static_cast<float>(at);
    return static_cast<float>(m_Loops ? start + std::fmod(at - start, end - start) : end);
}

void SoundSource::SetPosition(float seconds) {
    Restart(static_cast<double>(std::max(seconds, 0.f)));
    if (m_Source && g_Context) alSourcef(m_Source, AL_SEC_OFFSET, seconds);
}
void SoundSource::SetVolume(float volume) {
    m_Volume = std::clamp(volume, 0.f, 1.f);
    // Muted before it was heard: it waits, and begins anew.
    if (m_Volume == 0) std::erase_if(g_Begun, [this](const auto& begun) { return begun.first == this; });
    if (m_Source && g_Context) alSourcef(m_Source, AL_GAIN, m_Volume);
}
void SoundSource::SetPitch(float pitch) {
    // What has passed is counted at the old pitch first. After 4 s at pitch 1 and 1 s at 2 the
    // place is 6; without this it would be 10.
    Restart(Elapsed());
    m_Pitch = std::clamp(pitch, 0.5f, 2.f);
    if (m_Source && g_Context) alSourcef(m_Source, AL_PITCH, m_Pitch);
}
void SoundSource::SetLoops(bool loops) {
    // Folded while the old m_Loops still holds. A loop that has counted to 75 in a clip of 40
    // would otherwise be over at once, instead of playing on to its end.
    Restart(static_cast<double>(Position()));
    m_Loops = loops;
    if (m_Source && g_Context) alSourcei(m_Source, AL_LOOPING, loops);
}

}  // namespace zel
