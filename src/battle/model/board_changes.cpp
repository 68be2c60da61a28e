// The board: how skills, enemies and traps change it.
#include "app/util/random.h"
#include "app/util/rules.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "battle/model/rules.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "engine/base/log.h"

namespace zel {

namespace {

// Changes the kind, effect, status or place of panels that already lie on the board. Changes with
// a check are first written as kinds into m_TempKindMap; only if isTraceable accepts that plan are
// the panels themselves touched, otherwise the call draws again or answers false. The single
// changes further down skip this check and act at once. Whichever way a kind changes, m_Kind is
// set first and changeKind then moves the panel between the kind lists and counts, while moves
// between cells end in listColumns.
constexpr int kSize = BattleGridMap::kSize, kAttempts = 10;
// Enemies are missing here on purpose: they are neither picked by
// ReplaceRandomToRandomWithBlockCheck nor drawn as such, but can only come out of a drawn ATTACK.
constexpr BTL_ICON_KIND kSupplyKinds[] = {BTL_ICON_KIND::ATTACK, BTL_ICON_KIND::ENERGY, BTL_ICON_KIND::REPAIR,
                                          BTL_ICON_KIND::HERB};

using EFFECT = BTL_ICON_EFFECT;
using STATUS = BTL_ICON_STATUS;
using SUB_TYPE = BTL_ICON_EFFECT_SUB_TYPE;

template <class E>
bool IsOneOf(E value, std::initializer_list<E> values) {
    return std::find(values.begin(), values.end(), value) != values.end();
}

// Works on its own copy, so the caller's list stays whole and can be drawn from again in the next
// attempt. No panel is taken twice. If fewer than `num` are there, all of them come back, and a
// `num` of zero or less gives an empty list.
template <class T>
List<T> TakeRandom(List<T> from, int num) {
    List<T> taken;
    while (taken.Count() < num && !from.empty()) taken.push_back(UniUtil::TakeRandom(from));
    return taken;
}

// Whether a panel without a status may get one. `spared`: the statuses that pass enemies by.
bool Takes(const BattleIcon& icon, STATUS status, std::initializer_list<STATUS> spared) {
    if (icon.IsTrapStatus()) return false;
    // ACID is decided by the kind alone, before enemies and `spared` are looked at.
    if (status == STATUS::ACID) return icon.IsHerb();
    if (!icon.IsEnemy()) return true;
    // An enemy panel takes the status only if it isn't spared and the enemy is no boss. A panel
    // whose m_Enemy is still null counts as no boss.
    return !IsOneOf(status, spared) && !(icon.m_Enemy && icon.m_Enemy->IsBoss());
}

// What some effects are besides; `i` of `num` panels that get it together.
SUB_TYPE SubTypeOf(EFFECT effect, int i, int num, SUB_TYPE present) {
    switch (effect) {
        case EFFECT::CHOCO:
        case EFFECT::KORAN_REPAIR:
            // The first four panels get the values 4, 3, 2 and 1, so each comes once; from the
            // fifth on they keep what they had.
            return i < 4 ? static_cast<SUB_TYPE>(4 - i) : present;
        case EFFECT::KALE_HEART:
        case EFFECT::MARGUERITE_REPAIR:
        case EFFECT::MADCORN_HEART:
        case EFFECT::DIMITRI_ENERGY:
            // Fewer than four panels each draw one of the two types at random. From four on the
            // types alternate, so both are sure to appear: five panels give A, B, A, B, A.
            return (num < 4 ? Random::Range(0, 2) : i % 2) == 0 ? SUB_TYPE::TYPE_A : SUB_TYPE::TYPE_B;
        default:
            return present;
    }
}

}  // namespace

IconList BattleIconManager::GetAbleChangeStatusIconList(STATUS status) const {
    const bool armours = IsOneOf(status, {STATUS::ICE, STATUS::ROCK, STATUS::CHAIN, STATUS::PERMAFROST,
                                          STATUS::SPIKE_VINE, STATUS::POISON_VINE, STATUS::ADHESIVE});
    // For these statuses the spared list below holds MAX_NUM instead of the status, so ordinary
    // enemies may take them too. For the others it holds the status itself, which rules out every
    // enemy. Bosses are out either way. The comparison relies on the order of the enum: whatever
    // is added after FREE_0 counts as one that enemies take.
    const bool any = status >= STATUS::FREE_0 || IsOneOf(status, {STATUS::NORMAL, STATUS::FREEZE, STATUS::DEATH});
    return listed([=](const BattleIcon& icon) {
        return Takes(icon, status, {any ? STATUS::MAX_NUM : status}) && !(armours && icon.IsTypeAttack());
    });
}

// More than a query: the panels it hands out lose a cure target's effect at once, so call it only
// when they are really going to be used. Fewer than get_num may come back.
IconList BattleIconManager::GetRandomIconListWithoutBoss(int get_num) {
    const IconList taken = TakeRandom(GetIconListWithoutBoss(), get_num);
    for (const Ref<BattleIcon>& icon : taken)
        if (icon->IsTargetCurePanel()) icon->m_Effect = EFFECT::NORMAL;
    return taken;
}

// ---- Bookkeeping ----------------------------------------------------------------------------------------------------

void BattleIconManager::SetParent(const Ref<BattleIcon>& icon, BTL_ICON_KIND kind) {
    if (icon->m_View) m_GridMap->m_View->ShowKind(*icon);
}

// Expects the new kind in m_Kind already and the old one in `from`; with m_Kind not yet set, the
// panel would go back into its old list. If both are the same the counts stay equal, but the panel
// moves to the end of its list. Callers that need the former counts must copy m_IconNums before
// this.
void BattleIconManager::changeKind(const Ref<BattleIcon>& icon, BTL_ICON_KIND from) {
    kindList(from).Remove(icon);
    --count(from);
    kindList(icon->m_Kind).push_back(icon);
    ++count(icon->m_Kind);
    updateRestNums();
    SetParent(icon, icon->m_Kind);
}

// Whatever lay on it goes with what it was.
void BattleIconManager::takeOff(BattleIcon& icon) {
    icon.ApplyStatus(STATUS::NORMAL, false);
    icon.m_TrapBadStatusRate = 0;
    icon.SetDoping(false, BTL_ICON_DOPING::NORMAL);
}

// Only the new cell is written; the old one still refers to the panel until another is placed
// there. Callers therefore have to move panels as a full exchange and call listColumns afterwards.
void BattleIconManager::place(const Ref<BattleIcon>& icon, int row, int col) {
    icon->m_Row = row;
    icon->m_Col = col;
    if (icon->m_Enemy) icon->m_Enemy->SetTrapApply(false);  // the traps of its new place haven't touched it yet
    m_GridMap->FillIcon(row, col, icon);
}

// Links panel and enemy in both directions, and marks that an enemy came this turn. The panel
// should be of its new kind and listed before this, as both callers do it. CheckGetNormalEnemy
// must have an answer for pop_type, since the result is dereferenced unchecked.
void BattleIconManager::bringEnemy(const Ref<BattleIcon>& icon, ENEMY_POP_TYPE pop_type) {
    icon->m_Enemy = m_EmManager->Create(*m_Computer->CheckGetNormalEnemy(pop_type), true);
    icon->m_Enemy->_Icon = icon;
    m_IsEnDrop = true;
}

// Reads the board afresh, so a plan that was turned down leaves nothing behind for the next
// attempt.
void BattleIconManager::beginPlan() {
    UpdateVirtualMapByRefMap();
    m_TempKindMap = m_KindMap;
}
void BattleIconManager::plan(const BattleIcon& icon, int kind) {
    int& cell = m_TempKindMap[static_cast<std::size_t>(icon.m_Row)][static_cast<std::size_t>(icon.m_Col)];
    // A blocked cell stays blocked whatever kind is planned for it, so a plan never counts on a
    // panel that can't be traced now. `kind` may itself be kBlocked, which is how statuses are
    // planned.
    if (cell != kBlocked) cell = kind;
}

// ---- Changes of many panels -----------------------------------------------------------------------------------------

bool BattleIconManager::ReplaceIconListWithBlockCheck(BTL_ICON_KIND target_kind, BTL_ICON_KIND set_kind, bool isNotSpEm,
                                                      int apply_min, int apply_max, EFFECT to_effect,
                                                      BTL_ICON_GUN_TYPE to_gun_type, bool isNotOrgPanel) {
    IconList chosen;
    // Three ways to choose: enemies that may be replaced, panels of any kind, or those of one kind
    // through the filter below. With ENEMY and isNotSpEm false the filter lets every enemy
    // through.
    if (target_kind == BTL_ICON_KIND::ENEMY && isNotSpEm)
        chosen = GetEnemyIconListWithoutReplaceInvalid();
    else if (target_kind == BTL_ICON_KIND::MAX_NUM)
        chosen = GetRandomIconListWithoutReplaceInvalid();
    else
        chosen = GetIconList(target_kind, [=](const BattleIcon& icon) {
            if (icon.IsEnemy()) return true;
            // A panel that already has the wanted kind and effect is passed over, so that a
            // limited number isn't spent on changes nobody would see.
            const bool has = target_kind == set_kind && to_effect != EFFECT::NORMAL && icon.m_Effect == to_effect;
            const bool spared = isNotOrgPanel && (icon.IsOriginalPanel() || icon.IsGoldPanel());
            return !has && icon.IsReplaceValid() && !spared;
        });
    // The upper bound is exclusive, hence the + 1: with 2 and 4 the number is 2, 3 or 4. If it
    // exceeds what was chosen, all are taken.
    if (apply_min != -1) chosen = TakeRandom(chosen, Random::Range(apply_min, apply_max + 1));

    beginPlan();
    for (const Ref<BattleIcon>& icon : chosen) plan(*icon, static_cast<int>(NimbrelUtil::GetNormalizeKind(set_kind)));
    // Nothing has been touched up to here, so false leaves the panels, the counts and
    // m_ReplacedIconList as they were.
    if (!isTraceable(m_TempKindMap)) return false;

    for (int i = 0; i < chosen.Count(); ++i) {
        const Ref<BattleIcon>& icon = chosen[i];
        // Kept before Reset and the new kind overwrite it; changeKind needs it to find the old
        // list.
        const BTL_ICON_KIND from = icon->m_Kind;
        if (icon->IsEnemy()) {
            // The exchange empties m_Enemy before Delete runs, so the panel no longer refers to
            // the enemy being removed.
            m_EmManager->Delete(std::exchange(icon->m_Enemy, nullptr));
            icon->Reset();
        }
        const EFFECT had = icon->m_Effect;
        const bool keeps =
            from == set_kind && !icon->IsTargetCurePanel() && !icon->IsHighPanel() && had != EFFECT::CHOCO;
        // A gun type wins over to_effect, and to_effect over the present effect. Without either, a
        // panel keeps its effect only if its kind stays the same and it is no cure target, high
        // panel or CHOCO; a herb that turns into an attack panel comes out NORMAL.
        const EFFECT effect = to_gun_type != BTL_ICON_GUN_TYPE::NORMAL ? EFFECT::NORMAL
                              : to_effect != EFFECT::NORMAL            ? to_effect
                              : keeps                                  ? had
                                                                       : EFFECT::NORMAL;
        // Has to see the panel with its old effect, so it comes before m_Effect is set.
        if (effect != had) subSteelShell(*icon);
        takeOff(*icon);
        icon->m_Kind = set_kind;
        icon->m_Effect = effect;
        if (to_effect != EFFECT::NORMAL) icon->m_SubEffect = SubTypeOf(to_effect, i, chosen.Count(), icon->m_SubEffect);
        if (to_gun_type != BTL_ICON_GUN_TYPE::NORMAL) icon->m_GunType = to_gun_type;
        changeKind(icon, from);
    }
    m_ReplacedIconList = Make<IconList>(chosen);
    return true;
}

bool BattleIconManager::ShuffleAllWithBlockCheck() {
    const IconList panels = GetIconList();
    // beginPlan isn't needed: each panel below writes its own cell of the plan, while m_KindMap
    // remains the source for all attempts.
    UpdateVirtualMapByRefMap();
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        List<int> cells, moves;
        for (int cell = 0; cell < kSize * kSize; ++cell) cells.push_back(cell);
        for (const Ref<BattleIcon>& icon : panels) {
            // Cells are numbered row * kSize + column, so kSize + 2 is row 1, column 2. Drawing
            // without putting back gives each panel a cell of its own, and moves[i] belongs to
            // panels[i].
            moves.push_back(UniUtil::TakeRandom(cells));
            m_TempKindMap[static_cast<std::size_t>(moves.back() / kSize)]
                         [static_cast<std::size_t>(moves.back() % kSize)] =
                             m_KindMap[static_cast<std::size_t>(icon->m_Row)][static_cast<std::size_t>(icon->m_Col)];
        }
        if (!isTraceable(m_TempKindMap)) continue;
        // Panels move only now. Had they moved during an attempt, m_Row and m_Col would no longer
        // point at their kinds in m_KindMap.
        for (std::size_t i = 0; i < panels.size(); ++i) place(panels[i], moves[i] / kSize, moves[i] % kSize);
        listColumns();
        return true;
    }
    return false;
}

