#include "platform/gl/renderer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <ctime>
#include <utility>

#include "platform/crew.h"
#include "platform/sdl/window.h"
#include "platform/words.h"

static uint32_t contexts = 0;  // how many were lost

Target::Target(int width, int height) : width(width), height(height), _context(contexts) {
    glGenTextures(1, &_texture);
    glBindTexture(GL_TEXTURE_2D, _texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Most screens have this order of colours, and drivers are faster with it.
    const auto extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const bool swapped = extensions && strstr(extensions, "GL_EXT_texture_format_BGRA8888");
    const GLenum order = swapped ? GL_BGRA_EXT : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width + 2, height + 2, 0, order, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &_buffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
}

uint32_t Renderer::generation() { return contexts; }
bool Target::lost() const { return _context != contexts; }

Target::~Target() {
    if (lost()) return;
    glDeleteFramebuffers(1, &_buffer);
    glDeleteTextures(1, &_texture);
}

static GLuint program(const char* color) {
    const char* const vertex =
        "attribute vec2 at, uv; attribute vec4 color; varying vec2 place; varying vec4 tint; uniform vec2 size;"
        "void main() { place = uv; tint = color; gl_Position = vec4(at * size - vec2(1.0, sign(size.y)), 0.0, 1.0); }";
    const std::string fragment =
        std::string(
            "\n#ifdef GL_FRAGMENT_PRECISION_HIGH\nprecision highp float;\n#else\nprecision mediump float;\n#endif\n"
            "varying vec2 place; varying vec4 tint; uniform sampler2D page;"
            "void main() { ") +
        color + " }";
    const GLuint made = glCreateProgram();
    const auto add = [&](GLenum kind, const char* source) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(made, shader);
        glDeleteShader(shader);
    };
    add(GL_VERTEX_SHADER, vertex);
    add(GL_FRAGMENT_SHADER, fragment.c_str());
    GLuint place = 0;
    for (const char* attribute : {"at", "uv", "color"}) glBindAttribLocation(made, place++, attribute);
    glLinkProgram(made);
    GLint linked = 0;
    glGetProgramiv(made, GL_LINK_STATUS, &linked);
    if (!linked) report("the graphics card refuses a shader");
    return made;
}

static GLuint programFor(GLuint (&known)[3], Paint::Colors colors) {
    const char* const source = colors == Paint::Picture ? "gl_FragColor = texture2D(page, place) * tint;"
                               : colors == Paint::Plain
                                   ? "gl_FragColor = tint;"
                                   : "vec4 c = texture2D(page, place) * tint;"
                                     "float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));"
                                     "gl_FragColor = vec4(mix(vec3(light), c.rgb, 0.15) * 0.85, c.a);";
    if (!known[colors]) known[colors] = program(source);
    return known[colors];
}

Renderer::Renderer() {
    glGenBuffers(2, _buffers);
    for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
}

// A coarse grid over a box. It notes which squares are covered.
class Squares {
public:
    Squares(const PixelBox& of, const PixelBox& taken) {
        const auto at = [](float from, float until, float place) {
            return int(std::clamp((place - from) / (until - from), 0.f, 1.f) * float(SIDE - 1));
        };
        const int left = at(of.left, of.right, taken.left), right = at(of.left, of.right, taken.right);
        const auto row = uint32_t((uint64_t(2) << right) - (uint64_t(1) << left));
        _from = at(of.top, of.bottom, taken.top);
        _until = at(of.top, of.bottom, taken.bottom) + 1;
        std::fill(_rows.begin() + _from, _rows.begin() + _until, row);
    }

    void add(const Squares& others) {
        for (int i = others._from; i < others._until; ++i) _rows[size_t(i)] |= others._rows[size_t(i)];
        _from = std::min(_from, others._from);
        _until = std::max(_until, others._until);
    }

    bool touches(const Squares& others) const {
        for (int i = others._from; i < others._until; ++i)
            if (_rows[size_t(i)] & others._rows[size_t(i)]) return true;
        return false;
    }

private:
    static constexpr int SIDE = 32;
    std::array<uint32_t, SIDE> _rows{};
    int _from, _until;
};

