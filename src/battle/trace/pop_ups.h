// Numbers and words that rise over the board and the agents, and go by themselves. Each is copied from its template.
//
//   Instantiate(m_Res_Damage, parent)->StartAction(1250, BTL_NUM_COLOR::RED);
#pragma once

#include "battle/board/marks.h"
#include "engine/motion/tween.h"

namespace zel {

enum class BTL_NUM_COLOR : int;

// What they share: they play those of their animations that the template has, and end with the fade.
class BattlePopUp : public Component {
    COMPONENT(BattlePopUp, Component)
    using Call = std::function<void()>;
    Ref<AnimSlideTransToOfs> _Anim_Pos;
    Ref<AnimUIWidgetAlpha> _Anim_Alpha;
    Ref<AnimUIScale> _Anim_Scale;
    bool _IsAutoKill = true;  // otherwise it only hides

    bool IsAction() const { return _IsAction; }
    bool IsEnd() const { return _IsEnd; }

  protected:
    void play(float delay, Call callback) { play(delay, std::move(callback), {_Anim_Pos, _Anim_Scale}); }
    void play(float delay, Call callback, std::initializer_list<Ref<AnimTimed>> moves);

  private:
    bool _IsAction = false, _IsEnd = false;
};

// A number in the colour of its cause, with a picture before it when it is taken from something other than an enemy.
// It leaps up, but what heals grows where it stands.
class BattleUIParameterNum : public BattlePopUp {
    COMPONENT(BattleUIParameterNum, BattlePopUp)
    Ref<SceneObject> _Root_Nums;
    Ref<AnimUIScale> _Anim_Grow;
    Ref<Label> _Label_Num;
    Ref<Sprite> _Sprite_Hp, _Sprite_Dur;
    Ref<SceneObject> _Obj_Critical, _Obj_Damage;
    int _Label_Depth = 0;

    void StartAction(int val, BTL_NUM_COLOR color, float delay = 0, Call callback = {});
    // After that:
    // So wide at most, or it would cover its neighbours.
    void KeepWithin(float room);
    // One of many: words would cover the row above it. Beside another one it stands on the left (-1) or the right (1),
    // and both share the room.
    void SetInCrowd(int size, int side, bool is_critical, float room);
    void SetDispCritical(bool flag) { _Obj_Critical->SetActive(flag); }
    void SetDispDamage(bool flag) { _Obj_Damage->SetActive(flag); }
    void SetDispHpIcon(bool flag) { dispIcon(*_Sprite_Hp, flag); }
    void SetDispDurIcon(bool flag) { dispIcon(*_Sprite_Dur, flag); }
    void SetLabelDepth(int diff) { _Label_Num->depth = _Label_Depth + diff; }
    void SetDiffPos(Vec3 diff) { _Root_Nums->SetPosition(_Root_Nums->Position() + diff); }  // from where it is

  private:
    void dispIcon(Sprite& icon, bool flag);
};

class BattleUISimpleLabel : public BattlePopUp {
    COMPONENT(BattleUISimpleLabel, BattlePopUp)
    Ref<Label> _Label;
    std::string _Word;

    void StartAction(Call callback = {});
};

// The name of a state that an agent gets: a picture, or a plain text.
class BattleUISimpleTexture : public BattlePopUp {
    COMPONENT(BattleUISimpleTexture, BattlePopUp)
    Ref<Picture> _Tex;
    Ref<Label> _Label;

    void StartAction(Call callback = {}) { play(0, std::move(callback)); }
};

}  // namespace zel
