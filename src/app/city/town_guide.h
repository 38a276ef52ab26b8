#pragma once
#include <functional>
#include <string>

class Node;
struct TAB_OpenShow;

bool isBuilding(const TAB_OpenShow&);  // else it is a button beside the town, or of the main bar

// What shows the player that the town goes on beyond the screen: a sign at each edge behind which a building has a dot,
// and a look at the building that has opened since he was here last.
class TownGuide {
public:
    TownGuide(Node& city, std::function<void(const std::string& building)> bringIntoView);
    void look();  // now and then, while the town stands

private:
    Node& _nodes;
    const std::function<void(const std::string&)> _bringIntoView;
    std::string _beyond[2];  // the building with a dot, left and right

    void showOpened() const;
    void drawSigns();
};
