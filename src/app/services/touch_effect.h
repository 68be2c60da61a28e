#pragma once

#include "app/services/effect.h"
#include "engine/object/service.h"

namespace zel {

// Answers every touch outside of battles with a small effect, and lets a trail follow the finger.
class SysUI : public Singleton<SysUI> {
    COMPONENT(SysUI, Singleton<SysUI>)
  protected:
    void Initialize() override {}
    void OnFrame() override;

  private:
    Ref<EffectBase> m_DragEffect;
};

// Whether a battle is going on, where touches leave no trail; the battle hub tells.
inline bool (*IsInBattle)() = nullptr;

SERVICE(UI)

}  // namespace zel
