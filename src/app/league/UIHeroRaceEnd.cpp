#include "app/league/league_widgets.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/result.h"

using namespace league;

// The end of a team fight that the player's team has begun. The last entry of `fightlog` decides it.
class UIHeroRaceEnd : public ResultScreen {
    const std::shared_ptr<FightLogs> fightlog = _args["fightlog"].to<FightLogs>();

    void onInit() override {
        const team::FightLog& last = orEmpty(fightlog->empty() ? nullptr : &fightlog->back());
        end.won = last.result == 1;
        end.fight_des = g_getStrById(179 /*%s*/, {g_getStrById(2418 /*组队联赛*/)});
        drawResult({});
        const std::string& own = TeamCache->myTeamInfo.name;
        nodes["Text_score"].setText(battleScore(*fightlog));
        nodes["Text_my_name"].setText(own.empty() ? last.ackline.name : own);
        nodes["Text_enemy_name"].setText(last.defline.name);
        drawLine(nodes["Panel_my_team"], last.ackline);
        drawLine(nodes["Panel_enemy_team"], last.defline);
        for (const char* side : {"Text_left_", "Text_right_"}) {
            nodes[{side, "score"}].setVisible(last.ackline.score == last.ackline.oldscore);
            nodes[{side, "rank"}].setVisible(last.ackline.rank == last.ackline.oldrank);
        }
        nodes["Button_return"].onTap([this] {
            g_openDlgWithName("UIHeroRaceMain", DlgManager::_ui);  // it opens below the line-up editor and the battles
            close();
        });
    }

    static void drawLine(Node& panel, const team::TeamLine& line) {
        drawSeats(panel, cardsOf(line), Heads::Plain);
        drawValue(panel, "integral", line.score, line.score - line.oldscore);
        drawValue(panel, "rank", line.rank, line.oldrank - line.rank);
    }

    static void drawValue(Node& panel, const char* what, int64_t value, int64_t gain) {
        panel[{"Text_", what, "_num"}].setText(value);
        panel[{"Image_", what, "_up"}].setVisible(gain > 0);
        panel[{"Text_up_num_", what}].setVisible(gain > 0).setText(changeText(gain));
        panel[{"Image_", what, "_down"}].setVisible(gain < 0);
        panel[{"Text_down_num_", what}].setVisible(gain < 0).setText(changeText(gain));
    }

    void showFightData() override {
        g_openDlgWithName("UIHeroRaceVideoList", DlgManager::_window, {{"_type", fightlog}});
    }
};
SAMPLE(UIHeroRaceEnd, {{"fightlog", sampleFight()}})
SCREEN(UIHeroRaceEnd)
KIND(UIHeroRaceEnd, Result)
