#include <map>

#include "app/supreme/tiers.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/icon.h"
#include "kit/players.h"
#include "kit/share.h"
#include "kit/tabs.h"
#include "tables/hero.h"

using topcompetition::Season;

// A career in the tiers, in all and season by season: the player's own, or with `data` one that was shared to the chat.
class UISupremeFightLevel : public UIBase {
    const Supreme& state = *TopCompetitionCache;
    const bool own = !_args["data"];
    const std::vector<Season> seasons = own ? state.topRecord : listFromValue<Season>(_args["data"]);
    Tabs tabs{nodes, [this](int64_t) { drawUI(); }};
    int64_t shown = std::max<int64_t>(state.season, 1);

    void onInit() override {
        nodes["Button_left"].onTap([this] {
            shown--;
            drawUI();
        });
        nodes["Button_right"].onTap([this] {
            shown++;
            drawUI();
        });
        nodes["Button_share"].setVisible(own).onTap(
            [this] { shareToChat(ShareSupreme, toValue(seasons), &nodes["Button_share"]); });
        tabs.select(1);
    }

    Season total() const {
        Season all;
        std::map<int64_t, int> timesBest;
        int mostTimes = 0;
        for (const Season& one : seasons) {
            all.currank = one.currank;
            all.curscore = one.curscore;
            for (const auto sum :
                 {&Season::ordinarycount, &Season::ordinarywin, &Season::seniorcount, &Season::seniorwin})
                all.*sum += one.*sum;
            for (const auto best : {&Season::maxrank, &Season::maxhurt, &Season::maxscore, &Season::maxwin})
                all.*best = std::max(all.*best, one.*best);
            if (one.rival.power > all.rival.power) all.rival = one.rival;
            if (one.mvp.configid && ++timesBest[one.mvp.id] > mostTimes) {
                mostTimes++;
                all.mvp = one.mvp;
            }
        }
        if (own) all.currank = state.currank;
        return all;
    }

    Season ofShownSeason() const {
        for (auto one = seasons.rbegin(); one != seasons.rend(); ++one)
            if (one->season == shown) return *one;
        const bool unnumbered = size_t(shown) <= seasons.size() && !seasons[size_t(shown - 1)].season;
        if (unnumbered) return seasons[size_t(shown - 1)];
        return own ? Season{.currank = state.currank, .maxrank = state.currank, .maxscore = state.elitescore}
                   : Season{};
    }

    std::string seasonTitle() const {  // the text up to its second slot, which names an area
        const std::string whole = g_getStrById(3022 /*S%s赛季 %s*/, {shown, "|"});
        return whole.substr(0, whole.find_last_not_of(' ', whole.find('|') - 1) + 1);
    }

    void drawUI() override {
        const bool bySeason = tabs.page() == 2;
        const bool pages =
            bySeason && std::any_of(seasons.begin(), seasons.end(), [](auto& one) { return one.season > 1; });
        nodes["Text_total_title"].setText(bySeason ? seasonTitle() : g_getStrById(2889 /*生涯战绩*/));
        nodes["Button_left"].setVisible(pages && shown > 1);
        nodes["Button_right"].setVisible(pages && shown < state.season);
        const Season record = bySeason ? ofShownSeason() : total();
        drawNumbers(record);
        drawHero(record.mvp);
        drawRival(readPlayer(record.rival));
    }

    static Words rate(int64_t wins, int64_t matches) {
        return matches ? Words{divided(wins * 100, matches), "%"} : Words(0);
    }

    void drawNumbers(const Season& record) {
        const Words values[] = {tierName(record.currank),
                                tierName(record.maxrank),
                                record.ordinarycount,
                                rate(record.ordinarywin, record.ordinarycount),
                                record.maxhurt,
                                own ? state.elitescore : record.curscore,
                                record.maxscore,
                                record.seniorcount,
                                rate(record.seniorwin, record.seniorcount),
                                record.maxwin};
        for (size_t index = 0; index < std::size(values); index++)
            nodes[{"Text_num_", index + 1}].setText(values[index]);
    }

    void drawHero(hero::Hero best) {
        nodes["Panel_good_hero"].setVisible(best.configid != 0);
        nodes["Text_no_hero"].setVisible(!best.configid);
        if (!best.configid) return;
        best.id = 0;  // it isn't the player's own hero of this id
        showIcon(nodes["Image_hero_bg"], heroIcon(best));
        nodes["Text_hero_name"].setText(g_tab<TAB_Hero>(best.configid)->s_Name);
    }

    void drawRival(const PlayerCard& rival) {
        drawPlayer(nodes["Panel_rival"].setVisible(rival.head != 0), rival, [rival] { lookAt(rival); });
        nodes["Text_no_player"].setVisible(!rival.head);
    }
};
SCREEN(UISupremeFightLevel)
