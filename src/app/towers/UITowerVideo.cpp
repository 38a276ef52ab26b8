#include "app/towers/UITowerVideo.h"

#include "frame/content.h"
#include "frame/frame.h"
#include "frame/requests.h"
#include "kit/dates.h"
#include "kit/openers.h"
#include "kit/replay.h"

static std::string clearTime(int64_t time) { return g_getStrById(367 /*通关时间：*/) + momentText(time); }

Value UITowerVideo::sampleClears() {
    const tower::ClearLog clear{.playerid = 1,
                                .name = "晨羽",
                                .lv = 88,
                                .headid = 1,
                                .headframe = 1,
                                .modelid = 1,
                                .fightpower = 1203400,
                                .create_time = 1688346303,
                                .battleid = 1};
    return std::make_shared<Clears>(3, clear);
}

void UITowerVideo::onInit() {
    on([](const tower::MSG_TOWER_PLAY_BACK_RESP& answer) { playOneMore(answer.data); });
    drawUI();
}

void UITowerVideo::drawUI() {
    nodes["Text_no_list_des"].setVisible(loglist->empty() && !isContentPending(*this));
    drawVideoData(nodes["Panel_video_near"], Latest);
    drawVideoData(nodes["Panel_video_lov"], Lowest);
}

void UITowerVideo::drawVideoData(Node& panel, Entry entry) {
    const bool known = entry < loglist->size();
    panel.setVisible(known || (loglist->empty() && isContentPending(*this))).setOpacity(known);  // its space stays free
    if (!known) return;
    const tower::ClearLog& clear = loglist->at(entry);
    g_setPlayerIcon(panel["Image_head"], clear.headid, clear.headframe);
    panel["Image_head"].onTap([id = clear.playerid] { g_look_other_player(id); });
    panel["Text_level"].setText(clear.lv);
    panel["Text_name"].setText(clear.name);
    panel["Button_look"].onTap([this, id = clear.battleid] {
        watchBattle({id}, {{"_cname", name()}, {"_args", _args}});
    });
    if (entry != Lowest) {
        panel["Text_str"].setText(clearTime(clear.create_time));
    } else if (Node* power = panel.find("Text_4")) {
        panel["Text_str"].setText(g_getStrById(366 /*最低战力：*/));
        power->setText(clear.fightpower);
    } else {
        panel["Text_str"].setText({g_getStrById(366 /*最低战力：*/), clear.fightpower});
    }
}
SAMPLE(UITowerVideo, {{"loglist", UITowerVideo::sampleClears()}})
SCREEN(UITowerVideo)
