#include "tables/text.h"

#include <cctype>

#include "tables/common.h"
#include "tables/shop.h"

std::string_view errorText(int64_t returncode) {
    const auto error = g_tab<TAB_Error>(returncode);
    return error->WhetherShow == 1 ? error->s_ErrorInformation : "";
}
std::string qualityTag(int64_t quality) {
    const auto color = g_tab<TAB_Color>(quality + 1);  // the first one is grey, for what has no quality
    return color ? "#C(#" + std::string(color->s_Color) + ")" : "";
}
std::string g_getCoinCharacterByCoin(std::string_view currency) {
    for (const TAB_Currency& row : g_tabSrc<TAB_Currency>())
        if (row.s_Kind == currency) return std::string(row.s_Sign);
    std::string code(currency);  // "EUR 5" where no sign is known
    for (char& letter : code) letter = char(toupper(uint8_t(letter)));
    return code.empty() ? code : code + " ";
}
RowOf<TAB_LoadingPic> loadingPicture(int64_t lv) {
    for (const TAB_LoadingPic& row : g_tabSrc<TAB_LoadingPic>())
        if (row.Type == 1 && lv >= row.LevelMin && lv <= row.LevelMax) return RowOf<TAB_LoadingPic>(&row);
    return g_tab<TAB_LoadingPic>(-1);
}
