// The practice game server as a program of its own.
#include "practice/server.h"

#include <sys/stat.h>

#include <csignal>
#include <cstdio>

#include "frame/trace.h"
#include "platform/device/file_lock.h"
#include "tables/load.h"

static constexpr char USAGE[] = R"(The practice game as a server: tools/program dev server
  --port 10003 --host 127.0.0.1            only this device can connect, unless the host says more
  --certificate chain.pem --key key.pem    with them the line is encrypted
  --file practice.db                       where progress is kept
  --updates FOLDER                         packages that it offers, VERSION.zip each
  --trace                                  prints what its clients and it say, as docs/protocol.md does
)";
static volatile sig_atomic_t stopped = 0;

int main(int count, char** words) {
    umask(077);  // only the operator may read the saved game
    practice::World::Options game{.file = "practice.db", .seed = uint64_t(time(nullptr))};
    practice::Server::Options net;
    for (int i = 1; i < count; i++) {
        const std::string name = words[i];
        if (name == "--trace") {
            net.traces = tracing = true;
            continue;
        }
        const std::string value = ++i < count ? words[i] : "";
        std::string* const text = name == "--host"          ? &net.host
                                  : name == "--file"        ? &game.file
                                  : name == "--updates"     ? &game.updates
                                  : name == "--certificate" ? &net.certificate
                                  : name == "--key"         ? &net.key
                                                            : nullptr;
        if (value.empty() || (!text && name != "--port")) {
            fprintf(stderr, "%s", USAGE);
            return 1;
        }
        if (text)
            *text = value;
        else
            net.port = atoi(value.c_str());
    }
    const FileLock lock(game.file);
    if (lock.taken()) {
        fprintf(stderr, "%s is in use by another game or server\n", game.file.c_str());
        return 1;
    }
    for (const std::string& fault : loadTables({"src/data"})) fprintf(stderr, "%s\n", fault.c_str());
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopped = 1; });
    practice::World world(game);
    practice::Server server(world, net);
    if (server.address().empty()) return 1;
    printf("%s\n", server.address().c_str());
    fflush(stdout);
    while (!stopped) server.poll(1000);
}
