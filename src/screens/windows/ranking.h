// Who has the most points: in this week, in the running event, and among the teams. Answers true when the player wants
// the pass that doubles the event's rewards.
#pragma once

#include "data/defs/reward.h"
#include "engine/record/date.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

NUMBER_ID(AGENT_ID);

// A player or a team.
struct Ranked {
    int rank = 0, score = 0, goods = 0, user_id = 0;  // rank 0: not among them; -1: takes no part
    AGENT_ID agent{};
    std::string name, team_id, members;  // the latter two of teams
    int team_rank = 0;
    int pass_score = 0;  // up to which a pass has paid the marks
    bool own = false;
};

class RankingRow : public Component {
    COMPONENT(RankingRow, Component)
    Ref<Sprite> Board, Medal, Face, Emblem;
    Ref<Label> Label_Rank, Label_Name, Label_Score, Label_Goods, Label_Next;
    Ref<SceneObject> Root_Next;
    Ref<ItemIcon> Item_Next, Item_Pass;

    void Show(const Ranked& row);
    // In the player's own row. The second one is for those with a pass.
    void ShowNext(const List<QuestIncentiveData>& rewards, int missing, bool has_pass);
};

// What scores earn: one line for each mark.
struct ScoreRewards {
    struct Line {
        std::string words;
        List<QuestIncentiveData> things;
        int got = 0;  // how many of them
    };
    std::string title, status;
    List<Line> lines;
    bool offers_pass = false;
};

ScoreRewards TeamMarks();  // of the player's points for the team

// Answers true when the player wants the pass that brings more.
class ScoreRewardWindow : public Window<> {
    COMPONENT(ScoreRewardWindow, Window<>)
    Ref<Label> Label_Title, Label_Status;
    Ref<RowList> List_Lines;
    Ref<SceneObject> Button_Pass;

    void OnOpen(const ScoreRewards& rewards);
    void OnClickPass() { Answer(); }
};

class RankingWindow : public Window<> {
    COMPONENT(RankingWindow, Window<>)
    enum Kind { Teams, Week, Event };
    Ref<Label> Label_Left, Label_End;
    Ref<TabRow> Tab_Kind, Tab_Page;
    Ref<RowList> List_Ranks;
    Ref<SceneObject> Button_Marks;  // teams are paid for their points, too

    void OnOpen();
    void OnChangeKind(int place);
    void OnChangePage(int page);
    Routine OnClickRank(int row);
    Routine OnClickRewards();
    Routine OnClickMarks();

    static std::string LeftText(double seconds);  // "あと2日と0時間5分9秒"

  protected:
    void OnFrame() override;

  private:
    struct Page {
        bool known = false;
        List<Ranked> rows;
    };
    Routine fetch(Kind kind, int page);
    void show();
    template <class Ranks>
    void take(const Ranks& answer, Kind kind, int page);

    List<Kind> m_Kinds;  // that are offered, in the order of their tabs
    Kind m_Kind = Week;
    int m_Page = 0;
    Page m_Pages[3][2];
    Ranked m_Own[3];
};

}  // namespace zel
