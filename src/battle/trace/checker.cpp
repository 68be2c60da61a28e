/*
 * Turns a finger's movement over the board into a line of linked panels, previews what that line
 * would bring, and decides on release whether it counts. Execute drives the states: a touch on a
 * fitting panel leads to COMBO_HOLD, letting go to COMBO_RELEASE, and a later call settles the
 * line in ProcOnRelease. m_ComboList is the shared core: AddCombo and RemoveCombo change it
 * together with the counters and line effects, then refresh the preview through foretell and
 * showCount. SetUp has to run first, because the other methods use the pointers it stores without
 * checking them.
 */
#include "battle/trace/checker.h"

#include "app/services/effect.h"
#include "app/services/input.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/random.h"
#include "app/util/rules.h"
#include "battle/agent/shells.h"
#include "battle/board/board_picture.h"
#include "battle/board/enemy_picture.h"
#include "battle/board/marks.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/original_panels.h"
#include "battle/model/screen.h"
#include "battle/model/views.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/limit_combo.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/sound.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/quest_data.h"
#include "engine/base/input.h"
#include "engine/record/fields.h"
#include "engine/widget/collider.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"

namespace zel {

using KIND = BTL_ICON_KIND;

FIELDS(TraceComboChecker, m_IsTouchLockMode, m_Trace_Focus, m_Label_TotalPlAtk, m_Label_TotalPercent, m_Label_TotalKind,
       m_LimitCombo, m_Switch_TotalKind, m_Anim_TotalKind, m_LineSpriteEffecter, m_LineEffecter)

namespace {

BattleShow& Show() { return *Sys::Battle()->m_Performer; }

}  // namespace

void TraceComboChecker::SetUp() {
    const SysBattle& battle = *Sys::Battle();
    m_BtlSetting = battle.m_Setting;
    m_PlParam = m_BtlSetting->m_PlParam;
    m_IconManager = battle.m_IconManager;
    m_Computer = &Computer();
    const BattleCmnParam& param = *Params::Battle();
    m_Label_TotalPlAtk->Host().SetPosition({param.TotalPlAtkLabelOfsX, param.TotalPlAtkLabelOfsY});
    // Shares its place with the attack label. That works because begin shows one or the other,
    // never both: attack against energy or repair.
    m_Label_TotalPercent->Host().SetPosition({param.TotalPlAtkLabelOfsX, param.TotalPlAtkLabelOfsY});
    m_Label_TotalKind->Host().SetPosition({param.TotalKindLabelOfsX, param.TotalKindLabelOfsY});
    m_Trace_Focus->SetDisp(false);
}

// In lock mode the line follows the pointer with no finger held down, so the place comes from a
// different source.
Vec2 TraceComboChecker::pointer() const { return m_IsTouchLockMode ? Input::Pointer() : Sys::Input()->GetTouchPos(); }

Ref<BattleIcon> TraceComboChecker::GetTouchedBattleIcon(Vec2 touch_pos) {
    const std::optional<Vec3> place = View::ToWorld(touch_pos, SceneLayer::BattleIcon);
    const Ref<CircleCollider> hit = place ? CircleCollider::Hit(*place, SceneLayer::BattleIcon) : nullptr;
    if (!hit) return nullptr;
    // The collider may sit on a separate object that refers to the panel's picture; without such a
    // reference, the picture is looked for on the collider's own object.
    const Ref<BattleIconReference> side = hit->Get<BattleIconReference>();
    const Ref<PanelPicture> panel = side ? side->_BattleIcon : hit->Get<PanelPicture>();
    return panel ? panel->m_Icon : nullptr;
}

void TraceComboChecker::closeSkillBoard() {
    if (const Ref<BattleScreen>& screen = Sys::Battle()->m_UIController) screen->CloseSkillBoard();
}

// The kind to match is m_NowSelectKind, so that must be set before the call. The flag given to
// IsTrace combines the same two conditions that AddCombo tests before it breaks a rock.
bool TraceComboChecker::isChain(const BattleIcon& icon) const {
    return NimbrelUtil::IsSameNormalizeKind(m_NowSelectKind, icon.m_Kind) &&
           icon.IsTrace(!isTag() && m_PlParam->_is_special_rock_break);
}

// ---- The finger -----------------------------------------------------------------------------------------------------

bool TraceComboChecker::Execute() {
    const SysBattle& battle = *Sys::Battle();
    // While the pause screen is open nothing moves on, not even a release that is waiting to be
    // settled.
    if (battle.m_UIController->isOpenPause) return false;
    // True tells the caller that a valid line stands in m_ComboList. A refused line sets the state
    // back to FREE and the call runs on, so a new touch can start a line at once.
    if (IsComboRelease() && ProcOnRelease()) return true;
    const SysInput& input = *Sys::Input();

    if (m_State == STATE::FREE && input.GetTrg()) {
        if (battle.GetAutoBattleFlag()) return false;
        // A quick finger may have left its first panel already, so the line starts from the first
        // place of the way, not from the present one.
        const std::vector<Vec2>& way = input.GetTouchWay();
        m_Place = way.empty() ? input.GetTouchPos() : way.front();
        const Ref<SceneObject> taker = TouchCamera::Hit(m_Place);
        if (taker && taker->Layer() != SceneLayer::BattleIcon) return false;  // it lies above the board
        const Ref<BattleIcon> icon = GetTouchedBattleIcon(m_Place);
        if (!icon) return false;
        // ProcOnRelease leaves a valid line in the list, and begin only appends, so the old panels
        // must go before a new line starts.
        m_ComboList.clear();
        const IconList& lock = m_IconManager->m_IconLockTrace;
        // With a locked trace, the line has to start on the first locked panel.
        if (!lock.empty() && lock[0] != icon) return false;
        // Set before isChain, which compares with it. For this first panel the kinds therefore
        // agree, and IsTrace alone decides.
        m_NowSelectKind = icon->m_Kind;
        if (isChain(*icon)) {
            begin(icon);
            // The first place is where the line began, so it only finds the panel already held,
            // which hold ignores; later places add the panels the finger has crossed since.
            for (const Vec2 place : way) follow(place);
        }
        closeSkillBoard();
    } else if (IsHold()) {
        // Once set, the cancel stays set until ProcOnRelease has read it, even if the button is
        // let go earlier.
        m_IsTraceCancel |= m_IsTouchLockMode ? Input::SecondaryPressed() : input.IsCanceled();
        if (!m_IsTouchLockMode)
            for (const Vec2 place : input.GetTouchWay()) follow(place);
        // In lock mode a cancel or a new press ends the line. Otherwise lifting the finger ends
        // it, so a cancel there shows its effect only on release.
        if (m_IsTouchLockMode ? m_IsTraceCancel || input.GetTrg() : !input.GetOn()) {
            m_State = STATE::COMBO_RELEASE;
            return false;
        }
        m_Trace_Focus->Follow(pointer());
        follow(pointer());
    }
    return false;
}

// Between two places of a quick finger there may be several panels.
void TraceComboChecker::follow(Vec2 place) {
    constexpr float kStep = 30;  // a quarter of a panel
    // The exchange makes the end of this stretch the start of the next, so no part of the finger's
    // way is skipped between calls.
    const Vec2 start = std::exchange(m_Place, place), way = place - start;
    // A way of 100 units gives ceil(100 / 30) = 4 steps of 25 units. The lower bound of 1 prevents
    // a division by zero and still tests a resting finger; the upper bound limits the lookups for
    // a very long jump.
    const int steps = std::clamp(static_cast<int>(std::ceil(way.Length() * View::UnitsPerPixel() / kStep)), 1, 100);
    for (int i = 1; i <= steps; ++i) {
        const Vec2 at = start + way * (static_cast<float>(i) / static_cast<float>(steps));
        // Several steps may hit the same panel. That does no harm, since hold ignores the panel at
        // the end of the line.
        if (const Ref<BattleIcon> icon = GetTouchedBattleIcon(at); icon && isChain(*icon)) hold(icon);
    }
}

void TraceComboChecker::begin(const Ref<BattleIcon>& icon) {
    m_State = STATE::COMBO_HOLD;
    // Must come before AddCombo, which counts the first panel.
    m_FlushGunCnt = m_FlushEnergyCnt = m_FlushRepairCnt = m_FlushHerbCnt = 0;
    const KIND kind = NimbrelUtil::GetNormalizeKind(m_NowSelectKind);
    m_Trace_Focus->SetDisp(true);
    m_Trace_Focus->Follow(pointer());
    m_Switch_TotalKind->SetDisp(static_cast<int>(kind));
    m_Label_TotalPlAtk->Host().SetActive(kind == KIND::ATTACK);
    m_Label_TotalPercent->Host().SetActive(kind == KIND::ENERGY ||
                                           (kind == KIND::REPAIR && !isTag() && m_PlParam->IsArmorBreak()));
    AddCombo(icon);
    PictureOfBoard().SetSelecting(m_NowSelectKind, true);
}

// One panel on, or one back.
void TraceComboChecker::hold(const Ref<BattleIcon>& icon) {
    const std::size_t count = m_ComboList.size();
    // Touching the last panel but one takes back the last. With A, B, C held, B removes C, while A
    // and C change nothing, so no panel enters the line twice. The first panel stays, because
    // removal needs more than one.
    if (m_ComboList.Contains(icon)) {
        if (count > 1 && m_ComboList[count - 2] == icon) RemoveCombo();
        return;
    }
    const IconList& lock = m_IconManager->m_IconLockTrace;
    // The number of panels held is also the index of the next one in the lock: with two held, only
    // lock[2] may join, and a completed lock admits nothing more.
    if (!lock.empty() && (count >= lock.size() || lock[count] != icon)) return;
    // The list is not empty here, as begin has added the first panel. Any of the eight neighbours
    // may follow, diagonals included.
    const BattleIcon& last = *m_ComboList.back();
    if (std::abs(icon->m_Row - last.m_Row) <= 1 && std::abs(icon->m_Col - last.m_Col) <= 1) AddCombo(icon);
}

void TraceComboChecker::AddCombo(const Ref<BattleIcon>& icon) {
    // Comes first, since the preview, the count and the pitch of the sound below all read the list
    // with the new panel in it.
    m_ComboList.push_back(icon);
    // The rock's status changes as soon as the line reaches it, not on release, and RemoveCombo
    // does not set it back.
    if (!isTag() && m_PlParam->_is_special_rock_break && icon->IsRock()) {
        PictureOf(*icon).m_Sprite_Status2->color.a = 1;
        PictureOf(*icon).m_Sprite_Status2->Host().SetPosition({});
        PictureOf(*icon).m_Anim_Status2_Hide_Scale->StartAnim();
        PictureOf(*icon).m_Anim_Status2_Blink->StopAnim();
        Show().flushEffect_Rock(icon);
        icon->ApplyStatus(BTL_ICON_STATUS::NORMAL, true);
    }
    PictureOf(*icon).SetTracingTween(true);
    m_LineSpriteEffecter->AddTarget(icon);
    m_LineEffecter->AddTarget(&icon->Host());
    if (icon->IsGet()) {
        if (int* const count = counter(*icon)) ++*count;
        announce(icon);
    }
    // Has to precede playTraceSE: it decides whether an enemy is shown as dying, and the sound
    // depends on that.
    foretell();
    showCount(true);
    playTraceSE(*icon, PictureOf(*icon).m_EnemyLook && PictureOf(*icon).m_EnemyLook->m_IsDispEmDeath);
}

void TraceComboChecker::RemoveCombo() {
    const Ref<BattleIcon> icon = m_ComboList.back();
    m_ComboList.pop_back();
    PictureOf(*icon).SetTracingTween(false);
    m_LineSpriteEffecter->DeleteLastLine();
    m_LineEffecter->DeleteLastLine();
    // The same tests as in AddCombo, so that each panel takes off exactly what it added.
    if (icon->IsGet())
        if (int* const count = counter(*icon)) --*count;
    // foretell visits only panels still in the line, so the mark on this one must be cleared here.
    if (icon->IsEnemy()) PictureOf(*icon).SetDispEmDeath(false, 0);
    foretell();
    showCount(false);
    Sys::Sound()->PlaySE(SE_NAME::TRACE_BACK_01);
}

// Takes a ready line without a finger. The next Execute that is not paused settles it in
// ProcOnRelease by the same conditions as a traced one.
void TraceComboChecker::Draw(const IconList& line) {
    take(line);
    m_State = STATE::COMBO_RELEASE;
}

// Whatever the line has promised is no longer shown, whether it counts or not.
void TraceComboChecker::endPreview() {
    m_LineSpriteEffecter->ClearEffect();
    m_LineEffecter->ClearEffect();
    m_Trace_Focus->SetDisp(false);
    SetDispLimitCombo(false);
    if (!m_IconManager->m_GridMap->m_View) return;  // nobody looks
    PictureOfBoard().SetSelecting(m_NowSelectKind, false);
    for (const Ref<BattleIcon>& icon : m_ComboList) {
        if (icon->IsEnemy()) PictureOf(*icon).SetDispEmDeath(false, 0);
        PictureOf(*icon).SetTracingTween(false);
    }
    // Resets the frames of all members, since in tag play markTypes may have marked several of
    // them, not just the current player's.
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        const Ref<BattleMemberView> frame = Sys::Battle()->m_UIController->MemberView(member->_frame);
        if (!frame) continue;
        frame->SetPre_HP(0);
        frame->SetPre_DUR(0);
        if (isTag()) frame->SetDispSelected(false, false, false), frame->SetDispAtkRate(false, 1);
    }
}

