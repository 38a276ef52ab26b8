#include "app/supreme/finals_bracket.h"
#include "app/supreme/rankings.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/bets.h"
#include "kit/dates.h"
#include "kit/layer.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "kit/team.h"
#include "tables/competition.h"

using namespace topcompetition;

// The finals as they run: the player's own match, the one to bet on, the bracket and two rankings.
class UISupremeFinal : public UIBase {
    enum Page { OwnMatch = 1, Bets, Tree, Ranks, PeakRanks };
    using Finals = SupremeFinals;
    static constexpr const char* BULLETS = "UISupremeFinalSorvShow";

    Supreme& state = *TopCompetitionCache;
    Finals& finals = state.final;
    Tabs tabs{nodes, [this](int64_t) { changeRacePanelView(); }};
    FinalsBracket bracket{nodes["Panel_race"]};
    SupremeRanks ranks{nodes["Panel_rank"]};
    Finals::Status status = Finals::NotBegun;
    bool showsBullets = true, folded = false;
    int64_t shownTime = 0;

    void onInit() override {
        wireButtons();
        nodes["Image_guess_icon"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(coin())->Icon, ".png"});
        g_showItemTips(nodes["Image_guess_icon"], coin());
        addReddot(nodes["Button_season"], [this] { return state.reddotChampFinalPre(); });
        addReddot(nodes["Button_guessing"], [this] { return state.reddotChamFinalGuess(); });
        drawOn<MSG_TOPCOMPETITION_FINAL_INIT_RESP, MSG_TOPCOMPETITION_STAGE_RESP, MSG_TOPCOMPETITION_LAST_VERSUS_RESP,
               MSG_TOPCOMPETITION_GUESS_UPDATE_RESP, MSG_TOPCOMPETITION_GUESS_RESP, MSG_TOPCOMPETITION_GUESS_AWARD_RESP,
               MSG_TOPCOMPETITION_FINAL_RANK_RESP, MSG_TOPCOMPETITION_RANKLIST_RESP, MSG_TOPCOMPETITION_LEGEND_RESP>();
        on([this](const MSG_TOPCOMPETITION_UPDATE_RESP& push) {
            if (push.section == Finals::Ready) askForPage();
        });
        on([this](const MSG_TOPCOMPETITION_END_RESP&) { askForPage(); });
        on([this](const MSG_TOPCOMPETITION_GUESS_INFO_RESP&) {
            drawUI();
            if (std::exchange(finals.playvs, false) && isInFront(*this)) replayFinal(finals.bet.match);
        });
        if (!finals.start_time) send(MSG_TOPCOMPETITION_FINAL_INIT_REQ{});  // the player has just reached the level
        tabs.select(OwnMatch);
    }

    void onEnter() override {
        seedLineup(SUPREME_FINAL_LINEUP);
        g_openDlgWithName(BULLETS, layerOf(*this), {}, _root.z());
    }

    void onExit() override { g_closeDlgWithName(BULLETS); }
    static int64_t coin() { return g_tab<TAB_StageFinRule>(1)->GambItem; }

    void wireButtons() {
        nodes["Button_tips"].onTap([this] {
            g_openRule(tabs.page() == Ranks       ? 85 /*决赛排名*/
                       : tabs.page() == PeakRanks ? 84 /*巅峰排名*/
                                                  : 82 /*巅峰阶段*/);
        });
        nodes["Button_season"].onTap([] { g_openDlgWithName("UISupremePeakTop"); });
        nodes["Button_reward"].onTap([] {
            g_openDlgWithName("UISupremeFinalReward", DlgManager::_window, {{"top", 2}});
        });
        nodes["Button_challenge"].onTap([this] { editLineup(SUPREME_FINAL_LINEUP, name()); });
        nodes["Button_riddle"].onTap([] { g_openDlgWithName("UISupremeFinalGuess", DlgManager::_ui); });
        nodes["Button_write"].onTap([] { g_openDlgWithName("UISupremeFinalSorv"); });
        nodes["Button_barrage"].onTap([this] {
            showsBullets = !showsBullets;
            nodes["Button_barrage"].setGrey(!showsBullets).setText(showsBullets ? "弹幕：开" : "弹幕：关");
            drawBullets();
        });
        nodes["Button_detain"].onTap([this] { fold(); });
    }

    void drawBullets() const {  // comments cover only matches: names and ranks must stay readable
        if (UIBase* layer = g_manager->find(BULLETS)) layer->root().setVisible(showsBullets && tabs.page() <= Bets);
    }

    void fold() {
        Node& drawer = nodes["Panel_move"];
        folded = !folded;
        drawer.stopAll();
        drawer.run(moveTo({folded ? drawer.size().width : 0, drawer.position().y}, .1));
        nodes["Button_detain"].setScale(folded ? -1 : 1, 1);
    }

    void changeRacePanelView() {
        drawUI();
        askForPage();
    }

    bool isCancelled() const { return !finals.started && status != Finals::NotBegun; }

    void askForPage() const {
        if (tabs.page() == Bets && !isCancelled()) send(MSG_TOPCOMPETITION_GUESS_INFO_REQ{});
        if (tabs.page() == Ranks) send(MSG_TOPCOMPETITION_FINAL_RANK_REQ{});
        if (tabs.page() == PeakRanks) send(MSG_TOPCOMPETITION_RANKLIST_REQ{});
    }

    const Match* shownMatch() const {
        if (tabs.page() == OwnMatch)
            return status == Finals::Playing || status == Finals::Out ? &finals.lastversus : nullptr;
        const bool begun = status != Finals::NotBegun && (finals.cur_round() > 1 || finals.section > Finals::Ready);
        const bool offered = begun && !isCancelled() && finals.bet.match.atk.lineup.formationid > 0;
        return tabs.page() == Bets && offered ? &finals.bet.match : nullptr;
    }

    void drawUI() override {
        status = finals.status(state._myrank);
        const int64_t page = tabs.page();
        const Match* const match = shownMatch();
        nodes["Panel_wait"].setVisible(page <= Bets && !match);
        nodes["Panel_compete"].setVisible(match != nullptr);
        nodes["Panel_infor"].setVisible(page == Bets);
        nodes["Text_tips"].setVisible(page == OwnMatch);
        nodes["Panel_race"].setVisible(page == Tree);
        nodes["Panel_rank"].setVisible(page >= Ranks);
        nodes["Panel_drawer"].setVisible(page <= Bets);
        drawBullets();
        nodes["Button_challenge"].setVisible(page == OwnMatch);
        nodes["Button_riddle"].setVisible(page == Bets);
        nodes["Text_guess_num"].setText(finals.guessnum);
        if (page == Tree) bracket.draw();
        if (page >= Ranks) ranks.draw(page == Ranks ? finals.ranks : state.rankList);
        if (match) {
            if (page == Bets)
                showGuessing();
            else
                showCompete();
        }
        drawNotice();
        drawClock();
        showReddot();
    }

    void drawVersus(const Match& match, bool replays, bool decided) {
        for (const bool attacker : {true, false}) {
            Node& board = nodes[attacker ? "Panel_blue_line" : "Panel_red_line"];
            const Team& team = attacker ? match.atk : match.def;
            drawTeam(board, team);
            board["Image_array"].setPicture({"ui_linearray_", team.lineup.formationid, ".png"});
            board["Image_result"].setVisible(decided && attacker == match.attackerWon);
        }
        nodes["Image_vs"].setVisible(!replays);
        nodes["Button_video"].setVisible(replays).onTap([match] { replayFinal(match); });
    }

    void showCompete() {
        const Match& match = finals.lastversus;
        const int64_t missed = finals.getMaxStageWeedout();
        const bool out = status == Finals::Out, battle = finals.section == Finals::Battle;
        const bool lastBattle = !out && battle && missed == Finals::ROUNDS;
        const bool won = match.attackerWon == isMe(match.atk.who);
        std::string verdict;
        if (out && missed >= 2) verdict = g_getStrById(3088 /*止步%s强*/, {128 >> (missed - 2)});
        if (lastBattle) verdict = g_getStrById(won ? 3090 /*恭喜你获得冠军！*/ : 3089 /*获得亚军，虽败犹荣*/);
        nodes["Text_tips"].setText(verdict).setVisible(!verdict.empty());
        drawVersus(match, out || battle, out || lastBattle);
    }

    void showGuessing() {
        const Bet& bet = finals.bet;
        const bool over = status == Finals::Over;
        drawVersus(bet.match, !over && finals.section == Finals::Battle, over);
        drawBet(nodes["Panel_infor"], bet, {.open = finals.section == Finals::Betting, .backedText = 1247 /*已支持*/},
                [this](bool attacker) { voteSamebody(attacker); });
        for (const TAB_StageFinGambling& band : g_tabSrc<TAB_StageFinGambling>())
            if (band.LeftOdds == bet.atkOdds && band.RightOdds == bet.defOdds)
                nodes["LoadingBar_blue"].setPercent(double(band.u_LeftRatio[0] + band.u_LeftRatio[1]) / 2);
    }

    void voteSamebody(bool attacker) const {
        if (finals.section != Finals::Betting) return g_showTipsById(3092 /*现在不是竞猜时间*/);
        if (finals.bet.placed) return g_showTipsById(3093 /*已经竞猜过了*/);
        g_openDlgWithName("UISupremeFinalGuessCost", DlgManager::_window, {{"_type", attacker ? 1 : 2}});
    }

    // Title and text in place of a match, if there is none.
    std::pair<std::string, std::string> notice() const {
        if (status == Finals::NotBegun) return {g_getStrById(3031 /*决赛 %s*/, {g_getStrById(3034 /*尚未开启*/)}), ""};
        if (isCancelled())
            return {g_getStrById(3031 /*决赛 %s*/, {g_getStrById(3085 /*本届未举办*/)}),
                    g_getStrById(3086 /*参赛人数不足，下个赛季再…*/)};
        if (status == Finals::Over) {
            const Legend first =
                state.RankRecord.empty() ? Legend{.name = g_getStrById(620 /*虚位以待*/)} : state.RankRecord[0];
            return {g_getStrById(3031 /*决赛 %s*/, {g_getStrById(1201 /*赛事已结束*/)}),
                    g_getStrById(3118 /*本届冠军：%s %s*/, {plainText(first.name), plainText(first.servername)})};
        }
        if (status == Finals::NotAdmitted && tabs.page() == OwnMatch)
            return {g_getStrById(3083 /*本次未能参赛*/), g_getStrById(3084 /*提升排名，争取下一届的席…*/)};
        return {"对阵即将揭晓", ""};
    }

    void drawNotice() {
        const auto [headline, detail] = notice();
        nodes["Text_no_open"].setText(headline);
        setRich(nodes["Text_des"], detail);
    }

    std::string title() const {
        const bool bets = tabs.page() == Bets;
        if (status == Finals::NotBegun)
            return g_getStrById(bets ? 3032 /*%s开赛*/ : 3031 /*决赛 %s*/, {dayText(finals.start_time)});
        if (status == Finals::NotHeld || status == Finals::Over)
            return g_getStrById(3031 /*决赛 %s*/,
                                {g_getStrById(status == Finals::Over ? 1201 /*赛事已结束*/ : 3085 /*本届未举办*/)});
        if (bets) return g_getStrById(3091 /*第%s轮进行中*/, {finals.cur_round()});
        return g_getStrById(3031 /*决赛 %s*/, {g_getStrById(3033 /*第%s轮*/, {finals.cur_round()})});
    }

    void drawClock() {
        constexpr TextId BEFORE_START = 1045 /*距离开赛：%s*/;  // the texts of the three sections follow it
        const bool waits = status == Finals::NotBegun, counts = status != Finals::NotHeld && status != Finals::Over;
        const std::string left = g_getTimeLoadString(waits ? finals.start_time : finals.sec_endtime()).first;
        const TextId caption = BEFORE_START + (waits ? 0 : within(finals.section, Finals::Ready, Finals::Battle));
        nodes["Text_bout"].setText(title());
        nodes["Text_stage"].setVisible(counts).setText(g_getStrById(caption, {left}));
        nodes["Text_time"].setVisible(counts && status != Finals::NotAdmitted).setText(left);
    }

    void update() override {
        if (std::exchange(shownTime, g_server_time) != g_server_time) drawClock();
    }
};
SCREEN(UISupremeFinal)
