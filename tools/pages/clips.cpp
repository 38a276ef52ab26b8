// Contact sheets: every clip of heroes, artifacts and effects at ten moments, and a battle at its height.
#include "pages/page.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"

static Node& add(Stage& stage, ClipKind kind, std::string_view id, ClipUse use, std::string_view clip, double at,
                 Point position, float scale, bool mirrored = false, std::string_view skin = "") {
    Node& node = stage.root.add(ClipPlayer::make(kind, id, use));
    node.setPosition(position).setScale(scale);
    ClipPlayer& player = *ClipPlayer::of(node);
    if (!skin.empty()) player.skin(skin);
    player.mirrored(mirrored).play(clip).step(at);
    player.speed(0);
    return node;
}

PAGE(clips) {
    struct Row {
        ClipKind kind;
        const char* id;
        ClipUse use;
        const char *clip, *skin;
    };

    std::vector<Row> rows;
    const char* const heroes[] = {"112021", "225161", "134011", "444071"};
    for (const char* clip :
         {"holdon", "move", "att", "skill", "ultimateskill", "behit", "death", "black", "linkg", "go", "back", "linkb"})
        rows.push_back({ClipKind::Anim, heroes[rows.size() % 4], ClipUse::None, clip, ""});
    for (const char* id : {"60001", "60002"}) rows.push_back({ClipKind::Anim, id, ClipUse::None, "skill", ""});
    for (const char* id : {"11202110111", "31407110111", "225161101"})
        for (const ClipUse use : {ClipUse::Cast, ClipUse::Shot, ClipUse::Hit})
            rows.push_back({ClipKind::Effect, id, use, "animation_1", ""});
    rows.push_back({ClipKind::Effect, "5", ClipUse::Hit, "animation_1", "heal"});
    rows.push_back({ClipKind::Effect, "5", ClipUse::Support, "animation_0", ""});
    for (const char* id : {"200003", "200004", "200021", "200031"})
        rows.push_back({ClipKind::Buff, id, ClipUse::None, "animation", ""});
    for (const char* id : {"15", "7", "20", "3"})
        rows.push_back({ClipKind::Interface, id, ClipUse::None, "animation", ""});

    constexpr int MOMENTS = 10;
    constexpr float WIDE = 140, HIGH = 170;
    stage.setSize({WIDE * MOMENTS * 2, HIGH * float((rows.size() + 1) / 2)});
    stage.root.add(std::make_unique<Node>()).setStyle("page").setFill();
    for (size_t i = 0; i < rows.size(); ++i) {
        const Row& row = rows[i];
        const double length = clipInfo(row.kind, row.id, row.clip, row.use).length;
        const bool stands = row.kind == ClipKind::Anim;
        const float x = WIDE * float(i % 2 * MOMENTS), y = stage.size().height - HIGH * float(i / 2 + 1);
        for (int moment = 0; moment < MOMENTS; ++moment)
            add(stage, row.kind, row.id, row.use, row.clip, length * moment / MOMENTS,
                {x + WIDE * (float(moment) + .5f), y + (stands ? 20 : 70)},
                row.kind == ClipKind::Interface ? .6f : .25f, false, row.skin);
    }
}

// One fighter attacks, one is hit, and the others watch.
PAGE(fight) {
    stage.root.add(std::make_unique<Node>(Node::Kind::Image)).setPicture("res/images/UIFight/fight_bg_6.png").setFill();
    const Point places[] = {{306, 664}, {186, 806}, {64, 944}, {200, 664}, {72, 806}, {292, 944}};
    const char* const own[] = {"314071", "225161", "444071", "112021", "134011", "514021"};
    const char* const foes[] = {"115121", "515021", "224091", "334051", "441021", "131011"};
    const auto fighter = [&](const char* id, int place, bool foe, const char* clip, double at, float forward = 0) {
        const Point spot = places[place];
        const float x = spot.x + forward;
        add(stage, ClipKind::Anim, id, ClipUse::None, clip, at, {foe ? 720 - x : x, 1280 - spot.y}, .3f, foe);
    };
    for (const int place : {3, 4, 1, 5, 2}) {
        fighter(own[place], place, false, "holdon", .1 * place);
        fighter(foes[place], place, true, "holdon", .2 * place);
    }
    fighter(foes[0], 0, true, "behit", .1);
    fighter(own[0], 0, false, "skill", .42, 0);
    add(stage, ClipKind::Effect, "31407110211", ClipUse::Hit, "animation_1", .12, {414, 1280 - 664 + 60}, .3f);
    add(stage, ClipKind::Buff, "200004", ClipUse::None, "animation", .4, {186, 1280 - 806 + 51}, .3f);
    add(stage, ClipKind::Buff, "200031", ClipUse::None, "animation", .4, {656, 1280 - 944 + 102}, .3f);
    for (const bool foe : {false, true})
        add(stage, ClipKind::Anim, foe ? "60003" : "60001", ClipUse::None, "holdon", .3, {foe ? 666.f : 54.f, 180},
            .6f);
}
