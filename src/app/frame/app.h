#pragma once

#include "engine/object/service.h"
#include "engine/record/date.h"

namespace zel {

// The first service: settings of the whole program, and the clocks, above all the server's.
class SysApp : public Singleton<SysApp> {
    COMPONENT(SysApp, Singleton<SysApp>)

    void SetFps(int fps);
    void SetSleepTime(int seconds);  // below 1: the screen never sleeps
    void AddSleep(double slept);     // seconds that this machine has slept since its start
    static void LoadCmnParam();

    // The game server's time now; before its first answer, this machine's.
    DateTime GetExternalDateTime() const {
        return m_ExternalTime.AddSeconds(static_cast<double>(m_RealTimeSinceStartup));
    }
    // An answer's "SERVER_TIME". A text that is no date changes nothing.
    void SetExternalDateTime(const std::string& date_time_str);

    int Seed();  // a fresh one each time
    bool MainteMode() const { return m_MainteMode; }
    void SetMainteMode(bool flag) { m_MainteMode = flag; }

    void CheckTimeStart();
    std::string GetCheckTime() const;
    void CheckTimeEnd(const std::string& status);

  protected:
    void Initialize() override;
    void OnFrame() override;

  private:
    int m_Seed = 0, m_SleepTime = 0;
    float m_RealTimeSinceStartup = 0, m_CheckTime = 0;
    double m_Slept = 0;
    DateTime m_ExternalTime;
    bool m_MainteMode = false;
};

SERVICE(App)

}  // namespace zel
