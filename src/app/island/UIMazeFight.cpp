#include "app/island/maze_widgets.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/monster.h"

using namespace maze;

// The chosen hero before the boss `bossId` of the maze, which stands on the cell `pos`.
class UIMazeFight : public UIBase {
    static constexpr int FIGHTS_PER_TAP = 5;
    const int64_t bossId = _args["bossId"].toInt(), pos = _args["pos"].toInt();
    MazeState::Data& run = mazeData();
    int fightnum = 0;  // skipped since the last tap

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
        if (isAwaiting<MSG_MAZE_SELECTPOS_REQ>()) return;
        if (std::exchange(run.selectbossid, bossId) != bossId) run.challengeCount = 0;
        fightnum = 0;
        challenge();
    }
    void challenge() {
        submit(MSG_MAZE_SELECTPOS_REQ{.openpos = pos, .val = bossId},
               [this](const MSG_MAZE_SELECTPOS_RESP& answer) {
                   if (answer.data.sceneid <= 0) return;
                   run.challengeCount++;
                   if (MazeCache->skipsBattles())
                       skip(answer);
                   else
                       watch(answer);
               },
               {.alone = true});
    }
    void watch(const MSG_MAZE_SELECTPOS_RESP& answer) {
        close();
        playBattle(answer.data, {.type = FIGHT_TYPE_9000,
                                 .rival = run.enemy_name,
                                 .description = answer.data.def.name,
                                 .award = answer.award,
                                 .more = {{"bossId", bossId}, {"openpos", pos}}});
    }
    // The board loads the maze anew after each of these answers.
    void skip(const MSG_MAZE_SELECTPOS_RESP& answer) {
        const bool won = answer.data.returncode == 1, stands = healthOf(orEmpty(run.hero(run.selecthero))) > 0;
        if (!won && stands && ++fightnum < FIGHTS_PER_TAP) return challenge();
        close();
        if (won) return;
        showDefeat(answer.data, {.rival = run.enemy_name, .award = answer.award, .boss = bossId, .position = pos});
    }
};
SAMPLE(UIMazeFight, {{"bossId", 3}, {"pos", 17}})
SCREEN(UIMazeFight)
