#pragma once
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "platform/widgets/action.h"

class Node;
class XmlFile;

// An animation for the widgets of a layout:
//     <Timeline name="open" length=".4">
//       <Event at=".4" name="open_over"/>
//       <Move widget="Panel_hero" at="0" y="-300" opacity="0"/>
//       <Move widget="Panel_hero" at=".4" ease="out"/>
//     </Timeline>
// Between two moves of a widget, its values change evenly, or as the later move's `ease` says. x and y are relative to
// the widget's arranged place. If a move leaves them or the rotation out, they are 0; scale and opacity are then 1.
struct Timeline {
    struct Event {
        double at;
        std::string name;
    };

    struct Move {
        double at;
        Point by, scale{1, 1};
        float opacity = 1, rotation = 0;
        Ease ease = Ease::Linear;
    };

    struct Track {
        std::string widget;
        std::vector<Move> moves;
        Move at(double time) const;
    };

    std::string name;
    double length = 0;
    std::vector<Event> events;
    std::vector<Track> tracks;

    Timeline(const XmlFile&, pugi::xml_node);
    void show(Node& layout, double at) const;
};

class Timelines {  // of a layout
public:
    std::vector<Timeline> all;
    std::string file;
    const Timeline* find(std::string_view name) const;
};
