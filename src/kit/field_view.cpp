#include "kit/field_view.h"

#include <algorithm>
#include <cmath>

#include "frame/audio_utils.h"
#include "frame/edition.h"
#include "kit/battle_overlays.h"
#include "kit/effect.h"
#include "kit/field_effects.h"
#include "kit/hit_number.h"
#include "kit/stand.h"
#include "kit/warrior_icon.h"
#include "tables/artifact.h"
#include "tables/fight.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/monster.h"

enum { CAMERA = 1, HOVER, CAPTION };
constexpr int OVER_FIGHTERS = 999;
constexpr float IN_CROWD = .7f;  // scale of a hit's effect if many are hit at once
constexpr int BENCH = 160;       // effect: the light on which a reinforcement waits

struct FieldView::Beside {
    Node* widget = nullptr;
    Node* model = nullptr;  // of an artifact; supporters have none
};

static Words numbered(const char* name, int64_t number) { return {name, number}; }

FieldView::FieldView(Node& layout, Node& moving)
    : _layout(layout),
      _moving(moving),
      _shaken(layout["Panel_shaken"]),
      _field(layout["Panel_heros"]),
      _above(layout["Panel_effect_layer"]),
      _below(layout["Panel_down_effect_layer"]) {
    _points = fieldPointsOf(_field);
    for (int place = 1; place <= PLACES; place++) panelOf(place).setZ(rowOf(place) * 10);
    _captionText = _layout["Text_skill_show_name"].position();
    _captionIcon = _layout["Image_skill_icon"].position();
    for (const char* name : {"Panel_skill_show", "Panel_fight_black", "Panel_artifact_my", "Panel_artifact_enemies",
                             "Image_help_my", "Image_help_other", "Panel_help_me_hero", "Panel_help_other_hero",
                             "Panel_help_me_effect", "Panel_help_other_effect"})
        _layout[name].setVisible(false);
}

FieldView::~FieldView() = default;

Node& FieldView::panelOf(int place) { return _layout[numbered("Panel_hero_", place).text]; }

Node& FieldView::lightOf(const Fighter& waiting) {
    return _layout[waiting.side > 0 ? "Panel_help_me_effect" : "Panel_help_other_effect"];
}

void FieldView::follow(const BattlePlayer& player) { _player = &player; }

FighterView* FieldView::viewOf(const Fighter& fighter) {
    if (isPlace(fighter.place())) {
        const auto& view = _heroes[size_t(fighter.place())];
        return view && view->shows(fighter) ? view.get() : nullptr;
    }
    const auto& waiting = _waiting[fighter.side < 0];
    return waiting && waiting->shows(fighter) ? waiting.get() : nullptr;
}

// --- who stands where ---

void FieldView::appears(const Fighter& fighter) {
    const bool left = fighter.side > 0;
    const int64_t type = fighter.warrior.wtype;
    if (isPlace(fighter.place())) {
        Node& panel = panelOf(fighter.place());
        _heroes[size_t(fighter.place())] = std::make_unique<FighterView>(panel, fighter, lightOn(_layout));
        panel.setVisible(true);
        stand(fighter);
    } else if (type == artifactType) {
        Node& panel = _layout[left ? "Panel_artifact_my" : "Panel_artifact_enemies"];
        Node& holder = panel["Panel_artifact_effect"];
        Node& model = holder.show(makeFigure(fighter.body));
        model.setPosition(42, 8).setScale(FighterView::scaleOf(fighter) * .45f);
        ClipPlayer::of(model)->mirrored(!left).play("holdon", true);
        panel.setVisible(true);
        _beside[{type, fighter.side}] = {&panel, &model};
    } else if (type == supporterType) {
        Node& image = _layout[left ? "Image_help_my" : "Image_help_other"];
        image.setVisible(true);
        image[left ? "Image_help_my_bg" : "Image_help_other_bg"].setPicture(
            {"res/icon/Support/support_activity_", g_tab<TAB_Hearten>(fighter.warrior.configid)->Icon, ".png"});
        _beside[{type, fighter.side}] = {&image, nullptr};
    } else {  // a reinforcement, which hovers over its light
        Node &panel = _layout[left ? "Panel_help_me_hero" : "Panel_help_other_hero"], &light = lightOf(fighter);
        auto& view = _waiting[!left] = std::make_unique<FighterView>(panel, fighter, lightOn(_layout));
        view->hideTitle();
        view->draw(fighter);
        loopEffect(light, BENCH, "holdon").setScale(.3f);
        for (Node* node : {&panel, &light}) {
            node->setVisible(true);
            node->run(
                repeat(sequence({eased(moveBy({0, 10}, .6), Ease::InOut), eased(moveBy({0, -10}, .6), Ease::InOut)})),
                HOVER);
        }
    }
}

