#include "engine/object/service.h"

#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(Service)

static std::vector<Ref<Object>> g_Services;

void detail::Hold(Object* service) {
    std::erase(g_Services, nullptr);
    g_Services.push_back(service);
}
void detail::Forget(Object* service) { std::erase(g_Services, service); }
const std::vector<Ref<Object>>& detail::Services() { return g_Services; }

Component* FindServiceObject(const TypeInfo& type) { return World::FindComponent(type); }

}  // namespace zel
