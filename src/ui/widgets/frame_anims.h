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

  protected:
    void OnFrame() override;
    bool wrap() override;

  private:
    float mWait = 0;
};

}  // namespace zel
