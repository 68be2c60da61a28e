// The leading agent's skills, or one of each member of a party. A tap shows what a skill does, a second one uses it; in
// automatic battle a tap reserves it.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

enum class BTL_SKILL_ABLE : int;
enum class SKILL_ID : int;
NUMBER_ID(AGENT_ID);

struct PlayerParam;

// It can't be used now; empty: it can.
std::string WhyNot(BTL_SKILL_ABLE able, SKILL_ID skill, int rest_turns, bool is_party);

class BattleUISkillIcon : public Component {
    COMPONENT(BattleUISkillIcon, Component)
    int Idx = 0;  // among the skills of the agent, or who of the party it is
    bool IsExSkill = false, IsEmpty = false;
    SKILL_ID SkillID{};
    Ref<TouchArea> Collider;
    Ref<SceneObject> SelectFrame_Obj, Obj_Expect, Obj_Lock;  // chosen; reserved; forbidden
    Ref<Label> Label_RestTurn, Label_LockTurn;
    Ref<AnimLocalScale> Anim_LockTurn;  // of an agent who has just come in

    void SetSkill(SKILL_ID id);
    void SetTurns(int rest, int lock, bool able);
    void SetEnhanceCnt(int cnt);
    void SetUnlock(int lv, SKILL_ID skill);  // an empty place, and what it will hold from that level on
    void SetOwner(AGENT_ID who);             // whose it is, in a party
    bool IsReady() const { return m_IsReady; }

  private:
    bool m_IsReady = false;
    Ref<Sprite> Sprite_Icon, Sprite_Owner;
    Ref<AnimLocalScale> Anim_Blur;  // it is ready
    Ref<Label> Label_EnhanceCnt, Label_UnlockCondition;
};

class BattleUISkillBoard : public Component {
    COMPONENT(BattleUISkillBoard, Component)
    List<Ref<BattleUISkillIcon>> _SkillIcons;  // three skills, the extra one, and a fourth for parties
    bool _isOpened = false, _isActiveAnim = false;

    void SetCache(const List<Ptr<PlayerParam>>& pl_params);
    void ApplySkillIcon(bool anim = false);
    void ApplyBoardSkillNameAndDesc();
    void PopLocks(int member);  // of whoever has just come in
    void SetDispBoardLock(bool flag);
    void SetDispSkillExpect();  // the marks of what is reserved
    void SetEnabledSkillCollider(bool flag);
    void OnClickSkillIcon(const Ref<BattleUISkillIcon>& icon);
    Ref<BattleUISkillIcon> IconOf(int member) const;  // of a party
    void StartClose();
    void CloseSkillBorad();  // by its own button

  protected:
    void OnCreate() override;

  private:
    bool isParty() const;  // perhaps of one: then it has the skills of parties, too
    int slotOf(const BattleUISkillIcon& icon) const { return isParty() ? 0 : icon.Idx; }
    const Ptr<PlayerParam>& userOf(const BattleUISkillIcon& icon) const {
        return m_Members[isParty() && !icon.IsExSkill ? static_cast<std::size_t>(icon.Idx) : 0];
    }
    BTL_SKILL_ABLE able(const BattleUISkillIcon& icon) const;
    void applyLeader();
    void applyParty(bool anim);
    void place();
    void open(BTL_SKILL_ABLE status);
    void slide(float y, float duration, Ease ease);
    void reserve(const BattleUISkillIcon& icon);

    List<Ptr<PlayerParam>> m_Members;
    Ref<BattleUISkillIcon> m_Selected;
    bool _isBoardLock = false;
    Ref<SceneObject> _Root_BoardObj, _Obj_Lock;
    Ref<Label> _Label_SkillName, _Label_SkillDesc, _Label_SkillRequireTurn, _Label_Invoke, _Label_DisableDesc;
    // Over a party, the sheet leaves everybody's values in sight.
    float _BoardOpenY = 0, m_PartyOpenY = 0, _BoardOpenDuration = 0.18f, _BoardCloseY = -200,
          _BoardCloseDuration = 0.15f;
    float m_IconGap = 96;
};

}  // namespace zel
