/*
 * Shows a long list with only as many row copies as fit in the window. Show and Refresh set the
 * number of rows and then call Place, which also runs every late frame; it works out from the
 * scroll position which rows are in sight, makes copies as needed and has FillRow move and fill
 * those that change their row. Prepare must run before anything that uses the view, so each public
 * call that changes the list begins with it.
 */
#include "engine/widget/row_list.h"

#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"

namespace zel {

FIELDS(ListRow, index)
FIELDS(RowList, (row, Optional), columns, gap, margin, (empty, Optional))

void RowList::OnCreate() {
    // The nearest "Row" wins, from the list's own children upwards. It serves only as the pattern
    // for copies and is therefore switched off.
    for (Ref<SceneObject> at = &Host(); at && !row; at = at->Parent()) row = at->FindChild("Row");
    if (row) row->SetActive(false);
}

void RowList::Prepare() {
    if (m_View) return;
    if (!row) throw Error("a list without a row");
    m_View = Get<ScrollView>();
    if (!m_View->panel) m_View->panel = Get<Panel>();
    const Rect window = m_View->panel->ClipRect();
    m_Start = {window.x + margin.x, window.y + window.height - margin.y};
    // The view cannot measure the widgets, as only the rows in sight exist; it gets the computed
    // size of all rows instead.
    m_View->measure = [this] { return Content(); };
    if (const Ref<Widget> widget = row->Get<Widget>()) m_RowBounds = widget->Bounds();
    m_Cell = {m_RowBounds.width + gap.x, m_RowBounds.height + gap.y};
}

Rect RowList::Content() const {
    // Rounded up: 7 rows in 3 columns take 3 lines. The last line has no gap after it, and with no
    // rows the size would be negative, hence the limits at 0 below.
    const int lines = (m_Count + columns - 1) / columns;
    const auto across = static_cast<float>(columns), along = static_cast<float>(lines);
    const Vec2 size = Sideways() ? Vec2{along * m_Cell.x - gap.x, across * m_Cell.y - gap.y}
                                 : Vec2{across * m_Cell.x - gap.x, along * m_Cell.y - gap.y};
    const float width = std::max(size.x, 0.f) + 2 * margin.x, height = std::max(size.y, 0.f) + 2 * margin.y;
    return {m_Start.x - margin.x, m_Start.y + margin.y - height, width, height};
}

void RowList::Show(int count, Fill fill) {
    Prepare();
    m_Fill = std::move(fill);
    m_Count = count;
    m_View->ResetPosition();
    Refresh(count);
}

void RowList::Refresh(int count) {
    Prepare();
    m_Count = count;
    if (!Sideways()) {  // beside a bar rows begin at the left; without one they stand in the middle
        const Rect window = m_View->panel->ClipRect(), content = Content();
        const float left = -Host().Position().x - content.width / 2;
        m_Start.x = margin.x + (content.height > window.height ? window.x : std::max(window.x, left));
    }
    if (empty) empty->SetActive(count == 0);
    // No row has the number -1, so Place fills every copy in sight anew, even where its row stays
    // the same.
    for (const Ref<SceneObject>& each : m_Rows) each->Get<ListRow>()->index = -1;
    m_View->InvalidateBounds();
    if (!m_View->IsDragging()) m_View->RestrictWithinBounds(true);
    m_View->UpdateScrollbars();
    Place();
}

void RowList::ScrollTo(int index, bool withSpring) {
    Prepare();
    const Rect window = m_View->panel->ClipRect();
    // The middle of the row's line is brought to the middle of the window. With a start at 192,
    // cells of 58 and the window's middle at 0, row 4 lies at 192 - 4.5 * 58 = -69, so the content
    // moves up by 69.
    const auto line = static_cast<float>(index / columns);
    Vec2 way;
    if (Sideways())
        way.x = window.x + window.width / 2 - (m_Start.x + (line + 0.5f) * m_Cell.x);
    else
        way.y = window.y + window.height / 2 - (m_Start.y - (line + 0.5f) * m_Cell.y);
    if (withSpring) {
        m_View->SpringTo(m_View->panel->Host().Position() + Vec3{way.x, way.y, 0},
                         Bound(this, [this] { m_View->RestrictWithinBounds(false); }));
        return;
    }
    m_View->MoveRelative(way);
    m_View->RestrictWithinBounds(true);
    Place();
}

Ref<SceneObject> RowList::RowAt(int index) const {
    // A copy that is switched off keeps its last number, so the number alone does not prove that
    // the row is shown.
    for (const Ref<SceneObject>& each : m_Rows)
        if (each->ActiveSelf() && each->Get<ListRow>()->index == index) return each;
    return {};
}

void RowList::OnLateFrame() { Place(); }

// Gives each row that is in sight one of the copies, and fills those that are new there.
void RowList::Place() {
    // Before the first Show there may be no view yet, and everything below goes through it.
    if (!m_Fill) return;
    const Rect window = m_View->panel->ClipRect();
    const float size = Sideways() ? m_Cell.x : m_Cell.y, room = Sideways() ? window.width : window.height;
    const float hidden = Sideways() ? window.x - m_Start.x : m_Start.y - (window.y + window.height);
    const int first = std::max(static_cast<int>(std::floor(hidden / size)), 0) * columns;
    // One line more than fits, because the first and the last may both be cut off. A window of 400
    // with cells of 58 needs 7 + 1 = 8 lines.
    const int seen = (static_cast<int>(std::ceil(room / size)) + 1) * columns;
    const int last = std::min(first + seen, m_Count);
    while (static_cast<int>(m_Rows.size()) < std::min(seen, m_Count)) {
        const Ref<SceneObject> made = Instantiate(row, &Host());
        made->Add<ListRow>();
        m_Rows.push_back(made);
    }
    const int copies = static_cast<int>(m_Rows.size());
    for (int i = 0; i < copies; ++i) {
        // The one in sight that this copy stands for, if there is one.
        const int index = first + ((i - first) % copies + copies) % copies;
        SceneObject& object = *m_Rows[static_cast<std::size_t>(i)];
        const bool used = index < last;
        if (used && object.Get<ListRow>()->index != index) FillRow(object, index);
        if (object.ActiveSelf() != used) object.SetActive(used);
    }
}

void RowList::FillRow(SceneObject& object, int index) {
    object.Get<ListRow>()->index = index;
    const int line = index / columns, column = index % columns;
    const Vec2 cell = Sideways() ? Vec2{static_cast<float>(line), static_cast<float>(column)}
                                 : Vec2{static_cast<float>(column), static_cast<float>(line)};
    // The row's own bounds are taken off, so that its upper left corner, not its origin, meets the
    // corner of the cell.
    object.SetPosition({m_Start.x + cell.x * m_Cell.x - m_RowBounds.x,
                        m_Start.y - cell.y * m_Cell.y - m_RowBounds.y - m_RowBounds.height, 0});
    object.SetActive(true);  // its components are awake when they are told what to show
    m_Fill(object, index);
}

}  // namespace zel
