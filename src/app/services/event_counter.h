// What anyone may tell the services that count players, sales and crashes; SysExternal passes it on.
//
//   EventCounter::Get().AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GOLD, "ショップ", 300);
#pragma once

#include "engine/device/device.h"

namespace zel {

// Declared with their underlying type, these can be passed by value here without including their
// definitions. The definitions must name the same type, or they won't compile together.
enum class ACV_TYPE : int;
enum class REQUIRE_CAP_TYPE : int;

// Callers know only this interface and reach it through Get, so they don't depend on the service
// behind it. A service derives from it and overrides the calls it can pass on; the rest do
// nothing.
class EventCounter {
  public:
    // These texts are the event names themselves, so changing a letter makes a different event.
    static constexpr const char *AnalyticsCustomEvent_UnlockAgent = "unlock_agent",
                                *AnalyticsCustomEvent_BattleStart = "battle_start",
                                *AnalyticsCustomEvent_LoginWeekly = "login_weekly",
                                *AnalyticsCustomEvent_Ingame = "unlock_achievment_ingame",
                                *AnalyticsCustomEvent_Platform = "unlock_achievment_platform",
                                *AnalyticsCustomEvent_Daily = "unlock_achievment_daily",
                                *AnalyticsCustomEvent_Weekly = "unlock_achievment_weekly",
                                *AnalyticsCustomEvent_Event = "unlock_achievment_event",
                                *AnalyticsCustomEvent_Collabo = "unlock_achievment_collabo",
                                *AnalyticsCustomEvent_Campaign = "unlock_achievment_campaign",
                                *AnalyticsCustomEvent_EarnGold = "earn_virtual_currency_gold",
                                *AnalyticsCustomEvent_SpendGold = "spend_virtual_currency_gold",
                                *AnalyticsCustomEvent_EarnItem = "earn_item",
                                *AnalyticsCustomEvent_SpendItem = "spend_item";
    // Types without a name of their own share one general event, so the result is never null.
    static const char* GetAnalyticsAcvTypeEvent(ACV_TYPE type);

    // Does nothing until the service exists.
    static EventCounter& Get();

    // Callers hold an EventCounter, so the default for the values is taken from here, even when
    // the call ends in an override.
    virtual void AnalyticsLogEvent(const std::string& name, const Device::Values& values = {}) {}
    virtual void AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE type, const std::string& location, int value) {}
    virtual void AnalyticsGetItemEvent(const std::string& item, int item_id, int value) {}
    virtual void PostScoreEvent(const std::string& name, const std::string& score) {}
    virtual void AttributionOfferwallEvent(const std::string& key) {}
    virtual void CrashReportCustomLog(const std::string& line) {}
    virtual void CrashReportSetCustomKey(const std::string& key, const std::string& value) {}

  protected:
    // Protected and not virtual: nobody can delete a counter through this interface, for its users
    // don't own it. A derived class ends its own objects.
    ~EventCounter() = default;
};

}  // namespace zel
