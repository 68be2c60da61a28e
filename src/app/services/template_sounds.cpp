/*
 * Ties sounds to the life of the objects that carry them: an effect starts when its object is
 * created, and a tune plays on the sub channel between enabling and disabling.
 */
#include "app/services/template_sounds.h"

#include "app/frame/settings.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SEProperty, clip)
FIELDS(FilmMusic, tune)
FIELDS(ClickSound, name)

void SEProperty::OnCreate() {
    const SettingSource* settings = SettingSource::Get();
    Source().clip = SoundClip::Find(clip);
    // With effects switched off the sound still plays, at volume 0, so that it ends and takes its
    // object along as usual.
    Source().SetVolume(settings && !settings->IsEnableSettingSE() ? 0 : Sys::Sound()->MasterVolumeSE());
    Play();
}

void FilmMusic::OnEnable() {
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(tune, true, true, BGM_CHANNEL::SUB_CHANNEL);
}
void FilmMusic::OnDisable() {
    if (Sys::Sound()) Sys::Sound()->StopBGM(BGM_CHANNEL::SUB_CHANNEL);
}

}  // namespace zel
