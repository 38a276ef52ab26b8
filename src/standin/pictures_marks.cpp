// Cells, stars, and the marks of camps, professions and ranks.
#include <algorithm>

#include "platform/widgets/theme.h"
#include "standin/drawn_stars.h"
#include "standin/picture_family.h"
#include "tables/lineup.h"

static Drawing cell(const Wanted& wanted, float density) {
    const int64_t quality = std::clamp<int64_t>(wanted.number > 99 ? wanted.number - 99 : wanted.number, 0, 7);
    const Inks inks{{{"quality", themeColor("quality" + std::to_string(quality)).value_or(Color{})}}};
    PictureSheet sheet(120, 120, density);
    if (wanted.family.find("frame") != std::string::npos) {
        sheet.group("cell-frame", 0, 0, 1, inks);
    } else {
        sheet.group("cell", 0, 0, 1, inks);
        if (quality >= 4) sheet.group("cell-rays", 0, 0, 1);
    }
    if (quality >= 5) sheet.group("cell-gems", 0, 0, 1);
    return sheet.take();
}

static void drawCamp(PictureSheet& sheet, int64_t camp, Point at, float size) {
    if (camp < 1 || camp > 5) return sheet.group("mark-camps", at.x, at.y, size);
    const std::string number = std::to_string(camp);
    const Inks inks{{{"ground", themeColor("camp" + number).value_or(Color{})}, {"sign", {0xFF, 0xFB, 0xEA}}}};
    sheet.group("mark-camp", at.x, at.y, size, inks);
    sheet.group("camp-" + number, at.x, at.y, .56f * size, inks);
}

static Drawing campMark(int64_t camp, float density) {
    PictureSheet sheet(104, 108, density);
    drawCamp(sheet, camp, {52, 52}, 1);
    return sheet.take();
}

PICTURES(cells, "quality*") { return cell(wanted, density); }

PICTURES(heroCells, "ui_myhero") {
    return wanted.number > 99 && wanted.number < 107 ? cell(wanted, density) : Drawing();
}

PICTURES(stars, "stars-*") { return drawnStars(wanted.number, density); }

// From 7 on they are the badges of several camps that give a bonus together.
PICTURES(camps, "race") {
    const auto badges = g_tabSrc<TAB_Formation>([&](const TAB_Formation& row) { return row.Icon == wanted.number; });
    if (badges.empty() || badges[0]->u_Race.size() < 2) return campMark(wanted.number, density);
    static const std::vector<Point> spots[] = {{{72, 72}, {32, 32}},
                                               {{74, 72}, {30, 72}, {74, 30}}};  // by their counts
    const List camps = badges[0]->u_Race;
    const std::vector<Point>& used = spots[camps.size() > 2];
    PictureSheet sheet(104, 108, density);
    for (size_t i = 0; i < used.size(); i++) drawCamp(sheet, camps[i], used[i], .6f);
    return sheet.take();
}

PICTURES(doubled, "double") { return drawnBadge(U"×2", themeColor("r500").value_or(Color{}), density); }

PICTURES(medals, "number", "rank") {
    if (wanted.number < 1 || wanted.number > 3) return {};
    return tightPicture("medal-" + std::to_string(wanted.number), density, false);
}

// A feature that needs another of these names it in res/look/: <Picture name="common_412" groups="sign-rank"/>.
PICTURES(common, "common") {
    const int64_t number = wanted.number;
    if (number >= 28 && number <= 31)
        return tightPicture("mark-profession" + std::to_string(number - 27), density, false);
    if (number >= 32 && number <= 37) return campMark(number - 32, density);
    if (number >= 358 && number <= 360) {  // grades of treasures
        static constexpr std::u32string_view GRADES[] = {U"Ⅰ", U"Ⅱ", U"Ⅲ"};
        const size_t grade = size_t(number - 358);
        return drawnBadge(GRADES[grade], themeColor("quality" + std::to_string(grade + 3)).value_or(Color{}), density);
    }
    static constexpr std::pair<int, const char*> MARKS[] = {// won, lost, better, worse, fallen
                                                            {244, "mark-tick"},
                                                            {245, "mark-cross"},
                                                            {209, "mark-up"},
                                                            {210, "mark-down"},
                                                            {203, "mark-cross"}};
    for (const auto& [own, mark] : MARKS)
        if (number == own) return tightPicture(mark, density, false);
    return {};
}
