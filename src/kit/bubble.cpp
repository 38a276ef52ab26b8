#include "kit/bubble.h"

#include <algorithm>

#include "kit/rich_text.h"
#include "platform/widgets/stage.h"

static constexpr struct {
    const char* panel;
    Point towards;
    float distance;  // leaves the hand visible
} SIDES[] = {
    {"Panel_up", {0, 1}, 84}, {"Panel_down", {0, -1}, 148}, {"Panel_left", {-1, 0}, 84}, {"Panel_right", {1, 0}, 108}};

void showBubble(Node& holder, const char* layout, int64_t side, std::string_view text) {
    Node& bubble = holder.show(widgetFrom(Words{"res/ccs/", layout, ".csb"}.text, "Panel_bubble"));
    int64_t number = 0;
    for (const auto& one : SIDES) {
        Node& panel = bubble[one.panel].setVisible(++number == side);
        if (panel.visible()) setRich(panel["Text_Event"], text);
    }
}

bool turnsHandUp(Point onStage) { return onStage.y < 100; }
bool turnsHandLeft(Point onStage) { return Stage::current()->size().width - onStage.x < 80; }

void placeBubble(Node& holder, Point onStage, const Node* clearOf) {
    constexpr float MARGIN = 10, TITLE = 50;                           // TITLE: a window's title stands out above it
    const float above = turnsHandUp(onStage) ? SIDES[1].distance : 0;  // as far as the hand reaches
    const float left = turnsHandLeft(onStage) ? SIDES[3].distance : 0;
    const Point at = holder.fromStage(onStage);
    const auto along = [&](float middle, float towards, float distance, float length, float room) {
        const float start = middle - length / 2 + towards * (distance + length / 2);
        return std::max(MARGIN, std::min(start, room - length - MARGIN));
    };
    const auto outOf = [&](const Node& window, float towards, float height) {  // 0 if there is no room beside it
        const float edge = holder.fromStage(window.toStage({0, towards > 0 ? window.size().height : 0})).y;
        const float room = towards > 0 ? holder.size().height - edge : edge;
        const float gap = towards > 0 ? TITLE : MARGIN;
        return towards != 0 && room >= height + gap + MARGIN ? (edge - at.y) * towards + gap : 0;
    };
    for (const auto& [name, towards, distance] : SIDES) {
        Node* const panel = holder.find(name);
        if (!panel || !panel->visible()) continue;
        const Size size = panel->size();
        const float clear = std::max({distance, towards.y > 0 ? above : 0, towards.x < 0 ? left : 0});
        const float height = clearOf ? std::max(clear, outOf(*clearOf, towards.y, size.height)) : clear;
        panel->setPosition(along(at.x, towards.x, clear, size.width, holder.size().width),
                           along(at.y, towards.y, height, size.height, holder.size().height));
    }
}
