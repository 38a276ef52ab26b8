#include "app/contest/contest_words.h"
#include "cache/ContestCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "tables/ladder.h"

using namespace compet;

// The phases of the contest's week, as they stand when the window opens. Only the clock is kept up to date.
class UIContestSchedule : public UIBase {
    struct Entry {
        const TAB_UnrealDistance* row = nullptr;
        Phase phase;
    };

    const ContestState& contest = *ContestCache;
    const int64_t opened = g_server_time;

    std::vector<Entry> entries() const {
        const int64_t weekEnd = timeInWeek(opened, weekSecond(8, 0, 0));
        const auto startOf = [&](int64_t id) {
            const auto row = g_tab<TAB_UnrealDistance>(id);
            return row && id != cs_rest ? timeInWeek(opened, contestStart(row->StartTime)) : weekEnd;
        };
        std::vector<Entry> all;
        for (const TAB_UnrealDistance& row : g_tabSrc<TAB_UnrealDistance>())
            all.push_back({&row, {int(row.id), startOf(row.id), startOf(row.id + 1)}});
        std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.row->Sort < b.row->Sort; });
        return all;
    }

    void onInit() override {
        nodes["ListView_list"].fill(entries(), [this](Node& cell, const Entry& entry) { drawEntry(cell, entry); });
    }

    void drawEntry(Node& cell, const Entry& entry) const {
        const Phase& phase = entry.phase;
        const bool begun = opened > phase.start;
        const bool finished = begun && (opened > phase.end || (phase.number == cs_battle && contest.hasEnded()));
        const bool running = begun && !finished;
        drawStart(cell, phase.start);
        cell["Panel_running"].setVisible(running);
        cell["Image_done"].setVisible(finished);
        cell["Text_stae"].setText(finished  ? endText(*entry.row)
                                  : running ? std::string(entry.row->s_ProgressText1)
                                            : std::string(entry.row->s_StartTText));
        const std::string detail = finished ? outcome(*entry.row) : "";
        cell["Text_server"].setText(detail).setVisible(!detail.empty());
        cell["Text_tip"]
            .setVisible(running && (phase.number == cs_enroll || phase.number == cs_ready))
            .setText(phase.number == cs_enroll ? g_getStrById(2657 /*报名后才能参加匹配*/) : "点击我方城堡选择路线");

        Node& clock = cell["Text_surplus"].setVisible(running).setText(phaseText(phase));
        clock.stopAll();
        if (running) clock.every(0, [&clock, phase] { clock.setText(phaseText(phase)); });
    }

    static void drawStart(Node& cell, int64_t start) {
        cell["Text_time"].setText(clockText(start));
        cell["Text_date"].setText(dayText(start));
    }

    std::string endText(const TAB_UnrealDistance& row) const {
        const bool sameForAll = row.id == cs_ready || (row.id == cs_battle && contest.info.opp_serverid);
        return std::string(row.u_EndText1[contest.isEnrolled() && !sameForAll].text());
    }

    std::string outcome(const TAB_UnrealDistance& row) const {
        const int64_t rival = contest.info.opp_serverid, lead = contest.rivalLosses() - contest.ownLosses();
        if (row.id == cs_ready) return fillSlots(row.s_EndText2, {contest.info.mynum});
        if (row.id == cs_match && rival) return serverLabel(rival);
        if (row.id != cs_battle || !rival) return "";
        if (lead == 0) return g_getStrById(2629 /*势均力敌*/);
        return lead < 0 ? serverLabel(rival) + g_getStrById(2627 /*获胜，本服惜败*/)
                        : serverLabel(g_serverid) + g_getStrById(2628 /*获得胜利！*/);
    }
};
SCREEN(UIContestSchedule)
