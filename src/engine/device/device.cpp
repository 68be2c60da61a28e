#include "engine/device/device.h"

#include <spawn.h>
#include <sys/wait.h>

#include <thread>

#include "engine/base/log.h"
#include "engine/draw/screen.h"

extern char** environ;

namespace zel::Device {

namespace {

// Runs a program of the desktop without a shell, so that no text can become a command.
bool Run(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return false;
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

std::vector<Notice> g_Notices;

}  // namespace

Outside& Out() {
    static Outside outside{[](const std::string& url) {
                               return Run({"xdg-open", url});
                           },
                           [](const std::string& service, const std::string& event, const Values& values) {
                               std::string text;
                               for (const auto& [key, value] : values) text += fmt::format(" {}={}", key, value);
                               LogInfo("{}: {}{}", service, event, text);
                           },
                           [](const std::string& title, const std::string& text) {
                               Run({"notify-send", "--", title, text});
                           }};
    return outside;
}

bool OpenPage(const std::string& url) {
    for (const char* scheme : {"https://", "http://", "mailto:"})
        if (url.starts_with(scheme)) return Out().open(url);
    LogWarning("not opened, since a desktop has nothing for it: {}", url);
    return false;
}

void Copy(const std::string& text) { Screen::SetClipboard(text); }
void Share(const std::string& text, const std::string& url) { Copy(url.empty() ? text : text + "\n" + url); }

void Report(const std::string& service, const std::string& event, const Values& values) {
    Out().report(service, event, values);
}

void Schedule(Notice notice) { g_Notices.push_back(std::move(notice)); }
void CancelNotice(int id) {
    std::erase_if(g_Notices, [id](const Notice& notice) { return notice.id == id; });
}
void CancelAllNotices() { g_Notices.clear(); }
const std::vector<Notice>& Notices() { return g_Notices; }

void ShowDueNotices() {
    const DateTime now = DateTime::LocalNow();
    const auto due = std::stable_partition(g_Notices.begin(), g_Notices.end(),
                                           [&](const Notice& notice) { return notice.time > now; });
    for (auto it = due; it != g_Notices.end(); ++it) Out().notice(it->title, it->text);
    g_Notices.erase(due, g_Notices.end());
}

}  // namespace zel::Device
