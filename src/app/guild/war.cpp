#include "app/guild/war.h"

#include "app/guild/guild_widgets.h"

Value sampleFort() {
    factionwar::Fort fort{.id = 1, .name = "提灯的旅人", .star = 1, .defsussnum = 2, .power = 482310};
    for (const int64_t configid : {42509, 22516, 13514, 44515, 51502}) fort.heros.push_back({.configid = configid});
    for (hero::Hero& hero : fort.heros) {
        hero.lv = 120;
        hero.star = 7;
    }
    return fortArgument(fort);
}
