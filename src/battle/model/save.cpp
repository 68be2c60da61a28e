/*
 * Stores a running battle in one encrypted local file and takes it up again. The file holds one of
 * two texts: a full JSON record of setting, board and enemies, or a single line telling only that
 * a battle began. The first character decides which reader gets it. A record is parsed, upgraded
 * to the present version and checked before it is handed on, while a line is split into agents,
 * stage, mode and raid. Loading ends in flags on SysBattle that tell which kind was found, and the
 * player's open order decides whether a record still belongs to the battle at hand.
 */
#include "battle/model/save.h"

#include "app/services/local_storage.h"
#include "app/util/cipher.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "engine/record/json.h"

namespace zel {

FIELDS(MapInfo, _kind, _status, _bad_status, _bad_status_rate, _map_status, _is_rect_root, _rect_child_row,
       _rect_child_col, _map_rect_status, _map_rest_turn, _map_rect_rest_turn, _survive_type, _survive_value,
       _survive_rest_turn, _status_require_turn, _status_dmg, _status_durability, _effect_panel, _gun_type, _sub_effect,
       _is_doping, _doping_type, _agent_set_id, _base_rate, _arms_rate, _is_boss_effect)
FIELDS(MapLineInfo, _map_status, _map_rest_turn)
FIELDS(EnemyInfo, _row, _col, _param)
FIELDS(BattleSaveData, _setting, _mapInfos, _mapLineRows, _mapLineCols, _tutorial_checker, _leadKind, _leadKindOld,
       _iconNums, _iconNumsOld, _trapTurnNum, _emInfoList, _emBigBoss, _order, _version)

// ---- The record -----------------------------------------------------------------------------------------------------

void BattleSaveData::CheckUpgrade() {
    // A record of the present version, or a newer one, is left as it is.
    if (_version >= DATA_VERSION) return;
    // The steps run in rising order, each building on the one before: a record of version 0 goes
    // through 1 and 2, one of version 1 only through 2.
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) DataUpgrade(ver);
    SetVersion();
}

void BattleSaveData::DataUpgrade(int ver) {
    // Without a setting or a leading agent there is nothing to move, so the step is passed over,
    // and the version still rises afterwards.
    if (ver == 1 && _setting && _setting->m_PlParam) {  // one agent fought alone, and held what the battle had brought
        BattleSetting& battle = *_setting;
        const PlayerParam& agent = *battle.m_PlParam;
        battle.m_Exp = agent._exp;
        battle.m_Gold = agent._gold;
        battle.m_Score = agent._score;
        battle.m_Drop_Items = agent._drop_items;
        battle.m_Drop_Ranks = agent._drop_ranks;
        battle.m_Reward_Items = agent._reward_items;
        battle.m_Reward_Ranks = agent._reward_ranks;
        battle.m_New_Items = agent._new_items;
        // The battle now keeps its agents in lists, so the lone agent becomes a list of one.
        battle.m_SetPlParams = {battle.m_PlParam};
        battle.m_PlStartedParams = {battle.m_PlStartedParam};
    }
    if (ver == 2) {  // there were no lines
        // Six blank lines each way. The number has to match BattleGridMap::kSize, or IsWhole turns
        // the upgraded record down.
        _mapLineRows.assign(6, {});
        _mapLineCols.assign(6, {});
    }
}

// Looks at sizes and enemy places only, not at what the cells hold. A battle without enemies
// passes, since all_of is true for an empty list.
bool BattleSaveData::IsWhole() const {
    constexpr std::size_t kSize = BattleGridMap::kSize;
    const auto inside = [](const EnemyInfo& em) {
        // The smaller of the two catches negatives, the larger what lies past the edge: on a board
        // of 6, row 5 and column 6 give a maximum of 6 and fail.
        return std::min(em._row, em._col) >= 0 && std::max(em._row, em._col) < static_cast<int>(kSize);
    };
    return _mapInfos.size() == kSize && _mapLineRows.size() == kSize && _mapLineCols.size() == kSize &&
           std::all_of(_mapInfos.begin(), _mapInfos.end(), [](const auto& row) { return row.size() == kSize; }) &&
           std::all_of(_emInfoList.begin(), _emInfoList.end(), inside) && _iconNums.size() == 5 &&
           _iconNumsOld.size() == 5;
}

