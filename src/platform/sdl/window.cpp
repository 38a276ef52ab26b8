#include "platform/sdl/window.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "platform/device/clipboard.h"
#include "platform/gl/renderer.h"
#include "platform/sdl/sure_end.h"
#include "platform/widgets/stage.h"

float narrowest = .5f;

Size visibleSize(float width, float height) {
    if (width <= 0 || height <= 0) return {720, 1280};
    if (width / height <= narrowest) return {720, height * 720 / width};
    return {std::min(width * 1280 / height, 960.f), 1280};
}

float sideMargin(float width, float height) { return height > 0 ? std::max(0.f, width * 640 / height - 480) : 0; }

static SDL_Window* openWindow(const char* title, int width, int height, uint32_t flags) {
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_Window* window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          flags | SDL_WINDOW_OPENGL);
    if (window && SDL_GL_CreateContext(window)) return window;
    report({"nothing can be drawn: ", SDL_GetError()});
    if (window) SDL_DestroyWindow(window);
    return nullptr;
}

void needContext() {
    if (SDL_GL_GetCurrentContext()) return;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads the events that SDL makes of Ctrl+C and SIGTERM
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return report({"nothing can be drawn: ", SDL_GetError()});
    openWindow("", 16, 16, 0);
}

Window::Window(const char* title, Size wanted) : _window(nullptr) {
    copyToClipboard = [](const std::string& text) { return SDL_SetClipboardText(text.c_str()) == 0; };
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // otherwise the back key also leaves the game
    const bool chosen = SDL_getenv("SDL_VIDEODRIVER"), linux = SDL_GetPlatform() == std::string_view("Linux");
    if (linux && !chosen && !SDL_getenv("DISPLAY") && !SDL_getenv("WAYLAND_DISPLAY")) return;
    endSurely();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return;
    // Without a display, a window is opened only if SDL_VIDEODRIVER asks for one.
    if (!chosen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) return;
    SDL_Rect room{0, 0, 720, 1280};
    SDL_GetDisplayUsableBounds(0, &room);
    const float fits = std::min({1.f, float(room.w) / wanted.width, .9f * float(room.h) / wanted.height});
    _window = openWindow(title, int(wanted.width * fits), int(wanted.height * fits),
                         SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_StopTextInput();
    if (!_window) return;
    endWithDisplay(_window);
    Renderer::lost();  // drops what was drawn before the window opened
    // Sixty pictures a second, also where the screen could show more: they would only cost power.
    SDL_DisplayMode mode;
    const int rate = SDL_GetWindowDisplayMode(_window, &mode) == 0 && mode.refresh_rate > 0 ? mode.refresh_rate : 60;
    const int shown = std::max(1, rate / 60);
    SDL_GL_SetSwapInterval(shown);
    _least = uint64_t(900 * shown / rate);
}

Window::~Window() {
    copyToClipboard = nullptr;
    if (!_window) return;
    Renderer::lost();
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_DestroyWindow(_window);
}

Size Window::size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    return visibleSize(float(width), float(height));
}

float Window::margin() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    return sideMargin(float(width), float(height));
}

float Window::density() const {
    int height = 0;
    SDL_GL_GetDrawableSize(_window, nullptr, &height);
    return std::max(1.f, float(height)) / size().height;
}

Point Window::inside(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    return part(x / float(width), y / float(height));
}

Point Window::part(float x, float y) const {
    return {x * (size().width + 2 * margin()) - margin(), (1 - y) * size().height};
}

void Window::comeForward() {
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(_window);
    SDL_RaiseWindow(_window);
    SDL_FlashWindow(_window, SDL_FLASH_UNTIL_FOCUSED);
}

void Window::hide() { SDL_HideWindow(_window); }
bool Window::seen() const { return !(SDL_GetWindowFlags(_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)); }
bool Window::lostPicture() { return std::exchange(_lost, false); }

void Window::show(bool drawn) {
    if (drawn) SDL_GL_SwapWindow(_window);
    // Not every screen lets the client wait for it, a hidden window almost never does.
    const uint64_t taken = SDL_GetTicks64() - _shown;
    if (taken < _least) SDL_Delay(uint32_t(_least - taken));
    _shown = SDL_GetTicks64();
}

