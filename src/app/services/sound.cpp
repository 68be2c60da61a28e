/*
 * Plays music, effects and voices from clips that are found by name. Names are registered first;
 * Kind::Load or PlayBGM fetches the clip behind one and keeps it, and the play methods hand it to
 * a SoundBase. Music runs on three lasting players, while play makes a new object for each effect
 * or voice and lists it until it is destroyed. OnFrame runs down the locks that thin out attack
 * sounds, and HushedMusic relies on the tune that the main channel remembers.
 */
#include "app/services/sound.h"

#include "app/frame/scene.h"
#include "app/frame/settings.h"
#include "app/services/sound_player.h"
#include "app/services/template_sounds.h"
#include "data/defs/enums/sound.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/params/battle.h"
#include "engine/base/newer_assets.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/button_click.h"

namespace zel {

FIELDS(SysSound)

// What a button sounds like where its handler is silent. Those of a battle may sound a moment later, unless they are on
// a window above it.
static std::optional<SE_NAME> SoundOf(const SceneObject& button) {
    // A sound set on the button itself wins, in battle too.
    const Ref<ClickSound> own = button.Get<ClickSound>();
    if (own && own->name) return own->name;
    const Ref<SceneObject> common = World::FindTagged("CmnUIRoot");
    const SceneObject* above = &button;
    while (above && above != common.Get()) above = above->Parent().Get();
    // The walk ends at null when the button isn't below the common UI root, or when there is no
    // such root.
    if (!above && Sys::Scene() && Sys::Scene()->IsInBattle()) return {};
    return SE_NAME::LAB_002_SELECT_SMALL;
}

// Builds the three roots and the music channels, takes over the volumes and hooks into button
// clicks. A root that is already there is emptied and used again, so a second start doesn't leave
// two sets of players.
void SysSound::Initialize() {
    const auto root = [](const char* name) {
        Ref<SceneObject> object = World::Find(name);
        if (object) {
            for (const Ref<SceneObject>& child : object->Children()) child->DestroyNow();
        } else {
            object = SceneObject::New(name);
            object->Keep();
        }
        return object;
    };
    m_BGM.root = root("BGMRoot");
    m_SE.root = root("SERoot");
    m_Voice.root = root("VoiceRoot");
    m_BGM.music = true;
    for (std::size_t i = 0; i < m_BGMPlayers.size(); ++i) {
        m_BGMPlayers[i] = SceneObject::New(fmt::format("BGMPlayer_{}", i + 1), m_BGM.root)->Add<SoundBase>();
        // A channel's player is given one tune after another, so it has to outlast each of them.
        m_BGMPlayers[i]->IsAutoKill = false;
    }
    // At the first start the settings come later, and are handed over then.
    if (const SettingSource* settings = SettingSource::Get()) {
        SetMasterVolumeBGM(settings->BgmVolume());
        SetMasterVolumeSE(settings->SeVolume());
        SetMasterVolumeVoice(settings->VoiceVolume());
    }
    AroundButtonClick = [](const SceneObject& button, const std::function<void()>& click) {
        // Chosen before the click, because the handler may change the scene or remove the button.
        const std::optional<SE_NAME> sound = SoundOf(button);
        const auto playing = [] { return Sys::Sound() ? Sys::Sound()->m_SE.playing.size() : 0; };
        const std::size_t before = playing();
        click();
        // A handler that has started an effect of its own makes the list longer, and the button
        // adds nothing: 2 before and 3 after means silence here. The service is asked for again
        // because the handler may have ended it.
        if (sound && Sys::Sound() && playing() <= before) Sys::Sound()->PlaySE(*sound);
    };
}

// The empty result for an unknown name is what Load takes as nothing to find.
std::string SysSound::Kind::FileOf(const std::string& name) const {
    const auto it = names.find(name);
    return it == names.end() ? "" : it->second.file_name;
}

// Tells whether a clip is there to be played. A clip that was put in directly counts even if its
// name isn't registered, and a failed search isn't remembered, so the next call tries again.
bool SysSound::Kind::Load(const std::string& name) {
    if (clips.contains(name)) return true;
    const std::string file = FileOf(name);
    const Ptr<SoundClip> clip = file.empty() ? nullptr : music ? SoundClip::FindMusic(file) : SoundClip::Find(file);
    if (clip) clips.emplace(name, clip);
    return clip != nullptr;
}

void SysSound::Kind::Unload() {
    std::erase_if(clips, [this](const auto& clip) {
        const auto it = names.find(clip.first);
        // Clips whose names aren't registered stay too. The names themselves are kept, so a
        // dropped sound can be loaded again.
        return it != names.end() && !it->second.IsAnyLoad();
    });
}

void SysSound::SetBGMName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                          SOUND_LOAD load_type) {
    m_BGM.names.try_emplace(str_name, SoundLoadParam{file_name, group_name, load_type});
}
void SysSound::SetSEName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                         SOUND_LOAD load_type) {
    m_SE.names.try_emplace(str_name, SoundLoadParam{file_name, group_name, load_type});
}
void SysSound::SetVoiceName(const std::string& str_name, const std::string& file_name, const std::string& group_name,
                            SOUND_LOAD load_type) {
    m_Voice.names.try_emplace(str_name, SoundLoadParam{file_name, group_name, load_type});
}

