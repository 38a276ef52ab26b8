#include "practice/world.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <utility>

#include "frame/time.h"
#include "platform/device/store.h"
#include "platform/words.h"
#include "practice/answers.h"
#include "practice/calendar.h"
#include "practice/served.h"
#include "proto/answer.h"

namespace practice {

// --- what registers itself -------------------------------------------------------------------------------------------
namespace {
struct Registry {
    std::map<int, Handler::Run> handlers;
    std::map<Event, std::vector<std::function<void(Session&)>>> hooks;
};

Registry& registry() {
    static Registry all;
    return all;
}
}  // namespace

void Handler::add(const MessageType& request, SourcePlace place, Run run) {
    if (registerOnce("Handler", request.name, place)) registry().handlers[request.id] = std::move(run);
}

const Handler::Run* Handler::find(int id) {
    const auto found = registry().handlers.find(id);
    return found == registry().handlers.end() ? nullptr : &found->second;
}

On::On(Event event, std::function<void(Session&)> hook) { registry().hooks[event].push_back(std::move(hook)); }

void On::run(Event event, Session& session) {
    const bool byItself = event == NewWeek || event == NewDay || event == Tick;
    for (const auto& hook : registry().hooks[event]) {
        try {
            hook(session);
        } catch (const Refused& refused) {
            if (!byItself) throw;
            report({"practice: a hook has refused with ", refused.code});  // the others go on, or no day would begin
        }
    }
}

// --- the world and its clients ---------------------------------------------------------------------------------------
World::World(Options chosen)
    : options(std::move(chosen)),
      random(options.seed),
      _answers(Answers::of(options.folder + "/data")),
      _store(std::make_unique<Store>(options.file)),
      _ahead(packing::unpack<int64_t>(_store->get("clock"))),
      _setBack(packing::unpack<int64_t>(_store->get("days back"))),
      _lineLuck(uint32_t(options.seed)) {
    followDevice(packing::unpack<int64_t>(_store->get("last day")));
}

World::~World() = default;

int64_t World::device() const { return (options.clock ? options.clock() : time(nullptr)) + _ahead; }

int64_t World::now() const {
    const int64_t time = device();
    // By the calendar, because a day on which the clocks change has 23 or 25 hours.
    return std::max(_setBack ? timeInWeek(time, weekSecond(time) + _setBack * DAY) : time, _lastDay - DAY);
}

// Stored end times refer to the game's clock. If the device's clock was days ahead and is corrected, the game's clock
// goes on from its last day until the device's clock has caught up. Until then a longer absence counts as one day,
// because the device's clock may have been set forward again.
void World::followDevice(int64_t lastDay) {
    if (lastDay > _lastDay) _store->set("last day", packing::pack(_lastDay = lastDay));
    const int64_t time = device(), days = daysBetween(time, _lastDay);
    const int64_t setBack = time < _lastDay - DAY ? std::clamp(_setBack, days, days + 1) : 0;
    if (setBack != _setBack) _store->set("days back", packing::pack(_setBack = setBack));
}

void World::skipTo(int64_t time) {
    if (time > now()) _ahead += time - device();
    followDevice(time);  // otherwise the skipped days would count as an absence
    commit();
    _store->set("clock", packing::pack(_ahead));
}

Ledger& World::ledger(int64_t serverid) {
    return _ledgers.try_emplace(serverid, _store.get(), "server/" + std::to_string(serverid) + "/").first->second;
}

void World::fillCanned(const MessageType& type, const void* request, const MessageType& answerType,
                       void* answer) const {
    _answers->fill({type, const_cast<void*>(request)}, {answerType, answer}, now());
}

Session::Session(World& world) : world(world) { world._sessions.push_back(this); }

Session::~Session() {
    world._sessions.erase(std::remove(world._sessions.begin(), world._sessions.end(), this), world._sessions.end());
}

int64_t Session::now() const { return world.now(); }

void Session::add(std::string& to, const MessageType& type, const void* message) const {
    if (!world.options.sparse || sparse::isPromised(type)) to += frameOf(uint32_t(type.id), encode(type, message));
}

std::string Session::takeOut() {
    std::string frames = std::exchange(out, "");
    return world.options.sparse ? _late.pass(*this, std::move(frames), now()) : frames;
}

void Session::breakOff() {
    ended = true;
    out.clear();
    _late = {};
}

void Session::pay(const Amounts& cost) {
    if (role->pay(cost)) return;
    for (const auto& [id, count] : cost)
        if (role->held(id) < count) refuse(id == DIAMONDS ? ERR_DIAMONDS : id == GOLD ? ERR_GOLD : ERR_ITEMS);
    refuse(ERR_ITEMS);
}

std::vector<item::Award> Session::giveDrop(int64_t dropId) { return give(rollDrop(dropId, world.random)); }

// --- all or nothing --------------------------------------------------------------------------------------------------
Role* World::handOut(Role& role) { return *_handedOut.insert(&role).first; }

std::set<Role*> World::takeRolesInUse() {  // only these roles can have changed
    for (Session* session : _sessions)
        if (session->role) handOut(*session->role);
    return std::exchange(_handedOut, {});
}

void World::commit(const Role* same) {
    Writes writes;
    for (Role* role : takeRolesInUse()) {
        const auto told = std::find_if(_sessions.begin(), _sessions.end(), [role](const Session* session) {
            return session->role == role && session->inScene;
        });
        const std::string pushes = role->commit(writes, now(), told != _sessions.end(), role == same);
        if (told != _sessions.end()) (*told)->out.insert(std::min((*told)->_settled, (*told)->out.size()), pushes);
    }
    for (auto& [serverid, ledger] : _ledgers) ledger.commit(writes);
    if (!writes.empty()) _store->setAll(writes);
}

void World::takeBack() {
    for (Role* role : takeRolesInUse()) role->takeBack();
    for (auto& [serverid, ledger] : _ledgers) ledger.takeBack();
    for (Session* session : _sessions) {
        session->out.resize(session->_settled);
        session->_afterAnswer.clear();
        if (session->role && !session->role->player.id) session->role = nullptr;  // its creation was refused
    }
}

static bool tellDeeds(Session& session) {  // runs OnDeed and Changed; false if the role hasn't changed
    Role& role = *session.role;
    const bool changed = !role.untold.empty() || role.hasChanged();
    while (!role.untold.empty())
        for (const Deed& deed : std::exchange(role.untold, {})) OnDeed::run(session, deed);
    if (changed) On::run(Changed, session);
    return changed;
}

// Runs `work` and stores its changes, or undoes them if it refuses. Returns 0, or the code of the refusal.
int64_t World::attempt(Session& session, const std::function<void()>& work) {
    const Role* same = nullptr;
    for (Session* each : _sessions) each->_settled = each->out.size();
    try {
        work();
        if (session.role && !tellDeeds(session)) same = session.role;
    } catch (const Refused& refused) {
        takeBack();
        return refused.code;
    } catch (const std::exception& mistake) {
        report({"practice: a rule has failed: ", mistake.what()});
        takeBack();
        return ERR_INVALID_REQUEST;
    }
    if (session.role && !session.inScene) session.out.resize(session._settled);
    commit(same);
    return 0;
}

void World::tick(Session& session) {
    if (!session.role) return;
    const auto run = [&](const std::function<void()>& work) {
        if (const int64_t code = attempt(session, work)) report({"practice: a hook has refused with ", code});
        const std::string later = std::exchange(session._afterAnswer, "");
        if (session.inScene) session.out += later;
    };
    followDevice(session.role->lastDay);
    run([] {});  // stores what a test has changed
    if (std::exchange(session._ticked, now()) == now()) return;
    run([&] { followCalendar(session); });
    if (session.inScene) run([&] { On::run(Tick, session); });
}

// --- requests --------------------------------------------------------------------------------------------------------
static void requireBounds(const MessageType& type, const void* message) {
    const auto number = [](int64_t value) { require(value >= -MOST_NUMBER && value <= MOST_NUMBER); };
    const auto text = [](const std::string& value) { require(value.size() <= MOST_BYTES); };
    const auto each = [](const auto& list, auto check) {
        require(list.size() <= MOST_ENTRIES);
        std::for_each(list.begin(), list.end(), check);
    };
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        const void* const value = static_cast<const char*>(message) + field->offset;
        if (field->kind == MessageType::Number) number(*static_cast<const int64_t*>(value));
        if (field->kind == MessageType::Text) text(*static_cast<const std::string*>(value));
        if (field->kind == MessageType::Record) requireBounds(*field->record, value);
        if (field->kind == MessageType::Numbers) each(*static_cast<const std::vector<int64_t>*>(value), number);
        if (field->kind == MessageType::Texts) each(*static_cast<const std::vector<std::string>*>(value), text);
        if (field->kind != MessageType::Records) continue;
        require(!field->record->at(value, MOST_ENTRIES));
        for (size_t i = 0; const void* record = field->record->at(value, i); i++) requireBounds(*field->record, record);
    }
}

