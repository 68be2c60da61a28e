#include "app/services/template_sounds.h"

#include "app/frame/settings.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BGMPlayer, clip)
FIELDS(SEProperty, clip)

void BGMPlayer::OnCreate() {
    IsAutoKill = false;
    Source().clip = SoundClip::FindMusic(clip);
}

void SEProperty::OnCreate() {
    const SettingSource* settings = SettingSource::Get();
    Source().clip = SoundClip::Find(clip);
    Source().SetVolume(settings && !settings->IsEnableSettingSE() ? 0 : Sys::Sound()->MasterVolumeSE());
    Play();
}

}  // namespace zel
