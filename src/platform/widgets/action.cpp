#include "platform/widgets/action.h"

#include <algorithm>

#include "platform/schedule.h"

using Step = Action::Step;

bool Step::instant() const {
    return seconds <= 0 &&
           std::all_of(parts.begin(), parts.end(), [](const Action& part) { return part.step->instant(); });
}

static Action made(Step::Type type, double seconds, Point to = {}) {
    auto step = std::make_shared<Step>();
    step->type = type;
    step->seconds = seconds;
    step->to = to;
    return Action(std::move(step));
}

static Action made(Step::Type type, std::vector<Action> parts, int times = 0) {
    if (parts.empty()) return wait(0);
    auto step = std::make_shared<Step>();
    step->type = type;
    step->parts = std::move(parts);
    step->times = times;
    return Action(std::move(step));
}

Action wait(double seconds) { return made(Step::Wait, seconds); }

Action call(Fn run) {
    auto step = std::make_shared<Step>();
    step->type = Step::Call;
    step->call = std::move(run);
    return Action(std::move(step));
}

Action during(double seconds, std::function<void(float)> run) {
    auto step = std::make_shared<Step>();
    step->type = Step::During;
    step->seconds = seconds;
    step->during = std::move(run);
    return Action(std::move(step));
}

Action moveTo(Point to, double seconds) { return made(Step::Move, seconds, to); }
Action moveBy(Point by, double seconds) { return made(Step::MoveBy, seconds, by); }

Action curveTo(Point leaving, Point arriving, Point end, double seconds) {
    auto step = std::make_shared<Step>();
    step->type = Step::Curve;
    step->seconds = seconds;
    step->to = end;
    step->leaving = leaving;
    step->arriving = arriving;
    return Action(std::move(step));
}

Action scaleTo(float scale, double seconds) { return scaleTo(scale, scale, seconds); }
Action scaleTo(float x, float y, double seconds) { return made(Step::Scale, seconds, {x, y}); }
Action rotateTo(float degrees, double seconds) { return made(Step::Rotate, seconds, {degrees, 0}); }
Action fadeTo(float opacity, double seconds) { return made(Step::Fade, seconds, {opacity, 0}); }

Action sequence(std::vector<Action> parts) { return made(Step::Sequence, std::move(parts)); }
Action together(std::vector<Action> parts) { return made(Step::Together, std::move(parts)); }
Action repeat(Action part, int times) { return made(Step::Repeat, {std::move(part)}, times); }

Action eased(Action action, Ease ease) {
    auto step = std::make_shared<Step>(*action.step);
    step->ease = ease;
    for (Action& part : step->parts) part = eased(part, ease);
    return Action(std::move(step));
}
