#include "app/guild/war.h"
#include "cache/GuildCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/team.h"
#include "tables/lineup.h"

using namespace factionwar;

// The line-up of the fort `hold` of the guild `tfactionid` on `tserverid`, and the attacks on it, newest first.
class UIGuildWarDef : public UIBase {
    const Fort hold = *_args["hold"].to<Fort>();
    const int64_t tserverid = _args["tserverid"].toInt(), tfactionid = _args["tfactionid"].toInt();

    void onInit() override {
        drawTeam(nodes["Panel_listrecord"], readTeam(hold));
        on([this](const MSG_FACTIONWAR_LOG_RESP& answer) { drawLog(answer.loglist); });
        submit(MSG_FACTIONWAR_LOG_REQ{.id = hold.id, .serverid = tserverid, .factionid = tfactionid});
    }

    void drawLog(std::vector<Log> log) {
        std::stable_sort(log.begin(), log.end(), g_sort_table_max(&Log::createtime));
        nodes["Image_no_list"].setVisible(log.empty());
        nodes["ListView_video"].fill(std::move(log), [this](Node& row, const Log& entry) { drawEntry(row, entry); });
    }

    void drawEntry(Node& row, const Log& entry) {
        const TextId difficulty = entry.difficulty == 2   ? 1228 /*困难*/
                                  : entry.difficulty == 3 ? 1229 /*噩梦*/
                                                          : 1227 /*普通*/;
        const TextId outcome = entry.result == 1 ? 1225 /*胜利*/ : 1226 /*失败*/;
        drawTeam(row, readTeam(entry));
        row["Text_challenger"].setText(g_getStrById(1222 /*挑战者：%s*/, {entry.name}));
        row["Text_date"].setText(momentText(entry.createtime));
        row["Text_power"].setText(g_getStrById(1223 /*战力：%s*/, {entry.power}));
        row["Text_formation"].setText({g_tab<TAB_Arrangment>(entry.formationid)->s_Name, levelText(1)});
        row["Text_difficulty"].setText(
            g_getStrById(2365 /*%s（%s）*/, {g_getStrById(outcome), g_getStrById(difficulty)}));
        row["Button_video"].onTap(
            [battle = StoredBattle{entry.battleid, instanceName(entry.instance)}] { watchBattle(battle); });
    }
};

static Value attackedFort() {
    if (const auto& war = GuildCache->warOpenReader)
        for (const Fort& fort : war->targer)
            if (fort.star) return fortArgument(fort);
    return sampleFort();
}
SAMPLE(UIGuildWarDef, {{"hold", attackedFort()}})
SCREEN(UIGuildWarDef)
KIND(UIGuildWarDef, OfGuild)
