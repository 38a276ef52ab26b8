#include "app/city/town_guide.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "platform/widgets/stage.h"
#include "tables/source.h"

static constexpr const char* SIGNS[] = {"Button_town_left", "Button_town_right"};

bool isBuilding(const TAB_OpenShow& row) { return row.Type == 4 || row.Type == 6; }

static bool isUncovered(const Node& city) {
    const Node* top = g_manager->stage->hit(city.centre());
    while (top && top != &city) top = top->parent;
    return top;
}

TownGuide::TownGuide(Node& city, std::function<void(const std::string&)> bringIntoView)
    : _nodes(city), _bringIntoView(std::move(bringIntoView)) {
    for (size_t side = 0; side < 2; side++)
        _nodes[SIGNS[side]].onTap([this, side] { _bringIntoView(_beyond[side]); }).setDot(true, side ? -46 : -10, -8);
}

void TownGuide::look() {
    if (!g_IsInGuide() && !g_main_task_id && isUncovered(_nodes)) showOpened();
    drawSigns();
}

void TownGuide::showOpened() const {
    const std::string key = Words{"town_seen_at_level_", g_player.id}.text;
    const int64_t seen = GameUserDefault::getInteger(key), level = g_player.lv;
    if (seen == level) return;
    GameUserDefault::setInteger(key, level);
    const TAB_OpenShow* latest = nullptr;
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
        const int64_t opens = row.u_OpenParms[0];
        const Node* const building = isBuilding(row) ? _nodes.find(row.s_BtnName) : nullptr;
        if (!building || !building->visible() || opens <= seen || opens > level) continue;
        if (!latest || opens > int64_t(latest->u_OpenParms[0])) latest = &row;
    }
    if (seen && latest) _bringIntoView(std::string(latest->s_BtnName));
}

void TownGuide::drawSigns() {
    for (std::string& building : _beyond) building.clear();
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
        const Node* const building = isBuilding(row) ? _nodes.find(row.s_BtnName) : nullptr;
        if (!building || !building->visible() || !building->dot().on) continue;
        const float x = building->centre().x;
        if (x < 0 || x > _nodes.size().width) _beyond[x > 0] = row.s_BtnName;
    }
    for (size_t side = 0; side < 2; side++) _nodes[SIGNS[side]].setVisible(!_beyond[side].empty() && !g_IsInGuide());
}
