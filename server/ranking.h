// Lists of players in the order of their scores, and the marks on the way up.
#pragma once

#include "actions.h"

namespace zel {

struct monthly_mark_incentive_tblRow;

// From 0 to 1: of each another one each time, and the same whenever somebody looks.
inline double LuckOf(int who, int time) {
    return std::mt19937(static_cast<unsigned>(who * 10007 + time))() / 4294967296.0;
}

// Posts the rewards of all marks between two scores, and gives the next mark; 0 when there is none.
template <class Mark>
int PassMarks(Account& account, const List<Mark>& marks, int before, int now, const char* title,
              List<Ptr<EntityIncentive>>& earned) {
    for (const Mark& mark : marks) {
        if (mark._score > now) return mark._score;
        if (mark._score > before) earned.push_back(account.Reward(title, mark._kind, mark._data, mark._count));
    }
    return 0;
}

const List<monthly_mark_incentive_tblRow>& MonthMarks();  // of the month's score

template <class Row, class Score>
List<Ptr<Row>> Ranked(Call& call, const Score& score_of) {
    List<Ptr<Row>> rows;
    for (const Account& account : Everyone(call)) {
        const auto row = Make<Row>();
        row->user_id = account.user_id;
        row->name = account.nickname;
        row->agent_id = static_cast<AGENT_ID>(GlimpseOf(account, 0).id);
        if constexpr (requires { row->good_count; }) row->good_count = account.goods;
        row->score = score_of(account, *row);
        if (row->score > 0) rows.push_back(row);
    }
    std::stable_sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) { return a->score > b->score; });
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->rank = static_cast<int>(i) + 1;
    return rows;
}
template <class Row>
Ptr<Row> OwnRow(const Call& call, const List<Ptr<Row>>& rows) {
    for (const Ptr<Row>& row : rows)
        if (row->user_id == call.account.user_id) return row;
    return nullptr;
}
template <class Row>
std::string OwnRange(const Call& call, const List<Ptr<Row>>& rows) {
    const Ptr<Row> own = OwnRow(call, rows);
    return ToJson(Range(call, rows, own ? own->rank : 0));
}

}  // namespace zel
