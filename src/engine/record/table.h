// Master tables: rows of one kind, either in one list (`param`) or in named sheets. They live in text files below
// assets/Data:
//
//   # What a level takes. Cells are set apart by two blanks or more; "-" leaves one open.
//   _accu = 40 * n ^ 2               a rule fills its column wherever a row leaves it open; n is the row's first number
//
//   sheet agent_exp_tbl_1            (tables with sheets)
//   Lv                               the columns; all others keep their defaults
//   0..100                           a row for each number; 1,4,9 and 0..100/5 work, too, and 0.. for all members
//
//   list guns                        numbers and words that rules can use; a later line for a number replaces the first
//   id    power  name
//   3001  40     ガン
//
//   more guns                        further cells for the lines of a list, perhaps of another file's, by their numbers
//   id    recoil
//   3001  2
//
//   sheet gun_attack for guns        made for each line of the list; "sheet ag_no{id} for ..." is a sheet for each,
//                                    and "for guns if power > 30" leaves some out
//   let start = power / 2            a name for what several rules need; worked out before them
//   _id = id
//   _lv[0..90] = start + power * n   a list of numbers; n is the place in it
//
// "use Data/Agent/people" takes the lists and rules of that file. A column called n only counts rows.
// "_type:AGENT_TYPE" as a column's name lets its cells and rules name members. Texts write a line break as \n, and in
// rules {formula}, {word} or {pick(formula, word, word ...)}; {pick(formula, word)} chooses among those that a list's
// cell holds, "left,right", also for a column of numbers. A cell that begins with # ends its row.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/assets.h"
#include "engine/base/newer_assets.h"
#include "engine/record/codec.h"

namespace zel {

template <class Row>
struct Sheet {
    std::string name;
    List<Row> list;
};

template <class Row>
struct FlatTable {
    List<Row> param;
};

template <class Row>
struct SheetTable {
    List<Sheet<Row>> sheets;
    // The first of that name; an empty list when there is none.
    const List<Row>& Find(std::string_view name) const {
        static const List<Row> kNone;
        for (const Sheet<Row>& sheet : sheets)
            if (sheet.name == name) return sheet.list;
        return kNone;
    }
};

// Where the rows of a file go.
struct TableReader {
    const TypeInfo& type;
    std::size_t size;  // of a row
    // Makes room for more rows of a sheet, one behind the other. They were written in that line.
    std::function<void*(std::string_view sheet, int count, int line)> add;
    // Hears what is wrong with the file; without it, the log does.
    std::function<void(int line, std::string_view what)> complain;
};
// False when there is no such file, "Data/Agent/agent_master_tbl". What can't be read is left out.
bool ReadTable(std::string_view path, const TableReader& reader);

template <class Row>
void* AddRows(List<Row>& list, int count) {
    const std::size_t old = list.size();
    list.resize(old + static_cast<std::size_t>(count));
    return list.data() + old;
}

template <class Table>
Ptr<const Table> LoadTable(std::string_view path) {
    using Row = typename Table::Param;
    const Ptr<Table> table = Make<Table>();
    const auto add = [&](std::string_view sheet, int count, int) {
        if constexpr (requires { table->param; }) {
            return AddRows(table->param, count);
        } else {
            auto& sheets = table->sheets;
            if (sheets.empty() || sheets.back().name != sheet) sheets.push_back({std::string(sheet), {}});
            return AddRows(sheets.back().list, count);
        }
    };
    if (!ReadTable(path, {Row::StaticType(), sizeof(Row), add, {}})) return {};
    return table;
}

// In parameter sets a table stands as the name of its file.
template <class T>
concept MasterTable = requires {
    typename T::Param;
}
&&(
    requires(T t) { t.param; } || requires(T t) { t.sheets; });

// Several sets name the same tables, and are read again when newer files have come.
template <class Table>
Ptr<const Table> KnownTable(const std::string& path) {
    struct Known {
        int version;
        Ptr<const Table> table;
    };
    static std::map<std::string, Known> known;
    Known& entry = known[path];
    if (!entry.table || entry.version != NewerAssetsVersion()) entry = {NewerAssetsVersion(), LoadTable<Table>(path)};
    return entry.table;
}

template <MasterTable T>
struct Codec<Ptr<const T>> : PlainCodec<Ptr<const T>> {
    static void Write(JsonWriter& out, const Ptr<const T>&) { out.Null(); }
    static bool Read(JsonReader& in, Ptr<const T>& table) {
        std::string path;
        if (!in.Text(path)) return false;
        table = KnownTable<T>(path);
        return table || in.Fail("there is no table " + path);
    }
};

// A parameter set's list that is long enough for a file of its own: the list itself, or the name of its table.
template <class Row>
struct TableList : List<Row> {
    using List<Row>::List;
};
template <class Row>
struct Codec<TableList<Row>> : SequenceCodec<TableList<Row>, Row> {
    static bool Read(JsonReader& in, TableList<Row>& list) {
        if (in.Peek() != JsonReader::Token::Text) return SequenceCodec<TableList<Row>, Row>::Read(in, list);
        std::string path;
        in.Text(path);
        list.clear();
        const auto add = [&](std::string_view, int count, int) { return AddRows(list, count); };
        return ReadTable(path, {Row::StaticType(), sizeof(Row), add, {}}) || in.Fail("there is no table " + path);
    }
};

}  // namespace zel
