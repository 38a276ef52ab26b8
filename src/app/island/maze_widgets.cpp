#include "app/island/maze_widgets.h"

#include "kit/icon.h"
#include "kit/rich_text.h"
#include "tables/common.h"

Words eventPicture(int64_t event) { return {"res/icon/UIMaze/maze_event_", event, ".png"}; }

void drawHealth(Node& bar, int64_t health) { bar.setPercent(percentOf(health, FULL_HEALTH)); }

void drawMazeHero(Node& cell, const maze::MazeHero& hero, bool selected) {
    Node& slot = cell["Panel_hero"];
    const bool dead = healthOf(hero) <= 0;
    showIcon(slot, itemIcon(hero.configid, {.star = hero.star, .lv = hero.lv, .skinid = hero.skinid}));
    setMark(slot, Mark::InLineup, selected && !dead);
    setMark(slot, Mark::Dead, dead);
    drawHealth(cell["LoadingBar_hp"], healthOf(hero));
}

void drawParty(Node& list, int64_t selected, TextId fallen, const std::function<void(int64_t id)>& choose) {
    list.fill(mazeData().herolist, [=](Node& cell, const maze::MazeHero& hero) {
        drawMazeHero(cell, hero, hero.id == selected);
        cell["Panel_chosen"].setVisible(hero.id == selected && healthOf(hero) > 0);
        cell["Panel_hero"].onTap([=] {
            if (healthOf(hero) > 0)
                choose(hero.id);
            else
                g_showTipsById(fallen);
        });
    });
}

void drawParty(Node& list) {
    drawParty(list, mazeData().selecthero, 1653 /*这名英雄已经倒下*/,
              [](int64_t id) { send(maze::MSG_MAZE_SELECEHERO_REQ{.id = id}); });
}

void toastAwards(const std::vector<item::Award>& awards) {
    for (const item::Award& one : awards)
        g_showListTips(one.configid == GOLD
                           ? g_getStrById(1647 /*获得金币×%s*/, {one.count})
                           : g_getStrById(1646 /*获得%s×%s*/, {g_tab<TAB_Item>(one.configid)->s_Name, one.count}));
}

void countDownToReset(Node& label, TextId text) {
    auto tick = [&label, text, shown = int64_t(-1)]() mutable {
        const int64_t left = std::max<int64_t>(mazeData().resettime - g_server_time, 0);
        if (std::exchange(shown, left) != left) setRich(label, g_getStrById(text, {g_getLeaveTimeH(left)}));
    };
    tick();
    label.every(0, tick);
}
