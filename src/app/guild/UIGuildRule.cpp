#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// The paragraphs of a row of TAB_Rule. Opened with a list that begins with the row's id.
class UIGuildRule : public UIBase {
    const int64_t rule = _args[0].toInt();

    void onInit() override {
        _args.ignore(1);
        std::vector<int64_t> paragraphs;
        for (const List entry : g_tab<TAB_Rule>(rule)->u_describeid) {
            if (entry.kind() == List::Number) paragraphs.push_back(entry);
            for (const List text : entry) paragraphs.push_back(text);
        }
        nodes["ListView_publicword"].fill(paragraphs, [](Node& cell, TextId text) {
            setRich(cell["Text_publicword"], "#C(#323B46)" + g_getStrById(text));
        });
    }
};
SAMPLE(UIGuildRule, Value::list({3}))
SCREEN(UIGuildRule)
