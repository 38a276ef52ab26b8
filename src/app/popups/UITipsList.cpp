#include "frame/frame.h"
#include "kit/main_screens.h"
#include "kit/rich_text.h"
#include "platform/paint/color.h"
#include "platform/widgets/stage.h"

// The toasts: g_openTips and its kin open it. A new line comes in at the bottom and lifts the older ones; of more than
// three the oldest gives way. A page that has a widget of role "toasts" shows them there. setData takes `msg`, `rich`
// for rich text, `color` (RRGGBB) of a plain line, and `isHideBg` for lines without the dark band from now on.
class UITipsList : public UIBase {
    static constexpr size_t SHOW_MAX = 3;
    std::vector<Node*> showlist;  // oldest first

    void setData(const Value& line) override {
        Node& pattern = nodes["panel_text"];
        if (line["isHideBg"].toBool()) pattern["Image_tips"].setVisible(false);
        Node& shown = nodes["Panel_tips"].add(pattern.clone());
        const std::string text = wordsOf(line["msg"].toText());
        const bool rich = line["rich"].toBool();
        shown.name = (rich ? "rich " : "plain ") + text;
        shown.setVisible(true).setAnchor(.5f, 0);
        Node& words = shown["Text_des"];
        if (rich)
            setRich(words, text, {.outline = OUTLINE});
        else
            words.setText(text);
        if (const auto color = hexColor(line["color"].toText())) words.setColor(*color);
        const auto isSame = [&shown](Node* old) { return old->name == shown.name; };  // also has the same pictures
        const auto same = std::find_if(showlist.begin(), showlist.end(), isSame);
        if (same != showlist.end())
            take(**same);  // a repeated message replaces the former one
        else if (showlist.size() == SHOW_MAX)
            take(*showlist.front());
        showlist.push_back(&shown);
        g_manager->stage->arrange();
        if (showlist.size() == 1) findPlace(shown.size().height);
        constexpr float WIDEST = 590, SMALL = 20, HIGHEST = 58;  // longer words are smaller, in up to two rows
        if (words.size().width > WIDEST)
            words.setWrap(true).setFontSize(SMALL).setSize(WIDEST, std::min(HIGHEST, words.wanted(WIDEST).height));
        for (size_t i = 1; i <= showlist.size(); i++) rise(*showlist[i - 1], showlist.size() - i, 1 + .4 * double(i));
    }

    void findPlace(float line) {
        const Node* place = nullptr;
        if (Node* const page = topmostPage()) place = page->role("toasts");
        Node& lines = nodes["Panel_tips"];
        if (place) lines.setPosition(lines.position().x, place->centre().y - 1.5f * line);  // the lines rise by one row
    }

    // The levels 999 and 9999 mean that a place doesn't open at all. Such toasts get other words.
    static std::string wordsOf(const std::string& text) {
        if (text == g_getStrById(1621 /*%s级开启*/, {999})) return g_getStrById(161 /*暂未开放*/);
        if (text == g_getStrById(1621 /*%s级开启*/, {9999})) return g_getStrById(2253 /*敬请期待*/);
        return text;
    }

    void rise(Node& line, size_t row, double still) {
        const float height = line.size().height;
        line.stopAll();
        line.setOpacity(1).setPosition(nodes["Panel_tips"].size().width / 2, float(row) * height);
        line.run(sequence({moveBy({0, height}, .3), wait(still), fadeTo(0, .1), call([this, &line] {
                               take(line);
                               if (showlist.empty()) close();
                           })}));
    }

    void take(Node& line) {
        showlist.erase(std::find(showlist.begin(), showlist.end(), &line));
        line.remove();
    }

    static constexpr Color OUTLINE{0x15, 0x0F, 0x26};
};
SCREEN(UITipsList)
KIND(UITipsList, Always)
SAMPLE(UITipsList, {{"msg", "获得#C(#F69D1E)高级召唤券#C(#FFFFFF)×10"}, {"rich", true}})
