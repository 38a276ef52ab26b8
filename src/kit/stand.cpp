#include "kit/stand.h"

#include <algorithm>

#include "frame/edition.h"
#include "frame/texts.h"
#include "frame/widgets.h"
#include "kit/effect.h"
#include "platform/clips/clip_model.h"
#include "platform/clips/clip_player.h"
#include "tables/device.h"

std::unique_ptr<Node> makeFigure(std::string_view body, ClipKind kind) {
    auto figure = ClipPlayer::make(kind, body);
    const int64_t cloud = marlo() ? g_tab<TAB_ModelInfo>(g_wholeNumber(body).value_or(0))->Cloud : 0;
    constexpr int64_t CLOUDS = 999;
    if (cloud) loopEffect(*figure, CLOUDS, "animation" + std::to_string(cloud)).setZ(-1);
    return figure;
}

// Keeps a figure that stands there already. Else each message about the player would make a new one.
static Node* standing(Node& holder, const std::string& body, ClipKind kind) {
    if (holder.children.size() != 1) return nullptr;
    Node& figure = *holder.children[0];
    const ClipPlayer* const player = ClipPlayer::of(figure);
    if (!player || player->kind() != kind || player->id() != body) return nullptr;
    figure.stopAll();  // make it look like a new one
    return &figure.setGrey(false).setOpacity(1).setVisible(true);
}

Node& standBody(Node& holder, const Words& body, float scale) {
    // Outside the marlo edition, a figure may have a file of its own for the menus.
    const ClipKind kind = !marlo() && ClipModel::own(ClipKind::Body, body.text) ? ClipKind::Body : ClipKind::Anim;
    Node* const before = standing(holder, body.text, kind);
    Node& figure = before ? *before : holder.show(makeFigure(body.text, kind));
    const float width = std::max(holder.size().width, holder.arrangement().width);  // a new cell has no size yet
    figure.setPosition(width / 2, 0).setScale(scale);
    ClipPlayer& player = *ClipPlayer::of(figure);
    if (player.clip() != "holdon" || !player.playing()) player.play("holdon", true);
    return figure;
}

Node& standWithin(Node& holder, const Words& body, float scale) {
    Node& figure = standBody(holder, body, scale);
    const Rect box = ClipPlayer::of(figure)->box();
    const float height = std::max(holder.size().height, holder.arrangement().height);
    return figure.setScale(std::min(scale, height / (box.y + box.height)));
}

Node& stand(Node& holder, int64_t modelid, float scale) { return standBody(holder, g_Modelid(modelid), scale); }
