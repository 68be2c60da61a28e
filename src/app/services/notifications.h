// Notices that call the player back, each under a key by which it can be taken back in a later run.
//
//   PushNotificationCenter::Instance().Registrate("FullAp", "APが全回復しました！", full);
#pragma once

#include "engine/record/codec.h"

namespace zel {

// When only those who asked for it are called.
inline bool IsNight(DateTime time) { return time.Split().hour <= 8; }

struct LocalNotificationGroup {
    RECORD(LocalNotificationGroup)
    struct Information {
        RECORD(Information)
        int id = 0;
        double oaDate = 0;  // days since 1899-12-30
    };
    std::string key;
    List<Information> informations;
};

struct PushNotificationCenter {
    RECORD(PushNotificationCenter)
    List<LocalNotificationGroup> reservedLocalNotifications;
    int PushNotificationRegisterId = 0;  // older games wrote it

    static PushNotificationCenter Instance();  // as its file has it

    // Times are the game server's; those that are past count as told.
    void Registrate(const std::string& key, const std::string& body, DateTime time, int repeatCount = 1,
                    double repeatSeconds = 0);
    void Cancel(const std::string& key);
    void CancelAll();

  private:
    void Save() const;
};

}  // namespace zel
