/*
 * Keeps the 36 panels of a battle: deals or restores them, replaces what was flushed and looks for
 * traces. A refill passes shared counts along: SetUpdateFlushFinalList takes the flushed panels
 * off them, DecideSupplyKind fills a bag of kinds, CheckAffectSupplyList turns some attacks into
 * enemies, CheckEmulateSupplyAndTrace tries the bag on a map of numbers, then FlushFinal and
 * SupplyFinal change the real board. The column lists run from the bottom up, and settle derives
 * rows and grid from them. Trace searches read a snapshot, and takeTrace turns their cell numbers
 * back into panels.
 */
#include "battle/model/board.h"

#include <chrono>
#include <cmath>

#include "app/util/random.h"
#include "app/util/rules.h"
#include "battle/model/cell.h"
#include "battle/model/chain.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/rules.h"
#include "battle/model/save.h"
#include "battle/model/screen.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleIconManager)

namespace {

using UniUtil::TakeRandom;

constexpr int kSize = BattleGridMap::kSize;
// Enemies are missing here because they are made out of attacks in GetAttackOrEnemy. The order
// matters: setSupplyKind uses the index of the drawn weight for this table, and weight 0 belongs
// to ATTACK.
constexpr BTL_ICON_KIND kSupplyKinds[] = {BTL_ICON_KIND::ATTACK, BTL_ICON_KIND::ENERGY, BTL_ICON_KIND::REPAIR,
                                          BTL_ICON_KIND::HERB};

int NmlKind(BTL_ICON_KIND kind) { return static_cast<int>(NimbrelUtil::GetNormalizeKind(kind)); }

}  // namespace

// clearBoard has to run before m_Panels is emptied, since it reaches the old panels through the
// column lists to send their views away.
void BattleIconManager::SetUp() {
    SysBattle& battle = *Sys::Battle();
    m_BtlSetting = battle.m_Setting;
    clearBoard();
    m_Panels.clear();
    m_Spare.clear();
    m_Map = std::make_unique<BattleGridMap>();
    m_GridMap = battle.m_GridMap = m_Map.get();
    if (battle.m_UIController) m_Map->m_View = battle.m_UIController->m_GridMap;
    m_EmManager = battle.m_EnemyManager;
    m_Computer = battle.m_Computer;
    m_PlParam = m_BtlSetting->m_PlParam;
    m_LeadSupplyNumOld = -1;  // the same seed, the same battle
    // What was left in the middle binds nobody else.
    for (Ptr<IconList>* const list : {&m_FlushFinalList, &m_ReplacedIconList, &m_TargettedIconList})
        *list = Make<IconList>();
    m_IconLockTrace.clear();
    CleanAutoTrace();
    RemoveFixSupplyKindList();
}

// ---- Dealing --------------------------------------------------------------------------------------------------------

void BattleIconManager::clearBoard() {
    for (IconList& column : m_ColIconLists) {
        for (const Ref<BattleIcon>& icon : column) release(icon);
        column.clear();
    }
    for (IconList& kind : m_KindIconLists) kind.clear();
    m_SupplyNums = {};
}

// The lead kind has 12 or 13 of the 36 panels, the second 12 or 11; the last two share the rest.
void BattleIconManager::DecideInitialKindDistribution() {
    List<BTL_ICON_KIND> kinds(std::begin(kSupplyKinds), std::end(kSupplyKinds));
    const int more = Random::Range(0, 2);
    m_IconNums = {0, 0, 0, 0, 0};
    m_LeadKind = m_LeadKindOld = TakeRandom(kinds);
    count(m_LeadKind) = 12 + more;
    count(TakeRandom(kinds)) = 12 - more;
    const int rest = 12;
    const BTL_ICON_KIND third = TakeRandom(kinds);
    // The third kind gets 1 to 11, so at least one is left for the fourth: 5 leaves 7.
    count(third) = Random::Range(1, rest);
    count(kinds[0]) = rest - count(third);
    m_IconNumsOld = m_IconNums;
    updateRestNums();
}

// Enemies are added to attack, so these four numbers follow the normalised kinds, while m_IconNums
// keeps enemies apart.
void BattleIconManager::updateRestNums() {
    m_RestNums.assign(m_IconNums.begin(), m_IconNums.begin() + 4);
    m_RestNums[0] += count(BTL_ICON_KIND::ENEMY);
}

