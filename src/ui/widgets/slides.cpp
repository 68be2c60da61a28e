/*
 * Moves a scroll panel so that one child of a grid is in view, cross-fading on the way. A drag or
 * go() sets m_NextIndex and calls scrollTo(), which tweens the panel; finish() then makes that
 * index the present one, settles the alphas and tells the listener. The banner adds copies beyond
 * both ends, a timer, and a jump from a copy to the real slide. SlideStart() has to come first,
 * since it collects the slides and their width.
 */
#include "ui/widgets/slides.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/tween.h"
#include "app/util/objects.h"
#include "data/defs/names/se_name.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(UISlide, (m_Container, Optional), m_Grid, m_ScrollView, (m_ScrollPanel, Optional))
FIELDS(UISlideBanner, m_AutoSlide, m_DragEnable, m_Delay, (OnClickNext, Optional), (OnClickPrev, Optional))

// ---------------------------------------------------------------------------------------------------------------------

void UISlide::OnCreate() {
    if (!m_ScrollPanel) m_ScrollPanel = m_ScrollView->panel ? m_ScrollView->panel : m_ScrollView->Get<Panel>();
    if (!m_Container) m_Container = &m_Grid->Host();
    m_ScrollView->onDragStarted = Bound(this, [this] { OnDragStart(); });
    m_ScrollView->onDrag = Bound(this, [this] { OnDrag(); });
    m_ScrollView->onDragFinished = Bound(this, [this] { OnDragEnd(); });
    m_ScrollView->SetEnabled(false);
}

void UISlide::SlideStart() {
    if (m_Active) SlideStop();
    m_Child.clear();
    // The banner's copies have "Dummy" in their names; leaving them out keeps a restart from
    // counting them as slides.
    for (const Ref<SceneObject>& child : m_Grid->GetChildList())
        if (const Ref<Widget> widget = child->Get<Widget>(); widget && child->Name().find("Dummy") == std::string::npos)
            m_Child.push_back(widget);
    if (m_Child.empty()) return;
    m_Active = true;
    m_SlideWidth = m_Grid->cellWidth;
    m_ScrollView->SetEnabled(true);
    m_ScrollView->currentMomentum = {};
    m_ScrollView->DisableSpring();
    // The index outlives a restart unless the new list is too short for it.
    if (m_Index >= m_Child.Count()) m_Index = 0;
    m_Child[m_Index]->SetAlpha(1);
}

void UISlide::SlideStop() {
    m_Active = false;
    m_ScrollView->SetEnabled(false);
}

Ref<Widget> UISlide::beside(int way) const {
    const int index = m_Index + way;
    return index >= 0 && index < m_Child.Count() ? m_Child[index] : Ref<Widget>();
}

void UISlide::go(int way, bool is_drag) {
    const Ref<Widget> target = beside(way);
    if (!target) return;
    m_NextIndex = m_Index + way;
    scrollTo(target, is_drag);
}

void UISlide::place(Vec3 position) {
    m_ScrollPanel->Host().SetPosition(position);
    // The clip offset is the opposite of the position, so the visible window stays where it is
    // while the slides move through it.
    m_ScrollPanel->clipOffset = {-position.x, -position.y};
}

void UISlide::scrollTo(Ref<Widget> target, bool is_drag) {
    // Off until finish(), so that dragging and the tween do not both move the panel.
    m_ScrollView->SetEnabled(false);
    const Vec3 goal = -target->Host().Position(), from = m_ScrollPanel->Host().Position();
    // Already there: finish at once, without a tween.
    if ((goal - from).Length() < 1e-5f) return finish();
    std::exchange(_tweener, Tween()).Kill();
    _tweener = Tween::To(
        this, [this] { return m_ScrollPanel->Host().Position(); },
        [this](Vec3 position) {
            place(position);
            fade();
        },
        goal, is_drag ? 0.2f : 0.6f);
    _tweener.SetEase(Ease::Linear).OnComplete([this] { finish(); });
}

// The nearer the next slide, the more of it is seen.
void UISlide::fade() {
    const Ref<Widget> present = beside(0);
    if (!present || m_SlideWidth <= 0) return;
    // The distance from the present slide's resting place, where the panel stands at minus the
    // slide's position. With a width of 600, a slide at 600 and the panel at -450, way is 150 and
    // share 0.25: the present slide gets alpha 0.75, the left one 0.25.
    const float way = m_ScrollPanel->Host().Position().x + present->Host().Position().x;
    const float share = std::min(std::abs(way) / m_SlideWidth, 1.f);
    const Ref<Widget> left = beside(-1), right = beside(1);
    if (!(way > 0 ? left : right)) return;
    present->SetAlpha(1 - share);
    if (left) left->SetAlpha(way > 0 ? share : 0);
    if (right) right->SetAlpha(way > 0 ? 0 : share);
}

void UISlide::still() {
    for (int i = 0; i < m_Child.Count(); ++i) m_Child[i]->SetAlpha(i == m_Index ? 1 : 0);
}

void UISlide::finish() {
    m_Index = std::clamp(m_NextIndex, 0, m_Child.Count() - 1);
    still();
    m_ScrollView->SetEnabled(m_Active);
    if (m_OnScrollEnd) m_OnScrollEnd(m_Index);
}

