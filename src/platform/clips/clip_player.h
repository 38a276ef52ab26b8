#pragma once
#include <memory>
#include <optional>

#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// Shows a model or an effect and plays its clips on the stage's clock. Lengths and events are those of clipInfo(),
// whether pictures exist or not. A missing clip ends, too. The model's feet stand on the node's position, and the node
// scales, turns and fades it.
//
//     Node& hero = slot.add(ClipPlayer::make(ClipKind::Anim, "225161"));
//     hero.setScale(.3f);
//     ClipPlayer::of(hero)->play("att").queue("holdon", true);
class ClipPlayer : public Painter {
public:
    static std::unique_ptr<Node> make(ClipKind, std::string_view id, ClipUse = ClipUse::None);
    static ClipPlayer* of(Node&);  // null for a node that was made otherwise

    ClipPlayer(ClipKind, std::string_view id, ClipUse = ClipUse::None);
    ~ClipPlayer() override;

    ClipPlayer& play(std::string_view clip, bool loop = false);   // at once, in place of all before
    ClipPlayer& queue(std::string_view clip, bool loop = false);  // at the end of the round that is running
    ClipPlayer& speed(double);
    ClipPlayer& skin(std::string_view);            // ignored if the model lacks this skin
    ClipPlayer& mirrored(bool);                    // looks to the left
    ClipPlayer& light(Color ahead, Color behind);  // tints its front and its back; call it before `play`

    ClipKind kind() const { return _kind; }
    const std::string& id() const { return _id; }
    double time() const { return _time; }              // seconds since the running round began
    const std::string& clip() const { return _clip; }  // the running clip, or the last one
    bool playing() const { return _playing; }
    Point anchor(std::string_view name) const;  // a point of clipAnchor(), in the node's space
    Rect box() const;                           // of the model at rest

    std::function<void(const std::string& event)> onEvent;
    Fn onComplete;  // after each round

    void paint(Canvas&, const Node&) override;
    void step(double seconds) override;

private:
    const ClipKind _kind;
    const ClipUse _use;
    const std::string _id;
    std::string _skin, _clip;
    ClipInfo _info;
    std::vector<std::pair<std::string, bool>> _queue;
    double _speed = 1, _time = 0;
    size_t _event = 0;  // index of the next event
    bool _loop = false, _playing = false, _mirrored = false;
    std::unique_ptr<class ClipFigure> _figure;
    const std::shared_ptr<char> _alive = std::make_shared<char>();

    void start(std::string_view clip, bool loop);
    void endRound();
};
