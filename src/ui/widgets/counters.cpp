#include "ui/widgets/counters.h"

#include "app/services/tween.h"
#include "app/util/numbers.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/interface.h"
#include "engine/record/fields.h"

namespace zel {

#define COUNT_FIELDS _NotMinus, _EaseType, _Ease, _EaseDuration
FIELDS(CmnUICounterLabel, (_Label_Value, Optional), COUNT_FIELDS)
FIELDS(CmnUIFloatCounterLabel, (_Label_Value, Optional), COUNT_FIELDS)
FIELDS(CmnUICounterSprite, _Sprite, COUNT_FIELDS)
FIELDS(CmnUINumeric, m_Grid, (m_Sprite_Numerics, Count{4}), m_Color, m_GridWidth)
FIELDS(CmnUICapital, _Type, _Sprite_Icon_Gold, _Sprite_Icon_Gem, _Label_Value)
FIELDS(CmnUIAttendedLabel, _Label_Body, _Label_Attended, _OfsX)

template <class T>
void CountUp<T>::run() {
    std::exchange(_tweener, Tween()).Kill();
    _IsActive = true;
    _DispValue = _StartValue;
    _tweener = Tween::To(
        this, [this] { return _DispValue; },
        [this](T value) {
            _DispValue = value;
            SetValue(value);
            if (_Callback_Update) _Callback_Update();
        },
        _EndValue, _EaseDuration);
    _tweener.SetEase(_Ease == Ease::Unset ? SysTween::ToEase(_EaseType) : _Ease).OnComplete([this] {
        _IsActive = false;
        if (_Callback_End) _Callback_End();
    });
    if (_Callback_Start) _Callback_Start();
}

void CmnUICounterLabel::show() {
    if (_Label_Value) _Label_Value->text = std::to_string(_DispValue);
}
void CmnUIFloatCounterLabel::show() {
    if (_Label_Value) _Label_Value->text = fmt::format("{}", _DispValue);
}

void CmnUICounterSprite::show() { _Sprite->fill = _DispValue; }
void CmnUICounterSprite::SetValue(float val, bool isSetEndValue, bool kill_tween) {
    CountUp::SetValue(val, kill_tween);
    if (isSetEndValue) _EndValue = _DispValue;
}
void CmnUICounterSprite::run() {
    if (_StartValue != _EndValue) return CountUp::run();
    SetValue(_EndValue, false, true);
}

void CmnUINumeric::SetValue(int val) {
    const int digits = UniUtil::GetDigit(val);
    if (val == m_Value || digits > m_Sprite_Numerics.Count()) return;
    m_Value = val;
    for (int i = 0; i < m_Sprite_Numerics.Count(); ++i)
        m_Sprite_Numerics[static_cast<std::size_t>(i)]->Host().SetActive(i < digits);
    name();
    SetGridWidth(m_GridWidth);
}
void CmnUINumeric::name() {
    const List<std::string>& colors = Params::UICmn()->NumericSprite_ColorNameTbl;
    int rest = std::max(m_Value, 0);
    for (const Ref<Sprite>& sprite : m_Sprite_Numerics) {
        sprite->Set(fmt::format("{}_{}", rest % 10, colors[static_cast<std::size_t>(m_Color)]));
        rest /= 10;
    }
}
void CmnUINumeric::SetColor(COLOR col) {
    m_Color = col;
    name();
}
void CmnUINumeric::SetGridWidth(float width, bool isApply) {
    m_GridWidth = m_Grid->cellWidth = width;
    if (isApply) m_Grid->Reposition();
}

void CmnUICapital::SetCapType(REQUIRE_CAP_TYPE type) {
    _Type = type;
    if (type != REQUIRE_CAP_TYPE::GOLD && type != REQUIRE_CAP_TYPE::GEM) return;
    _Sprite_Icon_Gold->Host().SetActive(type == REQUIRE_CAP_TYPE::GOLD);
    _Sprite_Icon_Gem->Host().SetActive(type == REQUIRE_CAP_TYPE::GEM);
}
void CmnUICapital::SetValue(int val) {
    _Value = val;
    _Label_Value->text = UniUtil::Get3ketaFormatStr(val);
}

void CmnUIAttendedLabel::SetText(const std::string& body_text, const std::optional<std::string>& attended_text) {
    _Label_Body->text = body_text;
    _Label_Attended->Host().SetActive(attended_text.has_value());
    if (!attended_text) return;
    _Label_Attended->text = *attended_text;
    place();
}
void CmnUIAttendedLabel::SetBodyText(const std::string& text) {
    _Label_Body->text = text;
    place();
}
void CmnUIAttendedLabel::place() {
    SceneObject& object = _Label_Attended->Host();
    Vec3 at = object.Position();
    at.x = _OfsX + static_cast<float>(_Label_Body->Width()) / 2;
    object.SetPosition(at);
}

}  // namespace zel
