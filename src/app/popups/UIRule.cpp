#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// Explains a feature. g_openRule and g_openRuleText open it with a list: the row of TAB_Rule; a text with "|" between
// its paragraphs, which is shown in place of the row; a percentage for each paragraph of the row.
class UIRule : public UIBase {
public:
    explicit UIRule(int64_t titlePicture = 42) : title(titlePicture) {}

private:
    struct Row {
        bool heading;
        std::string text;
    };

    const int64_t title;
    const Value rule = _args[0], paragraphs = _args[1], percents = _args[2];

    void onInit() override {
        nodes["Image_title"].setPicture({"res/icon/UITitle/title_", title, ".png"});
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
        if (paragraphs) {
            const std::string text = paragraphs.toText();
            all.push_back({true, g_getStrById(1252)});
            for (const std::string_view part : splitText(text, "|")) all.push_back({false, std::string(part)});
            return all;
        }
        const int64_t id = rule.is(Value::Kind::Text) ? g_wholeNumber(rule.toText()).value_or(0) : rule.toInt();
        int value = 0;
        for (const List group : g_tab<TAB_Rule>(id)->u_describeid)
            for (size_t i = 0; i < group.size(); i++) {
                const bool heading = i == 0 && (group.size() > 1 || percents);
                if (percents && !heading)
                    all.push_back({false, g_getStrById(group[i], {percents[value++].toInt()}) + ".00%"});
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
