// The traps of a stage: what they lay on the board when a battle begins, how they renew it, and the panels that come
// with the refill.
#include "battle/compute/traps.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/compute/spoil.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

using TRAP = STAGE_TRAP;
using Cmn = BattleCmnParam;

// How a kind lies: panels, cells, cells that become more, or squares.
enum class LIES { PANELS, CELLS, SPREADING, SQUARES };
// One row of the table below. The status is a plain int because it comes from a different enum for
// panels, cells and squares; `lies` tells which. Turn counts are pointers to members of the battle
// parameters, so the table can be constexpr while the values are read when a layer is made or
// asked.
struct TrapKind {
    TRAP trap;
    LIES lies;
    int status;
    int Cmn::*refresh = nullptr;  // every so many turns it moves
    // Null means that it stays for kForGood turns.
    int Cmn::*lasts = nullptr;
    bool whole = false;  // what was destroyed comes back then
};
// Trap and status are built from the same name, so a kind whose two enumerators differ can't use
// these macros and needs a row written out.
#define PANELS(name, refresh, lasts) \
    { TRAP::name, LIES::PANELS, static_cast<int>(BTL_ICON_STATUS::name), &Cmn::refresh, &Cmn::lasts }
#define CELLS(name, of)                                                                              \
    {                                                                                                \
        TRAP::name, LIES::CELLS, static_cast<int>(BTL_MAP_STATUS::name), &Cmn::TrapRefreshTurn_##of, \
            &Cmn::TrapAvailableTurn_##of                                                             \
    }
#define SQUARES(name, of)                                                                                   \
    {                                                                                                       \
        TRAP::name, LIES::SQUARES, static_cast<int>(BTL_MAP_RECT_STATUS::name), &Cmn::TrapRefreshTurn_##of, \
            &Cmn::TrapAvailableTurn_##of                                                                    \
    }
// Kinds that come with the refill are not listed here but in kSupplied, and ForTraps passes over
// them. A row without a refresh turn doesn't move once laid.
constexpr TrapKind kKinds[] = {
    {TRAP::SPEAR, LIES::CELLS, static_cast<int>(BTL_MAP_STATUS::SPEAR)},
    PANELS(ICE, TrapRefreshTurn_Ice, TrapRefreshTurn_Ice),
    PANELS(GRASS, TrapRefreshTurn_Grass, TrapRefreshTurn_Grass),
    {TRAP::DUST, LIES::SPREADING, static_cast<int>(BTL_MAP_STATUS::DUST), nullptr, nullptr},
    PANELS(SAND_VORTEX, TrapRefreshTurn_Grass, TrapRefreshTurn_SandVortex),
    {TRAP::BARBED_WIRE, LIES::SPREADING, static_cast<int>(BTL_MAP_STATUS::BARBED_WIRE),
     &Cmn::TrapRefreshTurn_BarbedWire},
    PANELS(CHAIN, TrapRefreshTurn_Ice, TrapRefreshTurn_Ice),
    CELLS(UPLIFT, Uplift),
    CELLS(KYOGEKI, Kyogeki),
    CELLS(SHINING_PRISM, ShiningPrism),
    CELLS(ELECTRIC_FLOOR, ElectricFloor),
    CELLS(CRASH, Crash),
    {TRAP::LANDMINE, LIES::CELLS, static_cast<int>(BTL_MAP_STATUS::LANDMINE), &Cmn::TrapRefreshTurn_Landmine,
     &Cmn::TrapDurability_Landmine},
    CELLS(SHINING_DRY, ShiningDry),
    CELLS(FOCUS, Focus),
    CELLS(ATELIER, Atelier),
    CELLS(OUEN, Ouen),
    {TRAP::MIASMA, LIES::CELLS, static_cast<int>(BTL_MAP_STATUS::MIASMA), &Cmn::TrapRefreshTurn_Miasma,
     &Cmn::TrapAvailableTurn_Miasma, true},
    {TRAP::TURNING, LIES::CELLS, static_cast<int>(BTL_MAP_STATUS::TURNING), &Cmn::TrapRefreshTurn_Turning, nullptr,
     true},
    {TRAP::SPLIT, LIES::PANELS, static_cast<int>(BTL_ICON_STATUS::SPLIT), &Cmn::TrapRefreshTurn_Split,
     &Cmn::TrapRefreshTurn_Split, true},
    SQUARES(RINPUN, Rinpun),
    SQUARES(ROCKFALL, Rockfall),
    CELLS(HYOGOKU, Hyogoku),
    SQUARES(BAKUFUN, Bakufun),
    CELLS(RENDOKU, Rendoku),
    SQUARES(MOUKA, Mouka),
};
#undef PANELS
#undef CELLS
#undef SQUARES

