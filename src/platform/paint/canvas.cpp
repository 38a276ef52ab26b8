#include "platform/paint/canvas.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/paint/canvas_inside.h"
#include "platform/paint/places.h"

static constexpr int MOST = 8192;  // pixels of a side that graphics cards can draw on

Canvas::Canvas(To to) : _(new Inside(to)) {}

Canvas::Canvas(Need need) : Canvas() {
    _->nested = true;
    _->needed.emplace(Renderer::get().pages, need);
}

Canvas::~Canvas() = default;

void Canvas::begin(Size design, float density) {
    _->design = design;
    _->density = density;
    const auto pixels = [&](float units) { return int(std::clamp(std::round(units * density), 1.f, float(MOST))); };
    _->width = pixels(design.width);
    _->height = pixels(design.height);
    ++_->frames;
    _->bakes = 0;
    _->list.clear();
    _->saved.clear();
    _->clips.clear();
    _->state = {};
    _->state.transform = {density, 0, 0, -density, 0, float(_->height)};
    _->clip = {0, 0, float(_->width), float(_->height)};
    if (_->nested) return;
    PictureData::density = density;
    Renderer::get().pages.nextFrame();
}

void Canvas::Inside::prepareTarget() {
    if (target && !target->lost() && target->width == width && target->height == height) return;
    target = std::make_unique<Target>(width, height);
    shown.kept = false;
}

void Canvas::Inside::drawIn(const Target* to, const DrawList& what, const std::vector<PixelBox>& within) {
    Renderer::get().draw(what, to, width, height, !nested, within);
}

bool Canvas::end() {
    Renderer& renderer = Renderer::get();
    Inside::Shown& shown = _->shown;
    const bool painted = renderer.finishPictures();
    for (DrawList::Shape& shape : _->list.shapes)
        if (shape.solid && renderer.pages.use(shape.page).opaque) shape.paint.blend = Paint::Opaque;
    const bool follows =
        shown.width == _->width && shown.height == _->height && shown.context == Renderer::generation();
    std::vector<PixelBox> changed{_->all()};
    // When everything moves, comparing the frames rarely pays. So after `MANY` complete frames only one in `ONCE_IN` is
    // compared.
    constexpr int MANY = 8, ONCE_IN = 4;
    if (follows && (shown.wholes < MANY || shown.wholes % ONCE_IN == 0))
        changed = changesBetween(shown.list, _->list, _->width, _->height);
    const bool whole = changed.size() == 1 && changed[0].area() >= _->all().area();
    shown.wholes = whole ? shown.wholes + 1 : 0;
    if (_->to == To::Window && whole) {
        _->drawIn(nullptr, _->list, changed);
        shown.kept = false;
    } else if (!changed.empty()) {
        _->prepareTarget();
        if (!shown.kept) changed = {_->all()};
        _->drawIn(_->target.get(), _->list, changed);
        if (_->to == To::Window) renderer.show(*_->target);
        shown.kept = true;
    }
    std::swap(shown.list, _->list);
    shown.width = _->width;
    shown.height = _->height;
    shown.context = Renderer::generation();
    if (!whole && !painted) readPlacesAhead();
    renderer.prepare(painted, whole, _->width, _->height);
    return !changed.empty();
}

void Canvas::redraw() {
    if (_->shown.context != Renderer::generation()) return;
    _->prepareTarget();
    _->drawIn(_->target.get(), _->shown.list, {_->all()});
    _->shown.kept = true;
    if (_->to == To::Window) Renderer::get().show(*_->target);
}

Bitmap Canvas::read() {
    if (!_->shown.kept) redraw();
    return Renderer::get().read(*_->target);
}

bool Canvas::hasTimeAhead() { return Renderer::rests() && Renderer::get().pages.hasRoomForLater(); }

void Canvas::ahead(Size design, const std::function<void(Canvas&)>& draw) {
    keep(design, draw);  // otherwise existing pictures would be freed for the new ones
    Canvas canvas(Need::Later);
    canvas.begin(design, PictureData::density);
    draw(canvas);
}

void Canvas::keep(Size design, const std::function<void(Canvas&)>& draw) {
    Canvas canvas(Need::Known);
    canvas.begin(design, PictureData::density);
    draw(canvas);
}

void Canvas::save() { _->saved.push_back(_->state); }

void Canvas::restore() {
    if (_->saved.empty()) return;
    _->state = _->saved.back();
    _->saved.pop_back();
}

