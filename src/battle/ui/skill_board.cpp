/*
 * Drives the row of skill icons in battle and the sheet that explains the chosen one. SetCache
 * takes the members and lays out the icons, then ApplySkillIcon fills these from the members'
 * skills and turn counts, so the members must be set first. A first tap picks an icon and slides
 * the sheet up; a second tap on it sends the request to the turn manager and slides the sheet
 * down. In automatic battle a tap toggles a reservation instead. The selection, the open flag and
 * the running slide are shared by the tap, open and close steps, so their order matters.
 */
#include "battle/ui/skill_board.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/tween.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/status_parts.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "engine/record/fields.h"
#include "ui/widgets/face.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

FIELDS(BattleUISkillIcon, Idx, IsExSkill, Collider, SelectFrame_Obj, Obj_Expect, Obj_Lock, Label_RestTurn,
       Label_LockTurn, Anim_LockTurn, Sprite_Icon, Sprite_Owner, Anim_Blur, (Label_EnhanceCnt, Optional),
       (Label_UnlockCondition, Optional))
FIELDS(BattleUISkillBoard, (_SkillIcons, zel::Count{5}), _Root_BoardObj, _Obj_Lock, _Label_SkillName, _Label_SkillDesc,
       _Label_SkillRequireTurn, _Label_Invoke, _Label_DisableDesc, _BoardOpenY, m_PartyOpenY, _BoardOpenDuration,
       _BoardCloseY, _BoardCloseDuration, m_IconGap, CloseSkillBorad)

std::string WhyNot(BTL_SKILL_ABLE able, SKILL_ID skill, int rest_turns, bool is_party) {
    // The empty text for INVOKE_OK is not seen on the sheet, because open hides the reason label
    // in that case. The turn count is used for REST_TURN alone, with a longer sentence for a
    // party. A status without its own case gets the default text.
    switch (able) {
        case BTL_SKILL_ABLE::INVOKE_OK:
            return "";
        case BTL_SKILL_ABLE::LOCK_TURN:
            return "チェンジ後は一時的に使用不可";
        case BTL_SKILL_ABLE::REST_TURN:
            return is_party ? fmt::format("再使用可能まであと{}ターン", rest_turns)
                            : fmt::format("あと{}ターンで発動可", rest_turns);
        case BTL_SKILL_ABLE::CONDITION_NG:
            return SkillDef::GetNotPossibleDescription(skill, 0);
        case BTL_SKILL_ABLE::CONDITION_NG_2:
            return SkillDef::GetNotPossibleDescription(skill, 1);
        case BTL_SKILL_ABLE::GAUGE_SHORTAGE:
            return "エナジーが不足しています";
        default:
            return is_party ? "現在使用できません" : "現在使用不可";
    }
}

// ---- A place for a skill --------------------------------------------------------------------------------------------

void BattleUISkillIcon::SetSkill(SKILL_ID id) {
    SkillID = id;
    // Emptiness follows from the id, zero meaning no skill. Taps and the party's readiness test
    // rely on this flag, so change the id through here.
    IsEmpty = id == SKILL_ID{};
    Sprite_Icon->Host().SetActive(!IsEmpty);
    if (Label_UnlockCondition) Label_UnlockCondition->Host().SetActive(false);
    // An empty place stops here with both counters hidden, not ready and without a plus mark, and
    // no picture is looked up.
    if (IsEmpty) return SetTurns(0, 0, false), SetEnhanceCnt(0);
    ShowSkillIcon(*Sprite_Icon, id);
}
void BattleUISkillIcon::SetTurns(int rest, int lock, bool able) {
    const auto show = [](Label& label, int turn) {
        // A count of 0 hides its label, so the text written below it is seen from 1 upwards.
        label.Host().SetActive(turn > 0);
        label.text = std::to_string(turn);
    };
    show(*Label_RestTurn, rest), show(*Label_LockTurn, lock);
    Sprite_Icon->color = able ? Color{1, 1, 1, 1} : Params::UICmn()->Color_SkillIconDisable;
    // applyParty compares this with the value before the update to catch the moment a skill
    // becomes ready.
    m_IsReady = able;
    Anim_Blur->Host().SetActive(able);
    Run(*Anim_Blur, able);
}
void BattleUISkillIcon::SetEnhanceCnt(int cnt) {
    if (!Label_EnhanceCnt) return;
    Label_EnhanceCnt->Host().SetActive(cnt >= 1);
    Label_EnhanceCnt->text = fmt::format("+{}", cnt);
}
void BattleUISkillIcon::SetUnlock(int lv, SKILL_ID skill) {
    // Clearing comes first because it hides the picture and the condition label and sets the
    // disabled colour, which the lines below then override. The place stays empty in the sense of
    // IsEmpty, so a tap on the previewed skill does nothing.
    SetSkill({});
    Sprite_Icon->Host().SetActive(skill != SKILL_ID{});
    ShowSkillIcon(*Sprite_Icon, skill);
    Sprite_Icon->color = {0.4f, 0.45f, 0.55f, 0.5f};
    if (!Label_UnlockCondition) return;
    Label_UnlockCondition->Host().SetActive(true);
    Label_UnlockCondition->text = fmt::format("Lv{}\nで開放", lv);
}

