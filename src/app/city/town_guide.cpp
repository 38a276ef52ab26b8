#include "app/city/town_guide.h"

#include "cache/FightCache.h"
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

TownGuide::TownGuide(Node& city, TownLayers& layers, std::function<void(const std::string&)> bringIntoView)
    : _nodes(city), _layers(layers), _bringIntoView(std::move(bringIntoView)), _rests(g_manager->stage->now()) {
    for (size_t side = 0; side < 2; side++)
        _nodes[SIGNS[side]].onTap([this, side] { _bringIntoView(_beyond[side]); }).setDot(true, side ? -46 : -10, -8);
    g_manager->stage->setFilter(city, [this](const Touch& touch) {
        if (touch.phase == Touch::Began) touched();
        _rests = g_manager->stage->now();
        return true;
    });
}
void TownGuide::look() {
    if (g_IsInGuide() || g_main_task_id || !isUncovered(_nodes))
        _rests = g_manager->stage->now();
    else
        showOpened();
    drawSigns();
}

// Until the new building could be seen, a finger is meant for what stood there before the town moved.
static constexpr double SEEN = TownLayers::GLIDE + UnderFinger::SEEN;
void TownGuide::touched() {
    if (_moved < 0 || g_manager->stage->now() - _moved >= SEEN) return;
    _layers.glideBack();
    _moved = -1;
}
void TownGuide::showOpened() {
    constexpr double REST = 1;
    const std::string key = Words{"town_seen_at_level_", g_player.id}.text;
    const int64_t seen = GameUserDefault::getInteger(key), level = FightCache->seenLevel();
    const double now = g_manager->stage->now();
    if (seen == level || now - _rests < REST) return;
    const TAB_OpenShow* const latest = seen && _moved < 0 ? opened(seen) : nullptr;
    if (latest && _layers.placesFor(latest->s_BtnName)) {
        _moved = now;
        g_manager->underFinger.moved({});  // else a tap where he has tapped last would count for nobody
        return _bringIntoView(std::string(latest->s_BtnName));
    }
    GameUserDefault::setInteger(key, level);
    _moved = -1;
}
const TAB_OpenShow* TownGuide::opened(int64_t since) const {
    const TAB_OpenShow* latest = nullptr;
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
        const int64_t opens = row.u_OpenParms[0];
        const Node* const building = isBuilding(row) ? _nodes.find(row.s_BtnName) : nullptr;
        if (!building || !building->visible() || opens <= since || opens > FightCache->seenLevel()) continue;
        if (!latest || opens > int64_t(latest->u_OpenParms[0])) latest = &row;
    }
    return latest;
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