bool TraceComboChecker::ProcOnRelease() {
    m_State = STATE::FREE;
    // Needs the list still filled, because it resets the pictures of the panels in it; an invalid
    // line is emptied only afterwards.
    endPreview();

    // A second finger spoils the trace.
    const bool valid = ComboCount() >= FLUSH_COMBO_NEED_NUM && Sys::Input()->m_TouchCountOld <= 1 && CheckLockTrace() &&
                       !m_IsTraceCancel;
    m_IsTraceCancel = false;
    // A valid line keeps its panels and the effect made by SetDispLimitComboPopShell, which
    // endPreview does not touch.
    if (!valid) {
        m_ComboList.clear();
        SetDispLimitComboPopShell(false);
    }
    return valid;
}

// Gives up a line in progress. The cancel flag makes ProcOnRelease find it invalid, so the preview
// ends and the list is emptied at once.
void TraceComboChecker::Drop() {
    if (!IsHold()) return;
    m_IsTraceCancel = true;
    ProcOnRelease();
}

bool TraceComboChecker::CheckLockTrace() const {
    const IconList& lock = m_IconManager->m_IconLockTrace;
    // Comparing sizes is enough for a traced line, since its panels could only join in the order
    // of the lock. Three panels of a lock of four do not count.
    return lock.empty() || lock.size() == m_ComboList.size();
}

