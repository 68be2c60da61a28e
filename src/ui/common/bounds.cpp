/*
 * Watches the screen's size each frame and, only when it differs from the last one seen, refits
 * cameras, anchors and windows.
 */
#include "ui/common/bounds.h"

#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"
#include "ui/common/window.h"
#include "ui/widgets/placement.h"

namespace zel {

FIELDS(SetCanvasBounds)

void SetCanvasBounds::OnFrame() {
    const Rect area{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    // Compares and stores in one step, so a change is handled once.
    if (area == std::exchange(m_Window, area)) return;
    LogInfo("セーフエリア {}x{}", area.width, area.height);
    // An orthographic size is half the visible height, hence the division.
    for (const Ref<Camera>& camera : Host().GetAllBelow<Camera>(true))
        camera->orthographicSize = View::Size().y * View::kWorldPerUnit / 2;
    for (const Ref<Anchors>& anchors : NimbrelUtil::GetAnchors()) anchors->Reposition();
    // Hidden ones stand where they should when they come back.
    for (const Ref<Anchors>& anchors : Host().GetAllBelow<Anchors>(true)) anchors->Reposition();
    // Comes last, after the anchors have moved.
    for (const Ref<WindowBase>& window : Host().GetAllBelow<WindowBase>(true)) window->Fit();
}

}  // namespace zel
