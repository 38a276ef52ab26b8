#pragma once
#include "frame/ui_base.h"

// Replaces a screen with a blank one, as long as this object exists. The blank screen covers nothing and records what
// it is given. At the end the real screen is opened with the same arguments, so it reports wrong ones as usual.
//     Pretended win("UIWin");  …  EXPECT_EQ(win.args["fight_type"].toInt(), 1);
class Pretended {
public:
    int opened = 0, draws = 0;  // how often
    Value args, data;           // of its last opening and its last setData

    explicit Pretended(std::string screen);
    Pretended(const Pretended&) = delete;
    ~Pretended();

private:
    friend class Blank;
    const std::string _screen;
    std::vector<Value> _openings;  // the arguments of each opening, for the real screen
    const std::shared_ptr<Pretended*> _self = std::make_shared<Pretended*>(this);  // for blank screens that outlive it
};
