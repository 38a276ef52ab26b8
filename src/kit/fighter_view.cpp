#include "kit/fighter_view.h"

#include <algorithm>

#include "kit/camp_strip.h"
#include "kit/stand.h"
#include "kit/warrior_icon.h"
#include "platform/paint/canvas.h"
#include "tables/hero.h"
#include "tables/skill.h"

namespace {
enum { TRAILING = 1, DODGE };
constexpr size_t MOST_BUFFS = 5;
constexpr float TITLE = 166, LOWEST_TITLE = 142;  // above the feet; a low title hides less of those behind

// A fighter's shadow, and his side's ring around it.
struct FootRing : Painter {
    const Picture ring;
    explicit FootRing(bool own) : ring(pictureOf(own ? "look/foot-ring" : "look/foot-ring-foe")) {}

    void paint(Canvas& canvas, const Node& node) override {
        constexpr float WIDE = 47, FLAT = .34f;
        constexpr Color SHADOW{0x15, 0x0F, 0x26, 165};
        const float middle = node.size().width / 2;
        canvas.save();
        canvas.transform(moved(middle, 0) * scaled(1, FLAT));
        canvas.rounded({-WIDE, -WIDE, 2 * WIDE, 2 * WIDE}, WIDE, SHADOW, SHADOW, .6f);
        canvas.restore();
        canvas.picture(ring, {middle - ring.size.width / 2, -ring.size.height / 2, ring.size.width, ring.size.height});
    }
};
}  // namespace

float FighterView::scaleOf(const Fighter& fighter) {
    const int64_t type = fighter.warrior.wtype;
    return type == artifactType || type == supporterType ? .6f : .3f;  // models are drawn larger than they stand here
}

FighterView::FighterView(Node& panel, const Fighter& fighter, const FieldLight& light)
    : _panel(panel),
      _view(panel.show(widgetFrom("res/ccs/Hero.csb"))),
      _id(fighter.warrior.id),
      _side(fighter.side),
      _light(light) {
    _view.setFill();
    const int64_t camp = campOf(fighter.warrior.wtype, fighter.warrior.configid);
    if (camp >= 1 && camp <= 5) _view["Image_type"].setPicture(campMark(camp));
    _view["LoadingBar_hp"].setStyle(_side > 0 ? "life" : "life foe");
    _view["Panel_foot"].setPainter(std::make_unique<FootRing>(_side > 0));
    makeBody(fighter);
    draw(fighter);
}

void FighterView::makeBody(const Fighter& fighter) {
    _model = fighter.body;
    _lasting.clear();
    _lastingOf.clear();
    _body = &_view["Panel_hero"].show(makeFigure(_model));
    _body->setPosition(_panel.size().width / 2, 0).setScale(scaleOf(fighter));
    ClipPlayer::of(*_body)->mirrored(_side < 0).light(_light.ahead, _light.behind);
    const Rect box = ClipPlayer::of(*_body)->box();
    const float top = (box.y + box.height) * _body->scale().y;
    _view["Panel_title"].setPosition(0, std::clamp(top, LOWEST_TITLE, TITLE) - TITLE);
    animate(fighter);
}

void FighterView::animate(const Fighter& fighter) {
    ClipPlayer& player = *ClipPlayer::of(*_body);
    if (player.clip() != fighter.clip || fighter.clipTime(fighter.clipSince) == 0)
        player.play(fighter.clip, fighter.clip == "holdon" || fighter.clip == "move");
    player.speed(fighter.clipSpeed);
}

void FighterView::draw(const Fighter& fighter) {
    if (fighter.body != _model) makeBody(fighter);
    Node& stand = _view["Panel_hero"];
    if (fighter.shown && !stand.visible()) stand.setOpacity(0).run(fadeTo(1, .25));  // back from the dead
    stand.setVisible(fighter.shown);
    _view["Panel_foot"].setVisible(fighter.shown);
    _view["Panel_title"].setVisible(fighter.shown && !_titleHidden && !fighter.acting && !fighter.dimmed);
    _view["Text_hero_lv"].setText(fighter.warrior.level);
    if (const double percent = fighter.percent(); percent != _percent) {
        Node& trail = _view["LoadingBar_hp_action"];
        const double from = _percent < 0 ? percent : trail.percent();
        _percent = percent;
        _view["LoadingBar_hp"].setPercent(percent);
        trail.stop(TRAILING);
        trail.run(during(.2, [&trail, from, percent](float part) { trail.setPercent(from + (percent - from) * part); }),
                  TRAILING);
    }
    drawBuffs(fighter);
}

void FighterView::drawBuffs(const Fighter& fighter) {
    std::vector<int64_t> held;
    for (const battle::Buffer& buff : fighter.buffs)
        if (std::find(held.begin(), held.end(), buff.configid) == held.end()) held.push_back(buff.configid);
    auto icons = buffIcons(fighter.buffs);
    if (icons.size() > MOST_BUFFS) icons.resize(MOST_BUFFS);
    _view["ListView_buff"].fill(std::move(icons), [](Node& cell, const BuffIcon& icon) {
        cell["Image_buff_icon"].setPicture({"buff_", icon.icon, ".png"});
        cell["Text_lv"].setText(icon.layers > 1 ? Words(icon.layers) : Words(""));
    });
    // The effects of buffs belong to the body, so they move with it. They are hidden when the title is.
    if (held != _lastingOf) {
        for (Node* node : _lasting) node->remove();
        _lasting.clear();
        _lastingOf = held;
        for (const int64_t id : held) {
            const auto row = g_tab<TAB_Buffer>(id);
            static constexpr const char* POINTS[] = {"", "head", "body", "foot"};
            if (row->BuffPoint < 1 || row->BuffPoint > 3) continue;
            for (const List::Pair& effect : row->u_BuffEffect.pairs()) {
                if (effect.id == 0) break;
                Node& node = _body->add(ClipPlayer::make(ClipKind::Buff, std::to_string(effect.id)), int(effect.count));
                node.setPosition(ClipPlayer::of(*_body)->anchor(POINTS[row->BuffPoint]));
                ClipPlayer::of(node)->mirrored(_side < 0).play("animation", true);
                _lasting.push_back(&node);
            }
        }
    }
    for (Node* node : _lasting) node->setOpacity(fighter.acting || fighter.dimmed ? 0 : 1);
}

void FighterView::dodge(int way, double out, double back) {
    const float step = float(way) * _panel.size().width / 4;
    _view.stop(DODGE);
    _view.run(sequence({moveTo({step, 0}, out), moveTo({0, 0}, back)}), DODGE);
}

Point FighterView::anchor(std::string_view name) const {
    const Point at = ClipPlayer::of(*_body)->anchor(name), scale = _body->scale(), feet = _panel.position();
    const float way = _side < 0 ? -1 : 1;
    return {feet.x + _panel.size().width / 2 + at.x * scale.x * way, feet.y + at.y * scale.y};
}
