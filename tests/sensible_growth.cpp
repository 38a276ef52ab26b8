// What the sensible player does with his gains, and the statistics about them.
#include "cache/companions.h"
#include "cache/guild_skills.h"
#include "cache/hero_growth.h"
#include "cache/materials.h"
#include "cache/roster.h"
#include "platform/words.h"
#include "practice/calendar.h"
#include "proto/artifact.h"
#include "proto/hallow.h"
#include "proto/hearten.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/totem.h"
#include "sensible.h"
#include "tables/adventure.h"
#include "tables/artifact.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/lineup.h"
#include "tables/skill.h"

// --- heroes ----------------------------------------------------------------------------------------------------------
void SensiblePlayer::summon() {
    using namespace hero;
    ask<MSG_HERO_NORMAL_CATCH_RESP>(MSG_HERO_NORMAL_CATCH_REQ{});
    if (role().held(1002) >= 10) repeat<MSG_HERO_NORMAL_CONTINUITY_RESP>(MSG_HERO_NORMAL_CONTINUITY_REQ{}, 5, 5);
    if (_now >= role().player.senior_free_time + DAY * 2) ask<MSG_HERO_SENIOR_CATCH_RESP>(MSG_HERO_SENIOR_CATCH_REQ{});
    if (role().held(1003) >= 10 || role().held(DIAMONDS) > 2500 + 50 * role().player.lv)
        ask<MSG_HERO_CONTINUITY_CATCH_RESP>(MSG_HERO_CONTINUITY_CATCH_REQ{}, 8);
    repeat<MSG_HERO_FRIEND_SINGLE_RESP>(MSG_HERO_FRIEND_SINGLE_REQ{}, 5, 2);
}

static double promise(const hero::Hero& hero) {
    const auto row = g_tab<TAB_Hero>(hero.configid);
    return double(hero.star) * 1000 + double(row->InitialStar) * 300 + double(row->Quality) * 10 + double(hero.lv);
}

void SensiblePlayer::arrange() {
    std::vector<const hero::Hero*> all;
    for (const hero::Hero& hero : role().heroes) all.push_back(&hero);
    std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return promise(*a) > promise(*b); });
    std::vector<const hero::Hero*> chosen;
    std::set<int64_t> kinds;
    for (const hero::Hero* one : all)
        if (chosen.size() < 5 && kinds.insert(one->configid).second) chosen.push_back(one);
    std::vector<int64_t> ids;
    std::vector<Placed> placed;
    for (const hero::Hero* one : chosen) {
        ids.push_back(one->id);
        placed.push_back({one->id, g_tab<TAB_Hero>(one->configid)->HeroType});
    }
    lineup::MSG_LINEUP_SAVE_REQ line{.lineuptype = MAIN_LINEUP, .formationid = 1};
    for (const int64_t id : gotoBattlePoint(placed, arrangement(1)->u_Point)) line.heroid.push_back(uint64_t(id));
    if (const auto owned = ask<artifact::MSG_ARTIFACT_LIST_RESP>(artifact::MSG_ARTIFACT_LIST_REQ{}, 0);
        owned && !owned->artifact.empty())
        line.weaponid = uint32_t(owned->artifact[0].configid);
    const bool same = std::set<int64_t>(ids.begin(), ids.end()) == std::set<int64_t>(_best.begin(), _best.end());
    for (const int64_t id : _best)  // takes back what the replaced heroes have cost
        if (!std::count(ids.begin(), ids.end(), id) && role().hero(id)) {
            ask<hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_RESP>(hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_REQ{.heroid = id}, 1);
            if (role().hero(id)->lv > 30) ask<hero::MSG_HERO_RESET_RESP>(hero::MSG_HERO_RESET_REQ{.heroid = id});
        }
    _best = ids;
    ask<lineup::MSG_LINEUP_SAVE_RESP>(line, same ? 0 : 10);
}

bool SensiblePlayer::isOfTheBest(const hero::Hero& hero) { return std::count(_best.begin(), _best.end(), hero.id) > 0; }

