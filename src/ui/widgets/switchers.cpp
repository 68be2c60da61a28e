/*
 * Shows one of several objects, by call or by timer, and lets a character say one of the lines of
 * a key. The automatic switcher counts _timer down in OnFrame() and refills it with each
 * NextObject(); the speech switcher picks a line, writes it and starts its balloon's animation.
 */
#include "ui/widgets/switchers.h"

#include "app/frame/timer.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/texts.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/touch.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(UIObjectSwitcher, m_Objects)
FIELDS(UIObjectAutoSwitcher, _WaitTime)
FIELDS(UISerifSwitcher, m_SerifKey, (m_Words, Optional), OnClickChangeMessage)

void UIObjectSwitcher::SetDisp(int num) {
    for (int i = 0; i < Count(); ++i)
        if (const Ref<SceneObject> object = GetObject(i)) object->SetActive(i == num);
    // Past the end all are hidden but Idx stays, so NextObject() goes on from the last one shown.
    if (num < Count()) Idx = num;
}
// Any index but `present`.
static int Another(int count, int present) {
    // Picks from present upwards move up by one: with present 1, a pick of 0 stays, 1 becomes 2
    // and 2 becomes 3.
    const int picked = Random::Looks().Range(0, count - 1);
    return picked < present ? picked : picked + 1;
}

void UIObjectAutoSwitcher::StartPerform() {
    IsActive = true;
    NextObject();
    Host().SetActive(true);
}
void UIObjectAutoSwitcher::Reset() {
    _timer = _WaitTime;
    SetDisp(0);
}
void UIObjectAutoSwitcher::NextObject() {
    _timer = _WaitTime;
    if (Count()) SetDisp((Idx + 1) % Count());
}
void UIObjectAutoSwitcher::OnFrame() {
    if (IsActive && !IsPause && UniUtil::CheckSubTime(_timer)) NextObject();
}

// ---------------------------------------------------------------------------------------------------------------------

void UISerifSwitcher::OnCreate() {
    if (!m_SerifKey.empty()) SetSerifKey(m_SerifKey);
}
void UISerifSwitcher::SetSerifKey(const std::string& key) {
    m_SerifKey = key;
    // The old index could lie beyond the lines of the new key.
    m_Index = 0;
    if (!m_Words) m_Words = Instantiate(FindTemplate("Prefab/UI/UISerif"), &Host())->GetBelow<Label>(true);
    say();
}

void UISerifSwitcher::say() {
    const List<serif_tblRow> lines = NimbrelDef::GetSerif(m_SerifKey);
    if (lines.Count() > 1) m_Index = Another(lines.Count(), m_Index);
    m_Words->text = lines[m_Index]._serif_text;
    if (const Ref<TouchArea> touch = Get<TouchArea>()) touch->SetEnabled(lines.Count() > 1);
    const Ref<SceneObject> balloon = m_Words->Host().Parent();
    balloon->SetActive(true);
    if (const Ref<AnimControlBase> pop = balloon->Get<AnimControlBase>()) pop->StartAnim();
}

}  // namespace zel
