#pragma once
#include "frame/frame.h"
#include "kit/back.h"  // placeToTouch
#include "platform/widgets/stage.h"

namespace practice {
class Role;
struct Session;
class World;
}  // namespace practice

// A client for tests, without a window. It starts with the shipped tables and layouts, and no screen is open. Before
// `logIn` there is no server: the test sends the messages itself, with `answer`. The functions act like a player, who
// can only tap what is visible.
// A widget is named as in its layout: "Button_buy", "ListView_mail[2]/Text_title". If several screens have it, the top
// one counts.
class Client {
public:
    explicit Client(const char* edition = usual);
    ~Client();
    // The default edition: the standard one, "", unless the environment variable EDITION names another. Tests of
    // something that only the standard edition shows use Client client("").
    static const char* usual;
    static bool sparse;  // the practice game says no more than a server must; set by the variable SPARSE
    // How bad the line of the sparse game is: answers take up to `late` seconds, and one request in `breaks` breaks the
    // line. Only for tests that don't wait for each answer, as `advance` does.
    static int64_t late, breaks;

    Client& logIn();          // with a new role in the practice game, which answers all requests from now on
    Client& logInNewcomer();  // the same with a role that has yet to do the strong guide; other roles are past it
    Client& logInVeteran();   // the same with a role for which everything is unlocked
    Client& enterCity();  // the main bars and the city, its menu unfolded, pop-ups dismissed; logs in first if need be
    Client& logInAnew();  // the client is started again and logs in with the same role; no screen is open
    // The state of the server, after `logIn`. The client is told of changes in the next frame.
    practice::Role& role();
    practice::Session& session();  // for data and functions of practice rules: sendMail(client.session(), …)
    practice::World& world();
    // Delays the server's messages by `seconds` from now on. After each login there is no delay. `advance` doesn't wait
    // for delayed messages.
    Client& answersAfter(double seconds);
    // Breaks the line. The server has received all earlier requests, but answers that are still on their way are lost,
    // and so is what the next tap sends. The client can reconnect after `seconds`, and does so by itself.
    Client& breakLine(double seconds = 0);
    // All clocks jump ahead, without the frames between.
    Client& skip(int64_t seconds);
    Client& skipTo(std::string_view when);  // the next "sat 20:05", "sat" or "20:05"
    Client& skipToSeasonDay(int day);

    Client& open(std::string_view screen, const Value& args = {});
    Client& openSample(std::string_view screen);  // with the arguments of its SAMPLE, which setData gets, too
    Client& tap(std::string_view widget);         // fails when it is hidden, covered or off the screen
    Client& tapFast(std::string_view widget, int taps, double pause = .1);  // doesn't wait for what a tap changes
    Client& type(std::string_view field, const std::string& text);  // replaces the field's text and leaves the field
    Client& drag(std::string_view widget, float dx, float dy = 0);
    Client& hold(std::string_view widget, double seconds);
    Client& advance(double seconds);  // 60 frames a second; in the sparse game it also waits for the answers

    template <class M>
    Client& answer(const M& message) {
        return arrive(typeOf(&message), &message);
    }

    Client& web(const std::string& url, const std::string& body);  // sets the response of an address; the default is ""

    std::string sent();    // every request since the last call, one a line; "GET address" for the web
    std::string toasts();  // every toast since the last call
    std::string sounds();  // every piece of music and every sound since the last call, by file
    std::string text(std::string_view widget);
    bool shows(std::string_view widget);   // fails when no open screen has it in any edition; a cell may be missing
    bool isOpen(std::string_view screen);  // fails if there is no screen with this name
    Node& widget(std::string_view path);
    Stage& stage() { return *_manager.stage; }

private:
    std::unique_ptr<practice::World> _game;
    DlgManager _manager;
    Client& newRole(bool veteran, bool tutorial = false);
    Client& enterScene(bool registers);
    Client& arrive(const MessageType&, const void*);
    Node* look(std::string_view path);
    std::optional<Point> reach(std::string_view path);    // where a finger can touch it, if anywhere
    std::optional<Point> waitFor(std::string_view path);  // the same, once a tap there would be taken
};

extern void (*onClientFailure)(const std::string& problem);  // if null, problems go to the error output
