#pragma once

#include "engine/object/service.h"

namespace zel {

// The game-wide pause: objects, registered tweens, effects and marked sounds stand still; music and the clock go on.
class SysPause : public Singleton<SysPause> {
    COMPONENT(SysPause, Singleton<SysPause>)

    void SetPause(bool flag);

    bool IsPause() const { return m_IsPause; }

  protected:
    void Initialize() override { m_IsPause = false; }

  private:
    bool m_IsPause = false;
};

SERVICE(Pause)

}  // namespace zel
