// The practice game runs within the client's frames. This measures the veteran's slowest request, including saving, and
// the cost of a frame without requests.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <utility>

#include "benches/bench.h"
#include "practice/people.h"
#include "practice_requests.h"
#include "proto/login.h"
#include "tables/load.h"

namespace {
struct Step {
    const char* request;
    double seconds;
};

// Sends every request with plausible ids: 1, the best hero, a spare hero, an item and the stage.
std::vector<Step> play(const std::string& file, double& idleFrame) {
    int64_t now = 1700000000;
    practice::World world({.file = file, .clock = [&] { return now; }, .veteran = true});
    practice::Session session(world);
    const auto send = [&](const auto& request) {
        world.take(session, uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
    };
    send(login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
    send(player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = "提灯人", .configid = 1});
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    const practice::Role& role = *session.role;
    const lineup::Lineup line = role.lineup(MAIN_LINEUP);

    std::vector<Step> steps;
    for (const MessageType* type : requestsInTheScene())
        for (const int64_t subject : {int64_t(1), line.heroid[1], role.heroes.back().id, role.items.front().id,
                                      role.player.levelid, int64_t(1001)}) {
            const std::string body =
                filledRequest(*type, [first = subject]() mutable { return std::exchange(first, 1); });
            session.role->setLineup(line);
            session.out.clear();
            now++;
            const double start = seconds();
            world.take(session, uint32_t(type->id), body);
            steps.push_back({type->name, seconds() - start});
        }

    const double start = seconds();
    for (int frame = 0; frame < 600; frame++) {
        now += frame % 60 == 0;
        world.tick(session);
    }
    idleFrame = (seconds() - start) / 600;
    return steps;
}
}  // namespace

BENCH(practice) {
    loadTables({"src/data"});
    const double start = seconds();
    practice::people(1);
    figure("roster_ms", (seconds() - start) * 1e3);  // needed once for each server whose players are shown
    const std::string file = std::filesystem::temp_directory_path() / ("bench" + std::to_string(getpid()) + ".db");
    std::vector<std::vector<Step>> games;  // the same game three times; each step is measured by its median
    double idleFrame = 0;
    for (int i = 0; i < 3; i++) {
        games.push_back(play(file, idleFrame));
        for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file + part);
    }
    std::vector<Step> steps = games[0];
    for (size_t i = 0; i < steps.size(); i++)
        steps[i].seconds = median({games[0][i].seconds, games[1][i].seconds, games[2][i].seconds});
    std::sort(steps.begin(), steps.end(), [](const Step& a, const Step& b) { return a.seconds > b.seconds; });
    for (size_t i = 0; i < (arguments.empty() ? 1 : 30); i++)  // with any argument, more of them
        fprintf(stderr, "%.2f ms %s\n", steps[i].seconds * 1e3, steps[i].request);
    figure("request_ms", steps[0].seconds * 1e3);
    figure("idle_frame_us", idleFrame * 1e6);
}
