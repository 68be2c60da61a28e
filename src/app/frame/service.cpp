/*
 * Creates the program's services from lists of type names, each on a child object of the host that
 * bears the same name. LoadSystem and LoadSubSystem each do their part once, in the order of their
 * list. Restart finds some of them again by that name and puts new ones in their place.
 */
#include "app/frame/service.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SystemInstance)

// By name, so that this file knows none of them.
static constexpr const char* ROOT_SYSTEM_INSTANCES[] = {"SysApp",   "SysCmnUI",        "SysSound",
                                                        "SysScene", "SysLocalStorage", "SysDataStore"};
static constexpr const char* SUB_SYSTEM_INSTANCES[] = {"SysInput",  "SysFade",    "SysNet",    "SysTween",
                                                       "SysUI",     "SysBattle",  "SysEffect", "SysPause",
                                                       "SysSocial", "SysExternal"};
static constexpr const char* RESTARTED_INSTANCES[] = {"SysCmnUI", "SysDataStore", "SysBattle", "SysSound", "SysEffect"};

void SystemInstance::LoadSystem() {
    // The flag is set before the first service exists, so a call from within their creation does
    // nothing.
    if (std::exchange(m_IsRootLoaded, true)) return;
    for (const char* type : ROOT_SYSTEM_INSTANCES) createInstance(type);
}

void SystemInstance::LoadSubSystem() {
    if (std::exchange(m_IsSubLoaded, true)) return;
    for (const char* type : SUB_SYSTEM_INSTANCES) createInstance(type);
}

void SystemInstance::createInstance(const char* name) {
    const TypeInfo* type = TypeInfo::ByName(name);
    // A name without a type is logged and skipped; the rest of the list still gets created.
    if (!type) return LogError("there is no service {}", name);
    SceneObject::New(name, &Host())->Add(*type);
}

void SystemInstance::Restart() {
    const Ref<SystemInstance> self = WFI();
    for (const char* name : RESTARTED_INSTANCES) {
        const Ref<SceneObject> old = self->Host().FindChild(name);
        // Some of these come from the second list, so before LoadSubSystem there may be nothing to
        // replace.
        if (!old) continue;
        old->Get<Service>()->Forget();
        old->DestroyNow();  // with all it has opened, before its successor begins
        self->createInstance(name);
    }
}

}  // namespace zel
