// Everything that the look offers: the puppets, the families of icons in several qualities, and the styles that all
// screens share.
#include <algorithm>

#include "pages/page.h"
#include "platform/clips/clip_player.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "platform/xml.h"

static std::string icons() {
    static constexpr const char* FAMILIES[] = {"Item/item_8001", "Item/item_8002",          "Item/item_1003",
                                               "Item/item_3101", "Item/item_4001",          "Item/item_7002",
                                               "Item/item_9001", "Skill/skill_4",           "Box/box_2",
                                               "Item/item_8005", "HeroHead/herohead_31511", "HeroHead/herohead_13303",
                                               "Magic/magic_2",  "HeroHead/herohead_22516", "Support/support_head_3"};
    std::string all;
    for (int quality = 1; quality < 7; ++quality) {
        all += "<Panel arrange='row' gap='8'>";
        for (const std::string family : FAMILIES)
            all += "<Panel style='cell'><Image style='frame' picture='quality_bg_" + std::to_string(quality) +
                   ".png'/><Image style='icon' picture='res/icon/" + family + ".png'/></Panel>";
        all += "</Panel>";
    }
    return all;
}

// The content of the sample for a style.
static std::string filled(const std::string& kind, const std::string& style) {
    const bool pictured = !lookOf(kind, style)["picture"].empty();
    if (style == "header") return " width='420'/>";
    if (style == "window") return " width='300' height='180'/>";
    if (kind == "Text" && style == "title") return " text='文字' width='360'/>";
    if (kind == "Panel" && pictured) return "/>";
    if (kind == "Panel")
        return lookOf(kind, style)["width"].empty() ? " width='150'><Text text='文字'/></Panel>"
                                                    : "><Text text='文字'/></Panel>";
    if (kind == "Text" && lookOf(kind, style).font.size > 40) return " text='12'/>";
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
        const Look& look = lookOf(own, style);
        const bool holder = own == "Panel" || own.find("View") != own.npos;
        if (holder && look.box.empty() && look["picture"].empty()) continue;  // it only arranges
        if (kind != own) {
            if (!kind.empty()) all += "</Panel>";
            all += "<Text style='heading' text='" + own + "'/><Panel arrange='row' wrap='true' align='left' gap='10'>";
            kind = own;
        }
        all += "<Panel arrange='column' width='165'><Panel name='place' width='165' height='104'><" + own +
               " name='sample' style='" + style + "'" + filled(own, style) +
               "</Panel><Text size='19' align='center' text='" + style + "'/></Panel>";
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

namespace {
struct Night : Painter {
    void paint(Canvas& canvas, const Node& node) override {
        canvas.rounded({0, 0, node.size().width, node.size().height}, 0, *themeColor("n600"));
    }
};
}  // namespace

PAGE(gallery) {
    useTheme(XmlFile::stored("res/theme.xml"));  // without those of the features
    Size size{2160, 4000};
    stage.setSize(size);
    const XmlFile file(
        "gallery",
        "<Layout><Panel style='page' picture='' align='top' gap='12' padding='24'><Panel name='heroes' height='240'/>" +
            icons() + styles() + "</Panel></Layout>");
    stage.root.add(std::make_unique<Node>()).setFill().setPainter(std::make_unique<Night>());
    Node& all = stage.root.add(readLayout(file)).setFill();
    stage.arrange();
    size.height -= all.children[0]->children.back()->toStage({0, 0}).y - 24;  // as high as its content
    stage.setSize(size);
    stage.arrange();
    fit(all);

    static constexpr const char* CLIPS[] = {"holdon", "move",  "att",   "skill", "ultimateskill", "behit",
                                            "death",  "black", "linkg", "go",    "back",          "linkb"};
    static constexpr int MODELS[] = {11512, 22514, 33405, 44403, 51502, 13303,
                                     52905, 31511, 41511, 51301, 23509, 52925};
    for (int i = 0; i < 12; ++i) {
        Node& hero = all["heroes"].add(ClipPlayer::make(ClipKind::Body, std::to_string(MODELS[i])));
        hero.setPosition(90 + float(i) * 175 + (i == 6 ? 90 : 0), 20).setScale(.3f);  // the seventh falls to its left
        ClipPlayer::of(hero)->play(CLIPS[i], true);
    }
}
