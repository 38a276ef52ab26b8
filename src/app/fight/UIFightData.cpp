#include <tuple>

#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "battle/staging.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/replay.h"
#include "kit/tabs.h"
#include "kit/warrior_icon.h"
#include "tables/source.h"

// Each fighter's damage in one tab, his healing in the other. `notes` is a list of battle::NoteItem. `result` is 1 if
// the left side has won, 0 if the right one has. `battledata` (a BattleTable, with `otherdata`) or `battleid` (with
// `instance` if `crossmsg` is set) offers a replay. `uifrom` is set if the notes come from a requested record.
class UIFightData : public UIBase {
    using Notes = std::vector<battle::NoteItem>;
    const std::shared_ptr<Notes> notes = _args["notes"].to<Notes>();
    const int64_t result = _args["result"].toInt(-1);
    const Value battleid = _args["battleid"], battledata = _args["battledata"], otherdata = _args["otherdata"];
    const Value instance = _args["instance"];  // a number or a name
    const bool crossmsg = _args["crossmsg"].toBool(), fromRecords = _args.has("uifrom");
    using Part = int64_t battle::NoteItem::*;
    Tabs tabs{nodes, [this](int64_t page) { show(page == 1 ? &battle::NoteItem::hurt : &battle::NoteItem::cure); }};

    struct Row {
        battle::NoteItem note;
        std::string_view honour;  // title of the best fighter of a side, else empty
    };

    void onInit() override {
        nodes["Text_atk_camp"].setText(_args["rightName"].toText());
        nodes["Text_def_camp"].setText(_args["leftName"].toText());
        constexpr int64_t REPLAYS = 18;
        const bool stored = battleid || battledata;
        nodes["Button_video"]
            .setVisible(stored && g_player.lv >= g_tab<TAB_OpenFunction>(REPLAYS)->GradeNum)
            .onTap([this] { playVideo(); });
        if (marlo())
            for (const bool left : {true, false})  // not every record tells who won
                nodes[left ? "Image_result_my" : "Image_result_other"]
                    .setVisible(result >= 0)
                    .setPicture(left == (result == 1) ? "ui_fightdata_1.png" : "ui_fightdata_2.png");
        else
            for (const auto& [mark, winner] : {std::pair("left.won", 1), {"right.won", 0}})
                _root.role(mark)->setVisible(result == winner);
        tabs.select(1);
    }

    // Gives `honour` to the row with the highest `number` (among equals, the last one), unless its `counts` is 0.
    template <class Number>
    static void markFirst(std::vector<Row>& side, Number number, Part counts, std::string_view honour = "MVP") {
        Row* best = nullptr;
        for (Row& row : side)
            if (!best || number(row.note) >= number(best->note)) best = &row;
        if (best && best->note.*counts && best->honour.empty()) best->honour = honour;
    }

    void show(Part part) {
        const bool hurt = part == &battle::NoteItem::hurt;
        std::stable_sort(notes->begin(), notes->end(), [part](const auto& a, const auto& b) {
            return std::make_tuple(b.*part, b.configid, a.wtype) < std::make_tuple(a.*part, a.configid, b.wtype);
        });
        const int64_t most = notes->empty() ? 0 : notes->front().*part;
        const auto done = [part](const battle::NoteItem& note) { return note.*part; };
        const auto all = [](const battle::NoteItem& note) { return sum(note.hurt, note.cure); };
        for (const bool left : {true, false}) {
            std::vector<Row> side;
            int64_t cured = 0;
            for (const battle::NoteItem& note : *notes)
                if ((note.atk == 1) == left) {
                    side.push_back({note});
                    cured = sum(cured, note.cure);
                }
            if (marlo() && hurt) {  // in this edition healing counts for the MVP, too
                markFirst(side, all, part);
                markFirst(
                    side, [](const battle::NoteItem& note) { return note.cure; }, &battle::NoteItem::cure, "最佳治疗");
            } else {
                markFirst(side, done, part);
            }
            nodes[left ? "ListView_atk" : "ListView_def"].fill(
                side, [=, this](Node& cell, const Row& row) { drawRow(cell, row, part, most, cured, left); });
        }
    }

    void drawRow(Node& cell, const Row& row, Part part, int64_t most, int64_t cured, bool left) {
        const battle::NoteItem& note = row.note;
        const IconOf of{.star = note.star, .lv = note.lv, .skinid = note.skinid};
        Node& head = cell[left && !marlo() ? "Panel_23" : "Panel_23_0"];
        showIcon(head, warriorIcon(note.wtype, note.configid, note.wtype == monsterType, of));
        head.onTap([this] {
            if (!fromRecords) g_showTipsById(777 /*没有战斗数据*/);  // a record keeps no details of its heroes
        });

        cell["Image_mvp"].setVisible(!row.honour.empty()).role("honour")->setText(row.honour);
        cell["Text_treat_num"].setText(note.*part);
        fillBar(cell["LoadingBar_treat"], note.*part, most);
        if (marlo()) {
            cell["Text_hp_num"].setText(note.cure);
            fillBar(cell["LoadingBar_hp"], note.cure, cured);
        } else {
            cell["Image_result"].setVisible(result == (left ? 1 : 0));
        }
    }

    static void fillBar(Node& bar, int64_t value, int64_t whole) {
        enum { FILL = 1 };
        const double percent = whole > 0 ? double(value) * 100 / double(whole) : 0;
        bar.setPercent(0);
        bar.stop(FILL);
        bar.run(during(.4, [&bar, percent](float part) { bar.setPercent(percent * double(part)); }), FILL);
    }

    void playVideo() {
        const std::string server = instance.is(Value::Kind::Text) ? instance.toText() : instanceName(instance.toInt());
        if (battleid) return watchBattle({battleid.toInt(), crossmsg ? server : ""});
        playReplay(*battledata.to<BattleTable>(),
                   {{"otherdata", otherdata}, {"uifrom", {{"_cname", name()}, {"_args", _args}}}});
        close();
    }
};
SCREEN(UIFightData)

static Value sample() {
    const auto battle = getBattleData(makeBattle(7, {1001, 12, AllFeatures}));
    return {{"notes", std::make_shared<std::vector<battle::NoteItem>>(battle->notes)},
            {"leftName", "灯下小满"},
            {"rightName", "星野"},
            {"battledata", battle},
            {"result", 1}};
}
SAMPLE(UIFightData, sample())