constexpr int kForGood = 999;

// The lists are indexed by status and grow when a higher one is asked for. Use the reference at
// once: a later call that grows the same list may leave it dangling.
int& Destroyed(List<int>& counts, int status) {
    const auto i = static_cast<std::size_t>(status);
    if (i >= counts.size()) counts.resize(i + 1);
    return counts[i];
}

// Lays one slot's kind, or what was destroyed of it since.
class TrapLayer {
  public:
    // Adds one turn to the parameter, so 3 becomes 4; square() takes it off again for squares. The
    // layer keeps references to the slot and the row, so it must not outlive them.
    TrapLayer(BattleTrapData& trap, const TrapKind& kind)
        : m_Trap(trap),
          m_Kind(kind),
          m_Status(kind.status),
          m_Lasts(kind.lasts ? *Params::Battle().*kind.lasts + 1 : kForGood) {}

    void Remove() const { clear(cells()); }
    void Begin() {
        // RenewTraps counts up before it asks isDue, so starting at -1 delays the first renewal.
        // With a refresh of 3, the turns read 0, 1, 2 and the third call is due; from 0 it would
        // be the second.
        if (m_Kind.lies == LIES::SQUARES) m_Trap.TurnNum = -1;
        lay(m_Trap.TrapObjectCount, {});
    }

    // What lies there already is heard when a battle goes on.
    void Hear() const {
        // cells() finds nothing for kinds on panels, so the board has to be asked for those.
        const bool lies = m_Kind.lies == LIES::PANELS ? !board().GetStatusIconList(BTL_ICON_STATUS{m_Status}).empty()
                                                      : !cells().empty();
        if (lies) Sys::Sound()->PlaySE(sound());
    }

    // At the end of a turn.
    void Renew() {
        // Spreading kinds grow on turns that aren't due as well, so they decide for themselves.
        if (m_Kind.lies == LIES::SPREADING) return spread();
        if (!isDue()) {
            // Squares run out between renewals; on a due turn they are all cleared and laid anew
            // instead.
            if (m_Kind.lies == LIES::SQUARES) countSquares();
            return;
        }
        int& destroyed = Destroyed(counts(), m_Status);
        // For these kinds everything returns at a renewal. Others come back reduced: 5 in the slot
        // with 2 destroyed lays 3.
        if (m_Kind.whole || m_Kind.lies == LIES::SQUARES) destroyed = 0;
        // Gathered before clear(), so it shows the board with the old traps still on it. Asking
        // afterwards, as the shorter lay() does, could offer panels that were freed a moment ago.
        const IconList open =
            m_Kind.lies == LIES::PANELS ? board().GetAbleChangeStatusIconList(BTL_ICON_STATUS{m_Status}) : IconList();
        // Remembered so that lay() can keep off these cells, which clear() makes NORMAL again.
        const List<BattleMapInfo*> old = cells();
        clear(old);
        lay(m_Trap.TrapObjectCount - destroyed, old, open);
    }

  private:
    static BattleIconManager& board() { return *Sys::Battle()->m_IconManager; }
    static BattleGridMap& map() { return *Sys::Battle()->m_GridMap; }
    static BattleSetting& setting() { return Sys::Battle()->Setting(); }
    // An interval of 0 means no growth, not a division by zero.
    static int quotient(int a, int b) { return b > 0 ? a / b : 0; }

