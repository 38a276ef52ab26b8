#include "app/guild/guild_widgets.h"
#include "kit/openers.h"
#include "kit/rank_list.h"
#include "kit/replay.h"
#include "kit/sample_ranking.h"
#include "kit/statistics.h"

using namespace faction;

// Ranks the members by their damage on one stage of the copy. `loglist` is sorted already.
class UIGuildCopiesRank : public UIBase {
    static constexpr int64_t PRAISE_KIND = 70001, PRAISED_PLACES = 3;
    std::vector<LevelLog> loglist = *_args["loglist"].to<std::vector<LevelLog>>();
    RankList ranks{nodes, 624 /*未上榜*/, g_getBigNumString};

    void onInit() override {
        ranks.look = nullptr;
        ranks.more = [this](Node& row, const Ranked& entry) {
            if (row.role("like")) drawButtons(row, loglist[size_t(entry.place - 1)], entry.place);
        };
        on([this](const MSG_FACTION_LEVELPRAISE_RESP& answer) { countPraise(answer); });
        on([this](const MSG_FACTION_LEVEL_PLAY_BACK_RESP& answer) {
            playOneMore(answer.data);
            close();
        });
        drawUI();
    }

    void closeUI() override {
        close();
        g_openDlgWithName("UIGuildCopies", DlgManager::_ui);
    }

    void drawUI() override { ranks.draw(ranked(loglist, &LevelLog::hurtsum)); }

    void drawButtons(Node& row, const LevelLog& entry, int64_t place) {
        const bool fought = entry.battleid != 0;  // a sweep has no replay
        row["Button_replay"].setVisible(fought).onTap([this, &entry] { watch(entry.battleid); });
        row["Button_data"].setVisible(fought || !entry.note.empty()).onTap([&entry] { openStatistics(entry); });
        row["Button_click"].setVisible(place <= PRAISED_PLACES).setGrey(entry.praised > 0);
        row["Button_click"].onTap([this, &entry] { praise(entry); });
    }

    void watch(int64_t battle) const {
        const auto entries = std::make_shared<std::vector<LevelLog>>(loglist);
        watchBattle({battle}, {{"_cname", name()}, {"_args", Value{{"loglist", entries}}}});
    }

    static void openStatistics(const LevelLog& entry) {
        ::openStatistics({.notes = entry.note,
                          .leftName = entry.name,
                          .rightName = std::string(g_tab<TAB_GuildLevel>(entry.levelid)->s_Name),
                          .stored = {entry.battleid}});
    }

    void praise(const LevelLog& entry) {
        if (entry.playerid == g_player.id) return g_showTipsById(1185 /*不能给自己点赞*/);
        if (entry.praised > 0) return g_showTipsById(1173 /*已经点过赞了*/);
        submit(MSG_FACTION_LEVELPRAISE_REQ{.ptype = PRAISE_KIND, .roleid = entry.playerid});
    }

    void countPraise(const MSG_FACTION_LEVELPRAISE_RESP& answer) {
        for (const item::Award& line : answer.award)
            g_showListTips(g_getStrById(1564 /*获得%s%s*/, {line.configid, line.count}));
        for (LevelLog& entry : loglist)
            if (entry.playerid == answer.roleid) {
                entry.praise++;
                entry.praised = 1;
            }
        drawUI();
    }
};

static Value sampleDamage() {
    const auto entries = sampleRanking(&LevelLog::playerid, &LevelLog::headid, &LevelLog::hurtsum, 900000);
    for (LevelLog& entry : *entries) entry.levelid = 1;
    return {{"loglist", entries}};
}
SAMPLE(UIGuildCopiesRank, sampleDamage())
SCREEN(UIGuildCopiesRank)
KIND(UIGuildCopiesRank, OfGuild)
