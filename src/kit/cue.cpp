#include "kit/cue.h"

#include <utility>

#include "platform/clips/clip_player.h"

void onCue(Node& effect, std::string event, Fn then) {
    ClipPlayer* const player = ClipPlayer::of(effect);
    if (!player || !player->playing()) return void(effect.after(0, std::move(then)));
    const auto once = [waiting = std::make_shared<Fn>(std::move(then))] {
        if (const Fn run = std::exchange(*waiting, nullptr)) run();
    };
    player->onEvent = [once, event = std::move(event), before = player->onEvent](const std::string& name) {
        if (before) before(name);
        if (name == event) once();
    };
    player->onComplete = [once, before = player->onComplete] {
        once();
        if (before) before();
    };
}
