#include "app/bag/UIMyHeroBag.h"
#include "cache/HandbookCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "tables/local_data.h"

namespace {
using Forms = std::vector<const TAB_StarModel*>;

Forms listedForms(int64_t camp) {
    Forms forms = g_tabSrc<TAB_StarModel>([camp](const TAB_StarModel& row) {
        return row.HandbookDisplay == 1 && g_tab<TAB_Hero>(row.HeroId)->HeroRace == camp;
    });
    std::stable_sort(forms.begin(), forms.end(), [](auto* a, auto* b) { return a->HandbookOrder > b->HandbookOrder; });
    return forms;
}

// The roster's second page: every hero at each star that the book lists, grey until it has been collected.
class HeroBook : public RosterPage {
public:
    HeroBook(Roster& roster, Node& layout) : RosterPage(roster, layout) {
        roster.on([this](const hero::MSG_HERO_HANDBOOK_RESP&) {
            if (this->roster.page() == Roster::Book) this->roster.drawUI();
        });
        roster.on([this](const hero::MSG_HERO_HANDBOOKREWARD_RESP&) { reset(); });
    }

private:
    static constexpr size_t IN_A_ROW = 4;

    struct Line {  // the first of a camp carries its header
        int64_t camp = 0;
        bool first = false;
        Forms forms;
    };

    Node& _list = nodes["ListView_page2"];

    void reset() override { _list.scrollTo(0); }

    void draw(int64_t chosen) override {
        std::vector<Line> lines;
        for (int64_t camp = 1; camp <= ALL_CAMPS; camp++) {
            roster.addReddot(roster.campStrip().button(camp)["Image_camp_mark"],
                             [camp] { return HandbookCache->reddotHandbookRace(camp); }, {.dx = -5, .dy = -6});
            if (chosen != ALL_CAMPS && chosen != camp) continue;
            size_t count = 0;
            for (const TAB_StarModel* form : listedForms(camp)) {
                if (count % IN_A_ROW == 0) lines.push_back({camp, count == 0});
                lines.back().forms.push_back(form);
                count++;
            }
        }
        _list.fill(std::move(lines), [this](Node& cell, const Line& line) { updateHeroBookType(cell, line); });
    }

    void updateHeroBookType(Node& cell, const Line& line) {
        cell["Panel_race_typeshow"].setVisible(line.first);
        cell["Image_race_typeshow"].setPicture({"res/icon/HeroQuality/herorace_", line.camp, ".png"});
        cell["Text_race_typeshow"].setText(
            g_getStrById(2059 /*%s阵营*/, {g_getStrById(1792 /*科学*/ + line.camp - 1)}));
        cell["ListView_race_typeshow"].fill(
            line.forms, [this](Node& card, const TAB_StarModel* form) { updateHeroBook(card, *form); });
    }

    void updateHeroBook(Node& cell, const TAB_StarModel& form) {
        const auto hero = g_tab<TAB_Hero>(form.HeroId);
        const auto look = getHeroBaseInfo(form.HeroId, form.Star);
        const int64_t quality = look ? look->Quality : 1;
        const bool missing = !HandbookCache->isCollected(form.HeroId);
        const char* const head = marlo() ? "HeroHeadBig/heroheadbig_" : "HeroRewardHead/herorewardhead_";
        cell["Image_bg"].setPicture({"res/icon/HeroQuality/quality_", quality, ".png"});
        cell["Image_frame"].setPicture({"res/icon/HeroQuality/quality_frame_", quality, ".png"});
        cell["Image_head"].setPicture({"res/icon/", head, look->Icon, ".png"}).setGrey(missing);
        cell["Image_race_type"].setPicture(campMark(hero->HeroRace)).setGrey(missing);
        cell["Text_lv"].setText({form.Level, marlo() ? g_getStrById(53 /*级*/) : ""});
        cell["Text_aptitude"].setText({marlo() ? "" : g_getStrById(2918 /*资质：*/), hero->Quality});
        if (marlo()) cell["Text_name"].setText(hero->s_Name);
        g_setStar(cell["Panel_star"], form.Star);
        Node& lights = cell["Panel_effect_quality"];
        lights.clear();
        if (form.Star >= 10)
            for (const char* clip : {"animation_3", "animation_2"})
                loopEffect(lights, HERO_LIGHTS, clip).setScale(1.25f);
        roster.addReddot(
            cell, [heroId = form.HeroId, star = form.Star] { return HandbookCache->reddotHandbookHero(heroId, star); },
            {.dx = -6, .dy = -13});
        cell.onTap([this, &form] { touchHeroBookFunc(form); });
    }

    void touchHeroBookFunc(const TAB_StarModel& form) {
        std::vector<int64_t> group;
        for (const TAB_StarModel* row : listedForms(g_tab<TAB_Hero>(form.HeroId)->HeroRace)) group.push_back(row->id);
        openHandbook(group, form.id);
    }
};
}  // namespace
ROSTER_PAGE(HeroBook, Roster::Book, "RosterBook")
