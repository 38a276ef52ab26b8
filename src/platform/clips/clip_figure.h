#pragma once
#include <map>

#include "platform/clips/clip_pictures.h"
#include "platform/clips/clip_stance.h"

// What a clip player shows. It follows the player's clock, and has no influence on lengths and events. All values are
// in the model's units, with y upwards.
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
    void paint(Canvas&, bool small);  // small: the movement may be a little less smooth
    Rect box() const;                 // at rest
    float unit() const { return _pictures->model->unit; }

private:
    std::shared_ptr<ClipPictures> _pictures;
    ClipMotion _motion;
    ClipModel::Stance _from, _now;  // _from: the parts' positions when the running clip began
    // In seconds: how long it has been moving, when the running clip began, and how long the transition to that clip
    // takes.
    double _shown = 0, _begun = 0, _blend = 0;
    Color _ahead, _behind;  // tints for its front and its back
    std::vector<Canvas::Corner> _corners;
    std::vector<Point> _edge;

    // Figures that only stand there breathe all the time. Drawing one of a few prepared pictures of the whole figure
    // takes a fifth of the time of drawing all its parts.
    struct Quiet {
        Rect box;
        std::vector<Picture> frames;
    };

    std::map<const ClipModel::Clip*, Quiet> _quiets;  // kept while other clips play in between
    Quiet* _quiet = nullptr;                          // the pictures for the running clip, if it loops

    void stand();
    void paintParts(Canvas&);
    void paintParts(Canvas&, const std::vector<PartPlace>&, size_t from, size_t to, bool rim);
    void paintSprite(Canvas&, const ClipPictures::Sprite&, const PartPlace&, bool lit);
};
