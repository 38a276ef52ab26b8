#pragma once
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"
#include "tables/ids.h"

using WordList = std::initializer_list<Words>;
std::string fillSlots(std::string_view text, WordList values);  // each "%s" and "%d" takes the next value; cannot fail
std::vector<std::string_view> splitText(std::string_view text, std::string_view mark);  // "a||b" at "|": a, "", b
std::string g_getStrById(TextId id, WordList values = {});
std::string g_getBigNumString(int64_t number);                // 3,480, 3.2万, 1.1亿: rounded down
std::optional<int64_t> g_wholeNumber(std::string_view text);  // of decimal digits alone; "" is 0
int64_t g_strRellen(std::string_view text);                   // number of letters
std::string g_str_i188n(const std::string& serverText);       // {"cn":"…","en":"…"} in the player's language

// The banned words are listed in res/banned_words.txt, one a line. Each deployment has its own file.
bool g_checkDesIsOk(std::string_view text);
bool filter_spec_chars(std::string_view name);  // true: a name has characters that aren't allowed, such as emoji
bool g_isHaveSpecialCharacters(std::string_view secret);  // true: a password has a letter that some keyboards lack
std::string withoutBanned(std::string_view text);  // for sending: replaces each letter of a banned word by a star

// Toasts. The screen UITipsList shows them.
void g_openTips(const Words&);
void g_showTipsById(TextId id, WordList values = {});
void g_showListTips(std::string_view richText);
extern std::function<void(const std::string&)> onToast;  // sees every toast
