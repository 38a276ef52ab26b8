#include "platform/gl/renderer.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstddef>
#include <cstring>

#include "platform/sdl/window.h"
#include "platform/words.h"

void DrawList::fan(uint32_t page, Paint paint, const Vertex* corners, size_t count) {
    if (batches.empty() || batches.back().page != page || !(batches.back().paint == paint) ||
        vertices.size() + count - batches.back().vertex > 0x10000)
        batches.push_back({page, paint, vertices.size(), indices.size(), 0});
    Batch& batch = batches.back();
    const auto first = uint16_t(vertices.size() - batch.vertex);
    vertices.insert(vertices.end(), corners, corners + count);
    for (uint16_t i = 2; i < count; ++i)
        for (const int corner : {0, i - 1, +i}) indices.push_back(uint16_t(first + corner));
    batch.count = indices.size() - batch.index;
}
void DrawList::clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
}

static uint32_t contexts = 0;  // that were lost

Target::Target(int width, int height) : width(width), height(height), _context(contexts) {
    glGenTextures(1, &_texture);
    glBindTexture(GL_TEXTURE_2D, _texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // In the order of most screens, for which drivers have faster ways.
    const auto extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const bool swapped = extensions && strstr(extensions, "GL_EXT_texture_format_BGRA8888");
    const GLenum order = swapped ? GL_BGRA_EXT : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width + 2, height + 2, 0, order, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &_buffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
}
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
    for (GLuint i = 0; i < 3; ++i) glBindAttribLocation(made, i, i == 0 ? "at" : i == 1 ? "uv" : "color");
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

void Renderer::clear(const Target* to, bool opaque) {
    glBindFramebuffer(GL_FRAMEBUFFER, to ? to->_buffer : 0);
    glClearColor(0, 0, 0, opaque ? 1 : 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::draw(const DrawList& list, const Target* to, int width, int height) {
    pages.upload();
    glBindFramebuffer(GL_FRAMEBUFFER, to ? to->_buffer : 0);
    glViewport(to ? 1 : 0, to ? 1 : 0, width, height);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.vertices.size() * sizeof(Vertex)), list.vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(list.indices.size() * 2), list.indices.data(), GL_STREAM_DRAW);
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    for (const DrawList::Batch& batch : list.batches) {
        const GLuint program = programFor(_programs, batch.paint.colors);
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "size"), 2 / float(width), (to ? 2 : -2) / float(height));
        if (batch.page) glBindTexture(GL_TEXTURE_2D, pages.use(batch.page).texture);
        (batch.paint.blend == Paint::Opaque ? glDisable : glEnable)(GL_BLEND);
        glBlendFunc(batch.paint.blend == Paint::Erase ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        const size_t first = batch.vertex * sizeof(Vertex);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(first));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(first + offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(first + offsetof(Vertex, color)));
        const auto filter = [&](GLint how) {
            for (GLenum when : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
                glTexParameteri(GL_TEXTURE_2D, when, how);
        };
        if (batch.paint.exact) filter(GL_NEAREST);
        glDrawElements(GL_TRIANGLES, GLsizei(batch.count), GL_UNSIGNED_SHORT, offset(batch.index * 2));
        if (batch.paint.exact) filter(GL_LINEAR);
    }
}

Bitmap Renderer::read(const Target* from, int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, from ? from->_buffer : 0);
    Bitmap read{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    glReadPixels(from ? 1 : 0, from ? 1 : 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.rgba.data());
    const auto row = [&](int y) { return read.rgba.begin() + ptrdiff_t(y) * width * 4; };
    for (int y = 0; !from && y < height / 2; ++y)  // a window's rows come from the bottom
        std::swap_ranges(row(y), row(y + 1), row(height - 1 - y));
    return read;
}

PageSpot Renderer::keep(const Target& from) {
    const PageSpot spot = pages.reserve(from.width, from.height);
    const int margin = pages.use(spot.page).packer ? 1 : 0;
    glBindFramebuffer(GL_FRAMEBUFFER, from._buffer);
    glBindTexture(GL_TEXTURE_2D, pages.use(spot.page).texture);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, spot.x - margin, spot.y - margin, 1 - margin, 1 - margin,
                        spot.width + 2 * margin, spot.height + 2 * margin);
    return spot;
}

static std::unique_ptr<Renderer>& renderer() {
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
void Renderer::lost() {
    ++contexts;
    renderer().reset();
}
