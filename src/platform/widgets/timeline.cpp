#include "platform/widgets/timeline.h"

#include <algorithm>

#include "platform/schedule.h"
#include "platform/widgets/attributes.h"
#include "platform/widgets/node.h"

static constexpr std::pair<const char*, Ease> EASES[] = {
    {"linear", Ease::Linear}, {"in", Ease::In}, {"out", Ease::Out}, {"inout", Ease::InOut}, {"back", Ease::Back}};

Timeline::Timeline(const XmlFile& file, pugi::xml_node node) : name(node.attribute("name").value()) {
    length = std::max(0.f, Attributes(file, node, {"name", "length"}).number("length"));
    for (const pugi::xml_node child : node.children()) {
        if (child.type() != pugi::node_element) continue;
        const std::string_view kind = child.name();
        if (kind == "Event") {
            const Attributes given(file, child, {"at", "name"});
            events.push_back({std::max(0.f, given.number("at")), given.word("name")});
        } else if (kind == "Move") {
            const Attributes given(
                file, child, {"widget", "at", "x", "y", "scale", "scalex", "scaley", "opacity", "rotation", "ease"});
            const std::string widget = given.word("widget"), ease = given.word("ease");
            Move move{std::max(0.f, given.number("at"))};
            move.by = {given.number("x"), given.number("y")};
            const float scale = given.number("scale", 1);
            move.scale = {given.number("scalex", scale), given.number("scaley", scale)};
            move.opacity = given.number("opacity", 1);
            move.rotation = given.number("rotation");
            const auto known =
                std::find_if(std::begin(EASES), std::end(EASES), [&](auto& e) { return e.first == ease; });
            if (known != std::end(EASES))
                move.ease = known->second;
            else if (!ease.empty())
                report({file.place(child), ": no ease ", ease});
            auto track = std::find_if(tracks.begin(), tracks.end(), [&](Track& t) { return t.widget == widget; });
            if (track == tracks.end()) track = tracks.insert(track, {widget, {}});
            track->moves.push_back(move);
        } else
            report({file.place(child), ": a timeline has no ", kind});
    }
    const auto earlier = [](auto& a, auto& b) { return a.at < b.at; };
    std::stable_sort(events.begin(), events.end(), earlier);
    for (const Event& event : events) length = std::max(length, event.at);
    for (Track& track : tracks) {
        std::stable_sort(track.moves.begin(), track.moves.end(), earlier);
        length = std::max(length, track.moves.back().at);
    }
}

const Timeline* Timelines::find(std::string_view name) const {
    for (const Timeline& one : all)
        if (one.name == name) return &one;
    return nullptr;
}

static float between(float a, float b, float part) { return a + (b - a) * part; }

Timeline::Move Timeline::Track::at(double time) const {
    const auto next = std::find_if(moves.begin(), moves.end(), [&](const Move& move) { return move.at > time; });
    if (next == moves.begin()) return moves.front();
    const Move& before = *(next - 1);
    if (next == moves.end()) return before;
    const float part = easedPart(next->ease, float((time - before.at) / (next->at - before.at)));
    Move now = before;
    now.by = {between(before.by.x, next->by.x, part), between(before.by.y, next->by.y, part)};
    now.scale = {between(before.scale.x, next->scale.x, part), between(before.scale.y, next->scale.y, part)};
    now.opacity = between(before.opacity, next->opacity, part);
    now.rotation = between(before.rotation, next->rotation, part);
    return now;
}

void Timeline::show(Node& layout, double time) const {
    for (const Track& track : tracks) {
        Node* widget = layout.find(track.widget);
        if (!widget) continue;
        const Move now = track.at(time);
        widget->_shift = now.by;
        widget->setScale(now.scale.x, now.scale.y).setOpacity(now.opacity).setRotation(now.rotation);
    }
}

bool Node::play(std::string_view name, std::function<void(const std::string&)> onEvent, bool loop) {
    static constexpr int TIMELINE = -1000;
    const auto all = _state.timelines;
    const Timeline* timeline = all ? all->find(name) : nullptr;
    stop(TIMELINE);
    if (!timeline) return false;
    timeline->show(*this, 0);
    std::vector<Action> steps;
    double at = 0;
    for (const Timeline::Event& event : timeline->events) {
        steps.push_back(wait(event.at - at));
        if (onEvent) steps.push_back(call([onEvent, event = event.name] { onEvent(event); }));
        at = event.at;
    }
    const auto show = [this, all, timeline](float part) { timeline->show(*this, part * timeline->length); };
    const Action once = together({during(timeline->length, show), sequence(std::move(steps))});
    run(loop ? repeat(once) : once, TIMELINE);
    return true;
}