    // Three separate lists, because the same number can be a status in each of the three enums.
    List<int>& counts() const {
        return m_Kind.lies == LIES::PANELS    ? setting().m_AppliedTrapIconTypeDestroy
               : m_Kind.lies == LIES::SQUARES ? setting().m_AppliedTrapRectTypeDestroy
                                              : setting().m_AppliedTrapMapTypeDestroy;
    }
    // Due on the last turn of each period: with 3, at turns 2, 5 and 8. A refresh of 0 or none is
    // not due at all, and turn 0 doesn't count even with a refresh of 1.
    bool isDue() const {
        const int turns = m_Kind.refresh ? *Params::Battle().*m_Kind.refresh : 0;
        return turns > 0 && m_Trap.TurnNum >= 1 && m_Trap.TurnNum % turns == turns - 1;
    }
    // A square is found by its root cell alone, so it counts once however many cells it covers.
    // The pointers lead into the map's own rows and are good only as long as those aren't rebuilt.
    List<BattleMapInfo*> cells() const {
        List<BattleMapInfo*> found;
        for (auto& row : map().m_MapInfos)
            for (BattleMapInfo& cell : row)
                if (m_Kind.lies == LIES::SQUARES
                        ? cell.m_IsRectRoot && static_cast<int>(cell.m_RectStatus) == m_Status
                        : m_Kind.lies != LIES::PANELS && static_cast<int>(cell.m_Status) == m_Status)
                    found.push_back(&cell);
        return found;
    }
    void clear(const List<BattleMapInfo*>& old) const {
        for (BattleMapInfo* cell : old)
            if (m_Kind.lies == LIES::SQUARES)
                map().ResetRectChange(cell->m_Row, cell->m_Col);
            else
                cell->m_Status = BTL_MAP_STATUS::NORMAL, cell->m_RestTurn = 0;
        if (m_Kind.lies != LIES::PANELS) return;
        IconList panels;
        // Several slots may hold GRASS with different bad statuses; each slot removes only the
        // panels that carry its own.
        for (const Ref<BattleIcon>& icon : board().GetStatusIconList(BTL_ICON_STATUS{m_Status}))
            if (m_Kind.trap != TRAP::GRASS || icon->m_TrapBadStatus == m_Trap.TrapGrassBadStatus())
                panels.push_back(icon);
        board().SetRefreshStatusIconList(panels);
    }

