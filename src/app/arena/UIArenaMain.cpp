#include "app/arena/arena_ranks.h"
#include "cache/fight.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"

using namespace arena;

static constexpr TextId WAITING = 913 /*请耐心等待*/, OVER = 1201 /*赛事已结束*/;

static std::string timeLeft(int64_t end) {
    return g_getStrById(2096 /*剩余%s*/, {g_getLeaveTimeH(end - g_server_time)});
}

static std::string period(int64_t from, int64_t to, const std::string& remark) {
    return g_getStrById(865 /*时间：%s %s*/, {periodText(from, to), remark});
}

static std::string periodUntil(int64_t from, int64_t to) {
    return period(from, to, g_server_time > to ? g_getStrById(OVER) : timeLeft(to));
}

static std::string rankText(int64_t rank) { return rank ? std::to_string(rank) : g_getStrById(660 /*未上榜*/); }

// The dates of the server's tournament in this half of the arena's week, and how it stands.
static std::string tournamentPeriod() {
    using State = ArenaHighState;
    const State::MatchState state = ArenaHighCache->matchState;
    const int day = State::dayInView();
    const int64_t from = ArenaCache->dayOfWeek(day - State::FIRST_DAY), dayEnd = ArenaCache->dayOfWeek(day + 1) - 1;
    if (ArenaHighCache->stage) return periodUntil(from, State::endOn(day));
    if (state == State::BeforeFirst || state == State::BeforeSecond)
        return period(from, State::beginOn(day), timeLeft(State::beginOn(day)));
    if (state == State::AfterFirst || state == State::AfterSecond) return period(from, dayEnd, g_getStrById(OVER));
    if (state == State::WeekOver) return period(from, dayEnd, g_getStrById(1746 /*本届赛事已结束*/));
    return periodUntil(from, State::endOn(day));
}

// The lobby of the ranked arena and of the server's champion tournament, `selectPage` 1 and 2. With `_type` it is the
// lobby of the tournament of all servers.
class UIArenaMain : public UIBase, public ChampionLobby {
    enum Page { RankedArena = 1, Tournament };
    static constexpr RuleId ARENA_RULE = 17 /*格斗道场*/;

    const Variant variant{_args["_type"]};
    const int64_t firstPage = within(_args["selectPage"].toInt(RankedArena), RankedArena, Tournament);
    Tabs tabs{nodes, [this](int64_t) { changeType(); }};
    RankList podium{nodes};
    bool mayHaveResult = false;  // the server has just told the tournament's state

    bool acrossServers() const override { return variant.cross; }
    bool showsArena() const { return !variant.cross && tabs.page() == RankedArena; }
    const Standing& standing() const { return showsArena() ? static_cast<Standing&>(*ArenaCache) : variant.state; }

    void onInit() override {
        nodes["Panel_title_all"].setVisible(!variant.cross);
        nodes["Image_week_title"].setVisible(variant.cross);
        seedLineup(variant.lineup);
        podium.look = nullptr;
        podium.more = [this](Node& spot, const Ranked& entry) { drawChampion(spot, entry); };
        wireButtons();
        addReddot(nodes["Button_challenge"],
                  [this] { return !variant.cross && !showsArena() && ArenaHighCache->guessRed(); });
        drawOn<MSG_ARENA_INIT_RESP, MSG_ARENA_CHAMP_INIT_RESP, MSG_ARENA_CHAMP_UPDATE_RESP, MSG_ARENA_CHAMP_RANK_RESP,
               zone::MSG_ZONE_CHAMP_INIT_RESP, zone::MSG_ZONE_CHAMP_UPDATE_RESP>();
        on([this](const MSG_ARENA_CHAMP_INIT_RESP&) { mayHaveResult = true; });
        on([this](const MSG_ARENA_CHAMP_RANK_PRAISE_RESP&) { delayFunc([this] { drawUI(); }); });
        on([this](const zone::MSG_ZONE_CHAMP_RANK_PRAISE_RESP&) { delayFunc([this] { drawUI(); }); });
        _root.every(1, [this] { drawLines(); });
        if (!ArenaCache->starTime && firstPage == Tournament) send(MSG_ARENA_INIT_REQ{});  // for the start of the week
        tabs.select(firstPage);
    }

    void wireButtons() {
        nodes["Button_challenge"].onTap([this] {
            close();
            g_openDlgWithName(showsArena() ? "UIArena" : "UIArenaHigh", DlgManager::_ui, variant.args());
        });
        nodes["Button_add"].onTap([] {
            g_openDlgWithName("UIArenaBuy", DlgManager::_window, {{"buyid", ARENA_TICKET}});
        });
        nodes["Button_tips"].onTap([this] { g_openRule(showsArena() ? ARENA_RULE : variant.rule); });
        nodes["Button_rank_show"].onTap([this] {
            g_openDlgWithName("UIArenaHighRank", variant.cross ? DlgManager::_ui : DlgManager::_window, variant.args());
        });
        nodes["Button_figure"].onTap([] { openLooks(Looks::Figures, 0, DlgManager::_window); });
        nodes["Button_line"].onTap([this] { editLineup(variant.lineup, name(), tabs.page()); });
    }

