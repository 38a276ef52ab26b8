#include "practice/world.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/words.h"
#include "practice/answers.h"
#include "practice/tasks.h"

namespace practice {

World::World(Options chosen)
    : options(std::move(chosen)), answers(new Answers(options.folder + "/data")), store(options.file) {}
World::~World() = default;
World::Session::Session(World& world) : world(world) { world.sessions.push_back(this); }
World::Session::~Session() {
    world.sessions.erase(std::remove(world.sessions.begin(), world.sessions.end(), this), world.sessions.end());
}

static std::map<int, Handler::Run>& handlers() {
    static std::map<int, Handler::Run> all;
    return all;
}
void Handler::add(int id, Run run) { handlers()[id] = std::move(run); }
const Handler::Run* Handler::find(int id) {
    const auto found = handlers().find(id);
    return found == handlers().end() ? nullptr : &found->second;
}

// --- requests --------------------------------------------------------------------------------------------------------
void World::take(Session& session, uint32_t id, std::string_view body) {
    using Any = std::unique_ptr<void, void (*)(void*)>;
    const MessageType* const type = id < 10000 ? MessageType::find(int(id)) : nullptr;
    if (!type) return report({"practice: request ", int64_t(id), " is unknown"});
    const Any request(type->make(), type->free);
    if (!decode(*type, body, request.get())) return report({"practice: ", type->name, " is broken"});

    if (const auto fixed = overridden.find(int(id) + 10000); fixed != overridden.end()) {
        session.out += frameOf(id + 10000, fixed->second);
        return;
    }
    const MessageType* const answerType = MessageType::find(int(id) + 10000);  // some requests have no answer
    const MessageType& replyType = answerType ? *answerType : typeOf((login::MSG_LOGIN_BACK_REQ*)nullptr);
    const Any reply(replyType.make(), replyType.free);
    const Answers::Message asked{*type, request.get()}, answer{replyType, reply.get()};

    const bool outside =
        !strncmp(type->name, "login.", 6) || typeOf((player::MSG_PLAYER_CREATE_PLAYER_REQ*)nullptr).id == type->id;
    int64_t refused = session.role || outside ? answers->before(session, asked, answer) : ERR_INVALID_REQUEST;
    int64_t* const code = numberIn(answer, "returncode");
    if (!refused) {
        if (const Handler::Run* run = Handler::find(type->id)) (*run)(session, asked.content, answer.content);
        if (!code || !*code) answers->after(session, asked, answer);
    } else if (code) {
        *code = refused;
    }
    if (session.role) {
        if (session.inScene && (!code || !*code)) noteDeed(session, type->id);
        const std::string pushes = session.role->pushes(now());
        if (session.inScene) session.out += pushes;
        save(session);
    }
    if (answerType) session.out += frameOf(id + 10000, encode(replyType, reply.get()));
}

// --- accounts and roles ----------------------------------------------------------------------------------------------
// Kept as "account/NAME" (salt and hash), "name/SERVER/NAME" (whose role it is) and "role/SERVER/ACCOUNT".
static std::string hashed(const std::string& password, std::string_view salt, uint64_t work) {
    std::string hash(32, 0);
    EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const uint8_t*>(salt.data()), salt.size(), work,
                   8, 1, 32 << 20, reinterpret_cast<uint8_t*>(hash.data()), hash.size());
    return hash;
}
int64_t World::createAccount(const std::string& name, const std::string& password) {
    const std::string key = "account/" + name;
    if (name.empty() || name.size() > 64 || password.empty() || password.size() > 64) return ERR_INVALID_REQUEST;
    if (!store.get(key).empty()) return ERR_NAME_TAKEN;
    std::string salt(16, 0);
    if (RAND_bytes(reinterpret_cast<uint8_t*>(salt.data()), int(salt.size())) != 1) return ERR_INVALID_REQUEST;
    store.set(key, salt + hashed(password, salt, options.secrecy));
    return 0;
}
int64_t World::checkAccount(const std::string& name, const std::string& password) {
    const std::string kept = store.get("account/" + name);
    if (kept.size() != 48) return ERR_NO_ACCOUNT;
    return CRYPTO_memcmp(hashed(password, kept.substr(0, 16), options.secrecy).data(), kept.data() + 16, 32)
               ? ERR_PASSWORD
               : 0;
}
static std::string keyOf(const std::string& account, int64_t serverid) {
    return "role/" + std::to_string(serverid) + "/" + account;
}
Role* World::role(const std::string& account, int64_t serverid) {
    const std::string key = keyOf(account, serverid);
    if (const auto found = roles.find(key); found != roles.end()) return found->second.get();
    const std::string kept = store.get(key);
    auto role = std::make_unique<Role>();
    if (kept.empty()) return nullptr;
    if (!role->load(kept)) return report({"practice: the role of ", account, " cannot be read"}), nullptr;
    return (roles[key] = std::move(role)).get();
}
Role* World::createRole(const Session& session, const std::string& name) {
    const std::string key = "name/" + std::to_string(session.serverid) + "/" + name;
    if (!store.get(key).empty()) return nullptr;
    store.set(key, session.account);
    const int64_t id = std::max<int64_t>(atoll(store.get("last player").c_str()), 100000) + 1;
    store.set("last player", std::to_string(id));
    auto& role = roles[keyOf(session.account, session.serverid)] = std::make_unique<Role>();
    role->player.id = id;
    role->player.name = name;
    role->player.serverid = session.serverid;
    return role.get();
}
void World::save(const Session& session) {
    const std::string now = session.role->stored();
    std::string& last = written[session.role];
    if (now != last) store.set(keyOf(session.account, session.serverid), last = now);
}
std::vector<login::Server> World::servers(Session& session) {
    login::MSG_LOGIN_LOGIN_ACCOUNT_REQ request;
    login::MSG_LOGIN_LOGIN_ACCOUNT_RESP answer;
    answers->before(session, {typeOf(&request), &request}, {typeOf(&answer), &answer});
    return answer.servers;
}
void World::kickOthers(const Session& session) {
    for (Session* other : sessions) {
        if (other == &session || other->account != session.account) continue;
        other->push(login::MSG_LOGIN_CKLICOFFLINE_NOTICE{.returncode = ERR_LOGGED_IN_ELSEWHERE});
        other->account.clear(), other->role = nullptr, other->inScene = false;
    }
}

// --- a client in the same process
// --------------------------------------------------------------------------------------
class LocalLine : public GameLine {
    World& world;
    std::unique_ptr<World::Session> session;

public:
    explicit LocalLine(World& world) : world(world) {}
    void connect(const std::string&) override { session = std::make_unique<World::Session>(world); }
    void close() override { session.reset(); }
    State state() const override { return session ? Open : Closed; }
    void send(uint32_t id, std::string_view body) override {
        if (session && !session->ended) world.take(*session, id, body);
    }
    void poll(const Take& take) override {
        if (!session) return;
        world.tick(*session);
        FrameReader frames;
        frames.add(std::exchange(session->out, ""));
        const World::Session* const current = session.get();
        uint32_t id;
        std::string_view body;
        while (session.get() == current && frames.next(id, body)) take(id, body);
        if (session && session->ended) close();
    }
};
std::unique_ptr<GameLine> World::line() { return std::make_unique<LocalLine>(*this); }
}  // namespace practice