void BattleIconManager::GenerateInStart() {
    clearBoard();
    DecideInitialKindDistribution();
    List<int> cells;
    for (int cell = 0; cell < kSize * kSize; ++cell) cells.push_back(cell);
    for (const BTL_ICON_KIND kind : kSupplyKinds)
        for (int i = count(kind); i > 0; --i) {
            // TakeRandom removes the cell it draws, so none is filled twice, and since the counts
            // add up to 36, none stays empty.
            const int cell = TakeRandom(cells);
            Create(cell / kSize, cell % kSize, kind);
        }
    listColumns();
    UpdateVirtualMapByRefMap();
}

void BattleIconManager::listColumns() {
    for (int col = 0; col < kSize; ++col) {
        IconList& column = m_ColIconLists[static_cast<std::size_t>(col)];
        column.clear();
        for (int row = kSize - 1; row >= 0; --row) column.push_back(m_GridMap->GetIcon(row, col));
    }
}

Ref<BattleIcon> BattleIconManager::newPanel(BTL_ICON_KIND kind, int row, int col, int above) {
    Ref<BattleIcon> icon;
    // Released panels queue at the back, so one is used again only when 36 others have been
    // released after it. A Ref to a panel just removed therefore does not turn into a new panel at
    // once.
    if (m_Spare.size() > kSize * kSize) {
        icon = m_Spare.front();
        m_Spare.pop_front();
    } else {
        icon = &m_Panels.emplace_back();
    }
    icon->m_View = nullptr;
    icon->m_Enemy = nullptr;
    icon->m_Kind = kind;
    icon->m_Row = row;
    icon->m_Col = col;
    kindList(kind).push_back(icon);
    if (m_GridMap->m_View) m_GridMap->m_View->Show(*icon, above);
    return icon;
}

void BattleIconManager::release(const Ref<BattleIcon>& icon) {
    if (icon->m_View) icon->m_View->Leave();
    icon->Reset();
    m_Spare.push_back(icon);
}

// Fills the grid and the list of the kind, but neither the column lists nor the counts. Callers
// run listColumns when the board is full.
Ref<BattleIcon> BattleIconManager::Create(int row, int col, BTL_ICON_KIND kind) {
    const Ref<BattleIcon> icon = newPanel(kind, row, col, 0);
    m_GridMap->FillIcon(row, col, icon);
    const PlayerParam& leader = *m_PlParam;
    if (kind == BTL_ICON_KIND::ATTACK && (leader.IsAttachment() || leader.IsLimitBreak() || leader.IsPowerHeart()))
        icon->SetDispPlus(true);
    if (kind == BTL_ICON_KIND::HERB && leader.IsDooping()) icon->SetDispPlus(true);
    return icon;
}

