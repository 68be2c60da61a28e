#include "net/connection/sys_net.h"

#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "app/util/cipher.h"
#include "data/defs/enums/connection.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/common.h"
#include "engine/draw/late_sprites.h"
#include "engine/net/hash.h"
#include "engine/net/host.h"
#include "engine/net/preferences.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/own_server.h"
#include "net/connection/report.h"
#include "net/connection/www_client.h"
#include "net/messages/request.h"

namespace zel {

FIELDS(SysNet)

namespace {

constexpr const char *kContent = "Content-Type", *kJson = "application/json; charset=UTF-8",
                     *kBinary = "application/octet-stream; charset=UTF-8";
constexpr const char *kUdid = "login-udid", *kReset = "user_reset";
constexpr int kLogins = 2;  // sends again when the session has ended

APP_ERROR_CODE CodeOf(std::string_view header) {
    static constexpr std::pair<std::string_view, APP_ERROR_CODE> kCodes[] = {
        {"ERROR", APP_ERROR_CODE::ERROR},
        {"NOLOGIN", APP_ERROR_CODE::NO_LOGIN},
        {"NOUSER", APP_ERROR_CODE::NO_USER},
        {"BACKHOME", APP_ERROR_CODE::BACK_HOME},
        {"MAINTENANCE", APP_ERROR_CODE::MAINTENANCE},
        {"OLDVERSION", APP_ERROR_CODE::OLD_APP_VERSION},
        {"BADVALIDATE", APP_ERROR_CODE::BAD_VALIDATION},
        {"BADCONDITION", APP_ERROR_CODE::BAD_CONDITION},
        {"SESSIONERROR", APP_ERROR_CODE::SESSION_ERROR},
    };
    for (const auto& [text, code] : kCodes)
        if (header == text) return code;
    return APP_ERROR_CODE::NONE;
}

}  // namespace

void SysNet::Initialize() {
    if (Params::Cmn()) {
        ServerUrl = Params::Cmn()->ServerUrl;
        ResourceUrl = Params::Cmn()->AssetBundleUrl;
    }
    if (!s_Server.empty()) ServerUrl = s_Server;
    if (ServerUrl.empty()) ServerUrl = m_OwnServer = OwnServerUrl();
    if (ResourceUrl.empty()) ResourceUrl = ServerUrl + "res/";  // until the server names another place
    SearchForSprites(SearchPacks);
}

void SysNet::OnFrame() { m_RequestResLoad.Move(); }

// -------------------------------------------------------------------------------------------------- building requests

std::string SysNet::createGameURL(const std::string& controller, const std::string& action) {
    // It may have come, or begun anew at another port, since the last look.
    if (!m_OwnServer.empty() && ServerUrl == m_OwnServer) {
        const std::string last = std::exchange(m_OwnServer, OwnServerUrl()),
                          packs = AssetBundleManager::AssetBundleDirectoryURL();
        ServerUrl = m_OwnServer;
        if (ResourceUrl.starts_with(last)) ResourceUrl.replace(0, last.size(), m_OwnServer);
        if (packs.starts_with(last)) AssetBundleManager::Initialize(m_OwnServer + packs.substr(last.size()));
    }
    if (controller.empty()) return ServerUrl + "Games/request";
    return ServerUrl + controller + (action.empty() ? "" : "/" + action);
}

// Whoever began a request may be gone, and the slot another's: then nobody wants to know how it ended.
void SysNet::takeSlot(WWWClient& client) {
    const auto end = [this](void (SysNet::*tell)(WWWClient&)) {
        return [this, tell](WWWClient& self) {
            if (m_WWWClientResult.get() != &self) return;
            m_AppErrorCode = APP_ERROR_CODE::NONE;  // what a save beside it was told meanwhile is no answer
            m_Result = WWW_RESULT::FAIL;            // unless it turns out better
            m_IsBusy = false;
            (this->*tell)(self);
        };
    };
    client.OnStart = [this](WWWClient& self) { onStart(self); };
    client.OnDone = end(&SysNet::onRequestDone);
    client.OnFail = end(&SysNet::onRequestFail);
    client.OnDisposed = end(&SysNet::onRequestDisposed);
}

void SysNet::addDeviceHeaders(WWWClient& client) {
    if (!client.Headers.Find(kUdid)) client.Headers.Set(kUdid, GetDeviceUDID());
    if (!client.Headers.Find("platform")) client.Headers.Set("platform", NimbrelDef::GetPlatform());
    client.Headers.Set(kRequestId, NewUuid());
}

SysNet::Client SysNet::CreateRequest(const std::string& url, const HttpHeaders& header) {
    const auto client = std::make_shared<WWWClient>(this, url);
    client->Headers = header;
    takeSlot(*client);
    return client;
}

SysNet::Client SysNet::CreateGameRequest(const std::string& controller, const std::string& action) {
    const Client client = CreateRequest(createGameURL(controller, action), {{kContent, kBinary}});
    addDeviceHeaders(*client);
    return client;
}

SysNet::Client SysNet::game(const JsonReqBase& message, bool slot) { return game(message.ToJson(), "", "", slot); }
SysNet::Client SysNet::CreateGameRequest(const Data& data, const std::string& controller, const std::string& action) {
    return game(ToJson(data), controller, action, true);
}
SysNet::Client SysNet::AsyncCreateGameRequest(const Data& data, const std::string& controller,
                                              const std::string& action) {
    return game(ToJson(data), controller, action, false);
}
std::optional<JsonResChunkAppErrorInfo> SysNet::ParseError(const WWWClient& client) {
    return ParseJSON<JsonResChunkAppErrorInfo>(client);
}

SysNet::Client SysNet::game(const std::string& json, const std::string& controller, const std::string& action,
                            bool slot) {
    const Client client = CreateRequest(createGameURL(controller, action), {{kContent, kJson}});
    client->ByteData = NimbrelUtil::Encrypt(json);
    addDeviceHeaders(*client);
    if (!slot) {
        client->OnStart = client->OnDone = nullptr;
        client->OnFail = [this](WWWClient& self) { onAsyncRequestFail(self); };
        client->OnDisposed = [this](WWWClient& self) { onAsyncRequestDisposed(self); };
    }
    return client;
}

// ----------------------------------------------------------------------------------------------------------- the slot

void SysNet::onStart(WWWClient& client) {
    m_ErrorText.clear();
    m_Result = WWW_RESULT::BUSY;
    m_AppErrorCode = APP_ERROR_CODE::NONE;
    m_WWWClientResult = client.shared_from_this();
    m_IsBusy = true;
    m_IsError = false;
}

void SysNet::onRequestDone(WWWClient& client) {
    if (CheckAppError(client)) {
        // The same exchange is on its way again, logged in anew.
        if (m_AppErrorCode == APP_ERROR_CODE::NONE) return;
        const auto info = ParseError(client);
        m_ErrorText = info ? info->error.message : "";
        m_Result = WWW_RESULT::APP_ERROR;
        m_IsError = true;
    } else {
        m_Result = WWW_RESULT::SUCCESS;
        if (const std::string* time = client.ResponseHeaders.Find("SERVER_TIME"))
            Sys::App()->SetExternalDateTime(*time);
    }
}

void SysNet::onRequestFail(WWWClient& client) {
    m_IsError = true;
    ReportRequest(*this, client, Trouble::Fail, false);
}

void SysNet::onRequestDisposed(WWWClient& client) {
    // Whoever gave up calling a server that can't be reached didn't wait for its answer.
    if (!client.Error().empty()) return onRequestFail(client);
    m_Result = WWW_RESULT::TIMEOUT;
    m_IsError = true;
    ReportRequest(*this, client, Trouble::Timeout, false);
}

// What is still on its way gets there all the same, but nobody waits for the answer any more.
void SysNet::EndTurn() {
    m_IsTaken = false;
    if (m_Result != WWW_RESULT::BUSY) return;
    m_WWWClientResult = nullptr;
    m_Result = WWW_RESULT::IDLE;
    m_IsBusy = false;
}

bool SysNet::CheckAppError(WWWClient& client) {
    const std::string* header = client.ResponseHeaders.Find("APPERROR");
    const APP_ERROR_CODE code = header ? CodeOf(*header) : APP_ERROR_CODE::NONE;
    if (code == APP_ERROR_CODE::NONE) return false;
    m_AppErrorCode = code;
    if (code == APP_ERROR_CODE::NO_LOGIN && client.LoginCount < kLogins) {
        ++client.LoginCount;
        client.Headers.Set(kUdid, GetDeviceUDID());
        m_AppErrorCode = APP_ERROR_CODE::NONE;
        client.Request();
    }
    if (code == APP_ERROR_CODE::ERROR) ReportRequest(*this, client, Trouble::Refused, false);
    return true;
}

// ---------------------------------------------------------------------------------------------------------- the device

bool SysNet::writeViewerFile() { return DataFolder().Write(FNAME_BACKUP_VIEWER_ID, NimbrelUtil::Encrypt(m_UDID)); }

static bool IsDeviceId(const std::string& text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) { return c > ' ' && c < 127; });
}

