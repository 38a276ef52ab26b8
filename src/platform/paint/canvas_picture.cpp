#include <algorithm>
#include <cmath>
#include <deque>
#include <map>

#include "platform/device/files.h"
#include "platform/paint/canvas_inside.h"

Bitmap (*drawMissing)(std::string_view path, float density) = nullptr;

static std::map<std::string, Picture, std::less<>>& pictures() {
    static std::map<std::string, Picture, std::less<>> all;
    return all;
}
void dropPictures() { pictures().clear(); }

// A drawn picture keeps the pixels that told its size until it is first shown. Many never are, so the oldest let go.
static void keepForAWhile(const std::shared_ptr<PictureData>& fresh) {
    constexpr size_t MOST = 32 << 20;  // bytes
    static std::deque<std::pair<std::weak_ptr<PictureData>, size_t>> kept;
    static size_t bytes = 0;
    bytes += kept.emplace_back(fresh, fresh->first.rgba.size()).second;
    for (; bytes > MOST && kept.size() > 1; kept.pop_front()) {
        if (const auto old = kept.front().first.lock()) old->first = {};
        bytes -= kept.front().second;
    }
}

static constexpr const char* NO_PICTURE = ": no picture that can be read";
static std::function<Bitmap(float)> defaultOf(std::string_view path) {
    return [path = std::string(path)](float density) { return drawMissing ? drawMissing(path, density) : Bitmap(); };
}

Picture pictureOf(std::string_view path) {
    if (path.empty()) return {};
    const auto known = pictures().find(path);
    if (known != pictures().end()) return known->second;
    Picture& made = pictures()[std::string(path)];
    made._data = std::make_shared<PictureData>();
    made._data->path = path;
    if (const std::string file = g_getdecode(path); !file.empty()) {
        const Bitmap head = pictureHead(contentOf(file));
        made.size = {float(head.width), float(head.height)};
        made.fromFile = head.width > 0;
        if (made.fromFile) return made;
        report({file, NO_PICTURE});
    }
    made._data->drawn = defaultOf(path);
    made._data->first = made._data->drawn(PictureData::density);
    made.size = {float(made._data->first.width) / PictureData::density,
                 float(made._data->first.height) / PictureData::density};
    made._data->first.width ? keepForAWhile(made._data) : made._data.reset();
    return made;
}

Picture pictureFrom(Size size, std::function<Bitmap(float density)> draw) {
    Picture made;
    made.size = size;
    made._data = std::make_shared<PictureData>();
    made._data->drawn = std::move(draw);
    return made;
}

float PictureData::density = 1;

Bitmap PictureData::load(int step) {
    if (drawn) return drawn(density * std::exp2(float(step) / 2));
    Bitmap read = readPicture(readFile(path));
    if (!read.width) {  // its head was sound, the rest is not
        report({g_getdecode(path), NO_PICTURE});
        drawn = defaultOf(path);
        return drawn(density);
    }
    for (; step < -1; step += 2) read = halved(read);
    return read;
}

PageSpot PictureData::spot(Pages& pages, float wanted) {
    if (!(wanted > 0)) return {};  // scaled to nothing
    if (baked()) return versions.empty() || !pages.has(versions[0].spot) ? PageSpot() : versions[0].spot;
    if (madeFor != density) versions.clear();
    madeFor = density;
    // Drawn pictures are as sharp as they are large; files have the pixels that they have.
    const float times = std::min(wanted, 1e6f) / (drawn ? density : 1);
    const int step = drawn ? std::clamp(int(std::ceil(2 * std::log2(times) - .1f)), -8, 6)
                           : std::clamp(2 * int(std::ceil(std::log2(times) - .05f)), -8, 0);
    auto version = std::find_if(versions.begin(), versions.end(), [&](const Version& one) { return one.step == step; });
    if (version == versions.end()) version = versions.insert(version, {step, {}});
    if (!pages.has(version->spot)) {
        version->spot = pages.add(step == 0 && first.width ? std::move(first) : load(step));
        first = {};
    }
    return version->spot;
}
