// A list that shows thousands of rows with a handful: each is filled when it comes into sight.
//
//   Ref<RowList> List_Agents;  // {"list": "Prefab/UI/Home/AgentRow", "name": "List_Agents"}
//   List_Agents->Show(agents.Count(), Bound(this, [this](SceneObject& row, int i) {
//       row.Get<AgentRow>()->Show(*agents[i]);
//   }));
//   void OnClickAgent(int row);                              // what a row's button calls gets the row's number
//
// With several columns it is a grid. Rows start at the top, or at the left of a sideways view.
#pragma once

#include "engine/widget/scroll.h"

namespace zel {

// On each row of a list: which one it shows.
class ListRow : public Component {
    COMPONENT(ListRow, Component)
    int index = -1;
};

// On the object of a scroll view and its panel.
class RowList : public Component {
    COMPONENT(RowList, Component)
    Ref<SceneObject> row;  // copied; unset: the object "Row" at or beside the list
    int columns = 1;
    Vec2 gap{8, 8}, margin{8, 8};
    Ref<SceneObject> empty;  // shown when there are no rows

    using Fill = std::function<void(SceneObject& row, int index)>;
    // From now on these; the list begins at its top.
    void Show(int count, Fill fill);
    // The same rows, other contents or another number: it stays where it is.
    void Refresh() { Refresh(m_Count); }
    void Refresh(int count);
    void ScrollTo(int index, bool withSpring = false);  // into the middle, as far as that goes

    int Count() const { return m_Count; }
    Ref<SceneObject> RowAt(int index) const;  // null when it is out of sight
    Ref<ScrollView> View() const { return m_View; }

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

  private:
    void Prepare();
    Rect Content() const;
    void Place();
    void FillRow(SceneObject& object, int index);
    bool Sideways() const { return m_View->direction == ScrollView::Direction::Horizontal; }

    Ref<ScrollView> m_View;
    std::vector<Ref<SceneObject>> m_Rows;  // row i stands at i modulo their number
    Vec2 m_Cell, m_Start;                  // how far it is to the next; the upper left corner of the first
    Rect m_RowBounds;
    int m_Count = 0;
    Fill m_Fill;
};

}  // namespace zel
