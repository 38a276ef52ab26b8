#include "app/fight/scene/editing_view.h"

#include "cache/HeroCache.h"
#include "tables/guide.h"

EditingView::EditingView(FightScene& scene, const FightMode& mode, Fn drawScene)
    : grid(scene, mode),
      list(scene.root(), mode, scene.draft),
      slots(scene, mode),
      _scene(scene),
      _mode(mode),
      _draft(scene.draft),
      _drawScene(std::move(drawScene)) {
    grid.onTap = [this](int slot) {
        _draft.put(slot, 0);
        _drawScene();
    };
    grid.onDrop = [this](int slot, int target) {
        _draft.exchange(slot, target);
        _drawScene();
    };
    list.onTap = [this](const hero::Hero& hero) { touchHeroFunc(hero); };
    scene.root()["Button_battle"].onTap([this] { oneKeyLineup(); });
}

void EditingView::draw() {
    grid.drawOwn();
    slots.draw();
    list.updateAllHeroItem();
    drawPages();
}

void EditingView::drawPages() {
    Node& layout = _scene.root();
    const auto drawButton = [this](Node& button, size_t page) {
        button.setBright(page != _draft.page()).onTap([this, page] {
            if (!_scene.isLocked()) _scene.showPage(page);
        });
    };
    std::vector<size_t> tabs;
    for (size_t page = 0; page < _draft.pages.size(); page++)
        if (_draft.pages[page].label) tabs.push_back(page);
    layout["Panel_sort"].setVisible(!tabs.empty());
    layout["ListView_sort"].fill(tabs, [this, drawButton](Node& button, size_t page) {
        button["Text_sort"].setText(g_getStrById(_draft.pages[page].label));
        button["Image_change_show"].setVisible(_draft.isChanged(page));
        drawButton(button, page);
    });
    layout["Panel_change"].setVisible(_mode.hasTeams());
    for (size_t team = 0; team < 3; team++)
        drawButton(layout[{"Button_change_", team + 1}].setVisible(team < _draft.pages.size()), team);
}

void EditingView::touchHeroFunc(const hero::Hero& hero) {
    if (_scene.isLocked()) return;
    if (const auto team = _draft.pageOf(hero.id); _mode.hasTeams() && team && *team != _draft.page())
        return g_showTipsById(2857 /*已在其他队伍中上阵*/);
    if (const auto slot = _draft.slotOf(hero.id)) {
        if (g_IsInGuide()) return g_checkLearnTaskEnd(_scene.name());
        _draft.put(*slot, 0);
        _drawScene();
    } else if (_mode.health(hero).value_or(100) <= 0) {
        return g_showTipsById(1653 /*这名英雄已经倒下*/);
    } else if (_draft.haveSameConfig(hero)) {
        return g_showTipsById(335 /*阵容中已有相同的英雄*/);
    } else if (const auto added = _draft.add(hero)) {
        _drawScene();
        grid.playAid(*added);
    } else {
        g_showTipsById(482 /*没有空余的位置了*/);
    }

    // A step of the strong guide may wait for a certain hero on the grid.
    const auto step = g_tab<TAB_Guide>(g_learn_id);
    if (!step || int64_t(step->u_Factor[0]) != g_player.lv) return;
    for (int slot = 1; slot <= 9; slot++)
        if (const HeroPtr placed = HeroCache->getHeroInfo(_draft.at(slot));
            placed && placed->configid == int64_t(step->u_TypeParameter[0][0]))
            return g_checkLearnTaskEnd(_scene.name());
}

void EditingView::oneKeyLineup() {
    g_checkWeakGuideOver(_scene.name(), "Button_battle");
    if (_scene.isLocked()) return;
    _draft.oneKeyLineup(list.selectRace());
    _drawScene();
}
