#pragma once
#include "cache/growth_step.h"
#include "kit/cost.h"

// The button that buys the next step of a track: it checks the step, tells the player what stands in the way, and
// repeats. The screen sends the request and calls draw() from its drawUI().
//     GrowthButton raise{nodes["Button_up"], [this] { return cardStep(card); }, [this] { … }};
class GrowthButton {
public:
    enum class Repeat : uint8_t {
        None,
        Held,         // while the finger stays on the button
        AfterAnswer,  // from start(): some time after each answered(true)
        Timed         // from start(): at a steady pace
    };
    GrowthButton(Node& button, std::function<GrowthStep()> step, Fn send, Short = Short::Offer);

    Node* costPanel = nullptr;  // for drawCost; hidden at the top
    Fn atTop;                   // a press at the top leads on; without it the button is grey there and says so
    Fn pressed;                 // before the checks of each press, for the guides

    void draw();
    void press();  // whatever keeps it from sending also ends the repeating
    void repeat(Repeat how, double seconds) {
        _repeat = how;
        _seconds = seconds;
    }
    void start();
    void answered(bool ok);
    void stop();
    bool running() const { return _running; }

private:
    Node& _button;
    const std::function<GrowthStep()> _step;
    const Fn _send;
    const Short _short;
    Repeat _repeat = Repeat::None;
    double _seconds = 0, _lastRepeat = -1;
    bool _running = false, _refusedWhileHeld = false;

    void touched(const Touch&);
};