// ---- What the line would do ----------------------------------------------------------------------------------------

// Shows all that the present line would bring; an empty one brings nothing.
void TraceComboChecker::foretell() {
    const KIND kind = NimbrelUtil::GetNormalizeKind(m_NowSelectKind);
    if (kind == KIND::ATTACK) {
        m_Label_TotalPlAtk->text = std::to_string(calcTotalPlAtkVal());
        // Each change of the line alters the damage, so every enemy in it is judged anew. With 50
        // HP left, 50 damage shows a death and 49 does not.
        for (const Ref<BattleIcon>& icon : m_ComboList) {
            if (!icon->IsEnemy() || !icon->m_Enemy) continue;
            const int dmg = calcEmDmgVal(*icon->m_Enemy);
            PictureOf(*icon).SetDispEmDeath(icon->m_Enemy->Param()._hp - dmg < 1, dmg);
        }
        if (isTag()) markTypes();
        return;
    }
    if (kind == KIND::ENERGY || m_PlParam->IsArmorBreak())
        m_Label_TotalPercent->text = fmt::format("{}%", calcTotalPercentVal());
    const Ref<BattleMemberView> frame = Sys::Battle()->m_UIController->MemberView(m_PlParam->_frame);
    if (kind == KIND::ENERGY || isTag() || !frame) return;

    float gain = 0;
    for (const Ref<BattleIcon>& icon : m_ComboList)
        if (icon->IsGet()) gain += recovery(*icon);
    // Gives the filled part of the bar after recovery. With now 80, gain 50, most 100 and whole
    // 200, the sum stops at 100 and the share is 0.5. An empty line gives 0, which clears the
    // preview.
    const auto share = [&](int now, int most, int whole) {
        const float sum = std::clamp(static_cast<float>(now) + gain, 0.0f, static_cast<float>(most));
        return m_ComboList.empty() || whole <= 0 ? 0 : sum / static_cast<float>(whole);
    };
    const PlayerParam& pl = *m_PlParam;
    if (kind == KIND::HERB)
        frame->SetPre_HP(share(pl.GetSumHP(), pl.GetSumHPMax(), pl.GetHPMax()));
    else
        frame->SetPre_DUR(share(pl.GetSumDUR(), pl.GetSumDURMax(), pl._durability_max));
}

