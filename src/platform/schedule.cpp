#include "platform/schedule.h"

#include <algorithm>
#include <exception>

#include "platform/widgets/node.h"

using Step = Action::Step;

std::function<void(const std::string&)> onFailure;

void reportThrown(const std::string& by) {
    std::string failure = by + " failed";
    try {
        throw;
    } catch (const std::exception& problem) {
        failure += std::string(": ") + problem.what();
    } catch (...) {
    }
    report(failure);
    if (onFailure) onFailure(failure);
}

bool guarded(const Fn& run, const std::string& whose) {
    try {
        run();
        return true;
    } catch (...) {
        reportThrown("a callback of " + whose);
        return false;
    }
}

std::string pathOf(const Node& node) {  // the stage's root and the screen's parent are left out
    std::string path = node.name;
    for (const Node* up = node.parent; up && up->parent && up->parent->parent; up = up->parent)
        if (!up->name.empty()) path = up->name + "/" + path;
    return path;
}

bool guarded(const Fn& run, const Node& whose) {
    try {
        run();
        return true;
    } catch (...) {
        reportThrown("a callback of " + pathOf(whose));  // a removed widget still exists until the frame ends
        return false;
    }
}

float easedPart(Ease how, float part) {
    const float rest = 1 - part;
    switch (how) {
        case Ease::In:
            return part * part;
        case Ease::Out:
            return 1 - rest * rest;
        case Ease::InOut:
            return part * part * (3 - 2 * part);
        case Ease::Back:
            return 1 - rest * rest * (2.7f * rest - 1.7f);
        default:
            return part;
    }
}

void Schedule::start(Node& node, const Action& action, int tag) {
    auto program = std::make_shared<Program>(Program{&node, tag, action.step});
    node._programs.push_back(program);
    begin(program, nullptr, *action.step, now, When::NextFrame);
}

// The callback that is running keeps its own step alive, see finish().
static void end(Program& program) {
    program.node = nullptr;
    program.whole.reset();
}

void Schedule::stop(Node& node, int tag) {
    auto& all = node._programs;
    const auto ended =
        std::stable_partition(all.begin(), all.end(), [&](auto& program) { return program->tag != tag; });
    const std::vector<std::shared_ptr<Program>> gone(ended, all.end());
    all.erase(ended, all.end());
    for (auto& program : gone) end(*program);
}

void Schedule::stopAll(Node& node) {
    const auto gone = std::move(node._programs);
    node._programs.clear();
    for (auto& program : gone) end(*program);
}

void Schedule::begin(const std::shared_ptr<Program>& program, std::shared_ptr<Level> up, const Step& step, double at,
                     When when) {
    if (!step.parts.empty()) {
        const auto level = std::make_shared<Level>(Level{std::move(up), &step, 0, at});
        const size_t count = step.type == Step::Together ? step.parts.size() : 1;
        for (size_t i = 0; i < count; i++) begin(program, level, *step.parts[i].step, at, when);
        return;
    }
    const Node& node = *program->node;
    auto leaf = std::make_shared<Leaf>(Leaf{program, std::move(up), &step, at, at + step.seconds, _order++, {}});
    leaf->from = step.type == Step::Scale    ? node.scale()
                 : step.type == Step::Rotate ? Point{node.rotation(), 0}
                 : step.type == Step::Fade   ? Point{node.opacity(), 0}
                                             : node.position();
    if (step.seconds > 0) {
        if (step.type != Step::Wait) _moving.push_back(leaf);
        await(std::move(leaf));
    } else if (when == When::Due)
        await(std::move(leaf));
    else
        _nextFrame.emplace_back(std::move(leaf), when == When::NextFrameAnew);
}

void Schedule::ended(const std::shared_ptr<Program>& program, std::shared_ptr<Level> level, double at) {
    for (; level; level = level->up) {
        const auto& parts = level->step->parts;
        level->ended = std::max(level->ended, at);
        at = level->ended;
        level->at++;
        if (level->step->type == Step::Sequence && level->at < int(parts.size()))
            return begin(program, level, *parts[size_t(level->at)].step, at, When::Due);
        if (level->step->type == Step::Together && level->at < int(parts.size())) return;
        if (level->step->type == Step::Repeat && (!level->step->times || level->at < level->step->times)) {
            const Step& again = *parts[0].step;  // a repeated step without duration runs once a frame
            return begin(program, level, again, at, again.instant() ? When::NextFrameAnew : When::Due);
        }
    }
    drop(program);
}

