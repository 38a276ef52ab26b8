#include "cache/HandbookCache.h"

#include <algorithm>

#include "cache/roster.h"
#include "frame/submit.h"
#include "tables/hero.h"

Module<HandbookState> HandbookCache;

template <class Entries>
static auto* entryOf(Entries& entries, int64_t configid) {
    const auto found =
        std::find_if(entries.begin(), entries.end(), [configid](const auto& one) { return one.configid == configid; });
    return found == entries.end() ? nullptr : &*found;
}

template <class Entry>
static auto fieldOf(Entry* entry, std::string_view key) -> decltype(&entry->star) {
    if (entry && key == "getreward") return &entry->getreward;
    if (entry && key == "star") return &entry->star;
    return nullptr;
}

HandbookState::HandbookState() {
    on([this](const hero::MSG_HERO_HANDBOOK_RESP& answer) { initData(answer.handlist); });
}

void HandbookState::initData(const std::vector<hero::HandbookEntry>& entries) {
    bookinfo.clear();
    for (const hero::HandbookEntry& entry : entries)
        if (auto* known = entryOf(bookinfo, entry.configid))
            *known = entry;
        else
            bookinfo.push_back(entry);
}

std::optional<int64_t> HandbookState::getBookvalueByKV(int64_t configid, std::string_view key) const {
    if (const int64_t* field = fieldOf(entryOf(bookinfo, configid), key)) return *field;
    return {};
}

void HandbookState::setBookvalueByKV(int64_t configid, std::string_view key, int64_t value) {
    if (int64_t* field = fieldOf(entryOf(bookinfo, configid), key)) *field = value;
}

void HandbookState::claim(int64_t configid, Fn granted) {
    if (!isWaiting(configid)) return;
    g_submit(hero::MSG_HERO_HANDBOOKREWARD_REQ{.configid = configid}, [this, configid, granted] {
        setBookvalueByKV(configid, "getreward", 1);
        granted();
    });
}

bool HandbookState::reddotHandbook() const { return reddotHandbookRace(ALL_CAMPS); }

bool HandbookState::reddotHandbookRace(int64_t camp) const {
    return std::any_of(bookinfo.begin(), bookinfo.end(), [camp](const hero::HandbookEntry& entry) {
        return entry.getreward == 0 && (camp == ALL_CAMPS || g_tab<TAB_Hero>(entry.configid)->HeroRace == camp);
    });
}

bool HandbookState::reddotHandbookHero(int64_t configid, int64_t star) const {
    if (!isWaiting(configid)) return false;
    std::optional<int64_t> highest;
    for (const TAB_StarModel& row : g_tabSrc<TAB_StarModel>())
        if (row.HeroId == configid && row.HandbookDisplay == 1) highest = std::max(highest.value_or(0), row.Star);
    return highest == star;
}
