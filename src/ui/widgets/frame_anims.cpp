#include "ui/widgets/frame_anims.h"

#include "app/frame/timer.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(UISpriteAnimationRandomDelay, mDelayMin, mDelayMax, mDelayHidden)
FIELDS(UISpriteAnimationDelay, mDelay)
FIELDS(MeshAnime, uvX, uvY, animeSpeed, onceFlg, offsetAnimeYFlg, offsetSpd, delay)

void UISpriteAnimationRandomDelay::SetDelay(float min, float max) {
    mDelayMin = min;
    mDelayMax = max;
}
bool UISpriteAnimationRandomDelay::wrap() {
    mWait = Random::Looks().Range(mDelayMin, mDelayMax);
    return loop;
}
void UISpriteAnimationRandomDelay::OnFrame() {
    if (!isPlaying || framesPerSecond <= 0 || m_Frames.size() < 2) return;
    const Ref<Sprite> sprite = Get<Sprite>();
    const bool waits = mWait > 0 && !UniUtil::CheckSubTime(mWait);
    if (mDelayHidden) sprite->SetEnabled(!waits);
    if (!waits) step();
}

void MeshAnime::OnFrame() {
    const Ref<Picture> picture = Get<Picture>();
    const Ref<ParticleSystem> effect = Get<ParticleSystem>();
    if (!picture) return;
    if (effect && !effect->IsPlaying()) {
        m_Time = 0;
        picture->uv = {0, 0, 0, 0};
        return;
    }
    m_Time += Clock::Delta();
    const float time = std::max(m_Time - delay, 0.f);
    if (offsetAnimeYFlg) {
        picture->uv.y = std::fmod(time * offsetSpd, 1.f);
        return;
    }
    const int cells = uvX * uvY, cell = static_cast<int>(time * animeSpeed);
    const int shown = onceFlg ? std::min(cell, cells - 1) : cell % cells;
    const float width = 1 / static_cast<float>(uvX), height = 1 / static_cast<float>(uvY);
    picture->uv = {static_cast<float>(shown % uvX) * width, static_cast<float>(shown / uvX) * height, width, height};
}

}  // namespace zel
