/*
 * Opens help pages the first time a screen is seen once the tutorial is over, then saves the
 * player's data.
 */
#include "screens/arms/teach.h"

#include "data/defs/enums/lesson.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"

namespace zel {

void TeachOnce(FIRST_INFO screen, const List<std::string>& pages) {
    UserTutorialData& lessons = Sys::DataStore()->m_UserGameData->m_TutorialData;
    // The order matters: during the tutorial the screen isn't yet marked as seen, so its pages can
    // still come later.
    if (!lessons.IsEnd() || !lessons.CheckAndSetFirstInfo(screen)) return;
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(pages, {});
    Sys::DataStore()->SaveUserGameData(false);
}

}  // namespace zel
