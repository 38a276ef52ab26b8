#include "kit/party_picker.h"

#include <algorithm>

#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/icon.h"

void PartyPicker::onInit() {
    nodes["Button_line"].onTap([this] { placeStrongest(); });
    nodes["Button_battle"].onTap([this] { accept(); });
    listCamp();
    drawUI();
}

void PartyPicker::listCamp() {
    _roster = heroesOf(_camps.camp());
    sortHeroes(_roster, [](const hero::Hero& hero) { return HeroOrder{-hero.fight, -hero.id}; });
    nodes["ListView_hero"].fill(_roster, [this](Node& cell, const HeroPtr& hero) {
        showIcon(cell, heroIcon(*hero));
        setMark(cell, Mark::InLineup, std::count(_slots.begin(), _slots.end(), hero) > 0);
        cell.onTap([this, hero] { choose(hero); });
    });
    nodes["ListView_hero"].scrollTo(0);
}

void PartyPicker::drawUI() {
    int64_t power = 0;
    for (const HeroPtr& hero : _slots) power += hero ? hero->fight : 0;
    nodes["Text_power"].setText(power);
    nodes["ListView_line_hero"].fill(_slots, [this](Node& cell, const HeroPtr& hero) {
        Node& slot = cell["Panel_hero"].setVisible(hero != nullptr);
        if (!hero) return;
        showIcon(slot, heroIcon(*hero));
        slot.onTap([this, hero] { choose(hero); });
    });
    Node& list = nodes["ListView_hero"];
    for (int index = 0; index < list.cells(); index++) list.redraw(index);
}

TextId PartyPicker::place(const HeroPtr& hero) {
    const auto sameKind = [&](const HeroPtr& placed) { return placed && placed->configid == hero->configid; };
    if (std::any_of(_slots.begin(), _slots.end(), sameKind)) return 335 /*阵容中已有相同的英雄*/;
    const auto free = std::find(_slots.begin(), _slots.end(), nullptr);
    if (free == _slots.end()) return 482 /*没有空余的位置了*/;
    *free = hero;
    return 0;
}

void PartyPicker::beginWith(const std::vector<int64_t>& heroids) {
    for (const int64_t id : heroids)
        if (const HeroPtr hero = HeroCache->getHeroInfo(id)) place(hero);
    drawUI();
}

void PartyPicker::choose(HeroPtr hero) {
    if (const auto held = std::find(_slots.begin(), _slots.end(), hero); held != _slots.end())
        held->reset();
    else if (const TextId refusal = place(hero))
        return g_showTipsById(refusal);
    drawUI();
}

void PartyPicker::placeStrongest() {
    std::fill(_slots.begin(), _slots.end(), nullptr);
    for (const HeroPtr& hero : _roster) place(hero);
    drawUI();
    filledAtOnce();
}

void PartyPicker::accept() {
    std::vector<int64_t> heroids;
    for (const HeroPtr& hero : _slots)
        if (hero) heroids.push_back(hero->id);
    if (heroids.empty()) return g_showTipsById(1557 /*请先选择英雄*/);
    done(heroids);
}
