#include "practice/role.h"

#include <algorithm>
#include <utility>

#include "cache/balance.h"
#include "platform/net/line.h"
#include "tables/common.h"
#include "tables/lineup.h"
#include "tables/player.h"

namespace practice {

template <class T>
static auto firstFrom(std::vector<T>& all, int64_t id) {
    return std::partition_point(all.begin(), all.end(), [id](const T& one) { return one.id < id; });
}

template <class T>
static T* find(std::vector<T>& all, int64_t id) {
    const auto found = firstFrom(all, id);
    return found != all.end() && found->id == id ? &*found : nullptr;
}

// --- heroes and line-ups ---------------------------------------------------------------------------------------------
hero::Hero* Role::hero(int64_t id) {
    hero::Hero* const found = find(heroes, id);
    _heroChanges.handedOut |= found != nullptr;
    return found;
}

hero::Hero& Role::ownHero(int64_t id) {
    require(hero(id), ERR_NO_HERO);
    return *hero(id);
}

void Role::rate(hero::Hero& hero) {
    HeroValues values;
    OnHeroValues::run(*this, hero, values);
    rateHero(hero, std::move(values));
}

void Role::changed(hero::Hero& hero) {
    _heroChanges.changed.insert(hero.id);
    rate(hero);
    refreshPower();
}

void Role::rateHeroes() {
    const auto same = [](const hero::Attribute& a, const hero::Attribute& b) {
        return a.id == b.id && a.value == b.value;
    };
    for (hero::Hero& hero : heroes) {
        const std::vector<hero::Attribute> before = hero.attribute;
        const int64_t power = hero.fight;
        rate(hero);
        if (power != hero.fight ||
            !std::equal(before.begin(), before.end(), hero.attribute.begin(), hero.attribute.end(), same))
            _heroChanges.changed.insert(hero.id);
    }
    refreshPower();
}

void Role::refreshPower() {
    player.fightpower = 0;
    const lineup::Lineup& main = lineup(MAIN_LINEUP);
    const auto count = [this](int64_t id) {
        if (const hero::Hero* hero = find(heroes, id)) player.fightpower += hero->fight;
    };
    std::for_each(main.heroid.begin(), main.heroid.end(), count);
    count(main.relieferid);
    player.maxfightpower = std::max(player.fightpower, player.maxfightpower);
}

hero::Hero& Role::add(hero::Hero made) {
    require(heroes.size() < MOST_HEROES, ERR_HEROES_FULL);
    made.id = nextId++;
    hero::Hero& hero = heroes.emplace_back(std::move(made));
    _heroChanges.made.insert(hero.id);
    OnNewHero::run(*this, hero);
    rate(hero);
    return hero;
}

void Role::remove(int64_t id) {
    const hero::Hero gone = std::move(ownHero(id));
    heroes.erase(firstFrom(heroes, id));
    for (lineup::Lineup& line : lineups) {
        std::replace(line.heroid.begin(), line.heroid.end(), id, int64_t(0));
        if (line.relieferid == id) line.relieferid = 0;
    }
    _heroChanges.gone.insert(id);
    OnHeroGone::run(*this, gone);
    refreshPower();
}

const lineup::Lineup& Role::lineup(int64_t type) const {
    static const lineup::Lineup none;
    for (const lineup::Lineup& line : lineups)
        if (line.lineuptype == type) return line;
    return none;
}

void Role::setLineup(const lineup::Lineup& line) {
    const auto old =
        std::find_if(lineups.begin(), lineups.end(), [&](auto& other) { return other.lineuptype == line.lineuptype; });
    if (old == lineups.end())
        lineups.push_back(line);
    else
        *old = line;
    refreshPower();
}

// --- the bag ---------------------------------------------------------------------------------------------------------
item::Item* Role::item(int64_t id) {
    item::Item* const found = find(items, id);
    _itemChanges.handedOut |= found != nullptr;
    return found;
}

item::Item& Role::ownItem(int64_t id) {
    require(item(id), ERR_NO_ITEM);
    return *item(id);
}

void Role::changed(const item::Item& item) { _itemChanges.changed.insert(item.id); }

int64_t Role::held(int64_t configid) const {
    if (const auto balance = balanceOf(configid)) return player.*balance;
    int64_t count = 0;
    for (const item::Item& item : items) count += item.configid == configid && !item.heroid ? item.count : 0;
    return count;
}

bool Role::take(item::Item& item, int64_t count) {
    if (count < 1 || count > item.count) return false;
    did(Paid, count, item.configid);
    item.count -= count;
    if (item.count) {
        changed(item);
        return true;
    }
    _itemChanges.gone.insert(item.id);
    items.erase(items.begin() + (&item - items.data()));
    return true;
}

bool Role::pay(const Amounts& cost) {
    Amounts all;
    all += cost;
    for (const auto& [id, count] : all)
        if (held(id) < count) return false;
    for (auto [id, count] : all) {
        if (const auto balance = balanceOf(id); balance && count) {
            player.*balance -= count;
            did(Paid, count, id);
            continue;
        }
        const auto loose = [id = id](const item::Item& item) { return item.configid == id && !item.heroid; };
        while (count > 0) {
            item::Item& place = *std::find_if(items.begin(), items.end(), loose);
            const int64_t part = std::min(count, place.count);
            take(place, part);
            count -= part;
        }
    }
    return true;
}

void Role::givePieces(int64_t configid, int64_t count, std::vector<item::Award>& award) {
    const auto row = g_tab<TAB_Item>(configid);
    require(count <= MOST_PIECES);
    for (int64_t i = 0; i < count; i++) {
        if (row->ItemType == IT_HERO_ITEM) {
            const hero::Hero& hero = add(makeHero(row->HeroID, row->Star));
            award.push_back({.configid = configid, .count = 1, .star = hero.star, .lv = hero.lv});
            continue;
        }
        require(items.size() < MOST_ITEMS);
        item::Item& piece = items.emplace_back(item::Item{.id = nextId++, .configid = configid, .count = 1});
        _itemChanges.made.insert(piece.id);
        award.push_back({.id = piece.id, .configid = configid, .count = 1});
        OnNewItem::run(*this, piece);
    }
}

std::vector<item::Award> Role::give(const Amounts& gifts) {
    std::vector<item::Award> award;
    for (const auto& [id, count] : gifts) {
        if (!count) continue;
        const auto row = g_tab<TAB_Item>(id);
        const auto balance = balanceOf(id);
        require(row || balance, ERR_NO_ITEM);
        require(count > 0);
        if (balance) {
            require(count <= MOST_HELD - player.*balance);
            player.*balance += count;
            award.push_back({.configid = id, .count = count});
        } else if (row->ItemType == IT_HERO_ITEM || row->Stack == 1) {
            givePieces(id, count, award);
        } else {
            auto place = std::find_if(items.begin(), items.end(), [id = id](auto& i) { return i.configid == id; });
            if (place == items.end()) {
                place = items.insert(place, {.id = nextId++, .configid = id});
                _itemChanges.made.insert(place->id);
            }
            require(count <= MOST_HELD - place->count);
            place->count += count;
            changed(*place);
            award.push_back({.id = place->id, .configid = id, .count = count});
        }
        did(Gained, count, id);
    }
    levelUp();
    return award;
}

void Role::levelUp() {
    Amounts gifts;
    for (auto row = g_tab<TAB_RoleExp>(player.lv);
         row->Exp > 0 && player.exp >= row->Exp && g_tab<TAB_RoleExp>(player.lv + 1);
         row = g_tab<TAB_RoleExp>(player.lv)) {
        player.exp -= row->Exp;
        gifts += rollDrop(g_tab<TAB_RoleExp>(++player.lv)->HeroLvDrop, random);
    }
    if (!gifts.empty()) give(gifts);  // the client shows them with the new level
}

void Role::did(int64_t goal, int64_t count, int64_t subject) {
    if (goal < Paid) {
        deeds[goal] += count;
        today[goal] += count;
    }
    untold.push_back({goal, count, subject});
}

// --- storing, and telling the client ---------------------------------------------------------------------------------
// Heroes and items are stored in pages by their ids, so that a request writes little, even if the role has many. These
// keys begin with a dot, so that they can't clash with those of features.
static constexpr int64_t PAGE = 32;
static std::string pageKey(const char* kind, int64_t page) { return kind + std::to_string(page); }

template <class T>
static std::vector<T> readPages(const Ledger& ledger, const char* kind, int64_t nextId) {
    std::vector<T> all;
    for (int64_t page = 0; page * PAGE < nextId; page++) {
        const std::string bytes = ledger.read(pageKey(kind, page));
        for (std::string_view rest = bytes; !rest.empty();) all.push_back(packing::unpack<T>(packing::takeChunk(rest)));
    }
    return all;
}

template <class T, class Changes>
static void writePages(Ledger& ledger, const char* kind, std::vector<T>& all, const Changes& changes) {
    std::set<int64_t> pages;
    for (const std::set<int64_t>* ids : {&changes.made, &changes.changed, &changes.gone})
        for (int64_t id : *ids) pages.insert(id / PAGE);
    for (int64_t page : pages) {
        std::string bytes;
        for (auto one = firstFrom(all, page * PAGE); one != all.end() && one->id / PAGE == page; ++one)
            packing::addChunk(bytes, packing::pack(*one));
        ledger.write(pageKey(kind, page), std::move(bytes));
    }
}

Role::Role(Ledger from) : ledger(std::move(from)), _stored(ledger.read(".role")) {
    _heroChanges.handedOut = _itemChanges.handedOut = true;
    takeBack();
    _toldPlayer = packing::pack(player);
}

void Role::takeBack() {
    ledger.takeBack();
    static_cast<RoleRecord&>(*this) = packing::unpack<RoleRecord>(_stored);
    if (_heroChanges.handedOut || _heroChanges.any()) heroes = readPages<hero::Hero>(ledger, ".heroes/", nextId);
    if (_itemChanges.handedOut || _itemChanges.any()) items = readPages<item::Item>(ledger, ".items/", nextId);
    _playerAsked = false;
    _heroChanges = {};
    _itemChanges = {};
    untold.clear();
}

bool Role::hasChanged() {
    return _heroChanges.any() || _itemChanges.any() || packing::pack<RoleRecord>(*this) != _stored ||
           ledger.hasChanged();
}

template <class M>
static std::string frame(const M& message) {
    return frameOf(uint32_t(typeOf(&message).id), encode(typeOf(&message), &message));
}

template <class T>
static std::vector<T> those(std::vector<T>& all, const std::set<int64_t>& ids, const std::set<int64_t>& but = {}) {
    std::vector<T> some;
    for (int64_t id : ids)
        if (const T* one = find(all, id); one && !but.count(id)) some.push_back(*one);
    return some;
}

std::string Role::commit(Writes& writes, int64_t now, bool told, bool same) {
    std::string out;
    if (told) {
        if (auto made = those(heroes, _heroChanges.made); !made.empty())
            out += frame(hero::MSG_HERO_CREATE_RESP{.hero = std::move(made)});
        for (hero::Hero& hero : those(heroes, _heroChanges.changed, _heroChanges.made))
            out += frame(hero::MSG_HERO_UPDATE_RESP{.hero = std::move(hero)});
        for (int64_t id : _heroChanges.gone)
            if (!_heroChanges.made.count(id)) out += frame(hero::MSG_HERO_DELETE_RESP{.hero = {.id = id}});
        if (auto made = those(items, _itemChanges.made); !made.empty())
            out += frame(item::MSG_ITEM_CREATE_RESP{.item = std::move(made)});
        if (auto some = those(items, _itemChanges.changed, _itemChanges.made); !some.empty())
            out += frame(item::MSG_ITEM_UPDATE_RESP{.item = std::move(some)});
        item::MSG_ITEM_DELETE_RESP gone;
        for (int64_t id : _itemChanges.gone)
            if (!_itemChanges.made.count(id)) gone.itemid.push_back(id);
        if (!gone.itemid.empty()) out += frame(gone);
    }
    std::string bytes = same ? _stored : packing::pack<RoleRecord>(*this);
    const std::string before = bytes == _stored ? _toldPlayer : std::exchange(_toldPlayer, packing::pack(player));
    if (told && (_playerAsked || before != _toldPlayer)) {
        player::MSG_PLAYER_UPDATE_RESP push{.player = player};
        push.player.servertime = now;
        push.player.reset = newDay;
        out += frame(push);
    }
    if (told) newDay = false;

    if (bytes != _stored) ledger.write(".role", _stored = std::move(bytes));
    writePages(ledger, ".heroes/", heroes, _heroChanges);
    writePages(ledger, ".items/", items, _itemChanges);
    ledger.commit(writes);
    _playerAsked = false;
    _heroChanges = {};
    _itemChanges = {};
    return out;
}
}  // namespace practice
