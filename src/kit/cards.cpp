#include "kit/cards.h"

#include "cache/CardCache.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "frame/state.h"
#include "kit/icon.h"

totem::Totem cardOf(const Value& given) {
    return given.holds<totem::Totem>() ? *given.to<totem::Totem>() : fromValue<totem::Totem>(given);
}

std::vector<const TAB_TotemGrade*> cardGrades(int64_t configid) {
    return g_tabSrc<TAB_TotemGrade>([configid](const TAB_TotemGrade& row) { return row.Type == configid; });
}

int64_t cardQuality(const totem::Totem& card) {
    const auto grade = cardGrade(card);
    return grade ? grade->Quality : 3;
}

Attributes cardAttributes(const totem::Totem& card) {
    Attributes all;
    const auto add = [&all](const List& pairs) {
        for (const Attribute& one : attributesOf(pairs.pairs())) all.push_back(one);
    };
    for (const TAB_TotemLevel& row : g_tabSrc<TAB_TotemLevel>())
        if (row.Type == card.configid && row.Level <= card.lv) add(row.u_Attitude);
    for (const TAB_TotemGrade* row : cardGrades(card.configid))
        if (row->Grade <= card.grade) add(row->u_Attitude);
    return total(all);
}

std::unique_ptr<Node> cardIcon(const totem::Totem& card) {
    return itemIcon(g_tab<TAB_Totem>(card.configid)->Icon, {.quality = cardQuality(card)});
}

void openCardDetails(const totem::Totem& card) {
    g_openDlgWithName("UITipsCard", DlgManager::_tips, {{"data", toValue(card)}});
}
