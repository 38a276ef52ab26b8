#pragma once
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "client.h"
#include "practice/world.h"
#include "tables/hero.h"

// A new role in the city that is given the heroes which a test needs.
class Growing : public testing::Test {
protected:
    static constexpr int64_t FOUR_STARS = 11407, FIVE_STARS = 11513,
                             WITH_SKIN = 11512;  // all of camp 1; the last is a core hero
    Client client;

    explicit Growing(const char* edition = "") : client(edition) {
        client.logIn().role().player.lv = 80;
        client.logInAnew().enterCity();
    }

    HeroPtr gain(int64_t configid, int64_t star = 0, int64_t level = 1) {
        const int64_t id = client.role().add(practice::makeHero(configid, star, level)).id;
        client.advance(.1);
        return HeroCache->getHeroInfo(id);
    }

    void give(const practice::Amounts& amounts) {
        client.role().give(amounts);
        client.advance(.1);
    }

    void change(const HeroPtr& hero, const std::function<void(hero::Hero&)>& how) {  // on the server
        hero::Hero& own = client.role().ownHero(hero->id);
        how(own);
        client.role().changed(own);
        client.advance(.1);
    }

    void show(const HeroPtr& hero) {
        g_closeDlgWithName("UIMyHero");
        g_openDlgWithName("UIMyHero", DlgManager::_ui, {{"allDatas", Value::list({hero})}, {"heroData", hero}});
        client.advance(.4).sent();
    }

    // Taps these widgets one after the other. After each tap it waits for the answer and the window.
    void tap(std::initializer_list<std::string> widgets) {
        for (const std::string& widget : widgets) client.tap(widget).advance(.4);
    }

    void dismiss(const char* screen) {
        ASSERT_TRUE(client.isOpen(screen)) << screen;
        g_manager->find(screen)->closeUI();
        client.advance(.4);
    }

    std::string toasts() {
        g_closeDlgWithName("UITipsList");
        return client.toasts();
    }

    static int64_t held(int64_t item) { return ItemCache->getItemCount(item); }
    static bool owns(const HeroPtr& hero) { return HeroCache->getHeroInfo(hero->id) != nullptr; }

    hero::Hero afterLogin(const HeroPtr& hero) {
        client.logInAnew();
        return orEmpty(HeroCache->getHeroInfo(hero->id).get());
    }
};
