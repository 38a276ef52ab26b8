#include "sensible.h"

#include <algorithm>

#include "cache/DispatchCache.h"
#include "cache/MissionCache.h"
#include "cache/activity.h"
#include "platform/words.h"
#include "practice/calendar.h"
#include "proto/activity.h"
#include "proto/adventure.h"
#include "proto/arena.h"
#include "proto/box.h"
#include "proto/chaos.h"
#include "proto/chapter.h"
#include "proto/dimensional.h"
#include "proto/faction.h"
#include "proto/hearten.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/login.h"
#include "proto/mail.h"
#include "proto/mission.h"
#include "proto/nfriend.h"
#include "proto/shop.h"
#include "proto/tower.h"
#include "proto/turntable.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/common.h"

static constexpr int64_t BATTLE = 20, SWEEP = 4;  // seconds

static SensiblePlayer* playing = nullptr;

void account(const practice::Deed& deed) {
    if (deed.goal == practice::Gained) playing->gained[deed.subject][playing->_asking] += deed.count;
    if (deed.goal == practice::Paid) playing->spent[deed.subject] += deed.count;
}

static const practice::OnDeed listen([](practice::Session&, const practice::Deed& deed) {
    if (playing) account(deed);
});

// Starts on a Monday at noon, when the server is two days old.
SensiblePlayer::SensiblePlayer(uint64_t seed, bool sparse)
    : _now(*practice::nextTime("mon 12:00", 1700000000)),
      _world({.clock = [this] { return _now; }, .tutorial = false, .sparse = sparse, .late = 0, .seed = seed}) {
    playing = this;
    enter();
}

SensiblePlayer::~SensiblePlayer() {
    playing = nullptr;
    _line.reset();
}

void SensiblePlayer::enter() {
    using namespace login;
    _line = _world.line();
    _line->connect("");
    ask<MSG_LOGIN_CREATE_ACCOUNT_RESP>(MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = "sense", .passwd = "sense"});
    ask<MSG_LOGIN_LOGIN_ACCOUNT_RESP>(MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "sense", .passwd = "sense"});
    ask<MSG_LOGIN_ENTER_GAME_RESP>(MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
    ask<player::MSG_PLAYER_CREATE_PLAYER_RESP>(player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = "明白人", .configid = 1});
    ask<player::MSG_PLAYER_ENTER_SECEN_RESP>(player::MSG_PLAYER_ENTER_SECEN_REQ{});
}

SensiblePlayer::Day SensiblePlayer::playDay() {
    _line.reset();
    _today = {_today.number + 1};
    const int64_t noon = _now;
    sit(1800);
    _now = noon + 8 * HOUR;
    sit(1800);
    enter();
    const player::Player& own = role().player;
    _today.level = own.lv;
    _today.stage = own.levelid;
    _today.power = own.fightpower;
    _today.grown = measure();
    _now = noon + DAY;
    return _today;
}

void SensiblePlayer::sit(int64_t seconds) {
    _end = _now + seconds;
    enter();
    collect();
    bool climbs = true;
    for (int round = 0; round < 12 && hasTime(); round++) {
        const int64_t before = _now;
        claim();
        openItems();
        summon();
        arrange();
        mergeStars();
        arrange();
        train();
        trainTheRest();
        useSpareHeroes();
        if (climbs) climbs = climb();
        daily();
        if (!climbs && _now - before < 60) climbs = false;
    }
    _now = std::max(_now, _end);  // he watches his heroes, or chats
    _end = _now + 120;
    collect();
    claim();
    train();
    trainTheRest();
    climb();
    _line.reset();
}

