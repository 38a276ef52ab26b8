#include "platform/paint/canvas.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <random>
#include <thread>

#include "platform/crew.h"
#include "platform/device/files.h"
#include "platform/gl/renderer.h"
#include "platform/widgets/particles.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

namespace {
// A drawn picture. Its coordinates begin at the bottom left, as design units do.
struct Drawn {
    Canvas canvas;
    Bitmap bitmap;
    float density;

    Drawn(Size size, const std::function<void(Canvas&)>& draw, float density = 1) : density(density) {
        canvas.begin(size, density);
        draw(canvas);
        canvas.end();
        bitmap = canvas.read();
    }

    std::string at(float x, float y) const {
        const int column = int(x * density), row = bitmap.height - 1 - int(y * density);
        char text[7];
        const uint8_t* pixel = &bitmap.rgba[size_t(row * bitmap.width + column) * 4];
        snprintf(text, sizeof text, "%02X%02X%02X", pixel[0], pixel[1], pixel[2]);
        return text;
    }

    int bright() const {  // pixels
        int count = 0;
        for (size_t i = 0; i < bitmap.rgba.size(); i += 4) count += bitmap.rgba[i] > 127;
        return count;
    }
};
}  // namespace

TEST(Canvas, Boxes) {
    const auto draw = [](Canvas& canvas) {
        canvas.rounded({10, 10, 80, 40}, 10, {255, 0, 0}, {0, 0, 255});
        canvas.pushClip({0, 0, 50, 100});
        canvas.rounded({20, 60, 60, 30}, 0, {0, 255, 0});
        canvas.popClip();
        canvas.save();
        canvas.opacity(.5f);
        canvas.transform(moved(95, 95) * turned(45));
        canvas.rounded({-4, -4, 8, 8}, 0, {255, 255, 255});
        canvas.restore();
    };
    for (const float density : {1.f, 1.5f, 3.f}) {
        const Drawn drawn({100, 100}, draw, density);
        EXPECT_EQ(drawn.bitmap.width, int(100 * density));
        EXPECT_EQ(drawn.at(11, 11), "000000") << density;                           // the corner is round
        EXPECT_NEAR(strtol(drawn.at(50, 20).c_str(), nullptr, 16) >> 16, 0x40, 3);  // a quarter of the way up
        EXPECT_EQ(drawn.at(49, 75), "00FF00");
        EXPECT_EQ(drawn.at(51, 75), "000000");  // cut
        EXPECT_EQ(drawn.at(95, 95), "808080");
        EXPECT_EQ(drawn.at(91, 91), "000000");  // turned: its corners point to the sides
    }
}

TEST(Canvas, Texts) {
    const auto inked = [](const TextLook& look, float density = 1) {
        return Drawn(
                   {100, 40},
                   [&](Canvas& canvas) {
                       canvas.text("生命 12", {4, 12}, {.size = 20}, look);
                   },
                   density)
            .bright();
    };
    const int plain = inked({});
    EXPECT_GT(plain, 250);
    EXPECT_NEAR(inked({}, 3), plain * 9, plain * 2);
    EXPECT_GT(inked({.outline = {}, .outlineWidth = 2}), plain * 2);
    EXPECT_GT(inked({.glow = {}, .glowWidth = 8}), plain * 2);
    EXPECT_GT(inked({.shadow = {}, .shadowBy = {0, -6}}), plain * 3 / 2);
}

namespace {
// Red and green above blue and white, from a file.
struct Tiles {
    Picture picture;

    Tiles() {
        Bitmap tiles{40, 40, {}};
        for (int i = 0; i < 1600; ++i) {
            const bool right = i % 40 >= 20, below = i >= 800;
            for (const bool on : {right == below, right, below, true}) tiles.rgba.push_back(on ? 255 : 0);
        }
        folders.writable = (std::filesystem::temp_directory_path() / ("canvas" + std::to_string(getpid()))).string();
        writeFile("tiles.png", pngOf(tiles));
        picture = pictureOf("tiles.png");
    }

    ~Tiles() {
        std::filesystem::remove_all(folders.writable);
        folders.writable.clear();
        dropPictures();
    }
};
}  // namespace

