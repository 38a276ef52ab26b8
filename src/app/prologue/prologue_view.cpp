#include "app/prologue/prologue_view.h"

#include <algorithm>

#include "battle/prologue.h"
#include "frame/audio_utils.h"

static constexpr const char* ARTIFACT_PANELS[] = {"Panel_artifact_my", "Panel_artifact_enemies"};

PrologueView::PrologueView(Node& layout) : FieldView(layout, layout["Panel_field"]), _nodes(layout) {
    rules = &prologueRules;
}

void PrologueView::stage(int64_t battle, const BattlePlayer& played) {
    _battleId = battle;
    _player = &played;
    _row = nullptr;
    for (int place = 1; place <= PLACES; place++) _nodes[{"Panel_hero_", place}].clear();
    for (const char* panel : ARTIFACT_PANELS) _nodes[panel].setVisible(false);
    follow(played);
}

bool PrologueView::waits(const BattlePosition& at, const battle::Action&) {
    if (at.action != 1) return false;
    _row = prologueRow(_battleId, at);
    return _row && onRow(*_row);
}

Point PrologueView::headOf(int64_t place) {
    const Node& panel = _nodes[{"Panel_hero_", isPlace(place) ? place : place == 0 ? 9 : PLACES}];
    return {panel.position().x + panel.size().width / 2, panel.position().y + panel.size().height};
}

void PrologueView::showQipao(const TAB_FirstFightPlay& shouted, Fn then) {
    const bool left = sideOf(shouted.Position) > 0;
    Node& bubble = _nodes[left ? "Panel_left" : "Panel_right"];
    bubble["Text_Event"].setText(g_tab<TAB_FirstFightBubble>(shouted.Qipao_id)->s_Content);
    const Point head = headOf(shouted.Position);
    bubble.setVisible(true).setOpacity(1).setScale(.3f).setAnchor(left ? 0 : 1, .5f);
    bubble.setPosition(head.x + (left ? 36 : -36), head.y + 36);
    bubble.run(sequence({scaleTo(1.01f, .1), wait(1), together({scaleTo(.3f, .1), fadeTo(0, .1)}),
                         call([&bubble] { bubble.setVisible(false); }), call(std::move(then))}));
}

void PrologueView::round(int64_t number) {
    FieldView::round(number);
    const TAB_FirstFightPlay* first = prologueRow(_battleId, {number});
    _nodes["Text_round_num"].setText({first ? first->Round : number, "/", _player->table().maxround});
    if (number > 1) return;
    for (const char* panel : ARTIFACT_PANELS) _nodes[panel]["Image_anger_1"].setVisible(false);
}

void PrologueView::moves(const Fighter& fighter) {
    FieldView::moves(fighter);
    if (isPlace(fighter.place()))
        _nodes[{"Panel_hero_", fighter.place()}].setVisible(fighter.to.kind != Spot::Kind::Outside);
}

void PrologueView::changes(const Fighter& fighter) {
    if (!isPlace(fighter.place())) return FieldView::changes(fighter);
    Fighter withTitle = fighter;
    withTitle.acting = withTitle.dimmed = false;
    FieldView::changes(withTitle);
    moves(fighter);
}

void PrologueView::hit(const Fighter& fighter, const battle::Target& target, int64_t amount, const Share& share,
                       int64_t effect) {
    FieldView::hit(fighter, target, amount, share, effect);
    if (!_row || !share.last() || target.curr_hp <= 0) return;
    const std::vector<battle::WarriorInfo>& columns = _player->table().round.front().warrior;  // the script's order
    const auto own =
        std::find_if(columns.begin(), columns.end(), [&](auto& one) { return one.position == fighter.place(); });
    double after = 0;
    for (const List words : _row->u_BuffShow[size_t(own - columns.begin())]) {
        Node& label = _nodes["Panel_effect_layer"].add(std::make_unique<Node>(Node::Kind::Text));
        label.setStyle("buff").setText(words.text()).setPosition(headOf(fighter.place())).setOpacity(0);
        label.run(sequence(
            {wait(after), fadeTo(1, .1), moveBy({0, 50}, .6), fadeTo(0, .2), call([&label] { label.remove(); })}));
        after += .3;
    }
}

void PrologueView::effect(const BattleEffect& effect) {
    if (effect.use != BattleEffect::Use::Cast || artifactActs()) return FieldView::effect(effect);
    TAB_EffectPerfor performance = *effect.performance;
    performance.StartEffectOffset = performance.SkillOffset;
    performance.StartEffectCorrect = 150;
    performance.Start_Flip = 1;
    BattleEffect larger = effect;
    larger.performance = &performance;
    FieldView::effect(larger);
}

void PrologueView::sound(BattleSound kind, int64_t number) {
    if (!artifactActs() || kind == BattleSound::Start) return FieldView::sound(kind, number);
    if (kind == BattleSound::Big) return;
    AudioUtils::stopEffect();
    FieldView::sound(kind, number);
}

void PrologueView::portrait(const Fighter& fighter) {
    if (isPlace(fighter.place())) FieldView::portrait(fighter);
}