void World::take(Session& session, uint32_t id, std::string_view body) {
    enum { Before, After };
    const bool draws = options.breaks && std::exchange(_drawnAt, now()) != now();
    const int64_t breaks = draws ? int64_t(_lineLuck() % uint64_t(2 * options.breaks)) : -1;
    if (breaks != Before) serve(session, id, body);
    if (breaks == Before || breaks == After) session.breakOff();
}

void World::serve(Session& session, uint32_t id, std::string_view body) {
    using Any = std::unique_ptr<void, void (*)(void*)>;
    const MessageType* const type = id < 10000 ? MessageType::find(int(id)) : nullptr;
    if (!type) return report({"practice: request ", int64_t(id), " is unknown"});
    const Any request(type->make(), type->free);
    if (!decode(*type, body, request.get())) return report({"practice: ", type->name, " is broken"});
    if (options.sparse) sparse::understand(session, *type, request.get());

    if (const auto fixed = _overridden.find(int(id) + 10000); fixed != _overridden.end()) {
        session.out += frameOf(id + 10000, fixed->second);
        return;
    }
    const Handler::Run* const run = Handler::find(type->id);
    if (!run && !_answers->hasEntry(type->id)) report({"practice: ", type->name, " has neither code nor an entry"});
    const MessageType* const answerType = answerTo(*type);
    const MessageType& replyType = answerType ? *answerType : typeOf<player::MSG_PLAYER_OPEN_FUN_RESP>();
    const Any reply(replyType.make(), replyType.free);
    const Answers::Message asked{*type, request.get()}, answer{replyType, reply.get()};
    int64_t* const code = numberIn(answer, "returncode");
    const bool outside =
        !strncmp(type->name, "login.", 6) || typeOf<player::MSG_PLAYER_CREATE_PLAYER_REQ>().id == type->id;

    tick(session);
    const int64_t refused = attempt(session, [&] {
        require(session.role || outside);
        requireBounds(*type, request.get());
        _answers->before(session, asked, answer);
        if (run) (*run)(session, asked.content, answer.content);
        if (code && *code) refuse(*code);
        _answers->after(session, asked, answer);
        if (!session.role) return;
        if (!session.role->lastDay) beginRole(session);
        if (run || _answers->hasEntry(type->id)) countRequest(*session.role, type->id);
    });
    if (refused && code) *code = refused;
    if (std::vector<item::Award>* const award = refused ? awardIn(answer) : nullptr) award->clear();
    if (answerType)
        session.out.insert(options.sparse ? sparse::placeOfAnswer(session.out, session._settled) : session.out.size(),
                           frameOf(id + 10000, encode(replyType, reply.get())));
    session.out += std::exchange(session._afterAnswer, "");
    if (std::exchange(session._enters, false) && !refused) {
        session.inScene = true;
        session._ticked = 0;
    }
}

// --- a client in the same process ------------------------------------------------------------------------------------
static double served = 0;
double servedSeconds() { return served; }

namespace {
struct Serving {
    const std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
    ~Serving() { served += std::chrono::duration<double>(std::chrono::steady_clock::now() - since).count(); }
};
}  // namespace

class LocalLine : public GameLine {
    World& world;
    std::unique_ptr<Session> session;

public:
    explicit LocalLine(World& world) : world(world) {}
    void connect(const std::string&) override { session = std::make_unique<Session>(world); }
    void close() override { session.reset(); }
    State state() const override { return session ? Open : Closed; }

    void send(uint32_t id, std::string_view body) override {
        const Serving serving;
        if (session && !session->ended) world.take(*session, id, body);
    }

    void poll(const Take& take) override {
        if (!session) return;
        FrameReader frames;
        {
            const Serving serving;
            world.tick(*session);
            frames.add(session->takeOut());
        }
        const Session* const current = session.get();
        uint32_t id;
        std::string_view body;
        while (session.get() == current && frames.next(id, body)) take(id, body);
        if (session && session->ended) close();
    }
};

std::unique_ptr<GameLine> World::line() { return std::make_unique<LocalLine>(*this); }
}  // namespace practice
