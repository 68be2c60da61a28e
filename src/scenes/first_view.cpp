/*
 * Supplies the title's picture, button sounds and music from names listed in one JSON asset. The
 * three public functions share that list through Assets(), which reads it at the first call. The
 * sounds are put into the places of the sound service under their usual names, so callers play
 * them like others.
 */
#include "scenes/first_view.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sound_names.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

struct SO_FirstViewAssets {
    RECORD(SO_FirstViewAssets)
    std::string m_Main_Bg, m_MainThemeBGM, m_TouchStartSE, m_SelectSE, m_CloseSE;
};
FIELDS(SO_FirstViewAssets, m_Main_Bg, m_MainThemeBGM, m_TouchStartSE, m_SelectSE, m_CloseSE)

const SO_FirstViewAssets& Assets() {
    // Read once and kept until the game ends; later calls return the same record.
    static const SO_FirstViewAssets assets = [] {
        constexpr const char* kFile = "Param/FirstViewAssets.json";
        SO_FirstViewAssets read;
        // A missing asset counts as an empty record, and one that can't be read is logged. Neither
        // stops the start.
        const std::string text = ReadAsset(kFile).value_or("{}");
        JsonReader reader(text, Reading::Lenient, kFile);
        if (!reader.Record(SO_FirstViewAssets::StaticType(), &read)) LogError("{}", reader.Failure());
        return read;
    }();
    return assets;
}

}  // namespace

Ptr<Texture> FirstViewBackground() { return Texture::Find(Assets().m_Main_Bg); }

void LoadFirstViewSounds() {
    const auto effect = [](SE_NAME name, const std::string& clip) {
        Sys::Sound()->SetSEResource(SENameDef::Tbl[name], SoundClip::Find(clip));
    };
    effect(SE_NAME::TOUCHTOSTART, Assets().m_TouchStartSE);
    effect(SE_NAME::LAB_002_SELECT_SMALL, Assets().m_SelectSE);
    effect(SE_NAME::LAB_005_CLOSE, Assets().m_CloseSE);
}

void PlayTitleMusic() {
    // The music arrives later, so whether the player wants it is asked then and not at the call.
    // The clip is registered even with music off.
    SoundClip::FindMusicLater(Assets().m_MainThemeBGM, Bound(Sys::Sound().Get(), [](Ptr<SoundClip> clip) {
                                  const Ref<SysSound> sound = Sys::Sound();
                                  sound->SetBGMResource(BGMNameDef::Tbl[BGM_NAME::BGM_001], std::move(clip));
                                  if (!SysSound::IsMusicOn()) return;
                                  sound->StopBGM();
                                  sound->SetBGMVolume(SysSound::MAIN_CHANNEL, 1);
                                  sound->PlayBGM(BGM_NAME::BGM_001, true);
                              }));
}

}  // namespace zel
