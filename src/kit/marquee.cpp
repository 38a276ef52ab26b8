#include "kit/marquee.h"

#include <algorithm>

#include "frame/frame.h"
#include "kit/rich_text.h"
#include "platform/widgets/notch.h"
#include "tables/player.h"
#include "tables/text.h"

void runLine(Node& label, std::string_view line, Fn then) {
    constexpr double CROSSING = 4;
    const Size window = label.parent->size();
    setRich(label, line, {.outline = {19, 19, 19}});
    const float width = label.setSize(-1, -1).wanted().width, way = width + window.width;
    const Point start{window.width, window.height / 2};
    label.setSize(width, -1).setAnchor(0, .5f).setPosition(start);
    label.run(sequence({moveBy({-way, 0}, CROSSING * way / window.width), call([&label, start, then = std::move(then)] {
                            label.setPosition(start);
                            then();
                        })}));
}

void placeLine(Node& line, bool second) {
    constexpr float UNDER_HOLDINGS = 66, BESIDE = 8;
    UIBase* const bar = g_manager->find("UIMainHomeTitle");
    const Size screen = line.parent->size(), own = line.size();
    const float above = notchHeight + (bar && bar->root().visible() ? UNDER_HOLDINGS : 0) + (second ? own.height : 0);
    line.setPosition(screen.width - own.width - BESIDE, screen.height - above - own.height);
}

bool isSummonShown() {
    static constexpr const char* SCREENS[] = {"UIObtain", "UIObtainNew", "UICallShow", "UICallNew"};
    return std::any_of(std::begin(SCREENS), std::end(SCREENS), [](auto name) { return g_manager->find(name); });
}

std::string bulletinLine(int64_t configid, const std::string& content) {
    const std::string_view text = g_tab<TAB_WorldBulletin>(configid)->s_PublicNotice;
    if (text.empty()) return content;
    const std::vector<std::string_view> values = splitText(content, "=");
    std::vector<std::string_view> pieces = splitText(text, "%s");
    pieces.resize(std::max(pieces.size(), values.size() + 1));
    std::string line;
    for (size_t i = 0; i < values.size(); i++) {
        const bool last = i + 1 == values.size();
        line += pieces[i];
        const auto item = values[i].empty() ? std::nullopt : g_wholeNumber(values[i]);
        if (last && item && (configid == 1 || configid == 2)) {  // in these templates the last value is an item
            const auto row = g_tab<TAB_Item>(*item);
            return line.append(g_tab<TAB_Color>(row->Quality + 1)->s_Color).append(pieces[i + 1]).append(row->s_Name);
        }
        line += plainText(values[i]);
        if (last) line += pieces[i + 1];
    }
    return line;
}