TEST(Canvas, Pictures) {
    const Tiles tiles;
    ASSERT_EQ(tiles.picture.size.width, 40);
    Picture kept;
    const auto draw = [&](Canvas& canvas) {
        canvas.picture(tiles.picture, {0, 80, 20, 20});
        canvas.picture(tiles.picture, {20, 80, 20, 20}, true);
        canvas.part(tiles.picture, {20, 20, 20, 20}, {40, 80, 20, 20});
        canvas.save();
        canvas.tint({255, 0, 0});
        canvas.picture(tiles.picture, {60, 80, 20, 20});
        canvas.restore();
        canvas.save();
        canvas.grey();
        canvas.picture(tiles.picture, {80, 80, 20, 20});
        canvas.rounded({80, 60, 20, 20}, 0, {0, 0, 255});
        canvas.restore();
        canvas.radial(tiles.picture, {0, 60, 20, 20}, .25f);
        canvas.radial(tiles.picture, {20, 60, 20, 20}, .25f, false);
        canvas.save();
        canvas.transform(moved(40, 60));
        canvas.baked(kept, {20, 20}, [&](Canvas& inner) { inner.picture(tiles.picture, {0, 0, 20, 20}); });
        canvas.restore();
        canvas.rounded({60, 0, 40, 40}, 0, {255, 255, 255});
    };

    const struct {
        float x, y;
        const char* color;
    } expected[] = {
        {5, 95, "FF0000"},  {15, 95, "00FF00"}, {5, 85, "0000FF"},   // as it is
        {25, 95, "00FF00"}, {35, 95, "FF0000"},                      // mirrored
        {41, 81, "00FF00"}, {59, 99, "00FF00"},                      // a part
        {65, 95, "FF0000"}, {75, 95, "000000"}, {75, 85, "FF0000"},  // tinted
        {85, 95, "583737"}, {85, 85, "151536"}, {85, 65, "151536"},  // grey
        {15, 75, "00FF00"}, {5, 75, "000000"},  {15, 65, "000000"},  // a quarter of a turn
        {25, 75, "FF0000"}, {35, 75, "000000"}, {25, 65, "000000"},  // the other way
        {45, 75, "FF0000"}, {55, 65, "FFFFFF"},                      // baked
    };

    for (const char* when : {"at first", "after the graphics card was taken away"}) {
        const Drawn drawn({100, 100}, draw);
        for (const auto& [x, y, color] : expected) EXPECT_EQ(drawn.at(x, y), color) << x << ", " << y << " " << when;
        Renderer::lost();
    }
}

TEST(Canvas, DimsAllButHoles) {
    const Drawn drawn({100, 50}, [](Canvas& canvas) {
        canvas.rounded({0, 0, 100, 50}, 0, {255, 255, 255});
        canvas.dim({0, 0, 0, 128}, {{10, 10, 20, 20}, {20, 10, 20, 20}});
    });
    for (const float x : {12, 15, 25, 38}) EXPECT_EQ(drawn.at(x, 20), "FFFFFF") << x;
    for (const float x : {5, 11, 45}) EXPECT_EQ(drawn.at(x, 11), "7F7F7F") << x;
}

TEST(Canvas, WhatIsBakedAfterADimIsNotErased) {
    Picture kept;
    const Drawn drawn({100, 50}, [&](Canvas& canvas) {
        canvas.dim({0, 0, 0, 128}, {{10, 10, 20, 20}});
        canvas.baked(kept, {100, 50}, [](Canvas& inner) { inner.rounded({0, 0, 100, 50}, 0, {255, 0, 0}); });
    });
    EXPECT_EQ(drawn.at(50, 25), "FF0000");
}

TEST(Canvas, Particles) {
    Stage stage({200, 100});
    Node& node = Particles::on(stage.root.add(std::make_unique<Node>()).setPosition(20, 50), {.speed = 10});
    const auto sparks = [&](double seconds, float x) {
        for (int i = 0; i < seconds * 60; ++i) stage.frame(1 / 60.);
        const Drawn drawn({200, 100}, [&](Canvas& canvas) {
            canvas.pushClip({x, 0, 100, 100});
            draw(stage.root, canvas);
        });
        return drawn.bright();
    };
    EXPECT_GT(sparks(1, 0), 100);
    node.setPosition(180, 50);
    EXPECT_GT(sparks(.2, 0), 50);  // they stay behind
    EXPECT_GT(sparks(1, 100), 100);
    EXPECT_EQ(sparks(0, 0), 0);
}

TEST(Canvas, BrokenPicturesAreReportedAndDrawnByTheirPath) {
    const Tiles tiles;
    std::vector<std::string> reports;
    onReport = [&](const std::string& problem) { reports.push_back(problem); };
    const std::string whole = readFile("tiles.png");
    for (const std::string& broken :
         {whole.substr(0, 20), std::string("\xFF\xD8\xFF\xC4 a JPEG"), whole.substr(0, 16) + std::string(17, '\x7F')}) {
        writeFile("broken.png", broken);
        dropPictures();
        EXPECT_TRUE(pictureOf("broken.png"));
    }
    onReport = nullptr;
    const std::string file = g_getdecode("broken.png");
    EXPECT_EQ(reports, (std::vector{file + ": no picture that can be read", file + ": its content is no PNG",
                                    file + ": more than 8192 pixels in a row or column, or 32 million in all"}));
}