namespace {

// Gives null, after logging why, both for text that can't be read and for a record that isn't
// whole. The check comes after the upgrade, so it judges the present layout and not an older one.
Ptr<BattleSaveData> Parse(const std::string& json) {
    std::string failure;
    const Ptr<BattleSaveData> data = Make<BattleSaveData>();
    if (!ReadJson(json, *data, Reading::Strict, &failure)) {
        LogError("{}", failure);
        return nullptr;
    }
    data->CheckUpgrade();
    if (data->IsWhole()) return data;
    LogError("a saved battle without a whole board");
    return nullptr;
}

// Empty in two cases: there is no file, which is ordinary and goes unlogged, or the file can't be
// deciphered, which is logged.
std::optional<std::string> ReadText() {
    const std::optional<std::string> file = Sys::LS()->ReadFile(SysBattle::FNAME_BTL_SAVE_DATA);
    if (!file) return std::nullopt;
    std::optional<std::string> text = NimbrelUtil::Decrypt(*file);
    if (!text) LogError("the saved battle can't be deciphered");
    return text;
}
void WriteText(const std::string& text) {
    Sys::LS()->WriteFile(SysBattle::FNAME_BTL_SAVE_DATA, NimbrelUtil::Encrypt(text));
}
// A JSON object opens with a brace, while a start line opens with its mark or an agent's number,
// so one character is enough.
bool IsRecord(const std::string& text) { return text.starts_with('{'); }

// ---- The word that a battle began -----------------------------------------------------------------------------------

//   v1,101,205,3010_ex,the raid's id        an older one has neither the mark nor the last field
struct StartOnlyLine {
    List<AGENT_ID> agents;
    int stage = 0;
    bool is_ex = false, is_ex2 = false;
    // Stays unset for an older line, which differs from an empty id: only a set one replaces the
    // id in the setting.
    std::optional<std::string> raid;
};

std::optional<StartOnlyLine> ParseLine(std::string_view text) {
    std::vector<std::string_view> fields;
    // The fields are counted by commas beforehand and not read until the text runs out, so that an
    // empty last field still counts: "v1,101,3010," has three commas and gives four fields, the
    // last one blank.
    for (std::size_t i = std::count(text.begin(), text.end(), ',') + 1; i > 0; --i)
        fields.push_back(TakeUntil(text, ','));
    StartOnlyLine line;
    // Mark and raid are stripped here, so that new and old lines look alike below: agents first,
    // then the stage with its mode.
    if (fields[0] == "v1" && fields.size() > 1) {
        line.raid = fields.back();
        fields.pop_back();
        fields.erase(fields.begin());
    }
    // At least one agent and the stage are needed.
    if (fields.size() < 2) return std::nullopt;
    std::string_view mode = fields.back();
    // Cuts the number off the front and leaves the mode behind: "3010_ex" gives 3010 and "ex",
    // while a bare "3010" sets neither mode.
    const std::optional<int> stage = ParseNumber(TakeUntil(mode, '_'));
    fields.pop_back();
    line.is_ex2 = mode == "ex2";
    // An ex2 battle is an ex battle too, so "ex2" sets both flags.
    line.is_ex = mode == "ex" || line.is_ex2;
    for (const std::string_view field : fields) {
        const std::optional<int> agent = ParseNumber(field);
        // The stage is checked here as well. At least one agent is left at this point, so the loop
        // runs and the stage is known to be set when it is read below.
        if (!stage || !agent || *agent <= 0) return std::nullopt;
        line.agents.push_back(static_cast<AGENT_ID>(*agent));
    }
    line.stage = *stage;
    return line;
}

}  // namespace

// ---- SysBattle ------------------------------------------------------------------------------------------------------

