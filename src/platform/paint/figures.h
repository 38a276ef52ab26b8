#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// Who breathes in a picture that is drawn by its path.
struct Figures {
    bool itself = false;  // the whole picture is one figure, with its feet at the lower edge
    struct Standing {
        std::string picture;
        Rect place;  // in the units of the picture in which it stands, from the bottom left
        bool mirrored = false;
    };
    std::vector<Standing> standing;  // drawn over it, in this order
    float middle = .5f;              // of what a narrower widget shows of the picture, as a part of its width
};
extern const Figures& (*figuresIn)(std::string_view path);  // set by whoever draws missing pictures
