#pragma once
#include "platform/widgets/node.h"

// A button that rests for some seconds: it is grey, and its label counts down. Taps still arrive, so ask `running`.
//     Cooldown rest{nodes["Button_refresh"], nodes["Text_refresh"], g_getStrById(247)};
//     if (!rest.running()) rest.start(3), send(…);
// Make it a member of the screen.
class Cooldown {
public:
    using Counting = std::function<Words(int64_t secondsLeft)>;

    // `words` stand on the label while the button is ready; without `counting` it shows "3s" meanwhile.
    Cooldown(Node& button, Node& label, std::string words, Counting counting = nullptr);
    void start(int64_t seconds);
    bool running() const;

private:
    Node &_button, &_label;
    const std::string _words;
    const Counting _counting;
    int64_t _end = 0;

    void draw();
};
