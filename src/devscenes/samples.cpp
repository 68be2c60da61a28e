/*
 * Drives small trials: a wait for the network, a number made of digit sprites, and panels that fly
 * to a target alone or as a group. TestFlushPerformer starts the flights of its
 * TestBattleIconPerformers, and for a flush sets their target and duration beforehand. Members
 * guard against repeated work: m_IsBusy during the wait, _dupIcon while a copy flies,
 * m_SetNumberOld for the number last shown.
 */
#include "devscenes/samples.h"

#include "app/services/tween.h"
#include "data/defs/enums/dialog.h"
#include "engine/base/input.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(SysNetUseSample, OnClickEntryYesButton)
FIELDS(WidgetNumericTest, m_Grid, m_Sprite_Numerics, Input_Number, m_SetNumber, OnTypeNumber)
FIELDS(TestBattleIconPerformer, _BtlIcon, _Trans_Target, _Panel_Dest, _EaseS, SetScale, _Duration)
FIELDS(TestFlushPerformer, _IconPerforms, _Trans_Target, _BaseDuration, _MaxDelayTime, OnClickAll, OnClickFlush)

Routine SysNetUseSample::OnClickEntryYesButton() {
    if (std::exchange(m_IsBusy, true)) co_return;
    // Nothing is sent here: a result that is already there ends the wait at once, and an error
    // ends it without a dialog.
    const auto has_ended = [] { return Sys::Net()->IsSuccess() || Sys::Net()->IsError(); };
    co_await Until(has_ended);
    m_IsBusy = false;
    if (Sys::Net()->IsSuccess())
        Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "エントリー完了",
                                        "エントリーが完了しました！\n参加チームが確定するまで\nしばらくお待ちください");
}

// ---------------------------------------------------------------------------------------------------------------------

void WidgetNumericTest::OnTypeNumber() { m_SetNumber = ParseNumber(Input_Number->value).value_or(m_SetNumber); }
void WidgetNumericTest::OnFrame() {
    if (m_SetNumber != m_SetNumberOld) Show();
}
// OnStart() calls this directly, since both numbers begin at 0 and OnFrame() would see no change.
void WidgetNumericTest::Show() {
    m_SetNumberOld = m_SetNumber;
    // 1234 is shown as 999 and -5 as 0. With 42, sprite 0 gets the 2, sprite 1 the 4, and the
    // third is switched off.
    const std::string digits = std::to_string(std::clamp(m_SetNumber, 0, 999));
    for (std::size_t i = 0; i < m_Sprite_Numerics.size(); ++i) {
        m_Sprite_Numerics[i]->Host().SetActive(i < digits.size());
        if (i < digits.size()) m_Sprite_Numerics[i]->Set(fmt::format("{}_bk", digits[digits.size() - 1 - i]));
    }
    m_Grid->Reposition();
}

// ---------------------------------------------------------------------------------------------------------------------

void TestBattleIconPerformer::StartPerform() {
    // Empty again once the last copy is destroyed, which frees the way for the next flight.
    if (_dupIcon) return;
    _dupIcon = Instantiate(_BtlIcon, _Panel_Dest);
    _dupIcon->SetWorldPosition(_BtlIcon->WorldPosition());
    const bool swings_sideways = Random::Range(0, 2) == 0;
    const Vec3 end = _Trans_Target->WorldPosition();
    // Each tween writes one axis and reads the rest of the place afresh, so the x and y flights
    // don't undo each other and can ease differently. InBack first draws back a little, which
    // makes the swing.
    const auto move = [this](float Vec3::*axis, float to, Ease ease) {
        const auto get = [icon = _dupIcon, axis] { return icon->WorldPosition().*axis; };
        const auto set = [icon = _dupIcon, axis](float value) {
            Vec3 place = icon->WorldPosition();
            place.*axis = value;
            icon->SetWorldPosition(place);
        };
        return Sys::Tween()->ToWithPause(Tween::To(_dupIcon, get, set, to, _Duration).SetEase(ease));
    };
    move(&Vec3::y, end.y, swings_sideways ? Ease::InSine : Ease::InBack);
    Sys::Tween()->ToWithPause(Tween::Scale(_dupIcon, SetScale, _Duration).SetEase(_EaseS));
    // All three tweens last _Duration, so the copy can go when this one ends.
    move(&Vec3::x, end.x, swings_sideways ? Ease::InBack : Ease::InSine).OnComplete([icon = _dupIcon] {
        icon->Destroy();
    });
}

void TestFlushPerformer::OnFrame() {
    if (Input::Pressed(Key::L)) OnClickAll();
    if (Input::Pressed(Key::Space)) OnClickFlush();
}
void TestFlushPerformer::OnClickAll() {
    for (const Ref<TestBattleIconPerformer>& icon : _IconPerforms) icon->StartPerform();
}
void TestFlushPerformer::OnClickFlush() {
    List<Ref<TestBattleIconPerformer>> nearest = _IconPerforms;
    const auto distance = [&](const Ref<TestBattleIconPerformer>& icon) {
        return (icon->_BtlIcon->WorldPosition() - _Trans_Target->WorldPosition()).Length();
    };
    std::ranges::sort(nearest, {}, distance);
    // Five panels with _MaxDelayTime 1 give steps of 0.25, so with a base of 0.5 the durations run
    // from 0.5 to 1.5: all start together and the nearest arrives first. The max() avoids dividing
    // by 0 for a single panel.
    const float delay = _MaxDelayTime / static_cast<float>(std::max(nearest.Count() - 1, 1));
    for (int i = 0; i < nearest.Count(); ++i) {
        TestBattleIconPerformer& icon = *nearest[i];
        // Target and duration stay set after the flush, so a later OnClickAll() flies with them; a
        // panel still under way uses them from its next start.
        icon._Trans_Target = _Trans_Target;
        icon._Duration = _BaseDuration + delay * static_cast<float>(i);
        LogInfo("performer._Duration = {}", icon._Duration);
        icon.StartPerform();
    }
}

}  // namespace zel
