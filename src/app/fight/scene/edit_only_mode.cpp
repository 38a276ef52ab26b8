#include "app/fight/scene/surroundings.h"
#include "cache/ContestCache.h"
#include "cache/TopCompetitionCache.h"
#include "kit/fight_mode.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/source.h"

// Edits and saves the line-up `line_type` without a fight. The main line-up also gets a tab for each defence that the
// player has unlocked. Afterwards the screen `uifrom` opens again, with `page`.
class EditOnly : public FightMode {
    using FightMode::FightMode;

    std::vector<int64_t> sentForMatch;

    bool fights() const override { return false; }
    int64_t ground() const override { return FIGHT_TYPE_1001; }

    static bool isOffered(int64_t type) {
        const auto from = [](int64_t level) { return g_player.lv >= level; };
        if (type == MAIN_LINEUP) return true;
        if (type == ARENA_LINEUP || type == CHAMPION_LINEUP)
            return from(g_tab<TAB_Source>(source::Arena)->NeedPlayerLv);
        if (g_is_ios_check || type == ZONE_CHAMPION_LINEUP) return false;
        if (type == LADDER_LINEUP) return from(globalValue(LADDER_LEVEL));
        if (type == LEAGUE_LINEUP) return from(globalValue(LEAGUE_LEVEL));
        if (type == CONTEST_LINEUP)
            return from(globalValue(CONTEST_LEVEL)) && g_player.svropenday > globalValue(CONTEST_AFTER_DAYS);
        return from(globalValue(SUPREME_LEVEL));
    }

    std::vector<LinePage> pages() const override {
        const auto belongs = [this](const LineType& line) {
            if (scene.line_type != MAIN_LINEUP) return line.type == scene.line_type;
            return line.shown && isOffered(line.type);
        };
        std::vector<LinePage> tabs;
        for (const LineType& line : GameLineTypeCK)
            if (belongs(line)) tabs.push_back({startingLineup(line.type), line.shown ? line.name : 0});
        return tabs.empty() ? FightMode::pages() : tabs;
    }

    bool send(const lineup::Lineup& line, const std::string& toast) {
        if (!hasHero(line)) {
            g_showTipsById(413 /*请至少上阵一名英雄*/);
            return false;
        }
        saveLineup(line, toast);
        if (line.lineuptype == MAIN_LINEUP) g_need_change_hook_formation = true;
        return true;
    }

    bool save() override {
        constexpr int64_t MARCHING = 5;
        if (scene.draft.line().lineuptype != CONTEST_LINEUP || ContestCache->info.stage < MARCHING)
            return send(scene.draft.line(), g_getStrById(1102 /*阵容已保存*/));
        scene.confirm(g_getStrById(2552 /*行军已经开始，更换阵容不…*/), [this] {
            if (send(scene.draft.line(), "")) scene.leave();
        });
        return false;
    }

    void onFight() override {
        if (scene.draft.line().lineuptype != MAIN_LINEUP && args["uifrom"].toText() != "UIMyHeroBag") scene.leave();
    }

    // Counts down to a rank match on the save button. A changed line-up is saved just before the match begins.
    void update() override {
        const TopCompetitionState& match = *TopCompetitionCache;
        const lineup::Lineup& line = scene.draft.line();
        if (scene.line_type == SUPREME_LINEUP && isSceneOpen(FIGHT_TYPE_13001)) {
            closeScenePopups();
            return scene.close();
        }
        const bool waits = match.matchtime && line.lineuptype == SUPREME_LINEUP;
        const int64_t left = waits ? std::max<int64_t>(match.matchStart() - g_server_time, 0) : 0;
        const std::string save = g_getStrById(242 /*保存*/);
        scene.root()["Text_challenge"].setText(left ? Words{save, " ", left} : Words(save));
        if (!waits || left > 1 || !hasHero(line) || !scene.draft.isChanged(scene.draft.page())) return;
        if (std::exchange(sentForMatch, line.heroid) != line.heroid) send(line, "");
    }

    std::vector<size_t> changedTabs() const {
        std::vector<size_t> changed;
        for (size_t page = 0; page < scene.draft.pages.size(); page++)
            if (scene.draft.isChanged(page)) changed.push_back(page);
        return changed;
    }

    bool asksToLeave() override {
        if (changedTabs().empty()) return false;
        scene.confirm(g_getStrById(414 /*阵容有改动，是否保存？*/), [this] { saveAndLeave(); },
                      {.rich = true, .cancel = [this] { scene.leave(); }});
        return true;
    }

    void saveAndLeave() {
        for (const size_t page : changedTabs()) {
            const LinePage& tab = scene.draft.pages[page];
            if (!send(tab.line, tab.label ? g_getStrById(1028 /*%s阵容已保存*/, {g_getStrById(tab.label)})
                                          : g_getStrById(1102 /*阵容已保存*/)))
                return scene.showPage(page);
        }
        scene.leave();
    }
};
FIGHT_MODE(EditOnly, 0)
