#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/paint/color.h"
#include "platform/text/text.h"

// The colours, boxes and named styles: those of all screens in res/theme.xml, those of one feature in its file in
// res/theme/. Mistakes in them, and a name that is given twice, are reported by file and line.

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

// The colours in which a box is drawn: "light" and "mid" of a button's tone.
using Tone = std::vector<std::pair<std::string, Color>>;
Box themeBox(std::string_view name, const Tone& = {});

// The words on a button, also in texts that it holds.
struct LabelLook {
    Ground ground = Ground::Inherit;  // for colours that code chose
    TextLook text;
};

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
    Box box, pressed, dull, checked;  // dull: not bright; each is `box` where the theme gives none
    Box bar;                          // what fills a loading bar
    Box more;                         // over the foot of a list while more follows
    Font font;
    float pairSpacing = 0;  // between the letters of a text of two
    TextLook text;          // its colour only where `colored`
    bool colored = false;
    std::optional<LabelLook> label, dulled;
    float sink = 0;  // by which the content of a pressed button moves down
    // Words show a file of the widget's picture in their place, as a ribbon with words does.
    enum class Shape : uint8_t { Box, Words, Ribbon, Toast } shape = Shape::Box;
    enum class Fit : uint8_t { Inside, Cover, Stretch } fit = Fit::Inside;  // of a picture in its box
    bool front = false;     // drawn after its siblings: the open tab lies over the edge of its sheet
    float fitted = 0;       // keeps its own size and is scaled to the room that its parent has, at most to so much
    bool overhead = false;  // drawn when all that stands around its figure is, see `heads`
    int heads = 0;          // a field's: up to this order its widgets have what is `overhead` above all
    float ribbonWidth = 0, ribbonHeight = 0;  // at least as wide; 0: as high as its widget
    int tail = 0;                             // of a speech bubble, towards who speaks: -1 left, 1 right
    std::string corner;                       // a picture on each corner
    struct Inset {
        float top = 0, right = 0, bottom = 0, left = 0;
    } inset;  // of its picture

private:
    std::map<std::string, std::string, std::less<>> _attributes;
    friend class Theme;
};
const Look& lookOf(std::string_view kind, std::string_view styles);
std::vector<std::pair<std::string, std::string>> themeStyles();  // all: kind and name, "" being the kind's own
bool isStyle(std::string_view kind, std::string_view name);
// This one alone, until the files are looked at anew; widgets keep the looks that they have.
void useTheme(const class XmlFile&);

// Draws a widget with all that it holds, in its parent's space.
class Canvas;
class Node;
void draw(const Node&, Canvas&);
TextLook wordsOf(const Node&);  // how its own words are drawn where it stands