    void midnightRefresh() override { askState(); }

    void askState() {
        if (showsArena())
            submit(MSG_ARENA_INIT_REQ{});
        else if (variant.cross)
            submit(zone::MSG_ZONE_CHAMP_INIT_REQ{});
        else
            submit(MSG_ARENA_CHAMP_INIT_REQ{});
    }

    bool isStatePending() const {
        return showsArena()    ? isPending<MSG_ARENA_INIT_REQ>()
               : variant.cross ? isPending<zone::MSG_ZONE_CHAMP_INIT_REQ>()
                               : isPending<MSG_ARENA_CHAMP_INIT_REQ>();
    }

    void changeType() {
        askState();
        drawUI();
        showReddot();
    }

    // The player's own result waits until the winners have been seen.
    void update() override {
        if (!mayHaveResult || variant.cross || showsArena() || g_manager->find("UIArenaHighWiner")) return;
        mayHaveResult = false;
        if (ArenaHighCache->stage || !ArenaHighState::isDue(ArenaHighState::Settlement)) return;
        if (ArenaHighCache->fight_count)
            g_openDlgWithName("UIArenaHighSettle");
        else
            ArenaHighState::setDue(ArenaHighState::Settlement, false);
    }

    void drawUI() override {
        const bool ofArena = showsArena();
        nodes["Panel_lobby"].setPicture(ofArena         ? "place/battle-canyon/ground"
                                        : variant.cross ? "place/battle-stars/ground"
                                                        : "place/battle-town/ground");
        nodes["Button_add"].setVisible(ofArena);
        nodes["Button_line"].setVisible(!ofArena);
        nodes["Button_rank_show"].setVisible(!ofArena);
        nodes["Text_next_3"].setText(g_getStrById(867 /*进入赛场*/));
        nodes["Text_worships_num"].setText(standing().myPraise);
        drawLines();
        drawHero();
    }

    void drawLines() {
        const bool ofArena = showsArena();
        const int64_t week = ArenaCache->starTime;
        const Phase window = ZoneChampionState::window();
        setRich(nodes["Text_integral"], ofArena ? g_getStrById(863 /*我的积分：%s*/, {ArenaCache->myScore})
                                                : g_getStrById(911 /*当前赛程：%s*/, {progress()}));
        setRich(nodes["Text_myrank"], g_getStrById(827 /*我的排名：*/) + rankText(standing().myRank));
        follow(
            nodes["Text_useitem"], [] { return heldOf(ARENA_TICKET); },
            [this, ofArena](int64_t tickets) {
                setRich(nodes["Text_useitem"],
                        ofArena ? g_getStrById(864 /*挑战券：%s*/, {g_getBigNumString(tickets)})
                                : g_getStrById(914 /*历史最高：%s*/, {rankText(variant.state.bestRank())}));
            });
        setRich(nodes["Text_times"], ofArena         ? periodUntil(week, ArenaCache->dayOfWeek(7) - 1)
                                     : variant.cross ? periodUntil(window.start, window.end)
                                                     : tournamentPeriod());
    }

    std::string progress() const {
        using State = ArenaHighState;
        const ChampionState& state = variant.state;
        if (state.stage) {
            const std::string name = state.stage == cs_selection ? g_getStrById(912 /*选拔赛*/)
                                                                 : variant.roundName(state.stage, state.round);
            return name + "-" + g_getStrById(1764 /*进行中*/);
        }
        const State::MatchState week = ArenaHighCache->matchState;
        const bool over = week == State::AfterFirst || week == State::AfterSecond || week == State::WeekOver;
        return g_getStrById(over && !variant.cross ? OVER : WAITING);
    }

    void drawHero() {
        // Nobody is shown until the answer comes: the ranking may have changed since the last one.
        const std::vector<Ranked> best = isStatePending() ? std::vector<Ranked>() : standing().ArenaMaininfo;
        for (size_t place = 1; place <= 3; place++) {
            Node& spot = nodes[{"Panel_hero_", place}];
            spot["Button_click"].setVisible(place <= best.size());
            if (marlo()) spot[{"Button_details_", place}].setVisible(place <= best.size());
        }
        podium.draw(best);
    }

    void drawChampion(Node& spot, const Ranked& entry) {
        praise().offer(*this, spot, entry);
        if (!marlo()) return;
        spot["Image_hero_pic"].setPicture({"res/icon/HeroDraw/herodraw_", entry.who.model, ".png"});
        spot[{"Button_details_", entry.place}].onTap([this, who = entry.who] { variant.look(who); });
    }

    Praise praise() const {
        if (showsArena()) return arenaPraise();
        Praise rules = variant.praise();
        rules.limitRow = variant.cross ? 0 : Praise::LADDER;
        if (variant.cross) rules.send = praiseByRank<zone::MSG_ZONE_ARENA_PRAISE_REQ, zone::MSG_ZONE_ARENA_PRAISE_RESP>;
        return rules;
    }
};
SCREEN(UIArenaMain)
