/*
 * Picks the words and colours for a kind of panel and shows them in a small notice that keeps
 * beside the finger. Show fills in the widgets and wakes the object; Hide only flips m_IsShown,
 * and OnFrame then fades the notice out and puts the object to sleep.
 */
#include "battle/trace/limit_combo.h"

#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(TraceLimitCombo, m_Finger, m_Back, m_Sign_Left, m_Sign_Right, m_Title, m_Words)

const LimitCombo& LimitComboOf(BTL_ICON_KIND kind, bool is_party) {
    static const Color pink = Color::Hex(0xffb0d0), dark_pink = Color::Hex(0x8a1048);
    static const LimitCombo kHeart{
        "heart_on", "焼きたてパンが、おなかを満たす", pink, dark_pink, {1, 0.4f, 0.4f, 1}, {1, 0.2f, 0.2f, 1}};
    static const LimitCombo kPartyHeart{"heart_on", "倒れた仲間が、立ちあがる", pink,
                                        dark_pink,  {1, 0.4f, 0.4f, 1},         {1, 0.2f, 0.2f, 1}};
    static const LimitCombo kRepair{"clover_on",  "次の状態異常を、1回防ぐ", Color::Hex(0xb0ffb8), Color::Hex(0x0a5a28),
                                    {0, 1, 0, 1}, {0.2f, 1, 0.2f, 1}};
    static const LimitCombo kEnergy{"diamond_on",         "スキルが、2ターン早まる",         Color::Hex(0xfff0a0),
                                    Color::Hex(0x6a4a08), {1, 0.92156863f, 0.015686275f, 1}, {1, 1, 0.2f, 1}};
    // is_party matters only once REPAIR and ENERGY are ruled out; any other kind gets one of the
    // two heart looks.
    return kind == BTL_ICON_KIND::REPAIR   ? kRepair
           : kind == BTL_ICON_KIND::ENERGY ? kEnergy
           : is_party                      ? kPartyHeart
                                           : kHeart;
}

void TraceLimitCombo::Show(const LimitCombo& look) {
    m_IsShown = true;
    m_Back->color = look.dark;
    m_Sign_Left->Set(look.sign), m_Sign_Right->Set(look.sign);
    m_Title->color = m_Words->color = look.light;
    m_Title->effectColor = m_Words->effectColor = look.dark;
    m_Words->text = look.words;
    // Asked before SetActive, which would make the answer true. A sleeping notice starts from
    // transparent, while one still fading out brightens from the alpha it has, without a jump.
    if (!Host().ActiveSelf()) Get<Widget>()->color.a = 0;
    Host().SetActive(true);
}

void TraceLimitCombo::OnFrame() {
    constexpr float kFade = 0.2f;
    float& alpha = Get<Widget>()->color.a;
    // A full fade takes 0.2 seconds: a frame of 0.05 moves alpha by 0.25. The clamp lands on
    // exactly 0, which the next test relies on.
    alpha = std::clamp(alpha + (m_IsShown ? 1 : -1) * Clock::Delta() / kFade, 0.0f, 1.0f);
    if (!m_IsShown && alpha == 0) return Host().SetActive(false);

    // On the board and within the window, above what else is told at the finger. In the first row there is only room
    // below it.
    constexpr float kAside = 138, kUp = 440, kRow = 60, kBelow = -150;
    const BattleCmnParam& param = *Params::Battle();
    const auto beside = [&](float up) {
        return Host().Parent()->ToLocal(m_Finger->ToWorld({param.LimitComboOfsX, up}));
    };
    Vec3 at = beside(param.LimitComboOfsY);
    // A height of 470 is merely pulled down to 440, but 510 exceeds 500, so the place is worked
    // out again 150 below the finger.
    if (at.y > kUp + kRow) at = beside(kBelow);
    Host().SetPosition({std::clamp(at.x, -kAside, kAside), std::min(at.y, kUp), 0});
}

}  // namespace zel
