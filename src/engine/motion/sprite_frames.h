#pragma once

#include "engine/widget/sprite.h"

namespace zel {

// Steps a sprite through those of its atlas whose names are the prefix and a number, in that order.
class SpriteAnimation : public Component {
    COMPONENT(SpriteAnimation, Component)
    std::string prefix;
    int framesPerSecond = 30;
    bool loop = true, snap = true;  // snap: each frame in its own size
    bool isPlaying = true;

    void Play() { isPlaying = true; }

  protected:
    void OnStart() override { gather(); }
    void OnFrame() override;
    void OnLateFrame() override { gather(); }
    // After the last frame; false ends it.
    virtual bool wrap() { return loop; }
    bool step();  // true when the last frame was reached

    std::vector<std::string> m_Frames;
    int m_Index = 0;
    float m_Time = 0;

  private:
    void gather();
    void show();
    std::string m_Prefix;                             // that m_Frames was made for,
    const std::vector<SpriteData>* m_From = nullptr;  // and from what
};

}  // namespace zel