// Shells strengthen the agents of their type against the big boss.
void TraceComboChecker::markTypes() const {
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        const Ref<BattleMemberView> frame = Sys::Battle()->m_UIController->MemberView(member->_frame);
        if (!frame || member->IsDie()) continue;
        // A rate of 0 clears the marks, so a member loses them again when the matching shells
        // leave the line.
        const float rate = GetShellRate(*member, m_ComboList);
        frame->SetDispSelected(rate > 0, rate > 0, rate > 0);
        frame->SetDispAtkRate(rate > 0, rate > 0 ? rate : 1);
    }
}

// ---- Sights and sounds ----------------------------------------------------------------------------------------------

// From three panels on, the count grows and turns from yellow to red.
void TraceComboChecker::showCount(bool grows) {
    const int count = std::max({m_FlushGunCnt, m_FlushEnergyCnt, m_FlushRepairCnt, m_FlushHerbCnt});
    Label& label = *m_Label_TotalKind;
    label.text = fmt::format("×{}", count);
    // Below four the count is white. Four gives heat 0 and yellow; ten gives heat 6, which brings
    // green down to about 0 and so red. Higher counts look like ten.
    const int heat = std::min(count, 10) - 4;
    label.color =
        heat < 0 ? Color{1, 1, 1, 1} : Color{1, 0.92156863f - static_cast<float>(heat) * 0.15359478f, 0.015686275f, 1};
    label.effectColor = Color::Hex(heat < 4 ? 0x000000 : 0xffffff);  // red can be read on red panels, too
    const bool is_short = ComboCount() < FLUSH_COMBO_NEED_NUM;       // enemies lengthen a line, too
    label.color.a = is_short ? 0.5f : 1;
    // A count of three gives size 1 and a count of ten 1 + 7 / 14 = 1.5. A growing line starts its
    // animation 1.3 times larger and shrinks to this size; a step back stays at it.
    const float size = is_short ? 0.8f : 1 + static_cast<float>(heat + 1) / 14;
    m_Anim_TotalKind->_Scale_Start = Vec3{1, 1, 1} * (grows ? size * 1.3f : size);
    m_Anim_TotalKind->_Scale_End = Vec3{1, 1, 1} * size;
    m_Anim_TotalKind->StartAnim();
    if (grows && count > 1) {
        const Vec3 at = label.Host().WorldPosition();
        if (const Ref<EffectBase> glow =
                Sys::Effect()->CreateEffect(Effect(108), at.x, at.y, size, EFFECT_LAYER::NORMAL, false, &label.Host()))
            glow->SetPlaySpeed(2, true);
    }
    if (!m_ComboList.empty()) {
        // With a single panel both names mean the same one, and the direction is zero.
        const BattleIcon &last = *m_ComboList.back(), &before = *m_ComboList[std::max(ComboCount() - 2, 0)];
        // Points from the last panel back to the one before. Rows count downwards, so their
        // difference is turned round: coming from the row below gives y = -1.
        const Vec2 way{static_cast<float>(before.m_Col - last.m_Col), static_cast<float>(last.m_Row - before.m_Row)};
        const bool is_sky_above = last.m_Row == 0 && !m_BtlSetting->m_IsBigBossStage;
        m_Trace_Focus->KeepClear(way, last.m_Col, BattleGridMap::kSize, is_sky_above);
    }

    // The gun counter is left out, so attack panels alone bring no limit combo.
    const int supplies = std::max({m_FlushEnergyCnt, m_FlushRepairCnt, m_FlushHerbCnt});
    SetDispLimitCombo(supplies >= BattleDef::LIMIT_COMBO_BONUS_REQUIRE_NUM &&
                      !m_BtlSetting->GetStageData().IsNoLimitCombo());
    // Called on every change, so the effect moves along with the end of the line.
    SetDispLimitComboPopShell(m_IsDispLimitCombo);
}