namespace {

// Fills the lists in place by index and adds nothing to them, so it relies on the sizes that a new
// BattleSaveData starts with. One MapInfo joins two sources: the panel that lies on a cell, and
// the cell itself with its statuses and remaining turns.
void SaveBoard(const SysBattle& battle, BattleSaveData& data) {
    BattleGridMap& map = *battle.m_GridMap;
    for (int row = 0; row < BattleGridMap::kSize; ++row)
        for (int col = 0; col < BattleGridMap::kSize; ++col) {
            const BattleMapInfo& cell = map.At(row, col);
            if (!cell.m_Icon) LogError("IconSave エラー発生 row{},col{}", row, col);
            const BattleIcon& icon = *cell.m_Icon;
            data._mapInfos[row][col] = {._kind = icon.m_Kind,
                                        ._status = icon.m_Status,
                                        ._bad_status = icon.m_TrapBadStatus,
                                        ._bad_status_rate = icon.m_TrapBadStatusRate,
                                        ._map_status = cell.m_Status,
                                        ._is_rect_root = cell.m_IsRectRoot,
                                        ._rect_child_row = cell.m_RectChildRow,
                                        ._rect_child_col = cell.m_RectChildCol,
                                        ._map_rect_status = cell.m_RectStatus,
                                        ._map_rest_turn = cell.m_RestTurn,
                                        ._map_rect_rest_turn = cell.m_RectRestTurn,
                                        ._survive_type = cell.m_SurviveType,
                                        ._survive_value = cell.m_SurviveValue,
                                        ._survive_rest_turn = cell.m_SurviveRestTurn,
                                        ._status_require_turn = icon.m_StatusRequireTurn,
                                        ._status_dmg = icon.m_StatusDmg,
                                        ._status_durability = icon.m_StatusDurability,
                                        ._effect_panel = icon.m_Effect,
                                        ._gun_type = icon.m_GunType,
                                        ._sub_effect = icon.m_SubEffect,
                                        ._is_doping = icon.m_IsDoping,
                                        ._doping_type = icon.m_DopingType,
                                        ._agent_set_id = icon.m_AgentSetId,
                                        ._base_rate = icon.m_OriginalPanelBaseRate,
                                        ._arms_rate = icon.m_OriginalPanelArmsRate,
                                        ._is_boss_effect = icon.m_IsBossEffectStatus};
        }
    for (std::size_t i = 0; i < BattleGridMap::kSize; ++i) {
        // Filled by position, so the order of the fields in MapLineInfo matters: the status, then
        // the turns left.
        data._mapLineRows[i] = {map.m_MapRows[i].m_Status, map.m_MapRows[i].m_RestTurn};
        data._mapLineCols[i] = {map.m_MapCols[i].m_Status, map.m_MapCols[i].m_RestTurn};
    }
}

Ptr<BattleSaveData> MakeSaveData(const SysBattle& battle) {
    const Ptr<BattleSaveData> data = Make<BattleSaveData>();
    // A new record starts at version 0. Left so, it would be upgraded when read, which would cut
    // the agents down to one and blank the lines.
    data->SetVersion();
    data->_setting = battle.m_Setting;
    data->_tutorial_checker = battle.m_TutorialChecker;
    SaveBoard(battle, *data);
    const BattleIconManager& board = *battle.m_IconManager;
    data->_leadKind = board.m_LeadKind;
    data->_leadKindOld = board.m_LeadKindOld;
    data->_iconNums = board.m_IconNums;
    data->_iconNumsOld = board.m_IconNumsOld;
    // Only the turn numbers are kept, in the order of m_StageTraps, so a number finds its trap by
    // position alone: traps at 3 and 0 give [3, 0]. A stage without traps leaves the field unset
    // instead of empty.
    if (const List<BattleTrapData>& traps = battle.m_Computer->m_StageTraps; !traps.empty())
        for (List<int>& turns = data->_trapTurnNum.emplace(); const BattleTrapData& trap : traps)
            turns.push_back(trap.TurnNum);
    // An enemy's place is that of its panel.
    for (const Ptr<Enemy>& em : battle.m_EnemyManager->m_EmList)
        data->_emInfoList.push_back({em->_Icon->m_Row, em->_Icon->m_Col, *em->_Param});
    // The big boss is kept without a place, by its record alone; the field stays null when there
    // is none.
    if (battle.m_EnemyManager->IsExistBigBoss()) data->_emBigBoss = battle.m_EnemyManager->m_BigBoss->_Param;
    // Lets IsOfAnother tell later whether the record belongs to the open order.
    if (const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle) data->_order = order->id;
    return data;
}

}  // namespace

void SysBattle::CreateBattleSaveData() {
    // A simulated battle must not overwrite the file of a real one.
    if (m_IsSimulated) return;
    try {
        // The record and its JSON are complete before the file is touched, so an error in making
        // them leaves the previous save in place, and the battle goes on.
        WriteText(ToJson(*MakeSaveData(*this)));
    } catch (const std::exception& error) {
        LogError("[Error]中断データ作成でエラー発生 {}", error.what());
    }
}

// Writes the line that ParseLine reads, such as v1,101,205,3010_ex2 followed by a comma and the
// raid's id. That last field is written even when the id is empty, because the reader takes the
// last field of a marked line for the raid.
void SysBattle::WriteBattleStartOnlyData() {
    std::string line = "v1";
    for (const AGENT_ID agent : m_Setting->m_AgentIDs) line += fmt::format(",{}", static_cast<int>(agent));
    // Ex2 is asked first, since both flags may be set and the plain mode would hide it.
    const char* const mode = m_Setting->m_IsEx2Mode ? "_ex2" : m_Setting->m_IsExMode ? "_ex" : "";
    WriteText(line + fmt::format(",{}{},{}", m_Setting->m_QuestStageID, mode, m_Setting->m_BigBossBattleId));
}

