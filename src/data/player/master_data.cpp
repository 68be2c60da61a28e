// Master tables: read from their files into look-ups by number.
#include "data/player/master_data.h"
#include "app/frame/app.h"
#include "app/services/effect.h"
#include "app/services/effect_looks.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/background_load.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "data/player/achievement_steps.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"
#include "net/connection/asset_bundle_manager.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

// Tables come in two shapes, with one flat list of rows or with named sheets. The shape is picked
// at compile time, and sheets are walked in their order, which decides who is first among
// duplicates.
template <class Table, class Take>
void ForEachRow(const Table& table, const Take& take) {
    if constexpr (requires { table.param; }) {
        for (const auto& row : table.param) take(row);
    } else {
        for (const auto& sheet : table.sheets)
            for (const auto& row : sheet.list) take(row);
    }
}

bool TakeAll(const auto&) { return true; }

// Without the table what it would fill stays as it is.
template <class Table, class Take>
void Load(BackgroundLoad& load, const char* path, const Take& take) {
    // The work is split in two: the outer function only reads the file, and the one it returns is
    // the first to touch the store. Path and `take` are copied into them, but whatever `take`
    // refers to must live until the load is done.
    load.Read([=] {
        return [=, table = LoadTable<Table>(path)] {
            if (table) take(*table);
        };
    });
}

// The rows that have a number.
template <class Table>
void Fill(BackgroundLoad& load, const char* path, SysDataStore::Master<typename Table::Param>& master,
          int Table::Param::*id, bool (*wanted)(const typename Table::Param&) = TakeAll) {
    // The master is cleared only once its table is there, so a file that can't be loaded leaves
    // the old rows. It is held by reference and must outlive the load.
    Load<Table>(load, path, [=, &master](const Table& table) {
        master.Clear();
        ForEachRow(table, [&](const auto& row) {
            // The first row of a number wins. `wanted` is asked before the number is claimed: if
            // two rows have number 5 and the first has expired, the second is taken.
            if (row.*id > 0 && wanted(row) && !master.Contains(row.*id)) master.Add(row.*id, row);
        });
    });
}

// A date that is missing, or none, sets no limit.
template <class Row>
bool RunsNow(const Row& row) {
    const auto between = [](const std::string& start, const std::string& end) {
        // The time is read when the rows are taken in, and both ends count as inside. A row that
        // starts tomorrow is left out until the tables are loaded again after that.
        const DateTime now = Sys::App()->GetExternalDateTime();
        const std::optional<DateTime> from = DateTime::Parse(start), to = DateTime::Parse(end);
        return (!from || *from <= now) && (!to || now <= *to);
    };
    // Tables spell their date columns in two ways; the one that this row has is chosen at compile
    // time.
    if constexpr (requires { row._start; })
        return between(row._start, row._end);
    else
        return between(row.start, row.end);
}

// The stages of each part of the game stand in files of their own, as far as there are any.
template <class Table>
void FillStages(BackgroundLoad& load, const std::string& name, SysDataStore::Master<typename Table::Param>& master,
                int Table::Param::*stage, Dictionary<int, List<int>>* areas = nullptr) {
    // Many files add to the same master, so it is emptied once ahead of them and not by each file.
    // This step has to run before the rows of the first file are taken.
    load.Then([=, &master] {
        master.Clear();
        if (areas) areas->Clear();
    });
    const auto take = [=, &master](const auto& row) {
        // The first row of a stage stays in the master. The area lists are filled apart from that,
        // with the stage of each row in the order of reading.
        if (row.*stage > 0 && !master.Contains(row.*stage)) master.Add(row.*stage, row);
        if constexpr (requires { row._area_id; })
            if (areas) (*areas)[row._area_id].push_back(row.*stage);
    };
    // Each part is added to the name, as in "Data/Quest/Quest_Stage_Drop_HardStory". The order
    // counts: when two files have the same stage, the row from the earlier one stays.
    for (const char* part : {"", "_HardStory", "_ExTower", "_ExTower_2", "_Ancient", "_BigBoss", "_BigBoss_2", "_2",
                             "_Guerrilla", "_Guerrilla_2", "_Refine", "_Rapture", "_Bond", "_Bond_2", "_Bond_3",
                             "_Bond_4", "_Bond_5", "_Bond_6", "_Bond_7"})
        load.Read([=, path = "Data/Quest/" + name + part] {
            return [take, table = HasAsset(path + ".txt") ? LoadTable<Table>(path) : nullptr] {
                if (table) ForEachRow(*table, take);
            };
        });
}

