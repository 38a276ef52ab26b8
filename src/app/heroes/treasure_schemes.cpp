#include "app/heroes/treasure_schemes.h"

#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "tables/treasure.h"

TreasureSet wornSet(const hero::Hero& hero) {
    TreasureSet set = hero.treasure_hole;
    set.resize(TreasureState::SLOTS);
    return set;
}

bool isEmptySet(const TreasureSet& set) { return size_t(std::count(set.begin(), set.end(), 0)) == set.size(); }

bool wearsScheme(const hero::Hero& hero, const treasure::Scheme& scheme) {
    return !isEmptySet(scheme.itemid) && wornSet(hero) == scheme.itemid;
}

Value schemeArgument(const treasure::Scheme& scheme) { return std::make_shared<treasure::Scheme>(scheme); }

void saveScheme(int64_t configid, const TreasureSet& set, const Releases& releases) {
    for (const Release& release : releases) {
        const treasure::Scheme* const from = TreasureCache->scheme(release.schme);
        if (!from) continue;
        TreasureSet rest = from->itemid;
        std::replace(rest.begin(), rest.end(), release.itemid, int64_t(0));
        TreasureCache->saveScheme(from->configid, rest);
    }
    TreasureCache->saveScheme(configid, set);
}

void askToSaveScheme(const treasure::Scheme& target, const TreasureSet& set, const Releases& releases) {
    if (releases.empty() || isSilenced(Reminder::Saving)) return saveScheme(target.configid, set, releases);
    g_openDlgWithName("UIMyHeroTreasureRemind", DlgManager::_window,
                      {{"scheme", schemeArgument(target)},
                       {"treasure", std::make_shared<TreasureSet>(set)},
                       {"replaceSchme", std::make_shared<Releases>(releases)}});
}

Items wornElsewhere(const treasure::Scheme& scheme, int64_t heroid) {
    return itemsWhere([&](const ItemPtr& item) {
        return item->heroid != 0 && item->heroid != heroid && rowOf(item).ButtonType == BT_TREASURE &&
               std::count(scheme.itemid.begin(), scheme.itemid.end(), item->id);
    });
}

static int64_t wearerOfAll(const Items& pieces) {  // the hero who wears all pieces of a full set, else 0
    if (pieces.size() != TreasureState::SLOTS) return 0;
    for (const ItemPtr& piece : pieces)
        if (piece->heroid != pieces[0]->heroid) return 0;
    return pieces[0]->heroid;
}

void applyScheme(const treasure::Scheme& scheme, int64_t heroid, const Items& takenOff) {
    send(hero::MSG_HERO_AUTO_DETTACH_TREASURE_REQ{.heroid = heroid});
    if (const int64_t other = wearerOfAll(wornElsewhere(scheme, heroid))) {
        send(hero::MSG_HERO_AUTO_DETTACH_TREASURE_REQ{.heroid = other});
    } else {
        for (const ItemPtr& piece : takenOff)
            if (piece->heroid)
                send(hero::MSG_HERO_DETTACH_TREASURE_REQ{.heroid = piece->heroid,
                                                         .index = g_tab<TAB_Treasure>(piece->configid)->Position});
    }
    g_submit(hero::MSG_HERO_AUTO_ATTACH_TREASURE_REQ{.heroid = heroid, .itemid = scheme.itemid},
             [action = PlayerCache->oneAction()] {});
}

static std::string keyOf(Reminder reminder) {
    return Words{reminder == Reminder::Saving ? "tre_remind_" : "tre_remind_else_", g_player.id}.text;
}

bool isSilenced(Reminder reminder) { return GameUserDefault::getString(keyOf(reminder)) == "true"; }
void silence(Reminder reminder, bool on) { GameUserDefault::setString(keyOf(reminder), on ? "true" : "false"); }
