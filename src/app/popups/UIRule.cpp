#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// Explains a feature. g_openRule and g_openRuleText open it with a list: the row of TAB_Rule; a text with "|" between
// its paragraphs, which is shown in place of the row; a percentage for each paragraph of the row.
class UIRule : public UIBase {
public:
    explicit UIRule(int64_t titlePicture = 42) : _title(titlePicture) {}

private:
    struct Row {
        bool heading;
        std::string text;
    };

    const int64_t _title;
    const Value _rule = _args[0], _paragraphs = _args[1], _percents = _args[2];

    void onInit() override {
        nodes["Image_title"].setPicture({"res/icon/UITitle/title_", _title, ".png"});
        nodes["ListView_explain"].fill(rows(), [](Node& cell, const Row& row) {
            cell["Panel_title"].setVisible(row.heading);
            cell["Panel_explain"].setVisible(!row.heading);
            if (row.heading)
                cell["Text_title"].setText(row.text);
            else
                setRich(cell["Text_explain"], "#C(#333E5F)" + row.text);
        });
    }

    std::vector<Row> rows() const {
        std::vector<Row> all;
        if (_paragraphs) {
            const std::string text = _paragraphs.toText();
            all.push_back({true, g_getStrById(1252 /*规则说明*/)});
            for (const std::string_view part : splitText(text, "|")) all.push_back({false, std::string(part)});
            return all;
        }
        const int64_t id = _rule.is(Value::Kind::Text) ? g_wholeNumber(_rule.toText()).value_or(0) : _rule.toInt();
        int value = 0;
        for (const List group : g_tab<TAB_Rule>(id)->u_describeid)
            for (size_t i = 0; i < group.size(); i++) {
                const bool heading = i == 0 && (group.size() > 1 || _percents);
                if (_percents && !heading)
                    all.push_back({false, g_getStrById(group[i], {_percents[value++].toInt()}) + ".00%"});
                else
                    all.push_back({heading, g_getStrById(group[i])});
            }
        return all;
    }
};
SCREEN(UIRule)
SAMPLE(UIRule, Value::list({17}))
LAYOUT(UISupremeLevelDes, "UIRule")
SCREEN_AS(UIRule, "UISupremeLevelDes", 155)
SAMPLE(UISupremeLevelDes, Value::list({81}))
