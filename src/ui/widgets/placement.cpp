#include "ui/widgets/placement.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(Anchors, m_AnchorL, m_AnchorR)
FIELDS(AutoRollerZ, _IsRoll, _IsReverse, _RollSpd)
FIELDS(RotationFixturer)
FIELDS(UIFollowTarget, (m_TransTarget, Optional), m_DiffPos)

void Anchors::OnCreate() {
    m_LeftInitX = m_AnchorL->Position().x;
    m_RightInitX = m_AnchorR->Position().x;
}
void Anchors::Reposition() {
    m_Init = true;
    // Not beyond the bands that close a very wide window.
    const float edge = std::min(View::Size().x, View::kWidest) / 2 * View::kWorldPerUnit;
    m_AnchorL->SetWorldPosition({-edge, 0, 0});
    m_AnchorR->SetWorldPosition({edge, 0, 0});
}
float Anchors::LeftX() {
    if (!m_Init) Reposition();
    return m_AnchorL->Position().x - m_LeftInitX;
}
float Anchors::RightX() {
    if (!m_Init) Reposition();
    return m_AnchorR->Position().x - m_RightInitX;
}

std::vector<Ref<Anchors>> NimbrelUtil::GetAnchors() {
    std::vector<Ref<Anchors>> anchors;
    for (const Ref<SceneObject>& object : World::FindAllTagged("Anchors"))
        if (const Ref<Anchors> found = object->Get<Anchors>()) anchors.push_back(found);
    return anchors;
}

void AutoRollerZ::OnFrame() {
    if (!_IsRoll) return;
    Vec3 turn = Host().Rotation();
    turn.z = std::fmod(turn.z + _RollSpd * Clock::Nominal() * (_IsReverse ? -1.f : 1.f), 360.f);
    Host().SetRotation(turn);
}

void RotationFixturer::OnLateFrame() {
    float turned = 0;
    for (Ref<SceneObject> above = Host().Parent(); above; above = above->Parent()) turned += above->Rotation().z;
    Host().SetRotation({0, 0, -turned});
}

void UIFollowTarget::OnFrame() {
    if (!m_TransTarget) return;
    Host().SetWorldPosition(m_TransTarget->WorldPosition());
    Host().SetPosition(Host().Position() + m_DiffPos);
}

}  // namespace zel
