#include "cache/ArenaCache.h"
#include "cache/RankCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/players.h"
#include "kit/tabs.h"
#include "proto/worldrank.h"
#include "tables/campaign.h"
#include "tables/global_value.h"

// The first place of every leaderboard, of this server and of all; a row leads to its list.
class UIRank : public UIBase {
    enum Board { Power = 1, Stage, Tower, Guild, Arena, AllPlayers, AllGuilds };  // also numbers the rows' pictures

    struct First {
        Board board;
        int64_t rankType;
        PlayerCard who;
        std::string value;
    };

    Tabs tabs{nodes, [this](int64_t) { drawUI(); }, [](int64_t tab) { return mayShow(tab); }};
    std::vector<ranking::First> list;
    std::vector<worldrank::Player> PalyerList;
    std::vector<worldrank::Guild> guildList;
    bool answered = false;

    void onInit() override {
        tabs.button(1).setText(g_getStrById(3329 /*本服*/));
        Node& second = tabs.button(2).setText(g_getStrById(3330 /*跨服*/));
        followGates(second, [&second] { second.setGrey(g_player.lv < globalValue(SECOND_RANKS_LEVEL)); });
        on([this](const ranking::MSG_RANKING_RANKFIRST_RESP& answer) {
            list = answer.list;
            answered = true;
        });
        on([this](const worldrank::MSG_WORLDRANK_PLAYER_LIST_RESP& answer) { PalyerList = answer.list; });
        on([this](const worldrank::MSG_WORLDRANK_GUILD_LIST_RESP& answer) { guildList = answer.list; });
        drawOn<ranking::MSG_RANKING_RANKFIRST_RESP, arena::MSG_ARENA_RANK_LIST_RESP,
               worldrank::MSG_WORLDRANK_PLAYER_LIST_RESP, worldrank::MSG_WORLDRANK_GUILD_LIST_RESP>();
        tabs.select(1);
        send(ranking::MSG_RANKING_RANKFIRST_REQ{.ranktype = {PowerRank, StageRank, TowerRank, GuildRank}});
        // The cached list may be hours old.
        if (!ArenaCache->ArenaRankList.empty()) send(arena::MSG_ARENA_RANK_LIST_REQ{});
        send(worldrank::MSG_WORLDRANK_PLAYER_LIST_REQ{});
        send(worldrank::MSG_WORLDRANK_GUILD_LIST_REQ{});
    }

    static bool mayShow(int64_t tab) {
        const int64_t level = globalValue(SECOND_RANKS_LEVEL);
        if (tab == 1 || g_player.lv >= level) return true;
        g_showTipsById(3331 /*%s级开启跨服排行*/, {level});
        return false;
    }

    std::vector<First> ofThisServer() const {
        std::vector<First> rows;
        for (const ranking::First& first : list) {
            const PlayerCard who = readPlayer(first);
            if (first.rank == PowerRank) rows.push_back({Power, first.rank, who, std::to_string(first.power)});
            if (first.rank == StageRank)
                rows.push_back({Stage, first.rank, who, std::string(g_tab<TAB_Level>(first.param)->s_Name)});
            if (first.rank == TowerRank)
                rows.push_back({Tower, first.rank, who, g_getStrById(1473 /*第%s层*/, {first.param})});
            if (first.rank == GuildRank)
                rows.push_back({Guild, first.rank, {.name = first.value}, std::to_string(first.param2)});
        }
        if (const auto& arena = ArenaCache->ArenaRankList; answered && !arena.empty())
            rows.push_back({Arena, 0, arena.front().who, std::to_string(arena.front().value)});
        return rows;
    }

    std::vector<First> ofAllServers() const {
        std::vector<First> rows;
        const auto add = [&rows](Board board, PlayerCard who) {
            who.name = nameWithServer(who);
            rows.push_back({board, 0, who, std::to_string(who.power)});
        };
        if (!PalyerList.empty()) add(AllPlayers, readPlayer(PalyerList.front()));
        if (!PalyerList.empty() && !guildList.empty()) add(AllGuilds, readPlayer(guildList.front()));
        return rows;
    }

    void drawUI() override {
        const bool here = tabs.page() == 1;
        const std::vector<First> rows = here ? ofThisServer() : ofAllServers();
        nodes["Image_no_list"].setVisible(answered && rows.empty());
        nodes[here ? "ListView_rank_0" : "ListView_rank"].setVisible(false);
        nodes[here ? "ListView_rank" : "ListView_rank_0"].setVisible(true).fill(
            rows, [this](Node& row, const First& first) { drawRow(row, first); });
    }

    void drawRow(Node& row, const First& first) {
        static constexpr const char* WORDS[][2] = {
            {"战力排行", "战力"}, {"关卡排行", "通关"}, {"无限之塔排行", "登上"}, {"公会排行", "总战力"},
            {"道场排行", "积分"}, {"跨服战力", "战力"}, {"跨服公会", "总战力"}};
        const bool guild = first.board == Guild || first.board == AllGuilds;
        row["Image_Tran"].setPicture({"ui_rank_", int(first.board), ".png"});
        row["Text_board"].setText(WORDS[first.board - 1][0]);
        row["Text_measure"].setText(WORDS[first.board - 1][1]);
        row["Text_value"].setText(first.value);
        row["Image_guild"].setVisible(guild);
        row["Panel_head"].setVisible(!guild);
        drawPlayer(row, first.who,
                   [first] { lookAt(first.who, first.board == AllPlayers ? Among::OtherServers : Among::Server); });
        row.onTap([this, first] { openUI(first); });
        const int64_t type = first.rankType;
        Node& box = row["Button_box"].setVisible(hasBoxes(type));
        box.onTap([type] { g_openDlgWithName("UIRankReward", DlgManager::_window, type); });
        addReddot(box, [type] { return RankCache->reddotBoxType(type); }, {.dx = -5, .dy = -5});
    }

    void openUI(const First& first) {
        if (first.board == Guild) return openGuildRank(first.rankType);
        if (first.board == AllPlayers)
            return void(g_openDlgWithName("UIFightRank", DlgManager::_window,
                                          {{"worldrank", std::make_shared<decltype(PalyerList)>(PalyerList)}}));
        if (first.board == AllGuilds) return openGuildRank(guildList);
        g_openUIBySouceType(first.board == Power   ? source::PowerRanks
                            : first.board == Stage ? source::StageRanks
                            : first.board == Tower ? source::TowerRanks
                                                   : source::ArenaRanks,
                            first.rankType);
    }
};
SCREEN(UIRank)
