/*
 * Reads HTTP/1.1 requests from loopback sockets, hands each to one callback and writes back what
 * it returns. A single thread accepts peers and gives each a thread, which reads, answers and
 * reads again until the peer leaves or a limit is passed. While the server runs, the accepting
 * thread alone adds and removes connections; the others tell it through two atomic flags when they
 * are idle or done. Stopping wakes each thread by shutting its socket down, then joins it.
 */
#include "http_server.h"

#include <arpa/inet.h>
#include <malloc.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <charconv>
#include <chrono>

#include "engine/base/checked.h"
#include "engine/base/log.h"
#include "engine/base/url.h"

namespace zel {

namespace {

constexpr std::size_t kLongestHead = 64 << 10, kLongestBody = 16 << 20, kMostConnections = 256;
// Short requests always find room. The long ones share theirs, so that no crowd of them takes all memory.
constexpr std::size_t kShort = 1 << 20, kMostHeld = 64 << 20;
constexpr std::chrono::seconds kLongestRequest{60};

// send may take only part of the bytes, so the rest is offered again. MSG_NOSIGNAL turns a
// vanished peer into a false here instead of a SIGPIPE for the process.
bool SendAll(int socket, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t sent = send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
    return true;
}

// Counts what a request holds, and gives it back at its end.
struct Share {
    std::atomic<std::size_t>& held;
    std::size_t own = 0;
    bool Take(std::size_t bytes) {
        if (bytes <= kShort) return true;
        // Counted even when the answer is no, since the destructor gives back just what own says.
        // With bodies of 16 MiB, four bring the count to 64 MiB and pass; a fifth makes 80 and is
        // refused.
        own += bytes;
        return held.fetch_add(bytes) + bytes <= kMostHeld;
    }
    ~Share() {
        held -= own;
        if (own > 0) malloc_trim(0);  // big ones are rare, and their memory would stay for good
    }
};

}  // namespace

// Reads one request; false when the peer is gone, talks nonsense, takes too long or when too much is on its way.
bool HttpServer::Receive(int socket, WebRequest& request) {
    std::string data;
    char buffer[16 << 10];
    // Each recv has its own timeout, but a peer that sends a byte now and then would never reach
    // it, so head and body together get 60 seconds. Waiting for the first byte doesn't count.
    std::optional<std::chrono::steady_clock::time_point> end_of_patience;  // from the first byte on
    const auto more = [&] {
        const ssize_t count = recv(socket, buffer, sizeof buffer, 0);
        const auto now = std::chrono::steady_clock::now();
        if (count <= 0 || now > end_of_patience.value_or(now)) return false;
        if (!end_of_patience) end_of_patience = now + kLongestRequest;
        data.append(buffer, static_cast<std::size_t>(count));
        return true;
    };
    std::size_t end;
    while ((end = data.find("\r\n\r\n")) == data.npos)
        if (data.size() > kLongestHead || !more()) return false;

    const std::string_view head = std::string_view(data).substr(0, end);
    std::size_t at = head.find("\r\n");
    const std::string_view first = head.substr(0, at);
    // For "GET /a?b=1 HTTP/1.1" target is 4 and protocol 10, which leaves "a?b=1" as the path.
    // Without a space find gives npos, and adding 1 makes that 0.
    const std::size_t target = first.find(' ') + 1, protocol = first.rfind(' ');
    if (target == 0 || protocol <= target || first[target] != '/') return false;
    request.method = first.substr(0, target - 1);
    const std::string_view path = first.substr(target + 1, protocol - target - 1);
    const std::size_t mark = path.find('?');
    request.path = UrlUnescape(path.substr(0, mark));
    // Stays encoded: Query has to split at & and = before it decodes, or an escaped one inside a
    // value would cut it.
    if (mark != path.npos) request.query = path.substr(mark + 1);
    while (at != head.npos) {
        const std::size_t next = head.find("\r\n", at + 2);
        const std::string_view line = head.substr(at + 2, next == head.npos ? next : next - at - 2);
        const std::size_t colon = line.find(':');
        if (colon != line.npos) {
            const std::size_t value = line.find_first_not_of(' ', colon + 1);
            request.headers.Set(line.substr(0, colon), std::string(value == line.npos ? "" : line.substr(value)));
        }
        at = next;
    }
    std::size_t length = 0;
    if (const std::string* text = request.headers.Find("Content-Length"))
        std::from_chars(text->data(), text->data() + text->size(), length);
    if (length > kLongestBody) return false;
    Share share{m_Held};
    if (!share.Take(length)) return false;
    data.erase(0, end + 4);
    data.reserve(length);
    while (data.size() < length)
        if (!more()) return false;
    data.resize(length);
    request.body = std::move(data);
    return true;
}

std::string WebRequest::Query(std::string_view name) const {
    for (std::size_t at = 0; at < query.size();) {
        const std::size_t end = std::min(query.find('&', at), query.size());
        const std::string_view pair = std::string_view(query).substr(at, end - at);
        const std::size_t mark = pair.find('=');
        if (mark != pair.npos && pair.substr(0, mark) == name) return UrlUnescape(pair.substr(mark + 1));
        at = end + 1;
    }
    return "";
}

HttpServer::HttpServer(int port, Answer answer, bool any_will_do) : m_Answer(std::move(answer)) {
    m_Socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(m_Socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);  // this machine only
    socklen_t size = sizeof address;
    const auto listens = [&] {
        return bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size) == 0 && listen(m_Socket, SOMAXCONN) == 0;
    };
    bool is_done = listens();
    if (!is_done && any_will_do) {
        address.sin_port = 0;
        is_done = listens();
    }
    if (!is_done) {
        // No destructor runs for an object whose constructor throws, so the socket is closed here.
        close(m_Socket);
        throw Error(fmt::format("port {} is taken", port));
    }
    // With port 0 the system has picked one, and it is asked here which.
    getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
    m_Port = ntohs(address.sin_port);
    m_Thread = std::thread([this] { Accept(); });
}

