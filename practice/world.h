#pragma once
#include <typeindex>

#include "platform/net/line.h"
#include "platform/source_place.h"
#include "practice/role.h"
#include "practice/sparse.h"

namespace practice {
class World;

// The connection of one client.
struct Session {
    World& world;
    std::string out;  // frames for the client, as the rules have written them
    std::string account;
    int64_t serverid = 0;
    Role* role = nullptr;  // set when the player chooses a server; never null in hooks and in handlers after the login
    bool inScene = false;  // the client has loaded the role and gets every change
    bool ended = false;    // the connection must be closed

    explicit Session(World&);
    ~Session();
    Session(const Session&) = delete;

    int64_t now() const;
    void pay(const Amounts&);  // refuses the request if something is lacking, with the code for it
    std::vector<item::Award> give(const Amounts& gifts) { return role->give(gifts); }
    std::vector<item::Award> giveDrop(int64_t dropId);

    // The client gets the changes of heroes, items and the player record, then these pushes, then the answer. Before it
    // is in the scene, pushes are dropped: it requests everything when it enters.
    template <class M>
    void push(const M& message) {
        push(typeOf(&message), &message);
    }

    void push(const MessageType& type, const void* message) { add(out, type, message); }

    template <class M>
    void pushAfterAnswer(const M& message) {
        add(_afterAnswer, typeOf(&message), &message);
    }

    std::string takeOut();  // the frames to send now; called by the code that owns the connection
    void breakOff();        // ends the connection; frames that haven't been sent are lost
    bool owes() const { return !out.empty() || _late.waits(); }

    // A feature's data about this client, such as the progress that it has been sent. It isn't stored, a refusal
    // doesn't undo it, and it is cleared when the client enters the scene again.
    template <class T>
    T& remembered() {
        std::shared_ptr<void>& one = _memory[typeid(T)];
        if (!one) one = std::make_shared<T>();
        return *static_cast<T*>(one.get());
    }

    void enterScene() { _enters = true; }  // takes effect after the answer to the current request

    void leaveScene() {
        inScene = false;
        _ticked = 0;
        _memory.clear();
    }

private:
    friend class World;
    std::string _afterAnswer;
    LateLine _late;  // only used in the sparse mode
    std::map<std::type_index, std::shared_ptr<void>> _memory;
    bool _enters = false;
    int64_t _ticked = 0;  // the second of the last Tick
    size_t _settled = 0;  // length of `out` before the current request

    void add(std::string& to, const MessageType&, const void* message) const;
};

// The practice game: accounts, roles and the handling of requests. It has no sockets and no timers: its owner passes
// the requests in and fetches the answers. practice/README.md explains how to add rules.
class World {
public:
    struct Options {
        std::string folder = "practice";      // has data/ and http/
        std::string file;                     // stores accounts and progress; "": nothing is stored
        std::string updates = "";             // a folder with update packages for the client, VERSION.zip
        bool enrols = false;                  // every account gets a role of its name: no prologue, no role creation
        std::function<int64_t()> clock = {};  // seconds since 1970; the default is the device's clock
        bool veteran = false;                 // for new roles every feature is open
        bool tutorial = true;                 // new roles begin with the strong guide
        bool sparse = false;                  // the sparse mode, see sparse.h: sends little, and sends it late
        int64_t late = 5;                     // the longest delay there, in seconds; mostly it is about one
        // One request in `breaks` ends the connection, before or after it is handled. Requests within the same second,
        // as at a login, count as one. 0: never.
        int64_t breaks = 0;
        uint64_t seed = 1;  // for random numbers
    };

    using Session = practice::Session;
    explicit World(Options);
    World() : World(Options{}) {}
    ~World();

    void take(Session&, uint32_t id, std::string_view body);
    void tick(Session&);  // call regularly: runs what happens without a request, and sends what a test has changed
    int64_t now() const;  // never goes back by days, whatever the device's clock does
    void skipTo(int64_t time);  // moves the clock forward, never back; this lasts after a restart

    // For tests: a connection without a socket, and messages for its client.
    std::unique_ptr<GameLine> line();

    template <class M>
    void answer(const M& message) {  // from now on replaces the answer of the rules
        _overridden[typeOf(&message).id] = encode(typeOf(&message), &message);
    }

    template <class M>
    void push(const M& message) {  // to every client
        for (Session* session : _sessions) session->push(message);
    }

    void drop() {  // ends all connections
        for (Session* session : _sessions) session->ended = true;
    }

    const std::vector<Session*>& clients() const { return _sessions; }

    // For the rules.
    const Options options;
    std::mt19937_64 random;
    Ledger& ledger(int64_t serverid);  // the data of a whole server; 0: of all servers