TEST(Canvas, AnUpdatesBrokenPictureGivesWayToTheInstalledOne) {
    const Tiles tiles;
    const Folders before = folders;
    const std::string whole = readFile("tiles.png");
    folders.installed = before.writable;
    folders.writable += "/updates";
    onReport = [](const std::string&) {};
    for (const std::string& broken : {std::string("none"), whole.substr(0, 60)}) {
        writeFile("tiles.png", broken);
        dropPictures();
        const Picture picture = pictureOf("tiles.png");
        const auto draw = [&](Canvas& canvas) { canvas.picture(picture, {0, 0, 40, 40}); };
        // Damage behind the file's header only shows in the first frame.
        const Drawn first({40, 40}, draw), second({40, 40}, draw);
        EXPECT_EQ(second.at(5, 35) + second.at(35, 35), "FF000000FF00") << broken.size();
    }
    onReport = nullptr;
    folders = before;
}

TEST(Canvas, NothingIsTooLargeOrTooSmall) {
    const Tiles tiles;
    const Drawn drawn({20, 20}, [&](Canvas& canvas) {
        canvas.rounded({0, 0, 20, 20}, 0, {255, 0, 0});
        for (const float scale : {0.f, 1e-20f, 1e5f, 3e38f, NAN, INFINITY}) {
            canvas.save();
            canvas.transform(moved(30, 0) * scaled(scale, scale));
            Picture kept;
            canvas.baked(kept, {300, 50}, [&](Canvas& inner) { inner.picture(tiles.picture, {0, 0, 50, 50}); });
            canvas.picture(tiles.picture, {0, 0, 40, 40});
            canvas.rounded({0, 0, 40, 40}, scale, {255, 255, 255});
            canvas.text("圣光", {0, 0}, {}, {.outline = {}, .outlineWidth = 3});
            canvas.restore();
        }
    });
    EXPECT_EQ(drawn.at(10, 10), "FF0000");
}

TEST(Canvas, LargePicturesAreCopiedPixelByPixel) {
    constexpr int WIDTH = 709, HEIGHT = 900;
    const Picture stripes = pictureFrom({WIDTH, HEIGHT}, [](float) {
        Bitmap made{WIDTH, HEIGHT, {}};
        for (int i = 0; i < WIDTH * HEIGHT; ++i)
            made.rgba.insert(made.rgba.end(), {uint8_t(i % WIDTH % 2 * 255), 0, 0, 255});
        return made;
    });
    Canvas canvas;
    for (int frame = 0; frame < 3; ++frame) {  // optimisations begin with the second frame
        canvas.begin({WIDTH - 1, HEIGHT}, 1);
        canvas.part(stripes, {.498f, 0, WIDTH - 1, HEIGHT}, {-.004f, 0, WIDTH - .992f, HEIGHT});
        canvas.end();
    }
    const Bitmap drawn = canvas.read();
    int twice = 0;
    for (size_t x = 1; x < WIDTH - 1; ++x) twice += drawn.rgba[x * 4] == drawn.rgba[x * 4 - 4];
    EXPECT_EQ(twice, 0);
}

// A landscape with moving layers. Their transparent parts aren't drawn, and neither is what they hide.
TEST(Canvas, LayersThatPassByLookAsIfAllOfThemWereDrawn) {
    constexpr float WIDTH = 700, HEIGHT = 900;
    const auto layer = [&](const std::string& path, Color color) {
        return pictureFrom({WIDTH, HEIGHT}, [=](float density) {
            Drawing drawing(int(WIDTH * density), int(HEIGHT * density));
            drawing.fill(path, scaled(density, density), color, {uint8_t(color.r / 2), color.g, 0});
            return drawing;
        });
    };
    const std::string ground = "M0 500L300 410L700 500L700 900L0 900Z";
    const Picture sky = layer("M0 0L700 0L700 900L0 900Z", {40, 40, 200}),
                  houses = layer("M80 100L260 90L260 640L80 640ZM500 300L640 300L640 640L500 640Z", {200, 90, 20}),
                  road = layer(ground, {90, 200, 60}), other = layer(ground, {190, 60, 90});
    const auto draw = [&](Canvas& canvas, float gone) {
        canvas.begin({WIDTH, HEIGHT}, 1);
        canvas.picture(sky, {0, 0, WIDTH, HEIGHT});
        canvas.picture(houses, {-gone, 0, WIDTH, HEIGHT}, true);
        canvas.picture(road, {-2 * gone, 0, WIDTH, HEIGHT});
        canvas.picture(other, {WIDTH - 2 * gone, 0, WIDTH, HEIGHT}, true);
        canvas.rounded({100, 700 - gone, 60, 60}, 9, {255, 255, 255, 99});
        canvas.end();
        return canvas.read().rgba;
    };
    Canvas canvas;
    for (int i = 0; i < 3; ++i) draw(canvas, 0);
    for (const float gone : {1.f, 64.f, 130.f, 299.f}) {
        Canvas fresh;  // its first frame is drawn without optimisations
        ASSERT_EQ(draw(canvas, gone), draw(fresh, gone)) << gone;
    }
}