// An order that names its stage is enough by itself; one that doesn't counts only while there is a
// file to go on from.
bool SysBattle::HasOpenBattle() const {
    const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
    return order && (order->stage_id > 0 || IsExistBattleSaveData());
}
void SysBattle::DropOpenBattle() {
    DeleteBattleSaveData();
    m_IsSetUpBySaveData = m_IsSetUpByStartOnlyData = false;  // or the next battle would be this one
    CurrentPlayer().m_HistoryData.m_Deals->battle = nullptr;
    // Comes last, so that the player's data is saved without the order.
    Sys::DataStore()->SaveUserGameData(true);
}

bool SysBattle::IsExistBattleSaveData() const { return Sys::LS()->IsExist(FNAME_BTL_SAVE_DATA); }

// The file stays on this machine, and players come from several servers.
static bool IsOfAnother(const BattleSaveData& data, const BattleOrder& order) {
    // Without a stage in the order or a setting in the record there is nothing to compare, and the
    // record is accepted.
    if (order.stage_id < 1 || !data._setting) return false;
    // The stage must match in any case. The order's number is compared only if the record has one,
    // so an older record for the same stage still fits.
    return data._setting->m_QuestStageID != order.stage_id || (!data._order.empty() && data._order != order.id);
}
void SysBattle::LoadBattleSaveData() {
    // Cleared first, so that every early return below leaves both flags down.
    m_IsSetUpBySaveData = m_IsSetUpByStartOnlyData = false;
    const std::optional<std::string> text = ReadText();
    if (!text) return;
    if (IsRecord(*text)) {
        m_LoadedBtlSaveData = Parse(*text);
        const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
        // With no open order, any record that parses is accepted. The flag and not the pointer
        // tells whether to use it, as a record of another order stays loaded.
        m_IsSetUpBySaveData = m_LoadedBtlSaveData && !(order && IsOfAnother(*m_LoadedBtlSaveData, *order));
        return;
    }
    const std::optional<StartOnlyLine> line = ParseLine(*text);
    const Ptr<QuestStageData> stage = line ? QuestDef::GetStageData(line->stage) : nullptr;
    // Line and stage are both settled before the setting is touched, so a bad line changes nothing
    // in it.
    if (!stage) return LogError("the saved battle can't begin again: {}", *text);
    m_Setting->SetAgentId(line->agents);
    m_Computer->SetQuestStageData(stage);
    m_Setting->m_IsExMode = line->is_ex;
    m_Setting->m_IsEx2Mode = line->is_ex2;
    if (line->raid) m_Setting->m_BigBossBattleId = *line->raid;
    m_IsSetUpByStartOnlyData = true;
}

// Takes plain JSON, without deciphering and without comparing it to the open order, and reports
// through a flag of its own.
void SysBattle::LoadBattleJsonData(const std::string& json) {
    m_LoadedBtlSaveData = Parse(json);
    m_IsSetUpByBtlSaveDataOnly = m_LoadedBtlSaveData != nullptr;
}

// Only reads, and leaves the loaded record and the flags alone. For a start line it returns a
// blank record of the present version, without a setting, so that not null means that something
// was saved.
Ptr<BattleSaveData> SysBattle::ReadBattleSaveData() const {
    const std::optional<std::string> text = ReadText();
    if (!text) return nullptr;
    if (IsRecord(*text)) return Parse(*text);
    const Ptr<BattleSaveData> data = Make<BattleSaveData>();
    data->SetVersion();
    return data;
}

// The open order comes before the file: if it names a stage, the file isn't read at all.
Ptr<QuestStageData> SysBattle::ReadStageDataFromBattleSaveData() const {
    const Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
    const bool is_known = order && order->stage_id > 0;
    const std::optional<std::string> text = is_known ? "" : ReadText();
    if (!text) return nullptr;
    StartOnlyLine line;
    if (is_known) {
        line.stage = order->stage_id;
        line.is_ex = order->is_ex;
        line.is_ex2 = order->is_ex2;
    } else if (IsRecord(*text)) {
        const Ptr<BattleSaveData> data = Parse(*text);
        if (!data || !data->_setting) return nullptr;
        line.stage = data->_setting->m_QuestStageID;
        line.is_ex = data->_setting->m_IsExMode;
        line.is_ex2 = data->_setting->m_IsEx2Mode;
    } else if (const std::optional<StartOnlyLine> parsed = ParseLine(*text)) {
        // A line that can't be parsed leaves stage 0, and the lookup below decides.
        line = *parsed;
    }
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(line.stage);
    if (!stage) return LogError("there is no stage {}", line.stage), nullptr;
    // The modes travel on the stage, as it is all that the caller gets.
    stage->m_IsExMode = line.is_ex;
    stage->m_IsEx2Mode = line.is_ex2;
    return stage;
}

void SysBattle::DeleteBattleSaveData() { Sys::LS()->DeleteFile(FNAME_BTL_SAVE_DATA); }

}  // namespace zel
