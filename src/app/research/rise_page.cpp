#include "app/research/UIResearch.h"
#include "cache/HeroCache.h"
#include "cache/SkinCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/cost.h"
#include "kit/hero_picker.h"
#include "kit/hero_view.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "tables/attribute.h"
#include "tables/local_data.h"

namespace {
// Lists all possible rises from four and five stars, with how much of the material the player has. The chosen rise has
// four slots: the rising hero, then its materials. A row's StarID is the config id of its hero.
class Rises : public RisePage {
    static constexpr size_t SLOTS = 4;

    struct Entry {
        const TAB_ElevateStar* row;
        int64_t haveNum, needNum, race;
        bool canUp;
        int64_t star;
    };

    Lab& lab;
    Node& nodes = lab.root();
    Node& cells = nodes["ListView_hero_star"];
    const TAB_ElevateStar* riseHero = nullptr;
    SlotPicks starUpNeedHeros{SLOTS};
    bool notplay = false;  // the page makes the next choice itself: no voice

public:
    explicit Rises(Lab& lab) : lab(lab) {
        nodes["Button_compose"].onTap([this] { compose(); });
        nodes["Button_look"].onTap([this] { look(); });
    }

private:
    std::vector<Entry> entries(int64_t camp) const {
        static constexpr int64_t CAMP_ORDER[] = {0, 3, 2, 1, 5, 4};
        std::vector<Entry> all;
        for (const TAB_ElevateStar& row : g_tabSrc<TAB_ElevateStar>()) {
            if (row.StarLevel < 4 || row.StarLevel > 5 || row.u_Consume1[0].size() < 2) continue;
            const int64_t own = within(g_tab<TAB_Hero>(row.StarID)->HeroRace, 0, 5);
            if (camp != ALL_CAMPS && own != camp) continue;
            const auto [have, need] = HeroCache->getRiseNum(row);
            all.push_back({&row, have, need, CAMP_ORDER[own], have >= need, row.StarLevel});
        }
        std::stable_sort(all.begin(), all.end(), g_sort_table_max(&Entry::canUp, &Entry::star, &Entry::race));
        return all;
    }

    void list(int64_t jumpTo, int64_t star) override {
        const int64_t camp = lab.campStrip().camp();
        const std::vector<Entry> all = entries(camp);
        int chosen = 0;
        for (size_t i = 0; i < all.size(); i++)
            if (all[i].row->StarID == jumpTo && all[i].star == star - 1) chosen = int(i);
        cells.fill(all, [this](Node& cell, const Entry& entry) { updateCompose(cell, entry); });
        choosStarHero(all.empty() ? nullptr : all[size_t(chosen)].row);
        cells.showRow(chosen);
        for (int64_t other = 1; other <= ALL_CAMPS; other++)
            if (other != camp)
                lab.addReddot(lab.campStrip().button(other)["Image_camp_mark"],
                              [other] { return HeroCache->reddotRaceReseach(other); }, {.dx = -5, .dy = -6});
    }

    void updateCompose(Node& cell, const Entry& entry) {
        const int64_t kind = entry.row->StarID;
        Node& icon = cell["Panel_heroicon"];
        showIcon(icon, itemIcon(kind, {.star = entry.star + 1, .skinid = SkinCache->shownSkin(kind)}));
        setMark(icon, Mark::Selected, entry.row == riseHero);
        cell["Text_shards_num"].setText(g_getStrById(1264 /*%s/%s*/, {entry.haveNum, entry.needNum}));
        cell["LoadingBar_shards"].setPercent(percentOf(entry.haveNum, entry.needNum));
        icon.setDot(entry.canUp, -8, -8);
        cell.onTap([this, row = entry.row] { choosStarHero(row); });
    }

    // Stands for the rising hero where the picker needs a hero.
    HeroPtr rising() const {
        return std::make_shared<hero::Hero>(hero::Hero{.configid = riseHero->StarID, .star = riseHero->StarLevel});
    }

    std::vector<Material> needs() const {
        std::vector<Material> all = materialsOf(riseHero->u_Consume1);
        all.insert(all.begin(), {Material::Copy, riseHero->StarLevel, 1});
        all.resize(std::min(all.size(), SLOTS));
        return all;
    }

    void choosStarHero(const TAB_ElevateStar* row) {
        riseHero = row;
        starUpNeedHeros = SlotPicks(SLOTS);
        for (int i = 0; i < cells.cells(); i++) cells.redraw(i);
        if (row) {
            fillSlots();
            drawHero();
            if (!std::exchange(notplay, false)) playHeroSound(row->StarID, row->StarLevel);
        }
        draw();
    }

