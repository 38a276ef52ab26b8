#include "kit/stand.h"

#include <algorithm>

#include "frame/widgets.h"
#include "platform/clips/clip_player.h"

Node& standBody(Node& holder, const Words& body, float scale) {
    Node& figure = holder.show(ClipPlayer::make(ClipKind::Anim, body.text));
    const float width = std::max(holder.size().width, holder.arrangement().width);  // a new cell has no size yet
    figure.setPosition(width / 2, 0).setScale(scale);
    ClipPlayer::of(figure)->play("holdon", true);
    return figure;
}
Node& stand(Node& holder, int64_t modelid, float scale) { return standBody(holder, g_Modelid(modelid), scale); }
