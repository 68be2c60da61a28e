/*
 * Finds the counter that events go to and names the event for each type of achievement. When no
 * service is offered, a silent one takes the calls, so callers need no check for null.
 */
#include "app/services/event_counter.h"

#include "data/defs/enums/achievement.h"
#include "data/defs/enums/system.h"
#include "engine/object/service.h"

namespace zel {

EventCounter& EventCounter::Get() {
    // A type of its own is needed because the protected destructor forbids a plain static
    // EventCounter. The service is asked for at each call, so one that comes later is found.
    struct Silent final : EventCounter {};
    static Silent silent;
    EventCounter* counter = Offered<EventCounter>();
    return counter ? *counter : silent;
}

const char* EventCounter::GetAnalyticsAcvTypeEvent(ACV_TYPE type) {
    switch (type) {
        case ACV_TYPE::IN_GAME:
            return AnalyticsCustomEvent_Ingame;
        case ACV_TYPE::PLATFORM:
            return AnalyticsCustomEvent_Platform;
        case ACV_TYPE::DAILY:
            return AnalyticsCustomEvent_Daily;
        case ACV_TYPE::WEEKLY:
            return AnalyticsCustomEvent_Weekly;
        case ACV_TYPE::EVENT:
            return AnalyticsCustomEvent_Event;
        case ACV_TYPE::COLLABO:
            return AnalyticsCustomEvent_Collabo;
        case ACV_TYPE::CAMPAIGN:
            return AnalyticsCustomEvent_Campaign;
        default:
            return "unlock_achievement";
    }
}

}  // namespace zel