// Opens and closes a phone's keyboard, and places the input method's list beside the text.
void Window::type(Stage& stage) {
    const Node* field = stage.focused();
    if (!field == !_typing) return;
    _typing = field;
    if (!field) return SDL_StopTextInput();
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    const float unit = float(height) / size().height;
    const Point corner = field->toStage({0, field->size().height});
    const SDL_Rect place{int((corner.x + margin()) * unit), int((size().height - corner.y) * unit),
                         int(field->size().width * unit), int(field->size().height * unit)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

static void press(Stage& stage, const SDL_Keysym& key) {
    static const std::pair<int, Key> keys[] = {
        {SDLK_RETURN, Key::Enter},
        {SDLK_KP_ENTER, Key::Enter},
        {SDLK_ESCAPE, Key::Escape},
        {SDLK_TAB, Key::Tab},
        {SDLK_AC_BACK, Key::Escape},
        {SDLK_DELETE, Key::Delete},
        {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},
        {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},
        {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},
    };
    if (key.mod & (KMOD_CTRL | KMOD_GUI)) {
        if (key.sym == SDLK_a) stage.key(Key::SelectAll);
        if (key.sym == SDLK_v && stage.focused()) {
            char* text = SDL_GetClipboardText();
            stage.typeText(text);
            SDL_free(text);
        }
        return;
    }
    for (const auto& [code, meant] : keys)
        if (key.sym == code) stage.key(meant, key.mod & KMOD_SHIFT);
}

bool Window::read(Stage& stage) {
    type(stage);
    const Size now = size();
    if (now.width != stage.size().width || now.height != stage.size().height) stage.setSize(now);
    for (SDL_Event event; SDL_PollEvent(&event);)
        if (!take(stage, event)) return false;
    return !toldToEnd();
}

bool Window::take(Stage& stage, const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            return false;
        case SDL_MOUSEBUTTONDOWN:  // SDL also sends this for the first finger, just before SDL_FINGERDOWN
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID) _first = event.type == SDL_MOUSEBUTTONDOWN ? Coming : Up;
            if (event.button.button == SDL_BUTTON_LEFT)
                stage.touch(event.type == SDL_MOUSEBUTTONDOWN ? Touch::Began : Touch::Ended,
                            inside(float(event.button.x), float(event.button.y)));
            break;
        case SDL_FINGERDOWN:
            if (_first == Coming)
                _first = Down;
            else if (event.tfinger.touchId != SDL_MOUSE_TOUCHID)
                _others[event.tfinger.fingerId] = part(event.tfinger.x, event.tfinger.y);
            break;
        case SDL_FINGERUP:  // with two thumbs in turns, the second may go down before the first is lifted
            if (const auto other = _others.extract(event.tfinger.fingerId); other && _first == Up) {
                stage.touch(Touch::Began, other.mapped());
                stage.touch(Touch::Moved, part(event.tfinger.x, event.tfinger.y));
                stage.touch(Touch::Ended, part(event.tfinger.x, event.tfinger.y));
            }
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK)
                stage.touch(Touch::Moved, inside(float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            stage.wheel(inside(float(x), float(y)), {-event.wheel.preciseX * 80, -event.wheel.preciseY * 80});
            break;
        }
        case SDL_KEYDOWN:
            press(stage, event.key.keysym);
            if (const int key = event.key.keysym.sym; key >= SDLK_F1 && key <= SDLK_F12 && onFunctionKey)
                onFunctionKey(key - SDLK_F1 + 1);
            break;
        case SDL_TEXTINPUT:
            stage.typeText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            stage.compose(event.edit.text);
            break;
        case SDL_TEXTEDITING_EXT:
            stage.compose(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_APP_DIDENTERBACKGROUND:
        case SDL_APP_DIDENTERFOREGROUND:
            if (onForeground) onForeground(event.type == SDL_APP_DIDENTERFOREGROUND);
            break;
        case SDL_APP_WILLENTERBACKGROUND:  // phones allow no drawing in the background
        case SDL_APP_LOWMEMORY:
            Renderer::get().pages.dropUnused();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_EXPOSED) _lost = true;
            break;
        case SDL_RENDER_DEVICE_RESET:  // the graphics card has forgotten everything
            Renderer::lost();
            break;
        default:
            break;
    }
    return true;
}
