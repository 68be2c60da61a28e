// A server on this machine that answers each connection with whatever bytes the test wants, and then hangs up.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace zel {

// One thread accepts connections and each connection gets a thread of its own. The answer function
// is therefore called on those threads, possibly several at once, and what it refers to must
// outlive the server.
class Loopback {
  public:
    using Answer = std::function<std::string(const std::string& request)>;

    explicit Loopback(Answer answer) : m_Answer(std::move(answer)) {
        // The port stays zero, so the system picks a free one and tests can run side by side.
        // getsockname then reads the chosen port back for the URL.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(m_Socket, 16) != 0 ||
            getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size) != 0)
            abort();
        m_Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        m_Thread = std::thread([this] { Accept(); });
    }
    ~Loopback() {
        // The order matters: Release wakes answers that wait in Hold, and shutdown makes the
        // blocked accept fail, which ends the accepting thread. Only after that thread is joined
        // does m_Connections stop growing, so that its threads can be joined in turn.
        Release();
        shutdown(m_Socket, SHUT_RDWR);
        m_Thread.join();
        for (std::thread& each : m_Connections) each.join();
        close(m_Socket);
    }

    const std::string& Url() const { return m_Url; }

    // For answers that come late, or never: an answer that calls Hold waits there until the test calls Release.
    void Hold() {
        std::unique_lock lock(m_Lock);
        m_Changed.wait(lock, [&] { return m_IsReleased; });
    }
    // Nothing sets the flag back, so after the first Release later calls of Hold return at once.
    void Release() {
        std::lock_guard lock(m_Lock);
        m_IsReleased = true;
        m_Changed.notify_all();
    }

    // Extra headers must each end with their own "\r\n". Ok("ab") announces "Content-Length: 2".
    static std::string Ok(const std::string& body, const std::string& headers = "") {
        return "HTTP/1.1 200 OK\r\n" + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

  private:
    void Accept() {
        for (int peer; (peer = accept(m_Socket, nullptr, nullptr)) >= 0;)
            m_Connections.emplace_back([this, peer] {
                const std::string answer = m_Answer(Receive(peer));
                // send may take just a part, so the loop goes on from where it stopped.
                // MSG_NOSIGNAL keeps a client that has already hung up from ending the test
                // program with SIGPIPE. An empty answer sends nothing and just closes the
                // connection.
                for (std::size_t sent = 0; sent < answer.size();) {
                    const ssize_t count = send(peer, &answer[sent], answer.size() - sent, MSG_NOSIGNAL);
                    if (count <= 0) break;
                    sent += static_cast<std::size_t>(count);
                }
                close(peer);
            });
    }

    // Reads until the whole request is in, whose size is known once the blank line after the
    // headers has come. If that is at 60 and the body has 7 bytes, the whole is 60 + 4 + 7 = 71.
    // Without a Content-Length among the headers, the request ends at the blank line.
    static std::string Receive(int peer) {
        std::string request;
        std::size_t whole = std::string::npos;
        char buffer[65536];
        while (request.size() < whole) {
            const ssize_t count = recv(peer, buffer, sizeof buffer, 0);
            if (count <= 0) break;
            request.append(buffer, static_cast<std::size_t>(count));
            const std::size_t end = request.find("\r\n\r\n");
            if (end == std::string::npos) continue;
            const std::size_t length = request.find("Content-Length: ");
            whole = end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
        }
        return request;
    }

    Answer m_Answer;
    int m_Socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::string m_Url;
    // Guards m_IsReleased, which connection threads read and the test's thread sets.
    std::mutex m_Lock;
    std::condition_variable m_Changed;
    bool m_IsReleased = false;
    std::vector<std::thread> m_Connections;
    std::thread m_Thread;
};

}  // namespace zel