    void lay(int num, const List<BattleMapInfo*>& old, const IconList& open) const {
        // The number may be 0 or negative after subtracting what was destroyed or still lies; then
        // there is no sound either.
        if (num <= 0) return;
        Sys::Sound()->PlaySE(sound());
        if (m_Kind.lies == LIES::PANELS) return infest(num, open);
        if (m_Kind.lies == LIES::SQUARES) return square(num);
        List<BattleMapInfo*> free;  // not where some have just lain
        for (auto& row : map().m_MapInfos)
            for (BattleMapInfo& cell : row)
                if (cell.m_Status == BTL_MAP_STATUS::NORMAL && !old.Contains(&cell)) free.push_back(&cell);
        // Chosen cells leave the list, so none is taken twice, and a full map simply gets fewer.
        for (; num > 0 && !free.empty(); --num) {
            BattleMapInfo* const cell = UniUtil::TakeRandom(free);
            cell->m_Status = BTL_MAP_STATUS{m_Status}, cell->m_RestTurn = m_Lasts;
        }
    }
    // For a laying that isn't a renewal on panels: the candidates are asked from the board as it
    // is now.
    void lay(int num, const List<BattleMapInfo*>& old) const {
        lay(num, old,
            m_Kind.lies == LIES::PANELS ? board().GetAbleChangeStatusIconList(BTL_ICON_STATUS{m_Status}) : IconList());
    }
    SE_NAME sound() const {
        switch (m_Kind.trap) {
            case TRAP::SPEAR:
                return SE_NAME::TRAP_SPEAR_POP;
            case TRAP::ICE:
                return SE_NAME::TRAP_ICE_POP;
            case TRAP::CHAIN:
                return SE_NAME::TRAP_CHAIN_POP;
            default:
                return m_Kind.lies == LIES::PANELS ? SE_NAME::TRAP_GRASS_POP : SE_NAME::BOSS_CAUTION;
        }
    }
    void infest(int num, const IconList& open) const {
        if (open.empty() ||
            !board().SetRandomStatusWithBlockCheck(open, BTL_ICON_STATUS{m_Status}, m_Lasts, 0, num, true))
            return;
        // They are seen already: no show has to tell of them.
        const Ptr<IconList> infested = std::exchange(board().m_TargettedIconList, Make<IconList>());
        // The exchange above hands over the panels just chosen and leaves the board a fresh, empty
        // list.
        for (const Ref<BattleIcon>& icon : *infested) {
            // Besides its effect, this bad status is the mark by which clear() later tells the
            // slot's grass from another's.
            if (m_Kind.trap == TRAP::GRASS)
                icon->ApplyTrapBadStatus(m_Trap.TrapGrassBadStatus(), m_Trap.TrapSuccessRate);
            if (icon->m_View) icon->m_View->PopStatus();
        }
    }
    void square(int num) const {
        // Bounds all draws together, not those for one square. On a crowded map fewer squares are
        // laid, but the loop ends.
        constexpr int kDraws = 50;
        for (int draw = 0; draw < kDraws && num > 0; ++draw) {
            const int row = Random::Range(0, map().RowNum() - 1), col = Random::Range(0, map().ColNum() - 1);
            if (!map().ValidRectChange(row, col, 1, 1)) continue;
            // Takes back the turn that the constructor added, so squares last exactly the
            // parameter's number of counts.
            map().SetRectChange(row, col, 1, 1, BTL_MAP_RECT_STATUS{m_Status}, m_Lasts - 1);
            --num;
        }
    }
    void countSquares() const {
        for (BattleMapInfo* corner : cells())
            if (corner->m_RectRestTurn-- <= 1) map().ResetRectChange(corner->m_Row, corner->m_Col);
    }

    // The wanted number grows with the turns. Dust only gains cells, up to its maximum; barbed
    // wire also moves when its refresh is due.
    void spread() const {
        const Cmn& battle = *Params::Battle();
        const bool dust = m_Kind.trap == TRAP::DUST;
        const List<BattleMapInfo*> old = cells();
        if (dust && old.Count() >= battle.TrapMaxCnt_Dust) return;
        // Turns during which destroyed traps were held back don't count for growth: at turn 7 with
        // 1 such turn and an interval of 3, 2 are added.
        const int grown = quotient(m_Trap.TurnNum - setting().m_ResetTrapDestroyDelayTurn,
                                   dust ? battle.TrapAddIntervalTurn_Dust : battle.TrapAddIntervalTurn_BarbedWire);
        const int num = m_Trap.TrapObjectCount + grown - Destroyed(counts(), m_Status);
        // A move lays the whole number away from the old cells. Otherwise only the difference is
        // laid: 4 wanted and 3 lying gives 1 more, and a surplus is left alone.
        if (!dust && isDue()) {
            clear(old);
            lay(num, old);
        } else {
            lay(num - old.Count(), {});
        }
    }

    BattleTrapData& m_Trap;
    const TrapKind& m_Kind;
    const int m_Status, m_Lasts;
};

// Calls `act` for each slot whose trap has a row in kKinds and skips the rest. The slot goes by
// reference, so what `act` changes stays in the list that was passed.
template <class Do>
void ForTraps(List<BattleTrapData>& traps, const Do& act) {
    for (BattleTrapData& trap : traps) {
        const TrapKind* const kind = std::ranges::find(kKinds, trap.StageTrap, &TrapKind::trap);
        if (kind != std::end(kKinds)) act(trap, *kind);
    }
}