    template <class Answer, class Request>
    Answer canned(const Request& request) const {  // the answer of practice/data/ to this request
        Answer answer;
        fillCanned(typeOf(&request), &request, typeOf(&answer), &answer);
        return answer;
    }

    int64_t createAccount(const std::string& name, const std::string& password);  // 0, or the code of the refusal
    int64_t checkAccount(const std::string& name, const std::string& password);
    // The account that logged in last. For an older saved game, which doesn't tell, it is `name` if that exists.
    std::string lastAccount(const std::string& name) const;
    std::string pass();  // a password that opens every account while the program runs
    Role* role(const std::string& account, int64_t serverid);   // null if there is none
    Role* role(int64_t playerid);                               // null if there is none
    Role* createRole(const Session&, const std::string& name);  // null when the name is taken
    bool rename(Role&, const std::string& name);                // false when it is taken
    void kickOthers(const Session&);                            // ends the other sessions of this account

private:
    friend struct practice::Session;
    friend class LateLine;
    const std::shared_ptr<const class Answers> _answers;
    const std::unique_ptr<Store> _store;
    int64_t _ahead = 0;    // seconds that skipTo has added to the clock
    int64_t _setBack = 0;  // days by which the device's clock was corrected after it had been days ahead
    int64_t _lastDay = 0;  // the latest day that was played or skipped to
    std::string _pass;     // "" until `pass` makes it
    std::vector<Session*> _sessions;
    std::map<int, std::string> _overridden;
    std::map<int64_t, Ledger> _ledgers;
    std::map<int64_t, std::unique_ptr<Role>> _roles;  // loaded roles, by id
    std::set<Role*> _handedOut;                       // roles that the current request has got

    std::minstd_rand _lineLuck;  // random delays; separate, so that they don't change the game's random numbers
    int64_t _drawnAt = 0;        // when it was last decided whether the connection breaks
    int64_t device() const;
    void followDevice(int64_t lastDay);
    void serve(Session&, uint32_t id, std::string_view body);
    void fillCanned(const MessageType&, const void* request, const MessageType&, void* answer) const;
    int64_t attempt(Session&, const std::function<void()>& work);
    Role* handOut(Role&);
    std::set<Role*> takeRolesInUse();
    void commit(const Role* same = nullptr);  // same: a role that is known to be unchanged
    void takeBack();
};

// Handles one type of request. To refuse it, call `require` or `refuse`, or set the answer's `returncode`.
//     static const Handler enter([](Session& session, const login::MSG_LOGIN_ENTER_GAME_REQ& request,
//                                   login::MSG_LOGIN_ENTER_GAME_RESP& answer) { … });
class Handler {
public:
    using Run = std::function<void(Session&, const void* request, void* answer)>;
    template <class F>
    explicit Handler(F run, SourcePlace place = {}) : Handler(run, &F::operator(), place) {}
    static const Run* find(int id);

private:
    template <class F, class Request, class Answer>
    Handler(F run, void (F::*)(Session&, const Request&, Answer&) const, SourcePlace place) {
        add(typeOf<Request>(), place, [run](Session& session, const void* request, void* answer) {
            run(session, *static_cast<const Request*>(request), *static_cast<Answer*>(answer));
        });
    }

    template <class F, class Request>  // for requests without an answer
    Handler(F run, void (F::*)(Session&, const Request&) const, SourcePlace place) {
        add(typeOf<Request>(), place, [run](Session& session, const void* request, void*) {
            run(session, *static_cast<const Request*>(request));
        });
    }

    static void add(const MessageType& request, SourcePlace, Run);
};

// A feature's stored data for each role, under a unique key: `tower(session).floor++`. Get the reference anew in every
// request: its changes are stored when the request succeeds, and undone when it is refused.
//     struct Tower { int64_t floor = 0; std::set<int64_t> claimed; KEEP(floor, claimed) };
//     static const Kept<Tower> tower("tower");
template <class T>
class Kept {
    const char* const key;

public:
    explicit Kept(const char* key, SourcePlace place = {}) : key(key) { registerOnce("Kept", key, place); }
    T& operator()(Role& role) const { return role.ledger.at<T>(key); }
    T& operator()(const Session& session) const { return (*this)(*session.role); }
};

// A feature's stored data for a whole server. Use it like `Kept`.
template <class T>
class Shared {
    const char* const key;

public:
    explicit Shared(const char* key, SourcePlace place = {}) : key(key) { registerOnce("Shared", key, place); }
    T& operator()(World& world, int64_t serverid) const { return world.ledger(serverid).at<T>(key); }
    T& operator()(const Session& session) const { return (*this)(session.world, session.serverid); }
};
}  // namespace practice
