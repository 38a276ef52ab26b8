#include "cache/ZoneCache.h"
#include "frame/frame.h"
#include "kit/jump.h"
#include "kit/result.h"

// The result of a ladder battle, with both players' new places. `fightdata` is the rival's entry before the battle.
class UIMartialArtsWin : public ResultScreen {
    const zone::Actor rival = *_args["fightdata"].to<zone::Actor>();

    void onInit() override {
        send(zone::MSG_ZONE_ARENA_TARGET_REQ{});
        drawResult({});
        const int64_t place = ZoneCache->battleRank, fallen = place - ZoneCache->lastRank;
        PlayerCard other = readPlayer(rival);
        if (end.table) other.name = end.table->def.name;
        drawPlace(nodes["Panel_player"], ownCard(), place, fallen != 0, end.won);
        drawPlace(nodes["Panel_player_other"], other, rival.rank - fallen, fallen != 0, !end.won);
        nodes["Button_back"].onTap([this] {
            if (g_manager->find("UIMartialArts")) return close();
            g_openUIBySouceType(source::Ladder);
        });
    }

    void drawPlace(Node& side, const PlayerCard& who, int64_t place, bool moved, bool won) {
        drawSide(side, who, place > 0 ? g_getStrById(818 /*排名：%s*/, {place}) : g_getStrById(624 /*未上榜*/));
        side["Image_arrow"].setVisible(moved).setPicture(won ? "common_209.png" : "common_210.png");
    }
};

static Value sampleRival() {
    const zone::Actor rival{.playerid = 1007, .name = "晨羽", .lv = 148, .headid = 115121, .rank = 37};
    return {{"fightdata", std::make_shared<zone::Actor>(rival)}};
}
SAMPLE(UIMartialArtsWin, sampleRival())
SCREEN(UIMartialArtsWin)
KIND(UIMartialArtsWin, Result)
