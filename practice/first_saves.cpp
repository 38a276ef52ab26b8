#include "practice/first_saves.h"

#include "platform/net/line.h"

namespace practice {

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

bool readFirstSave(std::string_view bytes, Role& role) {
    enum : int64_t { Renames, Guide, WeakGuide, LastEntry, Days, NextId };
    FrameReader frames;
    frames.add(bytes);
    player::MSG_PLAYER_ENTER_SECEN_RESP entered;
    hero::MSG_HERO_BAG_RESP heroes;
    item::MSG_ITEM_BAG_RESP items;
    lineup::MSG_LINEUP_LIST_RESP lines;
    std::map<int64_t, int64_t> numbers, deeds;
    if (!read(frames, entered) || !read(frames, heroes) || !read(frames, items) || !read(frames, lines) ||
        !read(frames, numbers) || !read(frames, deeds))
        return false;
    role.player = entered.player;
    role.heroes = heroes.hero;
    role.items = items.item;
    role.lineups = lines.lineups;
    role.renames = numbers[Renames];
    role.guide = numbers[Guide];
    role.weakGuide = numbers[WeakGuide];
    role.lastEntry = numbers[LastEntry];
    role.days = numbers[Days];
    role.nextId = numbers[NextId];
    role.lastDay = 1;  // long ago, so that NewWeek and NewDay run
    role.deeds = deeds;
    for (hero::Hero& hero : role.heroes) role.changed(hero);
    for (const item::Item& item : role.items) role.changed(item);
    return true;
}
}  // namespace practice
