#include "app/guild/guild_widgets.h"
#include "kit/rank_list.h"
#include "proto/ranking.h"
#include "proto/worldrank.h"

// The strongest guilds. Opened with a rank type, which it asks this server for, or with `guildrank`, a list of the
// guilds of all servers.
class UIGuildRank : public UIBase {
    struct Entry {
        int64_t id, level, power, members, limit;
        std::string name, server, leader;
        PlayerCard figure;  // the leader's figure on the podium, and the name below it
    };

    std::vector<Entry> ranklist;
    RankList board{nodes};

    void onInit() override {
        board.more = [this](Node& row, const Ranked& ranked) { drawGuild(row, size_t(ranked.place - 1)); };
        if (_args.has("guildrank")) {
            board.look = [](const Ranked& row) { lookAt(row.who, Among::OtherServers); };
            return take(*_args["guildrank"].to<std::vector<worldrank::Guild>>());
        }
        board.drawWaiting();
        drawOwnLine();
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = _args.toInt()},
               [this](const ranking::MSG_RANKING_INFO_RESP& answer) { take(answer.ranker); });
    }

    template <class Record>
    void take(const std::vector<Record>& guilds) {
        std::vector<Ranked> rows;
        for (const Record& guild : guilds) {
            ranklist.push_back(entryOf(guild));
            rows.push_back({ranklist.back().figure, int64_t(ranklist.size())});
        }
        board.draw(rows);
        drawOwnLine();
    }

    static Entry entryOf(const ranking::Ranker& row) {
        const auto param = [&](size_t index) { return index < row.params.size() ? row.params[index] : 0; };
        const PlayerCard figure{.id = row.id, .model = row.modelid, .name = row.name};
        return {row.factionid, row.param, row.param2, param(1), param(0), row.value, "", row.name, figure};
    }

    static Entry entryOf(const worldrank::Guild& row) {
        const worldrank::Chairman& who = row.chairman;
        const PlayerCard figure{
            .id = who.playerid, .instance = who.srvinfo.instance, .model = who.modelid, .name = row.name};
        const int64_t limit = g_tab<TAB_Guild>(row.lv)->MemberLimit;
        return {row.guildid, row.lv, row.power, row.member_count, limit, row.name, "(" + row.srvinfo.flag + ")",
                who.name,    figure};
    }

    void drawGuild(Node& row, size_t index) const {
        Node* const name = row.find("Text_guild_all_name");
        if (!name || index >= ranklist.size()) return;  // the podium's rows have no such widgets
        const Entry& guild = ranklist[index];
        name->setText(guild.server + guild.name);
        row["Text_master_all_name"].setText({g_getStrById(418 /*会长：*/), guild.leader});
        row["Text_lv_all"].setText(guild.level);
        row["Text_fight_all"].setText(guild.power);
        row["Text_member_all"].setText({guild.members, "/", guild.limit});
    }

    void drawOwnLine() {
        const auto isOwn = [](const Entry& guild) { return guild.id && guild.id == myGuild().id; };
        const auto own = std::find_if(ranklist.begin(), ranklist.end(), isOwn);
        const bool listed = own != ranklist.end();
        Node& line = nodes["Panel_my_rank"];
        drawPlace(line, listed ? own - ranklist.begin() + 1 : 0);
        if (!listed) line["Text_rank_my"].setText(g_getStrById(624 /*未上榜*/));
        line["Text_guild_my_name"].setText(listed ? own->name : myGuild().name);
        line["Text_guild_my_name_0"].setText(listed ? g_getStrById(418 /*会长：*/) + own->leader : "");
        line["Text_fight_my"].setText(listed ? Words(own->power) : Words(""));
        line["Text_no_guild"].setText(myGuild().id ? "" : g_getStrById(435 /*请先加入公会*/));
    }
};
SAMPLE(UIGuildRank, 16)
SCREEN(UIGuildRank)
