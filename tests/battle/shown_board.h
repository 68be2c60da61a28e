// The board of board.h with its pictures.
#pragma once

#include "battle/board/board_picture.h"
#include "board.h"

namespace zel {

// Hands BoardTest a layout that has picture nodes as well.
class ShownBoardTest : public BoardTest {
  protected:
    // The base is built before any member of this class, which works because kScreen is static and
    // constant.
    ShownBoardTest() : BoardTest(kScreen) {}

  private:
    // Values such as "Map", "Pool" and "Marks" refer to nodes by name, so a node must be renamed
    // in both places.
    static constexpr const char* kScreen = R"({
        "name": "Screen", "BattleShow": {},
        "BattleScreen": {"m_GridMap": "Map", "m_Performer": "Screen"},
        "children": [
            {"name": "Map", "BoardPicture": {"m_BattleIconPool": "Pool", "m_IconWidth": 140, "m_IconHeight": 140, "m_StartX": -350, "m_StartY": 350,
                "m_ParentTransforms": ["Attack", "Energy", "Repair", "Herb", "Enemy"],
                "m_ParentTrap": "Marks", "m_ParentSurvive": "Marks", "m_TrapIcon": "Mark"},
             "children": [{"name": "Attack"}, {"name": "Energy"}, {"name": "Repair"}, {"name": "Herb"},
                          {"name": "Enemy"}, {"name": "Marks"}, {"name": "Mark", "active": false, "Sprite": {}}]},
            {"name": "Pool", "Pool": {"Template": "@Prefab/Battle/Sprite_Battle_Icon"}}]})";
};

}  // namespace zel