void Schedule::drop(const std::shared_ptr<Program>& program) {
    auto& all = program->node->_programs;
    all.erase(std::remove(all.begin(), all.end(), program), all.end());
    end(*program);
}

void Schedule::move(Leaf& leaf, float part) {
    Node& node = *leaf.program->node;
    const Step& step = *leaf.step;
    part = part < 1 ? easedPart(step.ease, part) : 1;
    const Point a = leaf.from, b = step.to;
    const Point between{a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part};
    switch (step.type) {
        case Step::Move:
            node.setPosition(between);
            break;
        case Step::MoveBy: {  // adds only the difference: others may move the widget, too
            const float more = part - leaf.done;
            leaf.done = part;
            node.setPosition(node.position().x + b.x * more, node.position().y + b.y * more);
            break;
        }
        case Step::Curve: {
            const float rest = 1 - part, first = rest * rest * rest, second = 3 * rest * rest * part,
                        third = 3 * rest * part * part, last = part * part * part;
            node.setPosition(first * a.x + second * step.leaving.x + third * step.arriving.x + last * b.x,
                             first * a.y + second * step.leaving.y + third * step.arriving.y + last * b.y);
            break;
        }
        case Step::Scale:
            node.setScale(between.x, between.y);
            break;
        case Step::Rotate:
            node.setRotation(between.x);
            break;
        case Step::Fade:
            node.setOpacity(between.x);
            break;
        case Step::During:
            step.during(part);
            break;
        default:
            break;
    }
}

void Schedule::finish(Leaf& leaf) {
    leaf.over = true;
    const auto program = leaf.program;
    const auto keep = program->whole;  // keeps the step alive if its callback stops the action
    bool fine = true;
    if (leaf.step->type == Step::Call)
        fine = guarded(leaf.step->call, *program->node);
    else if (leaf.step->type == Step::During)
        fine = guarded([&] { move(leaf, 1); }, *program->node);
    else
        move(leaf, 1);
    if (!program->node) return;
    if (fine)
        ended(program, leaf.up, leaf.due);
    else
        drop(program);
}

void Schedule::await(Entry leaf) {
    _waiting.push_back(std::move(leaf));
    std::push_heap(_waiting.begin(), _waiting.end(), Later{});
}

void Schedule::newFrame() {
    if (_waiting.size() > 2 * _alive + 16) {  // some may be long steps of widgets that no longer exist
        const auto gone = [](const Entry& leaf) { return !leaf->program->node; };
        _waiting.erase(std::remove_if(_waiting.begin(), _waiting.end(), gone), _waiting.end());
        std::make_heap(_waiting.begin(), _waiting.end(), Later{});
        _alive = _waiting.size();
    }
    auto ready = std::move(_nextFrame);
    _nextFrame.clear();
    for (auto& [leaf, anew] : ready) {
        if (anew) leaf->due = std::max(leaf->due, now);
        await(std::move(leaf));
    }
}

void Schedule::advance(double seconds) {
    const double until = now + seconds;
    // Tolerance for the rounding errors of many small steps.
    while (!_waiting.empty() && _waiting.front()->due <= until + 1e-9) {
        std::pop_heap(_waiting.begin(), _waiting.end(), Later{});
        const Entry leaf = std::move(_waiting.back());
        _waiting.pop_back();
        if (!leaf->program->node) continue;
        now = std::max(now, std::min(leaf->due, until));
        finish(*leaf);
    }
    now = until;
    size_t kept = 0;
    for (size_t i = 0; i < _moving.size(); i++) {  // a callback may start more
        Entry leaf = std::move(_moving[i]);
        if (leaf->over || !leaf->program->node) continue;
        const float part = float((now - leaf->began) / leaf->step->seconds);
        if (leaf->step->type != Step::During)
            move(*leaf, part);
        else {
            const auto program = leaf->program;
            const auto keep = program->whole;
            if (!guarded([&] { move(*leaf, part); }, *program->node) && program->node) drop(program);
        }
        _moving[kept++] = std::move(leaf);
    }
    _moving.resize(kept);
}
