// Which of the traces that the board has found automatic play takes. Data/Battle/Trace_Logic_Priority tells what it
// prefers, in the conditions of Trace_Logic_Condition.
#include "app/util/random.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/quests.h"
#include "engine/base/log.h"

namespace zel {

namespace {

// Automatic play settles on one of the four traces found by the board and requests its flush.
// DoComputeAutoTrace walks the priority rows in table order, Situation judges each row against the
// members, the board and the enemies, and a row that fits draws a trace by weight. A draw may also
// pass on to the next row, and if no row settles it, the first trace with panels is taken.
// Situation holds references, so it must not outlive the objects it was made from.
struct Situation {
    const BattleSetting& setting;
    const BattleIconManager& board;
    const EnemyManager& enemies;

    static int Length(const std::optional<IconList>& trace) { return trace ? trace->Count() : 0; }
    static bool Hits(const std::optional<IconList>& trace, bool boss_only) {
        return trace && std::ranges::any_of(*trace, [&](const Ref<BattleIcon>& icon) {
                   return icon->IsEnemy() && icon->m_Enemy && (!boss_only || icon->m_Enemy->IsBoss());
               });
    }
    // With living set, the dead are dropped before the test runs. P_DIE has to pass false, or it
    // would count nobody.
    template <class Test>
    int Members(bool living, const Test& test) const {
        return static_cast<int>(std::ranges::count_if(setting.m_MemberPlParams, [&](const Ptr<PlayerParam>& pl) {
            return (!living || !pl->IsDie()) && test(*pl);
        }));
    }

    bool Holds(const Trace_Logic_ConditionRow& row) const {
        using enum AUTO_TRACE_CONDITION;
        // A _Param_y of 0 still asks for one member, or the P_ percentage conditions would hold
        // with nobody meeting them.
        const int x = row._Param_x, num = std::max(row._Param_y, 1), party = Members(true, [](auto&) { return true; });
        const auto hp = [&](auto compare) {
            return Members(true, [&](const PlayerParam& pl) { return compare(pl.GetRateHP() * 100, x); });
        };
        const auto dur = [&](auto compare) {
            return Members(true, [&](const PlayerParam& pl) { return compare(pl.GetRateDUR() * 100, x); });
        };
        // Both bounds include the threshold, so a member at exactly x percent passes either test.
        constexpr auto kUpper = [](float percent, int than) { return percent >= static_cast<float>(than); };
        constexpr auto kUnder = [](float percent, int than) { return percent <= static_cast<float>(than); };
        switch (EnumFrom<AUTO_TRACE_CONDITION>(row._Condition).value_or(NONE)) {
            case ATTACK_ENEMY:
                return Hits(board.m_TraceCheckAttackList, false);
            case ATTACK_BOSS:
                return Hits(board.m_TraceCheckAttackList, true);
            case ATTACK:
                return Length(board.m_TraceCheckAttackList) >= x;
            case ENERGY:
                return Length(board.m_TraceCheckEnergyList) >= x;
            case REPAIR:
                return Length(board.m_TraceCheckRepairList) >= x;
            case HEART:
                return Length(board.m_TraceCheckHerbList) >= x;
            case P_BREAK:
                // Here the head count is in _Param_x, and 0 again means at least one.
                return Members(true, [](const PlayerParam& pl) { return pl.IsArmorBreak(); }) >= std::max(x, 1);
            case P_DIE:
                return Members(false, [](const PlayerParam& pl) { return pl.IsDie(); }) >= std::max(x, 1);
            case P_HP_UPPER:
                return hp(kUpper) >= num;
            case P_HP_UNDER:
                return hp(kUnder) >= num;
            case P_DUR_UPPER:
                return dur(kUpper) >= num;
            case P_DUR_UNDER:
                return dur(kUnder) >= num;
            // With nobody alive both sides are 0 and the condition holds.
            case ALL_HP_UPPER:
                return hp(kUpper) == party;
            case ALL_DUR_UPPER:
                return dur(kUpper) == party;
            case ENEMY:
                return enemies.IsExistEnemy();
            case ENEMY_NUM_UPPER:
                return enemies.m_EmList.Count() >= x;
            case ENEMY_NUM_UNDER:
                return enemies.m_EmList.Count() <= x;
            // NONE and numbers that the enum doesn't know end here, so they restrict nothing.
            default:
                return true;
        }
    }
    // A blank name holds, so a row may use fewer than five conditions. A name that isn't found
    // fails the whole priority row.
    bool Holds(const std::string& name) const {
        if (name.empty()) return true;
        if (const auto& all = Params::Battle()->TraceLogicCondition)
            for (const Trace_Logic_ConditionRow& row : all->param)
                if (row._ConditionName == name) return Holds(row);
        LogError("Automatic play knows no condition {}", name);
        return false;
    }
    bool Fits(const Trace_Logic_PriorityRow& row) const {
        // Above 0 wants enemies, 0 wants none, and a negative value switches the row off.
        if (row._HasEnemy < 0 || (row._HasEnemy > 0) != (board.m_TraceCheckEnemyCount > 0)) return false;
        for (const std::string* condition :
             {&row._Condition_1, &row._Condition_2, &row._Condition_3, &row._Condition_4, &row._Condition_5})
            if (!Holds(*condition)) return false;
        // The roll comes last and is made only when the conditions hold. Asking twice about one
        // row can give two answers.
        return UniUtil::CheckRate(row._Rate * 100);
    }
};

}  // namespace

void BattleComputer::DoComputeAutoTrace() {
    const BattleIconManager& board = *m_IconManager;
    const Situation now{*m_BtlSetting, board, *m_EmManager};
    // This order must match the first four weights below, as the drawn index serves both. It is
    // also the fallback's order of preference.
    const std::optional<IconList>* const traces[] = {&board.m_TraceCheckAttackList, &board.m_TraceCheckRepairList,
                                                     &board.m_TraceCheckEnergyList, &board.m_TraceCheckHerbList};
    const std::optional<IconList>* taken = nullptr;
    if (const auto& table = Params::Battle()->TraceLogicPriority)
        for (const Trace_Logic_PriorityRow& row : table->Find("SINGLE")) {
            if (!now.Fits(row)) continue;
            List<int> weights{row._A_TraceRate, row._R_TraceRate, row._E_TraceRate, row._H_TraceRate,
                              row._Next_LogicRate};
            // Traces without panels lose their weight: 50, 30, 0, 0, 20 without a repair trace
            // becomes 50, 0, 0, 0, 20.
            for (std::size_t i = 0; i < std::size(traces); ++i)
                if (Situation::Length(*traces[i]) == 0) weights[i] = 0;
            if (std::ranges::all_of(weights, [](int weight) { return weight <= 0; })) continue;
            const auto drawn = static_cast<std::size_t>(UniUtil::DevideRandom(weights));
            // Index 4 is the weight of the next logic, which belongs to no trace. A negative
            // result would land here too, as the cast makes it huge.
            if (drawn >= std::size(traces)) continue;
            taken = traces[drawn];
            break;
        }
    // Whatever the table says, there is a line while the board has one.
    for (std::size_t i = 0; !taken && i < std::size(traces); ++i)
        if (Situation::Length(*traces[i]) > 0) taken = traces[i];
    // taken points into the board, so the trace must be handed over before CleanAutoTrace. Without
    // one, an empty list is requested.
    RequestFlush(taken ? **taken : IconList());
    m_IconManager->CleanAutoTrace();
}

}  // namespace zel
