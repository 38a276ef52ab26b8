#include "app/arena/arena_ranks.h"
#include "app/arena/bracket_page.h"
#include "app/arena/match_view.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/layer.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"

using namespace arena;
using namespace zone;

// A champion tournament as it runs: the player's own match, the match to bet on, the bracket and the ranking. With
// `_type` it is the tournament of all servers.
class UIArenaHigh : public UIBase {
    enum Page { OwnMatch = 1, Bets, Bracket, Ranks };
    using Week = ArenaHighState;
    static constexpr const char* BULLETS = "UIArenaHighSorvShow";

    const Variant variant{_args["_type"]};
    const ChampionState& state = variant.state;
    Tabs tabs{nodes, [this](int64_t) { changeType(); }};
    BracketPage bracket{nodes["Panel_race"], variant, [this](const Match& match) { look(match); }};
    ArenaRanks ranks{*this, nodes["Panel_rank"], variant};
    Match picked;              // the match tapped in the bracket, shown in its place
    bool isPlayFight = false;  // a new round has begun: its battle plays by itself
    int64_t played = 0;        // the last battle that played by itself
    bool resultShown = false, isShowSorv = true, drawerOut = false;
    int64_t shownTime = 0;

    void onInit() override {
        _args.ignore("selectPage");
        if (variant.cross) {
            nodes["Text_name"].setText("跨服武道大会");
            nodes["Panel_title"].setPicture("header/stars");
            nodes["Button_race"].setText(g_getStrById(994 /*分组赛*/));
        }
        nodes["Image_guess_icon"].setPicture({"res/icon/Item/item_", variant.coin, ".png"});
        setRich(nodes["Text_des"],
                g_getStrById(variant.cross ? 1789 /*前%s名可参加跨服武道大会*/ : 1061 /*前%s名可参加武道大会*/,
                             {variant.entrants}));
        addReddot(nodes["Button_guessing"], [this] { return !variant.cross && ArenaHighCache->guessRed(); });
        wireButtons();
        if (variant.cross)
            listenToZone();
        else
            listenToServer();
        if (variant.cross || state.stage)
            variant.request<MSG_ARENA_CHAMP_GUESS_INFO_REQ, MSG_ZONE_CHAMP_GUESS_INFO_REQ>();
        if (!variant.cross) send(MSG_ARENA_CHAMP_RANK_REQ{});
        tabs.select(OwnMatch);
    }

    void onEnter() override { g_openDlgWithName(BULLETS, layerOf(*this), {}, _root.z()); }
    void onExit() override { g_closeDlgWithName(BULLETS); }

    void closeUI() override {
        close();
        g_openDlgWithName("UIArenaMain", DlgManager::_ui, variant.args().with("selectPage", 2));
    }

    void wireButtons() {
        nodes["Button_tips"].onTap([this] { g_openRule(variant.rule); });
        nodes["Button_reward"].onTap([] { g_openDlgWithName("UIArenaHighReward"); });
        nodes["Button_shop"].onTap([] { openMall(Mall::Arena); });
        nodes["Button_challenge"].onTap([this] { editLineup(variant.lineup, name()); });
        // On this layer both lists stay open during a replay.
        nodes["Button_riddle"].onTap(
            [this] { g_openDlgWithName("UIArenaHighGuess", DlgManager::_ui, variant.args()); });
        nodes["Button_notes"].onTap(
            [this] { g_openDlgWithName("UIArenaHighRecords", DlgManager::_ui, variant.args()); });
        nodes["Button_write"].onTap([] { g_openDlgWithName("UIArenaHighSorv"); });
        nodes["Button_barrage"].onTap([this] { showBarrage(); });
        nodes["Button_detain"].onTap([this] { showMove(); });
        nodes["Panel_compete"].onTap([this] {
            if (picked) {
                picked = {};
                drawUI();
            }
        });
    }

    void showBarrage() {
        isShowSorv = !isShowSorv;
        nodes["Button_barrage"].setGrey(!isShowSorv).setText(isShowSorv ? "弹幕：开" : "弹幕：关");
        drawBullets();
    }

    void drawBullets() const {  // not over the ranking, which they would make unreadable
        if (UIBase* bullets = g_manager->find(BULLETS)) bullets->root().setVisible(isShowSorv && tabs.page() != Ranks);
    }