// Keeps two copies of each of the five heroes for later stars.
bool SensiblePlayer::isKept(const hero::Hero& spare) {
    constexpr int COPIES = 2;
    const auto raised = [&](int64_t id) { return role().hero(id)->configid == spare.configid; };
    if (spare.star != 5 || std::none_of(_best.begin(), _best.end(), raised)) return false;
    int before = 0;
    for (const hero::Hero& other : role().heroes)
        before += other.configid == spare.configid && other.star == 5 && other.id < spare.id && !isOfTheBest(other);
    return before < COPIES;
}

// Whether this spare hero should gain stars, to become material for another hero's next star. That is so if no other
// spare hero is closer to the needed stars. Material with more than six stars is expensive: it has to wait until all
// five have as many stars.
bool SensiblePlayer::isToRise(const hero::Hero& spare) {
    constexpr int64_t DEAR = 7;
    if (spare.star < 5 || isKept(spare)) return false;
    const auto allReach = [this](int64_t star) {
        return std::all_of(_best.begin(), _best.end(), [&](int64_t id) { return role().hero(id)->star >= star; });
    };
    for (const hero::Hero& high : role().heroes) {
        if (high.star < 7 || high.id == spare.id || !starStep(high, 1)) continue;
        for (const Material& need : materialsOf(starStep(high)->u_Consume1)) {
            const auto serves = [&](const hero::Hero& one) {
                return need.race == Material::Any || (need.ofCamp() && campOf(one) == need.race);
            };
            const auto closer = [&](const hero::Hero& one) {
                return one.star > spare.star && one.star <= need.star && serves(one) && !isOfTheBest(one);
            };
            if (need.star >= DEAR && !allReach(need.star)) continue;
            if (need.star > spare.star && serves(spare) &&
                std::none_of(role().heroes.begin(), role().heroes.end(), closer))
                return true;
        }
    }
    return false;
}

// Gives stars to all heroes that can gain them, the best first. The five are never used as material, and their copies
// only for themselves.
void SensiblePlayer::mergeStars() {
    for (int pass = 0; pass < 30; pass++) {
        const std::vector<hero::Hero> owned = role().heroes;  // a copy, since a refused request moves the original
        std::vector<const hero::Hero*> all;
        for (const hero::Hero& hero : owned) all.push_back(&hero);
        std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return promise(*a) > promise(*b); });
        bool any = false;
        for (const hero::Hero* one : all) {
            const auto step = starStep(*one);
            if (one->star < 4 || !step || !starStep(*one, 1) ||
                (one->star >= 5 && !isOfTheBest(*one) && !isToRise(*one)))
                continue;
            std::set<int64_t> taken(_best.begin(), _best.end());
            taken.insert(one->id);
            hero::MSG_HERO_UP_STAR_REQ request{.hero_id = one->id};
            bool complete = true;
            for (const Material& need : materialsOf(step->u_Consume1)) {
                hero::Cost cost;
                for (auto other = all.rbegin(); other != all.rend() && int64_t(cost.costdata.size()) < need.count;
                     ++other)
                    if (need.fits(**other, one->configid) && !(*other)->lock &&
                        ((need.race == Material::Copy && isOfTheBest(*one)) || !isKept(**other)) &&
                        taken.insert((*other)->id).second)
                        cost.costdata.push_back({.ctype = 1, .id = (*other)->id});
                for (const item::Item& item : role().items)  // substitutes
                    for (int64_t unit = 0; unit < item.count && int64_t(cost.costdata.size()) < need.count; unit++)
                        if (need.fits(*g_tab<TAB_Item>(item.configid), one->configid))
                            cost.costdata.push_back({.ctype = 2, .id = item.id});
                complete &= int64_t(cost.costdata.size()) == need.count;
                request.cost.push_back(std::move(cost));
            }
            if (complete && !request.cost.empty() && ask<hero::MSG_HERO_UP_STAR_RESP>(request, 10)) {
                any = true;
                break;
            }
        }
        if (!any) return;
    }
}