Canvas::Depth Canvas::depth() const { return {_->saved.size(), _->clips.size()}; }

void Canvas::backTo(Depth before) {
    while (_->clips.size() > before.clips) popClip();
    while (_->saved.size() > before.saved) restore();
    _->paint = {};
}

Canvas::Drawn Canvas::drawn() const { return {_->covers, _->list.shapes.size()}; }

void Canvas::undo(const Drawn& since) {
    if (since.covers == _->covers) _->list.cut(since.shapes);
}

void Canvas::transform(const Transform& inner) {
    _->state.transform = _->state.transform * inner;
    if (!std::isfinite(_->scale())) _->state.a = 0;  // the scale is too large for a number
}

void Canvas::opacity(float part) { _->state.a *= part > 0 ? std::min(part, 1.f) : 0; }

void Canvas::tint(Color color) {
    _->state.r *= float(color.r) / 255;
    _->state.g *= float(color.g) / 255;
    _->state.b *= float(color.b) / 255;
    _->state.a *= float(color.a) / 255;
}

void Canvas::grey() { _->state.grey = true; }

float Canvas::Inside::scale() const {
    const Transform& t = state.transform;
    return std::sqrt(std::abs(t.a * t.d - t.b * t.c));
}

uint32_t Canvas::Inside::color(Color color, bool grey) const {
    float r = float(color.r) * state.r, g = float(color.g) * state.g, b = float(color.b) * state.b;
    const float a = float(color.a) * state.a / 255;
    if (grey) {  // as the shader for pictures does it
        const float light = .299f * r + .587f * g + .114f * b;
        for (float* part : {&r, &g, &b}) *part = (light + (*part - light) * .15f) * .85f;
    }
    const auto byte = [](float value) { return uint32_t(value + .5f); };
    return byte(r * a) | byte(g * a) << 8 | byte(b * a) << 16 | byte(a * 255) << 24;
}

// --- clipping: done here, so that a list of many cells is still drawn at once ---

static PixelBox boundsOf(const Transform& transform, const Rect& rect) {
    const Point corners[] = {transform({rect.x, rect.y}), transform({rect.x + rect.width, rect.y}),
                             transform({rect.x, rect.y + rect.height}),
                             transform({rect.x + rect.width, rect.y + rect.height})};
    PixelBox bounds{corners[0].x, corners[0].y, corners[0].x, corners[0].y};
    for (const Point corner : corners) {
        bounds.left = std::min(bounds.left, corner.x);
        bounds.right = std::max(bounds.right, corner.x);
        bounds.top = std::min(bounds.top, corner.y);
        bounds.bottom = std::max(bounds.bottom, corner.y);
    }
    return bounds;
}

void Canvas::pushClip(const Rect& rect) {
    PixelBox& clip = _->clip;
    _->clips.push_back(clip);
    const PixelBox inner = boundsOf(_->state.transform, rect);
    clip = {std::max(clip.left, std::round(inner.left)), std::max(clip.top, std::round(inner.top)),
            std::min(clip.right, std::round(inner.right)), std::min(clip.bottom, std::round(inner.bottom))};
}

void Canvas::popClip() {
    if (_->clips.empty()) return;
    _->clip = _->clips.back();
    _->clips.pop_back();
}

// A shape of extreme size counts as invisible, since its pixels can't be calculated.
static bool touches(const PixelBox& at, const PixelBox& clip) {
    return at.touches(clip) && at.right - at.left < 1e6f && at.bottom - at.top < 1e6f;
}

bool Canvas::visible(const Rect& rect) const {
    const PixelBox at = boundsOf(_->state.transform, rect), &clip = _->clip;
    return _->state.a > 0 && touches(at, clip) && std::isfinite(rect.x + rect.y + rect.width + rect.height);
}

static Vertex between(const Vertex& from, const Vertex& to, float part) {
    Vertex made{from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, from.u + (to.u - from.u) * part,
                from.v + (to.v - from.v) * part, 0};
    for (int shift = 0; shift < 32; shift += 8) {
        const float a = float(from.color >> shift & 255), b = float(to.color >> shift & 255);
        made.color |= uint32_t(a + (b - a) * part + .5f) << shift;
    }
    return made;
}

