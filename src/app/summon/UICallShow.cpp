#include "app/summon/reveal.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "tables/local_data.h"

// The marlo edition's reveal of `heroconfigIds`. After a pull from the pool `callIndex` it shows new heroes and
// five-star heroes one by one, then the list of all. If animations are skipped, a pull of ten shows only the five-star
// heroes before the list. A gift is just shown.
class UICallShow : public UIBase {
    static constexpr int64_t GATHERING_LIGHT = 83, TEN_BREAK_OUT = 102, ONE_BREAKS_OUT = 103;  // effects
    const HeroIds heroconfigIds = heroIdsOf(_args["heroconfigIds"]);
    const int64_t callType = _args["callType"].toInt(Gift);
    const int64_t callIndex = _args["callIndex"].toInt();
    const bool skips = skipsReveals();
    HeroIds chosen;  // none while the opening effects play
    size_t next = 0;
    std::set<int64_t> met;  // heroes that were shown already

    void onInit() override {
        celebrate(nodes);
        if (callType == Gift) return drawHero(heroconfigIds.empty() ? 0 : heroconfigIds.front());
        if (skips) return chooseHeroes();
        playThen(GATHERING_LIGHT, "animation_1",
                 [this] { playThen(GATHERING_LIGHT, "animation_2", [this] { burst(); }); });
    }

    void playThen(int64_t effect, const char* clip, Fn then) {
        playEffect(nodes["Panel_hero_effect"], effect, clip, std::move(then));
    }

    void burst() {
        nodes["Panel_hero_black"].setVisible(true);
        playThen(callType == SingleCall ? ONE_BREAKS_OUT : TEN_BREAK_OUT, "animation", [this] { chooseHeroes(); });
    }

    void chooseHeroes() {
        for (const int64_t id : heroconfigIds) {
            const bool again = std::count(chosen.begin(), chosen.end(), id), listed = skips && callType == TenCall;
            const bool introduced = !again && !listed && isNewHero(id, heroconfigIds);
            if (introduced || g_tab<TAB_Hero>(id)->InitialStar >= 5) chosen.push_back(id);
        }
        if (!chosen.empty()) return drawHero(chosen[next++]);
        hide();
        openRewardShow();
    }

    void drawHero(int64_t configid) {
        const auto hero = g_tab<TAB_Hero>(configid);
        nodes["Panel_hero_info"].setVisible(true);
        nodes["Panel_hero_effect"].setVisible(false);
        drawHeroFacts(nodes, configid);
        drawHeroSkills(nodes, 4, configid, DlgManager::_border);
        nodes["Image_big_bg"].setPicture({"res/images/UIMyHero/myhero_bg_", hero->HeroRace, ".png"});
        Node& stage = nodes["Panel_hero_show"];
        stage.clear();
        loopEffect(stage, getHeroBaseInfo(configid)->PictureID, "animation", ClipKind::Stay);
        stage.setOpacity(0).run(fadeTo(1, .25));
        const bool isNew = met.insert(configid).second && isNewHero(configid, heroconfigIds);
        stamp(nodes["Image_new"].setAnchor(.5f, .5f).setVisible(isNew));
        for (int star = 1; star <= 5; star++) nodes[{"Image_star_", star}].setVisible(star <= hero->InitialStar);
    }

    void closeUI() override {
        if (callType == Gift) return close();
        if (chosen.empty()) return;
        if (next < chosen.size()) return drawHero(chosen[next++]);
        openRewardShow();
        close();
    }

    void openRewardShow() {
        g_openDlgWithName("UIObtainNew", DlgManager::_window,
                          {{"heroconfigIds", listOf(heroconfigIds)}, {"callType", callType}, {"callIndex", callIndex}});
    }
};
SAMPLE(UICallShow, {{"heroconfigIds", Value::list({22516})}, {"callType", Gift}})
SCREEN(UICallShow)
