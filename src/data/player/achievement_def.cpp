/*
 * Resolves an achievement type and a kind number to texts and to the table entry that lists the
 * kind's steps. GetKindName picks the enumeration that fits the type; GetAcvDataKey lowers its
 * result, and GetTypeDataSet joins it with an event number or mission key to search most of the
 * masters. In-game and agent sets are found by position instead. A type that has no case here
 * yields an empty text or null, so callers must check.
 */
#include "data/player/achievement_def.h"

#include "data/defs/enums/achievement.h"
#include "data/player/data_store.h"
#include "engine/base/text.h"

namespace zel::AchievementDef {

std::string GetTypeTextName(ACV_TYPE type) {
    static constexpr std::array kNames{"【依頼】", "",           "【デイリー】", "【ウィークリー】", "【イベント】",
                                       "【依頼】", "【コラボ】", "【初心者】",   "【期間限定】"};
    // A negative number turns into a huge one here, so the one comparison covers both ends of the
    // array.
    const auto i = static_cast<std::size_t>(type);
    return i < kNames.size() ? kNames[i] : "";
}

std::string GetKindName(ACV_TYPE type, int kind) {
    switch (type) {
        case ACV_TYPE::DAILY:
            return EnumText(static_cast<ACV_DAY_KIND>(kind));
        case ACV_TYPE::WEEKLY:
            return EnumText(static_cast<ACV_WEEK_KIND>(kind));
        case ACV_TYPE::EVENT:
            return EnumText(static_cast<ACV_EV_KIND>(kind));
        case ACV_TYPE::AGENT:
            // Two digits at least: 5 gives AGENT_05, 105 stays AGENT_105.
            return fmt::format("AGENT_{:02}", kind);
        case ACV_TYPE::IN_GAME:
        case ACV_TYPE::COLLABO:
        case ACV_TYPE::BEGINNER:
        case ACV_TYPE::CAMPAIGN:
            return EnumText(static_cast<ACV_KIND>(kind));
        default:
            return "";
    }
}
std::optional<std::string> GetAcvDataKey(ACV_TYPE type, int kind) {
    const std::string name = GetKindName(type, kind);
    return name.empty() ? std::nullopt : std::optional(Lower(name));
}

const AcvKindDataSet* GetTypeDataSet(ACV_TYPE type, int kind, int event_id, const std::string& key) {
    const SysDataStore& store = *Sys::DataStore();
    const auto at = [kind](const List<AcvKindDataSet>& sets) {
        return kind >= 0 && kind < sets.Count() ? &sets[kind] : nullptr;
    };
    // AcvKey raises the owner to capitals, so `key` may come in either case.
    const auto named = [&](const SysDataStore::AcvMaster& master, const std::string& owner) {
        return master.Find(AcvKey(GetKindName(type, kind), owner));
    };
    switch (type) {
        case ACV_TYPE::IN_GAME:
            return at(store.m_AcvIngameMaster);
        case ACV_TYPE::AGENT:
            // Agent 0 gets no steps, even if the list has an entry there.
            return kind > 0 ? at(store.m_AcvAgentMaster) : nullptr;
        case ACV_TYPE::DAILY:
            return named(store.m_AcvDailyMaster, std::to_string(event_id));
        case ACV_TYPE::WEEKLY:
            return named(store.m_AcvWeeklyMaster, std::to_string(event_id));
        case ACV_TYPE::EVENT:
            return named(store.m_AcvEventMaster, std::to_string(event_id));
        case ACV_TYPE::COLLABO:
            return named(store.m_AcvCollaboMaster, key);
        case ACV_TYPE::BEGINNER:
            return named(store.m_AcvBeginnerMaster, key);
        case ACV_TYPE::CAMPAIGN:
            return named(store.m_AcvCampaignMaster, key);
        default:
            return nullptr;
    }
}

}  // namespace zel::AchievementDef
