/*
 * Plays the numbers and words that pop up in battle and settles how they end. Each StartAction
 * prepares its text, if it has one, and hands over to BattlePopUp::play, which adds the delay to
 * the animations and starts them; the end of the fade closes the pop-up. KeepWithin, SetInCrowd
 * and the icons measure the label as it stands, so they come after StartAction, and an icon after
 * the last change of size.
 */
#include "battle/trace/pop_ups.h"

#include "data/defs/battle_def.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(BattlePopUp, (_Anim_Pos, Optional), _Anim_Alpha, (_Anim_Scale, Optional), _IsAutoKill)
FIELDS(BattleUIParameterNum, _Root_Nums, _Anim_Grow, _Label_Num, _Sprite_Hp, _Sprite_Dur, _Obj_Critical, _Obj_Damage,
       _Label_Depth)
FIELDS(BattleUISimpleLabel, _Label, _Word)
FIELDS(BattleUISimpleTexture, _Tex, _Label)

void BattlePopUp::play(float delay, Call callback, std::initializer_list<Ref<AnimTimed>> moves) {
    _IsAction = true, _IsEnd = false;
    Host().SetActive(true);
    // A callback takes over the ending: with one, the object is neither destroyed nor hidden here,
    // whatever _IsAutoKill says.
    _Anim_Alpha->EndCallback = [this, callback = std::move(callback)] {
        _IsEnd = true;
        if (callback) return callback();
        _IsAutoKill ? Host().Destroy() : Host().SetActive(false);
    };
    for (const Ref<AnimTimed>& move : moves)
        if (move) move->_EaseDelay += delay, move->StartAnim();
    _Anim_Alpha->_EaseDelay += delay;
    _Anim_Alpha->StartAnim();
}

void BattleUIParameterNum::StartAction(int val, BTL_NUM_COLOR color, float delay, Call callback) {
    static constexpr std::uint32_t kColors[] = {0xffffff, 0xff9aa8, 0x8effa0, 0xff8a68, 0xffe268,
                                                0x86c8ff, 0xd8a4ff, 0xb4ff7c, 0xfff4b0};
    _Sprite_Hp->Host().SetActive(false), _Sprite_Dur->Host().SetActive(false);
    SetDispCritical(false), SetDispDamage(false), SetLabelDepth(0);
    _Root_Nums->SetPosition({});
    _Label_Num->text = std::to_string(std::max(val, 0));
    _Label_Num->fontSize = val > 999 ? 44 : 60;  // neighbours can be told apart
    _Label_Num->color = Color::Hex(kColors[static_cast<std::size_t>(color)]);
    if (color != BTL_NUM_COLOR::CURE_RED && color != BTL_NUM_COLOR::CURE_GREEN) return play(delay, std::move(callback));
    // The number is set on the slide's source instead of sliding, so healing needs _Anim_Pos
    // although the field is optional.
    _Anim_Pos->StopAnim();
    Host().SetWorldPosition(_Anim_Pos->_Trans_Src->WorldPosition());
    play(delay, std::move(callback), {_Anim_Grow});
}
constexpr float kGap = 8;  // or two would be read as one
void BattleUIParameterNum::KeepWithin(float room) {
    const float most = room - kGap, own = static_cast<float>(_Label_Num->Width());
    // In a room of 108, 100 are free: a text 150 wide at size 60 gets size 40.
    if (own > most) _Label_Num->fontSize = static_cast<int>(static_cast<float>(_Label_Num->fontSize) * most / own);
}
void BattleUIParameterNum::SetInCrowd(int size, int side, bool is_critical, float room) {
    _Label_Num->fontSize = size;
    if (is_critical) _Label_Num->text += "!";
    KeepWithin(side ? room / 2 : room);
    // Half of the gap lies on each side of the middle: 92 wide on the left moves by -50 and covers
    // -96 to -4.
    SetDiffPos({static_cast<float>(side) * (static_cast<float>(_Label_Num->Width()) + kGap) / 2, 0});
}
void BattleUIParameterNum::dispIcon(Sprite& icon, bool flag) {
    icon.Host().SetActive(flag);
    const float left = static_cast<float>(_Label_Num->Width() + icon.width) / 2;
    icon.Host().SetPosition({-left, 0});
}

void BattleUISimpleLabel::StartAction(Call callback) {
    _Label->text = _Word;
    play(0, std::move(callback));
}

}  // namespace zel