// Resolves spare heroes. Those with one or two stars are useless. Of those with five stars he keeps some of each camp,
// preferably pairs, since these can gain stars. He resolves the others if he needs essence or has few places left.
void SensiblePlayer::useSpareHeroes() {
    constexpr int64_t ESSENCE = 8015, ENOUGH = 8000;
    std::map<int64_t, int> served, kinds;  // by camp, by config id
    for (const int64_t id : _best) served[campOf(*role().hero(id))]++;
    std::vector<const hero::Hero*> spare;
    for (const hero::Hero& hero : role().heroes)
        if (!isOfTheBest(hero) && !hero.lock) {
            spare.push_back(&hero);
            if (hero.star == 5) kinds[hero.configid]++;
        }
    std::stable_sort(spare.begin(), spare.end(),
                     [&](auto* a, auto* b) { return kinds[a->configid] > 1 && kinds[b->configid] <= 1; });
    const bool wanted =
        role().held(ESSENCE) < ENOUGH || int64_t(role().heroes.size()) > role().player.hero_bag_max - 40;
    hero::MSG_HERO_RESOLVE_REQ request;
    std::map<std::pair<int64_t, int64_t>, int> kept;  // by stars and camp
    for (const hero::Hero* one : spare) {
        const int most = one->star == 3 ? 6 : served[campOf(*one)] ? 10 : 3;
        const bool counted = one->star == 3 || (one->star == 5 && wanted && !isKept(*one));
        if (one->star <= 2 || (counted && ++kept[{one->star, campOf(*one)}] > most)) request.heroid.push_back(one->id);
    }
    if (request.heroid.size() >= 10) ask<hero::MSG_HERO_RESOLVE_RESP>(request, 6);
}

void SensiblePlayer::train() {
    using namespace hero;
    for (int64_t type = 4001; type <= 4004; type++)
        ask<item::MSG_ITEM_AUTO_COMPOSE_RESP>(item::MSG_ITEM_AUTO_COMPOSE_REQ{.itemtype = type});
    for (const int64_t id : _best)
        ask<MSG_HERO_AUTO_ATTACH_EQUIPMENT_RESP>(MSG_HERO_AUTO_ATTACH_EQUIPMENT_REQ{.heroid = id}, 1);
    for (const int64_t id : _best)
        for (int64_t slot = 1; slot <= 2; slot++) {
            const std::vector<int64_t> worn = role().hero(id)->rune_hole;
            const item::Item* found = nullptr;
            for (const item::Item& one : role().items)
                if (g_tab<TAB_Item>(one.configid)->ButtonType == BT_RUNE && !one.heroid &&
                    (!found || one.score > found->score))
                    found = &one;
            const item::Item* const old = size_t(slot) <= worn.size() ? role().item(worn[size_t(slot - 1)]) : nullptr;
            if (found && (!old || found->score > old->score))
                ask<MSG_HERO_ATTACH_RUNE_RESP>(
                    MSG_HERO_ATTACH_RUNE_REQ{.heroid = id, .itemid = found->id, .index = slot});
        }
    for (int taps = 0; taps < 400; taps++) {  // the lowest first
        std::vector<int64_t> team(_best.begin(), _best.end());
        std::stable_sort(team.begin(), team.end(),
                         [this](int64_t a, int64_t b) { return role().hero(a)->lv < role().hero(b)->lv; });
        bool any = false;
        for (const int64_t id : team) {
            any = ask<MSG_HERO_BREAK_RESP>(MSG_HERO_BREAK_REQ{.hero_id = id}) ||
                  ask<MSG_HERO_UP_LV_RESP>(MSG_HERO_UP_LV_REQ{.hero_id = id, .num = 5}, 1) ||
                  ask<MSG_HERO_UP_LV_RESP>(MSG_HERO_UP_LV_REQ{.hero_id = id, .num = 1}, 1);
            if (any) break;
        }
        if (!any) break;
    }
}