void FieldView::enters(const Fighter& fighter, double seconds) {
    auto& view = _waiting[fighter.side < 0];
    if (!view) return;
    Node &waiting = view->panel(), &panel = panelOf(fighter.place()), &light = lightOf(fighter);
    for (Node* node : {&waiting, &light}) node->stop(HOVER);
    light.clear();
    playEffect(light, BENCH, "out", [&light] { light.setVisible(false); }).setScale(.3f);
    const Point home = _points.home[fighter.place()], at = waiting.position();
    panel.setVisible(false);
    waiting.setZ(OVER_FIGHTERS);
    waiting.run(sequence({eased(moveBy({50.f * float(fighter.side), 85}, .2), Ease::Out), wait(.1),
                          eased(moveTo({home.x - waiting.size().width / 2, home.y}, seconds - .3), Ease::In),
                          call([&waiting, &panel, &view, at] {
                              waiting.setVisible(false).setPosition(at).setZ(0);
                              waiting.clear();
                              view = nullptr;
                              panel.setVisible(true);
                          })}));
}

// Moves a fighter to the place where he is in the battle now.
void FieldView::stand(const Fighter& fighter) {
    const Point from = pointOf(fighter.from, _points, fighter.place()),
                to = pointOf(fighter.to, _points, fighter.place());
    const double gone = _player ? _player->now() - fighter.movesSince : 0;
    const float part = fighter.movesFor > 0 ? float(std::clamp(gone / fighter.movesFor, 0., 1.)) : 1;
    const float eased = part * part * (3 - 2 * part);
    panelOf(fighter.place())
        .setPosition(from.x + (to.x - from.x) * eased - _points.panel.width / 2, from.y + (to.y - from.y) * eased);
}

void FieldView::update() {
    for (int place = 1; place <= PLACES; place++)
        if (const Fighter* fighter = _player->at(place); fighter && fighter->movesFor > 0) stand(*fighter);
}

// Sets the drawing order. The acting fighter is in front of his target. Both are above the shade that darkens the
// others.
void FieldView::moves(const Fighter& fighter) {
    if (!isPlace(fighter.place())) return;
    const Node& shade = _layout["Panel_fight_black"];
    int z = rowOf(fighter.place()) * 10;
    if (const battle::Action* action = _player->action(); fighter.acting && action && !action->target.empty())
        z = rowOf(action->target[0].position) * 10 + 30;
    else if (shade.visible() && !fighter.dimmed)
        z = shade.z() + rowOf(fighter.place());
    panelOf(fighter.place()).setZ(z);
}

void FieldView::animates(const Fighter& fighter) {
    if (FighterView* view = viewOf(fighter)) return view->animate(fighter);
    const auto beside = _beside.find({fighter.warrior.wtype, fighter.side});
    if (beside != _beside.end() && beside->second.model)
        ClipPlayer::of(*beside->second.model)->play(fighter.clip, fighter.clip == "holdon").speed(fighter.clipSpeed);
}

