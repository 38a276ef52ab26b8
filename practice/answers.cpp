#include "practice/answers.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "frame/settings_file.h"
#include "platform/words.h"

namespace practice {

using Json = nlohmann::json;
using Message = Answers::Message;

static void* at(const Message& message, const MessageType::Field& field) {
    return static_cast<char*>(message.content) + field.offset;
}

static const MessageType::Field* fieldOf(const MessageType& type, std::string_view name) {
    for (size_t i = 0; i < type.count; i++)
        if (type.fields[i].name == name) return &type.fields[i];
    return nullptr;
}

int64_t* numberIn(const Message& message, std::string_view name) {
    const MessageType::Field* const field = fieldOf(message.type, name);
    return field && field->kind == MessageType::Number ? static_cast<int64_t*>(at(message, *field)) : nullptr;
}

std::vector<item::Award>* awardIn(const Message& message) {
    const MessageType::Field* const field = fieldOf(message.type, "award");
    const bool there = field && field->kind == MessageType::Records && field->record == &typeOf<item::Award>();
    return there ? static_cast<std::vector<item::Award>*>(at(message, *field)) : nullptr;
}

static const Json& part(const Json& entry, const char* name) {  // null if the entry has no such key
    static const Json none;
    const auto found = entry.find(name);
    return found == entry.end() ? none : *found;
}

// --- JSON into messages; mistakes are thrown as std::string ----------------------------------------------------------
static int64_t numberOf(const Json& json, int64_t now) {  // 7, "=now" or "=now+3600"
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<int64_t>();
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    if (text == "=now") return now;
    const std::string rest = text.substr(0, 4) == "=now" ? text.substr(4) : "";
    if (rest.size() < 2 || (rest[0] != '+' && rest[0] != '-') || rest.find_first_not_of("0123456789", 1) != rest.npos)
        throw std::string(json.dump() + " is no number");
    return now + std::stoll(rest);
}

static void fillRecord(const Message& message, const Json& json, int64_t now);

static void fillField(const MessageType::Field& field, void* to, const Json& json, int64_t now) {
    const auto text = [](const Json& one) {
        return one.is_string() ? one.get<std::string>() : throw std::string(one.dump() + " is no text");
    };
    const auto list = [&]() -> const Json& {
        return json.is_array() ? json : throw std::string(json.dump() + " is no list");
    };
    switch (field.kind) {
        case MessageType::Number:
            *static_cast<int64_t*>(to) = numberOf(json, now);
            break;
        case MessageType::Flag:
            *static_cast<bool*>(to) = numberOf(json, now) != 0;
            break;
        case MessageType::Text:
            *static_cast<std::string*>(to) = text(json);
            break;
        case MessageType::Record:
            fillRecord({*field.record, to}, json, now);
            break;
        case MessageType::Numbers:
            for (const Json& one : list()) static_cast<std::vector<int64_t>*>(to)->push_back(numberOf(one, now));
            break;
        case MessageType::Texts:
            for (const Json& one : list()) static_cast<std::vector<std::string>*>(to)->push_back(text(one));
            break;
        case MessageType::Records:
            for (const Json& one : list()) fillRecord({*field.record, field.record->append(to)}, one, now);
    }
}

static void fillRecord(const Message& message, const Json& json, int64_t now) {
    if (!json.is_object() && !json.is_null()) throw std::string(json.dump() + " is no record");
    for (const auto& [name, value] : json.items()) {
        const MessageType::Field* const field = fieldOf(message.type, name);
        if (!field) throw std::string(message.type.name) + " has no " + name;
        fillField(*field, at(message, *field), value, now);
    }
}

std::string encoded(const MessageType& type, const std::string& json) {
    const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
    try {
        fillRecord({type, message.get()}, Json::parse(json), 0);
        return encode(type, message.get());
    } catch (const std::string& problem) {
        report({type.name, ": ", problem});
    } catch (const Json::exception& problem) {
        report({type.name, ": ", problem.what()});
    }
    return "";
}

static int64_t changed(int64_t number, const Json& json, int64_t now) {  // also "+1"
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    return text[0] == '+' ? number + numberOf(Json::parse(text.substr(1)), now) : numberOf(json, now);
}

static Amounts amountsOf(const Json& json) {  // [[8002, 50], [8001, 100]]
    Amounts amounts;
    for (const Json& pair : json) amounts.push_back({pair.at(0).get<int64_t>(), pair.at(1).get<int64_t>()});
    return amounts;
}

// --- entries ---------------------------------------------------------------------------------------------------------
using Any = std::unique_ptr<void, void (*)(void*)>;
static Any make(const MessageType& type) { return Any(type.make(), type.free); }

struct Answers::Entries {
    std::map<std::string, const MessageType*, std::less<>> types;  // "MSG_MAIL_LOAD_REQ"
    std::map<int, std::vector<Json>> byRequest;                    // by request; the first that fits counts

    const MessageType& typeNamed(std::string_view name) const {
        const auto found = types.find(name);
        return found != types.end() ? *found->second : throw "there is no message " + std::string(name);
    }

    void check(const MessageType& request, const Json& entry) const {
        static const std::set<std::string> known = {"when", "answer", "push", "cost", "grant", "times", "player"};
        if (!entry.is_object()) throw std::string("an entry is a record");
        for (const auto& [name, value] : entry.items())
            if (!known.count(name)) throw "an entry has no " + name;
        const MessageType* const answer = MessageType::find(request.id + 10000);
        if (answer) fillRecord({*answer, make(*answer).get()}, part(entry, "answer"), 0);
        fillRecord({request, make(request).get()}, part(entry, "when"), 0);
        player::Player player;
        for (const auto& [name, value] : part(entry, "player").items()) {
            if (!numberIn({typeOf(&player), &player}, name)) throw "a player has no number " + name;
            changed(0, value, 0);
        }
        if (entry.contains("times") && !fieldOf(request, entry["times"].get<std::string>()))
            throw std::string("the request has no such number of times");
        for (const Json& push : part(entry, "push"))
            for (const auto& [name, content] : push.items())
                fillRecord({typeNamed(name), make(typeNamed(name)).get()}, content, 0);
        for (const char* list : {"cost", "grant"}) amountsOf(part(entry, list));
    }

