#pragma once
#include <functional>
#include <string>

class Node;
struct TAB_OpenShow;

bool isBuilding(const TAB_OpenShow&);  // otherwise a button beside the town or on the main bar

// Leads the player to buildings outside the screen. If one of them has a red dot, a sign appears at that edge. When the
// player has reached a new level, the town moves to the building that opens with it.
class TownGuide {
public:
    TownGuide(Node& city, std::function<void(const std::string& building)> bringIntoView);
    void look();  // call it regularly while the town is open

private:
    Node& _nodes;
    const std::function<void(const std::string&)> _bringIntoView;
    std::string _beyond[2];  // a building with a dot beyond the left and the right edge

    void showOpened() const;
    void drawSigns();
};
