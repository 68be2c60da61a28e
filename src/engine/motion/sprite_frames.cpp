#include "engine/motion/sprite_frames.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"

namespace zel {

FIELDS(SpriteAnimation, prefix, framesPerSecond, loop, snap, isPlaying)

void SpriteAnimation::OnStart() {
    const Ref<Sprite> sprite = Get<Sprite>();
    if (!sprite || !sprite->atlas) return;
    m_Frames.clear();
    for (const SpriteData& data : sprite->atlas->Sprites())
        if (data.name.starts_with(prefix)) m_Frames.push_back(data.name);
    std::sort(m_Frames.begin(), m_Frames.end());
}
void SpriteAnimation::ResetToBeginning() {
    m_Index = 0;
    m_Time = 0;
    isPlaying = true;
}

bool SpriteAnimation::step() {
    m_Time += std::min(Clock::Delta(), 1.f);
    const float frame = 1 / static_cast<float>(framesPerSecond);
    while (m_Time > frame) {
        m_Time -= frame;
        const bool ended = ++m_Index >= static_cast<int>(m_Frames.size());
        if (ended) m_Index = 0;
        if (ended) isPlaying = wrap();
        if (!isPlaying) return true;
        const Ref<Sprite> sprite = Get<Sprite>();
        sprite->Set(m_Frames[static_cast<std::size_t>(m_Index)]);
        if (snap) sprite->MakePixelPerfect();
        if (ended) return true;
    }
    return false;
}
void SpriteAnimation::OnFrame() {
    if (isPlaying && framesPerSecond > 0 && m_Frames.size() > 1) step();
}

}  // namespace zel
