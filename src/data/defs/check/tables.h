// All tables of the game's content, as the checks see them: rows of any kind, and what their columns must hold.
#pragma once

#include <map>
#include <unordered_set>

#include "engine/record/type.h"

namespace zel {

enum class INCENTIVE_KIND : int;

using Numbered = std::unordered_set<int>;

// What is wrong, a line for each.
struct Problems : std::vector<std::string> {
    void Report(std::string_view path, int line, std::string_view what);  // line 0: of no line in particular
};

struct ContentRow {
    const void* at;
    std::string sheet;
    int place, line;  // in its sheet, counted from 0; in the file
};

// A table as the checks see it: rows of any kind.
struct TableContent {
    const TypeInfo* type;
    std::vector<ContentRow> rows;
    std::vector<std::shared_ptr<void>> memory;
    std::vector<std::pair<int, std::string>> complaints;
};

// What columns must hold.
enum class Holds {
    Item,       // the number of an item, or none
    ItemCount,  // 1203.0005: five of item 1203
    Agent,
    Passive,  // a passive skill
    Stage,
    Area,
    Enemy,  // a member of ENEMY_ID
    Condition,
    Tune,
    Date,
    Reward,   // a kind, and the item that it names
    Between,  // low to high
    Rising,   // within a sheet
    Text      // anything but nothing
};

struct Demand {
    std::string_view columns;  // set apart by blanks; "_material_*" are all that begin like that
    Holds holds;
    double low = 0, high = 0;
};

struct TableRules {
    std::string_view path;  // below Data; a "*" at the end takes all files that begin like that
    TableContent (*read)(std::string_view path);
    // The column that tells rows apart; behind a "#" the one that counts them, from 0 or the number behind it.
    std::string_view key;
    std::vector<Demand> demands;
};

// "*" stands for any letters.
bool Fits(std::string_view pattern, std::string_view name);

// The columns that a demand is about.
std::vector<const TypeInfo::Key*> ColumnsOf(const TableContent& content, const Demand& demand);

// The numbers of a value, whatever holds them.
std::vector<double> Numbers(const TypeInfo::Key& key, const void* row);
const std::string& TextOf(const TypeInfo::Key& key, const void* row);  // empty when it holds none

class ContentTables {
  public:
    explicit ContentTables(Problems& problems);  // reads all of them

    const std::map<const TableRules*, std::map<std::string, TableContent>>& Files() const { return m_Files; }
    const TableContent& Find(const std::string& path) const;
    // Calls take(path, row, key) for a column of all files of a table.
    template <class Take>
    void ForEach(std::string_view table, std::string_view column, const Take& take) const {
        for (const auto& [entry, files] : m_Files)
            if (entry->path == table)
                for (const auto& [path, content] : files) {
                    const TypeInfo::Key& key = KeyOf(content, column);
                    for (const ContentRow& row : content.rows) take(path, row, key);
                }
    }
    static const TypeInfo::Key& KeyOf(const TableContent& content, std::string_view column) {
        return content.type->keys[static_cast<std::size_t>(content.type->keyIndex.at(column))];
    }

    // What a reward of that kind can be, and how one of them is called; null: it has no number.
    std::pair<const Numbered*, const char*> Rewards(INCENTIVE_KIND kind) const;

    Numbered items, agents, passives, stages, areas, stories;
    std::unordered_set<std::string> conditions;

  private:
    void ReadFile(const std::string& path, Problems& problems);
    void CollectNames();

    std::map<const TableRules*, std::map<std::string, TableContent>> m_Files;
};

}  // namespace zel
