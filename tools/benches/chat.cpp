// The open chat window under a flood of 100 lines a second, without a graphics card.
//   flood_frame_ms  a frame in which such lines arrive
#include "proto/chat.h"

#include <GLES2/gl2.h>

#include "benches/bench.h"
#include "driver.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"

BENCH(chat) {
    Client client;
    client.logInVeteran().open("UIChat").advance(.5);
    Canvas canvas;
    std::vector<double> frames;
    for (int frame = 0, lines = 0; frame < 600; frame++) {
        const double began = seconds();
        for (; lines * 60 < frame * 100; lines++) {
            const chat::MSG_CHAT_CHANNEL_RESP line{.chat = {.playerid = 1001 + lines % 200,
                                                            .name = "晨羽",
                                                            .lv = 40,
                                                            .channel = 1,
                                                            .context = Words{"今晚的第", lines, "盏灯亮了"}.text,
                                                            .create_time = g_server_time,
                                                            .headframe = 2001,
                                                            .headid = 115121}};
            deliver(typeOf(&line).id, encode(typeOf(&line), &line));
        }
        client.advance(1 / 60.);
        canvas.begin(client.stage().size(), 1);
        draw(client.stage().root, canvas);
        canvas.end();
        glFinish();
        frames.push_back((seconds() - began) * 1000);
    }
    figure("flood_frame_ms", median(frames));
}