// --- what is due -----------------------------------------------------------------------------------------------------
void SensiblePlayer::collect() {
    ask<mail::MSG_MAIL_ALL_READ_RESP>(mail::MSG_MAIL_ALL_READ_REQ{});
    ask<box::MSG_BOX_AWARD_RESP>(box::MSG_BOX_AWARD_REQ{});
    ask<player::MSG_PLAYER_ONLINE_TIME_RESP>(player::MSG_PLAYER_ONLINE_TIME_REQ{});
    for (const TAB_HangupTime& gift : g_tabSrc<TAB_HangupTime>())
        ask<player::MSG_PLAYER_ONLINE_AWARD_RESP>(player::MSG_PLAYER_ONLINE_AWARD_REQ{.configid = gift.id});
    if (role().player.lv >= 4) {
        const int64_t cheap = role().held(DIAMONDS) > 400 ? 5 : 1;  // the first ones cost little, and are a daily task
        repeat<chapter::MSG_CHAPTER_FAST_RESP>(chapter::MSG_CHAPTER_FAST_REQ{}, int(cheap));
    }
}

void SensiblePlayer::claim() {
    for (const int64_t kind :
         {MainMission, DailyMission, AchievementMission, AdvancedMission, ArtifactMission, HelpMission})
        for (int pass = 0; pass < 4; pass++) {
            const auto tasks = ask<mission::MSG_MISSION_GET_LIST_RESP>(
                mission::MSG_MISSION_GET_LIST_REQ{.datatype = int64_t(kind)}, 0);
            bool any = false;
            if (tasks)
                for (const mission::Mission& task : tasks->list) {
                    if (kind == MainMission && any) break;  // only one task is shown on the bar
                    if (task.status || !task.progress) continue;
                    const bool got = bool(ask<mission::MSG_MISSION_GET_REWARD_RESP>(
                        mission::MSG_MISSION_GET_REWARD_REQ{.configid = task.configid, .datatype = int64_t(kind)}, 1));
                    any |= got;
                    if (kind == MainMission && !got) break;
                }
            if (!any) break;
        }
    for (int64_t box = 1; box <= 4; box++)
        ask<mission::MSG_MISSION_DAY_ENLIVEN_RESP>(mission::MSG_MISSION_DAY_ENLIVEN_REQ{.configid = box});
    repeat<chapter::MSG_CHAPTER_EXTRAWARD_RESP>(chapter::MSG_CHAPTER_EXTRAWARD_REQ{});
    if (const auto plans = ask<player::MSG_PLAYER_PLAN_RESP>(player::MSG_PLAYER_PLAN_REQ{}, 0))
        for (const player::Plan& plan : plans->planlist)
            for (int64_t step = plan.rewardindex + 1; plan.tid != 9; step++)  // plan 9 costs money
                if (!ask<player::MSG_PLAYER_GETREWARD_RESP>(
                        player::MSG_PLAYER_GETREWARD_REQ{.tid = plan.tid, .rewardindex = step}, 1))
                    break;

    const auto list = ask<activity::MSG_ACTIVITY_LIST_RESP>(activity::MSG_ACTIVITY_LIST_REQ{}, 0);
    activity::MSG_ACTIVITY_GETDATA_REQ wanted;
    if (list)
        for (const auto& one : list->list) wanted.gmid.push_back(one.gmid);
    if (const auto all = ask<activity::MSG_ACTIVITY_GETDATA_RESP>(wanted, 0))
        for (const auto& record : all->list)
            for (const activity::ActivityRule& rule : record.rule) {
                const bool sold = !rule.cost.empty() || rule.ruletype == SEVENDAY_1034 || rule.ruletype == RULE_1035;
                if (!sold && claimable(rule) && !rule.award.empty())
                    ask<activity::MSG_ACTIVITY_ONREWARD_RESP>(
                        activity::MSG_ACTIVITY_ONREWARD_REQ{
                            .gmid = uint32_t(record.gmid), .index = uint32_t(rule.index), .count = 1},
                        1);
            }
}

void SensiblePlayer::openItems() {
    for (const item::Item& item : std::vector<item::Item>(role().items)) {
        const auto row = g_tab<TAB_Item>(item.configid);
        if (row->ItemType == 3001 || row->ItemType == 3002)
            ask<item::MSG_ITEM_USE_RESP>(item::MSG_ITEM_USE_REQ{.item_id = item.id, .num = item.count, .index = 1}, 1);
        const List recipe = row->u_ComposeID;
        if (row->ItemType / 1000 == 6 && recipe.size() > 1 && item.count >= int64_t(recipe[1]))
            ask<item::MSG_ITEM_COMPOSE_RESP>(
                item::MSG_ITEM_COMPOSE_REQ{.item_id = item.configid, .num = item.count / int64_t(recipe[1])}, 1);
    }
}

