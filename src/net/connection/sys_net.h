// The connection to the game server, and all that is fetched from other places.
//
// Screens use the one slot, in turns: they start a request, wait while m_IsBusy, then look at IsSuccess and ParseJSON,
// or open the retry dialog. What nobody waits for goes beside it.
#pragma once

#include "data/defs/enums/connection.h"
#include "engine/net/http.h"
#include "engine/object/service.h"
#include "engine/widget/sprite.h"
#include "net/connection/resource_loader.h"
#include "net/connection/www_client.h"

namespace zel {

class JsonReqBase;
struct JsonResChunkAppErrorInfo;
struct LogParameter;

class SysNet : public Singleton<SysNet> {
    COMPONENT(SysNet, Singleton<SysNet>)
    static constexpr const char* FNAME_BACKUP_VIEWER_ID = "viewer.dat";
    static constexpr float kDownloadLimit = 30;  // seconds
    // The same on each try of a request, so that the server does it once, though its answer was lost on the way.
    static constexpr const char* kRequestId = "request-id";
    static constexpr const char* kWithdraw = "withdraw";  // the request of that id; {} if it wasn't done
    using Client = std::shared_ptr<WWWClient>;
    using Action = std::function<void()>;
    using Data = Dictionary<std::string, std::string>;

    bool IsBusy() const { return m_IsBusy; }
    bool IsError() const { return m_IsError; }
    bool IsSuccess() const { return !m_IsBusy && m_Result == WWW_RESULT::SUCCESS; }
    void SetBusy(bool flag) { m_IsBusy = flag; }
    WWW_RESULT Result() const { return m_Result; }
    APP_ERROR_CODE AppErrorCode() const { return m_AppErrorCode; }
    const std::string& ErrorText() const { return m_ErrorText; }
    Client WWWClientResult() const { return m_WWWClientResult; }
    bool IsFree() const { return !m_IsTaken && m_Result != WWW_RESULT::BUSY; }
    void TakeTurn() { m_IsTaken = true; }
    void EndTurn();

    // Each gives a prepared exchange, which its Request() starts.
    Client CreateRequest(const std::string& url, const HttpHeaders& header = {});
    Client CreateGameRequest(const JsonReqBase& message) { return game(message, true); }
    Client CreateGameRequest(const Data& data, const std::string& controller, const std::string& action);
    // With a body that the caller makes.
    Client CreateGameRequest(const std::string& controller, const std::string& action);
    Client AsyncCreateGameRequest(const JsonReqBase& message) { return game(message, false); }
    Client AsyncCreateGameRequest(const Data& data, const std::string& controller, const std::string& action);

    std::string createGameURL(const std::string& controller = "", const std::string& action = "");
    std::string createGamePubURL(const std::string& controller, const std::string& action) {
        return createGameURL(controller, action);
    }

    // The answer as a record; nothing when there is none or it doesn't fit.
    template <class T>
    std::optional<T> ParseJSON() const {
        return m_WWWClientResult ? ParseJSON<T>(*m_WWWClientResult) : std::nullopt;
    }
    template <class T>
    static std::optional<T> ParseJSON(const WWWClient& client) {
        return client.DeserializeJSONText<T>();
    }
    static std::optional<JsonResChunkAppErrorInfo> ParseError(const WWWClient& client);
    // Did the server refuse? For owners of exchanges of their own.
    bool CheckAppError(WWWClient& client);

    // What the server is told of a secret by which others know the player, too.
    std::string ForServer(const std::string& secret) const;
    // Who this device is to the server. A copy of it brings it back when the preferences are lost.
    std::string GetDeviceUDID();  // empty when it can't be known
    std::string IdentityTrouble;  // and why, in words for the player
    void ResetDeviceUDID();
    void SetResetFlag();
    bool IsResetFlag() const;

    // The dialogs after a request that went wrong; busy until they are answered.
    void OpenRetryDialog(Action call_yes, Action call_no = {}, const std::string& error_text = "");
    void OpenErrorDialog(Action call_close, const std::string& error_text = "", const std::string& title = "エラー",
                         const std::string& button_text = "閉じる");
    void OpenMaintenanceDialog(const std::string& error_text = "");
    void OpenOldVersionDialog(const std::string& error_text = "");
    void OpenOldResourceVersionDialog();
    void OpenChangeDateDialog();

    // Sent again every ten seconds until the server has it.
    void SendActivityLog(const std::string& key, const List<LogParameter>& list);
    void onAsyncRequestFail(WWWClient& client);
    void onAsyncRequestDisposed(WWWClient& client);

    // Pictures. The forms with a widget hide it until its picture is there.
    using TextureCallback = std::function<void(Ptr<Texture>)>;
    using Loader = std::shared_ptr<IResourceLoader>;
    Loader GetTexture(Ref<Picture> tex, const std::string& path);
    Loader GetTextureAsync(const std::string& path, TextureCallback callback);
    // At once, and without a loader, when the pack is there.
    Loader GetAssetBundle(const std::string& bundle_name, const std::string& asset_name,
                          IResourceLoader::Callback callback);
    Loader GetAssetBundleTexture(const std::string& bundle_name, const std::string& asset_name,
                                 TextureCallback callback);
    Loader GetAssetBundleTexture_Agent(int id, TextureCallback callback);
    std::string GetAssetBundleName_Agent(int id) const;
    Loader GetAssetBundleTexture_Loading(const std::string& asset_name, TextureCallback callback);
    bool IsResourceLoadComplete() const { return m_RequestResLoad.Empty(); }

    bool m_IsBusy = false, m_IsError = false;
    std::string ServerUrl, ResourceUrl;  // both end in "/"
    // In place of the one in the parameters, for the whole run.
    static void UseServer(std::string url) { s_Server = std::move(url); }

  protected:
    void Initialize() override;
    void OnFrame() override;

  private:
    Client game(const JsonReqBase& message, bool slot);
    Client game(const std::string& json, const std::string& controller, const std::string& action, bool slot);
    void addDeviceHeaders(WWWClient& client);
    void takeSlot(WWWClient& client);
    void onStart(WWWClient& client);
    void onRequestDone(WWWClient& client);
    void onRequestFail(WWWClient& client);
    void onRequestDisposed(WWWClient& client);
    const std::string& deviceId();
    bool writeViewerFile();
    std::string troubleText(const std::string& error_text) const;

    static inline std::string s_Server;
    std::string m_OwnServer;  // where this user's own one was last; empty when another is played on
    WWW_RESULT m_Result = WWW_RESULT::IDLE;
    APP_ERROR_CODE m_AppErrorCode = APP_ERROR_CODE::NONE;
    std::string m_ErrorText, m_UDID;
    bool m_IsTaken = false;
    Client m_WWWClientResult;
    ResourceQueue m_RequestResLoad;
};

namespace NimbrelDef {
std::string GetResourceUrl(bool is_asset_bundle);
std::string GetTextureUrl(const std::string& path);
}  // namespace NimbrelDef

SERVICE(Net)

}  // namespace zel
