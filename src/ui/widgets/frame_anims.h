// Sprites that move in runs with pauses between them: blinking eyes, sparkles.
#pragma once

#include "engine/motion/particles.h"
#include "engine/motion/sprite_frames.h"

namespace zel {

class UISpriteAnimationRandomDelay : public SpriteAnimation {
    COMPONENT(UISpriteAnimationRandomDelay, SpriteAnimation)
    float mDelayMin = 1, mDelayMax = 1;
    bool mDelayHidden = true;  // unseen in between

    void SetDelay(float min, float max);
    void SetWait(float time) { mWait = time; }

  protected:
    void OnFrame() override;
    bool wrap() override;

  private:
    float mWait = 0;
};

class UISpriteAnimationDelay : public UISpriteAnimationRandomDelay {
    COMPONENT(UISpriteAnimationDelay, UISpriteAnimationRandomDelay)
    float mDelay = 1;

  protected:
    void OnCreate() override { SetDelay(mDelay, mDelay); }
};

// A picture of many cells, shown one after another while the effect on its object plays; or one that scrolls upwards.
class MeshAnime : public Component {
    COMPONENT(MeshAnime, Component)
    int uvX = 1, uvY = 1;
    float animeSpeed = 30;  // cells a second
    bool onceFlg = false;   // stays at the last one
    bool offsetAnimeYFlg = false;
    float offsetSpd = 1, delay = 0;

  protected:
    void OnFrame() override;

  private:
    float m_Time = 0;
};

}  // namespace zel
