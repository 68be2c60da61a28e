// What the signs of a battle mean: states, panels, the place, the missions; and who beats whom.
//
//   co_await Open<BattleHelpWindow>("ステータス", entries);
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

struct HelpEntry {
    std::string name, text;
    Ptr<Atlas> atlas;
    std::string sprite;
    Color colour{1, 0.88f, 0.63f, 1};  // of the name
};

// Makes a window no taller than the rows that it shows, up to four: all hangs from the top. Gives how far it moved.
Vec3 FitRows(SceneObject& window, int rows, int height);

class BattleHelpWindow : public Window<> {
    COMPONENT(BattleHelpWindow, Window<>)
    Ref<Label> Label_Title;
    Ref<RowList> List_Entries;

    void OnOpen(const std::string& title, const std::vector<HelpEntry>& entries);
};

class BattleTypesWindow : public Window<> {
    COMPONENT(BattleTypesWindow, Window<>)
};

}  // namespace zel
