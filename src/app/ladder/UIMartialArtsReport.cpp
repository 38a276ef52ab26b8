#include "cache/ZoneCache.h"
#include "cache/report.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "kit/players.h"
#include "kit/replay.h"
#include "kit/share.h"
#include "kit/tabs.h"

using namespace zone;

// The ladder's battles: the player's own, and those of the best.
class UIMartialArtsReport : public UIBase {
    enum Page : int64_t { Own = 1, OfTheBest };
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }, [this](int64_t page) { return page != tabs.page(); }};

    void onInit() override {
        ZoneCache->sawRecords();
        on([this](const MSG_ZONE_ARENA_LOG_RESP&) { nodes["ListView_myreport"].fill(ZoneCache->myLogData, drawOwn); });
        on([this](const MSG_ZONE_ARENA_STRONG_LOG_RESP&) {
            nodes["ListView_other"].fill(ZoneCache->otherLogData, drawOfTheBest);
        });
        tabs.select(Own);
    }

    void showPage(int64_t page) {
        nodes["Panel_myreport"].setVisible(page == Own);
        nodes["Panel_other"].setVisible(page == OfTheBest);
        if (page == Own)
            send(MSG_ZONE_ARENA_LOG_REQ{});
        else
            send(MSG_ZONE_ARENA_STRONG_LOG_REQ{});
    }

    static Fn replayOf(const ArenaLog& log) {
        return [battle = log.battleid, instance = log.instance] { watchBattle({battle, instanceName(instance)}); };
    }

    static std::string placeAfter(const ArenaLog& log, bool attacked) {
        if (!log.atkwin) return g_getStrById(2271 /*排名不变*/);
        return attacked ? g_getStrById(1159 /*排名升至%s*/, {log.atk_rank})
                        : Words{g_getStrById(1294 /*排名降至*/), log.def_rank}.text;
    }

    static void drawOwn(Node& row, const ArenaLog& log) {
        const bool attacked = log.atk_id == ZoneCache->actorid, won = attacked == bool(log.atkwin);
        PlayerCard rival = readPlayer(log, attacked ? "def_" : "atk_");
        if (rival.serverId) rival.name = g_getStrById(1164 /*[%s区]*/, {rival.serverId}) + rival.name;
        drawPlayer(row, rival);
        row["Text_myrank"]
            .setText(g_getStrById(outcomeText(attacked, won)))
            .setColor(won ? Color{0x1A, 0x95, 0x4A} : RED);
        row["Text_rankup"].setText(placeAfter(log, attacked));
        row["Text_mytimes"].setText(momentText(log.create_time));
        row["Button_video"].onTap(replayOf(log));
        row["Button_share"].onTap([log] {  // the chat names the defender first
            shareToChat(ShareBattle, battleShare(log.def_name, log.atk_name, log.battleid, log.instance));
        });
    }

    static void drawSide(Node& side, PlayerCard who, int64_t place) {
        if (who.serverId) who.name = g_getStrById(1220 /*[%s区]%s*/, {who.serverId, who.name});
        drawPlayer(side, who);
        side["Text_rank"].setText(captioned(g_getStrById(477 /*排名*/), place));
    }

    static void drawOfTheBest(Node& row, const ArenaLog& log) {
        drawSide(row["Panel_atk"], readPlayer(log, "atk_"), log.atk_rank);
        drawSide(row["Panel_def"], readPlayer(log, "def_"), log.def_rank);
        row["Image_win_my"].setVisible(log.atkwin);
        row["Image_win_other"].setVisible(!log.atkwin);
        row["Text_result_time"].setText(momentText(log.create_time));
        row["Button_look"].onTap(replayOf(log));
    }
};
SCREEN(UIMartialArtsReport)
