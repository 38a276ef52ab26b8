#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/words.h"

class XmlFile;

struct StandingGroup {
    std::string group;
    float x = 0, y = 0, size = 1;  // y from the top
};

// A landscape as a stage: a sky, what stands on its horizon, the ground, and dark paper in front.
struct Land {
    std::vector<Color> sky, ridges, floor;  // four from the top; far, middle, near; three from the horizon
    float horizon = 548;
    std::string back, ground;        // the groups on the horizon and below it, 720 wide
    std::vector<std::string> wings;  // the groups in front, at the left and at the right
    StandingGroup moon;              // or what else shines there; without a group none
    std::string air;                 // what drifts in it: snow, embers, petals, fireflies
    bool grass = true;
    uint32_t seed = 1;  // of how its ground runs
};

bool namesScene(std::string_view path);  // "scene/NAME" or "header/NAME"

// The place of a feature. Its "scene/NAME" and its "header/NAME" are both drawn from it.
struct DrawnScene {
    std::string land, main;           // `main`: the group in the middle
    std::vector<std::string> beside;  // smaller groups, left and right by turns
    std::vector<std::string> heroes;  // the models of figures who stand there; beside a landmark only one
    std::string dress;                // lanterns, curtain or pennants
    std::vector<StandingGroup> puts;  // more groups in the whole scene
};

// The picture of an item or a skill: a base shape in two colours, and an emblem on it.
struct DrawnIcon {
    std::string base, emblem;  // groups; the emblem may be empty
    Color main, trim, ink;     // `ink` is the emblem's main colour
    float size = 1;            // of the emblem
};

// The <Land>, <Scene>, <Picture> and <Icon> elements of all files in res/look/, which res/look/README.md describes.
// Mistakes and doubled names are reported by file and line.
class LookBook {
public:
    void read(const XmlFile&);
    void check() const;  // after all files are read: what they name exists

    const Land& land(std::string_view name) const;         // a plain one where there is none of that name
    const DrawnScene* scene(std::string_view name) const;  // a land's name gives that land with nothing in it
    std::vector<std::string> sceneNames() const;
    const DrawnIcon* icon(std::string_view name) const;  // "item_8003"; null if there is none
    // What a <Picture> draws in place of this path: another path, "icon:GROUP" or "none". Else the path itself.
    std::string pathFor(std::string_view path) const;

private:
    std::map<std::string, Land, std::less<>> _lands;
    std::map<std::string, DrawnScene, std::less<>> _scenes, _bareLands;
    std::map<std::string, DrawnIcon, std::less<>> _icons;
    std::map<std::string, std::vector<std::string>, std::less<>> _pictures;  // "name common_412", "family arena_rank"
    std::map<std::string, std::string> _places;                              // where each name is given

    struct Use {
        std::string kind, name, place;
    };

    std::vector<Use> _uses;  // of groups, lands and scenes
    friend class LookBookReader;
};

const LookBook& lookBook();
