#pragma once
#include <memory>
#include <string>

#include "frame/trace.h"
#include "platform/net/line.h"
#include "platform/words.h"
#include "proto/message.h"

// The steps into the game. The player takes them at the login screen. When a lost connection is back, the client logs
// in again by itself, and the same screens are open.
enum class Way : uint8_t {
    Login,  // the player logs in, until he enters the game

    // After a lost connection:
    Line,     // connect
    Account,  // log in the account
    Server,   // enter its server
    Version,  // check whether the client is outdated
    Scene,    // enter the game

    // After either login:
    Bag,  // wait for the player's balance and bag
    Playing,
    Over,  // logged out by the server, or restarting: the client doesn't reconnect until the login screen opens
};

struct WayIn {
    Way at = Way::Login;
    int64_t steps = 0;  // grows with each step: a late callback sees by it that it is outdated

    void begin(Way);
    bool leadsBack() const { return _back; }  // the client is logging in after a lost connection

private:
    bool _back = false;
};

extern WayIn wayIn;

// The connection to the game server.
// - When it is lost, the client connects again: at once, and then after 1, 2, 4 and 8 seconds. If that fails or takes
//   too long, the player is asked to retry. The client doesn't reconnect after `disconnect`, or while `wayIn` is Over.
// - A connection on which the server answers nothing any more counts as lost.
// - No request is repeated automatically: a screen that has missed an answer decides what to send.
// - The loading picture covers the game from the loss until the player is back in the game.
class NetWorkManager {
public:
    static NetWorkManager& sharedInstance();  // does nothing before `start`

    void start(std::unique_ptr<GameLine>);     // sends all requests through this line from now on
    void connect(const std::string& address);  // "https://host:port", see line.h; replaces the open connection
    void disconnect();                         // the connection stays closed
    void reConnect(bool anew = false);         // the device has a network again: try at once; `anew`: even if connected
    bool isConnected() const;
    bool isClosed() const { return _phase == Closed; }  // and not trying to connect
    bool isAnswerPending() const;
    void sendMsg(const MessageType&, const void* message);  // never blocks; drops the message without a connection
    void poll();                                            // once a frame: delivers the received messages

    Fn connected;    // called after `connect`, to log in the account
    Fn reconnected;  // called when a lost connection is back, to log the player in again

private:
    enum Phase { Closed, Connecting, Pausing, Connected, Asking } _phase = Closed;
    std::unique_ptr<GameLine> _line;
    std::string _address;
    bool _lost = false;            // a lost connection isn't back yet
    size_t _attempts = 0;          // attempts to connect since the last stable connection
    double _first = 0, _next = 0;  // when the first attempt began, and when the next one is due
    double _since = 0;             // when the connection was opened
    double _answered = 0;          // when the last answer or a part of it arrived
    bool _hasLeft = false;         // the player has logged out: messages that were still meant for him are dropped

    void open();
    void keepTheLine();
    bool isDead() const;
    void opened();
    void failed();
    void tryAgain();
    bool _covers = false;  // coverWaiting has shown the loading picture
    void coverWaiting(bool on);
    bool canOnlyWait() const;                     // the player can do nothing but wait
    bool leavesUsWaiting(double patience) const;  // a login request has waited for more than `patience` seconds
};

void g_createLoadingImg();  // covers everything while the connection is made
void g_removeLoadingImg();
bool isLoadingImgSeen();  // false in the first moment, in case the connection is back at once