void FieldView::changes(const Fighter& fighter) {
    if (FighterView* view = viewOf(fighter)) view->draw(fighter);
    moves(fighter);
    if (fighter.warrior.wtype == artifactType && fighter.acting)
        for (int i = 1; i <= 3; i++)
            if (const auto beside = _beside.find({artifactType, fighter.side}); beside != _beside.end())
                (*beside->second.widget)[numbered("Image_anger_", i).text].setVisible(false);
}

// The marks of artifacts and supporters fill up until they act again.
void FieldView::round(int64_t number) {
    const int64_t artifact = (number - 1) % 3 + 1, supporter = (number + 2) % 4 + 1;
    for (const auto& [key, beside] : _beside) {
        const bool isArtifact = key.first == artifactType;
        for (int64_t i = 1; i <= (isArtifact ? 3 : 4); i++)
            (*beside.widget)[numbered(isArtifact ? "Image_anger_" : "Image_help_anger_", i).text].setVisible(
                i <= (isArtifact ? artifact : supporter));
    }
    if (Node* text = _layout.find("Text_round_num")) {
        const auto ground = g_tab<TAB_FightGround>(_player->table().goundid);
        text->setText({number, "/", ground ? ground->Round : _player->table().maxround});
    }
}

// --- effects ---

Point FieldView::anchorOf(const Fighter& fighter, int64_t type) {
    FighterView* view = viewOf(fighter);
    return view ? view->anchor(type == HitsFeet ? "foot" : type == HitsHead ? "head" : "body") : _points.middle;
}

Point FieldView::launchPoint(const Fighter& fighter) {
    if (FighterView* view = viewOf(fighter)) return view->anchor("hand");
    const auto beside = _beside.find({fighter.warrior.wtype, fighter.side});
    return beside == _beside.end() ? _points.middle : _field.fromStage(beside->second.widget->centre());
}

Node& FieldView::addEffect(ClipUse use, const BattleEffect& effect, Point at) {
    return addFieldEffect(effect.order < 0 ? _below : _above, use, effect.id, effect.order, effect.clip, at);
}

void FieldView::effect(const BattleEffect& effect) {
    switch (effect.use) {
        case BattleEffect::Use::Aid:
            return aidEffect(effect);
        case BattleEffect::Use::Cast:
            return castEffect(effect);
        case BattleEffect::Use::Pose:
            return poseEffect(effect);
        default:
            return hitEffect(effect);
    }
}

// Plays an effect behind the fighter who is strengthened.
void FieldView::aidEffect(const BattleEffect& effect) {
    FighterView* view = viewOf(*effect.caster);
    if (!view) return;
    Node& node = view->panel().add(ClipPlayer::make(ClipKind::Interface, std::to_string(effect.id)), -1);
    node.setPosition(_points.panel.width / 2, _points.panel.height / 2).setScale(.3f);
    ClipPlayer::of(node)->onComplete = [&node] { node.remove(); };
    ClipPlayer::of(node)->mirrored(effect.caster->side < 0).play(effect.clip);
}

Point FieldView::castPoint(const BattleEffect& effect) {
    const Fighter& caster = *effect.caster;
    const TAB_EffectPerfor& row = *effect.performance;
    if (caster.warrior.wtype == supporterType) return _points.middle;
    const bool right = caster.side < 0;
    const float shift = isPlace(caster.place()) ? float(row.StartEffectOffset) * float(caster.side) : 0;
    const auto centred = [&](Point at) { return Point{at.x - shift, at.y - _points.panel.height / 2}; };
    switch (row.StartEffectType) {
        case CastAtHand:
            return launchPoint(caster);
        case CastOnOwn:
            return centred(_points.centre[right]);
        case CastOnOthers:
            return centred(_points.centre[!right]);
        case CastInMiddle:
            return centred(_points.middle);
        default: {
            const bool onTarget = row.StartEffectType == CastOnTarget && effect.target;
            const Point at = onTarget ? _points.home[effect.target->place()] : _points.middle;
            return {at.x - shift, at.y};
        }
    }
}