bool BattleIconManager::ReplaceRandomToRandomWithBlockCheck(int replace_num) {
    IconList candidates;
    for (const BTL_ICON_KIND kind : kSupplyKinds)
        for (const Ref<BattleIcon>& icon : GetReplaceIconList(kind)) candidates.push_back(icon);
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        beginPlan();
        IconList pool = candidates;
        List<std::pair<Ref<BattleIcon>, BTL_ICON_KIND>> changes;
        while (!pool.empty() && changes.Count() < replace_num) {
            const Ref<BattleIcon> icon = UniUtil::TakeRandom(pool);
            List<BTL_ICON_KIND> kinds(std::begin(kSupplyKinds), std::end(kSupplyKinds));
            // Without its own kind among the choices, a drawn panel is sure to change.
            kinds.Remove(icon->m_Kind);
            BTL_ICON_KIND kind = UniUtil::GetRandom(kinds);
            // An attack panel may come as an enemy instead. This is settled while planning, so
            // that the kind checked is the kind applied.
            if (kind == BTL_ICON_KIND::ATTACK) kind = GetAttackOrEnemy();
            changes.emplace_back(icon, kind);
            plan(*icon, static_cast<int>(NimbrelUtil::GetNormalizeKind(kind)));
        }
        if (!isTraceable(m_TempKindMap)) continue;

        // Taken once, before the first changeKind, so that it holds the counts from before the
        // whole change.
        m_IconNumsOld = m_IconNums;
        m_ReplacedIconList = Make<IconList>();
        for (const auto& [icon, kind] : changes) {
            const BTL_ICON_KIND from = icon->m_Kind;
            subSteelShell(*icon);
            takeOff(*icon);
            icon->ApplyKind(kind, true);
            changeKind(icon, from);
            if (kind == BTL_ICON_KIND::ENEMY) bringEnemy(icon, ENEMY_POP_TYPE::NORMAL);
            m_ReplacedIconList->push_back(icon);
        }
        return true;
    }
    return false;
}

