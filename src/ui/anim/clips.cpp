#include "ui/anim/clips.h"

#include "app/services/sound.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(AnimationBase, (m_Player, Optional), m_LinkSe, m_Delay)

Ref<ClipPlayer> AnimationBase::player() {
    if (!m_Player) m_Player = Host().GetOrAdd<ClipPlayer>();
    return m_Player;
}

Ref<AnimationBase> AnimationBase::Play(const std::string& label) {
    m_IsAnimEnd = false;
    m_Label = label;
    Host().SetActive(true);
    CancelLater(&AnimationBase::begin);
    m_Delay > 0 ? Later(m_Delay, &AnimationBase::begin) : begin();
    return this;
}

void AnimationBase::begin() {
    player()->onEnd = Bound(this, [this] { end(); });
    if (!player()->Play(m_Label)) return end();
    if (m_LinkSe != SE_NAME::MAX_NUM) Sys::Sound()->PlaySE(m_LinkSe);
}

void AnimationBase::end() {
    m_IsAnimEnd = true;
    if (const auto callback = std::exchange(EndCallback, nullptr)) callback();
}

void AnimationBase::Stop() {
    CancelLater(&AnimationBase::begin);
    player()->Stop();
    Host().SetActive(false);
    end();
}

}  // namespace zel
