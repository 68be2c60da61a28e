/*
 * Puts two objects at the left and right edges of the game area, in world units, and collects the
 * Anchors found on objects with that tag.
 */
#include "ui/widgets/placement.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(Anchors, m_AnchorL, m_AnchorR)

void Anchors::Reposition() {
    // Keeps OnStart() from placing them again after an earlier call.
    m_Init = true;
    // Not beyond the bands that close a very wide window.
    const float edge = View::GameSize().x / 2 * View::kWorldPerUnit;
    m_AnchorL->SetWorldPosition({-edge, 0, 0});
    m_AnchorR->SetWorldPosition({edge, 0, 0});
}

std::vector<Ref<Anchors>> NimbrelUtil::GetAnchors() {
    std::vector<Ref<Anchors>> anchors;
    for (const Ref<SceneObject>& object : World::FindAllTagged("Anchors"))
        if (const Ref<Anchors> found = object->Get<Anchors>()) anchors.push_back(found);
    return anchors;
}

}  // namespace zel
