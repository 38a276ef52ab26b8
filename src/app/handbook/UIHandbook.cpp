#include "app/handbook/biography.h"
#include "cache/HandbookCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/effect.h"
#include "kit/hero_view.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "tables/attribute.h"
#include "tables/collection.h"
#include "tables/local_data.h"

namespace {
// Describes one hero at one star, by the tables. `starMod` is its row of TAB_StarModel. `allDatas` lists the rows to
// page through, unless `single` or `isHide` is set. Closing leads back to `aviewbase`, an activity's page, if given.
class UIHandbook : public UIBase {
public:
    bool islooking() const { return _islooking; }

private:
    enum Tab { Values = 1, Biography };
    const TAB_StarModel* _starMod = &*g_tab<TAB_StarModel>(_args["starMod"].toInt());
    const std::vector<Value> _allDatas = _args["allDatas"].items();
    const bool _single = _args["single"].toBool(), _isHide = _args["isHide"].toBool();
    const Value _aviewbase = _args["aviewbase"];
    size_t _index = 0;  // position of _starMod in _allDatas, or the list's size if it isn't there
    bool _islooking = false;
    Tabs _tabs{nodes, [this](int64_t) { showTab(); }};

    const TAB_Hero& hero() const { return *g_tab<TAB_Hero>(_starMod->HeroId); }

    void onInit() override {
        _args.ignore("selectRaceType");
        while (_index < _allDatas.size() && _allDatas[_index].toInt() != _starMod->id) _index++;
        nodes["Button_left"].onTap([this] { turnTo(_index - 1); });
        nodes["Button_right"].onTap([this] { turnTo(_index + 1); });
        nodes["Button_sound"].onTap([this] { playVoice(); });
        nodes["Button_culture_mark"].onTap([this] { openAttributes(); });
        nodes["Button_look"].onTap([this] { look(true); });
        for (const char* name : {"Image_draw", "Panel_look"}) nodes[name].onTap([this] { look(false); });
        for (const char* name : {"Button_comment", "Button_rewards"})
            nodes[name].onTap([] { g_showTipsById(161 /*暂未开放*/); });
        nodes["Panel_item"].onTap([this] { rewardItem(); });
        _tabs.select(Values);
        drawUI();
        playVoice();
    }

    void onExit() override {
        if (_islooking) showChat(true);
    }

    void closeUI() override {
        close();
        if (!_aviewbase) return;
        g_openDlgWithName(_aviewbase["__cname"].toText(), DlgManager::_ui,
                          Value{{"outside", _aviewbase["__outside"]}, {"gmid", _aviewbase["__gmid"]}}.offered(),
                          ABOVE_ALL);
    }

    void turnTo(size_t place) {
        if (place >= _allDatas.size()) return;
        _starMod = &*g_tab<TAB_StarModel>(_allDatas[_index = place].toInt());
        drawUI();
        playVoice();
    }

    void showTab() {
        nodes["Panel_culture"].setVisible(_tabs.page() == Values);
        nodes["Panel_story"].setVisible(_tabs.page() == Biography);
        play(_tabs.page() == Values ? "windows_action_0" : "windows_action_1");
        showStoryItem();
    }

    void look(bool on) {
        if (std::exchange(_islooking, on) == on) return;
        play(on ? "move" : "back");
        nodes["Panel_title_show"].setVisible(!on);
        nodes["Panel_look"].setVisible(on);
        showChat(!on);
    }

    static void showChat(bool shown) {  // only the chat: the main bar asks `islooking`
        if (UIBase* chat = g_manager->find("UIMainHomeChat")) chat->root().setVisible(shown);
    }

    void drawUI() override {
        const bool pages = !_single && !_isHide && _index < _allDatas.size();
        nodes["Button_left"].setVisible(pages && _index > 0);
        nodes["Button_right"].setVisible(pages && _index + 1 < _allDatas.size());
        nodes["Button_sound"].setVisible(hero().Voice != 0);
        drawFigure();
        drawValues();
        drawBiography();
        showStoryItem();
        addReddot(nodes["Button_daily"],
                  [heroId = _starMod->HeroId, star = _starMod->Star] {
                      return HandbookCache->reddotHandbookHero(heroId, star);
                  },
                  {.dx = -15, .dy = -4});
    }

