#include "battle/ui/skill_board.h"

#include "app/services/sound.h"
#include "app/services/tween.h"
#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_def.h"
#include "data/player/agent_skills.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleUISkillIcon, Idx, IsExSkill, Collider, SelectFrame_Obj, Obj_Expect, Label_RestTurn, Label_LockTurn,
       Anim_LockTurn, Sprite_Icon, Anim_Blur, (Label_EnhanceCnt, Optional), (Label_UnlockCondition, Optional))
FIELDS(BattleUISkillBoard, (_SkillIcons, zel::Count{4}), _Root_BoardObj, _Obj_Lock, _Label_SkillName, _Label_SkillDesc,
       _Label_SkillRequireTurn, _Label_Invoke, _Label_DisableDesc, _BoardOpenY, _BoardOpenDuration, _BoardCloseY,
       _BoardCloseDuration, CloseSkillBorad)

// ---- A place for a skill --------------------------------------------------------------------------------------------

void BattleUISkillIcon::SetSkill(SKILL_ID id) {
    SkillID = id;
    IsEmpty = id == SKILL_ID{};
    Sprite_Icon->Host().SetActive(!IsEmpty);
    if (Label_UnlockCondition) Label_UnlockCondition->Host().SetActive(false);
    if (IsEmpty) return SetTurns(0, 0, false), SetEnhanceCnt(0);
    const UISkillParam param = SkillDef::GetSkillParam(id, false);
    const Ptr<Atlas> atlas = Atlas::Find(SkillDef::GetSkillAtlas(param._iconAtlas));
    const bool drawn = atlas && atlas->GetSprite(param._iconSpriteName);
    Sprite_Icon->Set(atlas, drawn ? param._iconSpriteName : "skill_EX");
}
void BattleUISkillIcon::SetTurns(int rest, int lock, bool able) {
    const auto show = [](Label& label, int turn) {
        label.Host().SetActive(turn > 0);
        label.text = std::to_string(turn);
    };
    show(*Label_RestTurn, rest), show(*Label_LockTurn, lock);
    Sprite_Icon->color = able ? Color{1, 1, 1, 1} : Params::UICmn()->Color_SkillIconDisable;
    Anim_Blur->Host().SetActive(able);
    able ? Anim_Blur->StartAnim() : Anim_Blur->StopAnim();
}
void BattleUISkillIcon::SetEnhanceCnt(int cnt) {
    if (!Label_EnhanceCnt) return;
    Label_EnhanceCnt->Host().SetActive(cnt >= 1);
    Label_EnhanceCnt->text = fmt::format("+{}", cnt);
}
void BattleUISkillIcon::SetUnlock(int lv) {
    if (!Label_UnlockCondition) return;
    Label_UnlockCondition->Host().SetActive(true);
    Label_UnlockCondition->text = fmt::format("Lv{}\nで開放", lv);
}

// ---- The board ------------------------------------------------------------------------------------------------------

void BattleUISkillBoard::OnCreate() {
    _Root_BoardObj->SetPosition({_Root_BoardObj->Position().x, _BoardCloseY});
    _Root_BoardObj->SetActive(false);
    _Obj_Lock->SetActive(false);
}

void BattleUISkillBoard::ApplySkillIcon() {
    static constexpr int kOpenAt[] = {1, 35, 65};  // levels
    const PlayerParam& pl = *_PlParam;
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) {
        const auto i = static_cast<std::size_t>(icon->Idx);
        if (icon->IsExSkill) {
            icon->SetSkill(AgentDef::GetExSkill(pl._agent_id));
            icon->SetTurns(0, 0, pl._has_ex_skill && !_isBoardLock);
        } else if (icon->Idx < pl._skill_num) {
            const int rest = pl._skill_rest_turns[i], lock = pl._skill_lock_turns[i];
            icon->SetSkill(SKILL_ID{pl._skills[i]});
            icon->SetTurns(rest, lock, !_isBoardLock && rest == 0 && lock == 0);
            icon->SetEnhanceCnt(pl._lv_skills[i] - 1);
        } else {
            icon->SetSkill({});
            icon->SetUnlock(kOpenAt[i]);
        }
    }
    SetDispSkillExpect();
}

void BattleUISkillBoard::SetDispBoardLock(bool flag) {
    if (std::exchange(_isBoardLock, flag) == flag) return;
    if (flag) StartClose();
    _Obj_Lock->SetActive(flag);
    ApplySkillIcon();
}
void BattleUISkillBoard::SetDispSkillExpect() {
    const SysBattle& battle = *Sys::Battle();
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons)
        icon->Obj_Expect->SetActive(icon->IsExSkill
                                        ? battle.IsExSkillExpect()
                                        : battle.IsSkillExpect() && battle.Setting().m_SkillExpectFrame == icon->Idx);
}
void BattleUISkillBoard::SetEnabledSkillCollider(bool flag) {
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) icon->Collider->SetEnabled(flag);
}

BTL_SKILL_ABLE BattleUISkillBoard::able(int idx) const {
    BattleRules& rules = *Sys::Battle()->m_Computer;
    return _SkillIcons[static_cast<std::size_t>(idx)]->IsExSkill ? rules.IsAbleInvokeExSkill()
                                                                 : rules.IsAbleInvokeSkill(_PlParam, idx);
}

