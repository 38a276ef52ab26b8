// How fast answers reach those who wait for them: a full bag, and many small messages through the game line.
#include "benches/bench.h"
#include "frame/dlg_manager.h"
#include "frame/state.h"
#include "practice/server.h"
#include "proto/login.h"
#include "proto/mission.h"

namespace {
struct Ear : Listener {  // like a typical state module, it listens to a dozen messages, one of which arrives
    static size_t heard;

    Ear() {
        on([](const hero::MSG_HERO_BAG_RESP& answer) { heard += answer.hero.size(); });
        on([](const hero::MSG_HERO_CREATE_RESP&) {});
        on([](const hero::MSG_HERO_UPDATE_RESP&) {});
        on([](const hero::MSG_HERO_DELETE_RESP&) {});
        on([](const item::MSG_ITEM_BAG_RESP& answer) { heard += answer.item.size(); });
        on([](const item::MSG_ITEM_CREATE_RESP&) {});
        on([](const item::MSG_ITEM_UPDATE_RESP&) {});
        on([](const item::MSG_ITEM_DELETE_RESP&) {});
        on([](const lineup::MSG_LINEUP_LIST_RESP&) {});
        on([](const player::MSG_PLAYER_UPDATE_RESP&) {});
        on([](const player::MSG_PLAYER_ENTER_SECEN_RESP&) {});
        on([](const mission::MSG_MISSION_UPDATE_RESP&) { heard++; });
    }
};
}  // namespace

size_t Ear::heard;

template <class M>
static std::string bytesOf(const M& message) {
    return encode(typeOf(&message), &message);
}

BENCH(messages) {
    DlgManager manager;
    g_manager = &manager;
    new Module<Ear>[ 60 ];  // they register themselves and are never deleted
    AnyModule::restart();

    hero::MSG_HERO_BAG_RESP heroes;
    for (int64_t id = 1; id <= 500; id++) {
        hero::Hero hero{.id = id, .configid = 11407, .lv = 200, .fight = 123456, .star = 10, .breaklv = 12};
        hero.aid_skill_index = {1, 2, 3};
        hero.soul_hole = hero.treasure_hole = hero.equip_hole = {1400101, 1400201, 1400301, 1400401};
        hero.rune_hole = {id * 7, id * 9};
        hero.fixed_skill = {
            {.unlock = 1, .lv = 5}, {.unlock = 1, .lv = 5}, {.unlock = 1, .lv = 5}, {.unlock = 0, .lv = 1}};
        for (int64_t attribute = 100; attribute < 120; attribute++)
            hero.attribute.push_back({.id = attribute, .value = attribute * id});
        heroes.hero.push_back(hero);
    }
    item::MSG_ITEM_BAG_RESP items;
    for (int64_t id = 1; id <= 2000; id++) {
        item::Item item{.id = id, .configid = 1400000 + id, .count = id};
        if (id % 4 == 0) {
            item.prop = {{.id = 18, .value = 1000, .washcount = 1}, {.id = 19, .value = 500, .washcount = 2}};
            item.skill = {112021};
        }
        items.item.push_back(item);
    }
    const std::string heroBag = bytesOf(heroes), itemBag = bytesOf(items);
    std::vector<double> times;
    for (int i = 0; i < 101; i++) {
        const double start = seconds();
        deliver(typeOf(&heroes).id, heroBag);
        deliver(typeOf(&items).id, itemBag);
        times.push_back(seconds() - start);
    }
    figure("bag_ms", median(times) * 1000);

    practice::World world;
    practice::Server server(world, {.port = 0});
    const std::unique_ptr<GameLine> line = lineNetwork();
    bool known = false;  // the server pushes messages only to clients that have sent one
    line->connect(server.address());
    while (!known) {
        line->send(uint32_t(typeOf<login::MSG_LOGIN_BACK_REQ>().id), "");
        server.poll(1);
        line->poll([&](uint32_t, std::string_view) { known = true; });
    }
    const mission::MSG_MISSION_UPDATE_RESP step{.mission = {.id = 61, .configid = 12, .progress = 3, .datatype = 6}};
    const double start = processorSeconds();
    Ear::heard = 0;
    while (processorSeconds() - start < 2) {
        for (int i = 0; i < 1000; i++) world.push(step);
        server.poll();
        line->poll([](uint32_t id, std::string_view body) { deliver(int(id), body); });
    }
    figure("messages_per_s", double(Ear::heard) / 60 / (processorSeconds() - start));
    g_manager = nullptr;
}