// Whoever runs a server could play on others by the ids that these know: each host is told one of its own.
std::string SysNet::ForServer(const std::string& secret) const {
    const std::string host = HostOf(ServerUrl);
    return secret.empty() || IsThisMachine(host) ? secret : Hex(Sha1(host + '/' + secret));
}
std::string SysNet::GetDeviceUDID() { return ForServer(deviceId()); }

// The id stands in two files. A new one is made only where neither was ever there: whoever gets a new id loses the
// player that belonged to the old one.
const std::string& SysNet::deviceId() {
    if (!m_UDID.empty()) return m_UDID;
    Preferences& device = DevicePreferences();
    const std::optional<std::string> file = Sys::LS()->ReadFile(FNAME_BACKUP_VIEWER_ID);
    const std::string own = device.GetText(kUdid), copy = file ? NimbrelUtil::Decrypt(*file).value_or("") : "";
    // A wrong letter in the plain file looks like an id, too; an enciphered one with a wrong letter doesn't.
    const std::string& found = IsDeviceId(copy) ? copy : own;
    if (IsDeviceId(found)) {
        m_UDID = found;
        device.SetText(kUdid, m_UDID);
        const bool is_there = device.FlushNow(), has_copy = found == copy || writeViewerFile();
        if (!is_there && !has_copy) m_UDID.clear();  // it was made just now, and there is still no room for it
    } else if (device.IsNew() && !DataFolder().Has(FNAME_BACKUP_VIEWER_ID) &&
               !DataFolder().HasFolder(FNAME_BACKUP_VIEWER_ID)) {
        ResetDeviceUDID();
    } else {
        IdentityTrouble = fmt::format("この端末のプレイヤー情報を読み込めません\n次のフォルダーをご確認ください\n{}",
                                      DataFolder().Path());
    }
    return m_UDID;
}

void SysNet::ResetDeviceUDID() {
    m_UDID = NewUuid();
    DevicePreferences().SetText(kUdid, m_UDID);
    // An id that isn't on the disk would be another one at the next start.
    if (DevicePreferences().FlushNow() && writeViewerFile()) return;
    m_UDID.clear();
    IdentityTrouble =
        fmt::format("プレイヤー情報を保存できません\nディスクの空き容量をご確認ください\n{}", DataFolder().Path());
}

void SysNet::SetResetFlag() {
    DevicePreferences().SetInt(kReset, 1);
    DevicePreferences().Flush();
}
bool SysNet::IsResetFlag() const { return DevicePreferences().GetInt(kReset) > 0; }

}  // namespace zel
