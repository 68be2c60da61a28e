#pragma once

#include "engine/widget/sprite.h"

namespace zel {

// Steps a sprite through those of its atlas whose names begin alike.
class SpriteAnimation : public Component {
    COMPONENT(SpriteAnimation, Component)
    std::string prefix;
    int framesPerSecond = 30;
    bool loop = true, snap = true;  // snap: each frame in its own size
    bool isPlaying = true;

    int FrameIndex() const { return m_Index; }
    void ResetToBeginning();

  protected:
    void OnStart() override;
    void OnFrame() override;
    // After the last frame; false ends it.
    virtual bool wrap() { return loop; }
    bool step();  // true when the last frame was reached

    std::vector<std::string> m_Frames;
    int m_Index = 0;
    float m_Time = 0;
};

}  // namespace zel