// A shape joins an earlier batch of its kind if nothing that was drawn since then touches it. In a row of buttons,
// boxes and names alternate, and would otherwise each need a call of its own.
Renderer::Batches Renderer::batch(const DrawList& list, const std::vector<Cover>& covers, const PixelBox& within) {
    constexpr uint32_t CORNERS = 0x8000;  // vertices that a batch spans; 16-bit indices reach twice as far
    constexpr size_t MOST = 8;            // batches to look back
    Batches made{_batches.size(), 0, false};
    size_t i = 0;  // begins at the last cover that hides everything below it
    for (const Cover& cover : covers) {
        if (!cover.box.contains(within)) continue;
        i = std::max(i, cover.first);
        made.covered = true;
    }
    std::vector<std::pair<const DrawList::Shape*, size_t>> drawn;  // with the number of its batch
    std::vector<Squares> taken;                                    // the squares that each batch covers
    const Squares all(within, within);
    for (; i < list.shapes.size(); ++i) {
        const DrawList::Shape& shape = list.shapes[i];
        if (!shape.seen.touches(within)) continue;
        const Batch next{shape.page, shape.paint, shape.first / CORNERS * CORNERS, 0, 0};
        if (shape.count == 3 && !taken.empty() && _batches.back().isLike(next)) {
            taken.back() = all;  // a figure has hundreds of triangles: checking each isn't worth it
            _batches.back().count += 3;
            drawn.emplace_back(&shape, _batches.size() - 1);
            continue;
        }
        const Squares squares(within, shape.seen);
        size_t batch = taken.size();
        const size_t last = batch > MOST ? batch - MOST : 0;
        while (batch > last && !_batches[made.next + batch - 1].isLike(next) && !taken[batch - 1].touches(squares))
            --batch;
        if (batch == last || !_batches[made.next + batch - 1].isLike(next)) {
            _batches.push_back(next);
            taken.push_back(squares);
            batch = taken.size();
        } else {
            taken[batch - 1].add(squares);
        }
        _batches[made.next + batch - 1].count += (shape.count - 2) * 3;
        drawn.emplace_back(&shape, made.next + batch - 1);
    }
    made.end = _batches.size();
    size_t index = _indices.size();
    for (size_t batch = made.next; batch < made.end; ++batch) {
        _batches[batch].index = index;
        index += std::exchange(_batches[batch].count, 0);
    }
    _indices.resize(index);
    for (const auto& [shape, number] : drawn) {
        Batch& batch = _batches[number];
        const auto first = uint16_t(shape->first - batch.vertex);
        for (uint16_t corner = 2; corner < shape->count; ++corner)
            for (const int one : {0, corner - 1, +corner})
                _indices[batch.index + batch.count++] = uint16_t(first + one);
    }
    return made;
}

void Renderer::use(const Batch& batch, int width, int height, bool upright) {
    const GLuint program = programFor(_programs, batch.paint.colors);
    glUseProgram(program);
    glUniform2f(glGetUniformLocation(program, "size"), 2 / float(width), (upright ? 2 : -2) / float(height));
    if (batch.page) glBindTexture(GL_TEXTURE_2D, pages.textureOf(batch.page));
    if (batch.paint.colors != Paint::Plain)
        for (GLenum when : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, when, batch.paint.exact ? GL_NEAREST : GL_LINEAR);
    (batch.paint.blend == Paint::Opaque ? glDisable : glEnable)(GL_BLEND);
    glBlendFunc(batch.paint.blend == Paint::Erase ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    const size_t first = batch.vertex * sizeof(Vertex);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(first));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(first + offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(first + offsetof(Vertex, color)));
}

void Renderer::draw(const DrawList& list, const Target* to, int width, int height, bool opaque,
                    const std::vector<PixelBox>& changed) {
    const std::vector<Cover> covers = coversIn(list);
    const std::vector<PixelBox> within = partedBy(covers, changed);
    glBindFramebuffer(GL_FRAMEBUFFER, to ? to->_buffer : 0);
    const int margin = to ? 1 : 0;
    glViewport(margin, margin, width, height);
    glClearColor(0, 0, 0, opaque ? 1 : 0);
    const auto clipTo = [&](const PixelBox& box) {  // false when the box is the whole picture
        const int left = int(box.left), top = int(box.top), right = int(box.right), bottom = int(box.bottom);
        const bool part = left > 0 || top > 0 || right < width || bottom < height;
        (part ? glEnable : glDisable)(GL_SCISSOR_TEST);
        if (part) glScissor(margin + left, to ? margin + top : height - bottom, right - left, bottom - top);
        return part;
    };
    _batches.clear();
    _indices.clear();
    std::vector<Batches> boxes;
    for (const PixelBox& box : within) {
        boxes.push_back(batch(list, covers, box));
        if (!clipTo(box) || !boxes.back().covered) glClear(GL_COLOR_BUFFER_BIT);
    }
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.vertices.size() * sizeof(Vertex)), list.vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_indices.size() * 2), _indices.data(), GL_STREAM_DRAW);
    // Batches of the same kind in several boxes are drawn one after the other, since changing the kind takes drivers
    // longest.
    for (const Batches& box : boxes)
        while (box.next < box.end) {
            const Batch& ready = _batches[box.next];
            use(ready, width, height, to);
            for (size_t i = size_t(&box - boxes.data()); i < boxes.size(); ++i)
                for (size_t& next = boxes[i].next; next < boxes[i].end && _batches[next].isLike(ready); ++next) {
                    clipTo(within[i]);
                    glDrawElements(GL_TRIANGLES, GLsizei(_batches[next].count), GL_UNSIGNED_SHORT,
                                   reinterpret_cast<const void*>(_batches[next].index * 2));
                }
        }
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::show(const Target& from) {
    const auto width = float(from.width), height = float(from.height), x = 1 / (width + 2), y = 1 / (height + 2);
    const Vertex corners[] = {
        {0, 0, x, y, ~0u}, {width, 0, 1 - x, y, ~0u}, {width, height, 1 - x, 1 - y, ~0u}, {0, height, x, 1 - y, ~0u}};
    DrawList list;
    list.add({0, 0, width, height}, 0, {Paint::Picture, Paint::Opaque, true}, corners, 4);
    glBindTexture(GL_TEXTURE_2D, from._texture);
    draw(list, nullptr, from.width, from.height, true, {{0, 0, width, height}});
}

