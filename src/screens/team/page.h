// The team's page, and what somebody sees who is in none. Both lead back here:
//
//   const auto page = Open<TeamWindow>();
//   while (const std::optional<TeamWish> wish = co_await page) …
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class ItemIcon;
class ProgressBar;
class TeamChat;
class UISpriteAnimationRandomDelay;

enum class TeamWish { Ranking, Pass, Again };  // Again: there may be no team any more

class TeamWindow : public Window<TeamWish> {
    COMPONENT(TeamWindow, Window<TeamWish>)
    Ref<Picture> Place;
    Ref<AgentFigure> Figure;  // at the fire
    Ref<UISpriteAnimationRandomDelay> Cat;
    Ref<Sprite> Emblem;
    Ref<Label> Label_Name, Label_Level, Label_Exp, Label_Points, Label_Next, Label_Most, Label_Rank, Label_TeamPoint,
        Label_TeamPointTerm;
    Ref<ProgressBar> Bar_Exp;
    Ref<ItemIcon> Item_Next;
    Ref<SceneObject> Root_Rank, Root_TeamPoint, Button_Marks, Badge_Requests;
    Ref<TeamChat> Chat;

    void OnOpen();
    void Show();  // the team as the data store has it
    Routine OnClickCard();
    Routine OnClickLevels();
    Routine OnClickMarks();
    Routine OnClickExchange();
    void OnClickRanking() { Answer(TeamWish::Ranking); }

  private:
    void showPlace(int grade);
    Routine look();
    int m_Grade = 0;
};

// Answers true once there is a team.
class TeamFirstWindow : public Window<> {
    COMPONENT(TeamFirstWindow, Window<>)
    Routine OnClickFound();
    Routine OnClickSearch();
    Routine OnClickHelp();

  private:
    Reply<bool> isFree();
};

}  // namespace zel