void TraceComboChecker::SetDispLimitCombo(bool flag) {
    // Leaves when nothing changes; otherwise each further panel would restart the looping sound
    // and the show.
    if (std::exchange(m_IsDispLimitCombo, flag) == flag) return;
    if (m_Se_LimitCombo) m_Se_LimitCombo->Stop();
    m_Se_LimitCombo = nullptr;
    const LimitCombo& look = LimitComboOf(m_NowSelectKind, isTag());
    if (m_LineEffecter) m_LineEffecter->Host().SetActive(flag), m_LineEffecter->SetColor(look.lightning);
    if (m_LineSpriteEffecter) m_LineSpriteEffecter->SetColor(flag ? look.line : Color{1, 1, 1, 1});
    if (m_LimitCombo) flag ? m_LimitCombo->Show(look) : m_LimitCombo->Hide();
    constexpr int kLimitLooks = 4;  // after those of the kinds
    if (m_Switch_TotalKind) m_Switch_TotalKind->SetDisp(static_cast<int>(m_NowSelectKind) + (flag ? kLimitLooks : 0));
    if (flag) m_Se_LimitCombo = Sys::Sound()->PlayClipSE(SE_NAME::BATTLE_LIMIT_COMBO_LOOP, true, true);
}

void TraceComboChecker::SetDispLimitComboPopShell(bool flag) {
    if (m_EffectLimitComboPopShell) m_EffectLimitComboPopShell->Host().Destroy();
    m_EffectLimitComboPopShell = nullptr;
    if (!flag || !m_BtlSetting->m_IsBigBossStage) return;
    // Searches from the end for a panel that is not a durability panel; if there is none, the last
    // panel serves. A true flag needs a filled list, which the required number of supplies in
    // showCount ensures.
    const auto last = std::ranges::find_if(m_ComboList.rbegin(), m_ComboList.rend(),
                                           [](const Ref<BattleIcon>& icon) { return !icon->IsDurabilityPanel(); });
    const Ref<BattleIcon> panel = last == m_ComboList.rend() ? m_ComboList.back() : *last;
    const Vec3 at = panel->Host().WorldPosition();
    m_EffectLimitComboPopShell = Sys::Effect()->CreateEffect(Effect(339), at.x, at.y, 0.4f);
}