Bitmap Renderer::read(const Target& from) {
    glBindFramebuffer(GL_FRAMEBUFFER, from._buffer);
    Bitmap read{from.width, from.height, std::vector<uint8_t>(size_t(from.width) * size_t(from.height) * 4)};
    glReadPixels(1, 1, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, read.rgba.data());
    return read;
}

PageSpot Renderer::keep(DrawList list, int width, int height) {
    return _kept.emplace_back(Kept{std::move(list), pages.reserve(width, height)}).spot;
}

bool Renderer::finishPictures() {
    const bool some = pages.upload() || !_kept.empty();
    for (const auto& [list, spot] : _kept) {
        const int width = spot.width, height = spot.height;
        // One target serves many pictures. Its sides are no powers of two: for those, drivers need a program of their
        // own.
        if (!_keeper || _keeper->width < width || _keeper->height < height ||
            _keeper->width * _keeper->height / 16 > width * height) {
            const auto room = [](int side) { return (side + 127) / 128 * 128; };
            _keeper = std::make_unique<Target>(room(width), room(height));
        }
        draw(list, _keeper.get(), width, height, false, {{0, 0, float(width), float(height)}});
        const int margin = spot.x > 0 ? 1 : 0;
        glBindTexture(GL_TEXTURE_2D, pages.textureOf(spot.page));
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, spot.x - margin, spot.y - margin, 1 - margin, 1 - margin,
                            width + 2 * margin, height + 2 * margin);
    }
    _kept.clear();
    return some;
}
static constexpr int SETTLED = 20;   // frames
static bool tookLittle() {           // processor time since the last call
    constexpr double LITTLE = .005;  // seconds
    static std::clock_t before = 0;
    const std::clock_t now = std::clock();
    return double(now - std::exchange(before, now)) < LITTLE * CLOCKS_PER_SEC;
}

void Renderer::prepare(bool painted, bool whole, int width, int height) {
    _idle = painted || whole ? 0 : _idle + 1;
    _unpainted = painted ? 0 : _unpainted + 1;
    // A frame that took long has probably opened a screen, and has no time left. In a battle all frames take long:
    // there it is enough that a few frames in a row had no new pictures.
    constexpr int IN_A_ROW = 3;
    if (const bool little = tookLittle(); _unpainted > (little ? 0 : IN_A_ROW)) pages.prepare(width, height);
    // Drivers make a program for each way of drawing when it is first used, which can take longer than a frame may.
    static constexpr Paint WAYS[] = {{Paint::Plain, Paint::Opaque},
                                     {Paint::Picture, Paint::Over, true},
                                     {Paint::Plain, Paint::Over},
                                     {Paint::GreyPicture, Paint::Over}};
    if (_waysReady == std::size(WAYS) || _idle < SETTLED) return;
    const Paint way = WAYS[_waysReady++];
    const PageSpot white = pages.white();
    const Vertex corners[] = {{0, 0, 0, 0, ~0u}, {1, 0, 0, 0, ~0u}, {1, 1, 0, 0, ~0u}, {0, 1, 0, 0, ~0u}};
    DrawList box;
    box.add({0, 0, 1, 1}, way.colors == Paint::Plain ? 0 : white.page, way, corners, 4);
    keep(std::move(box), 1, 1);  // the driver also compiles a program for the first copy
    finishPictures();
}

static std::unique_ptr<Renderer>& renderer() {
    Crew::get();  // made first, so that it is destroyed last: its threads may still paint
    static std::unique_ptr<Renderer> only;
    return only;
}

Renderer& Renderer::get() {
    if (!renderer()) {
        needContext();
        renderer().reset(new Renderer);
    }
    return *renderer();
}

bool Renderer::rests() { return renderer() && renderer()->_idle >= SETTLED; }

void Renderer::lost() {
    ++contexts;
    renderer().reset();
}
