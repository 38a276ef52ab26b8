#include "app/campaign/skirmish.h"

#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "cache/HeroCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/field_effects.h"
#include "kit/scenery.h"
#include "platform/random.h"
#include "tables/attribute.h"
#include "tables/global_value.h"
#include "tables/hero.h"

static constexpr size_t MOST_HEROES = 3;
static constexpr int HERO_PLACES[] = {2, 4, 6}, MONSTER_PLACES[] = {11, 13, 15};
static constexpr int FACING_PLACES[] = {14, 13, 15};  // in the edition marlo: across from each hero
static constexpr double MONSTER_SHOW_TIME = 1.8;

static size_t anyOf(size_t count) { return size_t(randomNumber(0, int64_t(count) - 1)); }

static std::vector<HeroPtr> walkingHeroes() {
    std::vector<HeroPtr> heroes;
    for (const int64_t id : g_player.lineups[MAIN_LINEUP].heroid)
        if (const HeroPtr hero = HeroCache->getHeroInfo(id); hero && heroes.size() < MOST_HEROES)
            heroes.push_back(hero);
    if (const HeroPtr strongest = heroes.empty() ? HeroCache->getFightMaxHero() : nullptr) heroes.push_back(strongest);
    return heroes;
}

static battle::WarriorInfo warriorOf(int64_t configid, int place) {
    battle::WarriorInfo warrior;
    warrior.configid = configid;
    warrior.position = place;
    if (!g_tab<TAB_Hero>(configid)) warrior.wtype = monsterType;
    return warrior;
}

Skirmish::Skirmish(Node& layout)
    : points(fieldPointsOf(layout["Panel_run"])), effects(layout["Panel_effect_layer"]), _layout(layout) {}

HookHero& Skirmish::put(const battle::WarriorInfo& warrior) {
    return *(_fighters[size_t(warrior.position)] = std::make_unique<HookHero>(*this, warrior));
}

void Skirmish::drawHeros() {
    effects.clear();
    for (int place = 1; place <= PLACES; place++) {
        panelOf(place).stopAll();
        panelOf(place).clear();
    }
    _fighters = {};
    _heros.clear();
    monsters.clear();
    _entering.clear();
    _life = _lastMonser = 0;
    _isInFight = false;
    scrollChapterMap(_layout, true);
    for (const HeroPtr& hero : walkingHeroes()) {
        battle::WarriorInfo warrior = warriorOf(hero->configid, HERO_PLACES[_entering.size()]);
        warrior.star = hero->star;
        warrior.skinid = hero->skinid;
        _entering.push_back(warrior);
        _life = std::max(_life, HeroState::getHeroAttValue(*hero, LIFE));
    }
}

void Skirmish::update() {
    if (_heros.size() < _entering.size()) return _heros.push_back(&put(_entering[_heros.size()]));
    if (_heros.empty() || _isInFight) return;
    if (_rested)
        monsterShow();
    else if (g_server_time - _lastBubbleShowTime >= globalValue(IDLE_TALK_PAUSE))
        showBubble();
}

void Skirmish::paseBgAciton() {
    if (!marlo()) scrollChapterMap(_layout, false);
}

void Skirmish::gameBackIn() {
    if (!monsters.empty()) return;
    scrollChapterMap(_layout, true);
    drawChapterMap(_layout);
}

// --- a wave ---

void Skirmish::monsterShow() {
    const List shown = idleChapter()->u_MonsterShow;
    std::vector<int64_t> kinds(shown.begin(), shown.end());
    const size_t count = std::min(kinds.size(), marlo() ? 1 : std::size(MONSTER_PLACES));
    if (!count) return;
    _isInFight = true;
    _fightIndex = marlo() ? anyOf(_heros.size()) : 0;
    hideBubbles();
    for (size_t i = 0; i < count; i++) {
        std::swap(kinds[i], kinds[i + anyOf(kinds.size() - i)]);
        monsters.push_back(marlo() ? FACING_PLACES[_fightIndex] : MONSTER_PLACES[i]);
        put(warriorOf(kinds[i], monsters.back())).moveToFight([this, last = i + 1 == count] {
            if (last) fightBegin();
        });
    }
}

void Skirmish::fightBegin() {
    paseBgAciton();
    for (HookHero* hero : _heros) hero->holdon();
    for (const int place : monsters) getHeroByPos(place)->holdon();
    checkNextFight();
}

// The heroes attack in turn, and the last one goes on until no monster is left.
void Skirmish::checkNextFight() {
    monsters.erase(std::remove(monsters.begin(), monsters.end(), _lastMonser), monsters.end());
    if (monsters.empty()) return endWave();
    _lastMonser = monsters[anyOf(monsters.size())];
    _heros[std::min(_fightIndex++, _heros.size() - 1)]->playAttack(_lastMonser);
}

void Skirmish::endWave() {
    scrollChapterMap(_layout, true);
    _isInFight = _rested = false;
    _lastMonser = 0;
    _layout.after(MONSTER_SHOW_TIME, [this] { _rested = true; });
    for (HookHero* hero : _heros) hero->move();
}

HookHero* Skirmish::getHeroByPos(int place) const {
    return std::count(monsters.begin(), monsters.end(), place) ? _fighters[size_t(place)].get() : nullptr;
}

int64_t Skirmish::getDamage() const {
    const int64_t life = within(_life, 0, INT64_MAX / 100);
    return -randomNumber(life * 15 / 100, life / 4);
}

// --- loot and talk ---

void Skirmish::playItemGetAction(Point from) {
    constexpr int64_t ARRIVAL = 38;
    Node& layer = _layout["Panel_fight_begin"];
    const Point start = layer.fromStage(effects.toStage(from));
    const Point end = layer.fromStage(_layout["Panel_offline_effect"].centre());
    for (size_t i = 0; i < 2 * std::size(IDLE_CURRENCIES); i++) {
        const auto item = g_tab<TAB_Item>(IDLE_CURRENCIES[i % std::size(IDLE_CURRENCIES)]);
        Node& icon = layer.add(_layout["Image_item_action"].clone(), 10);
        icon.name = "loot";
        icon.setVisible(true).setPicture(itemPicture(item->Icon)).setPosition(start).setScale(.9f);
        const Point by{float(randomNumber(-50, 50)), float(randomNumber(-50, 50))};
        const Action flight =
            curveTo({start.x + 2 * by.x, start.y + 2 * by.y}, {start.x + by.x, start.y + by.y}, end, 1);
        icon.run(sequence({moveBy(by, .2), together({flight, scaleTo(.1f, 1)}), call([&icon] { icon.remove(); })}));
    }
    if (marlo())
        layer.after(1.2, [&layer, end] { playEffect(layer, ARRIVAL, "animation_4").setPosition(end).setZ(11); });
}

void Skirmish::showBubble() {
    _lastBubbleShowTime = g_server_time;
    const auto lines = g_tabSrc<TAB_PaoPao>();
    if (!lines.size()) return;
    hideBubbles();
    const size_t speaker = anyOf(_heros.size()) + 1;
    _layout[{"Text_bubble_", speaker}].setText(lines[anyOf(lines.size())].s_Descrip);
    Node& bubble = _layout[{"Image_bubble_", speaker}].setVisible(true);
    bubble.run(sequence({wait(double(globalValue(IDLE_TALK_SECONDS))), fadeTo(0, 2), call([this] { hideBubbles(); })}));
}

void Skirmish::hideBubbles() {
    for (size_t i = 1; i <= MOST_HEROES; i++) _layout[{"Image_bubble_", i}].setVisible(false).setOpacity(1).stopAll();
}
