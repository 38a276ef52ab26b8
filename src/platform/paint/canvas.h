#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/paint/bitmap.h"
#include "platform/paint/shapes.h"
#include "platform/paint/transform.h"
#include "platform/text/text.h"
#include "platform/words.h"

enum class Need : uint8_t;

// A picture that can be drawn, cheap to copy. It is loaded when it is first drawn, as sharp as that needs.
class Picture {
public:
    Size size;              // design units
    bool fromFile = false;  // false: the client draws it, since there is no file
    explicit operator bool() const { return _data != nullptr; }

private:
    std::shared_ptr<struct PictureData> _data;
    friend class Canvas;
    friend Picture pictureOf(std::string_view);
    friend Picture pictureFrom(Size, std::function<Drawing(float)>);
};

// The picture with this given path. If there is no file, `drawMissing` draws it, with `density` pixels for each design
// unit.
Picture pictureOf(std::string_view path);
extern Drawing (*drawMissing)(std::string_view path, float density);
Picture pictureFrom(Size, std::function<Drawing(float density)> draw);  // freed together with its last copy
void dropPictures();  // call it when pictures without a file may have changed

// All drawing goes through this class, and only this class calculates in pixels. Everything else uses design units,
// with y growing upwards.
//     canvas.begin({720, 1280}, 1.5);  …  canvas.end();
class Canvas {
public:
    // A window never waits for a large drawn picture: it shows it blurred until other threads have painted it. `Memory`
    // waits for all pictures. `Frames` is drawn in memory, but behaves like a window.
    enum class To : uint8_t { Memory, Frames, Window };
    explicit Canvas(To = To::Memory);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    void begin(Size design, float density);  // density: pixels for each design unit
    bool end();                              // draws what has changed since the frame before; false when nothing has
    void redraw();  // right after `end`: the whole frame once more, for a window that has lost it
    Bitmap read();  // right after `end`

    // Transform, opacity, tint and grey apply to all that follows, and on top of each other, until `restore`.
    void save();
    void restore();

    // How many `save` and `pushClip` are open. After an exception, `backTo` closes those that were opened since.
    struct Depth {
        size_t saved, clips;
    };

    Depth depth() const;
    void backTo(Depth);

    // A shape that covers the whole canvas removes all shapes drawn before it.
    struct Drawn {
        uint32_t covers;  // how often that has happened
        size_t shapes;
    };

    Drawn drawn() const;
    void undo(const Drawn& since);  // removes what was drawn since, unless a cover has replaced it
    void transform(const Transform& inner);
    void opacity(float);
    void tint(Color);
    void grey();

    void pushClip(const Rect&);  // a rotated rectangle clips to its bounding box
    void popClip();
    bool visible(const Rect&) const;  // could anything drawn there be seen?

    void picture(const Picture&, const Rect& to, bool mirrored = false);
    void part(const Picture&, const Rect& from, const Rect& to);  // `from` in the picture's own units
    void radial(const Picture&, const Rect& to, float part, bool clockwise = true);  // begins at the top

    struct Radius {
        float top, bottom;
        Radius(float both) : top(both), bottom(both) {}
        Radius(float top, float bottom) : top(top), bottom(bottom) {}
    };

    // A box with round corners and a vertical gradient. `soft`: how much of the radius fades out, 0 to 1, for shadows.
    void rounded(const Rect&, Radius, Color top, Color bottom, float soft = 0);
    void rounded(const Rect& box, Radius radius, Color color) { rounded(box, radius, color, color); }

    struct Corner {
        Point at, uv;  // uv: 0 to 1 from the picture's bottom left
        Color color;
    };

    // Draws triangles, given by three corners each. Without a picture they have plain colours. `edge` is for a whole
    // picture with transparent corners: the outline of its visible part.
    void triangles(const Picture&, const std::vector<Corner>&, const std::vector<Point>& edge = {});

    void text(std::string_view utf8, Point baseline, const Font&, const TextLook&);

    // Covers everything but some holes. Each fills its rectangle, with corners as round as possible.
    void dim(Color, const std::vector<Rect>& holes);

    // Draws content that never moves as a single picture, which the caller keeps in `kept`. The picture is made when
    // `kept` is empty, and again when its scale has changed and stays.
    // Making the picture takes longer than drawing the content once. So when many come into view together, only two are
    // made in each frame, and the others are drawn directly. Ask `bakesNow` before `baked` if `kept` is empty: it
    // returns true twice a frame.
    bool bakesNow();
    void baked(Picture& kept, Size, const std::function<void(Canvas&)>& draw);

    // For a screen that may open next: shows nothing, but lets idle threads paint all pictures that `draw` uses. They
    // are freed like other pictures that aren't shown.
    static void ahead(Size design, const std::function<void(Canvas&)>& draw);
    // Keeps the existing pictures that `draw` uses for longer when memory is short. Paints nothing.
    static void keep(Size design, const std::function<void(Canvas&)>& draw);
    static bool hasTimeAhead();  // little is happening, no pictures are being painted, and memory isn't short

private:
    struct Inside;
    std::unique_ptr<Inside> _;
    explicit Canvas(Need);  // shows nothing: only loads the pictures that are drawn on it
};
