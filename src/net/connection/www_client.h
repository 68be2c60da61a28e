// One exchange with a server, told by handlers: it ends as done, failed or disposed.
#pragma once

#include "engine/net/http.h"
#include "engine/object/component.h"
#include "engine/record/json.h"

namespace zel {

class WWWClient : public std::enable_shared_from_this<WWWClient> {
  public:
    static constexpr float DEFAULT_TIMEOUT_VALUE = 10;
    static constexpr int REDIRECT_LIMIT_VALUE = 5;     // sends again after no answer at all …
    static constexpr float REDIRECT_WAIT_SECONDS = 5;  // … each after this pause
    using FinishedDelegate = std::function<void(WWWClient&)>;

    // The exchange goes on as long as the host does.
    WWWClient(Ref<Component> host, std::string url) : m_Host(host), m_Url(std::move(url)) {}

    // Tells the start handler, then sends. It may be called again after the end.
    void Request();
    // Gives the exchange up; what was sent stays readable for the handler.
    void Dispose();

    const std::string& URL() const { return m_Url; }
    // Why the platform counts the last exchange as failed; empty when it doesn't.
    const std::string& Error() const { return m_Error; }
    template <class T>
    std::optional<T> DeserializeJSONText() const {
        return FromJson<T>(WWWText);
    }

    HttpHeaders Headers;
    std::string ByteData;
    std::vector<HttpFormPart> Form;
    float Timeout = DEFAULT_TIMEOUT_VALUE;  // of one send; 0: none
    int LoginCount = 0;                     // how often the server asked to log in again

    int StatusCode = 0;
    std::string WWWText;
    HttpHeaders ResponseHeaders;

    FinishedDelegate OnStart, OnDone, OnFail, OnDisposed;

  private:
    static Routine exchange(Component& host, std::shared_ptr<WWWClient> client);
    void setCookie();
    void storeCookie();

    Ref<Component> m_Host;
    std::string m_Url, m_Error;
    std::unique_ptr<HttpCall> m_WebRequest;
    bool m_Disposed = false;
    int m_RedirectCount = 0;
};

}  // namespace zel
