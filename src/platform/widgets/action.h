#pragma once
#include <memory>
#include <vector>

#include "platform/words.h"

// What a widget does over time, as a value that can be started any number of times:
//     node.run(sequence({wait(1), together({moveBy({0, 60}, .4), fadeTo(0, .4)}), call([] { … })}));
// Time that a step leaves over goes to the next one, so that long sequences keep their time at any frame rate.
class Action {
public:
    struct Step;
    Action(std::shared_ptr<const Step> step) : step(std::move(step)) {}
    std::shared_ptr<const Step> step;
};

enum class Ease : uint8_t { Linear, In, Out, InOut, Back };  // Back: a little too far, then home

Action wait(double seconds);
Action call(Fn);
Action moveTo(Point, double seconds);  // positions as in setPosition
Action moveBy(Point, double seconds);
Action curveTo(Point leaving, Point arriving, Point end, double seconds);  // a cubic curve by its two handles
Action scaleTo(float, double seconds);
Action scaleTo(float x, float y, double seconds);
Action rotateTo(float degrees, double seconds);
Action fadeTo(float opacity, double seconds);
Action during(double seconds, std::function<void(float part)>);  // from 0 to 1, at last exactly 1

Action sequence(std::vector<Action>);
Action together(std::vector<Action>);  // ends with its longest
Action repeat(Action, int times = 0);  // 0: for ever
Action eased(Action, Ease);            // every movement in it
