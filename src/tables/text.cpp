#include "tables/text.h"

#include <cctype>

#include "tables/shop.h"

std::string g_getCoinCharacterByCoin(std::string_view currency) {
    for (const TAB_Currency& row : g_tabSrc<TAB_Currency>())
        if (row.s_Kind == currency) return std::string(row.s_Sign);
    std::string code(currency);  // "EUR 5" where no sign is known
    for (char& letter : code) letter = char(toupper(uint8_t(letter)));
    return code.empty() ? code : code + " ";
}
