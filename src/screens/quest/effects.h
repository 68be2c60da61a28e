// What helps a whole party: its camps and cats, and what the agents of a type or a camp have learnt together.
//
//   co_await Open<EffectsWindow>(party);
#pragma once

#include "data/actions/quests_party.h"
#include "data/actions/training.h"
#include "data/player/arms_skill.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class TabRow;

class EffectsWindow : public Window<> {
    COMPONENT(EffectsWindow, Window<>)
    Ref<TabRow> Tab_Kind;
    Ref<Label> Label_Info, Label_All;
    Ref<RowList> List_Sides, List_Effects;  // types or camps, and what the chosen one has
    Ref<SceneObject> Button_All;

    void OnOpen(const QuestParty& party);
    void OnOpen(Training training);  // that alone, also what nobody has learnt yet
    void OnChangeKind(int kind);
    void OnClickSide(int side);
    void OnClickAll();  // those which work now, added up

  private:
    struct Side {
        std::string name, atlas, icon, info;
        std::string all;  // above what is summed up; empty: the info stays
        int level = 0;
        List<ArmsSkillParam> skills;  // all that there are
        List<int> levels;             // at which each comes; none: it works now
    };
    void AddParty();
    void AddShared(int kind);
    void Show();
    QuestParty m_Party;
    List<int> m_Kinds;  // by tab
    List<Side> m_Sides;
    int m_Side = 0;
    bool m_IsSummed = false;
};

// The same effects as one line each: "・攻撃力が5%上がる x 2".
List<std::string> SumUp(const List<ArmsSkillParam>& skills);

}  // namespace zel