// Sets by "KIND_3" or "KIND_SHEET", each made at its first row.
template <class Kind, class Row>
AcvKindDataSet* SetOf(SysDataStore::AcvMaster& master, ACV_TYPE type, const Row& row, const std::string& owner) {
    const std::optional<Kind> kind = EnumFrom<Kind>(row._kind, true);
    // Callers get null for a row of unknown kind and skip it, so one bad row doesn't stop the rest
    // of the table.
    if (!kind) {
        LogError("achievement {}: there is no kind \"{}\"", row._id, row._kind);
        return nullptr;
    }
    // The owner is the event's number for daily, weekly and event sets, and the sheet's name for
    // missions. The same kind under two owners thus makes two sets, each with its own steps.
    const std::string key = AcvKey(EnumText(*kind), owner);
    if (!master.Contains(key)) master.Add(key, AcvKindDataSet(type, static_cast<int>(*kind)));
    return &master.At(key);
}

// Each sheet is a mission.
template <class Table>
void FillMissions(BackgroundLoad& load, const char* path, SysDataStore::AcvMaster& master, ACV_TYPE type) {
    Load<Table>(load, path, [=, &master](const Table& table) {
        master.Clear();
        for (const auto& sheet : table.sheets) {
            for (const auto& row : sheet.list) {
                if (row._id < 1) continue;
                // Rows of tables without a `_start` column are taken at any time.
                if constexpr (requires { row._start; })
                    if (!RunsNow(row)) continue;
                AcvKindDataSet* set = SetOf<ACV_KIND>(master, type, row, sheet.name);
                if (!set) continue;
                // A set without steps is one that SetOf has just made. It takes its code from the
                // sheet and, in campaigns, its agent from this row; later rows only add steps.
                if (set->MaxStep() == 0) {
                    set->_mission_code = sheet.name;
                    // In campaigns _event_id holds an agent's number, not an event's.
                    if (type == ACV_TYPE::CAMPAIGN) set->_event_id = row._agent_id;
                }
                set->AddStep(row);
            }
        }
    });
}

// Rebuilds the achievement sets from one table, whose sheet names decide where a row goes.
// In-game, agent and platform sets are made beforehand for each number, so that they can be found
// by index even without rows. Daily, weekly and event sets come into being with their first row.
// Everything is emptied first, so loading again doesn't double the steps.
void FillAchievements(SysDataStore& store, const Acv_Tbl& table) {
    for (SysDataStore::AcvMaster* master : {&store.m_AcvDailyMaster, &store.m_AcvWeeklyMaster, &store.m_AcvEventMaster})
        master->Clear();
    store.m_AcvIngameMaster.clear();
    store.m_AcvAgentMaster.clear();
    store.m_AcvPlatformMaster.clear();
    for (int i = 0; i < static_cast<int>(ACV_KIND::MAX_NUM); ++i)
        store.m_AcvIngameMaster.emplace_back(ACV_TYPE::IN_GAME, i);
    // Counts from 0 up to and including the highest number, so that an agent's number is its index
    // in the list.
    for (int i = 0; i <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++i)
        store.m_AcvAgentMaster.emplace_back(ACV_TYPE::AGENT, i);
    for (int i = 0; i < static_cast<int>(ACV_PF_KIND::MAX_NUM); ++i)
        store.m_AcvPlatformMaster.emplace_back(ACV_TYPE::PLATFORM, i);

    const auto add = [](auto& sets, std::optional<int> kind, const Acv_TblRow& row) {
        // A name that no kind has gives no value, and a number may lie outside the list. Both are
        // logged and the row is dropped.
        if (kind && *kind >= 0 && *kind < sets.Count())
            sets[*kind].AddStep(row);
        else
            LogError("achievement {} is of no kind", row._id);
    };
    const auto addOfEvent = [](AcvKindDataSet* set, const Acv_TblRow& row) {
        // SetOf has already logged why there is no set.
        if (!set) return;
        set->_event_id = row._event_id;
        set->AddStep(row);
    };
    for (const Sheet<Acv_TblRow>& sheet : table.sheets) {
        for (const Acv_TblRow& row : sheet.list) {
            const std::string event = std::to_string(row._event_id);
            // Platform rows are taken whatever their dates say; those of the other sheets must be
            // running now.
            if (row._id < 1 || (sheet.name != "platform" && !RunsNow(row))) continue;
            if (sheet.name == "ingame")
                add(store.m_AcvIngameMaster, NamesOf(ACV_KIND{}).Value(row._kind, true), row);
            else if (sheet.name == "daily")
                addOfEvent(SetOf<ACV_DAY_KIND>(store.m_AcvDailyMaster, ACV_TYPE::DAILY, row, event), row);
            else if (sheet.name == "weekly")
                addOfEvent(SetOf<ACV_WEEK_KIND>(store.m_AcvWeeklyMaster, ACV_TYPE::WEEKLY, row, event), row);
            else if (sheet.name == "event")
                addOfEvent(SetOf<ACV_EV_KIND>(store.m_AcvEventMaster, ACV_TYPE::EVENT, row, event), row);
            else if (sheet.name == "agent")
                add(store.m_AcvAgentMaster, row._agent_id, row);
            else if (sheet.name == "platform")
                add(store.m_AcvPlatformMaster, NamesOf(ACV_PF_KIND{}).Value(row._kind, true), row);
        }
    }
}

}  // namespace

