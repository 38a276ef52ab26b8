#pragma once
#include "frame/frame.h"
#include "kit/back.h"  // placeToTouch
#include "platform/widgets/stage.h"

namespace practice {
class Role;
struct Session;
class World;
}  // namespace practice

// A client without a window, logged in, with the shipped tables and layouts; no screen is open. Its user is the player:
// taps what can be seen, reads what was sent, answers and looks. Widgets are named as in the layout, in the top screen
// that shows one: "Button_buy", "ListView_mail[2]/Text_title".
class Client {
public:
    explicit Client(const char* edition = usual);
    ~Client();
    // The edition of clients that ask for none: the standard one, "", unless the variable EDITION wants another. What
    // only the standard one shows is tested with Client client("").
    static const char* usual;
    static bool sparse;  // the practice game says no more than it must, as the variable SPARSE wants it
    // For players who don't wait for it as `advance` does, it then plays as over a phone's line: up to so many seconds
    // late, and one request in so many breaks the line.
    static int64_t late, breaks;

    Client& logIn();          // with a new role in the practice game, which answers all requests from now on
    Client& logInNewcomer();  // the same with one that has the strong guide ahead; the others are past it
    Client& logInVeteran();   // the same with one that has every gate behind it
    Client& enterCity();  // the main bars and the city, its menu unfolded, pop-ups dismissed; logs in first if need be
    Client& logInAnew();  // the client is started again and logs in with the same role; no screen is open
    // The server's state, once logged in. The client hears of what is changed there with the next frame.
    practice::Role& role();
    practice::Session& session();  // for what features keep, and for their functions: sendMail(client.session(), …)
    practice::World& world();
    // The player's own line. `advance` doesn't wait for answers that are made late: nothing comes before their time.
    // What the server says from now on; 0, as after each login, for the next frame.
    Client& answersAfter(double seconds);
    // The line breaks now. The server has taken what was sent before, but what it has said since is lost, and so is
    // what the very next tap sends. The client comes back by itself, with the first frame after so many seconds.
    Client& breakLine(double seconds = 0);
    // All clocks jump ahead, without the frames between.
    Client& skip(int64_t seconds);
    Client& skipTo(std::string_view when);  // the next "sat 20:05", "sat" or "20:05"
    Client& skipToSeasonDay(int day);

    Client& open(std::string_view screen, const Value& args = {});
    Client& openSample(std::string_view screen);  // with its SAMPLE, also for those that setData tells what to show
    Client& tap(std::string_view widget);         // fails when it is hidden, covered or off the screen
    Client& tapFast(std::string_view widget, int taps, double pause = .1);  // without a look at what each has done
    Client& type(std::string_view field, const std::string& text);          // in place of what it held, then Enter
    Client& drag(std::string_view widget, float dx, float dy = 0);
    Client& hold(std::string_view widget, double seconds);
    Client& advance(double seconds);  // 60 frames a second, once the sparse game has answered
    template <class M>
    Client& answer(const M& message) {
        return arrive(typeOf(&message), &message);
    }

    Client& web(const std::string& url, const std::string& body);  // what an address gives from now on; "" without

    std::string sent();    // every request since the last call, one a line; "GET address" for the web
    std::string toasts();  // the same of toasts
    std::string sounds();  // and of music and sounds, by file
    std::string text(std::string_view widget);
    bool shows(std::string_view widget);   // fails when no open screen has it in any edition; a cell may be missing
    bool isOpen(std::string_view screen);  // fails when no screen is called so
    Node& widget(std::string_view path);
    Stage& stage() { return *_manager.stage; }

private:
    std::unique_ptr<practice::World> _game;
    DlgManager _manager;
    Client& newRole(bool veteran, bool tutorial = false);
    Client& enterScene(bool registers);
    Client& arrive(const MessageType&, const void*);
    Node* look(std::string_view path);
    std::optional<Point> reach(std::string_view path);    // where a finger can, if it can
    std::optional<Point> waitFor(std::string_view path);  // until the player knows what lies there
};

extern void (*onClientFailure)(const std::string& problem);  // else they go to the error output
