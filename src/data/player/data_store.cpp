/*
 * Sets up the store of player data and keeps what the server reports: login state, remote
 * parameters, points and counts. Initialize creates the record and settings before it loads master
 * tables and saved settings; later the setters fill the dictionaries that the getters read. The
 * free functions at the end reach the record, the settings and the remote switches through the one
 * service instance.
 */
#include "data/player/data_store.h"

#include "app/frame/app.h"
#include "app/services/event_counter.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/params/common.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/texts.h"
#include "data/player/achievement_steps.h"
#include "data/player/agent_unlock.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/net/preferences.h"
#include "net/messages/home.h"
#include "net/records/account.h"

namespace zel {

FIELDS(SysDataStore)

SysDataStore::SysDataStore() = default;
// Defined here rather than in the header, which only forward-declares many of the types that the
// members hold.
SysDataStore::~SysDataStore() = default;

void SysDataStore::UpdateQuestUnlock() { QuestUnlockChecker::DoCheckAll(m_UserGameData->m_QuestUnlockData); }
void SysDataStore::UpdateAgentUnlock() { AgentUnlockChecker::DoCheckAll(*m_UserGameData); }
bool SysDataStore::IsUnlockExTower() const { return m_UserGameData->m_QuestUnlockData.IsUnlockExTower(); }

void SysDataStore::Initialize() {
    // CurrentPlayer and CurrentSettings dereference these two pointers unchecked, so both are set
    // before any loading starts.
    m_UserGameData = Make<UserGameData>();
    m_UserSettingData = Make<UserSettingData>();
    if (Params::Cmn()) m_BundleVersion = Params::Cmn()->BundleVersion;
    masterDataLoad();
    LoadOrCreateSaveUserSettingData();
    GamePreferences().WriteBackup();
    m_TutorialPushNotification =
        static_cast<TUTORIAL_PUSH_NOTIFICATION>(GamePreferences().GetInt("tutorial_push_notification"));
    Every(1, &SysDataStore::followClock);
}

void SysDataStore::SetOnline(bool flag, Ptr<EntityCustomer> cust_data) {
    m_IsOnline = flag;
    m_Customer = std::move(cust_data);
}
void SysDataStore::UpdateLoginTime() { m_LoginTime = Sys::App()->GetExternalDateTime(); }

bool SysDataStore::CheckLoginTime() {
    if (!m_IsOnline) return false;
    // Without a login time yet, now becomes the login time, and the comparison below finds the
    // same day.
    if (m_LoginTime == DateTime()) UpdateLoginTime();
    const double shift = -Params::Cmn()->LoginBonusAddResetTime;
    // Both times are moved back by the reset time, so a game day begins that many seconds after
    // midnight. With 14400, a login at 03:00 and a check at 05:00 become 23:00 of the day before
    // and 01:00: another day, so true. It stays true on further calls until UpdateLoginTime is
    // called.
    return Sys::App()->GetExternalDateTime().AddSeconds(shift).Date() != m_LoginTime.AddSeconds(shift).Date();
}

void SysDataStore::SetRemoteParam(const List<std::string>& datas) {
    m_RemoteParam.Clear();
    for (const std::string& data : datas) {
        // Splits at the first colon only, so "a:b:c" gives key "a" and value "b:c". Entries
        // without a colon, a key or a value are dropped.
        const std::size_t colon = data.find(':');
        if (colon != data.npos && colon > 0 && colon + 1 < data.size())
            m_RemoteParam[data.substr(0, colon)] = data.substr(colon + 1);
    }
}

// The remote parameter can only switch teams off, not on. It is read at this moment, so
// SetRemoteParam has to come first; a later change there doesn't alter m_TeamEnable.
void SysDataStore::SetTeamEnable(bool flg) { m_TeamEnable = flg && Lower(GetRemoteParam("TeamEnable")) != "false"; }

void SysDataStore::SetSocialOnline(bool flag) {
    // An unchanged flag ends here, which spares a save and another logged event.
    if (m_UserSettingData->m_SocialLogin == flag) return;
    m_UserSettingData->m_SocialLogin = flag;
    SaveUserSettingData();
    EventCounter::Get().AnalyticsLogEvent("sign_up", {{"SignUpMethod", "Google"}});
}

void SysDataStore::SetEventPoint(const List<Ptr<JsonResChunkGetEventPointAll>>& point_list) {
    m_EventPoint.Clear();
    for (const auto& point : point_list) m_EventPoint[point->event_id] = point->point;
}
void SysDataStore::SetGachaPoint(const List<Ptr<EntityGachaPoint>>& point_list) {
    m_GachaPoint.Clear();
    for (const auto& point : point_list) m_GachaPoint[point->code] = point;
}
void SysDataStore::SetGachaCount(const List<Ptr<JsonResDataGetGachaCount>>& gacha_list) {
    // Nothing is cleared first, unlike with the points above: gachas that the list leaves out keep
    // their counts.
    for (const auto& gacha : gacha_list) m_GachaCount[gacha->gacha_id] = gacha->count;
}

bool SysDataStore::IsAreaCleared(int area_id) const {
    return m_UserGameData->m_QuestUnlockData.GetUnlockParam(area_id).IsAreaClear();
}
int SysDataStore::GetPromiseEvent(int area_id) const {
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(area_id);
    // Goes from the area to the stage it names as its promise, from there to that stage's area,
    // and gives that area's event. Without such a stage or area the result is 0.
    const Ptr<QuestAreaData> before = area && area->m_PromiseStage > 0
                                          ? QuestDef::GetAreaData(QuestDef::GetStageAreaId(area->m_PromiseStage))
                                          : nullptr;
    return before ? before->m_EventId : 0;
}
AGENT_TYPE SysDataStore::GetExTowerType(int area_id) const {
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(area_id);
    // The first stage speaks for the whole tower; an area without it gives NONE.
    const Ptr<QuestStageData> stage = area ? area->GetStageData(1) : nullptr;
    return stage ? stage->QuestDiff().Em_Type : AGENT_TYPE::NONE;
}

UserGameData& CurrentPlayer() { return *Sys::DataStore()->m_UserGameData; }
UserSettingData& CurrentSettings() { return *Sys::DataStore()->m_UserSettingData; }
void SaveCurrentSettings() { Sys::DataStore()->SaveUserSettingData(); }

std::string RemoteParam(const std::string& key) { return Sys::DataStore()->GetRemoteParam(key); }
// A value other than "true" or "false" makes both this and IsRemoteOff false, so neither is the
// opposite of the other. Capitals and surrounding spaces don't matter: " TRUE " is on.
bool IsRemoteOn(const std::string& key) { return Lower(Trim(RemoteParam(key))) == "true"; }
bool IsRemoteOff(const std::string& key) { return Lower(Trim(RemoteParam(key))) == "false"; }

}  // namespace zel
