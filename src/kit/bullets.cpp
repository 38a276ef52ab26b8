#include "kit/bullets.h"

#include <algorithm>
#include <cstdlib>

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/blank.h"
#include "kit/items.h"
#include "tables/common.h"
#include "tables/competition.h"

static constexpr TextId SEND = 314 /*发送*/;

BulletPopup::BulletPopup(const Bullets& bullets, Rules rules)
    : _bullets(bullets),
      _rules(rules),
      _sentBefore(bullets.sent),
      _rest(nodes["Button_sure"], nodes["Text_sure"], g_getStrById(SEND), [](int64_t left) {
          return Words{g_getStrById(SEND), left};
      }) {}

void BulletPopup::onInit() {
    nodes["Text_1"].setText(g_getStrById(_rules.tooLong, {_rules.longest}));
    nodes["Text_cost_coin"].setText(g_getBigNumString(_rules.cost));
    nodes["Button_sure"].onTap([this] { sendSorvMsg(); });
    _rest.start(_bullets.blockedUntil - deviceTime());
}

void BulletPopup::update() {
    if (_bullets.sent != _sentBefore) close();
}

void BulletPopup::sendSorvMsg() {
    const std::string text = nodes["TextField_notice_des"].text();
    const int64_t length = isBlank(text) ? 0 : g_strRellen(text);
    if (_rest.running()) return g_openTips("发送太频繁，请稍后再试");
    if (g_player.gold < _rules.cost) return g_showItemNotEnough(GOLD);
    if (!length || length > _rules.longest)
        return g_showTipsById(length ? _rules.tooLong : _rules.empty, {_rules.longest});
    if (!g_checkDesIsOk(text)) return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
    post(text);
}

BulletLayer::BulletLayer(const Bullets& bullets, double slowness)
    : _bullets(bullets), _slowness(slowness), _known(bullets.list.size()), _luck(uint32_t(g_server_time)) {
    needPlayUIAction = false;
}

void BulletLayer::onInit() {
    constexpr double APART = 4;
    delayFunc([this] { launchNext(); });  // when the area has its size
    _root.every(APART, [this] { launchNext(); });
}

void BulletLayer::update() {
    constexpr size_t AT_ONCE = 5;
    const size_t count = _bullets.list.size();
    if (Node* strip = _root.role("strip")) strip->setVisible(count > 0);
    for (size_t index = std::max(_known, count - std::min(count, AT_ONCE)); index < count; index++)
        launch(_bullets.list[index]);
    _known = count;
}

// The right end of the last comment. It lies beyond the area until the whole comment has come in.
float BulletLayer::end() {
    const Node& area = nodes["Panel_sorvendi"];
    if (area.children.empty()) return 0;
    Node& last = *area.children.back();
    return last.position().x + last.wanted().width;
}

void BulletLayer::launchNext() {
    if (end() > nodes["Panel_sorvendi"].size().width) return;
    if (_next >= _bullets.list.size()) _next = 0;
    if (!_bullets.list.empty()) launch(_bullets.list[_next++]);
}

Color BulletLayer::anyColor() {
    const auto rows = g_tabSrc<TAB_SorvendiColor>();
    if (!rows.size()) return {};
    const unsigned long rgb = strtoul(std::string(rows[oneOf(rows.size())].s_Color).c_str(), nullptr, 16);
    return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)};
}

// Prefers the first rows, which are the fastest.
double BulletLayer::anyCrossingTime() {
    constexpr double SHORTEST = 1;
    const auto rows = g_tabSrc<TAB_SorvendiSpeed>();
    if (!rows.size()) return SHORTEST;
    return std::max(SHORTEST, atof(std::string(rows[oneOf(oneOf(rows.size()) + 1)].s_Speed).c_str()));
}

// All comments fly in one line. None is faster than the one before it, so they never overlap. If the queue is long, a
// comment is skipped and comes later in its turn. The player's own comment removes those that still wait.
void BulletLayer::launch(const Bullets::Bullet& bullet) {
    constexpr float GAP = 40, QUEUE = 2000;
    Node& area = nodes["Panel_sorvendi"];
    const float wide = area.size().width;
    const bool own = bullet.playerid == g_player.id;
    while (own && !area.children.empty() && area.children.back()->position().x >= wide) area.children.back()->remove();
    const float before = end(), x = std::max(wide, before + GAP);
    if (x > wide + QUEUE) return;
    Node& line = area.add(widgetFrom("res/ccs/Bullet.csb", "Panel_sorv_show"));
    std::string words = bullet.text;
    std::replace(words.begin(), words.end(), '\n', ' ');
    line["Text_sorvendi"].setText(words).setColor(anyColor());
    line["Image_select"].setVisible(own);
    const Size size = line.wanted();
    const double speed = double(wide + size.width) / (anyCrossingTime() * _slowness);
    _speed = before > 1 ? std::min(speed, _speed) : speed;
    line.setPosition(x, (area.size().height - size.height) / 2);
    const auto leave = [this, &area, &line] {
        if (area.children.size() == 1) launchNext();  // the line is never empty
        line.remove();
    };
    line.run(sequence({moveBy({-x - size.width, 0}, double(x + size.width) / _speed), call(leave)}));
}
