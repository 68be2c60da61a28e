/*
 * Turns the touch state of each frame into effects. A new press creates the tap effect and the
 * trail, later frames move the trail to the touch point, and a release destroys it.
 */
#include "app/services/touch_effect.h"

#include "app/frame/settings.h"
#include "app/services/input.h"
#include "data/defs/params/interface.h"
#include "engine/object/service.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(SysUI)

void SysUI::OnFrame() {
    const Ref<SysInput> input = Sys::Input();
    const Vec3 point = View::ToWorld(input->GetTouchPos());
    if (input->GetTrg() > 0) {
        const SettingSource* settings = SettingSource::Get();
        if (settings && settings->IsAssetBundleLoaded()) {
            // As long as no function is set, touches count as outside of battle.
            const bool shows = !IsInBattle || !IsInBattle();
            if (shows) Sys::Effect()->CreateEffect(Params::UICmn()->TapEffect_No, point.x, point.y);
            // A press in battle also ends a trail that began before it.
            if (m_DragEffect) m_DragEffect->Host().Destroy();
            m_DragEffect =
                shows ? Sys::Effect()->CreateEffect(Params::UICmn()->DragEffect_No, point.x, point.y) : nullptr;
        }
    } else if (input->GetRel() > 0 && m_DragEffect) {
        m_DragEffect->Host().Destroy();
        m_DragEffect = nullptr;
    }
    if (m_DragEffect) m_DragEffect->Host().SetWorldPosition(point);
}

}  // namespace zel