// He first wants a book for each free talent slot, then the books for the next level of his lowest talent.
bool SensiblePlayer::wantsBook(int64_t book) {
    const TAB_LearnSkill* lowest = nullptr;
    for (const int64_t id : _best) {
        const hero::Hero& hero = *role().hero(id);
        const List talents = g_tab<TAB_Hero>(hero.configid)->u_Talent;
        size_t known = 0;
        for (const TAB_LearnSkill& row : g_tabSrc<TAB_LearnSkill>()) {
            if (!std::count(hero.learn_skill.begin(), hero.learn_skill.end(), row.SkillId)) continue;
            known++;
            if (!lowest || row.Lv < lowest->Lv) lowest = &row;
        }
        if (known < talents.size() && hero.star >= int64_t(talents[known][1])) return !role().held(book);
    }
    if (!lowest || lowest->ItemId != book) return false;
    const auto next = g_tab<TAB_LearnSkill>(lowest->id + 1);
    return next->ItemId == book && role().held(book) < int64_t(next->u_NeedItem[0][1]);
}

// Learns talents from the books he has. He saves some essence for the next talent level and spends the rest on better
// runes.
void SensiblePlayer::useEssence() {
    constexpr int64_t ESSENCE = 8028, FOR_TALENTS = 20000;
    for (const int64_t id : _best)
        for (int64_t slot = 1; slot <= 4; slot++) {
            for (const item::Item& book : std::vector<item::Item>(role().items))
                if (g_tab<TAB_Item>(book.configid)->ItemType / 1000 == 9 &&
                    ask<hero::MSG_HERO_LEARN_SKILL_RESP>(
                        hero::MSG_HERO_LEARN_SKILL_REQ{.heroid = id, .index = slot, .itemid = book.id}, 3))
                    break;
            repeat<hero::MSG_HERO_LEARN_UP_RESP>(hero::MSG_HERO_LEARN_UP_REQ{.heroid = id, .index = slot});
        }
    repeat<item::MSG_ITEM_SMELT_RESP>(item::MSG_ITEM_SMELT_REQ{});
    const auto spare = [this] { return role().held(ESSENCE) >= FOR_TALENTS; };
    std::map<int64_t, std::vector<int64_t>> alike;
    for (const item::Item& item : role().items)
        if (g_tab<TAB_Item>(item.configid)->ButtonType == BT_RUNE && !item.heroid)
            alike[item.configid].insert(alike[item.configid].end(), size_t(item.count), item.id);
    for (const TAB_RuneComp& recipe : g_tabSrc<TAB_RuneComp>())
        for (std::vector<int64_t>& ids = alike[recipe.Itemid]; recipe.NeedNum == 2 && ids.size() >= 2;) {
            item::MSG_ITEM_COMPOSE_RUNE_REQ request{.configid = recipe.id, .itemid = {ids.end() - 2, ids.end()}};
            if (!spare() || !ask<item::MSG_ITEM_COMPOSE_RUNE_RESP>(request, 3)) break;
            ids.resize(ids.size() - 2);
        }
    for (const int64_t id : _best)
        for (const int64_t rune : std::vector<int64_t>(role().hero(id)->rune_hole))
            while (spare() && ask<item::MSG_ITEM_REFINE_RESP>(item::MSG_ITEM_REFINE_REQ{.itemid = rune}, 3)) {
            }
}