    void read(const std::filesystem::path& path) {
        const SettingsFile settings(path.string());
        if (!settings.content) return;
        std::set<std::string> names;  // to find duplicates, which the parser drops silently
        const Json file = Json::parse(std::ifstream(path), [&](int depth, Json::parse_event_t event, const Json& read) {
            if (depth == 1 && event == Json::parse_event_t::key && !names.insert(read.get<std::string>()).second)
                settings.complain({read.get<std::string>()}, {"a second entry ", read.get<std::string>()});
            return true;
        });
        for (const auto& [name, value] : file.items()) {
            const auto skip = [&, name = name](const std::string& why) {
                settings.complain({name}, {name, ": ", why});
            };
            try {
                const MessageType& request = typeNamed(name);
                const Json& shared = value.is_string() ? file.at(value.get<std::string>()) : value;
                const auto all = shared.is_array() ? shared.get<std::vector<Json>>() : std::vector{shared};
                for (const Json& entry : all) check(request, entry);
                if (!byRequest.emplace(request.id, all).second) skip("another file has it too");
            } catch (const std::string& problem) {
                skip(problem);
            } catch (const Json::exception& problem) {
                skip(problem.what());
            }
        }
    }

    const Json* find(const Message& request) const {
        const auto entries = byRequest.find(request.type.id);
        if (entries == byRequest.end()) return nullptr;
        for (const Json& entry : entries->second) {
            const auto fits = [&] {
                if (!entry.contains("when")) return true;
                for (const auto& [name, value] : entry["when"].items())
                    if (const int64_t* number = numberIn(request, name); !number || *number != value) return false;
                return true;
            };
            if (fits()) return &entry;
        }
        return nullptr;
    }
};

Answers::Answers(const std::string& folder) : _entries(new Entries) {
    for (int id : messageIds()) {
        const std::string_view name = MessageType::find(id)->name;
        _entries->types[std::string(name.substr(name.find('.') + 1))] = MessageType::find(id);
    }
    std::error_code none;
    for (const auto& file : std::filesystem::directory_iterator(folder, none)) {
        if (file.path().extension() != ".json") continue;
        try {
            _entries->read(file.path());
        } catch (const Json::exception& problem) {
            report({file.path().string(), ": ", problem.what()});
        }
    }
}

Answers::~Answers() = default;

std::shared_ptr<const Answers> Answers::of(const std::string& folder) {
    static std::map<std::string, std::shared_ptr<const Answers>> read;
    std::shared_ptr<const Answers>& answers = read[folder];
    if (!answers) answers = std::make_shared<Answers>(folder);
    return answers;
}

bool Answers::hasEntry(int request) const { return _entries->byRequest.count(request); }

void Answers::fill(const Message& request, const Message& answer, int64_t now) const {
    const Json* const entry = _entries->find(request);
    if (!entry) return;
    for (size_t i = 0; i < answer.type.count; i++) {  // copies fields that the request has, too
        const MessageType::Field &named = answer.type.fields[i], *const asked = fieldOf(request.type, named.name);
        if (!asked || asked->kind != named.kind) continue;
        if (named.kind == MessageType::Number)
            *static_cast<int64_t*>(at(answer, named)) = *static_cast<int64_t*>(at(request, *asked));
        if (named.kind == MessageType::Numbers)
            *static_cast<std::vector<int64_t>*>(at(answer, named)) =
                *static_cast<std::vector<int64_t>*>(at(request, *asked));
    }
    fillRecord(answer, part(*entry, "answer"), now);
}

static Amounts amountsOf(const Json& entry, const char* list, const Message& request) {
    const int64_t* const count =
        entry.contains("times") ? numberIn(request, entry["times"].get<std::string>()) : nullptr;
    return times(amountsOf(part(entry, list)), count ? counted(*count) : 1);
}

void Answers::before(Session& session, const Message& request, const Message& answer) const {
    const Json* const entry = _entries->find(request);
    if (!entry) return require(!hasEntry(request.type.id) || Handler::find(request.type.id));
    fill(request, answer, session.now());
    if (const int64_t* const code = numberIn(answer, "returncode"); code && *code) refuse(*code);
    if (session.role) session.pay(amountsOf(*entry, "cost", request));
}

void Answers::after(Session& session, const Message& request, const Message& answer) const {
    const Json* const entry = _entries->find(request);
    if (!entry || !session.role) return;
    const std::vector<item::Award> given = session.give(amountsOf(*entry, "grant", request));
    if (std::vector<item::Award>* const award = awardIn(answer))
        award->insert(award->end(), given.begin(), given.end());
    for (const auto& [name, value] : part(*entry, "player").items()) {
        int64_t& number = *numberIn({typeOf(&session.role->player), &session.role->player}, name);
        number = changed(number, value, session.now());
    }
    for (const Json& push : part(*entry, "push"))
        for (const auto& [name, content] : push.items()) {
            const MessageType& type = _entries->typeNamed(name);
            const Any message = make(type);
            fillRecord({type, message.get()}, content, session.world.now());
            session.push(type, message.get());
        }
}
}  // namespace practice