// ---- Statuses -------------------------------------------------------------------------------------------------------

void BattleIconManager::setStatus(const Ref<BattleIcon>& icon, STATUS status, int require_turn, int dmg,
                                  bool isUpdateUI) {
    const BattleCmnParam& params = *Params::Battle();
    icon->ApplyStatus(status, false);
    // Asked after ApplyStatus, so the answers are about the panel with its new status. Durability
    // panels get a fixed value, bombs a random one from Min to Max inclusive, all others 0.
    icon->m_StatusDurability = icon->IsDurabilityPanel() ? params.TrapDurability_Ice
                               : icon->IsBombPanel()
                                   ? Random::Range(params.TrapDurability_Bomb_Min, params.TrapDurability_Bomb_Max + 1)
                                   : 0;
    icon->m_StatusRequireTurn = require_turn;
    icon->m_StatusDmg = dmg;
    m_TargettedIconList->push_back(icon);
    if (!isUpdateUI) return;
    icon->ApplyStatus();
    icon->SetNeutralColor(false);
}

bool BattleIconManager::SetRandomStatusWithBlockCheck(const IconList& const_target_icon_list, STATUS status,
                                                      int require_turn, int dmg, int set_num, bool isUpdateUI) {
    // Emptied first because setStatus appends to it; after a false it is empty and not left over
    // from an earlier call.
    m_TargettedIconList = Make<IconList>();
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        beginPlan();
        const IconList chosen = TakeRandom(const_target_icon_list, set_num);
        for (const Ref<BattleIcon>& icon : chosen)
            plan(*icon, kBlocked);  // whatever the status, it may be out of reach
        if (!isTraceable(m_TempKindMap)) continue;
        for (const Ref<BattleIcon>& icon : chosen) setStatus(icon, status, require_turn, dmg, isUpdateUI);
        return true;
    }
    return false;
}