// Panels that come with the refill.
struct SuppliedTrap {
    // Matched against the slots of the stage; one kind may serve several slots.
    TRAP trap;
    BTL_ICON_STATUS status;
    int Cmn::*durability;  // null: a bomb, which counts down
    SE_NAME sound;
    bool any = false;  // also special guns
};
constexpr SuppliedTrap kSupplied[] = {
    {TRAP::ROCK, BTL_ICON_STATUS::ROCK, nullptr, SE_NAME::TRAP_ROCK_POP},
    {TRAP::BOMB, BTL_ICON_STATUS::BOMB, nullptr, SE_NAME::REPAIR_BOMB, true},
    {TRAP::PERMAFROST, BTL_ICON_STATUS::PERMAFROST, &Cmn::TrapDurability_Ice, SE_NAME::TRAP_PERMAFROST_POP},
    {TRAP::SPIKE_VINE, BTL_ICON_STATUS::SPIKE_VINE, &Cmn::TrapDurability_SpikeVine, SE_NAME::TRAP_PERMAFROST_POP},
    {TRAP::POISON_VINE, BTL_ICON_STATUS::POISON_VINE, &Cmn::TrapDurability_PoisonVine, SE_NAME::TRAP_PERMAFROST_POP},
    {TRAP::ADHESIVE, BTL_ICON_STATUS::ADHESIVE, &Cmn::TrapDurability_Adhesive, SE_NAME::TRAP_ADHESIVE_POP},
    {TRAP::SAIBAKU, BTL_ICON_STATUS::SAIBAKU, nullptr, SE_NAME::REPAIR_BOMB, true},
};

}  // namespace

bool BattleComputer::HasTrap(STAGE_TRAP trap) const {
    return std::ranges::find(m_StageTraps, trap, &BattleTrapData::StageTrap) != m_StageTraps.end();
}

// Towers have a trap of their own on each floor.
void BattleComputer::SetFloorTrap() {
    const List<BattleTrapData>& floors = Stage().TTBossTrapList;
    const int floor = m_BtlSetting->m_TowerFloor;
    // Floors count from 1, so floor 1 reads entry 0. Outside the list the slot keeps what it had,
    // and the other slots aren't touched.
    if (floor >= 1 && floor <= floors.Count() && !m_StageTraps.empty()) m_StageTraps[0] = floors[floor - 1];
}

// Swaps the trap of the first slot when the floor changes. The old one must be removed while its
// slot is still there to tell what it laid; only then does SetFloorTrap overwrite it.
void ChangeFloorTrap() {
    BattleComputer& computer = Computer();
    BattleSetting& setting = *computer.m_BtlSetting;
    BattleIconManager& board = *computer.m_IconManager;
    if (setting.m_TowerFloor > computer.Stage().TTBossTrapList.Count() || computer.m_StageTraps.empty()) return;
    for (List<int>* counts : {&setting.m_AppliedTrapIconTypeDestroy, &setting.m_AppliedTrapMapTypeDestroy,
                              &setting.m_AppliedTrapRectTypeDestroy})
        std::ranges::fill(*counts, 0);
    // A list of this one slot, so that ForTraps leaves the stage's other traps lying.
    List<BattleTrapData> old{computer.m_StageTraps[0]};
    ForTraps(old, [](BattleTrapData& trap, const TrapKind& kind) { TrapLayer(trap, kind).Remove(); });
    // ForTraps knows nothing of supplied kinds, so their panels are freed here.
    for (const SuppliedTrap& kind : kSupplied)
        if (kind.trap == old[0].StageTrap) board.SetRefreshStatusIconList(board.GetStatusIconList(kind.status));

    computer.SetFloorTrap();
    List<BattleTrapData> coming{computer.m_StageTraps[0]};
    ForTraps(coming, [](BattleTrapData& trap, const TrapKind& kind) { TrapLayer(trap, kind).Begin(); });
    // Begin worked on a copy; without this, the turn count that it sets for squares would be lost.
    computer.m_StageTraps[0] = coming[0];
    board.m_GridMap->ApplyTrapIcon();
}

