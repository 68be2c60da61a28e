#include "ui/widgets/helpers.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ButtonGroupSet, _ParamName, _Ons, _Offs, OnClickOff)
FIELDS(DelayInvoke, _Delay)
FIELDS(AutoSetFont)
FIELDS(RenderQueueProperty, rQueue)
FIELDS(TriggerIndex, Index)
FIELDS(UIColorLoop, (m_Target, Optional), m_NextTime, m_Colors)
FIELDS(UIDragSlider)
FIELDS(UIBlurLinker)
FIELDS(UIPanelStatic)
FIELDS(UIPanelOnViewActivity, IsCheck, (m_Landmark_Widget, Optional))
FIELDS(UISkeletonRenderer, (skeletonAnimation, Optional))

static void Show(const List<Ref<SceneObject>>& list, int i, bool shown) {
    if (const Ref<SceneObject> object = list[static_cast<std::size_t>(i)]) object->SetActive(shown);
}
void ButtonGroupSet::SetOn(int i) {
    Show(_Offs, i, false);
    Show(_Ons, i, true);
    if (_Callback) _Callback(*this);
}
void ButtonGroupSet::SetOff(int i) {
    Show(_Offs, i, true);
    Show(_Ons, i, false);
}
void ButtonGroupSet::SetIndex(int i) {
    for (int j = 0; j < _Offs.Count(); ++j) j == i ? SetOn(j) : SetOff(j);
}
void ButtonGroupSet::OnClickOff(Ref<SceneObject> obj) {
    SetIndex(static_cast<int>(std::find(_Offs.begin(), _Offs.end(), obj) - _Offs.begin()));
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
int ButtonGroupSet::GetIndex() const {
    for (int i = 0; i < _Ons.Count(); ++i)
        if (_Ons[static_cast<std::size_t>(i)]->ActiveSelf()) return i;
    return 0;
}

void DelayInvoke::Request(std::function<void()> act) {
    Act = std::move(act);
    Request();
}
void DelayInvoke::Request() {
    _Rno = 1;
    _Timer = _Delay;
}
void DelayInvoke::OnLateFrame() {
    if (_Rno == 2) {
        _Rno = 3;
        Host().Destroy();
    }
    if (_Rno != 1 || !NimbrelUtil::CheckSubTime(_Timer)) return;
    _Rno = 2;
    if (const auto act = std::exchange(Act, nullptr)) act();
}

void AutoSetFont::OnCreate() {
    const auto& params = Params::UICmn();
    if (const Ref<Label> label = Get<Label>(); label && params) label->bold = params->Font_Default != "Regular";
    SetEnabled(false);
}

void RenderQueueProperty::SetQuque(int queue) {
    rQueue = queue;
    if (const Ref<Widget> own = Get<Widget>()) own->queue = queue;
    for (const Ref<SceneObject>& child : Host().Children())
        if (const Ref<Widget> widget = child->Get<Widget>()) widget->queue = queue;
}

void UIColorLoop::OnCreate() {
    if (!m_Target) m_Target = Get<Widget>();
    NextColor();
}
void UIColorLoop::NextColor() {
    if (m_Colors.empty()) return;
    m_Before = m_Colors[static_cast<std::size_t>(m_Seq)];
    if (m_Target) m_Target->color = m_Before;
    m_Seq = (m_Seq + 1) % m_Colors.Count();
    m_After = m_Colors[static_cast<std::size_t>(m_Seq)];
    m_Timer = m_NextTime;
}
void UIColorLoop::OnFrame() {
    if (NimbrelUtil::CheckSubTime(m_Timer)) return NextColor();
    if (m_Target && !m_Colors.empty() && m_NextTime > 0)
        m_Target->color = Lerp(m_Before, m_After, 1 - m_Timer / m_NextTime).WithAlpha(1);
}

void UIDragSlider::OnCreate() {
    const Ref<ScrollView> view = Get<ScrollView>();
    const Ref<ScrollBar> bar = view ? view->verticalBar : Ref<ScrollBar>();
    if (!bar) return;
    const Ref<Panel> panel = bar->Host().GetOrAdd<Panel>(), list = view->panel ? view->panel : view->Get<Panel>();
    panel->depth = list->depth + 10;
    bar->draggable = true;
    if (bar->thumb) bar->thumb->Host().GetOrAdd<TouchArea>();
}

static void SetBlur(bool on) {
    if (const Ref<BlurEffect> blur = static_cast<BlurEffect*>(World::FindComponent(BlurEffect::StaticType())))
        blur->SetEnabled(on);
}
void UIBlurLinker::OnEnable() { SetBlur(true); }
void UIBlurLinker::OnDisable() { SetBlur(false); }

void UIPanelStatic::mark(bool still) {
    if (const Ref<Panel> panel = Get<Panel>()) panel->widgetsAreStatic = still;
}
void UIPanelStatic::Refresh() {
    if (ActiveAndEnabled()) refresh();
}
Routine UIPanelStatic::refresh() {
    mark(false);
    co_await NextFrame();
    mark(ActiveAndEnabled());
}

void UIPanelOnViewActivity::OnCreate() {
    if (!m_Landmark_Widget) m_Landmark_Widget = Get<Widget>();
}
void UIPanelOnViewActivity::OnFrame() {
    if (std::exchange(IsCheck, false)) LogInfo("{}", m_Landmark_Widget && m_Landmark_Widget->IsVisible());
}

const SpriteData* UIAtlasDummy::GetSprite(std::string_view name) {
    LogError("ロードされていないAtlasへの参照が行われました[{}]", name);
    return nullptr;
}

void UISkeletonRenderer::OnCreate() {
    if (!skeletonAnimation) skeletonAnimation = Get<ClipPlayer>();
}
void UISkeletonRenderer::OnLateFrame() {
    const Color tint = color.WithAlpha(1);
    const bool changed = std::exchange(animationChanged, false);
    if (tint == std::exchange(m_Tint, tint) && !changed) return;
    std::erase_if(m_Parts, [](const Part& part) { return !part.widget; });
    for (const Ref<Widget>& widget : Host().GetAllBelow<Widget>(true)) {
        if (widget.Get() == this) continue;
        auto part = std::ranges::find(m_Parts, widget, &Part::widget);
        if (part == m_Parts.end()) part = m_Parts.insert(part, {widget, widget->color});
        widget->color = (part->own * tint).WithAlpha(widget->Alpha());
    }
}

}  // namespace zel