TEST(Canvas, PicturesSideBySideLeaveNoGapOnAnyPixel) {
    constexpr int SIDE = 400;
    const Picture tile = pictureFrom({SIDE, SIDE}, [](float) {
        return Drawing(Bitmap{SIDE, SIDE, std::vector<uint8_t>(SIDE * SIDE * 4, 255)});
    });
    Canvas canvas;
    for (int frame = 0; frame < 100; ++frame) {
        canvas.begin({SIDE, SIDE}, 1);
        const float x = 1 - float(frame) * 3.5f;
        for (const float at : {x - SIDE, x, x + SIDE}) canvas.picture(tile, {at, 0, SIDE, SIDE});
        canvas.end();
        const Bitmap seen = canvas.read();
        ASSERT_EQ(std::count(seen.rgba.begin(), seen.rgba.begin() + SIDE * 4, 255), SIDE * 4) << x;
    }
}

// Red above and to the left of this pixel, and clear elsewhere.
static Picture partlyRed(int side, int left, int top) {
    return pictureFrom({float(side), float(side)}, [=](float) {
        Bitmap made{side, side, {}};
        for (int i = 0; i < side * side; ++i)
            for (const int part : {255, 0, 0, 255})
                made.rgba.push_back(i % side < left && i / side < top ? uint8_t(part) : 0);
        return made;
    });
}

TEST(Canvas, WhereALargePictureIsClearItHidesNothing) {
    const Picture half = partlyRed(704, 320, 704);
    Canvas canvas;
    for (int frame = 0; frame < 3; ++frame) {  // optimisations begin with the second frame
        canvas.begin({704, 704}, 1);
        canvas.rounded({0, 0, 704, 704}, 0, {0, 0, 255});
        canvas.picture(half, {0, 0, 704, 704});
        canvas.end();
        const Bitmap seen = canvas.read();
        EXPECT_EQ(seen.rgba[160 * 4], 255);
        EXPECT_EQ(seen.rgba[500 * 4 + 2], 255) << frame;
    }
}

TEST(Canvas, OfAPartThatIsCutOnlyTheClearSideMayBeLeft) {
    const Picture corner = partlyRed(100, 20, 20);
    const Drawn drawn({100, 100}, [&](Canvas& canvas) {
        const Canvas::Corner a{{0, 0}, {0, 0}, {}}, b{{100, 0}, {1, 0}, {}}, c{{100, 100}, {1, 1}, {}},
            d{{0, 100}, {0, 1}, {}};
        for (const Rect& clip : {Rect{0, 0, 100, 50}, {5, 0, 5, 100}}) {
            canvas.pushClip(clip);
            canvas.triangles(corner, {a, b, c, a, c, d}, {{0, 80}, {20, 80}, {20, 100}, {0, 100}});
            canvas.popClip();
        }
    });
    EXPECT_EQ(drawn.bright(), 5 * 20);
}

// Pictures of different sizes lie on different texture pages, and all pictures of a page are drawn together.
TEST(Canvas, WhatTakesTurnsLiesOnEachOtherAsItWasDrawn) {
    constexpr int SIDE = 200, SIZES[] = {20, 210, 800};
    std::vector<std::pair<Picture, Color>> all;
    for (int i = 0; i < 12; ++i) {
        const Color color{uint8_t(20 * i), uint8_t(255 - 20 * i), uint8_t(i % 2 * 200)};
        const int size = SIZES[i % 3];
        all.emplace_back(pictureFrom({float(size), float(size)},
                                     [=](float) {
                                         Bitmap made{size, size, {}};
                                         for (int pixel = 0; pixel < size * size; ++pixel)
                                             made.rgba.insert(made.rgba.end(), {color.r, color.g, color.b, 255});
                                         return made;
                                     }),
                         color);
    }
    std::mt19937 random(3);
    std::vector<Color> expected(SIDE * SIDE, Color{0, 0, 0});
    const Drawn drawn({SIDE, SIDE}, [&](Canvas& canvas) {
        for (int i = 0; i < 300; ++i) {
            const auto& [picture, color] = all[random() % all.size()];
            const int x = int(random() % 190), y = int(random() % 190), width = 2 + int(random() % 30), height = 9;
            canvas.picture(picture, {float(x), float(y), float(width), float(height)});
            for (int row = y; row < std::min(SIDE, y + height); ++row)
                for (int at = x; at < std::min(SIDE, x + width); ++at) expected[size_t(row * SIDE + at)] = color;
        }
    });
    for (int y = 0; y < SIDE; ++y)
        for (int x = 0; x < SIDE; ++x) {
            const Color& color = expected[size_t(y * SIDE + x)];
            char text[7];
            snprintf(text, sizeof text, "%02X%02X%02X", color.r, color.g, color.b);
            ASSERT_EQ(drawn.at(float(x) + .5f, float(y) + .5f), text) << x << " " << y;
        }
}