void Canvas::Inside::shape(uint32_t page, const Vertex* corners, size_t count, bool full, const PixelBox* seen) {
    const Vertex* const end = corners + count;
    PixelBox at{corners->x, corners->y, corners->x, corners->y};
    float sum = corners->x + corners->y;
    for (const Vertex* corner = corners + 1; corner < end; ++corner) {
        sum += corner->x + corner->y;
        at.left = std::min(at.left, corner->x);
        at.right = std::max(at.right, corner->x);
        at.top = std::min(at.top, corner->y);
        at.bottom = std::max(at.bottom, corner->y);
    }
    if (!touches(at, clip) || !std::isfinite(sum)) return;
    const auto solid = [](const Vertex& corner) { return corner.color >> 24 == 255; };
    Paint paint = this->paint;
    const bool hides = paint.blend == Paint::Over && isLarge(at.right - at.left, at.bottom - at.top) &&
                       std::all_of(corners, end, solid);
    if (hides && (full || paint.colors == Paint::Plain || Renderer::get().pages.use(page).opaque))
        paint.blend = Paint::Opaque;
    if (paint.colors == Paint::Plain) page = 0;
    const PixelBox shows = (seen ? seen->common(at) : at).common(clip);
    if (shows.right < shows.left || shows.bottom < shows.top) return;  // only a transparent part of it would be visible
    if (clip.contains(at)) {
        list.add(shows, page, paint, corners, count, hides && page);
        if (hides && list.dropHidden(all())) ++covers;
        return;
    }
    std::vector<Vertex> kept(corners, end), cut;
    const auto keep = [&](auto inside) {  // inside: distance from the edge, positive on the visible side
        cut.clear();
        for (size_t i = 0; i < kept.size(); ++i) {
            const Vertex &from = kept[i], &to = kept[(i + 1) % kept.size()];
            const float a = inside(from), b = inside(to);
            if (a >= 0) cut.push_back(from);
            if ((a > 0 && b < 0) || (a < 0 && b > 0)) cut.push_back(between(from, to, a / (a - b)));
        }
        kept.swap(cut);
    };
    if (at.left < clip.left) keep([&](const Vertex& corner) { return corner.x - clip.left; });
    if (at.right > clip.right) keep([&](const Vertex& corner) { return clip.right - corner.x; });
    if (at.top < clip.top) keep([&](const Vertex& corner) { return corner.y - clip.top; });
    if (at.bottom > clip.bottom) keep([&](const Vertex& corner) { return clip.bottom - corner.y; });
    if (kept.size() > 2) list.add(shows, page, paint, kept.data(), kept.size(), hides && page);
}

void Canvas::Inside::box(const PageSpot& spot, const Rect& to, float left, float top, float right, float bottom,
                         uint32_t above, uint32_t below) {
    const Pages::Page& page = Renderer::get().pages.use(spot.page);
    const float x = 1 / float(page.width), y = 1 / float(page.height), width = right - left, height = bottom - top;
    if (isLarge(width, height)) {  // start at whole pixels: otherwise an exact picture would repeat some
        left = std::round(left);
        right = left + width;
        top = std::round(top);
        bottom = top + height;
    }
    const float first = left, highest = top;  // pixels of the picture
    left = (float(spot.x) + left) * x;
    right = (float(spot.x) + right) * x;
    top = (float(spot.y) + top) * y;
    bottom = (float(spot.y) + bottom) * y;
    Vertex corners[] = {vertex({to.x, to.y + to.height}, left, top, above),
                        vertex({to.x + to.width, to.y + to.height}, right, top, above),
                        vertex({to.x + to.width, to.y}, right, bottom, below),
                        vertex({to.x, to.y}, left, bottom, below)};
    const auto near = [](float one, float other) { return std::abs(one - other) < .01f; };
    const Vertex &from = corners[0], &end = corners[2];
    const float across = std::abs(end.x - from.x);  // the absolute value, since it may be mirrored
    paint.exact = isLarge(across, end.y - from.y) && near(from.y, corners[1].y) && near(across, width) &&
                  near(end.y - from.y, height);
    if (paint.exact) {  // move by whole pixels, and round halves always to the same side
        const auto toPixel = [](float place) { return std::floor(place + .51f) - place; };
        const float aside = toPixel(from.x), down = toPixel(from.y);
        for (Vertex& corner : corners) {
            corner.x += aside;
            corner.y += down;
        }
    }
    static const std::vector<Pages::Piece> whole;
    const auto& pieces = paint.exact && above == below ? Renderer::get().pages.piecesOf(spot) : whole;
    if (!pieces.empty()) {  // draw only the parts that aren't transparent
        const float way = (end.x > from.x) == (width > 0) ? 1 : -1;
        const float least = std::min(first, first + width), most = std::max(first, first + width);
        for (const Pages::Piece& piece : pieces) {
            const float begin = std::max(least, float(piece.left)), until = std::min(most, float(piece.right)),
                        high = std::max(highest, float(piece.top)),
                        low = std::min(highest + height, float(piece.bottom));
            if (until <= begin || low <= high) continue;
            const auto corner = [&](float across, float down) {
                return Vertex{from.x + way * (across - first), from.y + down - highest, (float(spot.x) + across) * x,
                              (float(spot.y) + down) * y, above};
            };
            const Vertex four[] = {corner(begin, high), corner(until, high), corner(until, low), corner(begin, low)};
            shape(spot.page, four, 4, piece.solid);
        }
    } else {
        shape(spot.page, corners, 4, spot.opaque);
    }
    paint.exact = false;
}

