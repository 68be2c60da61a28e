#pragma once

#include "engine/object/service.h"

namespace zel {

// Creates the services in their order. Root services exist from the title scene's first moment, the others from the end
// of its set-up.
class SystemInstance : public Singleton<SystemInstance> {
    COMPONENT(SystemInstance, Singleton<SystemInstance>)

    void LoadSystem();
    void LoadSubSystem();
    // Replaces the services that hold a player's data by fresh ones.
    static void Restart();

  protected:
    void Initialize() override { LoadSystem(); }

  private:
    void createInstance(const char* type);

    bool m_IsRootLoaded = false, m_IsSubLoaded = false;
};

}  // namespace zel
