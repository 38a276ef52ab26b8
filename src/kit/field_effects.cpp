#include "kit/field_effects.h"

#include <algorithm>
#include <cmath>

#include "platform/clips/clip_player.h"

constexpr int FOREMOST = 999;

int rowOf(int64_t place) { return int((place % 3 + 2) % 3 + 1); }

FieldPoints fieldPointsOf(Node& field) {
    const auto middle = [&](const char* name) {
        const Node& panel = field[name];
        return Point{panel.position().x + panel.size().width / 2, panel.position().y + panel.size().height / 2};
    };
    FieldPoints points;
    for (int place = 1; place <= PLACES; place++) {
        const Node& panel = field[{"Panel_hero_", place}];
        points.panel = panel.size();
        points.home[place] = {panel.position().x + panel.size().width / 2, panel.position().y};
    }
    points.width = field.size().width;
    points.front[0] = middle("Panel_enemy_front_1");
    points.front[1] = middle("Panel_enemy_front_2");
    points.centre[0] = middle("Panel_enemy_center_1");
    points.centre[1] = middle("Panel_enemy_center_2");
    points.middle = middle("Panel_center");
    return points;
}

Node& addFieldEffect(Node& layer, ClipUse use, int64_t id, int64_t order, const std::string& clip, Point at) {
    Node& node = layer.add(ClipPlayer::make(ClipKind::Effect, std::to_string(id), use),
                           int(std::clamp<int64_t>(order, -FOREMOST, FOREMOST)));
    node.setPosition(at);
    ClipPlayer* player = ClipPlayer::of(node);
    player->onComplete = [&node] { node.remove(); };
    player->play(clip);
    return node;
}

void flyShot(Node& layer, const TAB_EffectPerfor& performance, const Flight& flight, Fn arrived) {
    const Point from = flight.from, to = flight.to;
    Node& node =
        layer.add(ClipPlayer::make(ClipKind::Effect, std::to_string(performance.OrbEffect), ClipUse::Shot), FOREMOST);
    node.setPosition(from).setScale(flight.scale);
    ClipPlayer::of(node)->play("animation", true);
    const float across = to.x - from.x, up = to.y - from.y;
    Action path = moveTo(to, flight.seconds);
    if (performance.OrbType == ArcOrb) {
        const Point middle{(from.x + to.x) / 2 + float(flight.side) * .375f * std::abs(across),
                           (from.y + to.y) / 2 + .375f * std::abs(up) + 60};
        path = curveTo(from, middle, to, flight.seconds);
        ClipPlayer::of(node)->mirrored(flight.side < 0);
    } else {
        node.setRotation(-std::atan2(up, across) * 180 / 3.14159265f);
    }
    node.run(sequence({path, call([&node, arrived = std::move(arrived)] {
                           node.remove();
                           if (arrived) arrived();
                       })}));
}