// What the program has from its start on; packs may bring newer ones.
static void LoadOwn(BackgroundLoad& load, SysDataStore& store) {
    // These steps run at the start and again once packs have brought their files, so each of them
    // must replace what it filled before and not add to it.
    Load<Acv_Tbl>(load, "Data/Setting/Acv_tbl", [&store](const Acv_Tbl& table) { FillAchievements(store, table); });
    Fill<item_master_tbl>(load, "Data/Arms/item_master_tbl", store.m_ItemMaster, &item_master_tblRow::_item_id);
    Fill<skill_master_tbl>(load, "Data/Arms/skill_master_tbl", store.m_SkillMaster, &skill_master_tblRow::_id);
    Fill<agent_master_tbl>(load, "Data/Agent/agent_master_tbl", store.m_AgentMaster, &agent_master_tblRow::_id);
    // Stands after the agents' table because it copies the numbers from the master which that step
    // fills.
    load.Then([&store] {
        store.m_AgentSortedIdList.clear();
        for (const auto& [id, agent] : store.m_AgentMaster) store.m_AgentSortedIdList.push_back(AGENT_ID{id});
    });
    Fill<camp_cat_master_tbl>(load, "Data/Arms/camp_cat_master_tbl", store.m_CampCatMaster,
                              &camp_cat_master_tblRow::_cat_id);
    // Novels outside their dates don't get into the master, so a look-up by number won't find
    // them.
    Fill<Novel_Tbl>(load, "Data/Setting/Novel_Tbl", store.m_NovelMaster, &Novel_TblRow::_novel_id, RunsNow);
    FillMissions<Collabo_Acv_tbl>(load, "Data/Setting/Collabo_Acv_tbl", store.m_AcvCollaboMaster, ACV_TYPE::COLLABO);
    FillMissions<Campaign_Acv_tbl>(load, "Data/Setting/Campaign_Acv_tbl", store.m_AcvCampaignMaster,
                                   ACV_TYPE::CAMPAIGN);
    FillMissions<Beginner_Acv_tbl>(load, "Data/Setting/Beginner_Acv_tbl", store.m_AcvBeginnerMaster,
                                   ACV_TYPE::BEGINNER);
    // These rows are known by name, so Fill can't take them. Unlike there, the last of several
    // rows with the same name stays.
    Load<Trace_Logic_Condition>(load, "Data/Battle/Trace_Logic_Condition", [&store](const auto& table) {
        store.m_TraceLogicConditionMaster.Clear();
        for (const Trace_Logic_ConditionRow& row : table.param)
            if (!row._ConditionName.empty()) store.m_TraceLogicConditionMaster[row._ConditionName] = row;
    });
}
void SysDataStore::masterDataLoad() {
    BackgroundLoad load;
    // Areas, stages and what Params loads are not among these tables; they come with
    // LoadMasterData.
    LoadOwn(load, *this);
    load.Finish();
}

// Where the program has the files that packs bring. Those of tables and parameter sets tell it themselves.
static std::string PlaceOf(const std::string& pack, const std::string& path) {
    if (pack.starts_with("data/")) return path;
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    // The first 6 characters are "atlas/": a file "x/a.png" in the pack "atlas/icons" goes to
    // "art/icons/a.png".
    if (pack.starts_with("atlas/")) return fmt::format("art/{}/{}", pack.substr(6), name);
    // The first match counts, so "sound/bgm/" must stand before "sound/", or music would land
    // among the effects.
    static constexpr std::pair<std::string_view, std::string_view> kFolders[] = {
        {"effect", "effect/"}, {"sound/bgm/", "sounds/music/"}, {"sound/", "sounds/effects/"}, {"story/", "story/"}};
    for (const auto& [packs, folder] : kFolders)
        if (pack.starts_with(packs)) return std::string(folder) + name;
    // Files of other packs have no place here, and TakeFromPacks passes over them.
    return {};
}