// Panels that are worth more, or less, say so.
void TraceComboChecker::announce(const Ref<BattleIcon>& icon) const {
    const auto play = [](SE_NAME se) { return Sys::Sound()->PlaySE(se); };
    const bool attack = icon->m_Kind == KIND::ATTACK;
    // What doping adds is no worth of the panel's own.
    const float doped = icon->m_IsDoping ? BattleDef::ApplyDoping(1, icon->m_DopingType, icon->m_Kind) : 0;
    // A factor: 1 says nothing, less brings the half label, more the bonus label with echoes.
    // Hammer, thrust, spear and sword panels leave it at 1, as they show labels of their own.
    float worth = 1;
    if (!attack)
        worth = icon->IsEnemy() ? 1 : GetPanelWorth(*icon, 1, false, 1 - doped);
    else if (icon->IsDurabilityPanel())
        return;
    else if (icon->IsGoldPanel())
        worth = icon->IsAmpulPanel() ? 4 : 3;
    else if ((icon->IsAttackOriginalPanel() || icon->IsGunClawPanel()) &&
             (isTag() || AgentDef::IsGunTypeMatchAgent(icon->m_Effect, m_PlParam->_agent_id)))
        worth = BattleDef::GetOriginalGunBonus(*icon, isTag() ? nullptr : m_PlParam.get()) + 1;
    else if (icon->IsHighPanel())
        worth = Params::Battle()->HighPanelEffectMulRate + 1;
    else if (icon->IsHammerPanel())
        play(SE_NAME::TRACE_HAMMER), Show().CreateHammerLabel(icon);
    else if (icon->IsThrustPanel() || icon->IsSpearPanel())
        play(SE_NAME::TRACE_SWORD), Show().CreateThrustLabel(icon);
    else if (icon->IsSwordPanel())
        play(SE_NAME::TRACE_SWORD), Show().CreateSwordLabel(icon);

    if (worth < 1) return Show().CreateHalfLabel(icon, worth);
    if (worth == 1) return;
    Show().CreateBonusLabel(icon, worth);
    // Indexed by the panel's kind, so the order must match the enum. Enemies of a kind other than
    // attack have worth 1 and have returned before this.
    static constexpr SE_NAME kEchoes[] = {SE_NAME::TRACE_GUN_01, SE_NAME::TRACE_ENERGY_01, SE_NAME::TRACE_REPAIR_01,
                                          SE_NAME::TRACE_HERB_01};
    for (const float delay : {0.1f, 0.2f})
        if (const auto echo = play(kEchoes[static_cast<std::size_t>(icon->m_Kind)])) echo->Wait(delay);
}

