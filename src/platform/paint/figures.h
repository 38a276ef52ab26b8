#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// How a part of a picture moves by itself: so often it turns around its 0,0, or by so many degrees it sways there; so
// many units it bobs or drifts, or it rises by them, fades and begins anew. Figures breathe.
// All of it moves together some times a second, since the frames between have nothing to draw then.
struct Motion {
    static constexpr double PACE = 4;
    enum Way : uint8_t { None, Breathe, Turn, Sway, Bob, Drift, Rise } way = None;
    float far = 0, seconds = 1;
};

// Who breathes, and what else moves, in a picture that is drawn by its path.
struct Figures {
    bool itself = false;  // the whole picture is one figure, with its feet at the lower edge
    struct Standing {
        std::string picture;
        Rect place;  // in the units of the picture in which it stands, from the bottom left
        bool mirrored = false;
        Motion moves{Motion::Breathe};
        Point around;  // in the same units
        float opacity = 1;
    };
    std::vector<Standing> standing;  // drawn over it, in this order
    float middle = .5f;              // of what a narrower widget shows of the picture, as a part of its width
    float above = .5f;  // what a lower widget leaves out at the top at most, as a part of the picture's height
};
extern const Figures& (*figuresIn)(std::string_view path);  // set by whoever draws missing pictures
