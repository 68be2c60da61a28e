/*
 * Checks that the pictures on a shown board follow the model: panels drop to their cells, ground
 * marks match the state of lines and cells, and their light follows the panels on them. The tests
 * change the model through the board and the grid map, then compare it with what PictureOfBoard()
 * holds. A change to the map reaches the marks through the Apply calls. The last test needs no
 * battle steps and looks up the sprites named in the interface tables.
 */
#include "../shown_board.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/interface.h"
#include "data/player/data_store.h"
#include "engine/draw/atlas.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class BoardPictureTest : public ShownBoardTest {
  protected:
    BoardPictureTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAX", "AERHAX"}); }
    static BattleGridMap& Map() { return *Battle().m_GridMap; }
};

TEST_F(BoardPictureTest, PanelsAreSeenToFallToWhereTheyLie) {
    for (const int col : {0, 3}) {
        // Two panels leave the column, so two must be supplied from above. The supply is decided
        // and emulated before the flush and carried out after it.
        Board().SetUpdateFlushFinalList(Make<IconList>(IconList{&At(2, col), &At(4, col)}));
        Board().DecideSupplyKind();
        Board().CheckEmulateSupplyAndTrace();
        Board().FlushFinal();
        Board().SupplyFinal();
        // The model already counts this panel as lying in row 0, while its picture still hangs
        // more than 100 units above that place.
        EXPECT_GT(At(0, col).Host().Position().y, PictureOfBoard().PlaceOf(0, 0).y + 100);
        Board().Execute();
        EXPECT_FALSE(Board().IsAllStop());
        ASSERT_TRUE(Fall());
    }
    for (int frame = 0; frame < 30; ++frame) World::Frame(1.0f / 60);  // they tremble as they land
    for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
        EXPECT_NEAR(icon->Host().Position().y, PictureOfBoard().PlaceOf(icon->m_Row, icon->m_Col).y, 1);
        EXPECT_TRUE(icon->Host().Active());
    }
}

TEST_F(BoardPictureTest, MarksFollowTheGround) {
    Map().m_MapRows[2].m_Status = Map().m_MapRows[3].m_Status = BTL_MAP_LINE_STATUS::OVERRUN;
    Map().m_MapRows[5].m_Status = BTL_MAP_LINE_STATUS::VERSE;
    Map().At(4, 5).m_Status = BTL_MAP_STATUS::SPEAR;
    Map().At(3, 3).SetSurvive(BTL_SURVIVE_TYPE::SOUL, 5, 2);
    Board().SetAllIconNeutral(false);
    Map().ApplyTrapIcon();
    Map().ApplySurviveIcon();
    List<Ref<Widget>> marks = PictureOfBoard().GetTrapList();
    ASSERT_EQ(marks.Count(), 3);  // neighbouring lines of one status share theirs
    EXPECT_EQ(marks[1]->Height(), 2 * static_cast<int>(PictureOfBoard().m_IconHeight));
    // The mark over rows 2 and 3 in full light is the measure for the dimming below.
    const float day = marks[1]->color.r;
    Board().SetAllIconNeutral(true);
    EXPECT_LT(marks[1]->color.r, day);
    Map().ApplyTrapIcon();
    // The list is fetched again because applying the traps may have replaced the marks.
    marks = PictureOfBoard().GetTrapList();
    for (const Ref<Widget>& mark : marks) EXPECT_LT(mark->color.r, day) << "new ones wear the same light";
    At(2, 0).SetNeutralColor(false);
    EXPECT_EQ(marks[1]->color.r, day) << "one panel on it is lit";
    Map().At(3, 3).m_SurviveType = BTL_SURVIVE_TYPE::DELETE;
    Map().ApplySurviveIcon();
    EXPECT_EQ(PictureOfBoard().GetTrapList().Count(), 2);
}

TEST_F(BoardPictureTest, EveryMarkIsDrawn) {
    const auto& looks = *Params::UICmn();
    for (const auto* table : {&looks.MapStatusParamTbl, &looks.MapSurviveParamTbl})
        for (const UIMapStatusParam& look : *table) {
            if (look._icon_name.empty() || look._icon_name == "none") continue;
            const Ptr<Atlas> atlas = Atlas::Find(looks.KindIconAtlas[static_cast<std::size_t>(look._icon_atlas)]);
            // A missing atlas ends the test, since the next line dereferences it; a missing sprite
            // is only noted and the loop goes on.
            ASSERT_TRUE(atlas) << look._name;
            EXPECT_TRUE(atlas->GetSprite(look._icon_name)) << look._icon_name;
        }
}

}  // namespace
}  // namespace zel
