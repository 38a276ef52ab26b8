// A battle must go on if the screen that requested it has been closed. Handlers of `submit` and `on` end with their
// screen, so no battle may depend on them. It is requested with g_submit or sendChallenge.
#include <regex>
#include <set>

#include "client.h"
#include "proto/battle.h"
#include "sources.h"

// All answers that contain a battle. Replays are left out: a player who has closed the screen doesn't want to see them.
static std::set<std::string> answersWithBattles() {
    std::set<std::string> names;
    for (const int id : messageIds()) {
        const MessageType& type = *MessageType::find(id);
        const std::string name = std::string(type.name).substr(std::string_view(type.name).find('.') + 1);
        const bool brings = std::any_of(type.fields, type.fields + type.count, [](const MessageType::Field& field) {
            return field.record == &typeOf<battle::BattleData>();
        });
        if (brings && name.find("PLAY_BACK") == name.npos) names.insert(name);
    }
    return names;
}

static std::string bracketsAt(const std::string& text, size_t from) {
    size_t at = from;
    for (int depth = 0; at < text.size(); at++)
        if ((depth += (strchr("({", text[at]) != nullptr) - (strchr(")}", text[at]) != nullptr)) == 0) break;
    return text.substr(from, at - from);
}

// Whether a handler takes such an answer and passes the battle on.
static bool takesBattle(const std::string& text) {
    static const std::set<std::string> battles = answersWithBattles();
    static const std::regex handler(R"(\(const (?:\w+::)?(MSG_\w+)& (\w+)\))");
    std::smatch found;
    if (!std::regex_search(text, found, handler) || !battles.count(found[1])) return false;
    const std::string answer = found[2], rest = found.suffix();
    return std::regex_search(rest, std::regex("\\(" + answer + "[,)]|\\b" + answer + R"(\.data(list)?\b[^.])"));
}

TEST(Battles, OutliveTheScreensThatAskedForThem) {
    EXPECT_GT(answersWithBattles().size(), 20u);
    static const std::regex calls(R"(\bsubmit\(|[^.\w]on(Any)?\()"), always(R"(KIND\(\w+, Always\))");
    for (const SourceFile& file : sourcesIn("src/app")) {
        const bool staysOpen = file.text.find("SCREEN") == file.text.npos || std::regex_search(file.text, always);
        for (std::sregex_iterator at(file.text.begin(), file.text.end(), calls), end; at != end; ++at) {
            if (staysOpen && at->str().find("submit") == std::string::npos) continue;
            const size_t from = size_t(at->position());
            EXPECT_FALSE(takesBattle(bracketsAt(file.text, from + size_t(at->length()) - 1)))
                << file.place(from) << ": the battle is lost with its screen, ask for it with g_submit";
        }
    }
}
