/*
 * Runs lessons that are given once, and keeps the player's tutorial status in step with them. A
 * Lesson sets the status when it is made; End reports it, marks it as taught and saves. Teach
 * wraps this around the plain kind: guide words, help pages, and more words if there are any.
 */
#include "ui/common/lesson.h"

#include "data/defs/enums/lesson.h"
#include "data/defs/params/common.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"

namespace zel {

static UserTutorialData& Progress() { return Sys::DataStore()->m_UserGameData->m_TutorialData; }

void ReportLesson(bool is_end, bool is_all, int progress) {
    if (!Sys::DataStore()->m_IsOnline) return;
    const JsonReqTutorialProgress request(Progress()._status, Params::Cmn()->TutorialVersion, is_end, is_all, progress,
                                          false);
    Sys::Net()->AsyncCreateGameRequest(request)->Request();
}

bool Lesson::IsDue(Taught taught) { return Progress().IsEnd() && !(Progress().*taught); }
Lesson::Lesson(TUTORIAL_STATUS status, Taught taught, bool is_reported) : m_Taught(taught), m_IsReported(is_reported) {
    // ReportLesson reads the status from the store, so it has to be set first.
    Progress().SetStatus(status);
    if (m_IsReported) ReportLesson(false);
}
// Without End the taught flag stays false, so the lesson is due again; only the status goes back
// to END. The store may be gone already when this runs.
Lesson::~Lesson() {
    if (!m_IsOver && Sys::DataStore()) Progress().SetStatus(TUTORIAL_STATUS::END);
}
void Lesson::End() {
    m_IsOver = true;
    // Sent while the status still names this lesson, before it turns to END. The save comes last,
    // to take in both flag and status.
    if (m_IsReported) ReportLesson(true);
    Progress().*m_Taught = true;
    Progress().SetStatus(TUTORIAL_STATUS::END);
    Sys::DataStore()->SaveUserGameData(false);
}

namespace Lessons {
using enum TUTORIAL_STATUS;
const PlainLesson kArmsGrowth{
    ARMS_STG_EVO, &UserTutorialData::_clear_arms_stg, 1600, 1604, {"strengthen_weapon", "evolution_weapon"}};
const PlainLesson kArmsSale{ARMS_SELL, &UserTutorialData::_clear_arms_sell, 1900, 1905, {"demolition_weapon"}, 1906,
                            1910};
const PlainLesson kRanking{WEEKLY_RANKING, &UserTutorialData::_clear_weekly_ranking, 2200, 2204, {}};
}  // namespace Lessons

Routine Teach(Component& screen, const PlainLesson& plain) {
    if (!Lesson::IsDue(plain.taught)) co_return;
    Lesson lesson(plain.status, plain.taught);
    Guide& guide = Guide::Of(screen);
    co_await guide.Say(plain.first, plain.last);
    if (!plain.pages.empty()) co_await ShowHelp(screen, plain.pages);
    // A then_first of 0 means there are no second words.
    if (plain.then_first) co_await guide.Say(plain.then_first, plain.then_last);
    lesson.End();
}

}  // namespace zel