// Tanks are put in after the traps, and ApplyTrapIcon comes last so that it works on the finished
// board.
void BattleComputer::LayTraps() {
    ForTraps(m_StageTraps, [&](BattleTrapData& trap, const TrapKind& kind) { TrapLayer(trap, kind).Begin(); });
    layTanks();
    m_IconManager->m_GridMap->ApplyTrapIcon();
}

void BattleComputer::HearTraps() {
    ForTraps(m_StageTraps, [](BattleTrapData& trap, const TrapKind& kind) { TrapLayer(trap, kind).Hear(); });
}

void BattleComputer::layTanks() {
    using POP = ENEMY_POP_TYPE;
    const QuestDifficultySet& stage = Stage();
    const bool ex = m_BtlSetting->m_IsExMode && stage.Ex_Tank_Enemy_Count > 0;
    const int type = ex ? stage.Ex_Tank_Pop_Type : stage.Tank_Pop_Type;
    // The two kinds take turns, beginning with the first: three tanks of type 5 are GLANHART,
    // LEBHART, GLANHART. Other types have the same kind twice.
    const std::pair<POP, POP> turns = type == 5   ? std::pair(POP::GLANHART, POP::LEBHART)
                                      : type == 4 ? std::pair(POP::WORM_ORIGIN_A, POP::WORM_ORIGIN_B)
                                                  : std::pair(POP::TANK, POP::TANK);
    using enum BTL_ICON_KIND;
    IconList open = ChangeablePanels(*m_IconManager, {ATTACK, ENERGY, REPAIR, HERB});
    IconList tanks;
    // Stops early when no changeable panel is left.
    for (int i = 0; i < (ex ? stage.Ex_Tank_Enemy_Count : stage.Tank_Enemy_Count) && !open.empty(); ++i) {
        tanks.push_back(UniUtil::TakeRandom(open));
        m_IconManager->ReplaceIconToEnemy(tanks.back(), i % 2 == 0 ? turns.first : turns.second);
    }
    m_IconManager->m_ReplacedIconList = Make<IconList>(tanks);
}

void BattleComputer::RenewTraps() {
    BattleSetting& setting = *m_BtlSetting;
    // All slots count, even those without a row in kKinds, and before any renewal, since isDue
    // reads the new turn.
    for (BattleTrapData& trap : m_StageTraps) ++trap.TurnNum;
    ForTraps(m_StageTraps, [](BattleTrapData& trap, const TrapKind& kind) { TrapLayer(trap, kind).Renew(); });
    m_IconManager->m_GridMap->ApplyTrapIcon();
    // Destroyed traps stay away for some turns.
    if (setting.m_ResetTrapDestroyRestTurn < 1) return;
    // Counted for spread(), which leaves these turns out of its growth.
    ++setting.m_ResetTrapDestroyDelayTurn;
    // With a rest of 2, the first call lowers it to 1 and leaves; the second reaches 0 and clears
    // the counts. As the renewal above has already run, the traps return with a later one.
    if (--setting.m_ResetTrapDestroyRestTurn > 0) return;
    for (List<int>* counts : {&setting.m_AppliedTrapIconTypeDestroy, &setting.m_AppliedTrapMapTypeDestroy,
                              &setting.m_AppliedTrapRectTypeDestroy})
        std::ranges::fill(*counts, 0);
}

