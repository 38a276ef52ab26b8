#pragma once
#include "platform/widgets/node.h"

// Makes a button grey for some seconds, while its label counts down. Taps still reach the button's handler, so check
// `running` there. For a label alone use kit/countdown.h.
//     Cooldown rest{nodes["Button_refresh"], nodes["Text_refresh"], g_getStrById(247)};
//     if (!rest.running()) rest.start(3), send(…);
// Make it a member of the screen.
class Cooldown {
public:
    using Counting = std::function<Words(int64_t secondsLeft)>;

    // `words` is the label's text while the button is ready. `counting` gives the text meanwhile; without it that is
    // "3s".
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