TEST(Canvas, APictureThatCannotBePaintedIsReportedAndStaysClear) {
    std::string told;
    onReport = [&told](const std::string& problem) { told += problem; };
    const auto red = [](bool fails) {
        return pictureFrom({40, 40}, [fails](float density) {
            Drawing drawing(int(40 * density), int(40 * density));
            drawing.fill("M0 0L40 0L40 40L0 40Z", scaled(density, density), {255, 0, 0}, {255, 0, 0});
            if (fails) drawing.then([](Bitmap&) { throw std::runtime_error("no paper"); });
            return drawing;
        });
    };
    const Picture whole = red(false), broken = red(true);
    const Drawn drawn({100, 40}, [&](Canvas& canvas) {
        canvas.picture(broken, {0, 0, 40, 40});
        canvas.picture(whole, {50, 0, 40, 40});
    });
    onReport = nullptr;
    EXPECT_EQ(drawn.at(20, 20), "000000");
    EXPECT_EQ(drawn.at(70, 20), "FF0000");
    EXPECT_EQ(told, "a picture cannot be drawn: no paper");
}

static void rest(const std::function<bool()>& done, int least = 0) {  // frames in which nothing happens
    Canvas canvas;
    for (int i = 0; i < 1000 && (i < least || !done()); ++i) {
        canvas.begin({100, 100}, 1);
        canvas.end();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

TEST(Canvas, APictureForLaterHoldsUpNoFrameThatDoesNotDrawIt) {
    Pages& pages = Renderer::get().pages;
    std::atomic<bool> mayEnd = false;
    auto needed = std::make_unique<Pages::Needed>(pages, Need::Later);
    const PageSpot spot = pages.add(700, 700, 1, [&mayEnd](const Strip& all) {
        while (!mayEnd) std::this_thread::yield();
        std::fill(all.of.rgba.begin(), all.of.rgba.end(), uint8_t(255));
    });
    needed.reset();
    const Drawn other({40, 40}, [](Canvas& canvas) { canvas.picture(pictureOf("look/item-coin"), {0, 0, 40, 40}); });
    EXPECT_GT(other.bright(), 100);
    EXPECT_FALSE(pages.use(spot.page).opaque);
    std::thread later([&mayEnd] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        mayEnd = true;
    });
    pages.want(spot);
    pages.upload();
    EXPECT_TRUE(pages.use(spot.page).opaque) << "a frame that draws it waits";
    later.join();
}

TEST(Canvas, PicturesPaintedAheadLookLikeAllOthersAndGoWhenMemoryIsShort) {
    const auto draw = [](Canvas& canvas) { canvas.picture(pictureOf("place/summon/hall"), {0, 0, 720, 1280}); };
    const auto shown = [&draw] { return Drawn({720, 1280}, draw).bitmap.rgba; };
    const std::vector<uint8_t> wanted = shown();
    dropPictures();
    rest([] { return true; }, 3);
    Renderer::get().pages.dropUnused();  // what other tests have left would take the room
    rest(Canvas::hasTimeAhead, 30);
    ASSERT_TRUE(Canvas::hasTimeAhead());
    Canvas::ahead({720, 1280}, draw);
    rest(Canvas::hasTimeAhead);
    EXPECT_EQ(shown(), wanted);
    rest(Canvas::hasTimeAhead, 30);
    Renderer::get().pages.dropUnused();
    EXPECT_EQ(shown(), wanted);

    int painted = 0;
    for (; painted < 40; ++painted) {
        rest(Canvas::hasTimeAhead, 30);
        if (!Canvas::hasTimeAhead()) break;
        const Pages::Needed needed(Renderer::get().pages, Need::Later);
        Renderer::get().pages.reserve(2000, 500);
    }
    EXPECT_GT(painted, 4);
    EXPECT_LT(painted, 18) << "a picture that nobody may want takes no memory from those that are shown";
    Renderer::get().pages.dropUnused();
}

TEST(Canvas, WhatAPageCoversIsNotPaintedAgainWhileMemoryIsShort) {
    static std::atomic<int> painted;
    painted = 0;

    struct Land : Painter {  // a screen's worth of layers each takes more than half of the memory
        std::vector<Picture> layers;

        Land() {
            for (int i = 0; i < 10; ++i)
                layers.push_back(pictureFrom({1000, 1000}, [](float) {
                    Drawing drawing(1000, 1000);
                    drawing.fill("M0 0L1000 0L1000 1000L0 1000Z", {}, {255, 0, 0}, {255, 0, 0});
                    drawing.then([](Bitmap&) { ++painted; });
                    return drawing;
                }));
        }

        void paint(Canvas& canvas, const Node&) override {
            for (const Picture& layer : layers) canvas.picture(layer, {0, 0, 100, 100});
        }
    };

    Stage stage({100, 100});
    Canvas canvas;
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            canvas.begin({100, 100}, 10);
            draw(stage.root, canvas);
            canvas.end();
        }
    };
    for (int pages = 1; pages <= 2; ++pages) {
        stage.root.add(std::make_unique<Node>()).setFill().setPainter(std::make_unique<Land>());
        stage.arrange();
        play(200);
        EXPECT_EQ(painted, 10 * pages);
    }
}

