/*
 * Plays sprite frames in runs with random pauses between them. wrap draws the next pause from
 * mDelayMin to mDelayMax, and OnFrame holds back step until it is over.
 */
#include "ui/widgets/frame_anims.h"

#include "app/frame/timer.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(UISpriteAnimationRandomDelay, mDelayMin, mDelayMax, mDelayHidden)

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
    // Set on each frame, so the sprite reappears on the same frame that steps again.
    if (mDelayHidden) sprite->SetEnabled(!waits);
    if (!waits) step();
}

}  // namespace zel
