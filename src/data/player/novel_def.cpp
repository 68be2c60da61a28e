/*
 * Looks up rows of the novel master table, by id through the table's own lookup or by a scan that
 * tests kind, target and group. The pointers lead into the table held by the data store, so they
 * last no longer than its rows.
 */
#include "data/player/novel_def.h"

#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"

namespace zel::NovelDef {

// Where several rows fit, the first in the table's own order wins.
template <class Wanted>
static const Novel_TblRow* Find(const Wanted& wanted) {
    for (const auto& [id, novel] : Sys::DataStore()->m_NovelMaster)
        if (wanted(novel)) return &novel;
    return nullptr;
}
static bool Belongs(const Novel_TblRow& novel, NOVEL_KIND kind, int target_id) {
    return novel._kind == static_cast<int>(kind) && novel._target_id == target_id;
}

const Novel_TblRow* GetNovel(int novel_id) { return Sys::DataStore()->m_NovelMaster.Find(novel_id); }
const Novel_TblRow* GetNovel(NOVEL_KIND kind, int target_id) {
    return Find([&](const Novel_TblRow& novel) { return Belongs(novel, kind, target_id); });
}
const Novel_TblRow* GetGroupNovel(const std::string& group, NOVEL_KIND kind, int target_id) {
    return Find([&](const Novel_TblRow& novel) { return novel._group == group && Belongs(novel, kind, target_id); });
}
List<const Novel_TblRow*> GetGroupList(const std::string& group) {
    List<const Novel_TblRow*> novels;
    for (const auto& [id, novel] : Sys::DataStore()->m_NovelMaster)
        if (novel._group == group) novels.push_back(&novel);
    return novels;
}

}  // namespace zel::NovelDef
