#include "practice/sparse.h"

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <set>

#include "practice/activity.h"
#include "practice/rules/rankings.h"
#include "proto/arena.h"
#include "proto/chat.h"
#include "proto/expedition.h"
#include "proto/mail.h"
#include "proto/ranking.h"
#include "proto/recharge.h"
#include "proto/team.h"
#include "proto/topcompetition.h"

namespace practice {

namespace sparse {
static bool isAsked(const MessageType& type) { return type.id > 10000 && MessageType::find(type.id - 10000); }

bool isPromised(const MessageType& type) {
    static const std::set<const MessageType*> told = {
        &typeOf<activity::MSG_ACTIVITY_ONREWARD_RESP>(),     // goods that were bought for money
        &typeOf<recharge::MSG_RECHARGE_BUY_RESP>(),          // goods that were bought for money
        &typeOf<chat::MSG_CHAT_CHANNEL_RESP>(),              // chat lines of others
        &typeOf<arena::MSG_ARENA_CHAMP_SEND_BULLET_RESP>(),  // comments of others at a match
        &typeOf<topcompetition::MSG_TOPCOMPETITION_SEND_BULLET_RESP>(),
        &typeOf<team::MSG_TEAM_FIGHTLOG_RESP>(),  // there is a new record
        &typeOf<mail::MSG_MAIL_DELETE_RESP>(),    // mails that were deleted to make room for a new one
    };
    return !isAsked(type) || told.count(&type);
}

size_t placeOfAnswer(std::string_view frames, size_t from) {
    FrameReader reader;
    reader.add(frames.substr(from));
    uint32_t id;
    for (std::string_view body; reader.next(id, body); from += frameOf(id, body).size()) {
        const std::string_view name = MessageType::find(int(id))->name;
        if (name.substr(0, 5) != "hero." && name.substr(0, 5) != "item.") break;
    }
    return from;
}

// --- optional data ---------------------------------------------------------------------------------------------------
namespace {
std::map<const MessageType*, std::function<void(const Session&, void*)>>& cuts() {
    static std::map<const MessageType*, std::function<void(const Session&, void*)>> all;
    return all;
}

template <class M>
struct Cut {
    explicit Cut(void (*cut)(const Session&, M&)) {
        cuts()[&typeOf<M>()] = [cut](const Session& session, void* message) {
            cut(session, *static_cast<M*>(message));
        };
    }
};

constexpr size_t RANKED = 10;  // rows of a ranking

template <class Rows>
void cutOff(Rows& rows) {
    if (rows.size() > RANKED) rows.resize(RANKED);
}

const Cut<team::MSG_TEAM_OPEN_RESP> teams([](const Session&, auto& answer) { cutOff(answer.ranklist); });
const Cut<ranking::MSG_RANKING_INFO_RESP> board([](const Session&, auto& answer) { cutOff(answer.ranker); });
const Cut<arena::MSG_ARENA_RANK_LIST_RESP> arenaBoard([](const Session&, auto& answer) { cutOff(answer.rodeo); });
const Cut<expedition::MSG_EXPEDITION_HERO_LIST_RESP> health([](const Session&, auto& answer) {  // only injured heroes
    constexpr int64_t FULL_HEALTH = 10000;
    const auto whole = [](const auto& one) { return one.hpper == FULL_HEALTH; };
    answer.hero.erase(std::remove_if(answer.hero.begin(), answer.hero.end(), whole), answer.hero.end());
});
}  // namespace

// --- ids of players and servers --------------------------------------------------------------------------------------
namespace {
void* at(const MessageType::Field& field, void* record) { return static_cast<char*>(record) + field.offset; }

template <class T>
T* find(const MessageType& type, void* record, std::initializer_list<std::string_view> names, MessageType::Kind kind) {
    for (const std::string_view name : names)
        for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
            if (field->kind == kind && name == field->name) return static_cast<T*>(at(*field, record));
    return nullptr;
}

int64_t* number(const MessageType& type, void* record, std::initializer_list<std::string_view> names) {
    return find<int64_t>(type, record, names, MessageType::Number);
}

std::string* text(const MessageType& type, void* record, std::initializer_list<std::string_view> names) {
    return find<std::string>(type, record, names, MessageType::Text);
}

int64_t serverNamed(const MessageType& type, void* record) {  // 0: none
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
        if (field->kind == MessageType::Record && std::string_view(field->name) == "srvinfo")
            return serverNamed(*field->record, at(*field, record));
    const int64_t* const instance = number(type, record, {"instance", "serverinstance"});
    const std::string* const name = text(type, record, {"instance"});
    if (const int64_t* const server = number(type, record, {"serverid"}); server && *server) return *server;
    return serverOfInstance(instance ? *instance : name ? atoll(name->c_str()) : 0);
}

// Gets each record, with the server that the record itself or a record around it names.
using Visit = std::function<void(const MessageType&, void* record, int64_t serverid)>;

void eachRecord(const MessageType& type, void* record, const Visit& visit, int64_t serverid = 0) {
    if (const int64_t named = serverNamed(type, record)) serverid = named;
    visit(type, record, serverid);
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        if (field->kind == MessageType::Record) eachRecord(*field->record, at(*field, record), visit, serverid);
        if (field->kind != MessageType::Records) continue;
        for (size_t i = 0; const void* one = field->record->at(at(*field, record), i); i++)
            eachRecord(*field->record, const_cast<void*>(one), visit, serverid);
    }
}

constexpr std::string_view WORD = "zone-";  // put before the number of a server instance, if the field is a text

// In this mode the best player of every other server has the same id as the client's player, because real servers can
// have such ids, too. Messages that name players without their servers, such as the contest's bets, keep the real ids.
int64_t namesakeOn(int64_t serverid) { return serverid * 1000 + 1; }
bool namesPlayersAlone(const MessageType& type) { return std::string_view(type.name).substr(0, 7) == "compet."; }

// Gives each activity of one category a button of its own.
void takeOut(const MessageType& type, void* record) {
    constexpr int64_t CATEGORY = 6, OWN_BUTTONS = 40;
    const int64_t* const gmid = number(type, record, {"gmid"});
    int64_t* const outside = number(type, record, {"outside"});
    if (!gmid || !outside || *outside != CATEGORY) return;
    for (size_t i = 0; i < activityPlans().size(); i++)
        if (activityPlans()[i].data.gmid == *gmid) *outside = OWN_BUTTONS + int64_t(i);
}
}  // namespace

void prune(const Session& session, const MessageType& type, void* message) {
    if (const auto cut = cuts().find(&type); cut != cuts().end()) cut->second(session, message);
    const bool doubles = session.role && !namesPlayersAlone(type);
    eachRecord(type, message, [&](const MessageType& kind, void* record, int64_t serverid) {
        takeOut(kind, record);
        int64_t* const player = number(kind, record, {"playerid", "id"});
        if (doubles && player && serverid && serverid != session.serverid && *player == namesakeOn(serverid))
            *player = session.role->player.id;
        std::string* const instance = text(kind, record, {"instance"});
        if (instance && !instance->empty()) instance->insert(0, WORD);
    });
}

void understand(const Session& session, const MessageType& type, void* request) {
    std::string* const instance = text(type, request, {"instance", "instancename"});
    if (instance && instance->substr(0, WORD.size()) == WORD) {
        instance->erase(0, WORD.size());
        if (int64_t* const number = sparse::number(type, request, {"instance"})) *number = atoll(instance->c_str());
    }
    const int64_t server = serverNamed(type, request);
    int64_t* const player = number(type, request, {"playerid"});
    if (server && server != session.serverid && player && session.role && *player == session.role->player.id)
        *player = namesakeOn(server);
}
}  // namespace sparse

std::string LateLine::pass(const Session& session, std::string frames, int64_t now) {
    if (!frames.empty()) {
        const auto draw = [&world = session.world] {
            return int64_t(world._lineLuck() % uint64_t(world.options.late + 1));
        };
        const int64_t late = std::min(draw(), draw());
        const int64_t due = std::max(now + late, _frames.empty() ? 0 : _frames.back().due);
        FrameReader reader;
        reader.add(frames);
        uint32_t id;
        for (std::string_view body; reader.next(id, body);) {
            const MessageType& type = *MessageType::find(int(id));
            const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
            decode(type, body, message.get());
            sparse::prune(session, type, message.get());
            _frames.push_back({due, sparse::isAsked(type), frameOf(id, encode(type, message.get()))});
        }
    }
    std::string out;
    for (bool answered = false; !_frames.empty() && _frames.front().due <= now; _frames.pop_front()) {
        const Frame& next = _frames.front();
        if (answered && !next.answers) break;
        answered |= next.answers;
        out += next.bytes;
    }
    return out;
}
}  // namespace practice
