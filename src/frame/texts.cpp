#include "frame/texts.h"

#include <algorithm>

#include "frame/dlg_manager.h"
#include "frame/edition.h"
#include "frame/ui_base.h"
#include "platform/device/files.h"
#include "platform/text/text.h"
#include "platform/text/utf8.h"
#include "tables/common.h"

std::string fillSlots(std::string_view text, WordList values) {
    std::string out;
    auto value = values.begin();
    for (size_t i = 0; i < text.size(); i++) {
        const char kind = text[i] == '%' && i + 1 < text.size() ? text[i + 1] : 0;
        if (kind == 's' || kind == 'd') {
            if (value != values.end()) out += (value++)->text;
            i++;
        } else {
            out += text[i];
            if (kind == '%') i++;
        }
    }
    return out;
}

std::vector<std::string_view> splitText(std::string_view text, std::string_view mark) {
    std::vector<std::string_view> parts;
    for (size_t at; (at = text.find(mark)) != text.npos; text.remove_prefix(at + mark.size()))
        parts.push_back(text.substr(0, at));
    parts.push_back(text);
    return parts;
}

std::string g_getStrById(TextId id, WordList values) {
    if (const auto row = g_tab<TAB_Describe>(id)) return fillSlots(row->s_Describe_cn, values);
    report({"no text ", id});
    return "";
}

std::string g_getBigNumString(int64_t n) {
    if (n < 0) return "-" + g_getBigNumString(n == INT64_MIN ? INT64_MAX : -n);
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

static bool beginsLetter(char byte) { return (byte & 0xc0) != 0x80; }
int64_t g_strRellen(std::string_view text) { return std::count_if(text.begin(), text.end(), beginsLetter); }

std::string g_str_i188n(const std::string& text) {
    if (text.compare(0, 1, "{") != 0) return text;
    const Value marked = strToTable(text);
    const std::string language = g_language.compare(0, 2, "zh") == 0 ? "cn" : g_language;
    for (const std::string& mark : {language, std::string("cn"), std::string("en")})
        if (marked.has(mark)) return marked[mark].toText();
    return text;
}

// --- banned words --------------------------------------------------------------------------------------------------
bool filter_spec_chars(std::string_view name) {
    static constexpr std::pair<char32_t, char32_t> LETTERS[] = {
        {'0', '9'},       {'A', 'Z'},       {'a', 'z'},       {0xB7, 0xB7},       // the dot within foreign names
        {0xC0, 0x52F},    {0xE00, 0xE7F},   {0x1E00, 0x1EFF}, {0x3041, 0x30FF},   // Latin to Cyrillic, Thai, kana
        {0x3400, 0x4DBF}, {0x4E00, 0x9FFF}, {0xAC00, 0xD7A3}, {0x20000, 0x323AF}  // Chinese, Korean
    };
    for (size_t at = 0; at < name.size();) {
        const char32_t letter = letterAt(name, at);
        if (std::none_of(std::begin(LETTERS), std::end(LETTERS),
                         [letter](const auto& range) { return letter >= range.first && letter <= range.second; }))
            return true;
    }
    return false;
}

bool g_isHaveSpecialCharacters(std::string_view secret) {
    return std::any_of(secret.begin(), secret.end(), [](char c) { return c <= ' ' || c > '~'; });
}

static std::string bannedWords() {
    std::string list = readFile("res/banned_words.txt");
    if (const size_t broken = brokenLetter(list); broken != list.npos) {
        const auto line = 1 + std::count(list.begin(), list.begin() + ptrdiff_t(broken), '\n');
        report({g_getdecode("res/banned_words.txt"), ":", line, ": the text is not UTF-8"});
    }
    return list;
}

std::string withoutBanned(std::string_view text) {
    std::string clean(text);
    const std::string list = bannedWords();
    for (size_t at = 0, end; (at = list.find_first_not_of("\r\n", at)) != list.npos; at = end) {
        end = std::min(list.find_first_of("\r\n", at), list.size());
        const std::string word = list.substr(at, end - at), stars(size_t(g_strRellen(word)), '*');
        for (size_t found = 0; (found = clean.find(word, found)) != clean.npos; found += stars.size())
            clean.replace(found, word.size(), stars);
    }
    return clean;
}

bool g_checkDesIsOk(std::string_view text) { return withoutBanned(text) == text; }

// --- toasts --------------------------------------------------------------------------------------------------------
std::function<void(const std::string&)> onToast;

static void toast(const std::string& text, bool rich) {
    // The second tap of a double tap may be refused only because the first one has succeeded. So it shows no toast.
    if (g_manager->isSecondTap()) return;
    if (onToast) onToast(text);
    g_openDlgWithName("UITipsList", DlgManager::_tips, {}, 1000000).setData({{"msg", text}, {"rich", rich}});
}

void g_openTips(const Words& words) { toast(words.text, false); }
void g_showListTips(std::string_view richText) { toast(std::string(richText), true); }
void g_showTipsById(TextId id, WordList values) { g_openTips(g_getStrById(id, values)); }
