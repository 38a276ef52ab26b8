#include "kit/draft.h"

#include "battle/staging.h"
#include "kit/fight_mode.h"
#include "tables/hero.h"
#include "tables/lineup.h"

static int64_t& heroOn(lineup::Lineup& line, int slot) {
    return slot == BENCH_SLOT ? line.relieferid : line.heroid[size_t(slot - 1)];
}

static void complete(lineup::Lineup& line) {
    line.heroid.resize(9);
    if (line.formationid == 0) line.formationid = 1;
}

std::vector<LinePage> Draft::saved() const {
    std::vector<LinePage> all = _mode->pages();
    for (LinePage& page : all) {
        complete(page.line);
        if (_mode->bench() == FightMode::Bench::None) page.line.relieferid = 0;
        page.began = page.line;
    }
    return all;
}

void Draft::begin(const FightMode& mode) {
    _mode = &mode;
    pages = saved();
    open(0);
}

void Draft::follow() {
    const Draft former = *this;
    pages = saved();
    takeEdits(former);
}

void Draft::takeEdits(const Draft& of) {
    size_t shown = 0;
    for (size_t page = 0; page < pages.size(); page++)
        for (size_t other = 0; other < of.pages.size(); other++) {
            const LinePage& former = of.pages[other];  // a tab may have been unlocked since, so compare the labels
            if (former.label != pages[page].label || (!former.label && other != page)) continue;
            if (other == of._page) shown = page;
            if (former.edited) pages[page] = former;
            break;
        }
    open(shown);
}

lineup::Lineup& Draft::edit() {
    pages[_page].edited = true;
    return pages[_page].line;
}

void Draft::open(size_t page) {
    constexpr int64_t CURRENT_HEALTH = 1;
    _page = page;
    for (int slot = BENCH_SLOT; slot <= 9; slot++) {
        const HeroPtr hero = _mode->hero(at(slot));
        const auto isSpent = [](const hero::Attribute& one) { return one.id == CURRENT_HEALTH && one.value <= 0; };
        if (!hero || _mode->health(*hero).value_or(100) <= 0 ||
            (slot != BENCH_SLOT && hero != _mode->guest() &&
             std::any_of(hero->attribute.begin(), hero->attribute.end(), isSpent)))
            heroOn(pages[page].line, slot) = 0;
    }
}

bool Draft::isChanged(size_t page) const {
    const lineup::Lineup& edited = pages[page].line;
    lineup::Lineup saved = _mode->saved(edited);
    if (!hasHero(saved)) saved = pages[page].began;
    complete(saved);
    const auto fields = [](const lineup::Lineup& line) {
        return std::tie(line.formationid, line.weaponid, line.heartenid, line.relieferid, line.heroid);
    };
    return fields(edited) != fields(saved);
}

std::optional<int> Draft::slotOf(int64_t heroid) const {
    for (int slot = 9; slot >= BENCH_SLOT; slot--)
        if (at(slot) == heroid) return slot;
    return {};
}

std::optional<size_t> Draft::pageOf(int64_t heroid) const {
    for (size_t page = 0; page < pages.size(); page++)
        if (holds(pages[page].line, heroid)) return page;
    return {};
}

bool Draft::isPoint(int slot) const {
    const List points = arrangement(line().formationid)->u_Point;
    return slot == BENCH_SLOT || std::count(points.begin(), points.end(), int64_t(slot)) > 0;
}

bool Draft::haveSameConfig(const hero::Hero& hero) const {
    for (int slot = BENCH_SLOT; slot <= 9; slot++)
        if (const HeroPtr placed = _mode->hero(at(slot)); placed && placed->configid == hero.configid) return true;
    return false;
}

int64_t Draft::power() const {
    int64_t power = 0;
    for (int slot = BENCH_SLOT; slot <= 9; slot++)
        if (const HeroPtr hero = _mode->hero(at(slot))) power = sum(power, hero->fight);
    return power;
}

void Draft::put(int slot, int64_t heroid) { heroOn(edit(), slot) = heroid; }

std::optional<int> Draft::add(const hero::Hero& hero) {
    Slots taken{};
    std::copy_n(line().heroid.begin(), taken.size(), taken.begin());
    const int slot =
        int(freeSlot(g_tab<TAB_Hero>(hero.configid)->HeroType, arrangement(line().formationid)->u_Point, taken));
    if (slot == BENCH_SLOT && (_mode->bench() != FightMode::Bench::Open || at(BENCH_SLOT))) return {};
    put(slot, hero.id);
    return slot;
}

void Draft::exchange(int slot, int other) {
    const int64_t moved = at(slot);
    put(slot, at(other));
    put(other, moved);
}

void Draft::place(const std::vector<int64_t>& heroids) {
    std::vector<Placed> heroes;
    for (const int64_t id : heroids)
        if (const HeroPtr hero = _mode->hero(id)) heroes.push_back({id, g_tab<TAB_Hero>(hero->configid)->HeroType});
    const Slots slots = gotoBattlePoint(heroes, arrangement(line().formationid)->u_Point);
    edit().heroid.assign(slots.begin(), slots.end());
}

void Draft::setFormation(int64_t formationid) {
    edit().formationid = formationid;
    place(line().heroid);
}

void Draft::oneKeyLineup(int64_t campFilter) {
    constexpr size_t MOST = 5;
    std::set<int64_t> configs;
    if (const HeroPtr reinforcement = _mode->hero(at(BENCH_SLOT))) configs.insert(reinforcement->configid);
    std::vector<int64_t> picked;
    for (const HeroPtr& hero : _mode->strongest(campFilter))
        if (picked.size() < MOST && configs.insert(hero->configid).second) picked.push_back(hero->id);
    place(picked);
}
