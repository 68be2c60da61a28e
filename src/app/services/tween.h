#pragma once

#include "engine/motion/tween.h"
#include "engine/object/service.h"

namespace zel {

// Holds the tweens that stand still while the game is paused. All others go on.
class SysTween : public Singleton<SysTween>, public Pausable {
    COMPONENT(SysTween, Singleton<SysTween>)

    Tween ToWithPause(Tween tweener);
    void Remove(const Tween& tween);
    void SetPause(bool flag) override;

    // The curve for a number of the older table, which templates still use.
    static Ease ToEase(int ease);

    std::vector<Tween> m_List;
    int m_Count = 0;

  protected:
    void Initialize() override {}
    void OnFrame() override;

  private:
    bool m_IsPause = false;
};

namespace NimbrelUtil {
// Ends a tween if it still runs, and forgets it.
inline void KillTween(Tween& tween, bool to_end = false) { std::exchange(tween, Tween()).Kill(to_end); }
}  // namespace NimbrelUtil

SERVICE(Tween)

}  // namespace zel
