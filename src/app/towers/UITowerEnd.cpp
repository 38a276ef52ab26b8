#include "cache/fight.h"
#include "cache/player.h"
#include "cache/tower_flight.h"
#include "frame/frame.h"
#include "kit/line_scene.h"
#include "kit/result.h"
#include "proto/tower.h"
#include "tables/fight.h"
#include "tables/tower.h"

// A floor of the climb tower is won; the next one can be fought from here.
class UITowerEnd : public ResultScreen {
    const bool afterFlight = _args["uifrom"].toText() == "UITowerRun";

    static std::string floorName(int64_t floor) { return g_getStrById(360 /*第%s层*/, {floor}); }
    static std::string description(int64_t floor) { return g_getStrById(179 /*%s*/, {floorName(floor)}); }

    void onInit() override {
        end.fight_des = description(g_player.tower_process);
        drawResult({.guard = .5, .closesItself = true});
        const bool top = g_player.tower_process >= int64_t(g_tabSrc<TAB_ClimbTower>().size());
        nodes["Button_next"].setVisible(!top).onTap([this] { changeNext(); });
        nodes["Button_sure"].onTap([this] { close(); });
    }

    void changeNext() {
        if (afterFlight || !g_manager->find("UITower")) {
            const auto fought = [own = ScreenRef(*this),
                                 floor = g_player.tower_process + 1](const tower::MSG_TOWER_CHALLENGE_RESP& answer) {
                own->close();
                takeBattle(answer, floor);
            };
            g_submit(tower::MSG_TOWER_CHALLENGE_REQ{}, fought, {.alone = true});
            return;
        }
        openScene({{"_type", FIGHT_TYPE_2000}, {"line_type", TOWER_LINEUP}, {"nextlevel", true}});
        if (LineScene* scene = findLineScene(FIGHT_TYPE_2000)) scene->changeFunc();
        close();
    }

    static void takeBattle(const tower::MSG_TOWER_CHALLENGE_RESP& answer, int64_t floor) {
        const Fight fight{.type = FIGHT_TYPE_2000,
                          .lineup = TOWER_LINEUP,
                          .rival = floorName(floor),
                          .description = description(floor),
                          .award = answer.award,
                          .more = {{"floor", floor}}};
        if (isMonsterRun(answer.data)) {
            const RunningBattle fled{.type = fight.type,
                                     .table = getBattleData(answer.data),
                                     .fight_des = fight.description,
                                     .rightName = fight.rival,
                                     .award = fight.award};
            showFlight(fled.endRecord());
        } else if (g_manager->find("UITower")) {
            playBattle(answer.data, fight);
        } else {
            fightInBackground(answer.data, fight);
            g_showTipsById(2095 /*战斗将在后台继续*/);
        }
    }
};
SAMPLE(UITowerEnd,
       {{"award", Value::list({{{"configid", DIAMONDS}, {"count", 20}}, {{"configid", BREAK_STONE}, {"count", 80}}})}})
SCREEN(UITowerEnd)
KIND(UITowerEnd, Result)
