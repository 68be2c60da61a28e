// The game server's program. It talks to games on this machine only.
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "engine/base/log.h"
#include "engine/net/files.h"
#include "game_server.h"

using namespace zel;

int main(int count, char** arguments) {
    int port = 8620;
    std::string database;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view name = arguments[i];
        if (name == "--port") port = std::atoi(arguments[i + 1]);
        if (name == "--database") database = arguments[i + 1];
    }
    if (count > 1 && count % 2 == 0) {
        std::fputs("zelvane-server [--port 8620] [--database FILE]\n", stderr);
        return 2;
    }
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before there are threads
    try {
        if (database.empty()) {
            const Folder folder = DataFolder();
            folder.Write("server/README", "The game server of this machine keeps its players here.\n");
            database = folder.Path() + "/server/players.db";
        }
        const GameServer server(database, port);
        std::printf("The game server listens on %s\n", server.Url().c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
