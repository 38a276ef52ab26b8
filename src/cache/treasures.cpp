#include "cache/treasures.h"

#include <algorithm>
#include <map>

#include "frame/texts.h"
#include "tables/common.h"

std::string treasureName(int64_t configid) {
    const std::string grade =
        g_getStrById(2773 /*凡品*/ + std::clamp<int64_t>(g_tab<TAB_Treasure>(configid)->Grade, 1, 3) - 1);
    return Words{"[", grade, "]", g_tab<TAB_Item>(configid)->s_Name}.text;
}

std::string suitName(int64_t kind) { return kind > 0 ? g_getStrById(2630 /*晨露*/ + kind - 1) : ""; }
std::string suitPicture(int64_t kind) { return Words{"res/icon/UITreasureSuit/treasuresuit_", kind, ".png"}.text; }

std::vector<SuitStep> suitSteps(int64_t kind, int64_t star) {
    std::vector<SuitStep> steps;
    for (const TAB_TreasureSuitAtt& row : g_tabSrc<TAB_TreasureSuitAtt>()) {
        if (row.Type != kind || row.Star != star) continue;
        for (const List step : row.u_SuitAtt) steps.push_back({step[0], step[1], step[2], step[3]});
        break;
    }
    return steps;
}

std::vector<ActiveSuit> activeSuits(const std::vector<int64_t>& wornConfigids) {
    std::map<int64_t, ActiveSuit> worn;
    for (const int64_t configid : wornConfigids) {
        const auto piece = g_tab<TAB_Treasure>(configid);
        if (!piece) continue;
        ActiveSuit& suit = worn[piece->Type];
        suit = {piece->Type, suit.pieces ? std::min(suit.star, piece->Star) : piece->Star, suit.pieces + 1};
    }
    std::vector<ActiveSuit> active;
    for (const TAB_TreasureSuitAtt& row : g_tabSrc<TAB_TreasureSuitAtt>()) {
        const auto suit = worn.find(row.Type);
        if (suit == worn.end() || suit->second.star != row.Star) continue;
        const int64_t pieces = suit->second.pieces, first = row.u_SuitAtt[0][0], second = row.u_SuitAtt[1][0];
        if (pieces >= first) active.push_back({row.Type, row.Star, pieces == second ? second : first});
    }
    return active;
}

// One text contains the caption and the line. The caption ends before the first "%s".
static std::string_view suitText() { return g_tab<TAB_Describe>(2478 /*已激活:%s星 %s套装 · %s件*/)->s_Describe_cn; }
static size_t captionLength() { return std::min(suitText().find('%'), suitText().size()); }

std::string activeSuitCaption() {
    std::string caption(suitText().substr(0, captionLength()));
    if (!caption.empty() && caption.back() == ':') caption.replace(caption.size() - 1, 1, "：");
    return caption;
}

std::string activeSuitLine(const ActiveSuit& suit) {
    return fillSlots(suitText().substr(captionLength()), {suit.star, suitName(suit.kind), suit.pieces});
}
