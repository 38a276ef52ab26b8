#include "frame/frame.h"
#include "kit/rich_text.h"

// Lists what an action consumes, a row for each kind, and asks the player to agree. "UISureEatTips" is the version for
// feeding heroes. Opened with a list: the things, each {Quality, name, _type}, and the callback of OK.
class UISureTips : public UIBase {
    const bool eat;
    const Value things = _args[0], ok = _args[1];

public:
    explicit UISureTips(bool eat = false) : eat(eat) {}

private:
    void onInit() override {
        nodes["Button_sure"].onTap([this] {
            ok.call();
            close();
        });
        if (eat) {
            const std::string sure = textWith(0, 1646 /*获得%s×%s*/), cancel = textWith(0, 1647 /*获得金币×%s*/);
            if (!sure.empty()) nodes["Text_sure"].setText(sure);
            if (!cancel.empty()) nodes["Text_cancle"].setText(cancel);
        }
        nodes["ListView_1"].fill(rows(),
                                 [](Node& cell, const std::string& names) { setQuestion(cell["Text_des"], names); });
    }

    // Other screens use some of these texts, too. A text is left out if it has another number of slots than `slots`.
    static std::string textWith(int slots, TextId id) {
        const std::string_view text = g_tab<TAB_Describe>(id)->s_Describe_cn;
        for (size_t at = 0; (at = text.find("%s", at)) != text.npos; at += 2) slots--;
        return slots ? "" : std::string(text);
    }

    std::vector<std::string> rows() const {
        constexpr const char* INK = "#C(#3F3F3F)";
        const std::pair<int64_t, TextId> kinds[] = {{999, eat ? 1644 /*全部阵容*/ : 1286 /*%s将于%s离开*/},
                                                    {1, 1287 /*远征阵容*/},
                                                    {13, 1288 /*剩余%s次挑战，还有%s层未通…*/},
                                                    {10, 1289 /*是否花费%s%s购买1次挑战？*/}};
        std::vector<std::string> rows;
        for (const auto& [type, text] : kinds) {
            std::string names;
            for (const Value& thing : things.items()) {
                if (thing["_type"].toInt() != type) continue;
                const std::string_view color = g_tab<TAB_Color>(thing["Quality"].toInt())->s_Color;
                names +=
                    Words({names.empty() ? "" : ",", "#C(#", color, ")", plainText(thing["name"].toText()), INK}).text;
            }
            const std::string sentence = textWith(1, text);
            if (!names.empty()) rows.push_back(INK + (sentence.empty() ? names : fillSlots(sentence, {names})));
        }
        return rows;
    }
};
SAMPLE(UISureTips, Value::list({Value::list({{{"Quality", 5}, {"name", "月砂"}, {"_type", 999}},
                                             {{"Quality", 4}, {"name", "晨羽"}, {"_type", 999}},
                                             {{"Quality", 6}, {"name", "王者之剑"}, {"_type", 1}}})}))
SCREEN(UISureTips)
LAYOUT(UISureEatTips, "UISureTips")
SCREEN_AS(UISureTips, "UISureEatTips", true)
SAMPLE(UISureEatTips, sampleOf("UISureTips"))
