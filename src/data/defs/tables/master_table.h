// Master tables: rows of one kind, either in one list (`param`) or in named sheets. They live in text files below
// assets:
//
//   # a comment
//   sheet Low                          of tables with sheets
//   _lv   _turn  _attack  _drop_item   columns, separated by tabs; those left out keep their defaults
//   1     3      20       1001.0002,1002
//
// "1..60" in the first column makes a row for each of these numbers; "= 20 + 4*n*n" in another computes it from that n.
#pragma once

#include <string>
#include <string_view>

#include "engine/record/codec.h"

namespace zel {

// A picture, font, sound or template, by its name.
using AssetName = std::string;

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

struct TableReader {
    // Makes room for one more row of the sheet and gives its place.
    std::function<void*(const std::string& sheet)> add;
    const TypeInfo& type;
};
// False, with the reason in the log, when there is no such file. Bad rows are logged with their line and left out.
bool ReadTable(std::string_view path, const TableReader& reader);

// "Data/Agent/agent_master_tbl": the table in the file of that name.
template <class Table>
Ptr<const Table> LoadTable(std::string_view path) {
    const Ptr<Table> table = Make<Table>();
    const auto add = [&](const std::string& sheet) -> void* {
        if constexpr (requires { table->param; }) {
            return &table->param.emplace_back();
        } else {
            for (auto& each : table->sheets)
                if (each.name == sheet) return &each.list.emplace_back();
            table->sheets.push_back({sheet, {}});
            return &table->sheets.back().list.emplace_back();
        }
    };
    if (!ReadTable(path, {add, Table::Param::StaticType()})) return {};
    return table;
}

// In parameter sets a table stands as the name of its file.
template <class T>
concept MasterTable = requires {
    typename T::Param;
}
&&(
    requires(T t) { t.param; } || requires(T t) { t.sheets; });

template <MasterTable T>
struct Codec<Ptr<const T>> : PlainCodec<Ptr<const T>> {
    static void Write(JsonWriter& out, const Ptr<const T>&) { out.Null(); }
    static bool Read(JsonReader& in, Ptr<const T>& table) {
        std::string path;
        if (!in.Text(path)) return false;
        table = LoadTable<T>(path);
        return table || in.Fail("there is no table " + path);
    }
};

}  // namespace zel
