#include "app/contest/versus.h"
#include "cache/ContestCache.h"
#include "frame/frame.h"
#include "kit/replay.h"
#include "kit/reports.h"

using namespace compet;

// One match of the contest. Opened with `versusid`, and with `fought` if its result is known. Otherwise the result is
// hidden while the round takes bets or is being fought.
class UIContestVideo : public UIBase {
    const int64_t versusid = _args["versusid"].toInt();
    const bool fought = _args["fought"].toBool();

    void onInit() override {
        submit(MSG_COMPET_VERSUS_REQ{.versusid = versusid},
               [this](const MSG_COMPET_VERSUS_RESP& answer) { drawVersus(answer); });
    }

    void drawVersus(const MSG_COMPET_VERSUS_RESP& versus) {
        const int64_t section = ContestCache->info.section;
        const bool told = fought || (section != bs_guess && section != bs_battle);
        const auto drawSide = [&](Node& panel, const VersusActor& side, bool won) {
            drawVersusSide(panel, side, fought || section == bs_award);
            panel["Image_result"].setVisible(told).setPicture(won ? "common_244.png" : "common_245.png");
        };
        nodes["Text_no_versus"].setVisible(false);
        nodes["Panel_versus"].setVisible(true);
        drawSide(nodes["Panel_line_show"], versus.atk, versus.resultcode == 1);
        drawSide(nodes["Panel_other_show"], versus.def, versus.resultcode == 2);

        const Fn replay = [battle = versus.battleid] { watchBattle({battle}); };
        Report report{.attackerWon = versus.resultcode == 1, .battle = versus.battleid, .notes = versus.note};
        report.atk.who = readPlayer(versus.atk.actor);
        report.def.who = readPlayer(versus.def.actor);
        nodes["Button_look"].setVisible(!told && versus.battleid).onTap(replay);
        nodes["Button_round"].setVisible(told && versus.battleid).onTap(replay);
        nodes["Button_data"].setVisible(told && versus.battleid).onTap([report] { openStatistics(report); });
    }
};
SAMPLE(UIContestVideo, {{"versusid", 1}})
SCREEN(UIContestVideo)
