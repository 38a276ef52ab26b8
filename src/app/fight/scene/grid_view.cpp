#include "app/fight/scene/grid_view.h"

#include <cmath>

#include "kit/effect.h"
#include "kit/fighter_view.h"
#include "tables/local_data.h"
#include "tables/monster.h"

static void standOn(Node& panel, const battle::WarriorInfo& warrior, int side) {
    Fighter fighter;
    fighter.warrior = warrior;
    fighter.side = side;
    fighter.health = warrior.curr_hp;
    fighter.body = bodyOf(warrior);
    FighterView view(panel, fighter);
    if (warrior.position != BENCH_SLOT) return;
    view.hideTitle();
    view.draw(fighter);
    Node& figure = *panel.children.front();
    figure.setPosition(0, 200).setOpacity(0);
    const Action hover =
        repeat(sequence({eased(moveTo({0, 14}, 1.2), Ease::InOut), eased(moveTo({0, 0}, 1.2), Ease::InOut)}));
    figure.run(sequence({together({moveTo({0, 0}, .2), fadeTo(1, .2)}), hover}));
}

static Words markPicture(int64_t quality) { return {"res/icon/UILine/ui_line_", quality, ".png"}; }

GridView::GridView(FightScene& scene, const FightMode& mode)
    : _scene(scene),
      _layout(scene.root()),
      _mode(mode),
      _draft(scene.draft),
      _otherBench(_layout["Panel_help_other_hero"].position()) {
    for (int place = BENCH_SLOT; place <= PLACES; place++) {
        _homes[size_t(place)] = panelOf(place).position();
        putHome(place);
        if (place <= 9) panelOf(place).onTouch([this, place](const Touch& touch) { touchHeroPanels(place, touch); });
    }
}

Node& GridView::panelOf(int place) const {
    return place == BENCH_SLOT ? _layout["Panel_help_me_hero"] : _layout[{"Panel_hero_", place}];
}

void GridView::putHome(int place) {
    panelOf(place).setPosition(_homes[size_t(place)]).setZ(place == BENCH_SLOT ? 31 : ((place - 1) % 3 + 1) * 10);
}

void GridView::drawOwn() {
    const FightMode::Bench bench = _mode.bench();
    for (int slot = BENCH_SLOT; slot <= 9; slot++) {
        const HeroPtr hero =
            slot != BENCH_SLOT || bench == FightMode::Bench::Open ? _mode.hero(_draft.at(slot)) : nullptr;
        Node& panel = panelOf(slot);
        if (slot == BENCH_SLOT) {
            panel.setVisible(bench != FightMode::Bench::None);
        } else {
            panel.setTouchable(hero != nullptr);  // an empty panel would catch taps on the feet of the figure behind it
            markOf(slot)
                .setVisible(hero || _draft.isPoint(slot))
                .setPicture(markPicture(hero ? getHeroBaseInfo(hero->configid, hero->star)->Quality : 0));
        }
        const int64_t id = hero ? hero->id : 0;
        if (std::exchange(_shown[size_t(slot)], id) == id) continue;
        panel.clear();
        if (!hero) continue;
        battle::WarriorInfo warrior = standingWarrior(*hero, slot);
        warrior.curr_hp = int64_t(std::ceil(_mode.health(*hero).value_or(100)));
        standOn(panel, warrior, 1);
    }
}

void GridView::drawFoes(const Foes& foes) {
    Node& bench = _layout["Panel_help_other_hero"];
    bench.setVisible(false).clear();
    _layout["Panel_grid_other"].setVisible(_mode.fights());
    for (int place = 10; place <= PLACES; place++) {
        panelOf(place).clear();
        markOf(place).setVisible(false);
    }
    for (const battle::WarriorInfo& foe : foes.warriors) {
        if (foe.wtype == reinforcementType) standOn(bench.setVisible(true), foe, -1);
        if (foe.position < 10 || foe.position > PLACES) continue;
        standOn(panelOf(int(foe.position)), foe, -1);
        const int64_t quality = foe.wtype == monsterType ? g_tab<TAB_Monster>(foe.configid)->Quality
                                                         : getHeroBaseInfo(foe.configid)->Quality;
        markOf(int(foe.position)).setVisible(true).setPicture(markPicture(quality));
    }
}

void GridView::playAid(int slot) {
    const HeroPtr hero = _mode.hero(_draft.at(slot));
    for (const std::string& clip : hero ? aidClips(hero->configid, hero->starid) : std::vector<std::string>())
        playEffect(panelOf(slot), AID_EFFECT, clip).setScale(.3f).setZ(-1);
}

void GridView::clear() {
    _held = -1;
    _shown = {};
    for (int place = BENCH_SLOT; place <= PLACES; place++) {
        panelOf(place).stopAll();
        panelOf(place).setVisible(true).setTouchable(false).clear();
        putHome(place);
    }
    Node& bench = _layout["Panel_help_other_hero"];
    bench.stopAll();
    bench.setPosition(_otherBench).setZ(31).clear();
}

void GridView::hideMarks() {
    for (const char* grid : {"Panel_grid_my", "Panel_grid_other"}) _layout[grid].setVisible(false);
    for (int place = 1; place <= PLACES; place++) markOf(place).setVisible(false);
}

void GridView::touchHeroPanels(int slot, const Touch& touch) {
    constexpr float TAP_REACH = 8;
    Node& panel = panelOf(slot);
    if (touch.phase == Touch::Began) {
        _held = -1;
        if (_scene.isLocked()) return;
        if (slot == BENCH_SLOT && _mode.bench() == FightMode::Bench::Open && !_draft.at(slot))
            return g_showTipsById(2431 /*可拖入一名英雄作为援军*/);
        if (!_shown[size_t(slot)]) return;
        _held = slot;
        _dragged = false;
        panel.setZ(50);
    }
    if (_held != slot) return;
    const Point by{touch.at.x - touch.started.x, touch.at.y - touch.started.y}, home = _homes[size_t(slot)];
    _dragged |= std::abs(by.x) >= TAP_REACH || std::abs(by.y) >= TAP_REACH;
    if (_dragged) panel.setPosition(home.x + by.x, home.y + by.y);
    if (touch.phase == Touch::Began || touch.phase == Touch::Moved) return;

    const std::optional<int> target = slotUnder(slot);
    _held = -1;
    putHome(slot);
    if (touch.phase == Touch::Cancelled || _scene.isLocked()) return;
    if (!_dragged)
        onTap(slot);
    else if (target && *target != slot && _draft.isPoint(*target))
        onDrop(slot, *target);
}

// The slot whose resting place contains the middle of the dragged panel. The bench is tried last.
std::optional<int> GridView::slotUnder(int dragged) const {
    const auto sizeOf = [](const Node& panel) {
        return Size{panel.size().width * panel.scale().x, panel.size().height * panel.scale().y};
    };
    const Node& panel = panelOf(dragged);
    const Point at{panel.position().x + sizeOf(panel).width / 2, panel.position().y + sizeOf(panel).height / 2};
    for (const int slot : {1, 2, 3, 4, 5, 6, 7, 8, 9, BENCH_SLOT}) {
        if (slot == BENCH_SLOT && _mode.bench() != FightMode::Bench::Open) break;
        const Point home = _homes[size_t(slot)];
        const Size size = sizeOf(panelOf(slot));
        if (at.x >= home.x && at.x <= home.x + size.width && at.y >= home.y && at.y <= home.y + size.height)
            return slot;
    }
    return {};
}
