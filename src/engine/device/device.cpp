/*
 * Does on a desktop what games ask of a device. Opening pages, showing notices, reports and the
 * questions to outside services go through the table of functions in Out(), so replacing an entry
 * there changes what the functions below do. What must outlast a run lies in DevicePreferences:
 * the list of notices, the push token and the best value of each achievement and score. A
 * scheduled notice stays in that list until it is cancelled or falls due; timers of the desktop
 * only stand in for the game between LeaveNotices and TakeBackNotices.
 */
#include "engine/device/device.h"

#include <fcntl.h>
#include <pwd.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/screen.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/record/json.h"

extern char** environ;

namespace zel::Device {

FIELDS(Notice, id, title, text, time)

namespace {

// Runs a program of the desktop without a shell, so that no text can become a command. What most desktops offer, but
// not all, isn't missed aloud.
bool Run(std::vector<std::string> words, bool in_silence) {
    // These pointers lead into the strings of words, which must stay unchanged until the program
    // is started. The list has to end with a null pointer.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    if (in_silence) posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t child = 0;
    // Looks the program up in PATH. Success means that it was started, not that it did its work.
    const bool runs = posix_spawnp(&child, arguments[0], &files, nullptr, arguments.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    if (!runs) return false;
    // Someone has to wait for the child, or it stays behind as a zombie. A thread of its own does
    // so, and the game goes on meanwhile.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

constexpr const char *kNotices = "notices", *kPushToken = "push_token",
                     *kAchievement = "achievement:", *kScore = "score:";

void Keep(const std::vector<Notice>& notices) {
    DevicePreferences().SetText(kNotices, ToJson(notices));
    DevicePreferences().Flush();
}

// Keeps the highest value: after 40, a 30 changes nothing and a 60 replaces it. Has is asked first
// so that a first value of 0 is kept too, although a missing number may read the same.
void Raise(const std::string& key, int value) {
    if (DevicePreferences().Has(key) && DevicePreferences().GetInt(key) >= value) return;
    DevicePreferences().SetInt(key, value);
    DevicePreferences().Flush();
}
// Gives the keys without their prefix: "score:weekly" comes back as "weekly" with its number.
std::vector<std::pair<std::string, int>> Kept(std::string_view prefix) {
    std::vector<std::pair<std::string, int>> values;
    for (const std::string& key : DevicePreferences().Keys())
        if (key.starts_with(prefix)) values.emplace_back(key.substr(prefix.size()), DevicePreferences().GetInt(key));
    return values;
}

}  // namespace

// Made at the first call and shared from then on. The entries stand in the order of the members of
// Outside and are matched by position alone, so a new member needs its entry at the same place
// here.
Outside& Out() {
    static Outside outside{
        [](const std::string& url) {
            return Run({"xdg-open", url}, false);
        },
        [](const std::string& service, const std::string& event, const Values& values) {
            std::string text;
            for (const auto& [key, value] : values) text += fmt::format(" {}={}", key, value);
            LogInfo("{}: {}{}", service, event, text);
        },
        [](const std::string& title, const std::string& text) {
            // After "--" nothing is read as an option, even a title that begins with a dash.
            Run({"notify-send", "--", title, text}, true);
        },
        [](std::vector<std::string> words) { return Run(std::move(words), true); },
        [] {
            std::string token = DevicePreferences().GetText(kPushToken);
            // Made once and then kept, which is what makes it the same in later runs.
            if (token.empty()) DevicePreferences().SetText(kPushToken, token = NewUuid());
            return token;
        },
        [] { return true; },
        [] { return std::string(); },
        [](const std::string&, const std::string&, const ConversionAnswer& answer) { answer(true, "{}"); },
        [](const auto& answer) { answer(AdvertisingId{}); },
        [] {
            // Root counts as nobody in particular, and so does a user without an entry in the
            // password database: both give an empty name.
            const passwd* user = getuid() == 0 ? nullptr : getpwuid(getuid());
            return std::string(user ? user->pw_name : "");
        }};
    return outside;
}

// Mail programs also know fields that attach files of this machine.
static std::string OnlyText(const std::string& mail) {
    // Keeps the recipient and the four fields named below: "mailto:x?subject=Hi&attach=f&body=Yo"
    // becomes "mailto:x?subject=Hi&body=Yo".
    const std::size_t mark = mail.find('?');
    std::string result = mail.substr(0, mark);
    if (mark == mail.npos) return result;
    char before = '?';
    for (const std::string_view field : Split(std::string_view(mail).substr(mark + 1), '&')) {
        // Lower case serves the comparison only; the field itself is passed on as written. A field
        // without "=" is all name.
        const std::string name = Lower(field.substr(0, field.find('=')));
        if (name != "subject" && name != "body" && name != "to" && name != "cc") continue;
        // The first field that is kept gets the "?", later ones "&". When none is kept, no "?" is
        // left dangling.
        result += std::exchange(before, '&');
        result += field;
    }
    return result;
}

bool OpenPage(const std::string& url) {
    if (url.starts_with("mailto:")) return Out().open(OnlyText(url));
    for (const char* scheme : {"https://", "http://"})
        if (url.starts_with(scheme)) return Out().open(url);
    LogWarning("not opened, since a desktop has nothing for it: {}", url);
    return false;
}

static std::string g_LaunchLink;
static std::function<void(const std::string&)> g_OnLink;
std::string LaunchLink() { return g_LaunchLink; }
void OnLink(std::function<void(const std::string& link)> call) { g_OnLink = std::move(call); }
// A link that comes before anyone listens becomes the launch link, in place of an earlier one.
// Once OnLink has set a receiver, links go there and LaunchLink keeps its old value.
void TakeLink(const std::string& link) {
    if (g_OnLink)
        g_OnLink(link);
    else
        g_LaunchLink = link;
}

void Copy(const std::string& text) { Screen::SetClipboard(text); }
void Share(const std::string& text, const std::string& url) { Copy(url.empty() ? text : text + "\n" + url); }

void Report(const std::string& service, const std::string& event, const Values& values) {
    Out().report(service, event, values);
}

std::string AnalyticsTrouble() { return Out().analyticsTrouble(); }
void AskConversion(const std::string& key, const std::string& app, const ConversionAnswer& answer) {
    Out().conversion(key, app, answer);
}
void AskAdvertisingId(const std::function<void(const AdvertisingId&)>& answer) { Out().advertisingId(answer); }

std::vector<Notice> Notices() {
    const std::string kept = DevicePreferences().GetText(kNotices);
    // A list that can't be read counts as empty, and the next Keep overwrites it.
    return kept.empty() ? std::vector<Notice>() : FromJson<std::vector<Notice>>(kept).value_or(std::vector<Notice>());
}
// Equal ids are not merged: both notices stay, and CancelNotice removes both.
void Schedule(Notice notice) {
    std::vector<Notice> notices = Notices();
    notices.push_back(std::move(notice));
    Keep(notices);
}
void CancelNotice(int id) {
    std::vector<Notice> notices = Notices();
    if (std::erase_if(notices, [id](const Notice& notice) { return notice.id == id; })) Keep(notices);
}
void CancelAllNotices() { Keep({}); }

static std::vector<Notice> TakeDueNotices() {
    std::vector<Notice> notices = Notices();
    // Moves what is still to come to the front and what is due to the back, each in its old order.
    // At 12:00, notices for 11:00, 13:00 and 12:00 become 13:00, then 11:00 and 12:00; the exact
    // minute is already due.
    const auto due = std::stable_partition(notices.begin(), notices.end(),
                                           [now = DateTime::LocalNow()](const Notice& n) { return n.time > now; });
    std::vector<Notice> taken(due, notices.end());
    notices.erase(due, notices.end());
    // The shorter list is written before anything is shown, so a notice isn't taken twice. Most
    // calls find nothing due and write nothing.
    if (!taken.empty()) Keep(notices);
    return taken;
}
void ShowDueNotices() {
    for (const Notice& notice : TakeDueNotices()) Out().notice(notice.title, notice.text);
}
void DropMissedNotices() { TakeDueNotices(); }

void LeaveNotices() {
    // The notices stay in the preferences as well, so the next run still knows them. The unit name
    // must fit the pattern in TakeBackNotices, or the timers couldn't be stopped.
    for (const Notice& notice : Notices())
        Out().run({"systemd-run", "--user", "--quiet", "--collect", fmt::format("--unit=zelvane-notice-{}", notice.id),
                   "--on-calendar=" + notice.time.Text("yyyy-MM-dd HH:mm:ss"), "notify-send", "--", notice.title,
                   notice.text});
}
// Stops the timers that LeaveNotices set up, so that the desktop doesn't show what the running
// game shows itself.
void TakeBackNotices() { Out().run({"systemctl", "--user", "--quiet", "stop", "zelvane-notice-*.timer"}); }

std::string PushToken() { return Out().pushToken(); }

std::string UserName() { return Out().userName(); }
bool SignIn() { return Out().signIn(); }
// Progress never falls back, since Raise ignores lower values.
void ReportAchievement(const std::string& id, int percent) { Raise(kAchievement + id, percent); }
std::vector<std::string> Achievements() {
    std::vector<std::string> ids;
    for (const auto& [id, percent] : Kept(kAchievement))
        if (percent >= 100) ids.push_back(id);
    return ids;
}
void ReportScore(const std::string& board, int score) { Raise(kScore + board, score); }

}  // namespace zel::Device