// Panels come first, because the saved enemies are then hung on them by row and column. The counts
// are read from the save and not recounted, and updateRestNums has to follow them.
void BattleIconManager::GenerateInContinue() {
    clearBoard();
    const BattleSaveData& saved = *Sys::Battle()->m_LoadedBtlSaveData;
    for (int row = 0; row < kSize; ++row)
        for (int col = 0; col < kSize; ++col) {
            const MapInfo& from = saved._mapInfos[row][col];
            const Ref<BattleIcon> icon = Create(row, col, from._kind);
            icon->m_StatusRequireTurn = from._status_require_turn;
            icon->m_StatusDurability = from._status_durability;
            icon->m_StatusDmg = from._status_dmg;
            icon->m_Effect = from._effect_panel;
            icon->m_SubEffect = from._sub_effect;
            icon->m_GunType = from._gun_type;
            icon->SetDoping(from._is_doping, from._doping_type);
            icon->m_AgentSetId = from._agent_set_id;
            icon->m_OriginalPanelBaseRate = from._base_rate;
            icon->m_OriginalPanelArmsRate = from._arms_rate;
            icon->SetBossEffectStatus(from._is_boss_effect);
            icon->ApplyStatus(from._status, true);
            if (from._status == BTL_ICON_STATUS::GRASS) {
                // A trap saved with a bad status of its own keeps it. Otherwise the first trap of
                // the stage supplies one, and where the stage has none, nothing is applied.
                if (from._bad_status != BTL_PL_STATUS::NORMAL)
                    icon->ApplyTrapBadStatus(from._bad_status, from._bad_status_rate);
                else if (!m_Computer->m_StageTraps.empty())
                    icon->ApplyTrapBadStatus(m_Computer->m_StageTraps[0].TrapGrassBadStatus(),
                                             m_Computer->m_StageTraps[0].TrapSuccessRate);
            }
            icon->UpdateSprite();

            BattleMapInfo& cell = m_GridMap->At(row, col);
            cell.m_Status = from._map_status;
            cell.m_IsRectRoot = from._is_rect_root;
            cell.m_RectChildRow = from._rect_child_row;
            cell.m_RectChildCol = from._rect_child_col;
            cell.m_RectStatus = from._map_rect_status;
            cell.m_RestTurn = from._map_rest_turn;
            cell.m_RectRestTurn = from._map_rect_rest_turn;
            cell.SetSurvive(from._survive_type, from._survive_value, from._survive_rest_turn);
            if (cell.m_IsRectRoot && cell.m_RectStatus != BTL_MAP_RECT_STATUS::NORMAL)
                m_GridMap->m_MapRectTraps.push_back(&cell);
        }
    for (std::size_t i = 0; i < kSize; ++i) {
        m_GridMap->m_MapRows[i].m_Status = saved._mapLineRows[i]._map_status;
        m_GridMap->m_MapRows[i].m_RestTurn = saved._mapLineRows[i]._map_rest_turn;
        m_GridMap->m_MapCols[i].m_Status = saved._mapLineCols[i]._map_status;
        m_GridMap->m_MapCols[i].m_RestTurn = saved._mapLineCols[i]._map_rest_turn;
    }
    for (const EnemyInfo& from : saved._emInfoList) {
        const Ptr<Enemy> enemy = m_EmManager->Create(from._param, false);
        enemy->_Icon = m_GridMap->GetIcon(from._row, from._col);
        enemy->_Icon->m_Enemy = enemy;
    }
    listColumns();
    m_LeadKind = saved._leadKind;
    m_LeadKindOld = saved._leadKindOld;
    m_IconNums = saved._iconNums;
    m_IconNumsOld = saved._iconNumsOld;
    updateRestNums();
    IconRefresh();
    m_GridMap->ApplyTrapIcon();
    m_GridMap->ApplySurviveIcon();
    UpdateVirtualMapByRefMap();
}

void BattleIconManager::IconRefresh() {
    for (int row = kSize - 1; row >= 0; --row)
        for (int col = 0; col < kSize; ++col) m_GridMap->GetIcon(row, col)->Refresh();
    if (const Ref<BattleShow> performer = Sys::Battle()->m_Performer) {
        performer->CheckPlus();
        performer->CheckStageSkillEffect();
    }
}

// ---- A flush and its refill -----------------------------------------------------------------------------------------

void BattleIconManager::SetUpdateFlushFinalList(const Ptr<IconList>& list, bool isListSetOnly) {
    m_FlushFinalList = list;
    if (isListSetOnly || list->empty()) return;
    m_ReqFlushIconNmlKind = NimbrelUtil::GetNormalizeKind((*list)[0]->m_Kind);
    m_FlushNum = list->Count();
    m_IconNumsOld = m_IconNums;
    m_SupplyNums = {};
    for (const Ref<BattleIcon>& icon : *list) {
        // Three panels from column 2 and one from column 3 make {0, 0, 3, 1, 0, 0}. The counts
        // treat the panels as gone from here on, though they lie on the board until FlushFinal.
        ++m_SupplyNums[static_cast<std::size_t>(icon->m_Col)];
        --count(icon->m_Kind);
        subSteelShell(*icon);
    }
    updateRestNums();
}

// Agents have so many steel shells as panels of theirs lie on the board.
void BattleIconManager::subSteelShell(const BattleIcon& icon) {
    if (icon.m_Effect != BTL_ICON_EFFECT::ORIGINAL_HEATHER) return;
    int& shells = m_BtlSetting->m_SetPlParams[icon.m_AgentSetId]->_is_steel_shell;
    shells = std::max(shells - 1, 0);
}

