#include "app/island/maze_widgets.h"
#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/guide.h"
#include "kit/camp_strip.h"
#include "kit/icon.h"

// Chooses the heroes of a new run through the maze: up to five, all of different kinds.
class UIMazeLine : public UIBase {
    std::vector<HeroPtr> slots = std::vector<HeroPtr>(5), roster;
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) { chooseMazeLine(); }};

    void onInit() override {
        nodes["Button_line"].onTap([this] { setline(); });
        nodes["Button_battle"].onTap([this] { enterMaze(); });
        on([this](const maze::MSG_MAZE_OPEN_RESP&) {
            if (mazeData().herolist.empty()) return;
            close();
            g_openDlgWithName("UIMaze", DlgManager::_ui);
        });
        chooseMazeLine();
        drawUI();
    }

    void chooseMazeLine() {
        roster = heroesOf(camps.camp());
        sortHeroes(roster, [](const hero::Hero& hero) { return HeroOrder{-hero.fight, -hero.id}; });
        nodes["ListView_hero"].fill(roster, [this](Node& cell, const HeroPtr& hero) {
            showIcon(cell, heroIcon(*hero));
            setMark(cell, Mark::InLineup, std::count(slots.begin(), slots.end(), hero) > 0);
            cell.onTap([this, hero] { choose(hero); });
        });
        nodes["ListView_hero"].scrollTo(0);
    }
    void drawUI() override {
        int64_t power = 0;
        for (const HeroPtr& hero : slots) power += hero ? hero->fight : 0;
        nodes["Text_power"].setText(power);
        nodes["ListView_line_hero"].fill(slots, [this](Node& cell, const HeroPtr& hero) {
            Node& slot = cell["Panel_hero"].setVisible(hero != nullptr);
            if (!hero) return;
            showIcon(slot, heroIcon(*hero));
            slot.onTap([this, hero] { choose(hero); });
        });
        Node& list = nodes["ListView_hero"];
        for (int index = 0; index < list.cells(); index++) list.redraw(index);
    }

    // Gives the text that says why not, or 0.
    int64_t place(const HeroPtr& hero) {
        const auto sameKind = [&](const HeroPtr& placed) { return placed && placed->configid == hero->configid; };
        if (std::any_of(slots.begin(), slots.end(), sameKind)) return 335;
        const auto free = std::find(slots.begin(), slots.end(), nullptr);
        if (free == slots.end()) return 482;
        *free = hero;
        return 0;
    }
    void choose(HeroPtr hero) {
        if (const auto held = std::find(slots.begin(), slots.end(), hero); held != slots.end())
            held->reset();
        else if (const int64_t refusal = place(hero))
            return g_showTipsById(refusal);
        drawUI();
    }
    void setline() {
        std::fill(slots.begin(), slots.end(), nullptr);
        for (const HeroPtr& hero : roster) place(hero);
        drawUI();
        if (g_manager->find("UIGuildTask")) g_checkLearnTaskEnd(name());
    }

    void enterMaze() {
        maze::MSG_MAZE_SETHERO_REQ request;
        for (const HeroPtr& hero : slots)
            if (hero) request.id.push_back(hero->id);
        if (request.id.empty()) return g_showTipsById(1557);
        const auto enter = [this, request] { submit(request, [] { reloadMaze(); }); };
        request.id.size() == slots.size() ? enter() : confirm(g_getStrById(1429), enter, {.rich = true});
    }
};
SCREEN(UIMazeLine)
