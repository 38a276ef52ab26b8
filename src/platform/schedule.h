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
    void newFrame();  // steps that waited for the next frame may now run
    void advance(double seconds);

private:
    // A step with parts (a sequence, a repetition or parallel steps) of which some part is running.
    struct Level {
        std::shared_ptr<Level> up;
        const Action::Step* step;
        int at = 0;
        double ended = 0;  // when the last finished part has ended
    };

    struct Leaf {
        std::shared_ptr<Program> program;
        std::shared_ptr<Level> up;
        const Action::Step* step;
        double began, due;
        uint64_t order;
        Point from;
        float done = 0;  // how much of a MoveBy has been applied, 0 to 1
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
    size_t _alive = 0;            // size of `_waiting` after its last clean-up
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

// Runs a callback. An exception is reported, and the result is then false.
bool guarded(const Fn&, const std::string& whose);
bool guarded(const Fn&, const Node& whose);
// Call it in a catch clause: reports the current exception.
void reportThrown(const std::string& by);
std::string pathOf(const Node&);                                   // "UIMail/ListView_mail/Text_title", for reports
extern std::function<void(const std::string& failure)> onFailure;  // gets every such exception, too
