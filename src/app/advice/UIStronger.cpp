#include "app/advice/growth_page.h"
#include "frame/frame.h"
#include "kit/hero_view.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/city.h"
#include "tables/hero.h"

// Advice on getting stronger: line-ups, the growth of the player's own heroes, where resources come from, and answers
// to common questions. On the pages that are lists one row at a time unfolds its details.
class UIStronger : public UIBase {
    enum Page : int64_t { Lineups = 1, Growth, Resources, Questions };
    static constexpr int NONE = -1;
    GrowthPage growth{nodes["Panel_stronger_1"]};
    Tabs tabs{nodes, [this](int64_t page) { changeType(page); }, [this](int64_t page) { return page != tabs.page(); }};
    Node& list = nodes["ListView_show"];
    int openRow = NONE;

    void onInit() override {
        on([this](const player::MSG_PLAYER_STRONG_RESP& answer) { growth.setScores(answer); });
        send(player::MSG_PLAYER_STRONG_REQ{});
        tabs.select(Lineups);
    }

    void changeType(int64_t page) {
        openRow = NONE;
        nodes["Panel_stronger_1"].setVisible(page == Growth);
        nodes["Panel_stronger_2"].setVisible(page != Growth);
        if (page == Growth) {
            g_checkLearnTaskEnd(name());
            return growth.setMyheroStronge();
        }
        drawRows(page);
        list.scrollTo(0);
        if (page == Resources) list.after(0, [this] { bringRowsIn(); });
    }

    void bringRowsIn() {  // one after the other
        for (int row = 0; row < list.cells(); row++)
            if (Node* cell = list.cell(row)) cell->setOpacity(0).run(sequence({wait(.1 * row), fadeTo(1, .1)}));
    }

    void drawRows(int64_t page) {
        const size_t count = page == Lineups     ? g_tabSrc<TAB_StrongerHero>().size()
                             : page == Resources ? g_tabSrc<TAB_StrongerItem>().size()
                                                 : g_tabSrc<TAB_StrongerIntroduction>().size();
        list.fillCells(count, [this, page](Node& cell, int row) {
            const bool open = row == openRow;
            cell.setOpacity(1).stopAll();
            cell["Image_unfurl"].setVisible(open);
            cell["Panel_hero_show"].setVisible(page == Lineups);
            cell["Panel_analysis"].setVisible(page == Lineups && open);
            cell["Panel_resources_show"].setVisible(page == Resources);
            cell["ListView_sources"].setVisible(page == Resources && open);
            cell["Panel_questions_show"].setVisible(page == Questions);
            cell["ListView_quest"].setVisible(page == Questions && open);
            if (page == Lineups) drawHeroItem(cell, row);
            if (page == Resources) drawResItem(cell, row);
            if (page == Questions) drawQuestionItem(cell, row);
        });
    }

    void toggle(int row) {
        constexpr int STAYS_IN_VIEW = 4;
        const bool opens = row != openRow;
        openRow = opens ? row : NONE;
        drawRows(tabs.page());
        int place = row + 1;
        if (!opens) place += tabs.page() == Resources ? -1 : 1;
        if (row >= STAYS_IN_VIEW) list.after(0, [this, place] { list.scrollTo(percentOf(place, list.cells())); });
    }

    // The marlo edition has an arrow that turns where the other one has words.
    void drawToggle(Node& button, int row) {
        button.onTap([this, row] { toggle(row); });
        if (marlo()) button.setRotation(row == openRow ? 90 : 270);
    }

    void drawHeroItem(Node& cell, int row) {
        const TAB_StrongerHero& lineup = g_tabSrc<TAB_StrongerHero>()[size_t(row)];
        cell["Text_hero_group"].setText(lineup.s_Name);
        cell["ListView_group"].fill(lineup.u_TeamHero.pairs(), [](Node& place, const List::Pair& pair) {
            const auto [configid, star] = pair;
            showIcon(place["Panel_item"], itemIcon(configid, {.star = star}));
            place.onTap([configid = configid, star = star] { showHeroAtt(configid, star); });
        });
        setRich(cell["Text_core_hero"], lineup.s_Des1);
        setRich(cell["Text_lineup"], lineup.s_Des2);
        drawToggle(cell["Button_look"], row);
    }

    static void showHeroAtt(int64_t configid, int64_t star) {
        const auto fits = [=](const TAB_StarModel& row) { return row.HeroId == configid && row.Star == star; };
        if (!g_tabSrc<TAB_StarModel>(fits).empty()) previewHero(configid, star);
    }

    void drawResItem(Node& cell, int row) {
        const TAB_StrongerItem& resource = g_tabSrc<TAB_StrongerItem>()[size_t(row)];
        const Words picture{"res/icon/Item/item_", resource.Icon, ".png"};
        cell["Image_item_icon"].setPicture(picture);
        cell["Text_item_name"].setText(resource.s_Name);
        cell["Text_item_tips"].setText(resource.s_Des);
        if (!marlo()) cell["Text_unfurl"].setText(g_getStrById(row == openRow ? 1259 /*收起*/ : 1258 /*展开*/));
        drawToggle(cell["Button_unfurl"], row);
        std::vector<int64_t> sources;
        for (const int64_t id : resource.u_Sourceid) sources.insert(sources.begin(), id);
        cell["ListView_sources"].fill(sources, [picture](Node& way, int64_t id) {
            way["Image_item_type_icon"].setPicture(picture);
            way["Text_item_type_name"].setText(g_tab<TAB_Source>(id)->s_Name);
            way["Text__item_type_des"].setText(g_tab<TAB_Source>(id)->s_Describe);
            way["Button_goto"].onTap([id] { goToPlace(id); });
        });
    }

    void drawQuestionItem(Node& cell, int row) {
        const TAB_StrongerIntroduction& question = g_tabSrc<TAB_StrongerIntroduction>()[size_t(row)];
        cell["Text_questions_name"].setText(question.s_Name);
        cell["Text_lookfor"].setText(g_getStrById(row == openRow ? 1259 /*收起*/ : 365 /*查看答案*/));
        cell["Button_lookfor"].onTap([this, row] { toggle(row); });
        cell["ListView_quest"].fillCells(question.u_Des.size(), [&question](Node& paragraph, int index) {
            setRich(paragraph["Text_questions"], question.u_Des[size_t(index)][0].text());
        });
    }
};
SCREEN(UIStronger)
