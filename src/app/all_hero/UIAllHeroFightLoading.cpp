#include "app/all_hero/all_hero.h"
#include "platform/random.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/text.h"

template <class Row>
static const Row& anyOf(const std::vector<const Row*>& rows) {
    return orEmpty(rows.empty() ? nullptr : rows[size_t(randomNumber(0, int64_t(rows.size()) - 1))]);
}

template <class Row>
static std::vector<const Row*> allRows() {
    return g_tabSrc<Row>([](const Row&) { return true; });
}

// Asks for a rival, and shows made-up players meanwhile. The rival is shown at the end of a search period.
class UIAllHeroFightLoading : public UIBase {
    enum { SEARCH = 1 };
    const CompetitionState& state = *CompetitionCache;
    const std::vector<const TAB_RandomName*> names = allRows<TAB_RandomName>();
    const std::vector<const TAB_RoleHead*> heads = allRows<TAB_RoleHead>();
    const std::vector<const TAB_RoleHeadFrame*> frames =
        g_tabSrc<TAB_RoleHeadFrame>([](const TAB_RoleHeadFrame& row) { return row.UseShow != 0; });
    bool matched = false;

    void onInit() override {
        drawTier(nodes["Image_item"], nodes["Text_level_name"], state.getMyRank());
        drawDecoy();
        submit(competition::MSG_COMPETITION_MATCHING_REQ{}, [this] { takeMatch(); }, {.undo = [this] { close(); }});
        _root.every(
            .2, [this] { drawDecoy(); }, SEARCH);
        _root.every(
            double(std::max<int64_t>(globalValue(ALL_HERO_MATCH_EVERY), 1)), [this] { reveal(); }, SEARCH);
        nodes["Image_loading"].run(repeat(sequence({rotateTo(20, .4), rotateTo(-20, .4)})));
    }

    void takeMatch() {
        matched = state.hasRival();
        if (matched) return;
        g_showTipsById(2494 /*暂无对手*/);
        close();
    }

    void drawDecoy() {
        constexpr int64_t HEROES[] = {145111, 225131, 315121, 325161, 345091, 445071, 515081, 525101, 525131, 545061};
        const int64_t hero = HEROES[randomNumber(0, std::size(HEROES) - 1)];
        nodes["Image_hero"].setPicture({"res/icon/HeroCutSee/herocutsee_", hero, ".png"});
        nodes["Text_player_name"].setText({anyOf(names).s_FirstName, anyOf(names).s_GirlLastName});
        g_setPlayerIcon(nodes["Panel_player"], anyOf(heads).id, anyOf(frames).id, randomNumber(50, 120));
    }

    void reveal() {
        if (!matched) return;
        _root.stop(SEARCH);
        const competition::RankData& rival = state.RivalInfo.info;
        nodes["Panel_searching"].setVisible(false);
        nodes["Image_success"].setVisible(true);
        nodes["Text_player_name"].setText(rival.actor.name);
        drawTier(nodes["Image_item"], nodes["Text_level_name"], tierOfScore(rival.score));
        g_setPlayerIcon(nodes["Panel_player"], rival.actor.headid, rival.actor.frameid, rival.actor.lv);
        delayFunc([this] { meet(); }, .5);
    }

    void meet() {
        close();
        g_closeDlgWithName("UIAllHeroFightNow");
        g_openDlgWithName("UIAllHeroFightNow");
    }
};
SCREEN(UIAllHeroFightLoading)