    void fillSlots() {  // the copy of the highest level rises
        std::vector<HeroPtr> heroes =
            heroesOf(ALL_CAMPS, [this](const hero::Hero& one) { return one.star <= riseHero->StarLevel; });
        sortHeroes(heroes, [](const hero::Hero& one) { return HeroOrder{-one.lv}; });
        const std::vector<Material> all = needs();
        for (const HeroPtr& one : heroes)
            if (starUpNeedHeros[0].empty() && all[0].fits(*one, riseHero->StarID)) starUpNeedHeros[0] = {{one->id}};
        for (size_t slot = 1; slot < all.size(); slot++) autoFill(starUpNeedHeros, slot, all[slot], *rising(), heroes);
    }

    void take(SlotPicks picks) override { starUpNeedHeros = std::move(picks); }

    void drawHero() {
        const int64_t kind = riseHero->StarID, star = riseHero->StarLevel;
        const auto row = g_tab<TAB_Hero>(kind);
        nodes["Text_hero_title"].setText(row->s_Name);
        nodes["Image_camp"].setPicture(campMark(row->HeroRace));
        g_setStar(nodes["Panel_main_star"], star + 1);
        nodes["Text_hero_lv"].setText(g_getStrById(1476 /*等级：%s*/, {getHeroBaseInfo(kind, star + 1)->Level}));
        const auto values = [kind](int64_t at) {
            Attributes base;
            for (const List::Pair& one : getHeroBaseInfo(kind, at)->u_Attribute.pairs())
                if (isBaseValue(one.id)) base.push_back({one.id, one.count});
            return base;
        };
        drawAttributes(nodes["ListView_values"], change(values(star), values(star + 1)));
        standHero(nodes["Panel_hero_show"], kind, star, SkinCache->shownSkin(kind), .34f);
    }

    void draw() override {
        for (const char* name : {"Panel_rise", "Panel_slots"}) nodes[name].setVisible(riseHero);
        if (!riseHero) return;
        dropLost(starUpNeedHeros, 1);
        const int64_t kind = riseHero->StarID;
        const std::vector<Material> all = needs();
        for (size_t i = 0; i < SLOTS; i++) {
            Node& slot =
                nodes[i ? Words{"Panel_hero_material_", i} : Words("Panel_hero_main")].setVisible(i < all.size());
            if (!slot.visible()) continue;
            const Material need = all[i];
            const int64_t have = int64_t(starUpNeedHeros[i].size());
            Node& cell = slot["Panel_hero"];
            showIcon(cell, materialIcon(need, kind, have > 0, SkinCache->shownSkin(kind)));
            cell.setDot(need.ofCamp() && need.star != 3 && HeroCache->reddotRaceHero(*riseHero, have, need.count));
            cell.onTap([=, this] { chooseMaterial("UIResearch", int64_t(i) + 1, need, starUpNeedHeros, rising()); });
            slot["Text_god_equip_quality"]
                .setText(g_getStrById(1264 /*%s/%s*/, {have, need.count}))
                .setColor(costColor(have >= need.count));
            slot["Text_heroname"].setText(need.kind(kind) ? Words(g_tab<TAB_Hero>(need.kind(kind))->s_Name)
                                                          : Words{need.star, g_getStrById(841 /*星英雄*/)});
        }
    }

    void look() {
        if (!riseHero) return;
        previewStarUp(riseHero->StarID, riseHero->StarLevel, SkinCache->shownSkin(riseHero->StarID));
    }

    void compose() {
        if (!riseHero) return;
        if (const Cost cost = riseHero->u_Consume2.pairs(); !holds(cost)) return g_showItemNotEnough(cost);
        dropLost(starUpNeedHeros, 1);
        const std::vector<Material> all = needs();
        for (size_t i = 0; i < all.size(); i++)
            if (int64_t(starUpNeedHeros[i].size()) < all[i].count) return g_showTipsById(271 /*升星材料不足*/);
        const HeroPtr mainHero = HeroCache->getHeroInfo(starUpNeedHeros[0][0].id);
        if (!mainHero) return g_showTipsById(271 /*升星材料不足*/);
        lab.submit(hero::MSG_HERO_UP_STAR_REQ{.hero_id = mainHero->id, .cost = costOf(starUpNeedHeros, 1)},
                   [this, mainHero, before = copyOf(*mainHero)](const hero::MSG_HERO_UP_STAR_RESP& answer) {
                       notplay = true;
                       lab.listHeroes();
                       showRisenHero(before, mainHero);
                       g_award(answer.award);  // returns what was spent on the materials
                   },
                   {.alone = true, .costs = true});
    }
};
}  // namespace

std::unique_ptr<RisePage> risePage(Lab& lab) { return std::make_unique<Rises>(lab); }
