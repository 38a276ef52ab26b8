#include "frame/services.h"

#include <ctime>

#include "cache/ShopCache.h"
#include "frame/ui_base.h"
#include "proto/item.h"

std::string GAME_NAME;
int64_t g_server_time = 0;
std::vector<std::string> shownToasts;

std::string g_getStrById(int64_t id, WordList values) {
    if (const auto row = g_tab<TAB_Describe>(id)) return fillSlots(row->s_Describe_cn, values);
    report({"no text ", id});
    return "";
}
std::string fillSlots(std::string_view text, WordList values) {
    std::string out;
    auto value = values.begin();
    for (size_t i = 0; i < text.size(); i++) {
        if (text.compare(i, 2, "%s") != 0) {
            out += text[i];
            continue;
        }
        if (value != values.end()) out += (value++)->text;
        i++;
    }
    return out;
}
std::string g_getBigNumString(int64_t n) {  // 3,480, 3.2万, 128.6万, 1.1亿; rounded down
    if (n < 10000)
        return n < 1000 ? std::to_string(n)
                        : std::to_string(n / 1000) + "," + std::to_string(1000 + n % 1000).substr(1);
    const int64_t unit = n < 100000000 ? 10000 : 100000000, tenths = n / (unit / 10);
    const std::string rest = tenths % 10 ? "." + std::to_string(tenths % 10) : "";
    return std::to_string(tenths / 10) + rest + (unit == 10000 ? "万" : "亿");
}
std::optional<int64_t> g_wholeNumber(std::string_view text) {
    int64_t number = 0;
    for (char c : text) {
        if (c < '0' || c > '9') return std::nullopt;
        number = std::min<int64_t>(number * 10 + (c - '0'), 1000000000000);
    }
    return number;
}
int64_t within(int64_t n, int64_t least, int64_t most) { return std::max(least, std::min(n, most)); }
std::string g_str_i188n(const std::string& text) { return text; }
int64_t globalValue(int64_t id) {
    if (const auto row = g_tab<TAB_GlobleValue>(id)) return row->Value;
    report({"no global value ", id});
    return 0;
}
void g_openTips(const Words& words) { shownToasts.push_back(words.text); }
void g_showTipsById(int64_t id, WordList values) { g_openTips(g_getStrById(id, values)); }
Color g_getColor(int64_t quality) { return {uint8_t(40 * quality), 120, 200}; }

std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count, int64_t) {
    auto icon = widgetFrom("res/ccs/ItemShow.csb");
    (*icon)["Image_icon"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(configid)->Icon, ".png"});
    (*icon)["Text_num"].setText(count ? g_getBigNumString(count) : "");
    return icon;
}
void g_showItemTips(Node& widget, int64_t configid) {
    widget.onTap([configid] { g_openDlgWithName("UITipsItem", DlgManager::_border, {{"configid", configid}}); });
}
void g_showItemNotEnough(int64_t configid, int64_t most, int64_t needed) {
    if (ShopCache->getFastByGoodData(configid))
        g_openDlgWithName("UIFastBuy", DlgManager::_window,
                          Value::list({configid, most ? Value(most) : Value(), needed ? Value(needed) : Value()}));
    else
        g_openDlgWithName("UIGetAway", DlgManager::_window, Value::list({configid}));
}
std::pair<int64_t, int64_t> g_getGuideNextId() { return {0, 0}; }
void g_award(const std::vector<item::Award>& award) {
    g_openDlgWithName("UIReward", DlgManager::_window, std::make_shared<std::vector<item::Award>>(award));
}
Date g_FormatUnixTime2Date(int64_t time) {
    const time_t t = time;
    const tm d = *localtime(&t);
    return {d.tm_year + 1900, d.tm_mon + 1, d.tm_mday, d.tm_hour, d.tm_min, d.tm_sec};
}
int64_t daysBetween(int64_t from, int64_t to) {
    const auto day = [](int64_t time) {
        const Date d = g_FormatUnixTime2Date(time);
        tm t{};
        t.tm_year = d.year - 1900, t.tm_mon = d.month - 1, t.tm_mday = d.day;
        return int64_t(timegm(&t)) / 86400;
    };
    return day(to) - day(from);
}
