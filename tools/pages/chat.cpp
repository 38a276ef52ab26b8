// The chat window with a line of every kind.
#include "proto/chat.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/share.h"
#include "pages/page.h"

PAGE(chat) {
    g_player.id = 1;
    g_player.lv = 42;
    g_player.vipLv = 3;
    const auto say = [](int64_t sender, int64_t channel, const char* words, const Value& share = {}) {
        const chat::MSG_CHAT_CHANNEL_RESP line{.chat = {.playerid = sender,
                                                        .name = sender == 1 ? "灯下小满" : "晨羽",
                                                        .lv = 40 + sender,
                                                        .channel = channel,
                                                        .context = words,
                                                        .param = share ? tableToStr(share) : "",
                                                        .create_time = g_server_time,
                                                        .headframe = 2000 + sender,
                                                        .viplv = 3 * sender,
                                                        .headid = sender == 1 ? 144041 : 115121,
                                                        .gender = sender}};
        deliver(typeOf(&line).id, encode(typeOf(&line), &line));
    };
    say(2, 6, "掌灯会招人啦，每天活跃就行");
    say(1, 1, "#C(#5F4A2F)无限之塔卡在第八十层了，有没有人能给我看看阵容该怎么调？안녕 㵘");
    say(2, 1, "#22#");
    say(1, 1, "#8002#");
    say(2, 1, "", {{"_type", int64_t(ShareBattle)}, {"data", battleShare("游隼", "晨羽", 1, 1)}});
    g_openDlgWithName("UIChat");
}
