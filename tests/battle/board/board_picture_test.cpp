#include "../shown_board.h"
#include "data/player/quest_data.h"

namespace zel {
namespace {

class BoardPictureTest : public ShownBoardTest {
  protected:
    BoardPictureTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAX", "AERHAX"}); }
    static BattleGridMap& Map() { return *Battle().m_GridMap; }
};

TEST_F(BoardPictureTest, PanelsAreSeenToFallToWhereTheyLie) {
    for (const int col : {0, 3}) {
        Board().SetUpdateFlushFinalList(Make<IconList>(IconList{&At(2, col), &At(4, col)}));
        Board().DecideSupplyKind();
        Board().CheckEmulateSupplyAndTrace();
        Board().FlushFinal();
        Board().SupplyFinal();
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
    Map().ApplyTrapIcon();
    Map().ApplySurviveIcon();
    const List<Ref<Widget>> marks = PictureOfBoard().GetTrapList();
    ASSERT_EQ(marks.Count(), 3);  // neighbouring lines of one status share theirs
    EXPECT_EQ(marks[1]->Height(), 2 * static_cast<int>(PictureOfBoard().m_IconHeight));
    Map().At(3, 3).m_SurviveType = BTL_SURVIVE_TYPE::DELETE;
    Map().ApplySurviveIcon();
    EXPECT_EQ(PictureOfBoard().GetTrapList().Count(), 2);
}

}  // namespace
}  // namespace zel