void BattleComputer::SupplyTraps(const IconList& panels) {
    const BattleCmnParam& battle = *Params::Battle();
    for (const SuppliedTrap& kind : kSupplied)
        for (const BattleTrapData& trap : m_StageTraps) {
            if (trap.StageTrap != kind.trap) continue;
            // What was destroyed lowers the limit: 5 in the slot with 2 destroyed allows 3 on the
            // board.
            const int most = trap.TrapObjectCount -
                             Destroyed(m_BtlSetting->m_AppliedTrapIconTypeDestroy, static_cast<int>(kind.status));
            int num = m_IconManager->GetStatusIconNum(kind.status);
            for (const Ref<BattleIcon>& icon : panels) {
                const bool open = kind.any ? !icon->IsEnemy() : icon->IsNoTraceStatusValid();
                // The roll comes last, so it is made only for a panel that could take the trap
                // while there is still room.
                if (num >= most || !open || !UniUtil::CheckRate(trap.TrapSuccessRate)) continue;
                icon->ApplyStatus(kind.status, false);
                icon->m_StatusRequireTurn = 9999;
                // IsBombPanel is asked after the status was applied above. Without a parameter, a
                // bomb gets a random count and other kinds get 0.
                icon->m_StatusDurability = kind.durability       ? battle.*kind.durability
                                           : icon->IsBombPanel() ? Random::Range(battle.TrapDurability_Bomb_Min,
                                                                                 battle.TrapDurability_Bomb_Max + 1)
                                                                 : 0;
                icon->ApplyStatus();  // now that it is known how long it lasts
                icon->SetPopOnceSE(kind.sound);
                ++num;
            }
        }
}

// Raises the counts of destroyed traps without any being destroyed, so that SupplyTraps brings
// fewer until RenewTraps clears them. `num` is shared by all slots: with 5 in a slot, 1 destroyed
// and a num of 3, the count becomes 4 and nothing is left for the next.
void HoldBackTraps(int num) {
    const BattleComputer& computer = Computer();
    for (const SuppliedTrap& kind : kSupplied)
        for (const BattleTrapData& trap : computer.m_StageTraps) {
            int& destroyed =
                Destroyed(computer.m_BtlSetting->m_AppliedTrapIconTypeDestroy, static_cast<int>(kind.status));
            for (; trap.StageTrap == kind.trap && num > 0 && destroyed < trap.TrapObjectCount; --num) ++destroyed;
        }
}

// ---- What a stage does by itself ------------------------------------------------------------------------------------

bool BattleComputer::isDue(int every) const { return every >= 1 && (m_BtlSetting->m_TurnNum + 1) % every == 0; }
// Looks one turn ahead: an interval of 5 is due while the turn number is 4 or 9. An interval of 0
// switches it off.
bool BattleComputer::IsShuffleDue() const { return isDue(Stage().Shuffle_Turn_Num); }
bool BattleComputer::IsEnemyCallDue() const { return isDue(Stage().Enemy_Call_Turn_Num); }

void BattleComputer::CallEnemies() {
    PfParam()._ReplacedIconList.clear();
    m_ComputeBossExt1 = nullptr;
    for (int i = 0; i < Stage().Enemy_Call_Change_Num; ++i) {
        const BTL_ICON_KIND kind = BTL_ICON_KIND{Random::Range(0, 4)};
        // A kind without a panel to replace gives null and is not tried again, so fewer enemies
        // than the stage's number may come.
        if (const Ref<BattleIcon> icon = m_IconManager->ReplaceRandomToEnemy(kind, ENEMY_POP_TYPE::NORMAL))
            PfParam()._ReplacedIconList.push_back(icon);
    }
    m_IconManager->m_IsEnDrop = true;
}

// Scales the maximum and fills the current value up to it: at a rate of 0.5, 300 becomes 150 of
// 150. It belongs before any damage, which it would undo, and must run once, as each call scales
// again.
void BattleComputer::SetTerrain() {
    const float rate = Params::Battle()->TerrainMagnetismHpMulRate;
    if (m_StageTerrain == STAGE_TERRAIN::MAGNETISM || m_StageTerrain == STAGE_TERRAIN::AVADRISESR)
        for (const Ptr<PlayerParam>& pl : m_BtlSetting->m_SetPlParams) {
            pl->_durability = pl->_durability_max = Up(rate * static_cast<float>(pl->_durability_max));
            pl->_d_durability = pl->_d_durability_max = Up(rate * static_cast<float>(pl->_d_durability_max));
        }
    if (m_StageTerrain == STAGE_TERRAIN::HEAT || m_StageTerrain == STAGE_TERRAIN::GAS)
        m_BtlSetting->m_StageTerrainHeatLevel = 1;
}

}  // namespace zel
