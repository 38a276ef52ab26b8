#include "app/adventure/invasion_tile.h"

#include "app/adventure/invasion.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/stand.h"

using namespace invasion;

namespace {
struct Content {
    int64_t picture = 0;  // 0: none; likewise the next two
    TextId label = 0;
    int64_t effect = 0;
    std::optional<int64_t> power = {};
};

Content contentOf(const planewar::Grid& cell) {
    const int64_t icon = g_tab<TAB_ConquerRegister>(cell.configid)->Icon;
    switch (cell.gtype) {
        case gt_targrt:
            return {.picture = icon, .power = cell.rival.power};
        case gt_hire:
            return {.picture = 3, .label = 1120 /*雇佣兵*/};
        case gt_pool:
            return {.picture = 7, .label = 1121 /*治疗泉*/, .effect = 75};
        case gt_resurrection:
            return {.picture = 5, .label = 1122 /*复活祭坛*/, .effect = 76};
        case gt_relics:
            return icon == 1 ? Content{1, 1579 /*遗物*/, 73} : Content{1, 1580 /*战利遗物*/, 77};
        case gt_shop:
            return {.picture = 6, .label = 1124 /*神秘商人*/};
        case gt_mine:
            return {.picture = icon, .power = g_tab<TAB_Monster>(mineBoss(cell).id)->MonsterFightValue};
        default:
            return {};
    }
}

const char* latticeOf(const planewar::Grid& cell) {
    const bool empty = cell.gtype == gt_empty;
    if (cell.status == gs_occ) return "2_1";
    if (cell.status == gs_select) return empty ? "2_1" : "3_1";
    return cell.status == gs_show && !empty ? "3_2" : "1_2";
}
}  // namespace

void drawTile(Node& tile, const planewar::Grid& cell) {
    const bool reachable = cell.status == gs_select, known = reachable || cell.status == gs_show;
    const Content content = known ? contentOf(cell) : Content{};
    tile.setVisible(cell.status != gs_out);
    tile["Image_lattice"].setPicture({"icon/UIChampion/champion_", latticeOf(cell), ".png"});

    const bool pictured = content.picture && !(reachable && cell.gtype == gt_relics);  // a relic shows only its effect
    Node& picture = tile["Image_type"].setVisible(pictured).setOpacity(reachable ? 1 : .7f);
    if (pictured)
        picture.setPicture({"res/icon/UIChampion/ui_champion_", reachable ? "" : "dark_", content.picture, ".png"});
    tile["Panel_power"].setVisible(reachable && content.power);
    tile["Text_power"].setText(content.power.value_or(0));
    tile["Text_fun_item_name"]
        .setVisible(reachable && content.label)
        .setText(content.label ? g_getStrById(content.label) : "");

    for (const char* holder : {"Panel_hero", "Panel_effect", "Panel_respond"}) tile[holder].clear();
    if (cell.status == gs_occ) stand(tile["Panel_hero"], g_player.modelid, .3f);
    if (reachable) loopEffect(tile["Panel_effect"], 72);
    if (reachable && content.effect) loopEffect(tile["Panel_respond"], content.effect);
}
