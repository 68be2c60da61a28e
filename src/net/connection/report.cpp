/*
 * Turns a failed, late or refused request into a line for the crash reports, an activity log for
 * the game server, or both. The request's body is decrypted, its secret values are masked and, in
 * most cases, it is cut before it goes into the log. The log travels as a game request itself,
 * with its own handlers for trouble, so a log that fails is sent again and not reported in turn.
 */
#include "net/connection/report.h"

#include "app/util/cipher.h"
#include "data/defs/log_parameter.h"
#include "engine/device/device.h"
#include "net/connection/sys_net.h"
#include "net/connection/www_client.h"
#include "net/messages/daily.h"

namespace zel {

namespace {

// The first characters of a text, whole ones.
std::string Cut(const std::string& text, std::size_t characters) {
    // Bytes of the form 10xxxxxx continue a character and aren't counted. Two characters of "aéb"
    // are three bytes: the cut falls at the "b", not inside the "é".
    std::size_t at = 0;
    for (; at < text.size(); ++at)
        if ((text[at] & 0xC0) != 0x80 && characters-- == 0) break;
    return text.substr(0, at);
}

// Passwords, tokens, and what opens a player elsewhere are the player's, not the log's.
std::string WithoutSecrets(std::string_view json) {
    // Walks through the JSON without parsing it, one quoted text or one other character at a time.
    // `{"token":"abc"}` comes out as `{"token":"***"}`: the key sets the flag, and the text after
    // it is replaced.
    std::string out;
    bool secret = false;  // is what the last key names
    while (!json.empty()) {
        std::size_t end = 1;  // of a text, or one character between texts
        if (json[0] == '"') {
            while (end < json.size() && json[end] != '"') end += json[end] == '\\' ? 2 : 1;
            // Steps over the closing quote. A text that breaks off, perhaps behind a backslash,
            // would lead past the end, so it is held there.
            end = std::min(end + 1, json.size());
            // Only a text with a colon right behind it is a key.
            const bool isKey = json.substr(end).starts_with(':');
            const std::string_view text = json.substr(1, end - 2);
            out += secret && !isKey ? "\"***\"" : json.substr(0, end);
            static constexpr std::string_view kSecrets[] = {"password", "token", "code", "viewer_id", "address"};
            secret = isKey && (std::ranges::count(kSecrets, text) > 0 || text.starts_with("receipt"));
        } else {
            out += json[0];
        }
        json.remove_prefix(end);
    }
    return out;
}

// The key and the path of the first action: `"url":"games/checkLogin`.
std::string FirstAction(const std::string& body) {
    // Ends one character before the next comma, which leaves out the closing quote. Without a
    // comma, the rest of the body is taken.
    const std::size_t from = body.find("\"url\"");
    if (from == body.npos) return "";
    return body.substr(from, body.find(',', from) - from - 1);
}

void ReportCrashLine(const std::string& line) { Device::Report("crash", "log", {{"line", line}}); }

}  // namespace

// The crash line goes out before the body is looked at, so it is there even when the body can't be
// decrypted. Refusals leave no crash line, only a log.
void ReportRequest(SysNet& net, const WWWClient& client, Trouble trouble, bool unattended) {
    const std::optional<std::string> body = NimbrelUtil::Decrypt(client.ByteData);
    const std::string url = client.URL().substr(0, client.URL().find('?'));  // behind it there may be secrets, too
    const bool batch = unattended && url.find("Games/request") != std::string::npos;
    const std::string what = batch && body ? "Chunk," + FirstAction(*body) : url;
    if (trouble != Trouble::Refused)
        ReportCrashLine("wwwerror," + what + "," + (trouble == Trouble::Fail ? client.Error() : "Timeout"));
    if (trouble == Trouble::Fail && unattended) Device::Report("crash", "exception", {{"message", client.Error()}});

    if (!body || body->empty()) return;
    constexpr std::size_t kCut = 200;
    const std::string told = WithoutSecrets(*body);
    // Only a timeout that nobody waited for is told with its whole body; the others keep 200
    // characters.
    const bool whole = unattended && trouble == Trouble::Timeout;
    List<LogParameter> list{{"url", url}, {"param", whole ? told : Cut(told, kCut)}};
    if (trouble == Trouble::Refused) {
        const auto info = SysNet::ParseError(client);
        // A refusal whose answer holds no readable error isn't logged.
        if (!info) return;
        list.emplace_back("code", info->error.code);
        list.emplace_back("message", info->error.message);
        list.emplace_back("exception", info->error.exception);
        return net.SendActivityLog("www_app_error", list);
    }
    if (trouble == Trouble::Fail) {
        list.emplace_back("error", client.Error());
        list.emplace_back("text", client.WWWText);
    }
    list.emplace_back("nw_type", static_cast<int>(NetworkReachability()));
    net.SendActivityLog(trouble == Trouble::Fail ? "www_error" : "www_timeout", list);
}

// A log that fails is built anew after ten seconds, as often as it takes. The key and list are
// copied into the handlers, since the caller's own may be gone by then.
void SysNet::SendActivityLog(const std::string& key, const List<LogParameter>& list) {
    constexpr float kPause = 10;
    const Client client = AsyncCreateGameRequest(JsonReqActivityLog(key, list));
    client->OnFail = [this, key, list](WWWClient&) {
        Later(kPause, [this, key, list] { SendActivityLog(key, list); });
    };
    // A log about a log that came too late would never end.
    client->OnDisposed = nullptr;
    client->Request();
}

void SysNet::onAsyncRequestFail(WWWClient& client) { ReportRequest(*this, client, Trouble::Fail, true); }
void SysNet::onAsyncRequestDisposed(WWWClient& client) { ReportRequest(*this, client, Trouble::Timeout, true); }

}  // namespace zel
