/*
 * Lists help entries in a window that shrinks to fit them. OnOpen has FitRows cut the window down,
 * corrects what should not have moved with it, and then gives the list a callback that fills one
 * row at a time.
 */
#include "battle/ui/help.h"

#include "engine/record/fields.h"
#include "engine/widget/touch.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(BattleHelpWindow, Label_Title, List_Entries)
FIELDS(BattleTypesWindow)
PREVIEW(BattleHelpWindow, "ステータス",
        std::vector<HelpEntry>{{"毒", "ターンの終わりに、HPが減る。", Atlas::Find("States"), "state_POISON"}})
PREVIEW(BattleTypesWindow)

constexpr int kMostRows = 4;
Vec3 FitRows(SceneObject& window, int rows, int height) {
    // Two rows of height 120 make this 240: the window loses 240, its children go down by 120, and
    // {0, -120, 0} is returned. No rows count as one. The cut is taken from the present height, so
    // a second call would shrink the window again.
    const int less = (kMostRows - std::clamp(rows, 1, kMostRows)) * height;
    const Vec3 down{0, static_cast<float>(-less) / 2, 0};
    window.Get<Sprite>()->height -= less;
    for (const Ref<SceneObject>& part : window.Children()) part->SetPosition(part->Position() + down);
    return down;
}

void BattleHelpWindow::OnOpen(const std::string& title, const std::vector<HelpEntry>& entries) {
    Label_Title->text = title;
    const int count = static_cast<int>(entries.size());
    const Vec3 down = FitRows(Host(), count, 120);
    // Takes back the shift that FitRows has just caused.
    List_Entries->empty->SetPosition(List_Entries->empty->Position() - down);
    // Where nothing scrolls, a tap anywhere closes it.
    List_Entries->Host().Parent()->Get<TouchArea>()->SetEnabled(count > kMostRows);
    // The callback keeps its own copy of the entries, so it doesn't depend on the caller's vector
    // after OnOpen returns.
    List_Entries->Show(count, [entries](SceneObject& row, int i) {
        const HelpEntry& entry = entries[static_cast<std::size_t>(i)];
        Sprite& icon = *row.FindBelow("Icon")->Get<Sprite>();
        icon.Host().SetActive(!entry.sprite.empty());
        icon.Set(entry.atlas, entry.sprite);
        Label& name = *row.FindBelow("Name")->Get<Label>();
        name.text = entry.name;
        name.color = entry.colour;
        row.FindBelow("Text")->Get<Label>()->text = entry.text;
    });
}

}  // namespace zel
