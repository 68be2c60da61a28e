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
    EXPECT_THAT(Map().GetTrapMapStatusList(), ElementsAre(BTL_MAP_STATUS::SANCTUARY, BTL_MAP_STATUS::SPEAR));
    EXPECT_THAT(Map().GetTrapMapAbnormalList(), ElementsAre(&Map().At(4, 5), &Map().At(5, 5)));
    // An enemy feels a trap once.
    At(5, 5).m_Enemy->SetTrapApply(true);
    EXPECT_THAT(Map().GetTrapApplyEnemy(BTL_MAP_STATUS::SPEAR), ElementsAre(Ref<BattleIcon>(&At(4, 5))));
}

TEST_F(GridMapTest, TheFirstLineOfEachDirectionCounts) {
    Map().m_MapRows[2].m_Status = Map().m_MapRows[3].m_Status = BTL_MAP_LINE_STATUS::OVERRUN;
    Map().m_MapRows[5].m_Status = BTL_MAP_LINE_STATUS::VERSE;
    Map().m_MapCols[1].m_Status = BTL_MAP_LINE_STATUS::VERSE;
    EXPECT_THAT(Map().GetTrapMapLineList(), ElementsAre(&Map().m_MapRows[2], &Map().m_MapCols[1]));
    EXPECT_THAT(Map().GetTrapMapLineStatusList(),
                ElementsAre(BTL_MAP_LINE_STATUS::OVERRUN, BTL_MAP_LINE_STATUS::VERSE));
}

TEST_F(GridMapTest, RectanglesDontOverlapAndGoAsTheyCame) {
    Map().SetRectChange(1, 2, 1, 2, BTL_MAP_RECT_STATUS::PLUTO, 3);
    EXPECT_FALSE(Map().ValidRectChange(0, 0, 1, 2));
    EXPECT_TRUE(Map().ValidRectChange(0, 0, 1, 1));
    EXPECT_EQ(Map().GetTrapMapRectList(BTL_MAP_RECT_STATUS::PLUTO, false).Count(), 6);
    EXPECT_THAT(Map().GetTrapMapRectList(BTL_MAP_RECT_STATUS::PLUTO, true), ElementsAre(&Map().At(1, 2)));
    Map().ResetRectChange(1, 2);
    EXPECT_THAT(Map().GetTrapMapRectList(), IsEmpty());
    EXPECT_THAT(Map().m_MapRectTraps, IsEmpty());
}

TEST_F(GridMapTest, WhatAPanelLeftBehindStaysUntilItIsDeleted) {
    BattleMapInfo& cell = Map().At(3, 3);
    cell.SetSurvive(BTL_SURVIVE_TYPE::SOUL, 5, 2);
    Map().ApplySurviveIcon();
    EXPECT_EQ(Map().GetSurviveMapCount(BTL_SURVIVE_TYPE::SOUL), 1);
    cell.m_SurviveType = BTL_SURVIVE_TYPE::DELETE;
    Map().ApplySurviveIcon();
    EXPECT_EQ(cell.m_SurviveType, BTL_SURVIVE_TYPE::NONE);
    EXPECT_EQ(cell.m_SurviveValue, 0);
}

}  // namespace
}  // namespace zel
