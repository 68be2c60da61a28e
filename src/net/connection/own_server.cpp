/*
 * Lets a game find the server of the same user through a small file in the data folder. The server
 * writes its port there and keeps the file locked while its notice object lives; the reader takes
 * the port only if somebody holds that lock.
 */
#include "net/connection/own_server.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/files.h"

namespace zel {

namespace {

constexpr const char* kNotice = "server/port";

std::string PathOfNotice() { return DataFolder().Path() + "/" + kNotice; }

// Start and length stay zero, which covers the file to its end however long it grows.
struct flock WholeFile() {
    struct flock whole {};
    whole.l_type = F_WRLCK;
    whole.l_whence = SEEK_SET;
    return whole;
}

}  // namespace

// A server that was killed leaves its notice, and soon its port may be somebody else's: only a lock that is held
// counts.
std::string OwnServerUrl() {
    int port = 0;
    if (const int file = open(PathOfNotice().c_str(), O_RDWR | O_CLOEXEC); file >= 0) {
        struct flock held = WholeFile();
        char text[16];
        const ssize_t size = read(file, text, sizeof text);
        // The query overwrites the type with F_UNLCK when no lock is in the way, so any other type
        // means a running server.
        if (size > 0 && fcntl(file, F_OFD_GETLK, &held) == 0 && held.l_type != F_UNLCK)
            port = ParseNumber(std::string_view(text, static_cast<std::size_t>(size))).value_or(0);
        close(file);
    }
    constexpr int kNobody = 1;
    return fmt::format("http://127.0.0.1:{}/", port > 0 ? port : kNobody);
}

OwnServerNotice::OwnServerNotice(int port) {
    DataFolder().Write(kNotice, "");  // makes the folder
    m_File = open(PathOfNotice().c_str(), O_RDWR | O_TRUNC | O_CLOEXEC, 0600);
    struct flock whole = WholeFile();
    const std::string text = std::to_string(port);
    // This kind of lock belongs to the open file, not to the process: it lasts until m_File is
    // closed.
    if (m_File < 0 || fcntl(m_File, F_OFD_SETLK, &whole) != 0 ||
        write(m_File, text.data(), text.size()) != static_cast<ssize_t>(text.size()))
        LogError("{} can't be written: games won't find their server", PathOfNotice());
}
OwnServerNotice::~OwnServerNotice() {
    // The name goes first, while the lock is still held.
    unlink(PathOfNotice().c_str());
    close(m_File);
}

}  // namespace zel
