/*
 * Asks for a battle's log and shows the answer as rows in a window, each filled by ShowRaidEntry.
 */
#include "ui/common/raid_log.h"

#include "engine/record/fields.h"
#include "net/messages/big_boss.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/raid_news.h"

namespace zel {

FIELDS(RaidLogWindow, List_Rows)
PREVIEW(RaidLogWindow, SampleRaidLog())

void RaidLogWindow::OnOpen(const List<Ptr<EntityBigBossBattleLog>>& log) {
    List_Rows->Show(log.Count(), [log](SceneObject& row, int i) {  // the newest first
        // Of five entries row 0 gets log[5 - 1 - 0], the last, and row 4 gets log[0]. The captured
        // copy keeps the entries alive with the function.
        ShowRaidEntry(row, *log[log.size() - 1 - static_cast<std::size_t>(i)]);
    });
}

// The ids come by value, since a coroutine outlives its caller's temporaries.
Routine ShowRaidLog(Component& owner, std::string battle_id, std::string last_log_id) {
    const JsonReqGetBigBossBattleLog question(battle_id, last_log_id);
    const auto answer = co_await Hear<JsonResGetBigBossBattleLog>(owner, question);
    // Without an answer no window opens.
    if (answer) co_await Open<RaidLogWindow>(answer->getBattleLog);
}

List<Ptr<EntityBigBossBattleLog>> SampleRaidLog() {
    List<Ptr<EntityBigBossBattleLog>> log;
    for (int i = 0; i < 5; ++i) {
        log.push_back(Make<EntityBigBossBattleLog>());
        log.back()->nickname = "ソラ", log.back()->type = 1 + i % 2, log.back()->dmg = 1234,
        log.back()->agent = AGENT_ID{1};
    }
    return log;
}

}  // namespace zel
