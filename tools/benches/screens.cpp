#include <malloc.h>

#include "benches/bench.h"
#include "driver.h"

// Opens every screen. `open_ms` is the slowest, without its pictures; `leak_KB` what 10,000 times open and close leave.
BENCH(screens) {
    Client client;
    client.logIn();
    const std::vector<std::string> names = screenNames();
    const auto openAndClose = [&](const std::string& name) {
        const Value sample = sampleOf(name);
        const double began = seconds();
        g_openDlgWithName(name, DlgManager::_window, sample);
        client.stage().arrange();
        const double ended = seconds();
        g_manager->cleanAll();
        client.advance(0);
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
    const double before = inUse();
    for (size_t i = 0; i < 10000; i++) openAndClose(names[i % names.size()]), client.sent(), client.toasts();
    figure("leak_KB", inUse() - before);
}
