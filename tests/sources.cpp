#include "sources.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>

std::string SourceFile::stem() const { return std::filesystem::path(path).stem(); }

std::string SourceFile::place(size_t at) const {
    return path + ":" + std::to_string(std::count(text.data(), text.data() + at, '\n') + 1);
}

bool SourceFile::follows(const Literal& literal, std::string_view before) const {
    return literal.at >= before.size() && text.compare(literal.at - before.size(), before.size(), before) == 0;
}

void SourceFile::findLiterals() {
    const char* const begin = text.c_str();
    const auto behind = [](const char* from, const char* end) {
        const char* const found = strstr(from, end);
        return found ? found + strlen(end) : from + strlen(from);
    };
    for (const char* at = begin; (at = strpbrk(at, "\"'/"));) {
        const char before = at == begin ? ' ' : at[-1];
        if (*at == '/') {
            at = at[1] == '/' ? behind(at, "\n") : at[1] == '*' ? behind(at, "*/") : at + 1;
        } else if (*at == '\'') {  // a character literal, or the separator in 1'000
            at = isalnum(uint8_t(before)) ? at + 1 : behind(at + (at[1] == '\\' ? 3 : 2), "'");
        } else if (before == 'R') {
            at = behind(at, (")" + std::string(at + 1, strcspn(at + 1, "(")) + "\"").c_str());
        } else {
            const char* end = at + 1;
            while (*end && *end != '"') end += *end == '\\' && end[1] ? 2 : 1;
            literals.push_back({{at + 1, size_t(end - at - 1)}, size_t(at - begin)});
            at = *end ? end + 1 : end;
        }
    }
}

const std::vector<SourceFile>& sourcesIn(const std::string& folder) {
    static std::map<std::string, std::vector<SourceFile>> read;
    std::vector<SourceFile>& files = read[folder];
    if (!files.empty()) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string kind = entry.path().extension();
        if (kind != ".cpp" && kind != ".h" && kind != ".xml") continue;
        std::string text(entry.file_size(), ' ');
        std::ifstream(entry.path(), std::ios::binary).read(text.data(), std::streamsize(text.size()));
        files.push_back({entry.path(), std::move(text), {}});
    }
    for (SourceFile& file : files)
        if (file.path.find(".xml") == file.path.npos) file.findLiterals();
    return files;
}
