#include "engine/media/sound.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <chrono>
#include <future>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/media/synth.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"

namespace zel {

namespace {

ALCdevice* g_Device = nullptr;
ALCcontext* g_Context = nullptr;

std::string Lower(std::string_view text) {
    std::string out(text);
    for (char& c : out) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    return out;
}

// "name = description" lines of all files in assets/sounds.
struct Descriptions {
    std::unordered_map<std::string, std::string> sounds;
    std::vector<std::pair<std::string, std::string>> families;  // "*word*" matches names that hold the word
    std::unordered_map<std::string, std::string> tunes;         // tune name to file, of music.txt

    Descriptions() {
        for (const char* file : {"sounds/effects.txt", "sounds/music.txt"}) {
            const std::string text = ReadAsset(file).value_or("");
            std::size_t line = 0;
            for (std::string_view rest = text; !rest.empty();) {
                ++line;
                std::string_view row = rest.substr(0, rest.find('\n'));
                rest.remove_prefix(std::min(row.size() + 1, rest.size()));
                const std::size_t equals = row.find('=');
                if (row.empty() || row.front() == '#') continue;
                if (equals == row.npos) {
                    LogError("{}, line {}: a name, \"=\" and a description expected", file, line);
                    continue;
                }
                std::string name = Lower(row.substr(0, row.find_last_not_of(' ', equals - 1) + 1));
                std::string body(row.substr(std::min(equals + 2, row.size())));
                if (file == std::string_view("sounds/music.txt"))
                    tunes.emplace(name, body);
                else if (name.starts_with('*'))
                    families.emplace_back(name.substr(1, name.size() - 2), body);
                else
                    sounds.emplace(name, body);
            }
        }
    }
};
const Descriptions& All() {
    static const auto* all = new Descriptions;
    return *all;
}

std::uint32_t Hash(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (const char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}

// A family's sound, a little higher or lower for each member: "{}" in it stands for the pitch.
std::string FromFamily(const std::string& name) {
    const int pitch = static_cast<int>(220 * std::pow(2.f, static_cast<float>(Hash(name) % 13) / 12));
    for (const auto& [word, body] : All().families) {
        if (name.find(word) == name.npos) continue;
        std::string out;
        for (std::size_t i = 0; i < body.size(); ++i) {
            if (body.compare(i, 2, "{1") && body.compare(i, 2, "{2") && body.compare(i, 2, "{4")) {
                out += body[i];
                continue;
            }
            out += std::to_string(pitch * (body[i + 1] - '0'));  // {1}, {2}, {4}: octaves of the member's pitch
            i += 2;
        }
        return out;
    }
    return fmt::format("triangle {} 0.12 0.35 + bell {} 0.25 0.15", pitch * 2, pitch * 4);
}

using Known = std::unordered_map<std::string, std::weak_ptr<SoundClip>>;
Known& KnownMusic() {
    static auto* known = new Known;
    return *known;
}

Waves RenderSound(const std::string& name) {
    const auto it = All().sounds.find(name);
    std::string failure;
    Waves waves = RenderEffect(it == All().sounds.end() ? FromFamily(name) : it->second, &failure);
    if (!waves.samples.empty()) return waves;
    LogError("the sound {} has {}", name, failure);
    return RenderEffect("triangle 440 0.12 0.3");
}

// Any thread may call it.
Waves RenderMusic(const std::string& name) {
    const auto it = All().tunes.find(name);
    std::optional<std::string> text =
        ReadAsset(fmt::format("sounds/music/{}.txt", it == All().tunes.end() ? name : it->second));
    if (!text) {
        // A tune that nobody has written yet borrows one, always the same.
        const std::vector<std::string> files = ListAssets("sounds/music");
        if (!files.empty()) text = ReadAsset(files[Hash(name) % files.size()]);
    }
    std::string failure;
    Waves waves = RenderTune(text.value_or(""), &failure);
    if (waves.samples.empty()) LogError("the tune {} has {}", name, failure);
    return waves;
}

struct Rendering {
    std::string name;
    std::future<Waves> waves;
    std::function<void(Ptr<SoundClip>)> done;
};
std::vector<Rendering>& Renderings() {
    static auto* renderings = new std::vector<Rendering>;
    return *renderings;
}

}  // namespace

bool OpenSoundDevice() {
    g_Device = alcOpenDevice(nullptr);
    g_Context = g_Device ? alcCreateContext(g_Device, nullptr) : nullptr;
    if (g_Context && alcMakeContextCurrent(g_Context)) return true;
    LogWarning("no sound device; the game plays on in silence");
    CloseSoundDevice();
    return false;
}

void CloseSoundDevice() {
    alcMakeContextCurrent(nullptr);
    if (g_Context) alcDestroyContext(std::exchange(g_Context, nullptr));
    if (g_Device) alcCloseDevice(std::exchange(g_Device, nullptr));
}

Ptr<SoundClip> SoundClip::Make(std::string_view name, const Waves& waves) {
    Ptr<SoundClip> clip = zel::Make<SoundClip>();
    clip->m_Name = name;
    clip->m_Length = static_cast<float>(waves.samples.size()) / static_cast<float>(waves.rate);
    if (g_Context) {
        alGenBuffers(1, &clip->m_Buffer);
        alBufferData(clip->m_Buffer, AL_FORMAT_MONO16, waves.samples.data(),
                     static_cast<ALsizei>(waves.samples.size() * 2), waves.rate);
    }
    return clip;
}

SoundClip::~SoundClip() {
    if (m_Buffer && g_Context) alDeleteBuffers(1, &m_Buffer);
}

Ptr<SoundClip> SoundClip::Find(std::string_view name) {
    static auto* known = new Known;
    const std::string key = Lower(name);
    if (key.empty()) return {};
    std::weak_ptr<SoundClip>& kept = (*known)[key];
    Ptr<SoundClip> clip = kept.lock();
    if (!clip) kept = clip = Make(key, RenderSound(key));
    return clip;
}

Ptr<SoundClip> SoundClip::FindMusic(std::string_view name) {
    const std::string key = Lower(name);
    if (key.empty()) return {};
    std::weak_ptr<SoundClip>& kept = KnownMusic()[key];
    Ptr<SoundClip> clip = kept.lock();
    if (!clip) kept = clip = Make(key, RenderMusic(key));
    return clip;
}

void SoundClip::FindMusicLater(std::string_view name, std::function<void(Ptr<SoundClip>)> done) {
    [[maybe_unused]] static const bool joined =
        (World::On(World::Phase::BeforeFrame,
                   [] {
                       std::vector<Rendering>& all = Renderings();
                       for (std::size_t i = 0; i < all.size(); ++i) {
                           if (all[i].waves.wait_for(std::chrono::seconds(0)) != std::future_status::ready) continue;
                           Rendering ready = std::move(all[i]);
                           all.erase(all.begin() + static_cast<std::ptrdiff_t>(i--));
                           const Ptr<SoundClip> clip = Make(ready.name, ready.waves.get());
                           KnownMusic()[ready.name] = clip;
                           ready.done(clip);
                       }
                   }),
         true);
    const std::string key = Lower(name);
    All();  // read on the main thread
    Renderings().push_back({key, std::async(std::launch::async, RenderMusic, key), std::move(done)});
}

// ---------------------------------------------------------------------------------------------------------------------

SoundSource::~SoundSource() {
    if (m_Source && g_Context) alDeleteSources(1, &m_Source);
}

double SoundSource::Elapsed() const {
    return m_State == Playing ? m_Offset + (Clock::Real() - m_Started) * static_cast<double>(m_Pitch) : m_Offset;
}

void SoundSource::Play() {
    if (!clip) return;
    if (g_Context && !m_Source) alGenSources(1, &m_Source);
    if (m_State != Paused) m_Offset = 0;
    m_Started = Clock::Real();
    if (m_Source && g_Context) {
        if (m_State != Paused) {
            alSourceStop(m_Source);
            alSourcei(m_Source, AL_BUFFER, static_cast<ALint>(clip->m_Buffer));
        }
        alSourcef(m_Source, AL_GAIN, m_Volume);
        alSourcef(m_Source, AL_PITCH, m_Pitch);
        alSourcei(m_Source, AL_LOOPING, m_Loops);
        alSourcePlay(m_Source);
    }
    m_State = Playing;
}

void SoundSource::Pause() {
    if (!IsPlaying()) return;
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
    return m_State == Playing && clip && (m_Loops || Elapsed() < static_cast<double>(clip->m_Length));
}

float SoundSource::Position() const {
    if (!clip || clip->m_Length <= 0) return 0;
    const double length = static_cast<double>(clip->m_Length);
    return static_cast<float>(m_Loops ? std::fmod(Elapsed(), length) : std::min(Elapsed(), length));
}

void SoundSource::SetPosition(float seconds) {
    m_Offset = static_cast<double>(seconds);
    m_Started = Clock::Real();
    if (m_Source && g_Context) alSourcef(m_Source, AL_SEC_OFFSET, seconds);
}
void SoundSource::SetVolume(float volume) {
    m_Volume = std::clamp(volume, 0.f, 1.f);
    if (m_Source && g_Context) alSourcef(m_Source, AL_GAIN, m_Volume);
}
void SoundSource::SetPitch(float pitch) {
    m_Offset = Elapsed();
    m_Started = Clock::Real();
    m_Pitch = std::clamp(pitch, 0.5f, 2.f);
    if (m_Source && g_Context) alSourcef(m_Source, AL_PITCH, m_Pitch);
}
void SoundSource::SetLoops(bool loops) {
    m_Loops = loops;
    if (m_Source && g_Context) alSourcei(m_Source, AL_LOOPING, loops);
}

}  // namespace zel
