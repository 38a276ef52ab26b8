#include "frame/frame.h"

// One toast that folds away. setData takes a list: a text and what its "%s" stand for, one by one or as one list.
class UITips : public UIBase {
    void setData(const Value& said) override {
        nodes["Text_des"].setText(filled(said));
        nodes["Image_tips"].run(sequence({wait(.5), scaleTo(1, .001f, .3), call([this] { close(); })}));
    }

    // If there is a value more than slots, it is appended to the text.
    static std::string filled(const Value& said) {
        const bool inList = said[1].is(Value::Kind::List);
        const std::string text = said[0].toText();
        if (said.size() < 2) return text;
        std::string out;
        size_t at = 0;
        for (int i = 0;; i++) {
            const size_t slot = text.find("%s", at);
            out.append(text, at, slot - at).append((inList ? said[1][i] : said[i + 1]).toText());
            if (slot == text.npos) return out;
            at = slot + 2;
        }
    }
};
SCREEN(UITips)
SAMPLE(UITips, Value::list({"获得%s", "高级召唤券"}))
