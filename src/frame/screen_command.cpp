#include "frame/screen_command.h"

#include <algorithm>
#include <charconv>

namespace {
class Reader {
public:
    Reader(std::string_view text, std::string_view screen) : _rest(text), _screen(screen) {}

    bool command(ScreenCommand& command) {
        if (take("g_closeDlgWithName")) {
            command.close = true;
            return take("(") && screen(command.screen) && take(")") && ends();
        }
        if (!take("g_openDlgWithName") || !take("(") || !screen(command.screen) || !take(",") || !layer(command.layer))
            return false;
        bool more = take(",");
        if (more && take("{")) {
            if (!arguments(command.args)) return false;
            more = take(",");
        }
        int64_t z = 0;
        if (more && (!number(z) || z != int(z))) return false;
        command.z = int(z);
        if (!take(")")) return false;
        if (!take(":")) return ends();
        command.method = word();
        if (command.method.empty() || !take("(") || !take("{")) return false;
        do
            if (!number(command.numbers.emplace_back())) return false;
        while (take(","));
        return take("}") && take(")") && ends();
    }

private:
    std::string_view _rest, _screen;

    void blanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(' '), _rest.size())); }

    bool ends() {
        blanks();
        return _rest.empty();
    }

    bool take(std::string_view part) {
        blanks();
        if (_rest.substr(0, part.size()) != part) return false;
        _rest.remove_prefix(part.size());
        return true;
    }

    std::string word() {
        blanks();
        size_t size = 0;
        while (size < _rest.size() && (isalnum(uint8_t(_rest[size])) || _rest[size] == '_')) size++;
        std::string word(_rest.substr(0, size));
        _rest.remove_prefix(size);
        return word;
    }

    bool number(int64_t& number) {
        blanks();
        const auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
        _rest.remove_prefix(size_t(end - _rest.data()));
        return error == std::errc();
    }

    bool screen(std::string& name) {
        if (take("%s"))
            name = _screen;
        else if (!take("'") || (name = word()).empty() || !take("'"))
            return false;
        return !name.empty();
    }

    bool layer(DlgManager::Layer& layer) {
        static constexpr const char* NAMES[] = {"_bg",     "_view", "_ui",         "_window",
                                                "_border", "_tips", "_touchLayer", "_study"};
        if (!take("DlgManager.")) return false;
        const std::string name = word();
        for (int i = 0; i < 8; i++)
            if (name == NAMES[i]) {
                layer = DlgManager::Layer(i);
                return true;
            }
        return false;
    }

    bool value(Value& value) {
        int64_t whole;
        if (number(whole)) {
            value = whole;
            return true;
        }
        const std::string name = word();
        value = name == "true";
        return name == "true" || name == "false";
    }

    bool arguments(Value& args) {  // {1,2} or {guide = true, picture = 4}
        std::vector<Value> items;
        std::vector<Value::Field> fields;
        do {
            Value item;
            if (int64_t whole; number(whole)) {
                items.push_back(whole);
                continue;
            }
            const std::string name = word();
            if (name.empty() || !take("=") || !value(item)) return false;
            fields.push_back({name, item});
        } while (take(","));
        if (!take("}") || (!items.empty() && !fields.empty())) return false;
        args = fields.empty() ? Value::list(items) : Value::record(fields);
        return true;
    }
};
}  // namespace

std::optional<ScreenCommand> readCommand(std::string_view text, std::string_view screen) {
    ScreenCommand command;
    return Reader(text, screen).command(command) ? std::optional(command) : std::nullopt;
}

void runCommand(const ScreenCommand& command) {
    if (command.close)
        g_closeDlgWithName(command.screen);
    else
        g_openDlgWithName(command.screen, command.layer, command.args, command.z);
}