void FieldView::castEffect(const BattleEffect& effect) {
    const Fighter& caster = *effect.caster;
    const TAB_EffectPerfor& row = *effect.performance;
    const bool supporter = caster.warrior.wtype == supporterType;
    Node& node = addEffect(supporter ? ClipUse::Support : ClipUse::Cast, effect, castPoint(effect));
    float scale = FighterView::scaleOf(caster);
    if (!isPlace(caster.place()))
        scale *= 1.5f;
    else if (!marlo())
        scale *= float(std::max<int64_t>(row.StartEffectCorrect, 1)) / 100;
    node.setScale(scale);
    ClipPlayer& clip = *ClipPlayer::of(node);
    clip.mirrored(caster.side < 0 && (supporter || row.Start_Flip != 0));
    if (effect.helps) clip.skin("heal");
    if (marlo()) clip.speed(effect.speed);
}

void FieldView::poseEffect(const BattleEffect& effect) {
    if (!marlo()) return;
    const Fighter& caster = *effect.caster;
    Node& node = addEffect(ClipUse::Hit, effect, anchorOf(caster, HitsFeet));
    node.setScale(FighterView::scaleOf(caster));
    ClipPlayer::of(node)->mirrored(caster.side < 0 && effect.performance->Start_Flip != 0).speed(effect.speed);
}

// The effect is smaller if many are hit at once.
void FieldView::hitEffect(const BattleEffect& effect) {
    const int64_t point = effect.use == BattleEffect::Use::Revival  ? int64_t(HitsFeet)
                          : effect.use == BattleEffect::Use::Beside ? effect.performance->AuxiliaryEffectType
                                                                    : effect.performance->HitEffectType;
    const battle::Action* const action = _player->action();
    const bool crowd = action && action->target.size() > 2, atFeet = point == HitsFeet;
    Node& node = addEffect(ClipUse::Hit, effect, anchorOf(*effect.target, point));
    node.setScale((effect.caster ? FighterView::scaleOf(*effect.caster) : .3f) * (crowd ? IN_CROWD : 1));
    ClipPlayer& clip = *ClipPlayer::of(node);
    clip.mirrored(effect.caster && effect.caster->side < 0);
    if (effect.helps || atFeet) clip.skin(!atFeet ? "heal" : effect.helps ? "heal-feet" : "feet");
}

void FieldView::shot(const BattleShot& shot) {
    const Point from = shot.from ? anchorOf(*shot.from, shot.performance->HitEffectType) : launchPoint(*shot.caster);
    const Point to = anchorOf(*shot.target, shot.performance->HitEffectType);
    flyShot(_above, *shot.performance, {from, to, shot.caster->side, FighterView::scaleOf(*shot.caster), shot.seconds});
}

void FieldView::dodges(const Fighter& fighter, int way, double out, double back) {
    if (FighterView* view = viewOf(fighter)) view->dodge(way, out, back);
}

void FieldView::sound(BattleSound kind, int64_t number) {
    // A new sound stops the last one of its kind, even if that comes from another battle screen.
    static int played[4];
    static constexpr const char* const NAMES[] = {"StartSound_", "", "OrbSound_", "HitSound_"};
    int& last = played[size_t(kind)];
    AudioUtils::stopFightEffect(last);
    last = AudioUtils::playFightEffect({NAMES[size_t(kind)], number});
}

// --- numbers ---

void FieldView::hit(const Fighter& fighter, const battle::Target& target, int64_t amount, const Share& share,
                    int64_t effect) {
    if (!isPlace(fighter.place())) return;
    const Point feet = panelOf(fighter.place()).position();
    const Point at{feet.x + _points.panel.width / 2, feet.y + _points.panel.height * .2f};  // below the face
    showHit(_above, at, target, amount, share, effect);
}

