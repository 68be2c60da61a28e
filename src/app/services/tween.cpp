#include "app/services/tween.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(SysTween)

Tween SysTween::ToWithPause(Tween tweener) {
    m_List.push_back(tweener);
    tweener.OnKill([self = Ref<SysTween>(this), tweener, before = tweener.KillHandler()] {
        if (self) self->Remove(tweener);
        if (before) before();
    });
    return tweener;
}

void SysTween::Remove(const Tween& tween) { std::erase(m_List, tween); }

void SysTween::OnFrame() {
    std::erase_if(m_List, [](const Tween& tween) { return !tween.IsActive(); });
    m_Count = static_cast<int>(m_List.size());
}

void SysTween::SetPause(bool flag) {
    m_IsPause = flag;
    for (Tween tween : std::vector(m_List)) flag ? tween.Pause() : tween.Play();
}

Ease SysTween::ToEase(int ease) {
    // 0 linear; 1 to 30 the ten families, in, out and in-out; 31 a curve of its own; 32 to 34 the strong ones.
    if (ease >= 1 && ease <= 30) return static_cast<Ease>(ease + 1);
    if (ease >= 32 && ease <= 34) return static_cast<Ease>(ease - 32 + static_cast<int>(Ease::InQuint));
    return Ease::Linear;
}

}  // namespace zel
