/*
 * Helps screens to empty, place and reset objects, and collects facts about the machine. Children
 * can be removed in three ways: handed to the scene's trash box, destroyed on the spot, or
 * detached and then destroyed.
 */
#include "app/util/objects.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>

#include "app/frame/scene.h"
#include "app/frame/trash.h"
#include "engine/draw/screen.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/template.h"

namespace zel {

namespace UniUtil {

void DestroyChildToTrashBox(const SceneObject& parent) { Sys::Scene()->TrashBox()->Add(parent.Children()); }

void DestroyImmediateChildObject(const SceneObject& parent) {
    while (parent.ChildCount()) parent.Child(parent.ChildCount() - 1)->DestroyNow();
}

namespace {

// The value of a line like "MemTotal:  16314 kB".
std::string LineOf(const char* file, std::string_view key) {
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        if (!line.starts_with(key)) continue;
        const std::size_t at = line.find_first_not_of(" \t:", key.size());
        return at == std::string::npos ? "" : line.substr(at);
    }
    return "";
}

}  // namespace

Dictionary<std::string, std::string> GetSysInfo() {
    utsname system{};
    uname(&system);
    const std::string machine = LineOf("/etc/machine-id", "");
    // The memory size is in megabytes, and dividing in between keeps the product small: 4,194,304
    // pages of 4096 bytes become 4096, then 16,777,216, then 16384.
    return {{"operatingSystem", fmt::format("{} {}", system.sysname, system.release)},
            // The machine's own number says more about the player than the server needs.
            {"deviceUniqueIdentifier", Hex(Md5("zelvane:" + machine))},
            {"deviceModel", system.machine},
            {"deviceName", system.sysname},
            {"graphicsDeviceName", Screen::Driver()},
            {"graphicsDeviceVendor", "SDL"},
            {"processorType", LineOf("/proc/cpuinfo", "model name")},
            {"graphicsMemorySize", "0"},
            {"systemMemorySize", std::to_string(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024)}};
}

}  // namespace UniUtil

namespace NimbrelUtil {

// Rotation is not touched.
void ResetTrans(SceneObject& target) {
    target.SetPosition({});
    target.SetScale(1);
}

void SetTransParent(Ref<SceneObject> target, Ref<SceneObject> parent, bool keep_local_pos, bool keep_local_scale) {
    // Read before SetParent() and written after it, so that the outcome doesn't depend on what the
    // change of parent does to these values.
    const Vec3 position = keep_local_pos ? target->Position() : Vec3();
    const Vec3 scale = keep_local_scale ? target->Scale() : Vec3{1, 1, 1};
    target->SetParent(parent);
    target->SetPosition(position);
    target->SetScale(scale);
}

void ResetScrollView(ScrollView& sv, float offset) {
    sv.currentMomentum = {};
    const Ref<Panel> panel = sv.panel ? sv.panel : sv.Get<Panel>();
    if (panel) {
        // The two shifts are opposite, so the clipped window stays in place while the content
        // moves: with offset 50 the panel goes up by 50 and its clip down by 50.
        panel->clipOffset = {0, -offset};
        panel->Host().SetPosition({0, offset, 0});
    }
    // A spring still at work could pull the panel away again. The scrollbars come last, as they
    // follow the new position.
    sv.DisableSpring();
    sv.UpdateScrollbars();
}

void DestroyChildObject(const SceneObject& parent) {
    for (const Ref<SceneObject>& child : parent.Children()) {
        // Detached first, so that the parent no longer counts the child, whenever Destroy() takes
        // effect.
        child->SetParent({});
        child->Destroy();
    }
}

}  // namespace NimbrelUtil

}  // namespace zel
