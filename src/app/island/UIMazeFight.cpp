#include "app/island/maze_widgets.h"
#include "kit/icon.h"
#include "kit/maze_fight.h"
#include "tables/global_value.h"
#include "tables/monster.h"

using namespace maze;

// The chosen hero before the boss `bossId` of the maze, which stands on the cell `pos`.
class UIMazeFight : public UIBase {
    const int64_t bossId = _args["bossId"].toInt(), pos = _args["pos"].toInt();
    MazeState::Data& run = mazeData();

    void onInit() override {
        const bool maySkip = std::max(run.maxlayer, run.curlayer) > globalValue(MAZE_SKIP_AFTER_LAYER);
        MazeCache->setSkipsBattles(maySkip && MazeCache->skipsBattles());
        nodes["Panel_jump"].setVisible(maySkip);
        nodes["CheckBox_jump"].setChecked(MazeCache->skipsBattles()).onChecked([](bool skips) {
            MazeCache->setSkipsBattles(skips);
        });
        nodes["Button_fight"].onTap([this] { fight(); });
        run.enemy_name = g_tab<TAB_Monster>(run.bossMonster(bossId))->s_Name;
        drawOn<MSG_MAZE_SELECEHERO_RESP, MSG_MAZE_OPEN_RESP>();
        drawUI();
    }

    void drawUI() override {
        const MazeHero* const hero = run.hero(run.selecthero);
        nodes["Text_power"].setText(orEmpty(hero).power);
        if (hero) drawMazeHero(nodes["Panel_hero_my"], *hero);

        const auto monster = g_tab<TAB_Monster>(run.bossMonster(bossId));
        Node& enemy = nodes["Panel_hero_enemy"];
        showIcon(enemy["Panel_hero"], itemIcon(monster->id, {.star = monster->InitialStar, .monster = true}));
        drawHealth(enemy["LoadingBar_hp"], run.bossHealth(bossId));
        nodes["Text_enemy_name"].setText(run.enemy_name);
        drawParty(nodes["ListView_all_hero"]);
    }

    void fight() {
        if (std::exchange(run.selectbossid, bossId) != bossId) run.challengeCount = 0;
        fightInMaze({.boss = bossId, .cell = pos, .asker = *this});
    }
};
SAMPLE(UIMazeFight, {{"bossId", 3}, {"pos", 17}})
SCREEN(UIMazeFight)