void BattleUISkillBoard::OnClickSkillIcon(const Ref<BattleUISkillIcon>& icon) {
    if (_isBoardLock || icon->IsEmpty) return;
    if (Sys::Battle()->GetAutoBattleFlag()) return reserve(*icon);
    if (_isActiveAnim) return;
    const BTL_SKILL_ABLE status = able(icon->Idx);
    if (icon->Idx == _selectedSkillIdx) {
        if (status == BTL_SKILL_ABLE::INVOKE_OK) {
            BattleTurnManager& turns = *Sys::Battle()->m_TurnManager;
            icon->IsExSkill ? turns.RequestInvokeExSkill() : turns.RequestInvokeSkill(icon->Idx);
            StartClose();
        }
    } else {
        _selectedSkillIdx = icon->Idx;
        open(status);
        ApplyBoardSkillNameAndDesc();
    }
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SKILL_SELECT_1);
}

// For the automatic play, which uses it as soon as it can.
void BattleUISkillBoard::reserve(const BattleUISkillIcon& icon) {
    SysBattle& battle = *Sys::Battle();
    const auto i = static_cast<std::size_t>(icon.Idx);
    if (icon.IsExSkill)
        battle.SetSkillExpect(false, !battle.IsExSkillExpect(), 0);
    else if (_PlParam->_skill_rest_turns[i] <= 1)
        battle.IsSkillExpect() && battle.Setting().m_SkillExpectFrame == icon.Idx
            ? battle.SetSkillExpect(false, false, 0)
            : battle.SetSkillExpect(true, false, icon.Idx);
    SetDispSkillExpect();
}

void BattleUISkillBoard::open(BTL_SKILL_ABLE status) {
    const SKILL_ID skill = _SkillIcons[static_cast<std::size_t>(_selectedSkillIdx)]->SkillID;
    std::string why;
    switch (status) {
        case BTL_SKILL_ABLE::LOCK_TURN:
            why = "チェンジ後は一時的に使用不可";
            break;
        case BTL_SKILL_ABLE::REST_TURN:
            why = fmt::format("あと{}ターンで発動可",
                              _PlParam->_skill_rest_turns[static_cast<std::size_t>(_selectedSkillIdx)]);
            break;
        case BTL_SKILL_ABLE::CONDITION_NG:
            why = SkillDef::GetNotPossibleDescription(skill, 0);
            break;
        case BTL_SKILL_ABLE::GAUGE_SHORTAGE:
            why = "エナジーが不足しています";
            break;
        case BTL_SKILL_ABLE::CONDITION_NG_2:
            why = SkillDef::GetNotPossibleDescription(skill, 1);
            break;
        default:
            why = "現在使用不可";
    }
    const bool ok = status == BTL_SKILL_ABLE::INVOKE_OK;
    _Label_Invoke->Host().SetActive(ok);
    _Label_DisableDesc->Host().SetActive(!ok);
    _Label_DisableDesc->text = why;
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons)
        icon->SelectFrame_Obj->SetActive(icon->Idx == _selectedSkillIdx);
    if (std::exchange(_isOpened, true)) return;
    _Root_BoardObj->SetActive(true);
    slide(_BoardOpenY, _BoardOpenDuration, Ease::OutQuad);
}
void BattleUISkillBoard::StartClose() {
    if (_isActiveAnim || !_isOpened) return;
    _isOpened = false;
    _selectedSkillIdx = -1;
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) icon->SelectFrame_Obj->SetActive(false);
    slide(_BoardCloseY, _BoardCloseDuration, Ease::InQuad);
}
void BattleUISkillBoard::CloseSkillBorad() {
    StartClose();
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_CLOSE_1);
}
void BattleUISkillBoard::slide(float y, float duration, Ease ease) {
    _isActiveAnim = true;
    const Vec3 place{_Root_BoardObj->Position().x, y};
    Sys::Tween()->ToWithPause(
        Tween::Position(_Root_BoardObj, place, duration).SetEase(ease).EndWith(this).OnComplete([this] {
            _isActiveAnim = false;
            _Root_BoardObj->SetActive(_isOpened);
        }));
}

void BattleUISkillBoard::ApplyBoardSkillNameAndDesc() {
    if (!_isOpened) return;
    const BattleUISkillIcon& icon = *_SkillIcons[static_cast<std::size_t>(_selectedSkillIdx)];
    const PlayerParam& pl = *_PlParam;
    // Some grow with their agent.
    const int step = icon.SkillID == SKILL_ID::KYUJI_SHA           ? pl._is_kyuji_level
                     : icon.SkillID == SKILL_ID::BUILDUP_SIN       ? pl._is_babel_level
                     : icon.SkillID == SKILL_ID::ZINSOKUKADA_KETSU ? pl._current_order
                                                                   : 0;
    _Label_SkillName->text = SkillDef::GetSkillName(icon.SkillID);
    _Label_SkillDesc->text = SkillDef::GetDescription(icon.SkillID, step);
    _Label_SkillRequireTurn->Host().SetActive(!icon.IsExSkill);
    if (!icon.IsExSkill)
        _Label_SkillRequireTurn->text =
            fmt::format("再使用可能ターン：{}", pl._skill_require_turns[static_cast<std::size_t>(icon.Idx)]);
}

}  // namespace zel