// When the lead kind was flushed, another takes the lead: one that could be the most of all after the refill.
bool BattleIconManager::IsCheckLeadChange() {
    if (m_LeadKind != m_ReqFlushIconNmlKind) return false;
    List<BTL_ICON_KIND> candidates;
    // The bar sinks until some kind reaches it, at the latest at 0. With rests of 4, 9, 12 and 7
    // and a flush of 4, the kinds could come to 8, 13, 16 and 11, so a bar of 12 admits the second
    // and the third. The flushed kind is not excluded and can be drawn again.
    for (int bar = LEAD_ICON_NEED_NUM; candidates.empty(); --bar)
        for (const BTL_ICON_KIND kind : kSupplyKinds)
            if (m_RestNums[static_cast<std::size_t>(kind)] + m_FlushNum >= bar) candidates.push_back(kind);
    m_LeadKindOld = m_LeadKind;
    m_LeadKind = UniUtil::GetRandom(candidates);
    return true;
}

// Needs the counts that SetUpdateFlushFinalList has just brought up to date. A fixed list is left
// as it is.
void BattleIconManager::DecideSupplyKind() {
    if (m_IsFixedSupplyKind) return;
    const bool changed = IsCheckLeadChange();
    m_SupplyKindList = Make<List<BTL_ICON_KIND>>();
    int rest = m_FlushNum;
    // The plain count is tested, not m_RestNums: when the last attack panel goes, an attack is put
    // in even if enemies remain.
    if (count(m_ReqFlushIconNmlKind) == 0) {  // no kind dies out
        m_SupplyKindList->push_back(m_ReqFlushIconNmlKind);
        --rest;
    }
    const int lead = m_RestNums[static_cast<std::size_t>(m_LeadKind)];
    if (changed && lead < LEAD_ICON_NEED_NUM) {
        // The number aimed at differs from the one before. If 9 is drawn and 4 panels are left, 5
        // of the lead kind go into the bag. They are not taken off rest, so the bag can hold more
        // than the board needs; supplyEmulate draws as many as the columns lack.
        List<int> targets{6, 7, 8, 9, 10, 11};
        targets.Remove(m_LeadSupplyNumOld);
        m_LeadSupplyNumOld = TakeRandom(targets);
        m_SupplyKindList->insert(m_SupplyKindList->end(),
                                 static_cast<std::size_t>(std::max(m_LeadSupplyNumOld - lead, 0)), m_LeadKind);
    }
    for (; rest > 0; --rest) setSupplyKind();
}

// Adds one kind to the bag. The shell lottery comes first, then the rule for absent enemies, then
// the weights of the mode; decided keeps these last from overwriting an attack weight already
// chosen.
void BattleIconManager::setSupplyKind() {
    const BattleSetting& battle = *m_BtlSetting;
    List<BTL_ICON_KIND>& bag = *m_SupplyKindList;
    if (battle.m_IsBigBossStage && !m_ShellLottery) {
        const int rate = battle.m_ShellTurnNum > 4    ? 100
                         : battle.m_ShellTurnNum == 4 ? 30
                         : battle.m_ShellTurnNum == 3 ? 20
                                                      : 0;
        if (UniUtil::CheckRate(rate)) {
            m_ShellLottery = true;
            return bag.push_back(BTL_ICON_KIND::ATTACK);
        }
    }

    const QuestDifficultySet& stage = m_Computer->Stage();
    std::array<int, 4> weights{200, 200, 200, 200};
    int& attack = weights[0];
    // Enemies must not stay away for long where the stage says so.
    bool decided = false;
    if (stage.EnDropLimitType == 1 && !m_IsEnDrop) {
        if (!m_EnLottery && battle.m_EnTurnNum >= 3) {
            m_EnRate = 100;
            m_EnLottery = true;
            if (battle.m_EnTurnNum >= 5) return bag.push_back(BTL_ICON_KIND::ATTACK);
            // Against the 600 of the other three kinds, 738 gives attack about 55 percent and 554
            // about 48. From the fifth turn on there is no draw at all.
            attack = battle.m_EnTurnNum == 4 ? 738 : 554;
            decided = true;
        } else {
            // Level 1 gives a bar of 105 and level 30 one of 1424. Above the bar, attack has 323
            // of 923, about 35 percent.
            const int bar = static_cast<int>(std::pow(static_cast<double>(stage.Em_Row_Lv), 23.0 / 30) * 105);
            if (!battle.m_PlStartedParams.empty() && battle.m_PlStartedParams[0]->_total_power > bar) {
                attack = 323;
                m_EnRate = 45;
                decided = true;
            }
        }
    }
    if (!decided && battle.IsBattleModeTag()) {
        attack = stage.AtkPanelApperRate;
        // For other results, -1 and 0 among them, the weight of the stage stands. 150 beside three
        // times 200 is 20 percent.
        const int dead = deadMembers();
        if (dead == 1) attack = 200;
        if (dead == 2 || dead == 3) attack = 150;
    } else if (!decided) {
        const auto flushed = std::count_if(m_FlushFinalList->begin(), m_FlushFinalList->end(),
                                           [](const Ref<BattleIcon>& icon) { return icon->IsEnemy(); });
        // Flushed enemies stay in m_EmList until FlushFinal deletes them, so they are taken off
        // here.
        const int enemies = m_EmManager->m_EmList.Count() - static_cast<int>(flushed);
        // Three enemies make 220, five make 260, and from seven on the cap of 300 holds, which is
        // a third of all weights.
        if (enemies >= 3) attack += 20 * enemies - 40;
        attack = std::min(attack, 300);
        if (battle.m_QuestAreaID <= 2) attack = 300;
    }
    const int drawn = UniUtil::DevideRandom(weights);
    bag.push_back(kSupplyKinds[drawn >= 0 ? drawn : Random::Range(0, 4)]);
}

