// What the game tells the services that count players, sales and crashes, and how it calls players back.
//
//   Sys::External()->AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GEM, "ガチャ", 300);
#pragma once

#include "app/services/event_counter.h"
#include "data/defs/settings.h"
#include "engine/object/service.h"

namespace zel {

enum class QUEST_KIND : int;
enum class QUEST_RESULT : int;
enum class REQUIRE_CAP_TYPE : int;

struct GachaBoxParam;
struct IAPProductBaseParam;

// Asks the attribution service how the player found the game. One of the two flags tells that it has answered.
class AttributionTracker : public Component {
    COMPONENT(AttributionTracker, Component)
    std::string devKey, appID;
    bool getConversionData = false;

    std::string conversionData;  // a JSON object of texts
    bool isConversionSuccess = false, isConversionFailure = false;
    std::string conversionError;

  protected:
    void OnStart() override;
};

class SysExternal : public Singleton<SysExternal>, public EventCounter {
    COMPONENT(SysExternal, Singleton<SysExternal>)

    void Startup();  // nothing is counted before

    Ref<AttributionTracker> GetAttributionTracker() const { return m_AttributionTracker; }
    void OnGetConversionLoaded(const Dictionary<std::string, std::string>& conversion);
    void OnGetConversionFailed(const std::string& message);

    void CrashReportSetCustomKey(const std::string& key, const std::string& value) override;
    void CrashReportCustomLog(const std::string& line) override;
    void CrashReportException(const std::string& message);

    // To the service that counts what players do. An event without a name is none.
    void AnalyticsLogEvent(const std::string& name, const Device::Values& values = {}) override;
    void AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE type, const std::string& location, int value) override;
    void AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE type, const std::string& item, int value);
    void AnalyticsGetItemEvent(const std::string& item, int item_id, int value) override;
    void AnalyticsUseItemEvent(const std::string& item, int item_id, int value);
    void PostScoreEvent(const std::string& name, const std::string& score) override;  // to both services

    // To the service that asks which advert brought a player.
    void AttributionSimpleEvent(const std::string& key, const Device::Values& values = {});
    void AttributionBuyEvent(const std::string& item, const std::string& price);
    void AttributionLoginEvent(int period);
    void AttributionTutorialEvent(const std::string& content_id, bool success);
    void AttributionCustomTutorialEvent(const std::string& name);
    void AttributionGachaEvent(const GachaBoxParam& gacha, int ticket_id);
    struct Battle {
        QUEST_KIND kind;
        int event_id, area_no, stage_no, stage_id;
    };
    void AttributionBattleEvent(const Battle& battle, QUEST_RESULT result, bool cleared_before);
    void AttributionOfferwallEvent(const std::string& key) override;

    // Sales, as the shop and the web store report them.
    void PushPurchaseEvent(REQUIRE_CAP_TYPE type, const IAPProductBaseParam& product, const std::string& order_id);
    void PushOuterPurchaseEvent(const std::string& integrated_id, const std::string& currency, double price,
                                const std::string& order_id);

    // Messages from the game server, and notices of the game's own.
    static constexpr const char* EVENT_TOPIC = "event";
    void PushStart();  // once per run, however often it is called
    bool IsRegisterTopic(const std::string& topic) const;
    void RegisterTopic(const std::string& topic, bool flag);
    void ExecFirstPushNotification();  // at the end of the tutorial

  protected:
    void Initialize() override;

  private:
    struct Sale {
        std::string item, content_id, currency;
        double price;
        std::string order_id;
    };
    void AttributionPuchaseEvent(const Sale& sale);
    void AnalyticsPuchaseEvent(const Sale& sale);
    void PushMessagingStart();
    void RegisteredToken();
    void SendToken(const std::string& token);
    void showDueNotices() { Device::ShowDueNotices(); }

    Ref<AttributionTracker> m_AttributionTracker;
    std::string m_UDID;  // who this is to the outside services
    bool m_IsAnalyticsStarted = false, m_IsPushStart = false;
    std::string m_UserId;  // as the analytics know it
};

SERVICE(External)

}  // namespace zel
