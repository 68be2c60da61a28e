// Master tables: read from their files into look-ups by number.
#include "app/frame/app.h"
#include "data/defs/params.h"
#include "data/player/data_store.h"

namespace zel {

namespace {

template <class Table, class Take>
void ForEachRow(const char* path, const Take& take) {
    const Ptr<const Table> table = LoadTable<Table>(path);
    if (!table) return;
    if constexpr (requires { table->param; }) {
        for (const auto& row : table->param) take(row);
    } else {
        for (const auto& sheet : table->sheets)
            for (const auto& row : sheet.list) take(row);
    }
}

// A date that is missing, or none, sets no limit.
bool RunsNow(const std::string& start, const std::string& end) {
    const DateTime now = Sys::App()->GetExternalDateTime();
    const std::optional<DateTime> from = DateTime::Parse(start), to = DateTime::Parse(end);
    return (!from || *from <= now) && (!to || now <= *to);
}

}  // namespace

void SysDataStore::masterDataLoad() {
    m_ItemMaster.clear();
    ForEachRow<item_master_tbl>("Data/Arms/item_master_tbl", [this](const item_master_tblRow& row) {
        if (row._item_id > 0) m_ItemMaster.emplace(row._item_id, row);
    });
    m_SkillMaster.clear();
    ForEachRow<skill_master_tbl>("Data/Arms/skill_master_tbl", [this](const skill_master_tblRow& row) {
        if (row._id > 0) m_SkillMaster.emplace(row._id, row);
    });
    m_AgentMaster.clear();
    m_AgentSortedIdList.clear();
    ForEachRow<agent_master_tbl>("Data/Agent/agent_master_tbl", [this](const agent_master_tblRow& row) {
        if (row._id > 0 && m_AgentMaster.emplace(row._id, row).second) m_AgentSortedIdList.push_back(AGENT_ID{row._id});
    });
    m_CampCatMaster.clear();
    ForEachRow<camp_cat_master_tbl>("Data/Arms/camp_cat_master_tbl", [this](const camp_cat_master_tblRow& row) {
        if (row._cat_id > 0) m_CampCatMaster.emplace(row._cat_id, row);
    });
    m_NovelMaster.clear();
    ForEachRow<Novel_Tbl>("Data/Setting/Novel_Tbl", [this](const Novel_TblRow& row) {
        if (row._novel_id > 0 && RunsNow(row._start, row._end)) m_NovelMaster.emplace(row._novel_id, row);
    });
}

void SysDataStore::LoadAssetBundleMasterData() {
    masterDataLoad();
    m_QuestAreaMaster.clear();
    m_QuestEventArea.Clear();
    ForEachRow<Area_Set_Tbl>("Data/Quest/Area_Set_Tbl", [this](const Area_Set_TblRow& row) {
        if (row.area_id < 1 || !RunsNow(row.start, row.end)) return;
        m_QuestAreaMaster.emplace(row.area_id, row);
        if (row.event_quest_id > 0) m_QuestEventArea[row.event_quest_id].push_back(row.area_id);
    });
    Params::LoadFromPacks();
}

}  // namespace zel
