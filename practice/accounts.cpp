// Accounts and their roles. Keys in the store: "account/NAME" has salt and hash, "kept/ID/KEY" a role's ledger. Keys in
// the ledger of all servers: "player/SERVER/ACCOUNT" and "name/SERVER/NAME" have the id of the role.
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <random>

#include "platform/device/store.h"
#include "practice/first_saves.h"
#include "practice/world.h"
#include "proto/login.h"

namespace practice {

static constexpr int64_t FIRST_PLAYER = 100001;  // lower ids are computer players

static std::string hashed(const std::string& password, std::string_view salt, const World::Options& options) {
    const uint64_t work = options.file.empty() ? 2 : 1 << 14;  // if nothing is stored, a weak hash will do
    std::string hash(32, 0);
    EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const uint8_t*>(salt.data()), salt.size(), work,
                   8, 1, 32 << 20, reinterpret_cast<uint8_t*>(hash.data()), hash.size());
    return hash;
}

int64_t World::createAccount(const std::string& name, const std::string& password) {
    const std::string key = "account/" + name;
    if (name.empty() || name.size() > 64 || password.empty() || password.size() > 64) return ERR_INVALID_REQUEST;
    if (!_store->get(key).empty()) return ERR_NAME_TAKEN;
    std::string salt(16, 0);
    if (RAND_bytes(reinterpret_cast<uint8_t*>(salt.data()), int(salt.size())) != 1) return ERR_INVALID_REQUEST;
    _store->set(key, salt + hashed(password, salt, options));
    return 0;
}

int64_t World::checkAccount(const std::string& name, const std::string& password) {
    const std::string kept = _store->get("account/" + name);
    if (kept.size() != 48) return ERR_NO_ACCOUNT;
    if ((_pass.empty() || password != _pass) &&
        CRYPTO_memcmp(hashed(password, kept.substr(0, 16), options).data(), kept.data() + 16, 32))
        return ERR_PASSWORD;
    _store->set("last account", name);
    return 0;
}

std::string World::lastAccount(const std::string& name) const {
    const std::string last = _store->get("last account");
    return last.empty() && !_store->get("account/" + name).empty() ? name : last;
}

std::string World::pass() {
    for (std::random_device random; _pass.size() < 32;) _pass += std::to_string(random());
    return _pass;
}

void World::kickOthers(const Session& session) {
    for (Session* other : _sessions) {
        if (other == &session || other->account != session.account) continue;
        other->push(login::MSG_LOGIN_CKLICOFFLINE_NOTICE{.returncode = ERR_LOGGED_IN_ELSEWHERE});
        other->account.clear();
        other->role = nullptr;
        other->leaveScene();
    }
}

static std::string keyOf(const char* kind, int64_t serverid, const std::string& name) {
    return kind + std::to_string(serverid) + "/" + name;
}

static std::unique_ptr<Role> load(const Store& store, int64_t id, uint64_t seed) {
    auto role = std::make_unique<Role>(Ledger(&store, "kept/" + std::to_string(id) + "/"));
    role->random.seed(seed);
    return role;
}

Role* World::role(int64_t id) {
    if (id < FIRST_PLAYER) return nullptr;
    if (const auto found = _roles.find(id); found != _roles.end())
        return found->second->player.id == id ? handOut(*found->second) : nullptr;
    std::unique_ptr<Role> role = load(*_store, id, random());
    return role->player.id == id ? handOut(*(_roles[id] = std::move(role))) : nullptr;
}

Role* World::role(const std::string& account, int64_t serverid) {
    if (const std::string id = ledger(0).read(keyOf("player/", serverid, account)); !id.empty())
        return role(packing::unpack<int64_t>(id));
    const std::string firstSave = _store->get(keyOf("role/", serverid, account));
    Role look;
    if (!readFirstSave(firstSave, look)) return nullptr;
    Role& role = *(_roles[look.player.id] = load(*_store, look.player.id, random()));
    readFirstSave(firstSave, role);
    ledger(0).write(keyOf("player/", serverid, account), packing::pack(role.player.id));
    ledger(0).write(keyOf("name/", serverid, role.player.name), packing::pack(role.player.id));
    return handOut(role);
}

Role* World::createRole(const Session& session, const std::string& name) {
    Ledger& all = ledger(0);
    if (!all.read(keyOf("name/", session.serverid, name)).empty()) return nullptr;
    const int64_t id = std::max(packing::unpack<int64_t>(_store->get("last player")) + 1, FIRST_PLAYER);
    _store->set("last player", packing::pack(id));
    all.write(keyOf("player/", session.serverid, session.account), packing::pack(id));
    Role& role = *(_roles[id] = load(*_store, id, random()));
    role.player.id = id;
    role.player.serverid = session.serverid;
    rename(role, name);
    return handOut(role);
}

bool World::rename(Role& role, const std::string& name) {
    Ledger& all = ledger(0);
    player::Player& player = role.player;
    if (!all.read(keyOf("name/", player.serverid, name)).empty()) return false;
    if (!player.name.empty()) all.write(keyOf("name/", player.serverid, player.name), "");
    all.write(keyOf("name/", player.serverid, player.name = name), packing::pack(player.id));
    return true;
}
}  // namespace practice
