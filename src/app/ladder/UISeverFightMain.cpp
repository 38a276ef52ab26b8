#include "cache/ContestCache.h"
#include "cache/TeamCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/ZoneCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/door.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "proto/topcompetition.h"
#include "proto/zone.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

// The door to all cross-server modes: one entry for each row of TAB_SeverFight.
class UISeverFightMain : public UIBase {
    struct Gate {
        bool open = true;
        DotQuestion dot = nullptr;
        std::string notice = {};  // shown for a tap while the mode is closed; if empty, the mode opens anyway
    };

    void onInit() override {
        send(zone::MSG_ZONE_ARENA_INIT_REQ{});
        send(zone::MSG_ZONE_CHAMP_INIT_REQ{});
        send(zone::MSG_ZONE_ARENA_TARGET_REQ{});
        followGates(_root, [this] { drawUI(); });
    }

    void drawUI() override {
        constexpr int64_t NEVER = 999;
        std::vector<const TAB_SeverFight*> rows;
        for (const TAB_SeverFight& row : g_tabSrc<TAB_SeverFight>())
            if (globalValue(GlobalValue(row.OpenLv)) < NEVER) rows.push_back(&row);
        nodes["ListView_fightmain"].fill(rows,
                                         [this](Node& cell, const TAB_SeverFight* row) { drawEntry(cell, *row); });
    }

    static Gate gateOf(const TAB_SeverFight& row) {
        const bool levelled = g_player.lv >= globalValue(GlobalValue(row.OpenLv));
        const auto afterDay = [levelled](GlobalValue level, GlobalValue day, DotQuestion dot) -> Gate {
            return {levelled && g_player.svropenday > globalValue(day), dot,
                    g_getStrById(2425 /*%s级且开服第%s天开启*/, {globalValue(level), globalValue(day) + 1})};
        };
        if (row.s_OpenUI == "UIMartialArts") return {levelled, [] { return ZoneCache->ZoneRot(); }};
        if (row.s_OpenUI == "UIHeroRaceMain")
            return afterDay(LEAGUE_LEVEL, LEAGUE_AFTER_DAYS, [] { return TeamCache->allPush(); });
        if (row.s_OpenUI == "UIContest")
            return afterDay(CONTEST_LEVEL, CONTEST_AFTER_DAYS, [] { return ContestCache->allPush(); });
        if (row.s_OpenUI == "UISupremeFight")
            return {levelled && g_player.worldLv >= globalValue(SUPREME_WORLD_LEVEL),
                    [] { return TopCompetitionCache->redPoint(); },
                    g_getStrById(3018 /*%s级且世界等级%s后开启*/,
                                 {globalValue(SUPREME_LEVEL), globalValue(SUPREME_WORLD_LEVEL)})};
        return {};
    }

    static const char* titleOf(std::string_view screen) {
        static const std::map<std::string_view, const char*> titles = {{"UIMartialArts", "跨服天梯"},
                                                                       {"UIArenaMain", "跨服武道大会"},
                                                                       {"UIHeroRaceMain", "组队联赛"},
                                                                       {"UIContest", "跨服争霸"},
                                                                       {"UISupremeFight", "巅峰竞技"}};
        return titles.count(screen) ? titles.at(screen) : "";
    }

    void drawEntry(Node& cell, const TAB_SeverFight& row) {
        const Gate gate = gateOf(row);
        showDoor(cell, "Image_fightmain", {"res/icon/UISeverFightMain/ui_severfightmain_", row.IconShow, ".png"},
                 gate.open);
        cell["Text_name"].setText(titleOf(row.s_OpenUI));
        cell["Text_des"].setText(row.s_Des);
        cell["Text_openlv"].setText(row.s_Open);
        cell["Image_noopen"].setVisible(!gate.open);
        std::vector<int64_t> items;
        for (size_t index = 0; index < row.u_ItemShow.size(); index++) items.push_back(row.u_ItemShow[index]);
        cell["ListView_item"].fill(items, [](Node& slot, int64_t item) {
            showIcon(slot, itemIcon(item));
            g_showItemTips(slot, item);
        });
        cell.onTap([gate, &row] {
            if (!gate.open && !gate.notice.empty()) return g_openTips(gate.notice);
            enter(row.s_OpenUI);
        });
        remReddot(cell);
        if (gate.dot) addReddot(cell, gate.dot, {.dx = -17, .dy = -17});
    }

    static void enter(std::string_view screen) {
        constexpr int64_t CROSS_TOURNAMENT = 5001;
        if (screen == "UIMartialArts" && resumeBattle(FIGHT_TYPE_5002)) return;
        if (screen == "UISupremeFight") {
            if (resumeBattle(FIGHT_TYPE_13001, SUPREME_LINEUP)) return;
            send(topcompetition::MSG_TOPCOMPETITION_INFO_REQ{});
        }
        g_openDlgWithName(screen, DlgManager::_ui,
                          screen == "UIArenaMain" ? Value{{"_type", CROSS_TOURNAMENT}} : Value{});
    }
};
SCREEN(UISeverFightMain)
