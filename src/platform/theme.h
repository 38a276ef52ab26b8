#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/color.h"

// res/theme.xml: the colours, boxes and named styles of all screens. Its mistakes are reported by file and line.

std::optional<Color> themeColor(std::string_view text);  // "b500", "FFD766", "n950@40" (opacity in percent)

// One rounded box of the several that a surface is made of.
struct BoxLayer {
    float left = 0, top = 0, right = 0, bottom = 0;  // from the widget's edges; negative: outside
    float radiusTop = 0, radiusBottom = 0;
    bool byHeight = false;  // the radii count from that of a raised button as high as the widget
    bool soft = false;      // a shadow
    Color from, to;         // down a vertical gradient
};
using Box = std::vector<BoxLayer>;  // from below

// The colours in which a box is drawn: "light" and "mid" of a button's tone, or shades of a quality's colour.
struct Tone {
    std::vector<std::pair<std::string, Color>> colors;
    std::optional<Color> quality;
};
Box themeBox(std::string_view name, const Tone& = {});

// What the theme says of a widget with these named styles ("primary small"). A name is looked up for the widget's kind:
// `small` of a button and `small` of a text are two styles. The last one that gives an attribute counts, then the
// kind's own style. The same styles always give the same object, which lasts.
class Look {
public:
    std::string_view operator[](std::string_view attribute) const;  // "" when no style gives it
    float number(std::string_view attribute, float missing = 0) const;
    std::optional<Color> color(std::string_view attribute) const { return themeColor((*this)[attribute]); }

    // What is drawn of it, worked out once
    Ground ground = Ground::Inherit;  // of the texts in this widget
    Box box, pressed, dull;           // dull: not bright; each is `box` where the theme gives none
    std::optional<Color> label, labelDull, labelShadow, labelShadowDull;

private:
    std::map<std::string, std::string, std::less<>> _attributes;
    friend class Theme;
};
const Look& lookOf(std::string_view kind, std::string_view styles);
