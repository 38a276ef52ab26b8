#include "kit/scenery.h"

#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "platform/device/files.h"
#include "platform/widgets/stage.h"
#include "tables/fight.h"

namespace {
constexpr float STRIP_WIDTH = 2180;

// The stand-in of a strip is only as wide as the screen: its horizon passes by, in turn with its mirror image.
void paint(Node& strip, const Words& picture) {
    if (!g_getdecode(picture.text).empty()) return strip.setPicture(picture).setScale(1).clear();
    float mirror = 1;
    for (const auto& horizon : strip.children)
        for (const auto& tile : horizon->children)
            tile->setPicture(picture).setScale(std::exchange(mirror, -mirror), 1);
}
// Two copies of a strip follow each other; `seconds` is what one takes to pass.
constexpr struct {
    const char *widgets, *pictures;
    double seconds;
} STRIPS[] = {{"Image_fight_up_", "res/map/map_up_", 60}, {"Image_fight_down_", "res/map/map_down_", 12}};

void scroll(Node& strip, double seconds) {
    const float from = strip.position().x;
    strip.run(repeat(during(seconds * 2, [&strip, from](float part) {
        const float x = from - 2 * STRIP_WIDTH * part;
        strip.setPosition(x > -STRIP_WIDTH ? x : x + 2 * STRIP_WIDTH, strip.position().y);
    })));
}
// A strip stays before the land behind it, and as high, when the window changes.
void keepWithLand(Node& strip) {
    const Size screen = strip.parent->size();
    const float high = strip.picture().empty() ? std::max(screen.width / 720, screen.height / 1280) : 1;
    if (strip.position().y == screen.height / 2 && strip.scale().y == high) return;
    strip.setPosition(strip.position().x, screen.height / 2).setScale(1, high);
}
}  // namespace

void drawChapterMap(Node& layout) {
    const int64_t map = idleChapter()->MapID;
    layout["Image_map"].setPicture({"res/map/map_up_", map, ".png"});
    layout["Image_fight_front"].setPicture({"res/map/map_front_", map, ".png"});
    for (const auto& strip : STRIPS)
        for (int copy = 1; copy <= 2; copy++) paint(layout[{strip.widgets, copy}], {strip.pictures, map, ".png"});
}

void scrollChapterMap(Node& layout, bool moving) {
    for (const auto& strip : STRIPS)
        for (int copy = 1; copy <= 2; copy++) {
            Node& widget = layout[{strip.widgets, copy}];
            if (!widget.arrangement().moved) widget.setPosition(STRIP_WIDTH * float(copy - 1), widget.position().y);
            widget.stopAll();
            widget.every(0, [&widget] { keepWithLand(widget); });
            if (moving) scroll(widget, strip.seconds);
        }
}

void drawScenery(Node& layout, int64_t ground) {
    const auto row = g_tab<TAB_FightGround>(g_tab<TAB_FightGround>(ground) ? ground : FIGHT_TYPE_1001);
    layout["Image_map"].setPicture({"res/images/UIFight/fight_bg_", row->Ground, ".png"});
    if (!marlo()) return;
    drawChapterMap(layout);
    scrollChapterMap(layout, true);
}