// --- what is open each day -------------------------------------------------------------------------------------------
bool SensiblePlayer::climb() {
    int lost = 0;
    while (hasTime() && lost < 3) {
        const int64_t stage = role().player.levelid;
        const auto fought =
            ask<chapter::MSG_CHAPTER_CHALLENGE_RESP>(chapter::MSG_CHAPTER_CHALLENGE_REQ{.levelid = stage}, BATTLE);
        if (!fought) return false;
        const bool won = role().player.levelid > stage;
        if (_today.number == 1)
            story.push_back(Words{won ? "won " : "lost ", stage + 1, " at level ", role().player.lv, " with ",
                                  role().player.fightpower}
                                .text);
        if (!won) {
            lost++;
            _today.lost++;
        }
        if (won && role().player.levelid % 3 == 0) {
            claim();
            openItems();
            arrange();
            train();
        }
        if (!won && lost == 1) {
            claim();
            openItems();
            summon();
            arrange();
            train();
        }
    }
    return lost < 3;
}

void SensiblePlayer::daily() {
    missions();
    instances();
    arena();
    guild();
    towers();
    trial();
    island();
    shop();
}

void SensiblePlayer::shop() {
    const player::Player& own = role().player;
    static const std::set<int64_t> currencies{8007, 8009, 8010, 8014, 8016, 8021, 8023,
                                              8028, 8036, 8037, 8039, 8040, 8042, 98004};
    const int64_t modes = own.lv >= 14 ? 2 : 0;
    for (int64_t wheel = 1; wheel <= modes; wheel++)
        repeat<turntable::MSG_TURNTABLE_RURN_RESP>(turntable::MSG_TURNTABLE_RURN_REQ{.ttype = wheel, .count = 1}, 5, 3);
    constexpr int64_t BOOKS = 9;
    const auto buy = [this](::shop::Shop one) {
        const auto packs = [this](const ::shop::Goods& goods) {  // first what he has the least of
            return role().held(goods.itemId) / std::max<int64_t>(goods.num, 1);
        };
        std::stable_sort(one.goods.begin(), one.goods.end(), [&](auto& a, auto& b) { return packs(a) < packs(b); });
        for (const ::shop::Goods& goods : one.goods)
            if (currencies.count(goods.costid) && (one.configid != BOOKS || wantsBook(goods.itemId)))
                repeat<::shop::MSG_SHOP_BUY_GOODS_RESP>(
                    ::shop::MSG_SHOP_BUY_GOODS_REQ{.configid = one.configid, .position = goods.position, .count = 1},
                    5);
    };
    if (const auto shops = ask<::shop::MSG_SHOP_INIT_RESP>(::shop::MSG_SHOP_INIT_REQ{}, 0))
        for (const ::shop::Shop& one : shops->shop) buy(one);
    while (const auto fresh =
               own.lv >= 30 ? ask<::shop::MSG_SHOP_RENOVATE_RESP>(::shop::MSG_SHOP_RENOVATE_REQ{.configid = BOOKS})
                            : std::nullopt)
        buy(fresh->shop);
    ask<activity::MSG_ACTIVITY_GETGOLD_RESP>(activity::MSG_ACTIVITY_GETGOLD_REQ{.id = 1});
    nfriend::MSG_NFRIEND_PRESENT_REQ gifts;
    if (const auto list =
            own.lv >= 8 ? ask<nfriend::MSG_NFRIEND_LIST_RESP>(nfriend::MSG_NFRIEND_LIST_REQ{}, 0) : std::nullopt) {
        nfriend::MSG_NFRIEND_GETPRESENT_REQ take;
        for (const nfriend::Friend& one : list->player) {
            gifts.friendid.push_back(one.id);
            take.friendid.push_back(one.id);
        }
        if (gifts.friendid.size() < 8)
            if (const auto some = ask<nfriend::MSG_NFRIEND_RECOMMEND_RESP>(nfriend::MSG_NFRIEND_RECOMMEND_REQ{}))
                for (const nfriend::Friend& one : some->player)
                    ask<nfriend::MSG_NFRIEND_APPLY_RESP>(nfriend::MSG_NFRIEND_APPLY_REQ{.playerid = one.id}, 1);
        for (const int64_t id : gifts.friendid) {
            ask<nfriend::MSG_NFRIEND_PRESENT_RESP>(nfriend::MSG_NFRIEND_PRESENT_REQ{.friendid = {id}}, 1);
            ask<nfriend::MSG_NFRIEND_GETPRESENT_RESP>(nfriend::MSG_NFRIEND_GETPRESENT_REQ{.friendid = {id}}, 1);
        }
    }
}

