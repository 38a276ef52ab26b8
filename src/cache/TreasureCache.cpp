#include "cache/TreasureCache.h"

#include <algorithm>

#include "frame/numbers.h"

Module<TreasureState> TreasureCache;

static void askForSchemes() { send(treasure::MSG_TREASURE_SCHEME_LIST_REQ{}); }

TreasureState::TreasureState() {
    on([this](const treasure::MSG_TREASURE_SCHEME_LIST_RESP& answer) {
        schemelist = answer.scheme;
        for (treasure::Scheme& one : schemelist) one.itemid.resize(SLOTS);
        std::stable_sort(schemelist.begin(), schemelist.end(), g_sort_table_min(&treasure::Scheme::configid));
    });
    on([](const treasure::MSG_TREASURE_SCHEME_OPEN_RESP&) { askForSchemes(); });
    on([](const treasure::MSG_TREASURE_SCHEME_NAME_RESP&) { askForSchemes(); });
    // Also after a refusal: a save takes its treasures out of the other schemes here before the server has agreed.
    onAny([](const treasure::MSG_TREASURE_SCHEME_SAVE_RESP&) { askForSchemes(); });
}

treasure::Scheme* TreasureState::scheme(int64_t configid) {
    for (treasure::Scheme& one : schemelist)
        if (one.configid == configid) return &one;
    return nullptr;
}

const treasure::Scheme* TreasureState::schemeOf(int64_t itemid) const {
    for (const treasure::Scheme& one : schemelist)
        if (itemid && std::count(one.itemid.begin(), one.itemid.end(), itemid)) return &one;
    return nullptr;
}

void TreasureState::setSchemeAvailability() {
    for (treasure::Scheme& one : schemelist)
        for (int64_t& id : one.itemid)
            if (!ItemCache->getItemInfo(id)) id = 0;
}
