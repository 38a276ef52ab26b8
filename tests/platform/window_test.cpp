#include "platform/sdl/window.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

#include "platform/widgets/stage.h"

TEST(Window, ShowsAsMuchAsFits) {
    const struct {
        Size pixels;
        float narrow;
        Size seen;
    } cases[] = {
        {{1080, 1920}, .5f, {720, 1280}},  {{1080, 2160}, .5f, {720, 1440}}, {{1080, 2139}, .5f, {646.3f, 1280}},
        {{1080, 2139}, .51f, {720, 1426}}, {{1536, 2048}, .5f, {960, 1280}}, {{0, 0}, .5f, {720, 1280}},
        {{1600, 900}, .5f, {960, 1280}},
    };

    for (const auto& [pixels, narrow, seen] : cases) {
        narrowest = narrow;
        const Size size = visibleSize(pixels.width, pixels.height);
        EXPECT_NEAR(size.width, seen.width, .1) << pixels.width << "x" << pixels.height;
        EXPECT_NEAR(size.height, seen.height, .1) << pixels.width << "x" << pixels.height;
    }
    narrowest = .5f;
}

TEST(Window, WithoutOneASignalEndsTheProgram) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT((needContext(), raise(SIGTERM), _exit(0)), testing::KilledBySignal(SIGTERM), "");
}

TEST(Window, HandsOverWhatThePlayerDoes) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // or Ctrl+C would no longer end the tests
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);  // it may keep a copy of the environment
    Window window("test");
    ASSERT_TRUE(window.open());
    Stage stage;
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);

    Node& field = stage.root.add(std::make_unique<Node>(Node::Kind::TextField)).setSize(400, 56).setPosition(360, 1000);
    int taps = 0;
    stage.root.add(std::make_unique<Node>(Node::Kind::Button)).setSize(200, 78).setPosition(360, 200).onTap([&] {
        ++taps;
    });
    const auto next = [&] {
        const bool goesOn = window.read(stage);
        stage.frame(1 / 60.);
        return goesOn;
    };
    const auto mouse = [&](uint32_t type, float x, float y, uint32_t device = 0) {  // design units
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.which = device;
        event.button.x = int(x / stage.size().width * float(width));
        event.button.y = int((1 - y / stage.size().height) * float(height));
        SDL_PushEvent(&event);
    };
    const auto click = [&](float x, float y) {
        for (const uint32_t type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) mouse(type, x, y);
    };
    const auto key = [&](SDL_Keycode code) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        SDL_PushEvent(&event);
    };
    const auto text = [&](uint32_t type, const char* words) {
        SDL_Event event{};
        event.type = type;
        strcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, words);
        window.take(stage, event);  // not every SDL lets a program push words
    };

    next();
    click(360, 200);
    next();
    EXPECT_EQ(taps, 1);

    const auto finger = [&](uint32_t type, int64_t id) {
        if (id == 1)
            mouse(type == SDL_FINGERDOWN ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP, 360, 200, SDL_TOUCH_MOUSEID);
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = .5f;
        event.tfinger.y = 1 - 200 / stage.size().height;
        SDL_PushEvent(&event);
    };
    const auto tapsBy = [&](std::initializer_list<int64_t> lifted) {  // two fingers, in this order
        taps = 0;
        for (const int64_t id : {1, 2}) finger(SDL_FINGERDOWN, id);
        for (const int64_t id : lifted) finger(SDL_FINGERUP, id);
        next();
        return taps;
    };
    EXPECT_EQ(tapsBy({1, 2}), 2);
    EXPECT_EQ(tapsBy({2, 1}), 1);  // the first may be dragging something

    EXPECT_FALSE(SDL_IsTextInputActive());
    click(360, 1000);
    next();
    next();
    EXPECT_TRUE(SDL_IsTextInputActive());
    text(SDL_TEXTEDITING, "guang");  // an input method at work
    next();
    EXPECT_EQ(field.text(), "");
    text(SDL_TEXTEDITING, "");
    text(SDL_TEXTINPUT, "圣光");
    key(SDLK_BACKSPACE);
    next();
    EXPECT_EQ(field.text(), "圣");
    key(SDLK_RETURN);
    next();
    next();
    EXPECT_FALSE(SDL_IsTextInputActive());

    EXPECT_TRUE(window.seen());
    SDL_HideWindow(SDL_GL_GetCurrentWindow());
    EXPECT_FALSE(window.seen());  // nothing is drawn then
    SDL_ShowWindow(SDL_GL_GetCurrentWindow());
    window.lostPicture();
    SDL_Event uncovered{};
    uncovered.type = SDL_WINDOWEVENT;
    uncovered.window.event = SDL_WINDOWEVENT_EXPOSED;
    SDL_PushEvent(&uncovered);
    next();
    EXPECT_TRUE(window.lostPicture());
    EXPECT_FALSE(window.lostPicture());

    SDL_Event quit{};
    quit.type = SDL_QUIT;
    SDL_PushEvent(&quit);
    EXPECT_FALSE(next());
}