// In a team of five the first dead member does not count, so the result is -1 while all five live.
// Callers compare it with 1 and above, so -1 works like 0.
int BattleIconManager::deadMembers() const {
    const List<Ptr<PlayerParam>>& members = m_BtlSetting->m_MemberPlParams;
    const auto dead = std::count_if(members.begin(), members.end(), [](const auto& member) { return member->IsDie(); });
    return static_cast<int>(dead) - (members.size() == 5 ? 1 : 0);
}

// Changes the bag in place, so enemies already made in it lower the chance of the next ones. It
// has to run after DecideSupplyKind and before supplyEmulate copies the bag, or the deal would not
// show it.
void BattleIconManager::CheckAffectSupplyList() {
    for (BTL_ICON_KIND& kind : *m_SupplyKindList)
        if (kind == BTL_ICON_KIND::ATTACK) kind = GetAttackOrEnemy();
}

BTL_ICON_KIND BattleIconManager::GetAttackOrEnemy() {
    const BattleCmnParam& params = *Params::Battle();
    const int drawn = Random::Range(1, 101);
    int rate = m_Computer->m_EmAppearRate;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
        if (member->IsSignalFlare() || member->IsAttraction())
            rate = static_cast<int>(std::floor(params.SignalFlareEnemyAddPopRate * static_cast<float>(rate)));
    if (m_BtlSetting->m_IsBigBossStage) {
        if (m_ShellLottery || (m_EmManager->m_BigBoss && m_EmManager->m_BigBoss->IsDie())) return BTL_ICON_KIND::ATTACK;
    } else if (m_EmManager->IsExistKeyBoss()) {
        // This replaces the rate worked out so far, with the share of the members in it. The cuts
        // for dead members and for a crowd still follow.
        rate = m_Computer->m_MedicAppearRate;
        if (m_EmManager->m_BossList[0]->IsDie()) return BTL_ICON_KIND::ATTACK;
    }
    const bool tag = m_BtlSetting->IsBattleModeTag();
    // A rate of 50 with two dead loses 7 and becomes 43. The division drops fractions, so a rate
    // of 10 with one dead stays 10.
    if (tag)
        if (const int dead = deadMembers(); dead >= 1) rate += rate * dead * 7 / -100;

    // The more there are, the fewer come.
    const int waiting =
        static_cast<int>(std::count(m_SupplyKindList->begin(), m_SupplyKindList->end(), BTL_ICON_KIND::ENEMY));
    const int crowd = m_EmManager->GetEmNumWithoutBoss() + waiting;
    const int start = tag ? params.EnemyApperRateCompresentStartTag : params.EnemyApperRateCompresentStart;
    const float factor = tag ? params.EnemyApperRateCompresentRateTag : params.EnemyApperRateCompresentRate;
    // With a factor of 0.5, a start of 3 and a crowd of 5, say, three rounds take 50 to 25, 13 and
    // 7. Rounding up keeps a positive rate from sinking to 0 under a positive factor.
    for (int i = start; i <= crowd; ++i) rate = static_cast<int>(std::ceil(factor * static_cast<float>(rate)));

    // A rate left by setSupplyKind overrides everything above and is used up by this call,
    // whatever the draw brings. The early returns leave it in place for a later call.
    if (m_EnRate >= 1) rate = std::exchange(m_EnRate, 0);
    if (drawn > rate) return BTL_ICON_KIND::ATTACK;
    m_IsEnDrop = true;
    return BTL_ICON_KIND::ENEMY;
}