void SensiblePlayer::missions() {
    const auto board = role().player.lv >= 8
                           ? ask<adventure::MSG_ADVENTURE_LIST_RESP>(adventure::MSG_ADVENTURE_LIST_REQ{}, 0)
                           : std::nullopt;
    if (!board) return;
    std::set<int64_t> away;
    for (const adventure::Adventure& one : board->adventure) away.insert(one.heroid.begin(), one.heroid.end());
    for (const adventure::Adventure& one : board->adventure) {
        if (one.complete)
            ask<adventure::MSG_ADVENTURE_AWARD_RESP>(adventure::MSG_ADVENTURE_AWARD_REQ{.id = {int64_t(one.id)}});
        if (one.starttime) continue;
        std::vector<HeroPtr> free;
        for (const hero::Hero& hero : role().heroes)
            if (!away.count(hero.id)) free.push_back(std::make_shared<hero::Hero>(hero));
        adventure::MSG_ADVENTURE_START_REQ request{.id = int64_t(one.id)};
        for (const HeroPtr& hero : weakestParty(*g_tab<TAB_AdventureMission>(one.configid), free))
            request.heroid.push_back(hero->id);
        if (ask<adventure::MSG_ADVENTURE_START_RESP>(request, 5))
            away.insert(request.heroid.begin(), request.heroid.end());
    }
}

void SensiblePlayer::instances() {
    const auto all = role().player.lv >= 15
                         ? ask<instance::MSG_INSTANCE_GETINFO_RESP>(instance::MSG_INSTANCE_GETINFO_REQ{}, 0)
                         : std::nullopt;
    if (!all) return;
    for (const instance::Instance& one : all->instancelist) {
        int64_t cleared = one.difficulty;
        for (int64_t left = one.count; left > 0 && hasTime();) {
            const auto fought = ask<instance::MSG_INSTANCE_CHALLENGE_RESP>(
                instance::MSG_INSTANCE_CHALLENGE_REQ{.instancetype = one.instancetype, .difficulty = cleared + 1},
                BATTLE);
            if (fought && fought->instance.difficulty > cleared) {
                cleared++;
                left--;
                continue;
            }
            if (!cleared) break;
            left -= std::max(1, repeat<instance::MSG_INSTANCE_AUTOCHALLENGE_RESP>(
                                    instance::MSG_INSTANCE_AUTOCHALLENGE_REQ{
                                        .instancetype = one.instancetype, .difficulty = cleared, .all = 0},
                                    int(left), SWEEP));
        }
    }
}

void SensiblePlayer::arena() {
    while (role().player.lv >= 8 && hasTime() && (role().player.rank_free_atk_num < 5 || role().held(1007) > 0)) {
        const auto rivals = ask<arena::MSG_ARENA_RANK_TARGET_RESP>(arena::MSG_ARENA_RANK_TARGET_REQ{});
        if (!rivals || rivals->rodeo.empty()) return;
        const auto weakest = std::min_element(rivals->rodeo.begin(), rivals->rodeo.end(),
                                              [](auto& a, auto& b) { return a.power < b.power; });
        if (!ask<arena::MSG_ARENA_RANK_CHALLENGE_RESP>(
                arena::MSG_ARENA_RANK_CHALLENGE_REQ{.playerid = weakest->playerid}, BATTLE))
            return;
    }
    for (int64_t box = 1; box <= 5; box++)
        ask<arena::MSG_ARENA_RANK_REWARD_RESP>(arena::MSG_ARENA_RANK_REWARD_REQ{.index = box});
}

