// Processor time for a second in which the player does nothing, measured without a graphics card when nothing changes
// any more:
//   popup_ms  a popup over a page
//   list_ms   a page with a list
//   city_ms   the town, where much moves all the time
#include <GLES2/gl2.h>

#include "benches/bench.h"
#include "driver.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"

BENCH(idle) {
    Client client;
    client.logInVeteran();
    Canvas canvas;
    const auto play = [&](int frames) {
        const double began = processorSeconds();
        for (int i = 0; i < frames; i++) {
            client.advance(1 / 60.);
            canvas.begin(client.stage().size(), 1);
            draw(client.stage().root, canvas);
            canvas.end();
            glFinish();
        }
        return (processorSeconds() - began) * 1000;
    };
    const auto measure = [&](const char* name) {
        play(180);
        std::vector<double> all;
        for (int i = 0; i < 5; i++) all.push_back(play(60));
        figure(name, median(all));
    };
    client.enterCity();
    measure("city_ms");
    client.open("UIBag");
    measure("list_ms");
    client.openSample("UITipsItem");
    measure("popup_ms");
}
