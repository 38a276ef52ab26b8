#pragma once
#include <atomic>
#include <optional>

#include "platform/gl/renderer.h"
#include "platform/paint/canvas.h"
#include "platform/paint/shapes.h"

// The source of a picture, and the sizes of it that are in the graphics card's memory.
struct PictureData {
    std::string path;                             // the given path
    std::string file;                             // the file that it is read from; empty if the client draws it
    std::function<Drawing(float density)> drawn;  // draws it at any density
    std::shared_ptr<std::atomic<bool>> broken;    // set to true by the thread that fails to read the file
    float madeFor = 0;                            // the density it was made for; for a baked picture the scale
    float lastScale = 0;                          // only for a baked picture

    struct Version {
        int step;  // two steps less have half the width and height
        PageSpot spot;
        Rect shown{0, 0, 1, 1};  // the part of the picture that the spot shows; 0 to 1 on both axes
    };

    std::vector<Version> versions;
    Rect shown{0, 0, 1, 1};  // the same for the spot that `spot` returned last

    static float density;  // of the canvas that is being drawn
    bool baked() const { return path.empty() && !drawn; }
    // `wanted` is in pixels for each design unit. If `waits` is false, a large picture is blurred until it is painted.
    PageSpot spot(Pages&, float wanted, bool waits = true);

private:
    Version& version(int step);
    enum class When : uint8_t { ThisFrame, Later, AtOnce };
    void load(Pages&, Version&, When);
};

struct Canvas::Inside {
    const To to;
    bool nested = false;  // it draws a picture for another canvas, or shows nothing
    std::optional<Pages::Needed> needed;
    Size design;
    float density = 1;
    int width = 0, height = 0;  // pixels
    std::unique_ptr<Target> target;
    std::unique_ptr<Canvas> baker;
    DrawList list;
    uint32_t covers = 0;

    struct Shown {  // the last frame, for comparison with the next one
        DrawList list;
        int width = 0, height = 0;
        uint32_t context = 0;
        bool kept = false;  // `target` still contains it
        int wholes = 0;     // how many frames in a row were drawn completely
    } shown;
    // Large shapes are worth a faster way of drawing. But the driver takes some time to prepare each way, so a single
    // frame is drawn sooner without them.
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
    bool waits() const { return nested || to == To::Memory; }  // whether drawing waits for all pictures
    uint32_t color(Color, bool grey) const;

    Vertex vertex(Point at, float u, float v, uint32_t color) const {
        const Point pixel = state.transform(at);
        return {pixel.x, pixel.y, u, v, color};
    }

    // Adds a shape, cut by the clip rectangle. If `seen` is given, the shape is transparent outside of it.
    void shape(uint32_t page, const Vertex* corners, size_t count, bool full = false, const PixelBox* seen = nullptr);
    // Draws a part of a page, given in pixels of the page. `above` and `below` are the colours of a vertical gradient.
    void box(const PageSpot&, const Rect& to, float left, float top, float right, float bottom, uint32_t above,
             uint32_t below);
    void letters(std::string_view text, Point at, const Font&, float outline, bool soft, Color top, Color bottom);
};
