// The expedition's six-sided tiles, in the colours of each level's land, and the props on them.
#include "standin/picture_family.h"
#include "standin/scenes.h"

namespace {
const Land& landOf(const Wanted& wanted) {
    constexpr const char* LANDS[] = {"stars", "meadow", "forest", "canyon", "blossom", "snow"};
    return lookBook().land(LANDS[wanted.among(std::size(LANDS))]);
}

SceneryPen tile(Color face, float density) {
    SceneryPen pen(164, 189, density);
    pen.shape("M82 0L164 47L164 142L82 189L0 142L0 47Z", shade(face, -.3f));
    pen.shape("M82 3L161 49L161 140L82 186L3 140L3 49Z", shade(face, .3f));
    pen.shape("M82 9L157 52L157 139L82 183L7 139L7 52Z", face);
    return pen;
}

Color wildsOf(const Land& land) { return mix(land.floor[1], land.floor[2], .5f); }

struct Prop {
    const char *suffix, *group, *colour = "FFFFFF";
    bool lit = false;
};
constexpr Prop PROPS[] = {{"1", "spring"},
                          {"2", "shrine"},
                          {"3", "lever"},
                          {"3_1", "lever-pulled"},
                          {"4", "barricade"},
                          {"5", "lookout"},
                          {"6", "circle", "6E4AA0"},
                          {"6_1", "circle", "D08CFF", true},
                          {"6_20", "circle", "3A62A8"},
                          {"6_21", "circle", "6FD0FF", true},
                          {"7_1", "portal", "A868F0"},
                          {"7_2", "portal", "3F9CF0"},
                          {"7_3", "portal", "F0A030"},
                          {"12", "tent"},
                          {"14_1", "warning"}};
}  // namespace

PICTURES(ground, "exped_ground") {
    const Land& land = landOf(wanted);
    SceneryPen pen = tile(mix(land.floor[0], ink("F6E6BC"), .55f), density);
    for (const Point spot : {Point{44, 66}, {118, 84}, {66, 146}, {108, 138}})
        pen.ellipse(spot.x, spot.y, 9, 4, land.floor[1], .3f);
    return pen.drawing().take();
}

PICTURES(thicket, "exped_thicket") {
    const Land& land = landOf(wanted);
    SceneryPen pen = tile(wildsOf(land), density);
    for (const Point foot : {Point{84, 104}, {46, 138}, {116, 146}})
        pen.group("tree", foot.x, foot.y, .56f, {{{"leaf", shade(land.floor[1], -.1f)}}});
    return pen.drawing().take();
}

PICTURES(crag, "exped_crag") {
    const Land& land = landOf(wanted);
    SceneryPen pen = tile(wildsOf(land), density);
    const Inks stone{{{"stone", mix(land.ridges[0], ink("8C8498"), .6f)}}};
    pen.group("exped-rock", 72, 122, 1.2f, stone);
    pen.group("exped-rock", 114, 142, .65f, stone);
    return pen.drawing().take();
}

PICTURES(edge, "exped_base") {
    const Color earth = mix(landOf(wanted).floor[2], ink("C8905C"), .8f);
    SceneryPen pen(164, 96, density);
    pen.shape("M0 26L82 70L82 96L0 49Z", earth);
    pen.shape("M164 26L82 70L82 96L164 49Z", shade(earth, -.3f));
    return pen.drawing().take();
}

PICTURES(blockProps, "exped_prop*") {
    for (const Prop& prop : PROPS) {
        if (wanted.model() != prop.suffix) continue;
        const Inks inks{{{"magic", ink(prop.colour)}, {"shine", shade(ink(prop.colour), .75f)}}};
        PictureSheet sheet(134, 134, density);
        if (prop.lit) sheet.group("exped-light", 67, 122, 1, inks);
        sheet.group(std::string("exped-") + prop.group, 67, 122, 1, inks, true);
        return sheet.take();
    }
    return {};
}
