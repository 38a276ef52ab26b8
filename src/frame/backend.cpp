#include "frame/backend.h"

#include <algorithm>

#include "frame/texts.h"
#include "platform/net/http.h"

std::string queryOf(const std::vector<QueryKey>& keys) {
    std::string query;
    for (const auto& [name, value] : keys)
        query += Words{query.empty() ? "?" : "&", name, "=", g_encodeURI(value.text)}.text;
    return query;
}

Value backendValue(std::string body) {
    if (Value read = strToTable(body)) return read;
    body.erase(std::remove(body.begin(), body.end(), '\\'), body.end());
    return strToTable(body);
}

Value backendValue(const std::string& url, const std::string& body) {
    Value read = backendValue(body);
    if (!read && !body.empty()) report({withoutSecrets(url), " gives no JSON"});
    return read;
}

std::string commaField(std::string_view text, size_t index) {
    const std::string_view line = text.substr(0, text.find_last_not_of("\r\n") + 1);
    const std::vector<std::string_view> fields = splitText(line, ",");
    return std::string(index < fields.size() ? fields[index] : "");
}
