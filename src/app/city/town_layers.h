#pragma once
#include <optional>
#include <string_view>

#include "app/city/town.h"
#include "platform/widgets/node.h"

// How the town stands in UICity's layout: its layers, from the nearest to the sky.
class TownLayers {
public:
    explicit TownLayers(Node& layout);
    Node& panel;                                         // around all of them
    void stand();                                        // every frame
    bool hasStood() const { return _fitted.width > 0; }  // nothing has its place before

    Node& sky() const { return *_Image_bgs[5]; }
    Layers places() const;
    Layers within(const Layers& places) const { return _town.within(places); }
    void drag(const Touch&);
    void glideTo(const Layers&);
    // From where a building can be seen; nothing when it is in view already.
    std::optional<Layers> placesFor(std::string_view building) const;

private:
    Node& _heights;
    Town _town;
    TownDrag _drag{_town};
    const Layers _middle = _town.middle();          // where they begin
    std::array<Node*, 6> _Image_bgs{}, _grounds{};  // a ground: what stands in a layer
    Size _fitted;                                   // the screen that the town has the size for
    void fit();
    void placeGrounds();
    void move(const TownDrag::Move&);
};

void paintTownAhead();  // what it shows first, by other threads