void BattleUISkillIcon::SetOwner(AGENT_ID who) { ShowFace(*Sprite_Owner, who); }

// ---- The board ------------------------------------------------------------------------------------------------------

void BattleUISkillBoard::OnCreate() {
    // The sheet starts at its closed height, so the first opening slides from there. The x
    // position is kept, here as in slide.
    _Root_BoardObj->SetPosition({_Root_BoardObj->Position().x, _BoardCloseY});
    _Root_BoardObj->SetActive(false);
    _Obj_Lock->SetActive(false);
}

// The battle mode decides, not the number of members, so a party of one still counts as a party.
bool BattleUISkillBoard::isParty() const { return Sys::Battle()->Setting().IsBattleModeTag(); }
void BattleUISkillBoard::SetCache(const List<Ptr<PlayerParam>>& pl_params) {
    m_Members = pl_params;
    // This places the icons but does not fill them; ApplySkillIcon has to follow for the new
    // members to be seen.
    StartClose();  // it tells of somebody else
    place();
}
// Side by side, closer together when there are more of them.
void BattleUISkillBoard::place() {
    List<Ref<BattleUISkillIcon>> shown;
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) {
        // A party shows one icon for each member, a single agent the first three; the extra skill
        // is shown in both cases.
        icon->Host().SetActive(icon->IsExSkill || (isParty() ? icon->Idx < m_Members.Count() : icon->Idx < 3));
        if (icon->Host().ActiveSelf()) shown.push_back(icon);
    }
    // False sorts before true, so the extra skill goes to the right end while the others keep
    // their order.
    std::ranges::stable_sort(shown, {}, [](const Ref<BattleUISkillIcon>& icon) { return icon->IsExSkill; });
    // Up to four icons keep full size. With five, last is 4 and size is 4 / 5 = 0.8; at a gap of
    // 96 they stand at -153.6, -76.8, 0, 76.8 and 153.6, centred on the board.
    const float last = static_cast<float>(shown.Count() - 1), size = std::min(1.0f, 4 / (last + 1));
    for (std::size_t i = 0; i < shown.size(); ++i) {
        shown[i]->Host().SetPosition({(static_cast<float>(i) - last / 2) * m_IconGap * size, 0});
        shown[i]->Host().SetScale(size);
    }
}

void BattleUISkillBoard::ApplySkillIcon(bool anim) {
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons)
        if (icon->IsExSkill) {
            icon->SetSkill(isParty() ? BattleDef::GetTagExSkill() : AgentDef::GetExSkill(m_Members[0]->_agent_id));
            // The extra skill shows no turn counts here; its readiness comes from the player's
            // flag and the board lock.
            icon->SetTurns(0, 0, Sys::Battle()->Setting().m_PlParam->_has_ex_skill && !_isBoardLock);
        }
    isParty() ? applyParty(anim) : applyLeader();
    SetDispSkillExpect();
}

void BattleUISkillBoard::applyLeader() {
    const PlayerParam& pl = *m_Members[0];
    const agent_master_tblRow& agent = AgentDef::GetAgent(pl._agent_id);
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) {
        if (icon->IsExSkill || icon->Idx >= 3) continue;
        const auto i = static_cast<std::size_t>(icon->Idx);
        icon->SetOwner({});
        // Places below the agent's skill count hold a usable skill, the rest a preview of what a
        // level will open.
        if (icon->Idx < pl._skill_num) {
            const int rest = pl._skill_rest_turns[i], lock = pl._skill_lock_turns[i];
            icon->SetSkill(SKILL_ID{pl._skills[i]});
            icon->SetTurns(rest, lock, !_isBoardLock && rest == 0 && lock == 0);
            // The plus mark counts levels above the first: level 3 shows +2, and level 1 gives 0,
            // which hides it.
            icon->SetEnhanceCnt(pl._lv_skills[i] - 1);
        } else {
            // The unlock table counts places from 1, hence Idx + 1. The second and third places
            // preview the agent's own skill, while the first has none and passes 0, which hides
            // the picture.
            icon->SetUnlock(AgentDef::GetSkillsFrameUnlockLevel(icon->Idx + 1),
                            SKILL_ID{icon->Idx == 1   ? agent._skill_02
                                     : icon->Idx == 2 ? agent._skill_03
                                                      : 0});
        }
    }
}