// --- pictures ---

// Keeps a place inside the picture, since other pictures lie beside it on its page.
static float within(float place, float end) { return std::min(std::max(0.f, place), end); }

void Canvas::picture(const Picture& picture, const Rect& to, bool mirrored) {
    const Size& size = picture.size;
    part(picture, mirrored ? Rect{size.width, 0, -size.width, size.height} : Rect{0, 0, size.width, size.height}, to);
}

// Cuts `from`, which is shown at `to`, to the part between `low` and `high`. A `whole` picture may exceed them.
static bool cutTo(float low, float high, bool whole, float& from, float& width, float& to, float& wide) {
    const float one = (low - from) / width, other = (high - from) / width;
    float begin = std::min(one, other), end = std::max(one, other);
    if (!whole) {
        begin = std::max(0.f, begin);
        end = std::min(1.f, end);
    }
    from += begin * width;
    to += begin * wide;
    width *= end - begin;
    wide *= end - begin;
    return end > begin;
}

// `to`, enlarged by the light that exceeds the picture's edges.
static Rect reachOf(const Rect& shown, const Rect& to) {
    const float aside = to.width * std::max({0.f, -shown.x, shown.x + shown.width - 1}),
                over = to.height * std::max({0.f, -shown.y, shown.y + shown.height - 1});
    return {to.x - aside, to.y - over, to.width + 2 * aside, to.height + 2 * over};
}

void Canvas::part(const Picture& picture, const Rect& asked, const Rect& at) {
    Rect from = asked, to = at;
    if (!picture || from.width == 0 || from.height == 0 || !visible(reachOf(picture._data->shown, to))) return;
    // A background that is zoomed in doesn't get sharper. That would take several times the memory of the screen.
    const float screens = picture.size.width * picture.size.height / (720 * 1280),
                most = PictureData::density * std::max(1.f, std::sqrt(1.5f / screens));
    const float density =
        std::min(most, _->scale() * std::max(to.width / std::abs(from.width), to.height / std::abs(from.height)));
    const PageSpot spot = picture._data->spot(Renderer::get().pages, density, _->waits());
    if (!spot.page) return;
    const Size& size = picture.size;
    const Rect& shown = picture._data->shown;
    const Rect part{shown.x * size.width, shown.y * size.height, shown.width * size.width, shown.height * size.height};
    const float top = part.y + part.height;
    const bool whole = std::abs(from.width) >= size.width && from.height >= size.height;
    if ((shown.x != 0 || shown.width != 1) &&
        !cutTo(part.x, part.x + part.width, whole, from.x, from.width, to.x, to.width))
        return;
    if ((shown.y != 0 || shown.height != 1) && !cutTo(part.y, top, whole, from.y, from.height, to.y, to.height)) return;
    const float x = float(spot.width) / part.width, y = float(spot.height) / part.height;
    const uint32_t color = _->color({}, false);
    const auto across = [&](float place) { return within((place - part.x) * x, float(spot.width)); };
    const auto down = [&](float place) { return within((top - place) * y, float(spot.height)); };
    _->paint.colors = _->state.grey ? Paint::GreyPicture : Paint::Picture;
    _->box(spot, to, across(from.x), down(from.y + from.height), across(from.x + from.width), down(from.y), color,
           color);
    _->paint.colors = Paint::Picture;
}