void SensiblePlayer::trainTheRest() {
    useEssence();
    if (const auto owned = ask<artifact::MSG_ARTIFACT_LIST_RESP>(artifact::MSG_ARTIFACT_LIST_REQ{}, 0))
        for (const artifact::Artifact& one : owned->artifact) {
            repeat<artifact::MSG_ARTIFACT_UP_LV_RESP>(artifact::MSG_ARTIFACT_UP_LV_REQ{.configid = one.configid});
            repeat<artifact::MSG_ARTIFACT_SKILL_LV_RESP>(artifact::MSG_ARTIFACT_SKILL_LV_REQ{.configid = one.configid});
            repeat<artifact::MSG_ARTIFACT_REFINE_RESP>(artifact::MSG_ARTIFACT_REFINE_REQ{.configid = one.configid});
            repeat<artifact::MSG_ARTIFACT_SEAL_RESP>(
                artifact::MSG_ARTIFACT_SEAL_REQ{.configid = one.configid, .num = 1});
        }
    std::set<int64_t> professions;
    for (const int64_t id : _best) professions.insert(g_tab<TAB_Hero>(role().hero(id)->configid)->HeroType);
    for (bool any = true; any && role().player.factionid;) {
        any = false;
        for (const int64_t page : professions)
            for (int64_t slot = 1; slot <= 6; slot++)
                any |= bool(ask<player::MSG_PLAYER_TRICK_RESP>(
                    player::MSG_PLAYER_TRICK_REQ{.profession = page, .pos = slot, .skilltype = RoutineSkills}, 1));
    }
    for (const TAB_HallowsRule& camp : g_tabSrc<TAB_HallowsRule>()) {
        for (const hero::Hero& hero : role().heroes)
            if (role().player.lv >= 80 && hero.star == 5 && !std::count(_best.begin(), _best.end(), hero.id) &&
                g_tab<TAB_Hero>(hero.configid)->HeroRace == camp.id) {
                ask<hallow::MSG_HALLOW_OPEN_RESP>(
                    hallow::MSG_HALLOW_OPEN_REQ{.configid = camp.id, .heroid = {hero.id}});
                break;
            }
        repeat<hallow::MSG_HALLOW_LEVEL_RESP>(hallow::MSG_HALLOW_LEVEL_REQ{.configid = camp.id});
        repeat<hallow::MSG_HALLOW_ADV_RESP>(hallow::MSG_HALLOW_ADV_REQ{.configid = camp.id});
    }
    if (const auto cards = ask<totem::MSG_TOTEM_LIST_RESP>(totem::MSG_TOTEM_LIST_REQ{}, 0))
        for (const totem::Totem& card : cards->totem)
            while (ask<totem::MSG_TOTEM_GRADE_RESP>(totem::MSG_TOTEM_GRADE_REQ{.configid = card.configid}) ||
                   ask<totem::MSG_TOTEM_LEVEL_RESP>(totem::MSG_TOTEM_LEVEL_REQ{.configid = card.configid})) {
            }
    if (const auto friends = ask<hearten::MSG_HEARTEN_LIST_RESP>(hearten::MSG_HEARTEN_LIST_REQ{}, 0))
        for (const hearten::Hearten& one : friends->hearten) {
            repeat<hearten::MSG_HEARTEN_UPLV_RESP>(hearten::MSG_HEARTEN_UPLV_REQ{.configid = one.configid});
            repeat<hearten::MSG_HEARTEN_SKILL_RESP>(hearten::MSG_HEARTEN_SKILL_REQ{.configid = one.configid});
            repeat<hearten::MSG_HEARTEN_REFINE_RESP>(
                hearten::MSG_HEARTEN_REFINE_REQ{.configid = one.configid, .heroid = 0});
            repeat<hearten::MSG_HEARTEN_SEAL_RESP>(hearten::MSG_HEARTEN_SEAL_REQ{.configid = one.configid, .num = 1});
        }
}

