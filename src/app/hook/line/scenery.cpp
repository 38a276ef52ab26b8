#include "app/hook/line/scenery.h"

#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "platform/device/files.h"
#include "tables/campaign.h"
#include "tables/fight.h"

namespace {
constexpr float stripWidth = 2180;

// The stand-in of a strip is only as wide as the screen: its horizon passes by, in turn with its mirror image.
void paint(Node& strip, const Words& picture) {
    if (!g_getdecode(picture.text).empty()) return strip.setPicture(picture).clear();
    float mirror = 1;
    for (const auto& horizon : strip.children)
        for (const auto& tile : horizon->children)
            tile->setPicture(picture).setScale(std::exchange(mirror, -mirror), 1);
}
// Two strips follow each other; `seconds` is what one takes to pass.
void scroll(Node& layout, const char* strips, const Words& picture, double seconds) {
    for (int i = 1; i <= 2; i++) {
        Node& strip = layout[{strips, i}];
        paint(strip, picture);
        const float y = strip.position().y;
        const Action again = call([&strip, y] { strip.setPosition(stripWidth, y); });
        strip.setPosition(stripWidth * float(i - 1), y);
        strip.run(sequence(
            {moveTo({-stripWidth, y}, seconds * i), repeat(sequence({again, moveTo({-stripWidth, y}, seconds * 2)}))}));
    }
}
}  // namespace

void drawScenery(Node& layout, int64_t ground) {
    const auto row = g_tab<TAB_FightGround>(g_tab<TAB_FightGround>(ground) ? ground : FIGHT_TYPE_1001);
    layout["Image_map"].setPicture({"res/images/UIFight/fight_bg_", row->Ground, ".png"});
    if (!marlo()) return;
    const int64_t next = g_tab<TAB_Level>(g_player.levelid + 1)->ChapterId;
    const int64_t map = g_tab<TAB_Chapter>(next ? next : g_tab<TAB_Level>(g_player.levelid)->ChapterId)->MapID;
    layout["Image_map"].setPicture({"res/map/map_up_", map, ".png"});
    layout["Image_fight_front"].setPicture({"res/map/map_front_", map, ".png"});
    scroll(layout, "Image_fight_up_", {"res/map/map_up_", map, ".png"}, 60);
    scroll(layout, "Image_fight_down_", {"res/map/map_down_", map, ".png"}, 12);
}
