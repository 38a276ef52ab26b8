#include "cache/ChatCahe.h"
#include "cache/GuildCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/hang.h"
#include "kit/share.h"
#include "kit/video_row.h"

// Asks in which channel something is to be shared; see shareToChat (kit/share.h). Opened with `data`, `_type` (a
// ShareKind), `pos` {x, y}, below which it hangs, and `shareData` {id, fighttype}: the report whose shares are counted.
class UIVideoShareTips : public UIBase {
    const Value data = _args["data"], shareData = _args["shareData"], pos = _args["pos"];
    const int64_t kind = _args["_type"].toInt(ShareHero);
    bool sent = false;

    void onInit() override {
        nodes["Button_world"].onTap([this] { share(WorldChannel, "worldSahre", 10); });
        nodes["Button_service"].setVisible(!g_manager->find("UITowerPurVideo")).onTap([this] {
            share(ServersChannel, "serviceSahre", 15);
        });
        nodes["Button_guild"].setVisible(GuildCache->myGuildData.id != 0).onTap([this] {
            share(GuildChannel, "guildSahre", 5);
        });
        if (pos) hangAt({float(pos["x"].toReal()), float(pos["y"].toReal())});
        on([this](const chat::MSG_CHAT_CHANNEL_RESP& echo) {
            if (sent && echo.chat.playerid == g_player.id) shared();
        });
    }

    void hangAt(Point at) {
        constexpr float BELOW = 30;
        Node& panel = nodes["Image_share"];
        const Size own = panel.wanted();
        hang(panel, {at.x - own.width / 2, at.y - BELOW - own.height});
    }

    void share(int64_t channel, const char* key, int64_t cooldown) {
        const int64_t now = deviceTime(), last = GameUserDefault::getInteger(key);
        if (last <= now && last > now - cooldown) return g_showTipsById(1424 /*分享太频繁了，请稍后再试*/);
        if (channel == GuildChannel && !GuildCache->myGuildData.id) return g_showTipsById(435 /*请先加入公会*/);
        if (kind == ShareText)
            send(chat::MSG_CHAT_CHANNEL_REQ{
                .channel = channel, .context = "#C(#5F4A2F)" + withoutBanned(data.toText()), .playerid = g_player.id});
        else
            g_shareMsg(data, kind, channel, g_player.id);
        GameUserDefault::setString(key, std::to_string(now));
        sent = true;
    }

    void shared() {
        if (shareData) {
            const int64_t id = shareData["id"].toInt();
            send(warreport::MSG_WARREPORT_OPERATION_REQ{
                .id = id, .fighttype = shareData["fighttype"].toInt(), .optype = 3});
            VideoCache->change(id, [](warreport::Record& record) { record.forward++; });
            redrawVideos();
        }
        g_showTipsById(1423 /*分享成功*/);
        close();
    }
};
SCREEN(UIVideoShareTips)
