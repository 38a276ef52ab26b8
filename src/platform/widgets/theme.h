#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/paint/color.h"
#include "platform/text/text.h"

// Access to the theme: colours, boxes and named styles. Those for all screens are in res/theme.xml, those of a single
// feature in its file in res/theme/. Mistakes and names that are defined twice are reported by file and line.

std::optional<Color> themeColor(std::string_view text);  // "b500", "FFD766", "n950@40" (opacity in percent)

// One rounded box of the several that a surface is made of.
struct BoxLayer {
    float left = 0, top = 0, right = 0, bottom = 0;  // from the widget's edges; negative: outside
    float radiusTop = 0, radiusBottom = 0;
    bool byHeight = false;  // the radii are differences to the radius of a raised button of the widget's height
    bool soft = false;      // a shadow
    Color from, to;         // down a vertical gradient
};

using Box = std::vector<BoxLayer>;  // from bottom to top

// Replaces a box's colour names, such as "light" and "mid", by those of a button's tone.
using Tone = std::vector<std::pair<std::string, Color>>;
Box themeBox(std::string_view name);

// The look of the text on a button, also of text widgets inside it.
struct LabelLook {
    Ground ground = Ground::Inherit;  // the background for colours that code has chosen
    TextLook text;
};

// What the theme says about a widget with these named styles ("primary small"). Names are separate for each kind of
// widget: `small` of a button is not `small` of a text. If several styles set an attribute, the last one wins.
// Attributes that none of them sets come from the kind's default style. The same styles always return the same object,
// which is never destroyed.
class Look {
public:
    std::string_view operator[](std::string_view attribute) const;  // "" when no style gives it
    float number(std::string_view attribute, float missing = 0) const;
    std::optional<Color> color(std::string_view attribute) const { return themeColor((*this)[attribute]); }

    // Values for drawing, calculated once
    Ground ground = Ground::Inherit;  // the background for texts inside this widget
    Box box, pressed, dull, checked;  // dull: when not bright. `pressed` and `dull` are like `box` by default
    Box bar;                          // what fills a loading bar
    Box more;                         // over the foot of a list while more follows
    Font font;
    float pairSpacing = 0;  // letter spacing of texts with only two letters
    TextLook text;          // its colour is only valid if `colored`
    bool colored = false;
    std::optional<LabelLook> label, dulled;
    float sink = 0;  // how far the content of a button moves down when pressed
    // `Words` shows a text, unless the widget's picture has a file: that replaces the text, as a ribbon with its own
    // letters does.
    enum class Shape : uint8_t { Box, Words, Ribbon, Toast } shape = Shape::Box;
    enum class Fit : uint8_t { Inside, Cover, Stretch } fit = Fit::Inside;  // of a picture in its box
    bool front = false;  // drawn after its siblings: the open tab lies over the edge of its sheet
    // If above 0, the widget keeps its own size and is scaled to its parent's room, at most by this factor.
    float fitted = 0;
    // Drawn after all figures of its field, such as the health bars over their heads.
    bool overhead = false;
    // For a field of figures: applies to children with an order (z) up to this. Their `overhead` widgets are drawn
    // above them all.
    int heads = 0;
    float ribbonWidth = 0, ribbonHeight = 0;  // the least width; height 0: as high as the widget
    int tail = 0;                             // of a speech bubble, pointing to the speaker: -1 left, 1 right
    std::string corner;                       // a picture on each corner

    struct Inset {
        float top = 0, right = 0, bottom = 0, left = 0;
    } inset;  // distances between its picture and its edges

private:
    std::map<std::string, std::string, std::less<>> _attributes;
    friend class Theme;
};

const Look& lookOf(std::string_view kind, std::string_view styles);
// All styles as kind and name; "" is the kind's default style.
std::vector<std::pair<std::string, std::string>> themeStyles();
bool isStyle(std::string_view kind, std::string_view name);
// Uses only this file until the theme is read again. Existing widgets keep their looks.
void useTheme(const class XmlFile&);

// Draws a widget with all that it holds, in its parent's space.
class Canvas;
class Node;
void draw(const Node&, Canvas&);
TextLook wordsOf(const Node&);  // how its text is drawn at its place