TEST(Canvas, ALargePictureIsBlurredInAWindowUntilItIsPainted) {
    const auto draw = [](Canvas& canvas) { canvas.picture(pictureOf("place/summon/hall"), {0, 0, 720, 1280}); };
    const Bitmap sharp = Drawn({720, 1280}, draw).bitmap;
    dropPictures();
    Canvas canvas(Canvas::To::Frames);
    const auto difference = [&] {  // the average difference of a colour channel
        canvas.begin({720, 1280}, 1);
        draw(canvas);
        canvas.end();
        const Bitmap seen = canvas.read();
        double sum = 0;
        for (size_t i = 0; i < sharp.rgba.size(); ++i) sum += std::abs(sharp.rgba[i] - seen.rgba[i]);
        return sum / double(sharp.rgba.size());
    };
    const double first = difference();
    EXPECT_GT(first, .5);
    EXPECT_LT(first, 10);
    double last = first;
    for (int i = 0; i < 1000 && last > .1; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        last = difference();
    }
    EXPECT_LT(last, .1);
}

TEST(Canvas, InAWindowThatIsPulledOnlyTheLastSizeOfALargePictureIsPainted) {
    std::atomic<bool> mayPaint = false;
    std::atomic<unsigned> busy = 0, painted = 0;
    const unsigned others = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
    for (unsigned i = 0; i < others; ++i)
        Crew::get().add([&] {
            for (++busy; !mayPaint;) std::this_thread::yield();
        });
    while (busy < others) std::this_thread::yield();
    const Picture picture = pictureFrom({720, 1280}, [&painted](float density) {
        Drawing drawing(int(720 * density), int(1280 * density));
        drawing.then([&painted](const Bitmap& to) { painted += to.width > 500; });
        return drawing;
    });
    Canvas canvas(Canvas::To::Frames);
    const auto show = [&](float density) {
        canvas.begin({720, 1280}, density);
        canvas.picture(picture, {0, 0, 720, 1280});
        canvas.end();
    };
    for (int i = 0; i <= 10; ++i) show(1 + float(i) / 100);
    mayPaint = true;
    while (!Renderer::get().pages.isComplete()) show(1.1f);
    Crew::get().finish();  // its threads still look at `mayPaint`
    EXPECT_EQ(painted, 1u);
}

TEST(Canvas, ALargePictureShowsNothingOfThoseThatMadeRoomForIt) {
    for (int i = 0; i < 30; ++i) {
        const float left = i % 2 ? 360 : 0;
        const Picture half = pictureFrom({720, 1280}, [left](float) {
            Drawing drawing(720, 1280);
            drawing.fill("M0 0L360 0L360 1280L0 1280Z", moved(left, 0), {255, 0, 0}, {255, 0, 0});
            return drawing;
        });
        const Bitmap seen = Drawn({720, 1280}, [&half](Canvas& canvas) {
                                canvas.picture(half, {0, 0, 720, 1280});
                            }).bitmap;
        const auto red = [&seen](size_t x) { return seen.rgba[(640 * 720 + x) * 4]; };
        ASSERT_EQ(red(i % 2 ? 540 : 180), 255) << i;
        ASSERT_EQ(red(i % 2 ? 180 : 540), 0) << i;
    }
}

