// What a skipped battle brought. Answers whether the player wants the same once more.
#pragma once

#include "data/actions/quests.h"
#include "data/defs/item_count.h"
#include "data/player/agents.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class ProgressBar;
class UICommonButton;

struct SkipResult {
    SetOut out;
    int gold = 0, exp = 0, score = 0;
    float score_bonus = 1;
    List<ItemIdCount> items;
    List<int> new_items;      // met for the first time
    AgentUnlockParam before;  // the leader
};

class SkipResultWindow : public Window<> {
    COMPONENT(SkipResultWindow, Window<>)
    Ref<Label> Label_Stage, Label_Gold, Label_Exp, Label_Level, Label_Next, Label_Learnt, Label_Tickets, Label_Ap,
        Label_Score, Label_Keys, Label_Says;
    Ref<Sprite> Sprite_Key;
    Ref<AgentFigure> Leader;
    Ref<ProgressBar> Bar;
    Ref<RowList> List_Items;
    Ref<UICommonButton> Button_Again;

    void OnOpen(const SkipResult& result);
    void OnClickAgain() { Answer(); }
    void ShowPoints();
    Routine TellNews();

  protected:
    void OnFrame() override;

  private:
    void count(float share);
    SkipResult m_Result;
    float m_Share = 1;  // of the count: done
    int m_Level = 0;
};

}  // namespace zel
