#include <optional>

#include "app/contest/contest_words.h"
#include "cache/ContestCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/players.h"
#include "kit/tabs.h"

using namespace compet;

// One road in the battle: who fights now, who waits, and who has fought. Opened with `road`.
class UIContestFight : public UIBase {
    enum Page : int64_t { Now = 1, History };
    const int64_t road = _args["road"].toInt();
    const MSG_COMPET_INIT_RESP& info = ContestCache->info;
    std::optional<MSG_COMPET_CURR_VERSUS_RESP> current;
    std::optional<std::vector<CompetVersus>> history;  // newest first
    Tabs tabs{nodes, [this](int64_t) { drawUI(); },
              [this](int64_t page) { return page == Now || (current && history); }};

    void onInit() override {
        drawRoadTitle(nodes["Image_title"], road);
        on([this](const MSG_COMPET_INIT_RESP&) { reGetNetInfo(); });  // a new round, or the phone has slept
        on([this](const MSG_COMPET_CLOSED_RESP&) { reGetNetInfo(); });
        reGetNetInfo();
        tabs.select(Now);
    }

    void reGetNetInfo() {
        submit(MSG_COMPET_CURR_VERSUS_REQ{.round = road}, [this](const MSG_COMPET_CURR_VERSUS_RESP& answer) {
            current = answer;
            drawUI();
        });
        submit(MSG_COMPET_HISTORY_VERSUS_REQ{.round = road}, [this](const MSG_COMPET_HISTORY_VERSUS_RESP& answer) {
            history = answer.versus;
            std::stable_sort(history->begin(), history->end(), g_sort_table_max(&CompetVersus::create_time));
            drawUI();
        });
    }

    void drawUI() override {
        nodes["Panel_now"].setVisible(current && tabs.page() == Now);
        nodes["Panel_history"].setVisible(tabs.page() == History);
        if (!current) return;
        const size_t own = current->versus.size() + current->factor.size();
        const size_t rival = current->versus.size() + current->oactor.size();
        nodes["Text_my"].setText({serverLabel(g_serverid), g_getStrById(2586 /*剩余队伍：*/), own, "/", current->fmax});
        nodes["Text_enemy"].setText(
            {serverLabel(info.opp_serverid), g_getStrById(2586 /*剩余队伍：*/), rival, "/", current->omax});
        if (tabs.page() == History) return drawVersus(nodes["ListView_history"], *history, true);
        drawVerdict(own, rival);
        nodes["ListView_now"].setVisible(own && rival && !current->versus.empty());
        nodes["Image_next"].setVisible(own && rival && current->versus.empty());
        drawVersus(nodes["ListView_now"], current->versus, false);
        drawWaiting();
    }

    void drawVerdict(bool ownStand, bool rivalsStand) {
        nodes["Panel_state"].setVisible(!ownStand || !rivalsStand);
        nodes["Image_state"].setPicture({"res/icon/UIContest/ui_contest_", ownStand ? 3 : rivalsStand ? 2 : 4, ".png"});
        nodes["Text_state"].setText(ownStand ? "本路大获全胜" : rivalsStand ? "本路已经失守" : "双方都已没有队伍");
    }

    void drawVersus(Node& list, const std::vector<CompetVersus>& all, bool fought) {
        constexpr int64_t CLASH = 127;
        list.fill(all, [this, fought](Node& row, const CompetVersus& versus) {
            drawTeamHalf(row["Panel_my"], versus.atk, fought);
            drawTeamHalf(row["Panel_enemy"], versus.def, fought);
            row["Image_sign"].setVisible(fought && versus.resultcode == 1);
            row["Image_sign_0"].setVisible(fought && versus.resultcode == 2);
            row["Image_vs"].setVisible(fought);
            row["Image_clash"].setVisible(!fought);
            row["Panel_effect_fight"].clear();
            if (!fought) loopEffect(row["Panel_effect_fight"], CLASH);
            row.onTap([this, id = versus.versusid, fought] { openVersus(id, fought); });
        });
    }

    void drawWaiting() {
        const size_t rows = std::max(current->factor.size(), current->oactor.size());
        nodes["ListView_wait"].fillCells(rows,
                                         [this, own = current->factor, rival = current->oactor](Node& row, int at) {
                                             const auto draw = [&](Node& half, const std::vector<Actor>& teams) {
                                                 half.setVisible(size_t(at) < teams.size());
                                                 if (half.visible()) drawTeamHalf(half, teams[size_t(at)], false);
                                             };
                                             draw(row["Panel_my_team"], own);
                                             draw(row["Panel_enemy_team"], rival);
                                         });
    }

    void drawTeamHalf(Node& half, const Actor& team, bool fought) const {
        const int64_t instance = team.serverid == g_serverid ? 0 : info.serverinstance;
        drawPlayer(half, readPlayer(team), [id = team.playerid, instance] { g_look_other_player(id, instance); });
        half["Text_server"].setText(serverLabel(team.serverid));
        half["Text_spirit_num"].setText(team.tp);
        half["Image_no_fight"].setVisible(fought && !team.tp);
    }

    void openVersus(int64_t versusid, bool fought) const {
        if (versusid == current->guessid && info.section == bs_guess) return g_showTipsById(2545 /*竞猜结束后可查看*/);
        g_openDlgWithName("UIContestVideo", DlgManager::_window, {{"versusid", versusid}, {"fought", fought}});
    }
};
SAMPLE(UIContestFight, {{"road", 2}})
SCREEN(UIContestFight)
