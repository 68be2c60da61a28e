// What calls a player back who is away: full gauges, and the next thing that the tutorial opens.
#include "app/frame/app.h"
#include "app/services/notifications.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/lesson.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/net/preferences.h"
#include "net/records/notification.h"

namespace zel {

namespace {

NotificationParam& Switches() { return CurrentSettings().GetNotification(); }

// The old notice is cancelled before anything is checked. So a new time replaces the old one, and
// a gauge that is already full or a switch turned off leaves no notice behind.
void NoticeWhenFull(const char* key, const char* text, DateTime full) {
    PushNotificationCenter center = PushNotificationCenter::Instance();
    center.Cancel(key);
    const NotificationParam& wanted = Switches();
    if (full <= Sys::App()->GetExternalDateTime() || !wanted.noticeFlg || !wanted.noticeHeal) return;
    // Without night notices a gauge that fills at night gets none at all; it isn't put off until
    // morning.
    if (wanted.noticeNight || !IsNight(full)) center.Registrate(key, text, full);
}

// An hour from now, but not before noon, nor as late as 23 o'clock.
DateTime GoodHour(DateTime now) {
    // 9:30 gives 10:30, which is raised to 12:00, and 15:20 gives 16:20. 22:10 gives 23:10 and so
    // noon of the next day. 23:30 gives 0:30, whose date is already the next day, so its own noon
    // is taken.
    const DateTime time = now.AddSeconds(3600), noon = time.Date().AddSeconds(12 * 3600);
    return time.Split().hour == 23 ? noon.AddDays(1) : std::max(time, noon);
}

}  // namespace

void UserGameData::SetHealApNotification() const {
    // Each gauge has its own key, so renewing one notice leaves the other alone.
    NoticeWhenFull("FullAp", "APが全回復しました！\nアンが待っているわよ！", m_Status.m_APHealEndTime);
}
void UserGameData::SetHealBpNotification() const {
    NoticeWhenFull("FullBp", "BPが全回復しました！", m_Status.m_BPHealEndTime);
}

static constexpr const char* kTutorial = "Tutorial_Story";

// All invitations share this key, so one cancel takes back whichever is waiting.
void SysDataStore::RemoveTutorialPushNotification() { PushNotificationCenter::Instance().Cancel(kTutorial); }

void SysDataStore::sendTutorialPushNotification() {
    using Level = TUTORIAL_PUSH_NOTIFICATION;
    // Ordered from the furthest stage down, because the first row that fits is taken. With 7
    // stages cleared, the rows for 10 and 8 fail and the one for 6 invites to 1-8.
    static constexpr struct {
        int cleared;  // from this stage on
        Level level;
        const char* text;
    } kInvitations[] = {{10, Level::END, "お得な期間限定イベントが開催中よ！"},
                        {8, Level::NEXT_1_10, "1-10でイベントが開放されるわ"},
                        {6, Level::NEXT_1_8, "1‐8で武具強化が開放されるわ"},
                        {0, Level::NEXT_1_5, "1‐5で新しいエージェントが開放されるわ"}};
    // In other states of the tutorial nothing changes, and an invitation that is already waiting
    // stays.
    switch (m_UserGameData->m_TutorialData._status) {
        case TUTORIAL_STATUS::AGENT_TYPE:
        case TUTORIAL_STATUS::AGENT_EVO:
        case TUTORIAL_STATUS::AGENT_SPECIAL:
        case TUTORIAL_STATUS::ARMS_STG_EVO:
        case TUTORIAL_STATUS::ARMS_SELL:
        case TUTORIAL_STATUS::FIRST_TOWER:
        case TUTORIAL_STATUS::END:
            break;
        default:
            return;
    }
    const int cleared = m_UserGameData->m_QuestUnlockData.GetUnlockParam(1)._stage_progress;
    const auto* const invitation = std::find_if(std::begin(kInvitations), std::end(kInvitations),
                                                [&](const auto& row) { return cleared >= row.cleared; });
    // Each level is used once, and only a higher one replaces it. This needs the levels of the
    // enum to rise with the stages.
    if (invitation == std::end(kInvitations) || m_TutorialPushNotification >= invitation->level) return;

    // Remembered even when notices are switched off, so switching them on later brings only the
    // levels still to come.
    m_TutorialPushNotification = invitation->level;
    PushNotificationCenter center = PushNotificationCenter::Instance();
    center.Cancel(kTutorial);
    if (Switches().noticeFlg)
        center.Registrate(kTutorial, invitation->text, GoodHour(Sys::App()->GetExternalDateTime()));
    GamePreferences().SetInt("tutorial_push_notification", static_cast<int>(invitation->level));
    // Written out at once, so that the level isn't lost if the program ends soon after.
    GamePreferences().Flush();
}

}  // namespace zel
