#include "kit/video_row.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/replay.h"
#include "kit/reports.h"
#include "kit/share.h"
#include "kit/statistics.h"

using namespace warreport;

void redrawVideos() {
    for (const char* name : {"UIVideo", "UIVideoCollect", "UIVideoRecords"})
        if (UIBase* screen = g_manager->find(name)) screen->drawUI();
}

static constexpr int64_t ARENA_CATEGORY = 16, OTHER_CATEGORY = 24, SERVERS_CATEGORY = 26, PERSONAL_CATEGORY = 999;

static std::string categoryName(int64_t fighttype, VideoList list) {
    for (const VideoCategory& tab : VIDEO_TABS)
        if (tab.fighttype == fighttype) return g_getStrById(tab.text);
    if (list == VideoList::Library || (fighttype != PERSONAL_CATEGORY && fighttype != OTHER_CATEGORY)) return "";
    return g_getStrById(fighttype == PERSONAL_CATEGORY ? 1000 /*个人战斗*/ : 1006 /*其他战斗*/);
}

// Closes the lists when the battle has arrived. Returns the screen that opens again after the replay. The collection
// isn't closed: it stays beneath the replay.
static Value leaveLists(VideoList list) {
    const auto* library = g_manager->find<VideoLibrary>("UIVideo");
    const Value category{{"_type", library ? library->selectPageType() : 0}};
    for (const char* name : {"UIVideoRecords", "UIVideo"}) g_closeDlgWithName(name);
    return {{"_cname", "UIVideo"},
            {"_args", list == VideoList::Personal ? category.with("records", true) : category},
            {"_layer", int64_t(DlgManager::_ui)}};
}

static void look(const VideoPtr& video, VideoList list) {
    fetchToShow({video->battleid, instanceName(video->instance)}, [video, list](const battle::BattleData& record) {
        VideoCache->change(video->id, [](Record& known) { known.play++; });
        if (list == VideoList::Library)
            send(MSG_WARREPORT_OPERATION_REQ{.id = video->id, .fighttype = video->fighttype, .optype = 2});
        if (list == VideoList::Collected) redrawVideos();
        playReplay(record, list == VideoList::Collected ? Value() : Value{{"uifrom", leaveLists(list)}});
    });
}

static void share(const VideoPtr& video, VideoList list) {
    const std::string &attacker = video->ack.name, &defender = video->def.name;
    if (list != VideoList::Library)
        return shareToChat(ShareBattle, battleShare(attacker, defender, video->battleid, video->instance));
    g_openDlgWithName("UIVideoShareTips", DlgManager::_window,
                      {{"data", battleShare(defender, attacker, video->battleid, video->instance)},
                       {"_type", int64_t(ShareBattle)},
                       {"shareData", {{"id", video->id}, {"fighttype", video->fighttype}}}});
}

static void battleData(const VideoPtr& video, VideoList list) {
    Statistics of{video->note, video->ack.name, video->def.name};
    if (list == VideoList::Library) {
        of.result = video->result == 1;
        of.stored = {video->battleid, instanceName(video->instance)};
    }
    openStatistics(of);
}

static void collect(int64_t id, bool add) {
    if (add && VideoCache->collectTimes >= VideoState::MOST_COLLECTED)
        return g_showTipsById(1494 /*收藏已满，请先取消一些收…*/);
    const auto done = [id, add] {
        VideoCache->collected(id, add);
        redrawVideos();
    };
    // `once` drops the second tap of a double tap, which would undo the first.
    g_submit(MSG_WARREPORT_COLLECTION_REQ{.id = id, .optype = add}, done,
             {.toast = add ? 1609 /*收藏成功*/ : 1610 /*已取消收藏*/, .once = true});
}

static void parise(const VideoPtr& video) {
    if (VideoCache->praise >= VideoState::praiseLimit()) return g_showTipsById(1611 /*今日点赞次数已用完*/);
    if (video->praised == 1) return g_showTipsById(1612 /*已点赞*/);
    g_submit(MSG_WARREPORT_PRAISE_REQ{.id = video->id}, [](const MSG_WARREPORT_PRAISE_RESP& answer) {
        for (const item::Award& award : answer.award)
            g_showListTips(g_getStrById(1564 /*获得%s%s*/, {award.configid, award.count}));
        redrawVideos();
    });
}

static void drawSide(Node& panel, const Side& side, bool won, bool ranked, bool withServer) {
    if (withServer && side.serverid) panel["Text_player_name"].setText(nameWithServer(readPlayer(side)));
    if (Node* help = panel.role("help")) help->setVisible(side.reliefer.configid > 0);
    panel["Image_result"].setVisible(won);
    panel["Image_up"].setVisible(ranked).setPicture(won ? "common_209.png" : "common_210.png");
    panel["Text_guild_pvp"].setVisible(ranked).setText(captioned(g_getStrById(477 /*排名*/), side.rank));
}

static void updateItem(Node& cell, const VideoPtr& video, VideoList list, int64_t category) {
    if (cell.children.empty()) cell.add(widgetFrom("res/ccs/VideoRow.csb", "Panel_video_row"));
    drawReport(cell, readReport(*video));
    const bool ranked = video->fighttype == ARENA_CATEGORY, won = video->result == 1;
    const bool withServer = list == VideoList::Library && category == SERVERS_CATEGORY &&
                            (video->ack.serverid != g_player.serverid || video->def.serverid != g_player.serverid);
    drawSide(cell["Panel_line_show"], video->ack, won, ranked, withServer);
    drawSide(cell["Panel_other_show"], video->def, !won, ranked, withServer);
    cell["Text_sys_name"].setText(categoryName(video->fighttype, list));
    cell["Text_playit_num"].setText(g_getBigNumString(video->play));
    cell["Text_share_num"].setText(g_getBigNumString(video->forward));
    cell["Text_click_num"].setText(g_getBigNumString(video->praise));

    const bool collected = video->collection == 1 || list == VideoList::Collected, praised = video->praised == 1;
    const bool mayPraise = std::max(g_player.warreportpraise, VideoCache->praise) < VideoState::praiseLimit();
    cell["Text_collect"].setText(g_getStrById(collected ? 1010 /*已收藏*/ : 980 /*收藏*/));
    cell["Text_click"].setText(praised ? g_getStrById(1612 /*已点赞*/) : "点赞");
    cell["Button_round"].onTap([video, list] { look(video, list); });
    cell["Button_share"].onTap([video, list] { share(video, list); });
    cell["Button_data"].onTap([video, list] { battleData(video, list); });
    cell["Button_collect"].onTap([video, collected] { collect(video->id, !collected); });
    cell["Button_click"].setGrey(praised).setDot(mayPraise && !praised, -12, -12).onTap([video] { parise(video); });
}

void drawVideos(Node& list, Node& none, VideoState::Videos videos, VideoList kind, int64_t category) {
    none.setVisible(videos.empty());
    list.fill(std::move(videos),
              [kind, category](Node& cell, const VideoPtr& video) { updateItem(cell, video, kind, category); });
}
