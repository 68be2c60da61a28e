// Answers HTTP requests of this machine, each connection on a thread of its own.
#pragma once

#include <atomic>
#include <functional>
#include <list>
#include <thread>

#include "engine/net/http.h"

namespace zel {

struct WebRequest {
    std::string method, path, query;  // the path without its first "/"
    HttpHeaders headers;
    std::string body;

    std::string Query(std::string_view name) const;  // decoded
};

struct WebResponse {
    int status = 200;
    HttpHeaders headers;
    std::string body;

    // For tests of what can go wrong on the way.
    float delay = 0;             // seconds
    std::size_t cut = SIZE_MAX;  // hangs up after so many bytes of the body
    bool silent = false;         // hangs up without a word
};

class HttpServer {
  public:
    using Answer = std::function<WebResponse(const WebRequest&)>;

    // Port 0 takes a free one; so does a port that is taken, if any will do. Else that throws.
    HttpServer(int port, Answer answer, bool any_will_do = false);
    ~HttpServer();

    int Port() const { return m_Port; }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(m_Port) + "/"; }

  private:
    struct Connection {
        std::thread thread;
        std::atomic<bool> done = false, is_idle = true;  // the latter until a whole request is there
        int socket;
    };
    void Accept();
    void Serve(Connection& connection);
    bool Receive(int socket, WebRequest& request);

    Answer m_Answer;
    int m_Socket = -1, m_Port = 0;
    std::atomic<bool> m_Stops = false;
    std::atomic<std::size_t> m_Held = 0;  // bytes of all long bodies that are on their way
    std::thread m_Thread;
    std::list<Connection> m_Connections;
};

}  // namespace zel
