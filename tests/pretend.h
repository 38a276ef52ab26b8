#pragma once
#include "frame/ui_base.h"

// A blank screen in the place of another feature's, for as long as this lives. It covers nothing and keeps what it is
// told. At its end the real screen opens with the same arguments, so that it reports wrong ones as it always does.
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
    std::vector<Value> _openings;                                                  // the arguments, unread
    const std::shared_ptr<Pretended*> _self = std::make_shared<Pretended*>(this);  // its screens may outlive it
};
