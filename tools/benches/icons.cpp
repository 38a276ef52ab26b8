#include <GLES2/gl2.h>

#include <algorithm>

#include "benches/bench.h"
#include "driver.h"
#include "kit/icon.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"
#include "platform/xml.h"

// Making one icon, and a frame while the bag scrolls through 2,000 items of every kind.
BENCH(icons) {
    Client client;
    const auto items = g_tabSrc<TAB_Item>();
    std::vector<int64_t> all;
    for (size_t i = 0; all.size() < 2000; i += 389)
        if (const TAB_Item& item = items[i % items.size()]; item.ButtonType) all.push_back(item.id);

    Stage& stage = client.stage();
    Node& slot = stage.root.add(std::make_unique<Node>());
    std::vector<double> makes;
    for (int round = 0; round < 20; ++round) {
        const double start = seconds();
        for (const int64_t id : all) slot.add(itemIcon(id, 12));
        slot.setSize(120, 120);
        stage.arrange();
        makes.push_back((seconds() - start) * 1e6 / double(all.size()));
        slot.clear();
        stage.frame(0);
    }
    figure("icon_us", median(makes));

    const XmlFile grid("bag", R"(<Layout>
        <ListView name="ListView_equip" width="680" height="960" columns="5" gap="16">
          <Panel width="120" height="120"/>
        </ListView></Layout>)");
    Node& bag = stage.root.add(readLayout(grid)).setFill();
    Node& list = bag["ListView_equip"];
    list.fill(all, [](Node& cell, int64_t id) { cell.show(itemIcon(id, 12)); });
    Canvas canvas;
    std::vector<double> frames, steps, walks;
    constexpr int COUNT = 600;
    for (int frame = 0; frame < COUNT; ++frame) {
        const double start = seconds();
        list.scrollTo(frame * 100. / 1500);  // some 2,000 units a second
        stage.frame(1 / 60.);
        const double stepped = seconds();
        canvas.begin(stage.size(), 1);
        draw(stage.root, canvas);
        const double walked = seconds();
        canvas.end();
        glFinish();
        if (frame < 60) continue;
        frames.push_back((seconds() - start) * 1000);
        steps.push_back((stepped - start) * 1000);
        walks.push_back((walked - stepped) * 1000);
    }
    figure("scroll_ms", median(frames));
    std::sort(frames.begin(), frames.end());
    figure("slow_ms", frames[frames.size() * 95 / 100]);  // frames in which a new row appears
    figure("step_ms", median(steps));
    figure("walk_ms", median(walks));
}
