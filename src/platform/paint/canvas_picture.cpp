#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/paint/canvas_inside.h"

Drawing (*drawMissing)(std::string_view path, float density) = nullptr;

static std::map<std::string, Picture, std::less<>>& pictures() {
    static FromFiles<std::map<std::string, Picture, std::less<>>> all;
    return *all;
}

void dropPictures() { pictures().clear(); }

static std::function<Drawing(float)> defaultOf(std::string_view path) {
    return [path = std::string(path)](float density) { return drawMissing ? drawMissing(path, density) : Drawing(); };
}

Picture pictureOf(std::string_view path) {
    if (path.empty()) return {};
    const auto known = pictures().find(path);
    if (known != pictures().end()) return known->second;
    Picture& made = pictures()[std::string(path)];
    made._data = std::make_shared<PictureData>();
    made._data->path = path;
    for (std::string file = g_getdecode(path); !file.empty(); file = installedInstead(file)) {
        const std::string content = contentOf(file);
        const Bitmap head = pictureHead(content);
        made.size = {float(head.width), float(head.height)};
        made.fromFile = head.width > 0;
        made._data->file = file;
        if (made.fromFile) return made;
        report({file, pictureFault(content)});
    }
    made._data->drawn = defaultOf(path);
    const Drawing drawing = made._data->drawn(PictureData::density);
    made.size = {float(drawing.width()) / PictureData::density, float(drawing.height()) / PictureData::density};
    if (!drawing.width()) made._data.reset();
    return made;
}

Picture pictureFrom(Size size, std::function<Drawing(float density)> draw) {
    Picture made;
    made.size = size;
    made._data = std::make_shared<PictureData>();
    made._data->drawn = std::move(draw);
    return made;
}

float PictureData::density = 1;

PictureData::Version& PictureData::version(int step) {
    const auto known =
        std::find_if(versions.begin(), versions.end(), [&](const Version& one) { return one.step == step; });
    return known == versions.end() ? versions.emplace_back(Version{step, {}}) : *known;
}

void PictureData::load(Pages& pages, Version& version, When when) {
    version.spot = {};
    if (pages.need() == Need::Known) return;
    if (drawn) {
        const Drawing drawing = drawn(density * std::exp2(float(version.step) / 2));
        const Drawing::Part& part = drawing.part();
        const float across = 1 / float(drawing.width()), down = 1 / float(drawing.height());
        version.shown = {float(part.left) * across, 1 - float(part.top + part.height) * down,
                         float(part.width) * across, float(part.height) * down};
        if (pages.isForLater() && !pages.makeRoomForLater(part.width, part.height)) return;
        constexpr int LARGE = 100000;  // pixels
        const bool canWait = when == When::Later && part.width * part.height > LARGE;
        const Pages::Needed needed(pages, canWait ? Need::Later : Need::Now);
        version.spot = pages.add(part.width, part.height, drawing.strips(when == When::AtOnce),
                                 [drawing, name = path.empty() ? "a picture" : path](const Strip& strip) {
                                     try {
                                         drawing.paint(strip);
                                     } catch (const std::exception& thrown) {
                                         throw std::runtime_error(name + " cannot be drawn: " + thrown.what());
                                     }
                                 });
        return;
    }
    std::string content = contentOf(file);
    Bitmap head = pictureHead(content);
    const int halves = std::max(0, -version.step / 2);
    for (int i = 0; i < halves; ++i)
        head.width = std::max(1, head.width / 2), head.height = std::max(1, head.height / 2);
    if (pages.isForLater() && !pages.makeRoomForLater(head.width, head.height)) return;
    broken = std::make_shared<std::atomic<bool>>(head.width == 0);
    version.spot = pages.add(head.width, head.height, 1,
                             [content = std::move(content), name = file, halves, broken = broken](const Strip& all) {
                                 Bitmap read = readPicture(content);
                                 if (!read.width) *broken = true;
                                 if (!read.width) throw std::runtime_error(name + pictureFault(content));
                                 for (int i = 0; i < halves; ++i) read = halved(read);
                                 all.of.rgba = std::move(read.rgba);
                             });
}

PageSpot PictureData::spot(Pages& pages, float wanted, bool waits) {
    if (!(wanted > 0)) return {};  // scaled to nothing
    if (baked()) return versions.empty() || !pages.has(versions[0].spot) ? PageSpot() : versions[0].spot;
    if (broken && *broken) {  // the file's header was valid, but the rest isn't
        file = installedInstead(file);
        if (file.empty()) drawn = defaultOf(path);
        broken.reset();
        versions.clear();
    }
    if (madeFor != density) {  // this happens in every frame while the player resizes the window
        for (const Version& one : versions) pages.giveUp(one.spot);
        versions.clear();
    }
    madeFor = density;
    // Drawn pictures are made at the size that is needed. Pictures from files have a fixed number of pixels.
    const float times = std::min(wanted, 1e6f) / (drawn ? density : 1);
    const int step = drawn ? std::clamp(int(std::ceil(2 * std::log2(times) - .1f)), -8, 6)
                           : std::clamp(2 * int(std::ceil(std::log2(times) - .05f)), -8, 0);
    const auto ready = [&](int step, When when) {
        Version& one = version(step);
        if (!pages.has(one.spot))
            load(pages, one, when);
        else if (when != When::Later)
            pages.want(one.spot);
        shown = one.shown;
        return one.spot;
    };
    const PageSpot spot = ready(step, waits ? When::ThisFrame : When::Later);
    if (waits || !pages.waitsFor(spot)) return spot;
    int best = step - 4;  // a small version is painted quickly, unless a sharper one exists already
    for (const Version& one : versions)
        if (pages.has(one.spot) && !pages.waitsFor(one.spot)) best = std::max(best, one.step);
    return ready(best, When::AtOnce);
}
