#include "kit/effect.h"

#include "platform/clips/clip_player.h"

static Node& start(Node& place, const Words& id, std::string_view clip, ClipKind kind, bool loop) {
    auto made = ClipPlayer::make(kind, id.text);
    made->embedded = true;
    Node& effect = place.add(std::move(made));
    ClipPlayer::of(effect)->play(clip, loop);
    return effect;
}

Node& playEffect(Node& place, const Words& id, std::string_view clip, Fn then) {
    Node& effect = start(place, id, clip, ClipKind::Interface, false);
    ClipPlayer::of(effect)->onComplete = [&effect, then = std::move(then)] {
        effect.remove();
        if (then) then();
    };
    return effect;
}

Node& holdEffect(Node& place, const Words& id, std::string_view clip) {
    return start(place, id, clip, ClipKind::Interface, false);
}

Node& loopEffect(Node& place, const Words& id, std::string_view clip, ClipKind kind) {
    return start(place, id, clip, kind, true);
}
