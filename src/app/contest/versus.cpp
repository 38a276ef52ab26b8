#include "app/contest/versus.h"

#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/team.h"

using namespace compet;

static Team teamOf(const VersusActor& side) {
    Team team{.who = readPlayer(side.actor), .lineup = side.lineup, .items = side.item, .totems = side.totem};
    for (const VersusHero& one : side.hero) {
        const bool reinforces = side.lineup.relieferid > 0 && one.hero.id == side.lineup.relieferid;
        (reinforces ? team.reliefer : team.heroes.emplace_back()) = one.hero;
    }
    return team;
}

static void drawHealth(Node& slot, int64_t hundredthsOfPercent) {
    constexpr float MARGIN = 6, HEIGHT = 10;
    const float width = slot.arrangement().width;
    setMark(slot, Mark::Dead, hundredthsOfPercent == 0);
    Node& bar = slot.add(std::make_unique<Node>(Node::Kind::LoadingBar), 1);
    bar.name = "LoadingBar_blood";
    bar.setStyle("hp").setSize(width - 2 * MARGIN, HEIGHT).setPosition(width / 2, 1);
    bar.setPercent(double(hundredthsOfPercent) / 100);
}

void drawVersusSide(Node& panel, const VersusActor& side, bool fought) {
    const Team team = teamOf(side);
    drawTeam(panel, team);
    panel["Text_player_lv"].setText({side.actor.lv, g_getStrById(53 /*级*/)});
    const auto healthOf = [&](const hero::Hero& hero) {
        const auto one = std::find_if(side.hero.begin(), side.hero.end(),
                                      [&](const VersusHero& listed) { return listed.hero.id == hero.id; });
        return fought ? one->end_hpper : one->start_hpper;
    };
    int64_t slot = 0;
    for (const auto& place : panel["Panel_grid"].children)
        if (const hero::Hero* hero = team.inSlot(++slot)) drawHealth(*place, healthOf(*hero));
    if (team.reliefer.configid > 0) drawHealth(panel["Panel_help"], healthOf(team.reliefer));
}
