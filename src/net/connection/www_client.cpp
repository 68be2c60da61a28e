/*
 * Runs one HTTP exchange as a routine on the host. Request() tells OnStart and launches the
 * routine, which adds the stored cookie, polls the call once a frame, keeps the answer and repeats
 * a send that brought no status. Dispose() raises a flag that the routine checks, so the end is
 * told from there, by one handler.
 */
#include "net/connection/www_client.h"

#include "engine/base/log.h"
#include "engine/net/preferences.h"
#include "engine/object/clock.h"

namespace zel {

namespace {

constexpr const char *kCookie = "www-cookie", *kCookieHost = "www-cookie-host";

// "https://host:port" of an address.
std::string_view ServerOf(std::string_view url) {
    const std::size_t name = url.find("://");
    return url.substr(0, url.find('/', name == url.npos ? 0 : name + 3));
}

}  // namespace

// A session is nobody's business but the server's that gave it.
void WWWClient::setCookie() {
    const Preferences& preferences = GamePreferences();
    const std::string cookie = preferences.GetText(kCookie);
    if (!cookie.empty() && preferences.GetText(kCookieHost) == ServerOf(m_Url)) Headers.Set("Cookie", cookie);
}
void WWWClient::storeCookie() {
    const std::string* cookie = ResponseHeaders.Find("SET-COOKIE");
    if (!cookie) return;
    // Both entries change together, because setCookie compares the host before it sends the
    // cookie.
    GamePreferences().SetText(kCookie, *cookie);
    GamePreferences().SetText(kCookieHost, ServerOf(m_Url));
}

void WWWClient::Request() {
    m_Disposed = false;
    if (OnStart) OnStart(*this);
    // The routine shares ownership, so the exchange outlives a caller who lets go of it.
    if (m_Host) exchange(*m_Host, shared_from_this());
}

void WWWClient::Dispose() {
    m_Disposed = true;
    if (m_WebRequest) m_WebRequest->Abort();
}

Routine WWWClient::exchange(Component& host, std::shared_ptr<WWWClient> client) {
    WWWClient& self = *client;
    while (!self.m_Disposed) {
        self.setCookie();
        self.m_WebRequest = std::make_unique<HttpCall>(
            HttpRequest{.url = self.m_Url, .headers = self.Headers, .body = self.ByteData, .form = self.Form});
        const double start = Clock::Now();
        do {  // whoever asks isn't ready for an answer that is there at once
            co_await NextFrame();
            // Time counts from this send, and running out ends as disposed, without another try.
            if (self.Timeout > 0 && Clock::Now() - start >= static_cast<double>(self.Timeout)) self.Dispose();
        } while (!self.m_Disposed && !self.m_WebRequest->IsDone());
        // With the member emptied, Dispose() during the pause just sets the flag.
        const std::unique_ptr<HttpCall> call = std::move(self.m_WebRequest);
        if (self.m_Disposed) break;
        self.StatusCode = call->Status();
        self.m_Error = call->Error();
        if (self.StatusCode != 0) {
            self.WWWText = call->Body();
            self.ResponseHeaders = call->Headers();
            self.storeCookie();
            break;
        }
        // From a count of 0, a silent server gets six sends before the loop gives up.
        if (self.m_RedirectCount >= REDIRECT_LIMIT_VALUE) break;
        ++self.m_RedirectCount;
        const double again = Clock::Now() + static_cast<double>(REDIRECT_WAIT_SECONDS);
        co_await Until([&] { return self.m_Disposed || Clock::Now() >= again; });
    }
    if (self.m_Disposed) {
        if (self.OnDisposed) self.OnDisposed(self);
    } else if (self.m_Error.empty()) {
        if (self.OnDone) self.OnDone(self);
    } else {
        LogWarning("WWW Error {} : {}", self.StatusCode, self.WWWText.substr(0, 200));
        if (self.OnFail) self.OnFail(self);
    }
}

}  // namespace zel
