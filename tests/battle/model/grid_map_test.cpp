/*
 * Checks three duties of the grid map on a freshly dealt board: finding trapped cells, laying and
 * lifting rectangles, and clearing what a panel left behind.
 */
#include "battle/model/grid_map.h"

#include <gmock/gmock.h>

#include "../board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class GridMapTest : public BoardTest {
  protected:
    GridMapTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAX", "AERHAX"}); }
    static BattleGridMap& Map() { return *Battle().m_GridMap; }
};

TEST_F(GridMapTest, TrapsAreFoundWhereTheyLie) {
    Map().At(4, 5).m_Status = Map().At(5, 5).m_Status = BTL_MAP_STATUS::SPEAR;
    Map().At(0, 0).m_Status = BTL_MAP_STATUS::SANCTUARY;
    EXPECT_EQ(Map().GetTrapMapCount(BTL_MAP_STATUS::SPEAR), 2);
    // The SANCTUARY at (0, 0) is a map status too, but it isn't listed as abnormal.
    EXPECT_THAT(Map().GetTrapMapAbnormalList(), ElementsAre(&Map().At(4, 5), &Map().At(5, 5)));
}

TEST_F(GridMapTest, RectanglesDontOverlapAndGoAsTheyCame) {
    // The last two sizes count cells beyond the corner: 1 and 2 from (1, 2) cover rows 1 to 2 and
    // columns 2 to 4, six cells. From (0, 0) the same sizes would share (1, 2) with it, while 1
    // and 1 stop at column 1.
    Map().SetRectChange(1, 2, 1, 2, BTL_MAP_RECT_STATUS::PLUTO, 3);
    EXPECT_FALSE(Map().ValidRectChange(0, 0, 1, 2));
    EXPECT_TRUE(Map().ValidRectChange(0, 0, 1, 1));
    EXPECT_EQ(Map().GetTrapMapRectList(BTL_MAP_RECT_STATUS::PLUTO, false).Count(), 6);
    EXPECT_THAT(Map().GetTrapMapRectList(BTL_MAP_RECT_STATUS::PLUTO, true), ElementsAre(&Map().At(1, 2)));
    Map().ResetRectChange(1, 2);
    EXPECT_THAT(Map().GetTrapMapRectList(BTL_MAP_RECT_STATUS::PLUTO, false), IsEmpty());
    EXPECT_THAT(Map().m_MapRectTraps, IsEmpty());
}

TEST_F(GridMapTest, WhatAPanelLeftBehindStaysUntilItIsDeleted) {
    BattleMapInfo& cell = Map().At(3, 3);
    cell.SetSurvive(BTL_SURVIVE_TYPE::SOUL, 5, 2);
    Map().ApplySurviveIcon();
    // DELETE is only a mark: the next ApplySurviveIcon turns it into NONE and clears the value.
    cell.m_SurviveType = BTL_SURVIVE_TYPE::DELETE;
    Map().ApplySurviveIcon();
    EXPECT_EQ(cell.m_SurviveType, BTL_SURVIVE_TYPE::NONE);
    EXPECT_EQ(cell.m_SurviveValue, 0);
}

}  // namespace
}  // namespace zel
