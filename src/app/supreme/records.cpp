// The battle records of the supreme competition.
#include "app/supreme/tiers.h"
#include "cache/player.h"
#include "cache/player_card.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/reports.h"
#include "kit/tabs.h"

using namespace topcompetition;

// The player's own battles and famous ones, of the tiers or of the peak.
class UISupremeVideo : public UIBase {
public:
    explicit UISupremeVideo(bool peak = false) : _ofPeak(peak) {}

private:
    const bool _ofPeak;
    const Supreme& _state = *TopCompetitionCache;
    Tabs _tabs{nodes, [this](int64_t page) {
                   send(MSG_TOPCOMPETITION_WARRECORD_REQ{.hot = page - 1, .fighttype = _ofPeak});
                   nodes["ListView_list"].fillCells(0, [](Node&, int) {});  // the other page's records
               }};

    void onInit() override {
        const Words place = _state._myrank ? Words(_state._myrank) : Words(g_getStrById(624 /*未上榜*/));
        nodes["Text_tips_2"].setText(_ofPeak ? g_getStrById(3076 /*巅峰排名：%s*/, {place})
                                             : g_getStrById(2871 /*当前段位：%s*/, {tierName(_state.currank)}));
        drawOn<MSG_TOPCOMPETITION_WARRECORD_RESP>();
        _tabs.select(1);
    }

    void drawUI() override {
        nodes["ListView_list"].fill(_tabs.page() == 1 ? _state.log : _state.otherlog,
                                    [this](Node& row, const WarRecord& record) { drawRow(row, record); });
    }

    void drawRow(Node& row, const WarRecord& record) const {
        const bool attacked = isMe(readPlayer(record.ack)), won = attacked == (record.result == 1);
        drawSide(row["Panel_line_show"], attacked ? record.ack : record.def, won);
        drawSide(row["Panel_other_show"], attacked ? record.def : record.ack, !won);
        row["Text_success"].setText(g_getStrById(outcomeText(attacked, won))).setColor(won ? GREEN : RED);
        row["Text_fight_time"].setText(momentText(record.create_time));
        row["Button_data"].onTap([report = std::make_shared<Report>(readReport(record))] {
            g_openDlgWithName("UISupremeVideoList", DlgManager::_window, {{"data", report}});
        });
    }

    void drawSide(Node& panel, const Side& side, bool won) const {
        const PlayerCard who = readPlayer(side);
        drawPlayer(panel, who, [who] { lookAt(who); });
        panel["Image_result"].setPicture(won ? "common_244.png" : "common_245.png");
        panel["Text_player_fu"].setText(g_getStrById(1164 /*[%s区]*/, {side.serverid}));
        panel["Text_integral"].setText(side.rank ? g_getStrById(2288 /*第%s名*/, {side.rank})
                                                 : g_getStrById(624 /*未上榜*/));
        panel["Image_level"].setVisible(!_ofPeak).setPicture(tierPicture(side.oldrank));
    }
};
SCREEN(UISupremeVideo)
LAYOUT(UISupremeVideos, "UISupremeVideo")
SCREEN_AS(UISupremeVideo, "UISupremeVideos", true)

// One battle record, `data`, with both line-ups.
class UISupremeVideoList : public UIBase {
    const std::shared_ptr<Report> record = _args["data"].to<Report>();

    void onInit() override {
        const bool defended = record->defendedBy(g_player.id);
        drawReport(nodes, *record, Left::Own);
        drawNames(nodes["Panel_line_show"], nodes["Text_server_my"], defended ? record->def : record->atk);
        drawNames(nodes["Panel_other_show"], nodes["Text_server_enemy"], defended ? record->atk : record->def);
        nodes["Button_round"].onTap([this] { watchBattle({record->battle, record->instance}); });
    }

    static void drawNames(Node& board, Node& label, const Team& team) {
        label.setText(g_getStrById(1220 /*[%s区]%s*/, {team.who.serverId, team.who.name}));
        board["Text_player_name"].setText(g_getStrById(2835 /*第一队*/ + within(team.lineup.index, 0, 2)));
    }
};

static Value sampleRecord() {
    const std::vector<WarRecord>& log = TopCompetitionCache->log;
    return {{"data", std::make_shared<Report>(log.empty() ? Report() : readReport(log.front()))}};
}
SAMPLE(UISupremeVideoList, sampleRecord())
SCREEN(UISupremeVideoList)
