#pragma once
#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "cache/owned.h"
#include "cache/player.h"
#include "client.h"
#include "kit/line_scene.h"
#include "practice/role.h"
#include "pretend.h"
#include "tables/fight.h"
#include "tables/hero.h"

// A player in front of the line-up scene. The screens around it are blank ones.
class SceneTest : public testing::Test {
protected:
    explicit SceneTest(const char* edition = "") : client(edition) {}
    Client client;
    Pretended win{"UIWin"}, lose{"UILose"}, bag{"UIMyHeroBag"}, hook{"UIHook"}, sidePanel{"UIHookFunction"};

    // Gives the player heroes of these configs, without the practice game. Hero n has the power 100 n.
    void own(const std::vector<int64_t>& configids) {
        hero::MSG_HERO_BAG_RESP heroes;
        for (const int64_t configid : configids) {
            const int64_t id = int64_t(heroes.hero.size()) + 1;
            const int64_t star = g_tab<TAB_Hero>(configid)->InitialStar;
            heroes.hero.push_back({.id = id, .configid = configid, .lv = 1, .fight = 100 * id, .star = star});
        }
        client.answer(heroes).sent();
    }

    // The configs of heroes of these types, all different.
    static std::vector<int64_t> ofTypes(std::vector<int64_t> types) {
        std::vector<int64_t> configids(types.size());
        for (const TAB_Hero& row : g_tabSrc<TAB_Hero>())
            if (const auto free = std::find(types.begin(), types.end(), row.HeroType); free != types.end()) {
                configids[size_t(free - types.begin())] = row.id;
                *free = 0;
            }
        return configids;
    }

    static void line(int64_t type, std::vector<int64_t> heroid) {
        heroid.resize(9);
        g_player.lineups[size_t(type)].heroid = heroid;
    }

    void open(int64_t type, const Value& args = {}) {
        openScene(args.with("_type", type).offered());
        client.advance(.3);
    }

    static std::string place(int number) { return "Panel_hero_" + std::to_string(number); }
    bool stands(int number) { return !client.widget(place(number)).children.empty(); }

    std::string taken() {  // the places on which somebody stands
        std::string all;
        for (int number = 1; number <= PLACES; number++)
            if (stands(number)) all += (all.empty() ? "" : " ") + std::to_string(number);
        return all;
    }

    void dragOnto(const std::string& from, const std::string& to) {
        const Point start = client.widget(from).centre(), end = client.widget(to).centre();
        client.drag(from, end.x - start.x, end.y - start.y);
    }

    void waitUntil(const std::function<bool()>& done) {
        for (int tenths = 0; !done(); tenths++) {
            ASSERT_LT(tenths, 3000) << "it does not happen";
            g_manager->frame(.1);
        }
    }

    void watchToTheEnd(int64_t type) {
        waitUntil([type] { return !isSceneOpen(type); });
    }

    static battle::BattleData record(int64_t ground, bool won = true, int64_t rounds = 1) {
        battle::BattleData made = makeBattle(7, {ground, rounds, AllFeatures});
        made.returncode = won;
        return made;
    }

    static std::string grid(const std::vector<int64_t>& heroids) {  // as `sent` prints them
        std::string all;
        for (const int64_t id : heroids) all += " heroid: " + std::to_string(id);
        return all;
    }

    static bool has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }
};
