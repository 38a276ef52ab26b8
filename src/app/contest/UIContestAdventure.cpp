#include "cache/ContestCache.h"
#include "cache/team.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/rich_text.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "tables/ladder.h"
#include "tables/local_data.h"

using namespace compet;

// The player's team on its march, above the log of what it has met.
class UIContestAdventure : public UIBase {
    struct Line {
        int64_t time = 0;
        std::string words;
    };

    size_t shownLines = 0;

    void onInit() override {
        needPlayUIAction = false;
        drawWalkers();
        nodes["Button_get"].setGrey(true).onTap([this] { submit(MSG_COMPET_ADVENTURE_AWARD_REQ{}); });
        drawOn<MSG_COMPET_ADVENTURE_LIST_RESP, MSG_COMPET_ADVENTURE_AWARD_RESP, MSG_COMPET_ADVENTURE_RESP>();
        send(MSG_COMPET_ADVENTURE_LIST_REQ{});
        play("run", true);
        update();
        drawUI();
    }

    void drawWalkers() {
        const Team team = ownTeam(CONTEST_LINEUP);
        for (int64_t slot = 1; slot <= 9; slot++) {
            const hero::Hero* const hero = team.inSlot(slot);
            const auto look = getHeroBaseInfo(orEmpty(hero).configid, orEmpty(hero).star);
            if (!hero || !look) continue;
            ClipPlayer::of(standBody(nodes[{"Panel_hero_line_", slot}], look->RoleShapesID, .2f))->play("move", true);
        }
    }

    void update() override {
        const Phase phase = contestPhase(g_server_time);
        if (phase.number == cs_running) nodes["Text_go_time"].setText(contestClock(g_server_time - phase.start));
        if (phase.number != cs_battle) return;
        nodes["Text_content"].setText(g_getStrById(2548 /*大军已经交战！*/));
        nodes["Text_go_time"].setText("");
    }

    static std::vector<Line> logLines() {
        std::vector<AdventureEvent> met = ContestCache->meetings;
        std::stable_sort(met.begin(), met.end(), g_sort_table_min(&AdventureEvent::happentime));
        std::vector<Line> lines;
        for (size_t index = 0; index < met.size(); index++) {
            const auto row = g_tab<TAB_UnrealAdventure>(met[index].adventureid);
            const int64_t item = row->u_Drop[0], count = row->u_Drop[1];
            lines.push_back({met[index].happentime, fillSlots(row->s_DesId, {g_tab<TAB_Item>(item)->s_Name, count})});
            const bool lastClaimed = index + 1 == met.size() || !met[index + 1].awardedtime;
            if (met[index].awardedtime && lastClaimed)
                lines.push_back({met[index].awardedtime, "#C(#0E8A54)" + g_getStrById(2547 /*领取了以上奇遇的奖励*/)});
        }
        return lines;
    }

    void drawUI() override {
        const std::vector<Line> lines = logLines();
        Node& log = nodes["ListView_team"];
        log.fill(lines, [](Node& row, const Line& line) {
            row["Text_time"].setText(clockText(line.time));
            setRich(row["Text_fight"], line.words);
        });
        if (std::exchange(shownLines, lines.size()) != lines.size()) log.scrollTo(100);
        nodes["Button_get"].setGrey(!ContestCache->haveReward());
    }
};
SCREEN(UIContestAdventure)
