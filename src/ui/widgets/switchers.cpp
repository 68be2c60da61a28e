#include "ui/widgets/switchers.h"

#include "app/frame/timer.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/texts.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(UIObjectSwitcher, m_Objects)
FIELDS(UIObjectAutoSwitcher, _WaitTime)
FIELDS(UISerifSwitcher, m_SerifKey, (m_Res_Serif, Optional), OnClickChangeMessage)

void UIObjectSwitcher::SetDisp(int num) {
    for (int i = 0; i < Count(); ++i)
        if (const Ref<SceneObject> object = GetObject(i)) object->SetActive(i == num);
    if (num < Count()) Idx = num;
}
// Any index but `present`.
static int Another(int count, int present) {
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

void UISerifSwitcher::SetSerifKey(const std::string& key) {
    m_SerifKey = key;
    for (const Ref<AnimControlBase>& balloon : objList)
        if (balloon) balloon->Host().Destroy();
    objList.clear();
    index = 0;
    const Ref<SceneObject> balloon = m_Res_Serif ? m_Res_Serif : FindTemplate("Prefab/UI/UISerif");
    if (!balloon) return;
    for (const serif_tblRow& line : NimbrelDef::GetSerif(key)) {
        const Ref<SceneObject> copy = Instantiate(balloon, &Host());
        copy->SetActive(false);
        const Ref<Label> label = copy->GetBelow<Label>(true);
        label->text = line._serif_text;
        label->fontSize = line._font_size;
        objList.push_back(copy->Get<AnimControlBase>());
    }
    say();
}

void UISerifSwitcher::say() {
    if (objList.empty()) return;
    objList[index]->Host().SetActive(false);
    if (objList.size() > 1) index = Another(objList.Count(), index);
    const Ref<AnimControlBase> balloon = objList[index];
    balloon->Host().SetActive(true);
    balloon->StartAnim();
}

}  // namespace zel
