// Everything that the look offers: the puppets, the families of icons in each quality, and the styles of all widgets.
#include <algorithm>

#include "pages/page.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "platform/xml.h"

static std::string icons() {
    static constexpr const char* families[] = {"Item/item_8001",          "Item/item_8002",        "Item/item_1003",
                                               "Item/item_3101",          "Item/item_4001",        "Item/item_7002",
                                               "Item/item_9001",          "Skill/skill_4",         "Magic/magic_2",
                                               "HeroHead/herohead_22516", "Support/support_head_3"};
    std::string all;
    for (int quality = 0; quality < 8; ++quality) {
        all += "<Panel arrange='row' gap='8'>";
        for (const std::string family : families)
            all += "<Panel style='cell'><Image style='frame' picture='quality_bg_" + std::to_string(quality) +
                   ".png'/><Image style='icon' picture='res/icon/" + family + ".png'/></Panel>";
        all += "</Panel>";
    }
    return all;
}

// What a widget holds or shows in the sample of its style.
static std::string filled(const std::string& kind, const std::string& style) {
    const bool pictured = !lookOf(kind, style)["picture"].empty();
    if (kind == "Panel") return "><Text text='文字'/><Text style='strong' text='12'/></Panel>";
    if (kind == "Text") return " text='文字 128'/>";
    if (kind == "Image" && style == "title") return " text='文字'/>";
    if (kind == "Image") return pictured ? "/>" : " picture='res/icon/Item/item_8002.png'/>";
    if (style == "side" || style == "nav" || style == "medal") return " text='文字' picture='look/sign-bag'/>";
    if (kind == "Button") return pictured || style == "help" || style == "knob" ? "/>" : " text='确定'/>";
    if (kind == "TextField") return " width='160' hint='请输入'/>";
    if (kind == "LoadingBar") return " width='160' percent='60'/>";
    if (kind == "CheckBox") return " checked='true'/>";
    return " width='160' height='90' columns='2'><Panel style='card'/><Panel style='card'/></" + kind + ">";
}

static std::string styles() {
    std::string all, kind;
    for (const auto& [own, style] : themeStyles()) {
        if (kind != own) {
            if (!kind.empty()) all += "</Panel>";
            all += "<Text style='heading' text='" + own + "'/><Panel arrange='row' wrap='true' align='left' gap='10'>";
            kind = own;
        }
        all += "<Panel arrange='column' width='165'><Panel name='place' width='165' height='104'><" + own +
               " name='sample' style='" + style + "'" + filled(own, style) +
               "</Panel><Text style='note' align='center' text='" + style + "'/></Panel>";
    }
    return all + "</Panel>";
}

// Whatever is too large for its place is shown smaller, in its middle.
static void fit(Node& node) {
    if (node.name == "sample") {
        const Size own = node.size(), room = node.parent->size();
        const float scale =
            std::min({1.f, room.width / std::max(1.f, own.width), room.height / std::max(1.f, own.height)});
        node.setAnchor(.5f, .5f).setScale(scale).setPosition(room.width / 2, room.height / 2);
        return;
    }
    for (const auto& child : node.children) fit(*child);
}

PAGE(gallery) {
    Size size{1440, 4000};
    stage.setSize(size);
    const XmlFile file(
        "gallery", "<Layout><Panel style='page' align='top' gap='12' padding='24'><Panel name='heroes' height='560'/>" +
                       icons() + styles() + "</Panel></Layout>");
    Node& all = stage.root.add(readLayout(file)).setFill();
    stage.arrange();
    size.height -= all.children[0]->children.back()->toStage({0, 0}).y - 24;  // as high as its content
    stage.setSize(size);
    stage.arrange();
    fit(all);

    static constexpr const char* clips[] = {"holdon", "move",  "att",   "skill", "ultimateskill", "behit",
                                            "death",  "black", "linkg", "go",    "back",          "linkb"};
    for (int i = 0; i < 12; ++i) {
        const int model = 10000 * (1 + i % 5) + 1000 * (1 + i % 4) + 7 * i;
        Node& hero = all["heroes"].add(ClipPlayer::make(ClipKind::Body, std::to_string(model)));
        hero.setPosition(110 + float(i % 6) * 230, float(1 - i / 6) * 280 + 20).setScale(.42f);
        ClipPlayer::of(hero)->play(clips[i], true);
    }
}
