#pragma once
#include "platform/paint/canvas.h"
#include "platform/widgets/node.h"

// Sparkles that fly off a widget, turn and fade. They stay behind when it moves.
//     Particles::on(node, {.speed = 90, .fall = 600});
class Particles : public Painter {
public:
    struct Style {
        float each = 14;  // particles a second
        float life = .9f, size = 26;
        float speed = 50, fall = 0;  // units a second, and the downward acceleration
        Size around;                 // where they begin, around the widget's middle
    };

    static Node& on(Node&, Style);  // gives the widget back

    void paint(Canvas&, const Node&) override;
    void step(double seconds) override;

private:
    struct Particle {
        Point at, speed;  // on the stage
        float age = 0, angle = 0, turn = 0, size = 0;
    };

    Particles(Node& node, Style style) : _node(node), _style(std::move(style)) {}
    Node& _node;
    const Style _style;
    std::vector<Particle> _all;
    float _due = 0;
    uint32_t _random = 1;  // its own generator: the game's stays untouched
    float random(float least, float most);
};
