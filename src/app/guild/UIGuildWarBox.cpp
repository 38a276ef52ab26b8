#include "app/guild/guild_widgets.h"
#include "app/guild/war.h"
#include "kit/countdown.h"
#include "kit/items.h"
#include "kit/popups.h"

using namespace factionwar;

// The boxes that the guild has won in a war. Until `endtime`, each member who held a fort (`canChallenge`) opens one.
class UIGuildWarBox : public UIBase {
    static constexpr int64_t BRONZE = 1;
    static constexpr RuleId RULE = 27 /*公会战宝箱*/;
    const int64_t eventstate = _args["eventstate"].toInt(), endtime = _args["endtime"].toInt();
    const bool canChallenge = _args["canChallenge"].toBool();
    bool answered = false;

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(RULE); });
        if (eventstate == WarClosed) countdown(nodes["Text_times"], endtime, {.text = 1176 /*领取时间剩余：%s*/});
        on([this](const MSG_FACTIONWAR_BOX_RESP&) {
            answered = true;
            drawUI();
        });
        submit(MSG_FACTIONWAR_BOX_REQ{});
    }

    void drawUI() override {
        if (!answered || !GuildCache->warBoxReader) return;
        const MSG_FACTIONWAR_BOX_RESP& all = *GuildCache->warBoxReader;
        const bool bronze = all.boxtype == BRONZE;
        nodes["Text_my_guild"].setText(g_getStrById(bronze ? 1939 /*青铜宝箱*/ : 1174 /*黄金宝箱*/));
        nodes["Image_14"].setVisible(!all.boxlist.empty());
        nodes["Image_no_list"].setVisible(all.boxlist.empty());
        nodes["ListView_box"].fill(all.boxlist,
                                   [this, bronze](Node& cell, const Box& box) { drawBox(cell, box, bronze); });
    }

    void drawBox(Node& cell, const Box& box, bool bronze) {
        const bool opened = box.opendid > 0;
        cell["Image_card"].setPicture({"ui_guildwarbox_", bronze ? 3 : 4, ".png"});
        cell["Image_box"].setPicture({"ui_guildwarbox_", bronze ? 1 : 2, ".png"}).setVisible(!opened);
        cell["Image_box"].onTap([this, pos = box.pos] { claim(pos); });
        cell["Panel_get_reward"].setVisible(opened);
        if (!opened) return;
        showIcon(cell["Panel_item"], itemIcon(box.itemid, box.itemnum));
        g_showItemTips(cell["Panel_item"], box.itemid);
        cell["Text_item_name"].setText(box.name);
    }

    void claim(int64_t pos) {
        if (!canChallenge) return g_showTipsById(1911 /*参加了本场公会战才能打开…*/);
        const std::vector<Box>& boxes = GuildCache->warBoxReader->boxlist;
        const auto any = [&](auto test) { return std::any_of(boxes.begin(), boxes.end(), test); };
        if (any([pos](const Box& box) { return box.pos == pos && box.opendid > 0; }))
            return g_showTipsById(1755 /*这个宝箱已被打开*/);
        if (any([](const Box& box) { return box.opendid == g_player.id; }))
            return g_showTipsById(1756 /*每场只能打开一个宝箱*/);
        submit(MSG_FACTIONWAR_GETBOX_REQ{.pos = pos}, [this](const MSG_FACTIONWAR_GETBOX_RESP& answer) {
            drawUI();
            g_award(answer.award);
        });
    }
};
SAMPLE(UIGuildWarBox, {{"canChallenge", true}})
SCREEN(UIGuildWarBox)
KIND(UIGuildWarBox, OfGuild)
