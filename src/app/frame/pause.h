#pragma once

#include "app/frame/service.h"

namespace zel {

// Implemented by the services that have something to hold while the game is paused.
class Pausable {
  public:
    virtual void SetPause(bool flag) = 0;

  protected:
    ~Pausable() = default;
};

// The game-wide pause: objects, registered tweens, effects and marked sounds stand still; music and the clock go on.
class SysPause : public Singleton<SysPause> {
    COMPONENT(SysPause, Singleton<SysPause>)

    void SetPause(bool flag);

    bool IsPause() const { return m_IsPause; }
    void SetIsPause(bool flag) { m_IsPause = flag; }  // the flag alone, telling nobody

  protected:
    void Initialize() override { m_IsPause = false; }

  private:
    bool m_IsPause = false;
};

}  // namespace zel
