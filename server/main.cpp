// The game server's program. It talks to games on this machine only.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/files.h"
#include "game_server.h"
#include "net/connection/own_server.h"

using namespace zel;

// Gives 2 for options it doesn't understand, 1 for a failure, and 0 for a normal end or when it
// leaves the players to a server that is already there.
int main(int count, char** arguments) {
    std::string port, database, games;
    const std::pair<std::string_view, std::string*> options[] = {
        {"--port", &port}, {"--database", &database}, {"--while", &games}};
    // Options come in pairs of name and value, and the program's own name makes the count odd.
    bool is_understood = count % 2 == 1;
    for (int i = 1; i + 1 < count; i += 2) {
        const auto option = std::ranges::find(options, arguments[i], &std::pair<std::string_view, std::string*>::first);
        is_understood &= option != std::end(options);
        if (is_understood) *option->second = arguments[i + 1];
    }
    if (!is_understood || (!port.empty() && !ParseNumber<std::uint16_t>(port))) {
        std::fputs(
            "zelvane-server [--port N] [--database FILE] [--while LOCK]\n"
            "Without a port it takes 8620, or any other when that is somebody else's. Without a file it is the server\n"
            "of this user, whose games find it. It listens on this machine only; others come through a proxy.\n",
            stderr);
        return 2;
    }
    if (!games.empty()) SetLeastLogged(LogLevel::Warning);  // whoever plays has the same terminal
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // Threads inherit this mask, so SIGINT and SIGTERM stay pending until sigtimedwait below
    // fetches them. Otherwise they would end the process before its last copy.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before there are threads
    std::signal(SIGPIPE, SIG_IGN);               // whoever started it has read enough
    try {
        const bool is_own = database.empty();
        if (is_own) {
            const Folder folder = DataFolder();
            folder.Write("server/README", "The game server of this machine keeps its players here.\n");
            database = folder.Path() + "/server/players.db";
        }
        // One server for a file of players: a later one steps back.
        const int own = open((database + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        // The descriptor stays open until the process ends: the kernel drops the lock then, even
        // after a crash, so no stale one is left behind.
        if (own >= 0 && flock(own, LOCK_EX | LOCK_NB) != 0) {
            if (port.empty()) return 0;
            std::fputs("These players have a server already, perhaps that of a game. End the games, and try again.\n",
                       stderr);
            return 1;  // whoever wants a certain port doesn't have it
        }
        constexpr int kUsual = 8620;
        GameServer server(
            database, ParseNumber(port).value_or(kUsual),
            [](const std::string& word) { std::fprintf(stderr, "%s\n", word.c_str()); }, port.empty());
        std::optional<OwnServerNotice> notice;
        if (is_own) notice.emplace(server.Port());
        std::printf("The game server listens on %s\n", server.Url().c_str());
        // A stdout that is a pipe is buffered, and its reader would go on waiting for this line.
        std::fflush(stdout);
        // Every game holds the lock: the server goes with the last one, whichever started it.
        const int lock = games.empty() ? -1 : open(games.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        const timespec second{1, 0};
        constexpr int kBetweenCopies = 600;
        // Each round waits up to a second: a timeout gives -1 and goes on, a signal gives its
        // number and ends the loop.
        for (int time = 0; sigtimedwait(&ends, nullptr, &second) < 0; ++time) {
            // Succeeds only when no game holds the lock any longer.
            if (lock >= 0 && flock(lock, LOCK_EX | LOCK_NB) == 0) break;
            // The first copy comes after about a second, at time 0, the next ones some ten minutes
            // apart; a stumble in between brings one at the next round.
            if (time % kBetweenCopies == 0 || server.HasStumbled()) server.KeepCopy();
        }
        server.KeepCopy();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
