#pragma once
#include "battle/battle_view.h"
#include "kit/scenery.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/node.h"

// A fighter on the field: his model, and above it a title with his level, camp, health and buffs.
class FighterView {
public:
    // `panel` is the place where he stands, and moves with him. Its old content is removed.
    FighterView(Node& panel, const Fighter&, const FieldLight& = {});

    void draw(const Fighter&);     // everything but the clip
    void animate(const Fighter&);  // its clip and speed
    void hideTitle() { _titleHidden = true; }
    void dodge(int way, double out, double back);

    bool shows(const Fighter& fighter) const { return _id == fighter.warrior.id; }
    Node& panel() const { return _panel; }
    Point anchor(std::string_view name) const;  // "head", "body", "foot" or "hand" in the panel's parent's space

    static float scaleOf(const Fighter&);  // of the model, and of effects beside it

private:
    Node& _panel;
    Node& _view;
    Node* _body = nullptr;
    const int64_t _id;
    const int _side;
    const FieldLight _light;
    std::string _model;
    std::vector<Node*> _lasting;  // effects of buffs on the body
    std::vector<int64_t> _lastingOf;
    double _percent = -1;
    bool _titleHidden = false;

    void makeBody(const Fighter&);
    void drawBuffs(const Fighter&);
};
