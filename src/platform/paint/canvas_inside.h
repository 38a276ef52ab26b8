#pragma once
#include <atomic>
#include <optional>

#include "platform/gl/renderer.h"
#include "platform/paint/canvas.h"
#include "platform/paint/shapes.h"

// Where a picture comes from, and the sizes in which it lies on the graphics card.
struct PictureData {
    std::string path;                             // as it was asked for
    std::string file;                             // that it is read from, unless it is drawn
    std::function<Drawing(float density)> drawn;  // in any size
    std::shared_ptr<std::atomic<bool>> broken;    // set by whoever reads the file
    float madeFor = 0;                            // density; of a baked one the scale
    float lastScale = 0;                          // of a baked one
    struct Version {
        int step;  // half as many pixels with every two steps down
        PageSpot spot;
        Rect shown{0, 0, 1, 1};  // what the spot shows of the picture, in parts of its sides
    };
    std::vector<Version> versions;
    Rect shown{0, 0, 1, 1};  // of the spot that was asked for last

    static float density;  // of what is being drawn
    bool baked() const { return path.empty() && !drawn; }
    // `wanted`: pixels for each design unit. Unless a frame `waits`, a large picture is blurred until it is painted.
    PageSpot spot(Pages&, float wanted, bool waits = true);

private:
    Version& version(int step);
    enum class When : uint8_t { ThisFrame, Later, AtOnce };
    void load(Pages&, Version&, When);
};

struct Canvas::Inside {
    const To to;
    bool nested = false;  // draws a picture for another canvas, or shows nothing
    std::optional<Pages::Needed> needed;
    Size design;
    float density = 1;
    int width = 0, height = 0;  // pixels
    std::unique_ptr<Target> target;
    std::unique_ptr<Canvas> baker;
    DrawList list;
    uint32_t covers = 0;
    struct Shown {  // the last frame; the next one draws only what it changes
        DrawList list;
        int width = 0, height = 0;
        uint32_t context = 0;
        bool kept = false;  // in `target`
        int wholes = 0;     // frames in a row that were drawn whole
    } shown;
    // Large shapes are worth a faster way of drawing. Each way takes the driver some time to prepare, so that a single
    // frame is drawn sooner without.
    int frames = 0, bakes = 0;
    bool isLarge(float width, float height) const { return frames > 1 && width * height > 15000; }
    Paint paint;

    struct State {
        Transform transform;  // to pixels from the top left
        float r = 1, g = 1, b = 1, a = 1;
        bool grey = false;
    } state;
    std::vector<State> saved;
    PixelBox clip;
    std::vector<PixelBox> clips;

    struct Dimmed {
        std::vector<Rect> holes;
        Picture picture;
    } dimmed;

    explicit Inside(To to) : to(to) {}
    void prepareTarget();
    void drawIn(const Target*, const DrawList&, const std::vector<PixelBox>& within);
    PixelBox all() const { return {0, 0, float(width), float(height)}; }
    float scale() const;                                       // pixels for one unit of the current space
    bool waits() const { return nested || to == To::Memory; }  // for all pictures
    uint32_t color(Color, bool grey) const;
    Vertex vertex(Point at, float u, float v, uint32_t color) const {
        const Point pixel = state.transform(at);
        return {pixel.x, pixel.y, u, v, color};
    }
    // Cut by the clip rectangle. Nothing of it is seen outside of `seen`.
    void shape(uint32_t page, const Vertex* corners, size_t count, bool full = false, const PixelBox* seen = nullptr);
    // A part of a page, in pixels of the page, with one colour above and one below.
    void box(const PageSpot&, const Rect& to, float left, float top, float right, float bottom, uint32_t above,
             uint32_t below);
    void letters(std::string_view text, Point at, const Font&, float outline, bool soft, Color top, Color bottom);
};
