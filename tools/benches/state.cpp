// A player update with all red dots asked again: `update_ms` in the veteran's city, `crowd_ms` with a dot for each of
// 500 heroes and all activities. `amount_ns` looks up what is held among 2,000 items.
#include "benches/bench.h"
#include "cache/ActivityCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/PlayerCache.h"
#include "cache/player.h"
#include "driver.h"
#include "frame/frame.h"
#include "practice/activity.h"
#include "tables/common.h"
#include "tables/hero.h"

namespace {
// The screens that ask the most: the main bar, and all heroes of the bag at once.
struct Dots : UIBase {
    void onInit() override {
        add([] { return PlayerCache->reddotMainCity(); });
        add([] { return HeroCache->reddotMainLineup(); });
        add([] { return ItemCache->reddotBagMain(); });
        for (const HeroPtr& hero : HeroCache->heroInfo) add([id = hero->id] { return HeroCache->reddotHeroEach(id); });
        for (const int64_t race : {1, 2, 3, 4, 5, 6}) add([race] { return HeroCache->reddotRaceReseach(race); });
        for (const auto& [gmid, record] : ActivityCache->datacaches)  // on its tab, and on its button of the bar
            for (const Value& args : {Value{{"gmid", gmid}}, Value{{"outside", record->outside}}})
                addReddot(nodes.add(std::make_unique<Node>()),
                          [](const RedDot& dot) { return ActivityCache->reddotEachActRewards(dot); }, {.args = args});
    }

    void add(DotQuestion question) { addReddot(nodes.add(std::make_unique<Node>()), std::move(question)); }
};
}  // namespace

static const ScreenClass screenDots("UIBenchDots", []() -> UIBase* { return new Dots; });
LAYOUT(UIBenchDots, "")

template <class Message>
static void arrive(const Message& message) {
    deliver(typeOf(&message).id, encode(typeOf(&message), &message));
}

static double updateMilliseconds(player::MSG_PLAYER_UPDATE_RESP push) {
    std::vector<double> times;
    for (int i = 0; i < 200; i++) {
        push.player.gold++;
        const double begun = seconds();
        arrive(push);
        PushManager::evaluate();
        times.push_back((seconds() - begun) * 1000);
    }
    return median(times);
}

BENCH(state) {
    {
        Client client;
        client.logInVeteran().enterCity().advance(1);
        figure("update_ms", updateMilliseconds({.player = g_player}));
    }
    DlgManager manager;
    g_manager = &manager;
    AnyModule::restart();
    hero::MSG_HERO_BAG_RESP heroes;
    const auto kinds = g_tabSrc<TAB_Hero>();
    for (int64_t i = 1; i <= 500; i++) {
        hero::Hero hero;
        hero.id = i;
        hero.configid = kinds[size_t(i) % kinds.size()].id;
        hero.star = 3 + i % 7;
        hero.lv = 40 + i % 60;
        heroes.hero.push_back(hero);
    }
    item::MSG_ITEM_BAG_RESP items;
    const auto rows = g_tabSrc<TAB_Item>();
    for (int64_t i = 1; i <= 2000; i++) {
        item::Item item;
        item.id = i;
        item.configid = rows[size_t(i * 7) % rows.size()].id;
        item.count = i;
        items.item.push_back(item);
    }
    arrive(heroes);
    arrive(items);
    activity::MSG_ACTIVITY_GETDATA_RESP activities;
    for (const practice::ActivityPlan& plan : practice::activityPlans()) {
        activities.list.push_back(plan.data);
        ActivityCache->actlist.push_back(
            {.gmid = plan.data.gmid, .activityid = plan.data.activityid, .outside = plan.data.outside});
    }
    arrive(activities);
    for (int64_t i = 0; i < 9; i++) g_player.lineups[MAIN_LINEUP].heroid[size_t(i)] = i * 50 + 1;
    g_openDlgWithName("UIBenchDots");
    manager.frame(0);

    player::MSG_PLAYER_UPDATE_RESP push;
    push.player.id = 1;
    push.player.lv = 90;
    push.player.servertime = 1700000000;
    figure("crowd_ms", updateMilliseconds(push));

    int64_t sum = 0;
    constexpr int LOOKUPS = 1000000;
    const double begun = seconds();
    for (int i = 0; i < LOOKUPS; i++) sum += ItemCache->getItemCount(items.item[size_t(i) % 2000].configid);
    figure("amount_ns", (seconds() - begun) * 1e9 / LOOKUPS);
    if (sum == 0) figure("nothing_held", 1);
}