    void showMove() {
        constexpr int SLIDING = 1;
        drawerOut = !drawerOut;
        nodes["Button_detain"].setScale(drawerOut ? -1 : 1, 1);
        Node& drawer = nodes["Panel_move"];
        drawer.stop(SLIDING);
        drawer.run(moveTo({drawerOut ? drawer.size().width : 0, drawer.position().y}, .1), SLIDING);
    }

    // --- messages ---

    void listenToServer() {
        drawOn<MSG_ARENA_CHAMP_INIT_RESP, MSG_ARENA_CHAMP_RANK_RESP, MSG_ARENA_CHAMP_GUESS_UPDATE_RESP>();
        on([this](const MSG_ARENA_CHAMP_END_RESP&) { close(); });
        on([this](const MSG_ARENA_CHAMP_UPDATE_RESP&) {
            isPlayFight = true;
            drawUI();
        });
        on([this](const MSG_ARENA_CHAMP_STAGE_RESP&) {
            askForMatch();
            drawUI();
        });
        on([this](const MSG_ARENA_CHAMP_VERSUS_RESP&) { drawAndPlay(); });
        on([this](const lineup::MSG_LINEUP_SAVE_RESP&) { askForMatch(); });
        on([this](const MSG_ARENA_CHAMP_GUESS_INFO_RESP&) {
            isPlayFight |= tabs.page() == Bets;
            drawAndPlay();
        });
    }

    void listenToZone() {
        drawOn<MSG_ZONE_CHAMP_INIT_RESP, MSG_ZONE_CHAMP_RANK_RESP, MSG_ZONE_CHAMP_GUESS_UPDATE_RESP,
               MSG_ZONE_CHAMP_END_RESP>();
        on([this](const MSG_ZONE_CHAMP_UPDATE_RESP&) {
            isPlayFight = true;
            drawAndPlay();
        });
        on([this](const MSG_ZONE_CHAMP_STAGE_RESP&) { drawAndPlay(); });
        on([this](const MSG_ZONE_CHAMP_GUESS_INFO_RESP&) { drawAndPlay(); });
    }

    void drawAndPlay() {
        drawUI();
        const Match match = shownMatch();
        const bool live = match.battle && state.section == cs_battle && !state.isPast(match);
        if (!live || !std::exchange(isPlayFight, false)) return;
        if (std::exchange(played, match.battle) != match.battle && isInFront(*this)) variant.replay(match.battle);
    }

    // --- pages ---

    void changeType() {
        picked = {};
        bracket.showGroups();
        askForMatch();
        drawAndPlay();
    }

    void look(const Match& match) {
        picked = match;
        askForMatch();
        drawUI();
    }

    // The entry of the bracket that the open page is about.
    const Match* wantedMatch() const {
        if (tabs.page() == OwnMatch) return isCancelled() ? nullptr : state.getMyMatch();
        return picked ? &picked : nullptr;
    }

    void askForMatch() const {  // the bracket of the server's tournament holds only names
        if (const Match* entry = wantedMatch(); entry && !variant.cross)
            send(MSG_ARENA_CHAMP_VERSUS_REQ{.versusid = entry->id});
    }

    Match shownMatch() const {
        if (tabs.page() == Bets) return isCancelled() ? Match() : state.guessed.match;
        const Match* const entry = wantedMatch();
        if (!entry) return {};
        Match match = !variant.cross && ArenaHighCache->currMatch.id == entry->id ? ArenaHighCache->currMatch : *entry;
        match.stage = entry->stage;
        match.round = entry->round;
        return match;
    }

    bool isAwaited() const {
        const Week::MatchState week = ArenaHighCache->matchState;
        return week == Week::BeforeFirst || week == Week::BeforeSecond;
    }

    int64_t nextStart() const {
        return Week::beginOn(ArenaHighCache->matchState == Week::BeforeFirst ? Week::FIRST_DAY : Week::SECOND_DAY);
    }

    // The server's tournament ought to run now, but doesn't.
    bool isCancelled() const {
        const Week::MatchState week = ArenaHighCache->matchState;
        if (variant.cross || state.stage) return false;
        return week == Week::DuringFirst || week == Week::DuringSecond || (isAwaited() && g_server_time >= nextStart());
    }