// --- the account -----------------------------------------------------------------------------------------------------
std::vector<std::pair<std::string, int64_t>> SensiblePlayer::measure() {
    std::vector<std::pair<std::string, int64_t>> all;
    int64_t levels = 0, stars = 0, pieces = 0, runes = 0, talents = 0;
    for (const int64_t id : _best) {
        const hero::Hero& hero = *role().hero(id);
        levels += hero.lv;
        stars += hero.star;
        for (const int64_t piece : hero.equip_hole) pieces += piece ? piece % 100 : 0;
        for (const int64_t skill : hero.learn_skill) talents += g_tab<TAB_Skill>(skill)->Level;
        for (const int64_t id : hero.rune_hole)
            if (const item::Item* rune = id ? role().item(id) : nullptr) runes += rune->score;
    }
    all = {{"heroes", levels / 5}, {"stars", stars},     {"equipment", pieces},
           {"runes", runes},       {"talents", talents}, {"tower", role().player.tower_process}};
    const auto sum = [&](const char* name, const auto& records, auto value) {
        int64_t total = 0;
        for (const auto& one : records) total += value(one);
        all.push_back({name, total});
    };
    if (const auto answer = ask<artifact::MSG_ARTIFACT_LIST_RESP>(artifact::MSG_ARTIFACT_LIST_REQ{}, 0))
        sum("artifacts", answer->artifact,
            [](auto& one) { return one.lv + one.skilllv + one.refinelv + one.sealcount; });
    if (const auto answer = ask<player::MSG_PLAYER_TRICKINFO_RESP>(player::MSG_PLAYER_TRICKINFO_REQ{}, 0))
        sum("guild", answer->tricklist, [](auto& one) { return one.lv; });
    if (const auto answer = ask<instance::MSG_INSTANCE_GETINFO_RESP>(instance::MSG_INSTANCE_GETINFO_REQ{}, 0))
        sum("instances", answer->instancelist, [](auto& one) { return one.difficulty; });
    if (const auto answer =
            ask<infinitetrial::MSG_INFINITETRIAL_OPEN_RESP>(infinitetrial::MSG_INFINITETRIAL_OPEN_REQ{}, 0))
        sum("trial", answer->infinitelist, [](auto& one) { return one.maxchapterid; });
    if (const auto answer = ask<hallow::MSG_HALLOW_LIST_RESP>(hallow::MSG_HALLOW_LIST_REQ{}, 0))
        sum("hallows", answer->hallow, [](auto& one) { return one.lv + 5 * one.advlv + one.starlv; });
    if (const auto answer = ask<totem::MSG_TOTEM_LIST_RESP>(totem::MSG_TOTEM_LIST_REQ{}, 0))
        sum("cards", answer->totem, [](auto& one) { return one.lv; });
    if (const auto answer = ask<hearten::MSG_HEARTEN_LIST_RESP>(hearten::MSG_HEARTEN_LIST_REQ{}, 0))
        sum("companions", answer->hearten, [](auto& one) {  // each date already strengthens all heroes
            int64_t bonus = one.skilllv;
            for (const List::Pair& part : wholeBonus(one)) bonus += part.count;
            return bonus;
        });
    return all;
}

std::vector<std::string> SensiblePlayer::wants() {
    std::vector<std::string> all;
    for (const int64_t id : _best) {
        const hero::Hero& hero = *role().hero(id);
        const auto row = g_tab<TAB_Hero>(hero.configid);
        std::string line = Words{row->s_Name, "(camp ", row->HeroRace, ") ", hero.star, " stars, level ", hero.lv}.text;
        if (const auto step = starStep(hero); step && starStep(hero, 1)) {
            for (const List::Pair& cost : step->u_Consume2.pairs())
                line += Words{"; ", g_tab<TAB_Item>(cost.id)->s_Name, " ", role().held(cost.id), "/", cost.count}.text;
            for (const Material& need : materialsOf(step->u_Consume1)) {
                int64_t held = 0;
                for (const hero::Hero& other : role().heroes)
                    held += !isOfTheBest(other) && need.fits(other, hero.configid);
                for (const item::Item& item : role().items)
                    if (need.fits(*g_tab<TAB_Item>(item.configid), hero.configid)) held += item.count;
                const char* const who = need.race == Material::Copy ? "copies" : need.ofCamp() ? "of the camp" : "any";
                line += Words{"; ", who, " with ", need.star, " stars ", held, "/", need.count}.text;
            }
        }
        all.push_back(line);
    }
    if (const auto answer = ask<instance::MSG_INSTANCE_GETINFO_RESP>(instance::MSG_INSTANCE_GETINFO_REQ{}, 0))
        for (const instance::Instance& one : answer->instancelist)
            for (const TAB_Instance& row : g_tabSrc<TAB_Instance>())
                if (row.Type == one.instancetype && row.Difficulty == one.difficulty + 1)
                    all.push_back(Words{row.s_TypeName, " ", row.Difficulty, ": power ", role().player.maxfightpower,
                                        "/", row.FightValueRecommend}
                                      .text);
    return all;
}
