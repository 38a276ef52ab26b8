#include "kit/marquee.h"

#include "kit/rich_text.h"

void runLine(Node& label, std::string_view line, Fn then) {
    constexpr double CROSSING = 4;
    const Size window = label.parent->size();
    setRich(label, line, {.outline = {19, 19, 19}});
    const float width = label.setSize(-1, -1).wanted().width, way = width + window.width;
    const Point start{window.width, window.height / 2};
    label.setSize(width, -1).setAnchor(0, .5f).setPosition(start);
    label.run(sequence({moveBy({-way, 0}, CROSSING * way / window.width), call([&label, start, then = std::move(then)] {
                            label.setPosition(start);
                            then();
                        })}));
}
