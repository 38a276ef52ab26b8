// Large data that a server could send. The time for each should grow only in proportion to its length.
//   invisible_ms  a text of 90 KB without visible letters, in a box of one line
//   colours_ms    15,000 line breaks, each with a colour
//   unknown_ms    a million unknown messages
#include "benches/bench.h"
#include "driver.h"
#include "kit/rich_text.h"

static double millisecondsOf(const Fn& run) {
    const double began = seconds();
    run();
    return (seconds() - began) * 1000;
}

BENCH(outside) {
    Client client;
    onReport = nullptr;
    const auto shown = [&](const Size& box, const std::string& markup) {
        Node& label = client.stage().root.add(std::make_unique<Node>(Node::Kind::Text));
        label.setWrap(box.height > 100).setSize(box.width, box.height);
        return millisecondsOf([&] {
            setRich(label, markup);
            client.stage().arrange();
            label.pieces();
            label.remove();
        });
    };
    std::string invisible(100, 'a'), colours;
    for (int i = 0; i < 30000; i++) invisible += "\u200B";
    for (int i = 0; i < 15000; i++) colours += "#C(#FF0000)\n";
    figure("invisible_ms", shown({300, 40}, invisible));
    figure("colours_ms", shown({300, 200}, colours));
    figure("unknown_ms", millisecondsOf([] {
               for (int i = 0; i < 1000000; i++) deliver(20000 + i, "\x08");
           }));
}
