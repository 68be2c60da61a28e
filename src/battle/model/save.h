// A battle as it is saved, to be taken up again. SysBattle writes and reads it.
#pragma once

#include "battle/model/tutorial_checker.h"
#include "battle/records/enemy_param.h"

namespace zel {

enum class BTL_ICON_DOPING : int;
enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_EFFECT_SUB_TYPE : int;
enum class BTL_ICON_GUN_TYPE : int;
enum class BTL_ICON_KIND : int;
enum class BTL_ICON_STATUS : int;
enum class BTL_MAP_LINE_STATUS : int;
enum class BTL_MAP_RECT_STATUS : int;
enum class BTL_MAP_STATUS : int;
enum class BTL_PL_STATUS : int;
enum class BTL_SURVIVE_TYPE : int;

struct BattleSetting;

struct MapInfo {
    RECORD(MapInfo)
    BTL_ICON_KIND _kind{};
    BTL_ICON_STATUS _status{};
    BTL_PL_STATUS _bad_status{};
    int _bad_status_rate = 0;
    BTL_MAP_STATUS _map_status{};
    bool _is_rect_root = false;
    int _rect_child_row = 0, _rect_child_col = 0;
    BTL_MAP_RECT_STATUS _map_rect_status{};
    int _map_rest_turn = 0, _map_rect_rest_turn = 0;
    BTL_SURVIVE_TYPE _survive_type{};
    int _survive_value = 0, _survive_rest_turn = 0, _status_require_turn = 0, _status_dmg = 0, _status_durability = 0;
    BTL_ICON_EFFECT _effect_panel{};
    BTL_ICON_GUN_TYPE _gun_type{};
    BTL_ICON_EFFECT_SUB_TYPE _sub_effect{};
    bool _is_doping = false;
    BTL_ICON_DOPING _doping_type{};
    int _agent_set_id = 0;
    float _base_rate = 0, _arms_rate = 0;  // what an agent has added to an original panel
    bool _is_boss_effect = false;          // its status comes from a boss
};

struct MapLineInfo {
    RECORD(MapLineInfo)
    BTL_MAP_LINE_STATUS _map_status{};
    int _map_rest_turn = 0;
};

struct EnemyInfo {
    RECORD(EnemyInfo)
    int _row = 0, _col = 0;
    EnemyParam _param;
};

struct BattleSaveData {
    RECORD(BattleSaveData)
    static constexpr int DATA_VERSION = 2;
    Ptr<BattleSetting> _setting;
    List<List<MapInfo>> _mapInfos = List<List<MapInfo>>(6, List<MapInfo>(6));  // by row, then by column
    List<MapLineInfo> _mapLineRows = List<MapLineInfo>(6), _mapLineCols = List<MapLineInfo>(6);
    Ptr<BattleTutorialChecker> _tutorial_checker;
    BTL_ICON_KIND _leadKind{}, _leadKindOld{};
    List<int> _iconNums, _iconNumsOld;
    std::optional<List<int>> _trapTurnNum;  // of each trap of the stage
    List<EnemyInfo> _emInfoList;
    Ptr<EnemyParam> _emBigBoss;
    std::string _order;  // the number of the order that it belongs to; older ones don't tell
    int _version = 0;

    void SetVersion() { _version = DATA_VERSION; }
    void CheckUpgrade();  // one that an older version of the game has saved
    bool IsWhole() const;

  private:
    void DataUpgrade(int ver);
};

}  // namespace zel
