// What the peak tab opens.
#include "app/supreme/rankings.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "kit/praise.h"
#include "kit/quantity.h"
#include "kit/team.h"
#include "proto/player.h"
#include "tables/fight.h"
#include "tables/hearten.h"

using namespace topcompetition;

// The rival `otherdata` beside the player, before the challenge.
class UISupremePeakNow : public UIBase {
    Supreme& state = *TopCompetitionCache;
    Rival rival = *_args["otherdata"].to<Rival>();

    void onInit() override {
        nodes["Button_change"].onTap([this] { changeLineup(); });
        nodes["Button_challenge"].onTap([this] { challenge(); });
        drawOn<MSG_TOPCOMPETITION_GETRIVAL_RESP>();
        submit(MSG_TOPCOMPETITION_GETRIVAL_REQ{}, {.undo = [this] { close(); }});
        drawUI();
    }

    static void drawSide(Node& panel, const Team& team, int64_t place) {
        const int64_t supporter = team.lineup.heartenid;
        drawTeam(panel, team);
        panel["Text_enemy_team"].setText(bracketedName(team.who));
        Node& level = panel["Text_level"];
        follow(
            level, [who = team.who] { return who.own ? g_player.lv : who.level; },
            [&level](int64_t now) { level.setText(g_getStrById(1638 /*%s级*/, {now})); });
        panel["Text_integral_num"].setText(place ? g_getStrById(1293 /*第%s名*/, {place})
                                                 : g_getStrById(624 /*未上榜*/));
        panel["Image_array"].setPicture({"ui_linearray_", team.lineup.formationid, ".png"});
        panel["Image_bea"]
            .setVisible(supporter > 0)
            .setPicture({"res/icon/Support/support_activity_", g_tab<TAB_Hearten>(supporter)->Icon, ".png"});
    }

    void drawUI() override {
        for (const Rival& fresh : state.rivallist)
            if (fresh.currank == rival.currank) rival = fresh;
        drawSide(nodes["Panel_mine"], readTeam(rival), rival.currank);
        drawSide(nodes["Panel_enemy"], ownTeam(SUPREME_PEAK_LINEUP), state._myrank);
    }

    bool refuses() const {
        if (refusesAfterClosing()) return true;
        if (state._count > 0 || g_isPending<MSG_TOPCOMPETITION_PRELIMINARYBUY_REQ>()) return false;
        g_showTipsById(1991 /*挑战次数已用完*/);
        return true;
    }

    void changeLineup() {
        if (refuses()) return;
        openScene({{"_type", FIGHT_TYPE_13002},
                   {"line_type", SUPREME_PEAK_LINEUP},
                   {"uifrom", "UISupremeFight"},
                   {"uifromZOrder", int(DlgManager::_ui)},
                   {"changeRivaldata", std::make_shared<Rival>(rival)}});
        close();
    }

    void challenge() {
        if (refuses()) return;
        if (!g_manager->find("UISupremeFight")) return;  // the battle leads back there
        const auto asked = std::make_shared<Rival>(rival);
        const Value args{{"uifrom", "UISupremeFight"},
                         {"uifromZOrder", int(DlgManager::_ui)},
                         {"uifromParams", Value{{"selectPage", 2}}.offered()},
                         {"changeRivaldata", asked}};
        const auto fought = [asked, args](const MSG_TOPCOMPETITION_PRECHALLENGE_RESP& answer) {
            playBattle(answer.data, {.type = FIGHT_TYPE_13002,
                                     .lineup = SUPREME_PEAK_LINEUP,
                                     .rival = asked->actor.name,
                                     .award = answer.award,
                                     .more = {{"changeRivaldata", asked}},
                                     .args = args});
        };
        close();
        if (resumeBattle(FIGHT_TYPE_13002, SUPREME_PEAK_LINEUP, args)) return;  // one battle at a time
        g_submit(MSG_TOPCOMPETITION_PRECHALLENGE_REQ{.rank = asked->currank}, fought, {.alone = true, .costs = true});
    }
};

static Value sampleRival() {
    const std::vector<Rival>& rivals = TopCompetitionCache->rivallist;
    return {{"otherdata", std::make_shared<Rival>(rivals.empty() ? Rival() : rivals.front())}};
}
SAMPLE(UISupremePeakNow, sampleRival())
SCREEN(UISupremePeakNow)

// Chooses how many of the remaining challenges the server fights automatically.
class UISupremeFightNum : public UIBase {
    Quantity amount{nodes, [] {}};

    void onInit() override {
        nodes["Button_buy"].onTap([this] {
            submit(MSG_TOPCOMPETITION_AUTOCHALLENGE_REQ{.num = amount.value()},
                   {.undo = [this] { close(); }, .alone = true, .costs = true});
        });
        on([this](const MSG_TOPCOMPETITION_AUTOCHALLENGE_RESP&) { close(); });
        amount.upTo([] { return std::max<int64_t>(TopCompetitionCache->_count, 1); });
        amount.set(TopCompetitionCache->_count);
    }
};
SCREEN(UISupremeFightNum)

// The legends: the best three of the last finals, each to be liked once.
class UISupremePeakTop : public UIBase {
    RankList podium{nodes};
    const Praise praise{.send = praiseByRank<MSG_TOPCOMPETITION_THUMBS_REQ, MSG_TOPCOMPETITION_THUMBS_RESP>,
                        .isMe = [](const PlayerCard&) { return false; }};

    void onInit() override {
        podium.look = nullptr;
        podium.more = [this](Node& spot, const Ranked& legend) {
            spot["Text_hero_name"].setText(bracketedName(legend.who));
            spot["Text_guild_name"].setText(legend.who.guild);
            praise.offer(*this, spot, legend);
        };
        drawOn<MSG_TOPCOMPETITION_LEGEND_RESP>();
        send(MSG_TOPCOMPETITION_LEGEND_REQ{});
        drawUI();
    }

    void drawUI() override {
        std::vector<Ranked> legends;
        for (const Legend& one : TopCompetitionCache->RankRecord)
            legends.push_back({.who = readPlayer(one),
                               .place = one.rank,
                               .praise = one.fabulousnum,
                               .canPraise = !g_isFinishByIndex(TopCompetitionCache->thumbsmark, one.rank)});
        for (size_t place = 1; place <= 3; place++)
            for (const char* part : {"Button_click", "Text_guild_name"})
                nodes[{"Panel_hero_", place}][part].setVisible(place <= legends.size());
        podium.draw(legends);
    }
};
SCREEN(UISupremePeakTop)
