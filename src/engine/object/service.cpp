/*
 * Keeps the held services in the order they were held and counts each change to that list, so that
 * Offered() can go on with its remembered answer until the number moves.
 */
#include "engine/object/service.h"

#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(Service)

static std::vector<Ref<Object>> g_Services;
static int g_ServicesVersion = 0;

void detail::Hold(Object* service) {
    // Those already gone leave first.
    std::erase(g_Services, nullptr);
    g_Services.push_back(service);
    ++g_ServicesVersion;
}
void detail::Forget(Object* service) {
    std::erase(g_Services, service);
    ++g_ServicesVersion;
}
const std::vector<Ref<Object>>& detail::Services() { return g_Services; }
int detail::ServicesVersion() { return g_ServicesVersion; }

Component* FindServiceObject(const TypeInfo& type) { return World::FindComponent(type); }

}  // namespace zel
