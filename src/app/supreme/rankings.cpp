// The rankings of the supreme competition, and what places and tiers earn.
#include "app/supreme/rankings.h"

#include "cache/GuildCache.h"
#include "frame/frame.h"
#include "tables/competition.h"

using namespace topcompetition;

std::string bracketedName(const PlayerCard& who) {
    return who.server.empty() ? who.name : Words{"[", who.server, "]", who.name}.text;
}

static std::string guildLine(const std::string& guild) {
    return guild.empty() ? g_getStrById(324 /*暂无公会*/) : g_getStrById(1149 /*公会：%s*/, {guild});
}

SupremeRanks::SupremeRanks(Node& holder, const std::string& linedes)
    : _area(holder.add(widgetFrom("res/ccs/SupremeRanks.csb", "Panel_ranks"))) {
    _list.look = [linedes](const Ranked& row) { lookAt(row.who, Among::Supreme, linedes); };
    _list.more = [](Node& row, const Ranked& entry) { row["Text_guild"].setText(guildLine(entry.who.guild)); };
}

void SupremeRanks::draw(const std::vector<Ranked>& rows, const Ranked* own) {
    _list.draw(rows, own);
    _area["Text_my_guild"].setText(guildLine(GuildCache->myGuildData.id ? GuildCache->myGuildData.name : ""));
}

// The ranking of the peak.
class UISupremeRank : public UIBase {
    static constexpr int64_t SATURDAY = 6, FAR_BEHIND = 1000;
    const bool weekend = g_FormatUnixTime2Date(g_server_time).weekday >= SATURDAY;
    SupremeRanks ranks{nodes["Panel_rank"], g_getStrById(821 /*巅峰阶段阵容*/)};

    void onInit() override {
        drawOn<MSG_TOPCOMPETITION_RANKLIST_RESP>();
        send(MSG_TOPCOMPETITION_RANKLIST_REQ{});
        drawUI();
    }

    void drawUI() override {
        const Ranked own{.place = TopCompetitionCache->_myrank};
        ranks.draw(TopCompetitionCache->rankList, &own);
        if (!weekend && own.place >= FAR_BEHIND) nodes["Text_rank_all_my"].setText(g_getStrById(1924 /*暂无*/));
    }
};
SCREEN(UISupremeRank)

// The best six of an area, season by season. setData names the area whose standings have arrived.
class UISupremeFightRace : public UIBase {
    const Supreme& state = *TopCompetitionCache;
    int64_t season = std::max<int64_t>(state.season - 1, 1), area = state.curzoneid;

    void onInit() override {
        nodes["Button_left"].onTap([this] { turn(-1); });
        nodes["Button_right"].onTap([this] { turn(1); });
        nodes["Button_look_list"].onTap([] { g_openDlgWithName("UISupremeFightRaceList"); });
        drawUI();
    }

    void turn(int by) {
        season = within(season + by, 1, state.season);
        drawUI();
    }

    void setData(const Value& data) override {
        area = data["zoneid"].toInt(area);
        drawUI();
    }

    void drawUI() override {
        std::vector<PlayerCard> best;
        bool pages = false;
        for (const Legend& entry : state.standings) {
            pages |= entry.season > 1;
            if (entry.season == season) best.push_back(readPlayer(entry));
        }
        nodes["Text_title"].setText(g_getStrById(3022 /*S%s赛季 %s*/, {season, g_tab<TAB_StageArea>(area)->s_Name}));
        nodes["Button_left"].setVisible(pages && season > 1);
        nodes["Button_right"].setVisible(pages && season < state.season);
        for (size_t place = 1; place <= 6; place++) {
            const bool taken = place <= best.size();
            PlayerCard who = taken ? best[place - 1] : PlayerCard{.name = g_getStrById(620 /*虚位以待*/)};
            who.title = !taken ? 0 : place == 1 ? 122 : place <= 3 ? 123 : 124;
            Node& spot = nodes[{"Panel_player_", place}];
            drawPlayer(spot, who);
            spot["Panel_power"].setVisible(taken);
        }
    }
};
SCREEN(UISupremeFightRace)

// Chooses the area whose standings are shown.
class UISupremeFightRaceList : public UIBase {
    void onInit() override {
        nodes["ListView_list"].fill(TopCompetitionCache->zoneid, [this](Node& cell, int64_t area) {
            const auto row = g_tab<TAB_StageArea>(area);
            cell["Image_icon"].setPicture({"res/icon/UISupremeFight/supremefight_place_", row->Icon, ".png"});
            cell["Text_place"].setText(row->s_Name);
            cell["Button_look"].onTap([this, area] { look(area); });
        });
    }

    void look(int64_t area) {
        submit(MSG_TOPCOMPETITION_RANK_REQ{.zoneid = area}, [this, area] {
            if (UIBase* standings = g_manager->find("UISupremeFightRace")) standings->setData({{"zoneid", area}});
            close();
        });
    }
};
SCREEN(UISupremeFightRaceList)
