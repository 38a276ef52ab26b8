#include "app/island/maze_widgets.h"
#include "tables/global_value.h"
#include "tables/monster.h"

using namespace maze;

// Uses a potion on a hero of the maze (`type` 1), or a poison on one of its bosses (2).
class UIMazeHp : public UIBase {
    const bool potion = _args["type"].toInt() == 1;
    const MazeRun& run = mazeData();
    const std::string itemName = g_getStrById(potion ? 1651 /*治疗药水*/ : 1652 /*驱魔符*/);
    int64_t chosen = potion ? run.selecthero : 0;  // id of a hero, or of a boss

    int64_t held() const { return potion ? run.InterfaceData.hppotion : run.InterfaceData.exorcism; }

    int64_t usesLeft() const {
        const Info& counters = run.InterfaceData;
        return potion ? globalValue(MAZE_POTIONS) - counters.usehppotion
                      : globalValue(MAZE_EXORCISMS) - counters.useexorcism;
    }

    void onInit() override {
        nodes["Image_useitem"].setPicture(eventPicture(potion ? MazeEvent::Potion : MazeEvent::Poison));
        nodes["Text_item_name"].setText(itemName);
        nodes["Text_result"].setText(
            g_getStrById(potion ? 1344 /*恢复一名英雄的全部生命*/ : 1343 /*驱散黑雾，使一名守卫失去…*/));
        nodes["Text_cost"].setText(globalValue(MAZE_EXORCISM_PRICE));
        nodes["ListView_hero"].setVisible(potion);
        nodes["ListView_monster"].setVisible(!potion);
        nodes["Button_use"].onTap([this] {
            if (potion)
                usePotion();
            else
                usePoison();
        });
        drawUI();
    }

    void drawUI() override {
        nodes["Text_residue"].setText(g_getStrById(1339 /*还可使用：%s次*/, {usesLeft()}));
        nodes["Text_surplus"].setText(
            g_getStrById(potion ? 1341 /*拥有治疗药水：%s*/ : 1340 /*拥有驱魔符：%s*/, {held()}));
        nodes["Panel_cost"].setVisible(!potion && held() <= 0);
        if (potion)
            drawParty(nodes["ListView_hero"], chosen, 1774 /*这名英雄已经倒下*/, [this](int64_t id) { choose(id); });
        else
            drawBosses();
    }

    void drawBosses() {
        std::vector<int64_t> standing;
        for (int64_t boss = 1; boss <= CENTRE_BOSS; boss++)
            if (run.canChallenge(boss)) standing.push_back(boss);
        nodes["ListView_monster"].fill(standing, [this](Node& cell, int64_t boss) {
            const auto monster = g_tab<TAB_Monster>(run.bossMonster(boss));
            cell["Image_monster_head"].setPicture({"res/icon/HeroHead/herohead_", monster->Icon, ".png"});
            cell["Image_selected"].setVisible(boss == chosen);
            drawHealth(cell["LoadingBar_hp"], run.bossHealth(boss));
            cell.onTap([this, boss] { choose(boss); });
        });
    }

    void choose(int64_t one) {
        chosen = one;
        drawUI();
    }

    void used() {
        g_showTipsById(1457 /*%s使用成功*/, {itemName});
        close();
    }

    void usePotion() {
        const MazeHero* const hero = run.hero(chosen);
        if (held() < 1) return g_showTipsById(1483 /*%s不足*/, {itemName});
        if (usesLeft() <= 0) return g_showTipsById(1465 /*%s的使用次数已用完*/, {itemName});
        if (!hero) return g_showTipsById(1557 /*请先选择英雄*/);
        if (healthOf(*hero) >= FULL_HEALTH) return g_showTipsById(1463 /*这名英雄的生命已满*/);
        submit(MSG_MAZE_USEHPPOTION_REQ{.id = {chosen}}, [this] { used(); });
    }

    void usePoison() {
        if (usesLeft() <= 0) return g_showTipsById(1465 /*%s的使用次数已用完*/, {itemName});
        if (!chosen) return g_showTipsById(1460 /*请先选择一名守卫*/);
        const auto use = [this] { submit(MSG_MAZE_USEEXORCISM_REQ{.bossindex = {chosen}}, [this] { used(); }); };
        if (held() > 0) return use();
        submit(MSG_MAZE_BUYPOISON_REQ{.count = 1}, use, {.costs = true});
    }
};
SAMPLE(UIMazeHp, {{"type", 1}})
SCREEN(UIMazeHp)
