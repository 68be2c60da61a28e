// Enemy tables in one binary image: rows in MessagePack, found by the sheet that they came from and their level.
//
//   MemoryDatabase database;
//   database.Of<High_Em_tbl>().Add(High_Em_tbl_Memory::Create("None_Stolen_tbl", row));
//   std::string image = database.Image();
#pragma once

#include <tuple>

#include "data/defs/tables/enemies.h"

namespace zel {

// A row and its sheet, or the file of a big boss. In the image the columns are called Lv, DropItem01 ...
template <class Table>
struct MemoryRecord {
    using Param = typename Table::Param;
    std::string Id;
    Param param;

    static MemoryRecord Create(std::string name, const Param& param) { return {std::move(name), param}; }
    static Param Transfer(const MemoryRecord& record) { return record.param; }
};
using Big_Boss_Param_Memory = MemoryRecord<Big_Boss_Param>;
using Attack_Nml_Em_tbl_Memory = MemoryRecord<Attack_Nml_Em_tbl>;
using Defence_Nml_Em_tbl_Memory = MemoryRecord<Defence_Nml_Em_tbl>;
using Em_Medic_Tbl_Memory = MemoryRecord<Em_Medic_Tbl>;
using Em_Mimic_Tbl_Memory = MemoryRecord<Em_Mimic_Tbl>;
using High_Em_tbl_Memory = MemoryRecord<High_Em_tbl>;
using Nml_Em_tbl_Memory = MemoryRecord<Nml_Em_tbl>;
using NoType_Nml_Em_tbl_Memory = MemoryRecord<NoType_Nml_Em_tbl>;
using Spb_Param_Tbl_Memory = MemoryRecord<Spb_Param_Tbl>;
using Special_Nml_Em_tbl_Memory = MemoryRecord<Special_Nml_Em_tbl>;
using Tech_Nml_Em_tbl_Memory = MemoryRecord<Tech_Nml_Em_tbl>;

// Records in the order of their sheets and levels.
template <class Table>
class MemoryTable {
  public:
    using Record = MemoryRecord<Table>;
    using Key = std::pair<std::string_view, int>;

    void Add(Record record) {
        m_Records.insert(std::upper_bound(m_Records.begin(), m_Records.end(), KeyOf(record), Before),
                         std::move(record));
    }
    const Record* TryFind(const Key& key) const {
        const auto it = Lower(key);
        return it != m_Records.end() && KeyOf(*it) == key ? &*it : nullptr;
    }
    const Record& Find(const Key& key) const {
        const Record* record = TryFind(key);
        if (!record) ThrowMissing("record");
        return *record;
    }
    // That record, or the nearest before or behind it; null when there is none on that side.
    const Record* FindClosest(const Key& key, bool before) const {
        auto it = Lower(key);
        if (it != m_Records.end() && KeyOf(*it) == key) return &*it;
        if (before) return it == m_Records.begin() ? nullptr : &*--it;
        return it == m_Records.end() ? nullptr : &*it;
    }
    // From one key to the other, both included.
    List<const Record*> FindRange(const Key& first, const Key& last, bool ascending = true) const {
        List<const Record*> found;
        for (auto it = Lower(first); it != m_Records.end() && KeyOf(*it) <= last; ++it) found.push_back(&*it);
        if (!ascending) std::reverse(found.begin(), found.end());
        return found;
    }
    const std::vector<Record>& All() const { return m_Records; }

  private:
    static Key KeyOf(const Record& record) { return {record.Id, record.param._lv}; }
    static bool Before(const Key& key, const Record& record) { return key < KeyOf(record); }
    auto Lower(const Key& key) const {
        return std::lower_bound(m_Records.begin(), m_Records.end(), key,
                                [](const Record& record, const Key& wanted) { return KeyOf(record) < wanted; });
    }
    std::vector<Record> m_Records;
};

class MemoryDatabase {
  public:
    static std::optional<MemoryDatabase> Open(std::string_view image);  // nothing when the image is damaged
    std::string Image() const;

    template <class Table>
    MemoryTable<Table>& Of() {
        return std::get<MemoryTable<Table>>(m_Tables);
    }

  private:
    std::tuple<MemoryTable<Big_Boss_Param>, MemoryTable<Attack_Nml_Em_tbl>, MemoryTable<Defence_Nml_Em_tbl>,
               MemoryTable<Em_Medic_Tbl>, MemoryTable<Em_Mimic_Tbl>, MemoryTable<High_Em_tbl>, MemoryTable<Nml_Em_tbl>,
               MemoryTable<NoType_Nml_Em_tbl>, MemoryTable<Spb_Param_Tbl>, MemoryTable<Special_Nml_Em_tbl>,
               MemoryTable<Tech_Nml_Em_tbl>>
        m_Tables;
};

}  // namespace zel
