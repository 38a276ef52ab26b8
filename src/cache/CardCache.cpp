#include "cache/CardCache.h"

#include "tables/local_data.h"

using namespace totem;

Module<CardState> CardCache;

RowOf<TAB_TotemLevel> cardLevel(const TotemCard& card, int64_t ahead) {
    static PairIndex<TAB_TotemLevel> levels(&TAB_TotemLevel::Type, &TAB_TotemLevel::Level);
    return levels(card.configid, card.lv + ahead);
}

RowOf<TAB_TotemGrade> cardGrade(const TotemCard& card, int64_t ahead) {
    static PairIndex<TAB_TotemGrade> grades(&TAB_TotemGrade::Type, &TAB_TotemGrade::Grade);
    return grades(card.configid, card.grade + ahead);
}

bool mustGradeUp(const TotemCard& card) { return cardGrade(card) && card.lv == cardGrade(card)->MaxLevel; }

GrowthStep cardStep(const TotemCard& card) {
    if (!cardLevel(card, 1) || (mustGradeUp(card) && !cardGrade(card, 1))) return {.top = true};
    return {(mustGradeUp(card) ? cardGrade(card)->u_Cost : cardLevel(card)->u_Cost).pairs()};
}

std::vector<List::Pair> cardSpent(const TotemCard& card) {
    std::vector<List::Pair> spent;
    const auto add = [&spent](const List& cost) {
        for (const List::Pair& price : cost.pairs()) spent.push_back(price);
    };
    for (const TAB_TotemLevel& row : g_tabSrc<TAB_TotemLevel>())
        if (row.Type == card.configid && row.Level < card.lv) add(row.u_Cost);
    for (const TAB_TotemGrade& row : g_tabSrc<TAB_TotemGrade>())
        if (row.Type == card.configid && row.Grade < card.grade) add(row.u_Cost);
    return spent;
}

CardState::CardState() {
    on([this](const MSG_TOTEM_LIST_RESP& answer) { info = answer.totem; });
    on([this](const MSG_TOTEM_LEVEL_RESP& answer) { updateTotem(answer.totem); });
    on([this](const MSG_TOTEM_GRADE_RESP& answer) { updateTotem(answer.totem); });
    on([this](const MSG_TOTEM_ATTACHE_RESP& answer) { updateTotem(answer.totem); });
    on([this](const MSG_TOTEM_DETTACH_RESP& answer) { updateTotem(answer.totem); });
    on([this](const MSG_TOTEM_RESOLVE_RESP& answer) { updateTotem(answer.totem); });
}

void CardState::updateTotem(const TotemCard& now) {
    for (TotemCard& card : info)
        if (card.configid == now.configid) card = now;
}

bool CardState::owns(int64_t configid) const {
    return std::any_of(info.begin(), info.end(),
                       [configid](const TotemCard& card) { return card.configid == configid; });
}

TotemCard CardState::getCard(int64_t configid) const {
    for (const TotemCard& card : info)
        if (card.configid == configid) return card;
    return {.configid = configid, .lv = 1, .grade = 1};
}

bool CardState::hasFree() const {
    return std::any_of(info.begin(), info.end(), [](const TotemCard& card) { return card.heroid == 0; });
}
