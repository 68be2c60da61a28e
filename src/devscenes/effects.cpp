/*
 * Plays numbered effects over a laid board, one at a time at a fixed place or one on each panel.
 * Keys and buttons for single effects end in show(), which moves m_EffectNo and replaces the
 * effect remembered in m_GenerateEffect. Leaving the scene clears what still plays and lifts the
 * pause.
 */
#include "devscenes/effects.h"

#include "app/frame/pause.h"
#include "app/frame/timer.h"
#include "app/services/effect_looks.h"
#include "battle/model/board.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "devscenes/board.h"
#include "engine/base/input.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SceneEffectTest, m_Number, m_Purposes, m_EffGenObj, m_EffScale, OnClickPrev, OnClickNext, OnClickGenerate,
       OnClickGenerateAll)

static constexpr int kLastEffect = static_cast<int>(EFFECT_NO::MAX_NUM) - 1;

// A step over an end isn't carried on from the other one: 5 with a step of -10 gives kLastEffect,
// and 10 steps past the last give 1.
int SceneEffectTest::After(int number, int step) {
    const int next = number + step;
    return next < 1 ? kLastEffect : next > kLastEffect ? 1 : next;
}

void SceneEffectTest::Init() {
    TestScene::Init();
    LayBoard();
    m_ExitCallback = [] {
        Sys::Effect()->DestroyAllEffects(false);
        Sys::Pause()->SetPause(false);
    };
}

void SceneEffectTest::Move() {
    m_Number->text = fmt::format("Effect {:02}/{:02}", m_EffectNo, kLastEffect);
    m_Purposes->text.clear();
    for (int i = m_EffectNo - 3; i <= m_EffectNo + 1; ++i)
        m_Purposes->text += fmt::format("{} {}\n", i == m_EffectNo ? ">" : " ", EffectPurpose(i));
    if (Input::Pressed(Key::Space)) show(0);
    if (Input::Pressed(Key::N)) OnClickGenerateAll();
    // Space and N are asked before this lock, so a held arrow key doesn't delay them.
    if (!NimbrelUtil::CheckSubTime(m_PressLockTimer)) return;
    constexpr std::pair<Key, int> kSteps[] = {{Key::Up, -1}, {Key::Left, -10}, {Key::Down, 1}, {Key::Right, 10}};
    // One held key counts at a time, the first in the order of kSteps.
    for (const auto& [key, step] : kSteps) {
        if (!Input::Held(key)) continue;
        show(step);
        m_PressLockTimer = 0.07f;
        break;
    }
}

void SceneEffectTest::show(int step) {
    m_EffectNo = After(m_EffectNo, step);
    if (m_GenerateEffect) m_GenerateEffect->Host().Destroy();
    const Vec3 place = m_EffGenObj->WorldPosition();
    m_GenerateEffect = Sys::Effect()->CreateEffect(Effect(m_EffectNo), place.x, place.y, m_EffScale);
}
// These effects aren't remembered, so a later show() doesn't remove them.
void SceneEffectTest::OnClickGenerateAll() {
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) {
        const Vec3 place = icon->Host().WorldPosition();
        Sys::Effect()->CreateEffect(Effect(m_EffectNo), place.x, place.y, m_EffScale);
    }
}

}  // namespace zel
