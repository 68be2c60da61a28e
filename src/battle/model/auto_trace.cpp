/*
 * Finds traces over panels of one kind on a 6 by 6 board. FindAutoTrace splits the kind into
 * connected groups, has a Group walk routes through those of three cells or more, rates the routes
 * and draws one of the best by seed. Extend and Store share the path, passed cells and step count
 * of their Group, so a Group serves one search. FindAnyTrace walks no routes and takes the first
 * three cells that join.
 */
#include "battle/model/auto_trace.h"

#include <algorithm>
#include <bitset>
#include <cstdlib>

#include "engine/object/random.h"

namespace zel {

namespace {

constexpr int kSize = AutoTraceMap::kSize, kCells = kSize * kSize;
constexpr int kMaxSteps = 100, kMaxRoutes = 30, kMaxBranches = 5;
using Cells = std::bitset<kCells>;

// Diagonals count. Rows and columns are compared apart, because cells 5 and 6 follow each other in
// number but lie at opposite edges.
bool IsAdjacent(int a, int b) {
    return a != b && std::abs(a / kSize - b / kSize) <= 1 && std::abs(a % kSize - b % kSize) <= 1;
}

// Panels of one kind that hang together.
class Group {
  public:
    Group(const List<int>& cells) : m_Cells(cells) {
        const auto neighbours = [&](int cell) {
            return std::count_if(cells.begin(), cells.end(), [&](int other) { return IsAdjacent(cell, other); });
        };
        std::ranges::stable_sort(m_Cells, {}, neighbours);
        for (const int cell : m_Cells) {
            m_Ends += neighbours(cell) == 1;
            // The corners of a solid block have three neighbours, so a 2 by 2 or 3 by 3 block
            // gives no start and Search finds nothing in it.
            m_Starts += neighbours(cell) <= 2;
        }
    }

    // Traces begin at the ends of the group, and where it is thin.
    void Search(List<AutoTrace>& found) {
        for (int i = 0; i < m_Starts; ++i) {
            m_Path = {m_Cells[i]};
            m_Passed = Cells().set(static_cast<std::size_t>(m_Path[0]));
            Extend();
            // The sort put the ends first, so this is how many have been tried. Above nine cells
            // the loop stops after the third end, or after the second if there are just two.
            const int ends = std::min(i + 1, m_Ends);
            if (m_Cells.size() > 9 && (ends > 2 || (ends > 1 && ends == m_Ends))) break;
        }
        if (IsOver()) m_Routes.erase(m_Routes.begin(), m_Routes.end() - 1);
        for (Route& route : m_Routes) found.push_back({std::move(route.cells)});
    }

  private:
    struct Route {
        List<int> cells;
        Cells covered;
    };

    bool IsOver() const { return m_Routes.Count() >= kMaxRoutes; }

    void Extend() {
        // The count runs on over all starts of the group, so the limit bounds the whole search.
        if (++m_Steps > kMaxSteps || IsOver()) return;
        int branches = 0;
        const int at = m_Path.back();
        for (const int next : m_Cells) {
            if (m_Passed[static_cast<std::size_t>(next)] || !IsAdjacent(at, next)) continue;
            m_Path.push_back(next);
            m_Passed.set(static_cast<std::size_t>(next));
            Extend();
            m_Passed.reset(static_cast<std::size_t>(next));
            m_Path.pop_back();
            if (++branches == kMaxBranches) break;
        }
        // A route is stored where it can go no further; one cut short by the limits is not.
        if (branches == 0 && m_Path.size() > 2) Store();
    }

    void Store() {
        const int length = m_Path.Count();
        if (length <= m_Longest) {
            const auto same = [this](const Route& route) { return route.covered == m_Passed; };
            // With a longest of 8 and two ends, 6 cells still pass and 5 do not. A shorter route
            // may yet win by its bonuses.
            if (length < m_Longest - m_Ends || std::any_of(m_Routes.begin(), m_Routes.end(), same)) return;
        }
        m_Longest = std::max(m_Longest, length);
        m_Routes.push_back({m_Path, m_Passed});
    }

    List<int> m_Cells;  // those with few neighbours first
    int m_Ends = 0, m_Starts = 0, m_Steps = 0, m_Longest = 0;
    List<int> m_Path;
    Cells m_Passed;
    List<Route> m_Routes;
};

List<List<int>> GroupsOf(const AutoTraceMap& map, int kind) {
    List<List<int>> groups;
    Cells open;
    for (std::size_t cell = 0; cell < kCells; ++cell) open[cell] = map.kinds[cell] == kind;
    for (int first = 0; first < kCells; ++first) {
        if (!open[static_cast<std::size_t>(first)]) continue;
        List<int> group{first};
        open.reset(static_cast<std::size_t>(first));
        // The group grows while this loop reads it, and a cell is closed as it enters, so none
        // enters twice.
        for (std::size_t i = 0; i < group.size(); ++i)
            for (int cell = 0; cell < kCells; ++cell)
                if (open[static_cast<std::size_t>(cell)] && IsAdjacent(group[i], cell)) {
                    group.push_back(cell);
                    open.reset(static_cast<std::size_t>(cell));
                }
        std::ranges::sort(group);
        groups.push_back(group);
    }
    return groups;
}

}  // namespace

AutoTrace FindAutoTrace(const AutoTraceMap& map, int kind, int seed) {
    List<AutoTrace> found;
    for (const List<int>& group : GroupsOf(map, kind))
        if (group.size() > 2) Group(group).Search(found);
    if (found.empty()) return {};

    for (AutoTrace& trace : found) {
        trace.rate = trace.cells.Count();
        for (const int cell : trace.cells) trace.rate += map.bonuses[static_cast<std::size_t>(cell)];
    }
    const int best = std::ranges::max(found, {}, &AutoTrace::rate).rate;
    std::erase_if(found, [&](const AutoTrace& trace) { return trace.rate < best; });
    return found[RandomSource(seed).Range(0, found.Count())];
}

AutoTrace FindAnyTrace(const AutoTraceMap& map, int kind) {
    for (const List<int>& group : GroupsOf(map, kind))
        for (const int middle : group) {
            // The first neighbour goes before the middle and the second behind it; those two need
            // not touch each other.
            AutoTrace trace{{middle}};
            for (const int cell : group)
                if (trace.cells.Count() < 3 && IsAdjacent(cell, middle))
                    trace.cells.insert(trace.cells.Count() == 1 ? trace.cells.begin() : trace.cells.end(), cell);
            if (trace.cells.Count() == 3) return trace;
        }
    return {};
}

}  // namespace zel
