// What a skipped battle brought. Answers whether the player wants the same once more.
#pragma once

#include "battle/records/found_items.h"
#include "data/actions/quests.h"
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
    List<FoundItem> items;
    List<int> new_items;      // met for the first time
    AgentUnlockParam before;  // the leader, or who is lent
};

class SkipResultWindow : public Window<> {
    COMPONENT(SkipResultWindow, Window<>)
    Ref<Label> Label_Stage, Label_Gold, Label_Exp, Label_Level, Label_Next, Label_Learnt, Label_Score, Label_Says;
    List<Ref<Label>> Held, Used;  // tickets, keys and points: what there is, and what one more battle takes
    Ref<Sprite> Sprite_Key;
    Ref<AgentFigure> Leader;
    Ref<ProgressBar> Bar;
    Ref<RowList> List_Items;
    Ref<UICommonButton> Button_Again;
    Ref<SceneObject> Tap;  // anywhere, while things arrive

    void OnOpen(const SkipResult& result);
    void OnClickAgain();
    void OnClickRest();                            // of them, at once
    Routine Spend();                               // what the next battle takes
    bool IsDone() const { return m_News.Done(); }  // all has arrived and is told

  protected:
    void OnFrame() override;

  private:
    Routine arrive();
    void count(float share);
    void showHeld();
    const AgentUnlockParam& leader() const { return *m_Leader; }
    SkipResult m_Result;
    Ptr<AgentUnlockParam> m_Leader;
    Routine m_News;
    std::array<int, 3> m_Left{};  // of tickets, keys and points, once another battle is paid
    int m_Points = -1;            // shown as held; they grow meanwhile
    bool m_IsSpent = false;
    int m_Arrived = 0;  // of the items
    float m_Share = 1;  // of the count: done
    int m_Level = 0;
};

}  // namespace zel
