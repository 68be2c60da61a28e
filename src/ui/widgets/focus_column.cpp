/*
 * Keeps a column of rows around a moving position, m_At, counted in rows and often between two of
 * them. Drags move it directly, a throw carries it on with falling speed, and otherwise it glides
 * to m_Goal. OnFrame does the moving, has Place lay out the rows, and then reports the way and any
 * new focus. Show must build the rows first, and it sets the starting focus without calling
 * OnFocus.
 */
#include "ui/widgets/focus_column.h"

#include <cmath>

#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/row_list.h"
#include "engine/widget/widget.h"

namespace zel {

FIELDS(FocusColumn, Original, small, large, gap, middle)

void FocusColumn::Show(int count, int focus, const Fill& fill) {
    for (const Ref<SceneObject>& row : m_Rows) {  // one of them may be the button that leads here
        row->SetActive(false);
        row->Destroy();
    }
    m_Rows.clear();
    Original->SetActive(false);
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> row = Instantiate(Original, &Host());
        // The index is set before fill runs, so that fill can already rely on it.
        row->GetOrAdd<ListRow>()->index = i;
        row->SetActive(true);
        m_Rows.push_back(row);
        fill(*row, i);
    }
    // With no rows both bounds are 0, so the focus is 0 even though no such row exists.
    m_Focus = m_Goal = std::clamp(focus, 0, std::max(count - 1, 0));
    m_At = static_cast<float>(m_Focus);
    m_Speed = 0;
    m_IsHeld = m_IsThrown = false;
    Place();
}

float FocusColumn::Bounded(float at) const { return std::clamp(at, 0.f, static_cast<float>(std::max(Count() - 1, 0))); }
void FocusColumn::GoTo(int row) {
    m_Goal = std::clamp(row, 0, std::max(Count() - 1, 0));
    m_IsThrown = false;
    // Makes OnFrame glide with the slower factor, 9 instead of 14, until the next drag starts.
    m_IsTapped = true;
}

void FocusColumn::OnDragStart() {
    m_IsHeld = true;
    m_IsThrown = m_IsTapped = false;
    m_Speed = 0;
}
void FocusColumn::OnDrag(Vec2 way) {
    // A small row and its gap make one step: with 84 and 12, a drag of 48 units moves half a row.
    const float rows = way.y / (small + gap), before = m_At;
    m_At = Bounded(m_At + rows);
    // Smoothed over several drags: 0.1 rows in 0.02 seconds is 5 rows a second, of which a start
    // from rest takes 2. The lower limit on the frame time prevents a division by zero.
    m_Speed = m_Speed * 0.6f + (m_At - before) * 0.4f / std::max(Clock::Delta(), 0.001f);
    m_Goal = static_cast<int>(std::lround(m_At));
    m_IsThrown = true;
}

void FocusColumn::OnFrame() {
    if (m_Rows.empty()) return;
    constexpr float kRest = 1.5f;  // slower than that, it goes to the nearest one
    const float before = m_At, frame = Clock::Delta();
    if (m_IsHeld) {
        m_Speed *= std::max(1 - 6 * frame, 0.f);  // a finger that rests throws nothing
    } else if (m_IsThrown && std::abs(m_Speed) > kRest) {
        m_At = Bounded(m_At + m_Speed * frame);
        m_Speed *= std::max(1 - 3.5f * frame, 0.f);
        // The goal follows the throw, so that once it is slow the column settles on the nearest
        // row.
        m_Goal = static_cast<int>(std::lround(m_At));
    } else {
        m_IsThrown = false;
        const auto goal = static_cast<float>(m_Goal);
        // The share is capped at 1, so a long frame lands on the goal and doesn't shoot past it.
        m_At += (goal - m_At) * std::min(frame * (m_IsTapped ? 9.f : 14.f), 1.f);
        // Without this the approach would go on in ever smaller steps, and the test for standing
        // still below would come true much later.
        if (std::abs(goal - m_At) < 0.003f) m_At = goal;
    }
    if (m_At == before && !m_IsHeld) return;
    Place();
    if (OnMove && m_At != before) OnMove((m_At - before) * (small + gap));
    const int focus = static_cast<int>(std::lround(m_At));
    // m_Focus is stored before the call, so a handler that asks Focus gets the new row.
    if (std::exchange(m_Focus, focus) != focus && OnFocus) OnFocus(focus);
}

// Each is the larger the nearer it stands to the middle.
void FocusColumn::Place() {
    const auto height = [this](int row) {
        // From one row away on, the height is just small; half a row away it is 142 with the
        // default sizes.
        const float away = std::min(std::abs(static_cast<float>(row) - m_At), 1.f);
        return large + (small - large) * away;
    };
    std::vector<float> at(m_Rows.size());
    for (std::size_t i = 1; i < at.size(); ++i) {
        const int row = static_cast<int>(i);
        // Middles go downwards: half of each neighbour plus the gap. Row 1 stands at -154 when row
        // 0 has the focus, from (200 + 84) / 2 + 12.
        at[i] = at[i - 1] - (height(row - 1) + height(row)) / 2 - gap;
    }
    const auto first = static_cast<std::size_t>(m_At), second = std::min(first + 1, at.size() - 1);
    if (at.empty()) return;
    // The spot that m_At stands for, between two rows if need be. Taking it from every position
    // below puts that spot on middle.
    const float now = at[first] + (at[second] - at[first]) * (m_At - static_cast<float>(first));
    const auto focus = static_cast<std::size_t>(std::lround(m_At));
    for (std::size_t i = 0; i < at.size(); ++i) {
        SceneObject& row = *m_Rows[i];
        row.SetPosition({0, middle + at[i] - now, 0});
        row.Get<Widget>()->height = static_cast<int>(height(static_cast<int>(i)));
        row.FindChild("Large")->SetActive(i == focus);
        row.FindChild("Small")->SetActive(i != focus);
    }
}

}  // namespace zel