TEST(Canvas, TheProgramMayEndWhilePicturesArePainted) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto end = [] {
        Drawing drawing(600, 600);
        for (int i = 0; i < 99; ++i) drawing.line("M0 0C600 0 0 600 600 600", {}, 50, {255, 0, 0});
        drawing.paint();  // on this thread, too
        for (int i = 0; i < 99; ++i)
            Renderer::get().pages.add(600, 600, 1, [drawing](const Strip& strip) { drawing.paint(strip); });
        exit(0);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
}

TEST(Canvas, DrawsOnlyWhatHasChanged) {
    std::mt19937 random(5);
    const auto any = [&](int count) { return float(random() % unsigned(count)); };

    struct Shown {
        Rect at;
        Color color;
    };

    std::vector<Shown> boxes(60);
    const auto change = [&](Shown& box) {
        box = {{any(500), any(800), 8 + any(300), 8 + any(120)}, {uint8_t(any(256)), 90, 90, uint8_t(155 + any(101))}};
    };
    for (Shown& box : boxes) change(box);
    Canvas canvas;
    const auto frame = [&] {
        canvas.begin({600, 900}, 1);
        canvas.rounded({0, 0, 600, 900}, 0, {20, 60, 20});
        for (const auto& [at, color] : boxes) canvas.rounded(at, 9, color);
        canvas.rounded({300, 300, 300, 300}, 0, {0, 0, 90});  // hides what is below
        return canvas.end();
    };
    frame();
    frame();  // large boxes have a faster way from the second one on
    EXPECT_FALSE(frame());
    for (int i = 0; i < 60; ++i) {
        const size_t which = random() % boxes.size();
        if (i % 3 == 0)
            change(boxes[which]);
        else if (i % 3 == 1)
            boxes.erase(boxes.begin() + ptrdiff_t(which));
        else
            change(*boxes.emplace(boxes.begin() + ptrdiff_t(which)));
        frame();
        const Bitmap seen = canvas.read();
        canvas.redraw();
        ASSERT_EQ(canvas.read().rgba, seen.rgba) << i;
    }
    boxes.back().at = {310, 310, 20, 20};
    frame();
    boxes.back().at = {340, 310, 20, 20};
    EXPECT_FALSE(frame());
}

TEST(Drawing, AClippedWidgetEndsWhereItCutsAndLetsTheRestHangOver) {
    struct Shadowed : Painter {
        void paint(Canvas& canvas, const Node&) override { canvas.rounded({-4, -4, 28, 28}, 0, {0, 255, 0}); }
    };

    Stage stage({100, 100});
    Node& list = stage.root.add(std::make_unique<Node>()).setPosition(20, 20).setSize(40, 40).setClip(true);
    for (const float y : {0.f, 30.f})  // the second is cut by the upper edge
        list.add(std::make_unique<Node>()).setSize(20, 20).setPosition(0, y).setPainter(std::make_unique<Shadowed>());
    stage.frame(0);
    const Drawn drawn({100, 100}, [&](Canvas& canvas) { draw(stage.root, canvas); });
    EXPECT_EQ(drawn.at(30, 18) + drawn.at(30, 58) + drawn.at(30, 62), "00FF0000FF00000000");
}

TEST(Drawing, NoFigureOfAFieldHidesTheLevelOfAnotherUntilItStepsBeforeAll) {
    struct Plain : Painter {
        const Color color;
        explicit Plain(Color color) : color(color) {}

        void paint(Canvas& canvas, const Node& node) override {
            canvas.rounded({0, 0, node.size().width, node.size().height}, 0, color);
        }
    };

    Stage stage({100, 100});
    Node& field = stage.root.add(std::make_unique<Node>()).setStyle("line.field").setFill();
    const auto stand = [&field](int order, Color color) -> Node& {
        Node& figure = field.add(std::make_unique<Node>(), order).setPosition(0, 0).setSize(50, 50);
        figure.add(std::make_unique<Node>()).setFill().setPainter(std::make_unique<Plain>(color));
        return figure;
    };
    Node& behind = stand(10, {255, 0, 0});
    behind.add(std::make_unique<Node>()).setStyle("line.title").setFill();
    behind.children.back()
        ->add(std::make_unique<Node>())
        .setSize(10, 10)
        .setPainter(std::make_unique<Plain>(Color{0, 255, 0}));
    Node& before = stand(20, {0, 0, 255});
    for (const char* seen : {"00FF000000FF", "0000FF0000FF"}) {
        stage.frame(0);
        const Drawn drawn({100, 100}, [&](Canvas& canvas) { draw(stage.root, canvas); });
        EXPECT_EQ(drawn.at(25, 25) + drawn.at(5, 5), seen);
        before.setZ(40);
    }
}

