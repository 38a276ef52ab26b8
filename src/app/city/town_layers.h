#pragma once
#include <optional>
#include <string_view>

#include "app/city/town.h"
#include "platform/widgets/node.h"

// Places the town's layers in the layout of UICity. The first layer is the nearest, the last one is the sky.
class TownLayers {
public:
    explicit TownLayers(Node& layout);
    Node& panel;                                         // contains all layers
    void stand();                                        // call it every frame
    bool hasStood() const { return _fitted.width > 0; }  // false before the first stand()

    Node& sky() const { return *_Image_bgs[5]; }
    Layers places() const;
    Layers within(const Layers& places) const { return _town.within(places); }
    void drag(const Touch&);
    void glideTo(const Layers&);
    // The places of the layers from where the building is visible. Empty if it is visible already.
    std::optional<Layers> placesFor(std::string_view building) const;

private:
    Node& _heights;
    Town _town;
    TownDrag _drag{_town};
    const Layers _middle = _town.middle();          // the places at the start
    std::array<Node*, 6> _Image_bgs{}, _grounds{};  // _grounds: the content of each layer
    Size _fitted;                                   // the screen size to which the town was fitted
    void fit();
    void placeGrounds();
    void move(const TownDrag::Move&);
};

void paintTownAhead();  // other threads paint the pictures that the town shows first