// supplyEmulate reads the list from the front, one entry for each panel, and the position carries
// on from one deal to the next. The list has to cover every panel dealt until it is removed.
void BattleIconManager::SetFixSupplyKindList(const Ptr<List<BTL_ICON_KIND>>& kind_list) {
    m_SupplyKindList = kind_list;
    m_FixedSupplyKindListSeq = 0;
    m_IsFixedSupplyKind = true;
}
void BattleIconManager::RemoveFixSupplyKindList() {
    m_IsFixedSupplyKind = false;
    m_FixedSupplyKindListSeq = 0;
    m_SupplyKindList->clear();
}

// Lays the kinds that supplyEmulate dealt last, so the real board becomes the one that was tested.
// FlushFinal has to come first: with the old panels still in it, a column would hold more than six
// and settle would count past row 0.
void BattleIconManager::SupplyFinal() {
    m_SupplyFinalList.clear();
    for (int col = 0; col < kSize; ++col) {
        int step = 0;
        for (const BTL_ICON_KIND kind : m_ColSupplyKindList[static_cast<std::size_t>(col)]) {
            m_SupplyFinalList.push_back(supply(col, kind, step++));
            ++count(kind);
        }
    }
    settle();
}

Ref<BattleIcon> BattleIconManager::supply(int col, BTL_ICON_KIND kind, int step) {
    const Ref<BattleIcon> icon = newPanel(kind, 0, col, step + 1);
    m_ColIconLists[static_cast<std::size_t>(col)].push_back(icon);
    return icon;
}

// The columns have to be empty beforehand, as each gets six panels. The counts are already set by
// the new distribution and are not raised again here.
void BattleIconManager::SupplyInitAll() {
    m_SupplyFinalList.clear();
    DecideInitialKindDistribution();
    List<BTL_ICON_KIND> bag;
    for (const BTL_ICON_KIND kind : kSupplyKinds) bag.insert(bag.end(), static_cast<std::size_t>(count(kind)), kind);
    for (int col = 0; col < kSize; ++col)
        for (int step = 0; step < kSize; ++step) m_SupplyFinalList.push_back(supply(col, TakeRandom(bag), step));
    settle();
}

void BattleIconManager::FlushFinal() {
    for (const Ref<BattleIcon>& icon : *m_FlushFinalList) Delete(icon->m_Row, icon->m_Col);
    m_FlushFinalList->clear();
    settle();
}

// The counts stay untouched, because SetUpdateFlushFinalList has lowered them already. release
// comes last, since it resets the panel whose kind and enemy are needed before.
void BattleIconManager::Delete(int row, int col) {
    const Ref<BattleIcon> icon = m_GridMap->GetIcon(row, col);
    if (icon->IsEnemy() && icon->m_Enemy) m_EmManager->Delete(icon->m_Enemy);
    kindList(icon->m_Kind).Remove(icon);
    m_ColIconLists[static_cast<std::size_t>(col)].Remove(icon);
    m_GridMap->ClearIcon(row, col);
    release(icon);
}

// ---- Falling --------------------------------------------------------------------------------------------------------

// Panels lie one on the other, from the bottom up.
void BattleIconManager::settle() {
    // The grid is rebuilt from the column lists. A column of four takes rows 5, 4, 3 and 2, and
    // rows 0 and 1 stay empty until the refill.
    for (int col = 0; col < kSize; ++col) {
        for (int row = 0; row < kSize; ++row) m_GridMap->ClearIcon(row, col);
        int row = kSize;
        for (const Ref<BattleIcon>& icon : m_ColIconLists[static_cast<std::size_t>(col)]) {
            if (--row != icon->m_Row && icon->m_Enemy) icon->m_Enemy->SetTrapApply(false);  // there are others below it
            icon->m_Row = row;
            m_GridMap->FillIcon(row, col, icon);
        }
    }
}

