// Who has the most points in an event: those around the player, the first of all, and what their places earn.
//
//   co_await Open<EventRankingWindow>(event_id);
#pragma once

#include "screens/windows/ranking.h"

namespace zel {

// The lists alone, for a map on which they stand beside the way.
class EventRanks : public Component {
    COMPONENT(EventRanks, Component)
    int top = 100;  // so many of the first
    Ref<TabRow> Tab_Page;
    Ref<RowList> List_Ranks;
    Ref<Label> Label_Left;

    void Show(int event_id);
    void OnChangePage(int page);
    Routine OnClickRank(int row);
    Routine OnClickRewards();

  protected:
    void OnFrame() override;

  private:
    enum Page { Around, Top };
    Routine fetch(int page);
    void show();

    int m_Event = 0, m_Page = Around;
    std::optional<List<Ranked>> m_Rows[2];  // once they are known
    ScoreRewards m_Rewards;
};

class EventRankingWindow : public Window<> {
    COMPONENT(EventRankingWindow, Window<>)
    Ref<EventRanks> Ranks;
    Ref<Label> Label_Title, Label_End;

    void OnOpen(int event_id);
};

}  // namespace zel
