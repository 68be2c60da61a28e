/*
 * Declares the sound service and a guard that hushes the music for a while. Sounds are addressed
 * by name or by enum value, and the enum forms look up the name and go the same way. Each of the
 * three kinds keeps its registered names apart from its loaded clips, so clips can be dropped and
 * fetched again. Music belongs to a channel and is steered through it; effects and voices are
 * steered through the object or handle that their play method returns.
 */
#pragma once

#include <array>
#include "data/defs/enums/sound.h"
#include "engine/media/sound.h"
#include "engine/object/service.h"

namespace zel {

// Declared with their type but without values, so that this header doesn't pull in the long name
// lists. Code that uses a value includes the list itself.
enum class BGM_NAME : int;
enum class SE_NAME : int;
enum class VOICE_NAME : int;

class ISound;
class Player;
class Sound;
class SoundBase;

// Where a sound comes from: a line of the downloaded sound list.
struct SoundLoadParam {
    std::string file_name, group_name;
    SOUND_LOAD load_type = SOUND_LOAD::DEFAULT;
    // Stays loaded for the whole run; others go with their scene.
    bool IsAnyLoad() const { return load_type == SOUND_LOAD::DEFAULT || load_type == SOUND_LOAD::ANY; }
};

// The last three are other names for the first three channels. MAX_NUM is 3, the size of
// m_BGMPlayers, and is no channel.
ENUM(BGM_CHANNEL, CHANNEL_1, CHANNEL_2, CHANNEL_3, MAX_NUM, MAIN_CHANNEL = 0, SUB_CHANNEL = 1, EXT_CHANNEL = 2)

// Music on three channels; effects and voices, each an object of its own for as long as it sounds.
class SysSound : public Singleton<SysSound>, public Pausable {
    COMPONENT(SysSound, Singleton<SysSound>)
    SysSound();
    static constexpr BGM_CHANNEL MAIN_CHANNEL = BGM_CHANNEL::MAIN_CHANNEL;

