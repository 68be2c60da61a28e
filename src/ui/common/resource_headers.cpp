/*
 * Slides the headers in and out and shows the amounts in them. Refilling points are worked out
 * from one time, the moment when they are full: SetHealTime stores it, and OnFrame lets refresh
 * derive points and countdowns from it until that moment has passed. Gems, gold and items are told
 * as totals, which the counters reach by counting or at once.
 */
#include "ui/common/resource_headers.h"

#include "app/frame/app.h"
#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/names/se_name.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(HeaderPart, m_HideOffset, m_Duration, m_Ease, (Plus, Optional))
FIELDS(UIUserCapitalHeader, m_Counter_Gem, m_Counter_Gold)
FIELDS(UIUserItemCapitalHeader, m_Counter_Item, m_Sprite_Item, m_ItemObj, m_AloneX)
FIELDS(UIUserPoints, Label_Value, (Label_Max, Optional), (Label_Time, Optional), (Label_Next, Optional),
       (Label_Full, Optional), (Sprite_Bar, Optional), (Stars, Optional), (Window, Optional), HealEffect, UseEffect,
       (OnClickTime, Optional), (OnClickIcon, Optional))
FIELDS(UIUserAPHeader)
FIELDS(UIUserBPHeader)
FIELDS(UIUserBPMini)

void HeaderPart::slide(Vec3 goal, bool hides) {
    // A hide still under way would otherwise pull against a new opening and switch the host off at
    // its end.
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = Tween::Position(&Host(), goal, m_Duration);
    m_Tweener.SetEase(m_Ease);
    if (hides) m_Tweener.OnComplete([this] { Host().SetActive(false); });
}
void HeaderPart::StartOpen(bool disp_plus) {
    // Asked before the host is switched on. Only a header that was off jumps to its hidden place;
    // one still sliding out turns round from where it is.
    const bool appears = !Host().ActiveSelf();
    Host().SetActive(true);  // from now on it knows its home
    if (appears) Host().SetPosition(m_Home + Vec3{0, m_HideOffset, 0});
    m_Active = true;
    SetDispPlus(disp_plus);
    slide(m_Home, false);
}
void HeaderPart::StartHide() {
    // Active() turns false here, while the host stays on until the slide ends. A second call does
    // nothing.
    if (!std::exchange(m_Active, false)) return;
    slide(m_Home + Vec3{0, m_HideOffset, 0}, true);
}
void HeaderPart::SetDispPlus(bool flag) {
    for (const Ref<SceneObject>& button : Plus) button->SetActive(flag);
}

// ---------------------------------------------------------------------------------------------------------------------

static void ShowThousands(const Ref<CmnUICounterLabel>& counter) {
    counter->_Callback_Update = [counter] {
        counter->_Label_Value->text = UniUtil::Get3ketaFormatStr(counter->_DispValue);
    };
}
// The counter is given the difference: from a known 300 to 500 it adds 200. What is known is the
// goal, not the number on display, so a call during the counting still adds up.
static void Count(const Ref<CmnUICounterLabel>& counter, int& known, int amount, bool animate) {
    if (animate) {
        counter->StartAddCount(amount - known);
    } else {
        counter->SetValue(amount, true);
        counter->_Callback_Update();
    }
    known = amount;
}

void UIUserCapitalHeader::OnCreate() {
    HeaderPart::OnCreate();
    ShowThousands(m_Counter_Gem);
    ShowThousands(m_Counter_Gold);
}
void UIUserCapitalHeader::SetCapital(int gem, int gold, bool animate) {
    Count(m_Counter_Gem, m_Gem, gem, animate);
    Count(m_Counter_Gold, m_Gold, gold, animate);
}

void UIUserItemCapitalHeader::OnCreate() {
    HeaderPart::OnCreate();
    ShowThousands(m_Counter_Item);
}
void UIUserItemCapitalHeader::SetCapital(int item_id, int amount, bool animate) {
    constexpr int kStoryKey = 7212;
    Count(m_Counter_Item, m_Amount, amount, animate);
    m_Sprite_Item->Set(std::to_string(item_id));
    m_ItemObj->SetPosition({item_id == kStoryKey ? m_AloneX : 0, 0, 0});
}

