// What a phone gives a game, as far as a desktop can: pages in the browser, the clipboard, notices, game services, and
// the services that count events. Tests replace Device::Outside.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/record/date.h"
#include "engine/record/type.h"

namespace zel::Device {

using Values = std::vector<std::pair<std::string, std::string>>;

// What the attribution service knows of the player's way here: a JSON object of texts, or why it doesn't.
using ConversionAnswer = std::function<void(bool known, const std::string& answer)>;

struct AdvertisingId {
    std::string id;
    bool enabled = false;  // the player lets adverts follow them
    std::string error;
};

// Everything that leaves the program.
struct Outside {
    std::function<bool(const std::string& url)> open;
    std::function<void(const std::string& service, const std::string& event, const Values& values)> report;
    std::function<void(const std::string& title, const std::string& text)> notice;
    std::function<bool(std::vector<std::string> words)> run;  // a program of the desktop
    std::function<std::string()> pushToken;
    std::function<bool()> signIn;
    std::function<std::string()> analyticsTrouble;
    std::function<void(const std::string& key, const std::string& app, const ConversionAnswer& answer)> conversion;
    std::function<void(const std::function<void(const AdvertisingId&)>& answer)> advertisingId;
    std::function<std::string()> userName;
};
Outside& Out();

// Opens http, https and mailto addresses in the player's browser, and nothing else.
bool OpenPage(const std::string& url);

// Links that lead into the game: the one that it was started for, or none, and those that come while it runs.
std::string LaunchLink();
void OnLink(std::function<void(const std::string& link)> call);
void TakeLink(const std::string& link);  // from the desktop

void Copy(const std::string& text);

// There is no share sheet here: the text lies on the clipboard, ready to be pasted anywhere.
void Share(const std::string& text, const std::string& url);

// Counted events and crash reports. No service stands behind them on a desktop, so they end in the debug log.
void Report(const std::string& service, const std::string& event, const Values& values = {});
// Why events can't be counted; empty when they can.
std::string AnalyticsTrouble();

// Adverts: how players found the game, and by which name the services know them. No advert leads to a desktop, and
// nobody follows its players. Answers may come late.
void AskConversion(const std::string& key, const std::string& app, const ConversionAnswer& answer);
void AskAdvertisingId(const std::function<void(const AdvertisingId&)>& answer);

// Notices at a later time, also of another run. While the game runs, it shows them; whoever is away hears of them by
// timers of the desktop, where it has some.
struct Notice {
    RECORD(Notice)
    int id = 0;
    std::string title, text;
    DateTime time;  // local
};
void Schedule(Notice notice);
void CancelNotice(int id);
void CancelAllNotices();
std::vector<Notice> Notices();
void ShowDueNotices();     // from time to time
void DropMissedNotices();  // at the start: whoever plays needs no call to come back
void LeaveNotices();       // to the desktop, at the end of the game …
void TakeBackNotices();    // … and back, at its start

// The name under which a server could reach this device; the same in every run.
std::string PushToken();

// Game services. A desktop has none, so the player is always welcome, and what they achieve stays on this machine.
bool SignIn();
std::string UserName();  // empty when nobody in particular is here
void ReportAchievement(const std::string& id, int percent);
std::vector<std::string> Achievements();  // the complete ones
void ReportScore(const std::string& board, int score);

}  // namespace zel::Device