void BattleIconManager::Execute() {
    for (const IconList& column : m_ColIconLists)
        for (const Ref<BattleIcon>& icon : column)
            if (icon->m_View) icon->m_View->Fall();
}
// Panels without a view count as at rest, so a battle that shows nothing does not wait here.
bool BattleIconManager::IsAllStop() const {
    if (m_GridMap->m_View && m_GridMap->m_View->IsMoving()) return false;
    for (const IconList& column : m_ColIconLists)
        for (const Ref<BattleIcon>& icon : column)
            if (icon->m_View && icon->m_View->IsMoving()) return false;
    return true;
}

void BattleIconManager::OnLateFrame() {
    if (m_IsAutoTraceSearching) collectTraces();
}

void BattleIconManager::IconLiftAndDrop() {
    if (m_GridMap->m_View) m_GridMap->m_View->LiftAndDrop();
}

// ---- Planning ahead -------------------------------------------------------------------------------------------------

// Panels that can't be traced keep that wherever they fall or are moved.
void BattleIconManager::UpdateVirtualMapByRefMap() {
    for (int row = 0; row < kSize; ++row)
        for (int col = 0; col < kSize; ++col) {
            int& kind = m_KindMap[static_cast<std::size_t>(row)][static_cast<std::size_t>(col)];
            if (const Ref<BattleIcon> icon = m_GridMap->GetIcon(row, col)) {
                kind = icon->IsTrace(false) ? NmlKind(icon->m_Kind) : kBlocked;
            } else {
                kind = kFree;
                LogError("UpdateVirtualMap エラー発生 row{},col{}", row, col);
            }
        }
}

bool BattleIconManager::isTraceable(const KindMap& map) {
    return std::any_of(std::begin(kSupplyKinds), std::end(kSupplyKinds),
                       [&](BTL_ICON_KIND kind) { return IsAbleChain(static_cast<int>(kind), map); });
}

bool BattleIconManager::CheckEmulateTrace() {
    UpdateVirtualMapByRefMap();
    return isTraceable(m_KindMap);
}

// Has to run before FlushFinal, which empties the list read here. The same bag is dealt up to ten
// times; when no deal can be traced, the last one remains in m_ColSupplyKindList.
bool BattleIconManager::CheckEmulateSupplyAndTrace() {
    UpdateVirtualMapByRefMap();
    for (const Ref<BattleIcon>& icon : *m_FlushFinalList)
        m_KindMap[static_cast<std::size_t>(icon->m_Row)][static_cast<std::size_t>(icon->m_Col)] = kFree;
    for (std::size_t col = 0; col < kSize; ++col) {  // what is left falls
        std::size_t to = kSize - 1;
        // A panel is lifted out before it is put down, so one that keeps its row is not lost. With
        // panels in rows 2 and 4, the lower lands in row 5 and the upper in row 4.
        for (std::size_t row = kSize; row-- > 0;)
            if (const int kind = std::exchange(m_KindMap[row][col], kFree); kind != kFree) m_KindMap[to--][col] = kind;
    }
    for (int attempt = 0; attempt < 10; ++attempt)
        if (supplyEmulate()) return true;
    return false;
}

// Map and bag are copied, so a failed deal leaves both whole for the next. Kinds are stored from
// the lowest gap upwards, the order in which SupplyFinal stacks them: with two missing, row 1
// comes before row 0.
bool BattleIconManager::supplyEmulate() {
    m_TempKindMap = m_KindMap;
    List<BTL_ICON_KIND> bag = *m_SupplyKindList;
    for (std::size_t col = 0; col < kSize; ++col) {
        m_ColSupplyKindList[col].clear();
        for (int row = m_SupplyNums[col] - 1; row >= 0; --row) {
            const BTL_ICON_KIND kind = m_IsFixedSupplyKind ? bag[m_FixedSupplyKindListSeq++] : TakeRandom(bag);
            m_TempKindMap[static_cast<std::size_t>(row)][col] = NmlKind(kind);
            m_ColSupplyKindList[col].push_back(kind);
        }
    }
    return isTraceable(m_TempKindMap);
}

// ---- Tracing for the player -----------------------------------------------------------------------------------------

// A battle that is played again by itself goes the same way.
int BattleIconManager::traceSeed(int kind) const { return m_BtlSetting->m_Seed + 4 * m_BtlSetting->m_TurnNum + kind; }

