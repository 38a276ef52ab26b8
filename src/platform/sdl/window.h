#pragma once
#include <functional>
#include <map>

#include "platform/words.h"

class Stage;

// How much a screen of this shape shows, in design units: 1280 from top to bottom, or 720 across where it is so narrow
// that less would be seen: no wider than `narrowest`. Never more than a tablet does, which is 3 by 4.
Size visibleSize(float width, float height);
float sideMargin(float width, float height);  // what is left of a wider screen on each side, in design units
extern float narrowest;                       // width by height

// The window, or the whole screen of a phone. Hands over what the player does there.
class Window {
public:
    explicit Window(const char* title);  // `open` tells whether there is one
    ~Window();
    Window(const Window&) = delete;
    bool open() const { return _window; }

    bool read(Stage&);  // all input since the last call; false when the player wants to end the client
    bool take(Stage&, const union SDL_Event&);  // one piece of it
    bool seen() const;                          // neither hidden nor minimized
    bool lostPicture();                         // what was shown has to be drawn once more; true once
    void show(bool drawn);  // what was drawn, if anything was; waits until the screen is ready for more
    void hide();            // at once, while the client still ends
    void comeForward();     // in front of the other programs' windows, as far as the desktop allows that
    Size size() const;      // design units
    float margin() const;   // the same, left and right of the stage
    float density() const;  // pixels for each of them

    std::function<void(bool)> onForeground;         // the client is seen again, or no longer
    std::function<void(int number)> onFunctionKey;  // F1 is 1

private:
    struct SDL_Window* _window;
    bool _typing = false, _lost = false;
    enum { Up, Coming, Down } _first = Up;  // the finger that counts as the mouse
    std::map<int64_t, Point> _others;       // where they went down
    uint64_t _shown = 0, _least = 0;        // milliseconds: when the last picture was, and how long each stays
    Point inside(float x, float y) const;   // pixels
    Point part(float x, float y) const;     // 0 to 1
    void type(Stage&);
};

void needContext();  // for drawing: the window's, or else one without a window