bool BattleIconManager::SetRandomStatus(STATUS status, int require_turn, int dmg, float set_num, bool isUpdateUI) {
    m_TargettedIconList = Make<IconList>();
    const IconList candidates = listed([=](const BattleIcon& icon) {
        return Takes(icon, status, {STATUS::FLAME,   STATUS::SLUDGE,   STATUS::BOMB,       STATUS::POISON,
                                    STATUS::SPLIT,   STATUS::CONFUSE,  STATUS::HELL_FLAME, STATUS::SAND_VORTEX,
                                    STATUS::SPIKE_A, STATUS::SPIKE_B,  STATUS::DULL,       STATUS::BOMB_2,
                                    STATUS::SAIBAKU, STATUS::KONEN,    STATUS::SPIKE_VINE, STATUS::POISON_VINE,
                                    STATUS::REECHE,  STATUS::ADHESIVE, STATUS::ACID_BOMB,  STATUS::SLEEP});
    });
    // A fraction rounds up: a set_num of 2.1 gives up to three panels.
    for (const Ref<BattleIcon>& icon : TakeRandom(candidates, static_cast<int>(std::ceil(set_num)))) {
        icon->SetBossEffectStatus(true);  // before it is drawn: their bombs look different
        setStatus(icon, status, require_turn, dmg, isUpdateUI);
    }
    return !candidates.empty();
}

