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
    bool fromFile = false;  // not drawn by its path
    explicit operator bool() const { return _data != nullptr; }

private:
    std::shared_ptr<struct PictureData> _data;
    friend class Canvas;
    friend Picture pictureOf(std::string_view);
    friend Picture pictureFrom(Size, std::function<Drawing(float)>);
};

// By its given path. A picture without a file is drawn by its path: `drawMissing` gives it `density` pixels for each
// design unit.
Picture pictureOf(std::string_view path);
extern Drawing (*drawMissing)(std::string_view path, float density);
Picture pictureFrom(Size, std::function<Drawing(float density)> draw);  // goes with its last copy
void dropPictures();  // those that have no file may look different now

// All drawing goes through this class, and only it knows pixels. Design units; y grows upwards.
//     canvas.begin({720, 1280}, 1.5);  …  canvas.end();
class Canvas {
public:
    // A window never waits for a large drawn picture, which is blurred until other threads have painted it. `Frames`
    // are kept in memory, but look as a window's do.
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
    // What was saved and clipped by now. After an exception: back to it, whatever has been left open since.
    struct Depth {
        size_t saved, clips;
    };
    Depth depth() const;
    void backTo(Depth);
    // What covers the whole canvas replaces all that was drawn before it.
    struct Drawn {
        uint32_t covers;  // how often that was so
        size_t shapes;
    };
    Drawn drawn() const;
    void undo(const Drawn& since);  // unless something has covered it
    void transform(const Transform& inner);
    void opacity(float);
    void tint(Color);
    void grey(bool);

    void pushClip(const Rect&);  // a turned one clips to its bounds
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
    // Three corners each; without a picture plain colours. `edge`: points around all that is not clear of a whole
    // picture, when its corners are.
    void triangles(const Picture&, const std::vector<Corner>&, const std::vector<Point>& edge = {});

    void text(std::string_view utf8, Point baseline, const Font&, const TextLook&);

    // Covers everything but some ellipses, each of which touches the sides of its rectangle.
    void dim(Color, const std::vector<Rect>& holes);

    // Draws what stands still from one picture, which the caller keeps: it is made when it is empty, and anew when the
    // window's density has changed.
    // Making one takes longer than drawing once what it shows: of many that come into view together only two are made
    // in a frame, and the others are drawn as they are. Asked before `baked`; true twice a frame.
    bool bakesNow();
    void baked(Picture& kept, Size, const std::function<void(Canvas&)>& draw);

    // For a screen that may open next: shows nothing, but all pictures that `draw` draws are painted by other threads,
    // when nothing else is to be done. They go as all that are not shown do.
    static void ahead(Size design, const std::function<void(Canvas&)>& draw);
    // What `draw` draws of pictures that are there goes later than others when memory is short. Nothing is painted.
    static void keep(Size design, const std::function<void(Canvas&)>& draw);
    static bool hasTimeAhead();  // little is going on, no others are painted, and memory isn't short

private:
    struct Inside;
    std::unique_ptr<Inside> _;
    explicit Canvas(Need);  // shows nothing: for the pictures that are drawn on it
};
