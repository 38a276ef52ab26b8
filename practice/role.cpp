#include "practice/role.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "platform/net/line.h"
#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/drop.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/player.h"

namespace practice {

using player::Player;

// The currencies are no items of the bag but balances of the player.
static int64_t Player::*balanceOf(int64_t configid) {
    static const std::map<int64_t, int64_t Player::*> balances = {{8001, &Player::gold},
                                                                  {8002, &Player::diamond},
                                                                  {8003, &Player::risk},
                                                                  {8004, &Player::exp},
                                                                  {8005, &Player::hero_exp},
                                                                  {8006, &Player::catch_score},
                                                                  {8007, &Player::faction_money},
                                                                  {8009, &Player::arena_money},
                                                                  {8010, &Player::badge},
                                                                  {8011, &Player::honor},
                                                                  {8013, &Player::enliven},
                                                                  {8014, &Player::pray},
                                                                  {8015, &Player::instance_score},
                                                                  {8016, &Player::champion_score},
                                                                  {8017, &Player::adventure_score},
                                                                  {8018, &Player::task_score},
                                                                  {8021, &Player::reslove_score},
                                                                  {8023, &Player::treasure_score},
                                                                  {8026, &Player::prophet_crystal},
                                                                  {8027, &Player::friend_gift},
                                                                  {8028, &Player::rune_elite},
                                                                  {8029, &Player::guess_money},
                                                                  {8036, &Player::war_rank_score},
                                                                  {8037, &Player::dimensional_score},
                                                                  {8039, &Player::heroscore},
                                                                  {8040, &Player::unrealscore}};
    const auto found = balances.find(configid);
    return found == balances.end() ? nullptr : found->second;
}

template <class T>
static T* find(std::vector<T>& all, int64_t id) {
    const auto found = std::find_if(all.begin(), all.end(), [id](const T& one) { return one.id == id; });
    return found == all.end() ? nullptr : &*found;
}
hero::Hero* Role::hero(int64_t id) { return find(heroes, id); }
item::Item* Role::item(int64_t id) { return find(items, id); }
void Role::changed(const item::Item& item) { itemChanges.changed.insert(item.id); }

static double part(int64_t tenThousandths) { return tenThousandths ? double(tenThousandths) / 10000 : 1; }
void Role::changed(hero::Hero& hero) {  // its values follow from level, star, break-through and equipment
    heroChanges.changed.insert(hero.id);
    const auto row = g_tab<TAB_Hero>(hero.configid);
    std::map<int64_t, double> values;
    const auto add = [&](const List& pairs) {
        for (const auto& [id, value] : pairs.pairs()) values[id >= 2 && id <= 5 ? id + 16 : id] += double(value);
    };
    add(row->u_InitialAttribute);
    for (int64_t level = 1; level <= hero.breaklv; level++) add(getHeroBreakInfo(row->BreakID, level)->u_AddAbility);
    for (int64_t equipment : hero.equip_hole) add(g_tab<TAB_Item>(equipment)->u_AttributeID);
    const auto star = getElevateStarInfo(row->StarID, hero.star);
    const auto step = getHeroBreakInfo(row->BreakID, hero.breaklv);
    const double level = double(hero.lv) / 10000;
    values[18] += double(row->RacialLife) * level * part(star->RacialLifeMultiple) * part(step->LifeMultiple);
    values[19] += double(row->RacialAtt) * level * part(star->RacialAttMultiple) * part(step->AtkMultiple);
    values[20] += double(row->RacialDef) * level;
    values[21] += double(row->RacialSpeed) * level;
    hero.attribute.clear();
    double power = 0;
    for (const auto& [id, value] : values) {
        hero.attribute.push_back({id, int64_t(value)});
        if (id >= 18 && id <= 21) power += value * g_tab<TAB_Attribute>(id)->f_FightValue;
    }
    hero.fight = int64_t(power);
    refreshPower();
}
void Role::refreshPower() {
    int64_t power = 0;
    for (const lineup::Lineup& line : lineups)
        if (line.lineuptype == 1)
            for (int64_t id : line.heroid)
                if (const hero::Hero* hero = find(heroes, id)) power += hero->fight;
    if (power == player.fightpower) return;
    player.fightpower = power;
    player.maxfightpower = std::max(power, player.maxfightpower);
    changed();
}

hero::Hero& Role::makeHero(int64_t configid) {
    const auto row = g_tab<TAB_Hero>(configid);
    hero::Hero& hero = heroes.emplace_back();
    hero.id = nextId++;
    hero.configid = configid;
    hero.lv = 1;
    hero.star = row->InitialStar;
    hero.aid_skill_index = {0, 0, 0};
    hero.soul_hole = {-1, -1, -1, -1};
    hero.treasure_hole = hero.equip_hole = {0, 0, 0, 0};
    hero.rune_hole = {0, 0};
    for (size_t i = 0; i < row->u_SkillID.size(); i++) hero.fixed_skill.push_back({1, 1});
    changed(hero);
    heroChanges.made.insert(hero.id);
    return hero;
}
void Role::remove(int64_t id) {
    heroes.erase(std::remove_if(heroes.begin(), heroes.end(), [id](auto& hero) { return hero.id == id; }),
                 heroes.end());
    for (lineup::Lineup& line : lineups) std::replace(line.heroid.begin(), line.heroid.end(), id, int64_t(0));
    heroChanges.gone.insert(id);
    refreshPower();
}

int64_t Role::held(int64_t configid) const {
    if (const auto balance = balanceOf(configid)) return player.*balance;
    int64_t count = 0;
    for (const item::Item& item : items) count += item.configid == configid ? item.count : 0;
    return count;
}
bool Role::take(item::Item& item, int64_t count) {
    if (count < 1 || count > item.count) return false;
    item.count -= count;
    if (item.count) return changed(item), true;
    itemChanges.gone.insert(item.id);
    items.erase(items.begin() + (&item - items.data()));
    return true;
}
bool Role::pay(const Amounts& cost) {
    std::map<int64_t, int64_t> all;
    for (const auto& [id, count] : cost) {
        if (count < 0 || count > INT64_MAX / 2 - all[id]) return false;
        all[id] += count;
    }
    for (const auto& [id, count] : all)
        if (held(id) < count) return false;
    for (auto [id, count] : all) {
        if (const auto balance = balanceOf(id)) {
            player.*balance -= count;
            changed();
            continue;
        }
        while (count > 0) {
            auto& place = *std::find_if(items.begin(), items.end(), [id = id](auto& i) { return i.configid == id; });
            const int64_t part = std::min(count, place.count);
            take(place, part);
            count -= part;
        }
    }
    return true;
}
std::vector<item::Award> Role::give(const Amounts& gifts) {
    std::vector<item::Award> award;
    for (const auto& [id, count] : gifts) {
        const auto row = g_tab<TAB_Item>(id);
        if (count < 1) continue;
        if (const auto balance = balanceOf(id)) {
            player.*balance += count;
            changed();
            award.push_back({.configid = id, .count = count});
        } else if (row->ItemType == 5001 || row->Stack == 1) {  // one by one: heroes, runes, treasures
            for (int64_t i = 0; i < std::min<int64_t>(count, 100); i++) {
                if (row->ItemType == 5001) {
                    const hero::Hero& hero = makeHero(row->HeroID);
                    award.push_back({.configid = id, .count = 1, .star = hero.star, .lv = hero.lv});
                } else {
                    items.push_back({.id = nextId++, .configid = id, .count = 1});
                    itemChanges.made.insert(items.back().id);
                    award.push_back({.id = items.back().id, .configid = id, .count = 1});
                }
            }
        } else {
            auto place = std::find_if(items.begin(), items.end(), [id = id](auto& i) { return i.configid == id; });
            if (place == items.end()) {
                items.push_back({.id = nextId++, .configid = id});
                place = items.end() - 1;
                itemChanges.made.insert(place->id);
            }
            place->count += count;
            changed(*place);
            award.push_back({.id = place->id, .configid = id, .count = count});
        }
    }
    levelUp(award);
    return award;
}
void Role::levelUp(std::vector<item::Award>& award) {
    for (auto row = g_tab<TAB_RoleExp>(player.lv); row && row->Exp > 0 && player.exp >= row->Exp;
         row = g_tab<TAB_RoleExp>(player.lv)) {
        if (!g_tab<TAB_RoleExp>(player.lv + 1)) break;
        player.exp -= row->Exp;
        player.lv++;
        std::mt19937_64 random(uint64_t(player.lv));
        for (const item::Award& gift : give(rollDrop(row->HeroLvDrop, random))) award.push_back(gift);
    }
}

// --- what the client is told ---------------------------------------------------------------------------------------
template <class M>
static std::string frame(const M& message) {
    return frameOf(uint32_t(typeOf(&message).id), encode(typeOf(&message), &message));
}
std::string Role::pushes(int64_t now) {
    std::string out;
    const auto only = [](auto& all, const std::set<int64_t>& wanted) {
        std::decay_t<decltype(all)> some;
        for (const auto& one : all)
            if (wanted.count(one.id)) some.push_back(one);
        return some;
    };
    for (Changes* changes : {&heroChanges, &itemChanges}) {
        for (int64_t id : changes->gone) changes->changed.erase(id);
        for (int64_t id : changes->made) changes->changed.erase(id);
    }
    if (const auto made = only(heroes, heroChanges.made); !made.empty())
        out += frame(hero::MSG_HERO_CREATE_RESP{.hero = made});
    for (const hero::Hero& hero : only(heroes, heroChanges.changed))
        out += frame(hero::MSG_HERO_UPDATE_RESP{.hero = hero});
    for (int64_t id : heroChanges.gone)
        if (!heroChanges.made.count(id)) out += frame(hero::MSG_HERO_DELETE_RESP{.hero = {.id = id}});
    if (const auto made = only(items, itemChanges.made); !made.empty())
        out += frame(item::MSG_ITEM_CREATE_RESP{.item = made});
    if (const auto some = only(items, itemChanges.changed); !some.empty())
        out += frame(item::MSG_ITEM_UPDATE_RESP{.item = some});
    item::MSG_ITEM_DELETE_RESP gone;
    for (int64_t id : itemChanges.gone)
        if (!itemChanges.made.count(id)) gone.itemid.push_back(id);
    if (!gone.itemid.empty()) out += frame(gone);
    if (playerChanged) {
        player.servertime = now;
        out += frame(player::MSG_PLAYER_UPDATE_RESP{.player = player});
    }
    playerChanged = false, heroChanges = {}, itemChanges = {};
    return out;
}

// Kept as the answers that the client gets when it enters, and a few lists of counts.
static std::string counts(const std::map<int64_t, int64_t>& all) {
    player::MSG_PLAYER_VIPCOUNT_RESP list;
    for (const auto& [id, count] : all) list.countlist.push_back({id, count});
    return frame(list);
}
enum Number : int64_t { Renames, Guide, WeakGuide, LastEntry, Days, NextId };
std::string Role::stored() const {
    std::map<int64_t, int64_t> tasks;
    for (int64_t id : claimed) tasks[id] = 1;
    return frame(player::MSG_PLAYER_ENTER_SECEN_RESP{.player = player}) +
           frame(hero::MSG_HERO_BAG_RESP{.hero = heroes}) + frame(item::MSG_ITEM_BAG_RESP{.item = items}) +
           frame(lineup::MSG_LINEUP_LIST_RESP{.lineups = lineups}) +
           counts({{Renames, renames},
                   {Guide, guide},
                   {WeakGuide, weakGuide},
                   {LastEntry, lastEntry},
                   {Days, days},
                   {NextId, nextId}}) +
           counts(deeds) + counts(today) + counts(tasks) +
           (mails ? frame(mail::MSG_MAIL_LOAD_RESP{.mail = *mails}) : "");
}
template <class M>
static bool read(FrameReader& frames, M& message) {
    uint32_t id;
    std::string_view body;
    return frames.next(id, body) && int(id) == typeOf(&message).id && decode(typeOf(&message), body, &message);
}
static bool read(FrameReader& frames, std::map<int64_t, int64_t>& counts) {
    player::MSG_PLAYER_VIPCOUNT_RESP list;
    if (!read(frames, list)) return false;
    for (const player::VipCount& one : list.countlist) counts[one.viptype] = one.count;
    return true;
}
bool Role::load(std::string_view stored) {
    FrameReader frames;
    frames.add(stored);
    player::MSG_PLAYER_ENTER_SECEN_RESP entered;
    hero::MSG_HERO_BAG_RESP heroBag;
    item::MSG_ITEM_BAG_RESP itemBag;
    lineup::MSG_LINEUP_LIST_RESP lines;
    std::map<int64_t, int64_t> numbers, tasks;
    if (!read(frames, entered) || !read(frames, heroBag) || !read(frames, itemBag) || !read(frames, lines) ||
        !read(frames, numbers) || !read(frames, deeds) || !read(frames, today) || !read(frames, tasks))
        return false;
    player = entered.player;
    heroes = heroBag.hero, items = itemBag.item, lineups = lines.lineups;
    renames = numbers[Renames], guide = numbers[Guide], weakGuide = numbers[WeakGuide];
    lastEntry = numbers[LastEntry], days = numbers[Days], nextId = numbers[NextId];
    for (const auto& [id, one] : tasks) claimed.insert(id);
    if (mail::MSG_MAIL_LOAD_RESP box; read(frames, box)) mails = box.mail;
    return true;
}

// --- amounts -------------------------------------------------------------------------------------------------------
Amounts times(Amounts amounts, int64_t factor) {
    for (List::Pair& amount : amounts) amount.count *= factor;
    return amounts;
}
Amounts& operator+=(Amounts& to, const Amounts& more) {
    for (const List::Pair& amount : more) {
        const auto same = std::find_if(to.begin(), to.end(), [&](auto& other) { return other.id == amount.id; });
        if (same == to.end())
            to.push_back(amount);
        else
            same->count += amount.count;
    }
    return to;
}
Amounts rollDrop(int64_t dropId, std::mt19937_64& random) {
    Amounts drop;
    drop += g_getRandomDropReward(dropId, [&](int64_t least, int64_t most) {
        return least + int64_t(random() % uint64_t(std::max<int64_t>(most - least + 1, 1)));
    });
    return drop;
}
}  // namespace practice