    // The registry. A name that is there keeps its first entry.
    void SetBGMName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                    SOUND_LOAD load_type);
    void SetSEName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                   SOUND_LOAD load_type);
    void SetVoiceName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                      SOUND_LOAD load_type);
    // Puts in a clip that is already at hand, with no need for a registered name. A clip that is
    // there stays; only OverrideVoiceResource replaces one.
    void SetBGMResource(const std::string& str_name, Ptr<SoundClip> clip) { m_BGM.clips.try_emplace(str_name, clip); }
    void SetSEResource(const std::string& str_name, Ptr<SoundClip> clip) { m_SE.clips.try_emplace(str_name, clip); }
    void OverrideVoiceResource(const std::string& str_name, Ptr<SoundClip> clip) { m_Voice.clips[str_name] = clip; }
    bool HasVoiceName(const std::string& str) const { return m_Voice.names.contains(str); }
    // True once the clip is there, whereas HasVoiceName only tells that the name is registered.
    bool IsLoadedVoice(VOICE_NAME no) const;

    void UnloadResources();

    // With isSameClipSkip a tune that is already running goes on undisturbed; without it, the tune
    // starts again.
    void PlayBGM(BGM_NAME no, bool isLoop = false, bool isSameClipSkip = true, BGM_CHANNEL channel = MAIN_CHANNEL);
    void PlayBGM(const std::string& name, bool isLoop = false, bool isSameClipSkip = true,
                 BGM_CHANNEL channel = MAIN_CHANNEL);
    // Needs a clip that is already loaded.
    void PlayBGMFadeIn(BGM_NAME no, float fade_time, bool isLoop = false, bool isSameClipSkip = true,
                       BGM_CHANNEL channel = MAIN_CHANNEL);
    void PlayBGMFadeIn(const std::string& name, float fade_time, bool isLoop = false, bool isSameClipSkip = true,
                       BGM_CHANNEL channel = MAIN_CHANNEL);
    void PauseBGM(BGM_CHANNEL channel = MAIN_CHANNEL);
    void PauseBGMFadeOut(float fade_time, BGM_CHANNEL channel = MAIN_CHANNEL);
    void ResumeBGM(BGM_CHANNEL channel = MAIN_CHANNEL);
    void ResumeBGMFadeIn(float fade_time, BGM_CHANNEL channel = MAIN_CHANNEL);
    void StopBGM(BGM_CHANNEL channel = MAIN_CHANNEL);
    void StopBGMFadeOut(float fade_time, BGM_CHANNEL channel = MAIN_CHANNEL);
    void SetBGMVolume(BGM_CHANNEL channel, float volume);
    bool IsPlayingBGM(BGM_CHANNEL channel = MAIN_CHANNEL);

    // Gives a handle around the sound; PlayClipSE gives the sound object itself, which is empty if
    // there is no clip.
    std::shared_ptr<ISound> PlaySE(SE_NAME no, bool isApplyPause = false, bool isLoop = false, bool isAutoKill = true);
    std::shared_ptr<ISound> PlaySE(const std::string& name, bool isApplyPause = false, bool isLoop = false,
                                   bool isAutoKill = true);
    // Null while the same sound has just begun: a hail of hits is one sound.
    std::shared_ptr<ISound> PlayAttackSE(SE_NAME no, bool isApplyPause = false, bool isLoop = false,
                                         bool isAutoKill = true);
    Ref<SoundBase> PlayClipSE(SE_NAME no, bool isApplyPause = false, bool isLoop = false, bool isAutoKill = true);
    Ref<SoundBase> PlayClipSE(const std::string& name, bool isApplyPause = false, bool isLoop = false,
                              bool isAutoKill = true);
    Ref<SoundBase> PlayClipAttackSE(SE_NAME no, bool isApplyPause = false, bool isLoop = false, bool isAutoKill = true);
    void StopSE(Ref<SoundBase> se);
    Ref<SoundBase> PlayVoice(VOICE_NAME no, bool isApplyPause = false, bool isLoop = false, bool isAutoKill = true);
    Ref<SoundBase> PlayVoice(const std::string& name, bool isApplyPause = false, bool isLoop = false,
                             bool isAutoKill = true);
    void StopVoice(Ref<SoundBase> voice);
    void SetPauseSE(bool flag);
    // Pauses only effects that were started with isApplyPause; music and voices go on.
    void SetPause(bool flag) override { SetPauseSE(flag); }

    void SetMasterVolumeBGM(float volume);
    // Holds for effects that start from now on. Those already sounding keep their volume, unlike
    // music.
    void SetMasterVolumeSE(float volume) { m_MasterVolumeSE = std::max(volume, kLowest); }
    void SetMasterVolumeVoice(float volume) { m_MasterVolumeVoice = std::max(volume, kLowest); }
    float MasterVolumeBGM() const { return m_MasterVolumeBGM; }
    float MasterVolumeSE() const { return m_MasterVolumeSE; }
    static bool IsMusicOn();  // in the player's settings
    static bool IsVoiceOn();
    BGM_NAME CurrentBGM() const { return m_CurrentBGM; }  // MAX_NUM: none

  protected:
    void Initialize() override;
    void OnFrame() override;

  private:
    // Above zero because SetMasterVolumeBGM divides by the volume set before.
    static constexpr float kLowest = 0.001f;

    // One kind of sound: what is registered, what is loaded, what sounds.
    struct Kind {
        std::unordered_map<std::string, SoundLoadParam> names;
        // May hold names that the registry doesn't know, from the Set…Resource methods.
        std::unordered_map<std::string, Ptr<SoundClip>> clips;
        // Filled by play, so it stays empty for music, whose players are in m_BGMPlayers.
        std::vector<Ref<SoundBase>> playing;
        Ref<SceneObject> root;
        // Chooses between FindMusic and Find when a clip is loaded.
        bool music = false;

        std::string FileOf(const std::string& name) const;
        bool Load(const std::string& name);
        void Unload();
    };
    // The channel is used as an index without a check, so it must be one of the three. The result
    // can be empty while the game is being closed.
    Ref<SoundBase> Player(BGM_CHANNEL channel) const { return m_BGMPlayers[static_cast<std::size_t>(channel)]; }
    Ref<SoundBase> play(Kind& kind, const std::string& name, float volume, bool isApplyPause, bool isLoop,
                        bool isAutoKill);
    // True if the sound has to be left out. Asking also sets the lock, so it should be called once
    // for each sound that is wanted.
    bool lockAttackSE(SE_NAME no);

    Kind m_BGM, m_SE, m_Voice;
    std::array<Ref<SoundBase>, 3> m_BGMPlayers;
    // The main channel's tune, as far as it was started by its enum value; the other channels
    // aren't remembered.
    BGM_NAME m_CurrentBGM;
    float m_MasterVolumeBGM = 0.5f, m_MasterVolumeSE = 0.5f, m_MasterVolumeVoice = 0.5f;
    // The time left for each attack sound during which it can't start again; OnFrame counts it
    // down.
    std::unordered_map<SE_NAME, float> m_DuplicateAttackSELock;
};

SERVICE(Sound)

// The game's tune fades away within that time, and plays again once this is gone.
class HushedMusic {
  public:
    explicit HushedMusic(float seconds);
    // A copy would bring the tune back a second time, and perhaps too early.
    HushedMusic(const HushedMusic&) = delete;
    ~HushedMusic();

  private:
    BGM_NAME m_Tune;  // MAX_NUM: there was none, or somebody else has hushed it
};

}  // namespace zel