HttpServer::~HttpServer() {
    // Set before the shutdown, which makes accept4 fail: Accept then finds the flag and ends. Its
    // thread is joined before the list is walked, because until then it could still change it.
    m_Stops = true;
    shutdown(m_Socket, SHUT_RDWR);
    m_Thread.join();
    close(m_Socket);
    for (Connection& connection : m_Connections) {
        if (!connection.done) shutdown(connection.socket, SHUT_RDWR);
        connection.thread.join();
        close(connection.socket);
    }
}

void HttpServer::Accept() {
    while (!m_Stops) {
        const int peer = accept4(m_Socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (peer < 0) {  // somebody left again, or there are too many just now
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            continue;
        }
        // A thread sets done last, so join hardly waits. The socket is closed only afterwards,
        // lest its number go to a new peer while the old thread still uses it.
        m_Connections.remove_if([](Connection& connection) {
            if (!connection.done) return false;
            connection.thread.join();
            close(connection.socket);
            return true;
        });
        // Whoever says nothing, or not all, makes room: the oldest first.
        if (m_Connections.size() >= kMostConnections) {
            // New connections go to the end of the list, so the first idle one is the oldest. It
            // leaves the list at a later accept, once its thread is done.
            const auto idle = std::ranges::find_if(m_Connections, [](Connection& each) { return each.is_idle.load(); });
            if (idle == m_Connections.end()) {
                close(peer);
                continue;
            }
            idle->is_idle = false;
            shutdown(idle->socket, SHUT_RDWR);
        }
        const timeval patience{30, 0};
        setsockopt(peer, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const int at_once = 1;  // else a body waits 40 ms until its head is acknowledged
        setsockopt(peer, IPPROTO_TCP, TCP_NODELAY, &at_once, sizeof at_once);
        // A list keeps its elements in place, so the thread's reference holds while others come
        // and go.
        Connection& connection = m_Connections.emplace_back();
        connection.socket = peer;
        connection.thread = std::thread([this, &connection] {
            Serve(connection);
            shutdown(connection.socket, SHUT_RDWR);
            connection.done = true;
        });
    }
}

void HttpServer::Serve(Connection& connection) {
    const int socket = connection.socket;
    for (WebRequest request; Receive(socket, request); request = {}, connection.is_idle = true) {
        connection.is_idle = false;
        // Runs on several threads at once, so the callback has to lock what it shares. An
        // exception that left it would end the program, as nothing here catches it.
        const WebResponse response = m_Answer(request);
        // Waits in steps of 20 ms so that a stopping server isn't held up by a long delay.
        for (float waited = 0; waited < response.delay && !m_Stops; waited += 0.02f)
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        if (response.silent) return;
        std::string head = fmt::format("HTTP/1.1 {} {}\r\n", response.status, response.status < 400 ? "OK" : "Error");
        for (const auto& [name, value] : response.headers) head += name + ": " + value + "\r\n";
        // Tells the full size even when cut is smaller: with 1000 bytes and a cut of 100 the peer
        // expects 1000, gets 100 and sees the connection end.
        head += fmt::format("Content-Length: {}\r\n\r\n", response.body.size());
        if (!SendAll(socket, head) || !SendAll(socket, std::string_view(response.body).substr(0, response.cut))) return;
        if (response.cut < response.body.size()) return;
    }
}

}  // namespace zel
