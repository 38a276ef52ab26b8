#include "cache/player.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/replay.h"
#include "proto/temple.h"
#include "tables/lineup.h"

using namespace temple;

// The challenges of a seat in the hall of heroes. It is opened with their shared vector.
class UITempleRecords : public UIBase {
    void onInit() override {
        std::vector<Log> logs = *_args.to<std::vector<Log>>();
        std::stable_sort(logs.begin(), logs.end(), g_sort_table_max(&Log::fighttime));
        nodes["ListView_chapter_reward"].fill(logs, drawLog);
        on([](const MSG_TEMPLE_PLAY_BACK_RESP& answer) { playOneMore(answer.data); });
    }

    static void drawLog(Node& row, const Log& log) {
        const bool won = log.result == 1;
        row["Text_name"].setText({g_getStrById(714 /*挑战者：*/), log.name});
        row["Text_power"].setText({g_getStrById(715 /*战力：*/), log.powerval});
        row["Text_time"].setText(momentText(log.fighttime));
        row["Text_result"]
            .setText(g_getStrById(won ? 717 /*夺下了圣殿，守卫进化%s次*/ : 716 /*守住了圣殿，守卫进化%s次*/,
                                  {log.evolutioncount}))
            .setColor(won ? GREEN : RED);
        row["Text_formation"].setText(g_tab<TAB_Arrangment>(std::max<int64_t>(log.linetype, 1))->s_Name);
        row["Button_video"].onTap([id = log.battleid] { watchBattle({id, instanceName(g_player.instance)}); });

        std::vector<LineHero> heroes;
        std::copy_if(log.linelist.begin(), log.linelist.end(), std::back_inserter(heroes),
                     [](const LineHero& hero) { return hero.configid > 0 && hero.lv > 0; });
        const int placed = int(heroes.size());
        if (log.reliefer.configid > 0) heroes.push_back(log.reliefer);
        row["ListView_hero"].fill(heroes, [placed](Node& cell, const LineHero& hero, int index) {
            showIcon(cell, itemIcon(hero.configid, {.star = hero.starlv, .lv = hero.lv, .reliefer = index == placed}));
        });
    }
};
SAMPLE(UITempleRecords,
       std::make_shared<std::vector<Log>>(1, Log{.name = "晨羽",
                                                 .powerval = 912000,
                                                 .fighttime = 1700000000,
                                                 .result = 1,
                                                 .evolutioncount = 5,
                                                 .linelist = {{.configid = 22514, .lv = 200, .starlv = 9},
                                                              {.configid = 44507, .lv = 200, .starlv = 9}},
                                                 .reliefer = {.configid = 24511, .lv = 180, .starlv = 8}}))
SCREEN(UITempleRecords)
