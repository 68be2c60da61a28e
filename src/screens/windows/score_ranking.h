// How far players have got in the tower without an end: those around the player, the best of all, and the player's own
// runs. Whoever is tapped shows with which agent that was.
#pragma once

#include "screens/windows/ranking.h"

namespace zel {

class ScoreRankingWindow : public Window<> {
    COMPONENT(ScoreRankingWindow, Window<>)
    enum Page { Around, Top, Own, PageCount };
    Ref<TabRow> Tab_Page;
    Ref<RowList> List_Ranks;

    void OnOpen() { OnChangePage(Around); }
    void OnChangePage(int page);
    Routine OnClickRank(int row);

  private:
    struct Run : Ranked {
        std::string id;
    };
    Routine fetch(Page page);
    void take(Page page);
    void show();

    Page m_Page = Around;
    bool m_IsKnown[PageCount] = {};
    List<Run> m_Runs[PageCount];
};

}  // namespace zel
