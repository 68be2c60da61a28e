// The way of the player's record to the game server and back, and the settings file.
#include "data/player/saving.h"

#include <charconv>

#include "app/frame/app.h"
#include "app/frame/scene.h"
#include "app/frame/timer.h"
#include "app/services/local_storage.h"
#include "app/services/notifications.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/cipher.h"
#include "data/defs/enums/connection.h"
#include "data/defs/params/common.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/service.h"
#include "net/connection/connection_dialogs.h"
#include "net/connection/sys_net.h"
#include "net/connection/www_client.h"
#include "net/messages/request.h"

namespace zel {

namespace {

// "true" and "false" in any case; other texts are neither.
std::optional<bool> Truth(std::string_view text) {
    if (Lower(text) == "true") return true;
    if (Lower(text) == "false") return false;
    return {};
}

// A file that can't be read is kept beside the new one: it may hold the only copy of something.
void SetAside(const std::string& file, const std::string& bytes, const std::string& failure) {
    LogError("{} can't be read and is kept as {}.broken: {}", file, file, failure);
    Sys::LS()->WriteFile(file + ".broken", bytes);
}

// A server that has begun anew may have come back with an older file.
bool IsOtherRun(const WWWClient& client) {
    static std::string s_Last;
    const std::string* run = client.ResponseHeaders.Find("SERVER_RUN");
    const std::string last = std::exchange(s_Last, run ? *run : "");
    return !last.empty() && !s_Last.empty() && last != s_Last;
}

// What has to be understood of a later game's record to know it.
struct PartVersion {
    RECORD(PartVersion)
    int _version = 0;
};
FIELDS(PartVersion, _version)
struct RecordVersion {
    RECORD(RecordVersion)
    PartVersion m_AcvRecord, m_QuestUnlockData, m_AgentUnlockData, m_Inventory, m_HistoryData;
};
FIELDS(RecordVersion, m_AcvRecord, m_QuestUnlockData, m_AgentUnlockData, m_Inventory, m_HistoryData)

// What this game doesn't know of it would get lost with the next save.
bool IsOfLaterGame(const std::string& json) {
    RecordVersion data;
    return ReadJson(json, data, Reading::Lenient) &&
           (data.m_AcvRecord._version > UserAcvRecord::DATA_VERSION ||
            data.m_QuestUnlockData._version > UserQuestUnlockData::DATA_VERSION ||
            data.m_AgentUnlockData._version > UserAgentUnlockData::DATA_VERSION ||
            data.m_Inventory._version > UserInventoryData::DATA_VERSION ||
            data.m_HistoryData._version > UserHistoryData::DATA_VERSION);
}

// Each server knows this device by another id. Here stand prints of those under which it has saved.
constexpr const char* kSavedPlayer = "saved_player";
std::string SavedPlayer() { return Hex(Md5(Sys::Net()->GetDeviceUDID())); }
void SetSaved(bool is_saved) {
    const std::string known = GamePreferences().GetText(kSavedPlayer), own = SavedPlayer();
    std::vector<std::string_view> players = Split(known, ',');
    std::erase_if(players, [&](std::string_view each) { return each.empty() || each == own; });
    if (is_saved) players.push_back(own);
    GamePreferences().SetText(kSavedPlayer, fmt::format("{}", fmt::join(players, ",")));
    GamePreferences().Flush();
}

}  // namespace

bool IsWholeSave(const std::string& json) {
    if (json.empty()) return true;
    UserGameData data;
    data.m_UID.clear();  // a new record has one of its own
    return (ReadJson(json, data) && !data.m_UID.empty()) || IsOfLaterGame(json);
}

bool SysDataStore::IsKnownToServer() const {
    return GamePreferences().GetText(kSavedPlayer).find(SavedPlayer()) != std::string::npos;
}
void SysDataStore::SetUnknownToServer() { SetSaved(false); }

void SysDataStore::ForgetPlayer() {
    InitUserGameDataSetting();
    SetUnknownToServer();
    m_OldUserGameDataString.Clear();
    m_SaveData_Waiting = m_ReSend = m_SaveData_IsFull = false;
    m_SavedNumber = ++m_SaveNumber;  // what is still under way was the other one's …
    for (const auto& each : std::exchange(m_Saves, {}))
        if (const SysNet::Client save = each.lock()) save->Dispose();  // … and would become the next one's record
    m_LimitedBuy.reset();
    for (List<int>* used : {&m_DailyLimitedPickupGacha, &m_DailyFreeLimitedPickupGacha, &m_DailyAdLimitedPickupGacha})
        used->clear();
    m_GachaCount.Clear();
    m_GachaPoint.Clear();
    m_EventPoint.Clear();
    m_ActiveLoginCampaignNums.clear();
    m_Reward = m_RewardGacha = {};
    m_ActiveComeback = nullptr;
    m_ActivePremiumPass = nullptr;
    m_MyTeam = nullptr;
    m_TeamInfo = nullptr;
    PushNotificationCenter::Instance().CancelAll();
}

void SysDataStore::followClock() {
    if (m_UserGameData) m_UserGameData->m_Status.FollowClock();
}

void SysDataStore::OnFrame() {
    if (m_ReSend && UniUtil::CheckSubTime(m_ReSendWaitTime)) {
        m_ReSend = false;
        LogInfo("セーブデータを自動再送します");
        SaveOnlineUserGameData();
    } else if (m_SaveData_Waiting && UniUtil::CheckSubTime(m_SaveData_WaitTime)) {
        m_SaveData_Waiting = false;
        SaveOnlineUserGameData();
    }
}

void SysDataStore::OnPause(bool paused) {
    if (!paused) return;
    sendTutorialPushNotification();
    OnQuit();
}

// Whoever ends the program gives the network a moment for it.
void SysDataStore::OnQuit() {
    if (m_UserSettingData) SaveUserSettingData();  // what was changed in a window that is still open
    if (!m_SaveData_Waiting && !m_ReSend) return;
    m_SaveData_Waiting = m_ReSend = false;
    SaveOnlineUserGameData();
}

// Saves may overtake each other, and clocks go back: the newest record is the one with the highest number.
void SysDataStore::stampRecord() {
    std::int64_t last = 0;
    std::from_chars(m_UserGameData->m_Modified.data(),
                    m_UserGameData->m_Modified.data() + m_UserGameData->m_Modified.size(), last);
    m_UserGameData->m_Modified = std::to_string(std::max(Sys::App()->GetExternalDateTime().ticks / 10'000, last + 1));
}

void SysDataStore::SaveUserGameData(bool no_wait) {
    ++m_SaveNumber;
    stampRecord();
    if (m_IsOnline) {
        m_ReSend = false;
        m_SaveData_Waiting = !no_wait;
        m_SaveData_WaitTime = ONLINE_SAVE_DATA_WAIT_TIME;
        if (no_wait) SaveOnlineUserGameData();
    }
    SaveUserSettingData();
}

struct SysDataStore::Sending {
    int number;
    bool is_full;
    Sections sections;
    int retries = 0;
};

void SysDataStore::SaveOnlineUserGameData() {
    stampRecord();
    // A whole record, once due, is sent until the server has one.
    m_SaveData_IsFull |= Truth(GetRemoteParam("DiffSaveEnable")) == false || m_OldUserGameDataString.Empty();
    const SysNet::Client client = Sys::Net()->CreateGameRequest("Games", m_SaveData_IsFull ? "saveData" : "saveSData");
    const auto sending = std::make_shared<Sending>(Sending{m_SaveNumber, m_SaveData_IsFull, {}});
    client->ByteData = ConvertFromUserGameData(m_SaveData_IsFull, &sending->sections);
    // Until the answer comes nobody knows what the server has of these: the next save sends them in any case.
    for (const auto& [section, json] : sending->sections) m_OldUserGameDataString.Remove(section);
    // It runs beside the slot: screens don't wait for it.
    client->OnStart = nullptr;
    client->OnDone = Bound(this, [this, sending](WWWClient& self) { onSaved(self, *sending); });
    client->OnFail = Bound(this, [this, sending](WWWClient& self) { onSaveFailed(self, *sending); });
    client->OnDisposed = Bound(this, [this, sending](WWWClient& self) {
        if (sending->number < m_SavedNumber) return;
        resendLater();
        Sys::Net()->onAsyncRequestDisposed(self);
    });
    std::erase_if(m_Saves, [](const auto& each) { return each.expired(); });
    m_Saves.push_back(client);
    client->Request();
}

std::string SysDataStore::ConvertFromUserGameData(bool full, Sections* sent) const {
    Sections sections;
    for (const std::string& section : UserGameData::Sections()) {
        std::string json = m_UserGameData->GetJsonData(section);
        if (full || m_OldUserGameDataString.Get(section) != json) sections.Add(section, std::move(json));
    }
    if (sent) *sent = sections;
    if (full) return NimbrelUtil::Encrypt(ToJson(*m_UserGameData));
    JsonWriter out;
    out.BeginObject();
    out.Key("m_Modified");
    out.Text(m_UserGameData->m_Modified);
    out.Key("m_UID");
    out.Text(m_UserGameData->m_UID);
    for (const auto& [section, json] : sections) {
        out.Key(section);
        out.Out() += json;
    }
    out.EndObject();
    return NimbrelUtil::Encrypt(out.Out());
}

void SysDataStore::onSaved(WWWClient& client, Sending& sending) {
    if (sending.number < m_SavedNumber) return;  // a later one was faster, and holds all of this
    if (Sys::Net()->CheckAppError(client)) {
        if (Sys::Net()->AppErrorCode() == APP_ERROR_CODE::NONE) return;  // under way again, logged in anew
        const auto info = SysNet::ParseError(client);
        Sys::Net()->OpenRetryDialog(Bound(this, [this] { SaveUserGameData(false); }), {},
                                    info ? info->error.message : "");
        return;
    }
    const auto reply = client.DeserializeJSONText<Texts>();
    if (!reply) return onSaveFailed(client, sending);  // somebody else's page, such as a hotel's: the line is broken
    if (reply->Get("status") == "NG") {
        if (auto* dialogs = Offered<ConnectionDialogs>())
            dialogs->OpenBox({DIALOG_BUTTON_TYPE::OK_ONLY,
                              "エラー",
                              "データ保存に失敗しました",
                              [] { Sys::Scene()->ReqJumpAsync("SceneRestart", true); },
                              {},
                              "タイトルに戻る"});
        return;
    }
    for (const auto& [section, json] : sending.sections) m_OldUserGameDataString[section] = json;
    if (sending.is_full) m_SaveData_IsFull = false;
    m_SavedNumber = sending.number;
    if (IsOtherRun(client) && !sending.is_full) {  // what it had of the rest is unknown
        m_OldUserGameDataString.Clear();
        SaveUserGameData(true);
    }
    if (!IsKnownToServer()) SetSaved(true);
}

void SysDataStore::onSaveFailed(WWWClient& client, Sending& sending) {
    constexpr int kAtOnce = 4;
    if (sending.number < m_SavedNumber) return;
    if (++sending.retries <= kAtOnce) return client.Request();
    LogWarning("セーブデータ非同期通信：中止");
    resendLater();
    Sys::Net()->onAsyncRequestFail(client);
}
void SysDataStore::resendLater() {
    m_SaveData_Waiting = false;
    m_ReSend = true;
    m_ReSendWaitTime = RESEND_SAVE_DATA_WAIT_TIME;
}

std::optional<UserGameData> SysDataStore::ConvertToUserGameData(const std::string& data_text) {
    const std::optional<std::string> json = NimbrelUtil::Decrypt(data_text);
    std::string failure = "not enciphered with this key";
    std::optional<UserGameData> data = json ? FromJson<UserGameData>(*json, &failure) : std::nullopt;
    if (data && IsOfLaterGame(*json)) {
        failure = "a later game has written it";
        data.reset();
    }
    if (!data) LogError("the saved game can't be read: {}", failure);
    return data;
}

// Games of old kept the record on the device.
void SysDataStore::LoadOrCreateSaveUserGameData() {
    if (const std::optional<std::string> file = Sys::LS()->ReadFile(FNAME_USER_GAME_DATA)) {
        if (std::optional<UserGameData> data = ConvertToUserGameData(*file)) return SetUserGameData(*std::move(data));
        SetAside(FNAME_USER_GAME_DATA, *file, "see above");
    }
    InitUserGameDataSetting();
    SaveUserGameData(false);
}

bool SysDataStore::LoadUserGameData(const std::string& crypt_str) {
    std::optional<UserGameData> data = ConvertToUserGameData(crypt_str);
    if (!data) return false;
    m_UserGameData = Make<UserGameData>(*std::move(data));
    CreateOldUserGameData();
    m_SavedNumber = m_SaveNumber;
    if (const SysNet::Client& client = Sys::Net()->WWWClientResult()) IsOtherRun(*client);
    m_UserGameData->DataCheck();
    return true;
}
void SysDataStore::SetUserGameData(UserGameData new_data) {
    m_UserGameData = Make<UserGameData>(std::move(new_data));
    m_UserGameData->DataCheck();
}

void SysDataStore::InitUserGameDataSetting() {
    m_UserGameData = Make<UserGameData>();
    m_UserGameData->AddGold(Params::Cmn()->InitUserGold, false);
    m_UserGameData->AddGem(Params::Cmn()->InitUserGem, false);
    m_UserGameData->m_AgentUnlockData.SetUnlock(AGENT_ID{1});  // unarmed: the first gun comes with the first draw
    m_UserGameData->m_AgentUnlockData.SetStatus(AGENT_ID{1}, 1, true);
    m_UserGameData->m_QuestUnlockData.GetUnlockParam(1).SetAbleUnlock();
    m_UserGameData->m_QuestUnlockData._badges[0] = 1;
}

void SysDataStore::CreateOldUserGameData() {
    m_OldUserGameDataString.Clear();
    for (const std::string& section : UserGameData::Sections())
        m_OldUserGameDataString.Add(section, m_UserGameData->GetJsonData(section));
}

// -------------------------------------------------------------------------------------------------------- the settings

bool SysDataStore::IsEnableSettingBGM() const { return m_UserSettingData->_isBGM; }
bool SysDataStore::IsEnableSettingSE() const { return m_UserSettingData->_isSE; }
bool SysDataStore::IsEnableSettingVOICE() const { return m_UserSettingData->_isVoice; }
float SysDataStore::BgmVolume() const { return m_UserSettingData->_BgmVolume; }
float SysDataStore::SeVolume() const { return m_UserSettingData->_SeVolume; }
float SysDataStore::VoiceVolume() const { return m_UserSettingData->_VoiceVolume; }

void SysDataStore::LoadOrCreateSaveUserSettingData() {
    const std::optional<std::string> file = Sys::LS()->ReadFile(FNAME_USER_SETTING_DATA);
    const auto read = Make<UserSettingData>();
    std::string failure;
    // What is sound in it counts; the rest starts from its defaults.
    if (file && ReadJson(*file, *read, Reading::Lenient, &failure)) {
        m_UserSettingData = read;
        m_UserSettingData->VersionCheck();
    } else {
        if (file) SetAside(FNAME_USER_SETTING_DATA, *file, failure);
        CreateSaveUserSettingData();
    }
    if (const Ref<SysSound> sound = Sys::Sound()) {
        sound->SetMasterVolumeBGM(BgmVolume());
        sound->SetMasterVolumeSE(SeVolume());
        sound->SetMasterVolumeVoice(VoiceVolume());
    }
}
void SysDataStore::CreateSaveUserSettingData() {
    m_UserSettingData = Make<UserSettingData>();
    SaveUserSettingData();
}
void SysDataStore::SaveUserSettingData() { Sys::LS()->WriteFile(FNAME_USER_SETTING_DATA, ToJson(*m_UserSettingData)); }

}  // namespace zel