void TraceComboChecker::playTraceSE(const BattleIcon& icon, bool is_em_death) const {
    const SoundCmnParam& sounds = *Params::Sound();
    const auto kind = static_cast<std::size_t>(icon.m_Kind);
    // Also indexed by kind; the fifth entry serves the enemies, and the order must match the enum.
    const List<SE_NAME>* const lists[] = {&sounds.SE_TraceIcon_Guns, &sounds.SE_TraceIcon_Energys,
                                          &sounds.SE_TraceIcon_Repairs, &sounds.SE_TraceIcon_Herbs,
                                          &sounds.SE_TraceIcon_EnemyLockOns};
    const bool less = icon.IsReversePanel() || icon.IsPeatPanel() || icon.IsAtpoisonPanel() || icon.IsHalfPanel() ||
                      icon.IsBluePanel() || icon.IsUselessPanel();
    // The sound for lesser panels takes precedence over an enemy's death, and that over a random
    // pick from the kind's list.
    const SE_NAME se = less                            ? SE_NAME::BATTLE_TRACE_LESS
                       : icon.IsEnemy() && is_em_death ? SE_NAME::TRACE_ENEMY_01
                                                       : UniUtil::GetRandomList(*lists[kind], 1).at(0);
    const Ref<SoundBase> sound = Sys::Sound()->PlayClipSE(se);
    if (!sound) return;
    const BattleCmnParam& battle = *Params::Battle();
    // The first panel sounds at the start pitch and each further one a step higher: with a step of
    // 0.05, the fourth is raised by 0.15. Enemies keep the start pitch, however long the line.
    const float higher = icon.IsEnemy() ? 0 : battle.TraceSeComboPlusPitch[kind] * static_cast<float>(ComboCount() - 1);
    sound->Source().SetPitch(battle.TraceSeComboStartPitch[kind] + higher);
}

}  // namespace zel