// ---------------------------------------------------------------------------------------------------------------------

std::uint32_t ColourOfPoints(int points, int most, bool is_action) {
    // Only more than the most counts as over: 10 of 10 is normal, 11 of 10 is not.
    if (points > most) return is_action ? QuestDef::AP_OVER_COLOR : QuestDef::BP_OVER_COLOR;
    return is_action ? QuestDef::AP_NORMAL_COLOR : QuestDef::BP_NORMAL_COLOR;
}

// The most must be stored before the refresh, which counts down from it. No effect plays for this
// first showing.
void UIUserPoints::SetHealTime(DateTime heal_end_time, int over, int max) {
    m_HealEndTime = heal_end_time;
    m_Over = over;
    m_Max = max;
    m_AllTime = false;
    refresh(false);
}

// While points refill, the next frame replaces what is given here with what the time says. The old
// number is needed for the choice of effect, so it is overwritten after that.
void UIUserPoints::SetPoints(int points, bool animate) {
    if (animate && points != m_Points && Sys::Effect()) {
        const Vec3 at = Label_Value->Host().WorldPosition();
        Sys::Effect()->CreateEffect(Effect(points > m_Points ? HealEffect : UseEffect), at.x, at.y);
    }
    m_Points = points;
    Label_Value->text = std::to_string(points);
    Label_Value->color = Color::Hex(ColourOfPoints(points, m_Max, isAction()));
    if (Label_Max) Label_Max->text = fmt::format("/{}", m_Max);
    if (Sprite_Bar)
        Sprite_Bar->fill = std::min(static_cast<float>(points) / static_cast<float>(std::max(m_Max, 1)), 1.f);
    if (Stars) Stars->Show(std::min(points, m_Max), m_Max);
}

void UIUserPoints::OnFrame() {
    // Once full, nothing changes until SetHealTime starts it again.
    if (!m_Full) refresh(Active());
}

void UIUserPoints::refresh(bool animate) {
    const auto show = [](const Ref<Label>& label, const std::string& text) {
        if (label) label->text = text;
    };
    const auto minutes = [](int seconds) { return fmt::format("{}:{:02}", seconds / 60, seconds % 60); };
    const double left = m_HealEndTime.SecondsSince(Sys::App()->GetExternalDateTime());
    m_Full = left <= 0;
    if (m_Full) {
        // Points over the most are added only here. The effect plays only if the last number was
        // below the most.
        SetPoints(m_Over + m_Max, animate && m_Points < m_Max);
        show(Label_Time, "MAX");
        show(Label_Next, "--:--");
        return show(Label_Full, "--:--");
    }
    // A clock that was set back a little takes no points away.
    const int seconds = std::clamp(static_cast<int>(left), 1, std::max(m_Max, 1) * kSecondsPerPoint),
              next = (seconds - 1) % kSecondsPerPoint + 1;
    // Rounded up, since a point begun isn't there yet. With a most of 10 and 1500 seconds left,
    // (1500 + 1199) / 1200 = 2 are missing, so 8 show; the next comes in 1499 % 1200 + 1 = 300
    // seconds, 5:00, and the last in 25:00. At exactly 1200 the next reads 20:00, not 0:00.
    SetPoints(m_Max - (seconds + kSecondsPerPoint - 1) / kSecondsPerPoint, animate);
    show(Label_Time, minutes(m_AllTime ? seconds : next));
    show(Label_Next, minutes(next));
    show(Label_Full, minutes(seconds));
}

void UIUserPoints::OnClickIcon() {
    constexpr float kShown = 2;
    if (!Window) return;
    Window->SetActive(true);
    // A second tap drops the closing that the first one planned, so the window stays its two
    // seconds from the last tap.
    CancelAllLater();
    Later(kShown, [this] { Window->SetActive(false); });
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

}  // namespace zel