// Takes the snapshot for the searches. A kind from 0 to 3 is searched at once; any other number
// leaves the search flag set, and the searches are up to AsyncExecAutoTraceSim or FindTraces.
void BattleIconManager::CheckAutoTraceSim(int target_kind) {
    CleanAutoTrace();
    m_IsAutoTraceSearching = true;
    for (const Ref<BattleIcon>& icon : GetIconList()) {
        const auto cell = static_cast<std::size_t>(icon->m_Row * kSize + icon->m_Col);
        m_TraceMap.kinds[cell] = icon->IsTrace(false) ? NmlKind(icon->m_Kind) : kBlocked;
        // A trace has at most 36 panels, so a single enemy at 100 outweighs any length without
        // one, and a boss at 800 outweighs seven other enemies.
        m_TraceMap.bonuses[cell] = !icon->IsEnemy() ? 0 : icon->m_Enemy->IsBoss() ? 800 : 100;
    }
    if (target_kind < 0 || target_kind > 3) return;
    // Each turn moves the seed by four and the kind adds 0 to 3, so no two searches of different
    // kinds or turns share one: turn 2 adds 8 to 11, turn 3 adds 12 to 15.
    takeTrace(target_kind, FindAutoTrace(m_TraceMap, target_kind, traceSeed(target_kind)));
    m_IsAutoTraceSearching = false;
}

void BattleIconManager::AsyncExecAutoTraceSim() {
    // std::async copies the map for each search, so the threads share nothing with the game.
    for (std::size_t kind = 0; kind < m_TraceSearches.size(); ++kind)
        m_TraceSearches[kind] = std::async(std::launch::async, FindAutoTrace, m_TraceMap, static_cast<int>(kind),
                                           traceSeed(static_cast<int>(kind)));
}

void BattleIconManager::collectTraces() {
    using namespace std::chrono_literals;
    // Asks without waiting. Until AsyncExecAutoTraceSim has started the searches, the futures are
    // not valid, and that counts as not ready.
    if (std::any_of(m_TraceSearches.begin(), m_TraceSearches.end(), [](const std::future<AutoTrace>& search) {
            return !search.valid() || search.wait_for(0s) != std::future_status::ready;
        }))
        return;
    for (std::size_t kind = 0; kind < m_TraceSearches.size(); ++kind)
        takeTrace(static_cast<int>(kind), m_TraceSearches[kind].get());
    takeAnyTrace();
    m_IsAutoTraceSearching = false;
}

void BattleIconManager::FindTraces() {
    CheckAutoTraceSim(-1);
    for (int kind = 0; kind < 4; ++kind) takeTrace(kind, FindAutoTrace(m_TraceMap, kind, traceSeed(kind)));
    takeAnyTrace();
    m_IsAutoTraceSearching = false;
}

// Solid blocks have no thin end at which the search would begin.
void BattleIconManager::takeAnyTrace() {
    if (m_TraceCheckAttackList || m_TraceCheckEnergyList || m_TraceCheckRepairList || m_TraceCheckHerbList) return;
    for (int kind = 0; kind < 4; ++kind) takeTrace(kind, FindAnyTrace(m_TraceMap, kind));
}

void BattleIconManager::takeTrace(int kind, const AutoTrace& found) {
    // The order has to match the numbers of the kinds. An empty result leaves its list unset,
    // which is what takeAnyTrace looks at.
    std::optional<IconList>* const lists[] = {&m_TraceCheckAttackList, &m_TraceCheckEnergyList, &m_TraceCheckRepairList,
                                              &m_TraceCheckHerbList};
    if (found.cells.empty()) return;
    IconList& trace = lists[kind]->emplace();
    for (const int cell : found.cells) {
        // Cell 15 is row 2, column 3. The panel is looked up now and not when the snapshot was
        // taken, so the board must not change in between.
        trace.push_back(m_GridMap->GetIcon(cell / kSize, cell % kSize));
        m_TraceCheckEnemyCount += trace.back()->IsEnemy();
    }
}

void BattleIconManager::CleanAutoTrace() {
    // Letting go of a future from std::async waits for its thread to end, so a search still
    // running is sat out here; kMaxSteps keeps that short.
    m_TraceSearches = {};
    m_IsAutoTraceSearching = false;
    m_TraceCheckEnemyCount = 0;
    m_TraceCheckAttackList = m_TraceCheckEnergyList = m_TraceCheckRepairList = m_TraceCheckHerbList = std::nullopt;
}

}  // namespace zel