    void drawUI() override {
        const int64_t page = tabs.page();
        const Match match = shownMatch();
        const bool vacant = !match && page <= Bets, waits = vacant && !state.stage && !isCancelled();
        resultShown = state.isResultOut();
        nodes["Panel_compete"].setVisible(bool(match));
        nodes["Panel_infor"].setVisible(page == Bets);
        nodes["Text_return"].setVisible(bool(picked));
        nodes["Panel_wait"].setVisible(waits);
        nodes["Panel_no_compete"].setVisible(vacant && !waits);
        nodes["Text_no_compete"].setText(isCancelled() ? g_getStrById(2006 /*本服现在没有比赛*/)
                                         : page == Bets
                                             ? g_getStrById(1771 /*现在不是竞猜时间*/)
                                             : g_getStrById(1055 /*未进入前%s名，无缘本届大…*/, {variant.entrants}));
        nodes["Panel_race"].setVisible(page == Bracket && !picked);
        nodes["Panel_rank"].setVisible(page == Ranks);
        nodes["Panel_drawer"].setVisible(page != Ranks);
        drawBullets();
        for (const char* button : {"Button_notes", "Button_challenge"}) nodes[button].setVisible(page == OwnMatch);
        nodes["Button_riddle"].setVisible(page == Bets || page == Bracket);
        if (match) drawCompete(nodes["Panel_compete"], variant, match);
        if (match && page == Bets) drawInfo(nodes["Panel_infor"], variant);
        if (page == Bracket) bracket.draw();
        if (page == Ranks) ranks.draw();
        drawClock();
    }

    // --- the clock ---

    void update() override {
        nodes["Text_guess_num"].setText(state.coins());
        if (std::exchange(shownTime, g_server_time) == g_server_time) return;
        const bool lapsed = isCancelled() && !nodes["Panel_no_compete"].visible() && tabs.page() <= Bets;
        if (lapsed || resultShown != state.isResultOut())
            drawUI();
        else
            drawClock();
    }

    static std::string until(int64_t time) { return g_getLeaveTimeH(time - g_server_time); }
    static std::string opensOn(int64_t time) { return g_getStrById(1037 /*%s 开赛*/, {dayText(time)}); }

    void drawTitle(const std::string& bout, const std::string& section = "") {
        nodes["Text_bout"].setText(bout);
        nodes["Text_stage"].setText(section).setVisible(!section.empty());
    }

    void drawWait(int64_t opening, int64_t countedTo) {
        nodes["Text_no_open"].setText(opening ? opensOn(opening) : g_getStrById(1746 /*本届赛事已结束*/));
        setRich(nodes["Text_contown"], g_getStrById(1060 /*距离开赛%s*/, {""})).setVisible(opening != 0);
        nodes["Text_time"].setText(opening ? until(countedTo) : g_getStrById(1201 /*赛事已结束*/));
    }

    void drawClock() {
        constexpr TextId FIRST_SECTION = 1046 /*准备中：%s*/;
        if (state.stage) {
            const TextId caption = FIRST_SECTION + within(state.section, cs_ready, cs_battle) - cs_ready;
            drawTitle(variant.roundName(state.stage, state.round), g_getStrById(caption, {until(state.sectionEnd())}));
        } else if (variant.cross) {
            const Phase window = ZoneChampionState::window();
            drawTitle(opensOn(window.start));
            const bool begun = g_server_time >= window.start;
            drawWait(window.start, begun ? window.end : window.start);
            if (begun) nodes["Text_contown"].setText("距离本届结束");
        } else if (isCancelled()) {
            drawTitle(g_getStrById(2164 /*暂无赛事*/), g_getStrById(2171 /*敬请期待下一场*/));
        } else if (isAwaited()) {
            drawTitle(opensOn(nextStart()), g_getStrById(1819 /*距离开赛：%s*/, {until(nextStart())}));
            drawWait(nextStart(), nextStart());
        } else {
            drawTitle(g_getStrById(1746 /*本届赛事已结束*/));
            drawWait(0, 0);
        }
    }
};
SCREEN(UIArenaHigh)
