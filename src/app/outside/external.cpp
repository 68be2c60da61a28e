/*
 * Sets up the links to the outside services and looks after push messages and local notices.
 * Initialize prepares the tracker and the id, and Startup then names the user and opens the gate
 * that analytics and crash reports check. PushStart leads through PushMessagingStart and
 * RegisteredToken to SendToken, with the preferences remembering between runs what the server has
 * accepted. ExecFirstPushNotification plans the notices for a new player's first days.
 */
#include "app/outside/external.h"

#include "app/frame/app.h"
#include "app/services/notifications.h"
#include "data/defs/params/common.h"
#include "data/player/user_setting.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"
#include "net/connection/www_client.h"
#include "net/messages/daily.h"
#include "net/messages/request.h"
#include "net/records/notification.h"

namespace zel {

FIELDS(AttributionTracker)
FIELDS(SysExternal)

void AttributionTracker::OnStart() {
    // Initialize sets this flag and the keys after adding the component, so they must be in place
    // before OnStart runs.
    if (!getConversionData) return;
    Device::AskConversion(devKey, appID, Bound(this, [this](bool known, const std::string& answer) {
                              isConversionSuccess = known;
                              isConversionFailure = !known;
                              (known ? conversionData : conversionError) = answer;
                              if (!known) return Sys::External()->OnGetConversionFailed(answer);
                              using Texts = Dictionary<std::string, std::string>;
                              // An answer that cannot be read as an object of texts becomes an
                              // empty dictionary; the success flag stays set and nothing is
                              // logged.
                              Sys::External()->OnGetConversionLoaded(FromJson<Texts>(answer).value_or(Texts()));
                          }));
}

void SysExternal::Initialize() {
    // The server knows its players by the device's id; others get a name that opens no account.
    m_UDID = Hex(Md5(Sys::Net()->GetDeviceUDID()));
    constexpr const char* kTracker = "AttributionTracker";
    const Ref<SceneObject> known = World::Find(kTracker);
    // A tracker already in the world under this name is reused, so no second one is made to ask
    // the same question. Otherwise a new one goes under this service's host.
    m_AttributionTracker =
        known ? known->Get<AttributionTracker>() : SceneObject::New(kTracker, &Host())->Add<AttributionTracker>();
    m_AttributionTracker->devKey = Settings::Get().ATTRIBUTION_DEV_KEY;
    m_AttributionTracker->appID = Settings::Get().ATTRIBUTION_APP_ID;
    m_AttributionTracker->getConversionData = true;
    Device::Report("adverts", "start");
}

void SysExternal::Startup() {
    // Comes before the check below, so attribution knows the user even when analytics cannot
    // start.
    Device::Report("attribution", "user", {{"id", m_UDID}});
    // Leaving here keeps m_IsAnalyticsStarted false, and the methods that check it then do nothing
    // for the rest of the run.
    if (const std::string trouble = Device::AnalyticsTrouble(); !trouble.empty())
        return LogError("nothing can be counted: {}", trouble);
    for (const char* service : {"analytics", "crash"}) Device::Report(service, "user", {{"id", m_UDID}});
    // Must be set before the next line, or AnalyticsLogEvent would drop "app_open".
    m_IsAnalyticsStarted = true;
    AnalyticsLogEvent("app_open");
}

void SysExternal::OnGetConversionLoaded(const Dictionary<std::string, std::string>& conversion) {
    for (const auto& [key, value] : conversion) LogInfo("GetConversion {}:{}", key, value);
}
void SysExternal::OnGetConversionFailed(const std::string& message) { LogInfo("GetConversion Error {}", message); }

void SysExternal::CrashReportSetCustomKey(const std::string& key, const std::string& value) {
    if (m_IsAnalyticsStarted) Device::Report("crash", "key", {{key, value}});
}
void SysExternal::CrashReportCustomLog(const std::string& line) {
    if (m_IsAnalyticsStarted) Device::Report("crash", "log", {{"line", line}});
}
void SysExternal::CrashReportException(const std::string& message) {
    if (m_IsAnalyticsStarted) Device::Report("crash", "exception", {{"message", message}});
}

// ------------------------------------------------------------------------------------------------------- push messages

namespace {

// In the preferences. The time is in seconds since 1970, by the server's clock.
constexpr const char *kToken = "push_token", *kSentToken = "push_token_sent", *kSentTime = "push_token_sent_time",
                     *kTopic = "push_topic:";
constexpr std::int64_t kWeek = 7 * 24 * 3600;

NotificationParam& Wanted() { return CurrentSettings().GetNotification(); }

}  // namespace

void SysExternal::PushStart() {
    // The exchange sets the flag and returns its old value, so a second call ends here and does
    // not add another repeating timer.
    if (std::exchange(m_IsPushStart, true)) return;
    Device::DropMissedNotices();
    Every(1, &SysExternal::showDueNotices);
    PushMessagingStart();
}

void SysExternal::PushMessagingStart() {
    Preferences& preferences = GamePreferences();
    // A time that was never stored does not parse, and an absent value counts as not sent.
    const auto sent = ParseNumber<std::int64_t>(preferences.GetText(kSentTime));
    // Nothing is asked within a week of the server's last acceptance: six days are 518400 seconds,
    // below 604800, and end here; eight days go on.
    if (preferences.Has(kToken) && sent && Sys::App()->GetExternalDateTime().Unix() - *sent < kWeek) return;
    const std::string token = Device::PushToken();
    // Without a token the preferences stay as they were, so the next run tries again.
    if (token.empty()) return;
    preferences.SetText(kToken, token);
    preferences.Flush();
    RegisteredToken();
}

void SysExternal::RegisteredToken() {
    const std::string token = GamePreferences().GetText(kToken);
    // Compared with the token the server last accepted, not the one last tried, so a failed
    // sending is repeated when this runs again.
    if (token != GamePreferences().GetText(kSentToken)) SendToken(token);
    // The topic does not wait for the server's answer to the token; it depends only on the
    // player's setting and on what was registered before.
    if (Wanted().noticeEvent && !IsRegisterTopic(EVENT_TOPIC)) RegisterTopic(EVENT_TOPIC, true);
}

void SysExternal::SendToken(const std::string& token) {
    const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(JsonReqNotificationToken(token));
    // The token is captured by copy because the answer arrives after this method has returned. The
    // handler is set before Request so that it is in place for any answer.
    client->OnDone = [token](WWWClient& self) {
        const auto answer = SysNet::ParseJSON<JsonResNotificationToken>(self);
        // Only an "OK" records token and time. After any other answer the old entries remain, so
        // the token still counts as unsent.
        if (!answer || answer->sendToken != "OK") return;
        GamePreferences().SetText(kSentToken, token);
        GamePreferences().SetText(kSentTime, std::to_string(Sys::App()->GetExternalDateTime().Unix()));
        GamePreferences().Flush();
    };
    client->Request();
}

bool SysExternal::IsRegisterTopic(const std::string& topic) const {
    return GamePreferences().GetInt(kTopic + topic) == 1;
}
void SysExternal::RegisterTopic(const std::string& topic, bool flag) {
    Device::Report("push", flag ? "subscribe" : "unsubscribe", {{"topic", topic}});
    // Stored as 1 or 0; IsRegisterTopic takes only 1 as registered.
    GamePreferences().SetInt(kTopic + topic, flag);
}

// ------------------------------------------------------------------------------------------------ the first days after

void SysExternal::ExecFirstPushNotification() {
    constexpr double kHour = 3600;
    constexpr int kMorning = 9;
    const DateTime now = Sys::App()->GetExternalDateTime();
    // The game's day begins later than midnight by the reset time in seconds. With 14400, four
    // hours, 02:00 on the 5th still belongs to the 4th.
    const DateTime gameDay = now.AddSeconds(-Params::Cmn()->LoginBonusAddResetTime).Date();
    const auto awake = [](DateTime time) {
        // Moves a night time to the nine o'clock hour of its own date and keeps the minutes: if
        // 02:30 counts as night, (9 - 2) hours are added and it becomes 09:30. With night notices
        // allowed, the time stays.
        return Wanted().noticeNight || !IsNight(time) ? time : time.AddSeconds((kMorning - time.Split().hour) * kHour);
    };
    // The 66-hour notice is not passed through awake: its text promises six hours until the 72nd,
    // which a shift would make untrue. The login notice falls at nine on the next game day, 24 + 9
    // hours after the start of this one.
    const struct {
        const char *key, *text;
        DateTime time;
    } notices[] = {
        {"Regist_After48", "イベントの果てなき塔はもう挑戦した？\n全国のプレイヤーと腕を競い合えるわ",
         awake(now.AddSeconds(48 * kHour))},
        {"Regist_After66", "このチャンスを逃すな!\n72時間限定ガチャ終了まで6時間!", now.AddSeconds(66 * kHour)},
        {"Regist_After72", "影が追ってきているの！助けて！\nステージを進める事で物語の謎が解けていくわよ",
         awake(now.AddSeconds(72 * kHour))},
        {"Regist_After_Login", "ログインボーナスが貰えるわよ", gameDay.AddSeconds((24 + kMorning) * kHour)},
    };
    PushNotificationCenter center = PushNotificationCenter::Instance();
    for (const auto& notice : notices) {
        // Cancelling comes first and in any case, so a repeated call replaces the earlier notices,
        // and a call with notices switched off removes them.
        center.Cancel(notice.key);
        if (Wanted().noticeFlg) center.Registrate(notice.key, notice.text, notice.time);
    }
}

}  // namespace zel
