#include "battle/model/panel.h"

#include "app/services/sound.h"
#include "app/services/tween.h"
#include "app/util/rules.h"
#include "app/util/timer.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"

namespace zel {

BattleGridMap& BattleIcon::map() const { return *Sys::Battle()->m_GridMap; }
BattleMapInfo& BattleIcon::MapInfo() const { return map().At(m_Row, m_Col); }

// ---- What it is -----------------------------------------------------------------------------------------------------

void BattleIcon::Reset() {
    m_OriginalPanelBaseRate = m_OriginalPanelArmsRate = 0;
    m_IsGetBread = m_IsGetBomb = false;
    m_Effect = BTL_ICON_EFFECT::NORMAL;
    m_SubEffect = BTL_ICON_EFFECT_SUB_TYPE::NORMAL;
    m_GunType = BTL_ICON_GUN_TYPE::NORMAL;
    m_CheckIdx = -1;
    m_AgentSetId = 0;
    SetDoping(false, BTL_ICON_DOPING::NORMAL);
    resetLook();
    ResetStatus();
    m_ComputeResult->Clear();
    m_AllComputeResults.clear();
    SetNeutralColor(true);
}

void BattleIcon::ApplyKind(BTL_ICON_KIND kind, bool isUpdateSprite) {
    if (kind != m_Kind) m_Effect = BTL_ICON_EFFECT::NORMAL;
    m_Kind = kind;
    if (isUpdateSprite) UpdateSprite();
}

void BattleIcon::ApplyStatus(BTL_ICON_STATUS status, bool isUpdateUI) {
    m_Status = status;
    if (isUpdateUI) updateStatusIcon();
    if (status == BTL_ICON_STATUS::GRASS) return;
    m_TrapBadStatus = BTL_PL_STATUS::NORMAL;
    if (status != BTL_ICON_STATUS::NORMAL) return;
    m_StatusRequireTurn = m_StatusDurability = m_StatusDmg = 0;
    m_IsBossEffectStatus = false;
}

void BattleIcon::ApplyTrapBadStatus(BTL_PL_STATUS bad_status, int rate) {
    m_TrapBadStatus = bad_status;
    m_TrapBadStatusRate = rate;
    updateStatusIcon();
}

void BattleIcon::ResetStatus() {
    m_TrapBadStatusRate = 0;
    ApplyStatus(BTL_ICON_STATUS::NORMAL, true);
}

void BattleIcon::ApplyCure() {
    if (IsTrapStatus()) ResetStatus();
    if (!IsTargetCurePanel()) return;
    m_Effect = BTL_ICON_EFFECT::NORMAL;
    UpdateSprite();
}

void BattleIcon::ApplyRepair() {
    if (!IsTargetCurePanel() || IsBluePanel()) return;
    m_Effect = BTL_ICON_EFFECT::NORMAL;
    UpdateSprite();
}

void BattleIcon::ApplyRivercia() {
    if (!IsHalfPanel() && !IsUselessPanel()) return;
    m_Effect = IsHalfPanel() ? BTL_ICON_EFFECT::GOLD : BTL_ICON_EFFECT::NORMAL;
    UpdateSprite();
}

namespace {

const UIOriginalPanelParam& OriginalOf(const BattleIcon& icon) {
    return Params::UICmn()->OriginalPanelParamTbl[static_cast<std::size_t>(icon.m_Effect)];
}

template <class E, std::size_t N>
bool IsOneOf(E value, const E (&values)[N]) {
    return std::find(std::begin(values), std::end(values), value) != std::end(values);
}

using EFFECT = BTL_ICON_EFFECT;
using STATUS = BTL_ICON_STATUS;

}  // namespace

bool BattleIcon::IsOriginalShellPanel() const {
    return m_Kind == BTL_ICON_KIND::ATTACK &&
           Params::UICmn()->OriginalShellPanelParamTbl[static_cast<std::size_t>(m_GunType)]._is_original;
}
bool BattleIcon::IsTargetCurePanel() const {
    return IsOneOf(m_Effect,
                   {EFFECT::HALF, EFFECT::BLUE, EFFECT::USELESS, EFFECT::REVERSE, EFFECT::PEAT, EFFECT::ATPOISON});
}
bool BattleIcon::IsHalloweenPanel() const {
    return IsOneOf(m_Effect, {EFFECT::HALLOWEEN_ENERGY, EFFECT::HALLOWEEN_REPAIR, EFFECT::HALLOWEEN_HEART});
}
bool BattleIcon::IsAttackOriginalPanel() const { return OriginalOf(*this)._is_gun; }
bool BattleIcon::IsSwordPanel() const { return OriginalOf(*this)._is_sword; }
bool BattleIcon::IsThrustPanel() const { return OriginalOf(*this)._is_thrust; }
bool BattleIcon::IsHammerPanel() const { return OriginalOf(*this)._is_hammer; }
bool BattleIcon::IsGunClawPanel() const { return OriginalOf(*this)._is_gun_claw; }
bool BattleIcon::IsSpearPanel() const { return OriginalOf(*this)._is_spear; }
bool BattleIcon::IsTypeAttackOriginalPanel() const {
    return OriginalOf(*this)._is_big_boss_type != BIG_BOSS_TYPE::NORMAL;
}
bool BattleIcon::IsOriginalPanel() const {
    if (m_Effect == EFFECT::NORMAL) return false;
    const UIOriginalPanelParam& look = OriginalOf(*this);
    return look._is_gun || look._is_sword || look._is_thrust || look._is_hammer || look._is_gun_claw ||
           look._is_spear || IsTypeAttackOriginalPanel() || IsHalloweenPanel() ||
           IsOneOf(m_Effect,
                   {EFFECT::XMAS, EFFECT::CHOCO, EFFECT::KORAN_REPAIR, EFFECT::KALE_HEART, EFFECT::MARGUERITE_REPAIR,
                    EFFECT::ORIGINAL_DAISY_HEART, EFFECT::ORIGINAL_RINDO, EFFECT::MADCORN_HEART, EFFECT::DIMITRI_ENERGY,
                    EFFECT::ORIGINAL_VIOLA, EFFECT::PUSHUCKET_HEART, EFFECT::ORIGINAL_BORONIA, EFFECT::PLUM_HEART,
                    EFFECT::STOCK_HEART, EFFECT::KALMIA_REPAIR, EFFECT::HAPPY_CONY_HEART, EFFECT::LILY_ENERGY,
                    EFFECT::KERBALA_ENERGY, EFFECT::LILY_HEART});
}

bool BattleIcon::IsFlame() const { return IsOneOf(m_Status, {STATUS::FLAME, STATUS::HELL_FLAME, STATUS::KONEN}); }
bool BattleIcon::IsBomb() const { return IsOneOf(m_Status, {STATUS::BOMB, STATUS::BOMB_2}); }
bool BattleIcon::IsBombPanel() const {
    return IsBomb() || IsOneOf(m_Status, {STATUS::SAIBAKU, STATUS::REECHE, STATUS::ACID_BOMB});
}
bool BattleIcon::IsDurabilityPanel() const {
    return IsOneOf(m_Status, {STATUS::ICE, STATUS::CHAIN, STATUS::PERMAFROST, STATUS::SPIKE_VINE, STATUS::POISON_VINE,
                              STATUS::ADHESIVE});
}

bool BattleIcon::IsTrace(bool rock_through) const { return !IsFreeze() && (!IsRock() || rock_through); }
bool BattleIcon::IsGet() const { return !IsFreeze() && !IsRock() && !IsDurabilityPanel(); }
bool BattleIcon::IsReplaceValid() const {
    return !IsDurabilityPanel() && !IsSerumPanel() && !IsRock() && !IsTypeAttack();
}
bool BattleIcon::IsAdjascent(const BattleIcon& icon) const {
    const int rows = std::abs(m_Row - icon.m_Row), cols = std::abs(m_Col - icon.m_Col);
    return std::max(rows, cols) == 1;
}
bool BattleIcon::IsMapDeathPoint() const {
    return MapStatus() == BTL_MAP_STATUS::DEATH_POINT || MapStatus() == BTL_MAP_STATUS::DEATH_POINT_2;
}

// ---- How it moves ---------------------------------------------------------------------------------------------------

void BattleIcon::Move() {
    switch (m_State) {
        case STATE::MOVE:
        case STATE::FALL:
        case STATE::SUPPLY:
            return fall();
        case STATE::STOP:
            return checkFall();
        case STATE::STOP_TO_FALL_WAIT:
            if (NimbrelUtil::CheckSubTime(m_Timer)) m_State = STATE::FALL;
            return;
        default:
            return;
    }
}

void BattleIcon::fall() {
    const PerformCmnParam& pace = *Params::Pfm();
    const float speed = std::min(pace.IconFallSpeed / Sys::Battle()->GetBattleSpeed(), pace.IconMaxFallSpeed);
    const float step = speed * Clock::Nominal();
    const Vec3 at = Host().Position();
    const int previous = std::exchange(m_CheckIdx, map().GetRow(at.y - map().m_IconHeight - step));
    // However fast it falls, it passes one row at a time.
    if (!Sys::Battle()->m_LegacyIconFallCheck && previous >= 1 && m_CheckIdx >= previous + 2) m_CheckIdx = previous + 1;

    if (m_CheckIdx == -2 || (m_CheckIdx >= 0 && !map().At(m_CheckIdx, m_Col).IsFree())) {
        m_State = STATE::STOP;
        SetBottom();
        SetSpringTween(true);
        SetColliderEnabled(true);
    } else if (m_State == STATE::SUPPLY) {
        m_State = STATE::MOVE;
    } else {
        Host().SetPosition({at.x, at.y - step, at.z});
    }
}

// Whether the ground below has gone.
void BattleIcon::checkFall() {
    if (m_Row == BattleGridMap::kSize - 1 || map().GetFreeBottomRow(m_Col) <= m_Row) return;
    m_State = STATE::MOVE;
    map().ClearMap(m_Row, m_Col);
    if (IsEnemy() && m_Enemy) m_Enemy->SetTrapApply(false);
    SetColliderEnabled(false);
}

void BattleIcon::placeInRow(int row) {
    const Vec3 at = Host().Position();
    Host().SetPosition({at.x, map().At(row, m_Col).m_Pos.y, at.z});
    // Another panel may have landed where this one stood.
    if (map().GetIcon(m_Row, m_Col) == this) map().ClearIcon(m_Row, m_Col);
    m_Row = row;
    map().FillMap(row, m_Col);
    map().FillIcon(row, m_Col, this);
}

void BattleIcon::SetBottom() {
    if (const int row = map().GetFreeBottomRow(m_Col); row != -1) placeInRow(row);
    m_IsFall = false;
    if (const SE_NAME sound = std::exchange(m_Se_PopOnce, SE_NAME::MAX_NUM); sound != SE_NAME::MAX_NUM)
        Sys::Sound()->PlaySE(sound);
}

void BattleIcon::SetBottomEx() {
    for (int row = m_CheckIdx - 1; row >= 0; --row)
        if (map().At(row, m_Col).IsFree()) {
            placeInRow(row);
            break;
        }
    m_IsFall = false;
}

void BattleIcon::SetPos(Vec2 pos, bool is_replace) {
    Host().SetPosition({pos.x, pos.y, 0});
    // The traps of its new place haven't touched the enemy yet.
    if (is_replace && IsEnemy() && m_Enemy) m_Enemy->SetTrapApply(false);
}

void BattleIcon::SetColliderEnabled(bool flag) {
    for (const Ref<CircleCollider>& collider : {m_Collider, m_Collider_Protrude_Left, m_Collider_Protrude_Right,
                                                m_Collider_Protrude_Top, m_Collider_Protrude_Bottom})
        if (collider) collider->SetEnabled(flag);
}

// Towards panels of other kinds there is room for the finger.
void BattleIcon::SetEnableProtrude(bool flag) {
    const std::tuple<Ref<CircleCollider>, int, int> sides[] = {{m_Collider_Protrude_Left, 0, -1},
                                                               {m_Collider_Protrude_Right, 0, 1},
                                                               {m_Collider_Protrude_Top, -1, 0},
                                                               {m_Collider_Protrude_Bottom, 1, 0}};
    for (const auto& [collider, down, right] : sides) {
        if (!collider) continue;
        if (!flag) {
            collider->Host().SetActive(false);
            continue;
        }
        const int row = m_Row + down, col = m_Col + right;
        if (std::min(row, col) < 0 || std::max(row, col) >= BattleGridMap::kSize) continue;
        const Ref<BattleIcon> neighbour = map().GetIcon(row, col);
        if (neighbour && !NimbrelUtil::IsSameNormalizeKind(neighbour->m_Kind, m_Kind)) collider->Host().SetActive(true);
    }
}

// The finger finds it at the same size, however large it is drawn.
void BattleIcon::updateProtrudeCollider() {
    constexpr float kRadius = 65;
    const float scale = Host().Scale().x;
    if (m_Root_Protrude) m_Root_Protrude->SetScale(1 / scale);
    if (m_Collider) m_Collider->radius = kRadius / scale;
}

void BattleIcon::scaleTo(Vec3 scale, float duration, Tween::Call completed) {
    m_Tweener = Tween::Scale(&Host(), scale, duration).SetEase(m_Ease).OnComplete(std::move(completed));
}

void BattleIcon::SetTracingTween(bool flag) {
    NimbrelUtil::KillTween(m_Tweener);
    if (flag) Host().SetScale(1.5f);
    updateProtrudeCollider();
    const float scale = flag ? m_TracingTweenScale : 1;
    scaleTo({scale, scale, scale}, flag ? m_EaseTraceDuration : m_EaseDuration);
    m_Tweener.OnUpdate([this] { updateProtrudeCollider(); });
}

void BattleIcon::SetAttackTween(bool flag) {
    NimbrelUtil::KillTween(m_Tweener);
    if (flag) Host().SetScale(1.0f);
    const float scale = flag ? m_AttackTweenScale : 1;
    scaleTo({scale, scale, scale}, 3 * m_EaseDuration, flag ? [this] { SetAttackTween(false); } : Tween::Call());
}

// It sags as it lands, and springs back.
void BattleIcon::SetSpringTween(bool flag) {
    NimbrelUtil::KillTween(m_Tweener);
    NimbrelUtil::KillTween(m_Tweener_S);
    if (flag) Host().SetScale(1.0f);
    Vec3 to = Host().Position();
    to.y += flag ? -10 : 10;
    m_Tweener_S = Tween::Scale(&Host(), {1, flag ? 0.9f : 1, 1}, 0.1f).SetEase(Ease::OutQuad);
    m_Tweener = Tween::Position(&Host(), to, 0.1f).SetEase(Ease::OutQuad);
    if (flag) m_Tweener_S.OnComplete([this] { SetSpringTween(false); });
}

void BattleIcon::KillSpringTween() {
    NimbrelUtil::KillTween(m_Tweener);
    NimbrelUtil::KillTween(m_Tweener_S);
    Host().SetScale(1.0f);
    const Vec2 place = MapInfo().m_Pos;
    Host().SetPosition({place.x, place.y, 0});
}

void BattleIcon::StartFaceUpAnim() {
    if (!m_Sprite_FaceUp) return;
    m_Sprite_FaceUp->Set(m_Sprite->atlas, m_Sprite->sprite);
    m_Sprite_FaceUp->Host().SetActive(true);
    m_AnimUIAlpha_FaceUp->EndCallback = [this] { m_Sprite_FaceUp->Host().SetActive(false); };
    m_AnimUIAlpha_FaceUp->StartAnim();
    m_AnimLocalScale_FaceUp->StartAnim();
}

}  // namespace zel
