#pragma once
#include "platform/paint/canvas.h"
#include "platform/widgets/node.h"

// Small pictures that fly off a widget, turn and fade: sparkles, dust, confetti. They stay behind when it moves.
//     Particles::on(node, {.picture = "look/coin", .fall = 600});
class Particles : public Painter {
public:
    struct Style {
        std::string picture = "look/sparkle";
        float each = 14;  // particles a second
        float life = .9f, size = 26;
        float speed = 50, fall = 0;         // units a second, and the downward acceleration
        float direction = 0, spread = 360;  // degrees, clockwise from the top
        float turn = 90;                    // degrees a second, at most
        Size around;                        // where they begin, around the widget's middle
        Color from{255, 255, 255}, to{255, 215, 102, 0};
        int count = 0;  // the total number of particles; 0: they never end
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
    int _made = 0;
    uint32_t _random = 1;  // its own generator: the game's stays untouched
    float random(float least, float most);
};
