/*
 * Changes a panel's record and answers questions about it. The Apply methods write the fields and,
 * where asked to, tell the view through UpdateSprite or the ApplyStatus without arguments; the
 * rest leave the picture for later. The questions are worked out at each call from the kind,
 * effect, status and gun type, partly by way of the params tables, so nothing has to be kept in
 * step with them.
 */
#include "battle/model/panel.h"

#include "battle/model/cell.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/records/compute_result.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/interface.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(PanelView)

BattleMapInfo& BattleIcon::MapInfo() const { return Sys::Battle()->m_GridMap->At(m_Row, m_Col); }

// ---- What it is -----------------------------------------------------------------------------------------------------

void BattleIcon::Reset() {
    // Kind, row, column and enemy are left as they were; whoever takes the panel next must set
    // them. The view isn't told of anything here.
    m_OriginalPanelBaseRate = m_OriginalPanelArmsRate = 0;
    m_IsGetBread = m_IsGetBomb = false;
    m_Effect = BTL_ICON_EFFECT::NORMAL;
    m_SubEffect = BTL_ICON_EFFECT_SUB_TYPE::NORMAL;
    m_GunType = BTL_ICON_GUN_TYPE::NORMAL;
    m_AgentSetId = 0;
    SetDoping(false, BTL_ICON_DOPING::NORMAL);
    m_IsDispPlus = false;
    // NORMAL also clears the trap, the counters and the boss flag, so they aren't listed here.
    ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
    m_ComputeResult->Clear();
    m_AllComputeResults.clear();
    m_IsNeutral = true;
}

void BattleIcon::ApplyKind(BTL_ICON_KIND kind, bool isUpdateSprite) {
    // Compared before m_Kind is overwritten. Applying the same kind again keeps the effect; the
    // sub effect and gun type stay in either case.
    if (kind != m_Kind) m_Effect = BTL_ICON_EFFECT::NORMAL;
    m_Kind = kind;
    if (isUpdateSprite) UpdateSprite();
}

void BattleIcon::ApplyStatus(BTL_ICON_STATUS status, bool isUpdateUI) {
    m_Status = status;
    if (isUpdateUI) ApplyStatus();
    // Grass keeps its trap. Any other status clears it, but only NORMAL goes on to clear the turn,
    // durability and damage counters, so a change from one status to another carries them over.
    if (status == BTL_ICON_STATUS::GRASS) return;
    m_TrapBadStatus = BTL_PL_STATUS::NORMAL;
    m_TrapBadStatusRate = 0;
    if (status != BTL_ICON_STATUS::NORMAL) return;
    m_StatusRequireTurn = m_StatusDurability = m_StatusDmg = 0;
    m_IsBossEffectStatus = false;
}

// Leaves m_Status alone; the trap lasts until a status other than GRASS is applied.
void BattleIcon::ApplyTrapBadStatus(BTL_PL_STATUS bad_status, int rate) {
    m_TrapBadStatus = bad_status;
    m_TrapBadStatusRate = rate;
    ApplyStatus();
}

void BattleIcon::ResetStatus() { ApplyStatus(BTL_ICON_STATUS::NORMAL, true); }

// Status and effect are cured independently, so a panel with both loses both in one call.
void BattleIcon::ApplyCure() {
    if (IsTrapStatus()) ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
    if (IsTargetCurePanel()) m_Effect = BTL_ICON_EFFECT::NORMAL;
}

void BattleIcon::ApplyRepair() {
    // Narrower than a cure: a blue panel isn't broken and keeps its effect, and the status isn't
    // touched.
    if (IsBroken()) m_Effect = BTL_ICON_EFFECT::NORMAL;
}

void BattleIcon::ApplyRivercia() {
    if (!IsHalfPanel() && !IsUselessPanel()) return;
    // Past the guard the panel is either half or useless: half turns to gold, useless to normal.
    m_Effect = IsHalfPanel() ? BTL_ICON_EFFECT::GOLD : BTL_ICON_EFFECT::NORMAL;
}

namespace {

// The effect's number is the index, unchecked, so the table must be long enough for each effect.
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
    // The kind is tested first, so the table is read only for attack panels. It is indexed by gun
    // type, not by effect.
    return m_Kind == BTL_ICON_KIND::ATTACK &&
           Params::UICmn()->OriginalShellPanelParamTbl[static_cast<std::size_t>(m_GunType)]._is_original;
}
bool BattleIcon::IsTargetCurePanel() const {
    return IsOneOf(m_Effect,
                   {EFFECT::HALF, EFFECT::BLUE, EFFECT::USELESS, EFFECT::REVERSE, EFFECT::PEAT, EFFECT::ATPOISON});
}
bool BattleIcon::IsBroken() const { return IsTargetCurePanel() && !IsBluePanel(); }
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
    // This column holds a type, not a flag; anything but NORMAL counts.
    return OriginalOf(*this)._is_big_boss_type != BIG_BOSS_TYPE::NORMAL;
}
bool BattleIcon::IsOriginalPanel() const {
    // A plain panel is never original, whatever the table's row for NORMAL says.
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
// Wider than IsBomb, which knows only the two plain bombs.
bool BattleIcon::IsBombPanel() const {
    return IsBomb() || IsOneOf(m_Status, {STATUS::SAIBAKU, STATUS::REECHE, STATUS::ACID_BOMB});
}
bool BattleIcon::IsDurabilityPanel() const {
    return IsOneOf(m_Status, {STATUS::ICE, STATUS::CHAIN, STATUS::PERMAFROST, STATUS::SPIKE_VINE, STATUS::POISON_VINE,
                              STATUS::ADHESIVE});
}

// Passing over a panel is easier than taking it: one in ICE can be traced if it is neither frozen
// nor rock, but IsGet refuses it because of its durability.
bool BattleIcon::IsTrace(bool rock_through) const { return !IsFreeze() && (!IsRock() || rock_through); }
bool BattleIcon::IsGet() const { return !IsFreeze() && !IsRock() && !IsDurabilityPanel(); }
bool BattleIcon::IsReplaceValid() const {
    // IsTypeAttack looks at the gun type alone, so a panel of any kind is kept if that is set.
    return !IsDurabilityPanel() && !IsSerumPanel() && !IsRock() && !IsTypeAttack();
}
bool BattleIcon::IsAdjascent(const BattleIcon& icon) const {
    const int rows = std::abs(m_Row - icon.m_Row), cols = std::abs(m_Col - icon.m_Col);
    // Diagonals count. From (2,3), (3,4) gives max(1,1) = 1 and is adjacent; (2,5) gives 2 and
    // isn't; the panel itself gives 0 and isn't either.
    return std::max(rows, cols) == 1;
}

}  // namespace zel