TEST(Drawing, WhatAPageCoversIsDrawnAgainWhenItIsSeen) {
    constexpr int WIDTH = 700, HEIGHT = 60;  // pictures as wide have a page of their own

    struct Plain : Painter {
        Picture picture;
        int painted = 0;

        explicit Plain(uint8_t red, uint8_t green, uint8_t blue) {
            picture = pictureFrom({WIDTH, HEIGHT}, [=](float) {
                Bitmap made{WIDTH, HEIGHT, {}};
                for (int i = 0; i < WIDTH * HEIGHT; ++i) made.rgba.insert(made.rgba.end(), {red, green, blue, 255});
                return made;
            });
        }

        void paint(Canvas& canvas, const Node& node) override {
            ++painted;
            canvas.picture(picture, {0, 0, node.size().width, node.size().height});
        }
    };

    Stage stage({WIDTH, HEIGHT});
    const auto add = [](Node& to, float width, std::unique_ptr<Plain> painter) -> Node& {
        Node& made = to.add(std::make_unique<Node>()).setSize(width, HEIGHT).setPosition(0, 0);
        made.setPainter(std::move(painter));
        return made;
    };
    const Node& below = add(stage.root, WIDTH, std::make_unique<Plain>(255, 0, 0));
    Node& page = add(stage.root, WIDTH, std::make_unique<Plain>(0, 255, 0));
    add(page, 50, std::make_unique<Plain>(0, 0, 255));
    const int& painted = static_cast<Plain*>(below.painter())->painted;
    Canvas canvas;
    const auto seen = [&] {  // on the left and in the middle
        stage.frame(0);
        canvas.begin({WIDTH, HEIGHT}, 1);
        draw(stage.root, canvas);
        canvas.end();
        const Bitmap all = canvas.read();
        std::string colors;
        for (const size_t pixel : {30 * WIDTH + 10, 30 * WIDTH + 350})
            for (size_t i = 0; i < 3; ++i) colors += all.rgba[pixel * 4 + i] > 63 ? '1' : '0';
        return colors;
    };
    for (int i = 0; i < 3; ++i) EXPECT_EQ(seen(), "001010");
    const int before = painted;
    for (int i = 0; i < 10; ++i) EXPECT_EQ(seen(), "001010");
    EXPECT_LE(painted, before + 1);
    page.setOpacity(.7f);
    EXPECT_EQ(seen(), "001110");
    page.setOpacity(1);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(seen(), "001010");
    page.setPosition(20, 0);
    EXPECT_EQ(seen(), "100010");
    page.setPosition(0, 0);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(seen(), "001010");
    Node& other = add(stage.root, WIDTH, std::make_unique<Plain>(255, 255, 0));
    for (int i = 0; i < 3; ++i) EXPECT_EQ(seen(), "110110");
    other.remove();
    EXPECT_EQ(seen(), "001010");
    page.remove();
    EXPECT_EQ(seen(), "100100");
}

TEST(Drawing, AWidgetThatThrowsCostsOnlyItself) {
    struct Odd : Painter {
        void paint(Canvas& canvas, const Node&) override {
            canvas.save();
            canvas.pushClip({0, 0, 1, 1});
            canvas.transform(scaled(9, 9));
            canvas.opacity(0);
            throw std::runtime_error("odd");
        }
    };

    struct Square : Painter {
        void paint(Canvas& canvas, const Node&) override { canvas.rounded({0, 0, 20, 20}, 0, {0, 255, 0}); }
    };

    std::vector<std::string> reports;
    onReport = [&](const std::string& line) { reports.push_back(line); };
    Stage stage({100, 100});
    Node& screen = stage.root.add(std::make_unique<Node>()).setFill();
    Node& odd = screen.add(std::make_unique<Node>()).setSize(100, 100).setClip(true);
    odd.name = "Panel_odd";
    odd.setPainter(std::make_unique<Odd>());
    odd.add(std::make_unique<Node>()).setSize(20, 20).setPosition(10, 10).setPainter(std::make_unique<Square>());
    screen.add(std::make_unique<Node>()).setSize(20, 20).setPosition(60, 60).setPainter(std::make_unique<Square>());
    stage.frame(0);
    const Drawn drawn({100, 100}, [&](Canvas& canvas) { draw(stage.root, canvas); });
    EXPECT_EQ(drawn.at(20, 20) + drawn.at(70, 70) + drawn.at(50, 50), "00FF0000FF00000000");
    EXPECT_EQ(reports, std::vector<std::string>{"the drawing of Panel_odd failed: odd"});
    onReport = nullptr;
}
