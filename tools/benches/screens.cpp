#include <malloc.h>

#include "benches/bench.h"
#include "driver.h"

// Opens every screen. `open_ms` is the slowest, without its pictures; `leak_KB` what 10,000 times open and close leave.
BENCH(screens) {
    Client client;
    client.logIn();
    const std::vector<std::string> names = screenNames();
    const auto openAndClose = [&](const std::string& name) {
        const Value sample = sampleOf(name).offered();
        const double began = seconds();
        g_openDlgWithName(name, DlgManager::_window, sample);
        client.stage().arrange();
        const double ended = seconds();
        g_manager->cleanAll();
        client.advance(1 / 60.);
        return (ended - began) * 1000;
    };
    double slowest = 0, all = 0;
    std::string which;
    for (const std::string& name : names) {
        std::vector<double> times;
        for (int i = 0; i < 5; i++) times.push_back(openAndClose(name));
        const double usual = median(times);
        all += usual;
        if (usual > slowest) slowest = usual, which = name;
    }
    figure("open_ms", slowest);
    figure("open_mean_ms", all / double(names.size()));
    fprintf(stderr, "the slowest is %s\n", which.c_str());

    const auto inUse = [] { return double(mallinfo2().uordblks) / 1024; };
    const size_t times = (10000 + names.size() - 1) / names.size();
    const double before = inUse();
    double most = 0;
    which = "none";
    for (const std::string& name : names) {
        const double soFar = inUse();
        for (size_t i = 0; i < times; i++) openAndClose(name), client.sent(), client.toasts();
        if (inUse() - soFar > most) most = inUse() - soFar, which = name;
    }
    figure("leak_KB", inUse() - before);
    fprintf(stderr, "most of it by %s: %.0f\n", which.c_str(), most);
}
