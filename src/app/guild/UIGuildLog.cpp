#include "app/guild/guild_widgets.h"
#include "kit/choice.h"
#include "kit/dates.h"
#include "kit/rich_text.h"

// The guild's log by days, newest first, whole or of one kind.
class UIGuildLog : public UIBase {
    struct Line {
        faction::Log entry;
        bool beginsDay;
    };

    Choice filter{[this] { drawUI(); }, true};  // a `log_type`

    void onInit() override {
        filter.add(nodes["CheckBox_copies"], 2);
        filter.add(nodes["CheckBox_build"], 3);
        filter.add(nodes["CheckBox_war"], 4);
        drawOn<faction::MSG_FACTION_LOG_RESP>();
        drawUI();
    }

    void drawUI() override {
        std::vector<faction::Log> log = myGuild().log;
        std::stable_sort(log.begin(), log.end(), g_sort_table_max(&faction::Log::create_time));
        std::vector<Line> lines;
        for (const faction::Log& entry : log) {
            if (filter.value() && entry.log_type != filter.value()) continue;
            lines.push_back(
                {entry, lines.empty() || daysBetween(entry.create_time, lines.back().entry.create_time) != 0});
        }
        nodes["Panel_norecord"].setVisible(lines.empty());
        nodes["ListView_log"].fill(lines, drawLine);
    }

    static void drawLine(Node& row, const Line& line) {
        row["Panel_date"].setVisible(line.beginsDay);
        row["Text_log_time"].setText(dayText(line.entry.create_time));
        row["Text_log_des"].setText({"【", clockText(line.entry.create_time), "】"});
        setRich(row["Text_log_des_2"], (marlo() ? "#C(#3D2E15)" : "#C(#7C7C7C)") + line.entry.log);
    }
};
SCREEN(UIGuildLog)
KIND(UIGuildLog, OfGuild)