void SysSound::UnloadResources() {
    for (Kind* kind : {&m_BGM, &m_SE, &m_Voice}) kind->Unload();
}

// ---------------------------------------------------------------------------------------------------------------------

// One that was stopped still sounds while it fades out, and two frames longer.
static bool GoesOn(const SoundBase& player, const Ptr<SoundClip>& clip) {
    using enum SoundBase::STATE;
    const SoundBase::STATE state = player.State();
    // A player on its way to a stop doesn't count, although its source may still be heard: asking
    // for that tune again starts it anew.
    return state != STOP_FADEOUT && state != STOP_READY && state != STOP_KILL && player.IsSameClipPlaying(clip);
}

void SysSound::PlayBGM(BGM_NAME no, bool isLoop, bool isSameClipSkip, BGM_CHANNEL channel) {
    PlayBGM(BGMNameDef::Tbl[no], isLoop, isSameClipSkip, channel);
    // Remembered even while the tune is still loading. A tune played by its text name leaves
    // m_CurrentBGM as it was.
    if (channel == MAIN_CHANNEL) m_CurrentBGM = no;
}

// Starts a tune whose clip is loaded at once, and otherwise fetches the clip and calls itself
// again. The player's music switch isn't asked here; callers have IsMusicOn for that.
void SysSound::PlayBGM(const std::string& name, bool isLoop, bool isSameClipSkip, BGM_CHANNEL channel) {
    const Ref<SoundBase> player = Player(channel);
    if (!player) return;  // the game is being closed, and a window that ends with it puts the old tune back
    if (const auto it = m_BGM.clips.find(name); it != m_BGM.clips.end()) {
        if (isSameClipSkip && GoesOn(*player, it->second)) {
            // Another tune that is still on its way isn't wanted any more.
            if (player->State() == SoundBase::STATE::PREPARE) player->ResumeForce(m_MasterVolumeBGM);
            return;
        }
        player->Source().clip = it->second;
        player->Source().SetVolume(m_MasterVolumeBGM);
        player->Play(isLoop);
        return;
    }
    // An unknown name leaves the channel as it is.
    if (!m_BGM.names.contains(name)) return;
    // Another call on the channel meanwhile takes the token away, and this tune is only kept for later.
    const auto token = std::make_shared<int>();
    player->Prepare(token);
    // The lambda holds copies of the name and the flags, since the caller's are gone by the time
    // the clip comes. The second call finds the clip in the map and so doesn't load again.
    SoundClip::FindMusicLater(m_BGM.FileOf(name), Bound(this, [=, this](const Ptr<SoundClip>& clip) {
                                  if (!clip) return;
                                  m_BGM.clips.try_emplace(name, clip);
                                  if (player && player->IsPrepare(token))
                                      PlayBGM(name, isLoop, isSameClipSkip, channel);
                              }));
}

void SysSound::PlayBGMFadeIn(BGM_NAME no, float fade_time, bool isLoop, bool isSameClipSkip, BGM_CHANNEL channel) {
    PlayBGMFadeIn(BGMNameDef::Tbl[no], fade_time, isLoop, isSameClipSkip, channel);
    if (channel == MAIN_CHANNEL) m_CurrentBGM = no;
}

