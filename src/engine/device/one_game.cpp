/*
 * Lets one game run per user and data folder, by binding a local socket name that only one program
 * can hold at a time. A later start finds the name taken, sends its link there and gives up once
 * it gets an answer. That answer comes from ListenToOtherStarts, so the running game has to call
 * it often: a start waits two seconds for each answer and begins no new try after ten.
 */
#include "engine/device/one_game.h"

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <chrono>
#include <cstring>

#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/draw/screen.h"
#include "engine/net/files.h"
#include "engine/net/hash.h"

namespace zel {

namespace {

constexpr int kPatience = 2000;  // milliseconds
int g_Listener = -1;

// A name without a file, which the system forgets with the program.
socklen_t Address(sockaddr_un& address) {
    // The first byte of the path stays zero, which marks a name in the abstract namespace. There
    // every byte within the length counts, so the size returned ends with the name and leaves out
    // the unused rest.
    address = {};
    address.sun_family = AF_UNIX;
    const std::string name = fmt::format("zelvane-{}-{}", getuid(), Hex(Md5(DataFolder().Path())));
    std::memcpy(address.sun_path + 1, name.data(), name.size());
    return static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + name.size());
}

// Another user can take an abstract name too. The kernel vouches for the user id here, not the
// other program.
bool IsOwn(int socket) {
    ucred peer{};
    socklen_t size = sizeof peer;
    return getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == getuid();
}

std::string Receive(int socket) {
    char buffer[4096];
    pollfd wait{socket, POLLIN, 0};
    // Time running out, an error and a closed connection all give an empty string.
    const ssize_t count = poll(&wait, 1, kPatience) > 0 ? recv(socket, buffer, sizeof buffer, 0) : 0;
    return std::string(buffer, static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
}

enum class Handed { Over, NobodyThere, Stranger };
Handed HandOver(const std::string& link) {
    const int peer = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    sockaddr_un address;
    const socklen_t size = Address(address);
    Handed result = Handed::NobodyThere;
    if (connect(peer, reinterpret_cast<sockaddr*>(&address), size) == 0) {
        if (!IsOwn(peer))
            result = Handed::Stranger;
        else if (send(peer, (link + '\n').data(), link.size() + 1, MSG_NOSIGNAL) > 0 && !Receive(peer).empty())
            result = Handed::Over;
    }
    close(peer);
    return result;
}

}  // namespace

bool BeginOnlyGame(const std::string& link) {
    sockaddr_un address;
    const socklen_t size = Address(address);
    // It may just be beginning, or just ending. One that hangs never answers.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (std::chrono::steady_clock::now() < end) {
        // Non-blocking, so that accept4 returns at once in a frame in which nobody calls.
        const int listener = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) == 0 && listen(listener, 8) == 0) {
            g_Listener = listener;
            return true;
        }
        close(listener);
        const Handed handed = HandOver(link);
        if (handed == Handed::Over) return false;
        // The game runs all the same, but g_Listener stays -1 and later starts can't reach it.
        if (handed == Handed::Stranger) {
            LogWarning("another user stands in the way of later starts");
            return true;
        }
        // Nobody answered, perhaps because the other game is just ending; the next round may get
        // the name.
        usleep(20'000);
    }
    LogError("a game of this home runs already and doesn't answer");
    return false;
}

void ListenToOtherStarts() {
    const int peer = g_Listener < 0 ? -1 : accept4(g_Listener, nullptr, nullptr, SOCK_CLOEXEC);
    if (peer < 0) return;
    if (IsOwn(peer)) {
        std::string link = Receive(peer);
        if (!link.empty()) {
            // HandOver adds a newline, so even an empty link arrives as one byte and differs from
            // nothing received.
            link.pop_back();
            // Any answer will do, as HandOver only checks that it isn't empty.
            send(peer, "1", 1, MSG_NOSIGNAL);
            if (!link.empty()) Device::TakeLink(link);
            Screen::Raise();
        }
    }
    close(peer);
}

}  // namespace zel
