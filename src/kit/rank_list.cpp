#include "kit/rank_list.h"

#include "cache/player.h"
#include "frame/frame.h"

static Node& furnished(Node& widget, const char* part) {
    if (widget.children.empty()) widget.add(widgetFrom("res/ccs/RankList.csb", part));
    return widget;
}

void drawPlace(Node* medal, Node* label, int64_t place, const Words& words) {
    const bool best = medal && place >= 1 && place <= 3;
    if (medal) medal->setVisible(best).setPicture(best ? Words{"number_", place, ".png"} : Words(""));
    if (label) label->setVisible(!best).setText(words);
}

void drawPlace(Node& row, int64_t place) { drawPlace(row.role("medal"), row.role("place"), place, place); }

RankList::RankList(Node& area, TextId unranked, Wording value, Wording extra)
    : _area(area), _unranked(unranked), _value(std::move(value)), _extra(std::move(extra)) {
    if (Node* podium = area.role("podium")) furnished(*podium, "Panel_podium");
}

void RankList::drawEntry(Node& row, const Ranked& entry, Fn lookAtHead) const {
    drawPlace(row, entry.place);
    drawPlayer(row, entry.who, look ? std::move(lookAtHead) : nullptr);
    if (Node* value = row.role("value")) value->setText(_value ? _value(entry.value) : std::to_string(entry.value));
    if (Node* extra = row.role("extra"))
        extra->setText(_extra ? _extra(entry.extra) : std::to_string(entry.extra)).setVisible(_extra || entry.extra);
    if (Node* praise = row.role("praise")) praise->setText(entry.praise);
    if (Node* light = row.role("light")) light->setVisible(isMe(entry.who));
}

void RankList::drawPodium(const std::vector<Ranked>& rows) const {
    for (size_t place = 1; place <= 3; place++) {
        Node* const spot = _area.role(Words{"podium", place}.text);
        if (!spot) continue;
        const bool taken = place <= rows.size();
        Ranked nobody{.place = int64_t(place)};
        nobody.who.name = g_getStrById(620 /*虚位以待*/);
        const Ranked& entry = taken ? rows[place - 1] : nobody;
        drawEntry(*spot, entry, taken ? Fn([this, entry] { look(entry); }) : nullptr);
        for (const char* role : {"head", "level", "power", "guild", "value", "praise"})
            if (Node* widget = spot->role(role)) widget->setVisible(taken);
        if (taken && more) more(*spot, rows[place - 1]);
    }
}

void RankList::draw(const std::vector<Ranked>& rows, const Ranked* own) {
    drawPodium(rows);
    if (Node* none = _area.role("none")) none->setVisible(rows.empty());
    if (Node* list = _area.role("ranks"))
        list->fill(rows, [this](Node& cell, const Ranked& entry) {
            drawEntry(furnished(cell, "Panel_rank_row"), entry, [this, entry] { look(entry); });
            if (more) more(cell, entry);
        });

    Node* const ownRow = _area.role("own");
    if (!ownRow) return;
    Ranked me = own ? *own : Ranked{.value = unrankedValue};
    const auto listed = std::find_if(rows.begin(), rows.end(), [](const Ranked& row) { return isMe(row.who); });
    if (!own && listed != rows.end()) me = *listed;
    me.who = ownCard();
    me.who.server.clear();
    const auto lookAtSelf = [] { g_look_other_player(g_player.id); };
    drawEntry(furnished(*ownRow, "Panel_rank_row"), me, ownHead ? Fn(lookAtSelf) : nullptr);
    if (Node* place = ownRow->role("place"); place && me.place <= 0 && _unranked)
        place->setText(g_getStrById(_unranked));
}

void RankList::drawWaiting() {
    draw({});
    if (Node* none = _area.role("none")) none->setVisible(false);
    if (Node* list = _area.role("ranks")) list->setText("");
}