// Whoever gets ready shows it.
void BattleUISkillBoard::applyParty(bool anim) {
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) {
        if (icon->IsExSkill || icon->Idx >= m_Members.Count()) continue;
        const PlayerParam& pl = *m_Members[icon->Idx];
        // Must be read before SetSkill and SetTurns, which both can overwrite it.
        const bool was_ready = icon->IsReady();
        // How long a boss's ban holds is not told.
        const int ban = pl.IsSkillDisable() && pl._is_skill_disable_boss_effect < 1 ? pl._is_skill_disable : 0;
        // A ban replaces the member's own lock count. Banned for 2 turns without a boss effect,
        // the icon shows 2; under a boss effect ban is 0 and no number appears, just the lock
        // object.
        const int lock = pl.IsSkillDisable() ? ban : pl._skill_lock_turns[0];
        // One number at a time: the rest count is held back while a lock count or a ban applies.
        const int rest = lock > 0 || pl.IsSkillDisable() ? 0 : pl._skill_rest_turns[0];
        icon->Obj_Lock->SetActive(pl.IsSkillDisable());
        icon->SetOwner(pl._agent_id);
        icon->SetSkill(SKILL_ID{pl._skills[0]});
        // The ban is tested apart from the counts, since a boss's ban leaves both at 0 and would
        // otherwise look ready. IsEmpty is already up to date, as SetSkill has run.
        icon->SetTurns(
            rest, lock,
            !_isBoardLock && !pl.IsDie() && !pl.IsSkillDisable() && rest == 0 && lock == 0 && !icon->IsEmpty);
        // The effect and sound belong to the change from not ready to ready, and just when the
        // caller asked for them, so a plain refresh stays quiet.
        if (!anim || was_ready || !icon->IsReady()) continue;
        const Vec3 at = icon->Host().WorldPosition();
        Sys::Effect()->CreateEffect(EFFECT_NO{166}, at.x, at.y, 0.7f);
        Sys::Sound()->PlaySE(SE_NAME::BATTLE_SKILL_MAX);
    }
}

Ref<BattleUISkillIcon> BattleUISkillBoard::IconOf(int member) const {
    // The extra skill is passed over because its Idx does not stand for a member. The result is
    // null when no icon has the number.
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons)
        if (!icon->IsExSkill && icon->Idx == member) return icon;
    return nullptr;
}

// Goes by the lock label's visibility, which SetTurns sets, so the icons must be refreshed before
// this. Outside a party the member number is ignored and each locked skill pops.
void BattleUISkillBoard::PopLocks(int member) {
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons)
        if (!icon->IsExSkill && (!isParty() || icon->Idx == member) && icon->Label_LockTurn->Host().ActiveSelf())
            icon->Anim_LockTurn->StartAnim();
}

void BattleUISkillBoard::SetDispBoardLock(bool flag) {
    // The flag is stored before the refresh below, which reads it to grey the icons out. Setting
    // the same value again changes nothing.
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

BTL_SKILL_ABLE BattleUISkillBoard::able(const BattleUISkillIcon& icon) const {
    BattleRules& rules = *Sys::Battle()->m_Computer;
    // In a party, icon 2 asks about member 2 and skill slot 0; for a single agent it asks about
    // member 0 and slot 2.
    return icon.IsExSkill ? rules.IsAbleInvokeExSkill() : rules.IsAbleInvokeSkill(userOf(icon), slotOf(icon));
}

void BattleUISkillBoard::OnClickSkillIcon(const Ref<BattleUISkillIcon>& icon) {
    // The extra skill has no single user, so nobody's death blocks it at this point.
    if (_isBoardLock || icon->IsEmpty || (!icon->IsExSkill && userOf(*icon)->IsDie())) return;
    // Comes before the slide check because a reservation does not move the sheet.
    if (Sys::Battle()->GetAutoBattleFlag()) return reserve(*icon);
    if (_isActiveAnim) return;
    const BTL_SKILL_ABLE status = able(*icon);
    if (icon == m_Selected) {
        // The status is asked anew on each tap, so a skill that can't be used leaves the sheet
        // open on the second one.
        if (status == BTL_SKILL_ABLE::INVOKE_OK) {
            BattleTurnManager& turns = *Sys::Battle()->m_TurnManager;
            if (icon->IsExSkill)
                turns.RequestInvokeExSkill();
            else
                isParty() ? turns.RequestInvokeTagSkill(icon->Idx) : turns.RequestInvokeSkill(icon->Idx);
            StartClose();
        }
    } else {
        // open reads the selection, and the text step returns early until open has set the flag,
        // so these three stay in this order.
        m_Selected = icon;
        open(status);
        ApplyBoardSkillNameAndDesc();
    }
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SKILL_SELECT_1);
}

