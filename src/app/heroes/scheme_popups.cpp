#include "app/heroes/treasure_schemes.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "tables/hero.h"

namespace {
// Chooses the scheme in which the treasures of `heroData` are saved. `SchemeDress` is one that has them already.
class UIMyHeroTreasureChooseSuit : public UIBase {
    const TreasureSet set = wornSet(*_args["heroData"].to<hero::Hero>());
    const int64_t savedIn = _args["SchemeDress"].toInt();

    void onInit() override {
        nodes["ListView_plan"].fill(TreasureCache->schemelist, [this](Node& row, const treasure::Scheme& scheme) {
            row["Text_suit_name_2"].setText(scheme.name);
            row["Button_choose_2"].onTap([this, scheme] { choosePlan(scheme); });
        });
    }

    void choosePlan(const treasure::Scheme& target) {
        if (target.configid == savedIn) return g_showTipsById(2828 /*当前穿戴已保存在这个方案…*/);
        Releases releases;
        for (const treasure::Scheme& scheme : TreasureCache->schemelist)
            for (const int64_t id : scheme.itemid)
                if (id && scheme.configid != target.configid && std::count(set.begin(), set.end(), id))
                    releases.push_back({scheme.configid, id});
        close();
        askToSaveScheme(target, set, releases);
    }
};

// A question about `scheme`, with a box that switches it off for the day.
class SchemeReminder : public UIBase {
protected:
    const treasure::Scheme scheme = *_args["scheme"].to<treasure::Scheme>();

    void pose(Reminder reminder, const std::string& question, Fn suitSure) {
        silence(reminder, false);
        nodes["Text_select_num"].setText(question);
        nodes["CheckBox_today"].onChecked([reminder](bool ticked) { silence(reminder, ticked); });
        nodes["Button_sure"].onTap([this, suitSure] {
            suitSure();
            close();
        });
    }

    static void showPiece(Node& slot, const ItemPtr& piece) {
        if (slot.setVisible(piece != nullptr).visible()) showGear(slot, piece, {{"uiFrom", "no"}});
    }
};

// Asks before the set `treasure` is saved. The treasures in `replaceSchme` will be removed from other schemes.
class UIMyHeroTreasureRemind : public SchemeReminder {
    const TreasureSet set = *_args["treasure"].to<TreasureSet>();
    const Releases releases = *_args["replaceSchme"].to<Releases>();

    void onInit() override {
        pose(Reminder::Saving, g_getStrById(2480 /*保存到【%s】后，以下宝具…*/, {scheme.name}),
             [this] { saveScheme(scheme.configid, set, releases); });
        nodes["ListView_treasure"].fill(releases, [](Node& cell, const Release& release) {
            cell["Text_10"].setText(orEmpty(TreasureCache->scheme(release.schme)).name);
            showPiece(cell["Panel_item"], ItemCache->getItemInfo(release.itemid));
        });
    }
};

// Asks before `herodata` puts the scheme on. The treasures in `otherdatas` will be taken off other heroes.
class UIMyHeroTreasureRemindElse : public SchemeReminder {
    const HeroPtr hero = _args["herodata"].to<hero::Hero>();
    const Items pieces = *_args["otherdatas"].to<Items>();

    void onInit() override {
        pose(Reminder::Applying,
             g_getStrById(2825 /*以下宝具正由其他英雄穿戴…*/, {g_tab<TAB_Hero>(hero->configid)->s_Name}),
             [this] { applyScheme(scheme, hero->id, pieces); });
        nodes["ListView_hero"].fill(pieces, [](Node& cell, const ItemPtr& piece) {
            showIcon(cell, heroIcon(orEmpty(HeroCache->getHeroInfo(piece->heroid).get())));
        });
        nodes["ListView_treasure"].fill(pieces, showPiece);
    }
};

treasure::Scheme sampleScheme() {
    return TreasureCache->schemelist.empty() ? treasure::Scheme{.configid = 1, .name = "方案一"}
                                             : TreasureCache->schemelist.front();
}

Value sampleReleases() {
    const auto releases = std::make_shared<Releases>();
    for (const ItemPtr& piece : itemsById(sampleScheme().itemid)) releases->push_back({1, piece->id});
    return releases;
}
}  // namespace
SAMPLE(UIMyHeroTreasureChooseSuit, {{"heroData", sampleHero()}})
SCREEN(UIMyHeroTreasureChooseSuit)
SAMPLE(UIMyHeroTreasureRemind,
       {{"scheme", schemeArgument({.configid = 2, .name = "方案二"})}, {"replaceSchme", sampleReleases()}})
SCREEN(UIMyHeroTreasureRemind)
SAMPLE(UIMyHeroTreasureRemindElse, {{"scheme", schemeArgument(sampleScheme())},
                                    {"otherdatas", std::make_shared<Items>(wornElsewhere(sampleScheme(), 0))},
                                    {"herodata", sampleHero()}})
SCREEN(UIMyHeroTreasureRemindElse)
