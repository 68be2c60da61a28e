/*
 * Shows a route over the panels, either as a hand that draws it again and again or as a whole line
 * at once. StartPerform stores the route and OnFrame redraws it up to the hand until StopPerform;
 * LineDrawAll sets the points once and leaves m_IsActive alone.
 */
#include "battle/trace/navigation.h"

#include "app/services/effect.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUIGridNavigation, m_Line, m_Rim, m_Hand, m_Color_Show, m_Color_Follow, m_Speed, m_Rest)

List<Vec2> BattleUIGridNavigation::wayOf(const IconList& panels) const {
    List<Vec2> way;
    for (const Ref<BattleIcon>& icon : panels) {
        const Vec3 place = Host().ToLocal(icon->Host().WorldPosition());
        way.push_back({place.x, place.y});
    }
    return way;
}

void BattleUIGridNavigation::StartPerform(const IconList& trace_list) {
    // A running show is not replaced: a new route needs StopPerform first.
    if (m_IsActive || trace_list.Count() < 2) return;
    m_Way = wayOf(trace_list);
    m_Time = 0;
    m_IsActive = true;
    m_Line->color = m_Color_Show;
    m_Hand->SetActive(true);
    Host().SetActive(true);
    // Puts the hand on the route now, since the glow is created at its place.
    OnFrame();
    const Vec3 at = m_Hand->WorldPosition();
    m_Glow = Sys::Effect()->CreateEffect(Effect(88), at.x, at.y, 1, EFFECT_LAYER::NORMAL, false, m_Hand);
}
void BattleUIGridNavigation::StopPerform() {
    if (!m_IsActive) return;
    m_IsActive = false;
    if (m_Glow) m_Glow->Host().Destroy();
    Reset();
    m_Hand->SetActive(false);
    Host().SetActive(false);
}
void BattleUIGridNavigation::LineDrawAll(const IconList& icon_list) {
    // Points already there are kept, including those of a running show.
    if (!m_Line->points.empty()) return;
    Host().SetActive(true);
    m_Line->color = m_Color_Follow;
    m_Line->points = wayOf(icon_list);
}

void BattleUIGridNavigation::OnFrame() {
    if (!m_IsActive) return;
    m_Time += Clock::Delta();
    // The distance still to draw. With a speed of 100 after 1.5 seconds it is 150: a first stretch
    // of 100 is drawn whole, a second one by half, and the loop ends at -50.
    float rest = m_Time * m_Speed;
    m_Line->points = {m_Way[0]};
    for (std::size_t i = 1; i < m_Way.size(); ++i) {
        const Vec2 step = m_Way[i] - m_Way[i - 1];
        const float length = std::max(step.Length(), 1.0f);
        m_Line->points.push_back(m_Way[i - 1] + step * std::min(rest / length, 1.0f));
        rest -= length;
        if (rest < 0) break;
    }
    m_Rim->points = m_Line->points;
    const Vec2 tip = m_Line->points.back();
    m_Hand->SetPosition({tip.x, tip.y});
    // Past the last panel, what remains is the overshoot, so the hand waits there for m_Rest
    // seconds before starting over.
    if (rest > m_Rest * m_Speed) m_Time = 0;
}

}  // namespace zel