// What packs bring is newer than what came with the program.
static void TakeFromPacks() {
    // Keyed by place, so when two packs bring the same file, the one later in the list of names
    // stays.
    std::map<std::string, std::string> files;
    bool has_tables = false;
    for (const std::string& name : AssetBundleManager::GetAllAssetBundleName()) {
        const std::shared_ptr<const Pack> pack = AssetBundleManager::GetBundle(name);
        has_tables |= name.starts_with("data/");
        // Whoever starts over without leaving the program has emptied it.
        if (const Ptr<Atlas> atlas = name.starts_with("atlas/") ? Atlas::Find(name.substr(6)) : nullptr)
            atlas->SetReplacement(nullptr);
        for (const Pack::Entry& entry : pack->Entries())
            if (const std::string place = PlaceOf(name, entry.path); !place.empty())
                if (std::optional<std::string> bytes = pack->Read(entry)) files[place] = std::move(*bytes);
    }
    // Without any files the assets, looks and effects in use are left alone.
    if (files.empty()) return;
    // Tables that no pack brought are only logged, and the load goes on. Paths are compared in
    // lower case, so those inside data packs must be written that way to be found. Without any
    // data pack nothing is reported.
    for (const char* folder : {"Data", "Param"})
        for (const std::string& path : ListAssets(folder))
            if (has_tables && !files.contains(Lower(path))) LogError("Not Load AssetBundle {}", Lower(path));
    // The check above needs `files`, which is moved away here. Looks and effects are dropped only
    // afterwards, so that whatever is read next comes from the new files.
    ReplaceAssets(std::move(files));
    ForgetEffectLooks();
    if (const Ref<SysEffect> effects = Sys::Effect()) effects->UnloadResources();
}

void SysDataStore::LoadAssetBundleMasterData() { LoadMasterData(*this).Finish(); }

BackgroundLoad LoadMasterData(SysDataStore& store) {
    // Must come before any table is queued, since tables are read by path and would otherwise come
    // from the files that the packs replace.
    TakeFromPacks();
    BackgroundLoad load;
    // The steps keep references to the store, and the load is handed back unfinished, so the store
    // must outlive it.
    LoadOwn(load, store);
    Load<Area_Set_Tbl>(load, "Data/Quest/Area_Set_Tbl", [&store](const Area_Set_Tbl& table) {
        store.m_QuestAreaMaster.Clear();
        store.m_QuestEventArea.Clear();
        ForEachRow(table, [&](const Area_Set_TblRow& area) {
            // An area outside its dates is left out before it claims its number, and its event
            // doesn't list it either.
            if (area.area_id <= 0 || !RunsNow(area) || store.m_QuestAreaMaster.Contains(area.area_id)) return;
            store.m_QuestAreaMaster.Add(area.area_id, Make<QuestAreaData>(area));
            // An event may have several areas: if 201 and 202 both name event 20, its list becomes
            // 201, 202 in the table's order.
            if (area.event_quest_id > 0) store.m_QuestEventArea[area.event_quest_id].push_back(area.area_id);
        });
    });
    // Only this call gets the area lists. FillStages empties them before it starts, so passing
    // them to a second call would wipe what the main stages put there.
    FillStages<Quest_DiffSet_Main>(load, "Quest_DiffSet_Main_Tbl", store.m_QuestDiffMainMaster,
                                   &Quest_DiffSet_MainRow::_stage_id, &store.m_QuestDiffAreaStageIds);
    FillStages<Quest_DiffSet_Sub>(load, "Quest_DiffSet_Sub_Tbl", store.m_QuestDiffSubMaster,
                                  &Quest_DiffSet_SubRow::_stage_id);
    FillStages<Quest_Stage_BigBoss>(load, "Quest_Stage_BigBoss_Tbl", store.m_QuestStageBigBossMaster,
                                    &Quest_Stage_BigBossRow::_stage_id);
    FillStages<Quest_Stage_Drop>(load, "Quest_Stage_Drop", store.m_QuestStagDropMaster,
                                 &Quest_Stage_DropRow::_stage_id);
    FillStages<Boss_Set_Tbl>(load, "Boss_Set_Tbl", store.m_BossSetMaster, &Boss_Set_TblRow::stage_id);
    Params::LoadFromPacks(load);
    return load;
}

}  // namespace zel