void FieldView::gains(const Fighter& fighter, const battle::Buffer& buff, int before) {
    if (!isPlace(fighter.place())) return;
    const Point feet = panelOf(fighter.place()).position();
    showBuff(_above, {feet.x + _points.panel.width / 2, feet.y + _points.panel.height}, buff.configid, .3 * before);
}

// --- the whole field ---

// The left and right end of the area where fighters act or are hit, in coordinates of `_moving`.
std::pair<float, float> FieldView::spanOfAction() {
    constexpr float REACH = 90;  // of a fighter to each side
    float left = _moving.size().width, right = 0;
    const auto include = [&](int64_t place) {
        const Fighter* fighter = isPlace(place) ? _player->at(int(place)) : nullptr;
        if (!fighter) return;
        const float x = _moving.fromStage(_field.toStage(pointOf(fighter->to, _points, fighter->place()))).x;
        left = std::min(left, x - REACH);
        right = std::max(right, x + REACH);
    };
    if (const battle::Action* action = _player->action()) {
        include(action->position);
        for (const battle::Target& target : action->target) include(target.position);
    }
    return {std::max(left, 0.f), std::min(right, _moving.size().width)};
}

// Zooms in, but keeps everybody visible who takes part.
void FieldView::camera(int64_t kind, int place, int towards) {
    const Size size = _moving.size();
    if (size.width <= 0 || size.height <= 0) return;
    const auto [left, right] = spanOfAction();
    const float zoom = std::min(1.25f, size.width / std::max(right - left, 1.f));
    const float seen = size.width / zoom, unseen = size.width - seen;
    if (unseen < 1) return settle();
    // The left edge of the view may lie between `least` and `most`. `edge` is where it will.
    const float least = std::clamp(right - seen, 0.f, unseen), most = std::clamp(left, least, unseen);
    Point pivot = _moving.fromStage(_field.toStage(place ? _points.home[place] : _points.middle));
    const float edge = std::clamp(pivot.x / size.width * unseen, least, most);
    pivot.x = edge / unseen * size.width;

    _moving.stop(CAMERA);
    _moving.setAnchor(pivot.x / size.width, pivot.y / size.height).setPosition(pivot);
    const auto nearer = [zoom](float part) { return scaleTo(1 + (zoom - 1) * part, .1); };
    std::vector<Action> steps{nearer(.28f), nearer(.76f), nearer(1), wait(.5)};
    if (kind == 1)
        steps.insert(steps.end(), {nearer(.72f), nearer(.2f), nearer(0)});
    else {
        const float way = std::min(zoom * (towards > 0 ? most - edge : edge - least), 160.f);
        for (const auto& [part, seconds] : {std::pair(.28f, .13), {.56f, .14}, {.16f, .13}})
            steps.push_back(moveBy({way * part * float(-towards), 0}, seconds));
    }
    _moving.run(sequence(std::move(steps)), CAMERA);
}

// Moves the field back to its usual place and size.
void FieldView::settle() {
    const Size size = _moving.size();
    const Point anchor = _moving.anchor(), home{anchor.x * size.width, anchor.y * size.height};
    const Point at = _moving.position(), scale = _moving.scale();
    if (at.x == home.x && at.y == home.y && scale.x == 1) return;
    _moving.stop(CAMERA);
    _moving.run(together({eased(moveTo(home, .2), Ease::Out), eased(scaleTo(1, .2), Ease::Out)}), CAMERA);
}