// Applies the status itself and not through setStatus, so m_TargettedIconList keeps what it held.
bool BattleIconManager::SetAdjascentStatus(const Ref<BattleIcon>& base_icon, STATUS status, int require_turn, int dmg) {
    const IconList candidates = listed([=](const BattleIcon& icon) {
        return Takes(icon, status, {STATUS::FLAME, STATUS::HELL_FLAME, STATUS::KONEN});
    });
    for (const Ref<BattleIcon>& icon : candidates) {
        if (!icon->IsAdjascent(*base_icon)) continue;
        icon->ApplyStatus(status, true);
        icon->m_StatusRequireTurn = require_turn;
        icon->m_StatusDmg = dmg;
        icon->SetNeutralColor(false);
    }
    return !candidates.empty();
}

void BattleIconManager::SetRefreshStatusIconList(const IconList& const_target_icon_list) {
    for (const Ref<BattleIcon>& icon : const_target_icon_list) {
        // Remembered because ApplyStatus overwrites it, and the view has to be told which status
        // to drop.
        const STATUS before = icon->m_Status;
        icon->ApplyStatus(STATUS::NORMAL, true);
        if (icon->m_View) icon->m_View->DropStatus(before);
    }
}

// ---- Changes of single panels ---------------------------------------------------------------------------------------

