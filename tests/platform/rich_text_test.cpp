#include "kit/rich_text.h"

#include "client.h"

static std::string described(std::string_view markup) {
    std::string all;
    for (const Run& run : richText(markup, {.link = [](const std::string&) {}})) {
        if (!all.empty()) all += "|";
        char color[8] = "";
        if (run.color.a) snprintf(color, sizeof color, "%02X%02X%02X:", run.color.r, run.color.g, run.color.b);
        all += std::string(color) + (run.underline ? "_" : "") + (run.italic ? "/" : "") + (run.tap ? "@" : "");
        all += run.node ? "widget" : run.picture.empty() ? run.text : "<" + run.picture + ">";
    }
    return all;
}

TEST(RichText, MixesColoursPicturesAndWidgets) {
    Client client;
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"128", "128"},
        {"可挑战#C(#0E8A54)3#C(#FFFFFF)次", "可挑战|0E8A54:3|次"},  // white is the label's own colour
        {"#C(#335778 L#335778 Ux P1)去看看", "335778:_/@去看看"},
        {"花#I(T0 U1)res/icon/Item/item_8002.png#C(#FFFFFF)50", "花|@<res/icon/Item/item_8002.png>|50"},
        {"#N(E)18#N()nothing", "widget"},
        {"#Q(#335778)any letter", "any letter"},
        // What only looks like a tag stays
        {"C#是语言 #a #C( #C(#335778", "C#是语言 #a #C( #C(#335778"},
        {"#C(#335778 (x) )a#b", "335778:a#b"},
        {"#C(green)a", "a"},
    };
    for (const auto& [markup, wanted] : cases) EXPECT_EQ(described(markup), wanted) << markup;
}

TEST(RichText, PlayersCantBringTags) {
    Client client;
    for (const char* name : {"#C(#FF0000)客服", "#I(T0)res/look/x.png", "a#", "##C(#FF0000)b"})
        EXPECT_EQ(described("#C(#335778)" + plainText(name) + "#C(#FFFFFF)："), "335778:" + std::string(name) + "|：");
}

TEST(RichText, ALinkTellsItsTarget) {
    Client client;
    std::string told;
    Node& label = client.stage().root.add(std::make_unique<Node>(Node::Kind::Text));
    label.name = "Text_link";
    label.setPosition(300, 300);
    setRich(label, "#C(#335778 Uguild)加入公会", {.link = [&](const std::string& target) { told = target; }});
    client.advance(.1);
    client.stage().touch(Touch::Began, label.centre());
    client.stage().touch(Touch::Ended, label.centre());
    client.advance(.1);
    EXPECT_EQ(told, "guild");
}