    void drawFigure() {
        drawHeroStage(nodes["Image_ground"], hero().HeroRace);
        nodes["Image_camp"].setPicture(campMark(hero().HeroRace));
        nodes["Text_heroname"].setText(hero().s_Name);
        g_setStar(nodes["Panel_main_star"], _starMod->Star);
        nodes["Image_draw"]
            .setPicture({"res/icon/HeroDraw/herodraw_", _starMod->PictureID, ".png"})
            .setVisible(!marlo());
        if (!marlo()) return;
        nodes["Panel_hero_effect"].clear();
        loopEffect(nodes["Panel_hero_effect"], _starMod->PictureID, "animation", ClipKind::Stay);
    }

    void drawValues() {
        drawHero(nodes, view());
        nodes["Text_aptitude_des"].setText({g_getStrById(2918 /*资质：*/), hero().Quality});
        nodes["Text_cul_attribute_des"].setText(hero().s_HeroTypeInfo);
        if (marlo()) nodes["Text_culture_lv_now"].setText(_starMod->Level);
        const Words now = marlo() ? Words{""} : Words{g_getStrById(20 /*等级：*/), _starMod->Level};
        nodes["Text_culture_level"].setText({now, "/", _starMod->Level});
        nodes["Text_lifenumber"].setText(getValuebyAtrID(LIFE));
        nodes["Text_cul_attacknumber"].setText(getValuebyAtrID(ATTACK));
        nodes["Text_defensenumber"].setText(getValuebyAtrID(DEFENCE));
        nodes["Text_speednumber"].setText(getValuebyAtrID(SPEED));
    }

    HeroView view() const {
        const auto step = getElevateStarInfo(_starMod->HeroId, _starMod->Star);
        HeroView view{.configid = _starMod->HeroId,
                      .star = _starMod->Star,
                      .lit = step->MaxBreakLv,
                      .steps = step->MaxBreakLv,
                      .power = heroPower(_starMod->u_Attribute.pairs())};
        for (size_t slot = 0; slot < std::min(hero().u_SkillID.size(), step->u_Unlock.size()); slot++)
            view.skills.push_back({hero().u_SkillID[slot], step->u_Unlock[slot][1]});
        return view;
    }

    int64_t getValuebyAtrID(int64_t id) const {
        for (const List::Pair& one : _starMod->u_Attribute.pairs())
            if (one.id == id) return one.count;
        return 0;
    }

    void drawBiography() {
        const auto biography = g_tab<TAB_Biography>(_starMod->HeroId);
        nodes["Text_story"].setText(biography->s_Biography);
        nodes["Text_sex_show"].setText(biography->s_Describe1);
        nodes["Text_weapons_show"].setText(biography->s_Describe2);
        nodes["Text_born_show"].setText(biography->s_Describe3);
    }

    void showStoryItem() {
        const bool waits = _tabs.page() == Biography && HandbookCache->isWaiting(_starMod->HeroId);
        nodes["Panel_reward"].setVisible(waits);
        nodes["Panel_item"].setDot(waits, -7, -7);
        if (waits) showBiographyReward(nodes["Panel_item"], nodes["Panel_item_effect"], _starMod->HeroId);
    }

    void rewardItem() {
        claimBiographyReward(_starMod->HeroId, bound([this] { showStoryItem(); }));
    }

    void playVoice() {
        AudioUtils::stopEffect();
        if (hero().Voice) AudioUtils::playEffect(Words{"ui_", hero().Voice}.text, true);
    }

    void openAttributes() {
        const auto sheet = std::make_shared<hero::Hero>();
        sheet->configid = _starMod->HeroId;
        for (const List::Pair& one : _starMod->u_Attribute.pairs())
            sheet->attribute.push_back({.id = one.id, .value = one.count});
        openUsualAttributes(sheet);
    }
};
}  // namespace
SAMPLE(UIHandbook, {{"starMod", 1151205}, {"allDatas", Value::list({1140704, 1151205, 1151305})}})
SCREEN(UIHandbook)
ORDER(UIHandbook, islooking)  // the main bar hides meanwhile
