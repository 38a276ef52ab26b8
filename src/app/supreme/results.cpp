// How the battles of the supreme competition end.
#include "app/supreme/tiers.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/result.h"
#include "tables/competition.h"

using namespace topcompetition;

// What a rank match has done to the score, the promotion series or the tier.
class UISupremeFightWin : public ResultScreen {
    const MSG_TOPCOMPETITION_CHALLENGE_RESP& match = TopCompetitionCache->lastMatch;

    void onInit() override {
        drawResult({.guard = .5});
        setMatchFlag("is_fight_", false);
        drawStanding();
        send(MSG_TOPCOMPETITION_INFO_REQ{});
    }

    void drawStanding() {
        const auto before = g_tab<TAB_Stage>(match.oldrank);
        const int64_t wins = std::count(match.result.begin(), match.result.end(), 1);
        const bool series = before && match.oldrankscore >= before->StageExp,
                   promoted = series && match.currank > match.oldrank;
        const bool decided = wins >= before->WinNum || (!end.won && int64_t(match.result.size()) >= before->StageNum);
        const bool scored = !series || promoted || decided || match.rankscore != match.oldrankscore;
        drawTier(nodes["Panel_one"].setVisible(!promoted), match.currank);
        nodes["Panel_two"].setVisible(promoted);
        drawTier(nodes["Panel_before"], match.oldrank);
        drawTier(nodes["Panel_after"], match.currank);
        drawScore(nodes["Panel_exp"].setVisible(!series), match.currank, match.rankscore);
        drawSeries(nodes["Panel_round"].setVisible(series), match.oldrank,
                   before->StageNum == 1 ? std::vector<int64_t>{end.won} : match.result);
        nodes["Panel_up"]["Text_exp_num"].setText(match.rankscore);
        nodes["Text_fen"].setText(match.elitescore);
        drawChange(1, scoreChange(), scored);
        drawChange(2, match.elitescore - match.oldelitescore, scored);
    }

    int64_t scoreChange() const {
        if (match.currank == match.oldrank) return match.rankscore - match.oldrankscore;
        return match.rankscore -
               (match.currank > match.oldrank ? 0 : int64_t(g_tab<TAB_Stage>(match.currank)->StageExp));
    }

    void drawChange(int number, int64_t change, bool shown) {
        shown &= change != 0;
        nodes[{"Image_up_", number}].setVisible(shown).setPicture(end.won ? "look/mark-up" : "common_210.png");
        nodes[{"Text_up_", number}].setVisible(shown).setText(changeText(change)).setColor(end.won ? GREEN : RED);
    }
};
SCREEN(UISupremeFightWin)
KIND(UISupremeFightWin, Result)

// The result of a peak challenge against `rivaldata`, with both players' new places.
class UISupremeHeatsWin : public ResultScreen {
    const std::shared_ptr<Rival> rival = _args["rivaldata"].to<Rival>();

    void onInit() override {
        const Supreme& state = *TopCompetitionCache;
        const bool swapped = state._oldrank != state._myrank;
        drawResult({.guard = .5});
        drawSide(nodes["Panel_me"], ownCard(), g_getStrById(3094 /*排名：%s*/, {state._myrank}));
        drawSide(nodes["Panel_other"], readPlayer(*rival),
                 g_getStrById(3094 /*排名：%s*/, {swapped ? state._oldrank : rival->currank}));
        for (const char* arrow : {"Image_up", "Image_down"}) nodes[arrow].setVisible(swapped);
        nodes["Button_back"].onTap([this] {
            close();
            g_openDlgWithName("UISupremeFight", DlgManager::_ui, Value{{"selectPage", 2}}.offered()).drawUI();
        });
    }
};
SAMPLE(UISupremeHeatsWin,
       {{"rivaldata",
         std::make_shared<Rival>(Rival{
             .currank = 40,
             .actor = {.playerid = 1007, .name = "晨羽", .lv = 148, .power = 1520400, .headid = 115121}})}})
SCREEN(UISupremeHeatsWin)
KIND(UISupremeHeatsWin, Result)
