#pragma once
#include <memory>
#include <vector>

#include "platform/widgets/action.h"

class Node;

struct Action::Step {
    enum Type : uint8_t { Wait, Call, During, Move, MoveBy, Curve, Scale, Rotate, Fade, Sequence, Together, Repeat };
    Type type = Wait;
    Ease ease = Ease::Linear;
    double seconds = 0;
    Point to, leaving, arriving;
    int times = 0;
    Fn call;
    std::function<void(float)> during;
    std::vector<Action> parts;
    bool instant() const;  // takes no time at all
};

// An action that a widget runs. It has ended once `node` is null.
class Program {
public:
    Node* node;
    int tag;
    std::shared_ptr<const Action::Step> whole;
};

// The actions of all widgets on the one clock. Steps end in the order in which they are due, each at its own time.
class Schedule {
public:
    double now = 0;
    void start(Node&, const Action&, int tag);
    static void stop(Node&, int tag);
    static void stopAll(Node&);
    void newFrame();  // what waited for the next frame may now run
    void advance(double seconds);

private:
    struct Level {  // a sequence, a repetition or parts side by side, of which something is running
        std::shared_ptr<Level> up;
        const Action::Step* step;
        int at = 0;
        double ended = 0;  // so far
    };
    struct Leaf {
        std::shared_ptr<Program> program;
        std::shared_ptr<Level> up;
        const Action::Step* step;
        double began, due;
        uint64_t order;
        Point from;
        float done = 0;  // part of a MoveBy
        bool over = false;
    };
    using Entry = std::shared_ptr<Leaf>;
    struct Later {
        bool operator()(const Entry& a, const Entry& b) const {
            return a->due != b->due ? a->due > b->due : a->order > b->order;
        }
    };
    enum class When : uint8_t { Due, NextFrame, NextFrameAnew };  // for steps that take no time

    std::vector<Entry> _waiting;  // a heap, the next one first
    size_t _alive = 0;            // entries left by the last sweep of removed widgets
    std::vector<Entry> _moving;
    std::vector<std::pair<Entry, bool>> _nextFrame;  // true: its time begins with that frame
    uint64_t _order = 0;

    void begin(const std::shared_ptr<Program>&, std::shared_ptr<Level> up, const Action::Step&, double at, When);
    void ended(const std::shared_ptr<Program>&, std::shared_ptr<Level>, double at);
    void await(Entry);
    void finish(Leaf&);
    static void drop(const std::shared_ptr<Program>&);
    static void move(Leaf&, float part);
};

float easedPart(Ease, float part);

// Runs a callback. What it throws is reported, and the answer is false.
bool guarded(const Fn&, const std::string& whose);
bool guarded(const Fn&, const Node& whose);
void reportThrown(const std::string& by);                          // in a catch clause: the same without a callback
std::string pathOf(const Node&);                                   // "UIMail/ListView_mail/Text_title", for reports
extern std::function<void(const std::string& failure)> onFailure;  // is also told of every such exception