// For the automatic play, which uses it as soon as it can.
void BattleUISkillBoard::reserve(const BattleUISkillIcon& icon) {
    SysBattle& battle = *Sys::Battle();
    // Each call passes at most one true flag. Tapping a reserved skill again takes it back. An
    // ordinary skill with 2 or more turns to rest is left as it was.
    if (icon.IsExSkill)
        battle.SetSkillExpect(false, !battle.IsExSkillExpect(), 0);
    else if (userOf(icon)->_skill_rest_turns[slotOf(icon)] <= 1)
        battle.IsSkillExpect() && battle.Setting().m_SkillExpectFrame == icon.Idx
            ? battle.SetSkillExpect(false, false, 0)
            : battle.SetSkillExpect(true, false, icon.Idx);
    SetDispSkillExpect();
}

void BattleUISkillBoard::open(BTL_SKILL_ABLE status) {
    const int rest = m_Selected->IsExSkill ? 0 : userOf(*m_Selected)->_skill_rest_turns[slotOf(*m_Selected)];
    const bool ok = status == BTL_SKILL_ABLE::INVOKE_OK;
    _Label_Invoke->Host().SetActive(ok);
    _Label_DisableDesc->Host().SetActive(!ok);
    _Label_DisableDesc->text = WhyNot(status, m_Selected->SkillID, rest, isParty());
    for (const Ref<BattleUISkillIcon>& icon : _SkillIcons) icon->SelectFrame_Obj->SetActive(icon == m_Selected);
    // Choosing another icon while the sheet is up changes the labels and the frame without a new
    // slide.
    if (std::exchange(_isOpened, true)) return;
    _Root_BoardObj->SetActive(true);
    // The height depends on the member count, so a party of one opens to the single agent's
    // height.
    slide(m_Members.size() > 1 ? m_PartyOpenY : _BoardOpenY, _BoardOpenDuration, Ease::OutQuad);
}
void BattleUISkillBoard::StartClose() {
    // A call during a slide is dropped, not queued.
    if (_isActiveAnim || !_isOpened) return;
    // Cleared before the slide, whose end uses it to decide whether the sheet stays active.
    _isOpened = false;
    m_Selected = nullptr;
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
            // After opening the flag is true and the sheet stays; after closing it is false and
            // the sheet is switched off once it is down.
            _Root_BoardObj->SetActive(_isOpened);
        }));
}

void BattleUISkillBoard::ApplyBoardSkillNameAndDesc() {
    // While the flag is set a selection exists, since opening follows the choice and closing
    // clears both.
    if (!_isOpened) return;
    const BattleUISkillIcon& icon = *m_Selected;
    const PlayerParam& pl = *userOf(icon);
    // Some grow with their agent.
    const auto any = [&](SKILL_ID one, SKILL_ID other) { return icon.SkillID == one || icon.SkillID == other; };
    // The step picks the wording of the description. Skills outside these three pairs use 0.
    const int step = any(SKILL_ID::KYUJI_SHA, SKILL_ID::KYUJI_GI)                   ? pl._is_kyuji_level
                     : any(SKILL_ID::BUILDUP_SIN, SKILL_ID::BUILDUP_ZOU)            ? pl._is_babel_level
                     : any(SKILL_ID::ZINSOKUKADA_KETSU, SKILL_ID::ZINSOKUKADA_SHOU) ? pl._current_order
                                                                                    : 0;
    _Label_SkillName->text = SkillDef::GetSkillName(icon.SkillID);
    _Label_SkillDesc->text = SkillDef::GetDescription(icon.SkillID, step);
    _Label_SkillRequireTurn->Host().SetActive(!icon.IsExSkill);
    if (!icon.IsExSkill)
        _Label_SkillRequireTurn->text = fmt::format("再使用可能ターン：{}", pl._skill_require_turns[slotOf(icon)]);
}

}  // namespace zel