void FieldView::shakes(int64_t row, int side) {
    const auto shakes = shakesOf(row, side, *rules);
    if (shakes.empty()) return;
    const Size size = _shaken.size();
    const Point anchor = _shaken.anchor(), home{anchor.x * size.width, anchor.y * size.height};
    _shaken.stopAll();
    _shaken.setPosition(home);
    std::vector<Action> steps;
    for (const Shake& shake : shakes)
        steps.push_back(shakesInJolts ? sequence({wait(shake.seconds), moveBy(shake.by, .01)})
                                      : moveBy(shake.by, shake.seconds));
    steps.push_back(moveTo(home, .05));
    // A copy of the background lies still beneath the shaking one, and fills the gaps at the screen's edges.
    if (Node* const beneath = _layout.find("Image_beneath")) {
        beneath->setPicture(_shaken["Image_map"].picture()).setVisible(true);
        steps.push_back(call([beneath] { beneath->setVisible(false); }));
    }
    _shaken.run(sequence(std::move(steps)));
}

void FieldView::darkens(bool on) {
    _layout["Panel_fight_black"].setVisible(on);
    for (int place = 1; place <= PLACES; place++)
        if (const Fighter* fighter = _player->at(place)) moves(*fighter);
}

void FieldView::actionOver() {
    darkens(false);
    settle();
}

void FieldView::caption(const Fighter& fighter, const battle::Action& action) {
    Node &panel = _layout["Panel_skill_show"], &text = _layout["Text_skill_show_name"],
         &icon = _layout["Image_skill_icon"];
    const battle::WarriorInfo& warrior = fighter.warrior;
    std::string name(g_tab<TAB_Skill>(action.skillid)->s_Name);
    if (warrior.wtype == artifactType) {
        const auto skin = g_tab<TAB_ArtifactTrans>(warrior.skinid);
        if (skin && skin->IconMini) name = skin->s_TransName;
        icon.setPicture(artifactPicture(warrior.configid, warrior.skinid));
    } else if (warrior.wtype == supporterType) {
        icon.setPicture({"res/icon/Support/support_head_", g_tab<TAB_Hearten>(warrior.configid)->Icon, ".png"});
    } else {
        const bool monster = warrior.wtype == monsterType;
        icon.setPicture({"res/icon/HeroHead/herohead_",
                         monster ? g_tab<TAB_Monster>(warrior.configid)->Icon
                                 : getHeroBaseInfo(warrior.configid, warrior.star)->Icon,
                         monster ? "" : g_tab<TAB_Skin>(warrior.skinid)->s_ModelId, ".png"});
    }
    text.setText(name).setAnchor(0, .5f);
    panel.setVisible(true);
    Node& glow = panel["Panel_skill_stat_effect"];
    Node& shine = glow.show(ClipPlayer::make(ClipKind::Interface, "24"));
    shine.setPosition(glow.size().width / 2, glow.size().height / 2);
    ClipPlayer::of(shine)->play(fighter.side > 0 ? "blue" : "red");
    for (const auto& [node, home] : {std::pair(&text, _captionText), {&icon, _captionIcon}}) {
        node->stop(CAPTION);
        node->setPosition(home.x + 100, home.y).setOpacity(0);
        node->run(together({eased(moveTo(home, .2), Ease::Out), fadeTo(1, .2)}), CAPTION);
    }
    panel.stop(CAPTION);
    panel.after(
        .7, [&panel] { panel.setVisible(false); }, CAPTION);
}

void FieldView::portrait(const Fighter& fighter) {
    if (!bigmove) return;
    const battle::WarriorInfo& warrior = fighter.warrior;
    const int64_t picture = warrior.wtype == monsterType ? g_tab<TAB_Monster>(warrior.configid)->Icon
                                                         : getHeroBaseInfo(warrior.configid, warrior.star)->PictureID;
    bigmove->showBigheroByid(std::to_string(picture).append(g_tab<TAB_Skin>(warrior.skinid)->s_ModelId),
                             campOf(warrior.wtype, warrior.configid), _player->speed());
}

void FieldView::combo(int64_t hits, int64_t bossHurt, int64_t total) {
    if (combat) combat->playDribbleNum(hits, bossHurt, total, _player->speed(), _player->position().round);
}

void FieldView::finished(const BattlePosition& at) {
    if (onFinished) onFinished(at);
}

void FieldView::over() {
    if (onOver) onOver();
}
