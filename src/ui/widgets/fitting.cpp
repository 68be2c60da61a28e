/*
 * Resizes lists together with what surrounds them. FitsRows compares the rows' height with the
 * room the list began with and takes the difference from the window, the list and its background.
 * SetListHeight instead sets one list to a given height, with its track and clipping, and holds
 * the upper end in place.
 */
#include "ui/widgets/fitting.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(FitsRows, rows)

void FitsRows::OnLateFrame() {
    // Works only when the number of rows has changed; m_Count begins at -1, so an empty list is
    // fitted as well.
    if (!rows->View() || std::exchange(m_Count, rows->Count()) == rows->Count()) return;
    constexpr float kLeast = 150;  // room for a word about why it is empty
    // Measured once, before the first shrinking, as the full height that later fits are reckoned
    // from.
    if (m_Room == 0) m_Room = rows->View()->panel->ClipRect().height;
    // With room for 600, rows of 400 give up 200, and rows of 50 give up 450 because kLeast holds.
    // The inner min keeps the lower bound of clamp from passing the upper one.
    const float less = m_Room - std::clamp(rows->View()->measure().height, std::min(kLeast, m_Room), m_Room);
    // Only the change since the last fit counts: from 200 to 450 it is 250, and it is negative
    // when the list grows again.
    const float more = less - std::exchange(m_Less, less);
    if (more == 0) return;

    SceneObject& list = *Host().Parent();
    SceneObject& window = *list.Parent();
    const auto shrink = [&](SceneObject& part) { part.Get<Widget>()->height -= static_cast<int>(std::lround(more)); };
    const float middle = list.Position().y;
    // The window shrinks about its middle, so parts above the list come down by half and those
    // below go up by half.
    for (const Ref<SceneObject>& part : window.Children())
        if (&*part != &list)
            part->SetPosition(part->Position() - Vec3{0, part->Position().y > middle ? more / 2 : -more / 2, 0});
    shrink(window);
    shrink(list);
    if (const Ref<SceneObject> back = list.FindChild("Back")) shrink(*back);
    rows->Host().SetPosition(rows->Host().Position() - Vec3{0, more / 2, 0});  // they begin at the list's top
}

void SetListHeight(RowList& rows, int height) {
    SceneObject& list = *rows.Host().Parent();
    const int more = height - list.Get<Widget>()->height;
    if (more == 0) return;
    const auto lengthen = [more](const Ref<SceneObject>& part) { part->Get<Widget>()->height += more; };
    const Ref<SceneObject> track = list.FindBelow("Track");
    lengthen(&list);
    lengthen(track);
    if (const Ref<SceneObject> back = list.FindChild("Back")) lengthen(back);
    track->Get<TouchArea>()->size.y += static_cast<float>(more);
    // The window's upper end stays where it is, and so do the rows.
    const Vec3 half{0, static_cast<float>(more) / 2, 0};
    const Ref<Panel> window = rows.Get<Panel>();
    // Growing from 400 to 460 lowers the list's middle by 30; the rows, which hang from it, go up
    // 30 to stay put.
    list.SetPosition(list.Position() - half);
    rows.Host().SetPosition(rows.Host().Position() + half);
    window->clipOffset.y -= half.y;
    window->clipSize.y += static_cast<float>(more);
    if (rows.View()) rows.Refresh();
}

}  // namespace zel