// Unlike PlayBGM it doesn't load: a name without a clip leaves the channel untouched.
void SysSound::PlayBGMFadeIn(const std::string& name, float fade_time, bool isLoop, bool isSameClipSkip,
                             BGM_CHANNEL channel) {
    const auto it = m_BGM.clips.find(name);
    const Ref<SoundBase> player = Player(channel);
    if (it == m_BGM.clips.end() || (isSameClipSkip && GoesOn(*player, it->second))) return;
    player->Source().clip = it->second;
    player->PlayFadeIn(fade_time, isLoop, m_MasterVolumeBGM);
}

void SysSound::StopBGM(BGM_CHANNEL channel) {
    Player(channel)->Stop();
    // MAX_NUM stands for no tune, which also tells a later HushedMusic that there is nothing to
    // bring back.
    if (channel == MAIN_CHANNEL) m_CurrentBGM = BGM_NAME::MAX_NUM;
}
void SysSound::StopBGMFadeOut(float fade_time, BGM_CHANNEL channel) {
    Player(channel)->StopFadeOut(fade_time);
    if (channel == MAIN_CHANNEL) m_CurrentBGM = BGM_NAME::MAX_NUM;
}

// Stopping the tune sets the current one to MAX_NUM. Of two that overlap, the second therefore
// finds none, and only the first brings the tune back.
HushedMusic::HushedMusic(float seconds)
    : m_Tune(Sys::Sound() && Sys::Sound()->IsPlayingBGM() ? Sys::Sound()->CurrentBGM() : BGM_NAME::MAX_NUM) {
    if (m_Tune != BGM_NAME::MAX_NUM) Sys::Sound()->StopBGMFadeOut(seconds);
}
HushedMusic::~HushedMusic() {
    // The tune comes back looped. If it is still fading out, GoesOn says no and it starts from
    // PlayBGM as usual. The service is asked for again because it may be gone by now.
    if (m_Tune != BGM_NAME::MAX_NUM && Sys::Sound() && SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(m_Tune, true);
}

void SysSound::SetMasterVolumeBGM(float volume) {
    volume = std::max(volume, kLowest);
    // Each channel keeps its own balance.
    for (const Ref<SoundBase>& player : m_BGMPlayers)
        if (player && player->Source().IsPlaying())
            player->Source().SetVolume(player->Source().Volume() / m_MasterVolumeBGM * volume);
    m_MasterVolumeBGM = volume;
}

// ---------------------------------------------------------------------------------------------------------------------

bool SysSound::IsMusicOn() {
    const SettingSource* settings = SettingSource::Get();
    return !settings || settings->IsEnableSettingBGM();
}
bool SysSound::IsVoiceOn() {
    const SettingSource* settings = SettingSource::Get();
    return !settings || settings->IsEnableSettingVOICE();
}

// Makes an object of its own for each sound, so the same clip can sound several times at once. The
// result is empty if no clip is found.
Ref<SoundBase> SysSound::play(Kind& kind, const std::string& name, float volume, bool isApplyPause, bool isLoop,
                              bool isAutoKill) {
    if (!kind.Load(name)) return {};
    const Ref<SoundBase> sound = SceneObject::New(name, kind.root)->Add<SoundBase>();
    sound->Source().clip = kind.clips[name];
    sound->Source().SetVolume(volume);
    sound->IsAutoKill = isAutoKill;
    sound->IsApplyPause = isApplyPause;
    sound->DestroyCallback = Bound(this, [&kind, sound] { std::erase(kind.playing, sound); });
    // Listed before it starts, so that the destroy callback finds it however soon the sound ends.
    kind.playing.push_back(sound);
    sound->Play(isLoop);
    return sound;
}

Ref<SoundBase> SysSound::PlayClipSE(const std::string& name, bool isApplyPause, bool isLoop, bool isAutoKill) {
    const SettingSource* settings = SettingSource::Get();
    const bool heard = !settings || settings->IsEnableSettingSE();
    const Ref<SoundBase> sound = play(m_SE, name, m_MasterVolumeSE, isApplyPause, isLoop, isAutoKill);
    // With effects switched off the sound still runs, only mute. Callers get their object as
    // usual, and a button click still sees that its handler has played something.
    if (sound && !heard) sound->Source().SetVolume(0);
    return sound;
}
Ref<SoundBase> SysSound::PlayClipSE(SE_NAME no, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return PlayClipSE(SENameDef::Tbl[no], isApplyPause, isLoop, isAutoKill);
}
std::shared_ptr<ISound> SysSound::PlaySE(const std::string& name, bool isApplyPause, bool isLoop, bool isAutoKill) {
    // The wrapper is made even if no clip was found, so this result isn't null; only PlayAttackSE
    // returns null.
    return std::make_shared<Sound>(PlayClipSE(name, isApplyPause, isLoop, isAutoKill));
}
std::shared_ptr<ISound> SysSound::PlaySE(SE_NAME no, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return PlaySE(SENameDef::Tbl[no], isApplyPause, isLoop, isAutoKill);
}

// The first call enters the sound with its lock time and lets it through; calls while time is left
// are refused and don't lengthen it. Without battle parameters the time is 0 and nothing is
// refused.
bool SysSound::lockAttackSE(SE_NAME no) {
    const float time = Params::Battle() ? Params::Battle()->AttackSEDuplicateLockTime : 0;
    const auto [it, fresh] = m_DuplicateAttackSELock.try_emplace(no, time);
    return !fresh && it->second > 0;
}
std::shared_ptr<ISound> SysSound::PlayAttackSE(SE_NAME no, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return lockAttackSE(no) ? nullptr : PlaySE(no, isApplyPause, isLoop, isAutoKill);
}
Ref<SoundBase> SysSound::PlayClipAttackSE(SE_NAME no, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return lockAttackSE(no) ? Ref<SoundBase>() : PlayClipSE(no, isApplyPause, isLoop, isAutoKill);
}

// The player's voice switch isn't looked at here; callers ask IsVoiceOn.
Ref<SoundBase> SysSound::PlayVoice(const std::string& name, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return play(m_Voice, name, m_MasterVolumeVoice, isApplyPause, isLoop, isAutoKill);
}
Ref<SoundBase> SysSound::PlayVoice(VOICE_NAME no, bool isApplyPause, bool isLoop, bool isAutoKill) {
    return PlayVoice(VoiceNameDef::Tbl[no], isApplyPause, isLoop, isAutoKill);
}

// Walks over a copy, because a sound that is destroyed on the way takes itself out of the list.
void SysSound::SetPauseSE(bool flag) {
    for (const Ref<SoundBase>& sound : std::vector(m_SE.playing))
        if (sound && sound->IsApplyPause) flag ? sound->Pause() : sound->Resume();
}

void SysSound::OnFrame() {
    // Newer sounds have come. What plays goes on.
    static int version = NewerAssetsVersion();
    if (std::exchange(version, NewerAssetsVersion()) != version)
        for (Kind* kind : {&m_BGM, &m_SE, &m_Voice}) kind->clips.clear();
    std::erase_if(m_DuplicateAttackSELock, [](const auto& lock) { return lock.second <= 0; });
    // With a lock of 0.1 and steps of 0.03, the time left goes 0.07, 0.04, 0.01, -0.02, and the
    // sound is free after the fourth frame.
    for (auto& [no, time] : m_DuplicateAttackSELock) time -= Clock::Nominal();
}

bool SysSound::IsLoadedVoice(VOICE_NAME no) const { return m_Voice.clips.contains(VoiceNameDef::Tbl[no]); }
// A paused main tune remains the current one, unlike a stopped one.
void SysSound::PauseBGM(BGM_CHANNEL channel) { Player(channel)->Pause(); }
void SysSound::PauseBGMFadeOut(float fade_time, BGM_CHANNEL channel) { Player(channel)->PauseFadeOut(fade_time); }
void SysSound::ResumeBGM(BGM_CHANNEL channel) { Player(channel)->Resume(); }
void SysSound::ResumeBGMFadeIn(float fade_time, BGM_CHANNEL channel) {
    Player(channel)->ResumeFadeIn(fade_time, m_MasterVolumeBGM);
}
void SysSound::SetBGMVolume(BGM_CHANNEL channel, float volume) {
    // The volume is a share of the master: 0.6 under 0.5 gives 0.3. It lasts until the channel
    // starts its next tune, which begins at the plain master volume.
    Player(channel)->Source().SetVolume(m_MasterVolumeBGM * volume);
}
bool SysSound::IsPlayingBGM(BGM_CHANNEL channel) { return Player(channel)->Source().IsPlaying(); }
void SysSound::StopSE(Ref<SoundBase> se) {
    if (se) se->Stop();
}
void SysSound::StopVoice(Ref<SoundBase> voice) { StopSE(voice); }

// Set here because the header only declares BGM_NAME, without its values.
SysSound::SysSound() : m_CurrentBGM(BGM_NAME::MAX_NUM) {}

}  // namespace zel
