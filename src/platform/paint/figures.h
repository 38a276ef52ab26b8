#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// How a part of a picture moves by itself. `seconds` is the length of one round. Turn: rotates `far` times around its
// 0,0. Sway: swings there by `far` degrees. Bob: moves up and down by `far` units; Drift: sideways. Rise: rises by
// `far` units, fades, and starts again. Breathe: for figures. All parts move at the same moments, PACE times a second,
// so that the frames in between have nothing to draw.
struct Motion {
    static constexpr double PACE = 4;
    enum Way : uint8_t { None, Breathe, Turn, Sway, Bob, Drift, Rise } way = None;
    float far = 0, seconds = 1;
};

// The breathing figures and other moving parts of a picture that is drawn by its path.
struct Figures {
    bool itself = false;  // the whole picture is one figure, with its feet at the lower edge

    struct Standing {
        std::string picture;
        Rect place;  // in the units of the surrounding picture, from the bottom left
        bool mirrored = false;
        Motion moves{Motion::Breathe};
        Point around;  // in the same units
        float opacity = 1;
    };

    std::vector<Standing> standing;  // drawn over it, in this order
    // Where a narrower widget cuts the picture: the middle of the visible part, as a part of the picture's width.
    float middle = .5f;
    // Where a lower widget cuts it: at most so much is cut off at the top, as a part of the picture's height.
    float above = .5f;
};

extern const Figures& (*figuresIn)(std::string_view path);  // set by the code that draws missing pictures