void Canvas::triangles(const Picture& picture, const std::vector<Corner>& corners, const std::vector<Point>& edge) {
    Pages& pages = Renderer::get().pages;
    const PageSpot spot = picture ? picture._data->spot(pages, _->scale(), _->waits()) : pages.white();
    if (!spot.page) return;
    const Pages::Page& page = pages.use(spot.page);
    const float x = 1 / float(page.width), y = 1 / float(page.height);
    const bool greyPicture = picture && _->state.grey;
    if (greyPicture) _->paint.colors = Paint::GreyPicture;
    PixelBox seen{INFINITY, INFINITY, -INFINITY, -INFINITY};
    if (!edge.empty()) {
        constexpr float SMOOTH = 2.2f;  // pixels of the picture; room for smooth edges
        const Point from = _->state.transform(corners[0].at), across = _->state.transform(corners[1].at),
                    up = _->state.transform(corners[2].at);
        const float out = SMOOTH * std::max(std::hypot(across.x - from.x, across.y - from.y) / float(spot.width),
                                            std::hypot(up.x - across.x, up.y - across.y) / float(spot.height));
        for (const Point point : edge) {
            const Point at = _->state.transform(point);
            seen = {std::min(seen.left, at.x - out), std::min(seen.top, at.y - out), std::max(seen.right, at.x + out),
                    std::max(seen.bottom, at.y + out)};
        }
    }
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        Vertex three[3];
        for (size_t k = 0; k < 3; ++k) {
            const Corner& corner = corners[i + k];
            three[k] = _->vertex(corner.at, (float(spot.x) + within(corner.uv.x, 1) * float(spot.width)) * x,
                                 (float(spot.y) + within(1 - corner.uv.y, 1) * float(spot.height)) * y,
                                 _->color(corner.color, _->state.grey && !greyPicture));
        }
        _->shape(spot.page, three, 3, false, edge.empty() ? nullptr : &seen);
    }
    _->paint.colors = Paint::Picture;
}

void Canvas::radial(const Picture& picture, const Rect& to, float part, bool clockwise) {
    std::vector<Corner> corners;
    const auto at = [&](float turn) {  // the rectangle's edge in this direction from its middle
        const float angle = turn * 6.2831853f, x = std::sin(angle) * (clockwise ? 1.f : -1.f), y = std::cos(angle);
        const float reach = .5f / std::max(std::abs(x), std::abs(y));
        const Point uv{.5f + x * reach, .5f + y * reach};
        return Corner{{to.x + uv.x * to.width, to.y + uv.y * to.height}, uv, {}};
    };
    const Corner middle{{to.x + to.width / 2, to.y + to.height / 2}, {.5f, .5f}, {}};
    part = std::clamp(part, 0.f, 1.f);
    const float stops[] = {0, .125f, .375f, .625f, .875f, 1};
    for (size_t i = 0; i < 5 && stops[i] < part; ++i)
        corners.insert(corners.end(), {middle, at(stops[i]), at(std::min(stops[i + 1], part))});
    triangles(picture, corners);
}

bool Canvas::bakesNow() { return _->bakes++ < 2; }

void Canvas::baked(Picture& kept, Size size, const std::function<void(Canvas&)>& draw) {
    Renderer& renderer = Renderer::get();
    if (!visible({0, 0, size.width, size.height})) return;
    const float scale = std::min(_->scale(), float(MOST) / std::max(size.width, size.height));
    PictureData* data = kept._data.get();
    if (renderer.pages.need() == Need::Known) {
        if (const PageSpot spot = data ? data->spot(renderer.pages, scale) : PageSpot(); spot.page)
            renderer.pages.use(spot.page);
        return;
    }
    // While something grows or shrinks, the old picture is good enough.
    const bool still = data && data->lastScale == scale;
    if (!data || !data->spot(renderer.pages, scale).page || (still && data->madeFor != scale)) {
        if (!_->baker) _->baker = std::make_unique<Canvas>();
        Canvas& inner = *_->baker;
        inner._->nested = true;
        inner.begin(size, scale);
        draw(inner);
        kept.size = size;
        kept._data = std::make_shared<PictureData>();
        data = kept._data.get();
        data->madeFor = scale;
        data->versions = {{0, renderer.keep(std::exchange(inner._->list, {}), inner._->width, inner._->height)}};
    }
    data->lastScale = scale;
    const Transform before = _->state.transform;
    Transform& now = _->state.transform;
    Rect to{0, 0, size.width, size.height};
    if (data->madeFor == scale && now.b == 0 && now.c == 0) {
        // Align it with the screen's pixels. Otherwise it would be softer than the original.
        now.x = std::round(now.x), now.y = std::round(now.y);
        const PageSpot& spot = data->versions[0].spot;
        to.width = float(spot.width) / scale, to.height = float(spot.height) / scale;
    }
    picture(kept, to);
    _->state.transform = before;
}
