// What a phone gives a game, as far as a desktop can: pages in the browser, the clipboard, notices, and the services
// that count events. Tests replace Device::Outside.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/record/date.h"

namespace zel::Device {

using Values = std::vector<std::pair<std::string, std::string>>;

// Everything that leaves the program.
struct Outside {
    std::function<bool(const std::string& url)> open;
    std::function<void(const std::string& service, const std::string& event, const Values& values)> report;
    std::function<void(const std::string& title, const std::string& text)> notice;
};
Outside& Out();

// Opens http, https and mailto addresses in the player's browser, and nothing else.
bool OpenPage(const std::string& url);

void Copy(const std::string& text);

// There is no share sheet here: the text lies on the clipboard, ready to be pasted anywhere.
void Share(const std::string& text, const std::string& url);

// Counted events and crash reports. No service stands behind them on a desktop, so they end in the debug log.
void Report(const std::string& service, const std::string& event, const Values& values = {});

// Notices at a later time. They show while the game runs; nothing wakes it for them.
struct Notice {
    int id;
    std::string title, text;
    DateTime time;  // local
};
void Schedule(Notice notice);
void CancelNotice(int id);
void CancelAllNotices();
const std::vector<Notice>& Notices();
void ShowDueNotices();  // from time to time

}  // namespace zel::Device
