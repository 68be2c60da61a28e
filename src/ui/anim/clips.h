// The animations that screens start by a label.
#pragma once

#include "data/defs/names/se_name.h"
#include "engine/motion/clip.h"

namespace zel {

class AnimationBase : public Component {
    COMPONENT(AnimationBase, Component)
    Ref<ClipPlayer> m_Player;  // unset: the one on this object
    SE_NAME m_LinkSe = SE_NAME::MAX_NUM;
    float m_Delay = 0;
    std::function<void()> EndCallback;  // once

    Ref<AnimationBase> Play(const std::string& label = "");  // wakes its object
    void Skip() { player()->Skip(); }
    void Stop();  // and hides the object
    bool IsAnimEnd() const { return m_IsAnimEnd; }

  private:
    Ref<ClipPlayer> player();
    void begin();
    void end();
    std::string m_Label;
    bool m_IsAnimEnd = false;
};

}  // namespace zel
