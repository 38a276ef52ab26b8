#include "app/advice/growth_page.h"

#include <map>

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "tables/city.h"
#include "tables/hero.h"

static const lineup::Lineup& mainLineup() { return g_player.lineups[MAIN_LINEUP]; }

static void openStrongest(const HeroPtr& chosen) {
    std::vector<HeroPtr> all = HeroCache->heroInfo;
    std::stable_sort(all.begin(), all.end(), g_sort_table_max(&hero::Hero::star, &hero::Hero::fight));
    const auto& placed = mainLineup().heroid;
    std::stable_partition(all.begin(), all.end(),
                          [&](const HeroPtr& one) { return std::count(placed.begin(), placed.end(), one->id) > 0; });
    touchMainBar("Button_btn_func7");
    openHero(chosen, all, ALL_CAMPS);
}

static void goToHero(const TAB_Stronger& line, const HeroPtr& hero) {
    if (line.SourceId == source::HeroScreen)
        openStrongest(hero);
    else
        goToPlace(line.SourceId);
}

// Each type is one line of the page. Its first row describes it.
static std::vector<const TAB_Stronger*> openLines() {
    std::map<int64_t, const TAB_Stronger*> byType;
    for (const TAB_Stronger& row : g_tabSrc<TAB_Stronger>()) byType.insert({row.Type, &row});
    std::vector<const TAB_Stronger*> lines;
    for (const auto& [type, row] : byType)
        if (g_player.lv >= row->OpenLv) lines.push_back(row);
    return lines;
}

static int64_t entryOf(const std::vector<int64_t>& scores, int64_t type) {
    return type >= 1 && size_t(type) <= scores.size() ? scores[size_t(type - 1)] : 0;
}

static int64_t totalOf(const std::vector<int64_t>& scores) {
    int64_t total = 0;
    for (const int64_t score : scores) total += score;
    return total;
}

static void drawScore(Node& text, Node& bar, int64_t own, int64_t reference) {
    text.setText({own, "/", reference});
    bar.setPercent(own != 0 && reference == 0 ? 100 : std::min(100., percentOf(own, reference)));
}

void GrowthPage::setScores(const player::MSG_PLAYER_STRONG_RESP& answer) {
    _scores = answer.strong;
    if (answer.reliefer.configid > 0) _scores.push_back(answer.reliefer);
    drawScores();
}

void GrowthPage::setMyheroStronge() {
    _heroes.clear();
    for (const int64_t id : mainLineup().heroid)
        if (const HeroPtr hero = HeroCache->getHeroInfo(id)) _heroes.push_back(hero);
    std::stable_sort(_heroes.begin(), _heroes.end(),
                     g_sort_table_max(&hero::Hero::star, &hero::Hero::fight, &hero::Hero::configid));
    if (const HeroPtr reliefer = HeroCache->getHeroInfo(mainLineup().relieferid)) _heroes.push_back(reliefer);
    _nodes["Panel_scores"].setVisible(!_heroes.empty());
    selectHero(0);
}

void GrowthPage::selectHero(size_t selected) {
    _selected = selected;
    _nodes["ListView_myhero"].fill(_heroes, [this, selected](Node& cell, const HeroPtr& hero, int index) {
        showIcon(cell["Panel_item"], heroIcon(*hero, {.reliefer = hero->id == int64_t(mainLineup().relieferid)}));
        cell["Image_select"].setVisible(size_t(index) == selected);
        cell.onTap([this, index] { selectHero(size_t(index)); });
    });
    drawScores();
}

void GrowthPage::drawScores() {
    if (_selected >= _heroes.size()) return;
    const HeroPtr& hero = _heroes[_selected];
    player::HeroScore score;
    for (const player::HeroScore& one : _scores)
        if (one.configid == hero->configid) score = one;
    _nodes["Text_name_now"].setText(g_getStrById(1253 /*%s的成长进度*/, {g_tab<TAB_Hero>(hero->configid)->s_Name}));
    drawScore(_nodes["Text_now_score"], _nodes["LoadingBar_now_score"], totalOf(score.hero_score),
              totalOf(score.max_score));
    _nodes["ListView_stronger"].fill(openLines(), [score, hero](Node& row, const TAB_Stronger* line) {
        row["Image_sys"].setPicture({"res/icon/Stronger/stronger_", line->Icon, ".png"});
        row["Text_name"].setText(line->s_Name);
        row["Text_power"].setText(line->s_Des);
        drawScore(row["Text_score"], row["LoadingBar_score"], entryOf(score.hero_score, line->Type),
                  entryOf(score.max_score, line->Type));
        row["Button_go"].onTap([line, hero] { goToHero(*line, hero); });
    });
}
