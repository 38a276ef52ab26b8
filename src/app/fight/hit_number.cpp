#include "app/fight/hit_number.h"

#include <algorithm>
#include <cmath>

#include "platform/random.h"
#include "platform/widgets/stage.h"
#include "tables/skill.h"

namespace {
enum { Missed = 1, Critical, Absorbed, Immune };
enum class Way { Rise, Fall, Pop };

void show(Node& on, Point at, Way way, const char* style, const Words& text, float size = 1, double after = 0,
          Color color = {0, 0, 0, 0}) {
    const float edge = (way == Way::Pop ? 125 : 80) * size;  // as far as a number reaches to its sides
    const float left = on.fromStage({0, 0}).x + edge,        // the camera may look at a part of the field only
        right = on.fromStage({Stage::current()->size().width, 0}).x - edge;
    if (left < right) at.x = std::clamp(at.x, left, right);
    const float beside = size < 1 ? 60 : 120;                    // large ones reach over their neighbours
    for (size_t i = 0; i < on.children.size() && i < 40; i++) {  // above what starts there at the same time
        const Node& other = *on.children[i];
        if (other.name == "number" && std::abs(other.position().x - at.x) < beside &&
            std::abs(other.position().y - at.y) < 40 * size) {
            size = std::min(size, .75f);
            at.y = other.position().y + 40 * size;
        }
    }
    auto made = std::make_unique<Node>(Node::Kind::Text);
    made->name = "number";
    made->setStyle(style).setText(text).setAnchor(.5f, .5f);
    if (color.a) made->setColor(color);
    Node& node = on.add(std::move(made), 10000);
    node.setPosition(at).setOpacity(after > 0 ? 0 : 1);
    std::vector<Action> moves, looks;
    const auto steps = [](std::initializer_list<Action> all) { return sequence(std::vector<Action>(all)); };
    const float aside = randomNumber(0, 1) ? 100 : -100;
    Action all = wait(0);
    if (way == Way::Rise) {
        node.setScale(.8f * size);
        all = together({steps({scaleTo(1.1f * size, .12), scaleTo(size, .08), wait(.3), fadeTo(0, .25)}),
                        steps({wait(.22), eased(moveBy({0, 90}, .53), Ease::Out)})});
    } else if (way == Way::Fall) {  // thrown up to one side
        node.setScale(1.4f * size);
        const Point up{at.x, at.y + 100}, over{at.x + aside * .6f, at.y + 100}, down{at.x + aside * .8f, at.y - 40};
        all = together(
            {steps({scaleTo(size, .1), wait(.3), fadeTo(0, .25)}), steps({wait(.22), curveTo(up, over, down, .5)})});
    } else {
        node.setScale(.01f);
        const float rise = float(35 + randomNumber(1, 60));
        all = steps({wait(.1), together({moveBy({0, rise}, .01), scaleTo(1.25f * size, .05)}), scaleTo(size, .12),
                     wait(.4), fadeTo(0, .3)});
    }
    node.run(steps({wait(after), fadeTo(1, 0), all, call([&node] { node.remove(); })}));
}
}  // namespace

void showHit(Node& on, Point at, int side, const battle::Target& target, int64_t amount, const Share& share,
             int64_t effect) {
    constexpr int64_t healing = 6;                                   // the colour of its numbers
    const float size = share.segments * share.parts > 1 ? .65f : 1;  // many come at once
    bool critical = false;
    for (const battle::Flag& flag : target.flag) critical |= flag.flag == Critical;
    if (amount != 0 && !critical)
        show(on, at, amount > 0 ? Way::Rise : Way::Fall, amount > 0 ? "heal" : "hit", {amount > 0 ? "+" : "", amount},
             size);
    int lines = 0;
    for (const battle::Flag& flag : target.flag) {
        const Point above{at.x + float(side > 0 ? -20 : 20), at.y + 44.f * float(lines)};
        if (flag.flag == Missed) {
            if (share.last()) show(on, above, Way::Rise, "word", "闪避");
        } else if (flag.flag == Critical) {
            if (amount) show(on, above, Way::Pop, "crit", {"暴击 ", amount}, size);
        } else if (flag.value <= 0) {
            continue;
        } else if (flag.flag == Immune) {
            show(on, above, Way::Rise, "word", "免疫");
        } else if (flag.flag == Absorbed) {
            const int64_t part = share.segments > 1 ? flag.value / share.segments / share.parts : flag.value;
            show(on, above, Way::Pop, "word", {"吸收 ", part}, size);
        } else {
            show(on, above, Way::Rise, g_tab<TAB_Effect>(effect)->ColourID == healing ? "heal" : "hit", flag.value);
        }
        lines++;
    }
}

void showBuff(Node& on, Point at, int64_t buff, double after) {
    static constexpr Color colors[] = {{0xE0, 0xD8, 0x53}, {0x55, 0xDD, 0x6F}, {0xCF, 0xCF, 0xCF}};
    const auto row = g_tab<TAB_Buffer>(buff);
    Node& sign = on.add(std::make_unique<Node>(Node::Kind::Image), 10000);
    sign.setPicture({"buff_image_", row->Type, ".png"}).setPosition(at.x, at.y - 60).setScale(.8f);
    sign.run(sequence({scaleTo(1.3f, .2), wait(.12), scaleTo(.7f, .07), wait(.1),
                       together({fadeTo(0, .25), moveBy({0, 60}, .25)}), call([&sign] { sign.remove(); })}));
    if (row->IsShow != 1) return;
    show(on, at, Way::Rise, "buff", row->s_Show, 1, after, colors[row->Flag >= 0 && row->Flag <= 2 ? row->Flag : 0]);
}
