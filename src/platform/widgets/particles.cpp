#include "platform/widgets/particles.h"

#include <algorithm>
#include <cmath>

#include "platform/paint/color.h"

Node& Particles::on(Node& node, Style style) {
    return node.setPainter(std::unique_ptr<Painter>(new Particles(node, std::move(style))));
}

float Particles::random(float least, float most) {
    _random = _random * 1664525 + 1013904223;
    return least + (most - least) * float(_random >> 8) / float(1 << 24);
}

void Particles::step(double seconds) {
    const auto passed = float(seconds);
    for (Particle& one : _all) {
        one.age += passed;
        one.speed.y -= _style.fall * passed;
        one.at = {one.at.x + one.speed.x * passed, one.at.y + one.speed.y * passed};
        one.angle += one.turn * passed;
    }
    _all.erase(std::remove_if(_all.begin(), _all.end(), [&](const Particle& one) { return one.age >= _style.life; }),
               _all.end());
    _due =
        std::min(_due + passed * _style.each, _style.each * _style.life + 1);  // limits the number after a long frame
    for (; _due >= 1; --_due) {
        const Size size = _node.size();
        const Point from = _node.toStage({size.width / 2 + random(-.5f, .5f) * _style.around.width,
                                          size.height / 2 + random(-.5f, .5f) * _style.around.height});
        const float angle = random(-.5f, .5f) * 2 * 3.14159265f, speed = _style.speed * random(.5f, 1);
        _all.push_back({from,
                        {std::sin(angle) * speed, std::cos(angle) * speed},
                        0,
                        random(0, 360),
                        random(-90, 90),
                        _style.size * random(.5f, 1)});
    }
}

void Particles::paint(Canvas& canvas, const Node& node) {
    const Picture picture = pictureOf("look/sparkle");
    const Point corner = node.toStage({}), right = node.toStage({1, 0}), up = node.toStage({0, 1});
    const Transform toStage{right.x - corner.x, right.y - corner.y, up.x - corner.x,
                            up.y - corner.y,    corner.x,           corner.y};
    for (const Particle& one : _all) {
        const float part = one.age / _style.life, size = one.size * std::min(1.f, part * 6);
        canvas.save();
        canvas.transform(toStage.inverse() * moved(one.at.x, one.at.y) * turned(-one.angle));
        canvas.tint(mix({255, 255, 255}, {255, 215, 102, 0}, part * part));
        canvas.picture(picture, {-size / 2, -size / 2, size, size});
        canvas.restore();
    }
}
