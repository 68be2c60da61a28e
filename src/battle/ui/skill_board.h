// The leading agent's skills. A tap shows what a skill does, a second one uses it; in automatic battle a tap reserves
// it.
#pragma once

#include "battle/model/sides.h"
#include "battle/records/player_param.h"
#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

class BattleUISkillIcon : public Component {
    COMPONENT(BattleUISkillIcon, Component)
    int Idx = 0;  // the last one is the extra skill
    bool IsExSkill = false, IsEmpty = false;
    SKILL_ID SkillID{};
    Ref<TouchArea> Collider;
    Ref<SceneObject> SelectFrame_Obj, Obj_Expect;  // chosen; reserved
    Ref<Label> Label_RestTurn, Label_LockTurn;
    Ref<AnimLocalScale> Anim_LockTurn;  // of an agent who has just come in

    void SetSkill(SKILL_ID id);
    void SetTurns(int rest, int lock, bool able);
    void SetEnhanceCnt(int cnt);
    void SetUnlock(int lv);  // an empty place that opens at that level

  private:
    Ref<Sprite> Sprite_Icon;
    Ref<AnimLocalScale> Anim_Blur;  // it is ready
    Ref<Label> Label_EnhanceCnt, Label_UnlockCondition;
};

class BattleUISkillBoard : public Component {
    COMPONENT(BattleUISkillBoard, Component)
    List<Ref<BattleUISkillIcon>> _SkillIcons;  // three skills, then the extra one
    bool _isOpened = false, _isActiveAnim = false;

    void SetCache(const Ptr<PlayerParam>& pl_param) { _PlParam = pl_param; }
    void ApplySkillIcon();
    void ApplyBoardSkillNameAndDesc();
    void SetDispBoardLock(bool flag);
    void SetDispSkillExpect();  // the marks of what is reserved
    void SetEnabledSkillCollider(bool flag);
    void OnClickSkillIcon(const Ref<BattleUISkillIcon>& icon);
    void StartClose();
    void CloseSkillBorad();  // by its own button

  protected:
    void OnCreate() override;

  private:
    BTL_SKILL_ABLE able(int idx) const;
    void open(BTL_SKILL_ABLE status);
    void slide(float y, float duration, Ease ease);
    void reserve(const BattleUISkillIcon& icon);

    Ptr<PlayerParam> _PlParam;
    int _selectedSkillIdx = -1;
    bool _isBoardLock = false;
    Ref<SceneObject> _Root_BoardObj, _Obj_Lock;
    Ref<Label> _Label_SkillName, _Label_SkillDesc, _Label_SkillRequireTurn, _Label_Invoke, _Label_DisableDesc;
    float _BoardOpenY = 0, _BoardOpenDuration = 0.18f, _BoardCloseY = -200, _BoardCloseDuration = 0.15f;
};

}  // namespace zel