void SensiblePlayer::guild() {
    using namespace faction;
    if (role().player.lv < 15) return;
    if (!role().player.factionid) ask<MSG_FACTION_AUTO_ENTER_RESP>(MSG_FACTION_AUTO_ENTER_REQ{}, 10);
    if (!role().player.factionid) return;
    ask<MSG_FACTION_BUILD_RESP>(MSG_FACTION_BUILD_REQ{.build = 1});
    for (int64_t box = 1; box <= 4; box++) ask<MSG_FACTION_DONATEBOX_RESP>(MSG_FACTION_DONATEBOX_REQ{.boxindex = box});
    repeat<MSG_FACTION_ACTIVEUP_RESP>(MSG_FACTION_ACTIVEUP_REQ{});
    repeat<MSG_FACTION_LEVEL_RESP>(MSG_FACTION_LEVEL_REQ{}, 3, BATTLE);
}

void SensiblePlayer::towers() {
    for (int lost = 0; role().player.lv >= 10 && hasTime() && lost < 2;) {
        const int64_t floor = role().player.tower_process;
        if (!ask<tower::MSG_TOWER_CHALLENGE_RESP>(tower::MSG_TOWER_CHALLENGE_REQ{}, BATTLE)) break;
        if (role().player.tower_process == floor) lost++;
    }
    repeat<tower::MSG_TOWER_FASTCHALLENGE_RESP>(
        tower::MSG_TOWER_FASTCHALLENGE_REQ{.layer = role().player.tower_process}, 10, SWEEP);
}

void SensiblePlayer::trial() {
    using namespace infinitetrial;
    const auto state =
        role().player.lv >= 25 ? ask<MSG_INFINITETRIAL_OPEN_RESP>(MSG_INFINITETRIAL_OPEN_REQ{}, 0) : std::nullopt;
    if (!state || state->infinitelist.empty() || !state->infinitelist[0].first) return;
    auto fought =
        ask<MSG_INFINITETRIAL_CHALLENGE_RESP>(MSG_INFINITETRIAL_CHALLENGE_REQ{.reset = 1, .ctype = 1}, BATTLE);
    while (fought && !fought->over)
        fought = ask<MSG_INFINITETRIAL_CHALLENGE_RESP>(MSG_INFINITETRIAL_CHALLENGE_REQ{.reset = 0, .ctype = 1},
                                                       2);  // it runs while he does other things
}

void SensiblePlayer::island() {
    if (role().player.lv >= 60)
        repeat<dimensional::MSG_DIMENSIONAL_ACK_RESP>(dimensional::MSG_DIMENSIONAL_ACK_REQ{}, 2, BATTLE);
    for (int64_t realm = 1; realm <= 5 && role().player.lv >= 80 && role().player.chaos_free_count > 0; realm++)
        if (const auto fought = ask<chaos::MSG_CHAOS_BATTLE_RESP>(chaos::MSG_CHAOS_BATTLE_REQ{.race = realm}, BATTLE))
            repeat<chaos::MSG_CHAOS_LEVEL_AUTO_RESP>(
                chaos::MSG_CHAOS_LEVEL_AUTO_REQ{.race = realm, .levelid = fought->curr_layer, .num = 1}, 5, SWEEP);
    if (role().player.lv >= 50) {
        ask<hearten::MSG_HEARTEN_DAILY_RESP>(hearten::MSG_HEARTEN_DAILY_REQ{});
        for (int64_t chapter = 1; chapter <= 5; chapter++)
            ask<hearten::MSG_HEARTEN_REWARD_RESP>(hearten::MSG_HEARTEN_REWARD_REQ{.configid = chapter}, 60);
        ask<hearten::MSG_HEARTEN_OPEN_RESP>(hearten::MSG_HEARTEN_OPEN_REQ{});
        repeat<hearten::MSG_HEARTEN_FREE_RESP>(hearten::MSG_HEARTEN_FREE_REQ{}, 5);
    }
}
