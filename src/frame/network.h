#pragma once
#include <memory>
#include <string>

#include "frame/trace.h"
#include "platform/net/line.h"
#include "platform/words.h"
#include "proto/message.h"

// The way into the game. The player walks it once, from the login screen; after a lost line the client does, and finds
// the screens that were open.
enum class Way : uint8_t {
    Login,    // the player's own, until he is in the scene
    Line,     // back after a loss: the line is opened,
    Account,  // the account logged in,
    Server,   // its server is entered,
    Version,  // the client may be outdated by now,
    Scene,    // and the player comes in.
    Bag,      // Both ways end when he has his balance and his bag
    Playing,
    Over,  // thrown out, or restarting: a lost line stays lost, until the login screen opens
};
struct WayIn {
    Way at = Way::Login;
    int64_t steps = 0;  // what is answered late compares them

    void begin(Way);
    bool leadsBack() const { return _back; }  // after a loss

private:
    bool _back = false;
};
extern WayIn wayIn;

// The connection to the game server. A line that gets lost is opened again: at once, then after 1, 2, 4 and 8 seconds
// under the loading picture, then when the player agrees; he is asked sooner where attempts take long. Not after
// `disconnect`, nor once the way in is Over. A line on which the server answers nothing any more counts as lost. No
// request is ever sent again by itself: the screen that missed an answer decides what to send.
// The loading picture covers the game from the loss until the way back has ended, and never while he plays.
class NetWorkManager {
public:
    static NetWorkManager& sharedInstance();  // the running one; without a line it does nothing

    void start(std::unique_ptr<GameLine>);     // requests go out through it from now on
    void connect(const std::string& address);  // "host:port", see GameLine; in place of the running one
    void disconnect();                         // on purpose: it stays closed
    void reConnect(bool anew = false);         // the device's network is back: try at once; `anew`: drop the open line
    bool isConnected() const;
    bool isClosed() const { return phase == Closed; }  // nor does anybody try to open it
    bool awaitsAnswer() const;
    void sendMsg(const MessageType&, const void* message);  // never waits; dropped while there is no connection
    void poll();                                            // once a frame: what came is delivered

    Fn connected;    // called after `connect`: the login goes on with the account
    Fn reconnected;  // called after a loss, to log the player in again

private:
    enum Phase { Closed, Trying, Standing, Asking } phase = Closed;
    std::unique_ptr<GameLine> _line;
    std::string _address;
    bool _running = false, _lost = false;  // running: an attempt is under way
    size_t _attempts = 0;                  // since the line last stood for a while
    double _first = 0, _next = 0;          // when the first one began, and the next one is due
    double _since = 0;                     // when the line stood
    double _answered = 0;                  // when the last answer came
    bool _hasLeft = false;  // the player has logged out: what the server had still said to him is dropped

    void open();
    void keepTheLine();
    bool isDead() const;
    void stands();
    void failed();
    void tryAgain();
    bool _covers = false;
    void coverWaiting(bool on);
    bool canOnlyWait() const;                     // the player
    bool leavesUsWaiting(double patience) const;  // a login answer is more than `patience` seconds late
};

void g_createLoadingImg();  // covers everything while the connection is made
void g_removeLoadingImg();
bool isLoadingImgSeen();  // not at once: a short loss darkens nothing
