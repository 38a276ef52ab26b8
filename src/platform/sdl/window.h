#pragma once
#include <functional>
#include <map>

#include "platform/words.h"

class Stage;

// How much of the game a screen of this shape shows, in design units. The height is 1280. A screen as narrow as
// `narrowest` shows a width of 720 instead, and more height. Screens wider than a tablet's 3 by 4 show no more than a
// tablet.
Size visibleSize(float width, float height);
float sideMargin(float width, float height);  // what is left of a wider screen on each side, in design units
extern float narrowest;                       // width by height

// The window, or the whole screen of a phone. It passes the player's input on.
class Window {
public:
    // The size is in pixels. If the display has less room, the window is smaller, but has the same shape. Check `open`
    // afterwards: there may be no window.
    explicit Window(const char* title, Size = {720, 1280});
    ~Window();
    Window(const Window&) = delete;
    bool open() const { return _window; }

    bool read(Stage&);  // all input since the last call; false when the player wants to end the client
    bool take(Stage&, const union SDL_Event&);  // handles a single event
    bool seen() const;                          // neither hidden nor minimized
    bool lostPicture();                         // true once when the shown picture was lost and has to be drawn again
    // Shows the new picture, if one was drawn. Then waits until the screen is ready for the next.
    void show(bool drawn);
    void hide();            // hides the window at once, while the client is still shutting down
    void comeForward();     // in front of the other programs' windows, as far as the desktop allows that
    Size size() const;      // design units
    float margin() const;   // the room left and right of the stage, in design units
    float density() const;  // pixels for each design unit

    // True: the client has become visible; false: it went to the background.
    std::function<void(bool)> onForeground;
    std::function<void(int number)> onFunctionKey;  // F1 is 1

private:
    struct SDL_Window* _window;
    bool _typing = false, _lost = false;
    enum { Up, Coming, Down } _first = Up;  // the finger that counts as the mouse
    std::map<int64_t, Point> _others;       // other fingers, with the place where each went down
    // In milliseconds: when the last picture was shown, and how long a picture stays at least.
    uint64_t _shown = 0, _least = 0;
    Point inside(float x, float y) const;  // from window pixels to the stage
    Point part(float x, float y) const;    // from parts of the window (0 to 1) to the stage
    void type(Stage&);
};

void needContext();  // makes sure that drawing is possible: uses the window's context or opens one without a window
