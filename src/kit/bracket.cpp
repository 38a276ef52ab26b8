#include "kit/bracket.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr Size CARD{196, 92};
constexpr float LINE = 4, TO_ROW = 21;  // from the middle of a card to one of its names

struct Tree {
    Node& area;
    size_t depth;

    Point leftMiddle(size_t round, size_t index) const {
        const float width = area.arrangement().width, height = area.arrangement().height;
        const float step = std::min((width - CARD.width) / float(std::max<size_t>(depth - 1, 1)), CARD.width * 1.5f);
        const float margin = (width - CARD.width - step * float(depth - 1)) / 2;
        const float share = height / float(size_t(1) << (depth - 1 - round));
        return {margin + step * float(round), height - share * (float(index) + .5f)};
    }

    void stroke(Point from, Point to, bool lit) const {
        area.add(std::make_unique<Node>(), -1)
            .setStyle(lit ? "bracket.won" : "bracket.line")
            .setSize(std::abs(to.x - from.x) + LINE, std::abs(to.y - from.y) + LINE)
            .setPosition(std::min(from.x, to.x) - LINE / 2, std::min(from.y, to.y) - LINE / 2);
    }

    // Draws the line to the next round. It begins at the winner's name, or in the middle while there is no winner.
    void link(size_t round, size_t index, std::optional<bool> attackerWon) const {
        Point from = leftMiddle(round, index), to = leftMiddle(round + 1, index / 2);
        from.x += CARD.width;
        if (attackerWon) from.y += *attackerWon ? TO_ROW : -TO_ROW;
        to.y += index % 2 ? -TO_ROW : TO_ROW;
        const float bend = (from.x + to.x) / 2;
        const bool lit = attackerWon.has_value();
        stroke(from, {bend, from.y}, lit);
        stroke({bend, from.y}, {bend, to.y}, lit);
        stroke({bend, to.y}, to, lit);
    }
};

void drawSide(Node& box, const PlayerCard& who, bool decided, bool won) {
    box["Text_fight_player"]
        .setText(who.name.empty() ? "???" : nameWithServer(who))
        .setOpacity(decided && !won ? .5f : 1);
    box["Image_condition"].setPicture({"ui_arenahigh_", !decided ? 4 : won ? 3 : 5, ".png"});
}
}  // namespace

void drawBracket(Node& area, const Rounds& rounds, const MatchTest& decided,
                 const std::function<void(const Match&)>& look) {
    area.clear();
    const Tree tree{area, rounds.size()};
    int number = 0;
    for (size_t round = 0; round < rounds.size(); round++)
        for (size_t index = 0; index < rounds[round].size(); index++) {
            const Match& match = rounds[round][index];
            const bool over = match && decided(match), last = round + 1 == rounds.size();
            const Point at = tree.leftMiddle(round, index);
            Node& card = area.add(widgetFrom("res/ccs/Bracket.csb", "Panel_match"));
            card.name = Words{"Panel_match_", ++number}.text;
            card.setSize(CARD.width, CARD.height).setPosition(at.x, at.y - CARD.height / 2);
            drawSide(card["Panel_player_left"], match.atk.who, over, match.attackerWon);
            drawSide(card["Panel_player_right"], match.def.who, over, !match.attackerWon);
            card["Button_lookup"].setVisible(over).onTap([look, match] { look(match); });
            card["Image_cup"].setVisible(last).setGrey(!over);
            if (!last) tree.link(round, index, over ? std::optional(match.attackerWon) : std::nullopt);
        }
}
