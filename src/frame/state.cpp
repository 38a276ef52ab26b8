#include "frame/state.h"

#include <map>

#include "frame/pending_request.h"

AnyModule::AnyModule(Turn turn) { all().insert(turn == First ? all().begin() : all().end(), this); }

std::vector<AnyModule*>& AnyModule::all() {
    static std::vector<AnyModule*> modules;
    return modules;
}

void AnyModule::restart() {
    PendingRequest::all.clear();
    for (AnyModule* module : all()) module->make();
}

static std::map<std::string, Value (*)(const Value&), std::less<>>& answers() {
    static std::map<std::string, Value (*)(const Value&), std::less<>> all;
    return all;
}

Answer::Answer(const char* question, Value (*give)(const Value&), SourcePlace place) {
    if (registerOnce("ANSWER", question, place)) answers()[question] = give;
}

bool isAnswered(std::string_view question) { return answers().count(question); }

Value ask(std::string_view question, const Value& arguments, SourcePlace place) {
    if (const auto found = answers().find(question); found != answers().end()) return found->second(arguments);
    report({place.text(), ": ", question, " has no ANSWER"});
    return {};
}
