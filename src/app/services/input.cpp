/*
 * Turns the frame's touch list into one followed finger and a pinch of two. OnFrame keeps the last
 * frame's state, lets follow say whether the finger is down, and finds begin and end by comparing
 * the two. measurePinch reads the same list on its own.
 */
#include "app/services/input.h"

#include "engine/base/input.h"
#include "engine/draw/screen.h"
#include "engine/object/service.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysInput)

void SysInput::OnFrame() {
    const std::vector<Touch>& touches = Input::Touches();
    // Must come before m_On is set anew. For a finger down for two frames m_On runs 0, 1, 1, 0,
    // m_Trg 0, 1, 0, 0 and m_Rel 0, 0, 0, 1.
    m_Old = m_On;
    m_TouchCountOld = m_TouchCount;
    m_TouchCount = static_cast<int>(touches.size());
    m_Way.clear();
    m_IsCanceled = std::ranges::any_of(touches, [](const Touch& touch) { return touch.phase == Touch::Canceled; });
    // Switched off, everything keeps the values of the last full look.
    if (const auto* ui = Offered<TouchSwitch>(); ui && !ui->UseTouch()) return;
    const bool down = follow();
    measurePinch(static_cast<float>(std::max(Screen::Width(), 1)));
    m_On = down;
    m_Trg = m_On && !m_Old;
    m_Rel = m_Old && !m_On;
}

bool SysInput::follow() {
    const std::vector<Touch>& touches = Input::Touches();
    // One may follow another without a frame between them.
    if (!touches.empty() && touches[0].phase == Touch::Began && (m_State == 0 || touches.size() == 1)) {
        m_State = 1;
        m_TouchPos = touches[0].position;
        m_Way = touches[0].way;
        return true;
    }
    if (m_State == 0) return false;
    bool down = false;
    if (touches.size() != 1) {
        // A second finger ends the following as an empty list does; it takes a new touch in first
        // place to begin again.
        m_State = 0;
    } else if (touches[0].phase == Touch::Ended) {
        // The position stays where the finger last was, and the false result makes this the frame
        // of release.
        m_Way = touches[0].way;
    } else if (touches[0].phase == Touch::Stationary || touches[0].phase == Touch::Moved) {
        m_TouchPos = touches[0].position;
        m_Way = touches[0].way;
        down = true;
    }
    return down;
}

void SysInput::measurePinch(float width) {
    m_IsPinch = false;
    m_PrevPinchDist = m_CurrentPinchDist = m_PinchDiff = m_AdjustPinchDiff = 0;
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() < 2) return;
    const Touch &a = touches[0], &b = touches[1];
    // Fingers at x 100 and 400 that moved by -10 and 20 were 270 apart and are now 300: the
    // difference is 30, or 0.03 on a width of 1000.
    m_PrevPinchDist = (a.position - a.delta - (b.position - b.delta)).Length();
    m_CurrentPinchDist = (a.position - b.position).Length();
    m_PinchDiff = m_CurrentPinchDist - m_PrevPinchDist;
    m_AdjustPinchDiff = m_PinchDiff / width;
    m_IsPinch = a.phase == Touch::Moved && b.phase == Touch::Moved;
}

}  // namespace zel
