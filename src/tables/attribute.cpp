#include "tables/attribute.h"

#include <algorithm>
#include <cmath>

#include "tables/common.h"
#include "tables/skill.h"

std::string attributeText(int64_t id, int64_t value, bool percentUnlessPlain) {
    const int64_t form = g_tab<TAB_Attribute>(id)->Percent;
    if (percentUnlessPlain ? form == 1 : form != 2) return std::to_string(value);
    const int64_t rest = std::abs(value % 100);  // 250 is 2.5%
    std::string text = (value < 0 ? "-" : "") + std::to_string(std::abs(value / 100));
    if (rest) text += "." + std::to_string(rest / 10);
    if (rest % 10) text += std::to_string(rest % 10);
    return text + "%";
}

int64_t heroPower(const std::vector<List::Pair>& attributes) {
    double power = 0;
    for (auto [id, value] : attributes) {
        double counted = double(value);
        if (id == 102) counted = -counted * 150 / 100;
        if (id == 105) counted = -(counted - 10000);  // every fighter has this value at the start, so it adds no power
        if (id == 106) counted = counted - 15000;
        power += counted * g_tab<TAB_Attribute>(id)->f_FightValue;
    }
    return int64_t(std::floor(power));
}

int64_t treasurePower(const std::vector<List::Pair>& attributes, const std::vector<int64_t>& skills) {
    double power = 0;
    for (auto [id, value] : attributes) power += double(value) * g_tab<TAB_Attribute>(id)->f_FightValue;
    for (int64_t skill : skills) power += double(g_tab<TAB_Skill>(skill)->ScoreAdd);
    return int64_t(std::floor(power));
}

int64_t g_getEquipScore(int64_t configid) {
    double score = 0;
    for (auto [id, value] : g_tab<TAB_Item>(configid)->u_AttributeID.pairs())
        score += double(value) * g_tab<TAB_Attribute>(id)->f_Score;
    return int64_t(std::floor(score));
}

std::vector<List::Pair> treasureAttributes(const std::vector<List::Pair>& attributes) {
    std::vector<List::Pair> shown;
    for (const List::Pair& each : attributes)
        if (g_tab<TAB_Attribute>(each.id)->Display == 1) shown.push_back(each);
    std::sort(shown.begin(), shown.end(), [](const List::Pair& a, const List::Pair& b) {
        const bool mainA = a.id >= 18 && a.id <= 21, mainB = b.id >= 18 && b.id <= 21;
        return mainA != mainB ? mainA : a.id < b.id;
    });
    return shown;
}
