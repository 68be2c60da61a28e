/*
 * Shows the sprites of an atlas that share a prefix one after another at a fixed pace. gather
 * lists their names at the start and looks late in each frame whether prefix or atlas has changed.
 * step turns the time gone by into frames and asks wrap at the end whether to go on, which a
 * derived class may answer differently.
 */
#include "engine/motion/sprite_frames.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SpriteAnimation, prefix, framesPerSecond, loop, snap, isPlaying)

// The prefix and the atlas may change at any time; atlases also arrive late.
void SpriteAnimation::gather() {
    const Ref<Sprite> sprite = Get<Sprite>();
    const auto* from = sprite && sprite->atlas ? &sprite->atlas->Sprites() : nullptr;
    if (from == m_From && prefix == m_Prefix) return;
    m_From = from;
    m_Prefix = prefix;
    m_Frames.clear();
    if (!from) return;
    // Also true for no text at all, so a sprite named just like the prefix belongs to the list, as
    // its first.
    const auto isNumber = [](std::string_view text) {
        return std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
    };
    for (const SpriteData& data : *from)
        if (data.name.starts_with(prefix) && isNumber(std::string_view(data.name).substr(prefix.size())))
            m_Frames.push_back(data.name);
    // Shorter names first puts eye_9 before eye_10.
    std::ranges::sort(m_Frames, {},
                      [](const std::string& name) { return std::pair(name.size(), std::string_view(name)); });
}

void SpriteAnimation::show() {
    const Ref<Sprite> sprite = Get<Sprite>();
    sprite->Set(m_Frames[static_cast<std::size_t>(m_Index)]);
    if (snap) sprite->MakePixelPerfect();
}

bool SpriteAnimation::step() {
    // After a long halt at most one second is caught up.
    m_Time += std::min(Clock::Delta(), 1.f);
    const float frame = 1 / static_cast<float>(framesPerSecond);
    while (m_Time > frame) {
        m_Time -= frame;
        const bool ended = ++m_Index >= static_cast<int>(m_Frames.size());
        if (ended) {
            m_Index = 0;
            // When wrap ends it, show is left out and the last picture stays.
            isPlaying = wrap();
        }
        if (isPlaying) show();
        if (ended) return true;
    }
    return false;
}

void SpriteAnimation::OnFrame() {
    if (isPlaying && framesPerSecond > 0 && m_Frames.size() > 1) step();
}

}  // namespace zel
