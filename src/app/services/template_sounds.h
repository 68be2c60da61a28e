// Sounds that templates bring along. What code plays goes through SysSound.
#pragma once

#include "app/services/sound_player.h"

namespace zel {

enum class BGM_NAME : int;
enum class SE_NAME : int;

// An effect that is heard when its object appears, and no longer than that is seen. The object goes when the sound has
// ended.
class SEProperty : public SoundBase {
    COMPONENT(SEProperty, SoundBase)
    std::string clip;

  protected:
    void OnCreate() override;
    void OnDisable() override { Source().Stop(); }
};

// What a button sounds like where its handler is silent.
class ClickSound : public Component {
    COMPONENT(ClickSound, Component)
    std::optional<SE_NAME> name;  // unset: as all others
};

// One of the game's tunes, heard as long as its object is seen. The scene's own keeps its channel.
class FilmMusic : public Component {
    COMPONENT(FilmMusic, Component)
    BGM_NAME tune{};

  protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace zel
