#pragma once
#include <typeindex>

#include "platform/net/line.h"
#include "platform/source_place.h"
#include "practice/role.h"
#include "practice/sparse.h"

namespace practice {
class World;

// One client.
struct Session {
    World& world;
    std::string out;  // frames for it, as the rules have made them
    std::string account;
    int64_t serverid = 0;
    Role* role = nullptr;  // from the choice of a server on; never null in hooks, nor in handlers behind the login
    bool inScene = false;  // its client knows the role and wants to hear of every change
    bool ended = false;    // nothing more is to be said

    explicit Session(World&);
    ~Session();
    Session(const Session&) = delete;

    int64_t now() const;
    void pay(const Amounts&);  // or refuses, with the code for what is lacking
    std::vector<item::Award> give(const Amounts& gifts) { return role->give(gifts); }
    std::vector<item::Award> giveDrop(int64_t dropId);

    // The client gets the changes of heroes, items and the player record, then these pushes, then the answer. One that
    // is not in the scene yet asks for everything when it enters: hooks push nothing to it.
    template <class M>
    void push(const M& message) {
        push(typeOf(&message), &message);
    }
    void push(const MessageType& type, const void* message) { add(out, type, message); }
    template <class M>
    void pushAfterAnswer(const M& message) {
        add(_afterAnswer, typeOf(&message), &message);
    }
    std::string takeOut();  // for whoever has the line: what the client gets now
    void breakOff();        // the line ends, and what was under way to the client never arrives
    bool owes() const { return !out.empty() || _late.waits(); }

    // What a feature remembers of this client, such as the progress that it was told. Not stored, not taken back by a
    // refusal, and forgotten when the client enters the scene anew.
    template <class T>
    T& remembered() {
        std::shared_ptr<void>& one = _memory[typeid(T)];
        if (!one) one = std::make_shared<T>();
        return *static_cast<T*>(one.get());
    }
    void enterScene() { _enters = true; }  // once the running request is answered
    void leaveScene() {
        inScene = false;
        _ticked = 0;
        _memory.clear();
    }

private:
    friend class World;
    std::string _afterAnswer;
    LateLine _late;  // of the sparse manner
    std::map<std::type_index, std::shared_ptr<void>> _memory;
    bool _enters = false;
    int64_t _ticked = 0;  // the second of the last Tick
    size_t _settled = 0;  // of `out`: what follows belongs to the running request

    void add(std::string& to, const MessageType&, const void* message) const;
};

// The game as the practice server plays it: accounts, roles and what becomes of a request. It knows neither sockets nor
// time: whoever has it hands over requests and takes the answers away. practice/README.md tells how rules are added.
class World {
public:
    struct Options {
        std::string folder = "practice";      // with data/ and http/
        std::string file;                     // where accounts and progress are kept; "" forgets them
        std::string updates = "";             // a folder with packages for the client, VERSION.zip each
        bool enrols = false;                  // an account has a role of its name: no prologue, nothing to create
        std::function<int64_t()> clock = {};  // seconds since 1970; the device's without one
        bool veteran = false;                 // new roles have every gate behind them
        bool tutorial = true;                 // new roles begin with the strong guide
        bool sparse = false;                  // it says no more than a server must, and as late as over a phone's line:
        int64_t late = 5;                     // mostly after a second, after so many at most
        int64_t breaks = 0;                   // one request in so many ends the line, before or after it is taken;
                                              // those of one second, as at a login, count as one
        uint64_t seed = 1;                    // of its luck
    };
    using Session = practice::Session;
    explicit World(Options);
    World() : World(Options{}) {}
    ~World();

    void take(Session&, uint32_t id, std::string_view body);
    void tick(Session&);        // now and then: what happens without a request, and what a test has changed
    int64_t now() const;        // never goes back by days, whatever the device's clock does
    void skipTo(int64_t time);  // the clock runs on from there, also after a restart; it never goes back

    // For tests: a client without a socket, and what it is to get.
    std::unique_ptr<GameLine> line();
    template <class M>
    void answer(const M& message) {  // from now on, whatever the rules say
        _overridden[typeOf(&message).id] = encode(typeOf(&message), &message);
    }
    template <class M>
    void push(const M& message) {  // to every client
        for (Session* session : _sessions) session->push(message);
    }
    void drop() {  // ends every line
        for (Session* session : _sessions) session->ended = true;
    }
    const std::vector<Session*>& clients() const { return _sessions; }

    // For the code that answers requests.
    const Options options;
    std::mt19937_64 random;
    Ledger& ledger(int64_t serverid);  // of a whole server; 0: of all servers
    template <class Answer, class Request>
    Answer canned(const Request& request) const {  // what the data answer to this request
        Answer answer;
        fillCanned(typeOf(&request), &request, typeOf(&answer), &answer);
        return answer;
    }
    int64_t createAccount(const std::string& name, const std::string& password);  // 0 or the code that refuses
    int64_t checkAccount(const std::string& name, const std::string& password);
    Role* role(const std::string& account, int64_t serverid);   // null when there is none
    Role* role(int64_t playerid);                               // the same
    Role* createRole(const Session&, const std::string& name);  // null when the name is taken
    bool rename(Role&, const std::string& name);                // false when it is taken
    void kickOthers(const Session&);                            // of the same account

private:
    friend struct practice::Session;
    friend class LateLine;
    const std::shared_ptr<const class Answers> _answers;
    const std::unique_ptr<Store> _store;
    int64_t _ahead = 0;    // of the device's clock, by skipTo
    int64_t _setBack = 0;  // by how much the device's clock was, once it had been days ahead
    int64_t _lastDay = 0;  // of the roles that have played
    std::vector<Session*> _sessions;
    std::map<int, std::string> _overridden;
    std::map<int64_t, Ledger> _ledgers;
    std::map<int64_t, std::unique_ptr<Role>> _roles;  // those that were loaded, by their id
    std::set<Role*> _handedOut;                       // since the last request ended

    std::minstd_rand _lineLuck;  // of slow lines, which is no luck in the game
    int64_t _drawnAt = 0;        // when it last said whether the line breaks
    int64_t device() const;
    void followDevice(int64_t lastDay);
    void serve(Session&, uint32_t id, std::string_view body);
    void fillCanned(const MessageType&, const void* request, const MessageType&, void* answer) const;
    int64_t attempt(Session&, const std::function<void()>& work);
    Role* handOut(Role&);
    std::set<Role*> takeRolesInUse();
    void commit(const Role* same = nullptr);  // that one has not changed
    void takeBack();
};

// Code for one request. It refuses by `require` and `refuse`, or by setting the answer's `returncode`.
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
    template <class F, class Request>  // without an answer
    Handler(F run, void (F::*)(Session&, const Request&) const, SourcePlace place) {
        add(typeOf<Request>(), place, [run](Session& session, const void* request, void*) {
            run(session, *static_cast<const Request*>(request));
        });
    }
    static void add(const MessageType& request, SourcePlace, Run);
};

// What a feature keeps for each role, under a key of its own: `tower(session).floor++`. Ask for it anew in every
// request: what was asked for is stored when the request succeeds, and restored when it is refused.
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
// What a feature keeps for all roles of a server together; used as `Kept`.
template <class T>
class Shared {
    const char* const key;

public:
    explicit Shared(const char* key, SourcePlace place = {}) : key(key) { registerOnce("Shared", key, place); }
    T& operator()(World& world, int64_t serverid) const { return world.ledger(serverid).at<T>(key); }
    T& operator()(const Session& session) const { return (*this)(session.world, session.serverid); }
};
}  // namespace practice
