#pragma once
#include <map>

#include "platform/clips/clip_pictures.h"
#include "platform/clips/clip_stance.h"

// How a clip player looks. It follows the clock and decides nothing. All in the model's units, y upwards.
class ClipFigure {
public:
    void wear(std::shared_ptr<ClipPictures>);
    void play(std::string_view clip, const ClipInfo&, bool loop, std::string_view id);
    void light(Color ahead, Color behind) {
        _ahead = ahead;
        _behind = behind;
        _quiets.clear();
        _quiet = nullptr;
    }
    void step(double seconds) { _shown += seconds; }
    void paint(Canvas&, bool small);  // small ones may move a little less smoothly
    Rect box() const;                 // at rest
    float unit() const { return _pictures->model->unit; }

private:
    std::shared_ptr<ClipPictures> _pictures;
    ClipMotion _motion;
    ClipModel::Stance _from, _now;              // _from: where the running clip found the parts
    double _shown = 0, _begun = 0, _blend = 0;  // seconds: of its movement, where that began, and to lead over
    Color _ahead, _behind;                      // tints, of its front and its back
    std::vector<Canvas::Corner> _corners;
    std::vector<Point> _edge;

    // Figures that only stand there breathe all the time. A few pictures of the whole figure cost a fifth of all its
    // parts.
    struct Quiet {
        Rect box;
        std::vector<Picture> frames;
    };
    std::map<const ClipModel::Clip*, Quiet> _quiets;  // they outlast the blows in between
    Quiet* _quiet = nullptr;                          // of the running clip, if it loops

    void stand();
    void paintParts(Canvas&);
    void paintParts(Canvas&, const std::vector<PartPlace>&, size_t from, size_t to, bool rim);
    void paintSprite(Canvas&, const ClipPictures::Sprite&, const PartPlace&, bool lit);
};
