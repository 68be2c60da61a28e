// Tables of what raises or lowers a value of an agent. A row is a state and its rate; a list of rates is read at the
// state's own level, or at the one named after it:
//
//   rate = Sum(rate, {{pl._is_hassou, battle.HassouAtkMulRate},
//                     {pl._is_sengan_level, battle.BurnupBaseAtkMulRate},
//                     {pl._is_assault, battle.BurnupBaseAtkMulRate, pl._assault_level}});
//
// The order of the rows is part of the result, as single precision rounds after each.
#pragma once

#include <bitset>
#include <cmath>

#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/skill.h"
#include "data/player/agent_def.h"

namespace zel {

struct InForce {  // a flag, or a number of turns or of levels that are left
    bool on;
    InForce(bool flag) : on(flag) {}
    InForce(int number) : on(number > 0) {}
};

// Skills may lead further than a list goes: its last entry holds from there on.
template <class T>
T ByLevel(const List<T>& list, int level) {
    return list.empty() ? T{} : T{list[static_cast<std::size_t>(std::clamp(level, 0, list.Count() - 1))]};
}

template <class Number>
struct Row {
    bool on, each = false;
    Number rate;

    Row(InForce state, Number value) : on(state.on), rate(on ? value : 0) {}
    Row(InForce state, const List<Number>& rates, int at)
        : on(state.on && !rates.empty()), rate(on ? ByLevel(rates, at) : 0) {}
    Row(int level, const List<Number>& rates) : Row(level, rates, level) {}
    Row(bool, const List<Number>&) = delete;  // at which level?

    Row& Times(const Row& factor) { return factor.on ? Times(factor.rate) : *this; }
    Row& Times(Number factor) { return rate *= factor, *this; }
    Row& Plus(const Row& more) { return rate += more.rate, *this; }
    Row& Percent() { return rate /= 100, *this; }
    Row& Kept() { return rate = 1 - rate, *this; }  // what is left after a cut
    Row& Each() { return each = true, *this; }      // see FromParty
};
using Rate = Row<float>;
using Tally = Row<int>;

inline float Sum(float value, std::initializer_list<Rate> rows) {
    for (const Rate& row : rows) value += row.rate;
    return value;
}
inline int Sum(int value, std::initializer_list<Tally> rows) {
    for (const Tally& row : rows) value += row.rate;
    return value;
}
inline float Product(float value, std::initializer_list<Rate> rows) {
    for (const Rate& row : rows)
        if (row.on) value *= row.rate;
    return value;
}
inline float Cut(float value, std::initializer_list<Rate> rows) {  // each takes its share off
    for (const Rate& row : rows) value *= 1 - row.rate;
    return value;
}

// What those of the party who stand give. `rows_of(member)` makes the same Rows for every member; the first member that
// has a row gives it, and a row made with Each() comes from everyone who has it.
template <std::size_t N>
std::array<Rate, N> Rows(Rate (&&rows)[N]) {
    return std::to_array(std::move(rows));
}
template <class Apply, class RowsOf>
void FromParty(const Apply& apply, const RowsOf& rows_of) {
    std::bitset<32> given;
    for (const Ptr<PlayerParam>& member : Sys::Battle()->Setting().m_MemberPlParams) {
        if (member->IsDie()) continue;
        std::size_t i = 0;
        for (const Rate& row : rows_of(*member)) {
            if (row.on && !given[i]) apply(row.rate), given[i] = !row.each;
            ++i;
        }
    }
}

// One of several lists; an empty one beyond them, which gives nothing.
template <class Number, class... Lists>
const List<Number>& Pick(int index, const List<Number>& first, const Lists&... more) {
    static const List<Number> none;
    const List<Number>* const lists[] = {&first, &more...};
    return index >= 0 && index < static_cast<int>(std::size(lists)) ? *lists[index] : none;
}
// Lists by the series of the arms that a skill came with …
#define SERIES(rates, series) Pick(series, rates##_Lv0, rates##_Lv1, rates##_Lv2, rates##_Lv3)
#define SERIES_MATCH_CAMP(rates, series) \
    Pick(series, rates##_Lv0_MatchCamp, rates##_Lv1_MatchCamp, rates##_Lv2_MatchCamp, rates##_Lv3_MatchCamp)
// … and by the phase of the moon over the stage. The eclipse is the agent's who called that moon.
#define MOON(phase, rates) \
    Pick((phase)-1, skill.Lunaflarenopsys1_##rates, skill.Lunaflarenopsys2_##rates, skill.Lunaflarenopsys3_##rates)
#define LATE_MOON(phase, rates) Pick((phase)-2, skill.Lunaflarenopsys2_##rates, skill.Lunaflarenopsys3_##rates)

inline bool In(const PlayerParam& pl, AGENT_CAMP camp) { return AgentDef::CheckCamp(pl._agent_id, camp); }
inline bool CallsMoon(const PlayerParam& pl) { return pl._is_passive_diformanager && pl._is_lunaflarenopsis > 0; }
inline bool LendsMoon(const PlayerParam& member, const PlayerParam& pl) {
    return !pl._is_passive_diformanager && CallsMoon(member) && In(pl, AGENT_CAMP::EBONY);
}
inline bool Leads(const PlayerParam& member, const PlayerParam& pl) {
    return member._is_leadership_support && member._type == pl._type;
}

// Tables with an entry for each tenth of the hit points that are left.
inline Rate ByHealth(const PlayerParam& pl, InForce state, const List<float>& rates) {
    return state.on ? Rate(true, std::max(rates[static_cast<int>(pl.GetRateHP() * 10)], 0.0f)) : Rate(false, 0);
}

// States that grow in three steps.
inline float StepOf(int level, float step_1, float step_2, float step_3) {
    return level == 1 ? step_1 : level == 2 ? step_2 : level == 3 ? step_3 : 1;
}

// A skill is weaker while the stock that it uses up is short.
inline float StockRate(bool covers_cost) { return covers_cost ? 1 : 0.3333f; }

// Rounded up. What doesn't fit stays at the most that an attack can be.
inline int Up(float value) {
    constexpr float kMost = 2'000'000'000;
    return static_cast<int>(std::ceil(std::min(value, kMost)));
}

// An event favours some agents, and the main ones of them most. Those lent by strangers get nothing.
inline float EventBonus(const PlayerParam& pl, AGENT_ID id, float main, float sub, float otherwise) {
    const BattleSetting& setting = Sys::Battle()->Setting();
    const bool is_stranger = pl._is_helper && !pl._is_friend && !pl._is_team;
    if (!setting.m_IsEventBonusAgents || is_stranger || !setting.m_EventBonusAgents.Contains(id)) return otherwise;
    return setting.m_EventMainBonusAgents.Contains(id) ? main : sub;
}

}  // namespace zel
