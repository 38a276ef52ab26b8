#pragma once
#include <functional>
#include <string>

#include "app/city/town_layers.h"

struct TAB_OpenShow;

bool isBuilding(const TAB_OpenShow&);  // else it is a button beside the town, or of the main bar

// What shows the player that the town goes on beyond the screen: a sign at each edge behind which a building has a dot,
// and a look at the building that has opened since he was here last. For that look the town moves by itself, so it
// waits until he rests, and who has aimed before still meets what he saw.
class TownGuide {
public:
    TownGuide(Node& city, TownLayers&, std::function<void(const std::string& building)> bringIntoView);
    void look();  // now and then, while the town stands

private:
    Node& _nodes;
    TownLayers& _layers;
    const std::function<void(const std::string&)> _bringIntoView;
    std::string _beyond[2];  // the building with a dot, left and right
    double _rests;           // since when the town lies open and nobody touches it
    double _moved = -1;      // when it has begun to move for the look; -1 before

    void touched();
    void showOpened();
    const TAB_OpenShow* opened(int64_t since) const;
    void drawSigns();
};