Ref<BattleIcon> BattleIconManager::ReplaceIconToKind(const Ref<BattleIcon>& icon, BTL_ICON_KIND icon_kind,
                                                     EFFECT icon_effect) {
    if (icon->IsEnemy()) return nullptr;
    const BTL_ICON_KIND from = icon->m_Kind;
    // The order matters: the steel shell is looked at before Reset clears the panel, and the old
    // counts are saved before changeKind alters them.
    subSteelShell(*icon);
    icon->Reset();
    icon->ApplyKind(icon_kind, false);
    icon->m_Effect = icon_effect;
    m_IconNumsOld = m_IconNums;
    changeKind(icon, from);
    return icon;
}

Ref<BattleIcon> BattleIconManager::ReplaceIconToShell(const Ref<BattleIcon>& icon, BTL_ICON_GUN_TYPE gun_type) {
    if (!ReplaceIconToKind(icon, BTL_ICON_KIND::ATTACK, EFFECT::NORMAL)) return nullptr;
    // Set after the replacement, since that resets the panel. An enemy's panel is refused there,
    // and the null is passed on.
    icon->m_GunType = gun_type;
    return icon;
}

Ref<BattleIcon> BattleIconManager::ReplaceIconToEnemy(const Ref<BattleIcon>& icon, ENEMY_POP_TYPE pop_type) {
    if (icon->IsEnemy()) return nullptr;
    const BTL_ICON_KIND from = icon->m_Kind;
    subSteelShell(*icon);
    takeOff(*icon);
    icon->ApplyKind(BTL_ICON_KIND::ENEMY, false);
    m_IconNumsOld = m_IconNums;
    changeKind(icon, from);
    bringEnemy(icon, pop_type);
    return icon;
}

Ref<BattleIcon> BattleIconManager::ReplaceRandomToEnemy(BTL_ICON_KIND dst_kind, ENEMY_POP_TYPE pop_type) {
    if (dst_kind == BTL_ICON_KIND::ENEMY || GetIconList(dst_kind).empty()) return nullptr;
    const Ref<BattleIcon> icon = UniUtil::GetRandom(GetIconList(dst_kind));
    // One draw decides: if the panel drawn can't be replaced, the answer is null and no other is
    // tried.
    return icon->IsReplaceValid() ? ReplaceIconToEnemy(icon, pop_type) : nullptr;
}

void BattleIconManager::ReplaceEffect(const Ref<BattleIcon>& icon, EFFECT effect) {
    // With the same effect again the steel shell isn't subtracted, but status and doping still
    // come off. The kind stays, so the lists need no change.
    if (icon->m_Effect != effect) subSteelShell(*icon);
    takeOff(*icon);
    icon->m_Effect = effect;
}

void BattleIconManager::ReplaceIcon(const Ref<BattleIcon>& icon1, const Ref<BattleIcon>& icon2) {
    if (icon1->IsTargetCurePanel() || icon2->IsTargetCurePanel()) {
        LogError("Replace_EffectPanel");
        icon1->m_Effect = icon2->m_Effect = EFFECT::NORMAL;
    }
    // Saved because the first place overwrites them. The second then fills the cell that icon1
    // left, so no cell keeps an outdated reference.
    const int row = icon1->m_Row, col = icon1->m_Col;
    place(icon1, icon2->m_Row, icon2->m_Col);
    place(icon2, row, col);
    listColumns();
}

}  // namespace zel
