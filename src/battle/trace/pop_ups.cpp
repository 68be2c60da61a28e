#include "battle/trace/pop_ups.h"

#include "app/services/tween.h"
#include "app/util/timer.h"
#include "battle/model/panel.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePopUp, (_Anim_Pos, Optional), _Anim_Alpha, (_Anim_Scale, Optional), (_Anim_Order, Optional), _IsAutoKill)
FIELDS(BattleUIParameterNum, _Root_Nums, (_Sprite_Nums, zel::Count{7}), _Sprite_Hp, _Sprite_Dur, _Obj_Critical,
       _Obj_Damage, _NumSpacing, _Label_Depth)
FIELDS(BattleUIParameterLabel, _Label, _Word, _Str_Prefix)
FIELDS(BattleUISimpleLabel, _Label, _Word)
FIELDS(BattleUISimpleTexture, _Tex, _Label)
FIELDS(BattleUIGetBread, m_Icon, m_UpY, m_EaseDuration, m_Ease)
FIELDS(BattleUIGridNavigation, _Tex_Line, _SpriteCursor, _AnimCursor)

void BattlePopUp::play(float delay, Call callback) {
    _IsAction = true;
    Host().SetActive(true);
    _Anim_Alpha->EndCallback = [this, callback = std::move(callback)] {
        _IsEnd = true;
        if (callback) return callback();
        _IsAutoKill ? Host().Destroy() : Host().SetActive(false);
    };
    if (_Anim_Pos) _Anim_Pos->_EaseDelay += delay;
    if (_Anim_Scale) _Anim_Scale->_EaseDelay += delay;
    _Anim_Alpha->_EaseDelay += delay;
    for (const Ref<AnimControlBase>& anim : {Ref<AnimControlBase>(_Anim_Pos), Ref<AnimControlBase>(_Anim_Scale),
                                             Ref<AnimControlBase>(_Anim_Alpha), Ref<AnimControlBase>(_Anim_Order)})
        if (anim) anim->StartAnim();
}
void BattlePopUp::OnFrame() {
    if (_IsAction) _ActionTime += Clock::Delta();
}

void BattleUIParameterNum::StartAction(int val, int color, float delay, Call callback) {
    static constexpr const char* kPrefixes[] = {"black_", "cure_red_", "cure_green_", "red_",  "yellow_",
                                                "blue_",  "purple_",   "green_",      "white_"};
    const std::string prefix = color >= 0 && color < static_cast<int>(std::size(kPrefixes)) ? kPrefixes[color] : "";
    for (const Ref<Sprite>& icon : {_Sprite_Hp, _Sprite_Dur}) icon->Host().SetActive(false);
    SetDispCritical(false), SetDispDamage(false), SetLabelDepth(0);

    const std::string digits = std::to_string(std::max(val, 0));
    _NumWidth = 0;
    for (std::size_t i = 0; i < _Sprite_Nums.size(); ++i) {
        Sprite& digit = *_Sprite_Nums[i];
        digit.Host().SetActive(i < digits.size());
        if (i >= digits.size()) continue;
        if (i > 0) _NumWidth -= _NumSpacing;
        digit.Host().SetPosition({-_NumWidth, 0});
        _NumWidth += static_cast<float>(digit.width);
        digit.Set(prefix + digits[digits.size() - 1 - i]);
    }
    _Root_Nums->SetPosition(_BasePos + Vec3{(_NumWidth - static_cast<float>(_Sprite_Nums[0]->width)) / 2, 0});
    play(delay, std::move(callback));
}
void BattleUIParameterNum::SetLabelDepth(int diff) {
    for (const Ref<Sprite>& digit : _Sprite_Nums) digit->depth = _Label_Depth + diff;
}
void BattleUIParameterNum::dispIcon(Sprite& icon, bool flag) {
    icon.Host().SetActive(flag);
    if (!flag) return;
    const auto width = static_cast<float>(icon.width);
    _Root_Nums->SetPosition(_Root_Nums->Position() + Vec3{width / 2, 0});
    icon.Host().SetPosition({static_cast<float>(_Sprite_Nums[0]->width) / 2 - _NumWidth - width / 2, 0});
}

void BattleUIParameterLabel::StartAction(int val, float delay, Call callback) {
    _Label->text = fmt::format("{}{} {}", _Str_Prefix, val, _Word);
    play(delay, std::move(callback));
}
void BattleUISimpleLabel::StartAction(Call callback) {
    _Label->text = _Word;
    play(0, std::move(callback));
}

void BattleUIGetBread::StartAction() {
    Sys::Tween()->ToWithPause(
        Tween::Position(&Host(), Host().Position() + Vec3{0, m_UpY}, m_EaseDuration).SetEase(m_Ease).OnComplete([this] {
            Host().Destroy();
        }));
}

// ---- The hand that shows a trace ------------------------------------------------------------------------------------

void BattleUIGridNavigation::StartPerform(const IconList& trace_list) {
    if (_isActive || trace_list.size() < 2) return;
    _TraceIconList = trace_list;
    _isActive = true;
    Host().SetActive(true);
    _SpriteCursor->Host().SetActive(true);
    RestartPerform();
}
void BattleUIGridNavigation::RestartPerform() {
    if (!_isActive) return;
    clearLines();
    _TraceIndex = 0;
    _AnimCursor->IsAnimEnd = true;
}
void BattleUIGridNavigation::StopPerform() {
    if (!_isActive) return;
    clearLines();
    _TraceIconList.clear();
    _isActive = false;
    Host().SetActive(false);
}
void BattleUIGridNavigation::LineDrawAll(const IconList& icon_list) {
    if (!_LineList.empty()) return;
    Host().SetActive(true);
    _SpriteCursor->Host().SetActive(_isActive);
    for (std::size_t i = 1; i < icon_list.size(); ++i) drawLine(*icon_list[i - 1], *icon_list[i], {1, 1, 1, 0.7f});
}

void BattleUIGridNavigation::OnLateFrame() {
    if (!_isActive || !_AnimCursor->IsAnimEnd) return;
    if (_TraceIndex + 1 == _TraceIconList.size()) {  // once more after a while
        if (_timer <= 0) _timer = 1.5f;
        if (NimbrelUtil::CheckSubTime(_timer)) RestartPerform();
        return;
    }
    const BattleIcon &from = *_TraceIconList[_TraceIndex], &to = *_TraceIconList[_TraceIndex + 1];
    drawLine(from, to, {1, 0, 0, 1});
    const Vec3 below{0, -60};
    _AnimCursor->_Pos_Start = Host().ToLocal(from.Host().WorldPosition()) + below;
    _AnimCursor->_Pos_End = Host().ToLocal(to.Host().WorldPosition()) + below;
    _AnimCursor->StartAnim();
    ++_TraceIndex;
}

void BattleUIGridNavigation::drawLine(const BattleIcon& from, const BattleIcon& to, Color color) {
    const Vec3 start = Host().ToLocal(from.Host().WorldPosition()), end = Host().ToLocal(to.Host().WorldPosition());
    const Ref<Widget> line = Instantiate(_Tex_Line, &Host());
    line->width = static_cast<int>((end - start).Length());
    line->color = color;
    line->Host().SetPosition((start + end) * 0.5f);
    line->Host().SetRotation({0, 0, std::atan2(end.y - start.y, end.x - start.x) * 180 / std::numbers::pi_v<float>});
    line->Host().SetActive(true);
    _LineList.push_back(line);
}
void BattleUIGridNavigation::clearLines() {
    for (const Ref<Widget>& line : _LineList) line->Host().Destroy();
    _LineList.clear();
}

}  // namespace zel
