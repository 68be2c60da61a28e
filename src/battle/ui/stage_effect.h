// The field as everybody sees it: the weather of the stage, a veil of light for each skill that lies over it all, and
// a small mark for whatever else changes the ground.
#pragma once

#include "app/services/effect.h"
#include "engine/widget/sprite.h"

namespace zel {

enum class BIG_BOSS_SP_STATE : int;

class SoundBase;

class BattleUIStageEffect : public Component {
    COMPONENT(BattleUIStageEffect, Component)
    void ApplyParam();   // brings it in line with the battle's record
    void Flare();        // heat and gas at their worst, until then
    void FollowMusic();  // rain is as loud as the player likes the music
    void Remove();       // the weather; the battle is over
    // The next power of the big boss that isn't seen yet; its name, or nothing.
    std::string WakePower();

  protected:
    void OnDestroy() override { Remove(); }

  private:
    void showWeather(int effect);
    void showMarks();

    Ref<Shade> m_Veil;  // what veils are made from
    std::vector<Ref<Shade>> m_Veils;
    Ref<Sprite> m_Mark;
    std::vector<Ref<Sprite>> m_Marks;
    List<BIG_BOSS_SP_STATE> m_Powers;  // that are seen
    Ref<SceneObject> m_Flowers;        // as long as somebody binds them
    Ref<EffectBase> m_Eff;
    int m_Shown = 0, m_HeatLevel = 0;
    Ref<SoundBase> m_LoopSe;
};

}  // namespace zel
