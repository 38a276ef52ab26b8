#pragma once
#include <map>

#include "platform/device/store.h"
#include "platform/net/line.h"
#include "practice/role.h"
#include "proto/login.h"

namespace practice {

// Codes with which a request is refused: rows of TAB_Error.
enum Refusal : int64_t {
    ERR_NAME_TAKEN = 1000,
    ERR_NO_ACCOUNT = 1001,
    ERR_MAINTENANCE = 1002,
    ERR_NO_SERVER = 1004,
    ERR_PASSWORD = 1005,
    ERR_LOGGED_IN_ELSEWHERE = 1007,
    ERR_ROLE_NAME_TAKEN = 1008,
    ERR_STAGE_CLOSED = 1012,
    ERR_LEVEL = 1016,
    ERR_INVALID_REQUEST = 1019,
    ERR_DIAMONDS = 1020,
    ERR_GOLD = 1021,
    ERR_HEROES_FULL = 1023,
    ERR_NO_HERO = 1026,
    ERR_GOODS = 1029,
};

// The game as the practice server plays it: accounts, roles and what becomes of a request. It knows neither sockets nor
// time: whoever has it hands over requests and takes the answers away.
//
// Most answers are data, see practice/data/README.md. Code answers what changes the player's state by rules.
class World {
public:
    struct Options {
        std::string folder = "practice";      // with data/ and http/
        std::string file;                     // where accounts and progress are kept; "" forgets them
        std::string updates = "";             // a folder with packages for the client, VERSION.zip each
        std::function<int64_t()> clock = {};  // seconds since 1970; the device's without one
        uint64_t secrecy = 1 << 14;           // work to hash a password; tests that log in often take 2
    };
    explicit World(Options);
    World() : World(Options{}) {}
    ~World();

    struct Session {  // one client
        World& world;
        std::string out;  // frames for it
        std::string account;
        int64_t serverid = 0;
        Role* role = nullptr;                        // from the choice of a server on
        bool inScene = false;                        // its client knows the role and wants to hear of every change
        bool ended = false;                          // nothing more is to be said
        std::map<int64_t, int64_t> missions, plans;  // as far as the client knows

        explicit Session(World&);
        ~Session();
        template <class M>
        void push(const M& message) {
            out += frameOf(uint32_t(typeOf(&message).id), encode(typeOf(&message), &message));
        }
    };
    void take(Session&, uint32_t id, std::string_view body);
    void tick(Session&);  // now and then: what happens without a request
    int64_t now() const { return options.clock ? options.clock() : time(nullptr); }

    // For tests: a client without a socket, and what it is to get.
    std::unique_ptr<GameLine> line();
    template <class M>
    void answer(const M& message) {  // from now on, whatever the data say
        overridden[typeOf(&message).id] = encode(typeOf(&message), &message);
    }
    template <class M>
    void push(const M& message) {  // to every client
        for (Session* session : sessions) session->push(message);
    }
    void drop() {  // ends every line
        for (Session* session : sessions) session->ended = true;
    }

    // For the code that answers requests.
    const Options options;
    std::mt19937_64 random{1};
    int64_t createAccount(const std::string& name, const std::string& password);  // 0 or the code that refuses
    int64_t checkAccount(const std::string& name, const std::string& password);
    Role* role(const std::string& account, int64_t serverid);   // null when there is none
    Role* createRole(const Session&, const std::string& name);  // null when the name is taken
    void kickOthers(const Session&);                            // of the same account
    std::vector<login::Server> servers(Session&);

private:
    const std::unique_ptr<class Answers> answers;
    Store store;
    std::vector<Session*> sessions;
    std::map<int, std::string> overridden;
    std::map<std::string, std::unique_ptr<Role>> roles;  // those in use, by their key in the store
    std::map<const Role*, std::string> written;          // as they were stored last
    void save(const Session&);
};

// Code for one request; lives beside the others of its subject.
//     static const Handler enter([](World::Session& session, const login::MSG_LOGIN_ENTER_GAME_REQ& request,
//                                   login::MSG_LOGIN_ENTER_GAME_RESP& answer) { … });
class Handler {
public:
    using Run = std::function<void(World::Session&, const void* request, void* answer)>;
    template <class F>
    explicit Handler(F run) : Handler(run, &F::operator()) {}
    static const Run* find(int id);

private:
    template <class F, class Request, class Answer>
    Handler(F run, void (F::*)(World::Session&, const Request&, Answer&) const) {
        add(typeOf((Request*)nullptr).id, [run](World::Session& session, const void* request, void* answer) {
            run(session, *static_cast<const Request*>(request), *static_cast<Answer*>(answer));
        });
    }
    template <class F, class Request>  // without an answer
    Handler(F run, void (F::*)(World::Session&, const Request&) const) {
        add(typeOf((Request*)nullptr).id, [run](World::Session& session, const void* request, void*) {
            run(session, *static_cast<const Request*>(request));
        });
    }
    static void add(int id, Run);
};

battle::BattleData fight(World::Session&, int64_t ground);  // of the first line-up
}  // namespace practice