void UISlide::ResetPosition(int index) {
    // With no slides the upper bound is still 0, and the panel goes to the origin.
    m_Index = std::clamp(index, 0, std::max(m_Child.Count() - 1, 0));
    place(m_Child.empty() ? Vec3() : -m_Child[m_Index]->Host().Position());
    still();
}

void UISlide::OnDragStart() {
    // A drag that begins during a tween is not taken up; OnDrag() and OnDragEnd() then do nothing,
    // as m_IsDrag stays false.
    if (m_Active && !IsMove()) m_IsDrag = true;
}
void UISlide::OnDrag() {
    if (!m_IsDrag) return;
    const Vec3 home = -m_Child[m_Index]->Host().Position();
    const float way = m_ScrollPanel->Host().Position().x - home.x;
    const Ref<Widget> target = beside(way > 0 ? -1 : 1);
    if (!target) {
        // Nothing on that side: the panel is put back, and momentum and spring are stopped so that
        // they do not carry it off again.
        m_ScrollView->currentMomentum = {};
        m_ScrollView->DisableSpring();
        return place(home);
    }
    fade();
    if (std::abs(way) > m_SlideWidth / 2) handOver(way > 0 ? -1 : 1);
}
void UISlide::handOver(int way) {
    // Ends the drag for OnDrag() and OnDragEnd() too, so a finger that is still down cannot pull
    // the slide back.
    m_IsDrag = false;
    m_NextIndex = m_Index + way;
    m_ScrollView->currentMomentum = {};
    m_ScrollView->DisableSpring();
    scrollTo(beside(way), true);
}
void UISlide::OnDragEnd() {
    if (!std::exchange(m_IsDrag, false)) return;
    // Let go before the middle: the same slide glides home, and finish() reports its unchanged
    // index.
    m_NextIndex = m_Index;
    m_ScrollView->currentMomentum = {};
    m_ScrollView->DisableSpring();
    scrollTo(m_Child[m_Index], true);
}

// ---------------------------------------------------------------------------------------------------------------------

void UISlideBanner::SlideStart() {
    UISlide::SlideStart();
    if (!m_Active) return;
    const auto copy = [this](const Ref<Widget>& original, const Ref<Widget>& end, float way, const char* name) {
        const Ref<Widget> made = Instantiate(original, m_Container);
        made->Host().SetName(name);
        made->Host().SetScale(1);
        made->Host().SetPosition(end->Host().Position() + Vec3{way * m_SlideWidth, 0, 0});
        made->SetAlpha(0);
        return made;
    };
    // With three slides at 0, 600 and 1200, the copy of the last stands at -600 and that of the
    // first at 1800.
    m_DummyChild_Left = copy(m_Child.back(), m_Child.front(), -1, "_Dummy");
    m_DummyChild_Left->Host().SetAsFirstSibling();
    m_DummyChild_Right = copy(m_Child.front(), m_Child.back(), 1, "9_Dummy");
    ResetTimer();
}

void UISlideBanner::SlideStop() {
    UISlide::SlideStop();
    // Before the copies are destroyed, since the tween may be on its way to one of them.
    _tweener.Kill(true);
    for (Ref<Widget>* end : {&m_DummyChild_Left, &m_DummyChild_Right})
        if (const Ref<Widget> widget = std::exchange(*end, {})) widget->Host().Destroy();
}

Ref<Widget> UISlideBanner::beside(int way) const {
    if (m_Index + way < 0) return m_DummyChild_Left;
    return m_Index + way >= m_Child.Count() ? m_DummyChild_Right : UISlide::beside(way);
}

void UISlideBanner::go(int way, bool is_drag) {
    // Any step, by hand or by itself, starts the full delay anew.
    ResetTimer();
    if (m_Active) UISlide::go(way, is_drag);
}

// However far the finger got in one frame, the second half is seen.
void UISlideBanner::handOver(int way) {
    // Puts the panel exactly halfway: from home -600 with width 600 and way 1 it starts at -900,
    // so the tween always covers the second half of the fade.
    const Vec3 home = -m_Child[m_Index]->Host().Position();
    place(home - Vec3{static_cast<float>(way) * m_SlideWidth / 2, 0, 0});
    UISlide::handOver(way);
}

// From a copy on to the slide that it copies, unseen.
void UISlideBanner::finish() {
    // With three slides, index -1 becomes 2 and index 3 becomes 0, and the panel jumps to that
    // slide.
    if (m_NextIndex < 0 || m_NextIndex >= m_Child.Count()) {
        m_NextIndex = m_NextIndex < 0 ? m_Child.Count() - 1 : 0;
        place(-m_Child[m_NextIndex]->Host().Position());
    }
    // still() reaches only m_Child, so the copies are hidden here.
    for (const Ref<Widget>& end : {m_DummyChild_Left, m_DummyChild_Right})
        if (end) end->SetAlpha(0);
    UISlide::finish();
}

void UISlideBanner::OnFrame() {
    UISlide::OnFrame();
    if (!m_Active) return;
    if (m_DragEnable && m_IsDrag)
        ResetTimer();
    else if (m_AutoSlide && m_Child.Count() > 1 && NimbrelUtil::CheckSubTime(m_Timer))
        NextSlide(false);
}

void UISlideBanner::Reset() {
    SlideStop();
    UniUtil::DestroyChildToTrashBox(m_Grid->Host());
    m_Child.clear();
}
void UISlideBanner::click(int way) {
    // A click during a drag or tween is dropped, sound included.
    if (!m_Active || IsMove()) return;
    go(way, true);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

}  // namespace zel
