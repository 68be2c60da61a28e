#include "ui/common/bounds.h"

#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"
#include "ui/common/window.h"
#include "ui/widgets/placement.h"

namespace zel {

FIELDS(SetCanvasBounds)
FIELDS(AutoBounds, IsSetForce)
FIELDS(AutoCameraBounds, (camera_obj, Optional))

void SetCanvasBounds::OnFrame() {
    const Rect area{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (area == std::exchange(SafeArea, area)) return;
    LogInfo("セーフエリア {}x{}", area.width, area.height);
    for (const Ref<Camera>& camera : Host().GetAllBelow<Camera>(true))
        camera->orthographicSize = View::Size().y * View::kWorldPerUnit / 2;
    for (const Ref<Anchors>& anchors : NimbrelUtil::GetAnchors()) anchors->Reposition();
    for (const Ref<WindowBase>& window : Host().GetAllBelow<WindowBase>(true)) window->Fit();
}

void AutoBounds::OnFrame() {
    if (!Sys::CmnUI()) return;
    const Rect area = Sys::CmnUI()->SafeArea();
    if (area != std::exchange(lastSafeArea, area) || IsSetForce) Apply();
}

void AutoCameraBounds::OnStart() {
    if (camera_obj) return;
    camera_obj = Get<Camera>();
    if (camera_obj) camera_obj->SetEnabled(false);
}
void AutoCameraBounds::ApplyCamera() {
    if (!camera_obj) return;
    camera_obj->pixelRect = lastSafeArea;
    camera_obj->SetEnabled(true);
}

}  // namespace zel
